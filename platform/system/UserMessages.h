#pragma once

#include "platform/development/Environment.h"
#include "platform/system/ShellResources.h"
#include "platform/system/StatusText.h"
#include "platform/values/Formats.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/Dialogs.h"

// What the developer is told: texts by number, filled with the arguments.

// Waits for the answer and gives the button's id. The painter that owns the box comes to the front with it.
// Without an owner it belongs to the main window.
int sysShowMessageBox(
    Environment&, Window owner, std::string_view caption, Style, TextId, std::string const& text);
template<class... Arguments>
int sysMessageBox(Environment& environment, Window owner, std::string_view caption, Style style,
    TextId textId, Arguments const&... arguments)
{
    return sysShowMessageBox(
        environment, owner, caption, style, textId, FormatText(LoadString(textId), arguments...));
}

// Pane 0 holds a message, until the developer does the next thing; panes 1 to 3 belong to a painter and show
// while it is in front.
void sysSetStatusText(Environment&, Window painter, int pane, std::string_view);

// The same, with a beep: why a command has done nothing.
void sysShowRefusal(Environment&, std::string_view why);

// In the status line, where it needs no answer.
template<class... Arguments>
void sysShowMessage(Environment& environment, TextId textId, Arguments const&... arguments)
{
    sysSetStatusText(environment, {}, 0, FormatText(LoadString(textId), arguments...));
}

// Tells what the program is at, under the waiting cursor, until this goes.
class BusyMessage {
public:
    BusyMessage(Environment&, TextId);
    BusyMessage(BusyMessage const&) = delete;
    BusyMessage& operator=(BusyMessage const&) = delete;
    ~BusyMessage();

private:
    StatusText const text;
    Cursor const cursor;
};

// What is wrong with the scripts of a painter's object. The status line tells how much, and a click there
// lists it.
void sysSetMessageList(Environment&, Window painter, std::vector<CompilerMessage>);
// In the place of those that one script had, after it was checked again.
void sysReplaceMessages(Environment&, Window painter, std::string const& object, std::string const& script,
    std::vector<CompilerMessage>);
void sysShowMessageList(Environment&, Window painter);

void sysShowHelp(Environment&, int topic);
