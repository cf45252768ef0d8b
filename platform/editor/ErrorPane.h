#pragma once

#include "platform/editor/Editor.h"
#include "platform/editor/SteadyMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/HeldWindow.h"

#include <vector>

// What the compiler says of a script, below it. A chosen message leads to its line.
class ErrorPane final : HeldWindow {
public:
    ErrorPane(Ref<void> const& view, Window viewWindow, Editor&);

    explicit operator bool() const { return static_cast<bool>(list); } // false: there is no window

    void SetMessages(std::vector<CompilerMessage> next) { messages.Set(std::move(next)); }
    void Arrange(Rect); // shows it
    void Hide();
    void TakeFocus();

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Fill(std::vector<CompilerMessage> const&) const;

    Editor& editor;
    ListBox list;
    SteadyMessages messages { [this](auto const& shown) { Fill(shown); } };
};
