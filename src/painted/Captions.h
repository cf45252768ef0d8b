#pragma once

#include "platform/values/ClassIds.h"

#include <string>
#include <string_view>

class PainterRecord;
struct PaintedKind;

std::string GetKindName(PainterRecord const&); // "Window"
std::string GetObjectName(PainterRecord const&); // empty while the object is untitled
std::string GetObjectLibrary(PainterRecord const&); // so is this
std::string DescribeIsOpen(PaintedKind const&, std::string_view name); // in another painter
// To go on with: what is open there, when that is another object than the one that was wanted.
std::string DescribeRival(PainterRecord const&, std::string_view wanted, EntryId rival);
std::string GetTitle(PainterRecord const&); // "(Untitled)" then
