/*
 * Supplies the statement patterns that menu commands paste into a script, and walks through their
 * blanks. StatementFrameOf turns a command into text, PasteFrame puts it into the editor, and
 * SelectNextMarker selects the next comment that stands for something to fill in. The editor's
 * selection is the only state between two steps.
 */
#include "script/StatementFrames.h"

#include "platform/development/CommandIds.h"
#include "platform/system/Settings.h"
#include "resources/TextIds.h"

#include <algorithm>

using namespace CommandId;

namespace {

struct Frame {
    int command;
    TextId text, inCapitals;
};
constexpr Frame frames[] = {
    { TemplateIfThen, TextId::IfThenFrame, TextId::IfThenFrameInCapitals },
    { TemplateIfThenElse, TextId::IfThenElseFrame, TextId::IfThenElseFrameInCapitals },
    { TemplateIfThenElseif, TextId::IfThenElseifFrame, TextId::IfThenElseifFrameInCapitals },
    { TemplateIfThenElseifElse, TextId::IfThenElseifElseFrame, TextId::IfThenElseifElseFrameInCapitals },
    { TemplateForNext, TextId::ForNextFrame, TextId::ForNextFrameInCapitals },
    { TemplateForNextStep, TextId::ForNextStepFrame, TextId::ForNextStepFrameInCapitals },
    { TemplateDoUntil, TextId::DoUntilFrame, TextId::DoUntilFrameInCapitals },
    { TemplateDoWhile, TextId::DoWhileFrame, TextId::DoWhileFrameInCapitals },
    { TemplateDoLoopUntil, TextId::DoLoopUntilFrame, TextId::DoLoopUntilFrameInCapitals },
    { TemplateDoLoopWhile, TextId::DoLoopWhileFrame, TextId::DoLoopWhileFrameInCapitals },
    { TemplateChooseCase, TextId::ChooseCaseFrame, TextId::ChooseCaseFrameInCapitals },
    { TemplateChooseCaseElse, TextId::ChooseCaseElseFrame, TextId::ChooseCaseElseFrameInCapitals },
    { TemplateTryCatch, TextId::TryCatchFrame, TextId::TryCatchFrameInCapitals },
    { TemplateTryFinally, TextId::TryFinallyFrame, TextId::TryFinallyFrameInCapitals },
    { TemplateTryCatchFinally, TextId::TryCatchFinallyFrame, TextId::TryCatchFinallyFrameInCapitals },
};

// These are plain literals with one spelling, so the setting for capitals does not touch them.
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

std::string StatementFrameOf(Environment& environment, int command)
{
    // The command must be in one of the two tables: the second search is used without a test for
    // its end.
    auto const frame = std::ranges::find(frames, command, &Frame::command);
    if (frame == std::end(frames))
        return std::ranges::find(sqlFrames, command, &SqlFrame::command)->text;
    // Without the setting the value is 1, which gives the text that is not in capitals.
    bool const inCapitals = sysGetSettingInt(environment, "kv", "PasteLowercase", 1) == 0;
    return LoadString(inCapitals ? frame->inCapitals : frame->text);
}

void PasteFrame(Editor& editor, std::string_view frame)
{
    auto const selection = editor.GetSelection();
    editor.Replace(selection, frame);
    // The empty selection before the frame makes the search begin there, so a marker at the very
    // start of the frame is found too.
    editor.SetSelection({ selection.from, selection.from });
    SelectNextMarker(editor);
}

bool SelectNextMarker(Editor& editor)
{
    std::string_view const text = editor.GetText();
    auto const [from, to] = editor.GetSelection();
    auto const begin = text.find("/*", text.substr(from).starts_with("/*") && to > from ? to : from);
    auto const end = begin == text.npos ? begin : text.find("*/", begin + 2);
    if (end == text.npos)
        return false;
    editor.SetSelection({ begin, end + 2 });
    return true;
}
