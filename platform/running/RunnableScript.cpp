#include "platform/running/RunnableScript.h"

#include "platform/CodePage.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

constexpr std::string_view textTypes[] = { "char", "character", "string" };
constexpr std::string_view numberTypes[] = { "boolean", "dec", "decimal", "double", "int", "integer", "long",
    "longlong", "real", "unsignedinteger", "unsignedlong" };
constexpr std::string_view otherTypes[] = { "any", "blob", "date", "datetime", "time" };

bool IsOneOf(char sign, std::string_view signs) { return signs.find(sign) != signs.npos; }

bool Contains(auto const& names, std::string_view name)
{
    return std::ranges::any_of(names, [&](auto const& each) { return sameName(each, name); });
}

class Reader {
public:
    using Expression = ScriptExpression;
    using Statement = ScriptStatement;
    using Statements = std::vector<Statement>;

    Reader(RunnableScript& result, std::string_view text, std::size_t begin, ScriptScope& names)
        : script(result)
        , reader(text, begin)
        , scope(names)
        , variables(result.arguments)
    {
    }
    void ReadAll()
    {
        if (!ReadBlock(script.statements) || (reader.Kind() != TokenKind::end && !Refuse()) || reader.Fault())
            script.statements.clear();
        if (auto const& fault = reader.Fault(); fault && !script.refusal)
            script.refusal.reset(new RunnableScript::Refusal { fault->at, {} });
    }

private:
    // Deeper than anybody writes, and as deep as functions can safely call each other.
    static constexpr int deepest = 50;

    bool Refuse() { return Refuse(reader.Place(), reader.IsLineEnd() ? std::string_view() : reader.Token()); }
    bool Refuse(std::size_t place, std::string_view word)
    {
        if (!script.refusal && !reader.Fault())
            script.refusal.reset(new RunnableScript::Refusal { place, std::string(word) });
        return false;
    }
    bool Expect(std::string_view word) { return reader.TakeName(word) || Refuse(); }
    bool Expect(char sign) { return reader.Take(sign) || Refuse(); }

    // Up to a word that goes on with the "if" round it, or to the end.
    bool ReadBlock(Statements& into)
    {
        constexpr std::string_view endWords[] = { "else", "elseif", "end" };
        for (;;) {
            while (reader.Kind() == TokenKind::lineEnd || reader.IsSign(';'))
                reader.Next();
            if (reader.Kind() == TokenKind::end
                || (reader.Kind() == TokenKind::name && Contains(endWords, reader.Token())))
                return true;
            if (!ReadStatement(into) || !(reader.IsLineEnd() || reader.IsSign(';') || Refuse()))
                return false;
        }
    }

    bool ReadStatement(Statements& into)
    {
        if (reader.TakeName("if"))
            return ReadChoice(into);
        if (reader.TakeName("call"))
            return ReadAncestorsEvent(into);
        auto ahead = reader;
        ahead.Next();
        bool const isText = Contains(textTypes, reader.Token()),
                   isNumber = Contains(numberTypes, reader.Token());
        if (ahead.Kind() == TokenKind::name && (isText || isNumber || Contains(otherTypes, reader.Token()))) {
            do {
                reader.Next();
                if (reader.Kind() != TokenKind::name)
                    return Refuse();
                variables.emplace_back(reader.Token());
                script.variables[lowerName(reader.Token())] = isText ? Value(std::string())
                    : isNumber                                       ? Value(std::int64_t { 0 })
                                                                     : Value();
                auto next = reader;
                next.Next();
                if (!next.IsSign('='))
                    reader = next;
                else if (!ReadAssignment(into, { Statement::Kind::assignment }))
                    return false;
            } while (reader.IsSign(','));
            return true;
        }
        if (reader.Kind() == TokenKind::name && ahead.IsSign('='))
            return ReadAssignment(into, { Statement::Kind::assignment });
        into.emplace_back();
        return ReadOperand(into.back().value)
            && (into.back().value.kind == Expression::Kind::call || Refuse());
    }

    bool ReadAssignment(Statements& into, Statement assignment)
    {
        if (reader.Kind() != TokenKind::name || !Contains(variables, reader.Token()))
            return Refuse();
        assignment.variable = lowerName(reader.Token());
        reader.Next();
        if (!Expect('=') || !ReadValue(assignment.value))
            return false;
        into.push_back(std::move(assignment));
        return true;
    }

    // Behind "if" or "elseif". A line end behind the first "then" opens a block.
    bool ReadChoice(Statements& into, bool isInBlock = false)
    {
        Depth const inner(*this);
        Statement choice { Statement::Kind::choice };
        if (inner.IsTooDeep() || !ReadValue(choice.value) || !Expect("then"))
            return false;
        if (!isInBlock && !reader.IsLineEnd()) {
            if (!ReadStatement(choice.statements))
                return false;
            auto ahead = reader;
            ahead.Take(';');
            if (ahead.IsName("else") || ahead.IsName("elseif"))
                reader = ahead;
            if (reader.TakeName("elseif") ? !ReadChoice(choice.otherwise)
                                          : reader.TakeName("else") && !ReadStatement(choice.otherwise))
                return false;
        } else if (!ReadBlock(choice.statements)) {
            return false;
        } else if (reader.TakeName("elseif")) {
            if (!ReadChoice(choice.otherwise, true))
                return false;
        } else if ((reader.TakeName("else") && !ReadBlock(choice.otherwise)) || !Expect("end")
            || !Expect("if")) {
            return false;
        }
        into.push_back(std::move(choice));
        return true;
    }

    bool ReadAncestorsEvent(Statements& into)
    {
        if (!Expect("super") || !Expect(':') || !Expect(':') || reader.Kind() != TokenKind::name)
            return Refuse();
        if (auto const* const event = scope.FindAncestorsEvent(reader.Token())) {
            if (event->refusal)
                return Refuse();
            into.emplace_back().value = { .kind = Expression::Kind::call, .script = event };
        }
        reader.Next();
        return true;
    }

    bool ReadValue(Expression& value)
    {
        if (!ReadSum(value))
            return false;
        std::string signs;
        while (reader.Kind() == TokenKind::sign && IsOneOf(reader.Token().front(), "=<>")) {
            signs += reader.Token();
            reader.Next();
        }
        if (signs.empty())
            return true;
        auto const place = reader.Place();
        constexpr std::string_view known[] = { "=", "<>", "<", "<=", ">", ">=" };
        Expression comparison { .kind = Expression::Kind::comparison, .name = signs, .place = place };
        comparison.parts.push_back(std::move(value));
        value = std::move(comparison);
        return (Contains(known, signs) || Refuse()) && ReadSum(value.parts.emplace_back());
    }

    bool ReadSum(Expression& value)
    {
        if (!ReadOperand(value))
            return false;
        // "a -1" reads as two values, the second of them a number with its sign.
        auto const isSigned = [&] {
            return (reader.Kind() == TokenKind::sign || reader.Kind() == TokenKind::number)
                && IsOneOf(reader.Token().front(), "+-");
        };
        while (isSigned()) {
            if (value.kind != Expression::Kind::sum) {
                Expression sum { .kind = Expression::Kind::sum, .name = "+", .place = reader.Place() };
                sum.parts.push_back(std::move(value));
                value = std::move(sum);
            }
            value.name += reader.Kind() == TokenKind::sign ? reader.Token().front() : '+';
            if (reader.Kind() == TokenKind::sign)
                reader.Next();
            if (!ReadOperand(value.parts.emplace_back()))
                return false;
        }
        return true;
    }

    bool ReadOperand(Expression& value)
    {
        Depth const inner(*this);
        if (inner.IsTooDeep())
            return false;
        if (reader.Kind() == TokenKind::text) {
            value.constant = reader.TakeText();
            return true;
        }
        if (reader.Kind() == TokenKind::number)
            return ReadNumber(value);
        if (reader.Take('('))
            return ReadValue(value) && Expect(')');
        return reader.Kind() == TokenKind::name ? ReadName(value) : Refuse();
    }

    bool ReadNumber(Expression& value)
    {
        if (auto const whole = ParseInteger(reader.Token()); whole.whole)
            value.constant = whole.value;
        else if (auto const number = ParseDouble(reader.Token()); number.whole)
            value.constant = number.value;
        else
            return Refuse();
        reader.Next();
        return true;
    }

    bool ReadName(Expression& value)
    {
        auto name = reader.Token();
        auto place = reader.Place();
        bool const isTrue = reader.IsName("true");
        reader.Next();
        if (reader.IsSign('(')) {
            return ReadCall(value, name, place);
        } else if (isTrue || sameName(name, "false")) {
            value.constant = std::int64_t { isTrue };
        } else if (Contains(variables, name)) {
            value.kind = Expression::Kind::variable;
            value.name = lowerName(name);
        } else {
            value.kind = Expression::Kind::object;
            value.object = scope.FindObject(name);
            if (!value.object)
                return Refuse(place, name);
            while (reader.Take('.')) {
                name = reader.Token();
                place = reader.Place();
                reader.Next();
                if (reader.IsSign('('))
                    return ReadCall(value, name, place);
                auto const& inner = value.object->children;
                auto const found = std::ranges::find_if(
                    inner, [&](auto const& each) { return sameName(each.name, name); });
                if (found == inner.end())
                    return Refuse(place, name);
                value.object = &*found;
            }
            return reader.IsSign(',') || reader.IsSign(')') || Refuse(place, name); // only handed over
        }
        return true;
    }

    bool ReadCall(Expression& call, std::string_view name, std::size_t place)
    {
        if (!scope.HasFunction(call.object, name)) // else its arguments would have to answer for it
            return Refuse(place, name);
        call.kind = Expression::Kind::call;
        reader.Next();
        while (!reader.IsSign(')'))
            if ((!call.parts.empty() && !Expect(',')) || !ReadValue(call.parts.emplace_back()))
                return false;
        reader.Next();
        return scope.FindFunction(call, name) || Refuse(place, name);
    }

    class Depth {
    public:
        explicit Depth(Reader& one)
            : owner(one)
        {
            ++owner.depth;
        }
        ~Depth() { --owner.depth; }
        bool IsTooDeep() const { return owner.depth > deepest && !owner.Refuse(); }

    private:
        Reader& owner;
    };

    RunnableScript& script;
    TokenReader reader;
    ScriptScope& scope;
    std::vector<std::string> variables;
    int depth = 0;
};

}

bool IsRunnableType(std::string_view type)
{
    return Contains(textTypes, type) || Contains(numberTypes, type) || Contains(otherTypes, type);
}

void ReadRunnableScript(
    RunnableScript& script, std::string_view text, std::size_t begin, std::size_t end, ScriptScope& scope)
{
    Reader(script, text.substr(0, end), begin, scope).ReadAll();
}
