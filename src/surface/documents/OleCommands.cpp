/*
 * Offers and runs the commands on the document of an OLE control. AddOleStates and RunOleCommand
 * both start from CurrentControl, so what is enabled and what is run concern a control found in
 * the same way. KVWS_UtilSelectOLE has a document chosen first and hands it to the painter's tool.
 */
#include "surface/documents/OleCommands.h"

#include "KVUDO90.h"
#include "controls/OleControlObject.h"
#include "foundation/HeldObject.h"
#include "painted/MessageBoxes.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/system/DesktopDocuments.h"
#include "resources/TextIds.h"

namespace {

OleControlObject* CurrentControl(PainterRecord const& painter)
{
    // A current object wins even if it is no OLE control: the result is then null, without falling
    // back on the shown objects. Those count only if there is exactly one.
    auto const shown = ShownObjects(painter);
    auto* const control = AsOleControl(painter.currentObject ? painter.currentObject
            : shown.size() == 1                              ? shown.front()
                                                             : nullptr);
    return control && control->GetTypeCode() == SystemType::OleControl ? control : nullptr;
}

void Open(PainterRecord& painter, OleControlObject& control)
{
    if (!control.OpenDocument())
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::DocumentNotOpened, control.GetDocument()->name);
}

}

void AddOleStates(PainterRecord const& painter, CommandStateTable& table)
{
    auto const* const control = CurrentControl(painter);
    // A document that comes from the ancestor can be opened, but neither replaced nor deleted.
    bool const canChange = control && !control->HasDocumentOfAncestor();
    table.Add(CommandId::OleInsert, canChange);
    table.Add(CommandId::OleOpen, control && control->GetDocument() && !control->GetDocument()->name.empty());
    table.Add(CommandId::OleDelete, canChange && control->GetDocument());
}

bool RunOleCommand(PainterRecord& painter, int command)
{
    if (command != CommandId::OleInsert && command != CommandId::OleOpen && command != CommandId::OleDelete)
        return false;
    auto* const control = CurrentControl(painter);
    // Still true, as the command belongs here even when there is nothing to do. Only Insert can
    // work without a document.
    if (!control || (command != CommandId::OleInsert && !control->GetDocument()))
        return true;
    if (command == CommandId::OleOpen)
        Open(painter, *control);
    else if (control->HasDocumentOfAncestor())
        return true;
    else if (command == CommandId::OleDelete)
        control->SetDocument(nullptr);
    else if (auto chosen = vmOleChoose(painter.frameWindow))
        control->SetDocument(std::move(chosen));
    return true;
}

void KVWS_UtilSelectOLE(PainterRecord& painter)
{
    // The painter's window may go while the choice is open, so the painter is not touched again
    // before HasWindow is asked.
    HeldObject const held(painter.painterWindow);
    auto document = vmOleChoose(painter.frameWindow);
    if (!held.HasWindow())
        return;
    painter.SetTool(CommandId::ToolOle);
    painter.tool.document = std::move(document);
}
