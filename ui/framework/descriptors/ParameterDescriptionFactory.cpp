/*
 * Creates a descriptor when a tag is first asked for and refreshes the kept one on later requests.
 * The kind reported by the DTM chooses the class once; a refresh reads new content into the same
 * object.
 */
#include "ui/framework/descriptors/ParameterDescriptionFactory.h"

#include "ui/framework/descriptors/BitEnumParameterDescriptor.h"
#include "ui/framework/descriptors/DateOrTimeParameterDescriptor.h"
#include "ui/framework/descriptors/EnumParameterDescriptor.h"
#include "ui/framework/descriptors/FFValueArrayParameterDescriptor.h"
#include "ui/framework/descriptors/NumericParameterDescriptor.h"
#include "ui/framework/descriptors/StringParameterDescriptor.h"

namespace {
/// What IParameterAccess::GetParameterDescription answers. The kinds in between have no descriptor.
enum class DescriptionKind : int32_t {
    Numeric = 0,
    String = 1,
    Enum = 2,
    BitEnum = 3,
    DateOrTime = 6,
    ValueArray = 7,
};
} // namespace

IParameterDescription* CParameterDescriptionFactory::GetDescriptor(ViewMode viewMode, int32_t tag) {
    const auto known = m_descriptors.find(tag);
    // The descriptor is created before the map is touched, so a throw leaves no entry and the next
    // request tries again. A null result is kept, and that tag is not asked about again.
    if (known == m_descriptors.end())
        return m_descriptors.try_emplace(tag, CreateDescriptor(viewMode, tag)).first->second.get();
    if (known->second)
        known->second->Refresh(viewMode);
    return known->second.get();
}

std::unique_ptr<IParameterDescription> CParameterDescriptionFactory::CreateDescriptor(ViewMode viewMode,
                                                                                      int32_t tag) const {
    // Matches no kind, so the result is null if the call leaves it unset.
    int32_t kind = -1;
    Bstr description;
    CheckError(m_parameterAccess->GetParameterDescription(viewMode, tag, &kind, description.Out()));

    // The description is only a view of the local string, which must outlive the constructors; a
    // descriptor that needs the text later keeps its own copy.
    const DescriptorSource source{viewMode, tag, m_parameterAccess, description.View()};
    switch (static_cast<DescriptionKind>(kind)) {
    case DescriptionKind::Numeric:
        return std::make_unique<CNumericParameterDescriptor>(source);
    case DescriptionKind::String:
        return std::make_unique<CStringParameterDescriptor>(source);
    case DescriptionKind::Enum:
        return std::make_unique<CEnumParameterDescriptor>(source);
    case DescriptionKind::BitEnum:
        return std::make_unique<CBitEnumParameterDescriptor>(source);
    case DescriptionKind::DateOrTime:
        return CDateOrTimeParameterDescriptor::Create(source);
    case DescriptionKind::ValueArray:
        return std::make_unique<CFFValueArrayParameterDescriptor>(source);
    }
    // Kinds 4 and 5, like other unlisted numbers, end here.
    return nullptr;
}
