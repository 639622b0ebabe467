// What the descriptors of all kinds of parameter have in common.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/xml/Dom.h"
#include "ui/framework/descriptors/IParameterDescription.h"

#include <map>

/// What a descriptor is made from.
struct DescriptorSource {
    ViewMode viewMode;
    int32_t tag;
    ComPtr<IParameterAccess> parameterAccess;
    /// A document with a `ControlData` element. When it is empty, the descriptor asks the DTM itself.
    std::u16string_view description;
};

class CParameterDescriptor : public IParameterDescription {
public:
    const std::u16string& GetLabel() const final { return m_label; }
    const std::u16string& GetTooltip() const final { return m_tooltip; }
    const std::u16string& GetValue() const final { return m_value; }
    bool IsAvailable() const override { return m_available; }
    const std::u16string& GetUnit() const final { return m_unit; }
    const std::u16string& GetName() const final { return m_name; }
    EValueType GetValueType() const final { return m_valueType; }
    eParameterType GetParameterType() const final { return m_parameterType; }
    const ParameterTimestamp& GetTimestamp() const final { return m_timestamp; }

    void Refresh(ViewMode viewMode) final;
    /// A text without a `ControlData` element changes nothing. A malformed number throws, and leaves what was
    /// read before it.
    virtual void Load(std::u16string_view description);

protected:
    explicit CParameterDescriptor(const DescriptorSource& source)
        : m_parameterAccess(source.parameterAccess)
        , m_tag(source.tag) {}

    /// The last step of each kind's constructor, when its members exist.
    void LoadFirst(const DescriptorSource& source);
    /// Reads what only this kind has, after the common attributes and the types.
    virtual void ReadOwnAttributes(const IXMLDOMNode& controlData) = 0;

    const ComPtr<IParameterAccess>& ParameterAccess() const { return m_parameterAccess; }
    int32_t Tag() const { return m_tag; }

    /// Empty when the description has none.
    static IXMLDOMNode FindControlData(std::u16string_view description);
    static EValueType ReadValueType(const IXMLDOMNode& controlData);
    /// The children of that name of the first list in the document.
    static IXMLDOMNodeList ListEntries(const IXMLDOMNode& controlData, std::u16string_view listPath,
                                       std::u16string_view entryPath);
    template <class Key>
    static std::u16string TextOrEmpty(const std::map<Key, std::u16string>& texts, Key key) {
        const auto found = texts.find(key);
        return found == texts.end() ? std::u16string() : found->second;
    }

private:
    void ReadCommonAttributes(const IXMLDOMNode& controlData);
    void ReadTypes(const IXMLDOMNode& controlData);

    ComPtr<IParameterAccess> m_parameterAccess;
    int32_t m_tag;
    std::u16string m_label;
    std::u16string m_tooltip;
    std::u16string m_value;
    bool m_available = true;
    std::u16string m_unit;
    std::u16string m_name;
    EValueType m_valueType = EValueType::Unknown;
    eParameterType m_parameterType = eParameterType::Unspecified;
    ParameterTimestamp m_timestamp;
};
