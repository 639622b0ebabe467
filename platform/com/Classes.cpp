#include "platform/com/Classes.h"

#include <map>
#include <memory>
#include <mutex>
#include <utility>

namespace {
struct ClassTable {
    std::mutex lock;
    std::map<CLSID, std::u16string> names;
};

/// Never destroyed: threads may still run when the static objects of the program go.
ClassTable& Table() {
    static ClassTable& table = *std::make_unique<ClassTable>().release();
    return table;
}
} // namespace

void RegisterProgID(const CLSID& id, std::u16string progId) {
    ClassTable& table = Table();
    const std::lock_guard guard(table.lock);
    table.names[id] = std::move(progId);
}

HRESULT ProgIDFromCLSID(const CLSID& id, std::u16string& progId) {
    ClassTable& table = Table();
    const std::lock_guard guard(table.lock);
    const auto found = table.names.find(id);
    if (found == table.names.end())
        return REGDB_E_CLASSNOTREG;
    progId = found->second;
    return S_OK;
}
