// The strip of small buttons above the views.
#pragma once

#include "platform/windows/drawing/Image.h"
#include "ui/framework/IInternalUpdateUI.h"
#include "ui/framework/areas/IWindowVisibility.h"

struct NMTTDISPINFO;

/// What a button is when it is added.
enum class ToolbarButtonKind : int32_t {
    Checked = 0,
    Unchecked = 1,
    Plain = 2,
    DisabledPlain = 3,
};

/// A click raises a CActionEvent with the button's command id and its check state.
class IToolbarArea : public IInternalUpdateUI, public IWindowVisibility {
public:
    // Without an image no button is added.
    virtual void AddIconButton(int32_t commandId, const HICON& icon, ToolbarButtonKind kind,
                               std::u16string_view tooltip) = 0;
    virtual void AddResourceButton(int32_t commandId, int32_t bitmapId, ToolbarButtonKind kind,
                                   std::u16string_view tooltip) = 0;
    virtual void AddFileButton(int32_t commandId, std::u16string_view bitmapPath, ToolbarButtonKind kind,
                               std::u16string_view tooltip) = 0;
    virtual void AddSeparator() = 0;
    /// Allowed inside the button's own click.
    virtual void RemoveButton(int32_t commandId) = 0;
    virtual void EnableButton(int32_t commandId, bool enable) = 0;

    /// Fills in the text of the request; false when there is no such button.
    virtual bool GetToolTipText(int32_t commandId, NMTTDISPINFO& request) = 0;
};
