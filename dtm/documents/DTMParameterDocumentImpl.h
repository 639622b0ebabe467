// What a DTM instance says about its device: the document of the DTMParameterSchema.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "platform/xml/Dom.h"

#include <string>
#include <string_view>

class CBusInformation;
class IParameterDocumentOwner;

/// With an owner it is the DTM's own document, filled anew by every GetParameters. Without one it only holds
/// a text that came from the frame or from another DTM. It is not validated here. Belongs to one thread at a
/// time.
class CDTMParameterDocumentImpl {
public:
    /// The owner may be null; it outlives the document. Loads the text, or the built-in template when the
    /// text is empty.
    void Initialize(IParameterDocumentOwner* owner, std::u16string_view text = {});
    /// Both replace the document and, when it has an owner, translate its text keys. Error: InvalidXml, and
    /// there is no document.
    void LoadTemplate(std::u16string_view text);
    void LoadTemplateFromFile(std::u16string_view path);

    /// Fills in the owner's tag, states, device type and channels, lets the owner's callback add the rest,
    /// and gives the text. Failures pass to the caller as CBaseException.
    std::u16string GetParameters();
    /// The text as it stands. Both are empty without a document.
    std::u16string GetXML() const;
    IXMLDOMDocument2 GetDocument() const { return m_document; }

    /// A missing attribute reads as empty, Default or false. Only SetModifiedInDevice creates its attribute.
    std::u16string GetTag() const;
    bool HasTag() const;
    void SetTag(std::u16string_view tag);
    DataSetState GetDataSetState() const;
    void SetDataSetState(DataSetState state);
    bool GetModifiedInDevice() const;
    void SetModifiedInDevice(bool modified);

    /// Has the record parse this document.
    void GetBusInformation(CBusInformation& record) const;
    /// Replaces the `BusInformation` element.
    void SetBusInformation(const CBusInformation& record);
    bool HasExportedVariables() const;

private:
    void Translate();
    void FillTemplate();
    void FillStorageState();
    void FillDeviceType();
    void FillChannels();

    IXMLDOMDocument2 m_document;
    IParameterDocumentOwner* m_owner = nullptr;
};
