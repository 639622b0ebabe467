// The base of a device's rules that change its menus when a parameter changes.
#pragma once

#include "dtm/DeviceModel/datasets/UpdaterBase.h"

class IMenuBuilder;

/// Does nothing itself. A derived rule overrides AfterValueChanged, which also runs for received values.
class CMenuUpdater : public CUpdaterBase {
public:
    /// Owns neither.
    CMenuUpdater(IVirtualMemory& dataSet, IMenuBuilder& menuBuilder)
        : CUpdaterBase(dataSet, nullptr)
        , m_menuBuilder(menuBuilder) {}

    void AfterValueChanged() override {}
    void AfterRawValueStored() override { AfterValueChanged(); }

protected:
    IMenuBuilder& MenuBuilder() const { return m_menuBuilder; }

private:
    IMenuBuilder& m_menuBuilder;
};
