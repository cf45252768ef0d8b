/*
 * Keeps the single caret in one shared record and blinks it from a timer. Inverting twice restores
 * the pixels, so every change goes through Draw, which remembers whether they are inverted now.
 * Place and size may change only while the caret is not drawn.
 */
#include "platform/windows/Caret.h"

#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"

namespace {

constexpr unsigned blinkTime = 530;

struct Caret {
    Window window;
    Size size;
    Point position;
    // Begins at 1, so a new caret needs one ShowCaret to be seen; two more HideCaret need two more
    // ShowCaret.
    int hidden = 1; // as often as it was hidden
    bool drawn = false;
    std::uintptr_t timer = 0;
};
Caret caret;

void Draw(bool wanted)
{
    if (caret.drawn == wanted)
        return;
    caret.drawn = wanted;
    if (!IsWindow(caret.window)) // it went with the caret in it
        return;
    WindowContext context(caret.window);
    InvertRect(context, RectAt(caret.position, caret.size));
}

void StopBlinking()
{
    KillTimer({}, caret.timer);
    caret.timer = 0;
}

void Blink(Window, unsigned, std::uintptr_t, unsigned)
{
    if (IsWindow(caret.window))
        Draw(!caret.drawn);
    else
        StopBlinking();
}

// After every move the caret is seen at once and for a whole period.
void StartBlinking()
{
    // The old period must end first: a move 500 ms into it would otherwise see the caret vanish 30
    // ms later.
    if (caret.timer)
        StopBlinking();
    caret.timer = SetTimer({}, 0, blinkTime, Blink);
    Draw(true);
}

// No window stands for whichever one has the caret.
bool BelongsTo(Window window) { return caret.window && (!window || window == caret.window); }

}

bool CreateCaret(Window window, Size size)
{
    DestroyCaret();
    caret = { .window = window, .size = size, .position = {} };
    return IsWindow(window);
}

bool DestroyCaret()
{
    if (!caret.window)
        return false;
    if (caret.timer)
        StopBlinking();
    // Must come before the reset, which forgets where the inverted pixels are.
    Draw(false);
    caret = {};
    return true;
}

bool SetCaretPos(Point position)
{
    if (!caret.window)
        return false;
    if (position == caret.position)
        return true;
    // Erased at the old place first, or its mark would stay there.
    Draw(false);
    caret.position = position;
    if (caret.hidden == 0)
        StartBlinking();
    return true;
}

bool ShowCaret(Window window)
{
    if (!BelongsTo(window) || caret.hidden == 0)
        return false;
    if (--caret.hidden == 0)
        StartBlinking();
    return true;
}

bool HideCaret(Window window)
{
    if (!BelongsTo(window))
        return false;
    if (caret.hidden++ == 0) {
        StopBlinking();
        Draw(false);
    }
    return true;
}

Rect CaretPlace()
{
    // A hidden caret still has its place.
    return IsWindow(caret.window) ? RectAt(ClientToScreen(caret.window, caret.position), caret.size) : Rect();
}
