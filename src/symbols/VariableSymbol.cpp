/*
 * Gives variables their changeable attributes, access as numbers and recorded value changes, on
 * top of the storage that derived classes supply. Numbers pass through text both ways: GetInt and
 * GetLong parse the value text, while SetInt and SetLong make a text and hand it to SetValueText.
 * There a change is recorded for undo, stored and told to the listeners, in that order.
 */
#include "symbols/VariableSymbol.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "symbols/PropertyChangeUnit.h"
#include "symbols/ValueTexts.h"

bool VariableSymbol::SetAttribute(std::string_view name, std::string_view value)
{
    // The given attributes stay untouched: the first change copies them, and from then on
    // GetAttributes answers with the copy.
    if (!marks)
        marks = std::make_unique<AttributeSet>(GivenAttributes());
    marks->Set(name, value);
    return true;
}

bool VariableSymbol::RemoveAttribute(std::string_view name)
{
    if (!marks)
        marks = std::make_unique<AttributeSet>(GivenAttributes());
    return marks->Remove(name);
}

// How a number stands in a variable of the type: all types but these two kinds take it as it is.
static TypeCode NumberType(TypeCode type, bool withWords)
{
    bool const hasWords = type == SimpleType::Boolean || (withWords && vmIsEnumeratedType(systemClass(type)));
    return hasWords || type == SimpleType::Void ? type : TypeCode { SimpleType::Long };
}

static std::optional<int> Number(TypeCode type, std::string_view text)
{
    auto const parsed = TextToValue(type, text);
    return parsed ? std::optional(static_cast<int>(parsed->value.Integer())) : std::nullopt;
}

std::optional<int> VariableSymbol::GetInt() const
{
    return Number(NumberType(GetTypeCode(), true), GetValueText());
}

std::optional<int> VariableSymbol::GetLong() const
{
    return Number(NumberType(GetTypeCode(), false), GetValueText());
}

bool VariableSymbol::SetNumber(TypeCode type, int value)
{
    auto const text = ValueToText(type, Value(std::int64_t { value }));
    if (text)
        SetValueText(*text);
    return text.has_value();
}

bool VariableSymbol::SetInt(int value) { return SetNumber(NumberType(GetTypeCode(), true), value); }

bool VariableSymbol::SetLong(int value) { return SetNumber(NumberType(GetTypeCode(), false), value); }

void VariableSymbol::SetValueText(std::string_view text)
{
    static int telling = 0; // listeners are being told, in whatever painter
    auto const* const services = GetServices();
    auto* const undo = services ? services->GetService<UndoManager>() : nullptr;
    // The counter is shared by all variables, so a change that a listener makes to another
    // variable is caught too. The outermost change arrives at 0 and goes through.
    if (telling > 0 && undo && undo->IsReplaying())
        return; // the step that is replayed holds what a listener changed
    UndoGroup const withListeners(undo);
    // The old text must be read before StoreValueText replaces it. Setting the text that is
    // already there adds no undo unit, but it is still stored and told.
    if (undo && undo->IsAccepting())
        if (auto before = GetValueText(); before != text)
            undo->Add(std::make_shared<PropertyChangeUnit>(shared_from_this(), std::move(before), text));
    StoreValueText(text);
    ++telling;
    TellListeners();
    --telling;
}
