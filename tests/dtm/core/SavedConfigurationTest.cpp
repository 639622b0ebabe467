#include "platform/files/Files.h"
#include "tests/support/HostedDtm.h"

using namespace testing;
using namespace Transmitter;

namespace {

using SavedConfiguration = HostedDtm;

/// SavedConfiguration.dtm is a user's file, as the program wrote it. When this test fails, users can no
/// longer load what they have saved, or get wrong values: take the change back. Only if that loss was decided
/// on, make a new file: delete ~/.local/share/VatnorDtm/Transmitter.dtm, start "./run console", enter the
/// offline values below and quit. Then copy that file here.
TEST_F(SavedConfiguration, IsLoadedWithTheValuesThatWereSaved) {
    const std::optional<std::string> file = ReadFileContent(u"tests/dtm/core/SavedConfiguration.dtm");
    ASSERT_TRUE(file);
    ASSERT_NO_THROW(frame.Load(CreateDtm(), *file)) << PrintToString(errors);

    struct SavedValue {
        ParameterId id;
        std::string offline;
        std::string online;
    };
    const SavedValue values[] = {
        {tag, "PT-2044 ", "PT-1001 "},
        {primary_units, "6", "8"},
        {secondary_units, "12", "6"},
        {primary_upper_range_value, "8.0000", "400.0000"},
        {primary_lower_range_value, "1.5000", "0.0000"},
        {primary_damping_value, "4.00", "0.50"},
        {secondary_eoff_value, "2.5000", "0.0000"},
        {analog_alarm_code, "1", "0"},
        {device_id, "1048577", "1048577"},
        {descriptor, "BOILER 2        ", "FEED WATER FLOW "},
        {date, "2025-03-14", "2024-05-12"},
        {final_assembly_number, "99", "123456"},
        {Trend_LeftYTo, "100.00", "100.00"},
        {firmware_version_string, "3.02.0117 ", "3.02.0117 "},
    };
    for (const auto& [id, offline, online] : values) {
        EXPECT_EQ(Shown(OfflineView, id), offline) << id;
        EXPECT_EQ(Shown(OnlineView, id), online) << id;
    }
    EXPECT_THAT(LogEntries(), ElementsAre("Upload Started.", "Upload Finished Successfully.",
                                          "Download Started.", "Download Finished Successfully."));
}

} // namespace
