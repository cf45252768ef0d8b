#pragma once

// Everything that draws: objects to draw with, contexts to draw into, shapes and text.
#include "platform/drawing/Areas.h"
#include "platform/drawing/DeviceContext.h"
#include "platform/drawing/DrawText.h"
#include "platform/drawing/DrawingObjects.h"
#include "platform/drawing/Shapes.h"
#include "platform/drawing/TextLine.h"
