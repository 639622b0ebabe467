/*
 * Looks up a parameter's table row and builds the parameter from it. DefineParameter lets
 * DefineValue choose a helper by type; the helper creates the parameter through the factory and
 * gives it such things as range and first value, and DefineParameter then sets what all kinds have
 * in common, such as access, unit and label.
 */
#include "dtm/DtmSpecific/ParameterDefinition.h"

#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/DateParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/IndexParameter.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"
#include "dtm/DtmSpecific/tables/EnumParameters.h"
#include "dtm/DtmSpecific/tables/NumericParameters.h"
#include "dtm/DtmSpecific/tables/TextParameters.h"

#include <algorithm>
#include <limits>

using namespace Transmitter;

namespace {

CPrimitiveParameter& DefineNumber(const ParameterRow& row, CParameterFactory& factory) {
    CNumericParameter& number = row.isIndex ? *factory.CreateIndexParameter(row.id, row.name, 1)
                                            : *factory.CreateNumericParameter(row.id, row.name, row.type);
    // An explicit range wins over hasRange; with neither, the range stays as the factory made it.
    if (row.range)
        number.SetRange(*row.range);
    else if (row.hasRange)
        number.SetFullTypeRange();
    if (!row.format.empty())
        number.SetDisplayFormat(row.format);
    if (!row.editFormat.empty())
        number.SetEditFormat(row.editFormat);
    if (row.initial) {
        number.SetDefaultValue(*row.initial);
        number.ApplyDefaultValue();
    }
    // Has to follow the default value, which would otherwise overwrite the NaN.
    if (row.refreshing) // there is no measurement before the first reading
        number.GetValueWrapper().SetFloat(std::numeric_limits<float>::quiet_NaN());
    return number;
}

CPrimitiveParameter& DefineEnumeration(const ParameterRow& row, CCodedParameter& enumeration) {
    enumeration.SetPossibleValues(row.entries);
    // Without an initial code the parameter's own default is applied, whereas a number without one
    // gets no default here.
    if (row.initial)
        enumeration.SetDefaultValue(static_cast<uint32_t>(*row.initial));
    enumeration.ApplyDefaultValue();
    return enumeration;
}

CPrimitiveParameter& DefineText(const ParameterRow& row, CParameterFactory& factory) {
    CStringParameter& text = *factory.CreateStringParameter(row.id, row.name, row.type, row.length);
    text.SetDefaultText(row.text);
    text.ApplyDefaultValue();
    return text;
}

CPrimitiveParameter& DefineValue(const ParameterRow& row, CParameterFactory& factory) {
    switch (row.type) {
    case Enum8:
        return DefineEnumeration(row, *factory.CreateEnumParameter(row.id, row.name, row.type));
    case BitEnum8:
        return DefineEnumeration(row, *factory.CreateBitEnumParameter(row.id, row.name, row.type));
    case Ascii:
    case PackedAscii:
        return DefineText(row, factory);
    case Date:
        return *factory.CreateDateParameter(row.id, row.name);
    default:
        // Every type not listed above is built as a number, so a new non-numeric type needs its
        // own case.
        return DefineNumber(row, factory);
    }
}

} // namespace

const ParameterRow* FindParameterRow(ParameterId id) {
    for (const std::span<const ParameterRow> table :
         {std::span<const ParameterRow>(NumericParameters), std::span<const ParameterRow>(EnumParameters),
          std::span<const ParameterRow>(TextParameters)}) {
        // Needs each table sorted by ascending id. The search stops at the first id not below the
        // wanted one, so the row must still be compared: looking for 7 among 5 and 9 stops at 9.
        const auto row = std::ranges::lower_bound(table, id, {}, &ParameterRow::id);
        if (row != table.end() && row->id == id)
            return &*row;
    }
    return nullptr;
}

void DefineParameter(const ParameterRow& row, CParameterFactory& factory, const IVirtualMemory& dataSet) {
    CPrimitiveParameter& parameter = DefineValue(row, factory);
    parameter.SetAccessMode(row.access);
    parameter.SetConstantUnit(row.unit);
    // The unit parameter is looked up at once, so it must be in the data set before the parameters
    // that refer to it.
    if (row.unitFrom)
        parameter.SetUnitParameter(&dataSet.GetPrimitiveParameter(*row.unitFrom));
    parameter.SetRefreshing(row.refreshing);
    parameter.SetVisible(!row.hidden);
    parameter.SetSignalType(row.signal);
    parameter.SetUploadable(row.uploadable);
    parameter.SetLabel(row.label);
    parameter.SetHelp(row.help);
}
