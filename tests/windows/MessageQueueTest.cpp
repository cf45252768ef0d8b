/*
 * Checks in which order posted messages, mouse and keyboard input and timers reach a window and
 * its two children. Listen appends the window's letter and a number to the shared string heard:
 * wParam for posted messages and timers, the message itself for the rest, so "r1" is a posted 1
 * and "r513" a press on the right. The tests steer the clock through the bench.
 */
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"

#include <gtest/gtest.h>

namespace {

std::string heard;

LRESULT Listen(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_USER || message == WM_TIMER || message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK
        || message == WM_CHAR)
        heard += GetWindowText(window)
            + std::to_string(message == WM_USER || message == WM_TIMER ? wParam : message) + ' ';
    return DefWindowProc(window, message, wParam, lParam);
}

class MessageQueue : public testing::Test {
protected:
    MessageQueue()
    {
        RegisterClass({ .name = "queue", .procedure = Listen, .style = CS_DBLCLKS });
        top = CreateWindowEx(0, "queue", "t", WS_POPUP | WS_VISIBLE, 0, 0, 200, 100, {});
        left = CreateWindowEx(0, "queue", "l", WS_CHILD | WS_VISIBLE, 0, 0, 100, 100, top);
        right = CreateWindowEx(0, "queue", "r", WS_CHILD | WS_VISIBLE, 100, 0, 100, 100, top);
        bench.Run();
        heard.clear();
    }
    ~MessageQueue() override
    {
        DestroyWindow(top);
        UnregisterClass("queue");
    }

    Bench bench;
    Window top, left, right;
};

TEST_F(MessageQueue, ALoopMayTakeTheMessagesOfOneWindowOnly)
{
    SetFocus(left);
    PostMessage(right, WM_USER, 1);
    PostMessage(left, WM_USER, 2);
    for (Point const at : { Point { 50, 50 }, Point { 150, 50 } }) {
        InputMouseMove(at);
        InputMouseButton(MouseButton::left, true);
        InputMouseButton(MouseButton::left, false);
    }
    InputText("x");
    Message message;
    // Takes out only what is meant for right. The posted 2, the click at 50, 50 and the letter,
    // which goes to the focus, stay behind in their order.
    while (PeekMessage(message, right))
        HandleMessage(message);
    EXPECT_EQ(heard, "r1 r513 ");
    bench.Run();
    EXPECT_EQ(heard, "r1 r513 l2 l513 l258 ");
}

// Somebody types ahead while the program is busy.
TEST_F(MessageQueue, WhatWasTypedWaitsForItsTurn)
{
    SetFocus(left);
    auto const type = [] {
        for (char const letter : { 'A', 'B' }) {
            InputKey(letter, true);
            InputText(std::string(1, letter));
        }
    };
    type();
    // Asks only for WM_CLOSE, which nobody has sent yet; the letters must still be there
    // afterwards.
    for (Message message; PeekMessage(message, left, WM_CLOSE, WM_CLOSE);) { }
    bench.Run();
    EXPECT_EQ(heard, "l258 l258 ");

    type();
    InputClose();
    bench.Run();
    EXPECT_EQ(heard, "l258 l258 l258 l258 ");
    EXPECT_FALSE(IsWindow(top));
}

// It hears late of what the desktop has timed.
TEST_F(MessageQueue, ABusyProgramKnowsDoubleClicks)
{
    // The second click comes 200 after the first and the third 2000 later. The clock moves on by
    // 1000 after the first, but the time given to the input decides, so 515, the double click, is
    // still recognised.
    for (unsigned const time : { 100, 300, 2300 }) {
        InputTime(time);
        InputMouseMove({ 50, 50 });
        InputMouseButton(MouseButton::left, true);
        InputMouseButton(MouseButton::left, false);
        if (time < 300)
            bench.Advance(1000);
    }
    InputTime({});
    bench.Run();
    EXPECT_EQ(heard, "l513 l515 l513 ");
}

TEST_F(MessageQueue, TimersFollowTheClock)
{
    SetTimer(left, 1, 100);
    SetTimer(right, 2, 250);
    bench.Advance(99);
    EXPECT_EQ(heard, "");
    // Up to 300, timer 1 is due at 100, 200 and 300 and timer 2 at 250, which gives l1 l1 r2 l1.
    bench.Advance(201);
    EXPECT_EQ(heard, "l1 l1 r2 l1 ");
    KillTimer(left, 1);
    DestroyWindow(right);
    bench.Advance(1000);
    EXPECT_EQ(heard, "l1 l1 r2 l1 ");
}

TEST_F(MessageQueue, TimersWaitForWhatWasTypedWhileTheProgramWasBusy)
{
    SetFocus(left);
    SetTimer(left, 1, 100);
    // The timer is due before the letter is typed, and still comes second.
    bench.Pass(100);
    bench.whileBusy = [this] {
        InputText("x");
        bench.whileBusy = {};
    };
    bench.Run();
    EXPECT_EQ(heard, "l258 l1 ");
}

TEST_F(MessageQueue, TimersDoNotWaitForAMouseThatMovesOnAndOn)
{
    SetTimer(left, 1, 100);
    int moves = 0;
    bench.whileBusy = [&] {
        bench.Pass(1);
        // The limit ends the loop if the timer never gets its turn.
        if (heard.empty() && ++moves < 1000)
            InputMouseMove({ moves % 50, 50 });
    };
    bench.Run();
    EXPECT_LT(moves, 200);
}

TEST_F(MessageQueue, NothingReachesAWindowThatIsGone)
{
    PostMessage(right, WM_USER, 1);
    DestroyWindow(right);
    PostMessage(left, WM_USER, 2);
    bench.Run();
    EXPECT_FALSE(PostMessage(right, WM_USER, 3));
    EXPECT_EQ(SendMessage(right, WM_USER, 4), 0);
    EXPECT_EQ(heard, "l2 ");
}

}
