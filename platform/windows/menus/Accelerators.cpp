#include <algorithm>

#include "platform/Log.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "platform/windows/menus/MenuEntries.h"

namespace {

unsigned PressedModifiers()
{
    auto const modifier = [](int key, unsigned flag) { return IsDown(key) ? flag : 0; };
    return modifier(VK_SHIFT, FSHIFT) | modifier(VK_CONTROL, FCONTROL) | modifier(VK_MENU, FALT);
}

// Greys what cannot be used at the moment, as it would when the menu opens.
void RefreshMenu(Window window, Menu bar, int command)
{
    SendMessage(window, WM_INITMENU, bar);
    int const position = PositionTowards(bar, command);
    if (Menu const popup = GetSubMenu(bar, position))
        SendMessage(window, WM_INITMENUPOPUP, popup, position);
}

bool IsGrey(Menu menu, int command)
{
    int const position = PositionTowards(menu, command);
    if (position < 0)
        return false;
    MenuEntry const& item = ItemsOf(menu)[static_cast<std::size_t>(position)];
    return !item.IsEnabled() || (item.popup && IsGrey(item.popup, command));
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
    auto const pressed = std::ranges::find_if(
        keys->keys, [&, modifiers = PressedModifiers()](AcceleratorResource const& key) {
            return key.key == static_cast<int>(message.wParam) && key.modifiers == modifiers;
        });
    return pressed == keys->keys.end() ? 0 : pressed->command;
}

bool TranslateAccelerator(Window window, AcceleratorTable table, Message const& message)
{
    int const command = CommandOfKey(table, message);
    if (!command || !IsWindowEnabled(window) || GetCapture())
        return false;
    Menu const bar = GetMenu(window);
    if (PositionTowards(bar, command) >= 0)
        RefreshMenu(window, bar, command);
    if (IsGrey(bar, command))
        return false;
    SendMessage(window, WM_COMMAND, command);
    return true;
}
