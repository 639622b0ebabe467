// A text that is saved with the DTM.
#pragma once

#include "dtm/base/storage/IPersistence.h"

/// Belongs to one thread at a time. A new one is empty and dirty.
class CStringObject final : public IPersistence {
public:
    void SetString(std::u16string_view text);
    const std::u16string& GetString() const { return m_text; }

    /// Takes the text as it is, or what the `StringObject` element in it holds: both forms are in use.
    void ReadFromXML(std::u16string_view text) override;
    std::u16string WriteToXML() override { return m_text; }
    bool IsDirty() const override { return m_dirty; }
    void ClearDirty() override { m_dirty = false; }

private:
    std::u16string m_text;
    bool m_dirty = true;
};
