#include "symbols/AttributeValues.h"

#include "platform/runtime/Literals.h"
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
        auto const blank = std::min(value.find(' '), value.size());
        auto const time = blank < value.size() ? value.substr(blank + 1) : "";
        return "DateTime(Date(\"" + value.substr(0, blank) + "\"), Time(\"" + time + "\"))";
    }
    default:
        return value;
    }
}

struct Attribute {
    TypeCode type;
    std::string_view name;
    bool isList;
};

void WriteLine(
    AttributeLineForm form, Attribute const& attribute, std::string const& value, std::string& text)
{
    bool const isDeclared = form == AttributeLineForm::declaration;
    bool const isEmptyList = attribute.isList && value == "{}";
    text.append(isDeclared ? SystemTypeName(attribute.type) : "this")
        .append(isDeclared ? " " : ".")
        .append(attribute.name)
        .append(isDeclared && attribute.isList ? "[]" : "")
        .append(isDeclared && isEmptyList ? "" : " = ");
    if (!isEmptyList)
        text += attribute.isList ? value : Literal(attribute.type, value);
    text += "\r\n";
}

// No painter changes these: they keep the values that the class has.
void WriteVariables(AttributeLineForm form, ClassTypeSymbol const& symbol, std::string& text)
{
    auto& runtime = symbol.GetServer()->GetRuntime();
    auto const changed = vmGetChangedVariables(runtime, symbol.GetTypeRef());
    auto const instance = changed.empty() ? nullptr : vmCreateDefaultInstance(runtime, symbol.GetTypeRef());
    for (auto const& [variable, field] : changed)
        if (auto const value = ValueToText(variable.type.cls, vmGetValue(*instance, field)))
            WriteLine(form, { variable.type.cls, variable.name, variable.isArray }, *value, text);
}

}

void WriteAttributeValues(AttributeLineForm form, ClassTypeSymbol& symbol, std::string& text)
{
    for (auto const& [property, value] : symbol.GetChangedValues())
        if (property->IsSaved())
            WriteLine(form, { property->type, property->name, property->isList }, value, text);
    WriteVariables(form, symbol, text);
}
