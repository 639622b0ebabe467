// The panel at the top that says which device the user interface is for.
#pragma once

#include "platform/windows/drawing/Image.h"
#include "ui/framework/IInternalUpdateUI.h"

/// Three lines of text between the picture of the device, on the left, and the maker's logo. A picture that
/// is too high is scaled down; one that cannot be loaded leaves its side empty.
class IIdentificationArea : public IInternalUpdateUI {
public:
    virtual void SetFirstLine(std::u16string_view text) = 0;
    virtual void SetSecondLine(std::u16string_view text) = 0;
    virtual void SetThirdLine(std::u16string_view text) = 0;

    /// An empty bitmap changes nothing.
    virtual void SetLeftPicture(const HBITMAP& bitmap) = 0;
    virtual void SetLeftPictureResource(int32_t bitmapId) = 0;
    virtual void SetLeftPictureFile(std::u16string_view path) = 0;

    virtual void SetRightPicture(const HBITMAP& bitmap) = 0;
    virtual void SetRightPictureResource(int32_t bitmapId) = 0;
    virtual void SetRightPictureFile(std::u16string_view path) = 0;
};
