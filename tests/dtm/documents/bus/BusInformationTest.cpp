#include "dtm/documents/bus/MasterSlaveBusInfo.h"
#include "dtm/documents/bus/SlaveAddressInfo.h"
#include "tests/dtm/documents/WithSchemas.h"

namespace {
std::u16string Bus(std::u16string_view content) {
    return u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><BusInformation>" + std::u16string(content) +
           u"</BusInformation></FDT>";
}
} // namespace

TEST(BusInformation, WhateverIsStoredReadsBack) {
    const struct {
        std::u16string_view protocol;
        std::u16string document;
    } cases[] = {
        {u"036d1498-387b-11d4-86e1-00e0987270b9", u"<FDT/>"},
        {u"036D1498-387B-11D4-86E1-00E0987270B9",
         Bus(u"<SlaveAddress slaveAddress='12' fdt:readAccess=\"it's &lt;x>\" fdt:writeAccess='0'/>")},
        {u"036D1499-387B-11D4-86E1-00E0987270B9", u"<FDT/>"},
        {u"036D1499-387B-11D4-86E1-00E0987270B9",
         Bus(u"<MasterSlaveBus busAddress='126' busMasterConfigurationPart='a &amp; \"b\"' "
             u"fdt:readAccess='1'/>")},
    };
    constexpr std::u16string_view Fields = u"//BusInformation/*/@*";
    for (const auto& [protocol, document] : cases) {
        SCOPED_TRACE(ToUtf8(document));
        const auto record = CreateBusInformation(protocol);
        record->ClearDirty();
        record->Parse(document);
        EXPECT_TRUE(record->IsDirty());

        const auto loaded = CreateBusInformation(protocol);
        loaded->ReadFromXML(record->WriteToXML());
        EXPECT_FALSE(loaded->IsDirty());
        EXPECT_TRUE(loaded->IsEqual(*record));
        EXPECT_TRUE(loaded->Clone()->IsDirty());
        EXPECT_EQ(Selected(loaded->Clone()->GetClonedNode(), Fields),
                  Selected(GetXMLLoader().LoadFromString(document), Fields));
    }
    EXPECT_FALSE(CreateBusInformation(u"036D1497-387B-11D4-86E1-00E0987270B9"));
}

TEST(BusInformation, ARefusedDocumentChangesNothing) {
    CSlaveAddressInfo hart;
    hart.SetSlaveAddress(5);
    hart.ClearDirty();
    const std::pair<std::u16string, ErrorCode> cases[] = {
        {u"no document", ErrorCode::InvalidXml},
        {Bus(u"<SlaveAddress/>"), ErrorCode::InvalidXPath},
        {Bus(u"<SlaveAddress slaveAddress=''/>"), ErrorCode::StandardException},
        {Bus(u"<SlaveAddress slaveAddress='-1'/>"), ErrorCode::StandardException},
        {Bus(u"<SlaveAddress slaveAddress='1a'/>"), ErrorCode::StandardException},
    };
    for (const auto& refused : cases) {
        EXPECT_EQ(ErrorOf([&] { hart.Parse(refused.first); }), refused.second) << ToUtf8(refused.first);
        EXPECT_EQ(hart.GetSlaveAddress(), 5);
        EXPECT_FALSE(hart.IsDirty());
    }

    CMasterSlaveBusInfo profibus;
    for (const auto* content : {u"<SlaveAddress slaveAddress='1'/>", u"<MasterSlaveBus busAddress='1'/>"})
        EXPECT_EQ(ErrorOf([&] { profibus.Parse(Bus(content)); }), ErrorCode::InvalidXPath);
    EXPECT_TRUE(profibus.IsEqual(CMasterSlaveBusInfo()));
}

TEST(BusInformation, OnlyTheAddressCountsAsAChangeOrADifference) {
    CSlaveAddressInfo record;
    record.ReadFromXML(Bus(u"<SlaveAddress slaveAddress='0' fdt:readAccess='1'/>"));
    record.SetSlaveAddress(0);
    EXPECT_FALSE(record.IsDirty());

    CSlaveAddressInfo other;
    EXPECT_FALSE(other.HasSlaveAddress());
    EXPECT_FALSE(other.IsEqual(CMasterSlaveBusInfo()));
    other.SetSlaveAddress(0);
    EXPECT_TRUE(record.IsEqual(other));

    record.SetSlaveAddress(300);
    EXPECT_TRUE(record.IsDirty());
    EXPECT_FALSE(record.IsEqual(other));
    EXPECT_EQ(ErrorOf([&] { record.GetSlaveAddress(); }), ErrorCode::StandardException);
}
