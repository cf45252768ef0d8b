#pragma once

#include "platform/runtime/AttributeBlock.h"

struct DrawItemStruct;

// Answers WM_CTLCOLOR…: sets the colours of the context and gives the brush of the background. None: the
// window shows what lies below it.
Brush vmControlColorBrush(AttributeBlock const&, DeviceContext&);
bool vmEraseControlBackground(AttributeBlock const&, DeviceContext&); // true: erased

// Answers WM_DRAWITEM: static texts and hyperlinks, and a box with its name for a control without a face.
void vmDrawControlItem(AttributeBlock const&, DrawItemStruct const&);

// The context begins at the corner of the surface, as the places in the blocks do.
void vmDrawLineShape(AttributeBlock const&, DeviceContext&);
void vmDrawShape(AttributeBlock const&, DeviceContext&); // oval, rectangle, round rectangle
