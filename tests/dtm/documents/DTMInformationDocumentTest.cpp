/*
 * Tests the document in which a DTM describes itself: FDT version, vendor information, schema
 * paths and device types. The fixture loads a small template, the tests change it through the
 * document's methods, and Written reads the result back by pattern. Each such reading first passes
 * the XML through Valid, so the steps in between are checked against the schemas as well. The
 * status double shared with the document decides which FDT version applies.
 */
#include "dtm/documents/DTMInformationDocumentImpl.h"
#include "dtm/documents/DeviceType.h"
#include "tests/dtm/documents/WithSchemas.h"
#include "tests/support/DtmStatusDouble.h"

namespace {
struct DTMInformationDocument : WithSchemas {
    DTMInformationDocument() {
        document.LoadTemplate(
            uR"(<FDT xmlns='x-schema:DTMInformationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><DtmInfo>
              <FDTVersion major='1'/><fdt:VersionInformation name='{NO_SUCH_KEY}'/>
              <DtmDeviceTypes><fdt:DtmDeviceType><fdt:VersionInformation name='A'/></fdt:DtmDeviceType></DtmDeviceTypes>
            </DtmInfo></FDT>)");
    }
    // Joins the selected values with blanks, in the order in which they stand in the document.
    std::string Written(std::u16string_view pattern) const {
        return Selected(Valid(document.GetXML()), pattern);
    }

    DtmStatusDouble status;
    CDTMInformationDocumentImpl document{&status};
};
} // namespace

TEST_F(DTMInformationDocument, ReleaseAndBuildExistOnlyForFdt121) {
    // The template has a major version but no minor one, so reading the version fails until it has
    // been set.
    EXPECT_EQ(KeepError([&] { document.GetFdtVersion(); }).GetDescription(), u"Input is empty");
    document.SetFdtVersion({1, 2, 1, 7});
    // Release 1 and build 7 are left out, as the status does not yet say 1.2.1.
    EXPECT_EQ(Written(u"//FDTVersion/@*"), "1 2");

    status.fdtVersion = FdtVersion::Fdt_1_2_1;
    document.SetFdtVersion({1, 2, 1, 7});
    EXPECT_EQ(document.GetFdtVersion(), (FdtVersionNumber{1, 2, 1, 7}));
    // The status is consulted on reading too: the same document now gives 0 for release and build.
    status.fdtVersion = FdtVersion::Fdt_1_2;
    EXPECT_EQ(document.GetFdtVersion(), (FdtVersionNumber{1, 2, 0, 0}));
}

TEST_F(DTMInformationDocument, StaysValidWhileItIsCompleted) {
    document.SetFdtVersion({1, 2});
    // A key in braces that cannot be resolved comes out with ## before its name.
    EXPECT_EQ(Written(u"//DtmInfo/fdt:VersionInformation/@*"), "##NO_SUCH_KEY");
    document.SetVersionInformation(u"DTM", u"Maker", u"1.0", u"today");
    document.AddSchemaPath(u"A", u"a");
    document.AddSchemaPath(u"B", u"b");
    // Schema paths stand newest first: B was added last and precedes A.
    EXPECT_EQ(Written(u"//DtmInfo/fdt:VersionInformation/@* | //DtmSchemaPath/@*"),
              "DTM Maker 1.0 today B b A a");

    EXPECT_EQ(ErrorOf([&] { document.LoadTemplate(u"<FDT"); }), ErrorCode::InvalidXml);
    // A failed load does not keep the former content.
    EXPECT_EQ(ErrorOf([&] { document.GetXML(); }), ErrorCode::NotInitialized);
}

TEST_F(DTMInformationDocument, ListsDeviceTypesAndLetsThemBeChangedInPlace) {
    document.SetFdtVersion({1, 2});
    CDeviceType added(u"<fdt:DtmDeviceType xmlns:fdt='x-schema:FDTDataTypesSchema.xml' dtmDevTypeID='7'>"
                      u"<fdt:VersionInformation name='B'/></fdt:DtmDeviceType>",
                      nullptr);
    EXPECT_FALSE(document.ContainsDeviceType(added));
    // Null is ignored: the count of 2 below is the template's type plus the added one.
    document.AddDeviceType(nullptr);
    document.AddDeviceType(&added);
    EXPECT_EQ(document.GetDeviceTypeCount(), 2);
    EXPECT_TRUE(document.ContainsDeviceType(added));
    // The document keeps its own copy with id 7, so the changed object no longer matches.
    added.SetDtmDevTypeID(u"8");
    EXPECT_FALSE(document.ContainsDeviceType(added));

    CDeviceType attached;
    EXPECT_FALSE(document.GetDeviceType(-1, attached));
    EXPECT_FALSE(document.GetDeviceType(2, attached));
    ASSERT_TRUE(document.GetDeviceType(0, attached));
    // Unlike an added type, an attached one works on the document itself, so the icon shows up
    // there.
    attached.AddDeviceIcon(DeviceGraphicState::None, u"icon");
    EXPECT_EQ(Written(u"//fdt:DtmDeviceType/*/@*"), "A icon B");
}
