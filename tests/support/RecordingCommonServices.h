// Common services of a device model whose log lines can be read: "1 caption|message" for severity 1.
#pragma once

#include "dtm/DeviceModel/common/LookupService.h"
#include "platform/text/Utf.h"

#include <string>
#include <vector>

// Serves as its own logger, so whatever is logged through these services ends up in one public
// list in the order of the calls, while lookups go to a real CLookupService.
class RecordingCommonServices final : public ICommonServices, private IDeviceModelLogger {
public:
    IDeviceModelLogger& GetLogger() override { return *this; }
    INameLookup& GetLookupService() override { return m_lookup; }

    std::vector<std::string> log;

private:
    void Log(int32_t severity, std::u16string_view caption, std::u16string_view message) override {
        log.push_back(std::to_string(severity) + ' ' + ToUtf8(caption) + '|' + ToUtf8(message));
    }
    // Takes the way through Log, so that these lines also begin with their severity.
    void LogInfo(std::u16string_view caption, std::u16string_view message) override {
        Log(Information, caption, message);
    }

    CLookupService m_lookup;
};
