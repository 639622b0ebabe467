// The answers of the frame's channel, as they arrive inside the DTM.
#pragma once

#include <optional>
#include <string_view>

/// Called on the events thread. The caller logs what is thrown.
class ICommunicationEvents {
public:
    /// The channel has ended the connection by itself.
    virtual void OnAbort(std::u16string_view communicationReference) = 0;
    /// The answer to a connect, disconnect or transaction request: the invoke id tells which. Only the
    /// connect answer of an FDT 1.2.1 channel brings the document with the parent's version.
    virtual void OnResponse(std::u16string_view invokeId, std::u16string_view response,
                            std::optional<std::u16string_view> parentVersion) = 0;

protected:
    ~ICommunicationEvents() = default;
};
