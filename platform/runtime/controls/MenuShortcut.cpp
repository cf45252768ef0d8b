/*
 * Puts a shortcut's number into words and sets them behind the label of a menu item, in place of
 * any keys its text told before.
 */
#include "platform/runtime/controls/MenuShortcut.h"

#include "platform/windows/Messages.h"

static std::string NameOfKey(int key)
{
    if (key >= VK_F1 && key <= VK_F1 + 11)
        return "F" + std::to_string(key - VK_F1 + 1);
    if (key == VK_DELETE)
        return "Del";
    if (key == VK_INSERT)
        return "Ins";
    bool const isItsCharacter = (key >= 'A' && key <= 'Z') || (key >= '0' && key <= '9');
    return isItsCharacter ? std::string(1, static_cast<char>(key)) : std::string();
}

std::string MenuShortcut::Describe(int keys)
{
    if (!(keys & keyMask))
        return {};
    std::string text;
    text.append(keys & ctrl ? "Ctrl+" : "")
        .append(keys & alt ? "Alt+" : "")
        .append(keys & shift ? "Shift+" : "");
    return text + NameOfKey(keys & keyMask);
}

std::string_view MenuShortcut::LabelOf(std::string_view text) { return text.substr(0, text.rfind('\t')); }

std::string MenuShortcut::ShownText(std::string_view text, int keys)
{
    // Without a key the text stays whole, along with a tab part it may have; with ctrl | 'O',
    // "Open\tCtrl+P" becomes "Open\tCtrl+O".
    return keys & keyMask ? std::string(LabelOf(text)) + '\t' + Describe(keys) : std::string(text);
}
