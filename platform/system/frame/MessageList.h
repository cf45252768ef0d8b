#pragma once

#include "platform/editor/SteadyMessages.h"
#include "platform/windows/HeldWindow.h"
#include "platform/windows/ListView.h"

#include <functional>
#include <span>

struct Environment;

// The settings of the script editor say which kinds of messages the developer wants to see. Errors always
// show, and come first.
bool IsWanted(Environment&, MessageKind);
void SetWanted(Environment&, MessageKind, bool); // not for errors
std::vector<CompilerMessage> ChooseMessages(Environment&, std::vector<CompilerMessage>);

std::string CountMessages(std::span<CompilerMessage const>); // "2 errors, 1 warning"

// What is wrong with the scripts of an object, between the work area and the status line.
class MessageList final : public HeldWindow {
public:
    MessageList(
        Window parent, std::function<void(CompilerMessage const&)> onChoice, std::function<void()> onEscape);

    void SetMessages(std::vector<CompilerMessage> next) { messages.Set(std::move(next)); }
    bool IsShown() const { return StyleOf(window) & WS_VISIBLE; } // also behind a preview

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    LRESULT OnNotify(NotifyHeader const&, LPARAM);
    void Fill(std::vector<CompilerMessage> const&) const;
    void GiveRestToMessages() const; // of the width

    std::function<void(CompilerMessage const&)> const onChoice;
    std::function<void()> const onEscape;
    SteadyMessages messages { [this](auto const& shown) { Fill(shown); } };
    ListView const list;
};
