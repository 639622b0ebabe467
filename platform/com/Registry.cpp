#include "platform/com/Registry.h"

#include "platform/files/Files.h"
#include "platform/text/CaseMapping.h"
#include "platform/text/Utf.h"
#include "platform/xml/Dom.h"

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>

namespace {

/// By full key and name, both in lower case.
using Values = std::map<std::pair<std::u16string, std::u16string>, std::u16string>;

struct Store {
    std::mutex lock; // guards all below
    std::u16string file =
        GetAppDataFolder().empty() ? u"" : GetAppDataFolder() + u"\\Brevik-Software\\Registry.xml";
    std::optional<Values> values; // read on first use
};

/// Never destroyed: threads may still run when the static objects of the program go.
Store& TheStore() {
    static Store& store = *std::make_unique<Store>().release();
    return store;
}

std::u16string Folded(std::u16string_view text) {
    std::u16string folded(text);
    std::ranges::transform(folded, folded.begin(), ToLowerCase);
    return folded;
}

std::u16string FullKey(HKEY root, std::u16string_view key) {
    return (root == HKEY_CLASSES_ROOT ? u"hkcr\\" : u"hklm\\") + Folded(key);
}

/// A missing or damaged file is an empty store: modules can always register again.
Values Read(const std::u16string& file) {
    Values values;
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    if (file.empty() || !document.load(file))
        return values;
    for (const IXMLDOMNode& value : document.selectNodes(u"/Registry/Value")) {
        const auto attribute = [&](std::u16string_view name) {
            return value.getAttribute(name).value_or(u"");
        };
        values[{Folded(attribute(u"key")), Folded(attribute(u"name"))}] = attribute(u"text");
    }
    return values;
}

bool Write(const std::u16string& file, const Values& values) {
    const IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    const IXMLDOMNode root = document.appendChild(document.createElement(u"Registry"));
    for (const auto& [place, text] : values) {
        root.appendChild(document.createTextNode(u"\n"));
        IXMLDOMNode value = root.appendChild(document.createElement(u"Value"));
        value.setAttribute(u"key", place.first);
        value.setAttribute(u"name", place.second);
        value.setAttribute(u"text", text);
    }
    if (const size_t folderEnd = file.find_last_of(u"\\/"); folderEnd != file.npos)
        CreateDirectoryPath(file.substr(0, folderEnd));
    return ReplaceFileContent(file, ToUtf8(document.xml()));
}

} // namespace

void SetRegistryFile(std::u16string_view path) {
    Store& store = TheStore();
    const std::lock_guard lock(store.lock);
    store.file = path;
    store.values.reset();
}

std::u16string GetRegistryFile() {
    Store& store = TheStore();
    const std::lock_guard lock(store.lock);
    return store.file;
}

std::optional<std::u16string> RegQueryValue(HKEY root, std::u16string_view key, std::u16string_view name) {
    Store& store = TheStore();
    const std::lock_guard lock(store.lock);
    if (!store.values)
        store.values = Read(store.file);
    const auto found = store.values->find({FullKey(root, key), Folded(name)});
    return found == store.values->end() ? std::nullopt : std::optional(found->second);
}

bool RegUpdate(HKEY root, std::span<const std::u16string> deletedKeys,
               std::span<const RegistryValue> values) {
    Store& store = TheStore();
    const std::lock_guard lock(store.lock);
    if (!store.values || !store.file.empty()) // another process may have written meanwhile
        store.values = Read(store.file);

    Values updated = *store.values;
    for (const std::u16string& key : deletedKeys) {
        const std::u16string prefix = FullKey(root, key) + u'\\';
        std::erase_if(updated,
                      [&](const auto& value) { return (value.first.first + u'\\').starts_with(prefix); });
    }
    for (const RegistryValue& value : values)
        updated[{FullKey(root, value.key), Folded(value.name)}] = value.text;

    if (updated != *store.values && !store.file.empty() && !Write(store.file, updated))
        return false;
    store.values = std::move(updated);
    return true;
}
