// What the front reports when the desktop wants the program to end.
#include "platform/windows/LongWork.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Windows.h"
#include "platform/windows/core/Screen.h"

#include <utility>
#include <vector>

namespace {

std::vector<std::function<void()>> wishes; // they wait until no dialog is open
std::vector<std::function<void(bool)>> askers; // whether the program may end: one question for all

void Answer(bool mayEnd)
{
    for (auto const& each : std::exchange(askers, {}))
        each(mayEnd);
}

void GrantWishes(Window, unsigned, std::uintptr_t timer, unsigned)
{
    if (IsDialogOpen() || !IsWindowEnabled(MainWindow()))
        return;
    KillTimer({}, timer);
    for (auto const& wish : std::exchange(wishes, {}))
        wish();
}

void AddWish(std::function<void()> wish)
{
    constexpr unsigned pause = 100;
    wishes.push_back(std::move(wish));
    if (wishes.size() == 1)
        SetTimer({}, 0, pause, GrantWishes);
}

}

void InputEnd(std::function<void(bool)> answer)
{
    askers.push_back(std::move(answer));
    StopLongWork();
    if (TheFront())
        TheFront()->ComeForward(); // a question that nobody sees would hold up the desktop
    auto const* const open = CurrentModalWait();
    if (open && open->kind == ModalWait::Kind::dialog)
        PostMessage(open->window, WM_QUERYENDSESSION); // a preview closes
    if (askers.size() > 1)
        return;
    AddWish([] {
        if (!askers.empty())
            Answer(SendMessage(MainWindow(), WM_QUERYENDSESSION));
    });
}

void DeclineEnd() { Answer(false); }

void InputEnded()
{
    AddWish([] { SendMessage(MainWindow(), WM_ENDSESSION, true); });
}
