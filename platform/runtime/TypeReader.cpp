/*
 * Turns the tokens of type declarations and create events into plain records. ReadTypeHeader takes
 * the first line of a declaration, ReadTypeBody the lines after it through BodyReader, and
 * ReadCreateEvent the statements of a create event through CreateReader; the last two write into a
 * TypeContent. The body is read strictly, and a line that does not fit ends the reading with a
 * message, while a statement of a create event that does not fit is passed over. All of them move
 * the same TokenReader forward, so each must leave it where the next step expects it.
 */
#include "platform/runtime/TypeReader.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/source/ValueReader.h"
#include "platform/values/Formats.h"

namespace {

bool TakeName(TokenReader& reader, std::string_view& name)
{
    if (reader.Kind() != TokenKind::name)
        return reader.Fail("Here stands no name.");
    // The name is a view, not a copy, so the text behind the reader has to outlive it.
    name = reader.Token();
    reader.Next();
    return true;
}

// Both texts are taken and the descriptor is stored before the form is judged. isWhole gathers the
// verdict on the way, and once it is false '=' is no longer looked for.
bool ReadDescriptor(TokenReader& reader, TypeHeader& header)
{
    AttributeSet::Attribute descriptor;
    bool isWhole = reader.Kind() == TokenKind::text;
    descriptor.name = reader.TakeText();
    isWhole = isWhole && reader.Take('=') && reader.Kind() == TokenKind::text;
    descriptor.value = reader.TakeText();
    header.descriptors.push_back(std::move(descriptor));
    return isWhole || reader.Fail("A descriptor has the form descriptor \"name\" = \"value\".");
}

class BodyReader {
public:
    BodyReader(TokenReader& tokens, TypeCode code, TypeOrigin typeOrigin, TypeContent& result)
        : reader(tokens)
        , type(code)
        , origin(typeOrigin)
        , content(result)
    {
    }

    bool ReadLine()
    {
        // The word is only looked at here, not taken, and it is tested first, so an event is
        // recognised in a structure too.
        if (reader.IsName("event"))
            return ReadEventDeclaration(reader, content.events.emplace_back());
        if (type == SystemType::Structure) {
            Access access = Access::Public;
            ReadVariables(reader, access, content.members);
            return true;
        }
        return ReadAttribute();
    }

private:
    // TYPE NAME = VALUE, TYPE NAME[] = {…}, TYPE NAME[] for an empty list, or NAME NAME for a control.
    bool ReadAttribute()
    {
        // Kept so that the whole line can be copied as written if it turns out to belong to a
        // variable.
        auto const lineBegin = reader.Place();
        std::string_view typeName, name;
        if (!TakeName(reader, typeName) || !TakeName(reader, name))
            return false;
        bool const isList = reader.Take('[');
        if (isList && !reader.Take(']'))
            return reader.Fail("The closing bracket is missing.");
        // '=' is taken for lists too. Without it a plain pair of names is a control and gives no
        // value, while "TYPE NAME[]" goes on to become an empty list.
        if (!reader.Take('=') && !isList)
            return true;
        // Name, brackets and type must all agree with a saved property. A developer's variable
        // that shares only the name of a property therefore falls through to the next step.
        auto const* row = FindProperty(type, name);
        if (row && row->IsSaved() && row->isList == isList && row->type == FindSystemType(typeName))
            return ReadListOrValue(
                isList, row->type, content.values.emplace_back(FieldValue { row->field, {} }).value);
        // TextSince runs only after the value has been read, so that the copy reaches to the
        // value's end. When the value cannot be read, no line is kept.
        if (origin == TypeOrigin::developer) // an inherited variable, or what the ancestor had once
            return ReadVariableValue(typeName, isList, name) && KeepLine(reader.TextSince(lineBegin));
        // Only system types come here. The first message is for a saved property with another type
        // or other brackets, the second for a name that is unknown or not saved.
        return row && row->IsSaved()
            ? reader.Fail(FormatText("%s is not of type %s.", row->name, typeName))
            : reader.Fail(FormatText("%s has no property %s.", SystemTypeName(type), name));
    }

    bool ReadVariableValue(std::string_view typeName, bool isList, std::string_view name)
    {
        Value value;
        if (!ReadListOrValue(isList, FindSystemType(typeName), value))
            return false;
        content.variableValues.emplace_back(name, std::move(value));
        return true;
    }

    bool KeepLine(std::string_view line)
    {
        content.variableLines.append(line).append("\r\n");
        return true;
    }

    // An empty list ends the line.
    bool ReadListOrValue(bool isList, TypeCode valueType, Value& value)
    {
        // "TYPE NAME[]" with nothing after it never reaches ReadValue, which gets a list only when
        // something is left on the line.
        if (!isList || !reader.IsLineEnd())
            return ReadValue(reader, valueType, isList, value);
        value = std::vector<Value> {};
        return true;
    }

    TokenReader& reader;
    TypeCode type;
    TypeOrigin origin;
    TypeContent& content;
};

// Picks out of a script the few statements that say something about the class. A result of true
// means "go on", also for a statement that was ignored; false comes only from a value that cannot
// be read.
class CreateReader {
public:
    CreateReader(TokenReader& tokens, TypeCode code, TypeContent& result)
        : reader(tokens)
        , type(code)
        , content(result)
    {
    }

    // [this.]PROPERTY[.PROPERTY]… = VALUE, or a list with the objects within this one.
    bool ReadLine()
    {
        if (reader.TakeName("this") && !reader.Take('.'))
            return true;
        if (reader.Kind() != TokenKind::name)
            return true;
        // The first name must be a property by itself, even when a longer path follows; otherwise
        // the statement concerns something else.
        auto const* row = FindProperty(type, reader.Token());
        if (!row)
            return true;
        std::string name(reader.Token()); // of an attribute of a graph's axis: Series.DispAttr.TextSize
        // Joins the path again and drops the row of its first part. From
        // "Series.DispAttr.TextSize" the name grows to "Series.DispAttr" and then to the whole,
        // which is looked up below. A single name keeps the row it has.
        for (reader.Next(); reader.Take('.') && reader.Kind() == TokenKind::name; reader.Next()) {
            name.append(1, '.').append(reader.Token());
            row = nullptr;
        }
        if (!row)
            row = FindProperty(type, name);
        return !row || ReadAssignment(*row);
    }

private:
    bool ReadAssignment(PropertyRow const& row)
    {
        // A list that is not saved holds objects, so its assignment tells their order and not a
        // value.
        if (row.isList && !row.IsSaved())
            return ReadOrder();
        // Only an empty pair counts as brackets. "[1]" leaves the reader within them, the '=' is
        // not found, and the statement is ignored.
        bool const hasBrackets = reader.Take('[') && reader.Take(']');
        if (!row.IsSaved() || hasBrackets != row.isList || !reader.Take('=') || reader.IsName("create"))
            return true; // a control can bear the name of a property
        content.values.push_back({ row.field, {} });
        return ReadValue(reader, row.type, row.isList, content.values.back().value);
    }

    // [] = {this.a,this.b} tells the whole list; [iCurrent+1] = this.c and [UpperBound(this.Item)+1] = this.c
    // add.
    bool ReadOrder()
    {
        if (!reader.Take('['))
            return true;
        bool const isWhole = reader.Take(']');
        // Passes over whatever index stands in the brackets, up to and including '='. After "[]"
        // the '=' is taken at once.
        while (!reader.IsLineEnd() && !reader.Take('='))
            reader.Next();
        // Once one statement has told the whole list, later ones that add to it do not take this
        // back.
        content.isWholeOrder |= isWhole;
        // The brace is optional, so the loop serves both forms: "{this.a,this.b}" gives a and b
        // and stops at the closing brace, "this.c" gives c alone.
        reader.Take('{');
        while (reader.TakeName("this") && reader.Take('.') && reader.Kind() == TokenKind::name) {
            content.order.push_back(reader.Token());
            reader.Next();
            reader.Take(',');
        }
        return true;
    }

    TokenReader& reader;
    TypeCode type;
    TypeContent& content;
};

}

// The optional parts are tried in a fixed order, so they are accepted only in that order. "global
// type a from b`c within d" gives name a, ancestor b, member c and within d; parts that are absent
// stay empty.
bool ReadTypeHeader(TokenReader& reader, TypeHeader& header)
{
    header.isGlobal = reader.TakeName("global");
    if (!reader.TakeName("type") || !TakeName(reader, header.name))
        return reader.Fail("Here stands no type.");
    if (!reader.TakeName("from"))
        return reader.Fail(FormatText("The ancestor of %s is missing.", header.name));
    // After a backtick or "within" a name is required, though each of the two may be missing.
    if (!TakeName(reader, header.ancestor) || (reader.Take('`') && !TakeName(reader, header.member))
        || (reader.TakeName("within") && !TakeName(reader, header.within)))
        return false;
    header.isAutoInstantiate = reader.TakeName("autoinstantiate");
    while (reader.TakeName("descriptor"))
        if (!ReadDescriptor(reader, header))
            return false;
    if (!reader.IsLineEnd())
        return reader.Fail(FormatText("\"%s\" does not belong here.", reader.Token()));
    // Catches a fault that the reader has noted without any step above returning false.
    return !reader.Fault();
}

bool ReadForwardTypes(TokenReader& reader, std::vector<TypeHeader>& types)
{
    // Only lines that begin with "type" count; "global type" and "end type" begin with another
    // word and are skipped. A header ends at its line end, from where SkipLine leads to the next
    // line.
    for (; reader.Kind() != TokenKind::end; reader.SkipLine())
        if (reader.IsName("type") && !ReadTypeHeader(reader, types.emplace_back()))
            return false;
    return !reader.Fault();
}

bool ReadTypeBody(TokenReader& reader, TypeCode type, TypeOrigin origin, TypeContent& content)
{
    BodyReader body(reader, type, origin, content);
    while (!reader.TakeName("end")) {
        // Without this test a text that lacks its "end" would never leave the loop.
        if (reader.Kind() == TokenKind::end)
            return reader.Fail("\"end type\" is missing.");
        if (reader.Kind() != TokenKind::lineEnd && !body.ReadLine())
            return false;
        // Each kind of line must have been used up by now, so that leftovers are reported and not
        // lost.
        if (!reader.IsLineEnd())
            return reader.Fail(FormatText("\"%s\" does not belong here.", reader.Token()));
        reader.SkipLine();
    }
    // "type" is only looked at and stays the reader's current token.
    return reader.IsName("type") || reader.Fail("\"end type\" is missing before this.");
}

bool ReadCreateEvent(TokenReader& reader, TypeCode type, TypeContent& content)
{
    // The statements share one reader. ReadLine may stop in the middle of one, and SkipStatement
    // then passes over the rest.
    CreateReader lines(reader, type, content);
    // The first one is the event's name.
    for (reader.SkipStatement(); reader.Kind() != TokenKind::end; reader.SkipStatement())
        if (!lines.ReadLine())
            return false;
    return !reader.Fault();
}
