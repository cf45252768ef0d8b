/*
 * Lets the user choose an object, one of its scripts or declarations, and a level of ancestry from
 * three drop-down boxes. Show puts only the current entry in each box, and Fill makes the whole
 * list when a box gets the focus or opens. A choice goes through OnNotice and Choose to the sink,
 * which decides whether the context changes. The bar draws the rows itself: LookOf finds a row's
 * text, font and picture by its index in Items, which therefore has to match the box's own order.
 */
#include "platform/editor/SelectionBar.h"

#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/drawing/DrawText.h"
#include "platform/drawing/Drawing.h"
#include "platform/drawing/PackedPictures.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>

namespace {

constexpr int firstBox = 1, gap = 2, listHeight = 400;
constexpr int pictureSize = 13, pictureRoom = pictureSize + 3;
constexpr int shares[] = { 40, 40, 20 }; // per cent
constexpr Style boxStyle = WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST
    | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
constexpr SelectionBar::List lists[]
    = { SelectionBar::List::objects, SelectionBar::List::scripts, SelectionBar::List::levels };

constexpr char functions[] = "(Functions)", declarations[] = "(Declarations)";

std::size_t IndexOf(SelectionBar::List list) { return static_cast<std::size_t>(list); }

// All declarations are one sort, as the objects box has a single entry for them.
bool IsOfSameSort(CodeKind a, CodeKind b) { return a == b || (IsDeclaration(a) && IsDeclaration(b)); }

}

SelectionBar::SelectionBar(
    Ref<void> const& view, Window viewWindow, Environment const& shell, ScriptContextSink& told, Shows what)
    : environment(shell)
    , runtime(shell.runtime)
    , sink(told)
    , shows(what)
{
    if (!CreateHeld(view, "KVScriptBar", WS_VISIBLE, viewWindow))
        return;
    Font const font = GetStockFont(DEFAULT_GUI_FONT);
    auto bold = GetLogFont(font);
    bold.weight = 700;
    boldFont = CreateFontIndirect(bold);
    pictures = CreateImageList({ pictureSize, pictureSize });
    AddImageStrip(pictures, GetPackedPicture("ScriptPlaces"));
    // The numbers follow the order of the boxes, so that a control number minus firstBox gives the
    // List in messages.
    int id = firstBox;
    for (auto& box : boxes) {
        // The height of a combo box includes its opened list, hence 400 and not the height of the
        // field.
        box = ComboBox(CreateWindowEx(0, "ComboBox", {}, boxStyle, 0, 0, 0, listHeight, window, id++));
        SetFont(box, font);
    }
}

SelectionBar::~SelectionBar()
{
    // Only what the constructor made is deleted; the normal font is a stock one and belongs to the
    // system.
    DeleteObject(boldFont);
    DeleteObject(pictures);
}

int SelectionBar::Arrange(Rect place)
{
    int const height = boxes[0].FieldHeight() + 2 * gap;
    MoveWindow(window, place.left, place.top, place.Width(), height);
    int const room = std::max(place.Width() - gap, 0);
    int left = 0, share = 0;
    for (auto const list : lists) {
        // Shares are summed before dividing, so rounding leaves no gaps between boxes: a width of
        // 502 gives a room of 500, right edges at 200, 400 and 500, and boxes 198, 198 and 98
        // wide.
        share += shares[IndexOf(list)];
        int const right = room * share / 100;
        MoveWindow(Box(list), left + gap, gap, std::max(right - left - gap, 0), listHeight);
        left = right;
    }
    return height;
}

void SelectionBar::Show(ScriptPlace const& place, ClassRef ancestor)
{
    shown = place;
    shownAncestor = ancestor;
    // The lists on hand belong to the former place, so the next focus or opening has to make them
    // anew.
    std::ranges::fill(isFull, false);
    auto const only = [&](List list, bool isThere, auto const& item) {
        SetItems(list, isThere ? std::vector<Item> { item() } : std::vector<Item>());
    };
    // An event or function without a number is no open script, and then the other two boxes stay
    // empty.
    bool const isOpen = place.object && (place.script != noScript || IsDeclaration(place.kind));
    only(List::objects, static_cast<bool>(place.object), [&] { return ObjectItem(); });
    only(List::scripts, isOpen, [&] { return ScriptItem(place); });
    only(List::levels, isOpen, [&] { return LevelItem(ancestor ? ancestor : place.object); });
}

// Bold type and pictures are worked out while drawing, so painting again is enough after a script
// was added or removed.
void SelectionBar::Redraw()
{
    for (Window const box : boxes)
        InvalidateRect(box);
}

void SelectionBar::OpenDropDown(List list)
{
    // Gaining the focus already fills the list, before it opens.
    SetFocus(Box(list));
    Box(list).ShowList(true);
}

LRESULT SelectionBar::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_COMMAND && lParam) {
        OnNotice(static_cast<List>(LOWORD(wParam) - firstBox), HIWORD(wParam));
        return 0;
    }
    if (message == WM_DRAWITEM) {
        DrawItem(*RecordAt<DrawItemStruct>(lParam));
        return 1;
    }
    if (message == WM_MEASUREITEM) {
        MeasureItem(*RecordAt<MeasureItemStruct>(lParam));
        return 1;
    }
    if (message == WM_ERASEBKGND) {
        FillRect(*RecordAt<DeviceContext>(wParam), GetClientRect(window), GetSysColorBrush(COLOR_BTNFACE));
        return 1;
    }
    return HeldWindow::OnMessage(message, wParam, lParam);
}

void SelectionBar::OnNotice(List list, int code)
{
    if (code == CBN_SETFOCUS || code == CBN_DROPDOWN)
        return Fill(list);
    bool const isOpen = Box(list).IsListShown(); // and nothing is chosen yet
    // Arrow keys in an open list change the selection at each step, so a choice counts only once
    // the list is closed. In a closed box CBN_SELCHANGE alone tells of it.
    if (isOpen || (code != CBN_SELCHANGE && code != CBN_CLOSEUP))
        return;
    auto const selected = static_cast<std::size_t>(Box(list).Selected());
    // No selection is -1, which as an unsigned index fails the size check. The place is copied
    // because the sink may call Show, which replaces the items it lies in.
    if (selected < Items(list).size() && !IsShown(list, Items(list)[selected].place))
        Choose(list, ScriptPlace(Items(list)[selected].place));
    else if (code == CBN_CLOSEUP)
        sink.OnSameChosen();
}

void SelectionBar::Choose(List list, ScriptPlace const& place)
{
    auto const before = shown;
    auto const ancestorBefore = shownAncestor;
    if (list == List::levels)
        sink.OnLevelChange(place.object);
    else
        sink.OnScriptContextChange(place);
    // If the sink kept the old context, the box still displays the refused entry, and Show sets it
    // back. The window is checked first because the sink's call may have closed it.
    if (window && shown == before && shownAncestor == ancestorBefore)
        Show(before, ancestorBefore);
}

bool SelectionBar::IsShown(List list, ScriptPlace const& place) const
{
    switch (list) {
    case List::objects:
        return place.object == shown.object && IsOfSameSort(place.kind, shown.kind);
    case List::scripts:
        return place == shown;
    default:
        return place.object == (shownAncestor ? shownAncestor : shown.object);
    }
}

// Lists are made when somebody looks at them: a window may have thousands of controls.
void SelectionBar::Fill(List list)
{
    // The mark is set at once, so the opening that follows the focus does not make the list again.
    if (std::exchange(isFull[IndexOf(list)], true) || !shown.object)
        return;
    SetItems(list,
        list == List::objects       ? ListObjects()
            : list == List::scripts ? ListScripts()
                                    : ListLevels());
}

void SelectionBar::SetItems(List list, std::vector<Item> next)
{
    // Row numbers in the box are used as indexes into Items, so both are filled in one order, and
    // the box style must not ask for sorting.
    Items(list) = std::move(next);
    Box(list).Clear();
    for (auto const& item : Items(list))
        Box(list).Add(item.text);
    auto const found
        = std::ranges::find_if(Items(list), [&](Item const& item) { return IsShown(list, item.place); });
    Box(list).Select(found == Items(list).end() ? -1 : static_cast<int>(found - Items(list).begin()));
}

// The painted object comes first, then what it has as a whole, then the objects on it.
std::vector<SelectionBar::Item> SelectionBar::ListObjects() const
{
    // From an object inside another this climbs to the outermost one, so the list is built around
    // the same object whichever part is shown.
    auto const main = PlaceOf(runtime, shown.object, CodeKind::function).object;
    bool const isFunction = IsFunctionObject(runtime, main);
    auto const firstDeclaration = isFunction ? CodeKind::globalVariables : CodeKind::instanceVariables;
    std::vector<Item> objects;
    if (shows == Shows::everything) {
        if (!isFunction)
            objects.push_back({ sink.ShownNameOf(main), { main } });
        objects.push_back({ functions, { main, noScript, CodeKind::function } });
    }
    objects.push_back({ declarations, { main, noScript, firstDeclaration } });
    if (shows == Shows::declarations)
        return objects;
    // The fixed entries stay on top, as sorting starts behind them. An index survives the growth
    // of the vector, where an iterator might not.
    auto const before = std::ssize(objects);
    for (auto const kind : { SystemType::SurfaceObject, SystemType::NonVisualObject, SystemType::Menu })
        for (auto const& [name, object] : vmListClassesOfKind(runtime, main.entry, kind))
            if (object != main && !name.empty() && name.front() != deletedMark && !SameName(name, "mdi_1"))
                objects.push_back({ name, { object } });
    for (auto const& orphan : vmGetOrphans(runtime, main.entry))
        if (orphan.isWhole && !orphan.scripts.empty())
            objects.push_back({ vmGetClassName(runtime, orphan.object), { orphan.object } });
    std::sort(objects.begin() + before, objects.end(),
        [](auto const& a, auto const& b) { return CompareTexts(a.text, b.text) < 0; });
    return objects;
}

std::vector<SelectionBar::Item> SelectionBar::ListScripts() const
{
    std::vector<Item> scripts;
    auto const object = shown.object;
    if (IsDeclaration(shown.kind)) {
        for (auto const& place : ListDeclarations(environment, object))
            scripts.push_back(ScriptItem(place));
        return scripts;
    }
    bool const areEvents = shown.kind == CodeKind::event;
    for (auto const id : areEvents ? vmGetScriptIds(runtime, object) : vmGetFunctionTable(runtime, object)) {
        auto const prototype = vmGetScriptPrototype(runtime, object, id);
        // A function is left out if it is not listed or is an ancestor's private one; events go by
        // their number alone.
        bool const isHidden
            = !prototype.listed || (prototype.inherited && prototype.access == Access::Private);
        if (areEvents ? id != createEvent && id != destroyEvent : !isHidden)
            scripts.push_back(ScriptItem({ object, id, shown.kind }));
    }
    std::ranges::sort(scripts, [](auto const& a, auto const& b) { return CompareTexts(a.text, b.text) < 0; });
    return scripts;
}

std::vector<SelectionBar::Item> SelectionBar::ListLevels() const
{
    std::vector<Item> levels;
    for (auto const object : FindScriptLevels(runtime, shown))
        levels.push_back(LevelItem(object));
    return levels;
}

SelectionBar::Item SelectionBar::LevelItem(ClassRef object) const
{
    auto const owner = OwnerOf(environment, { object, noScript, shown.kind });
    auto name = sink.ShownNameOf(owner);
    // The outer object's name in front tells the levels apart, as in w_base::cb_ok.
    if (vmIsInheritedMember(runtime, shown.object)
        && vmGetEnclosingClass(runtime, owner)) // all have one name
        name = sink.ShownNameOf(PlaceOf(runtime, owner, CodeKind::function).object) + "::" + name;
    return { std::move(name), { object } };
}

SelectionBar::Item SelectionBar::ObjectItem() const
{
    return { shown.kind == CodeKind::event     ? sink.ShownNameOf(shown.object)
            : shown.kind == CodeKind::function ? functions
                                               : declarations,
        shown };
}

SelectionBar::Item SelectionBar::ScriptItem(ScriptPlace const& place) const
{
    auto const declaration = std::ranges::find(allDeclarations, place.kind, &Declaration::kind);
    return { declaration != std::end(allDeclarations)
            ? std::string(declaration->name)
            : FormatWholePrototype(vmGetScriptPrototype(runtime, place.object, place.script)),
        place };
}

// Decides on bold type: for a level, whether it has the shown script; for a script, whether the
// object has a text of its own for it; for an object, whether it has any events or functions
// written. A declaration without a script number stays plain in the objects and scripts boxes.
bool SelectionBar::HasScript(List list, ScriptPlace const& place) const
{
    if (list == List::levels)
        return vmScriptExists(runtime, place.object, shown.script);
    if (list == List::scripts || IsDeclaration(place.kind))
        return place.script != noScript && vmScriptExists(runtime, place.object, place.script);
    return vmClassHasScripts(runtime, place.object, place.kind == CodeKind::function);
}

// Its own text, its own and an ancestor's, an ancestor's
int SelectionBar::PictureOf(ScriptPlace const& place) const
{
    bool const isAbove = HasScriptAbove(runtime, place.object, place.script);
    // The flag serves as the picture's index: 0 for its own text alone, 1 for both, 2 for an
    // ancestor's alone, and noImage for neither.
    return vmScriptExists(runtime, place.object, place.script) ? isAbove : isAbove ? 2 : noImage;
}

SelectionBar::Look SelectionBar::LookOf(int box, int number) const
{
    auto const list = static_cast<List>(box - firstBox);
    auto const index = static_cast<std::size_t>(number);
    // The system draws an empty box with the row number -1, which has no item.
    if (number < 0 || index >= Items(list).size())
        return {};
    auto const& [text, place] = Items(list)[index];
    bool const hasPicture = list == List::scripts && !IsDeclaration(place.kind);
    return { text, HasScript(list, place) ? boldFont : GetStockFont(DEFAULT_GUI_FONT),
        hasPicture ? std::optional(PictureOf(place)) : std::nullopt };
}

void SelectionBar::MeasureItem(MeasureItemStruct& item) const
{
    auto const look = LookOf(item.controlId, item.itemId);
    item.itemWidth = GetTextExtentPoint(look.font, look.text).width + (look.picture ? pictureRoom : 0);
}

void SelectionBar::DrawItem(DrawItemStruct const& item) const
{
    auto& context = *item.context;
    bool const isSelected = item.itemState & ODS_SELECTED;
    FillRect(context, item.rect, GetSysColorBrush(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    auto const look = LookOf(item.controlId, item.itemId);
    SelectObject(context, look.font);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    Rect room { item.rect.left + 2, item.rect.top, item.rect.right, item.rect.bottom };
    if (look.picture) {
        DrawImage(context, pictures, *look.picture, room.TopLeft());
        room.left += pictureRoom;
    }
    // DT_NOPREFIX shows an ampersand as it is, and a text too long for the box ends in dots.
    DrawText(context, look.text, room, DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
}
