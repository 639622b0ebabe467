// Codes of manufacturers and of the devices of other makers.
#pragma once

#include "dtm/DtmSpecific/tables/EntryLists.h"

namespace Transmitter {

inline constexpr auto FirstManufacturers = List({
    {1, u"manufacturer_1"},   {2, u"manufacturer_2"},   {3, u"manufacturer_3"},   {4, u"manufacturer_4"},
    {5, u"manufacturer_5"},   {6, u"manufacturer_6"},   {7, u"manufacturer_7"},   {8, u"manufacturer_8"},
    {9, u"manufacturer_9"},   {10, u"manufacturer_10"}, {11, u"manufacturer_11"}, {12, u"manufacturer_12"},
    {13, u"manufacturer_13"}, {14, u"manufacturer_14"}, {15, u"manufacturer_15"}, {16, u"manufacturer_16"},
    {17, u"manufacturer_17"}, {18, u"manufacturer_18"}, {19, u"manufacturer_19"}, {20, u"manufacturer_20"},
    {21, u"manufacturer_21"}, {22, u"manufacturer_22"}, {23, u"manufacturer_23"}, {24, u"manufacturer_24"},
    {25, u"manufacturer_25"}, {26, u"manufacturer_26"}, {27, u"manufacturer_27"}, {28, u"manufacturer_28"},
    {29, u"manufacturer_29"}, {30, u"manufacturer_30"}, {31, u"manufacturer_31"}, {32, u"manufacturer_32"},
    {33, u"manufacturer_33"}, {34, u"manufacturer_34"}, {35, u"manufacturer_35"}, {36, u"manufacturer_36"},
    {37, u"manufacturer_37"}, {38, u"manufacturer_38"}, {39, u"manufacturer_39"}, {40, u"manufacturer_40"},
    {41, u"manufacturer_41"}, {42, u"manufacturer_42"}, {43, u"manufacturer_43"}, {44, u"manufacturer_44"},
    {45, u"manufacturer_45"}, {46, u"manufacturer_46"}, {47, u"manufacturer_47"}, {48, u"manufacturer_48"},
    {49, u"manufacturer_49"}, {50, u"manufacturer_50"}, {51, u"manufacturer_51"}, {52, u"manufacturer_52"},
    {53, u"manufacturer_53"}, {54, u"manufacturer_54"}, {55, u"manufacturer_55"}, {56, u"manufacturer_56"},
    {57, u"manufacturer_57"}, {58, u"manufacturer_58"}, {59, u"manufacturer_59"}, {60, u"manufacturer_60"},
    {61, u"manufacturer_61"}, {62, u"manufacturer_62"}, {63, u"manufacturer_63"}, {64, u"manufacturer_64"},
    {65, u"manufacturer_65"}, {66, u"manufacturer_66"}, {67, u"manufacturer_67"}, {68, u"manufacturer_68"},
    {69, u"manufacturer_69"}, {70, u"manufacturer_70"}, {71, u"manufacturer_71"}, {72, u"manufacturer_72"},
    {73, u"manufacturer_73"}, {74, u"manufacturer_74"},
});

inline constexpr auto FurtherManufacturers = List({
    {75, u"manufacturer_75"},   {76, u"manufacturer_76"},   {77, u"manufacturer_77"},
    {78, u"manufacturer_78"},   {79, u"manufacturer_79"},   {80, u"manufacturer_80"},
    {81, u"manufacturer_81"},   {82, u"manufacturer_82"},   {83, u"manufacturer_83"},
    {84, u"manufacturer_84"},   {85, u"manufacturer_85"},   {86, u"manufacturer_86"},
    {87, u"manufacturer_87"},   {88, u"manufacturer_88"},   {89, u"manufacturer_89"},
    {90, u"manufacturer_90"},   {91, u"manufacturer_91"},   {92, u"manufacturer_92"},
    {93, u"manufacturer_93"},   {94, u"manufacturer_94"},   {95, u"manufacturer_95"},
    {96, u"manufacturer_96"},   {97, u"manufacturer_97"},   {98, u"manufacturer_98"},
    {99, u"manufacturer_99"},   {100, u"manufacturer_100"}, {101, u"manufacturer_101"},
    {102, u"manufacturer_102"}, {103, u"manufacturer_103"}, {104, u"manufacturer_104"},
    {105, u"manufacturer_105"}, {106, u"manufacturer_106"}, {107, u"manufacturer_107"},
    {108, u"manufacturer_108"}, {109, u"manufacturer_109"}, {110, u"manufacturer_110"},
    {111, u"manufacturer_111"}, {112, u"manufacturer_112"}, {113, u"manufacturer_113"},
    {114, u"manufacturer_114"}, {115, u"manufacturer_115"}, {116, u"manufacturer_116"},
    {117, u"manufacturer_117"}, {118, u"manufacturer_118"}, {119, u"manufacturer_119"},
    {120, u"manufacturer_120"}, {121, u"manufacturer_121"}, {122, u"manufacturer_122"},
    {123, u"manufacturer_123"}, {124, u"manufacturer_124"}, {125, u"manufacturer_125"},
    {126, u"manufacturer_126"}, {127, u"manufacturer_127"}, {128, u"manufacturer_128"},
    {129, u"manufacturer_129"}, {130, u"manufacturer_130"}, {131, u"manufacturer_131"},
    {132, u"manufacturer_132"}, {133, u"manufacturer_133"}, {134, u"manufacturer_134"},
    {135, u"manufacturer_135"}, {136, u"manufacturer_136"}, {137, u"manufacturer_137"},
    {138, u"manufacturer_138"}, {139, u"manufacturer_139"}, {140, u"manufacturer_140"},
});
inline constexpr auto Manufacturers = Join(FirstManufacturers, FurtherManufacturers, GeneralCodes);

inline constexpr auto Distributors =
    Join(FirstManufacturers, ListWithGeneralCodes({{100, u"manufacturer_100"}}));

inline constexpr auto OtherMaker1Models = List({
    {1, u"model_code_1"},   {2, u"model_code_2"},   {3, u"model_code_3"},   {4, u"model_code_4"},
    {5, u"model_code_5"},   {6, u"model_code_6"},   {11, u"model_code_11"}, {12, u"model_code_12"},
    {13, u"model_code_13"}, {14, u"model_code_14"}, {15, u"model_code_15"}, {16, u"model_code_16"},
    {17, u"model_code_17"}, {18, u"model_code_18"}, {19, u"model_code_19"}, {20, u"model_code_20"},
    {21, u"model_code_21"}, {22, u"model_code_22"}, {23, u"model_code_23"}, {24, u"model_code_24"},
    {25, u"model_code_25"}, {26, u"model_code_26"}, {27, u"model_code_27"}, {28, u"model_code_28"},
    {29, u"model_code_29"}, {30, u"model_code_30"}, {31, u"model_code_31"}, {32, u"model_code_32"},
    {33, u"model_code_33"}, {34, u"model_code_34"}, {35, u"model_code_35"}, {36, u"model_code_36"},
    {37, u"model_code_37"}, {38, u"model_code_38"}, {39, u"model_code_39"}, {40, u"model_code_40"},
    {41, u"model_code_41"}, {42, u"model_code_42"}, {45, u"model_code_45"},
});

inline constexpr auto OtherMaker2Models = List({
    {6, u"model_code_6"},
    {7, u"model_code_7"},
    {10, u"model_code_10"},
    {11, u"model_code_11"},
    {20, u"model_code_20"},
    {21, u"model_code_21"},
    {80, u"model_code_80"},
    {81, u"model_code_81"},
});

inline constexpr auto OtherMaker3Models = List({
    {8, u"model_code_8"},
    {9, u"model_code_9"},
    {15, u"model_code_15"},
});

inline constexpr auto OtherMaker4Models = List({
    {7, u"model_code_7"},
    {20, u"model_code_20"},
    {21, u"model_code_21"},
    {30, u"model_code_30"},
});

} // namespace Transmitter
