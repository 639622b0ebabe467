/*
 * Checks how parameter descriptions in XML become typed descriptors. A test scripts the DTM's
 * answer with Describe and requests it through Get. The factory keeps one descriptor for each tag
 * and has it read the current answer on every request, so a pointer from an earlier Get shows the
 * new data after the next one. Creation is the point where kind and value type choose the class.
 * The DTM's record of calls shows which requests and writes reached it.
 */
#include "tests/support/ui/ScriptedDtm.h"
#include "ui/framework/descriptors/BitEnumParameterDescriptor.h"
#include "ui/framework/descriptors/DateOrTimeParameterDescriptor.h"
#include "ui/framework/descriptors/EnumParameterDescriptor.h"
#include "ui/framework/descriptors/FFValueArrayParameterDescriptor.h"
#include "ui/framework/descriptors/NumericParameterDescriptor.h"
#include "ui/framework/descriptors/ParameterDescriptionFactory.h"
#include "ui/framework/descriptors/StringParameterDescriptor.h"

#include <gmock/gmock.h>

namespace {
using testing::ElementsAre;
using testing::IsEmpty;

// The numbers reach the factory as the DTM's descriptionKind, so the order counts: DateOrTime is 6
// and ValueArray 7, and 5 is left out.
enum Kind { Numeric, String, Enum, BitEnum, WithoutDescriptor, DateOrTime = 6, ValueArray };

struct Descriptors : testing::Test {
    ComPtr<ScriptedDtm> dtm = MakeObject<ScriptedDtm>();
    // Built from the DTM, which therefore has to be declared before it.
    CParameterDescriptionFactory factory{dtm};

    void Describe(Kind kind, const std::string& attributes, const std::string& content = "") {
        dtm->descriptionKind = kind;
        // The time stamp is part of every description, because the creation of a descriptor throws
        // without one. Its numbers are padded with blanks, as the reader has to cope with that.
        dtm->description = FromUtf8("<Data><ControlData timestamp='  10  20  30 400' " + attributes + ">" +
                                    content + "</ControlData></Data>");
    }

    template <class Descriptor = IParameterDescription>
    Descriptor* Get(int32_t tag = 7, ViewMode viewMode = OfflineView) {
        // Null means either that there is no descriptor for the kind or that the existing one is
        // of another class than the one asked for.
        return dynamic_cast<Descriptor*>(factory.GetDescriptor(viewMode, tag));
    }
};

TEST_F(Descriptors, EachRequestReadsAnewIntoTheSameDescriptor) {
    Describe(Numeric, "label='Damping' unit='°C' name='damping' value='1.5' tooltip='Tip' valueType='EFloat' "
                      "parameterType='EPrimitive' min='0' max='60'");
    auto* number = Get<CNumericParameterDescriptor>();
    ASSERT_TRUE(number);
    EXPECT_THAT((std::vector{number->GetLabel(), number->GetUnit(), number->GetName(), number->GetValue(),
                             number->GetTooltip(), number->GetMin(), number->GetMax()}),
                ElementsAre(u"Damping", u"°C", u"damping", u"1.5", u"Tip", u"0", u"60"));
    EXPECT_EQ(number->GetTimestamp(), (ParameterTimestamp{10, 20, 30, 400}));
    EXPECT_EQ(number->GetParameterType(), eParameterType::Primitive);
    EXPECT_EQ(number->GetValueSize(), 4);

    Describe(String, "value='2' valueType='EUInt40'");
    // The kind is String by now, and the view is another, but tag 7 has its numeric descriptor
    // already and keeps it. Only the contents are read anew.
    EXPECT_EQ(Get(7, OnlineView), number);
    EXPECT_EQ(number->GetValue(), u"2");
    // An attribute missing from the new description is cleared and does not keep its 60.
    EXPECT_EQ(number->GetMax(), u"");
    EXPECT_EQ(number->GetValueType(), EValueType::Unknown);

    // Unreadable XML on a later request is no error for the caller: the descriptor stays as it
    // was, with the value 2.
    dtm->description = u"no XML";
    EXPECT_EQ(Get()->GetValue(), u"2");
    // Every request asks the DTM, also the one that failed to parse. The first number is the view
    // mode, 1 for offline and 2 for online.
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre("describe 1 7", "describe 2 7", "describe 1 7"));
}

TEST_F(Descriptors, AKindWithoutDescriptorIsNullEveryTime) {
    Describe(WithoutDescriptor, "");
    EXPECT_FALSE(Get());
    EXPECT_FALSE(Get());
    // The null is remembered for the tag, so the second request does not reach the DTM.
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre("describe 1 7"));
}

TEST_F(Descriptors, AFailedCreationIsThrownAndTriedAgain) {
    dtm->result = E_FAIL;
    EXPECT_THROW(Get(), _com_error);
    dtm->result = S_OK;
    dtm->description = u"<ControlData value='without a time stamp'/>";
    EXPECT_THROW(Get(), std::invalid_argument);
    // Neither failure left anything behind for tag 7, so the same tag gets its descriptor now.
    Describe(Numeric, "");
    EXPECT_TRUE(Get());
}

TEST_F(Descriptors, AStringHasALengthOnlyWhileItsDescriptionSaysSo) {
    Describe(String, "valueType='EPackedAscii' stringLength='32'");
    auto* text = Get<CStringParameterDescriptor>();
    EXPECT_TRUE(text->IsPackedAscii());
    EXPECT_EQ(text->GetStringLength(), 32);

    // "32x" is not read as 32: a length that is no clean number counts as none, which is -1.
    Describe(String, "valueType='EAscii' stringLength='32x'");
    Get();
    EXPECT_FALSE(text->IsPackedAscii());
    EXPECT_EQ(text->GetStringLength(), -1);
}

TEST_F(Descriptors, AnEnumerationKeepsTheChoicesBeforeABrokenOne) {
    Describe(Enum, "value='8'",
             "<ChoiceCollection><Choice tag='7' caption='bar'/><Choice tag='8' caption='mbar'/>"
             "<Choice tag='8' caption='millibar' tooltip='Tip'/><Choice caption='broken'/>"
             "<Choice tag='9' caption='unread'/></ChoiceCollection>");
    auto* units = Get<CEnumParameterDescriptor>();
    EXPECT_EQ(units->GetChoiceCount(), 3);
    // Two choices have the tag 8. The selection finds the first of them, at index 1, while caption
    // and tooltip come from the later one.
    EXPECT_EQ(units->GetSelectedIndex(), 1);
    EXPECT_EQ(units->GetChoiceCaption(8), u"millibar");
    EXPECT_EQ(units->GetChoiceTooltip(8), u"Tip");
    // The choice without a tag ends the reading, so the one with tag 9 behind it is unknown.
    EXPECT_EQ(units->GetChoiceCaption(9), u"");

    // Neither choices nor a readable value: the old choices go, and the index falls back to 0.
    Describe(Enum, "value='no number'");
    Get();
    EXPECT_EQ(units->GetChoiceCaption(8), u"");
    EXPECT_EQ(units->GetSelectedIndex(), 0);
}

TEST_F(Descriptors, FlagsAreDecimal) {
    Describe(BitEnum, "",
             "<BitEnumeratorList><BitEnumerator value='1' label='Low'/>"
             "<BitEnumerator value='2147483648' label='High' tooltip='Tip'/></BitEnumeratorList>");
    auto* flags = Get<CBitEnumParameterDescriptor>();
    EXPECT_EQ(flags->GetBitEnumeratorCount(), 2);
    // 2147483648 is 2 to the power of 31, the highest bit of 32, which a signed 32-bit number
    // could not hold.
    EXPECT_EQ(flags->GetBitLabel(0x80000000), u"High");
    EXPECT_EQ(flags->GetBitTooltip(0x80000000), u"Tip");

    Describe(BitEnum, "", "<BitEnumeratorList><BitEnumerator value='0x01'/></BitEnumeratorList>");
    // Unlike XML that cannot be parsed, a flag that is not decimal throws even for an existing
    // descriptor, and the old labels are gone afterwards.
    EXPECT_THROW(Get(), std::runtime_error);
    EXPECT_THAT(flags->GetLabelsByValue(), IsEmpty());
}

TEST_F(Descriptors, DatesAndTimesAreTakenApartOnlyWhenTheyHaveTheirForm) {
    // A value that misses its form in one place gives no fields at all, as with the missing day,
    // the five-digit year or the missing last number. In "-1--2" the middle dash separates and the
    // others are signs, so it reads as -1 and -2. 5000000000 does not fit into 32 bits.
    const struct {
        std::string type;
        std::string value;
        DateOrTimeFields fields;
    } cases[] = {
        {"EDate", "2024-12-31", {.year = 2024, .month = 12, .day = 31}},
        {"EDate", "31.12.2024", {}},
        {"EDate", "2024-12-", {}},
        {"EDate", "20245-12-31", {}},
        {"ETime", "10-30", {.firstNumber = 10, .secondNumber = 30}},
        {"EFFDuration", "-1--2", {.firstNumber = -1, .secondNumber = -2}},
        {"EFFTimeValue", "5000000000 ticks", {.timeValue = 5000000000}},
        {"EFFDateAndTime", "2024-12-31 23:59:58.250 1 7", {2024, 12, 31, 23, 59, 58, 1, 7, 250}},
        {"EFFDateAndTime", "2024-12-31 23:59:58.250 1", {}},
    };
    int32_t tag = 0;
    for (const auto& each : cases) {
        Describe(DateOrTime, "valueType='" + each.type + "' value='" + each.value + "'");
        // A new tag for each case, since a tag used before would return the descriptor made for an
        // earlier value type.
        const auto* descriptor = Get<CDateOrTimeParameterDescriptor>(++tag);
        ASSERT_TRUE(descriptor) << each.value;
        EXPECT_EQ(descriptor->GetFields(), each.fields) << each.value;
    }
    // Tag 1 was created for an EDate and keeps that class, although the description scripted last
    // is another one.
    EXPECT_TRUE(Get<CDateParameterDescriptor>(1));

    Describe(DateOrTime, "valueType='EDouble'");
    EXPECT_FALSE(Get(++tag));
}

TEST_F(Descriptors, AnArrayWritesOnlyWholeElementsThatItHas) {
    Describe(ValueArray, "",
             "<FFValueArray elementType='octet'><ArrayElement index='0' value='0000'/>"
             "<ArrayElement index='1' value='0000'/></FFValueArray>");
    auto* array = Get<CFFValueArrayParameterDescriptor>(7, OnlineView);
    // A later request for the offline view. The writes below still go out with 2, the number of
    // the online view.
    Get(7, OfflineView);
    // Drops the two describe calls, so that the checks below see writes only.
    dtm->TakeCalls();
    const uint8_t bytes[] = {0x0A, 0xFF};

    // The array has two elements of two bytes. Refused are an index on either side of the range,
    // three bytes for one element, digits that are not hexadecimal, and two bytes for the whole
    // array. None of these reaches the DTM.
    EXPECT_FALSE(array->SetElement(-1, bytes));
    EXPECT_FALSE(array->SetElement(2, bytes));
    EXPECT_FALSE(array->SetElementFromHex(0, u"010203"));
    EXPECT_FALSE(array->SetElementFromHex(0, u"01xy"));
    EXPECT_FALSE(array->SetAllElementsFromHex(u"0102"));
    EXPECT_THAT(dtm->TakeCalls(), IsEmpty());

    EXPECT_TRUE(array->SetElementFromHex(1, u"01ab"));
    // The four bytes are split in order: 0102 for element 0 and 0304 for element 1, in a single
    // write.
    EXPECT_TRUE(array->SetAllElementsFromHex(u"01020304"));
    dtm->writeError = u"refused";
    // Gives the same two bytes to both elements. The write does reach the DTM, and its refusal
    // comes back as false.
    EXPECT_FALSE(array->SetAllElements(bytes));
    EXPECT_THAT(dtm->TakeCalls(), ElementsAre("write 2 7 1;1:01AB;", "write 2 7 2;0:0102;1:0304;",
                                              "write 2 7 2;0:0AFF;1:0AFF;"));
}
} // namespace
