// A device's address on its fieldbus, as the `BusInformation` element of a parameter document carries it.
#pragma once

#include "dtm/base/storage/IPersistence.h"
#include "platform/xml/Dom.h"

#include <memory>

/// A record of attribute texts; each kind of bus has its own. A new record is empty and modified. Reading is
/// all or nothing: a failure, always a CBaseException, leaves the record as it was. Belongs to one thread at
/// a time.
class CBusInformation : public IPersistence {
public:
    /// Reads what WriteToXML wrote, also of an empty record, and is not modified afterwards.
    void ReadFromXML(std::u16string_view text) final;
    std::u16string WriteToXML() final { return GetXML(); }
    bool IsDirty() const final { return m_modified; }
    void ClearDirty() final { m_modified = false; }

    /// Reads any document, a whole parameter document for one, and is modified afterwards. A document without
    /// bus information makes the record empty. Errors: InvalidXml, InvalidXPath for a missing attribute,
    /// StandardException for an address that is no unsigned number.
    void Parse(std::u16string_view text);
    /// The `BusInformation` element, as a text and as a node to be put into another document.
    std::u16string GetXML() const;
    IXMLDOMNode GetClonedNode() const;

    /// True for a record of the same kind with the same address texts; the access rights don't count.
    virtual bool IsEqual(const CBusInformation& other) const = 0;
    /// The copy is modified, like every new record.
    std::unique_ptr<CBusInformation> Clone() const;

protected:
    /// An empty record is stored with an empty address, which no other document may have.
    enum class EmptyAddress : bool { Refused, Allowed };

    /// The optional attributes that every kind of record has.
    struct Access {
        std::u16string read;
        std::u16string write;

        static Access Of(const IXMLDOMNode& element);
        void WriteTo(IXMLDOMNode& element) const;
    };

    CBusInformation() = default;
    CBusInformation(const CBusInformation&) = default;
    CBusInformation& operator=(const CBusInformation&) = default;

    /// The value of a mandatory attribute that holds an unsigned number.
    static std::u16string ReadAddress(const IXMLDOMNode& document, std::u16string_view pattern,
                                      EmptyAddress empty);
    void SetModified() { m_modified = true; }

private:
    /// Replaces all fields, or none when it throws.
    virtual void Read(const IXMLDOMNode& document, EmptyAddress empty) = 0;
    /// The name and the attributes of the one child of `BusInformation`.
    virtual std::u16string_view ElementName() const = 0;
    virtual void WriteAttributes(IXMLDOMNode& element) const = 0;
    virtual std::unique_ptr<CBusInformation> Copy() const = 0;

    bool m_modified = true;
};

/// An empty record for HART or PROFIBUS, whatever the id's case; null for any other protocol.
std::unique_ptr<CBusInformation> CreateBusInformation(std::u16string_view protocolId);
