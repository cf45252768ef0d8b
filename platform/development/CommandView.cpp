/*
 * Hands the edit commands and the commands of one kind of view from view to view by notifications.
 * Activate claims both and tells the others, which give up their share in GiveUpTo; a closing view
 * offers its share in LeaveTurns, and the first view that answers handled takes it. Whoever loses
 * commands reports them disabled before the new owner reports its own, because the later state of
 * a command counts. A view hears the others only between JoinTurns and LeaveTurns.
 */
#include "platform/development/CommandView.h"

#include "platform/CodePage.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/ViewCodes.h"

namespace {

bool IsScriptCode(std::string_view code)
{
    return SameName(code, ViewCode::script) || SameName(code, ViewCode::declarations);
}

}

CommandView::CommandView(ServiceRegistry& services, ViewFrame& pane, std::string_view code)
    : site(services)
    , frame(pane)
    , viewCode(code)
{
    Activate();
}

void CommandView::Activate()
{
    if (stage == Closed) // a dying window may still get the focus
        return;
    // An active script view that has left the scripts does not stop here, so that it can claim
    // them back.
    if (active && scriptActive == IsScriptCode(viewCode))
        return;
    active = ownsCommands = true;
    scriptActive = IsScriptCode(viewCode);
    Notify(NotifyCode::ViewActivated, std::string(viewCode));
    if (!active) // another view has become active meanwhile
        return;
    frame.StateChanged();
    // The constructor gets here with stage New, while the overrides that tell the states cannot be
    // reached yet.
    if (stage == Open)
        Report(CollectStates(true, true));
}

void CommandView::LeaveScripts()
{
    // The turn is kept if no other script view answers.
    if (Notify(NotifyCode::ScriptViewClosed) == Answer::handled)
        scriptActive = false;
}

void CommandView::ActivateAndShow()
{
    Activate();
    frame.BringForward();
}

void CommandView::JoinTurns()
{
    stage = Open;
    if (auto* const hub = site.GetService<NotificationHub>())
        hub->Advise(*this);
}

void CommandView::LeaveTurns()
{
    // Closed is set first, so that nothing called from here on can activate this view again.
    if (std::exchange(stage, Closed) == Open) {
        if (auto* const hub = site.GetService<NotificationHub>())
            hub->Unadvise(*this);
        frame.ViewClosing();
    }
    // Collected while the flags still stand, and reported before the notifications below, so that
    // the enabled states of an heir come later and win.
    CommandStateTable states = CollectStates(active, ownsCommands);
    states.DisableAll();
    Report(std::move(states));
    if (std::exchange(scriptActive, false))
        Notify(NotifyCode::ScriptViewClosed);
    if (std::exchange(ownsCommands, false))
        Notify(NotifyCode::CommandOwnerClosed, std::string(viewCode));
    if (std::exchange(active, false))
        Notify(NotifyCode::ActiveViewClosed);
}

Answer CommandView::OnNotify(NotifyCode code, Notice notice)
{
    auto const hold = weak_from_this().lock(); // what it does may close it
    // Evaluated only for codes whose record is a view code, since As asserts the type.
    auto const isMeant = [&] { return SameName(notice.As<std::string>(), viewCode); };

    switch (code) {
    case NotifyCode::ViewActivated:
        GiveUpTo(notice.As<std::string>());
        return Answer::none;
    case NotifyCode::ActiveViewClosed:
        if (!frame.CanTakeOver())
            return Answer::none;
        ActivateAndShow();
        return Answer::handled;
    case NotifyCode::ScriptViewClosed:
        scriptActive = IsScriptCode(viewCode);
        return scriptActive ? Answer::handled : Answer::none;
    case NotifyCode::CommandOwnerClosed:
        return TakeOver(notice.As<std::string>());
    case NotifyCode::RefreshCommandStates:
        Report(CollectStates(active, ownsCommands));
        return Answer::none;
    case NotifyCode::RunCommand:
        return Run(notice.As<Command>().id);
    case NotifyCode::IsViewOpen:
        return isMeant() ? Answer::handled : Answer::none;
    case NotifyCode::ActivateView:
        if (!isMeant())
            return Answer::none;
        ActivateAndShow();
        return Answer::handled;
    default:
        return Answer::none;
    }
}

void CommandView::GiveUpTo(std::string const& activated)
{
    ++turns;
    // A view of another kind takes only the edit commands; one with the same code takes the menu
    // commands, too.
    bool const losesCommands = ownsCommands && SameName(activated, viewCode);
    CommandStateTable states = CollectStates(active, losesCommands);
    states.DisableAll();

    if (IsScriptCode(activated))
        scriptActive = false;
    if (!active && !losesCommands)
        return;
    active = false;
    ownsCommands = ownsCommands && !losesCommands;
    frame.StateChanged();
    Report(std::move(states));
}

Answer CommandView::TakeOver(std::string const& closed)
{
    bool const isHeir = SameName(closed, viewCode);
    if (isHeir) {
        ownsCommands = true;
        frame.StateChanged();
    }
    // Also what views of several kinds serve is grey now.
    Report(CollectStates(false, ownsCommands));
    // With none the hub goes on to the next view, until one of the same kind inherits.
    return isHeir ? Answer::handled : Answer::none;
}

Answer CommandView::Run(int command)
{
    if (active && RunEditCommand(command))
        return Answer::handled;
    // If turns goes from 3 to 4 while the command runs, another view has been activated, and this
    // one must not take the turn back.
    auto const turnsBefore = turns;
    if (!ownsCommands || !RunMenuCommand(command))
        return Answer::none;
    if (stage == Open && !active && turns == turnsBefore) // else the command has led to another view
        ActivateAndShow();
    return Answer::handled;
}

CommandStateTable CommandView::CollectStates(bool edit, bool menu) const
{
    CommandStateTable states;
    if (edit)
        GetEditStates(states);
    if (menu)
        GetMenuStates(states);
    return states;
}

void CommandView::Report(CommandStateTable table)
{
    if (!table.states.empty())
        Notify(NotifyCode::CommandStates, &table);
}

Answer CommandView::Notify(NotifyCode code, Notice notice)
{
    auto* const hub = site.GetService<NotificationHub>();
    return hub ? hub->Notify(code, notice, this) : Answer::none;
}
