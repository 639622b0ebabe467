// The id and the parameter document of a channel object.
#pragma once

#include "dtm/base/XMLLoader.h"

#include <optional>
#include <string>
#include <string_view>

class IRepository;

/// What a frame may change (the tag, the protection and the frame's own tag) is not kept here but in the
/// DTM's repository, so that it is saved with the DTM. These properties are written into the document
/// whenever it is handed out.
class CChannelParameters {
public:
    /// The capabilities decide whether the channel has the protection and the frame's own tag.
    explicit CChannelParameters(uint32_t capabilities);

    /// Throws InvalidXml, also for a document without a tag, and InvalidTagCharacter for a tag with a "/".
    static IXMLDOMDocument2 ValidateChannelParameters(std::u16string_view text, Validation validation);
    static std::u16string ReadDocumentId(const IXMLDOMNode& document);

    const std::u16string& GetId() const { return m_id; }
    /// Also stores the template's tag under the new id.
    void SetId(IRepository& repository, std::u16string_view id);

    /// Throws when no tag is stored.
    std::u16string GetTag(const IRepository& repository) const;
    void SetTag(IRepository& repository, std::u16string_view tag) const;
    bool IsProtected(const IRepository& repository) const;

    /// Makes it the channel's document and stores its properties.
    void SetDocument(IRepository& repository, const IXMLDOMDocument2& document);
    /// A protection or frame's tag that the document lacks stays as stored. A document that is refused stores
    /// nothing.
    void StorePropertiesFromDocument(IRepository& repository, const IXMLDOMNode& document) const;

    /// The channel's document with the id and the stored properties.
    std::u16string GetXML(const IRepository& repository) const;
    /// The same for the basic document, which fits every protocol.
    std::u16string GetTemplateXML(const IRepository& repository) const;

private:
    std::u16string WithProperties(const IRepository& repository, const IXMLDOMNode& document) const;
    std::u16string MakePropertyKey(std::u16string_view property) const;
    std::optional<std::u16string> FindProperty(const IRepository& repository,
                                               std::u16string_view property) const;

    bool m_isProcessValue;
    std::u16string m_id;
    IXMLDOMDocument2 m_document;
};
