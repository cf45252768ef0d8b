/*
 * Plays the user and the clock for a program, so that it can be driven step by step. Clicks, keys
 * and movements are fed in as input, and Run then handles messages until nothing needs painting.
 * Time moves when Advance is called. Answers to dialogs, message boxes and menus are queued
 * beforehand; WaitForInput takes them when a modal loop waits, and the destructor reports those
 * left over.
 */
#include "platform/windows/desktop/Bench.h"

#include "platform/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/MessageQueue.h"
#include "platform/windows/core/Repainting.h"
#include "platform/windows/core/Screen.h"
#include "platform/windows/menus/MenuBar.h"

#include <algorithm>
#include <utility>

namespace {

void DestroyWindows()
{
    // The topmost window is asked for anew each time, since destroying one may take others with
    // it.
    while (Window const window = GetTopWindow({}))
        DestroyWindow(window);
}

int KeyOf(char character)
{
    switch (character) {
    case '\r':
    case '\n':
        return VK_RETURN;
    case '\t':
        return VK_TAB;
    case '\b':
        return VK_BACK;
    case ' ':
        return VK_SPACE;
    }
    // The virtual keys of letters and digits are their ASCII codes in upper case, so 'a' becomes
    // 'A'. What has no key here goes as VK_PACKET, with its text alone to tell what it is.
    if (character >= 'a' && character <= 'z')
        return character - 'a' + 'A';
    bool const named = (character >= 'A' && character <= 'Z') || (character >= '0' && character <= '9');
    return named ? character : VK_PACKET;
}

std::string TextOf(int key, unsigned keys)
{
    // Keys other than space, digits and letters yield no text. Shift decides the case of a letter:
    // key 'A' gives "a" without it.
    if (key == VK_SPACE)
        return " ";
    if (key >= '0' && key <= '9')
        return std::string(1, static_cast<char>(key));
    if (key >= 'A' && key <= 'Z')
        return std::string(1, static_cast<char>(keys & Bench::shift ? key : key - 'A' + 'a'));
    return {};
}

std::string NameOf(ModalWait const& wait)
{
    std::string const id = std::to_string(wait.id);
    switch (wait.kind) {
    case ModalWait::Kind::dialog:
        return "dialog " + id + " \"" + wait.caption + "\"";
    case ModalWait::Kind::messageBox:
        return "message " + id + " \"" + wait.text + "\"";
    case ModalWait::Kind::menu:
        return "menu";
    }
    return {};
}

}

std::function<void(std::string const&)> Bench::onFailure;

Bench::Bench(Size screen)
{
    // The windows go before the queue is emptied, so that messages left by their end are taken out
    // with the rest.
    DestroyWindows();
    ForgetInput();
    ForgetPress();
    for (Message left; PeekMessage(left);) { } // the end of the former program, too
    SetFront(this);
    InputScreenSize(screen);
    SetCursorPos({});
    InputCopiedText({});
    Run();
}

Bench::~Bench()
{
    // The windows go while the bench is still in front, as their handlers run here once more.
    DestroyWindows();
    for (auto const& [id, button] : messageAnswers)
        Fail("message " + std::to_string(id) + " was not asked");
    for (auto const& [id, answer] : dialogAnswers)
        Fail("dialog " + std::to_string(id) + " was not opened");
    for (int const command : menuAnswers)
        Fail("no menu was opened for command " + std::to_string(command));
    SetFront(nullptr);
}

void Bench::Fail(std::string const& what)
{
    if (onFailure)
        onFailure(what);
}

void Bench::Run()
{
    constexpr int mostRounds = 100; // a window that invalidates itself whenever it is painted never ends
    int rounds = 0;
    // Messages are handled at least once, and the screen is brought up to date after the last
    // round.
    do
        HandlePendingMessages();
    while (NeedsPainting() && ++rounds < mostRounds);
    ShowChanges();
}

void Bench::Advance(unsigned milliseconds)
{
    unsigned const end = clock + milliseconds;
    // Stops at every timer on the way, so that its handler sees the time at which it was due: with
    // a timer of 40, Advance(100) runs at 40 and 80 and ends at 100. The comparison uses the
    // difference, which stays right when the unsigned clock wraps round.
    for (auto next = TimeToNextTimer(); next && *next <= end - clock; next = TimeToNextTimer()) {
        clock += *next;
        Run();
    }
    clock = end;
    Run();
}

void Bench::HoldKeys(unsigned keys, bool down)
{
    for (auto const& [bit, key] :
        { std::pair { shift, VK_SHIFT }, { control, VK_CONTROL }, { alt, VK_MENU } }) {
        if (keys & bit)
            InputKey(key, down);
    }
}

void Bench::Button(MouseButton button, bool down)
{
    InputMouseButton(button, down);
    Run();
}

void Bench::Move(Point at)
{
    InputMouseMove(at);
    Run();
}

void Bench::Press(Point at, unsigned keys)
{
    ForgetPress();
    // Kept for Release, which lets go of the same keys and empties the field.
    heldKeys = keys;
    HoldKeys(keys, true);
    Move(at);
    Button(MouseButton::left, true);
}

void Bench::Release(Point at)
{
    Move(at);
    Button(MouseButton::left, false);
    HoldKeys(std::exchange(heldKeys, 0), false);
    Run();
}

void Bench::Click(Point at, unsigned keys)
{
    Press(at, keys);
    Release(at);
}

void Bench::Click(Window window) { Click(GetWindowRect(window).Centre()); }

void Bench::DoubleClick(Point at)
{
    Click(at);
    // The second press does not go through Press, whose ForgetPress would come between the two
    // clicks.
    Button(MouseButton::left, true);
    Button(MouseButton::left, false);
}

void Bench::RightClick(Point at)
{
    ForgetPress();
    Move(at);
    Button(MouseButton::right, true);
    Button(MouseButton::right, false);
}

void Bench::Drag(Point from, Point to, unsigned keys)
{
    constexpr int steps = 4;
    Press(from, keys);
    // Three moves on the way and the last one in Release: from 0 to 100 the pointer stops at 25,
    // 50, 75 and 100.
    for (int step = 1; step < steps; ++step)
        Move({ from.x + (to.x - from.x) * step / steps, from.y + (to.y - from.y) * step / steps });
    Release(to);
}

void Bench::Wheel(int notches)
{
    InputMouseWheel(notches);
    Run();
}

void Bench::Stroke(int virtualKey, std::string_view text)
{
    InputKey(virtualKey, true);
    // The text is put in before Run, so that it is there when the key press is handled.
    if (!text.empty())
        InputText(text);
    Run();
    InputKey(virtualKey, false);
    Run();
}

void Bench::Key(int virtualKey, unsigned keys)
{
    HoldKeys(keys, true);
    // With control or alt held the key is a command and brings no text.
    Stroke(virtualKey, keys & (control | alt) ? std::string() : TextOf(virtualKey, keys));
    HoldKeys(keys, false);
    Run();
}

void Bench::Type(std::string_view ansi)
{
    for (std::size_t at = 0, length = 0; at < ansi.size(); at += length) {
        // A character of several bytes is sent whole as one VK_PACKET.
        length = CharacterLength(ansi, at);
        int const key = length == 1 ? KeyOf(ansi[at]) : VK_PACKET;
        // Control characters send their key without text, so '\n' is Enter alone. The cast keeps
        // bytes above 127 from counting as negative where char is signed.
        bool const types = ansi[at] == ' ' || static_cast<unsigned char>(ansi[at]) > ' ';
        Stroke(key, types ? ansi.substr(at, length) : std::string_view());
    }
}

void Bench::Choose(int command)
{
    Window const owner = GetActiveWindow();
    constexpr int deepest = 10;
    // If there is no way to the command, the failure is reported and the loop below does not
    // start.
    std::optional<Rect> next = NextStepTo(owner, command);
    if (!next)
        Fail("no menu leads to command " + std::to_string(command));
    for (int step = 0; next && step < deepest; ++step) {
        Click(next->Centre());
        // Once nothing holds the grab the menu has closed, and the walk is over.
        next = CurrentGrab() ? NextStepTo(owner, command) : std::nullopt;
    }
}

void Bench::AnswerMessage(TextId text, int button)
{
    messageAnswers.emplace_back(static_cast<int>(text), button);
}
void Bench::AnswerDialog(int templateId, std::function<void(Window)> answer)
{
    dialogAnswers.emplace_back(templateId, std::move(answer));
}
void Bench::AnswerMenu(int command) { menuAnswers.push_back(command); }

// The first answer for that number, taken out of the list.
template<class Answer>
static std::optional<Answer> Take(std::vector<std::pair<int, Answer>>& answers, int id)
{
    // Several answers for one number are used in the order in which they were given.
    auto const found = std::ranges::find(answers, id, &std::pair<int, Answer>::first);
    if (found == answers.end())
        return {};
    Answer answer = std::move(found->second);
    answers.erase(found);
    return answer;
}

bool Bench::AnswerBox(ModalWait const& wait)
{
    // Noted before an answer is looked for, so boxes that nobody answers are listed too.
    shown.push_back({ TextId { wait.id }, wait.text, wait.caption });
    auto const button = Take(messageAnswers, wait.id);
    if (!button || !GetDlgItem(wait.window, *button))
        return false;
    Click(GetDlgItem(wait.window, *button));
    return true;
}

bool Bench::AnswerOpenDialog(ModalWait const& wait)
{
    auto const answer = Take(dialogAnswers, wait.id);
    if (answer)
        (*answer)(wait.window);
    // True as soon as there was an answer, whether or not it closed the dialog.
    return answer.has_value();
}

bool Bench::AnswerOpenMenu(ModalWait const& wait)
{
    if (menuAnswers.empty())
        return false;
    int const command = menuAnswers.front();
    menuAnswers.erase(menuAnswers.begin());
    // Command 0 stands for leaving the menu with Escape.
    if (command)
        Choose(command);
    else
        Key(VK_ESCAPE);
    // Answered if another wait, or none, is current now, or if the grab has ended. Just the
    // address is compared, since this wait may be over.
    return CurrentModalWait() != &wait || !CurrentGrab();
}

// Only a loop that waits comes here with time to spare. The bench itself never waits: whatever it has to say
// it says before, except for the answers.
bool Bench::WaitForInput(std::optional<unsigned> milliseconds)
{
    ModalWait const* const wait = CurrentModalWait();
    // A wait of no length is a loop that merely looks in between its work; it gets no answer, just
    // the chance to run whileBusy.
    if (milliseconds == 0u) {
        if (whileBusy)
            whileBusy();
        return true;
    }
    if (wait) {
        // Taken before the answer, which may close what is waiting.
        std::string const name = NameOf(*wait);
        bool const answered = wait->kind == ModalWait::Kind::messageBox ? AnswerBox(*wait)
            : wait->kind == ModalWait::Kind::dialog                     ? AnswerOpenDialog(*wait)
                                                                        : AnswerOpenMenu(*wait);
        // Prepared answers come first, then answerOthers. If neither helps, the failure is
        // reported and false tells the caller that no input will come.
        if (answered || (answerOthers && answerOthers(*wait)))
            return true;
        Fail(name + " waits for an answer");
    }
    return false;
}

unsigned Bench::TickCount() { return clock; }

PixelBuffer const& Bench::Screen()
{
    // Handles what is pending first, so that Pixel and SavePng, which go through here, see the
    // finished picture.
    Run();
    return ScreenPixels();
}

Colour Bench::Pixel(Point at) { return Screen().At(at); }

bool Bench::SavePng(std::string const& path) { return Screen().SavePng(path); }
