/*
 * Finds menu items that have the same shortcut and tells the developer, either in the status bar
 * for one item or as compiler warnings for the whole menu.
 */
#include "surface/menus/SharedShortcuts.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/system/UserMessages.h"

#include <map>

namespace {

int ShortcutOf(ControlObject const& item)
{
    int const keys = item.GetPropertyLong(Property::Shortcut);
    // A value without a key in it counts as no shortcut. Otherwise the whole value is returned, so
    // shortcuts are equal only if all their bits are.
    return keys & MenuShortcut::keyMask ? keys : 0;
}

std::string Describe(ControlObject const& item, ControlObject const& other)
{
    return FormatText(
        "%s is the shortcut of %s, too", MenuShortcut::Describe(ShortcutOf(item)), other.GetName());
}

}

void TellOfSharedShortcut(PainterRecord const& painter, ControlObject const& item)
{
    int const keys = ShortcutOf(item);
    // Without the test for 0, items that have no shortcut would match each other.
    auto const other = std::ranges::find_if(painter.controlList,
        [&](ControlObject const& each) { return &each != &item && keys != 0 && ShortcutOf(each) == keys; });
    if (other != painter.controlList.end())
        sysSetStatusText(painter.environment, {}, 0, Describe(item, *other) + '.');
}

void AddSharedShortcuts(PainterRecord const& painter, std::vector<CompilerMessage>& messages)
{
    if (painter.kind.type != SystemType::Menu)
        return;
    std::map<int, ControlObject const*> first;
    // Later items are compared with the first that has the keys: if A, B and C share them, B and C
    // each get a warning that names A.
    for (ControlObject const& item : painter.controlList)
        if (int const keys = ShortcutOf(item); keys != 0)
            if (auto const [other, isFirst] = first.emplace(keys, &item); !isFirst)
                messages.push_back({ .kind = MessageKind::warning,
                    .object = item.GetName(),
                    .text = Describe(item, *other->second) });
}
