#pragma once

// Everything that draws: objects to draw with, contexts to draw into, shapes and text.
#include "platform/windows/Areas.h"
#include "platform/windows/DeviceContext.h"
#include "platform/windows/DrawText.h"
#include "platform/windows/DrawingObjects.h"
#include "platform/windows/Shapes.h"
#include "platform/windows/TextLine.h"
