// What a transmitter holds and what a page shows, in the same terms.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "frame/host/Documents.h"
#include "frame/simulation/TransmitterState.h"
#include "platform/com/Bstr.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/text/Utf.h"

#include <cmath>
#include <map>
#include <set>
#include <string>

/// A number or a code, or else a text. Range values are in Pa, because the transmitter converts them.
struct SettingValue {
    // Stays 0 for a text, as the text stays empty for a number, so a comparison can look at both
    // without knowing which one is meant.
    double number = 0;
    std::string text = {};
    /// A page rounds to four decimals.
    double rounding = 0;
    /// The page marks it with a pencil, as an entry that is not applied.
    bool isEntry = false;

    // Numbers may differ by both roundings together plus 0.2 percent of the larger one. Without
    // rounding, 1000 equals 1001.5, where about 2.003 are allowed, but not 1003, where about 2.006
    // are. Near zero the roundings alone count. A NaN equals nothing, not even itself, and the
    // pencil plays no part.
    bool operator==(const SettingValue& other) const {
        return text == other.text &&
               std::abs(number - other.number) <=
                   rounding + other.rounding + 2e-3 * std::max(std::abs(number), std::abs(other.number));
    }
};
/// Without what the mode of an output hides.
using SettingValues = std::map<Transmitter::ParameterId, SettingValue>;

/// The values of an output mean something only together: its mode stands for all of them.
inline Transmitter::ParameterId SettingOf(Transmitter::ParameterId id) {
    using namespace Transmitter;
    switch (id) {
    // Differences in the unit, the range or a factor of the primary output are all put down to its
    // mode.
    case primary_units:
    case primary_lower_range_value:
    case primary_upper_range_value:
    case primary_eoff_value:
    case primary_efac_value:
    case varPVUserSqrtValue:
        return primary_output_transfer_function;
    case secondary_units:
    case secondary_eoff_value:
    case secondary_efac_value:
    case varSVUserSqrtValue:
        return secondary_output_transfer_function;
    default:
        // Any other setting stands for itself.
        return id;
    }
}

/// Those that both know and of which they say different things.
inline std::set<Transmitter::ParameterId> FindDifferences(const SettingValues& one,
                                                          const SettingValues& other) {
    std::set<Transmitter::ParameterId> ids;
    // A value that one side lacks is passed over. If one output is linear and the other a flow,
    // offset and flow do not meet, but the modes do and differ.
    for (const auto& [id, value] : one)
        if (const auto found = other.find(id); found != other.end() && !(found->second == value))
            ids.insert(id);
    return ids;
}

// Each character takes six bits, highest bits first, so three bytes hold four characters. The
// bytes 04 20 begin with the codes 1 and 2, which gives "AB".
template <size_t Size>
std::string UnpackText(const std::array<uint8_t, Size>& packed) {
    std::string text;
    for (size_t bit = 0; bit < Size * 8; bit += 6) {
        // A character may lie across two bytes, so both are read as one number of 16 bits. After
        // the last byte a zero takes the place of the next.
        const int pair = packed[bit / 8] << 8 | (bit / 8 + 1 < Size ? packed[bit / 8 + 1] : 0);
        // For the second character, at bit 6, the shift is 4: 0x0420 becomes 0x42, and its lower
        // six bits are 2.
        const int code = pair >> (10 - bit % 8) & 0x3F;
        // Codes below 0x20 stand for the characters from '@' on, so 1 is 'A'; the others, such as
        // 0x30 for '0', are already ASCII.
        text += static_cast<char>(code < 0x20 ? code + 0x40 : code);
    }
    // For nothing but blanks the search yields npos, and adding 1 wraps it to 0, so the text
    // becomes empty.
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

// Takes the values straight from the simulated state, in the form that ShownBy gives to those of a
// page, so that FindDifferences can compare the two.
inline SettingValues HeldBy(const Simulation::TransmitterState& state) {
    using namespace Transmitter;
    using Simulation::TransferFunction::Linear;
    using Simulation::TransferFunction::SquareRootWithCutoff;
    const auto number = [](double value) { return SettingValue{value}; };
    const auto& [day, month, year] = state.date;
    char dateText[16];
    // The year counts from 1900: day 5, month 3 and year 124 give "2024-03-05". Three values of
    // 255 give "2155-255-255", which still fits the buffer.
    std::snprintf(dateText, sizeof dateText, "%04d-%02d-%02d", 1900 + year, month, day);
    // Three bytes with the highest first, so 1, 2, 3 make the number 66051.
    const auto& assembly = state.finalAssembly;

    SettingValues values = {
        {tag, {.text = UnpackText(state.tag)}},
        {descriptor, {.text = UnpackText(state.descriptor)}},
        {message, {.text = UnpackText(state.message)}},
        {date, {.text = dateText}},
        {primary_damping_value, number(state.damping)},
        {analog_alarm_code, number(state.alarm)},
        {external_zero_code, number(state.externalZero)},
        {temp_fail_code, number(state.temperatureFailure)},
        {polling_address, number(state.pollingAddress)},
        {final_assembly_number, number(assembly[0] << 16 | assembly[1] << 8 | assembly[2])},
        {primary_lower_range_value, number(state.lowerRange)},
        {primary_upper_range_value, number(state.upperRange)},
    };
    // Adds what a page shows for one output: mode and unit in each case, the offset for a linear
    // output or else the flow, and the cutoff in the one mode that has it.
    const auto addOutput = [&](const Simulation::MeasuredVariable& output, ParameterId mode, ParameterId unit,
                               ParameterId offset, ParameterId flow, ParameterId cutoff) {
        const bool linear = output.GetTransferFunction() == Linear;
        values[mode] = number(output.GetTransferFunction());
        values[unit] = number(output.GetUnit().code);
        // The same condition picks the id and the value, so the factor that is not in use does not
        // get in, even if it is a NaN.
        values[linear ? offset : flow] = number(linear ? output.offset : output.flow);
        if (output.GetTransferFunction() == SquareRootWithCutoff)
            values[cutoff] = number(output.cutoff);
    };
    addOutput(state.primary, primary_output_transfer_function, primary_units, primary_eoff_value,
              primary_efac_value, varPVUserSqrtValue);
    addOutput(state.secondary, secondary_output_transfer_function, secondary_units, secondary_eoff_value,
              secondary_efac_value, varSVUserSqrtValue);
    // The bit stays in its place, so the value is 128 or 0.
    if (state.primary.GetTransferFunction() == Linear)
        values[M1_Display] = number(state.display & 0x80);
    return values;
}

/// Asks as a page does.
inline SettingValues ShownBy(IParameterAccess& dtm, int32_t view) {
    using namespace Transmitter;
    static constexpr ParameterId shown[] = {tag,
                                            descriptor,
                                            message,
                                            date,
                                            primary_damping_value,
                                            analog_alarm_code,
                                            external_zero_code,
                                            temp_fail_code,
                                            polling_address,
                                            final_assembly_number,
                                            M1_Display,
                                            varPVRangeUnits,
                                            primary_output_transfer_function,
                                            primary_units,
                                            primary_lower_range_value,
                                            primary_upper_range_value,
                                            primary_eoff_value,
                                            primary_efac_value,
                                            varPVUserSqrtValue,
                                            secondary_output_transfer_function,
                                            secondary_units,
                                            secondary_eoff_value,
                                            secondary_efac_value,
                                            varSVUserSqrtValue};
    std::string controls;
    for (const ParameterId id : shown)
        controls += "<Control tag='" + std::to_string(id) + "'/>";
    Bstr answer;
    CheckError(dtm.GetViewData(
        view, Bstr(FromUtf8("<ListOfControls>" + controls + "</ListOfControls>")).Get(), answer.Out()));

    SettingValues values;
    // Hidden controls are left out, as HeldBy leaves out what the mode of an output does not use.
    for (const IXMLDOMNode& control :
         Host::Parse(answer.View()).selectNodes(u"//ControlData[@visible='1']")) {
        const auto id = static_cast<ParameterId>(std::stoi(ToUtf8(Host::ValueOf(control, u"@tag"))));
        std::string text = ToUtf8(Host::ValueOf(control, u"@value"));
        // Trailing blanks go, as in UnpackText; a text of blanks alone becomes empty.
        text.erase(text.find_last_not_of(' ') + 1);
        // These four are compared as text and all others as numbers, with half a unit of the
        // fourth decimal as rounding.
        if (id == tag || id == descriptor || id == message || id == date)
            values[id] = {.text = text};
        else if (id == M1_Display && text == "250")
            continue; // no transmitter has told it
        else
            values[id] = {.number = std::strtod(text.c_str(), nullptr), .rounding = 5e-5};
        // Has to follow the assignments above, which replace the whole value and would reset the
        // mark.
        values[id].isEntry = Host::ValueOf(control, u"@modified") == u"1";
    }
    // Taken out of the map, because it serves only to convert the range and HeldBy has no
    // counterpart. The page has to show it, or there is nothing to read the number from.
    const auto rangeUnit = values.extract(varPVRangeUnits);
    const double size = Simulation::FindUnit(static_cast<uint8_t>(rangeUnit.mapped().number), 3)->size;
    // The page gives the range in its own unit and the transmitter holds Pa. With mbar, of 100 Pa
    // each, a shown 50 becomes 5000, and the rounding grows with it from 0.00005 to 0.005.
    for (const ParameterId id : {primary_lower_range_value, primary_upper_range_value}) {
        values[id].number *= size;
        values[id].rounding *= size;
    }
    return values;
}
