#pragma once

#include "platform/windows/Windows.h"
#include "platform/windows/menus/Menus.h"

#include <functional>

int RunMessageLoop(); // until PostQuitMessage, whose code it gives
void HandlePendingMessages(); // until nothing is left to do now

// What every loop does with a message: the keys of the dialog that waits, else the filter; then typed
// characters and the window itself.
void HandleMessage(Message const&);
unsigned LastHandled(); // when the program turned to the latest one

// Sees each message first while no dialog waits. True: it is done. For keys that mean commands.
void SetMessageFilter(std::function<bool(Message const&)>);

// Called when letters that were typed or pasted have become "?", since the code page lacks them.
void SetLostLettersWatcher(std::function<void()>);

// Something that waits for an answer. A person clicks it; a test has given the answer in advance.
struct ModalWait {
    enum class Kind { dialog, messageBox, menu } kind;
    Window window; // of the dialog or message box; the owner of a tracked menu
    int id = 0; // number of the template or text
    std::string text, caption; // of a message box
    Menu menu;
};

// Handles messages until `done` is true. False: nobody will ever answer, and whoever waits closes itself.
[[nodiscard]] bool RunModalLoop(ModalWait const&, bool const& done);
ModalWait const* CurrentModalWait(); // the innermost one
bool IsDialogOpen(); // or a message box
