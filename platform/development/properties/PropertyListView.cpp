#include "platform/development/properties/PropertyListView.h"

#include "platform/development/Environment.h"
#include "platform/development/FieldCommands.h"
#include "platform/development/PropertyViews.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/properties/LinePainter.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int helpHeight = 50;
constexpr int leastListHeight = 100; // below it there is no room for help

}

Ref<View> devCreatePLView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    auto const view = std::make_shared<PropertyListView>(services, frame);
    return view->Create(parent) ? view : nullptr;
}

PropertyListView::PropertyListView(ServiceRegistry& services, ViewFrame& pane)
    : CommandView(services, pane, ViewCode::properties)
{
    frame.SetShortTitle("Properties");
    ShowTitle();
}

bool PropertyListView::Create(Window parent)
{
    if (!CreateHeld(shared_from_this(), "kvpropertyview", WS_VISIBLE | WS_CLIPSIBLINGS, parent)
        || !list.Create(shared_from_this(), window)) {
        LeaveTurns();
        return false;
    }
    self = shared_from_this();
    JoinTurns();
    Notify(NotifyCode::LayoutChanged); // painters show their selection then
    return true;
}

bool PropertyListView::QueryCloseView()
{
    list.Apply();
    return true;
}

std::string PropertyListView::GetLayoutString() const { return list.Entries().FoldedLines(); }

void PropertyListView::SetLayoutString(std::string_view text) { list.Entries().SetFoldedLines(text); }

LRESULT PropertyListView::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_PAINT:
        PaintHelp();
        return 0;
    case WM_SETFOCUS:
        SetFocus(list.GetHandle());
        return 0;
    case WM_DESTROY:
        ReleaseObjects();
        LeaveTurns();
        break;
    case WM_NCDESTROY:
        self.reset();
        break;
    }
    return HeldWindow::OnMessage(message, wParam, lParam);
}

Answer PropertyListView::OnNotify(NotifyCode notification, Notice notice)
{
    switch (notification) {
    case NotifyCode::ShowProperties:
        ShowObjects({ notice.As<Ref<ITypeSymbol>>() });
        return Answer::handled;
    case NotifyCode::ShowPropertiesOf:
        ShowObjects(notice.As<std::vector<Ref<ITypeSymbol>>>());
        return Answer::handled;
    case NotifyCode::ViewActivated:
        list.OnOtherView();
        return CommandView::OnNotify(notification, notice);
    case NotifyCode::KeepUnfinished:
    case NotifyCode::LayoutChanging:
        list.Apply();
        return Answer::none;
    case NotifyCode::BeforeUndo:
        return TakeTypedStep() ? Answer::none : Answer::refused;
    case NotifyCode::EndTyping:
    case NotifyCode::BeforeSave:
    case NotifyCode::CommitEdits:
        return list.Apply() ? Answer::none : Answer::refused;
    case NotifyCode::AskUnstored:
        return list.IsTyping() ? Answer::handled : Answer::none;
    default:
        return CommandView::OnNotify(notification, notice);
    }
}

// Objects

void PropertyListView::ShowObjects(std::vector<Ref<ITypeSymbol>> symbols)
{
    list.Apply(); // it belongs to those that are shown still
    auto const former = objects ? objects->symbols : std::vector<Ref<ITypeSymbol>>();
    ReleaseObjects();
    if (!std::exchange(refusal.isUnread, false))
        OnCurrentChanged();
    std::erase(symbols, nullptr);
    if (!former.empty() && std::ranges::find_first_of(former, symbols) == former.end())
        list.OnOtherObjects();
    objects = std::make_shared<ShownObjects>(ShownObjects { std::move(symbols) });
    for (auto const& symbol : objects->symbols)
        symbol->Advise(*this);
    title.clear();
    if (objects->symbols.empty())
        return ShowTitle();

    if (auto const* const environment = site.GetService<Environment>())
        list.Entries().AddProperties(objects, environment->runtime);
    PropertiesRequest request { .object = objects->symbols.front().get(), .list = &list.Entries() };
    Notify(NotifyCode::FillProperties, &request);
    heard = list.Entries().Symbols();
    for (auto const& symbol : objects->symbols)
        heard.erase(symbol);
    for (auto const& symbol : heard)
        symbol->Advise(*this);
    sink = request.sink;
    title = request.title;
    ShowTitle();
    list.Update(); // what is typed next is for these objects
}

void PropertyListView::ReleaseObjects()
{
    if (auto const former = std::exchange(objects, nullptr))
        for (auto const& symbol : former->symbols)
            symbol->Unadvise(*this);
    for (auto const& symbol : std::exchange(heard, {}))
        symbol->Unadvise(*this);
    sink.reset();
    list.Entries().Clear();
}

void PropertyListView::ShowTitle()
{
    auto const count = objects ? objects->symbols.size() : 0;
    auto const shown = !title.empty() ? title
        : count == 1                  ? objects->symbols.front()->GetName()
        : count > 1                   ? std::to_string(count) + " objects"
                                      : std::string();
    frame.SetTitle(shown.empty() ? "Properties" : "Properties - " + shown);
}

void PropertyListView::OnTypeNameChanged(ITypeSymbol const&)
{
    title.clear();
    ShowTitle();
}

void PropertyListView::OnValueChanged(IVariableSymbol const& variable)
{
    list.Entries().TellValueOf(variable.GetProperty());
}

// Values

// Undo takes back what is being typed, and no step before it: so that becomes one, if it changes anything.
bool PropertyListView::TakeTypedStep()
{
    if (list.GiveUpWrong())
        return false;
    auto* const undo = site.GetService<UndoManager>();
    if (!undo || !list.IsTyping())
        return true;
    undo->EndStep();
    return list.Apply() && !undo->HasEnded();
}

void PropertyListView::OnEntered(ListedEntry& entry, std::string const& value)
{
    auto const hold = entry.shared_from_this();
    OwnUndoStep const step(site.GetService<UndoManager>());
    if (entry.Objects())
        return entry.Objects()->SetValue(entry.name, value);
    entry.SetValue(value);
    if (auto const painter = sink.lock())
        painter->OnEntryChanged(entry);
}

void PropertyListView::OnButton(ListedEntry& entry)
{
    auto const hold = entry.shared_from_this();
    auto const before = entry.GetValue();
    auto const painter = sink.lock();
    if (!painter)
        return;
    painter->OnEntryButton(entry);
    if (!entry.Objects() && entry.GetValue() != before) // else an object has changed its property itself
        painter->OnEntryChanged(entry);
}

void PropertyListView::OnRefused(std::string const& why)
{
    auto const entry = list.Current();
    refusal = { entry ? entry->label : "", why, !IsChild(window, GetFocus()) };
    InvalidateRect(window);
}

void PropertyListView::OnCurrentChanged()
{
    refusal = {};
    InvalidateRect(window);
}

Ref<void const> PropertyListView::ShownObject()
{
    return objects && !objects->symbols.empty() ? objects->symbols.front() : nullptr;
}

// Commands

void PropertyListView::OnListFocus(bool gained)
{
    if (gained) {
        Activate();
        OnCurrentChanged();
    }
    OnTyping();
}

void PropertyListView::OnTyping()
{
    if (bool const isTyping = list.IsTyping(); std::exchange(toldTyping, isTyping) != isTyping)
        Notify(NotifyCode::TypingChanged);
    CommandStateTable states;
    GetEditStates(states);
    if (!GetViewState().active || states == told)
        return;
    told = states;
    Notify(NotifyCode::CommandStates, &states);
}

void PropertyListView::GetEditStates(CommandStateTable& states) const
{
    AddFieldStates(list.FocusedEdit(), states);
}

bool PropertyListView::RunEditCommand(int command)
{
    if (!RunFieldCommand(list.FocusedEdit(), command))
        return false;
    OnTyping();
    return true;
}

// Help

void PropertyListView::Arrange()
{
    auto const client = GetClientRect(window);
    int const help = client.Height() >= leastListHeight + helpHeight ? helpHeight : 0;
    MoveWindow(list.GetHandle(), 0, 0, client.Width(), client.Height() - help);
    InvalidateRect(window);
}

void PropertyListView::PaintHelp()
{
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    auto place = GetClientRect(window);
    place.top = GetWindowRect(list.GetHandle()).Height();
    FillRect(context, place, GetSysColorBrush(COLOR_BTNFACE));
    SetBkMode(context, TRANSPARENT);
    FillRect(
        context, { place.left, place.top, place.right, place.top + 1 }, GetSysColorBrush(COLOR_BTNSHADOW));
    place = place.Inflated(-5, -4);
    auto const entry = list.Current();
    bool const isRefused = !refusal.reason.empty();
    if (entry || isRefused) {
        SelectObject(context, BoldFont());
        SetTextColor(context, GetSysColor(COLOR_BTNTEXT));
        place.top += DrawText(context, isRefused ? refusal.label : entry->label, place,
            DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
        SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
        SetTextColor(context, isRefused ? RGB(160, 0, 0) : GetSysColor(COLOR_BTNTEXT));
        DrawText(context, isRefused ? refusal.reason : entry->help, place, DT_WORDBREAK | DT_NOPREFIX);
    }
    EndPaint(window, paint);
}
