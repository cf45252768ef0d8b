#pragma once

#include "platform/Ref.h"
#include "platform/system/frame/Commands.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/frame/StatusLine.h"
#include "platform/system/frame/StyleControls.h"
#include "platform/windows/controls/TypingPlace.h"

#include <memory>

// The window of one painter in the work area, and within it the painter window, which the painter's own
// procedure serves. It may be closed inside any message to the painter: whoever goes on with it then holds a
// Ref.
class PainterFrame final
    : public HeldWindow
    , public std::enable_shared_from_this<PainterFrame> {
public:
    PainterFrame(Environment&, PainterWindowRecord const&);
    ~PainterFrame() override;

    static Ref<PainterFrame> Around(Window); // a frame, its painter window or any window within; may be null

    bool CreatePainterWindow(); // false: the painter has refused it, or has closed already
    Window GetPainterWindow() const { return painterWindow; }
    int CommandOf(Message const& key) const; // 0: none

    LRESULT Ask(unsigned message, Parameter wParam = {}, Parameter lParam = {}) const; // 0 when it is gone
    std::vector<int> GetCommandList(int) const;
    std::vector<BarCommand> GetBar(std::initializer_list<int> commandLists) const;

    void AskCommandStates(); // now
    bool IsOff(int command);
    void CommandStatesChanged(); // asks soon, once for any number of calls
    void Remap(int former, int command);

    bool IsInFront() const;
    void Changed() const; // what follows: the main window shows it soon
    Commands commands;
    StyleValues style;
    std::vector<StatusPane> panes;
    std::vector<CompilerMessage> messages; // what is wrong with the scripts of its object
    bool typesInBar = false; // its text box had the keyboard last, and no window of the painter
    TypingPlace typedText; // there

    void* value = nullptr; // the painter's own; nobody shows it

private:
    static LRESULT PainterProcedure(Window, unsigned message, WPARAM, LPARAM);
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    LRESULT Close(WPARAM, LPARAM);
    void ReturnFocus();
    LRESULT AskForStates(unsigned message, LPARAM);
    BarCommand ForBar(int command) const;

    Environment& environment;
    PainterWindowRecord const record;
    AcceleratorTable const keys;
    Window painterWindow;
    Window lastFocus; // within it, when another painter came to the front
    std::map<int, int> remapped;
    bool isAsking = false; // for command states, which the painter may change meanwhile
    bool isStale = false; // they will be asked for
};
