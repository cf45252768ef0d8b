#pragma once

#include "platform/compiler/CompilerMessage.h"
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

    void SetMessages(std::vector<CompilerMessage>);
    bool IsShown() const { return StyleOf(window) & WS_VISIBLE; } // also behind a preview

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    LRESULT OnNotify(NotifyHeader const&, LPARAM);
    void OnTimer(std::uintptr_t id) override;
    void ShowLatest();
    void GiveRestToMessages() const; // of the width

    std::function<void(CompilerMessage const&)> const onChoice;
    std::function<void()> const onEscape;
    std::vector<CompilerMessage> messages, latest; // in the rows, and to come there
    bool isEntered = false; // just now
    ListView const list;
};
