// Reading and writing parameters of the device, whatever the protocol.
#pragma once

#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/exchange/ICommandBasedCommunication.h"

struct CBaseLibraryInterfaces;
class ICommonServices;
class IParameters;
class IVirtualMemory;

/// Selects the command for a parameter and has the protocol's subclass execute it. Failures are reported to
/// the frame in the user's language, and logged. It works on the current data set, on one thread at a time.
class CCommunicationService : public ICommunication, public ICommandBasedCommunication {
public:
    void ReadParameter(int32_t id, WhenHidden whenHidden) override;
    void WriteParameter(int32_t id, Dependents dependents) override;
    std::vector<int32_t> FindWrittenTogether(int32_t id) override;
    void HandleCommunicationRequest(const CommunicationRequest* request) override;

    CCommandSelector& GetCommandSelector() override { return m_selector; }
    CCommandIdentifier GetCommandIdentifierForParameterRead(int32_t parameterId) override;
    CCommandIdentifier GetCommandIdentifierForParameterWrite(int32_t parameterId) override;

    /// Reads the parameters that depend on this one, except those that the user has set. Stops at the first
    /// failure.
    void ReadDependentParameters(int32_t id);

protected:
    /// The arguments must outlive the service.
    CCommunicationService(const CBaseLibraryInterfaces& base, ICommonServices& commonServices,
                          IParameters& parameters);

    /// Notifies the user interfaces when the state changes. Never throws.
    void SetIsCommunicating(bool communicating);

    const CBaseLibraryInterfaces& Base() const { return m_base; }
    ICommonServices& CommonServices() const { return m_commonServices; }
    IParameters& Parameters() const { return m_parameters; }
    IVirtualMemory& DataSet() const;

private:
    bool IsToBeRead(int32_t id, WhenHidden whenHidden) const;
    bool IsToBeWritten(int32_t id) const;
    /// `patternKey` is used when the data set has the parameters; it is formatted with their captions.
    std::u16string DescribeFailure(const std::vector<int32_t>& ids, std::u16string_view patternKey) const;
    void ReportFailure(std::u16string_view caption, std::u16string_view message);

    const CBaseLibraryInterfaces& m_base;
    ICommonServices& m_commonServices;
    IParameters& m_parameters;
    CCommandSelector m_selector;
    bool m_communicating = false;
};
