#pragma once

#include "platform/drawing/Handles.h"

#include <any>

extern unsigned const controlsClip, menuClip, eventClip, functionClip, structureClip; // clipboard formats

// What was copied last. It stays in this process: the clipboard only says whose it is, so that nobody takes
// another program's copy, or an earlier one, for it.
namespace ClipStore {
[[nodiscard]] bool Put(Window owner, unsigned format, std::any clip); // false: the clipboard is in use
void Release(); // the clipboard offers it no longer

std::any const& Stored();
bool IsOffered(unsigned format); // the clipboard says that what is stored is its own

// Null: nothing was copied in that format, or not here.
template<class Clip>
Clip const* Get(unsigned format)
{
    return IsOffered(format) ? std::any_cast<Clip>(&Stored()) : nullptr;
}
}
