/*
 * Writes small branding documents to a temporary folder and checks what the branding manager
 * answers about device types, picture paths and identification data. The fixture's manager keeps
 * what it loaded, and the getters query that state, so a test has to load before it can expect
 * data. The last test does without the fixture: it validates the delivered branding against the
 * schemas and looks for the files that it names.
 */
#include "dtm/DeviceModel/description/branding/BrandingManager.h"

#include "dtm/documents/DeviceType.h"
#include "tests/dtm/DeviceModel/description/DescriptionFixture.h"
#include "tests/support/ProcessLog.h"

namespace {
// Type A has an icon without a path and no large picture. The name B's holds a quote, which would
// end a single-quoted XPath string. Incomplete has no type information, so it adds nothing to the
// merged list of types.
constexpr std::string_view Branding = R"(
<DTMBrandingData xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>
  <DTMInformationXML><FDT xmlns='x-schema:DTMInformationSchema.xml'><DtmInfo/></FDT></DTMInformationXML>
  <SupportedDeviceTypes>
    <DeviceType name='A'>
      <DeviceTypeInfoXML><fdt:DtmDeviceType deviceTypeId='1'/></DeviceTypeInfoXML>
      <DevicePicture path='a.svg'/><DeviceIcon/>
    </DeviceType>
    <DeviceType name="B's">
      <DeviceTypeInfoXML><fdt:DtmDeviceType deviceTypeId='2'/></DeviceTypeInfoXML>
      <DTMDeviceIdentInfoXML protocolId='one'><FDT n='1'/></DTMDeviceIdentInfoXML>
      <DTMDeviceIdentInfoXML protocolId='two'><FDT n='2'/></DTMDeviceIdentInfoXML>
      <DevicePicture path='C:\b.svg'/><LargeDevicePicture path='/usr/large.svg'/>
    </DeviceType>
    <DeviceType name='Incomplete'/>
  </SupportedDeviceTypes>
  <CompanyLogo path='\\server\logo.svg'/>
</DTMBrandingData>)";

struct BrandingManagerTest : testing::Test {
    bool Load(std::string_view content) {
        ReplaceFileContent(folder.File(u"Info.xml"), content);
        return branding.Initialize(u"Info.xml");
    }

    TemporaryFolder folder;
    CBrandingManager branding{folder.File(u"")};
};
} // namespace

TEST_F(BrandingManagerTest, OnlyABrandingFileIsKept) {
    EXPECT_FALSE(branding.Initialize(u"none.xml"));
    EXPECT_FALSE(Load("<Other><CompanyLogo path='x'/></Other>"));
    EXPECT_FALSE(branding.GetDTMInformation());
    EXPECT_FALSE(branding.GetDeviceIdentInformation(u"A", u"one"));
    EXPECT_EQ(branding.GetCompanyLogoPath(), u"");

    EXPECT_TRUE(Load(Branding));
    // Malformed text does not undo the earlier load: Initialize still returns true and the logo
    // path stays.
    EXPECT_TRUE(Load("<"));
    EXPECT_NE(branding.GetCompanyLogoPath(), u"");
}

TEST_F(BrandingManagerTest, PathsStartAtTheFolderUnlessTheyAreAbsolute) {
    Load(Branding);
    EXPECT_EQ(branding.GetDevicePicturePath(u"A"), folder.File(u"a.svg"));
    // A drive letter or a leading slash makes a path absolute, but one that starts with two
    // backslashes is expected below the folder.
    EXPECT_EQ(branding.GetCompanyLogoPath(), folder.File(u"\\\\server\\logo.svg"));
    EXPECT_EQ(branding.GetDevicePicturePath(u"B's"), u"C:\\b.svg");
    // An empty name matches whichever type has the picture, here B's with the single large picture
    // of the document.
    EXPECT_EQ(branding.GetLargeDevicePicturePath(u""), u"/usr/large.svg");

    // Created after the successful lookups, so that it holds just what the ones below report.
    const ProcessLog log;
    EXPECT_EQ(branding.GetLargeDevicePicturePath(u"A"), u"");
    EXPECT_EQ(branding.GetDeviceIconPath(u"A"), u"");
    // Pasted as it is into a single-quoted XPath string, this name would select type A and give
    // its picture.
    EXPECT_EQ(branding.GetDevicePicturePath(u"x'] | //DeviceType[@name='A"), u"");
    EXPECT_EQ(branding.GetAboutFilePath(), u"");
    EXPECT_THAT(log.Text(),
                testing::AllOf(testing::HasSubstr("Invalid XPath"), testing::HasSubstr("Missing attribute")));
}

TEST_F(BrandingManagerTest, EachRequestGetsTheDeviceTypesOnce) {
    Load(Branding);
    // The second pass would read "1 2 1 2" if the first request had left its types in the stored
    // document.
    for (int request = 0; request < 2; ++request)
        EXPECT_EQ(Values(branding.GetDTMInformation().xml(), u"/FDT/DtmInfo/DtmDeviceTypes/*/@deviceTypeId"),
                  "1 2");
    EXPECT_EQ(branding.GetDeviceIdentInformation(u"B's", u"two").getAttribute(u"n"), u"2");
    EXPECT_FALSE(branding.GetDeviceIdentInformation(u"A", u"two"));
}

TEST(DeliveredBranding, IsValidAndItsFilesAreThere) {
    const ScopedSchemas schemas;
    CBrandingManager branding(u".\\dtm\\");
    ASSERT_TRUE(branding.Initialize(u".\\XML\\DTMInfo.xml"));
    const std::u16string information = branding.GetDTMInformation().xml();
    EXPECT_TRUE(GetXMLLoader().IsValid(u"information", information, Validation::On));

    // The name comes from the delivered information itself, so the lookups below also show that
    // both parts of the branding agree on it.
    const CDeviceType deviceType(information, nullptr);
    const std::u16string name = deviceType.GetVerInfo_Name();
    constexpr std::u16string_view hart = u"036D1498-387B-11D4-86E1-00E0987270B9";
    EXPECT_TRUE(deviceType.HasProtocol(hart));
    EXPECT_TRUE(GetXMLLoader().IsValid(u"identification",
                                       branding.GetDeviceIdentInformation(name, hart).xml(), Validation::On));
    for (const std::u16string& path :
         {branding.GetCompanyLogoPath(), branding.GetAboutFilePath(), branding.GetDevicePicturePath(name),
          branding.GetLargeDevicePicturePath(name), branding.GetDeviceIconPath(name)})
        EXPECT_TRUE(PathExists(path)) << ToUtf8(path);
}
