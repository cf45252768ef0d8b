/*
 * Turns key events into messages for the window that has the keyboard. HandleKey marks the key,
 * builds its message, keeps the text in `typed` and offers both to a grab before it queues the
 * message. TranslateMessage later fetches that text and queues a message for each character, which
 * works only until the next key event overwrites `typed`. Text that came without a key is posted
 * as WM_CHAR at once.
 */
#include "platform/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/core/InputQueue.h"
#include "platform/windows/core/MessageQueue.h"

#include <string>

namespace {

// What the key message being handled has typed, for TranslateMessage.
struct Typed {
    int key = 0;
    std::string text;
};
Typed typed;

// Keys whose characters no keyboard layout changes, and which therefore no front reports as text.
std::string FixedText(int key, bool alt)
{
    // Ctrl+C gives 'C' - 'A' + 1, the control character 3.
    if (IsDown(VK_CONTROL) && key >= 'A' && key <= 'Z')
        return alt ? std::string() : std::string(1, static_cast<char>(key - 'A' + 1));
    switch (key) {
    case VK_RETURN:
        return IsDown(VK_CONTROL) ? "\n" : "\r";
    case VK_BACK:
        return "\b";
    case VK_TAB:
        return "\t";
    case VK_ESCAPE:
        return "\x1B";
    }
    // With Alt, letters come in lower case, so Alt+F types "f". Without it they give nothing here,
    // since the front reports them as text.
    bool const plain = key == VK_SPACE || (key >= '0' && key <= '9') || (key >= 'A' && key <= 'Z');
    return alt && plain ? std::string(1, static_cast<char>(key >= 'A' ? key - 'A' + 'a' : key))
                        : std::string();
}

// The number block separates decimals as numbers are read here, though many keyboards have a comma there.
std::string TextOf(InputEvent const& key, bool alt)
{
    if (key.text.empty())
        return key.down ? FixedText(key.number, alt) : std::string();
    return key.number == VK_DECIMAL ? "." : key.text;
}

Message KeyMessage(InputEvent const& event, bool system, bool repeated)
{
    unsigned const first = system ? WM_SYSKEYDOWN : WM_KEYDOWN;
    // A count of 1, then the virtual key where Windows has the scan code, Alt in bit 29, "was
    // down" in bit 30 and "released" in bit 31. The first press of 'A' is 0x00410001 and its
    // release 0xC0410001; LatinLetterOf reads the key back from the low byte of the high word.
    std::uint32_t const state = 1u | static_cast<std::uint32_t>(event.number) << 16
        | (IsDown(VK_MENU) ? 1u << 29 : 0) | (repeated || !event.down ? 1u << 30 : 0)
        | (event.down ? 0 : 1u << 31);
    return { KeyWindow(), first + (event.down ? 0 : 1), static_cast<WPARAM>(event.number),
        static_cast<LPARAM>(state), event.time, GetCursorPos() };
}

Message CharacterMessage(Message const& key, std::string_view character)
{
    Message message = key;
    message.message = key.message == WM_SYSKEYDOWN ? WM_SYSCHAR : WM_CHAR;
    message.wParam = static_cast<WPARAM>(CharacterCode(character));
    return message;
}

// True: the grab has taken the key, and with it what it types.
bool GiveToGrab(Message const& message, std::string const& text)
{
    InputGrab* const grab = CurrentGrab();
    if (!grab || !grab->OnKey(message))
        return false;
    for (auto const character : CharactersOf(text)) {
        // The grab may end itself on the key or on a character. What is left is then dropped, not
        // given to the window.
        if (CurrentGrab() == grab)
            grab->OnKey(CharacterMessage(message, character));
    }
    return true;
}

}

int LatinLetterOf(LPARAM lParam)
{
    int const key = HIWORD(lParam) & 0xFF;
    return key >= 'A' && key <= 'Z' ? key : 0;
}

Window KeyWindow() { return GetFocus() ? GetFocus() : GetActiveWindow(); }

void HandleKey(InputEvent const& event)
{
    if (event.kind == InputEvent::Kind::text) {
        for (auto const character : CharactersOf(event.text))
            PostMessage(KeyWindow(), WM_CHAR, CharacterCode(character), 1);
        return;
    }
    // Read before SetKeyDown, or each press would look like a repeated one.
    bool const wasDown = IsDown(event.number), withAlt = IsDown(VK_MENU) && !IsDown(VK_CONTROL);
    SetKeyDown(event.number, event.down);
    bool const system = withAlt || event.number == VK_MENU || event.number == VK_F10;
    Message const message = KeyMessage(event, system, wasDown);
    typed = { event.number, TextOf(event, withAlt) };
    if (!GiveToGrab(message, typed.text) && message.window)
        QueueMessage(message);
}

bool TranslateMessage(Message const& message)
{
    bool const keyDown = message.message == WM_KEYDOWN || message.message == WM_SYSKEYDOWN;
    if (!keyDown || message.wParam != static_cast<WPARAM>(typed.key))
        return false;
    // The text is taken out, so a second call for the same message queues no character twice.
    for (auto const text = std::exchange(typed.text, {}); auto const character : CharactersOf(text))
        QueueMessage(CharacterMessage(message, character));
    return true;
}
