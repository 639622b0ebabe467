// Builds and keeps the descriptors of parameters.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IParameterAccess.h"
#include "ui/framework/descriptors/IDirectParameterAccess.h"

#include <map>
#include <memory>

/// The edit model owns one and lends it to its pages.
class CParameterDescriptionFactory final : public IDirectParameterAccess {
public:
    explicit CParameterDescriptionFactory(ComPtr<IParameterAccess> parameterAccess)
        : m_parameterAccess(std::move(parameterAccess)) {}

    IParameterDescription* GetDescriptor(ViewMode viewMode, int32_t tag) override;

private:
    std::unique_ptr<IParameterDescription> CreateDescriptor(ViewMode viewMode, int32_t tag) const;

    ComPtr<IParameterAccess> m_parameterAccess;
    /// By tag; null for a kind that has no descriptor.
    std::map<int32_t, std::unique_ptr<IParameterDescription>> m_descriptors;
};
