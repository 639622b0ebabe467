// The units that the transmitter offers, by the codes that it uses for them.
#pragma once

#include "dtm/DtmSpecific/tables/EntryLists.h"

#include <utility>

namespace Transmitter {

/// Known to every revision of the transmitter.
inline constexpr auto BasicPressureUnits = List({
    {1, u"InH2O"},
    {2, u"InHg"},
    {3, u"FtH2O"},
    {4, u"mmH2O"},
    {5, u"mmHg"},
    {6, u"psi"},
    {7, u"bar"},
    {8, u"mbar"},
    {9, u"g_SqCm"},
    {10, u"kg_SqCm"},
    {11, u"PA"},
    {12, u"kPA"},
    {237, u"mega_pascals"},
    {13, u"torr"},
    {14, u"ATM"},
});

// These entries have a third text of their own, where the basic units give only one. Both codes
// also have a row in Pascals, as every pressure code here does; a further unit needs one too if
// its values are to be converted.
inline constexpr auto PrimaryFurtherPressureUnits = List({
    {145, u"in_H2O_60_degrees_F", u"in_H2O_60_degrees_F"},
    {240, u"primary_units_240_enumDescr", u"primary_units_240_enumHelp"},
});
// The two parts share no code, so each code stands for one unit in the joined list. Keep it so
// when adding to either part.
inline constexpr auto PrimaryPressureUnits = Join(BasicPressureUnits, PrimaryFurtherPressureUnits);

// The codes are those of the primary list. Only the texts of 240 differ, which is why the
// secondary variable has a list of its own.
inline constexpr auto SecondaryFurtherPressureUnits = List({
    {145, u"in_H2O_60_degrees_F", u"in_H2O_60_degrees_F"},
    {240, u"secondary_units_240_enumDescr", u"secondary_units_240_enumHelp"},
});
// Has the same 17 codes as PrimaryPressureUnits, so one Pascals table serves both variables.
inline constexpr auto SecondaryPressureUnits = Join(BasicPressureUnits, SecondaryFurtherPressureUnits);

/// How many pascals one of each pressure unit is.
inline constexpr std::pair<uint8_t, double> Pascals[] = {
    {1, 248.64},   {2, 3386.389}, {3, 2983.68},  {4, 9.789},    {5, 133.322},   {6, 6894.757},
    {7, 1e5},      {8, 100},      {9, 98.0665},  {10, 98066.5}, {11, 1},        {12, 1e3},
    {13, 133.322}, {14, 101325},  {145, 248.84}, {237, 1e6},    {240, 249.089},
};

// Grouped by unit of volume and not sorted by code: gal_min is 16 and its neighbour gal_hr is 136.
// A search must not assume ascending codes.
inline constexpr auto VolumeFlowUnits = List({
    {22, u"gal_s"},          {16, u"gal_min"},   {136, u"gal_hr"},    {235, u"gallons_per_day"},
    {23, u"MillionGal_day"}, {26, u"CuFt_s"},    {15, u"CuFt_min"},   {130, u"CuFt_hr"},
    {27, u"CuFt_day"},       {137, u"ImpGal_s"}, {18, u"ImpGal_min"}, {30, u"ImpGal_hr"},
    {31, u"ImpGal_day"},     {24, u"l_s"},       {17, u"l_min"},      {138, u"l_hr"},
    {25, u"MilL_day"},       {28, u"CuMtr_s"},   {131, u"CuMtr_min"}, {19, u"CuMtr_hr"},
    {29, u"CuMtr_day"},      {132, u"bbl_s"},    {133, u"bbl_min"},   {134, u"bbl_hr"},
    {135, u"bbl_day"},
});

// Kept apart from the volume units because it goes into both the basic and the full flow list.
inline constexpr auto PrimaryPercent = List({
    {57, u"primary_units_57_enumDescr", u"primary_units_57_enumHelp"},
});
// The 25 volume units and percent, without the units in PrimaryFurtherFlowUnits.
inline constexpr auto PrimaryBasicFlowUnits = Join(VolumeFlowUnits, PrimaryPercent);
// None of these codes occurs among the volume or pressure units, so a code alone tells which kind
// of unit it is.
inline constexpr auto PrimaryFurtherFlowUnits = List({
    {241, u"primary_units_241_enumDescr", u"primary_units_241_enumHelp"},
    {82, u"lb_hr"},
    {75, u"kg_hr"},
    {242, u"primary_units_242_enumDescr", u"primary_units_242_enumHelp"},
    {243, u"primary_units_243_enumDescr", u"primary_units_243_enumHelp"},
    {244, u"primary_units_244_enumDescr", u"primary_units_244_enumHelp"},
    {245, u"primary_units_245_enumDescr", u"primary_units_245_enumHelp"},
});
// Joined from the parts and not from PrimaryBasicFlowUnits, so percent is the last part in both
// lists.
inline constexpr auto PrimaryFlowUnits = Join(VolumeFlowUnits, PrimaryFurtherFlowUnits, PrimaryPercent);

inline constexpr auto SecondaryPercent = List({
    {57, u"secondary_units_57_enumDescr", u"secondary_units_57_enumHelp"},
});
inline constexpr auto SecondaryBasicFlowUnits = Join(VolumeFlowUnits, SecondaryPercent);
// Codes and order are those of the primary list; lb_hr and kg_hr even share their texts, while the
// others name the secondary variable.
inline constexpr auto SecondaryFurtherFlowUnits = List({
    {241, u"secondary_units_241_enumDescr", u"secondary_units_241_enumHelp"},
    {82, u"lb_hr"},
    {75, u"kg_hr"},
    {242, u"secondary_units_242_enumDescr", u"secondary_units_242_enumHelp"},
    {243, u"secondary_units_243_enumDescr", u"secondary_units_243_enumHelp"},
    {244, u"secondary_units_244_enumDescr", u"secondary_units_244_enumHelp"},
    {245, u"secondary_units_245_enumDescr", u"secondary_units_245_enumHelp"},
});
inline constexpr auto SecondaryFlowUnits = Join(VolumeFlowUnits, SecondaryFurtherFlowUnits, SecondaryPercent);

// With one entry there is no other temperature unit to choose. This 32 is a unit code and has
// nothing to do with the mask 32 in the status bytes.
inline constexpr auto TemperatureUnits = List({{32, u"degC"}});

} // namespace Transmitter
