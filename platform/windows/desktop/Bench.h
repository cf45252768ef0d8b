#pragma once

#include "platform/windows/desktop/Front.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

struct ModalWait;

// A desktop for tests: input comes from calls, time stands still unless it is moved, dialogs are answered in
// advance. Each call returns when everything that it caused has been handled and drawn.
class Bench : public Front {
public:
    explicit Bench(Size screen = { 1024, 768 }); // with an empty desktop and clipboard
    ~Bench() override; // destroys the windows that are left

    void Run(); // until the queue is empty
    void Advance(unsigned milliseconds);

    enum Keys : unsigned { none = 0, shift = 1, control = 2, alt = 4 };

    void Move(Point);
    void Press(Point, unsigned keys = none);
    void Release(Point);
    void Click(Point, unsigned keys = none);
    void Click(Window); // in its middle
    void DoubleClick(Point);
    void RightClick(Point);
    void Drag(Point from, Point to, unsigned keys = none); // over a few points between them
    void Wheel(int notches);
    void Key(int virtualKey, unsigned keys = none);
    void Type(std::string_view ansi);
    void Choose(int command); // opens the menus of the active window down to the item and clicks it

    // Answers wait until a box, dialog or menu asks. Unasked ones are reported when the bench goes.
    void AnswerMessage(TextId, int button);
    void AnswerDialog(int templateId, std::function<void(Window dialog)>); // fills it in and presses a button
    void AnswerMenu(int command); // of a tracked popup; 0 leaves it
    std::function<bool(ModalWait const&)> answerOthers; // false: what waits is closed

    struct ShownMessage {
        TextId textId;
        std::string text, caption;
    };
    std::vector<ShownMessage> shown; // every message box so far
    std::function<void()> whileBusy; // each time somebody looks for input without waiting for it
    void Pass(unsigned milliseconds) { clock += milliseconds; } // and nothing else happens
    int beeps = 0;
    std::vector<std::string> openedFiles; // on the desktop, addresses of the web, too
    std::string title; // on the frame that the desktop gives the screen

    PixelBuffer const& Screen();
    Colour Pixel(Point);
    bool SavePng(std::string const& path);

    // Called when nobody will answer a waiting dialog, which is then closed. Tests fail here.
    static std::function<void(std::string const&)> onFailure;

private:
    bool WaitForInput(std::optional<unsigned> milliseconds) override;
    unsigned TickCount() override;
    void ShowScreen(PixelBuffer const&, std::span<Rect const>) override { }
    void ShowTitle(std::string_view shownTitle) override { title = shownTitle; }
    void ShowCursor(int) override { }
    void Beep() override { ++beeps; }
    std::string ProgramFor(std::string const&) override { return "Viewer"; }
    bool OpenFile(std::string const& path) override
    {
        openedFiles.push_back(path);
        return true;
    }
    bool OpenAddress(std::string const& url) override { return OpenFile(url); }

    static void Fail(std::string const&);
    static void HoldKeys(unsigned keys, bool down);
    void Button(MouseButton, bool down);
    void Stroke(int virtualKey, std::string_view text);
    bool AnswerBox(ModalWait const&);
    bool AnswerOpenDialog(ModalWait const&);
    bool AnswerOpenMenu(ModalWait const&);

    unsigned clock = 1000, heldKeys = 0;
    std::vector<std::pair<int, int>> messageAnswers;
    std::vector<std::pair<int, std::function<void(Window)>>> dialogAnswers;
    std::vector<int> menuAnswers;
};
