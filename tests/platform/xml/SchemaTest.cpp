/*
 * Checks schemas in the XML-Data form: which documents they accept, which defaults they add, and
 * which schemas are themselves refused. Most tests are tables whose rows are built into a schema
 * and a small document, which AddAndValidate turns into the text of the fault. An empty text means
 * that the document is valid, so accepted values are compared with it and refused ones must differ
 * from it. Where the wording of the fault matters to a user, the whole message is compared.
 */
#include "platform/xml/SchemaCollection.h"

#include "platform/text/Utf.h"
#include "tests/support/XmlTesting.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace {

std::u16string SchemaText(std::u16string_view declarations) {
    return std::u16string(u"<Schema xmlns='urn:schemas-microsoft-com:xml-data' "
                          u"xmlns:dt='urn:schemas-microsoft-com:datatypes' xmlns:o='other'>\n")
        .append(declarations)
        .append(u"</Schema>");
}

/// The fault, or an empty text.
std::u16string AddAndValidate(std::u16string_view declarations, std::u16string_view text) {
    // A new collection for each call keeps one row from seeing the declarations of another.
    IXMLDOMSchemaCollection schemas;
    schemas.add(u"own", Loaded(SchemaText(declarations)));
    return schemas.Validate(Loaded(text)).reason;
}

TEST(Schema, OrderAndCountOfElements) {
    // The content of "r", then children that it allows and children that it refuses.
    const struct {
        std::u16string_view order, content;
        // Each letter stands for one empty child element: "abccc" is one "a", one "b" and three
        // "c".
        std::vector<std::u16string_view> allowed, refused;
    } cases[] = {
        {u"seq",
         u"<element type='a'/><element type='b' minOccurs='0'/><element type='c' maxOccurs='*'/>",
         {u"ac", u"abccc"},
         {u"", u"ab", u"cab", u"abbc", u"acb"}},
        {u"one", u"<element type='a'/><element type='b' maxOccurs='*'/>", {u"a", u"bb"}, {u"", u"aa", u"ab"}},
        {u"many", u"<element type='a'/><element type='b'/>", {u"", u"bab", u"aa"}, {u"abc"}},
        {u"seq",
         u"<group order='one' minOccurs='0' maxOccurs='*'><element type='a'/>"
         u"<group><element type='b'/><element type='c'/></group></group><element type='a'/>",
         {u"a", u"aa", u"bca", u"abcaa"},
         {u"", u"ba", u"abc"}},
        {u"seq",
         u"<group minOccurs='0' maxOccurs='*'><element type='a' minOccurs='0' maxOccurs='*'/></group>",
         {u"", u"aaaa"},
         {u"b"}},
    };
    // The fourth row needs care when matching: the single "a" in "a" must be left for the last
    // element and not be used up by the optional group, while "bca" takes "b" and "c" together
    // from the inner group. In the last row a repeatable group can match nothing, and the matching
    // must still come to an end.
    for (const auto& [order, content, allowed, refused] : cases) {
        std::u16string schema = u"<ElementType name='a'/><ElementType name='b'/><ElementType name='c'/>";
        // With an open model, stray children could pass; "closed" makes the listed content the
        // limit, so "abc" fails in the "many" row because "c" is not listed.
        schema.append(u"<ElementType name='r' model='closed' content='eltOnly' order='").append(order);
        schema.append(u"'>").append(content).append(u"</ElementType>");
        const auto faultOf = [&](std::u16string_view children) {
            std::u16string text = u"<r xmlns='own'>";
            for (const char16_t child : children)
                text.append(u"<").append(1, child).append(u"/>");
            return AddAndValidate(schema, text + u"</r>");
        };
        for (const std::u16string_view children : allowed)
            EXPECT_EQ(faultOf(children), u"") << ToUtf8(content) << ": " << ToUtf8(children);
        for (const std::u16string_view children : refused)
            EXPECT_NE(faultOf(children), u"") << ToUtf8(content) << ": " << ToUtf8(children);
    }
}

TEST(Schema, DataTypes) {
    const struct {
        std::u16string_view type;
        std::vector<std::u16string_view> allowed, refused;
    } cases[] = {
        {u"string", {u"", u" any "}, {}},
        {u"boolean", {u"0", u" 1 "}, {u"", u"true", u"2"}},
        {u"ui1", {u"0", u" 255\t", u"+7"}, {u"", u"256", u"-1", u"1 2", u"0x1", u"1.0", u"+-1"}},
        {u"i4", {u"-2147483648", u"2147483647"}, {u"2147483648", u"-"}},
        {u"number", {u"-1.5e3", u" .5 "}, {u"", u"nan", u"inf", u"1,5", u"1e999", u"\u0661"}},
        {u"date", {u"2008-04-03", u"2008-02-29"}, {u"", u"2009-02-29", u"03.04.2008"}},
        {u"dateTime", {u"2008-04-03T23:59:59.5", u"2008-04-03"}, {u"2008-04-03T24:00:00", u"2008-04-03T"}},
        {u"dateTime.tz", {u"2008-04-03T23:59:59-05:00", u"2008-04-03T10:00:00Z", u"2008-04-03"}, {u"Z"}},
        {u"time.tz", {u"10:00:00+01:00", u"10:00:00"}, {u"10:00:00+1", u"+01:00"}},
        {u"bin.hex", {u"", u"0aFF"}, {u"0", u"0G"}},
        {u"uuid", {u"036D1498-387B-11D4-86E1-00E0987270B9"}, {u"036D1498387B11D486E100E0987270B9"}},
    };
    for (const auto& [type, allowed, refused] : cases) {
        std::u16string schema = u"<ElementType name='r' content='textOnly' dt:type='";
        schema.append(type).append(u"'/>");
        const auto faultOf = [&](std::u16string_view value) {
            return AddAndValidate(schema, std::u16string(u"<r xmlns='own'>").append(value).append(u"</r>"));
        };
        for (const std::u16string_view value : allowed)
            EXPECT_EQ(faultOf(value), u"") << ToUtf8(type) << ": " << ToUtf8(value);
        for (const std::u16string_view value : refused)
            EXPECT_NE(faultOf(value), u"") << ToUtf8(type) << ": " << ToUtf8(value);
    }
}

TEST(Schema, AttributesOfItsOwnAndOfOtherSchemas) {
    IXMLDOMSchemaCollection schemas;
    schemas.add(u"own", Loaded(SchemaText(u"<AttributeType name='k' dt:type='ui1' default='5'/>"
                                          u"<ElementType name='r' model='closed'>"
                                          u"<AttributeType name='local' dt:type='boolean' required='yes'/>"
                                          u"<attribute type='k'/><attribute type='local'/>"
                                          u"<attribute type='o:word'/></ElementType>")));
    // The collection is captured by reference, so the same lambda sees the second schema once it
    // has been added.
    const auto faultOf = [&](std::u16string_view attributes) {
        const auto document = Loaded(std::u16string(u"<r xmlns='own' xmlns:x='other' xmlns:own='own' ")
                                         .append(attributes)
                                         .append(u"/>"));
        return schemas.Validate(document).reason;
    };
    // A reference to a schema that is not in the collection is accepted without looking at the
    // value. Adding that schema below turns the same attribute into a required one with two
    // possible values.
    EXPECT_EQ(faultOf(u"local='1' x:word='anything'"), u"") << "Nobody has said yet what a word is";

    schemas.add(u"other", Loaded(SchemaText(u"<AttributeType name='word' dt:type='enumeration' "
                                            u"dt:values='one two' required='yes'/>")));
    EXPECT_EQ(faultOf(u"local='1' x:word='two'"), u"");
    // A prefix bound to the element's own schema may stand before a local attribute.
    EXPECT_EQ(faultOf(u"own:local='1' x:word='two'"), u"");
    // A missing attribute is named with the prefix from the schema, as the document offers none. A
    // wrong one, further below, is named as the document writes it, with "x".
    EXPECT_EQ(faultOf(u"local='1'"), u"The element 'r' needs the attribute 'o:word'.");
    EXPECT_EQ(faultOf(u"x:word='two'"), u"The element 'r' needs the attribute 'local'.");
    EXPECT_EQ(faultOf(u"local='1' x:word='three'"),
              u"The attribute 'x:word' of 'r' cannot have the value 'three'.");
    // Without a prefix this is not the attribute of the other schema, and the closed model refuses
    // what it does not know.
    EXPECT_EQ(faultOf(u"local='1' word='two'"), u"The element 'r' cannot have the attribute 'word'.");
}

TEST(Schema, DefaultsAppearWhereADocumentIsLoaded) {
    auto schemas = std::make_shared<IXMLDOMSchemaCollection>();
    schemas->add(u"own", Loaded(SchemaText(u"<AttributeType name='k' default='5'/>"
                                           u"<ElementType name='r'><attribute type='k'/>"
                                           u"<attribute type='o:k' default='6'/></ElementType>")));
    auto document = IXMLDOMDocument2::Create();
    // Validation and schemas have to be set before loadXML, since the defaults are added during
    // the load.
    document.put_validateOnParse(true);
    document.putref_schemas(schemas);
    ASSERT_TRUE(document.loadXML(u"<a><p:r xmlns:p='own' xmlns:o='other'/><p:r xmlns:p='own' k='7'/></a>"));
    // The root has no namespace and so no schema, yet the elements below it are checked and
    // completed. The first gets both defaults; the second keeps its own "7" for "k".
    const IXMLDOMNodeList elements = document.documentElement().childNodes();
    EXPECT_EQ(elements[0].getAttribute(u"k"), u"5");
    EXPECT_EQ(elements[0].getAttribute(u"o:k"), u"6");
    EXPECT_EQ(elements[1].getAttribute(u"k"), u"7");
    // The prefix of the schema means nothing in the second element, and still what is written can be read.
    const auto again = Loaded(document.xml()).documentElement().childNodes()[1].attributes();
    EXPECT_TRUE(std::ranges::any_of(again, [](const IXMLDOMNode& attribute) {
        return attribute.namespaceURI() == u"other" && attribute.nodeValue() == u"6";
    })) << ToUtf8(document.xml());

    // The text is well-formed, but the element is not valid. That counts as a failed load: the
    // error tells the line of the element, and no content is left.
    EXPECT_FALSE(document.loadXML(u"<a>\n <r xmlns='own'><unknown/></r></a>"));
    EXPECT_EQ(document.parseError().line, 2);
    EXPECT_FALSE(document.documentElement());
}

TEST(Schema, OpenElementsAllowUndeclaredContent) {
    constexpr std::u16string_view schema =
        u"<ElementType name='a'/><ElementType name='b'/>"
        u"<ElementType name='r' content='eltOnly'><element type='a'/></ElementType>";
    // The model is open unless the schema says otherwise, so an additional "b", an unknown
    // attribute and an element without a namespace may surround the required "a".
    EXPECT_EQ(AddAndValidate(schema, u"<r xmlns='own' k='1'><b/><a/><x xmlns=''/></r>"), u"");
    EXPECT_EQ(AddAndValidate(schema, u"<r xmlns='own'><b/></r>"),
              u"The element 'r' is not complete. Expected: 'a'.");
    // Open content has a limit: an element in the schema's own namespace must be declared there.
    EXPECT_EQ(AddAndValidate(schema, u"<r xmlns='own'><a/><c/></r>"),
              u"The schema 'own' has no element 'c'.");
    EXPECT_EQ(AddAndValidate(schema, u"<r xmlns='own'><a/>text</r>"), u"The element 'r' cannot hold text.");
    // Neither namespace belongs to a schema in the collection, so there is nothing to check.
    EXPECT_EQ(AddAndValidate(schema, u"<r><c/><c xmlns='not known'/></r>"), u"");
}

TEST(Schema, RefusesInvalidSchemas) {
    const struct {
        std::u16string_view declarations, fault;
    } cases[] = {
        {u"<ElementType/>", u"Line 2: 'ElementType' needs the attribute 'name'"},
        {u"<ElementType name='a'/>\n<ElementType name='a'/>", u"Line 3: The element 'a' is declared twice"},
        {u"<ElementType name='a' content='full'/>", u"Line 2: 'full' cannot be the value of 'content'"},
        {u"<ElementType name='a'><element type='b'/></ElementType>",
         u"Line 2: The element 'b' is not declared"},
        {u"<ElementType name='a'><attribute type='b'/></ElementType>",
         u"Line 2: The attribute 'b' is not declared"},
        {u"<ElementType name='a'><element type='p:b'/></ElementType>",
         u"Line 2: The prefix of 'p:b' is not declared"},
        {u"<ElementType name='a'><elment type='a'/></ElementType>", u"Line 2: 'elment' cannot stand here"},
        {u"<AttributeType name='a' dt:type='colour'/>", u"Line 2: There is no data type 'colour'"},
        {u"<AttributeType name='a' dt:type='ui1' default='x'/>",
         u"Line 2: The attribute cannot have its default value 'x'"},
    };
    // The rows share one collection, so the check after the loop can tell whether a refused schema
    // left anything behind.
    IXMLDOMSchemaCollection schemas;
    const auto faultOf = [&](const IXMLDOMDocument2& document) {
        try {
            schemas.add(u"own", document);
        } catch (const _com_error& error) {
            // The description of the exception holds the line and the fault; an accepted schema
            // gives an empty text instead.
            return error.Description();
        }
        return std::u16string();
    };
    for (const auto& [declarations, fault] : cases)
        EXPECT_EQ(faultOf(Loaded(SchemaText(declarations))), fault);
    // The name alone does not make a schema: this root lacks the namespace that SchemaText
    // declares.
    EXPECT_EQ(faultOf(Loaded(u"<Schema/>")), u"The document is no schema");
    EXPECT_FALSE(schemas.Contains(u"own"));
    // A schema given by its path must report a file that cannot be loaded with the same exception.
    EXPECT_THROW(schemas.add(u"own", u"./no/such/file.xml"), _com_error);
}

} // namespace
