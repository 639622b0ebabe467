// Whether an area gets room when the control is laid out.
#pragma once

class IWindowVisibility {
public:
    virtual ~IWindowVisibility() = default;

    /// Only keeps the flag, which is set at first: it neither shows nor hides a window.
    virtual void SetVisible(bool visible) = 0;
    virtual bool IsVisible() const = 0;
};
