/*
 * Runs the pane above a script in which its event or function is declared: the window, its layout,
 * and the way of the keyboard through the fields. The fields report focus, keys and leaving
 * through FieldSink, and the pane passes activation and typing on to its PrototypeSink. Leaving a
 * field or making a choice leads to CommitField, while isBusy marks changes that nobody typed. The
 * window is made on first use, so public methods check for it before they touch a field.
 * PlaceFields works out all positions and labels, and must run after rows, scrolling or labels
 * change.
 */
#include "script/prototypes/PrototypeView.h"

#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "resources/TextIds.h"
#include "script/structures/TypeNames.h"

#include <algorithm>

static constexpr unsigned choiceMade = WM_USER + 1; // posted by the pane to itself
static constexpr int gap = 4;

// A new function starts with the return type "integer", a new event with none. All other members
// keep their defaults.
ScriptPrototype FirstPrototype(CodeKind kind)
{
    return { .returnType = kind == CodeKind::function ? "integer" : "" };
}

// The registry must hold an Environment already, for it is dereferenced here. The list of types
// reads `place`, which is constructed after `rows`, so it may be asked for only once the
// constructor is done.
PrototypeView::PrototypeView(
    Ref<void> const& around, Window aroundWindow, ServiceRegistry& services, PrototypeSink& told)
    : view(around)
    , viewWindow(aroundWindow)
    , site(services)
    , environment(*services.GetService<Environment>())
    , sink(told)
    , rows(window, *this, [this] { return ListOfferedTypes(environment.runtime, place.object.entry); })
    , reason(environment, StatusKind::mistake)
{
}

PrototypeView::~PrototypeView() { Leave(); }

// A field that goes has left nothing to declare.
void PrototypeView::Leave()
{
    // Set for good, without a Busy that would put it back: fields that lose the keyboard while the
    // window goes are no longer reported as activated.
    isBusy = true;
    if (auto* const drags = site.GetService<LibraryDragService>(); drags && window)
        drags->RevokeDropTarget(window);
}

// Keyboard

void PrototypeView::TakeFocus()
{
    if (auto const fields = FieldsInOrder(); !fields.empty())
        Follow(*fields.front());
}

void PrototypeView::FocusName()
{
    // A name that cannot be changed does not get the keyboard, which then stays where it is.
    if (window && At(name).IsEnabled())
        Follow(At(name));
}

void PrototypeView::FocusMistake()
{
    if (window && refusal)
        Follow(FieldOf(*refusal));
    else
        FocusName();
}

// Parts without a case of their own lead to the name, so every fault has a field to show.
PrototypeField& PrototypeView::FieldOf(PrototypeFault const& fault) const
{
    switch (fault.part) {
    case PrototypePart::returnType:
        return At(returnType);
    case PrototypePart::argumentType:
    case PrototypePart::argumentName:
        return rows.FieldOf(fault.argument, fault.part == PrototypePart::argumentType);
    case PrototypePart::throws:
        return At(throws);
    default:
        return At(name);
    }
}

// IsChild is false for the window itself, so the keyboard has to be in one of the fields.
bool PrototypeView::HasFocus() const { return window && IsChild(window, GetFocus()); }

Window PrototypeView::FocusedEdit() const
{
    for (auto const* const field : FieldsInOrder())
        if (field->HasFocus())
            return field->EditWindow();
    return {};
}

void PrototypeView::OnFieldFocus()
{
    if (!isBusy)
        sink.OnPrototypeActivated();
}

void PrototypeView::OnFieldLeft(PrototypeField& field, bool wasTyped)
{
    // Noted before the commit, so that TakeBack can find this field after the keyboard has left
    // it.
    if (wasTyped)
        typedLast = &field;
    CommitField();
}

void PrototypeView::OnFieldKey(int key)
{
    if (key == VK_TAB)
        return MoveOn(IsDown(VK_SHIFT) ? -1 : 1);
    if (key == VK_RETURN) {
        std::ignore = Commit();
        return;
    }
    // What remains is Escape, which takes back only the field with the keyboard.
    for (auto* const field : FieldsInOrder())
        if (field->HasFocus())
            return Restore(*field);
}

// The order of Tab, which is not that of Part: the arguments come between the name and the
// exceptions. Disabled fields are left out, so positions in this list change with the state of the
// pane.
std::vector<PrototypeField*> PrototypeView::FieldsInOrder() const
{
    if (!window)
        return {};
    std::vector<PrototypeField*> fields { &At(accessLevel), &At(returnType), &At(name) };
    auto const arguments = rows.Fields();
    fields.insert(fields.end(), arguments.begin(), arguments.end());
    fields.insert(fields.end(), { &At(throws), &At(external), &At(eventId) });
    std::erase_if(fields, [](auto const* field) { return !field->IsEnabled(); });
    return fields;
}

// In the order of Part, then the rows, with disabled fields too, so a place in it can be kept in a
// TypedField. Before Create the parts are null, so callers must have a window.
std::vector<PrototypeField*> PrototypeView::AllFields() const
{
    std::vector<PrototypeField*> fields;
    for (auto const& part : parts)
        fields.push_back(part.get());
    fields.insert(fields.end(), rows.Fields().begin(), rows.Fields().end());
    return fields;
}

// Behind the last argument comes the next one, until a row is left without a name.
void PrototypeView::MoveOn(int direction)
{
    auto const fields = FieldsInOrder();
    auto const focused = std::ranges::find_if(fields, &PrototypeField::HasFocus);
    if (focused == fields.end())
        return;
    auto const* const last = rows.Count() > 0 ? rows.Fields().back() : &At(name);
    if (direction > 0 && *focused == last && canChangeArguments && !rows.HasRoomForName())
        return AddArgument();
    auto const count = std::ssize(fields);
    // Adding the count keeps the sum from going below zero: from the first of five fields
    // backwards, (0 - 1 + 5) % 5 gives 4, the last one.
    Follow(*fields[static_cast<std::size_t>((focused - fields.begin() + direction + count) % count)]);
}

void PrototypeView::Follow(PrototypeField& field)
{
    // Place tells where the field is now, scrolled as it is. Adding the position gives its place
    // in the whole content: at -10 with 40 scrolled away, it lies at 30. Both directions are asked
    // before the test, or a move down would skip the one across.
    auto const seen = field.Place();
    bool const movedDown = down.Reveal(seen.top + down.Position(), seen.bottom + down.Position());
    bool const movedAcross = across.Reveal(seen.left + across.Position(), seen.right + across.Position());
    if (movedDown || movedAcross)
        PlaceFields();
    field.TakeFocus();
}

// Window

LRESULT PrototypeView::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        PlaceFields();
        return 0;
    case WM_PAINT:
        Paint();
        return 0;
    case WM_ERASEBKGND:
        FillRect(*RecordAt<DeviceContext>(wParam), GetClientRect(window), GetSysColorBrush(COLOR_BTNFACE));
        return 1;
    case WM_VSCROLL:
        if (down.OnScroll(LOWORD(wParam), ArgumentRows::height))
            PlaceFields();
        return 0;
    case WM_HSCROLL:
        if (across.OnScroll(LOWORD(wParam), 20))
            PlaceFields();
        return 0;
    case WM_LBUTTONUP:
        // A click beside the fields gives the keyboard to the script view, unless something within
        // it has it already.
        if (!IsChild(viewWindow, GetFocus()))
            SetFocus(viewWindow);
        sink.OnPrototypeActivated();
        return 0;
    case WM_RBUTTONUP:
        sink.OnPrototypeMenu(GetCursorPos());
        return 0;
    case WM_COMMAND:
        if (int const code = HIWORD(wParam); code == BN_CLICKED || code == CBN_SELENDOK)
            PostMessage(window, choiceMade); // the field does not show it yet
        else if (code == EN_CHANGE || code == CBN_EDITCHANGE)
            TellTyping();
        return 0;
    // Goes on to the base class, which has to hear of the end as well.
    case WM_DESTROY:
        Leave();
        break;
    case choiceMade:
        // The commit comes first. If the event is refused, the arguments of the chosen id are
        // still shown.
        CommitField();
        ShowEventId();
        return 0;
    }
    return HeldWindow::OnMessage(message, wParam, lParam);
}

void PrototypeView::Arrange(Rect area)
{
    if (!window && !Create())
        return;
    MoveWindow(window, area.left, area.top, area.Width(), area.Height());
    ShowWindow(window, SW_SHOWNA);
}

void PrototypeView::Hide()
{
    if (window)
        ShowWindow(window, SW_HIDE);
}

void PrototypeView::ShowLabels(bool on)
{
    // The wish is stored even without a window, and counts when Create places the fields.
    if (std::exchange(areLabelsShown, on) != on && window)
        PlaceFields();
}

// The three columns share what goes beyond 344: a room of 374 widens each by 10, and one of 328
// narrows each by 5. Below that they keep their usual width and the pane scrolls.
int PrototypeView::WideningIn(int room)
{
    constexpr int leastWidth = 328, usualWidth = 344;
    return room >= leastWidth ? (room - usualWidth) / 3 : 0;
}

// Must add up to what PlaceFields does with `y`, or the scroll range is wrong. A function with two
// arguments and no captions takes four rows and three gaps.
int PrototypeView::FieldsHeight(int captions) const
{
    auto const arguments = static_cast<int>(rows.Count());
    return captions + (captions && arguments ? captions + gap / 2 : 0)
        + (2 + arguments + IsEvent()) * ArgumentRows::height + (3 + IsEvent()) * gap;
}

void PrototypeView::PlaceFields()
{
    int const line = GetTextExtentPoint(GetStockFont(DEFAULT_GUI_FONT), "A").height;
    int const allHeight = FieldsHeight(areLabelsShown ? line + gap : 0);
    auto const widthIn = [](int room) { return 3 * WideningIn(room) + 326; };
    // A scroll bar takes room from the other direction, and the width needed depends on the room
    // offered, so it is worked out anew for each offer.
    auto const room = RoomBesideBars(window, [&](Size offered) {
        return Size { widthIn(offered.width), allHeight };
    });
    // Fitting can move the position, so the origin is taken only afterwards.
    down.Fit(allHeight, room.height);
    across.Fit(widthIn(room.width), room.width);
    int const widening = WideningIn(room.width);
    int const width = widening + 107;
    // With a widening of 10 the columns begin at 5, 122 and 239, each 117 wide, and end at 356,
    // which is what widthIn gives.
    int const columns[] = { 5, widening + 112, 2 * widening + 219 };
    Point const origin { -across.Position(), -down.Position() };
    labels.clear();
    auto const label = [&](TextId text, int x, int y) {
        labels.push_back({ text, origin + Point { x, y } });
    };
    auto const captions = [&](std::array<TextId, 3> const& texts, int y) {
        for (std::size_t i = 0; i < texts.size(); ++i)
            label(texts[i], columns[i] + gap, y);
        return y + line + gap;
    };
    auto const put = [&](Part part, int x, int y, int across_, int height) {
        At(part).Place(RectAt(origin + Point { x, y }, { across_, height }));
    };

    int y = gap;
    if (areLabelsShown)
        y = captions({ TextId::AccessLabel, TextId::ReturnTypeLabel,
                         IsEvent() ? TextId::EventNameLabel : TextId::FunctionNameLabel },
            y);
    int const height = ArgumentRows::height - 1;
    put(accessLevel, columns[0], y, width, height);
    put(returnType, columns[1], y, width, height);
    put(name, columns[2], y, width, height);
    y += ArgumentRows::height;
    if (areLabelsShown && rows.Count() > 0)
        y = captions(
            { TextId::PassByLabel, TextId::ArgumentTypeLabel, TextId::ArgumentNameLabel }, y + gap / 2);
    rows.Place(origin + Point { 0, y }, columns, width);
    y += ArgumentRows::height * static_cast<int>(rows.Count()) + gap;
    label(TextId::ThrowsLabel, columns[0], y + gap);
    // From 55 to the right edge of the third column.
    put(throws, 55, y, columns[2] + width - 55, height);
    y += ArgumentRows::height + gap;
    if (IsEvent()) {
        put(external, columns[0], y, 75, height);
        label(TextId::EventIdLabel, widening + 57, y + gap);
        put(eventId, columns[1], y, width, height);
    }
    // The labels are no windows; Paint has to draw them at their new places.
    InvalidateRect(window);
}

void PrototypeView::Paint()
{
    // BeginPaint also marks the area as painted. Without it WM_PAINT would come again and again.
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    SelectObject(context, GetStockFont(DEFAULT_GUI_FONT));
    SetBkMode(context, TRANSPARENT);
    for (auto const& [text, at] : labels)
        TextOut(context, at, LoadString(text));
    EndPaint(window, paint);
}
