#include "platform/editor/SelectionBar.h"

#include <algorithm>

#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Drawing.h"
#include "platform/windows/Input.h"

namespace {

constexpr int firstBox = 1, gap = 2, listHeight = 400;
constexpr Style boxStyle = WS_CHILD | WS_VISIBLE | WS_TABSTOP | WS_VSCROLL | CBS_DROPDOWNLIST
    | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;

std::size_t IndexOf(SelectionBar::List list) { return static_cast<std::size_t>(list); }

}

SelectionBar::SelectionBar(
    Ref<void> const& view, Window viewWindow, Runtime& classes, ScriptContextSink& told)
    : runtime(classes)
    , sink(told)
{
    if (!CreateHeld(view, "KVScriptBar", WS_VISIBLE, viewWindow))
        return;
    Font const font = GetStockFont(DEFAULT_GUI_FONT);
    auto bold = GetLogFont(font);
    bold.weight = 700;
    boldFont = CreateFontIndirect(bold);
    int id = firstBox;
    for (Window& box : boxes) {
        box = CreateWindowEx(0, "ComboBox", {}, boxStyle, 0, 0, 0, listHeight, window, id++);
        SendMessage(box, WM_SETFONT, font);
    }
}

SelectionBar::~SelectionBar() { DeleteObject(boldFont); }

int SelectionBar::Arrange(Rect place)
{
    int const height = GetComboFieldHeight(boxes[0]) + 2 * gap;
    MoveWindow(window, place.left, place.top, place.Width(), height);
    int const half = place.Width() / 2;
    MoveWindow(boxes[0], gap, gap, std::max(half - 2 * gap, 0), listHeight);
    MoveWindow(boxes[1], half, gap, std::max(place.Width() - half - gap, 0), listHeight);
    return height;
}

void SelectionBar::Show(ScriptPlace const& pick)
{
    shown = pick;
    for (auto const list : { List::objects, List::scripts }) {
        SendMessage(Box(list), CB_RESETCONTENT);
        picks[IndexOf(list)].clear();
        isFull[IndexOf(list)] = false;
    }
    if (!pick.object)
        return;
    AddItem(List::objects, vmGetClassName(runtime, pick.object), pick);
    if (pick.script != noScript)
        AddItem(List::scripts, ScriptText(pick.script), pick);
    for (Window const box : boxes)
        SendMessage(box, CB_SETCURSEL, 0);
}

void SelectionBar::ForgetNames()
{
    isFull[IndexOf(List::objects)] = false;
    Window const box = Box(List::objects);
    if (shown.object
        && GetComboText(box, static_cast<int>(SendMessage(box, CB_GETCURSEL)))
            != vmGetClassName(runtime, shown.object))
        Show(ScriptPlace(shown));
}

void SelectionBar::OpenDropDown(List list)
{
    SetFocus(Box(list));
    SendMessage(Box(list), CB_SHOWDROPDOWN, true);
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
    bool const isOpen = SendMessage(Box(list), CB_GETDROPPEDSTATE); // and nothing is chosen yet
    if (isOpen || (code != CBN_SELCHANGE && code != CBN_CLOSEUP))
        return;
    auto const selected = static_cast<std::size_t>(SendMessage(Box(list), CB_GETCURSEL));
    if (selected >= picks[IndexOf(list)].size())
        return;
    auto const pick = picks[IndexOf(list)][selected];
    auto const before = shown;
    if (pick == before || (list == List::objects && pick.object == before.object))
        return;
    sink.OnScriptContextChange(pick);
    if (window && shown == before)
        Show(before);
}

// Lists are made when somebody looks at them: a window may have thousands of controls.
void SelectionBar::Fill(List list)
{
    if (std::exchange(isFull[IndexOf(list)], true) || !shown.object)
        return;
    std::vector<std::pair<std::string, ScriptPlace>> items;
    if (list == List::objects)
        for (auto const object : ObjectsOfEntry())
            items.emplace_back(vmGetClassName(runtime, object), ScriptPlace { object });
    else
        for (auto const id : vmGetScriptIds(runtime, shown.object))
            if (id != createEvent && id != destroyEvent)
                items.emplace_back(ScriptText(id), ScriptPlace { shown.object, id });
    auto const first = items.begin() + (list == List::objects && !items.empty()); // the painted object itself
    std::sort(
        first, items.end(), [](auto const& a, auto const& b) { return compareNames(a.first, b.first) < 0; });

    SendMessage(Box(list), CB_RESETCONTENT);
    picks[IndexOf(list)].clear();
    for (auto const& [text, pick] : items)
        AddItem(list, text, pick);
    auto const isShown = [&](ScriptPlace const& pick) {
        return pick.object == shown.object && (list == List::objects || pick.script == shown.script);
    };
    auto const& all = picks[IndexOf(list)];
    auto const found = std::ranges::find_if(all, isShown);
    SendMessage(Box(list), CB_SETCURSEL, found == all.end() ? -1 : found - all.begin());
}

void SelectionBar::AddItem(List list, std::string const& text, ScriptPlace const& pick)
{
    SendMessage(Box(list), CB_ADDSTRING, {}, text.c_str());
    picks[IndexOf(list)].push_back(pick);
}

std::vector<ClassRef> SelectionBar::ObjectsOfEntry() const
{
    auto main = shown.object;
    for (auto outer = vmGetEnclosingClass(runtime, main); outer; outer = vmGetEnclosingClass(runtime, main))
        main = outer;
    std::vector<ClassRef> objects { main };
    for (auto const kind : { SystemType::SurfaceObject, SystemType::NonVisualObject, SystemType::Menu })
        for (auto const& [name, object] : vmListClassesOfKind(runtime, main.entry, kind))
            if (object != main && !name.empty() && name.front() != deletedMark && !sameName(name, "mdi_1"))
                objects.push_back(object);
    return objects;
}

std::string SelectionBar::ScriptText(ScriptId id) const
{
    return libFormatPrototype(vmGetScriptPrototype(runtime, shown.object, id));
}

// What has a script stands out.
void SelectionBar::DrawItem(DrawItemStruct const& item) const
{
    auto const list = static_cast<List>(item.controlId - firstBox);
    auto const& all = picks[IndexOf(list)];
    auto& context = *item.context;
    bool const isSelected = item.itemState & ODS_SELECTED;
    FillRect(context, item.rect, GetSysColorBrush(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (item.itemId < 0 || static_cast<std::size_t>(item.itemId) >= all.size())
        return;
    auto const& [object, script] = all[static_cast<std::size_t>(item.itemId)];
    bool const hasScript = list == List::objects ? vmClassHasScripts(runtime, object)
                                                 : vmScriptExists(runtime, object, script);
    if (hasScript)
        SelectObject(context, boldFont);
    SetBkMode(context, TRANSPARENT);
    SetTextColor(context, GetSysColor(isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    TextOut(context, item.rect.TopLeft() + Point { 2, 0 }, GetComboText(item.window, item.itemId));
}
