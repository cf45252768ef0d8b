#include "symbols/AttributeValues.h"

#include "platform/runtime/Literals.h"
#include "symbols/ClassTypeSymbol.h"

static std::string Literal(PropertyRow const& property, std::string const& value)
{
    if (property.isList)
        return value;
    switch (property.type) {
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

void WriteAttributeValues(AttributeLineForm form, ClassTypeSymbol& symbol, std::string& text)
{
    for (auto const& [property, value] : symbol.GetChangedValues()) {
        if (!property->IsSaved())
            continue;
        if (form == AttributeLineForm::member)
            text.append("this.").append(property->name);
        else
            text.append(SystemTypeName(property->type)).append(" ").append(property->name);
        bool const isEmptyList = value == "{}";
        if (property->isList && form == AttributeLineForm::declaration)
            text += "[]";
        if (form == AttributeLineForm::member || !isEmptyList)
            text += " = ";
        if (!isEmptyList)
            text += Literal(*property, value);
        text += "\r\n";
    }
}
