/*
 * Turns keys and typed characters that reach the surface into actions on the selection.
 * PressSurfaceKey deals with Escape, a captured mouse and tab order mode before it looks in the
 * table of keys. TypeOnSurface hands a character to the text box of the style bar.
 */
#include "surface/SurfaceKeys.h"

#include "KVUDO90.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "painted/SurfaceScrolling.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/windows/Input.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/dragging/KeyboardMoves.h"

namespace {

void DeleteSelection(PainterRecord& painter, int)
{
    auto const& selection = painter.selectionList;
    if (selection.IsEmpty())
        return;
    // all_of is true for an empty selection, so the test for that has to come first. If only some
    // are inherited, the command is still sent.
    if (std::ranges::all_of(selection, &ControlObject::IsInherited))
        return sysShowMessage(painter.environment, TextId::InheritedStays);
    PostMessage(painter.painterWindow, WM_COMMAND, CommandId::EditDelete);
}

void ShowProperties(PainterRecord& painter, int)
{
    PostMessage(painter.environment.mainWindow, WM_COMMAND, CommandId::ShowProperties);
}

// Keys may reach what the mouse could not. Of several objects one that can be seen is enough.
void ShowSelected(PainterRecord const& painter)
{
    if (painter.selectionList.Count() == 1)
        ScrollIntoView(painter, *painter.selectionList.First());
}

void SelectNext(PainterRecord& painter, int)
{
    SelectNextByTab(painter, IsDown(VK_SHIFT) ? Step::backward : Step::forward);
    ShowSelected(painter);
}

void MoveOrSize(PainterRecord& painter, int virtualKey)
{
    if (!painter.mainObject || painter.mainObject->HasLockedLayout())
        return;
    PressArrow(painter, virtualKey);
    ShowSelected(painter);
}

// Below the selected object, or at the corner of the painted one.
void ShowMenu(PainterRecord& painter, int)
{
    auto* const selected = painter.selectionList.First();
    Point place;
    // The painted object has no parent, so place keeps its initial value. The area of any other
    // object is relative to its container, whose origin is therefore added.
    if (selected && selected->parent) {
        Rect const area = AreaOf(*selected).Offset(OriginOf(painter, *selected->parent));
        place = { area.left, area.bottom };
    }
    KVWS_RightMouse(painter, selected, ClientToScreen(painter.surfaceWindow, place));
}

// The function gets the key as well, so that one entry function can serve all four arrows.
struct SurfaceKey {
    int virtualKey;
    void (*press)(PainterRecord&, int virtualKey);
};
constexpr SurfaceKey keys[] = {
    { VK_DELETE, DeleteSelection },
    { VK_RETURN, ShowProperties },
    { VK_TAB, SelectNext },
    { VK_LEFT, MoveOrSize },
    { VK_UP, MoveOrSize },
    { VK_RIGHT, MoveOrSize },
    { VK_DOWN, MoveOrSize },
    { VK_APPS, ShowMenu },
};

}

void PressSurfaceKey(PainterRecord& painter, int virtualKey)
{
    // Must come before the test of the capture, which would otherwise return before a drag could
    // be cancelled. Escape then goes on, so tab order mode receives it too.
    if (virtualKey == VK_ESCAPE)
        painter.tracking.Cancel();
    if (GetCapture())
        return;
    if (painter.tabOrderMode)
        return painter.tabOrderMode->PressKey(virtualKey);
    auto const key = std::ranges::find(keys, virtualKey, &SurfaceKey::virtualKey);
    if (key != std::end(keys))
        key->press(painter, virtualKey);
}

void TypeOnSurface(PainterRecord& painter, int character)
{
    auto const& selection = painter.selectionList;
    bool const isCommand = IsDown(VK_CONTROL) && !IsDown(VK_MENU); // both together lead to signs such as "@"
    // Characters below the space, such as 9 for Tab and 13 for Enter, are not text. Count is
    // tested before First is dereferenced.
    if (character < ' ' || isCommand || selection.Count() != 1
        || !FindProperty(selection.First()->GetTypeCode(), Property::Text))
        return;
    if (Window const box = sysStyleTextBox(painter.environment, painter.painterWindow)) {
        painter.tracking.Cancel(); // Escape would not reach it any more
        SetFocus(box);
        SetWindowText(box, "");
        // Posted after the box was emptied, so the character replaces the whole text rather than
        // being added to it.
        PostMessage(box, WM_CHAR, character);
    }
}
