/*
 * Answers a container's reads and writes of stock properties from one table of names, numbers and
 * types. GetIDsOfNames turns a name into a number; Invoke finds the row again by that number, then
 * stores or returns a value. Written values live in a map keyed by number, and InitialValue
 * answers for a property not yet written.
 */
#include "ui/pages/sample/StockProperties.h"

#include "platform/com/ForeignObject.h"
#include "platform/text/CaseMapping.h"
#include "platform/windows/WindowFunctions.h"
#include "ui/framework/activex/ControlDispatch.h"

#include <algorithm>

namespace {

constexpr DISPID DISPID_HWND = -515;
constexpr DISPID DISPID_READYSTATE = -525;

struct Property {
    std::u16string_view name;
    DISPID id;
    VARTYPE type;
};

// The number -506 has no row, so Invoke answers DISP_E_MEMBERNOTFOUND for it.
constexpr Property Properties[] = {
    {u"AutoSize", -500, VT_BOOL},
    {u"BackColor", -501, VT_UI4},
    {u"BackStyle", -502, VT_I4},
    {u"BorderColor", -503, VT_UI4},
    {u"BorderStyle", -504, VT_I4},
    {u"BorderWidth", -505, VT_I4},
    {u"DrawMode", -507, VT_I4},
    {u"DrawStyle", -508, VT_I4},
    {u"DrawWidth", -509, VT_I4},
    {u"FillColor", -510, VT_UI4},
    {u"FillStyle", -511, VT_I4},
    {u"Font", -512, VT_DISPATCH},
    {u"ForeColor", -513, VT_UI4},
    {u"Enabled", -514, VT_BOOL},
    {u"HWND", DISPID_HWND, VT_I8},
    {u"TabStop", -516, VT_BOOL},
    {u"Text", -517, VT_BSTR},
    {u"Caption", -518, VT_BSTR},
    {u"BorderVisible", -519, VT_BOOL},
    {u"Appearance", -520, VT_I2},
    {u"MousePointer", -521, VT_I4},
    {u"MouseIcon", -522, VT_DISPATCH},
    {u"Picture", -523, VT_DISPATCH},
    {u"Valid", -524, VT_BOOL},
    {u"ReadyState", DISPID_READYSTATE, VT_I4},
};

/// Zero, false, no text or no object.
Variant InitialValue(const Property& property, HWND window) {
    VARIANT value;
    value.vt = property.type;
    // The handle is never in the map, since writes to it are refused, so each read reports the
    // window passed in.
    if (property.id == DISPID_HWND)
        value.llVal = reinterpret_cast<intptr_t>(window);
    return Variant::Attach(value);
}

} // namespace

HRESULT CStockProperties::GetIDsOfNames(std::u16string_view name, DISPID* member) {
    if (!member)
        return E_POINTER;
    const auto* property = std::ranges::find_if(Properties, [&](const Property& candidate) {
        return std::ranges::equal(candidate.name, name, {}, ToLowerCase, ToLowerCase);
    });
    // An unknown name still sets the output, to DISPID_UNKNOWN, so no old number is left there.
    const bool known = property != std::end(Properties);
    *member = known ? property->id : DISPID_UNKNOWN;
    return known ? S_OK : DISP_E_UNKNOWNNAME;
}

HRESULT CStockProperties::Invoke(HWND window, DISPID member, std::span<const VARIANT> arguments,
                                 VARIANT* result) {
    const auto* property = std::ranges::find(Properties, member, &Property::id);
    if (property == std::end(Properties))
        return DISP_E_MEMBERNOTFOUND;
    // Read-only properties allow no argument, so an attempt to write HWND ends as
    // DISP_E_BADPARAMCOUNT.
    const bool readOnly = member == DISPID_HWND || member == DISPID_READYSTATE;
    if (arguments.size() > (readOnly ? 0U : 1U))
        return DISP_E_BADPARAMCOUNT;

    return ResultOf([&] {
        // The argument alone tells a write from a read. A write leaves the result untouched, and a
        // read with a null result does nothing and succeeds.
        if (!arguments.empty()) {
            // Converting before the map is touched means that an exception here leaves the old
            // value in place.
            Variant value = Variant(arguments.front()).As(property->type);
            m_values[member] = std::move(value);
            InvalidateRect(window);
        } else if (result) {
            // Unlike operator[], find adds no entry for a property that is only read.
            const auto stored = m_values.find(member);
            // The caller is given a copy to own, and the map keeps its value for the next read.
            Variant value = stored != m_values.end() ? stored->second : InitialValue(*property, window);
            *result = value.Detach();
        }
        return S_OK;
    });
}
