/*
 * Runs the commands by which assistants are attached to a painter, detached from it and called.
 * Two assistants have toggle commands of their own; the attached ones are also appended to the
 * menu under a range of consecutive numbers. That range ties the parts together: the menu is
 * filled in the order of the attached list, and a command from it is turned back into a position
 * in that list. The menu is rebuilt whenever the states are asked for.
 */
#include "painted/PainterRecord.h"
#include "painters/AssistantChooser.h"
#include "painters/CommandGroups.h"
#include "platform/CodePage.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/menus/Menus.h"
#include "surface/SurfaceAssistants.h"

#include <algorithm>

namespace {

// Sets both the length of the number range and the most entries the menu gets, so the handler's
// last command and the menu cannot drift apart.
constexpr int mostInMenu = 32;

struct NamedAssistant {
    int command;
    std::string_view name;
};
constexpr NamedAssistant namedAssistants[] = {
    // they have commands of their own
    { CommandId::AssistantMarlock, "Marlock" },
    { CommandId::AssistantComMts, "COM/MTS" },
};

AssistantEntry const* FindOffered(PainterRecord const& painter, std::string_view name)
{
    auto const& offered = OfferedAssistants(painter);
    auto const found
        = std::ranges::find_if(offered, [&](auto const& entry) { return SameName(entry.name, name); });
    return found == offered.end() ? nullptr : &*found;
}

AssistantEntry const* FindAttached(PainterRecord const& painter, std::string_view name)
{
    for (auto const* const entry : AttachedAssistants(painter))
        if (SameName(entry->name, name))
            return entry;
    return nullptr;
}

// Serves two commands and tells them apart by the number. An assistant that is added is also
// invoked at once, after it has been attached.
void Choose(PainterRecord& painter, int command)
{
    bool const isAdded = command == CommandId::AssistantAdd;
    auto const* const chosen = ChooseAssistant(painter.frameWindow,
        isAdded ? AssistantDialog::add : AssistantDialog::remove, OfferedAssistants(painter));
    if (!chosen)
        return;
    if (!isAdded)
        return DetachAssistant(painter, *chosen);
    AttachAssistant(painter, *chosen);
    InvokeAssistant(painter, *chosen);
}

void Toggle(PainterRecord& painter, int command)
{
    // The result of find is used without a check, so a command handled here must have a row in
    // namedAssistants.
    auto const name = std::ranges::find(namedAssistants, command, &NamedAssistant::command)->name;
    // Attached ones are looked up first, so a second use of the command detaches. A name that is
    // neither attached nor offered does nothing. Unlike Choose, this does not invoke what it
    // attaches.
    if (auto const* const attached = FindAttached(painter, name))
        DetachAssistant(painter, *attached);
    else if (auto const* const offered = FindOffered(painter, name))
        AttachAssistant(painter, *offered);
}

void Invoke(PainterRecord& painter, int command)
{
    auto const attached = AttachedAssistants(painter);
    // FirstAssistant + 2 is the third attached one, as ListInMenu numbers them. A number beyond
    // the list, for example from a menu shown before a detachment, is ignored.
    auto const index = static_cast<std::size_t>(command - CommandId::FirstAssistant);
    if (index < attached.size())
        InvokeAssistant(painter, *attached[index]);
}

// Searches depth first and returns the menu that holds the command directly, not the one it was
// called with. The result is null if no level has it.
Menu FindPopupWith(Menu menu, int command)
{
    for (int i = 0; i < GetMenuItemCount(menu); ++i) {
        if (GetMenuItemID(menu, i) == command)
            return menu;
        if (Menu const popup = GetSubMenu(menu, i))
            if (Menu const found = FindPopupWith(popup, command))
                return found;
    }
    return {};
}

// The attached ones stand below the commands, each to be called.
void ListInMenu(PainterRecord const& painter, std::vector<AssistantEntry const*> const& attached)
{
    Menu const frameMenu = sysGetFrameMenu(painter.environment, painter.painterWindow);
    Menu const menu = FindPopupWith(frameMenu, CommandId::AssistantAdd);
    if (!menu)
        return;
    // Used for clearing and for filling, so whatever is appended is also found again next time.
    auto const isListed = [](int id) {
        return id >= CommandId::FirstAssistant && id < CommandId::FirstAssistant + mostInMenu;
    };
    // Goes backwards, because deleting by position moves the later items up; counting forwards
    // would skip the neighbour of each deleted item.
    for (int i = GetMenuItemCount(menu); i-- > 0;)
        if (isListed(GetMenuItemID(menu, i)))
            DeleteMenu(menu, i, MF_BYPOSITION);
    int command = CommandId::FirstAssistant;
    // The number rises only when an item is appended. With 40 attached, 32 are listed; then
    // command is FirstAssistant + 32, which is out of range, and the rest are passed over.
    for (auto const* const entry : attached)
        if (isListed(command))
            AppendMenu(menu, MF_STRING, command++, entry->name);
}

constexpr CommandGroup::Handler handlers[] = {
    { CommandId::AssistantAdd, Choose },
    { CommandId::AssistantRemove, Choose },
    { CommandId::AssistantMarlock, Toggle },
    { CommandId::AssistantComMts, Toggle },
    { CommandId::FirstAssistant, Invoke, CommandId::FirstAssistant + mostInMenu - 1 },
};

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    auto const attached = AttachedAssistants(painter);
    // Asking for the states therefore changes the menu as well, although the painter is const
    // here.
    ListInMenu(painter, attached);
    table.Add(CommandId::AssistantAdd, !OfferedAssistants(painter).empty());
    table.Add(CommandId::AssistantRemove, !attached.empty());
    for (auto const& [command, name] : namedAssistants) {
        // An attached assistant keeps its command enabled even if it is not offered any more, so
        // that it can still be detached.
        bool const isAttached = FindAttached(painter, name);
        table.Add(command, isAttached || FindOffered(painter, name), isAttached);
    }
}

}

constexpr CommandGroup assistantCommands { handlers, AddStates };
