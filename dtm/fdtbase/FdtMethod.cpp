#include "dtm/fdtbase/FdtMethod.h"

#include "dtm/base/Conversions.h"

CFdtMethod::CFdtMethod(const IDTMBaseCallback& dtm, std::u16string_view entryText, const Place& place)
    : m_log(dtm)
    , m_place(place) {
    m_log.Trace(entryText, {}, place);
}

HRESULT CFdtMethod::Run(const std::function<void()>& work) const {
    m_log.Guard(work, m_place);
    return S_OK;
}

HRESULT CFdtMethod::AnswerHresult(const std::function<void()>& work) const {
    HRESULT result = E_FAIL;
    Run([&] {
        work();
        result = S_OK;
    });
    return result;
}

HRESULT CFdtMethod::AnswerBool(VARIANT_BOOL* result, const std::function<bool()>& work) const {
    if (!result)
        return E_POINTER;
    *result = CConversions::bool_to_VARIANT_BOOL(m_log.Guard(work, m_place));
    return S_OK;
}

HRESULT CFdtMethod::AnswerText(BSTR* result, const std::function<void(std::u16string&)>& work) const {
    if (!result)
        return E_POINTER;
    *result = nullptr;
    std::u16string text;
    Run([&] { work(text); });
    return Run([&] { *result = AllocateResult(text); });
}
