#include "ui/framework/texts/TextProvider.h"

#include "dtm/base/Conversions.h"

#include <algorithm>

namespace {
constexpr std::u16string_view MISSING = u"##";

struct DefaultText {
    TextId id;
    std::u16string_view text;
};

constexpr DefaultText DEFAULT_TEXTS[] = {
    {TextId::Connected, u"Connected"},
    {TextId::Disconnected, u"Disconnected"},
    {TextId::NoAnswer, u"Does not answer"},
    {TextId::OtherDevice, u"Another device"},
    {TextId::ValidModified, u"ValidModified"},
    {TextId::InvalidModified, u"InvalidModified"},
    {TextId::AllDataLoaded, u"AllDataLoaded"},
    {TextId::DefaultData, u"Default"},
    {TextId::Communicating, u"Communication with device is in progress"},
    {TextId::DataSet, u"Data set"},
    {TextId::DataSetLocked, u"Data set locked"},
    {TextId::Device, u"Device"},
    {TextId::DeviceLocked, u"Device locked"},
    {TextId::Failure, u"Failure"},
    {TextId::FunctionalCheck, u"Functional check"},
    {TextId::OffSpecification, u"Off specification"},
    {TextId::MaintenanceRequired, u"Maintenance required"},
    {TextId::DeviceOk, u"OK"},
    {TextId::DiagnosisDeactivated, u"Diagnosis deactivated"},
    {TextId::UnknownValidationError, u"Unknown validation error"},
    {TextId::NumberOutOfRange, u"Numeric value must be within {min} and {max}"},
    {TextId::LengthOutOfRange, u"String length must be within {min} and {max}"},
    {TextId::NotAWholeNumber, u"Input is not a valid whole number"},
    {TextId::NotAFloatingNumber, u"Input is not a valid floating number"},
    {TextId::NotAMultipleOfStep, u"Input value must be divisible by {step}"},
    {TextId::ModifiedInDevice, u"Data modified in device"},
    {TextId::DirectMode, u"Direct mode"},
    {TextId::ButtonDisabled, u"This button is currently disabled!"},
    {TextId::ValueNotAvailable, u"Value is not available!"},
    {TextId::ValueRefreshing, u"This value is read from device periodically!"},
    {TextId::ValueModified, u"This value is modified!"},
};

std::u16string MarkAsMissing(std::u16string_view key) { return std::u16string(MISSING).append(key); }

template <class Services>
std::u16string AskForText(const ComPtr<Services>& services, std::u16string_view key) {
    Bstr text;
    return SUCCEEDED(services->GetText(Bstr(key).Get(), text.Out())) ? text.Text() : MarkAsMissing(key);
}
} // namespace

std::u16string CTextProvider::GetText(std::u16string_view key) const {
    if (m_altServices)
        return AskForText(m_altServices, key);
    return m_baseServices ? AskForText(m_baseServices, key) : MarkAsMissing(key);
}

bool CTextProvider::TryGetText(std::u16string_view key, std::u16string& text) const {
    text = GetText(key);
    return text != MarkAsMissing(key);
}

std::u16string CTextProvider::GetTextById(TextId id) const {
    std::u16string text;
    const bool known =
        TryGetText(u"UI_TEXT_" + CConversions::uint_to_string(static_cast<uint32_t>(id)), text);
    return known ? text : GetDefaultText(id);
}

std::u16string CTextProvider::Translate(std::u16string_view key) const {
    const auto text = GetText(key);
    return text.starts_with(MISSING) ? std::u16string(key) : text;
}

std::u16string CTextProvider::GetDefaultText(TextId id) {
    const auto* row = std::ranges::find(DEFAULT_TEXTS, id, &DefaultText::id);
    if (row != std::end(DEFAULT_TEXTS))
        return std::u16string(row->text);
    return MarkAsMissing(u"UI_TEXT_" + CConversions::int_to_string(static_cast<int32_t>(id)));
}
