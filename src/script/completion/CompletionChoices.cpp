/*
 * Works out what can be offered at the caret, from the known names, the statement frames and the
 * line, without touching the editor. FindChoices splits the line into the typed word and what
 * stands before it, which tells whether a member, a name in an empty place or any other name is
 * wanted; the settings then say which kinds are let through. MakeChoice marks the first remark in
 * a text as the part to fill in, and SortChoices puts the result in order.
 */
#include "script/completion/CompletionChoices.h"

#include "platform/CodePage.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/source/ReservedWords.h"
#include "script/texts/StatementFrames.h"

#include <algorithm>

namespace {

// The kinds of name use the pictures 0 to 7, one for each row of the table below; the statements
// come after them.
constexpr int statementPicture = 8;

// Which bits stand for a kind of name; 0: it is not offered there.
struct KindBits {
    // The first is tested against settings.partial, the other two against settings.type. They must
    // not be mixed, since a bit has its meaning only in its own setting.
    unsigned partial, member, alone;
};
// FindChoices takes the row by the number of the kind without a check, so a new NameKind needs its
// row at the same position.
constexpr KindBits kinds[] = {
    // by NameKind, and so are the pictures
    { CompletionSettings::localVariables, 0, CompletionSettings::localsAlone },
    { CompletionSettings::arguments, 0, CompletionSettings::argumentsAlone },
    { CompletionSettings::instanceVariables, CompletionSettings::memberVariables,
        CompletionSettings::instanceVariablesAlone },
    { CompletionSettings::properties, CompletionSettings::memberProperties,
        CompletionSettings::propertiesAlone },
    { CompletionSettings::sharedVariables, 0, 0 },
    { CompletionSettings::globalVariables, 0, 0 },
    { CompletionSettings::methods, CompletionSettings::memberMethods, CompletionSettings::methodsAlone },
    { CompletionSettings::methods, CompletionSettings::memberMethods, CompletionSettings::methodsAlone },
};

bool IsBlank(char c) { return c == ' ' || c == '\t'; }

bool IsCalled(KnownName const& name)
{
    return name.kind == NameKind::function || name.kind == NameKind::event;
}

bool BeginsWith(std::string_view text, std::string_view beginning)
{
    return text.size() >= beginning.size() && SameName(text.substr(0, beginning.size()), beginning);
}

std::string_view WithoutBlanks(std::string_view text) { return Trimmed(text, " \t\r\n"); }

// What the developer types to get the statement: all before its first gap.
std::string_view KeywordOf(std::string_view frame)
{
    return WithoutBlanks(frame.substr(0, std::min(frame.find("/*"), frame.find('\r'))));
}

void AddStatements(std::vector<CompletionChoice>& choices, std::vector<StatementFrame> const& frames,
    std::string_view before)
{
    auto const typed = WithoutBlanks(before);
    auto const indent = before.substr(0, std::min(before.find_first_not_of(" \t"), before.size()));
    // An empty beginning would fit every statement.
    if (typed.empty())
        return;
    // All that is typed on the line is compared, not just the last word: "  choose c" fits "CHOOSE
    // CASE". There 8 characters are replaced, and the two blanks before them stay.
    for (auto const& frame : frames)
        if (BeginsWith(KeywordOf(frame.text), typed))
            choices.push_back(MakeChoice(
                frame.name, Indented(frame.text, indent), statementPicture, before.size() - indent.size()));
}

std::string LabelOf(KnownName const& name)
{
    return IsCalled(name) ? name.name + "(" + FormatArguments(name.arguments) + ")" : name.name;
}

}

CompletionChoice MakeChoice(std::string label, std::string text, int picture, std::size_t replaced)
{
    auto const begin = text.find("/*");
    auto const end = begin == text.npos ? begin : text.find("*/", begin);
    auto const selected
        = end == text.npos ? TextRange { text.size(), text.size() } : TextRange { begin, end + 2 };
    return { std::move(label), std::move(text), selected, replaced, picture };
}

void SortChoices(std::vector<CompletionChoice>& choices)
{
    // The sort must be stable, because unique keeps the first of equal neighbours. Whole labels
    // are compared, so functions of one name stay apart if their arguments are shown differently.
    std::ranges::stable_sort(choices, NameOrder(), &CompletionChoice::label);
    auto const doubles = std::ranges::unique(choices, SameName, &CompletionChoice::label);
    choices.erase(doubles.begin(), doubles.end());
}

std::string CallOf(KnownName const& name)
{
    std::string call = name.name + "(";
    // Only before the first argument does the call still end in a bracket; later ones get a comma.
    // No arguments at all give "of_calc( )".
    for (auto const& argument : name.arguments)
        call += (call.back() == '(' ? "/*" : ", /*") + FormatArguments({ argument }) + "*/";
    return call += name.arguments.empty() ? " )" : ")";
}

// "a-b" is a difference, most often.
static bool IsPartOfName(std::string_view character)
{
    return character != "-" && HasNameCharacters('a' + std::string(character));
}

std::size_t WordBegin(CaretLine const& line)
{
    std::size_t begin = 0;
    // Goes forward from the start of the line, because in a double-byte code page a byte seen from
    // behind may be half a character. For "li_a = of_c" with the caret at the end the result is 7.
    for (std::size_t at = 0; at < line.column;) {
        auto const length = CharacterLength(line.text, at);
        auto const character = line.text.substr(at, length);
        at += length;
        if (!IsPartOfName(character))
            begin = at;
    }
    return std::min(begin, line.column);
}

std::vector<CompletionChoice> FindChoices(std::vector<KnownName> const& names,
    std::vector<StatementFrame> const& frames, CaretLine const& line, CompletionSettings const& settings,
    bool isAsked)
{
    std::vector<CompletionChoice> choices;
    std::string_view const text = line.text;
    // The caret stands before or within a word, and a choice would run into the rest of it.
    if (line.column < text.size()
        && IsPartOfName(text.substr(line.column, CharacterLength(text, line.column))))
        return choices;
    auto const begin = WordBegin(line);
    auto const word = text.substr(begin, line.column - begin);
    auto before = WithoutBlanks(text.substr(0, begin));
    constexpr std::string_view event = "event";
    bool const isEvent
        = before.size() >= event.size() && SameName(before.substr(before.size() - event.size()), event);
    // With "event" taken off, "this.event ue_x" leaves "this.", so that the point is found and
    // ue_x is sought among the members.
    if (isEvent)
        before = WithoutBlanks(before.substr(0, before.size() - event.size()));
    bool const isMember = before.ends_with('.');
    // Directly behind a sign such as "(" this is false although nothing is typed; the bits for
    // partial names apply there.
    bool const isAlone = !isMember && word.empty() && (begin == 0 || IsBlank(text[begin - 1]));
    bool const isUnasked = !isAsked && word.empty();
    // A bracket already follows the caret, so a function is inserted by its name alone and the
    // arguments there are kept.
    bool const hasArguments = WithoutBlanks(text.substr(line.column)).starts_with('(');
    if (!isMember && (settings.partial & CompletionSettings::afterPointOnly || isUnasked))
        return choices;

    if (settings.offersStatements && !isMember)
        AddStatements(choices, frames, text.substr(0, line.column));
    for (auto const& name : names) {
        auto const& bits = kinds[static_cast<std::size_t>(name.kind)];
        bool const isWanted = isMember ? bits.member & settings.type
            : isAlone                  ? bits.alone & settings.type
                                       : bits.partial & settings.partial;
        if (!isWanted || !BeginsWith(name.name, word) || (isEvent && name.kind != NameKind::event))
            continue;
        // An event is written with the word "event" before it, unless the developer has typed that
        // already.
        bool const needsWord = name.kind == NameKind::event && !isEvent;
        auto const named = IsCalled(name) && !hasArguments ? CallOf(name) : name.name;
        choices.push_back(MakeChoice(
            LabelOf(name), (needsWord ? "event " : "") + named, static_cast<int>(name.kind), word.size()));
    }

    SortChoices(choices);
    if (choices.size() == 1 && SameName(choices.front().text, word))
        choices.clear(); // nothing is left to type
    return choices;
}
