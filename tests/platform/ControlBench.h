/*
 * Puts up a plain parent window, makes controls in it, plays keys to them from a short script and
 * keeps the codes they send back. A test calls Make, then Work or the mouse functions of the base
 * class, then TakeCodes. The window procedure reaches the bench through a static pointer, so one
 * bench at a time can listen.
 */
#pragma once

#include <utility>
#include <vector>

#include "platform/windows/Bench.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Drawing.h"
#include "platform/windows/Input.h"

// A parent window whose controls are worked by hand, and which writes down what they tell it.
class ControlBench : public Bench {
public:
    ControlBench()
    {
        // Has to come first: creating the window already calls Procedure, which goes through this
        // pointer.
        current = this;
        RegisterClass(
            { .name = "Parent", .procedure = Procedure, .background = GetSysColorBrush(COLOR_BTNFACE) });
        parent = CreateWindowEx(
            0, "Parent", "Parent", WS_OVERLAPPEDWINDOW | WS_VISIBLE | WS_CLIPCHILDREN, 0, 0, 800, 600, {});
        Run();
    }
    ~ControlBench() override
    {
        // The window goes before its class, which cannot be unregistered while a window still uses
        // it, and while the members that Procedure reads are alive.
        DestroyWindow(parent);
        UnregisterClass("Parent");
    }

    Window Make(std::string_view className, Style style, Rect place, std::string_view text = {})
    {
        Window const made = CreateWindowEx(0, className, text, WS_CHILD | WS_VISIBLE | style, place.left,
            place.top, place.Width(), place.Height(), parent, ++lastId);
        SendMessage(made, WM_SETFONT, GetStockFont(DEFAULT_GUI_FONT));
        Run();
        // What a control reports while it is being set up does not count as an answer to the test.
        codes.clear();
        return made;
    }

    // Types text, and keys in braces: "abc{home}{shift right}{control C}".
    void Work(std::string_view script);

    // The codes of WM_COMMAND, WM_HSCROLL and WM_VSCROLL since the last call.
    std::vector<int> TakeCodes() { return std::exchange(codes, {}); }

    Window parent;
    // An answer of 0 means not handled, and DefWindowProc gets the message. Codes are noted before
    // this is asked, so answering hides none of them.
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

inline void ControlBench::Work(std::string_view script)
{
    static constexpr std::pair<std::string_view, int> names[] = { { "left", VK_LEFT }, { "right", VK_RIGHT },
        { "up", VK_UP }, { "down", VK_DOWN }, { "home", VK_HOME }, { "end", VK_END }, { "pageup", VK_PRIOR },
        { "pagedown", VK_NEXT }, { "back", VK_BACK }, { "delete", VK_DELETE }, { "return", VK_RETURN },
        { "escape", VK_ESCAPE }, { "f2", VK_F2 }, { "f4", VK_F4 }, { "tab", VK_TAB } };
    while (!script.empty()) {
        // Without a brace the whole rest is text to type.
        auto const brace = std::min(script.find('{'), script.size());
        Type(script.substr(0, brace));
        script.remove_prefix(brace);
        if (script.empty())
            return;
        auto const end = script.find('}');
        auto stroke = script.substr(1, end - 1);
        script.remove_prefix(end + 1);
        unsigned held = none;
        // Tried once each in this order, so several held keys must be written as shift, control,
        // alt.
        for (auto const& [name, key] :
            { std::pair { "shift ", shift }, { "control ", control }, { "alt ", alt } })
            if (stroke.starts_with(name)) {
                held |= key;
                stroke.remove_prefix(std::string_view(name).size());
            }
        // A key without a name stands for its own character code, so letters are written as
        // capitals. "{control  }" has two spaces: one ends the prefix, the other is the space bar.
        int virtualKey = stroke.front();
        for (auto const& [name, key] : names)
            if (name == stroke)
                virtualKey = key;
        Key(virtualKey, held);
    }
}
