/*
 * Runs whole uploads, downloads and online accesses of the device model against a simulated
 * transmitter and checks both ends. The fixture wires model, access, line and device together and
 * records the command numbers that pass over the line. Tests prepare the transmitter with
 * telegrams written as hexadecimal text, change the offline or online data set, start a service
 * and compare values, settings and reported messages. Faults are armed through the line and take
 * effect during a later exchange, so they have to be set before the service is called.
 */
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "dtm/DtmSpecific/tables/TransferLists.h"
#include "platform/threads/Clock.h"
#include "tests/support/Conversation.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SimulatedHartAccess.h"

#include <gmock/gmock.h>

#include <map>
#include <utility>

using namespace Simulation;
using namespace Transmitter;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr AccessCodes Codes{.a = {0xA1, 0xA2}, .b = {0xB1, 0xB2}};

// The process value stands still at its mean, so that measured values can be compared with fixed
// texts.
SimulatedTransmitter CreateTransmitter(uint8_t revision = 3, uint8_t deviceType = 46) {
    SimulatedTransmitter device(
        {.revision = revision, .deviceType = deviceType, .accessCodeA = Codes.a, .accessCodeB = Codes.b});
    device.Expose({.mean = 20000, .swing = 0});
    return device;
}

/// All settings that a download may change, as the transmitter reports them.
std::map<std::string, std::string> GetSettings(SimulatedTransmitter& device) {
    std::map<std::string, std::string> settings;
    for (const char* const question : {"12", "13", "14", "15", "130", "133 00", "133 01", "134", "137", "139",
                                       "141 00", "141 01", "127 0F 01 19 B1B2"})
        settings[question] = Ask(device, question).substr(4);
    return settings;
}

class TransmitterSessionTest : public testing::Test {
protected:
    TransmitterSessionTest() {
        line.observer = [this](uint8_t command, std::span<const uint8_t>, const Telegram*) {
            commands.push_back(command);
            // The command is seen when its exchange is over, so the fault meets the next one. The
            // trigger is cleared at once and therefore works a single time, although the fault may
            // last for several exchanges.
            if (command == m_faultFollows) {
                line.Inject(m_fault, m_times);
                m_faultFollows.reset();
            }
        };
        model.Initialize(base, access, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
    }

    bool Upload() { return model.GetUploadService()->PerformUploadFromDevice(aborted); }
    bool Download() { return model.GetDownloadService()->PerformDownloadToDevice(aborted); }
    /// Injects the fault into the exchange that follows the next one with this command.
    void InjectAfter(uint8_t command, Fault fault, int times) {
        m_faultFollows = command;
        m_fault = fault;
        m_times = times;
    }

    IVirtualMemory& Offline() { return model.GetParameters().GetDataSet(OfflineDataSet); }
    CPrimitiveParameter& operator[](ParameterId id) { return Offline().GetPrimitiveParameter(id); }
    std::string Text(ParameterId id) { return ToUtf8((*this)[id].GetEngineeringValue()); }
    // The edit is applied immediately, so it belongs to the configuration and is no pending edit
    // when a transfer begins.
    void Edit(ParameterId id, std::u16string_view text) {
        std::u16string error;
        EXPECT_TRUE((*this)[id].SetFromEngineeringValue(text, error)) << id;
        Offline().GetBufferAdministration()->ApplyEditBuffer();
    }
    // Collects the texts of the whole download list, hidden values included, which makes two
    // configurations comparable with a single check.
    std::map<int32_t, std::string> GetConfiguration() {
        std::map<int32_t, std::string> values;
        for (const ParameterId id : DownloadList)
            values[id] = Text(id);
        return values;
    }

    // The members depend on those declared before them, down to the model, which is destroyed
    // before the access and the base that it was given.
    TestClock clock;
    SimulatedTransmitter device = CreateTransmitter();
    HartLine line{device};
    SimulatedHartAccess access{line};
    RecordingDTMBase base;
    CVatnorDeviceModel model{Codes};
    std::vector<int> commands;
    bool aborted = false;

private:
    std::optional<uint8_t> m_faultFollows;
    Fault m_fault{};
    int m_times = 0;
};

TEST_F(TransmitterSessionTest, AnUploadReadsWhatTheTransmitterHolds) {
    // The arguments are raw fields, with numbers as IEEE 754 floats. The range telegram carries
    // unit 7, 3F000000 for 0.5 and 3DCCCCCD for 0.1, which the upload must show as 0.5000 and
    // 0.1000. Each telegram has to be accepted, or the expectations below would lack their basis.
    for (const char* const setting :
         {"44 07", "35 07 3F000000 3DCCCCCD", "34 3FC00000", "128 00 07 00000000 3C23D70A", "129 01 F2",
          "128 01 1C 41480000 00000000", "140 01 40A00000", "135 01", "136 00", "138 01", "19 000007",
          "18 414B71C30C61 18514481705415280630F5E1 1F 0C 63", "127 1F 02 19 80 B1B2", "40 41800000"})
        EXPECT_EQ(Ask(device, setting).substr(0, 2), "00") << setting;

    EXPECT_TRUE(Upload());
    // The measured values follow from the settings: 20000 Pa are 0.2 bar, and the offset of 0.01
    // makes 0.21. In the range from 0.1 to 0.5 that is 0.11 of 0.4, or 27.50 percent. The current
    // is 16.00 because it was fixed by command 40.
    const std::pair<ParameterId, const char*> expected[] = {
        {device_status, "88"}, // configuration changed, current fixed, more status
        {tag, "PT-1001!"},
        {primary_units, "7"},
        {sensor_units, "7"},
        {primary_value, "0.210000"},
        {primary_percent_range, "27.50"},
        {primary_upper_range_limit, "1.0000"},
        {primary_lower_range_limit, "-1.0000"},
        {primary_minimum_span, "0.010000"},
        {primary_output_transfer_function, "0"},
        {primary_upper_range_value, "0.5000"},
        {primary_lower_range_value, "0.1000"},
        {primary_damping_value, "1.50"},
        {primary_eoff_value, "0.0100"},
        {secondary_units, "28"},
        {secondary_value, "6.250000"},
        {secondary_output_transfer_function, "242"},
        {varSVUserSqrtValue, "5.00"},
        {secondary_efac_value, "12.5000"},
        {hrl_upper_trim_point, "1.000000"},
        {sensor_serial_number, "   4711"},
        {analog_value, "16.00"},
        {analog_alarm_code, "1"},
        {external_zero_code, "0"},
        {temp_fail_code, "1"},
        {firmware_version_string, "3.02.0117 "},
        {sensor_temp_value, "23.500000"},
        {electr_temp_value, "27.250000"},
        {hardware_revision, "2"},
        {device_id, "1048577"},
        {message, "SIMULATED TRANSMITTER           "},
        {descriptor, "FEED WATER FLOW!"},
        {date, "1999-12-31"},
        {final_assembly_number, "7"},
        {xmtr_specific_status_1, "8"},
        {analog_output_fixed1, "1"},
        {modelcode, "RTQ51-B         "},
        {M1_Display, "128"},
    };
    for (const auto& [id, text] : expected)
        EXPECT_EQ(Text(id), text) << id;
}

TEST_F(TransmitterSessionTest, AConfigurationGoesFromOneTransmitterIntoAnother) {
    const std::initializer_list<const char*> configurations[] = {
        {"44 07", "35 07 3F000000 3DCCCCCD", "34 3FC00000", "128 00 07 00000000 3C23D70A", "53 01 08",
         "128 01 08 00000000 40A00000", "135 01", "136 00", "138 01", "127 1F 02 19 80 B1B2"},
        {"129 00 F0", "128 00 1C 41480000 00000000", "53 01 07"},
        {"129 00 F1", "129 01 F0", "128 01 13 41480000 00000000"},
    };
    // Each of the three configurations is carried over in each revision, between two transmitters
    // that start out equal.
    for (const uint8_t revision : {1, 2, 3})
        for (const auto& configuration : configurations) {
            SimulatedTransmitter one = CreateTransmitter(revision), other = CreateTransmitter(revision);
            for (const char* const setting : configuration)
                EXPECT_EQ(Ask(one, setting).substr(0, 2), "00") << setting;
            // The same model talks to both, first reading from one and then writing into the
            // other. Its data set is the sole carrier of the configuration.
            line.Replace(one);
            EXPECT_TRUE(Upload());
            line.Replace(other);
            EXPECT_TRUE(Download());
            EXPECT_EQ(GetSettings(other), GetSettings(one));

            // Nothing is left to be done.
            const auto configured = GetConfiguration();
            // Reading the target back must give the same texts, which also shows that no value was
            // rounded or converted on its way.
            EXPECT_TRUE(Upload());
            EXPECT_EQ(GetConfiguration(), configured);
        }
}

TEST_F(TransmitterSessionTest, ATransferThatFailsLeavesTheConfigurationAsTheUserMadeIt) {
    struct Case {
        Fault fault;
        int times;
        const char* told;
    };
    EXPECT_TRUE(Upload());
    Edit(primary_upper_range_value, u"300");
    Edit(primary_eoff_value, u"5");
    Edit(message, u"NOT YET WRITTEN");
    const auto configured = GetConfiguration();

    // The device has to stay busy for good to make a transfer fail, since a passing busy state is
    // overcome by repetition. One occurrence is enough for each of the other faults.
    for (const Case& broken : {Case{Fault::NoReply, 1, "Error during communication with device!"},
                               Case{Fault::LateReply, 1, "Error during communication with device!"},
                               Case{Fault::WrongCommand, 1, "Error during communication with device!"},
                               Case{Fault::LinkLost, 1, "Error during communication with device!"},
                               Case{Fault::CommunicationError, 1, "Communication status: 8"},
                               Case{Fault::Busy, HartLine::Always, "failed because the device is busy"}}) {
        SCOPED_TRACE(static_cast<int>(broken.fault));
        for (const bool upload : {true, false}) {
            // Earlier messages are dropped, so that the text found below was reported by this
            // attempt.
            base.TakeTold();
            // Late enough for replies to have replaced some of the user's values.
            InjectAfter(upload ? 12 : 53, broken.fault, broken.times);
            EXPECT_FALSE(upload ? Upload() : Download());
            EXPECT_FALSE(aborted);
            // Replies that had already arrived must be taken back, so the edits made before the
            // loop are still there for both directions.
            EXPECT_EQ(GetConfiguration(), configured);
            EXPECT_THAT(base.TakeTold(), Contains(HasSubstr(broken.told)));
            line.Repair();
        }
    }
    // The failures must not have spoiled the session either: once the line works again, the same
    // configuration goes through.
    EXPECT_TRUE(Download());
    EXPECT_EQ(GetConfiguration(), configured);
    // After the two status bytes come output 00, unit 08, a zero and 40A00000, which is 5.0 and
    // thus the offset that the user entered.
    EXPECT_EQ(Ask(device, "133 00").substr(4), "000800000000"
                                               "40A00000");
}

TEST_F(TransmitterSessionTest, DiscardingEditsAlsoUndoesWhatTheirUpdatersDid) {
    EXPECT_TRUE(Upload());
    std::u16string error;
    EXPECT_TRUE((*this)[primary_output_transfer_function].SetFromEngineeringValue(u"240", error));
    // With a flow function just chosen the range has to begin at zero. The refusal proves that the
    // updaters have run.
    EXPECT_FALSE((*this)[primary_lower_range_value].SetFromEngineeringValue(u"10", error));

    EXPECT_TRUE(model.GetUploadService()->DiscardUnappliedData());
    // The failing upload comes after the discard, so it must restore the state without the
    // discarded edit.
    line.Inject(Fault::NoReply, HartLine::Always);
    EXPECT_FALSE(Upload());
    // Unit 8 is a pressure unit. It is on offer again only if the choices went back together with
    // the function, and the next line shows the same for the limit of the range.
    EXPECT_TRUE(GetEnumeration(Offline(), primary_units).IsDefinedValue(8));
    Edit(primary_lower_range_value, u"10");

    // The discarded edit can be made again, and its updaters run again.
    Edit(primary_output_transfer_function, u"240");
    // The factor of 100 is set by the updater of an edited function, so it shows that the repeated
    // edit is seen as a change.
    EXPECT_EQ(Text(primary_efac_value), "100.0000");
}

TEST_F(TransmitterSessionTest, ARangeTypedOnlineGoesOutInItsUnit) {
    IVirtualMemory& online = model.GetParameters().GetDataSet(OnlineDataSet);
    model.GetParameters().SelectDataSet(OnlineDataSet);
    EXPECT_TRUE(model.GetOnlineConsistencyService()->CreateConsistentOnlineDataSet());
    std::u16string error;
    // The unit is edited but not written. The transmitter goes on using its own unit while the
    // range is entered in psi.
    EXPECT_TRUE(online.GetPrimitiveParameter(primary_units).SetFromEngineeringValue(u"6", error));
    EXPECT_TRUE(
        online.GetPrimitiveParameter(primary_upper_range_value).SetFromEngineeringValue(u"10", error));
    model.GetCommunicationService()->WriteParameter(primary_upper_range_value, Dependents::Leave);
    // The eight skipped digits are two status bytes and two further bytes. The rest is unit 08,
    // mbar, and 442C5E72, about 689.476, which is what 10 psi amount to in mbar.
    EXPECT_EQ(Ask(device, "15").substr(8, 10), "08442C5E72"); // 10 psi in its own unit
}

TEST_F(TransmitterSessionTest, AConsistentOnlineDataSetHoldsWhatBecameVisible) {
    IVirtualMemory& online = model.GetParameters().GetDataSet(OnlineDataSet);
    model.GetParameters().SelectDataSet(OnlineDataSet);
    // Function 242 makes the cutoff visible, which it was not in the data set's initial state. The
    // run has to notice that and read the cutoff of 5.0 set by the next telegram.
    EXPECT_EQ(Ask(device, "129 00 F2").substr(0, 2), "00");
    EXPECT_EQ(Ask(device, "140 00 40A00000").substr(0, 2), "00");
    IOnlineConsistencyService& consistency = *model.GetOnlineConsistencyService();
    consistency.SetReadAllParameters(true);

    // A command that was refused once is sent again by the next run.
    line.Inject(Fault::UnknownResponseCode, HartLine::Always);
    // Refused commands do not make the run fail, so success alone does not mean that the values
    // have been read. The checks after the second run look at the values themselves.
    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
    line.Repair();
    EXPECT_TRUE(consistency.CreateConsistentOnlineDataSet());
    EXPECT_EQ(online.GetPrimitiveParameter(varPVUserSqrtValue).GetEngineeringValue(), u"5.00");
    EXPECT_TRUE(online.GetPrimitiveParameter(modelcode).IsAvailable());
}

TEST_F(TransmitterSessionTest, ATransferSurvivesHarmlessFaults) {
    // Eleven busy answers in a row are still overcome, in the upload as in the download below.
    InjectAfter(13, Fault::Busy, 11);
    EXPECT_TRUE(Upload());
    EXPECT_EQ(Text(message), "SIMULATED TRANSMITTER           ");
    InjectAfter(34, Fault::Busy, 11);
    EXPECT_TRUE(Download());

    InjectAfter(13, Fault::LongReply, 1);
    EXPECT_TRUE(Upload());
    // A download does not write the firmware version, so the upload can do without it.
    InjectAfter(139, Fault::UnknownResponseCode, 3);
    EXPECT_TRUE(Upload());
    // The upload succeeds, but the value is marked as not available instead of passing off an old
    // text as current.
    EXPECT_FALSE((*this)[firmware_version_string].IsAvailable());
}

// Unlike the firmware version, the message belongs to the download list. Going on without it would
// let a later download write a text that was never read.
TEST_F(TransmitterSessionTest, AnUploadThatMissesAValueFailsAndNamesIt) {
    Edit(message, u"OURS");
    for (const Fault fault : {Fault::ShortReply, Fault::UnknownResponseCode}) {
        InjectAfter(13, fault, 1);
        EXPECT_FALSE(Upload());
        EXPECT_THAT(base.TakeTold(), Contains("error: ##UPLOAD_SERVICE_INCOMPLETE##message"));
        // Four characters are compared because the text is padded with blanks to its fixed length.
        EXPECT_EQ(Text(message).substr(0, 4), "OURS");
    }
}

TEST_F(TransmitterSessionTest, WhatRevision1DoesNotKnowStopsTheDownloadBeforeItsFirstWrite) {
    Edit(primary_units, u"145");
    Edit(secondary_output_transfer_function, u"242");
    Edit(secondary_units, u"75");
    const auto configured = GetConfiguration();
    // The transmitter is exchanged after the edits. The data set still assumes revision 3 while
    // they are made and so accepts units and a function that revision 1 lacks.
    device = CreateTransmitter(1);
    EXPECT_FALSE(Download());
    EXPECT_THAT(base.TakeTold("error"),
                ElementsAre("error: ##DOWNLOAD_SERVICE_UNSUPPORTED_BY_REVISION##primary_units_Label, "
                            "##secondary_output_transfer_function_Label, ##secondary_units_Label, "
                            "##TRANSMITTER_RANGE_UNITS"));
    // The flag stays clear, so the refusal came before anything was written.
    EXPECT_FALSE(device.State().configurationChanged);
    EXPECT_EQ(GetConfiguration(), configured);
}

TEST_F(TransmitterSessionTest, WithoutAccessCodesOnlyLinearOutputsAreDownloaded) {
    device = SimulatedTransmitter();
    EXPECT_TRUE(Upload());
    Edit(secondary_output_transfer_function, u"240");
    base.TakeTold();
    EXPECT_FALSE(Download());
    EXPECT_THAT(base.TakeTold("error"), ElementsAre("error: ##DOWNLOAD_SERVICE_MODEL_UNKNOWN"));
    EXPECT_FALSE(device.State().configurationChanged);

    Edit(secondary_output_transfer_function, u"0");
    // Code A alone gives the same result as no code: a linear output can be downloaded, but the
    // display setting is left out and named.
    for (const auto& codeA : {AccessCodes::Code{}, Codes.a}) {
        device.State().settings.accessCodeA = codeA;
        EXPECT_TRUE(Download());
        EXPECT_THAT(base.TakeTold("error"),
                    ElementsAre("error: ##DOWNLOAD_SERVICE_VALUES_LEFT_OUT##M1Display_Label"));
    }
}

TEST_F(TransmitterSessionTest, SkippedValuesAreNamedUnlessTheTransmitterHoldsThem) {
    // On this model the download skips four values for the edited output. The first run succeeds
    // without an error because the transmitter already holds what was skipped.
    device.State().settings.modelCode = "RTM31-A";
    EXPECT_TRUE(Upload());
    Edit(primary_output_transfer_function, u"240");
    base.TakeTold();
    EXPECT_TRUE(Download());
    // One report at the start, one at the end, one for each of the 21 values but the four skipped.
    EXPECT_EQ(std::ranges::count_if(base.told, [](const auto& told) { return told.starts_with("progress"); }),
              2 + 21 - 4);
    EXPECT_THAT(base.TakeTold("error"), IsEmpty());

    // Now the data set differs from the transmitter in skipped values. The flow factor is named
    // along with the unit, because its number means something else in another unit. The download
    // still succeeds and keeps the configuration.
    Edit(primary_units, u"19");
    Edit(secondary_eoff_value, u"2");
    const auto configured = GetConfiguration();
    EXPECT_TRUE(Download());
    EXPECT_THAT(base.TakeTold("error"),
                ElementsAre("error: ##DOWNLOAD_SERVICE_VALUES_LEFT_OUT##primary_units_Label, "
                            "##primary_efac_value_Label, ##secondary_eoff_value_Label"));
    EXPECT_EQ(GetConfiguration(), configured);
}

TEST_F(TransmitterSessionTest, AConsistencyRunLeavesNoEditThatNobodyMade) {
    IVirtualMemory& online = model.GetParameters().GetDataSet(OnlineDataSet);
    online.GetBufferAdministration()->CreateEditBuffer();
    device = CreateTransmitter(1); // until command 0 is read, the updaters take it for revision 3
    // This takes the place of the fixture's observer, so commands are not recorded here. It makes
    // an edit in the middle of the run, as a user could while values are being read.
    line.observer = [&](uint8_t command, std::span<const uint8_t>, const Telegram*) {
        if (command == 16)
            online.GetPrimitiveParameter(primary_damping_value).GetValueWrapper().SetFloat(3);
    };
    model.GetOnlineConsistencyService()->SetReadAllParameters(true);
    EXPECT_TRUE(model.GetOnlineConsistencyService()->CreateConsistentOnlineDataSet());
    // The change of revision during the run makes updaters alter other values. Those must not
    // appear as edits, while the damping that was set on purpose has to survive.
    EXPECT_THAT(online.GetEditedParameterIds(), ElementsAre(primary_damping_value));
    EXPECT_EQ(online.GetPrimitiveParameter(primary_upper_range_limit).GetUnitText(), u"##psi");
}

TEST_F(TransmitterSessionTest, AnOnlineWriteRereadsTheNumbersThatChangeTheirUnit) {
    IVirtualMemory& online = model.GetParameters().GetDataSet(OnlineDataSet);
    const auto write = [&](ParameterId id, std::u16string_view code) {
        std::u16string error;
        EXPECT_TRUE(online.GetPrimitiveParameter(id).SetFromEngineeringValue(code, error));
        model.GetCommunicationService()->WriteParameter(id, Dependents::Reread);
    };
    // Number and unit are joined into one text, so that a number left over from the former unit
    // cannot pass.
    const auto shown = [&](ParameterId id) {
        const CPrimitiveParameter& parameter = online.GetPrimitiveParameter(id);
        return ToUtf8(parameter.GetEngineeringValue() + parameter.GetUnitText());
    };
    // The trim point is hidden, yet it has to be read again, since its number depends on the unit
    // like those of visible parameters.
    online.GetPrimitiveParameter(hrl_upper_trim_point).SetVisible(false);
    write(primary_units, u"7");
    EXPECT_EQ(shown(hrl_upper_trim_point), "1.000000##bar");
    write(primary_output_transfer_function, u"240");
    // The flow function leaves the sensor in psi. The limit of 1 bar becomes 14.503774 psi, and
    // the upper range value of 0.4 bar becomes 5.80151 psi.
    EXPECT_EQ(shown(primary_upper_range_limit), "14.503774##psi");
    EXPECT_EQ(shown(primary_upper_range_value), "5.80151##psi");
}

TEST_F(TransmitterSessionTest, AnotherDeviceAndAProtectedOneStayAsTheyAre) {
    SimulatedTransmitter other = CreateTransmitter(3, 47), unknown = CreateTransmitter(4);
    for (SimulatedTransmitter* const stranger : {&other, &unknown}) {
        line.Replace(*stranger);
        EXPECT_FALSE(Upload());
        EXPECT_FALSE(Download());
        EXPECT_THAT(base.TakeTold(), Contains("error: ##ERROR_CONNECTED_DEVICE"));
    }
    // Neither the other device type nor the unknown revision received anything but command 0, so
    // the refusal comes from the identification.
    EXPECT_THAT(commands, Each(0));

    line.Replace(device);
    device.SetWriteProtected(true);
    const auto settings = GetSettings(device);
    // Write protection does not hinder reading. The upload also makes the protection known to the
    // data set, while the download must fail and leave the settings as they were recorded before.
    EXPECT_TRUE(Upload());
    EXPECT_EQ(Text(write_protect), "1");
    Edit(primary_upper_range_value, u"300");
    EXPECT_FALSE(Download());
    EXPECT_THAT(base.TakeTold(), Contains(HasSubstr("in_write_protect_mode")));
    EXPECT_EQ(GetSettings(device), settings);
}

} // namespace
