#include "views/ObjectViewBase.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "surface/adding/ControlAddDeleteUnit.h"
#include "surface/adding/CreateCommands.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/arranging/AlignSelection.h"
#include "surface/arranging/StackingOrder.h"
#include "surface/clipboard/CopyControls.h"
#include "surface/clipboard/DuplicateControls.h"
#include "surface/clipboard/PasteControls.h"
#include "surface/documents/OleCommands.h"
#include "views/ObjectCommands.h"

ObjectViewBase::ObjectViewBase(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : ViewBase(services, pane, kind)
    , painter(*services.GetService<PainterRecord>())
{
}

void ObjectViewBase::OnCreate() { drops.emplace(painter, *this); }

void ObjectViewBase::OnDestroy() { drops.reset(); }

Answer ObjectViewBase::OnNotify(NotifyCode code, Notice notice)
{
    if (code != NotifyCode::AskObject || !GetViewState().active || !painter.mainObject)
        return ViewBase::OnNotify(code, notice);
    notice.As<ClassRef>() = ShownObjects(painter).back()->GetClassRef();
    return Answer::handled;
}

void ObjectViewBase::GetEditStates(CommandStateTable& table) const { AddObjectEditStates(painter, table); }

void ObjectViewBase::GetMenuStates(CommandStateTable& table) const { AddObjectMenuStates(painter, table); }

// What the ancestor declares cannot go: it leaves the selection, and the status line says why.
void ObjectViewBase::KeepInherited()
{
    std::vector<ControlObject*> inherited(painter.selectionList.begin(), painter.selectionList.end());
    std::erase_if(inherited, [](auto const* object) { return !object->IsInherited(); });
    if (inherited.empty())
        return;
    SelectionChange selection(painter);
    for (auto* const object : inherited)
        selection.Remove(*object);
    sysShowMessage(painter.environment, TextId::InheritedStays, MessageSource::activeView);
}

bool ObjectViewBase::RunEditCommand(int command)
{
    constexpr int removing[]
        = { CommandId::EditCut, CommandId::EditDelete, CommandId::TabPageDelete, CommandId::TabPageCut };
    if (std::ranges::find(removing, command) != std::end(removing))
        KeepInherited();
    if (IsOff(command))
        return true;
    auto const& selection = painter.selectionList;
    switch (command) {
    case CommandId::EditCopy:
    case CommandId::EditCut:
    case CommandId::TabPageCopy:
    case CommandId::TabPageCut:
        if (!CopySelection(painter))
            MessageBeep(); // the clipboard is in use
        else if (command == CommandId::EditCut || command == CommandId::TabPageCut)
            DeleteControls(painter, { selection.begin(), selection.end() });
        return true;
    case CommandId::EditDelete:
    case CommandId::TabPageDelete:
        DeleteControls(painter, { selection.begin(), selection.end() });
        return true;
    case CommandId::EditPaste:
        PasteControls(painter);
        return true;
    case CommandId::EditPasteHere:
        PasteControls(painter, painter.pastePoint);
        return true;
    case CommandId::EditSelectAll:
        SelectAll(painter);
        return true;
    case CommandId::EditDuplicate:
        DuplicateSelection(painter);
        return true;
    default:
        return false;
    }
}

bool ObjectViewBase::RunMenuCommand(int command)
{
    if (RunOleCommand(painter, command))
        return true;
    if (command == CommandId::ToolOle) {
        KVWS_UtilSelectOLE(painter);
        return true;
    }
    if (command == CommandId::BringToFront || command == CommandId::SendToBack) {
        MoveSelectionTo(painter, command == CommandId::BringToFront ? Layer::front : Layer::back);
        return true;
    }
    if (AlignSelection(painter, command))
        return true;
    if (command == CommandId::ToolUserObject) {
        StartUserObjectTool(painter);
        return true;
    }
    if (command == CreateTool::none || FindCreateCommand(command))
        painter.SetTool(command);
    return false; // the painter shows the tool
}
