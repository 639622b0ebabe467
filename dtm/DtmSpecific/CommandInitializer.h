// Registers the transmitter's HART commands, and which of them read and write each parameter.
#pragma once

#include "dtm/DeviceModel/common/IInitializer.h"
#include "dtm/DtmSpecific/AccessCodes.h"

class CCommandAssembler;
class CCommandSelector;

/// Never throws: a failure is logged, and the remaining commands are not registered.
class CCommandInitializer final : public IInitializer {
public:
    CCommandInitializer(CCommandAssembler& assembler, CCommandSelector& selector,
                        const AccessCodes& accessCodes)
        : m_assembler(assembler)
        , m_selector(selector)
        , m_accessCodes(accessCodes) {}

    void Initialize() override;

private:
    void AddCommands();
    void AddSelections();

    CCommandAssembler& m_assembler;
    CCommandSelector& m_selector;
    AccessCodes m_accessCodes;
};
