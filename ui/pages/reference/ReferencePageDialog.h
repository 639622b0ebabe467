// The dialog templates of the reference page.
#pragma once

#include "ui/pages/ParameterPage.h"

namespace ReferenceDialog {

// Lays out one page of group boxes, texts and pictures as constant data. The identifiers tie the
// parts together: controls in the item table carry them, and the caption table uses the same
// numbers to pair a control with a text key. Two templates share the one item table, so moving or
// renumbering a control changes both.
enum ItemId {
    DocumentationGroup = 544,
    ProductManual = 288,
    SpecificationSheet = 289,
    PartsList = 290,
    DimensionalPrint = 291,
    DtmManual = 318,
    DocumentsPicture = 553,

    LinksGroup = 282,
    ShopLogo = 295,
    Shop = 287,
    SizingToolLogo = 296,
    SizingTool = 292,
    MakerLogo = 297,
    HomePage = 293,
    Downloads = 294,

    ServiceGroup = 554,
    ServiceEmail = 285,
    ServiceWeb = 286,
};

// The item carries the bitmap style but no bitmap, so there is nothing to show until one is set on
// the control with this number.
constexpr DialogItem Picture(int id, DialogRect rect) {
    return Item::Control(id, WindowClass::Static, rect, SS_BITMAP);
}

// Rectangles are left, top, width and height: the first group box spans 8 to 195 and its neighbour
// starts at 201. The boxes reach 389 across (8 + 381) and 272 down (204 + 68), which has to fit
// both template sizes.
constexpr DialogItem Items[] = {
    Item::GroupBox(DocumentationGroup, u"Online Documentation", {8, 4, 187, 105}),
    Item::Text(ProductManual, u"Product Manual", {19, 17, 144, 11}),
    Item::Text(SpecificationSheet, u"Product Specification Sheet", {19, 35, 144, 11}),
    Item::Text(PartsList, u"Parts List", {19, 54, 144, 11}),
    Item::Text(DimensionalPrint, u"Dimensional Print", {19, 72, 144, 11}),
    Item::Text(DtmManual, u"DTM Manual", {19, 90, 144, 11}),
    Item::GroupBox(564, {}, {201, 4, 188, 105}),
    Picture(DocumentsPicture, {240, 25, 105, 65}),

    Item::GroupBox(LinksGroup, u"Useful Links", {8, 114, 381, 87}),
    Picture(ShopLogo, {19, 126, 52, 15}),
    Item::Text(Shop, {}, {82, 130, 246, 11}),
    Picture(SizingToolLogo, {19, 146, 52, 15}),
    Item::Text(SizingTool, {}, {82, 149, 246, 11}),
    Picture(MakerLogo, {19, 166, 52, 15}),
    Item::Text(HomePage, {}, {82, 169, 246, 11}),
    Item::Text(Downloads, {}, {82, 185, 246, 11}),

    Item::GroupBox(ServiceGroup, u"Customer Service", {8, 204, 381, 68}),
    Item::Text(555, u"Harlund Customer Service", {19, 218, 220, 9}),
    Item::Text(556, u"For advice, repairs and spare parts, please contact", {19, 232, 220, 9}),
    Item::Text(557, u"your local sales office. Have the transmitter's model", {19, 242, 220, 9}),
    Item::Text(558, u"code and serial number at hand.", {19, 252, 220, 9}),
    Item::Text(568, u"Email:", {253, 232, 26, 9}),
    Item::Text(ServiceEmail, u"Write to us", {289, 232, 95, 9}),
    Item::Text(569, u"Web:", {253, 242, 26, 9}),
    Item::Text(ServiceWeb, u"Customer Service", {289, 242, 73, 9}),
};
constexpr DialogTemplate Offline{.id = 117, .size = {421, 306}, .items = Items};
// The smaller of the two sizes, with 24 left over beside the group boxes and 19 below them.
constexpr DialogTemplate Online{.id = 1001, .size = {413, 291}, .items = Items};

// The four link texts are empty in the item table, so their words depend on these keys.
// ServiceEmail and ServiceWeb have no key here, only their literal text.
constexpr Caption Captions[] = {
    {DocumentationGroup, u"ID_ONLINEDOC_HEADER"},
    {LinksGroup, u"ID_USEFULLINKS_HEADER"},
    {ServiceGroup, u"ID_CUSTSERVICE_HEADER"},
    {ProductManual, u"IDC_PRODUCTMANUAL_LABEL"},
    {SpecificationSheet, u"IDC_PRODUCTSPEC_LABEL"},
    {PartsList, u"IDC_PARTSLIST_LABEL"},
    {DimensionalPrint, u"IDC_DIMPRINT_LABEL"},
    {DtmManual, u"IDC_DTM_MANUAL"},
    {Shop, u"IDC_PRODPURCHASE_LABEL"},
    {SizingTool, u"IDC_FLOWMTRSIZING_LABEL"},
    {HomePage, u"IDC_HRLHOMEPAGE_LABEL"},
    {Downloads, u"IDC_HRLMIDWNDS_LABEL"},
};

} // namespace ReferenceDialog
