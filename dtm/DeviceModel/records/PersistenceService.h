// Turns the device model's data into one XML text and back.
#pragma once

#include "dtm/DeviceModel/records/IPersistenceService.h"
#include "dtm/base/storage/IPersistence.h"

#include <map>
#include <string>

class ICommonServices;
class IDTMNotification;
class IParameters;
class IXMLDOMDocument2;

/// The text is the stored form of a DTM instance; docs/stored-configuration.md describes it byte by byte. A
/// failed load changes no value. Failures are reported to the user and thrown, so that neither defaults nor
/// half a text can replace what is stored.
class CPersistenceService final : public IPersistenceService, public IPersistence {
public:
    CPersistenceService(ICommonServices& commonServices, IParameters& parameters,
                        IDTMNotification& notification)
        : m_commonServices(commonServices)
        , m_parameters(parameters)
        , m_notification(notification) {}

    IPersistence& GetPersistence() override { return *this; }
    void RegisterAdditionalData(IPersistence& data, std::u16string_view name) override;
    IPersistence* GetAdditionalData(std::u16string_view name) const override;

    void ReadFromXML(std::u16string_view text) override;
    std::u16string WriteToXML() override;
    /// Whether the offline data set was modified; the online one never makes the DTM dirty.
    bool IsDirty() const override;
    void ClearDirty() override;

private:
    std::u16string BuildDocument();
    void WriteAdditionalData(const IXMLDOMDocument2& document);
    void Load(std::u16string_view text);
    void ReadData(const IXMLDOMDocument2& document);
    void ReadAdditionalData(const IXMLDOMDocument2& document);
    void Report(std::u16string_view caption, std::u16string_view textKey);

    ICommonServices& m_commonServices;
    IParameters& m_parameters;
    IDTMNotification& m_notification;
    std::map<std::u16string, IPersistence*, std::less<>> m_additionalData;
};
