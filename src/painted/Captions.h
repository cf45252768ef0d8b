#pragma once

#include <string>
#include <string_view>

class PainterRecord;
struct PaintedKind;

std::string GetKindName(PainterRecord const&); // "Window"
std::string GetObjectName(PainterRecord const&); // empty while the object is untitled
std::string DescribeIsOpen(PaintedKind const&, std::string_view name); // in another painter
std::string GetTitle(PainterRecord const&); // "(Untitled)" then
