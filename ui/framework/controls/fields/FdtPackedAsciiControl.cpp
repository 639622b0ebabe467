/*
 * Narrows the text field to the characters from blank to underscore, for created and attached
 * edits alike.
 */
#include "ui/framework/controls/fields/FdtPackedAsciiControl.h"

void CFdtPackedAsciiControl::CreateControl() {
    CFdtTextControl::CreateControl();
    ModifyStyle(Handle(), 0, ES_UPPERCASE);
}

void CFdtPackedAsciiControl::AttachToDialogItems(HWND label, HWND icon, HWND edit, HWND unit) {
    CFdtTextControl::AttachToDialogItems(label, icon, edit, unit);
    ModifyStyle(Handle(), 0, ES_UPPERCASE);
}

bool CFdtPackedAsciiControl::AcceptsCharacter(char16_t character) const {
    // Backspace arrives as a character too. Small letters may pass because ES_UPPERCASE makes them
    // capitals.
    return character == u'\b' || (character >= u' ' && character <= u'_') ||
           (character >= u'a' && character <= u'z');
}
