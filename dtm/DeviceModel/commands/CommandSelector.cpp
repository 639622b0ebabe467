#include "dtm/DeviceModel/commands/CommandSelector.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/base/BaseException.h"
#include "dtm/base/LanguageSupport.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <stdexcept>

namespace {

/// The text for the log; `noun` is "command" or "commands".
std::u16string DescribeMissing(std::u16string_view noun, int32_t parameterId, CommandAccess access) {
    return FormatText(u"No %s to %s parameter with ID %d",
                      {noun, access == CommandAccess::Read ? u"read" : u"write", parameterId});
}

/// The text for the user.
std::u16string NoCommandText(CommandAccess access) {
    return GetLanguageSupport().GetText(access == CommandAccess::Read ? u"COMMAND_SELECTOR_NO_COMMAND_READ"
                                                                      : u"COMMAND_SELECTOR_NO_COMMAND_WRITE");
}

} // namespace

CCommandSelector::CCommandSelector(ICommonServices& commonServices)
    : m_commonServices(commonServices) {}

void CCommandSelector::AddCommand(int32_t parameterId, int32_t command, int32_t transaction,
                                  CommandAccess access) {
    AddCommandIdentifier(parameterId, CCommandIdentifier(command, transaction), access);
}

void CCommandSelector::AddCommandIdentifier(int32_t parameterId, const CCommandIdentifier& identifier,
                                            CommandAccess access) {
    const std::vector<CommandPreset>& request = identifier.GetRequestItems();
    const std::vector<CommandPreset>& response = identifier.GetResponseItems();

    const CAutoLock lock(m_section);
    const Registration registration{parameterId,
                                    identifier.GetCommandNumber(),
                                    identifier.GetTransactionNumber(),
                                    static_cast<uint16_t>(m_presets.size()),
                                    static_cast<uint8_t>(request.size()),
                                    static_cast<uint8_t>(response.size())};
    m_presets.insert(m_presets.end(), request.begin(), request.end());
    m_presets.insert(m_presets.end(), response.begin(), response.end());

    Registrations& registrations = m_registrations[static_cast<size_t>(access)];
    registrations.insert(std::ranges::upper_bound(registrations, parameterId, {}, &Registration::parameterId),
                         registration);
}

CCommandIdentifier CCommandSelector::GetCommandIdentifierForParameter(int32_t parameterId,
                                                                      CommandAccess access) const {
    {
        const CAutoLock lock(m_section);
        const std::span<const Registration> found = Find(parameterId, access);
        if (!found.empty())
            return ToIdentifier(found.front());
    }
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error,
                                     DescribeMissing(u"command", parameterId, access), {});
    throw CBaseException::WithMessage(NoCommandText(access));
}

std::vector<CCommandIdentifier>
CCommandSelector::GetCommandIdentifiersForParameter(int32_t parameterId, CommandAccess access) const {
    std::vector<CCommandIdentifier> identifiers;
    {
        const CAutoLock lock(m_section);
        for (const Registration& registration : Find(parameterId, access))
            identifiers.push_back(ToIdentifier(registration));
    }
    if (!identifiers.empty())
        return identifiers;
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error,
                                     DescribeMissing(u"commands", parameterId, access), {});
    throw std::runtime_error(ToUtf8(NoCommandText(access)));
}

bool CCommandSelector::HasCommand(int32_t parameterId, CommandAccess access) const {
    const CAutoLock lock(m_section);
    return !Find(parameterId, access).empty();
}

std::span<const CCommandSelector::Registration> CCommandSelector::Find(int32_t parameterId,
                                                                       CommandAccess access) const {
    const auto found = std::ranges::equal_range(m_registrations[static_cast<size_t>(access)], parameterId, {},
                                                &Registration::parameterId);
    return {found.begin(), found.end()};
}

CCommandIdentifier CCommandSelector::ToIdentifier(const Registration& registration) const {
    CCommandIdentifier identifier(registration.command, registration.transaction);
    auto preset = m_presets.begin() + registration.firstPreset;
    for (int i = 0; i < registration.requestPresets; ++i, ++preset)
        identifier.AddRequestItem(preset->parameterId, preset->value);
    for (int i = 0; i < registration.responsePresets; ++i, ++preset)
        identifier.AddResponseItem(preset->parameterId, preset->value);
    return identifier;
}
