#pragma once

#include "platform/drawing/Fonts.h"

#include <vector>

struct AttributeBlock;
struct DrawItemStruct;

Font ControlFont(LogFont const&); // of a block; equal ones are one font, which stays for ever
Brush SolidBrush(Colour); // the same holds for it; the transparent colour has an empty brush
Brush PatternBrush(int pattern, Colour); // pattern 0 and one without a number are solid; they stay, too
bool DropsDown(AttributeBlock const&); // it has a list that is closed
bool ShowsGround(AttributeBlock const&); // what lies below it is seen through its face
bool IsGroupBox(AttributeBlock const&);

// Answers WM_CTLCOLOR…: sets the colours of the context and gives the brush of the background.
Brush vmControlColorBrush(AttributeBlock const&, DeviceContext&);

// Answers WM_DRAWITEM: static texts and hyperlinks, and a box with its name for a control without a face.
void vmDrawControlItem(AttributeBlock const&, DrawItemStruct const&);

void DrawNamedBox(AttributeBlock const&, DrawItemStruct const&);

// Line, oval, rectangle, round rectangle. The context begins at the corner of the surface, as the places in
// the blocks do.
void vmDrawShape(AttributeBlock const&, DeviceContext&);

// What a container paints under the windows of its controls: the colours of group boxes, so that a smaller
// box is seen in a larger one, and the shapes on them. Of whole blocks only those that are visible.
void vmDrawBelowControls(std::vector<AttributeBlock const*> const& siblings, DeviceContext&);
void vmDrawBelowControls(std::vector<AttributeBlock> const& siblings, DeviceContext&);
