/*
 * Gives access to one property of a class, with the catalogue row as the key under which the class
 * symbol finds the text. Numbers have no store of their own: they are converted and take the same
 * way as texts. When the class symbol is gone, reading yields the default text of the row and
 * writing does nothing.
 */
#include "symbols/PropertyVariable.h"

#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "symbols/ClassTypeSymbol.h"
#include "symbols/Marks.h"
#include "symbols/PropertyChangeUnit.h"
#include "symbols/ValueTexts.h"

PropertyVariable::PropertyVariable(Ref<ClassTypeSymbol> const& symbol, PropertyRow const& property)
    : owner(symbol)
    , row(property)
{
}

Ref<ITypeSymbol> PropertyVariable::GetType() const
{
    auto const symbol = owner.lock();
    return symbol ? symbol->GetMemberType(systemClass(row.type), row.isList) : nullptr;
}

Ref<ITypeSymbol> PropertyVariable::GetOwner() const { return owner.lock(); }

bool PropertyVariable::IsSameAs(PropertyVariable const& other) const
{
    // Variables are made on request, so two objects can stand for one property. Neither owner
    // coming before the other means the same class symbol, and this holds even after that symbol
    // has gone.
    return &other.row == &row && !owner.owner_before(other.owner) && !other.owner.owner_before(owner);
}

AttributeSet const& PropertyVariable::GetAttributes() const
{
    // Built at the first call and shared by all properties; being static, it outlives the
    // reference that is returned.
    static AttributeSet const common = [] {
        AttributeSet given;
        given.Set(Mark::ScopeQualifier, MarkValue::Field);
        given.Set(Mark::IsInherited, MarkValue::True);
        given.Set(Mark::AccessQualifier, MarkValue::Public);
        return given;
    }();
    return common;
}

// Values

std::string PropertyVariable::GetValueText() const
{
    auto const symbol = owner.lock();
    return std::string(symbol ? symbol->GetValueText(row) : row.defaultText);
}

// How a number stands in a variable of the type: all types but these two kinds take it as it is.
static TypeCode NumberType(TypeCode type, bool withWords)
{
    // The Int methods pass true and the Long methods false. An enumerated property is thus
    // converted as its own type by the first and as a Long by the second; Boolean and Void keep
    // their type in both.
    bool const hasWords = type == SimpleType::Boolean || (withWords && vmIsEnumeratedType(systemClass(type)));
    return hasWords || type == SimpleType::Void ? type : TypeCode { SimpleType::Long };
}

static std::optional<int> Number(TypeCode type, std::string_view text)
{
    auto const parsed = TextToValue(type, text);
    // A text that cannot be read as the type gives no number, not 0.
    return parsed ? std::optional(static_cast<int>(parsed->value.Integer())) : std::nullopt;
}

std::optional<int> PropertyVariable::GetInt() const
{
    return Number(NumberType(row.type, true), GetValueText());
}

std::optional<int> PropertyVariable::GetLong() const
{
    return Number(NumberType(row.type, false), GetValueText());
}

bool PropertyVariable::SetNumber(TypeCode type, int value)
{
    auto const text = ValueToText(type, Value(std::int64_t { value }));
    if (text)
        SetValueText(*text);
    // False means that the type has no text for this number, and then nothing has been written.
    return text.has_value();
}

bool PropertyVariable::SetInt(int value) { return SetNumber(NumberType(row.type, true), value); }

bool PropertyVariable::SetLong(int value) { return SetNumber(NumberType(row.type, false), value); }

void PropertyVariable::SetValueText(std::string_view text)
{
    // One counter for all variables, and not a flag: a listener may set another variable, whose
    // telling ends while the outer one still goes on.
    static int telling = 0; // listeners are being told, in whatever painter
    auto const symbol = owner.lock();
    if (!symbol)
        return;
    auto const* const services = symbol->GetServices(); // null: the painter is gone, and nothing is recorded
    auto* const undo = services ? services->GetService<UndoManager>() : nullptr;
    // The undo step itself calls with the counter at 0 and gets through; a listener that answers
    // it calls with at least 1 and is stopped here.
    if (telling > 0 && undo && undo->IsReplaying())
        return; // the step that is replayed holds what a listener changed
    // Opened before the step is added and closed on return, so that the changes listeners make
    // below fall into the same group.
    UndoGroup const withListeners(undo);
    if (undo && undo->IsAccepting())
        if (auto before = GetValueText(); before != text)
            undo->Add(std::make_shared<PropertyChangeUnit>(shared_from_this(), std::move(before), text));
    symbol->StoreValueText(row, text);
    ++telling;
    symbol->TellListeners(*this);
    --telling;
}
