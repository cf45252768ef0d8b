#pragma once

#include "platform/drawing/Handles.h"

// One page of a property sheet. The procedure gets the page itself in lParam of WM_INITDIALOG.
struct PropertyPage {
    int templateId = 0;
    DLGPROC procedure = nullptr;
    void* value = nullptr; // for the procedure
};
