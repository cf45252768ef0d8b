/*
 * Surrounds views under test with a desktop, a registry of services and a parent window, and
 * listens on the hub they talk through. Notices become lines of a text log, and the last state of
 * each command is kept beside it. TakeLog empties the log, so each check sees only what was said
 * since the one before.
 */
#pragma once

#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/runtime/Runtime.h"
#include "platform/windows/Windows.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/development/TestFrame.h"

#include <map>

// Stands in for the painter around views: hears what they say, and keeps the state of each command.
class ViewBench : public NotificationReceiver {
public:
    ViewBench()
    {
        registry.RegisterService<NotificationHub>(hub);
        hub.Advise(*this);
    }

    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        switch (code) {
        case NotifyCode::ViewActivated:
            log += "active " + notice.As<std::string>() + '\n';
            break;
        case NotifyCode::CommandOwnerClosed:
            log += "closed " + notice.As<std::string>() + '\n';
            break;
        case NotifyCode::ActiveViewClosed:
            log += "active one closed\n";
            break;
        case NotifyCode::CommandStates:
            // Writes one line per table, with + for on and - for off, such as "+copy +20". The
            // blank after the last entry becomes the line end, so a table needs at least one
            // entry.
            for (auto const [command, state] : notice.As<CommandStateTable>().states) {
                states[command] = state;
                log += (state & CommandStateTable::Enabled ? '+' : '-')
                    + (command == CommandId::EditCopy ? "copy" : std::to_string(command)) + ' ';
            }
            log.back() = '\n';
            break;
        default:
            break;
        }
        // Listening is not handling: with none as the answer, a test sees handled only when a view
        // took the command.
        return Answer::none;
    }

    bool IsEnabled(int command) const
    {
        // A command that was never reported counts as off.
        auto const state = states.find(command);
        return state != states.end() && state->second & CommandStateTable::Enabled;
    }
    std::string TakeLog() { return std::exchange(log, {}); }

    // Members are built from top to bottom: the environment needs the runtime, and the registry
    // needs the environment.
    Bench desktop;
    Runtime runtime;
    Environment environment { runtime, {} };
    ServiceRegistry registry { environment };
    NotificationHub hub;
    Window const window = CreateWindowEx(0, "Static", "", WS_POPUP | WS_VISIBLE, 0, 0, 400, 300, {});
    std::map<int, int> states;

private:
    std::string log;
};
