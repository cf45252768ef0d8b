/*
 * Shows one structure as a grid of variables, with a name field above it unless the painted object
 * is itself the structure. Show fills the fields from a state; Commit reads them back and lets
 * TypeStructure make the next state, which replaces `shown`. Typing merely marks the fields as
 * stale, and Commit follows when the keyboard leaves the name, rows change, or a notification or
 * command needs the current state. A state may hold a mistake, and then the view refuses to move
 * on to another structure, to be saved or to let the layout change. Commands act on the text field
 * in use or, if rows are selected, on the rows.
 */
#include "script/StructureView.h"

#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/system/FrameCommands.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Menus.h"
#include "platform/windows/controls/CellField.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "script/NameField.h"
#include "script/StructureGrid.h"
#include "script/TypeNames.h"
#include "surface/Captions.h"
#include "surface/ContextMenu.h"
#include "surface/PainterRecord.h"
#include "symbols/StructureChangeUnit.h"
#include "views/ViewBase.h"

#include <algorithm>

namespace {

constexpr ViewKind kindOfView {
    .code = "WSX", .windowClass = "CKVWS_StructureView", .background = COLOR_BTNFACE
};

constexpr unsigned settle = WM_USER + 1; // posted by the view to itself

unsigned RowsClip()
{
    // Windows gives the same number to whoever registers this name, so rows can go from one
    // process to another.
    static unsigned const format = RegisterClipboardFormat("STRUCTURECLIP90");
    return format;
}

class StructureView final
    : public ViewBase
    , public StructureWriter
    , DropTarget {
public:
    // The painter's record must be registered before the view is made. The member `painter` is
    // declared before `isGlobal`, which is computed from it.
    StructureView(ServiceRegistry& services, ViewFrame& pane)
        : ViewBase(services, pane, kindOfView)
        , painter(*services.GetService<PainterRecord>())
        , isGlobal(painter.kind.type == SystemType::Structure)
    {
    }

    bool QueryCloseView() override;
    KnownStructure const& Shown() const override { return shown; }
    void Show(KnownStructure) override;

private:
    void OnCreate() override;
    void OnDestroy() override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    void Arrange();
    void OnName(int code);
    void OnGrid(int code);

    Answer OnNotify(NotifyCode, Notice) override;
    Answer Open(ScriptLocation const&);
    Answer Begin(StructureDefinition); // another one, which nobody knows yet
    Answer LeaveForSave(SaveNotice const&);

    // What was typed becomes the next state of the structure. False: there is a mistake, which stays.
    bool Commit();
    bool MayReplace(ClassRef) const;
    bool MayLeave(); // else the mistake is told
    void ShowState();
    void SetTyping(bool);

    void GetEditStates(CommandStateTable&) const override;
    void GetMenuStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    bool RunMenuCommand(int) override;
    Window TextField() const; // that has the keyboard
    bool CopyRows() const;
    void DeleteRows();
    void Paste();
    void ShowMenu();

    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    PainterRecord& painter;
    bool const isGlobal; // the painted object is the structure itself
    std::unique_ptr<NameField> name; // null: the library knows the name
    std::unique_ptr<StructureGrid> grid;
    // Starts as an empty state rather than null, because the first Show already compares with it.
    KnownStructure shown = std::make_shared<StructureState>();
    // While isFilling is set, changes in the fields come from the view's own work and do not count
    // as typing. isTyping is what the others were last told, and isMistakeTold says that the
    // status line holds a mistake of this view.
    bool isFilling = false, isTyping = false, isMistakeTold = false;
    bool isStale = false; // the fields may say something else than `shown`
};

// Window

void StructureView::OnCreate()
{
    // A grid without a window ends the work here, and WM_CREATE then answers -1, which makes the
    // creation of the view's window fail.
    grid = std::make_unique<StructureGrid>(window);
    if (!*grid)
        return;
    if (!isGlobal)
        name = std::make_unique<NameField>(window, [this] {
            Commit();
            grid->GoToFirstCell();
            SetFocus(grid->GetWindow());
        });
    site.RegisterService<StructureWriter>(*this);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, *this);
    // The other kind of view begins with the empty state, ready for a new structure.
    Show(isGlobal ? FindStructure(site, painter.PaintedClass()) : shown);
}

void StructureView::OnDestroy()
{
    site.Revoke<StructureWriter>();
    if (auto* const service = site.GetService<DragService>())
        service->RevokeDropTarget(window);
    isFilling = true; // fields that lose the keyboard now change nothing
}

LRESULT StructureView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: {
        // The base class comes first, since the grid must exist when the next line tests it.
        auto const result = ViewBase::WindowProc(message, wParam, lParam);
        return *grid ? result : -1;
    }
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_SETFOCUS:
        // A structure without a name asks for it first; otherwise the keyboard goes to the grid.
        if (name && name->Text().empty())
            name->Focus();
        else
            SetFocus(grid->GetWindow());
        break;
    case WM_NEXTDLGCTL:
        // A nonzero wParam asks for the previous control, and before the grid that is the name.
        if (name && wParam)
            name->Focus();
        return 0;
    // ShowState runs even if Commit finds nothing new, so that a mistake returns to the status
    // line after another message has taken its place.
    case settle:
        Commit();
        ShowState();
        return 0;
    case WM_COMMAND:
        if (Window(lParam) == grid->GetWindow())
            OnGrid(HIWORD(wParam));
        else if (name && Window(lParam) == name->GetEdit())
            OnName(HIWORD(wParam));
        break;
    }
    return ViewBase::WindowProc(message, wParam, lParam);
}

void StructureView::Arrange()
{
    auto place = GetClientRect(window);
    if (place.IsEmpty())
        return;
    place.top += name ? name->Height() : 0;
    grid->Arrange(place);
}

void StructureView::OnName(int code)
{
    // An edit field also sends EN_CHANGE when Show sets its text; isFilling keeps that from being
    // taken for typing.
    if (code == EN_SETFOCUS)
        Activate();
    else if (code == EN_CHANGE && !isFilling)
        SetTyping(true);
    else if (code == EN_KILLFOCUS && !isFilling)
        PostMessage(window, settle); // it may ask, and the keyboard is on its way elsewhere
}

void StructureView::OnGrid(int code)
{
    switch (code) {
    case GridNotify::TypingBegins:
        SetTyping(true);
        break;
    case GridNotify::Typed:
        grid->OnTyped();
        break;
    case GridNotify::Clicked:
        Activate();
        grid->OnClicked();
        sysUpdateCommandStates(painter.environment, window);
        break;
    case GridNotify::RowChanged:
        grid->OnRowChanged();
        break;
    // The grid has already changed without any typing, so the stale mark is set by hand. Commit
    // would return at once without it.
    case GridNotify::ContentsChanged:
        grid->OnRowsMoved();
        isStale = true;
        Commit();
        break;
    case GridNotify::RightButton:
        ShowMenu();
        break;
    }
}

// The structure

void StructureView::Show(KnownStructure next)
{
    bool const isSame = next->structure.cls == shown->structure.cls;
    // A copy, because `shown` is replaced on the next line and the old rows are still needed to
    // find the first change.
    auto const former = shown->Definition().variables;
    shown = std::move(next);
    auto const [title, variables] = shown->Definition();
    isFilling = true;
    if (name)
        name->SetText(title);
    grid->OfferTypes(ListOfferedTypes(painter.environment.runtime, painter.entry));
    grid->Fill(variables);
    // The index of the first row that differs. From a, b, c to a, x, c it is 1 and the grid goes
    // to x. If c was removed it is 2, which is past the end, so the last row, 1, is taken.
    auto const changed = std::ranges::mismatch(former, variables).in2 - variables.begin();
    if (isSame && !variables.empty())
        grid->GoToVariable(std::min(static_cast<std::size_t>(changed), variables.size() - 1));
    else
        grid->GoToEntryRow();
    isFilling = false;
    SetTyping(false);
    ShowState();
}

// In title and status line
void StructureView::ShowState()
{
    // A global structure goes by the name of the painted object, not by one in its definition.
    auto const title = isGlobal ? GetObjectName(painter) : shown->Definition().name;
    frame.SetTitle(title.empty() ? LoadString(TextId::UntitledStructure) : title);
    // The status line is cleared only if this view had put a mistake there, so that messages of
    // others stay.
    if (shown->mistake)
        sysSetStatusText(painter.environment, window, 0, shown->mistake->text);
    else if (isMistakeTold)
        sysShowMessage(painter.environment, {}, MessageSource::activeView);
    isMistakeTold = shown->mistake.has_value();
    sysUpdateCommandStates(painter.environment, window);
}

bool StructureView::Commit()
{
    // With nothing new to read, the answer is about the mistake already known. The test of
    // isFilling also stops a second Commit that begins while the first one reads the fields.
    if (isFilling || !isStale)
        return !shown->mistake;
    // Accepting the cell's text can make the fields send notifications, which must not count as
    // typing here.
    isFilling = true;
    gsAcceptText(grid->GetWindow());
    auto const former = shown->Definition();
    StructureDefinition typed { name ? name->Text() : "", grid->Read() };
    isFilling = isStale = false;
    SetTyping(false);
    // Fields that were touched but say the same as before make no new state.
    if (typed == former)
        return !shown->mistake;

    // Another object is looked for only if the name has changed, or the structure would find
    // itself.
    auto const other = sameName(typed.name, former.name)
        ? ClassRef()
        : vmFindObject(painter.environment.runtime, painter.entry, typed.name);
    // Lives until the end of the method, so that deleting the replaced structure and changing this
    // one are undone together.
    std::optional<UndoGroup> step;
    if (other && other.cls != shown->structure.cls && MayReplace(other)) {
        step.emplace(site.GetService<UndoManager>(), LoadString(TextId::StructureNameStep));
        DeleteStructure(site, FindStructure(site, other));
    }
    // The fields already show what was typed, so title and status line are brought up to date
    // without filling the grid again.
    shown = TypeStructure(site, shown, std::move(typed));
    ShowState();
    return !shown->mistake;
}

bool StructureView::MayReplace(ClassRef other) const
{
    auto& runtime = painter.environment.runtime;
    // The question comes last and is asked only about a structure that is not inherited. For
    // anything else the answer is no without asking, and the name stays as typed for TypeStructure
    // to judge.
    return vmGetSystemType(runtime, other) == SystemType::Structure && !vmIsInheritedMember(runtime, other)
        && sysMessageBox(painter.environment, window, LoadString(TextId::StructureName),
               MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::ReplaceStructure,
               vmGetClassName(runtime, other))
        == IDYES;
}

bool StructureView::MayLeave()
{
    if (Commit())
        return true;
    // Commit has returned false, so there is a mistake to read. If it belongs to a variable, the
    // grid goes to that row; otherwise the keyboard stays where it is.
    ActivateAndShow();
    if (shown->mistake->variable) {
        grid->GoToVariable(*shown->mistake->variable);
        SetFocus(grid->GetWindow());
    }
    PostMessage(window, settle); // whoever was refused clears the status line
    return false;
}

void StructureView::SetTyping(bool isTypingNow)
{
    // Typing sets the mark, but its end does not clear it: Commit alone does that, after it has
    // read the fields.
    isStale |= isTypingNow;
    // The others hear of a change only, not of each key.
    if (std::exchange(isTyping, isTypingNow) != isTypingNow)
        Notify(NotifyCode::TypingChanged, bool(isTypingNow));
}

bool StructureView::QueryCloseView()
{
    // The view of a global structure cannot be closed by itself, as the structure is the painted
    // object.
    if (isGlobal) {
        sysShowMessage(painter.environment, TextId::StructureViewStays, MessageSource::activeView);
        return false;
    }
    if (Commit())
        return true;
    // Reached only with a mistake that is still there. Yes gives up the wrong rows and lets the
    // view close; No keeps it open with everything typed.
    if (sysMessageBox(painter.environment, window, LoadString(TextId::StructureName),
            MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::DiscardScript)
        != IDYES)
        return false;
    shown = DropWrongRows(site, shown);
    return true;
}

// Notifications

Answer StructureView::OnNotify(NotifyCode code, Notice notice)
{
    switch (code) {
    case NotifyCode::OpenScript:
        return Open(notice.As<ScriptLocation>());
    case NotifyCode::StartNew:
        // A request for another kind of view gets no answer here, so that the view it is meant for
        // can take it.
        return notice.As<NewScript>().viewCode == GetViewCode() ? Begin({}) : Answer::none;
    case NotifyCode::StartDuplicate:
        return notice.As<std::string>() == GetViewCode() ? Begin({ {}, shown->Definition().variables })
                                                         : Answer::none;
    // Asked by a view that is about to open a structure. The one that shows it already comes
    // forward and answers, which keeps the other from opening it a second time.
    case NotifyCode::IsOpenElsewhere: {
        auto const& location = notice.As<ScriptLocation>();
        if (location.kind != CodeKind::structure || location.object.cls != shown->structure.cls)
            return Answer::none;
        sysShowMessage(painter.environment, TextId::StructureIsOpen, MessageSource::otherView);
        ActivateAndShow();
        return Answer::handled;
    }
    // The view goes on with an empty state and still answers none, as the deletion may concern
    // others too.
    case NotifyCode::ScriptDeleted: {
        auto const& location = notice.As<ScriptLocation>();
        if (location.kind == CodeKind::structure && location.object.cls == shown->structure.cls)
            Show(std::make_shared<StructureState>());
        return Answer::none;
    }
    case NotifyCode::BeforeSave:
        return LeaveForSave(notice.As<SaveNotice>());
    case NotifyCode::AfterSave:
        ShowState();
        return Answer::none;
    case NotifyCode::LayoutChanging:
        if (MayLeave())
            return Answer::none;
        sysShowMessage(painter.environment, TextId::ScriptHoldsLayout, MessageSource::otherView);
        return Answer::refused;
    // What is still being typed becomes a state before the base class handles any of these, so an
    // undo starts from what the fields show.
    case NotifyCode::EndTyping:
    case NotifyCode::BeforeUndo:
    case NotifyCode::ViewActivated:
    case NotifyCode::CommitEdits:
        Commit();
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

Answer StructureView::Open(ScriptLocation const& wanted)
{
    // Several views of this kind may be open; the one that owns the commands takes the request.
    if (wanted.viewCode != GetViewCode() || !GetViewState().ownsCommands)
        return Answer::none;
    // The kind is set on a copy because IsOpenElsewhere ignores a location of any other kind.
    auto elsewhere = wanted;
    elsewhere.kind = CodeKind::structure;
    if (wanted.object.cls == shown->structure.cls) {
        ActivateAndShow();
    } else if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) != Answer::handled && MayLeave()) {
        Show(FindStructure(site, wanted.object));
        ActivateAndShow();
    }
    // Also the answer when MayLeave has refused: the request was dealt with, and the mistake has
    // been shown.
    return Answer::handled;
}

Answer StructureView::Begin(StructureDefinition definition)
{
    if (!GetViewState().ownsCommands)
        return Answer::none;
    if (!MayLeave())
        return Answer::handled;
    auto next = std::make_shared<StructureState>();
    // A duplicate brings its variables but no name. They wait in the new state as rows, and the
    // message asks for the name.
    if (!definition.variables.empty()) {
        next->rows = std::move(definition);
        sysShowMessage(painter.environment, TextId::StructureNameMissing, MessageSource::activeView);
    }
    Show(std::move(next));
    ActivateAndShow();
    name->Focus();
    return Answer::handled;
}

// A library entry can get a name that its variables do not allow.
Answer StructureView::LeaveForSave(SaveNotice const& notice)
{
    if (!MayLeave())
        return Answer::refused;
    // Only a global structure takes its name from the library entry, so a save can give no other
    // structure a new name.
    if (!isGlobal)
        return Answer::none;
    // The check runs on a copy under the future name, and `shown` stays as it is if the save is
    // refused.
    auto structure = shown->Definition();
    structure.name = notice.name;
    auto const mistake
        = FindMistake(painter.environment, painter.PaintedClass(), shown->structure, structure);
    if (!mistake)
        return Answer::none;
    // Saving as "s_point" while a variable has the type s_point would make the structure contain
    // itself. This case gets its own text; others show the text of the mistake found.
    bool const isType = std::ranges::any_of(
        structure.variables, [&](auto const& each) { return sameName(each.type, notice.name); });
    TextId const text = isType ? TextId::StructureNamedAsType : TextId {};
    MessageBox(window, isType ? LoadString(text) : mistake->text, LoadString(TextId::StructureName),
        MB_ICONEXCLAMATION, text);
    return Answer::refused;
}

// Commands

// Without selected rows the commands are about the text that is being typed.
Window StructureView::TextField() const
{
    // A null window means that the selected rows are meant. The name field comes first, so rows
    // that are still selected do not take a command from it while it has the keyboard.
    return name && GetFocus() == name->GetEdit() ? name->GetEdit()
        : grid->HasSelectedRows()                ? Window()
                                                 : gsGetEdit(grid->GetWindow());
}

void StructureView::GetEditStates(CommandStateTable& table) const
{
    // The states can be asked for before OnCreate has made the grid.
    if (!grid)
        return;
    auto const selected = SelectedText(TextField());
    bool const hasSelection = selected.begin < selected.end || (!TextField() && grid->HasSelectedRows());
    for (int const command : { CommandId::EditCut, CommandId::EditCutText, CommandId::EditCopy,
             CommandId::EditCopyText, CommandId::EditDelete, CommandId::EditDeleteText })
        table.Add(command, hasSelection);
    for (int const command : { CommandId::EditPaste, CommandId::EditPasteText })
        table.Add(command, IsClipboardFormatAvailable(CF_TEXT) || IsClipboardFormatAvailable(RowsClip()));
    table.Add(CommandId::InsertRow, true);
    table.Add(CommandId::ScriptDelete, !isGlobal && shown->text);
}

void StructureView::GetMenuStates(CommandStateTable& table) const
{
    table.Add(CommandId::DeleteRow, grid != nullptr);
}

bool StructureView::RunEditCommand(int command)
{
    Window const text = TextField();
    switch (command) {
    // Rows are deleted only after they have reached the clipboard. If it cannot be opened, they
    // stay.
    case CommandId::EditCut:
    case CommandId::EditCutText:
        if (text)
            SendMessage(text, WM_CUT);
        else if (CopyRows())
            DeleteRows();
        return true;
    case CommandId::EditCopy:
    case CommandId::EditCopyText:
        if (text)
            SendMessage(text, WM_COPY);
        else if (CopyRows())
            grid->Leave();
        return true;
    case CommandId::EditDelete:
    case CommandId::EditDeleteText:
        if (text)
            SendMessage(text, WM_CLEAR);
        else
            DeleteRows();
        return true;
    case CommandId::EditPaste:
    case CommandId::EditPasteText:
        Paste();
        return true;
    // A half-typed cell is taken into the state before the entry row moves.
    case CommandId::InsertRow:
        Commit();
        grid->MoveEntryRow();
        return true;
    case CommandId::ScriptDelete:
        if (!isGlobal && shown->text)
            DeleteStructure(site, shown);
        return true;
    default:
        return false;
    }
}

bool StructureView::RunMenuCommand(int command)
{
    if (command != CommandId::DeleteRow)
        return false;
    // Without a selection the current row is meant; DeleteRows does nothing unless a row is
    // selected.
    if (!grid->HasSelectedRows())
        grid->SelectCurrentRow();
    DeleteRows();
    return true;
}

bool StructureView::CopyRows() const
{
    // The text is made before the clipboard is opened and emptied, so that copying nothing leaves
    // its contents alone.
    auto const text = WriteVariables(grid->ReadSelected());
    if (text.empty() || !OpenClipboard(window))
        return false;
    EmptyClipboard();
    // The zero at the end marks where the rows stop; Paste cuts the text there.
    SetClipboardData(RowsClip(), text + '\0');
    SetClipboardData(CF_TEXT, text);
    return CloseClipboard();
}

void StructureView::DeleteRows()
{
    if (!grid->HasSelectedRows())
        return;
    // The first Commit keeps what was being typed, the second takes in the deletion. The mark
    // between them is needed because Commit reads the grid only when it is stale.
    Commit();
    grid->DeleteSelected();
    isStale = true;
    Commit();
}

// Lines are rows, wherever they were copied; anything else is text for the cell.
void StructureView::Paste()
{
    if (!OpenClipboard(window))
        return;
    // The view's own format is preferred, and plain text is the second choice.
    auto lines = GetClipboardData(RowsClip());
    if (!lines)
        lines = GetClipboardData(CF_TEXT);
    // Closed before WM_PASTE is sent, because the edit field has to open the clipboard itself.
    CloseClipboard();
    Window const text = TextField();
    bool const isForName = name && text == name->GetEdit();
    // A line break makes the contents rows, except in the name field. "long count" without one
    // goes into the cell as text.
    if (!lines || isForName || lines->find('\n') == lines->npos) {
        SendMessage(text, WM_PASTE);
        return;
    }
    Commit();
    // If there is no zero, find gives npos and the whole text is read.
    grid->Insert(ReadVariableLines(lines->substr(0, lines->find('\0'))));
    isStale = true;
    Commit();
}

void StructureView::ShowMenu()
{
    // The view becomes active before the menu's commands are greyed, as the menu is about this
    // view.
    Activate();
    Menu const menu = LoadMenu(MenuId::Structure);
    Menu const popup = GetSubMenu(menu, 0);
    GreyContextMenu(painter, popup);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, GetCursorPos(), window);
    // The popup is a part of the loaded menu and is destroyed with it.
    DestroyMenu(menu);
}

DropEffect StructureView::DragOver(Drag const& drag)
{
    // A link, since dropping a structure opens it here and moves or copies nothing.
    return std::holds_alternative<DraggedStructure>(drag.item) ? DropLink : DropNone;
}

void StructureView::Drop(Drag const& drag)
{
    // Comes before Open, which does nothing in a view that does not own the commands. The item
    // must be a structure, the one kind that DragOver accepts.
    Activate();
    Open({ .object = std::get<DraggedStructure>(drag.item).structure,
        .kind = CodeKind::structure,
        .viewCode = GetViewCode() });
}

}

Ref<View> CreateStructureView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return MakeView<StructureView>(services, frame, parent);
}
