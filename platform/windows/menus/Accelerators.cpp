/*
 * Finds the command that a pressed key stands for in an accelerator table. The table's handle
 * holds nothing but its number, so the resource is looked up again for each message.
 */
#include "platform/Log.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "platform/windows/menus/MenuEntries.h"

#include <algorithm>

namespace {

unsigned PressedModifiers()
{
    auto const modifier = [](int key, unsigned flag) { return IsDown(key) ? flag : 0; };
    return modifier(VK_SHIFT, FSHIFT) | modifier(VK_CONTROL, FCONTROL) | modifier(VK_MENU, FALT);
}

}

AcceleratorTable LoadAccelerators(int id)
{
    if (!FindAccelerators(id)) {
        LogLine("There is no accelerator table " + std::to_string(id) + ".");
        return {};
    }
    return AcceleratorTable(id);
}

int CommandOfKey(AcceleratorTable table, Message const& message)
{
    auto const* const keys = table ? FindAccelerators(static_cast<int>(table.value)) : nullptr;
    if (!keys || (message.message != WM_KEYDOWN && message.message != WM_SYSKEYDOWN))
        return 0;
    // The modifiers must match exactly: an entry for Ctrl+S does not answer to Ctrl+Shift+S. The
    // first entry that fits wins, and 0 means no command.
    auto const pressed = std::ranges::find_if(
        keys->keys, [&, modifiers = PressedModifiers()](AcceleratorResource const& key) {
            return key.key == static_cast<int>(message.wParam) && key.modifiers == modifiers;
        });
    return pressed == keys->keys.end() ? 0 : pressed->command;
}
