/*
 * Fills the data set from the tables in steps that build on each other: values come first because
 * the rules and updaters look parameters up by id, and the updaters run once at the end, when the
 * parameters they work on exist. One LogErrors surrounds it all, so an error in one step skips the
 * later ones.
 */
#include "dtm/DtmSpecific/ParameterInitializer.h"

#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"
#include "dtm/DtmSpecific/FunctionUpdater.h"
#include "dtm/DtmSpecific/LastReadings.h"
#include "dtm/DtmSpecific/ParameterDefinition.h"
#include "dtm/DtmSpecific/ParameterUpdaters.h"
#include "dtm/DtmSpecific/RangeValues.h"
#include "dtm/DtmSpecific/TransferFunctionUpdater.h"
#include "dtm/DtmSpecific/tables/Collections.h"
#include "dtm/DtmSpecific/tables/CoreLists.h"
#include "dtm/DtmSpecific/tables/StorageOrder.h"
#include "dtm/DtmSpecific/tables/TransferRules.h"
#include "dtm/base/CatchOrder.h"

#include <ranges>

using namespace Transmitter;

void CParameterInitializer::Initialize() {
    LogErrors([&] {
        DefineValues();
        DefineCollections();
        ApplyTransferRules();
        AddUpdaters();
        m_dataSet.RunAllUpdaters();
    });
}

void CParameterInitializer::DefineValues() {
    CParameterFactory factory(m_dataSet, m_commonServices);
    // The order matters, since a unit parameter must exist before its users; an id without a row
    // is passed over.
    for (const ParameterId id : StorageOrder)
        if (const ParameterRow* row = FindParameterRow(id))
            DefineParameter(*row, factory, m_dataSet);

    // By now the tag must be in the data set and be a text, or the reference cast throws.
    auto& name = dynamic_cast<CStringParameter&>(m_dataSet.GetPrimitiveParameter(tag));
    name.SetDefaultText(u"TAG");
    name.ApplyDefaultValue();
}

void CParameterInitializer::DefineCollections() {
    CParameterFactory factory(m_dataSet, m_commonServices);
    for (const MeasureRow& measure : Measures)
        factory.CreateStandardCollectionParameter(measure.id, measure.name)->SetMembers(measure.members);
    for (const ArrayRow& array : Arrays)
        factory.CreateHARTIndexArray(array.id, array.name)->SetElements(array.elements);
}

void CParameterInitializer::ApplyTransferRules() {
    for (const TransferRule& rule : TransferRules) {
        CPrimitiveParameter& parameter = m_dataSet.GetPrimitiveParameter(rule.id);
        // A download writes the highest order first, so turn 1 maps to the highest order.
        parameter.SetTransferOrder(0u - rule.turn);
        parameter.SetWaitTime(rule.waitMilliseconds);
        parameter.SetReadWhenHidden(rule.readWhenHidden);
        for (const ParameterId id : rule.readAgain)
            parameter.AddDependentParameter(m_dataSet.GetPrimitiveParameter(id));
    }
}

void CParameterInitializer::AddUpdaters() {
    using enum CFunctionUpdater::Trigger;
    const auto add = [&](ParameterId id, CFunctionUpdater::Function function,
                         CFunctionUpdater::Trigger trigger) {
        m_dataSet.GetPrimitiveParameter(id).AddUpdater(
            std::make_unique<CFunctionUpdater>(m_dataSet, function, trigger));
    };
    add(primary_units, UpdateSensorUnits, Always);
    // A unit received from the device updates the sensor units but not the range units, which
    // follow an edit alone.
    add(primary_units, UpdateRangeUnits, OnEdit);
    // Only an edit drops readings; a setting that arrives from the device leaves them.
    for (const ParameterId id : OutputSettings | std::views::join)
        add(id, DropReadingsOfOtherSettings, OnEdit);
    add(primary_upper_range_limit, OpenRangeUpwards, Always);
    add(primary_lower_range_limit, OpenRangeDownwards, Always);
    add(transmitter_revision, UpdateForRevision, Always);
    add(M1_Byte, UpdateDisplaySetting, OnReceive);

    // A plain function gets nothing but the data set, so the updater that has to know its output
    // is a class of its own.
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput})
        m_dataSet.GetPrimitiveParameter(output->transferFunction)
            .AddUpdater(std::make_unique<CTransferFunctionUpdater>(m_dataSet, *output));
}
