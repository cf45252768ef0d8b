#include "painters/SurfaceCommands.h"

#include "controls/GridRules.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painters/CommandGroups.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/system/Settings.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/Input.h"
#include "surface/GridsheetControls.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/TabOrderMode.h"
#include "surface/opening/DuplicateNames.h"

namespace {

// Elsewhere than on the surface Escape belongs to whatever has the keyboard.
void LeaveTool(PainterRecord& painter, int)
{
    Window const surface = painter.surfaceWindow, focus = GetFocus();
    if (surface && (focus == surface || IsChild(surface, focus))) {
        painter.tabOrderMode.reset();
        painter.SetTool(CreateTool::none);
        SetFocus(surface);
    } else if (!sysForwardKey(painter.environment, focus, VK_ESCAPE)) {
        for (unsigned const message : { WM_KEYDOWN, WM_KEYUP })
            SendMessage(focus, message, VK_ESCAPE);
    }
}

void ToggleInvisibles(PainterRecord& painter, int)
{
    painter.showInvisibles = !painter.showInvisibles;
    sysSetSetting(painter.environment, "KV", "ShowInvisibles", painter.showInvisibles ? "1" : "0");
    painter.ApplyShowInvisibles();
}

// The page that was clicked, or that is in front of the tab that was.
ControlObject* ClickedPage(PainterRecord const& painter)
{
    auto* const clicked = painter.currentObject;
    if (!clicked || clicked->IsTabPage())
        return clicked;
    return clicked->GetTypeCode() == SystemType::Tab ? ShownPageOf(painter, *clicked) : nullptr;
}

// On a form its fields, unless something beside them is selected.
ControlObject& NumberedContainer(PainterRecord const& painter)
{
    auto const* const selected = painter.selectionList.First();
    auto* const gridsheet = !selected || GridsheetIn(*selected) ? GridsheetMeant(painter) : nullptr;
    auto* const detail = gridsheet ? FindBand(*gridsheet, "detail") : nullptr;
    return detail ? *detail : MainContainer(painter);
}

void ToggleTabOrder(PainterRecord& painter, int command)
{
    auto* const main = painter.mainObject;
    auto* const container = command == CommandId::TabPageOrder ? ClickedPage(painter)
        : main                                                 ? &NumberedContainer(painter)
                                                               : nullptr;
    if (container)
        ToggleTabOrderMode(painter, *container);
}

bool CanInsertPage(PainterRecord const& painter)
{
    return painter.currentObject && TakesPages(*painter.currentObject);
}

void InsertPage(PainterRecord& painter, int command)
{
    if (!CanInsertPage(painter))
        return;
    auto* const insert = command == CommandId::TabInsertPage ? InsertTabPage : InsertUserObjectTabPage;
    insert(painter, *painter.currentObject);
}

constexpr CommandGroup::Handler handlers[] = {
    { CommandId::TabInsertPage, InsertPage },
    { CommandId::TabInsertUserObject, InsertPage },
    { CommandId::TabOrder, ToggleTabOrder },
    { CommandId::TabPageOrder, ToggleTabOrder },
    { CommandId::Escape, LeaveTool },
    { CommandId::CheckNames, [](PainterRecord& painter, int) { ResetDuplicateNames(painter); } },
    { CommandId::ShowInvisibles, ToggleInvisibles },
    { CommandId::ModifyGridsheet, [](PainterRecord& painter, int) { ModifyGridsheet(painter); } },
    { CommandId::RefreshGridsheets, [](PainterRecord& painter, int) { RefreshGridsheetControls(painter); } },
};

void AddStates(PainterRecord const& painter, CommandStateTable& table)
{
    bool const canPlace
        = painter.surfaceWindow && painter.mainObject && !painter.mainObject->HasLockedLayout();
    for (int const listOfTools : { CommandId::ControlTools, CommandId::FormTools, CommandId::ArrangeTools })
        table.Add(listOfTools, canPlace);
    table.Add(CommandId::TabOrder, canPlace, false);
    table.Add(CommandId::TabPageOrder, ClickedPage(painter) != nullptr);
    for (int const insert : { CommandId::TabInsertPage, CommandId::TabInsertUserObject })
        table.Add(insert, CanInsertPage(painter));
    table.Add(CommandId::ModifyGridsheet, CanModifyGridsheet(painter));
    table.Add(CommandId::ShowInvisibles, true, painter.showInvisibles);
}

}

constexpr CommandGroup surfaceCommands { handlers, AddStates };

void GreyMenus(PainterRecord const& painter)
{
    Menu const bar = sysGetFrameMenu(painter.environment, painter.painterWindow);
    int const state = painter.tabOrderMode ? MF_GRAYED : MF_ENABLED;
    bool isChanged = false;
    for (int i = 0; i < GetMenuItemCount(bar); ++i) {
        bool const isOfFrame = *GetMenuState(bar, i, MF_BYPOSITION) & MF_SYSMENU;
        bool const endsMode = GetMenuState(GetSubMenu(bar, i), CommandId::TabOrder, MF_BYCOMMAND).has_value();
        if (!isOfFrame && !endsMode)
            isChanged |= EnableMenuItem(bar, i, MF_BYPOSITION | state) != state;
    }
    if (isChanged)
        DrawMenuBar(painter.environment.mainWindow);
}

// Save All reaches painters behind the one in front.
void LimitToTabOrder(PainterRecord const& painter, CommandStateTable& table)
{
    if (!painter.tabOrderMode || !sysIsFrameActive(painter.environment, painter.frameWindow))
        return;
    table.DisableAll();
    table.Add(CommandId::TabOrder, true, true);
}
