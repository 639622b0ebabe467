/*
 * Writes parameters into a document one after the other while a single lock is held. Ids that are
 * unknown, not primitive or not visible are passed over without a message. An exception is caught
 * for its own id, so the loop goes on.
 */
#include "dtm/DeviceModel/description/documentation/DocumentVariables.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/description/common/ValueTypeDescription.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/documents/Documentation.h"
#include "platform/text/Format.h"

namespace {

/// Bits are shown as two hexadecimal digits for each byte.
std::u16string GetPrintedValue(const CPrimitiveParameter& parameter) {
    if (DescribeValueType(parameter.GetValueType()).family != ValueFamily::BitEnumeration)
        return parameter.GetDisplayText();
    const std::u16string digits =
        FormatText(u"%08X", {CConversions::to_ulong(parameter.GetEngineeringValue())});
    // Keeps the last two digits for each byte. The value 5 is formatted as 00000005; with a raw
    // size of 1 the text starts at position 6 and gives 0x05, with 2 it gives 0x0005. The size
    // must not exceed 4, or the unsigned subtraction wraps and substr throws.
    return u"0x" + digits.substr(digits.size() - 2 * size_t{parameter.GetRawSize()});
}

/// Each bounded range adds the limits of the first one.
void AddRanges(const CNumericParameter& parameter, CDocumentation& document) {
    // A parameter that may use the full range of its type gets no limits.
    if (parameter.IsFullTypeRange())
        return;
    for (const CNumericRange& range : parameter.GetRanges())
        if (range != CNumericRange())
            document.AddRange(parameter.GetMinimumText(), parameter.GetMaximumText());
}

void InsertDocumentVariable(int32_t id, const IVirtualMemory& dataSet, CDocumentation& document) {
    const CPrimitiveParameter* parameter =
        dataSet.ContainsParameter(id) ? AsPrimitiveParameter(dataSet.GetParameter(id)) : nullptr;
    if (!parameter || !parameter->IsVisible())
        return;
    document.AddDocumentVariable(GetLanguageSupport().GetText(parameter->GetLabel()),
                                 GetPrintedValue(*parameter));
    // The unit and the ranges are passed without an id, so they have to follow the variable they
    // belong to.
    document.AddUnit(parameter->GetUnitText());
    if (const auto* number = dynamic_cast<const CNumericParameter*>(parameter))
        AddRanges(*number, document);
}

} // namespace

void InsertDocumentVariables(std::span<const int32_t> ids, const IVirtualMemory& dataSet,
                             CDocumentation& document, IDeviceModelLogger& logger) {
    const CDataSetLock lock(dataSet);
    for (const int32_t id : ids)
        if (KeepError([&] { InsertDocumentVariable(id, dataSet, document); }).IsSet())
            logger.Log(IDeviceModelLogger::Error,
                       u"CDocumentationService::InsertDocumentVariable - failed to create <DocumentVariable> "
                       u"for Parameter",
                       {});
}
