#include "dtm/DeviceModel/exchange/CommunicationService.h"

#include "dtm/DeviceModel/commands/CommandAssembler.h"
#include "dtm/DeviceModel/commands/HARTTransaction.h"
#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "dtm/DeviceModel/common/BaseLibraryInterfaces.h"
#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/ListCaptions.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/documents/IUIManager.h"
#include "dtm/fdtbase/IDTMBase.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/text/Format.h"

CCommunicationService::CCommunicationService(const CBaseLibraryInterfaces& base,
                                             ICommonServices& commonServices, IParameters& parameters)
    : m_base(base)
    , m_commonServices(commonServices)
    , m_parameters(parameters)
    , m_selector(commonServices) {}

IVirtualMemory& CCommunicationService::DataSet() const { return *m_parameters.GetCurrentDataSet(); }

void CCommunicationService::ReadParameter(int32_t id, WhenHidden whenHidden) {
    const auto read = [&] {
        if (IsToBeRead(id, whenHidden))
            ExecuteReadCommand(GetCommandIdentifierForParameterRead(id));
        if (ICommunicationOptimizer* optimizer = GetCommunicationOptimizer())
            optimizer->Erase(id);
    };
    ReportAndRethrow(read, [&](const CBaseException&) {
        if (DataSet().ContainsParameter(id))
            m_base.uiManager.NotifyAll(ParameterReadFailed, {});
        ReportFailure(u"Error reading parameter",
                      DescribeFailure({id}, u"COMMUNICATION_SERVICE_ERROR_READING_PARAM"));
    });
}

void CCommunicationService::WriteParameter(int32_t id, Dependents dependents) {
    const auto write = [&] {
        if (!IsToBeWritten(id))
            return;
        ExecuteWriteCommand(GetCommandIdentifierForParameterWrite(id));
        if (dependents == Dependents::Reread)
            ReadDependentParameters(id);
    };
    ReportAndRethrow(write, [&](const CBaseException&) {
        ReportFailure({}, DescribeFailure(FindWrittenTogether(id), u"ERROR_WRITING_PARAM"));
    });
}

std::vector<int32_t> CCommunicationService::FindWrittenTogether(int32_t id) {
    std::vector<int32_t> ids = {id};
    if (!m_selector.HasCommand(id, CommandAccess::Write))
        return ids;
    const auto transaction = GetCommandAssembler()->FindTransaction(
        m_selector.GetCommandIdentifierForParameter(id, CommandAccess::Write));
    if (!transaction)
        return ids;
    for (const CTransactionItem& item : transaction->GetRequestItems())
        if (item.GetKind() == CTransactionItem::Kind::Parameter && item.GetId() != id &&
            m_selector.HasCommand(item.GetId(), CommandAccess::Write) && IsToBeWritten(item.GetId()))
            ids.push_back(item.GetId());
    return ids;
}

void CCommunicationService::HandleCommunicationRequest(const CommunicationRequest* request) {
    if (!request)
        return;
    switch (request->type) {
    case CommunicationRequest::Type::ReadParameter:
        return ReadParameter(request->parameterId, WhenHidden::Skip);
    case CommunicationRequest::Type::WriteParameter:
        return WriteParameter(request->parameterId, Dependents::Reread);
    default:
        m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, u"Unknown request",
                                         u"CCommunicationService::HandleCommunicationRequest");
    }
}

CCommandIdentifier CCommunicationService::GetCommandIdentifierForParameterRead(int32_t parameterId) {
    return m_selector.GetCommandIdentifierForParameter(parameterId, CommandAccess::Read);
}

CCommandIdentifier CCommunicationService::GetCommandIdentifierForParameterWrite(int32_t parameterId) {
    return m_selector.GetCommandIdentifierForParameter(parameterId, CommandAccess::Write);
}

void CCommunicationService::ReadDependentParameters(int32_t id) {
    // A copy, because updaters that a reply triggers may change the list.
    std::vector<CPrimitiveParameter*> dependents;
    {
        const CDataSetLock lock(DataSet());
        dependents = DataSet().GetPrimitiveParameter(id).GetDependentParameters();
    }
    ICommunicationOptimizer* optimizer = GetCommunicationOptimizer();
    for (const CPrimitiveParameter* dependent : dependents) {
        const int32_t dependentId = dependent->GetParameterId();
        if (dependent->GetValueState() == ValueState::SetByUser)
            continue;
        if (optimizer) {
            if (!optimizer->NeedsRead(dependentId))
                continue;
            optimizer->Insert(dependentId);
        }
        ReadParameter(dependentId, WhenHidden::Skip);
    }
}

void CCommunicationService::SetIsCommunicating(bool communicating) {
    if (communicating == m_communicating)
        return;
    m_communicating = communicating;
    m_base.uiManager.NotifyAll(DTMInfoChanged, communicating ? u"<DTMInfo isCommunicating='1' />"
                                                             : u"<DTMInfo isCommunicating='0' />");
}

bool CCommunicationService::IsToBeWritten(int32_t id) const {
    const CDataSetLock lock(DataSet());
    const CPrimitiveParameter& parameter = DataSet().GetPrimitiveParameter(id);
    return parameter.IsVisible() && parameter.IsWritable();
}

bool CCommunicationService::IsToBeRead(int32_t id, WhenHidden whenHidden) const {
    const CDataSetLock lock(DataSet());
    const auto isLeftOut = [](const CPrimitiveParameter& parameter) {
        return !parameter.IsVisible() && !parameter.IsReadWhenHidden();
    };
    if (whenHidden == WhenHidden::Skip && isLeftOut(DataSet().GetPrimitiveParameter(id)))
        return false;
    return m_selector.HasReadCommand(id) && DataSet().GetPrimitiveParameter(id).IsReadable();
}

std::u16string CCommunicationService::DescribeFailure(const std::vector<int32_t>& ids,
                                                      std::u16string_view patternKey) const {
    const CLanguageSupport& language = GetLanguageSupport();
    if (!DataSet().ContainsParameter(ids.front()))
        return FormatText(language.GetText(u"COMMUNICATION_SERVICE_PARAM_NOT_EXIST"), {ids.front()});
    return FormatText(language.GetText(patternKey), {ListCaptions(DataSet(), ids)});
}

void CCommunicationService::ReportFailure(std::u16string_view caption, std::u16string_view message) {
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, caption, message);
    m_base.dtmBase.SignalError(message);
    if (ICommunicationOptimizer* optimizer = GetCommunicationOptimizer())
        optimizer->Clear();
}
