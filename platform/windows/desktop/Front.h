#pragma once

#include "platform/drawing/PixelBuffer.h"

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

// Where input comes from and where the screen is shown: a window on the developer's desktop, or a test.
// The window system has one front at a time and pulls from it; the front answers by calling the Input…
// functions.
class Front {
public:
    virtual ~Front() = default;

    // Hands over what has come in, after waiting for it at most `milliseconds` (none: as long as it takes).
    // False: nothing will ever come, the waiting loop must end.
    virtual bool WaitForInput(std::optional<unsigned> milliseconds) = 0;
    virtual unsigned TickCount() = 0;
    virtual void ShowScreen(PixelBuffer const& screen, std::span<Rect const> changed) = 0;
    virtual void ShowCursor(int cursorId) = 0;
    virtual void ShowCaret(Rect) { } // the desktop's input methods show there what is being composed
    virtual void ShowTitle(std::string_view) { }
    virtual void MovePointer(Point) { }
    virtual void Beep() { }
    virtual void ComeForward() { } // something is to be seen
    virtual void OfferText(std::string_view) { } // copied here, for other programs
    // What the desktop opens a file with. Empty: no program there is for it.
    virtual std::string ProgramFor(std::string const& path) = 0;
    virtual bool OpenFile(std::string const& path) = 0;
    virtual bool OpenAddress(std::string const& url) = 0; // in UTF-8, as OpenFile
};

void SetFront(Front*);
bool OpenOnDesktop(std::string const& path); // false also without a front
bool OpenAddressOnDesktop(std::string const& url);
std::string ProgramOnDesktop(std::string const& path);
// Behind the name of the main window, in place of the last one, which it returns.
std::string AddToTitle(std::string_view remark);
PixelBuffer& ScreenPixels(); // also without a front, to be saved as a picture

// What a front reports. Points count from the corner of the screen.
enum class MouseButton { left, right, middle };
// When what is reported from now on has happened, by any clock. None: when it is reported.
void InputTime(std::optional<unsigned> milliseconds);
void InputMouseMove(Point);
void InputMouseLeft(); // it is over other programs now
void InputMouseButton(MouseButton, bool down);
void InputMouseWheel(int notches); // above 0: away from the hand
void InputKey(int virtualKey, bool down);
void InputHeldKey(int virtualKey); // it was down already when the keyboard came here
void InputText(std::string_view ansi); // what the last key typed
void InputLostLetters(); // some of what was typed: the code page lacks them
void InputKeysLost(); // the desktop or another program has taken the keyboard: no key is down any more
void InputOtherProgram(); // has come to the front: menus close
void InputScreenSize(Size);
// Another program has put it on the desktop's clipboard. Empty: something else than a text. One that was
// there before leaves what has been copied here since: somebody may have copied it again, but the desktop may
// also have kept it when its program ended.
void InputCopiedText(std::string_view utf8, bool wasThere = false);
void InputClose(); // the button on the desktop's frame: WM_CLOSE to the main window, unless a dialog is open
// The session ends, or somebody ends the program. As soon as no dialog is open, the developer is asked about
// unsaved work; nothing closes yet. Whoever wishes it meanwhile gets the same answer.
void InputEnd(std::function<void(bool mayEnd)> answer);
void InputEnded(); // closes everything without asking
void DeclineEnd(); // the developer has declined it already: nobody else is asked
