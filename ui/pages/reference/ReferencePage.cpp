#include "ui/pages/reference/ReferencePage.h"

#include "dtm/base/StringUtilities.h"
#include "platform/windows/Desktop.h"
#include "platform/windows/controls/Static.h"
#include "ui/framework/IUIController.h"
#include "ui/pages/reference/ReferencePageDialog.h"

#include <algorithm>

using namespace ReferenceDialog;

/// Built in by ui/CMakeLists.txt. Each picture has the number of its dialog item.
extern const ResourceTable referencePictures;

namespace {

constexpr std::u16string_view Models[] = {u"RTM31", u"RTM32", u"RTM33", u"RTM34", u"RTN41",
                                          u"RTN42", u"RTQ51", u"RTQ52", u"RTQ53"};
constexpr std::u16string_view Families[] = {u"RTM", u"RTN", u"RTQ"};

struct Link {
    int item;
    /// The key of the address. It ends with the variant that the model code begins with, or else the default.
    std::u16string_view key;
    std::span<const std::u16string_view> variants = {};
    std::u16string_view defaultVariant = {};

    std::u16string KeyFor(std::u16string_view modelCode) const {
        const auto variant = std::ranges::find_if(
            variants, [modelCode](std::u16string_view start) { return modelCode.starts_with(start); });
        return std::u16string(key).append(variant == variants.end() ? defaultVariant : *variant);
    }
};

constexpr Link Links[] = {
    {ProductManual, u"URL_PRODUCTMANUAL_LABEL"},
    {SpecificationSheet, u"URL_PRODUCTSPEC_LABEL_", Models, u"DEFAULT"},
    {PartsList, u"URL_PARTSLIST_LABEL_", Models, u"DEFAULT"},
    {DimensionalPrint, u"URL_DIMPRINT_LABEL_", Families, u"RTM"},
    {DtmManual, u"URL_DTM_MANUAL"},
    {ShopLogo, u"URL_MERKOVIA_BMP"},
    {Shop, u"URL_PRODPURCHASE_LABEL"},
    {SizingToolLogo, u"URL_KADRIM_BMP"},
    {SizingTool, u"URL_FLOWMTRSIZING_LABEL"},
    {MakerLogo, u"URL_TRVHRL_BMP"},
    {HomePage, u"URL_HRLHOMEPAGE_LABEL"},
    {Downloads, u"URL_HRLMIDWNDS_LABEL"},
    {ServiceEmail, u"URL_EMAIL_LABEL"},
    {ServiceWeb, u"URL_WEB_LABEL"},
};

/// Anybody may have edited the language file, and the desktop would also open a file or start a program.
bool IsWebOrMailAddress(std::u16string_view address) {
    const std::u16string lowered = CStringUtilities::ToLower(address);
    return lowered.starts_with(u"http://") || lowered.starts_with(u"https://") ||
           (lowered.starts_with(u"mailto:") && lowered.find(u'@') != std::u16string::npos);
}

} // namespace

CReferencePage::CReferencePage(const PageContext& context)
    : CDevicePage(context, context.viewMode == OnlineView ? Online : Offline) {}

void CReferencePage::BindControls() {
    for (const int picture : {DocumentsPicture, ShopLogo, SizingToolLogo, MakerLogo})
        CStatic(DlgItem(picture)).SetBitmap(LoadImage(&referencePictures, IMAGE_BITMAP, picture));
    for (const Link& link : Links)
        CStatic(DlgItem(link.item)).ShowAsLink();
    for (const Caption& caption : Captions)
        SetCaption(caption.item, caption.key);
}

bool CReferencePage::ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) {
    if (message != WM_COMMAND || CommandCode(wParam) != STN_CLICKED)
        return CDevicePage::ProcessWindowMessage(message, wParam, lParam, result);
    OpenLink(CommandId(wParam));
    return true;
}

void CReferencePage::OpenLink(int item) const {
    const auto* const link = std::ranges::find(Links, item, &Link::item);
    if (link == std::end(Links) || !GetUIController()->IsPrivateDialogEnabled())
        return;
    const std::u16string address = (item == ServiceEmail ? u"mailto:" : u"") +
                                   CStringUtilities::Trim(GetText(link->KeyFor(m_modelCode)));
    if (IsWebOrMailAddress(address))
        OpenAddress(address);
}
