/*
 * Finds modules, schemas and XML files by their place relative to the running module, registers
 * and creates the DTM, and words failures for the user. What the DTM cannot start without makes
 * CreateDtm throw; RegisterControls and ExplainDataFiles return messages instead, so that the
 * caller can go on.
 */
#include "frame/host/Installation.h"

#include "frame/host/Documents.h"
#include "frame/host/Frame.h"
#include "frame/host/HartDocuments.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/com/Registry.h"
#include "platform/files/Files.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <filesystem>

namespace Host {
namespace {

std::u16string InstalledPath(std::u16string_view name) {
    // Its address lies inside the module that contains this code, which lets FolderOfModule find
    // the folder whatever the working directory is.
    static const char inThisProgram = 0;
    return FolderOfModule(&inThisProgram) + u"..\\" + std::u16string(name);
}

std::u16string ReadableName(std::u16string_view path) {
    // Folds the ".." of InstalledPath for display, so that "app/bin/../modules" reads
    // "app/modules". This works on the text alone and needs no existing file.
    return FromUtf8(std::filesystem::path(NativePath(path)).lexically_normal().string());
}

/// Why a module could not be registered, if the file of the class store is the reason.
std::u16string Explain(HRESULT result) {
    return result == SELFREG_E_CLASS ? ReadableName(GetRegistryFile()) + u" cannot be written." : u"";
}

std::u16string DataFile(std::u16string_view name) {
    return InstalledPath(u"modules\\XML\\" + std::u16string(name));
}

IXMLDOMDocument2 LoadDataFile(std::u16string_view name) {
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    // A failure is not reported here but stays in the document's parseError, which ExplainDataFile
    // reads.
    document.load(DataFile(name));
    return document;
}

/// Empty when the file can be read.
std::u16string ExplainDataFile(std::u16string_view name, std::u16string_view consequence) {
    const IXMLDOMParseError fault = LoadDataFile(name).parseError();
    if (fault.errorCode == 0)
        return {};
    std::u16string reason = fault.reason;
    if (fault.line > 0)
        reason += FormatText(u" (line %d)", {fault.line});
    return ReadableName(DataFile(name)) + u" cannot be read: " + reason + u". " + std::u16string(consequence);
}

// Stops at the first module that fails and returns its result, since the DTM is not created unless
// both steps and the third succeed.
HRESULT RegisterDtm() {
    for (const std::u16string module : {u"KelvaneSatellite_01", u"KelvaneSatellite_02", u"VatnorDtm"})
        if (const HRESULT result = RegisterLibrary(InstalledPath(u"modules\\" + module + u".dll"));
            FAILED(result))
            return result;
    return S_OK;
}

} // namespace

std::u16string SchemaFolder() { return InstalledPath(u"fdt\\schemas"); }

// The result of registration is kept for the life of the process, a failure too: later calls throw
// the same error without another attempt. DTMInfo.xml, in contrast, is read anew each time, so a
// repaired file is noticed.
ComPtr<IDtm> CreateDtm() {
    // Once in each process: the store may name the modules of another installation, or of one that has moved.
    static const HRESULT registered = RegisterDtm();
    if (FAILED(registered))
        throw _com_error(registered, Explain(registered));
    if (const std::u16string fault = ExplainDataFile(u"DTMInfo.xml", u"The DTM does not start without it.");
        !fault.empty())
        throw StartError(ToUtf8(fault));
    return CreateInstance<IDtm>(u"VantorDtm.DTMCore");
}

std::vector<std::u16string> RegisterControls() {
    std::vector<std::u16string> failed;
    // Goes on after a failure, unlike RegisterDtm, so each control that fails gets a message of
    // its own.
    for (const std::u16string module : {u"VANTOROFFLINEGUI", u"VANTORDTMGUI"})
        if (const HRESULT result = RegisterLibrary(InstalledPath(u"modules\\" + module + u".dll"));
            FAILED(result))
            failed.push_back(u"The user interface " + module + u" cannot be registered. " + Explain(result));
    return failed;
}

std::vector<std::u16string> ExplainDataFiles() {
    std::vector<std::u16string> faults{
        ExplainDataFile(u"DTMSettings.xml", u"The DTM goes by its defaults, without your access codes."),
        ExplainDataFile(u"Language.xml", u"The DTM shows keys in place of its texts.")};
    // A file that can be read has left an empty text, which is no message; an empty list means
    // that both were readable.
    std::erase(faults, u"");
    return faults;
}

Simulation::TransmitterSettings InstalledTransmitter() {
    const IXMLDOMDocument2 settings = LoadDataFile(u"DTMSettings.xml");
    const auto read = [&](std::u16string_view pattern) {
        // Stays zeroed unless the setting is hexadecimal and exactly as long as the code. A
        // shorter or longer one is ignored as a whole, never copied in part.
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
