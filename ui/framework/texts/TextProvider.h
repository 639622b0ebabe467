// The user interface's access to the DTM's language file.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IAltBaseServices.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "ui/framework/texts/ITextResource.h"

/// The control frame owns one and binds it to the DTM. Until then it knows only the built-in texts.
class CTextProvider final : public ITextResource {
public:
    /// When both are bound, the alternative services are asked.
    void SetAltServices(ComPtr<IAltBaseServices> services) { m_altServices = std::move(services); }
    void SetBaseServices(ComPtr<IDTMBaseServices> services) { m_baseServices = std::move(services); }

    std::u16string GetText(std::u16string_view key) const override;
    std::u16string GetTextById(TextId id) const override;
    /// Gives what GetText gives, and tells whether that is more than the mark of a missing text.
    bool TryGetText(std::u16string_view key, std::u16string& text) const;
    /// For a name that may or may not be a key: its text, or else the name itself.
    std::u16string Translate(std::u16string_view key) const;

    static std::u16string GetDefaultText(TextId id);

private:
    ComPtr<IAltBaseServices> m_altServices;
    ComPtr<IDTMBaseServices> m_baseServices;
};
