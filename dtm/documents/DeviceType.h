// A device type as FDT describes it: one `fdt:DtmDeviceType` element.
#pragma once

#include "dtm/base/storage/IPersistence.h"
#include "dtm/documents/FdtTexts.h"
#include "platform/xml/Dom.h"

#include <cstdint>
#include <optional>
#include <source_location>

/// Stored is the document's text, such as "2024-03-31"; Formatted is the user's short date.
enum class DateForm : bool { Stored, Formatted };

/// What a device type does on a bus.
enum class BusCommunication : int32_t { Supported, Required, Both };

/// A manual, a help file or the like that belongs to a device type.
struct DtmDocument {
    enum class Kind : int32_t { File, Url, Executable };

    Kind kind = Kind::File;
    std::u16string label;
    /// The path or the URL.
    std::u16string target;
    /// Of an executable only.
    std::u16string parameters;

    bool operator==(const DtmDocument&) const = default;
};

/// Reads and changes the element. Copies, and objects attached to the same element, share it: what one
/// writes the others see, and all of them belong to one thread at a time.
///
/// Without an element, whatever needs one fails with NotInitialized. A missing attribute reads as an empty
/// text; a missing number fails as its conversion does. Every change sets the modified flag.
class CDeviceType final : public IPersistence {
public:
    /// As a language id: no language in particular.
    static constexpr uint32_t AnyLanguage = 0;

    /// Without an element, and modified.
    CDeviceType() = default;
    /// Reads the text like ReadFromXML, but counts as modified. The status, which tells the frame's FDT
    /// version, may be null; it outlives the device type.
    CDeviceType(std::u16string_view text, const IDTMStatus* status);

    /// Takes the first `fdt:DtmDeviceType` of the text. Error: InvalidXml, and nothing has changed.
    void ReadFromXML(std::u16string_view text) override;
    std::u16string WriteToXML() override;
    bool IsDirty() const override { return m_dirty; }
    void ClearDirty() override { m_dirty = false; }

    bool IsLoaded() const { return static_cast<bool>(m_node); }
    /// Works on an element inside another's document from now on, and is not modified.
    void Attach(const IXMLDOMNode& element, const IDTMStatus* status);
    /// The target shares the element and takes over the status and the modified flag.
    void CopyTo(CDeviceType& target) const { target = *this; }
    /// A deep copy of the element, which stands nowhere yet.
    IXMLDOMNode GetNode() const;
    /// True when both elements say the same, or both are missing.
    bool IsEqual(const CDeviceType& other) const;

    /// Error: InvalidXPath when there is no name.
    std::u16string GetVerInfo_Name() const;
    std::u16string GetVerInfo_Vendor() const;
    std::u16string GetVerInfo_Version() const;
    /// A COM error when a text that is no date is to be formatted.
    std::u16string GetVerInfo_Date(DateForm form = DateForm::Stored) const;
    void SetVersionInfo(std::u16string_view name, std::u16string_view vendor, std::u16string_view version,
                        std::u16string_view date);

    uint32_t GetManufacturerId() const;
    uint32_t GetDeviceTypeId() const;
    void SetDeviceTypeId(uint32_t id);
    std::u16string GetSubDeviceType() const;
    void SetSubDeviceType(std::u16string_view subDeviceType);
    std::u16string GetDtmDevTypeID() const;
    void SetDtmDevTypeID(std::u16string_view id);
    uint32_t GetDtmDevTypeIDVersion() const;
    void SetDtmDevTypeIDVersion(int32_t version);

    std::u16string GetDeviceTypeInformation() const;
    std::u16string GetDeviceTypeInformationPath() const;
    void SetDeviceTypeInformationFromString(std::u16string_view information);
    /// Takes the file's content; a file that cannot be read is logged. Only for a frame of FDT 1.2.1 is the
    /// path written too and the modified flag set.
    void SetDeviceTypeInformationFromFile(std::u16string_view path);

    /// Whatever the id's case.
    bool HasProtocol(std::u16string_view protocolId) const;
    /// Both give a document of the DTMProtocolsSchema. Error: NoProtocols when it would be empty.
    std::u16string ExtractSupportedProtocols() const;
    /// A bus category that doesn't say counts as required, and says so in the element from then on.
    std::u16string ExtractRequiredProtocols() const;
    /// The newest comes first. The name may be empty.
    void AddBusCategory(std::u16string_view id, std::u16string_view name, BusCommunication communication);

    /// The path of the picture for the state, or an empty text. A lone icon without a state serves them all.
    std::u16string GetDeviceIcon(DeviceGraphicState state) const;
    std::u16string GetDeviceBitmap(DeviceGraphicState state) const;
    /// There is one icon without a state at most: adding another changes its path.
    void AddDeviceIcon(DeviceGraphicState state, std::u16string_view path);
    void AddDeviceBitmap(DeviceGraphicState state, std::u16string_view path);

    /// The first of the classification. The language counts only when some document names one.
    std::optional<DtmDocument> GetDtmDocument(DocumentClassification classification,
                                              uint32_t languageId) const;
    /// The newest comes first.
    void AddDtmDocument(DocumentClassification classification, uint32_t languageId,
                        const DtmDocument& document);

    /// The data set id of the current format.
    std::u16string GetCurrentDataSetFormat() const;
    /// Replaces the current format, if there is one.
    void AddCurrentDataSetFormat(std::u16string_view dataSetId, std::u16string_view description);
    /// Needs a current format first; without one it only logs an error.
    void AddSupportedDataSetFormat(std::u16string_view dataSetId, LevelOfSupport level,
                                   std::u16string_view description);

private:
    const IXMLDOMNode& Element(const std::source_location& place = std::source_location::current()) const;
    void SetAttribute(std::u16string_view name, std::u16string_view value,
                      const std::source_location& place = std::source_location::current());
    static void AddCommunicationType(const IXMLDOMNode& busCategory, CommunicationType type);

    IXMLDOMNode m_node;
    const IDTMStatus* m_status = nullptr;
    bool m_dirty = true;
};
