// Reading and writing single parameters.
#pragma once

#include "dtm/DeviceModel/commands/CommunicationRequest.h"

#include <cstdint>
#include <vector>

class ICommunicationOptimizer;

/// Whether a parameter that the user cannot see is read all the same.
enum class WhenHidden : bool { Skip, Read };
/// Whether the parameters that depend on a written one are read again afterwards.
enum class Dependents : bool { Leave, Reread };

/// Works on the current data set, on one thread at a time. A failure is reported to the user and then thrown.
class ICommunication {
public:
    virtual ~ICommunication() = default;

    /// Does nothing for a parameter that is not readable, nor with Skip for a hidden one that its table does
    /// not have read all the same.
    virtual void ReadParameter(int32_t id, WhenHidden whenHidden) = 0;
    /// Without effect for a parameter that cannot be written or is hidden.
    virtual void WriteParameter(int32_t id, Dependents dependents) = 0;
    /// What the device takes or refuses together with this parameter, because one command writes them: the
    /// parameter itself, and then the others that the user can see and set.
    virtual std::vector<int32_t> FindWrittenTogether(int32_t id) { return {id}; }
    virtual void HandleCommunicationRequest(const CommunicationRequest* request) = 0;
    /// Null when there is none.
    virtual ICommunicationOptimizer* GetCommunicationOptimizer() = 0;
};
