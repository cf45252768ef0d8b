/*
 * Shows the members of one object as rows of a list, and opens, copies, pastes, deletes and drags
 * them. What sets events, functions and structures apart comes mostly from a MemberKind, through
 * its codes and function pointers. Notices lead to Refresh, which marks the rows as stale;
 * RefreshList then has Fill fetch, sort and show them anew. In between, the rows may lag behind
 * the object, so Selected gives null. The selection is remembered in wanted by object and script,
 * not by row number, so that it outlives a change of rows.
 */
#include "views/MemberListView.h"

#include "KVUDO90.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/ScriptCommand.h"
#include "platform/CodePage.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/system/Settings.h"
#include "platform/system/StatusText.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/menus/Menus.h"
#include "resources/TextIds.h"
#include "surface/ContextMenu.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/TypedScripts.h"
#include "views/ListPane.h"

#include <algorithm>

// Bits of the flags
enum { scriptedFirst = 1, ownFirst = 2 };

// Negative when a goes before b. Ownership is weighed before scripts, and the text decides where
// the flags leave two rows equal. With both flags set (3), an own member without a script stands
// above an inherited one with a script; with scriptedFirst alone (1) the two change places.
int KVWS_FunctionCompare(MemberRow const& a, MemberRow const& b, int flags)
{
    if (flags & ownFirst && a.isInherited != b.isInherited)
        return a.isInherited ? 1 : -1;
    if (flags & scriptedFirst && a.isUnscripted != b.isUnscripted)
        return a.isUnscripted ? 1 : -1;
    return CompareTexts(a.text, b.text);
}

namespace {

constexpr std::size_t longestLine = 235;

// Travels through the ClipStore as one std::any: Copy packs it and Paste casts back to this very
// type, so the two must change together.
struct CopiedMember {
    std::any stored;
    std::vector<TypedScript> typed = {}; // which its class does not have yet
};

class MemberListView final
    : public ViewBase
    , ListPane {
public:
    // Needs a PainterRecord among the services, which CreateMemberListView makes sure of. The
    // MemberKind is kept by reference and must outlive the view.
    MemberListView(ServiceRegistry& services, ViewFrame& pane, MemberKind const& members)
        : ViewBase(services, pane, members.view)
        , kind(members)
        , painter(*services.GetService<PainterRecord>())
        , pictures(CreateImageList(kind.pictureSize))
    {
        AddImageStrip(pictures, GetPackedPicture(kind.pictures));
    }
    ~MemberListView() override { DeleteObject(pictures); }

private:
    void OnCreate() override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    LRESULT OnListNotify(ListViewNotify const&) override;

    Answer OnNotify(NotifyCode, Notice) override;
    void Follow(ListRefresh const&);
    void FollowMember(AppliedPrototype const&);

    void Refresh();
    void RefreshList() override;
    void Fill();
    void Select(int row);

    void GetEditStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;
    MemberRow const* Selected() const;
    ScriptLocation LocationOf(MemberRow const&) const;
    bool Copy(MemberRow const&);
    void Paste();
    void Drag();
    void ShowMenu(Point);

    MemberKind const& kind;
    PainterRecord& painter;
    ImageList const pictures;
    ClassRef object; // whose members are listed
    std::vector<MemberRow> rows; // as the list shows them
    // Kept apart from the rows, since FollowMember can name a member here before the list shows
    // it.
    MemberRow wanted; // the one that is selected, or will be: by its object and script
    // Set by Refresh and cleared near the end of Fill. While it is set, changes of the list's
    // selection leave wanted alone.
    bool isStale = false;
    StatusText const refusal { painter.environment, StatusKind::message }; // of a paste
};

void MemberListView::OnCreate()
{
    MakeList(window, LVS_SINGLESEL | LVS_NOCOLUMNHEADER, pictures);
    list.InsertColumn(0, {});
    // A list that follows the selection still falls back on the painted object when nothing is
    // selected. With neither there, object stays empty and Fill shows no rows.
    if (auto const* const shown = kind.followsSelection && painter.selectionList.First()
            ? painter.selectionList.First()
            : painter.mainObject)
        object = shown->GetClassRef();
    Refresh();
}

LRESULT MemberListView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // An empty answer means that the message is not the list's, or that the view is to handle it
    // as well.
    auto const answer = HandleList(message, wParam, lParam);
    return answer ? *answer : ViewBase::WindowProc(message, wParam, lParam);
}

LRESULT MemberListView::OnListNotify(ListViewNotify const& note)
{
    switch (note.header.code) {
    case NM_SETFOCUS:
        Activate();
        break;
    case LVN_ITEMCHANGED:
        // Taken when a row gains the selection, not when it loses it. While the rows are stale,
        // the notices come from Fill clearing and selecting, and would overwrite the member it is
        // looking for.
        if (note.newState & ~note.oldState & LVIS_SELECTED && !isStale)
            wanted = rows[static_cast<std::size_t>(note.item)];
        if ((note.newState ^ note.oldState) & LVIS_SELECTED)
            sysUpdateCommandStates(painter.environment, window);
        break;
    case LVN_ITEMACTIVATE:
        RunEditCommand(CommandId::OpenSelected);
        break;
    case NM_RCLICK:
        ShowMenu(note.at);
        break;
    case LVN_BEGINDRAG:
    case LVN_BEGINRDRAG:
        Drag();
        break;
    default:
        break;
    }
    return 0;
}

// What the others tell

Answer MemberListView::OnNotify(NotifyCode code, Notice notice)
{
    switch (code) {
    case NotifyCode::RefreshList:
        // Several lists hear this notice; the code tells which one is meant.
        if (notice.As<ListRefresh>().viewCode == kind.view.code)
            Follow(notice.As<ListRefresh>());
        return Answer::none;
    case NotifyCode::PrototypeApplied:
        FollowMember(notice.As<AppliedPrototype>());
        return Answer::none;
    case NotifyCode::ScriptDeleted:
    case NotifyCode::NamesChanged:
        Refresh();
        return Answer::none;
    case NotifyCode::AskObject:
        // Without an object, or while another view is active, the question is left for others to
        // answer.
        if (!GetViewState().active || !object)
            return Answer::none;
        notice.As<ClassRef>() = object;
        return Answer::handled;
    case NotifyCode::AfterSave:
        // Saving can change what the reference must point to, so object is brought up to date
        // before the rows are fetched through it.
        notice.As<SaveNotice>().Follow(object);
        Refresh();
        return Answer::none;
    case NotifyCode::ViewActivated:
        refusal.Withdraw();
        return ViewBase::OnNotify(code, notice);
    default:
        return ViewBase::OnNotify(code, notice);
    }
}

// The selection tells another object; who has changed a script only tells that.
void MemberListView::Follow(ListRefresh const& told)
{
    // Being told of the object already shown costs no refresh. Without onlyIfChanged the rows are
    // fetched again even for the same object, as a script of it may have changed.
    if (told.onlyIfChanged && told.object == object)
        return;
    // A list bound to the painted object keeps its own object here, but is refreshed all the same.
    if (told.onlyIfChanged && kind.followsSelection)
        object = told.object;
    Refresh();
}

void MemberListView::FollowMember(AppliedPrototype const& applied)
{
    // Moves the selection to a member that had no script before, or keeps it on the selected one
    // when its script is replaced: if wanted names script A and A has become B, Fill looks for B.
    // A change to another member leaves wanted as it is.
    if (applied.object == object && (applied.previous == noScript || applied.previous == wanted.script))
        wanted = { .object = object, .script = applied.script };
    Refresh();
}

// Rows

void MemberListView::Refresh()
{
    // The mark comes first, as RefreshList does nothing without it. The rows themselves stay until
    // Fill runs, so a pointer from Selected still holds when a command sets off a notice.
    isStale = true;
    RefreshSoon();
}

void MemberListView::RefreshList()
{
    if (isStale)
        Fill();
}

void MemberListView::Fill()
{
    auto next = object ? kind.list(painter.environment.runtime, object) : std::vector<MemberRow>();
    int const flags = sysGetSettingInt(painter.environment, "kv", "SortAlphabeticallyByText", scriptedFirst);
    std::ranges::sort(
        next, [&](auto const& a, auto const& b) { return KVWS_FunctionCompare(a, b, flags) < 0; });
    // If the same rows come back in the same order, the list is not rebuilt and keeps its scroll
    // position.
    if (next != rows) {
        // Both must be read before Clear, which empties the list and its selection.
        int const top = list.TopItem(), former = list.NextSelected();
        SetRedraw(list, false);
        list.Clear();
        rows = std::move(next);
        for (int row = 0; row < std::ssize(rows); ++row) {
            auto const& member = rows[static_cast<std::size_t>(row)];
            auto line = std::string(CutAtCharacter(member.text, longestLine));
            // The dots show that something was cut. The row keeps its full text, so the comparison
            // above also sees changes beyond the cut.
            line += line.size() < member.text.size() ? "..." : "";
            list.Insert({ .item = row, .text = line, .image = member.picture });
        }
        list.SetColumnWidth(0, LVSCW_AUTOSIZE);
        // The list scrolls no further than it must. Going to the end first makes the next call
        // scroll upwards, which brings the former top row to the top edge instead of the bottom
        // one.
        list.ScrollInto(static_cast<int>(std::ssize(rows)) - 1);
        list.ScrollInto(top);
        Select(former);
        SetRedraw(list, true);
    } else {
        // With -1 as the former row, a wanted member that is missing selects nothing, while one
        // that is present is selected, for instance after FollowMember.
        Select(-1);
    }
    // Cleared after Clear and Select, whose notices must not touch wanted, and before the command
    // states are asked for, since Selected gives null until then.
    isStale = false;
    sysUpdateCommandStates(painter.environment, window);
}

// The member that was selected, or what has moved up into its place.
void MemberListView::Select(int former)
{
    auto const same = std::ranges::find_if(
        rows, [&](auto const& row) { return row.object == wanted.object && row.script == wanted.script; });
    // If the last of five rows (4) is gone, min(4, 3) selects row 3; if row 2 is gone, row 2 is
    // selected again and holds the next member. An empty list gives -1.
    auto row = same == rows.end() ? std::min(former, static_cast<int>(std::ssize(rows)) - 1)
                                  : static_cast<int>(same - rows.begin());
    if (row < 0)
        return;
    constexpr unsigned both = LVIS_SELECTED | LVIS_FOCUSED;
    list.SetState(row, both, both);
    list.ScrollInto(row);
    // Set here because OnListNotify passes over selection changes while the rows are stale.
    wanted = rows[static_cast<std::size_t>(row)];
}

// Commands

void MemberListView::GetEditStates(CommandStateTable& table) const
{
    auto const* const selected = Selected();
    for (int const command :
        { CommandId::OpenSelected, CommandId::EditCut, CommandId::EditCopy, CommandId::EditDuplicate })
        table.Add(command, selected);
    // Inherited members can be copied but not removed from here. RunEditCommand tests this again,
    // and cutting one merely copies it.
    for (int const command : { CommandId::EditDelete, CommandId::ScriptDelete })
        table.Add(command, selected && !selected->isInherited);
    table.Add(CommandId::EditPaste, object && IsClipboardFormatAvailable(kind.clip));
}

bool MemberListView::RunEditCommand(int command)
{
    refusal.Withdraw();
    auto const* const selected = Selected();
    switch (command) {
    case CommandId::OpenSelected:
        if (selected)
            OpenScript(painter, LocationOf(*selected));
        return true;
    case CommandId::EditDuplicate:
        if (selected) {
            OpenScript(painter, LocationOf(*selected));
            Notify(NotifyCode::StartDuplicate, std::string(kind.declarer));
        }
        return true;
    case CommandId::EditCopy:
    case CommandId::EditCut:
        // Removal depends on a successful copy: if the clipboard is in use, a cut leaves the
        // member in place.
        if (selected && Copy(*selected) && command == CommandId::EditCut && !selected->isInherited)
            kind.remove(site, *selected);
        return true;
    case CommandId::EditDelete:
    case CommandId::ScriptDelete:
        if (selected && !selected->isInherited)
            kind.remove(site, *selected);
        return true;
    case CommandId::EditPaste:
        Paste();
        return true;
    default:
        return false;
    }
}

MemberRow const* MemberListView::Selected() const
{
    int const row = list.NextSelected();
    return row < 0 || isStale || rows.empty() ? nullptr : &rows[static_cast<std::size_t>(row)];
}

ScriptLocation MemberListView::LocationOf(MemberRow const& row) const
{
    return { .object = row.object, .script = row.script, .kind = kind.code, .viewCode = kind.receiver };
}

bool MemberListView::Copy(MemberRow const& row)
{
    CopiedMember copy { kind.copy(site, row) };
    // Structures have no script, and the service may be absent; then typed stays empty.
    if (auto const* const typed = site.GetService<TypedScripts>(); typed && row.script != noScript)
        copy.typed = typed->Copy(row.object, row.script);
    bool const isCopied = ClipStore::Put(painter.frameWindow, kind.clip, std::move(copy));
    if (!isCopied)
        MessageBeep(); // the clipboard is in use
    return isCopied;
}

void MemberListView::Paste()
{
    if (!object || !IsClipboardFormatAvailable(kind.clip))
        return;
    // The clipboard offers the format to other processes too, but the stored std::any lives in the
    // memory of the one that copied it.
    if (!ClipStore::IsOffered(kind.clip)) {
        sysMessageBox(painter.environment, window, LoadString(*kind.view.title), MB_ICONEXCLAMATION,
            TextId::MemberOfOtherProcess);
        return;
    }
    auto const copy = std::any_cast<CopiedMember>(ClipStore::Stored());
    // Typed scripts follow once the member has been pasted. On failure a kind without a text for
    // it stays silent; otherwise the text stands until the next command or activation.
    if (kind.paste(site, object, copy.stored)) {
        if (auto* const typed = site.GetService<TypedScripts>())
            typed->Paste(object, copy.typed);
    } else if (kind.alreadyThere != TextId {}) {
        refusal.Tell(LoadString(kind.alreadyThere));
    }
}

void MemberListView::Drag()
{
    auto* const service = site.GetService<DragService>();
    auto const* const selected = Selected();
    if (!service || !selected)
        return;
    // A structure is an object itself and goes by its reference; other members need object and
    // script together.
    if (kind.code == CodeKind::structure)
        service->StartDrag(DraggedStructure { selected->object }, DropLink);
    else
        service->StartDrag(LocationOf(*selected), DropLink);
}

void MemberListView::ShowMenu(Point at)
{
    Activate();
    Menu const menu = LoadMenu(kind.menu);
    Menu const popup = GetSubMenu(menu, 0);
    GreyContextMenu(painter, popup);
    if (auto const* const selected = Selected(); selected && selected->isInherited)
        for (int const command : { CommandId::EditCut, CommandId::EditCopy })
            EnableMenuItem(popup, command, MF_BYCOMMAND | MF_GRAYED);
    TrackPopupMenu(popup, TPM_RIGHTBUTTON, ClientToScreen(list, at), window);
    // Destroys the popup too, which belongs to the menu it was taken from.
    DestroyMenu(menu);
}

}

Ref<View> CreateMemberListView(
    MemberKind const& kind, ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    // The constructor dereferences the PainterRecord untested, so without one no view is made.
    return services.GetService<PainterRecord>() ? MakeView<MemberListView>(services, frame, parent, kind)
                                                : nullptr;
}
