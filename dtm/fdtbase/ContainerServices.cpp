#include "dtm/fdtbase/ContainerServices.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/threading/MessageDecoupler.h"
#include "dtm/communication/IFdtInterfaceAccess.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/fdtbase/FrameAnswer.h"
#include "platform/fdt/IDtmParameter.h"
#include "platform/fdt/IFdtActiveX.h"
#include "platform/fdt/IFdtDialog.h"
#include "platform/fdt/IFdtTopology.h"

#include <algorithm>
#include <atomic>

namespace {
/// Requested and not yet released, by all DTMs of the process together.
std::atomic<uint32_t> otherDTMsInUse = 0;
} // namespace

CContainerServices::CContainerServices(IFdtInterfaceAccess& frame, const IDTMStatus& status,
                                       std::shared_ptr<CMessageDecoupler> decoupler, CDTMLog log)
    : m_frame(frame)
    , m_status(status)
    , m_decoupler(std::move(decoupler))
    , m_log(log) {}

ComPtr<IFdtContainer> CContainerServices::GetFdtContainer() { return m_frame.GetFdtContainer(); }

template <class Interface>
ComPtr<Interface> CContainerServices::FrameFor(FrameCall call) {
    m_status.VerifyCondition(call);
    return GetFdtContainer().As<Interface>();
}

bool CContainerServices::OpenActiveXRequest(std::u16string_view functionCall) {
    return m_log.Guard([&] {
        FrameAnswer answer;
        if (const auto frame = FrameFor<IFdtActiveX>(FrameCall::ActiveX))
            answer.result = frame->OpenActiveXControlRequest(Bstr(m_status.GetSystemTag()).Get(),
                                                             Bstr(functionCall).Get(), &answer.accepted);
        return answer.IsGranted();
    });
}

std::optional<bool> CContainerServices::CloseActiveXRequest(std::u16string_view invokeId,
                                                            Decoupled decoupled) {
    return m_log.Guard([&]() -> std::optional<bool> {
        m_status.VerifyCondition(FrameCall::ActiveX);
        if (decoupled == Decoupled::Yes)
            return m_decoupler->PostText(std::u16string(invokeId));

        const auto frame = GetFdtContainer().As<IFdtActiveX>();
        if (!frame)
            return std::nullopt;
        FrameAnswer answer;
        answer.result = frame->CloseActiveXControlRequest(Bstr(invokeId).Get(), &answer.accepted);
        if (!answer.IsGranted())
            m_log.Warning(u"IFdtActiveX::CloseActiveXControlRequest failed!",
                          CConversions::long_to_string(answer.result));
        return SUCCEEDED(answer.result) ? std::optional(answer.IsGranted()) : std::nullopt;
    });
}

bool CContainerServices::AskContainer(FrameCall call,
                                      HRESULT (IFdtContainer::*request)(BSTR, VARIANT_BOOL*)) {
    return m_log.Guard([&] {
        FrameAnswer answer;
        if (const auto container = FrameFor<IFdtContainer>(call))
            answer.result =
                (container.Get()->*request)(Bstr(m_status.GetSystemTag()).Get(), &answer.accepted);
        return answer.IsGranted();
    });
}

bool CContainerServices::LockDataSet() {
    const bool locked = AskContainer(FrameCall::LockDataSet, &IFdtContainer::LockDataSet);
    if (locked)
        m_log.Trace(u"DataSet was successfully locked", m_status.GetSystemTag());
    else
        m_log.Warning(u"Cannot lock DTM dataset");
    return locked;
}

bool CContainerServices::UnlockDataSet() {
    const bool unlocked = AskContainer(FrameCall::UnlockDataSet, &IFdtContainer::UnlockDataSet);
    if (unlocked)
        m_log.Trace(u"DataSet was successfully unlocked", m_status.GetSystemTag());
    else
        m_log.Warning(u"UnlockDataSet failed!");
    return unlocked;
}

ComPtr<IUnknown> CContainerServices::GetDTMForSystemTag(std::u16string_view systemTag) {
    m_log.Trace();
    ++otherDTMsInUse;
    ComPtr<IUnknown> dtm;
    std::ignore = KeepError([&] {
        const auto topology = FrameFor<IFdtTopology>(FrameCall::Topology);
        if (topology && FAILED(topology->GetDtmForSystemTag(Bstr(systemTag).Get(), dtm.Out()))) {
            dtm = {};
            m_log.Warning(u"SystemTag not found!");
        }
    });
    return dtm;
}

bool CContainerServices::ReleaseDTMForSystemTag(std::u16string_view systemTag) {
    m_log.Trace();
    --otherDTMsInUse;
    FrameAnswer answer;
    std::ignore = KeepError([&] {
        if (const auto topology = FrameFor<IFdtTopology>(FrameCall::Topology))
            answer.result = topology->ReleaseDtmForSystemTag(Bstr(systemTag).Get(), &answer.accepted);
    });
    if (!answer.IsGranted())
        m_log.Warning(u"ReleaseDTMForSystemTag failed!");
    return answer.IsGranted();
}

bool CContainerServices::AreOtherDTMsReleased() { return otherDTMsInUse == 0; }

bool CContainerServices::IsProtocolRequired(std::u16string_view childSystemTag,
                                            std::u16string_view protocolId) {
    ComPtr<IUnknown> child = GetDTMForSystemTag(childSystemTag);
    if (!child) {
        --otherDTMsInUse; // the frame has nothing to release
        return false;
    }
    const bool required = m_log.Guard([&] { return RequiresProtocol(child, protocolId); });
    child = {};
    ReleaseDTMForSystemTag(childSystemTag);
    return required;
}

bool CContainerServices::RequiresProtocol(const ComPtr<IUnknown>& dtm, std::u16string_view protocolId) const {
    const auto parameters = dtm.As<IDtmParameter>();
    Bstr document;
    if (!parameters || FAILED(parameters->GetParameters(Bstr(u"FDT").Get(), document.Out())))
        return false;

    const auto protocols = GetXMLLoader().LoadFromString(
        CDeviceType(document.View(), &m_status).ExtractRequiredProtocols(), Validation::On);
    m_log.Trace(u"Required protocols of the child DTM", protocols.xml());
    return std::ranges::any_of(protocols.selectNodes(u"//fdt:BusCategory/@busCategory"),
                               [&](const IXMLDOMNode& id) {
                                   return CStringUtilities::Equals(id.text(), protocolId, LetterCase::Ignore);
                               });
}

std::vector<std::u16string> CContainerServices::GetLinkedDTMs(std::u16string_view systemTag,
                                                              std::u16string_view channelPath) {
    return m_log.Guard([&] {
        std::vector<std::u16string> children;
        const auto topology = FrameFor<IFdtTopology>(FrameCall::Topology);
        if (!topology) {
            m_log.Warning(u"Container application does not suppoert IFdtTopology");
            return children;
        }
        Bstr text;
        const HRESULT result =
            topology->GetChildNodes(Bstr(systemTag).Get(), Bstr(channelPath).Get(), text.Out());
        if (FAILED(result)) {
            m_log.Warning(u"IFdtContainer::GetChildNodes failed!", CConversions::long_to_string(result));
            return children;
        }
        const auto document = GetXMLLoader().LoadFromString(text.View(), Validation::On);
        for (const IXMLDOMNode& tag : document.selectNodes(u"//DtmSystemTag/@systemTag"))
            children.push_back(tag.text());
        return children;
    });
}

std::u16string CContainerServices::UserDialog(std::u16string_view message) {
    return m_log.Guard([&] {
        const auto dialog = FrameFor<IFdtDialog>(FrameCall::Dialog);
        Bstr answer;
        if (dialog && SUCCEEDED(dialog->UserDialog(Bstr(m_status.GetSystemTag()).Get(), Bstr(message).Get(),
                                                   answer.Out())))
            return answer.Text();
        m_log.Warning(u"UserDialog failed!");
        return std::u16string();
    });
}
