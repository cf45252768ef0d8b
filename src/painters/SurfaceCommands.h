#pragma once

#include "platform/development/Notifications.h"

class PainterRecord;

// In tab-order mode only the menu can be opened in which it ends, and only that command chosen.
void GreyMenus(PainterRecord const&);
void LimitToTabOrder(PainterRecord const&, CommandStateTable&);
