#include "dtm/core/Settings.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/Logger.h"
#include "dtm/base/Paths.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "platform/files/Files.h"

#include <tuple>

namespace {
std::u16string RequiredAttribute(const IXMLDOMNode& element, std::u16string_view name) {
    return CXMLUtilities::GetAttributeValue(element, {}, name, Required::Yes);
}
} // namespace

Settings ReadSettings(std::u16string_view path) {
    Settings settings;
    std::ignore = KeepError([&] {
        const IXMLDOMDocument2 document = GetXMLLoader().LoadFromFile(path, Validation::Off);
        settings.accessCodes = ReadAccessCodes(document, settings.malformedCodes);
        if (const IXMLDOMNode logger = document.selectSingleNode(u"//add[@key='Logger']")) {
            settings.logLevel = RequiredAttribute(logger, u"LogLevel");
            settings.logFileName = RequiredAttribute(logger, u"LogFilename");
            settings.truncate = RequiredAttribute(logger, u"Truncate");
        }
        if (const IXMLDOMNode reading = document.selectSingleNode(u"//add[@key='CyclicParameterReading']"))
            settings.cyclicInterval = CConversions::to_uint(RequiredAttribute(reading, u"TimeInterval"));
    });
    return settings;
}

std::u16string BuildLoggerConfiguration(const Settings& settings, std::u16string_view folder) {
    IXMLDOMNode configuration = IXMLDOMDocument2::Create().createElement(u"Configuration");
    configuration.setAttribute(u"outFile", CombinePath(folder, settings.logFileName));
    configuration.setAttribute(u"truncate", settings.truncate);
    configuration.setAttribute(u"logLevel", settings.logLevel);
    return configuration.xml();
}

void ConfigureLogging(const Settings& settings) {
    std::ignore = KeepError([&] {
        const std::u16string folder = GetAppDataFolder() + u"\\Brevik-Software\\DTMlogging";
        CreateDirectoryPath(folder);
        GetLogger().Configure(BuildLoggerConfiguration(settings, folder));
    });
    for (const char16_t code : settings.malformedCodes)
        GetLogger().Log(LOG_LEVEL_ERROR, u"DTMSettings.xml", {},
                        std::u16string(u"Access code ") + code + u" is not two hexadecimal bytes", {});
}
