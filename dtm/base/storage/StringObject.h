// A text that is saved with the DTM.
#pragma once

#include "dtm/base/storage/IPersistence.h"

/// Not thread-safe. A new object is empty and dirty.
class CStringObject final : public IPersistence {
public:
    void SetString(std::u16string_view text);
    const std::u16string& GetString() const { return m_text; }

    /// Accepts both stored forms: the plain text, and the text inside a `StringObject` element.
    void ReadFromXML(std::u16string_view text) override;
    std::u16string WriteToXML() override { return m_text; }
    bool IsDirty() const override { return m_dirty; }
    void ClearDirty() override { m_dirty = false; }

private:
    std::u16string m_text;
    bool m_dirty = true;
};
