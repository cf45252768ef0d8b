/*
 * Writes the values in which a symbol differs from its ancestor as lines of source text, either as
 * declarations in a type or as assignments to its members. Each value is kept as plain text and
 * becomes a literal according to the type of its property. Declarations end with the lines that
 * the runtime holds for variables.
 */
#include "symbols/AttributeValues.h"

#include "platform/values/Literals.h"
#include "symbols/SymbolAttributeServer.h"
#include "symbols/ValueTexts.h"

namespace {

std::string Literal(TypeCode type, std::string const& value)
{
    switch (type) {
    case SimpleType::String:
    case SimpleType::Character:
        return '"' + EscapeStringObject(value) + '"';
    case SimpleType::Date:
        return "Date(\"" + value + "\")";
    case SimpleType::Time:
        return "Time(\"" + value + "\")";
    case SimpleType::DateTime: {
        // Splits at the first blank: "D T" becomes DateTime(Date("D"), Time("T")). Without a blank
        // the position is the size of the value, so all of it is the date and the time is empty.
        auto const blank = std::min(value.find(' '), value.size());
        auto const time = blank < value.size() ? value.substr(blank + 1) : "";
        return "DateTime(Date(\"" + value.substr(0, blank) + "\"), Time(\"" + time + "\"))";
    }
    default:
        return value;
    }
}

void WriteLine(
    AttributeLineForm form, PropertyRow const& property, std::string const& value, std::string& text)
{
    bool const isDeclared = form == AttributeLineForm::declaration;
    // A declared empty list ends after its brackets, without an equals sign. A list value with
    // elements already is source text and bypasses Literal, which would treat it as a single
    // value.
    bool const isEmptyList = property.isList && value == "{}";
    text.append(isDeclared ? SystemTypeName(property.type) : "this")
        .append(isDeclared ? " " : ".")
        .append(property.name)
        .append(isDeclared && property.isList ? "[]" : "")
        .append(isDeclared && isEmptyList ? "" : " = ");
    if (!isEmptyList)
        text += property.isList ? value : Literal(property.type, value);
    text += "\r\n";
}

}

void WriteAttributeValues(AttributeLineForm form, ClassTypeSymbol& symbol, std::string& text)
{
    // Inherited values do not appear in this list, so an object that changes nothing yields no
    // property lines.
    for (auto const& [property, value] : symbol.GetChangedValues())
        if (property->IsSaved()
            && property->field < firstPartField) // the create event gives those their values
            WriteLine(form, *property, value, text);
    // No painter changes the values of inherited variables: they stay as they are stored.
    if (form == AttributeLineForm::declaration)
        text += vmGetVariableLines(symbol.GetServer()->GetRuntime(), symbol.GetTypeRef());
}
