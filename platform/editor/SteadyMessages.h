#pragma once

#include "platform/compiler/CompilerMessage.h"
#include "platform/windows/Windows.h"

#include <functional>

// The messages in a list. A press there leaves the script, which is checked then. The rows stay until it can
// be no double click any more: else a press would meet another message, or none.
class SteadyMessages {
public:
    using Messages = std::vector<CompilerMessage>;
    explicit SteadyMessages(std::function<void(Messages const&)> fillRows);

    void Set(Messages);
    // Hears every message of the window that holds the list.
    void Hear(Window holder, unsigned message, WPARAM);
    CompilerMessage At(std::size_t row) const; // with the line where it is by now
    std::size_t Count() const { return shown.size(); }

private:
    void ShowLatest();

    std::function<void(Messages const&)> const fillRows;
    Messages shown, latest;
    bool isPressed = false;
};
