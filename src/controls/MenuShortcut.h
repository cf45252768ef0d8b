#pragma once

#include <string>

// The keys that choose a menu item, as its property "Shortcut" holds them: a virtual key, and what is held
// down with it. 0: there are none.
namespace MenuShortcut {
constexpr int keyMask = 0xFF, ctrl = 0x100, alt = 0x200, shift = 0x400;

std::string Describe(int keys); // "Ctrl+Shift+F5"
}
