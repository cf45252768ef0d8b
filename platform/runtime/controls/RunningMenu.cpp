/*
 * Builds a popup menu from the attributes of a menu class, and finds the item that a command
 * number or a pressed key means. MakeMenu walks through the filled block and numbers the entries
 * that open no submenu, upwards from firstCommand. The list "items" holds them in the same order,
 * so a command less firstCommand is an index into it. Its pointers lead into "block", whose
 * children must therefore stay in place once the menu is made.
 */
#include "platform/runtime/controls/RunningMenu.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/runtime/controls/RunningAttributes.h"
#include "platform/windows/Input.h"

#include <algorithm>

MenuEntry vmMenuEntry(AttributeBlock const& item, bool hasItems)
{
    if (item.text == "-")
        return { .flags = MF_SEPARATOR };
    auto const& extension = item.As<MenuItemExtension>();
    unsigned flags = hasItems ? MF_POPUP : MF_STRING;
    flags |= item.style & WS_DISABLED ? MF_GRAYED : MF_ENABLED;
    if (extension.checked)
        flags |= MF_CHECKED;
    if (extension.isDefault)
        flags |= MF_DEFAULT;
    return { .flags = flags, .text = MenuShortcut::ShownText(item.text, extension.shortcut) };
}

RunningMenu::RunningMenu(AttributeBlock const& window, int first)
    : firstCommand(first)
{
    auto& runtime = *window.runtime;
    auto const instance = vmCreateDefaultInstance(runtime,
        vmLoadNamedClass(runtime, vmGetInstanceClass(*window.classInfo).entry,
            window.As<WindowExtension>().menuName, SystemType::Menu));
    // Without an instance "items" stays empty, so both searches give null.
    if (!instance)
        return;
    block = vmFillRunningAttributes(runtime, instance);
    menu = MakeMenu(block.children, true);
}

Menu RunningMenu::MakeMenu(std::vector<AttributeBlock> const& from, bool isEnabled)
{
    Menu const made = CreatePopupMenu();
    for (auto const& item : from) {
        if (!(item.style & WS_VISIBLE))
            continue;
        // An item whose children are all hidden opens no submenu and gets a command of its own.
        bool const hasItems = std::ranges::any_of(
            item.children, [](AttributeBlock const& child) { return (child.style & WS_VISIBLE) != 0; });
        // Handed down to the children, so a key cannot choose an item below a disabled one, though
        // only the upper one is grey.
        bool const canBeChosen = isEnabled && !(item.style & WS_DISABLED);
        auto const entry = vmMenuEntry(item, hasItems);
        if (hasItems) {
            AppendMenu(made, entry.flags, MakeMenu(item.children, canBeChosen), entry.text);
        } else {
            // Numbers go depth first: from 100, a submenu with two items takes 100 and 101, and
            // the item after it 102. Separators take a number as well.
            AppendMenu(made, entry.flags, firstCommand + static_cast<int>(items.size()), entry.text);
            items.push_back({ &item, canBeChosen });
        }
    }
    return made;
}

AttributeBlock const* RunningMenu::ItemOf(int command) const
{
    auto const place = static_cast<std::size_t>(command - firstCommand);
    return command >= firstCommand && place < items.size() ? items[place].block : nullptr;
}

std::vector<std::pair<int, AttributeBlock const*>> RunningMenu::Commands() const
{
    std::vector<std::pair<int, AttributeBlock const*>> commands;
    for (int command = firstCommand; auto const& item : items)
        commands.emplace_back(command++, item.block);
    return commands;
}

AttributeBlock const* RunningMenu::ItemOf(Message const& key) const
{
    auto const held = [](int modifier, int flag) { return IsDown(modifier) ? flag : 0; };
    // Built in the form of the property, so Ctrl+Shift+F5 is 0x100 + 0x400 + 0x74 = 0x574. The
    // comparison is exact: one more modifier held down and the shortcut does not match.
    int const keys = static_cast<int>(key.wParam) | held(VK_CONTROL, MenuShortcut::ctrl)
        | held(VK_MENU, MenuShortcut::alt) | held(VK_SHIFT, MenuShortcut::shift);
    auto const found = std::ranges::find_if(items, [&](Item const& item) {
        return item.isEnabled && item.block->As<MenuItemExtension>().shortcut == keys;
    });
    return found == items.end() ? nullptr : found->block;
}
