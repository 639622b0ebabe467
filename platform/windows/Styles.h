// The kinds of window, and the style bits that say how one looks and behaves. The low 16 bits of a style mean
// something else for each kind.
#pragma once

#include "platform/com/Types.h"

enum class WindowClass {
    Window, ///< holds other windows or is painted by its handler; dialogs are of this kind
    Static,
    Edit,
    Button, ///< also check boxes, radio buttons and group boxes
    ComboBox,
    DateTimePicker,
    IPAddress,
    TreeView,
    ListView,
    TabControl,
    ToolBar,
    StatusBar,
    ProgressBar,
    Splitter,
};

constexpr DWORD WS_CHILD = 0x40000000;
constexpr DWORD WS_VISIBLE = 0x10000000;
constexpr DWORD WS_DISABLED = 0x08000000;
constexpr DWORD WS_CLIPSIBLINGS = 0x04000000; ///< without effect: windows always clip
constexpr DWORD WS_CLIPCHILDREN = 0x02000000; ///< without effect: windows always clip
constexpr DWORD WS_BORDER = 0x00800000;
constexpr DWORD WS_VSCROLL = 0x00200000;
constexpr DWORD WS_HSCROLL = 0x00100000;
constexpr DWORD WS_GROUP = 0x00020000; ///< starts a group of radio buttons
constexpr DWORD WS_TABSTOP = 0x00010000;

constexpr DWORD WS_EX_CLIENTEDGE = 0x00000200;
constexpr DWORD WS_EX_RIGHT = 0x00001000;
constexpr DWORD WS_EX_CONTROLPARENT = 0x00010000; ///< Tab goes into the window; it always goes into dialogs

constexpr DWORD SS_CENTER = 0x01;
constexpr DWORD SS_RIGHT = 0x02;
constexpr DWORD SS_ICON = 0x03; ///< 16 by 16 pixels at the top left of the rectangle given; shows no text
constexpr DWORD SS_BLACKFRAME = 0x07;
constexpr DWORD SS_BITMAP = 0x0E;
constexpr DWORD SS_ETCHEDVERT = 0x11;
constexpr DWORD SS_TYPEMASK = 0x1F;
constexpr DWORD SS_NOPREFIX = 0x0080; ///< without effect: a static always shows "&" as it is
constexpr DWORD SS_NOTIFY = 0x0100;   ///< takes the mouse, for clicks and tooltips; others let it through
constexpr DWORD SS_ENDELLIPSIS = 0x4000;

constexpr DWORD ES_CENTER = 0x0001;
constexpr DWORD ES_RIGHT = 0x0002;
constexpr DWORD ES_MULTILINE = 0x0004; ///< at creation only
constexpr DWORD ES_UPPERCASE = 0x0008;
constexpr DWORD ES_AUTOHSCROLL = 0x0080; ///< a single line always scrolls; several lines wrap without it
constexpr DWORD ES_READONLY = 0x0800;

// The type of a button is fixed at its creation.
constexpr DWORD BS_AUTOCHECKBOX = 0x03;
constexpr DWORD BS_GROUPBOX = 0x07;
constexpr DWORD BS_AUTORADIOBUTTON = 0x09;
constexpr DWORD BS_TYPEMASK = 0x0F;
constexpr DWORD BS_LEFTTEXT = 0x0020;
constexpr DWORD BS_BITMAP = 0x0080; ///< without effect: every button can show one

constexpr DWORD CBS_DROPDOWN = 0x02; ///< with an edit field
constexpr DWORD CBS_DROPDOWNLIST = 0x03;

constexpr DWORD TVS_HASBUTTONS = 0x01;
constexpr DWORD TVS_HASLINES = 0x02;
constexpr DWORD TVS_LINESATROOT = 0x04;
constexpr DWORD TVS_SHOWSELALWAYS = 0x20; ///< without effect: the selection is always shown

constexpr DWORD LVS_REPORT = 0x01;
constexpr DWORD LVS_LIST = 0x03;
constexpr DWORD LVS_TYPEMASK = 0x03;

constexpr DWORD TCS_BOTTOM = 0x02;
constexpr DWORD TCS_RIGHT = 0x02; ///< with TCS_VERTICAL
constexpr DWORD TCS_VERTICAL = 0x80;
