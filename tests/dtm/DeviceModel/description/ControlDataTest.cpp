/*
 * Checks the ControlData element that the service builds for a parameter: its attributes, its
 * validator or choices, and the description kind returned beside it. Tests change parameters of
 * the fixture's offline or online data set, ask the service for the description and pick out the
 * interesting attributes with an XPath pattern. Two local classes stand for what a device can add,
 * a parameter class with its own value type and a builder that describes it. They show which
 * decisions the service leaves to the builder and how it reports a parameter that fails.
 */
#include "dtm/DeviceModel/description/controls/ParameterDescriptionBuilder.h"
#include "tests/dtm/DeviceModel/description/DescriptionFixture.h"

namespace {
struct ControlDataTest : DescriptionFixture {
    std::string Describe(int32_t dataSetId, int32_t id, std::u16string_view pattern) {
        return Values(service.GetParameterDescription(dataSetId, id), pattern);
    }
};

/// A parameter class of a device's own, with the value of another parameter.
struct OwnParameter final : CPrimitiveParameter {
    // The code is cast straight to ValueType, so a test can choose a type for which the fixture
    // has no parameter. The new parameter joins the data set of the storage parameter and holds a
    // reference to its value, so the storage has to live as long as this object.
    OwnParameter(uint8_t code, int32_t id, CPrimitiveParameter& storage)
        : CPrimitiveParameter(ValueType{code}, storage.GetDataSet(), id, u"own")
        , value(storage.GetValueWrapper()) {}
    void ApplyDefaultValue() override {}
    CValueWrapper& GetValueWrapper() const override { return value; }
    std::u16string GetEngineeringValue() const override {
        // A throw expression may stand in one branch of the conditional, which then takes its type
        // from the other branch.
        return broken ? throw std::runtime_error("broken") : u"12:30";
    }
    // Refuses each input and leaves the message empty, so the service has to supply a text of its
    // own.
    bool SetFromEngineeringValue(std::u16string_view, std::u16string&) override { return false; }

    CValueWrapper& value;
    bool broken = false;
};

struct OwnBuilder final : CParameterDescriptionBuilder {
    void AddCustomAttributes(IXMLDOMNode& element, const CPrimitiveParameter&) const override {
        element.setAttribute(u"own", u"yes");
    }
    // The answer String replaces the kind that the service would otherwise report for a type it
    // has no description for.
    DescriptionKind GetCustomDescriptionKind(const CPrimitiveParameter&) const override {
        return DescriptionKind::String;
    }
};
} // namespace

TEST_F(ControlDataTest, ANumberInFull) {
    // The time stamp is 20000 whole days plus 14:05:33. The days drop out of the expected
    // attribute, which gives hours, minutes, seconds and a final 0, each padded to four
    // characters.
    Offline(Limit).SetTimeStamp(20000 * 86400LL + 14 * 3600 + 5 * 60 + 33);
    EXPECT_EQ(ToUtf8(service.GetParameterDescription(OfflineDataSet, Limit)),
              Written(u"<ControlData tag='2' name='limit' label='##limit' type='' value='2.5' unit='##bar' "
                      u"dynamic='0' available='1' enabled='1' modified='0' parameterID='2' "
                      u"tooltip='##limit_help' timestamp='  14   5  33   0' parameterType='EPrimitive' "
                      u"visible='1' valueType='EFloat' min='-1.0' max='20.0'>"
                      u"<Validator type='numericRange_double' min='-1.0' max='20.0'/></ControlData>"));
}

TEST_F(ControlDataTest, EachTypeHasItsKindAndItsDetails) {
    struct Case {
        int32_t id;
        DescriptionKind kind;
        std::u16string_view pattern;
        std::string_view values;
    };
    using enum DescriptionKind;
    // The values follow document order, whatever the order in the pattern. Unit holds 7, the
    // second choice, hence selectedIndex 1. The two blanks after "##hot 4" and "##broken 256"
    // surround an empty tooltip, and the statuses ok, warning and error come from the fixture's 0,
    // 1 and 2. Count has no help text, so its pattern finds no tooltip.
    const Case cases[] = {
        {Count, Numeric, u"//@tooltip | //@valueType | //Validator/@*", "EUInt8 numericRange 0 255"},
        {Unit, Enumeration, u"//@value | //@selectedIndex | //ChoiceCollection/Choice/@*",
         "7 1 ##psi 6 ##bar 7"},
        {Alarms, BitEnumeration, u"//@valueType | //BitEnumeratorList/BitEnumerator/@*",
         "EBitEnum16 ##cold 1 ##cold_help ok ##hot 4  warning ##broken 256  error"},
        {Tag, String, u"//@valueType | //@stringLength", "EPackedAscii 8"},
        {Note, String, u"//@valueType | //@stringLength", "EAscii 6"},
        {Day, DateOrTime, u"//@value | //@valueType", "2000-01-01 EDate"},
        {Limits, Custom, u"//@parameterType | //@valueType", "EUnspecifiedParameterType"},
        {Group, None, u"//@parameterType | //@valueType", "EReferenceStruct"},
        {Missing, None, u"//@*", ""},
    };
    for (const Case& example : cases) {
        // Starts at a value that is no expected kind, so a call that leaves it unset fails the
        // comparison, even for Missing.
        int32_t kind = -1;
        const std::u16string description = service.GetParameterDescription(OfflineDataSet, example.id, &kind);
        EXPECT_EQ(Values(description, example.pattern), example.values) << example.id;
        EXPECT_EQ(DescriptionKind{kind}, example.kind) << example.id;
    }

    // A display format with decimals turns the validator of an integer parameter into the one for
    // doubles.
    Offline<CNumericParameter>(Count).SetDisplayFormat(u"%.1f");
    EXPECT_EQ(Describe(OfflineDataSet, Count, u"//Validator/@type"), "numericRange_double");
    // A value outside the choices is written as its number, and the index falls back to 0.
    const uint8_t unknownUnit = 99;
    offline.SetRawValue(Unit, &unknownUnit);
    EXPECT_EQ(Describe(OfflineDataSet, Unit, u"//@value | //@selectedIndex"), "99 0");
}

TEST_F(ControlDataTest, FlagsFollowTheParameter) {
    for (const auto& [mode, enabled] :
         {std::pair(AccessMode::ReadOnly, "0"), std::pair(AccessMode::None, "0"),
          std::pair(AccessMode::WriteOnly, "1")}) {
        Offline(Count).SetAccessMode(mode);
        EXPECT_EQ(Describe(OfflineDataSet, Count, u"//@enabled"), enabled);
    }

    // The offline answer has three values because the refreshing attribute is missing there,
    // although the flag was set. The online answer has all four: not available, not modified,
    // refreshing and not visible.
    constexpr auto flags = u"//@available | //@modified | //@refreshing | //@visible";
    Offline(Count).SetRefreshing(true);
    Online(Count).SetRefreshing(true);
    Offline(Count).GetValueWrapper().SetUInt8(3);
    EXPECT_EQ(Describe(OfflineDataSet, Count, flags), "1 1 1");
    Online(Count).SetAvailable(false);
    Online(Count).SetVisible(false);
    EXPECT_EQ(Describe(OnlineDataSet, Count, flags), "0 0 1 0");
}

TEST_F(ControlDataTest, OnlyOnlineValuesOfTheDeviceGrowTooOld) {
    // Online Count is the one that should expire. The others each have a reason to stay available:
    // offline Count belongs to the other data set, Limit cannot be uploaded, Day gets a stamp 1000
    // seconds later, and Unit is left as it was.
    for (CPrimitiveParameter* parameter : {&Offline(Count), &Online(Count), &Online(Limit)})
        MakeOlder(*parameter, 1000);
    Online(Limit).SetUploadable(false);
    MakeOlder(Online(Day), -1000);
    // Without a maximum age, even a value made 1000 seconds older counts as available.
    EXPECT_EQ(Describe(OnlineDataSet, Count, u"//@available"), "1");

    service.SetMaximumValueAge(500);
    EXPECT_EQ(Describe(OnlineDataSet, Count, u"//@available"), "0");
    EXPECT_EQ(Describe(OfflineDataSet, Count, u"//@available"), "1");
    for (const int32_t id : {Limit, Day, Unit})
        EXPECT_EQ(Describe(OnlineDataSet, id, u"//@available"), "1") << id;
}

TEST_F(ControlDataTest, ADeviceDescribesItsOwnTypesThroughItsOwnBuilder) {
    constexpr int32_t Time = 20;
    constexpr int32_t Switch = 21;
    offline.AddParameter(std::make_unique<OwnParameter>(91, Time, Offline(Count)));
    offline.AddParameter(std::make_unique<OwnParameter>(110, Switch, Offline(Count)));
    const auto describe = [&](int32_t id) {
        int32_t kind = -1;
        const std::u16string description = service.GetParameterDescription(OfflineDataSet, id, &kind);
        return Values(description, u"//@valueType | //@own") + " kind " + std::to_string(kind);
    };
    // The service knows the name EBoolean but has no kind of its own for it. Kind 4 becomes 1
    // below, once OwnBuilder answers String. Time keeps kind 6 and gets no extra attribute, so the
    // builder is not asked about it.
    EXPECT_EQ(describe(Switch), "EBoolean kind 4");

    service.SetParameterDescriptionBuilder(std::make_unique<OwnBuilder>());
    EXPECT_EQ(describe(Switch), "EBoolean yes kind 1");
    EXPECT_EQ(describe(Time), "ETime kind 6");
    // Tag 21 is Switch: view data for a list of controls goes through the same builder as a single
    // description.
    EXPECT_EQ(
        Values(service.GetViewData(OfflineDataSet, u"<ListOfControls><Control tag='21'/></ListOfControls>"),
               u"//@own"),
        "yes");

    EXPECT_EQ(service.SetEngineeringValue(OfflineDataSet, Time, u"x"), u"##UISERVICE_UNKNOWN_FAIL");
    // SetFromEngineeringValue still just returns false, so the different message comes from the
    // exception in GetEngineeringValue. The service catches it and returns an empty description,
    // but the kind is delivered all the same.
    Offline<OwnParameter>(Time).broken = true;
    EXPECT_EQ(describe(Time), " kind 6");
    EXPECT_EQ(service.SetEngineeringValue(OfflineDataSet, Time, u"x"), u"##UISERVICE_UNKNOWN_ERROR");
}
