#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/development/View.h"

#include <memory>

class ServiceRegistry;

// A view that serves commands of its painter, in turn with the other views. The edit commands (Cut, Copy,
// Paste and the like) are served by the view that was activated last. The commands of one kind of view
// (placing controls, inserting menu items) are served by the one of that kind that was activated last.
class CommandView
    : public View
    , public std::enable_shared_from_this<CommandView>
    , protected NotificationReceiver {
public:
    // A new view is the active one. It tells the states of its commands when it is asked for them.
    CommandView(ServiceRegistry&, ViewFrame&, std::string_view code);
    CommandView(CommandView const&) = delete;
    CommandView& operator=(CommandView const&) = delete;

    std::string GetViewCode() const override { return viewCode; }
    ViewState GetViewState() const override { return { .active = active, .ownsCommands = ownsCommands }; }

    void Activate();
    void ActivateAndShow();

protected:
    // Handles the turns, and questions for a view of this code. Call it for every code that is not handled.
    Answer OnNotify(NotifyCode, Notice) override;

    // The view hears notifications from the creation of its window to its destruction. LeaveTurns is also for
    // one whose window could not be created.
    void JoinTurns();
    void LeaveTurns();

    // Every command of the group, with its state now.
    virtual void GetEditStates(CommandStateTable&) const { }
    virtual void GetMenuStates(CommandStateTable&) const { }
    // False: the command is not served here, or others shall hear of it, too.
    virtual bool RunEditCommand(int) { return false; }
    virtual bool RunMenuCommand(int) { return false; }

    // Of all script views, whatever their code, the one that was activated last.
    bool IsCurrentScriptView() const { return scriptActive; }
    void LeaveScripts(); // to another one, if there is any, until this one is activated again

    Answer Notify(NotifyCode, Notice = nullptr); // to all others

    ServiceRegistry& site;
    ViewFrame& frame;

private:
    void GiveUpTo(std::string const& activated);
    Answer TakeOver(std::string const& closed);
    Answer Run(int command);
    CommandStateTable CollectStates(bool edit, bool menu) const;
    void Report(CommandStateTable);

    std::string const viewCode;
    enum { New, Open, Closed } stage = New;
    bool active = false, ownsCommands = false, scriptActive = false;
    unsigned turns = 0; // how often another view has become active
};
