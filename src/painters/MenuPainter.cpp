/*
 * Opens a menu in the common layout painter and adds what menus need. Start and ShowObject control
 * the opening: a request is refused when the menu's ancestor has stale references, and otherwise
 * the base shows it and the first item is selected. OnCommand and OnNotify take the few cases that
 * concern menus and leave the rest to the base.
 */
#include "painters/MenuPainter.h"

#include "controls/MenuItemObject.h"
#include "painted/MessageBoxes.h"
#include "painted/SelectionChange.h"
#include "painters/PaintedKinds.h"
#include "platform/development/CommandIds.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "resources/TextIds.h"
#include "surface/menus/SharedShortcuts.h"
#include "surface/opening/DuplicateNames.h"

MenuPainter::MenuPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, menuKind, std::move(start))
{
}

bool MenuPainter::Accepts(PainterStart const& start) { return FindsStored(start); }

// At once: who asked for a menu that is not free is told so.
bool MenuPainter::Start()
{
    // The exchange empties the stored request, so it is carried out once.
    auto const wanted = std::exchange(asked.wanted, {});
    return wanted ? ShowObject(*wanted) : LayoutPainterBase::Start();
}

// To open a menu whose ancestor has lost items itself would need a change of that ancestor.
static bool HasWholeAncestor(PainterRecord const& painter, PainterOpenRequest const& request)
{
    auto& runtime = painter.environment.runtime;
    if (request.action == PainterOpenRequest::create)
        return true;
    auto ancestor = vmLoadEntryClass(runtime, request.library, request.entry, SystemType::Menu);
    // When editing, the entry is the menu itself and its ancestor is one step up; for other
    // actions the entry is already the class to check.
    if (request.action == PainterOpenRequest::edit)
        ancestor = vmGetAncestorClass(runtime, ancestor);
    if (!ancestor.isDeveloper() || vmGetStaleReferences(runtime, ancestor.entry).empty())
        return true;
    ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::AncestorLacksMenuItems);
    return false;
}

bool MenuPainter::ShowObject(PainterOpenRequest request)
{
    if (!HasWholeAncestor(record, request))
        return CloseEmpty();
    // Noted now, because the request is moved away in the next step.
    bool const wantsScript = !request.attached.empty();
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    // A request for a script keeps its own selection, and a menu without items has no front to
    // select.
    if (auto const& items = record.mainObject->GetChildren(); !wantsScript && !items.empty())
        SelectOnly(record, *items.front());
    return true;
}

void MenuPainter::OnCommand(Command const& command)
{
    if (command.id == CommandId::CheckNames)
        ResetDuplicateNames(record);
    else if (command.id == CommandId::MenuSetModified)
        record.SetModified();
    else
        LayoutPainterBase::OnCommand(command);
}

Answer MenuPainter::OnNotify(NotifyCode code, Notice notice)
{
    if (code == NotifyCode::MenuItemChanged) {
        // The notice is read as a MenuItemChange only under this code. A change of "Shortcut" is
        // checked against the other items, then the base is told as usual.
        auto const& change = notice.As<MenuItemChange>();
        if (change.item && SameName(change.attribute, "Shortcut"))
            TellOfSharedShortcut(record, *change.item);
    }
    return LayoutPainterBase::OnNotify(code, notice);
}
