/*
 * Lets a structure be edited in a name field and a grid, and keeps in shown the state last taken
 * over, together with its mistake if there is one. Typing marks the fields as stale; Commit reads
 * them, hands the definition to TypeStructure and puts the state that comes back into shown. Show
 * goes the other way and fills the fields from a state. Opening, saving and closing commit first
 * and hold the developer back while a mistake remains. While isFilling is set, Commit reads
 * nothing and changes in the name field are not taken for typing.
 */
#include "script/structures/StructureView.h"

#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/RowParts.h"
#include "resources/TextIds.h"
#include "script/structures/TypeNames.h"
#include "symbols/PrototypeChecks.h"

#include <algorithm>

namespace {

constexpr ViewKind kindOfView {
    .code = ViewCode::structure, .windowClass = "CKVWS_StructureView", .background = COLOR_BTNFACE
};
constexpr unsigned settle = WM_USER + 1; // posted by the view to itself

// In the place of a variable that cannot stand there: one whose name tells all that was typed.
StructureVariable Mended(StructureVariable const& wrong, std::size_t place)
{
    // The third variable, of type "strng" and named "city", becomes "unsaved3_strng_city" of type
    // string. The number keeps mended variables apart, and since it stands near the front, the cut
    // to longestName does not reach it first.
    auto const typed = FormatText("unsaved%u_%s_%s", place + 1, wrong.type, wrong.name);
    std::string name;
    for (auto const character : CharactersOf(typed))
        name += IsInWord(character) ? character : "_";
    return { "string", std::string(FirstCharacters(name, longestName)) };
}

}

StructureView::StructureView(ServiceRegistry& services, ViewFrame& pane)
    : ViewBase(services, pane, kindOfView)
    , painter(*services.GetService<PainterRecord>())
    , isGlobal(painter.kind.type == SystemType::Structure)
    , reason(painter.environment, StatusKind::mistake)
{
}

// Window

void StructureView::OnCreate()
{
    grid = std::make_unique<StructureGrid>(window, [this](std::string_view type) {
        // CheckArgumentType answers with an objection, so no answer means that the type can be
        // used.
        return !CheckArgumentType({ painter.environment.runtime, painter.PaintedClass() }, type);
    });
    if (!*grid)
        return;
    // A global structure has no name field, so the other methods must check name before using it.
    if (!isGlobal)
        name = std::make_unique<NameField>(window, [this] {
            Commit();
            grid->GoToFirstCell();
            SetFocus(grid->GetWindow());
        });
    typingStop = std::make_unique<TypingStop>(shared_from_this(), window);
    site.RegisterService<StructureWriter>(*this);
    if (auto* const service = site.GetService<DragService>())
        service->RegisterDropTarget(window, *this);
    // Comes last, since it fills the fields made above.
    Show(isGlobal ? FindStructure(site, painter.PaintedClass()) : shown);
}

void StructureView::OnDestroy()
{
    site.Revoke<StructureWriter>();
    SetTyping(false);
    if (auto* const service = site.GetService<DragService>())
        service->RevokeDropTarget(window);
    isFilling = true; // fields that lose the keyboard now change nothing
}

LRESULT StructureView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_CREATE: {
        auto const result = ViewBase::WindowProc(message, wParam, lParam);
        // With -1 Windows gives up creating the window, so no view is left without its grid.
        return *grid ? result : -1;
    }
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_SETFOCUS:
        // The view's own window passes the keyboard on: to the name while that is missing, else to
        // the grid.
        if (name && name->Text().empty())
            name->Focus();
        else
            SetFocus(grid->GetWindow());
        break;
    case WM_NEXTDLGCTL:
        // A wParam other than 0 asks for the control before, and before the grid comes the name.
        if (name && wParam)
            name->Focus();
        return 0;
    case settle:
        Commit();
        // Commit shows the state only when it has taken something over. A mistake that IsBegun
        // held back must be told now that the keyboard may have moved on.
        if (shown->mistake)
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
    // An empty area, as of a minimised window, would make the grid describe itself for no width.
    auto place = GetClientRect(window);
    if (place.IsEmpty())
        return;
    place.top += name ? name->Height() : 0;
    grid->Arrange(place);
}

void StructureView::OnName(int code)
{
    // SetText brings EN_CHANGE as well; isFilling keeps that from counting as typing.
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
    case GridNotify::CellChanged:
        grid->OnCellChanged();
        break;
    case GridNotify::RowChanged:
        grid->OnRowChanged();
        break;
    case GridNotify::ContentsChanged:
        // OnStored must come before Commit: it finds the entry row again and may turn a name into
        // a type, which Commit then reads. Rows in another order come without typing, hence
        // isStale.
        grid->OnStored();
        isStale = true;
        Commit();
        break;
    case GridNotify::RightButton:
        ShowMenu(GetCursorPos());
        break;
    case GridNotify::MenuKey:
        ShowMenu(BelowText(GetWindowRect(GetFocus())));
        break;
    }
}

// The structure

void StructureView::Show(KnownStructure next)
{
    auto const before = std::exchange(shown, std::move(next));
    formerEntryPlace.reset();
    auto const former = before->Definition();
    auto const [title, variables] = shown->Definition();
    // A renamed structure still has its class, so it counts as the same and the cursor goes to the
    // change instead of the entry row.
    bool const isSame = shown->structure.cls == before->structure.cls || title == former.name;
    isFilling = true;
    if (name)
        name->SetText(title);
    auto types = ListOfferedTypes(painter.environment.runtime, painter.entry);
    std::erase(types, title); // it cannot hold itself
    // The types must be offered before Fill, which takes them into the description.
    grid->OfferTypes(std::move(types));
    grid->Fill(variables);
    if (isSame) {
        GoToChange(former.variables, variables);
        gsGoBack(grid->GetWindow());
    } else {
        grid->GoToEntryRow();
    }
    isFilling = false;
    SetTyping(false);
    // A new pane had the keyboard before it knew of a structure, and waited for a name.
    if (name && former.name.empty() && !title.empty() && GetFocus() == name->GetEdit())
        SetFocus(grid->GetWindow());
    ShowState();
}

// What is typed next is meant for a variable that was changed, and not for one beside another that went, or
// above the one that came last.
void StructureView::GoToChange(
    std::vector<StructureVariable> const& before, std::vector<StructureVariable> const& now)
{
    // The first difference decides. From a, b, c to a, c it is place 1: the entry row moves before
    // c and gets the type of b. If b became x, the cursor goes to x, and to its type if only that
    // changed. If d was added at the end, place equals the former size and the entry row is next.
    auto const place = static_cast<std::size_t>(std::ranges::mismatch(before, now).in2 - now.begin());
    if (now.size() < before.size())
        grid->MoveEntryRow(place, before[place].type);
    else if (place < before.size())
        grid->GoToVariable(place, before[place].name == now[place].name);
    else
        grid->GoToEntryRow();
}

// In title and status line
void StructureView::ShowState()
{
    auto const title = isGlobal ? GetObjectName(painter) : shown->Definition().name;
    frame.SetTitle(title.empty() ? LoadString(TextId::UntitledStructure) : title);
    if (shown->mistake && !IsBegun())
        reason.Tell(shown->mistake->text, window);
    else
        reason.Withdraw();
    sysUpdateCommandStates(painter.environment, window);
}

// It has its name, and the first variable is about to be typed.
bool StructureView::IsBegun() const
{
    // Needs a mistake in shown, for which ShowState has looked before it asks.
    return name && !shown->structure && shown->mistake->text == LoadString(TextId::StructureIsEmpty)
        && (GetFocus() == grid->GetWindow() || IsChild(grid->GetWindow(), GetFocus()));
}

bool StructureView::Commit(Asks asks)
{
    // Returns whether shown is without a mistake, also when nothing is read. Asks::again reads the
    // fields even if nothing was typed, but only while there is a mistake.
    bool const asksAgain = asks == Asks::again && shown->mistake;
    if (isFilling || (!isStale && !asksAgain))
        return !shown->mistake;
    isFilling = true;
    // Accepting the text can bring ContentsChanged and so another Commit, which returns at once
    // because of isFilling. The isStale it leaves behind is cleared after the reading.
    gsAcceptText(grid->GetWindow());
    auto const former = shown->Definition();
    StructureDefinition typed { name ? name->Text() : "", grid->Read() };
    isFilling = isStale = false;
    SetTyping(false);
    // An unchanged name is not looked up, unless the question is to be asked again.
    auto const other = SameName(typed.name, former.name) && !asksAgain
        ? ClassRef()
        : vmFindObject(painter.environment.runtime, painter.entry, typed.name);
    // step lives until Commit returns, so deleting the other structure and storing this one belong
    // to one undo group.
    std::optional<UndoGroup> step;
    if (other && other.cls != shown->structure.cls && MayReplace(other)) {
        step.emplace(site.GetService<UndoManager>(), LoadString(TextId::StructureNameStep));
        DeleteStructure(site, FindStructure(site, other));
    }
    // An equal definition makes no step, except when another structure has just been deleted for
    // its name.
    if (typed == former && !step)
        return !shown->mistake;
    formerEntryPlace.reset();
    // A structure that had no text yet and has lost name and rows again is dropped rather than
    // stored.
    bool const isGivenUp = !shown->text && typed == StructureDefinition();
    shown = isGivenUp ? DropWrongRows(site, shown) : TypeStructure(site, shown, std::move(typed));
    ShowState();
    return !shown->mistake;
}

// A type without a name is no variable yet, and no step.
bool StructureView::TakeBackType()
{
    bool const wasTyping = isTyping;
    auto const former = shown;
    Commit();
    // Commit replaces shown when it takes something over. The same state as before means that
    // nothing but a type can be taken back; isTyping had to be read earlier, as Commit clears it.
    return wasTyping && shown == former && grid->TakeBackType();
}

bool StructureView::MayReplace(ClassRef other) const
{
    auto& runtime = painter.environment.runtime;
    // Only a structure that is not inherited can be replaced, and the second button, No, is the
    // default.
    return vmGetSystemType(runtime, other) == SystemType::Structure && !vmIsInheritedMember(runtime, other)
        && sysMessageBox(painter.environment, window, LoadString(TextId::StructureName),
               MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2, TextId::ReplaceStructure,
               vmGetClassName(runtime, other))
        == IDYES;
}

bool StructureView::MayLeave()
{
    bool const isRight = Commit();
    if (!isRight)
        ShowMistake();
    return isRight;
}

bool StructureView::MayShowOther()
{
    bool const isRight = MayLeave();
    // On top of what MayLeave does, the typing stop begins and gets the way back to the mistake.
    if (!isRight)
        typingStop->Begin([this] { ShowMistake(); });
    return isRight;
}

void StructureView::ShowMistake()
{
    ActivateAndShow();
    // A mistake without a variable concerns the whole structure, so the name is the place to go.
    // The keyboard moves before ShowState, because IsBegun looks at where it is.
    if (shown->mistake->variable) {
        grid->GoToVariable(*shown->mistake->variable, shown->mistake->isInType);
        SetFocus(grid->GetWindow());
    } else if (name) {
        name->Focus();
    }
    ShowState();
}

void StructureView::SetTyping(bool isTypingNow)
{
    // The end of typing does not clear isStale; Commit does so once it has read the fields.
    isStale |= isTypingNow;
    if (std::exchange(isTyping, isTypingNow) != isTypingNow)
        Notify(NotifyCode::TypingChanged);
}

bool StructureView::QueryCloseView()
{
    if (isGlobal) {
        sysShowMessage(painter.environment, TextId::StructureViewStays);
        return false;
    }
    // The question comes only if a mistake remains after the commit.
    if (Commit())
        return true;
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
        return notice.As<NewScript>().viewCode == GetViewCode() ? Begin({}) : Answer::none;
    case NotifyCode::StartDuplicate:
        return notice.As<std::string>() == GetViewCode() ? Begin({ {}, shown->Definition().variables })
                                                         : Answer::none;
    case NotifyCode::IsOpenElsewhere: {
        auto const& location = notice.As<ScriptLocation>();
        // Open in another view asks this before it shows a structure; the answer handled tells it
        // that the structure is on screen here.
        if (location.kind != CodeKind::structure || location.object.cls != shown->structure.cls)
            return Answer::none;
        ActivateAndShow();
        sysShowMessage(painter.environment, TextId::StructureIsOpen);
        return Answer::handled;
    }
    case NotifyCode::ScriptDeleted: {
        auto const& location = notice.As<ScriptLocation>();
        // When Commit deletes another structure for its name, the classes differ and this view
        // keeps its own.
        if (location.kind == CodeKind::structure && location.object.cls == shown->structure.cls)
            Show(std::make_shared<StructureState>());
        return Answer::none;
    }
    case NotifyCode::BeforeSave:
        return LeaveForSave(notice.As<SaveNotice>());
    case NotifyCode::KeepUnfinished:
        KeepUnfinished();
        return Answer::none;
    case NotifyCode::AfterSave:
        ShowState();
        return Answer::none;
    case NotifyCode::LayoutChanging:
        if (MayLeave())
            return Answer::none;
        sysShowMessage(painter.environment, TextId::ScriptHoldsLayout);
        return Answer::refused;
    case NotifyCode::AskUnstored:
        // Here handled means yes: something is being typed, or what was typed is wrong.
        return isTyping || shown->mistake ? Answer::handled : Answer::none;
    case NotifyCode::BeforeUndo:
        // Undo goes back in stages: first a type typed in the entry row, then a moved entry row,
        // and only then a step of the structure. The first two answer refused, so the real undo
        // does not run; the exchange lets the next one through.
        if (TakeBackType())
            return Answer::refused;
        if (!formerEntryPlace)
            break;
        grid->MoveEntryRow(*std::exchange(formerEntryPlace, {}));
        return Answer::refused;
    case NotifyCode::EndTyping:
    case NotifyCode::CommitEdits:
        Commit();
        break;
    case NotifyCode::ViewActivated:
        formerEntryPlace.reset();
        if (GetViewState().active || isStale) // it is left; else the reason is told there already
            PostMessage(window, settle); // it may ask, and the developer is just pressing the mouse there
        break;
    default:
        break;
    }
    return ViewBase::OnNotify(code, notice);
}

Answer StructureView::Open(ScriptLocation const& wanted)
{
    if (wanted.viewCode != GetViewCode() || !GetViewState().ownsCommands)
        return Answer::none;
    auto elsewhere = wanted;
    // Set here because the views that are asked compare the kind.
    elsewhere.kind = CodeKind::structure;
    if (wanted.object.cls == shown->structure.cls) {
        // The structure shown here comes first, then other views are asked, and only if none has
        // it must the present one be fit to leave.
        ActivateAndShow();
    } else if (Notify(NotifyCode::IsOpenElsewhere, &elsewhere) != Answer::handled && MayShowOther()) {
        Show(FindStructure(site, wanted.object));
        ActivateAndShow();
    }
    return Answer::handled;
}

Answer StructureView::Begin(StructureDefinition definition)
{
    if (isGlobal || !GetViewState().ownsCommands)
        return Answer::none;
    if (!MayShowOther())
        return Answer::handled;
    auto next = std::make_shared<StructureState>();
    bool const isCopy = !definition.variables.empty();
    // A copy has rows but neither a class nor a name yet.
    if (isCopy)
        next->rows = std::move(definition);
    Show(std::move(next));
    // Told after Show, whose ShowState withdraws the reason when the state has no mistake.
    if (isCopy)
        reason.Tell(LoadString(TextId::StructureNameMissing), window);
    ActivateAndShow();
    name->Focus();
    return Answer::handled;
}

// Nobody will mend it any more.
void StructureView::KeepUnfinished()
{
    Commit();
    // Each pass mends one mistake, and the limit ends the loop if new ones keep coming. If two
    // variables are mended first and the name is wrong as well, the third pass names it
    // "unsaved_structure3". An empty or global structure whose mistake is in no variable stays as
    // it is.
    auto const most = shown->Definition().variables.size() + 100;
    for (std::size_t tries = 1; shown->mistake && tries < most; ++tries) {
        auto next = shown->Definition();
        if (auto const place = shown->mistake->variable)
            next.variables[*place] = Mended(next.variables[*place], *place);
        else if (!next.variables.empty() && !isGlobal)
            next.name = "unsaved_structure" + (tries > 1 ? std::to_string(tries) : std::string());
        else
            return;
        shown = TypeStructure(site, shown, std::move(next));
    }
}

// A library entry can get a name that its variables do not allow.
Answer StructureView::LeaveForSave(SaveNotice const& notice)
{
    // Read before Commit, which may ask something and so move the keyboard.
    bool const isTypingHere = IsChild(window, GetFocus());
    Commit(Asks::again);
    if (!(isTypingHere ? MayLeave() : MayShowOther()))
        return Answer::refused;
    if (!isGlobal || notice.name.empty())
        return Answer::none;
    auto structure = shown->Definition();
    structure.name = notice.name;
    // The new name is tried on a copy, so shown keeps its own. A structure saved as "s_order" with
    // a variable of type "s_order" would hold itself, and gets a message of its own.
    auto const mistake
        = FindMistake(painter.environment, painter.PaintedClass(), shown->structure, structure);
    if (!mistake)
        return Answer::none;
    bool const isType = std::ranges::any_of(
        structure.variables, [&](auto const& each) { return SameName(each.type, notice.name); });
    TextId const text = isType ? TextId::StructureNamedAsType : TextId {};
    MessageBox(window, isType ? LoadString(text) : mistake->text, LoadString(TextId::StructureName),
        MB_ICONEXCLAMATION, text);
    return Answer::refused;
}

DropEffect StructureView::DragOver(Drag const& drag)
{
    // Drop takes the item out without asking again, so nothing but a structure may be let in here.
    return std::holds_alternative<DraggedStructure>(drag.item) ? DropLink : DropNone;
}

void StructureView::Drop(Drag const& drag)
{
    // Activated first, since Open does nothing in a view that does not own the commands.
    Activate();
    Open({ .object = std::get<DraggedStructure>(drag.item).structure,
        .kind = CodeKind::structure,
        .viewCode = GetViewCode() });
}

Ref<View> CreateStructureView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return MakeView<StructureView>(services, frame, parent);
}
