// The input is a schema, a form feed, and a document that is validated against the schema.
#include "platform/text/Utf.h"
#include "platform/xml/SchemaCollection.h"

#include <cstddef>
#include <cstdint>
#include <string_view>

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string_view input(reinterpret_cast<const char*>(data), size);
    const size_t end = input.find('\f');
    IXMLDOMDocument2 schema = IXMLDOMDocument2::Create();
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    if (end == input.npos || !schema.loadXML(FromUtf8(input.substr(0, end))) ||
        !document.loadXML(FromUtf8(input.substr(end + 1))))
        return 0;

    IXMLDOMSchemaCollection schemas;
    try {
        schemas.add(u"own", schema);
    } catch (const _com_error&) {
        return 0;
    }
    // Validating again must find the default attributes that the first run added.
    if (schemas.Validate(document).errorCode == 0 && schemas.Validate(document).errorCode != 0)
        __builtin_trap();
    return 0;
}
