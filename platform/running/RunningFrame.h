#pragma once

#include "platform/runtime/controls/RunningMenu.h"
#include "platform/system/frame/CommandBar.h"
#include "platform/system/frame/StatusLine.h"

#include <memory>

// What an MDI frame has beside its controls: the tool bars of its menu, and a line that explains the marked
// item.
class RunningFrame {
public:
    RunningFrame(AttributeBlock const& window, RunningMenu const&);

    void Arrange(); // after the window has got another size
    void Explain(AttributeBlock const* item); // null: none is marked
    std::string HintOf(Window pointed) const; // of the button under the mouse; empty: there is none

private:
    AttributeBlock const& window;
    RunningMenu const& menu;
    Commands const commands;
    std::vector<std::unique_ptr<CommandBar>> bars;
    std::optional<StatusLine> line;
};
