/*
 * Supplies the texts of statements that are pasted into a script and filled in, and moves the
 * selection from one place to fill in to the next. A command is looked up in two tables: control
 * statements, whose texts are resources in two letterings, and SQL, whose texts stand here as
 * literals. A frame on its way into the editor is indented to fit its line, and its first marker
 * is selected. The next marker is found from the editor's own selection, so nothing is remembered
 * here between two calls.
 */
#include "script/texts/StatementFrames.h"

#include "platform/development/CommandIds.h"
#include "platform/system/Settings.h"
#include "resources/TextIds.h"

#include <algorithm>

using namespace CommandId;

namespace {

struct Frame {
    int command;
    TextId name; // in lists
    TextId text, inCapitals;
};
// The lookup goes by command, so the order of the rows matters only to the list, which shows them
// as they stand here.
constexpr Frame frames[] = {
    { TemplateIfThenElseifElse, TextId::IfThenElseifElseName, TextId::IfThenElseifElseFrame,
        TextId::IfThenElseifElseFrameInCapitals },
    { TemplateIfThenElseif, TextId::IfThenElseifName, TextId::IfThenElseifFrame,
        TextId::IfThenElseifFrameInCapitals },
    { TemplateIfThenElse, TextId::IfThenElseName, TextId::IfThenElseFrame,
        TextId::IfThenElseFrameInCapitals },
    { TemplateIfThen, TextId::IfThenName, TextId::IfThenFrame, TextId::IfThenFrameInCapitals },
    { TemplateDoLoopWhile, TextId::DoLoopWhileName, TextId::DoLoopWhileFrame,
        TextId::DoLoopWhileFrameInCapitals },
    { TemplateDoLoopUntil, TextId::DoLoopUntilName, TextId::DoLoopUntilFrame,
        TextId::DoLoopUntilFrameInCapitals },
    { TemplateDoWhile, TextId::DoWhileName, TextId::DoWhileFrame, TextId::DoWhileFrameInCapitals },
    { TemplateDoUntil, TextId::DoUntilName, TextId::DoUntilFrame, TextId::DoUntilFrameInCapitals },
    { TemplateForNextStep, TextId::ForNextStepName, TextId::ForNextStepFrame,
        TextId::ForNextStepFrameInCapitals },
    { TemplateForNext, TextId::ForNextName, TextId::ForNextFrame, TextId::ForNextFrameInCapitals },
    { TemplateChooseCaseElse, TextId::ChooseCaseElseName, TextId::ChooseCaseElseFrame,
        TextId::ChooseCaseElseFrameInCapitals },
    { TemplateChooseCase, TextId::ChooseCaseName, TextId::ChooseCaseFrame,
        TextId::ChooseCaseFrameInCapitals },
    { TemplateTryCatchFinally, TextId::TryCatchFinallyName, TextId::TryCatchFinallyFrame,
        TextId::TryCatchFinallyFrameInCapitals },
    { TemplateTryFinally, TextId::TryFinallyName, TextId::TryFinallyFrame,
        TextId::TryFinallyFrameInCapitals },
    { TemplateTryCatch, TextId::TryCatchName, TextId::TryCatchFrame, TextId::TryCatchFrameInCapitals },
};

struct SqlFrame {
    int command;
    char const* text;
};
constexpr SqlFrame sqlFrames[] = {
    { SqlCursorDeclare, "DECLARE /*cursor*/ CURSOR FOR SELECT /*columns*/ FROM /*table*/;" },
    { SqlCursorFetch, "FETCH /*cursor*/ INTO :/*variable*/;" },
    { SqlCursorUpdate, "UPDATE /*table*/ SET /*column*/ = /*value*/ WHERE CURRENT OF /*cursor*/;" },
    { SqlCursorDelete, "DELETE FROM /*table*/ WHERE CURRENT OF /*cursor*/;" },
    { SqlSelect, "SELECT /*columns*/ INTO :/*variable*/ FROM /*table*/ WHERE /*condition*/;" },
    { SqlInsert, "INSERT INTO /*table*/ (/*columns*/) VALUES (/*values*/);" },
    { SqlUpdate, "UPDATE /*table*/ SET /*column*/ = /*value*/ WHERE /*condition*/;" },
    { SqlDelete, "DELETE FROM /*table*/ WHERE /*condition*/;" },
    { SqlProcedureDeclare, "DECLARE /*procedure*/ PROCEDURE FOR /*name*/;" },
    { SqlProcedureFetch, "FETCH /*procedure*/ INTO :/*variable*/;" },
};

}

std::vector<StatementFrame> ListStatementFrames()
{
    std::vector<StatementFrame> result;
    // The list takes the text without capitals, whatever the developer has chosen.
    for (auto const& frame : frames)
        result.push_back({ LoadString(frame.name), LoadString(frame.text) });
    return result;
}

bool PastesCapitals(Environment& environment)
{
    // The default of 1 means lower case, so capitals need a stored 0.
    return sysGetSettingInt(environment, "kv", "PasteLowercase", 1) == 0;
}

// The command has to be in one of the two tables. The choice of capitals has no effect on SQL.
std::string StatementFrameOf(Environment& environment, int command)
{
    auto const frame = std::ranges::find(frames, command, &Frame::command);
    if (frame == std::end(frames))
        return std::ranges::find(sqlFrames, command, &SqlFrame::command)->text;
    return LoadString(PastesCapitals(environment) ? frame->inCapitals : frame->text);
}

// The first line gets no indent, as it continues the line that it is pasted into: "A\nB" with an
// indent of two blanks gives "A\n  B".
std::string Indented(std::string_view frame, std::string_view indent)
{
    std::string result;
    while (!frame.empty()) {
        // The line break belongs to the piece. Without one, find gives npos, the minimum is the
        // last index, and the whole rest is taken.
        auto const end = std::min(frame.find('\n'), frame.size() - 1) + 1;
        result += frame.substr(0, end);
        frame.remove_prefix(end);
        // Nothing follows a final line break, so no stray indent is left at the end.
        if (!frame.empty())
            result += indent;
    }
    return result;
}

void PasteFrame(Editor& editor, std::string_view frame)
{
    auto const selection = editor.GetSelection();
    // On the first line rfind gives npos, and adding 1 wraps it to 0, the start of the text.
    auto const begin = editor.GetText().substr(0, selection.from).rfind('\n') + 1; // of the line
    auto const before = std::string_view(editor.GetText()).substr(begin, selection.from - begin);
    // The indent is the run of blanks and tabs before the selection. If nothing else stands there,
    // find_first_not_of gives npos and all of it counts.
    editor.Replace(selection,
        Indented(frame, before.substr(0, std::min(before.find_first_not_of(" \t"), before.size()))));
    // The search for a marker starts at the selection, so it has to go back to the front of what
    // was pasted.
    editor.SetSelection({ selection.from, selection.from });
    SelectNextMarker(editor);
}

bool SelectNextMarker(Editor& editor)
{
    std::string_view const text = editor.GetText();
    auto const [from, to] = editor.GetSelection();
    // A selected marker is skipped, or repeated calls would find the same one again. A bare caret
    // in front of a marker still selects that marker.
    auto const begin = text.find("/*", text.substr(from).starts_with("/*") && to > from ? to : from);
    auto const end = begin == text.npos ? begin : text.find("*/", begin + 2);
    if (end == text.npos)
        return false;
    editor.SetSelection({ begin, end + 2 });
    return true;
}
