// The ids that the buttons of the action area, of the toolbar and of the pages raise.
#pragma once

#include <cstdint>

enum ActionId : int32_t {
    ID_ACTION_TOGGLE_NAVIGATION = 10,
    ID_ACTION_PRINT = 11,
    ID_ACTION_RESET_CHANGED_FLAG = 18,

    // The edit model handles these.
    ID_ACTION_OK = 50,
    ID_ACTION_APPLY = 100,
    ID_ACTION_CANCEL = 200,

    // The online edit model hands these to the active page.
    ID_ACTION_WIZARD_OK = 500,
    ID_ACTION_WIZARD_CANCEL = 501,
    ID_ACTION_WIZARD_NEXT = 502,
    ID_ACTION_OVERRIDE_OUTPUT = 2021,
};
