/*
 * Turns a colour given as a name, hex text or a number into 0xrrggbb and sets it as the report
 * view's background. The setter reads the colour before it looks for the view, so an unknown name
 * fails even when the view is gone, while a good colour then succeeds without effect.
 */
#include "ui/pages/sample/BodyElement.h"

#include "platform/com/ForeignObject.h"
#include "platform/text/CaseMapping.h"
#include "platform/text/Utf.h"
#include "platform/windows/controls/ReportView.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

// Names must stay in lower case, because only the caller's text is folded before the comparison.
constexpr std::pair<std::u16string_view, uint32_t> NamedColors[] = {
    {u"aqua", 0x00FFFF},   {u"black", 0x000000}, {u"blue", 0x0000FF},   {u"fuchsia", 0xFF00FF},
    {u"gray", 0x808080},   {u"green", 0x008000}, {u"lime", 0x00FF00},   {u"maroon", 0x800000},
    {u"navy", 0x000080},   {u"olive", 0x808000}, {u"purple", 0x800080}, {u"red", 0xFF0000},
    {u"silver", 0xC0C0C0}, {u"teal", 0x008080},  {u"white", 0xFFFFFF},  {u"yellow", 0xFFFF00},
};

/// As 0xrrggbb.
std::optional<uint32_t> ReadColor(const Variant& color) {
    if (color.Kind() != VT_BSTR)
        return color.As(VT_UI4).Get().ulVal;
    const std::u16string text = color.Text();
    for (const auto& [name, value] : NamedColors)
        if (std::ranges::equal(name, text, {}, {}, ToLowerCase))
            return value;

    const std::string hex = ToUtf8(text);
    const char* const end = hex.data() + hex.size();
    uint32_t value = 0;
    // The length test comes first so that a digit exists at index 1. All six must be consumed:
    // "#12345g" stops at the g and is refused.
    if (hex.size() == 7 && hex.front() == '#' && std::from_chars(&hex[1], end, value, 16).ptr == end)
        return value;
    return std::nullopt;
}

} // namespace

HRESULT CBodyElement::put_bgColor(VARIANT color) {
    return ResultOf([&] {
        const std::optional<uint32_t> value = ReadColor(Variant(color));
        if (!value)
            return E_INVALIDARG;
        // RGB keeps red in the lowest byte, so the order turns round: 0xFF8000 splits into 255,
        // 128, 0 and becomes 0x0080FF.
        const auto byteAt = [&](int shift) { return static_cast<uint8_t>(*value >> shift); };
        if (const auto view = m_view.lock())
            view->SetBackgroundColor(RGB(byteAt(16), byteAt(8), byteAt(0)));
        return S_OK;
    });
}
