/*
 * Opens, creates and changes forms on top of LayoutPainterBase. ShowObject insists on a database
 * connection first, then either opens a stored form or lets CreateForm inherit from a chosen style
 * and fill it from a data source. OnCommand catches the commands that mean something else in a
 * form and leaves the others to the base class. Commands that touch the data go through
 * ChooseGridsheet and ChangeData, which set record.currentObject to the Gridsheet that is meant.
 */
#include "painters/FormPainter.h"

#include "KVUDO90.h"
#include "form/ActionDialog.h"
#include "form/InitialForm.h"
#include "form/NewFormDialog.h"
#include "form/Relation.h"
#include "form/RelationDialog.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painters/PaintedKinds.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/FieldDialogs.h"
#include "surface/gridsheets/FormGridsheets.h"

FormPainter::FormPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, formKind, std::move(start))
{
    // Registered by reference, so that dialogs which get only the record can find the styles
    // through its services.
    services.RegisterService<FormStyles>(styles);
}

static bool Connect(PainterRecord const& painter)
{
    // A connection that exists is used as it is. The busy message stays up until dtsConnect
    // returns.
    if (FindConnection(painter.environment))
        return true;
    BusyMessage const busy(painter.environment, TextId::ConnectingToDatabase);
    return dtsConnect(painter.environment, GetKindName(painter), painter.frameWindow) != nullptr;
}

bool FormPainter::ShowObject(PainterOpenRequest request)
{
    if (!Connect(record)) {
        ShowMessageBox(record, MB_ICONEXCLAMATION, TextId::FormNeedsDatabase);
        return CloseEmpty();
    }
    if (request.action == PainterOpenRequest::create)
        return CreateForm();
    if (auto const open = FindOpenGridsheet(record, request); !open.empty()) {
        ShowMessageBox(record, MB_ICONEXCLAMATION, record.kind.texts.isOpenElsewhere,
            LoadString(TextId::GridsheetName), open);
        return CloseEmpty();
    }
    // Read now, because the request is moved away by the next call.
    bool const isHeir = request.action == PainterOpenRequest::inheritForm;
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    FillViewWithGrid(record);
    auto const* const gridsheet = GridsheetMeant(record);
    if (isHeir && gridsheet && !gridsheet->GetPropertyText(Property::Select).empty()) // no mere style
        PostMessage(window, WM_COMMAND, CommandId::FormRun);
    return true;
}

bool FormPainter::CreateForm()
{
    auto const wanted = AskForNewForm(record);
    if (!wanted)
        return CloseEmpty();
    auto const& style = wanted->style;
    // The base class is called directly: the style is opened as an ancestor, without the test for
    // open Gridsheets and without the automatic run.
    if (!LayoutPainterBase::ShowObject(
            { .entry = style.window, .library = style.library, .action = PainterOpenRequest::inheritForm }))
        return false;
    FillViewWithGrid(record);
    if (MakeInitialForm(record, wanted->dataSource)) {
        UndoSuspension const unrecorded(&undo); // the form begins with it
        if (FindByRole(record, GridsheetRole::master))
            AskForRelation(record);
        return true;
    }
    // CloseEmpty would not help here, since the style has already given the record a main object.
    // Clearing the mark first keeps the closing window from asking whether to save.
    record.SetModified(false); // there is nothing to lose yet
    PostMessage(record.frameWindow, WM_CLOSE);
    return false;
}

void FormPainter::OnCommand(Command const& command)
{
    switch (command.id) {
    case CommandId::ScriptEdit:
    case CommandId::ScriptEditItem:
        // In a form these commands set the action of a button instead of opening a script.
        if (SelectsButton())
            PF_FormGSSetAction(record);
        return;
    case CommandId::FormRelationship:
        if (record.mainObject)
            AskForRelation(record);
        return;
    case CommandId::FormDelete:
        return libDeleteEntries(environment, EntryKind::form, record.frameWindow);
    case CommandId::FormAttributes:
        return PF_FormGSSetStyle(record);
    case CommandId::FormEditSelect:
    case CommandId::FormEditDataSource:
    case CommandId::FormUpdateTable:
    case CommandId::FormPromptCriteria:
        ChangeData(command);
        // ChooseGridsheet may have moved currentObject to a Gridsheet. This puts it back to the
        // selection, also when the developer gave up.
        record.currentObject = record.selectionList.First();
        return;
    default:
        LayoutPainterBase::OnCommand(command);
    }
}

bool FormPainter::ChooseGridsheet(int command)
{
    bool const isLeadingMeant = command == CommandId::FormPromptCriteria // nobody is asked about details
        || !FindByRole(record, GridsheetRole::master);
    if (isLeadingMeant)
        record.currentObject = FindLeading(record);
    // With a master present, editing the data source keeps the current object, while
    // FormEditSelect and FormUpdateTable ask which of the two is meant.
    if (isLeadingMeant || command == CommandId::FormEditDataSource)
        return true;
    auto* const meant = AskForMasterOrDetail(record);
    if (meant)
        record.currentObject = meant;
    return meant;
}

// Another SELECT may have other columns to join by.
void FormPainter::ChangeData(Command const& command)
{
    if (!record.mainObject || !ChooseGridsheet(command.id))
        return;
    auto const* const gridsheet = GridsheetMeant(record);
    // The old SELECT and the joins are noted before the command runs, for afterwards there is
    // nothing left to compare with.
    auto const select = gridsheet ? gridsheet->GetPropertyText(Property::Select) : std::string();
    JoinedGridsheets const before(record);
    // Encloses the command, the restored joins and the new relation, so that they are undone
    // together.
    UndoGroup const step(&undo, LoadString(TextId::PropertyChangeStep));
    LayoutPainterBase::OnCommand(command);
    if (!gridsheet || gridsheet->GetPropertyText(Property::Select) == select)
        return;
    JoinedGridsheets(record).Keep(before);
    AskForRelation(record);
}

bool FormPainter::SelectsButton() const
{
    auto const& selection = record.selectionList;
    // The count is tested first, so First is not dereferenced on an empty selection.
    return selection.Count() == 1 && IsActionButton(*selection.First());
}

void FormPainter::GetCommandStates(CommandStateTable& table)
{
    LayoutPainterBase::GetCommandStates(table);
    for (int const command : { CommandId::FormDelete, CommandId::FormAttributes })
        table.Add(command, record.mainObject);
    for (int const command : { CommandId::ScriptEdit, CommandId::ScriptEditItem })
        table.Add(command, SelectsButton());
    table.Add(CommandId::FormRelationship, record.mainObject && FindByRole(record, GridsheetRole::master));
}
