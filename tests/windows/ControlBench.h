#pragma once

#include "platform/drawing/Drawing.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/windows/KeyScript.h"

#include <utility>
#include <vector>

// A parent window whose controls are worked by hand, and which writes down what they tell it.
class ControlBench : public Bench {
public:
    ControlBench()
    {
        current = this;
        RegisterClass(
            { .name = "Parent", .procedure = Procedure, .background = GetSysColorBrush(COLOR_BTNFACE) });
        parent = CreateWindowEx(
            0, "Parent", "Parent", WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 800, 600, {});
        Run();
    }
    ~ControlBench() override
    {
        DestroyWindow(parent);
        UnregisterClass("Parent");
    }

    Window Make(std::string_view className, Style style, Rect place, std::string_view text = {})
    {
        Window const made = CreateWindowEx(0, className, text, WS_CHILD | WS_VISIBLE | style, place.left,
            place.top, place.Width(), place.Height(), parent, ++lastId);
        SendMessage(made, WM_SETFONT, GetStockFont(DEFAULT_GUI_FONT));
        Run();
        codes.clear();
        return made;
    }

    // Types text, and keys in braces: "abc{home}{shift right}{control C}".
    void Work(std::string_view script);

    // The codes of WM_COMMAND, WM_HSCROLL and WM_VSCROLL since the last call.
    std::vector<int> TakeCodes() { return std::exchange(codes, {}); }

    Window parent;
    std::function<LRESULT(unsigned message, WPARAM, LPARAM)> onMessage; // may answer before the parent does

private:
    static LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
    {
        if (message == WM_COMMAND)
            current->codes.push_back(HIWORD(wParam));
        if (message == WM_HSCROLL || message == WM_VSCROLL)
            current->codes.push_back(LOWORD(wParam));
        LRESULT const answer = current->onMessage ? current->onMessage(message, wParam, lParam) : 0;
        return answer ? answer : DefWindowProc(window, message, wParam, lParam);
    }

    static inline ControlBench* current = nullptr;
    int lastId = 100;
    std::vector<int> codes;
};

inline void ControlBench::Work(std::string_view script) { ::Work(*this, script); }
