#include "ui/framework/areas/IdentificationArea.h"

#include "platform/windows/controls/Static.h"
#include "ui/framework/areas/PictureFit.h"

#include <algorithm>

namespace {
enum : int { FirstLine = 108, SecondLine = 110, ThirdLine = 109 };

constexpr DialogItem Lines[] = {
    Item::Text(FirstLine, u"", {25, 7, 297, 8}).With(SS_NOPREFIX),
    Item::Text(SecondLine, u"", {25, 17, 297, 8}).With(SS_NOPREFIX),
    Item::Text(ThirdLine, u"", {25, 27, 297, 8}).With(SS_NOPREFIX),
};
constexpr DialogTemplate IdentificationDialog{
    .id = 107, .size = {351, 43}, .style = WS_CHILD | WS_VISIBLE, .items = Lines};

constexpr LONG LINE_GAP = 4;

HBITMAP LoadBitmapResource(int32_t id) { return LoadImage(GetResourceInstance(), IMAGE_BITMAP, id); }
} // namespace

HWND CIdentificationArea::Create(HWND parent) { return CreateDialog(parent, IdentificationDialog); }

bool CIdentificationArea::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM /*lParam*/,
                                               LRESULT& /*result*/) {
    if (message == WM_INITDIALOG)
        OnInitDialog();
    else if (message != WM_SIZE)
        return false;
    Arrange();
    return true;
}

void CIdentificationArea::OnInitDialog() {
    constexpr WindowDescription picture{.windowClass = WindowClass::Static,
                                        .style = WS_CHILD | WS_VISIBLE | SS_NOTIFY | SS_BITMAP};
    m_leftPicture = CreateWindowEx(Handle(), picture);
    m_rightPicture = CreateWindowEx(Handle(), picture);
    m_height = GetWindowRect(Handle()).Height();
    SetBackgroundColor(Handle(), RGB(0xFF, 0xFF, 0xFF));
}

void CIdentificationArea::SetFirstLine(std::u16string_view text) {
    SetWindowText(GetDlgItem(Handle(), FirstLine), text);
}

void CIdentificationArea::SetSecondLine(std::u16string_view text) {
    SetWindowText(GetDlgItem(Handle(), SecondLine), text);
}

void CIdentificationArea::SetThirdLine(std::u16string_view text) {
    SetWindowText(GetDlgItem(Handle(), ThirdLine), text);
}

void CIdentificationArea::SetLeftPicture(const HBITMAP& bitmap) {
    if (bitmap)
        ShowPicture(m_leftPicture, bitmap);
}

void CIdentificationArea::SetLeftPictureResource(int32_t bitmapId) {
    ShowPicture(m_leftPicture, LoadBitmapResource(bitmapId));
}

void CIdentificationArea::SetLeftPictureFile(std::u16string_view path) {
    ShowPicture(m_leftPicture, LoadImageFile(path));
}

void CIdentificationArea::SetRightPicture(const HBITMAP& bitmap) {
    if (bitmap)
        ShowPicture(m_rightPicture, bitmap);
}

void CIdentificationArea::SetRightPictureResource(int32_t bitmapId) {
    ShowPicture(m_rightPicture, LoadBitmapResource(bitmapId));
}

void CIdentificationArea::SetRightPictureFile(std::u16string_view path) {
    ShowPicture(m_rightPicture, LoadImageFile(path));
}

void CIdentificationArea::ShowPicture(HWND window, const HBITMAP& bitmap) const {
    CStatic(window).SetBitmap(CopyImage(bitmap, FitToHeight(bitmap.Size(), m_height - 2 * AREA_MARGIN)));
    Arrange();
}

void CIdentificationArea::Arrange() const {
    const SIZE left = GetWindowRect(m_leftPicture).Size();
    const SIZE right = GetWindowRect(m_rightPicture).Size();
    const LONG rightStart = GetClientRect(Handle()).Width() - right.cx - AREA_MARGIN;
    MoveWindow(m_rightPicture, MakeRect({rightStart, AREA_MARGIN}, right));
    MoveWindow(m_leftPicture, MakeRect({AREA_MARGIN, AREA_MARGIN}, left));

    const LONG textStart = left.cx + 2 * AREA_MARGIN;
    const LONG lineHeight = GetWindowRect(GetDlgItem(Handle(), FirstLine)).Height();
    RECT line =
        MakeRect(textStart, AREA_MARGIN, std::max(rightStart - AREA_MARGIN - textStart, 0), lineHeight);
    for (const DialogItem& item : Lines) {
        MoveWindow(GetDlgItem(Handle(), item.id), line);
        line = line.Offset(0, lineHeight + LINE_GAP);
    }
}
