#include "dtm/fdtbase/ChannelAdministration.h"

#include "dtm/base/Paths.h"
#include "dtm/communication/Channel.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/fdt/IChannelDictionary.h"

namespace {
constexpr std::u16string_view Satellites[] = {u"KelvaneSatellite_01.dll", u"KelvaneSatellite_02.dll"};
} // namespace

void CChannelAdministration::Initialize(std::shared_ptr<IChannelOwner> owner,
                                        std::u16string_view moduleFolder) {
    m_owner = std::move(owner);
    if (FAILED(CoCreateInstance(CLSID_ChannelDictionary, m_dictionary)) && !moduleFolder.empty()) {
        SelfRegistration(moduleFolder);
        CoCreateInstance(CLSID_ChannelDictionary, m_dictionary);
    }
    if (!m_dictionary)
        throw CBaseException(ErrorCode::CreateComObject, u"CChannelDictionary");
}

void CChannelAdministration::SelfRegistration(std::u16string_view moduleFolder) const {
    for (const std::u16string_view file : Satellites) {
        const bool registered = m_log.Guard([&] {
            const HRESULT result = RegisterLibrary(file); // a bare name is looked for in the system's folders
            return SUCCEEDED(result == CO_E_DLLNOTFOUND ? RegisterLibrary(CombinePath(moduleFolder, file))
                                                        : result);
        });
        if (!registered)
            throw CBaseException(ErrorCode::CreateComObject);
    }
}

void CChannelAdministration::Terminate() {
    m_owner.reset();
    m_dictionary = {};
}

ComPtr<IChannelConfiguration> CChannelAdministration::CreateChannel(const ChannelSetup& setup) {
    return MakeObject<CChannel>(m_owner, setup);
}

void CChannelAdministration::AddChannel(std::u16string_view id,
                                        const ComPtr<IChannelConfiguration>& channel) {
    const auto dictionary = m_dictionary.As<IChannelDictionary>();
    if (!dictionary || !channel)
        return;
    const Bstr key(id);
    channel->SetChannelId(key.Get());
    dictionary->Add(key.Get(), channel.As<IFdtChannel>().Get());
}
