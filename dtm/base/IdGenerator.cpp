/*
 * Hands out numbers from one atomic counter shared by the process, and GUID texts that need no
 * state.
 */
#include "dtm/base/IdGenerator.h"

#include "dtm/base/Logger.h"
#include "dtm/base/SourceLocation.h"
#include "platform/com/Guid.h"

CIdGenerator& GetIdGenerator() {
    static CIdGenerator generator;
    return generator;
}

uint32_t CIdGenerator::GetId() {
    // With the default start of 1, the first number is 2.
    if (const uint32_t id = ++m_last)
        return id;
    GetLogger().Log(LOG_LEVEL_WARNING, u"", FormatSourceLocation(), u"Id overflow -> 0", u"");
    return ++m_last;
}

std::u16string CIdGenerator::CreateGuid() { return GuidToText(UuidCreate()); }
