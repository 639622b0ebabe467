// A transfer that reports success must have done its job. These tests judge that by the state of the
// simulated transmitter, with random configurations. TRANSFER_TEST_SCALE=100 in the environment makes a long
// run.
#include "dtm/DeviceModel/datasets/Edits.h"
#include "dtm/DtmSpecific/ParameterAccess.h"
#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "dtm/DtmSpecific/tables/TransferLists.h"
#include "platform/text/Format.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SimulatedHartAccess.h"

#include <gmock/gmock.h>

#include <cmath>
#include <cstdlib>
#include <map>
#include <random>

using namespace Simulation;
using namespace Transmitter;

namespace {

constexpr AccessCodes Codes{.a = {0xA1, 0xA2}, .b = {0xB1, 0xB2}};
constexpr uint8_t NoUnit = 0;

/// A number or a code with its unit, or the bytes of a text. Range values are compared in Pa, because the
/// transmitter converts them.
struct Value {
    double number = 0;
    uint8_t unit = NoUnit;
    std::vector<uint8_t> bytes = {};

    // The tolerance is relative to the left side: 50000 Pa may differ by 0.5 Pa, while 0 matches
    // nothing but 0. NaN equals NaN, since a value that is not a number on both sides is no
    // difference. The unit is ignored when the left number is zero.
    bool operator==(const Value& other) const {
        const bool sameNumber = std::abs(number - other.number) <= 1e-5 * std::abs(number) ||
                                (std::isnan(number) && std::isnan(other.number));
        return sameNumber && (unit == other.unit || number == 0) && bytes == other.bytes;
    }
};
using Values = std::map<ParameterId, Value>;

// Describes the simulated transmitter in the same terms as ValuesShownBy describes a data set, so
// that the two can be compared by id. It needs an entry for each id of DownloadList, because
// ExpectHeld looks them up with at(), which throws for a missing one.
Values ValuesHeldBy(const TransmitterState& state) {
    const auto bytes = [](const auto& array) { return Value{.bytes = {array.begin(), array.end()}}; };
    const auto code = [](int value) { return Value{static_cast<double>(value)}; };
    // Factor and offset are held in the unit of their own output, so the unit codes are taken once
    // and put beside them.
    const uint8_t pvUnit = state.primary.GetUnit().code, svUnit = state.secondary.GetUnit().code;
    return {
        {primary_output_transfer_function, code(state.primary.GetTransferFunction())},
        {primary_units, code(pvUnit)},
        {varPVUserSqrtValue, {state.primary.cutoff}},
        {primary_efac_value, {state.primary.flow, pvUnit}},
        {primary_eoff_value, {state.primary.offset, pvUnit}},
        {secondary_output_transfer_function, code(state.secondary.GetTransferFunction())},
        {secondary_units, code(svUnit)},
        {varSVUserSqrtValue, {state.secondary.cutoff}},
        {secondary_efac_value, {state.secondary.flow, svUnit}},
        {secondary_eoff_value, {state.secondary.offset, svUnit}},
        {primary_lower_range_value, {state.lowerRange}},
        {primary_upper_range_value, {state.upperRange}},
        {primary_damping_value, {state.damping}},
        {analog_alarm_code, code(state.alarm)},
        {external_zero_code, code(state.externalZero)},
        {temp_fail_code, code(state.temperatureFailure)},
        {M1_Display, code(state.display & 0x80)},
        {tag, bytes(state.tag)},
        {date, bytes(state.date)},
        {descriptor, bytes(state.descriptor)},
        {message, bytes(state.message)},
    };
}

/// The visible values of the download list, each in the unit that stands beside it.
Values ValuesShownBy(const IVirtualMemory& dataSet) {
    Values values;
    for (const ParameterId id : DownloadList) {
        const CPrimitiveParameter& parameter = dataSet.GetPrimitiveParameter(id);
        // Hidden values get no entry at all, so the later comparison with the transmitter passes
        // over them.
        if (!parameter.IsVisible())
            continue;
        Value& value = values[id];
        // Texts and the date are compared by their raw bytes, which have the same form in the
        // transmitter's state.
        if (id == tag || id == date || id == descriptor || id == message) {
            value.bytes.assign(parameter.GetRawData(), parameter.GetRawData() + parameter.GetRawSize());
            continue;
        }
        value.number = parameter.GetValueWrapper().GetDouble();
        if (const CPrimitiveParameter* unit = parameter.GetUnitParameter())
            value.unit = unit->GetValueWrapper().GetUInt8();
        // The exchange hands the unit to the lookup and leaves NoUnit behind, because ValuesHeldBy
        // gives the range without a unit. A limit of 0.5 with the unit bar thus becomes 50000
        // without one.
        if (id == primary_lower_range_value || id == primary_upper_range_value)
            value.number *= FindUnit(std::exchange(value.unit, NoUnit), 3)->size;
    }
    return values;
}

// A text that is no number yields 0. Then no round runs, and ExpectSuccesses fails because 0 is
// not greater than 0.
int Scale() {
    const char* const scale = std::getenv("TRANSFER_TEST_SCALE");
    return scale ? std::atoi(scale) : 1;
}

/// One device model lives through all rounds of a test, so that each starts from what the last one left.
class TransferTruthTest : public testing::Test {
protected:
    TransferTruthTest() {
        m_model.Initialize(m_base, m_access, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
        // The observer sees an exchange together with its reply, so a fault injected from here
        // strikes the one that follows. A null reply means that none came.
        m_line.observer = [this](uint8_t command, std::span<const uint8_t>, const Telegram* reply) {
            if (command == 127) // an upload reads the display setting with its last one
                m_isDisplayTold = reply && reply->firstStatus == 0;
            // With a count of 3, the exchanges 0, 1 and 2 pass, the counter reaches 0 after the
            // third, and exchange 3 is struck. A counter that starts at 0 becomes negative and
            // triggers nothing.
            if (--m_exchangesBeforeFault == 0)
                m_line.Inject(m_fault);
        };
    }
    ~TransferTruthTest() override {
        std::cout << m_transfers << " transfers, " << m_successes << " reported success, " << m_untrue
                  << " untrue\n";
    }

    /// Puts a transmitter of any revision, model and configuration on the line.
    void ConnectRandomTransmitter() {
        const AccessCodes codes{.a = OneIn(8) ? AccessCodes::Code{} : Codes.a,
                                .b = OneIn(8) ? AccessCodes::Code{} : Codes.b};
        // The new transmitter is assigned to the same object, to which the line refers, so the
        // line needs no reconnecting.
        m_device = SimulatedTransmitter({.revision = static_cast<uint8_t>(Between(1, 3)),
                                         .modelCode = OneIn(2) ? "RTQ51-B" : "RTM31-A",
                                         .accessCodeA = codes.a,
                                         .accessCodeB = codes.b});
        m_device.Expose({.swing = 0}); // a moving process would make the run depend on the time of day
        TransmitterState& state = m_device.State();
        // The function is set before the unit, because it decides which units the variable accepts
        // and whether flow or offset is the value in use.
        for (MeasuredVariable* variable : {&state.primary, &state.secondary}) {
            if (OneIn(3))
                variable->SetTransferFunction(static_cast<uint8_t>(Between(240, 242)));
            // Most random codes are no unit for this variable. The loop draws again until SetUnit
            // takes one.
            while (!variable->SetUnit(static_cast<uint8_t>(Between(1, 245)))) {
            }
            (variable->IsFlow() ? variable->flow : variable->offset) =
                static_cast<float>(Between(0, 400)) / 4;
            variable->cutoff = static_cast<float>(Between(0, 20));
        }
        // A flow range begins at zero. Otherwise the lower end is at most 5000 and the upper at
        // least 10000, so the span is 5000 or more and never inverted.
        state.lowerRange = state.primary.IsFlow() || state.secondary.IsFlow() ? 0 : Between(-20000, 5000);
        state.upperRange = Between(10000, 90000);
        state.damping = static_cast<float>(Between(0, 64)) / 2;
        for (uint8_t* choice : {&state.alarm, &state.externalZero, &state.temperatureFailure})
            *choice = OneIn(2);
        // The two bytes differ in the upper bit, which is the part that is compared; the lower
        // bits stay the same.
        state.display = OneIn(2) ? 0x81 : 0x01;
        state.tag = PackedText<6>("T" + std::to_string(Between(0, 999)));
        state.descriptor = PackedText<12>("D" + std::to_string(Between(0, 999)));
        state.message = PackedText<24>("M" + std::to_string(Between(0, 999)));
        // Days up to 28 exist in each month, so the date stays valid whatever the month is.
        state.date[0] = static_cast<uint8_t>(Between(1, 28));
    }

    void EditAtRandom() {
        for (int edits = Between(0, 12); edits > 0; --edits) {
            constexpr ParameterId linked[] = {primary_output_transfer_function,
                                              secondary_output_transfer_function, primary_units,
                                              secondary_units};
            // A third of the edits go to the functions and units, since these change what other
            // parameters show, offer and accept. The rest are spread over the whole download list.
            const ParameterId id = OneIn(3) ? Pick<ParameterId>(linked) : Pick<ParameterId>(DownloadList);
            // Visibility is asked anew for each edit, because an earlier one may have hidden or
            // revealed this parameter.
            if (Offline().GetPrimitiveParameter(id).IsVisible())
                Type(id, RandomText(id));
        }
        // Another unit only relabels the range, which the transmitter then mostly refuses.
        if (!OneIn(8)) {
            // The range is typed after all other edits, as RandomText converts its pascals with
            // the unit that is valid at that moment.
            Type(primary_lower_range_value, RandomText(primary_lower_range_value));
            Type(primary_upper_range_value, RandomText(primary_upper_range_value));
        }
        ApplyEdits(Offline());
    }

    /// The fault strikes the exchange with this index in the next transfer.
    void ScheduleFault(Fault fault, int exchange) {
        // The observer strikes after an exchange and so cannot reach the first one. Index 0 is
        // therefore injected at once.
        m_fault = fault;
        m_exchangesBeforeFault = exchange;
        if (exchange == 0)
            m_line.Inject(fault);
    }

    // A failed upload has to leave the data set as it was. A successful one has to make it agree
    // with the transmitter.
    void CheckUpload() {
        const Values before = ValuesShownBy(Offline());
        if (!Transfer([&](bool& aborted) {
                return m_model.GetUploadService()->PerformUploadFromDevice(aborted);
            })) {
            EXPECT_EQ(ValuesShownBy(Offline()), before);
            return;
        }
        Values shown = ValuesShownBy(Offline());
        // An upload may succeed without the display setting. If command 127 was refused or
        // unanswered, the data set keeps its own value, which says nothing about the transmitter.
        if (!m_isDisplayTold)
            shown.erase(M1_Display);
        ExpectHeld(shown);
    }

    // The data set must look the same after the download as before, whether it succeeded or not.
    // After a success the transmitter must hold all shown values except those that the download
    // itself reported as left out.
    void CheckDownload() {
        Values shown = ValuesShownBy(Offline());
        if (!Transfer([&](bool& aborted) {
                return m_model.GetDownloadService()->PerformDownloadToDevice(aborted);
            })) {
            EXPECT_EQ(ValuesShownBy(Offline()), shown);
            return;
        }
        EXPECT_EQ(ValuesShownBy(Offline()), shown) << "the download has changed the user's configuration";
        // The report names the values by their labels, so an entry is dropped when its label
        // occurs in the message. What stays is claimed to be written or already present, and
        // ExpectHeld checks that claim.
        for (const std::string& leftOut : m_base.TakeTold("error: ##DOWNLOAD_SERVICE_VALUES_LEFT_OUT"))
            std::erase_if(shown, [&](const auto& entry) {
                return leftOut.find("##" + ToUtf8(Offline().GetPrimitiveParameter(entry.first).GetLabel())) !=
                       leftOut.npos;
            });
        ExpectHeld(shown);
    }

    /// Guards against a test that passes because every transfer fails.
    void ExpectSuccesses(double share) const { EXPECT_GT(m_successes, share * m_transfers); }

    bool OneIn(int count) { return Between(1, count) == 1; }

private:
    IVirtualMemory& Offline() { return m_model.GetParameters().GetDataSet(OfflineDataSet); }
    // Both bounds are included: for 240 and 242 the remainder is 0, 1 or 2. The generator has a
    // fixed seed, so changing the number or order of draws changes all configurations that follow.
    int Between(int least, int greatest) {
        return least + static_cast<int>(m_random() % (greatest - least + 1));
    }
    // An array does not let the compiler deduce Item through the span, so callers with an array
    // name the type. The list must not be empty, since its size is the divisor.
    template <class Item>
    const Item& Pick(std::span<const Item> items) {
        return items[m_random() % items.size()];
    }

    // Refusals are ignored on purpose: random input is often out of range, and the checks take
    // what the data set shows afterwards as their expectation.
    void Type(ParameterId id, std::u16string_view text) {
        std::u16string refusal;
        Offline().GetPrimitiveParameter(id).SetFromEngineeringValue(text, refusal);
    }

    std::u16string RandomText(ParameterId id) {
        const CPrimitiveParameter& parameter = Offline().GetPrimitiveParameter(id);
        if (const auto* choices = dynamic_cast<const CEnumParameter*>(&parameter)) {
            // Half of the function edits choose 0 outright, on top of its share among the random
            // choices. Otherwise flow functions would dominate the runs.
            const bool isFunction =
                id == primary_output_transfer_function || id == secondary_output_transfer_function;
            return isFunction && OneIn(2) ? u"0"
                                          : FormatText(u"%d", {Pick(choices->GetPossibleValues()).value});
        }
        if (id == primary_lower_range_value || id == primary_upper_range_value) {
            // The limits are drawn in pascals and divided by the size of the current unit, which
            // keeps them plausible in any unit: 50000 Pa are typed as 0.5 when the unit is bar.
            const double pascals = id == primary_upper_range_value ? Between(10000, 90000)
                                   : OneIn(2)                      ? 0
                                                                   : Between(-20000, 5000);
            return FormatText(
                u"%.6g",
                {pascals / FindUnit(parameter.GetUnitParameter()->GetValueWrapper().GetUInt8(), 3)->size});
        }
        if (id == date)
            return FormatText(u"2020-%d-%d", {Between(1, 12), Between(1, 28)});
        // Small whole numbers serve for numbers as well as for the tag, descriptor and message,
        // which take them as text.
        return FormatText(u"%d", {Between(5, 20)});
    }

    // Old messages are dropped first, so that CheckDownload reads reports of this transfer alone.
    // Afterwards the countdown and the line are reset, because a short transfer may end before its
    // fault was due, and the fault would strike the next one.
    bool Transfer(const std::function<bool(bool&)>& perform) {
        m_base.TakeTold();
        bool aborted = false;
        const bool success = perform(aborted);
        m_exchangesBeforeFault = 0;
        m_line.Repair();
        ++m_transfers;
        m_successes += success;
        return success;
    }

    void ExpectHeld(const Values& shown) {
        const Values held = ValuesHeldBy(m_device.State());
        std::vector<int32_t> differing;
        // The shown value stands on the left, so it supplies the tolerance and decides whether the
        // unit may be ignored.
        for (const auto& [id, value] : shown)
            if (value != held.at(id))
                differing.push_back(id);
        EXPECT_THAT(differing, testing::IsEmpty()) << "in transfer " << m_transfers;
        m_untrue += !differing.empty();
    }

    // The order of declaration carries the lifetimes: the line refers to the device, the access to
    // the line, and the model is given the access and the base. The model is therefore declared
    // after them and destroyed first.
    TestClock m_clock;
    std::mt19937 m_random{20240607};
    SimulatedTransmitter m_device;
    HartLine m_line{m_device};
    SimulatedHartAccess m_access{m_line};
    RecordingDTMBase m_base;
    CVatnorDeviceModel m_model{Codes};

    Fault m_fault{};
    int m_exchangesBeforeFault = 0;
    bool m_isDisplayTold = false;
    int m_transfers = 0;
    int m_successes = 0;
    int m_untrue = 0;
};

TEST_F(TransferTruthTest, RandomConfigurationsMakeTheRoundTrip) {
    // The loop ends at the first failure, because the same model goes on into the next round and
    // would carry the error along.
    for (int round = 0; round < 120 * Scale() && !HasFailure(); ++round) {
        ConnectRandomTransmitter();
        if (!OneIn(4))
            CheckUpload();
        EditAtRandom();
        // In half of the rounds the download meets another transmitter than the upload did,
        // possibly of a different revision or model.
        if (OneIn(2))
            ConnectRandomTransmitter();
        CheckDownload();
    }
    ExpectSuccesses(0.7);
}

TEST_F(TransferTruthTest, NoFaultAtAnyExchangeEndsInAFalseSuccess) {
    using enum Fault;
    // These numbers bound the exchanges that are struck. One pass has 9 faults with 75 uploads and
    // 45 downloads each, 1080 transfers in all. An index beyond the end of a transfer leaves it
    // undisturbed.
    constexpr int longestUpload = 75, longestDownload = 45;
    for (int pass = 0; pass < Scale(); ++pass)
        for (const Fault fault : {NoReply, LateReply, Busy, CommunicationError, ShortReply, LongReply,
                                  WrongCommand, UnknownResponseCode, LinkLost})
            for (int exchange = 0; exchange < longestUpload && !HasFailure(); ++exchange) {
                SCOPED_TRACE(testing::Message()
                             << "fault " << static_cast<int>(fault) << " at exchange " << exchange);
                ConnectRandomTransmitter();
                ScheduleFault(fault, exchange);
                CheckUpload();
                if (exchange >= longestDownload)
                    continue;
                EditAtRandom();
                ScheduleFault(fault, exchange);
                CheckDownload();
            }
    // The share is lower than in the round trip, since most faults are meant to make the transfer
    // fail.
    ExpectSuccesses(0.3);
}

} // namespace
