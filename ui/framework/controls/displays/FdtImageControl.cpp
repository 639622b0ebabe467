/*
 * Loads a picture, shows it in a static and turns a click on it into an action event. The setters
 * only store values that CreateControl reads, so they have to be called before it.
 */
#include "ui/framework/controls/displays/FdtImageControl.h"

#include "platform/windows/controls/Static.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/events/ActionEvent.h"

void CFdtImageControl::CreateControl() {
    const HBITMAP bitmap = m_path.empty()
                               ? LoadImage(GetResourceInstance(), IMAGE_BITMAP, m_resourceId, m_size)
                               : LoadImageFile(m_path, m_size);
    if (!bitmap)
        return;
    m_bitmap = bitmap;
    // Without SS_NOTIFY a static lets mouse messages through to its parent, and WM_LBUTTONUP would
    // not arrive here. SS_BITMAP makes the window take the size of the bitmap.
    CreateInView(WindowClass::Static, SS_BITMAP | SS_NOTIFY);
    CStatic(Handle()).SetBitmap(m_bitmap);
}

bool CFdtImageControl::ProcessWindowMessage(UINT message, WPARAM /*wParam*/, LPARAM /*lParam*/,
                                            LRESULT& /*result*/) {
    if (message != WM_LBUTTONUP || !GetController() || m_actionId == NO_ACTION)
        return false;
    // The event is a local, so it outlives a control that is deleted while the event is handled.
    CActionEvent event(m_actionId);
    // The action may delete this control.
    GetController()->FireEvent(event);
    return true;
}
