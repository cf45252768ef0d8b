/*
 * Carries breakpoints between the editor, whose marks count lines from zero, and the LineMarks
 * service of the environment, whose marks count them from one. Show brings the stored marks of a
 * script into the editor, and Keep writes the editor's marks back under the same object and
 * script. Toggle and ToggleOn change the editor first; then Tell stores the result and notifies
 * the shell. The remaining methods follow a save, a new script number or a change from another
 * window.
 */
#include "script/Breakpoints.h"

#include "platform/development/Environment.h"
#include "platform/development/LineMarks.h"
#include "platform/editor/Editor.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/PainterWindows.h"

#include <algorithm>

static LineMarks& MarksOf(Environment& environment)
{
    // The service is registered when it is first asked for, so later callers with this environment
    // share one set of marks.
    auto& services = environment.services;
    if (!services.GetService<LineMarks>())
        services.RegisterService<LineMarks>(std::make_shared<LineMarks>());
    return *services.GetService<LineMarks>();
}

Breakpoints::Breakpoints(Environment& shell, Editor& where, Window view)
    : environment(shell)
    , editor(where)
    , window(view)
    , all(MarksOf(shell))
{
}

void Breakpoints::Show(ClassRef owner, ScriptId id)
{
    object = owner;
    script = id;
    std::vector<MarkedLine> lines;
    if (script != noScript)
        for (auto const& mark : all.MarksOf(object, script))
            lines.push_back({ static_cast<std::size_t>(mark.line - 1), mark.isOn });
    editor.SetMarks(std::move(lines));
}

void Breakpoints::Keep()
{
    if (script == noScript)
        return;
    std::vector<LineMark> marks;
    for (auto const& [line, isOn] : editor.GetMarks())
        marks.push_back({ object, script, static_cast<int>(line) + 1, isOn });
    all.SetMarksOf(object, script, marks);
}

void Breakpoints::FollowSave(SaveNotice const& saved)
{
    all.FollowSave(saved.formerEntry, saved.entry);
    saved.Follow(object);
}

void Breakpoints::FollowPrototype(AppliedPrototype const& applied)
{
    auto const& [owner, next, former] = applied;
    if (former == noScript || next == noScript || next == former)
        return;
    auto marks = all.MarksOf(owner, former);
    for (auto& mark : marks)
        mark.script = next;
    all.SetMarksOf(owner, former, {});
    // An empty list is not stored, so marks that the next number has already are left alone.
    if (!marks.empty())
        all.SetMarksOf(owner, next, marks);
    if (object == owner && script == former)
        script = next;
}

void Breakpoints::Follow(LineMarkChange const& change)
{
    // The window that made the change has the marks in its editor already.
    if (change.sender != window && change.mark->object == object && change.mark->script == script)
        Show(object, script);
}

std::optional<bool> Breakpoints::AtCaret() const
{
    auto const& marks = editor.GetMarks();
    auto const found = std::ranges::find(marks, editor.GetCaretLine().line, &MarkedLine::line);
    return found == marks.end() ? std::nullopt : std::optional(found->isOn);
}

bool Breakpoints::CanHave() const { return script != noScript && editor.HasText(); }

void Breakpoints::Toggle()
{
    auto marks = editor.GetMarks();
    auto const line = editor.GetCaretLine().line;
    auto const place = std::ranges::lower_bound(marks, line, {}, &MarkedLine::line);
    bool const isThere = AtCaret().has_value();
    if (isThere)
        marks.erase(place);
    else
        marks.insert(place, { line });
    editor.SetMarks(std::move(marks));
    Tell(isThere ? LineMarkChange::Removed : LineMarkChange::Added, line, true);
}

void Breakpoints::ToggleOn()
{
    auto marks = editor.GetMarks();
    auto const line = editor.GetCaretLine().line;
    auto const mark = std::ranges::find(marks, line, &MarkedLine::line);
    bool const isOn = mark->isOn = !mark->isOn;
    editor.SetMarks(std::move(marks));
    Tell(isOn ? LineMarkChange::Enabled : LineMarkChange::Disabled, line, isOn);
}

void Breakpoints::Tell(LineMarkChange::Kind kind, std::size_t line, bool isOn)
{
    // The marks are stored before the notice goes out. The change points to a local mark, which
    // ends with this call.
    Keep();
    LineMark const mark { object, script, static_cast<int>(line) + 1, isOn };
    LineMarkChange change { window, &mark, kind };
    sysNotifyShell(environment, PainterMessage::LineMarksChanged, {}, &change);
}
