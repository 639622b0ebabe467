// Avoids sending a read command again for parameters that one reply already covers.
#pragma once

#include "dtm/DeviceModel/commands/ICommunicationOptimizer.h"
#include "platform/threads/CriticalSection.h"

#include <set>
#include <vector>

class CCommandAssembler;
class CCommandSelector;

class CCommunicationOptimizer final : public ICommunicationOptimizer {
public:
    CCommunicationOptimizer(const CCommandSelector& selector, const CCommandAssembler& assembler)
        : m_selector(selector)
        , m_assembler(assembler) {}

    void Erase(int32_t parameterId) override;
    void Insert(int32_t parameterId) override;
    bool NeedsRead(int32_t parameterId) override;
    void Clear() override;
    void ForgetReadCommand(int32_t parameterId) override;

private:
    /// What the reply of the parameter's read command carries.
    struct Reply {
        std::vector<int32_t> parameters;
        bool hasOtherItems = false;
    };
    Reply GetReply(int32_t parameterId) const;

    const CCommandSelector& m_selector;
    const CCommandAssembler& m_assembler;
    CriticalSection m_section;
    /// Guarded by m_section.
    std::set<int32_t> m_covered;
};
