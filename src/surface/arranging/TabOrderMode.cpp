/*
 * Lays a transparent child window over the surface and draws the tab numbers of one container's
 * controls on it, so that they can be typed in place. A press or the Tab key chooses the control
 * in `item`; digits gather in `digits` and go to its property after each key. `round` is a
 * snapshot of the numbered controls in their order, along which Tab walks while the numbers change
 * beneath it. The constructor and the destructor both renumber the container, and the undo group
 * among the members spans the two.
 */
#include "surface/arranging/TabOrderMode.h"

#include "foundation/StartAndStop.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "painted/SurfaceScrolling.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "resources/TextIds.h"
#include "surface/arranging/TabOrder.h"

namespace {

constexpr Colour red = RGB(255, 0, 0), white = RGB(255, 255, 255);

int NumberOf(ControlObject const& control) { return control.GetAttributes().tabOrder; }

bool CanHaveNumber(ControlObject const& object)
{
    // A shape needs the property to count; what is no shape passes without that question.
    return !IsShape(object) || FindProperty(object.GetTypeCode(), Property::TabOrder);
}

Font LabelFont() { return GetStockFont(DEFAULT_GUI_FONT); }

}

TabOrderMode::TabOrderMode(PainterRecord& record, ControlObject& numbered)
    : painter(record)
    , container(numbered)
    , step(record.services.GetService<UndoManager>())
    , advice(record.environment, StatusKind::state)
{
    advice.Tell(LoadString(TextId::TabOrderAdvice), painter.painterWindow);
    // The members are initialized by now, so that these changes already fall into the undo group
    // `step`. Numbers 3, 7, 7 become 10, 20, 30 if none is inherited.
    RenumberTabOrder(container);
    Window const surface = painter.surfaceWindow;
    // Without WS_VISIBLE it is created hidden. The call below puts it over its siblings and shows
    // it without activating it.
    if (CreateWindowObject({ .className = surfaceClass,
            .style = WS_CHILD,
            .exStyle = WS_EX_TRANSPARENT,
            .rect = GetClientRect(surface),
            .parent = surface }))
        SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    sysUpdateCommandStates(painter.environment, painter.painterWindow);
}

TabOrderMode::~TabOrderMode()
{
    // The members still live while this body runs, so that the last renumbering belongs to the
    // same undo step. A 15 typed between 10 and 20 ends as 20, and the old 20 as 30.
    DestroyWindow(window);
    RenumberTabOrder(container);
    sysUpdateCommandStates(painter.environment, painter.painterWindow);
}

// What has a number, or can get one.
std::vector<ControlObject*> TabOrderMode::Shown() const
{
    std::vector<ControlObject*> shown;
    for (auto const& child : container.GetChildren())
        if (CanHaveNumber(*child) && !child->IsTabPage() && IsOnScreen(painter, *child))
            shown.push_back(child.get());
    return shown;
}

// At the right top corner of the control, but always on the surface.
Rect TabOrderMode::LabelOf(ControlObject const& control) const
{
    static auto const letters = GetTextMetrics(LabelFont());
    Size const size { 4 * letters.averageWidth, letters.height };
    Rect const place = PlaceOf(control).Offset(OriginOf(painter, container));
    bool const isGroupBox = control.GetTypeCode() == SystemType::GroupBox; // its text stands on its edge
    // With a surface 300 wide, a label 24 wide and a control that ends at 320, `left` is 296, and
    // the limit below makes it 275. The right and bottom limits come last and win where both
    // cannot be kept.
    int const left = std::max(place.right - size.width, 1);
    int const top = std::max(place.top - (isGroupBox ? 0 : size.height / 2), 1);
    Rect const surface = GetClientRect(window);
    return RectAt(
        { std::min(left, surface.right - 1 - size.width), std::min(top, surface.bottom - 1 - size.height) },
        size);
}

LRESULT TabOrderMode::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    // Claims the erasing as done, so that the surface stays visible between the numbers.
    case WM_ERASEBKGND:
        return true;
    case WM_PAINT:
        Paint();
        return 0;
    case WM_SETCURSOR:
        SetCursor(LoadCursor(IDC_ARROW));
        return true;
    case WM_LBUTTONDOWN:
        SetFocus(painter.surfaceWindow);
        Press(PointOf(lParam));
        return 0;
    default:
        return WindowObjectBase::WindowProc(message, wParam, lParam);
    }
}

void TabOrderMode::Paint()
{
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    SelectObject(context, LabelFont());
    SetBkMode(context, TRANSPARENT);
    for (auto const* const control : Shown()) {
        Rect label = LabelOf(*control);
        if (!RectVisible(context, label))
            continue;
        // Only the current number gets a filled ground; the others are written straight over what
        // the surface shows.
        if (control == item)
            FillRect(context, label, SolidBrush(red));
        SetTextColor(context, control == item ? white : red);
        DrawText(context, std::to_string(NumberOf(*control)), label, DT_RIGHT | DT_SINGLELINE);
    }
    EndPaint(window, paint);
}

void TabOrderMode::Repaint(ControlObject const* control) const
{
    if (!control)
        return;
    Rect const label = LabelOf(*control);
    // This window erases nothing itself, so an old number goes away only when the surface beneath
    // is drawn anew. RDW_ALLCHILDREN takes this window along, which then writes the new one.
    RedrawWindow(painter.surfaceWindow, &label, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

void TabOrderMode::GoTo(ControlObject* next)
{
    // Staying on the same control keeps the digits typed so far. On another one they start empty,
    // and the first digit replaces its number instead of extending it.
    if (next == item)
        return;
    digits.clear();
    Repaint(std::exchange(item, next));
    Repaint(item);
}

// The numbers come first: they may lie on another control.
void TabOrderMode::Press(Point at)
{
    auto const shown = Shown();
    // Labels are in coordinates of the surface, areas in those of the container, hence the two
    // points.
    Point const inContainer = at - OriginOf(painter, container);
    auto hit = std::ranges::find_if(shown, [&](auto* control) { return LabelOf(*control).Contains(at); });
    if (hit == shown.end())
        hit = std::ranges::find_if(
            shown, [&](auto* control) { return AreaOf(*control).Contains(inContainer); });
    GoTo(hit == shown.end() ? nullptr : *hit);
    // A press begins a new round with the numbers as they are now.
    round = InOrder();
}

void TabOrderMode::PressKey(int key)
{
    // Tab works without a current control too and then begins a round; the other keys need `item`,
    // which the digit methods use unchecked.
    if (key == VK_TAB)
        Step(IsDown(VK_SHIFT));
    else if (!item)
        return;
    else if (key == VK_DELETE || key == VK_BACK)
        RemoveDigit();
    else if (key >= '0' && key <= '9')
        TypeDigit(static_cast<char>(key));
    else if (key >= VK_NUMPAD0 && key < VK_NUMPAD0 + 10)
        TypeDigit(static_cast<char>(key - VK_NUMPAD0 + '0'));
}

void TabOrderMode::TypeDigit(char digit)
{
    constexpr std::size_t mostDigits = 3;
    if (digits.size() == mostDigits)
        return MessageBeep();
    if (digit != '0' || !digits.starts_with('0'))
        digits += digit;
    ApplyDigits();
}

void TabOrderMode::RemoveDigit()
{
    // Nothing typed yet: deleting starts from the number shown, so 120 becomes 12. This also
    // leaves at least one character for pop_back.
    if (digits.empty())
        digits = std::to_string(NumberOf(*item));
    digits.pop_back();
    ApplyDigits();
}

void TabOrderMode::ApplyDigits()
{
    // No digits left give 0, which takes the control out of the order.
    item->SetPropertyLong(Property::TabOrder, std::atoi(digits.c_str()));
    Repaint(item);
}

// Controls with 0 take no part.
std::vector<ControlObject*> TabOrderMode::InOrder() const
{
    auto order = Shown();
    std::erase_if(order, [](auto* control) { return NumberOf(*control) == 0; });
    // Equal numbers stay in the order of the container's children.
    std::ranges::stable_sort(order, {}, [](auto* control) { return NumberOf(*control); });
    return order;
}

// A round keeps the order that it began with: whoever types one number after the other comes to each control.
void TabOrderMode::Step(bool backward)
{
    // Null at the end of the round in this direction, and for a control that is not in it.
    auto const follower = [&]() -> ControlObject* {
        auto const place = std::ranges::find(round, item);
        if (place == round.end() || place == (backward ? round.begin() : std::prev(round.end())))
            return nullptr;
        return *(backward ? std::prev(place) : std::next(place));
    };
    if (std::ranges::find(round, item) == round.end())
        round = InOrder(); // it has got its number since, or this is the first one
    auto* next = follower();
    if (!next) {
        round = InOrder();
        if (round.empty())
            return;
        next = backward ? round.back() : round.front();
        // The new round may begin with the current control itself: if the last of 10, 20, 30 was
        // changed to 5, it now comes first, and Tab goes on to the one with 10.
        if (next == item && round.size() > 1)
            next = follower();
    }
    // Scrolling comes first, because GoTo works out the labels from where the controls lie then.
    ScrollIntoView(painter, *next);
    GoTo(next);
}

void ToggleTabOrderMode(PainterRecord& painter, ControlObject& container)
{
    // A second call ends the mode; without a surface there is nothing to end and reset does
    // nothing.
    if (painter.tabOrderMode || !painter.surfaceWindow)
        return painter.tabOrderMode.reset();
    ShowLayout(painter);
    SetFocus(painter.surfaceWindow);
    SelectionChange(painter).Clear();
    painter.tabOrderMode = std::make_unique<TabOrderMode>(painter, container);
}
