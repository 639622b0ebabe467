#include "ui/online/ResponseCodeInfo.h"

#include <gtest/gtest.h>

namespace {

std::u16string Element(const std::u16string& type) {
    return u"<ResponseCodeInfo commandNumber='128' commandTransaction='1' responseCode='7' "
           u"responseCodeType='" +
           type + u"' responseCodeDescription='In write protect mode' responseCodeHelp=''/>";
}

TEST(ResponseCodeInfo, ReadsAnAnswerAndRefusesAnythingElse) {
    ResponseCodeInfo info;
    info.Parse(Element(u"2"));
    EXPECT_EQ(info.GetCommandNumber(), 128);
    EXPECT_EQ(info.GetResponseCode(), 7);
    EXPECT_EQ(info.GetResponseCodeDescription(), u"In write protect mode");

    for (const std::u16string& text : {Element(u"300"), Element(u""), std::u16string(u"<Other/>"), {}})
        EXPECT_ANY_THROW(info.Parse(text));
}

} // namespace
