#pragma once

#include "platform/compiler/NamesAt.h"
#include "platform/editor/Editor.h"
#include "script/completion/CompletionSettings.h"

struct Environment;
struct StatementFrame;

struct CompletionChoice {
    std::string label; // in the list
    std::string text; // for the script
    TextRange selected; // in the text, when it stands in the script: what is still to be filled in
    std::size_t replaced = 0; // typed characters that it takes the place of
    int picture = 0; // in the strip "NameKinds"
};
CompletionChoice MakeChoice(std::string label, std::string text, int picture, std::size_t replaced = 0);

// Each once: of two with one name the compiler takes the first.
void SortChoices(std::vector<CompletionChoice>&);

// What fits what is typed before the caret, in the order of the alphabet; each once. Nothing within a word.
// Where nothing is typed, only who asked gets an answer, or who has typed a point.
std::vector<CompletionChoice> FindChoices(std::vector<KnownName> const&, std::vector<StatementFrame> const&,
    CaretLine const&, CompletionSettings const&, bool isAsked);

std::string CallOf(KnownName const&); // of_calc(/*integer ai_a*/, /*string as_b*/)

// The part of a line that is typed so far: from here to the caret
std::size_t WordBegin(CaretLine const&);
