#pragma once

#include "platform/editor/Editor.h"
#include "platform/editor/ScriptPlace.h"

class ShownScript;

// Calls that the completion has written, with brackets, commas and a remark for each argument. Whoever fills
// them in types these signs as ever, and passes those that stand there.
class CompletedCalls {
public:
    CompletedCalls(ShownScript const& script, Editor& where)
        : shown(script)
        , editor(where)
    {
    }

    void Add(TextRange inserted, TextRange toFillIn); // the text of a choice
    void OnTyped(TextChange const&);
    bool Pass(int typed); // false: it is to be written

private:
    bool PassBracket(TextRange selected);
    bool PassComma(TextRange selected);

    struct Call {
        std::size_t open = 0, close = 0; // its brackets
    };
    struct Awaited {
        char sign = 0;
        TextRange selected; // when it comes now
    };

    ShownScript const& shown;
    Editor& editor;
    ScriptPlace place; // of the script that has them
    std::vector<Call> calls; // one within the other
    Awaited awaited;
};
