// What the tests of the FDT documents share.
#pragma once

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "platform/text/Utf.h"

#include <gmock/gmock.h>

/// What the DTM writes must pass the schemas that frames hand out.
struct WithSchemas : testing::Test {
    WithSchemas() { GetXMLLoader().AddSchemas(u".\\platform\\fdt\\schemas"); }
    ~WithSchemas() override { GetXMLLoader().Reset(); }

    /// The document of a text; the test fails when the schemas refuse it.
    static IXMLDOMDocument2 Valid(std::u16string_view text) {
        const CBaseException error =
            KeepError([&] { GetXMLLoader().Validate(u"test", text, Validation::On); });
        EXPECT_FALSE(error.IsSet()) << ToUtf8(error.GetDescription()) << '\n' << ToUtf8(text);
        return GetXMLLoader().LoadFromString(text);
    }
};

/// The values of the selected attributes, or the names of the selected elements, with blanks between them.
inline std::string Selected(const IXMLDOMNode& node, std::u16string_view pattern) {
    std::string all;
    for (const IXMLDOMNode& found : node.selectNodes(pattern))
        all += (all.empty() ? "" : " ") + ToUtf8(found.IsElement() ? found.nodeName() : found.text());
    return all;
}

/// NotSpecified when the call succeeds.
template <class Call>
ErrorCode ErrorOf(Call&& call) {
    return KeepError(std::forward<Call>(call)).GetErrorCode();
}
