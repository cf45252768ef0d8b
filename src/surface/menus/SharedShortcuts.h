#pragma once

#include "platform/compiler/CompilerMessage.h"

#include <vector>

class ControlObject;
class PainterRecord;

// When items of a menu have one shortcut, it chooses only the first of them that is not disabled. Two that
// are never enabled together may share it, so the developer is told, and does as he likes.
void TellOfSharedShortcut(PainterRecord const&, ControlObject const& item);
void AddSharedShortcuts(PainterRecord const&, std::vector<CompilerMessage>&);
