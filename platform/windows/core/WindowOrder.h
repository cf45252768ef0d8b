#pragma once

#include "platform/windows/core/WindowTree.h"

void BringToFront(WindowRecord&); // with the windows that it owns
void ChangeOrder(WindowRecord&, Window insertAfter); // as SetWindowPos names it
