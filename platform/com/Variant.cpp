#include "platform/com/Variant.h"

#include "platform/com/ComError.h"

namespace {
bool IsKnown(VARTYPE kind) {
    return kind <= VT_BOOL || kind == VT_UNKNOWN || (kind >= VT_I1 && kind <= VT_UINT);
}
} // namespace

Variant::Variant(std::u16string_view text) {
    m_value.bstrVal = SysAllocString(text);
    m_value.vt = VT_BSTR;
}

Variant::Variant(int32_t value) {
    m_value.vt = VT_I4;
    m_value.lVal = value;
}

Variant::Variant(double value) {
    m_value.vt = VT_R8;
    m_value.dblVal = value;
}

Variant::Variant(IUnknown* object) {
    m_value.vt = VT_UNKNOWN;
    m_value.punkVal = object;
    if (object)
        object->AddRef();
}

Variant::Variant(const VARIANT& value) {
    if (!IsKnown(value.vt))
        throw _com_error(DISP_E_BADVARTYPE);
    VARIANT copy = value;
    if (value.vt == VT_BSTR && value.bstrVal)
        copy.bstrVal = SysAllocStringByteLen(value.bstrVal, SysStringByteLen(value.bstrVal));
    else if (IsObject(value.vt) && value.punkVal)
        value.punkVal->AddRef();
    m_value = copy;
}

Variant::~Variant() {
    if (m_value.vt == VT_BSTR)
        SysFreeString(m_value.bstrVal);
    else if (IsObject(m_value.vt) && m_value.punkVal)
        m_value.punkVal->Release();
}

Variant Variant::Attach(const VARIANT& value) {
    Variant variant;
    variant.m_value = value;
    return variant;
}
