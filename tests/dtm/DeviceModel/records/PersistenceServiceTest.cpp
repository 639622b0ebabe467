/*
 * Stores two data sets and an additional record as XML and loads them into a second, independent
 * instance. A load writes raw bytes and must keep them even where an updater would write something
 * else, and it takes effect as a whole or not at all. Failures are told to the host once and also
 * thrown, so that a caller cannot mistake them for success.
 */
#include "dtm/DeviceModel/records/PersistenceService.h"

#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/base/BaseException.h"
#include "tests/support/RecordingCommonServices.h"
#include "tests/support/RecordingDTMBase.h"

#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/datasets/VirtualMemory.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"

#include <gmock/gmock.h>

namespace {
/// Sets parameter 2 to 5 whenever parameter 1 changes.
struct TestUpdater : CUpdaterBase {
    using CUpdaterBase::CUpdaterBase;
    void AfterValueChanged() override { DataSet().GetPrimitiveParameter(2).GetValueWrapper().SetUInt8(5); }
    // Storing raw bytes triggers the same write as an edit. A load that let this hook have its way
    // would end with 5 in parameter 2 instead of the stored value.
    void AfterRawValueStored() override { AfterValueChanged(); }
};

// Additional data whose text the test can set and compare, and whose saving can be made to fail.
struct Note : IPersistence {
    void ReadFromXML(std::u16string_view stored) override { text = stored; }
    std::u16string WriteToXML() override {
        if (fails)
            throw CBaseException(ErrorCode::Internal);
        return text;
    }
    // The record reports no changes of its own, so the dirty state seen in the tests comes from
    // the data sets.
    bool IsDirty() const override { return false; }
    void ClearDirty() override {}
    std::u16string text;
    bool fails = false;
};

/// Two data sets of two bytes each: a number, and one that an updater sets.
struct Instance {
    // Gives both data sets the same layout, one byte for each parameter. The parameters exist
    // before the edit buffer is created, and the data sets are registered before one of them is
    // selected.
    Instance() {
        for (CVirtualMemory* dataSet : {&online, &offline}) {
            CParameterFactory factory(*dataSet);
            factory.CreateNumericParameter(1, u"one", ValueType::UInt8);
            factory.CreateNumericParameter(2, u"two", ValueType::UInt8);
            dataSet->GetPrimitiveParameter(1).AddUpdater(std::make_unique<TestUpdater>(*dataSet, nullptr));
            dataSet->CreateEditBuffer();
        }
        parameters.AddDataSet(online, OnlineDataSet);
        parameters.AddDataSet(offline, OfflineDataSet);
        parameters.SelectDataSet(OnlineDataSet);
        service.RegisterAdditionalData(note, u"Note");
    }
    // Parameter 1 goes first because its updater sets parameter 2 to 5; in the other order the
    // second argument would be lost. Applying the edit buffer then brings both values into the
    // main buffer, which is what gets stored.
    void SetOffline(uint8_t one, uint8_t two) {
        offline.GetPrimitiveParameter(1).GetValueWrapper().SetUInt8(one);
        offline.GetPrimitiveParameter(2).GetValueWrapper().SetUInt8(two);
        offline.ApplyEditBuffer();
    }
    // Shows the applied bytes and not pending edits: after SetOffline(0xAB, 7) this is AB07.
    std::u16string Offline() const { return offline.GetBuffer(IVirtualMemory::Buffer::Main).ToHexString(); }

    RecordingCommonServices services;
    RecordingDTMBase base;
    CVirtualMemory online{services, u"OnlineParameters", DataSetKind::Online};
    CVirtualMemory offline{services, u"OfflineParameters", DataSetKind::Offline};
    CParameters parameters;
    Note note;
    // Comes last because it is built from the members above.
    CPersistenceService service{services, parameters, base};
};
} // namespace

TEST(PersistenceService, LoadsWhatItStoredWhateverUpdatersWouldWrite) {
    Instance stored;
    stored.SetOffline(0xAB, 0x07);
    // The text is stored in an XML attribute, where a parser turns a plain tab or line break into
    // a space and a quote ends the value. It comes back unchanged only if these characters are
    // escaped.
    stored.note.text = u"tab\t\"<quote>\"\nline";
    EXPECT_TRUE(stored.service.IsDirty());
    const std::u16string text = stored.service.WriteToXML();
    EXPECT_THAT(ToUtf8(text),
                testing::HasSubstr("<DeviceModel version=\"1\"><OnlineData>0000</OnlineData>"
                                   "<OfflineData>AB07</OfflineData><AdditionalData><Note Note="));

    Instance loaded;
    loaded.service.ReadFromXML(text);
    // AB05 here would mean that the updater of parameter 1 had run after the bytes were loaded and
    // its write had been kept.
    EXPECT_EQ(loaded.Offline(), u"AB07");
    EXPECT_EQ(loaded.offline.GetPrimitiveParameter(2).GetValueWrapper().GetUInt8(), 7);
    EXPECT_EQ(loaded.note.text, stored.note.text);
    // Loaded values equal the stored ones, so a load leaves nothing to save.
    EXPECT_FALSE(loaded.service.IsDirty());
    EXPECT_THAT(loaded.base.TakeTold("error"), testing::IsEmpty());
}

TEST(PersistenceService, ATextThatCannotBeLoadedChangesNothing) {
    // In order: no XML, no version, a missing offline element, a missing online element, an
    // unknown version, three bytes for a two-byte data set, and text that is not hexadecimal. The
    // version has an error key of its own.
    const struct {
        std::u16string_view text;
        std::u16string_view told;
    } cases[] = {
        {u"no document", u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
        {u"<DeviceModel><OfflineData>0102</OfflineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
        {u"<DeviceModel version='1'><OnlineData>0102</OnlineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
        {u"<DeviceModel version='1'><OfflineData>0304</OfflineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
        {u"<DeviceModel version='2'><OfflineData>0102</OfflineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_DATA_VERSION_MISMATCH"},
        {u"<DeviceModel "
         u"version='1'><OnlineData>0102</OnlineData><OfflineData>010203</OfflineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
        {u"<DeviceModel version='1'><OnlineData>0102</OnlineData><OfflineData>0x</OfflineData></DeviceModel>",
         u"##PERSISTENCE_SERVICE_ERROR_LOADING_DATA"},
    };
    for (const auto& [text, told] : cases) {
        SCOPED_TRACE(ToUtf8(text));
        Instance instance;
        instance.SetOffline(1, 2);
        EXPECT_THROW(instance.service.ReadFromXML(text), CBaseException);
        EXPECT_EQ(instance.Offline(), u"0102");
        // Several cases carry valid online data beside a bad or missing offline part. The zeros
        // show that the good half is not applied ahead of the check of the other.
        EXPECT_EQ(instance.online.GetBuffer(IVirtualMemory::Buffer::Main).ToHexString(), u"0000");
        // The values set before the failed load are still unsaved, so the dirty state has to
        // survive it.
        EXPECT_TRUE(instance.service.IsDirty());
        EXPECT_THAT(instance.base.TakeTold("error"), testing::ElementsAre("error: " + ToUtf8(told)));
    }
}

TEST(PersistenceService, AnEmptyElementLeavesTheValuesAsTheyAre) {
    Instance instance;
    instance.SetOffline(1, 2);
    // An empty element is accepted and changes nothing, whereas a missing one makes the load fail.
    instance.service.ReadFromXML(u"<DeviceModel version='1'><OnlineData/><OfflineData/></DeviceModel>");
    EXPECT_EQ(instance.Offline(), u"0102");
}

TEST(PersistenceService, AFailedSaveThrowsSoThatNothingStoredIsReplacedByIt) {
    Instance instance;
    // One failing record makes the whole save fail; no text without that record is returned.
    instance.note.fails = true;
    EXPECT_THROW(instance.service.WriteToXML(), CBaseException);
    EXPECT_THAT(instance.base.TakeTold("error"),
                testing::ElementsAre("error: ##PERSISTENCE_SERVICE_ERROR_SAVING_DATA"));
}
