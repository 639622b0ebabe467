// The descriptor of an enumeration.
#pragma once

#include "ui/framework/descriptors/ParameterDescriptor.h"

struct ChoiceEntry {
    std::u16string caption;
    std::u16string tooltip;
    /// The parameter's value for this choice.
    int32_t tag = 0;
};

class CEnumParameterDescriptor final : public CParameterDescriptor {
public:
    explicit CEnumParameterDescriptor(const DescriptorSource& source)
        : CParameterDescriptor(source)
        , m_descriptionText(source.description) {
        LoadFirst(source);
    }

    /// Never throws: a malformed number is logged and ends the reading there.
    void Load(std::u16string_view description) override;

    const std::vector<ChoiceEntry>& GetChoices() const { return m_choices; }
    int32_t GetChoiceCount() const { return static_cast<int32_t>(m_choices.size()); }
    /// The position of the first choice with the present value; 0 when there is none. Throws when there are
    /// choices and the value is no number.
    int32_t GetSelectedIndex() const;

    // Of several choices with one tag the last counts; a tag without a choice has empty texts.
    std::u16string GetChoiceCaption(int32_t tag) const { return TextOrEmpty(m_captions, tag); }
    std::u16string GetChoiceTooltip(int32_t tag) const { return TextOrEmpty(m_tooltips, tag); }
    const std::map<int32_t, std::u16string>& GetCaptionsByTag() const { return m_captions; }
    const std::map<int32_t, std::u16string>& GetTooltipsByTag() const { return m_tooltips; }

    /// The one that the descriptor was made from.
    const std::u16string& GetDescriptionText() const { return m_descriptionText; }

private:
    void ReadOwnAttributes(const IXMLDOMNode& controlData) override;

    std::map<int32_t, std::u16string> m_captions;
    std::map<int32_t, std::u16string> m_tooltips;
    std::vector<ChoiceEntry> m_choices;
    std::u16string m_descriptionText;
};
