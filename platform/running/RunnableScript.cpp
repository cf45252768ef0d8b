/*
 * Turns the text of a script into statements and expressions, or into a refusal that tells place
 * and reason. ReadAll descends from blocks through statements, values and sums to operands, and
 * looks names up in the ScriptScope as it meets them. Types are settled in the same pass, so a
 * variable must be declared before it is used. The methods share one TokenReader, and false from
 * any of them ends the reading: the statements are thrown away, so no half of a script is left to
 * run.
 */
#include "platform/running/RunnableScript.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/running/ScriptTypes.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/source/TokenReader.h"
#include "platform/values/Formats.h"

#include <algorithm>

namespace {

bool IsOneOf(char sign, std::string_view signs) { return signs.find(sign) != signs.npos; }

bool Contains(auto const& names, std::string_view name)
{
    return std::ranges::any_of(names, [&](auto const& each) { return SameName(each, name); });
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
    {
    }
    void ReadAll()
    {
        // A block also ends at a stray "else" or "end", so the text must be used up here;
        // otherwise that word is refused.
        if (!ReadBlock(script.statements) || (reader.Kind() != TokenKind::end && !Refuse()) || reader.Fault())
            script.statements.clear();
        // A fault of the TokenReader becomes the refusal, unless one was stored before it.
        if (auto const& fault = reader.Fault(); fault && !script.refusal)
            script.refusal.reset(new RunnableScript::Refusal { fault->at, fault->reason });
    }

private:
    // Deeper than anybody writes, and as deep as functions can safely call each other.
    static constexpr int deepest = 50;

    bool Refuse()
    {
        return reader.IsLineEnd() ? Refuse(reader.Place(), "here a line ends too early.")
                                  : RefuseWord(reader.Place(), reader.Token());
    }
    bool RefuseWord(std::size_t place, std::string_view word) { return Tell(place, UnknownWord(word)); }
    bool Refuse(std::size_t place, std::string_view reason)
    {
        return Tell(place, FormatText("The preview does not run this script: %s", reason));
    }
    // The first reason stays, whatever is refused after it. With a fault in the reader nothing is
    // stored, so that ReadAll can pass the fault on. The result is false in either case, which
    // lets callers write "x || Refuse()".
    bool Tell(std::size_t place, std::string reason)
    {
        if (!script.refusal && !reader.Fault())
            script.refusal.reset(new RunnableScript::Refusal { place, std::move(reason) });
        return false;
    }
    bool Expect(std::string_view word) { return reader.TakeName(word) || Refuse(); }
    bool Expect(char sign) { return reader.Take(sign) || Refuse(); }
    // Compares kinds, not types: two different types of the same kind pass.
    bool ExpectKind(ValueKind wanted, Expression const& value)
    {
        auto const kind = KindOfType(value.type);
        return kind == wanted
            || Refuse(value.place, FormatText("here %s meets %s.", NameOf(wanted), NameOf(kind)));
    }

    // Up to a word that goes on with the "if" round it, or to the end.
    bool ReadBlock(Statements& into)
    {
        constexpr std::string_view endWords[] = { "else", "elseif", "end" };
        for (;;) {
            while (reader.Kind() == TokenKind::lineEnd || reader.IsSign(';'))
                reader.Next();
            // The end word is left unread, because the caller decides whether it belongs there.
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
        // The copy looks one token ahead while the original stays where it is.
        auto ahead = reader;
        ahead.Next();
        // Two names in a row, as in "integer i", are a declaration if the first is a type that
        // holds values.
        if (reader.Kind() == TokenKind::name && ahead.Kind() == TokenKind::name)
            if (auto const type = FindSystemType(reader.Token()); KindOfType(type) != ValueKind::none)
                return ReadDeclaration(into, type);
        if (reader.Kind() == TokenKind::name && ahead.IsSign('='))
            return ReadAssignment(into);
        // What is left must be a call. ReadOperand is asked directly, because ReadPart would
        // refuse functions of the user's own, which are allowed as statements.
        into.emplace_back();
        return ReadOperand(into.back().value)
            && (into.back().value.kind == Expression::Kind::call || Refuse());
    }

    bool ReadDeclaration(Statements& into, TypeCode type)
    {
        do {
            // Steps over the type the first time and over a comma after that.
            reader.Next();
            if (reader.Kind() != TokenKind::name)
                return Refuse();
            auto const name = reader.Token();
            // An object of this name met earlier in the script was already resolved as such, so a
            // variable may not take the name afterwards.
            if (FindVariable(name) || Contains(objects, name))
                return Refuse(reader.Place(), FormatText("here %s gets a second meaning.", name));
            // One table serves the whole script: a variable declared inside an "if" is known
            // behind it, too, and cannot be declared again.
            script.variables[LowerName(name)] = type;
            // With a "=" the reader stays on the name, where ReadAssignment begins. "integer i =
            // 2, j" gives one assignment for i; then the comma leads on to j, which leaves no
            // statement.
            auto next = reader;
            next.Next();
            if (!next.IsSign('='))
                reader = next;
            else if (!ReadAssignment(into))
                return false;
        } while (reader.IsSign(','));
        return true;
    }

    bool ReadAssignment(Statements& into)
    {
        auto const* const type = FindVariable(reader.Token());
        if (!type)
            return Refuse();
        Statement assignment { Statement::Kind::assignment, LowerName(reader.Token()) };
        reader.Next();
        if (!Expect('=') || !ReadValue(assignment.value) || !ExpectKind(KindOfType(*type), assignment.value))
            return false;
        into.push_back(std::move(assignment));
        return true;
    }

    // Behind "if" or "elseif". A line end behind the first "then" opens a block.
    bool ReadChoice(Statements& into, bool isInBlock = false)
    {
        Depth const inner(*this);
        Statement choice { Statement::Kind::choice };
        if (inner.IsTooDeep() || !ReadCondition(choice.value) || !Expect("then"))
            return false;
        // On one line the choice ends without "end if". An inner "if" on that line is read first,
        // so a following "else" belongs to it.
        if (!isInBlock && !reader.IsLineEnd()) {
            if (!ReadStatement(choice.statements) || !ReadRestOfLine(choice.otherwise))
                return false;
        } else if (!ReadBlock(choice.statements)) {
            return false;
        } else if (reader.TakeName("elseif")) {
            // The "elseif" becomes a choice within otherwise and takes the "end if" itself, so a
            // whole chain has a single one, read by the innermost choice. The true keeps it a
            // block even if a statement follows its "then" on the same line.
            if (!ReadChoice(choice.otherwise, true))
                return false;
        } else if ((reader.TakeName("else") && !ReadBlock(choice.otherwise)) || !Expect("end")
            || !Expect("if")) {
            return false;
        }
        into.push_back(std::move(choice));
        return true;
    }

    // "elseif d then y", "else z" or nothing; a ";" may stand before it.
    bool ReadRestOfLine(Statements& otherwise)
    {
        // The ";" is used up only with "else" or "elseif" behind it. Otherwise it stays for
        // ReadBlock, where it parts two statements.
        auto ahead = reader;
        ahead.Take(';');
        if (ahead.IsName("else") || ahead.IsName("elseif"))
            reader = ahead;
        if (reader.TakeName("elseif"))
            return ReadChoice(otherwise);
        return !reader.TakeName("else") || ReadStatement(otherwise);
    }

    bool ReadCondition(Expression& value)
    {
        return ReadValue(value)
            && (KindOfType(value.type) == ValueKind::truth
                || Refuse(value.place, "here stands no condition."));
    }

    bool ReadAncestorsEvent(Statements& into)
    {
        if (!Expect("super") || !Expect(':') || !Expect(':') || reader.Kind() != TokenKind::name)
            return Refuse();
        auto const event = scope.FindAncestorsEvent(reader.Token());
        // No answer means an unknown event, which is refused. An answer that holds null is
        // accepted and adds no statement.
        if (!event)
            return Refuse();
        // A refusal passes from the ancestor's script to this one, which would otherwise call
        // something that cannot run.
        if (*event && (*event)->refusal)
            return Tell(reader.Place(),
                FormatText("This script calls super::%s, which the preview does not run.", reader.Token()));
        if (*event && (*event)->arguments.size() > script.arguments.size())
            return Refuse(
                reader.Place(), FormatText("here the arguments of %s are missing.", reader.Token()));
        if (*event) {
            auto& call = into.emplace_back().value;
            call.kind = Expression::Kind::call;
            call.script = *event;
            // Arguments are passed on by position: with two here and one there, the ancestor gets
            // the first. They must already stand among the variables, since Variable relies on
            // finding them.
            for (std::size_t i = 0; i < call.script->arguments.size(); ++i)
                call.parts.push_back(Variable(script.arguments[i], reader.Place()));
        }
        reader.Next();
        return true;
    }

    bool ReadValue(Expression& value)
    {
        if (!ReadSum(value))
            return false;
        std::string signs;
        // Signs in a row are joined, so "<" and "=" come together as "<=". A mixture that is not
        // known, such as "=<", is refused below.
        while (reader.Kind() == TokenKind::sign && IsOneOf(reader.Token().front(), "=<>")) {
            signs += reader.Token();
            reader.Next();
        }
        if (signs.empty())
            return true;
        constexpr std::string_view known[] = { "=", "<>", "<", "<=", ">", ">=" };
        Expression comparison { Expression::Kind::comparison, SimpleType::Boolean, value.place, {}, signs };
        // The left side moves into the comparison before that takes its place in value. Only one
        // comparison is read: in "if a = b = c then" the second "=" stands where "then" is
        // expected and is refused.
        comparison.parts.push_back(std::move(value));
        value = std::move(comparison);
        return (Contains(known, signs) || Refuse()) && ReadSum(value.parts.emplace_back())
            && ExpectKind(KindOfType(value.parts[0].type), value.parts[1]);
    }

    bool ReadSum(Expression& value)
    {
        if (reader.IsSign('-')) // -a is 0 - a
            value = { Expression::Kind::constant, SimpleType::Integer, reader.Place(), std::int64_t { 0 } };
        else if (!ReadPart(value))
            return false;
        // "a -1" reads as two values, the second of them a number with its sign.
        auto const isSigned = [&] {
            return (reader.Kind() == TokenKind::sign || reader.Kind() == TokenKind::number)
                && IsOneOf(reader.Token().front(), "+-");
        };
        while (isSigned()) {
            auto const kind = KindOfType(value.type);
            char const sign = reader.Token().front();
            // Numbers take both signs, texts only "+", and other kinds neither.
            if (kind != ValueKind::number && (kind != ValueKind::text || sign == '-'))
                return Refuse(reader.Place(), FormatText("here %s meets a \"%c\".", NameOf(kind), sign));
            // The name of a sum holds one sign for each part, the first being "+": "a - b + 3"
            // gives "+-+" with the parts a, b and 3. A sum in parentheses at the front is simply
            // continued; one further on stays a part of its own, so "a - (b - c)" keeps its
            // meaning.
            if (value.kind != Expression::Kind::sum) {
                Expression sum { Expression::Kind::sum, value.type, value.place, {}, "+" };
                sum.parts.push_back(std::move(value));
                value = std::move(sum);
            }
            // In "a -1" the number keeps its own sign and is added: "++" with the parts a and -1.
            // Taking the "-" here as well would subtract -1.
            value.name += reader.Kind() == TokenKind::sign ? sign : '+';
            if (reader.Kind() == TokenKind::sign)
                reader.Next();
            auto& next = value.parts.emplace_back();
            if (!ReadPart(next) || !ExpectKind(kind, next))
                return false;
            value.type = TypeOfSum(value.type, next.type);
        }
        return true;
    }

    bool ReadPart(Expression& value)
    {
        return ReadOperand(value)
            && (!value.script || Refuse(value.place, "functions of your own give nothing back here."));
    }

    // Parentheses and arguments come back through here, so counting the depth here and in
    // ReadChoice limits how far the methods call each other.
    bool ReadOperand(Expression& value)
    {
        Depth const inner(*this);
        if (inner.IsTooDeep())
            return false;
        value.place = reader.Place();
        if (reader.Kind() == TokenKind::text) {
            value.constant = reader.TakeText();
            value.type = SimpleType::String;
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
        if (!ParseDouble(reader.Token()).whole)
            return ReadDateOrTime(value);
        Value const number = Decimal(reader.Token());
        bool const isWhole = reader.Token().find_first_of(".eE") == std::string_view::npos;
        // The first type that can hold the number wins, beginning with Integer. With a point or an
        // exponent only Decimal will do, so 2.0 does not turn into an Integer.
        for (auto const type : { SimpleType::Integer, SimpleType::LongLong, SimpleType::Decimal })
            if (auto fitting = Convert(number, type); fitting && (isWhole || type == SimpleType::Decimal)) {
                value.constant = *fitting;
                value.type = type;
                break;
            }
        reader.Next();
        return true;
    }

    // 2002-01-31 or 12:30:15
    bool ReadDateOrTime(Expression& value)
    {
        bool const isTime = reader.Token().find(':') != std::string_view::npos;
        auto const read = vmParseDateTime(reader.Token(), isTime ? DateTimeKind::Time : DateTimeKind::Date);
        if (!read)
            return Refuse();
        value.constant = PlainText(*read);
        value.type = isTime ? SimpleType::Time : SimpleType::Date;
        reader.Next();
        return true;
    }

    bool ReadName(Expression& value)
    {
        // This may shorten the token, so it has to come before the name is taken.
        SplitName();
        auto name = reader.Token();
        auto place = reader.Place();
        bool const isTrue = reader.IsName("true");
        reader.Next();
        // The parenthesis decides first, so a variable does not hide a function of the same name.
        // Further down, a variable goes before an object.
        if (reader.IsSign('('))
            return ReadCall(value, name, place);
        if (isTrue || SameName(name, "false")) {
            value.constant = std::int64_t { isTrue };
            value.type = SimpleType::Boolean;
            return true;
        }
        if (FindVariable(name)) {
            value = Variable(name, place);
            return true;
        }
        value.kind = Expression::Kind::object;
        value.object = scope.FindObject(name);
        objects.push_back(name);
        if (!value.object)
            return RefuseWord(place, name);
        while (reader.Take('.')) {
            name = reader.Token();
            place = reader.Place();
            reader.Next();
            if (reader.IsSign('('))
                return ReadCall(value, name, place);
            // Each dot goes down one level of children. A name with "(" behind it is a call on the
            // object reached so far; one that fits no child is taken for a property.
            auto const& inner = value.object->children;
            auto const found
                = std::ranges::find_if(inner, [&](auto const& each) { return SameName(each.name, name); });
            if (found == inner.end())
                return Refuse(
                    place, FormatText("it neither reads nor sets properties, such as \"%s\".", name));
            value.object = &*found;
        }
        return true;
    }

    // "a-b" is one name when there is such a thing, else a subtraction.
    void SplitName()
    {
        auto const name = reader.Token();
        if (name.find('-') == name.npos)
            return;
        auto next = reader;
        next.Next();
        // A function counts only for the whole name, since nothing shorter has the "(" right
        // behind it.
        auto const isKnown = [&](std::string_view part) {
            return FindVariable(part) || scope.FindObject(part)
                || (part == name && next.IsSign('(') && scope.HasFunction(nullptr, part));
        };
        // The longest known beginning wins: "a-b-c" is tried whole, then as "a-b", then as "a". If
        // none is known, the cut is at the first hyphen, and the refusal names "a".
        auto length = name.size();
        while (length != name.npos && length > 0 && !isKnown(name.substr(0, length)))
            length = name.rfind('-', length - 1);
        if (length == name.npos || length == 0)
            length = name.find('-');
        if (length < name.size())
            reader.Cut(length);
    }

    bool ReadCall(Expression& call, std::string_view name, std::size_t place)
    {
        if (!scope.HasFunction(call.object, name)) // else its arguments would have to answer for it
            return RefuseWord(place, name);
        call.kind = Expression::Kind::call;
        reader.Next();
        // The list may be empty. A missing ")" ends the loop, too, because the comma or value
        // expected next is then refused.
        while (!reader.IsSign(')'))
            if ((!call.parts.empty() && !Expect(',')) || !ReadValue(call.parts.emplace_back()))
                return false;
        reader.Next();
        std::string reason;
        // The function is looked up once its arguments have been read, and the reason it gives
        // goes into the refusal as it stands.
        return scope.FindFunction(call, name, reason) || Tell(place, std::move(reason));
    }

    // Names are looked up in lower case, as they were stored, so "Total" finds "total". Null: not
    // declared so far.
    TypeCode const* FindVariable(std::string_view name) const
    {
        auto const found = script.variables.find(LowerName(name));
        return found == script.variables.end() ? nullptr : &found->second;
    }
    // The name must be one that FindVariable knows, as its type is taken from there.
    Expression Variable(std::string_view name, std::size_t place) const
    {
        return { Expression::Kind::variable, *FindVariable(name), place, {}, LowerName(name) };
    }

    // Counts one level for as long as it lives, so every return from a method counts back.
    // IsTooDeep stores the refusal itself, and its callers need only return false. Level 50 still
    // passes, level 51 does not.
    class Depth {
    public:
        explicit Depth(Reader& one)
            : owner(one)
        {
            ++owner.depth;
        }
        ~Depth() { --owner.depth; }
        bool IsTooDeep() const
        {
            return owner.depth > deepest
                && !owner.Refuse(owner.reader.Place(), "here too much lies one within the other.");
        }

    private:
        Reader& owner;
    };

    RunnableScript& script;
    TokenReader reader;
    ScriptScope& scope;
    // Views into the text, which outlives the Reader. ReadDeclaration looks here before it gives a
    // name to a variable.
    std::vector<std::string_view> objects; // that names have meant so far
    int depth = 0;
};

}

std::string UnknownWord(std::string_view word)
{
    return FormatText("The preview does not run this script: it knows no \"%s\".", word);
}

// The text is cut at its end only, so begin still counts from the start of the whole text. The
// arguments of the script, and their entries among its variables, must be filled in before, as
// "call super::" passes them on.
void ReadRunnableScript(
    RunnableScript& script, std::string_view text, std::size_t begin, std::size_t end, ScriptScope& scope)
{
    Reader(script, text.substr(0, end), begin, scope).ReadAll();
}
