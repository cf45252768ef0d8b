#pragma once

#include "platform/windows/Controls.h"
#include "platform/windows/HeldWindow.h"
#include "script/completion/CompletionChoices.h"

#include <functional>

// The choices below a line of text, or above it where there is no room. Whoever shows them has the keyboard
// and hands on the keys that are meant for the list.
class CompletionList final : public HeldWindow {
public:
    using Listener = std::function<void()>; // may end the list

    CompletionList(Window owner, Rect caret, std::vector<CompletionChoice>, Listener onChosen);

    void Step(int key); // an arrow key, Page Up or Page Down
    // By the text before the caret, which stood there when the list opened. False: nothing begins so.
    bool SelectFirst(std::string_view text, std::size_t openedAt);
    void SelectNone();
    CompletionChoice const* Selected() const;
    bool IsChosen() const { return isChosen; } // by an arrow key or the mouse

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Fill();
    void Arrange(Rect caret);

    std::vector<CompletionChoice> const choices;
    Listener const onChosen;
    ListBox list;
    bool isChosen = false;
};
