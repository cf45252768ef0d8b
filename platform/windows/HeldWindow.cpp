/*
 * Ties an object to a window. Create makes the window and stores the object's address under
 * GWL_CONTROL, where Procedure finds it for each message and passes it to OnMessage. Before that
 * address is stored, and once the destructor has cleared it, messages go to DefWindowProc.
 */
#include "platform/windows/HeldWindow.h"

#include "platform/drawing/Drawing.h"
#include "platform/windows/Input.h"

HeldWindow::HeldWindow(Place const& place) { Create(place, COLOR_BTNFACE); }

HeldWindow::~HeldWindow()
{
    if (!IsWindow(window))
        return;
    // Cleared before DestroyWindow, whose messages would otherwise reach an object that is half
    // gone.
    SetWindowLong(window, GWL_CONTROL, nullptr);
    DestroyWindow(window);
}

bool HeldWindow::CreateHeld(Ref<void> const& owner, char const* className, Style style, Window parent)
{
    holder = owner;
    Create({ .className = className,
               .style = style | WS_CHILD | WS_CLIPCHILDREN,
               .rect = Rect(),
               .parent = parent,
               .classStyle = CS_DBLCLKS },
        COLOR_WINDOW);
    return static_cast<bool>(window);
}

void HeldWindow::Create(Place const& place, int background)
{
    // The first window of a class settles style and background for all later ones of that name.
    if (!GetClassInfo(place.className))
        RegisterClass({ .name = place.className,
            .procedure = Procedure,
            .style = place.classStyle,
            .cursor = LoadCursor(IDC_ARROW),
            .background = GetSysColorBrush(background) });
    constexpr int anywhere = CW_USEDEFAULT;
    auto const [left, top] = place.rect ? place.rect->TopLeft() : Point { anywhere, anywhere };
    auto const [width, height] = place.rect ? place.rect->GetSize() : Size { anywhere, anywhere };
    window = CreateWindowEx(place.exStyle, place.className, place.name, place.style, left, top, width, height,
        place.parent, place.menuOrId);
    SetWindowLong(window, GWL_CONTROL, this);
}

LRESULT HeldWindow::OnMessage(unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto const answer = HandOut(message, wParam, lParam);
    return answer ? *answer : DefWindowProc(window, message, wParam, lParam);
}

LRESULT HeldWindow::Procedure(Window receiver, unsigned message, WPARAM wParam, LPARAM lParam)
{
    auto* const object = RecordAt<HeldWindow>(GetWindowLong(receiver, GWL_CONTROL));
    if (!object)
        return DefWindowProc(receiver, message, wParam, lParam);
    // Keeps the holder, if there is one, until this returns, even when OnMessage drops the last
    // other reference.
    auto const hold = object->Hold();
    LRESULT const result = object->OnMessage(message, wParam, lParam);
    // The address is read again: if the object went during OnMessage and cleared it, it must not
    // be touched.
    if (message == WM_NCDESTROY && RecordAt<HeldWindow>(GetWindowLong(receiver, GWL_CONTROL)) == object)
        object->window = {};
    return result;
}
