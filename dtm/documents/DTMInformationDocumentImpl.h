// What a DTM says about itself and its device types: the document of the DTMInformationSchema.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>
#include <string>
#include <string_view>

class CDeviceType;
class IDTMStatus;

struct FdtVersionNumber {
    uint32_t major = 0;
    uint32_t minor = 0;
    uint32_t release = 0;
    uint32_t build = 0;

    bool operator==(const FdtVersionNumber&) const = default;
};

/// Load a template first: it gives the document all its content. Nothing is validated here, and failures pass
/// to the caller as CBaseException. Belongs to one thread at a time.
class CDTMInformationDocumentImpl {
public:
    /// The status tells the frame's FDT version, which is 1.2 without one. It outlives the document and the
    /// device types attached to it.
    explicit CDTMInformationDocumentImpl(const IDTMStatus* status = nullptr)
        : m_status(status) {}

    /// Both replace the document and translate its text keys. Error: InvalidXml, and there is no document.
    void LoadTemplate(std::u16string_view text);
    void LoadTemplateFromFile(std::u16string_view path);
    /// Error: NotInitialized without a document.
    std::u16string GetXML() const;
    /// Empty without a document.
    IXMLDOMDocument2 GetDocument() const { return m_document; }

    /// Release and build exist only for a frame of FDT 1.2.1; else they are not written and read as 0.
    void SetFdtVersion(const FdtVersionNumber& version);
    FdtVersionNumber GetFdtVersion() const;
    /// Of the DTM itself.
    void SetVersionInformation(std::u16string_view name, std::u16string_view vendor,
                               std::u16string_view version, std::u16string_view date);
    /// The newest comes first.
    void AddSchemaPath(std::u16string_view busCategory, std::u16string_view path);

    /// Appends a copy; null is ignored.
    void AddDeviceType(const CDeviceType* deviceType);
    int32_t GetDeviceTypeCount() const;
    /// Attaches the device type to the element at the index, counted from 0, so that its setters change this
    /// document. False, and without effect, when there is none.
    bool GetDeviceType(int32_t index, CDeviceType& deviceType) const;
    /// True when a listed device type has the same `dtmDevTypeID` and the same name.
    bool ContainsDeviceType(const CDeviceType& deviceType) const;

private:
    bool IsFdt121() const;

    IXMLDOMDocument2 m_document;
    const IDTMStatus* m_status;
};
