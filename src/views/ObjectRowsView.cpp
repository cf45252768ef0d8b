/*
 * Keeps a two-column list of objects in step with the painter, in both directions. Notifications
 * mark the rows or the selection as stale and ask for a refresh, which later runs RefreshList to
 * fill the rows and then mark the selected ones. Choices made in the list go through SelectChosen
 * to the painter's selection. Two flags keep the directions from feeding each other: isShowing
 * while the list is being changed, isSelecting while the painter is.
 */
#include "views/ObjectRowsView.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/development/CommandIds.h"
#include "platform/development/DragService.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/system/frame/ToolButton.h"
#include "platform/windows/menus/Menus.h"
#include "surface/ContextMenu.h"
#include "surface/adding/CreateCommands.h"

#include <unordered_map>
#include <unordered_set>

static constexpr unsigned choose = WM_USER + 2; // posted by the view to itself

// The pictures of the tools that make the controls.
class KindPictures {
public:
    KindPictures()
    {
        // Commands that exist only in forms get no picture. emplace keeps the first entry, so if
        // two commands make the same type, the earlier one gives the picture.
        for (auto const& command : createCommands)
            if (!command.onlyInForms) {
                int const picture = AddImage(list, LoadToolPicture(command.id));
                numbers.emplace(command.type, picture);
                numbers.emplace(command.inGridsheet, picture);
            }
        numbers.emplace(SystemType::Window, AddImage(list, LoadToolPicture(CommandId::PasteWindow)));
    }
    ~KindPictures() { DeleteObject(list); }
    // The destructor deletes the image list, so a copy would delete it a second time.
    KindPictures(KindPictures const&) = delete;
    KindPictures& operator=(KindPictures const&) = delete;

    int NumberOf(TypeCode type) const
    {
        // Every non-visual type shares the picture of the user object; other types without an
        // entry get noImage.
        auto const found = numbers.find(
            DescendsFrom(type, SystemType::NonVisualObject) ? TypeCode { SystemType::UserObject } : type);
        return found == numbers.end() ? noImage : found->second;
    }

    ImageList const list = CreateImageList({ 16, 16 });

private:
    std::unordered_map<TypeCode, int> numbers;
};

ObjectRowsView::ObjectRowsView(ServiceRegistry& services, ViewFrame& pane, ViewKind const& kind)
    : ObjectViewBase(services, pane, kind)
    , pictures(std::make_unique<KindPictures>())
{
}

// Defined here because the header only declares KindPictures, and unique_ptr needs the complete
// type to delete it.
ObjectRowsView::~ObjectRowsView() = default;

void ObjectRowsView::OnCreate()
{
    ObjectViewBase::OnCreate();
    MakeList(window, 0, pictures->list);
    int column = 0;
    for (auto const* const caption : { "Control", "Ancestor" })
        list.InsertColumn(column++, { .text = caption, .width = 150 });
    Refresh(true);
}

LRESULT ObjectRowsView::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == choose) {
        // Reset before the selection is taken over, so that a change from now on posts a new
        // message.
        isChoiceComing = false;
        SelectChosen();
        return 0;
    }
    auto const answer = HandleList(message, wParam, lParam);
    if (message == WM_SIZE)
        for (int column = 0; column < 2; ++column)
            list.SetColumnWidth(column, GetClientRect(list).Width() / 2);
    // HandleList sees each message first, and the base class gets only those it gives no answer
    // to. The columns are set after it, each to half the list's client width.
    return answer ? *answer : ObjectViewBase::WindowProc(message, wParam, lParam);
}

Answer ObjectRowsView::OnNotify(NotifyCode code, Notice notice)
{
    if (code == NotifyCode::NamesChanged || code == NotifyCode::AfterSave
        || code == NotifyCode::LayoutChanged)
        Refresh(true);
    else if (code == NotifyCode::SelectionShown && !isSelecting)
        Refresh(false);
    return ObjectViewBase::OnNotify(code, notice);
}

LRESULT ObjectRowsView::OnListNotify(ListViewNotify const& note)
{
    switch (note.header.code) {
    case NM_SETFOCUS:
        Activate();
        break;
    case NM_CLICK:
        // A click below the rows may change no item and so send no LVN_ITEMCHANGED, hence the
        // direct call.
        SelectChosen();
        break;
    case LVN_ITEMCHANGED: // perhaps by a key, and perhaps thousands at once
        // The XOR leaves the bits that have changed, so a mere move of the focus is ignored.
        // Selecting 1000 rows sends 1000 notifications, but the first sets isChoiceComing and only
        // that one posts a message. exchange stands last so that the flag is set only when a
        // message really goes out.
        if ((note.newState ^ note.oldState) & LVIS_SELECTED && !isShowing
            && !std::exchange(isChoiceComing, true))
            PostMessage(window, choose);
        break;
    case NM_DBLCLK:
    case NM_RETURN:
        if (auto const* const object = FirstSelected())
            KVWS_ScriptInvoke(painter, *object);
        break;
    case NM_RCLICK:
        // Done at once and not by the posted message, so that the menu already finds the pressed
        // row selected in the painter.
        SelectChosen();
        ShowMenu(note.at);
        break;
    case LVN_BEGINDRAG:
    case LVN_BEGINRDRAG:
        DragToScript();
        break;
    case LVN_COLUMNCLICK:
        // Any column header switches between the painter's order and the one that Sort makes.
        isSorted = !isSorted;
        areRowsStale = true;
        RefreshList();
        break;
    default:
        break;
    }
    return 0;
}

// Rows

void ObjectRowsView::Refresh(bool withRows)
{
    areRowsStale |= withRows;
    isSelectionStale = true;
    RefreshSoon();
}

void ObjectRowsView::RefreshList()
{
    // Changing the list makes it send LVN_ITEMCHANGED, which must not be taken for a choice of the
    // developer.
    isShowing = true;
    if (std::exchange(areRowsStale, false))
        Fill();
    if (std::exchange(isSelectionStale, false))
        ShowSelection();
    isShowing = false;
}

void ObjectRowsView::Fill()
{
    // Clearing the list loses its selection, so it has to be shown again. RefreshList tests this
    // flag only after Fill for that reason.
    isSelectionStale = true;
    rows = ListedObjects();
    if (isSorted)
        Sort(rows);
    auto& runtime = painter.environment.runtime;
    SetRedraw(list, false);
    list.Clear();
    for (int row = 0; row < static_cast<int>(rows.size()); ++row) {
        auto const& object = *rows[static_cast<std::size_t>(row)];
        auto const name = ShownName(object.GetName());
        auto const ref = object.GetClassRef();
        auto const ancestor = object.LacksAncestor()
            ? vmNameOfMissing(runtime, ref)
            : vmGetClassName(runtime, vmGetUnnestedAncestor(runtime, ref));
        list.Insert({ .item = row, .text = name, .image = pictures->NumberOf(object.GetTypeCode()) });
        list.SetText(row, 1, ancestor);
    }
    SetRedraw(list, true);
}

// Selection

void ObjectRowsView::ShowSelection()
{
    auto const shown = ShownObjects(painter);
    std::unordered_set<ControlObject const*> const selected(shown.begin(), shown.end());
    // Compared as sets, since the painter keeps the order of selecting and the list that of its
    // rows.
    if (auto const chosen = ChosenObjects();
        selected == std::unordered_set<ControlObject const*>(chosen.begin(), chosen.end()))
        return; // the keys go on from the row where they are
    constexpr unsigned both = LVIS_SELECTED | LVIS_FOCUSED;
    int first = -1;
    for (int row = 0; row < static_cast<int>(rows.size()); ++row) {
        auto const* const object = rows[static_cast<std::size_t>(row)];
        // front is reached only if the object is in the set, so the list of shown objects is not
        // empty then.
        bool const isShown = selected.contains(object), isFirst = isShown && object == shown.front();
        auto const state = (isShown ? LVIS_SELECTED : 0U) | (isFirst ? LVIS_FOCUSED : 0U);
        // Only rows that differ are touched, which saves messages in a long list.
        if (list.StateOf(row, both) != state)
            list.SetState(row, state, both);
        first = isFirst ? row : first;
    }
    if (first >= 0)
        list.ScrollInto(first);
}

ObjectRowsView::Objects ObjectRowsView::ChosenObjects() const
{
    Objects chosen;
    for (int row = list.NextSelected(); row >= 0; row = list.NextSelected(row))
        chosen.push_back(rows[static_cast<std::size_t>(row)]);
    return chosen;
}

void ObjectRowsView::SelectChosen()
{
    auto const chosen = ChosenObjects();
    // Until Fill has run, the rows may no longer match the objects in the painter, so nothing is
    // selected from them.
    if (areRowsStale)
        return;
    if (chosen.empty()) {
        Refresh(false); // the surface keeps its selection
        return OnEmptyClick();
    }
    isSelecting = true;
    {
        // The block ends the change while isSelecting is still true, so that what the painter
        // tells on its completion is ignored as well.
        SelectionChange change(painter);
        change.Clear();
        for (auto* const object : chosen)
            change.Add(*object);
    }
    isSelecting = false;
}

ControlObject* ObjectRowsView::FirstSelected() const
{
    int const row = list.NextSelected();
    return row < 0 || areRowsStale ? nullptr : rows[static_cast<std::size_t>(row)];
}

void ObjectRowsView::DragToScript()
{
    auto* const service = painter.services.GetService<DragService>();
    auto const* const object = FirstSelected();
    // Of several selected rows only the first is dragged, as a link to its script.
    if (service && object)
        service->StartDrag(
            ScriptLocation { .object = object->GetClassRef(), .viewCode = ViewCode::script }, DropLink);
}

void ObjectRowsView::ShowMenu(Point at)
{
    auto* const object = FirstSelected();
    // The main object is passed as null. Without a row or a loaded menu, nothing is shown.
    Menu const menu = object ? LoadContextMenu(painter, object->IsMainObject() ? nullptr : object) : Menu();
    if (!menu)
        return;
    EnableMenuItem(
        menu, CommandId::EditPasteHere, MF_BYCOMMAND | MF_GRAYED); // here is no place on the surface
    TrackPopupMenu(GetSubMenu(menu, 0), TPM_RIGHTBUTTON, ClientToScreen(list, at), window);
    DestroyMenu(menu);
}
