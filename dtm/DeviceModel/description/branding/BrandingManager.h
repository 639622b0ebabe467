// Name, version, device types and pictures of the DTM, as its branding file gives them.
#pragma once

#include "dtm/base/Paths.h"
#include "platform/threads/CriticalSection.h"
#include "platform/xml/Dom.h"

#include <optional>
#include <string>
#include <string_view>

/// No operation throws: a failure is logged, and the answer is then an empty node or text, as it is before a
/// file was loaded. Any thread may ask. Nodes are copies in documents of their own and belong to the caller.
class CBrandingManager {
public:
    /// Relative paths, the file's own included, start at the folder.
    explicit CBrandingManager(std::u16string folder = GetModuleDirectory());

    /// True when a branding document is held afterwards. A file that does not load, or whose root is not
    /// `DTMBrandingData`, leaves the earlier one in place.
    bool Initialize(std::u16string_view fileName);

    /// The `FDT` element of the DTM information, with the supported device types filled in.
    IXMLDOMNode GetDTMInformation() const;
    /// The `FDT` element that identifies the device type on that protocol. Empty, without a log entry, when
    /// the file has none.
    IXMLDOMNode GetDeviceIdentInformation(std::u16string_view deviceTypeName,
                                          std::u16string_view protocolId) const;

    std::u16string GetCompanyLogoPath() const;
    std::u16string GetAboutFilePath() const;
    std::u16string GetDevicePicturePath(std::u16string_view deviceTypeName) const;
    /// An empty name stands for the first device type that has such a picture.
    std::u16string GetLargeDevicePicturePath(std::u16string_view deviceTypeName) const;
    std::u16string GetDeviceIconPath(std::u16string_view deviceTypeName) const;

    /// An absolute path stays as it is; any other is joined to the folder.
    std::u16string ResolvePath(std::u16string_view path) const;

private:
    /// Empty when there is none of that name.
    IXMLDOMNode FindDeviceType(std::u16string_view name) const;
    /// The `path` of the element that the pattern selects, below the named device type if there is a name.
    std::u16string ReadPath(std::u16string_view pattern,
                            std::optional<std::u16string_view> deviceTypeName = {}) const;

    const std::u16string m_folder;
    mutable CriticalSection m_section;
    IXMLDOMDocument2 m_document; // guarded by m_section
};
