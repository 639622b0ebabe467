// IDTMBaseServices: what the DTM does for its own user interfaces. No state refuses these.
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/storage/IRepository.h"
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/DTMBaseImpl.h"
#include "dtm/fdtbase/FdtMethod.h"
#include "platform/fdt/DtmWords.h"

namespace {

constexpr std::u16string_view EmptyDTMInfo = u"<DTMInfo/>";

/// A failure of the work is logged, and reaches the user interface as an HRESULT with error information.
HRESULT ReportErrors(const IDTMBaseCallback& dtm, const std::function<void()>& work,
                     const std::source_location& place = std::source_location::current()) {
    const CBaseException error = KeepError(work, place);
    if (!error.IsSet())
        return S_OK;
    CDTMLog(dtm).Error(error);
    return error.ReportError(GUID_NULL, GUID_NULL);
}

std::u16string BuildDTMInfo(CDTMBaseImpl& impl) {
    const CDTMStatus& status = impl.GetDTMStatus();
    const CDeviceType& deviceType = impl.GetDeviceType();

    const auto document = GetXMLLoader().LoadFromString(EmptyDTMInfo);
    IXMLDOMNode info = document.documentElement();
    info.setAttribute(u"state", StateToString(status.GetCurrentState()));
    info.setAttribute(u"dataSetState", DataSetStateToString(status.GetDataSetState()));
    info.setAttribute(u"tag", status.GetLogText());
    info.setAttribute(u"name", deviceType.IsLoaded() ? deviceType.GetVerInfo_Name() : u"");
    info.setAttribute(u"userLevel", UserLevelToString(impl.GetUserInfo().GetUserLevel()));
    info.setAttribute(u"isPrivateDialogEnabled",
                      CConversions::bool_to_string(status.IsPrivateDialogEnabled()));
    info.setAttribute(u"modifiedInDevice", CConversions::bool_to_string(status.IsModifiedInDevice()));
    if (const auto answer = status.GetDeviceAnswerText(); answer != DeviceAnswerText::Expected)
        info.setAttribute(u"deviceAnswer", answer);
    return document.xml();
}

} // namespace

HRESULT CDTMBase::_CloseRequest(BSTR invokeId) {
    return CFdtMethod(*this).Run([&] { GetUIManager().CloseRequest(TextOf(invokeId)); });
}

HRESULT CDTMBase::_GetText(BSTR key, BSTR* text) {
    if (!text)
        return E_POINTER;
    *text = AllocateResult(GetLanguageSupport().GetText(TextOf(key)));
    return S_OK;
}

HRESULT CDTMBase::_LockDataSet(VARIANT_BOOL* locked) {
    return CFdtMethod(*this).AnswerBool(locked, [&] { return GetPersistenceManager().LockDataSet(); });
}

HRESULT CDTMBase::_UnlockDataSet(VARIANT_BOOL* unlocked) {
    return CFdtMethod(*this).AnswerBool(unlocked, [&] { return GetPersistenceManager().UnlockDataSet(); });
}

HRESULT CDTMBase::_GetVersionInfo(BSTR* version) {
    return CFdtMethod(*this).AnswerText(version,
                                        [&](std::u16string& text) { text = Callback_GetVersionInfo(); });
}

HRESULT CDTMBase::_GetDTMInfo(BSTR* info) {
    CDTMLog(*this).Trace();
    if (!info)
        return E_POINTER;
    std::u16string text(EmptyDTMInfo);
    const HRESULT result = ReportErrors(*this, [&] { text = BuildDTMInfo(Impl()); });
    *info = AllocateResult(text);
    return result;
}

HRESULT CDTMBase::_GetItem(BSTR name, VARIANT* value) {
    if (!value)
        return E_POINTER;
    CBaseException notSet; // the answer is an error, but the log is for faults
    const HRESULT result = ReportErrors(*this, [&] {
        RequireInitialized();
        try {
            *value = Callback_GetItem(TextOf(name)).Detach();
        } catch (const ItemNotSet& error) {
            notSet = {error, std::source_location::current()};
        }
    });
    return notSet.IsSet() ? notSet.ReportError(GUID_NULL, GUID_NULL) : result;
}

HRESULT CDTMBase::_SetItem(BSTR name, VARIANT value, VARIANT_BOOL* result) {
    if (!result)
        return E_POINTER;
    *result = VARIANT_FALSE;
    return ReportErrors(*this, [&] {
        RequireInitialized();
        *result = CConversions::bool_to_VARIANT_BOOL(Callback_SetItem(TextOf(name), Variant(value)));
    });
}

HRESULT CDTMBase::_RegisterActiveXControl(BSTR progId, BSTR invokeId, IDtmActiveXControl* control,
                                          VARIANT_BOOL lockDataSet, VARIANT_BOOL* result) {
    return CFdtMethod(*this).AnswerBool(result, [&] {
        CDTMBaseImpl& impl = Impl();
        impl.GetUIManager().RegisterControl(TextOf(progId), TextOf(invokeId), control);
        return lockDataSet != VARIANT_TRUE || impl.GetPersistenceManager().LockDataSet();
    });
}

HRESULT CDTMBase::_UnregisterActiveXControl(BSTR invokeId, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* result) {
    return CFdtMethod(*this).AnswerBool(result, [&] {
        CDTMBaseImpl& impl = Impl();
        impl.GetUIManager().UnregisterControl(TextOf(invokeId));
        return unlockDataSet != VARIANT_TRUE || impl.GetPersistenceManager().UnlockDataSet();
    });
}
