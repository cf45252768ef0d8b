/*
 * Compiles a shown script and spreads the outcome: the messages go to the pane and, under the
 * names of class and script, to the shell's list. They are kept until the next Compile, and the
 * status texts and the jump to a line read them from there.
 */
#include "script/ScriptErrors.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/MessageList.h"
#include "script/texts/ScriptTitles.h"
#include "script/texts/ShownScript.h"

#include <algorithm>

ScriptErrors::ScriptErrors(Ref<void> const& view, Window viewWindow, Environment& shell, Editor& where)
    : pane(view, viewWindow, where)
    , environment(shell)
    , editor(where)
    , window(viewWindow)
    , news(shell, StatusKind::message)
{
}

bool ScriptErrors::Compile(ShownScript const& script)
{
    bool const isGood = script.Compile(messages);
    // isGood is settled by now, so what is chosen here changes the lists and the count of remarks,
    // not the answer.
    messages = ChooseMessages(environment, std::move(messages));
    pane.SetMessages(messages);
    auto const place = script.Place();
    sysReplaceMessages(environment, window, vmGetClassName(environment.runtime, OwnerOf(environment, place)),
        GetScriptName(environment.runtime, place), messages);
    return isGood;
}

CompilerMessage const* ScriptErrors::First() const
{
    // Looks at the front alone, which relies on errors standing first: a remark in front means
    // that there is no error.
    return !messages.empty() && messages.front().kind == MessageKind::error ? &messages.front() : nullptr;
}

void ScriptErrors::TellFirst(ShownScript const& script, std::string_view consequence) const
{
    if (auto const* const first = First())
        news.Tell(FormatText("%s%s, line %i: %s", consequence,
            GetScriptName(environment.runtime, script.Place()), first->line, first->text));
}

void ScriptErrors::TellSuccess() const
{
    auto const remarks = messages.size();
    news.Tell("The script has no errors" + (remarks ? ". Remarks: " + std::to_string(remarks) : "."));
}

void ScriptErrors::GoToFirst() const
{
    if (auto const* const first = First())
        editor.GoTo(static_cast<std::size_t>(std::max(first->line, 1) - 1));
}
