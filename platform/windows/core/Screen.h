#pragma once

#include "platform/windows/desktop/Front.h"

void ReportDrawing(Rect); // these pixels may have changed
void LiftTrackingFrames(); // before anybody draws on the screen
void LayTrackingFrames();
void ShowChanges(); // to the front: pixels, title and cursor
Front* TheFront(); // null when there is none
Window MainWindow(); // the one that fills the screen behind the others
