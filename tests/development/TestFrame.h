/*
 * Notes the title, the calls of BringForward and the closing for a test to read, and answers
 * CanTakeOver with what the test has set in takesOver.
 */
#pragma once

#include "platform/development/View.h"

// The frame of a view that stands alone.
struct TestFrame final : ViewFrame {
    void SetTitle(std::string_view text) override { title = text; }
    void SetShortTitle(std::string_view) override { }
    void StateChanged() override { }
    void BringForward() override { ++broughtForward; }
    void CloseView() override { }
    void ViewClosing() override { closing = true; }
    bool CanTakeOver() const override { return takesOver; }

    std::string title;
    int broughtForward = 0;
    bool closing = false, takesOver = false;
};
