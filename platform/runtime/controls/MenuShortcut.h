#pragma once

#include <string>
#include <string_view>

// The keys that choose a menu item, as its property "Shortcut" holds them: a virtual key, and what is held
// down with it. 0: there are none.
namespace MenuShortcut {
constexpr int keyMask = 0xFF, ctrl = 0x100, alt = 0x200, shift = 0x400;

std::string Describe(int keys); // "Ctrl+Shift+F5"

// The property "Text" of an item also tells the keys, behind a tab. It may be older than they are: of an
// inherited item one can come from the ancestor and the other not.
std::string_view LabelOf(std::string_view text);
std::string ShownText(std::string_view text, int keys);
}
