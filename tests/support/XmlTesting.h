// What tests of documents share.
#pragma once

#include "platform/text/Utf.h"
#include "platform/xml/Dom.h"

#include <gtest/gtest.h>
#include <string_view>

/// The document of the text; the test fails when it does not load.
inline IXMLDOMDocument2 Loaded(std::u16string_view text) {
    auto document = IXMLDOMDocument2::Create();
    EXPECT_TRUE(document.loadXML(text)) << ToUtf8(document.parseError().reason) << ": " << ToUtf8(text);
    return document;
}
