// Reading and writing single parameters.
#pragma once

#include <cstdint>
#include <string>
#include <utility>

class ICommunicationOptimizer;

/// What a user interface asks of the device.
struct CommunicationRequest {
    enum class Type : int32_t { ReadParameter = 0, WriteParameter = 1, ExecuteCommand = 2 };

    CommunicationRequest(Type requestType, int32_t id, std::u16string requestText = {})
        : type(requestType)
        , text(std::move(requestText))
        , parameterId(id) {}

    Type type;
    /// Carried for the caller.
    std::u16string text;
    /// For a command: a `CommandIdentifier` element.
    std::u16string commandIdentifier;
    int32_t parameterId;
};

/// Whether a parameter that the user cannot see is read all the same.
enum class WhenHidden : bool { Skip, Read };
/// Whether the parameters that depend on a written one are read again afterwards.
enum class Dependents : bool { Leave, Reread };

/// Works on the current data set. A failure has been reported to the user when it is thrown. One thread at a
/// time.
class ICommunication {
public:
    virtual ~ICommunication() = default;

    /// Without effect for a parameter that cannot be read, or that is hidden when only visible ones are asked
    /// for.
    virtual void ReadParameter(int32_t id, WhenHidden whenHidden) = 0;
    /// Without effect for a parameter that cannot be written or is hidden.
    virtual void WriteParameter(int32_t id, Dependents dependents) = 0;
    virtual void HandleCommunicationRequest(const CommunicationRequest* request) = 0;
    /// Null when there is none.
    virtual ICommunicationOptimizer* GetCommunicationOptimizer() = 0;
};
