#include "frame/host/Installation.h"

#include "frame/host/Documents.h"
#include "frame/host/HartDocuments.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/files/Files.h"

#include <algorithm>

namespace Host {
namespace {

std::u16string InstalledPath(std::u16string_view name) {
    static const char inThisProgram = 0;
    return FolderOfModule(&inThisProgram) + u"..\\" + std::u16string(name);
}

} // namespace

std::u16string SchemaFolder() { return InstalledPath(u"fdt\\schemas"); }

ComPtr<IDtm> CreateDtm() {
    // Once in each process: the store may name the module of an installation that has moved.
    static const HRESULT registered = RegisterLibrary(InstalledPath(u"modules\\VatnorDtm.dll"));
    CheckError(registered);
    return CreateInstance<IDtm>(u"VantorDtm.DTMCore");
}

std::vector<std::u16string> RegisterControls() {
    std::vector<std::u16string> failed;
    for (const std::u16string module : {u"VANTOROFFLINEGUI", u"VANTORDTMGUI"})
        if (FAILED(RegisterLibrary(InstalledPath(u"modules\\" + module + u".dll"))))
            failed.push_back(module);
    return failed;
}

Simulation::TransmitterSettings InstalledTransmitter() {
    IXMLDOMDocument2 settings = IXMLDOMDocument2::Create();
    settings.load(InstalledPath(u"modules\\XML\\DTMSettings.xml"));
    const auto read = [&](std::u16string_view pattern) {
        Simulation::TransmitterSettings::AccessCode code{};
        if (const auto bytes = ReadHexBytes(ValueOf(settings, pattern));
            bytes && bytes->size() == code.size())
            std::ranges::copy(*bytes, code.begin());
        return code;
    };
    return {.accessCodeA = read(u"//add[@key='AccessCodes']/@A"),
            .accessCodeB = read(u"//add[@key='AccessCodes']/@B")};
}

} // namespace Host
