#include "platform/runtime/controls/RunningMenu.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlWindows.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/windows/Windows.h"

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

static Menu MakeMenu(std::vector<AttributeBlock> const& items, int& command)
{
    Menu const menu = CreatePopupMenu();
    for (auto const& item : items) {
        if (!(item.style & WS_VISIBLE))
            continue;
        bool const hasItems = std::ranges::any_of(
            item.children, [](AttributeBlock const& child) { return (child.style & WS_VISIBLE) != 0; });
        auto const entry = vmMenuEntry(item, hasItems);
        if (hasItems)
            AppendMenu(menu, entry.flags, MakeMenu(item.children, command), entry.text);
        else
            AppendMenu(menu, entry.flags, command++, entry.text);
    }
    return menu;
}

Menu vmCreateMenu(Runtime& runtime, std::string_view name, int firstCommand)
{
    auto const instance
        = vmCreateDefaultInstance(runtime, vmLoadEntryClass(runtime, {}, name, SystemType::Menu));
    return instance ? MakeMenu(vmFillAttributes(runtime, instance).children, firstCommand) : Menu();
}
