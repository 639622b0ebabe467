/*
 * Checks an XML loader that parses texts and files, validates them against schemas gathered from
 * folders and sets up the prefixes used in queries. Failed loads throw a CBaseException, which
 * ErrorOf turns into a value, while IsValid gives the verdict as a bool. AddSchemas fills a cache
 * inside the loader, and validation depends on what that cache holds at the time. The last test
 * does both at once from several threads.
 */
#include "dtm/base/XMLLoader.h"
#include "dtm/base/BaseException.h"
#include "tests/support/TemporaryFolder.h"

#include <fstream>
#include <functional>
#include <gtest/gtest.h>
#include <thread>
#include <vector>

namespace {

// The folders are created first because an ofstream does not create them; it would fail without a
// sign.
void WriteFile(const std::filesystem::path& file, const char* text) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

// If nothing is thrown, the result is an empty error with the code NotSpecified, so the comparison
// of codes fails. Exceptions of other types pass through to the test framework.
CBaseException ErrorOf(const std::function<void()>& call) {
    try {
        call();
    } catch (const CBaseException& error) {
        return error;
    }
    return {};
}

// Declares an element r that must be empty. A child such as s is therefore what the tests use to
// break the schema.
constexpr const char* Schema = "<Schema xmlns='urn:schemas-microsoft-com:xml-data'>"
                               "<ElementType name='r' content='empty'/></Schema>";

TEST(XMLLoader, ReportsWhatDoesNotLoad) {
    const auto loader = CreateXMLLoader();
    const auto error = ErrorOf([&] { loader->LoadFromString(u"<a>\n<b></a>"); });
    EXPECT_EQ(error.GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_EQ(error.GetDescription(), u"Error #: 7\n Line #: 2\n LinePos #: 6\n Position in File #: 9"
                                      u"\n Reason in File #: mismatched tag\n Source Text #: <b></a>");
    EXPECT_EQ(loader->GetLastErrorText(), error.GetDescription());

    // Even with validation off the text has to be well-formed; Validate adds the given name in
    // front of the same description.
    const auto named = ErrorOf([&] { loader->Validate(u"N", u"<a>\n<b></a>", Validation::Off); });
    EXPECT_EQ(named.GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_EQ(named.GetDescription(), u"XML validation at -->N<-- failed!\n" + error.GetDescription());

    const auto missing = ErrorOf([&] { loader->LoadFromFile(u".\\missing.xml", Validation::Off); });
    EXPECT_EQ(missing.GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_TRUE(missing.GetDescription().ends_with(u"\n Document URL #: .\\missing.xml"));
    EXPECT_FALSE(loader->IsValid(u"N", u"", Validation::On));
    // The element names no schema, so there is nothing for it to break even with validation on.
    EXPECT_TRUE(loader->IsValid(u"N", u"<a/>", Validation::On));
}

TEST(XMLLoader, ValidatesAgainstTheSchemasOfAFolder) {
    const TemporaryFolder folder;
    WriteFile(folder.Path() / "one" / "R.XML", Schema);
    WriteFile(folder.Path() / "two" / "R.XML", "no schema, but second of its name");
    WriteFile(folder.Path() / ".hidden" / "H.xml", Schema);
    WriteFile(folder.Path() / "broken.xml", "<");
    WriteFile(folder.Path() / "read.me", Schema);
    const auto loader = CreateXMLLoader();
    // No schema has been added yet, so this passes although the schema declares no attribute k.
    EXPECT_NO_THROW(loader->LoadFromString(u"<r xmlns='x-schema:R.XML' k=''/>", Validation::On));
    EXPECT_FALSE(loader->AddSchemas(folder.File(u"none")));
    ASSERT_TRUE(loader->GetSchemaCache());
    EXPECT_TRUE(loader->AddSchemas(folder.File(u"one")));
    // The whole folder offers a second R.XML, a hidden folder, a broken file and one with another
    // ending. None of them may enter the cache, so its length stays 1.
    EXPECT_FALSE(loader->AddSchemas(folder.File(u"")));
    EXPECT_EQ(loader->GetSchemaCache()->length(), 1);

    EXPECT_TRUE(loader->IsValid(u"", u"<r xmlns='x-schema:R.XML'/>", Validation::On));
    const auto error =
        ErrorOf([&] { loader->LoadFromString(u"<r xmlns='x-schema:R.XML'>\n<s/></r>", Validation::On); });
    EXPECT_EQ(error.GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_NE(error.GetDescription().find(u"\n Line #: 2\n"), std::u16string::npos);
    // With validation off the same forbidden child is accepted, as the text is well-formed.
    EXPECT_TRUE(loader->IsValid(u"", u"<r xmlns='x-schema:R.XML'><s/></r>", Validation::Off));
    loader->Reset();
    EXPECT_FALSE(loader->GetSchemaCache());
}

TEST(XMLLoader, InstallsThePrefixesOfQueries) {
    const auto loader = CreateXMLLoader();
    // The document calls the data types t, while the queries say fdt. Queries thus depend on the
    // installed prefixes and not on those in the document.
    const char16_t* text =
        u"<a xmlns='x-schema:DTMFunctionsSchema.xml' xmlns:t='x-schema:FDTDataTypesSchema.xml'>"
        u"<t:DtmDeviceType/></a>";
    // Without installed prefixes the query finds nothing, but it does not throw.
    EXPECT_FALSE(loader->LoadFromString(text, Validation::Off, NullNamespaces())
                     .selectSingleNode(u"//fdt:DtmDeviceType"));
    const auto document = loader->LoadFromString(text);
    EXPECT_TRUE(document.selectSingleNode(u"//fdt:DtmDeviceType"));
    EXPECT_TRUE(document.selectSingleNode(u"/func:a"));

    CNamespaceManager own;
    EXPECT_FALSE(loader->LoadFromString(text, Validation::Off, own).selectSingleNode(u"//own:DtmDeviceType"));
    own.AddNamespace(u"other", u"x-schema:DTMFunctionsSchema.xml");
    own.AddNamespace(u"own", u"x-schema:DTMFunctionsSchema.xml");
    // Adding a prefix again replaces its namespace, and two prefixes may share one. The query
    // below needs both: other for the root, own for its child.
    own.AddNamespace(u"own", u"x-schema:FDTDataTypesSchema.xml");
    EXPECT_TRUE(
        loader->LoadFromString(text, Validation::Off, own).selectSingleNode(u"/other:a/own:DtmDeviceType"));

    EXPECT_NO_THROW(loader->CheckNamespace(document, u"x-schema:FDTDataTypesSchema.xml"));
    // Namespaces are compared with their case, and the description names the one that was not
    // found.
    const auto error = ErrorOf([&] { loader->CheckNamespace(document, u"x-schema:fdtdatatypesschema.xml"); });
    EXPECT_EQ(error.GetErrorCode(), ErrorCode::InvalidXml);
    EXPECT_EQ(error.GetDescription(), u"x-schema:fdtdatatypesschema.xml");
    // An empty document gives a _com_error, which ErrorOf would not catch.
    EXPECT_THROW(loader->CheckNamespace({}, u""), _com_error);
}

TEST(XMLLoader, ServesThreadsWhileItsSchemasGrow) {
    const TemporaryFolder folder;
    const auto loader = CreateXMLLoader();
    loader->SetSchemaCache(std::make_shared<const IXMLDOMSchemaCollection>());
    std::vector<std::jthread> threads;
    for (int i = 0; i < 3; ++i)
        threads.emplace_back([&loader] {
            for (int k = 0; k < 50; ++k) {
                // This holds at any moment: before 0.xml is added there is no schema to break, and
                // afterwards the empty r fits it.
                EXPECT_TRUE(loader->IsValid(u"", u"<r xmlns='x-schema:0.xml'/>", Validation::On));
                EXPECT_FALSE(loader->IsValid(u"", u"<r", Validation::On));
                // The text is not compared because another thread may have just replaced it. The
                // call is there to read while others write.
                loader->GetLastErrorText();
            }
        });
    for (const char* name : {"0.xml", "1.xml", "2.xml"}) {
        WriteFile(folder.Path() / name, Schema);
        // The folder still holds the files of earlier rounds. Finding them again must neither
        // count as a failure nor add them twice.
        EXPECT_TRUE(loader->AddSchemas(folder.File(u"")));
    }
    EXPECT_EQ(loader->GetSchemaCache()->length(), 3);
}

} // namespace
