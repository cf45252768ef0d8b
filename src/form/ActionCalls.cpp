/*
 * Lists what a button can be made to do, and turns such an action into script text and back. For
 * reading, SingleCall picks out the call, IsCallOf tells whether it belongs to an action and
 * ArgumentsOf gives its values. For writing, WriteCall joins the values and ScriptOfCall wraps the
 * result. Both directions rest on ReadParts, which splits the text between the brackets.
 */
#include "form/ActionCalls.h"

#include "platform/CodePage.h"
#include "platform/runtime/Classes.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Literals.h"
#include "surface/gridsheets/NewFields.h"

#include <algorithm>

namespace {

std::string_view WithoutBlanks(std::string_view text) { return Trimmed(text, " \t\r\n"); }

// The values between the brackets of a call, and whether nothing follows.
struct CallParts {
    std::vector<std::string_view> values;
    bool isWhole = false;
};

// Reads behind the opening bracket. Brackets within a value belong to it.
CallParts ReadParts(std::string_view text, std::size_t begin)
{
    // The values are views into the text, which must outlive them. From f(a, g(1, 2)) come a and
    // g(1, 2), as the second comma stands at depth 1. Without a closing bracket the last value is
    // left out and isWhole stays false.
    CallParts parts;
    int depth = 0;
    for (TokenReader reader(text, begin); !reader.IsLineEnd() && !reader.IsSign(';'); reader.Next()) {
        if (depth == 0 && (reader.IsSign(',') || reader.IsSign(')'))) {
            auto const value = WithoutBlanks(text.substr(begin, reader.Place() - begin));
            // Empty brackets hold no value, but a comma counts even with nothing before it: ()
            // gives none, (,) gives two empty ones.
            if (!value.empty() || reader.IsSign(',') || !parts.values.empty())
                parts.values.push_back(value);
            begin = reader.Place() + 1;
            if (reader.IsSign(')')) {
                parts.isWhole = WithoutBlanks(text.substr(begin)).empty();
                return parts;
            }
        }
        depth += reader.IsSign('(') - reader.IsSign(')');
    }
    return parts;
}

bool IsOneValue(std::string const& value)
{
    // The added bracket makes the value the end of a call. Then "a, b" gives two values, and "a) +
    // (b" closes too early with something behind it. The parts point into this text, so it needs a
    // variable.
    auto const closed = value + ')';
    auto const parts = ReadParts(closed, 0);
    return parts.isWhole && parts.values.size() == 1 && !parts.values.front().empty();
}

std::string Quoted(std::string_view text)
{
    text = WithoutBlanks(text);
    char const quote = text.empty() ? '"' : text.front();
    // Text that starts with a quote is taken as quoted already, and 'abc only gets its closing
    // quote; abc is escaped and quoted as a whole.
    if (quote != '"' && quote != '\'')
        return '"' + EscapeSourceText(text) + '"';
    std::string value(text);
    if (value.empty())
        return "\"\"";
    // A lone quote is its own first and last character, so the length is tested too.
    if (value.size() == 1 || value.back() != quote)
        value += quote;
    return value;
}

}

std::vector<FormAction> ListActions(Runtime& runtime, ClassRef window)
{
    std::vector<FormAction> actions { { "Close", {}, "Close( parent )" },
        { "Print_Setup", {}, "PrintSetup()" } };
    // The window comes before its ancestors, so its own function hides an inherited one with the
    // same name and number of arguments.
    for (auto cls = window; cls.isDeveloper(); cls = vmGetAncestorClass(runtime, cls))
        for (auto const id : vmGetOwnScripts(runtime, cls)) {
            if (!vmIsFunction(runtime, cls, id))
                continue;
            auto prototype = vmGetScriptPrototype(runtime, cls, id);
            bool const isKnown = std::ranges::any_of(actions, [&](FormAction const& action) {
                return SameName(action.function, prototype.name)
                    && action.arguments.size() == prototype.arguments.size();
            });
            auto const call = prototype.arguments.empty() ? prototype.name + "()" : std::string();
            if (!isKnown)
                actions.push_back({ prototype.name, std::move(prototype.arguments), call });
        }
    return actions;
}

std::string ActionName(std::string_view function) { return HeadingText(function, "_"); }

std::string ScriptOfCall(std::string_view call) { return "on clicked;" + std::string(call) + "\r\nend on"; }

std::string_view SingleCall(std::string_view body)
{
    auto const call = WithoutBlanks(body);
    auto const open = call.find('(');
    // What stands before the bracket is not examined: x = f(1) passes here and fails when IsCallOf
    // compares the name.
    return open != call.npos && ReadParts(call, open + 1).isWhole ? call : std::string_view();
}

bool IsCallOf(FormAction const& action, std::string_view call)
{
    auto const open = call.find('(');
    if (open == call.npos)
        return false;
    // The ready call is the measure here, since its name can differ from the listed one, as
    // PrintSetup does from Print_Setup, and Close( parent ) holds a value though the action asks
    // for no arguments.
    if (action.arguments.empty() && !action.call.empty()) {
        auto const own = action.call.find('(');
        return SameName(WithoutBlanks(call.substr(0, open)),
                   WithoutBlanks(std::string_view(action.call).substr(0, own)))
            && ReadParts(call, open + 1).values.size() == ReadParts(action.call, own + 1).values.size();
    }
    return SameName(WithoutBlanks(call.substr(0, open)), action.function)
        && ReadParts(call, open + 1).values.size() == action.arguments.size();
}

std::vector<std::string> ArgumentsOf(std::string_view call)
{
    auto const open = call.find('(');
    auto const parts = open == call.npos ? CallParts() : ReadParts(call, open + 1);
    return { parts.values.begin(), parts.values.end() };
}

std::optional<std::string> WriteCall(FormAction const& action, std::vector<std::string> const& values)
{
    std::string list;
    for (std::size_t i = 0; i < action.arguments.size(); ++i) {
        // A missing value counts as empty: for a string it becomes an empty literal, for other
        // types the call is refused.
        auto const typed = i < values.size() ? values[i] : std::string();
        auto const value = SameName(action.arguments[i].type, "string") ? Quoted(typed)
                                                                        : std::string(WithoutBlanks(typed));
        if (!IsOneValue(value))
            return {};
        list += (i ? ", " : "") + value;
    }
    return action.function + "( " + list + " )";
}
