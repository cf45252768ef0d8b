/*
 * Writes a Value into one field of an AttributeBlock and reports whether the block changed. The
 * target is a template argument, so each instance is a plain function of a block and a value that
 * a table can hold. PlaceIn finds the field, As converts the value to its type, and Assign
 * compares before it stores. The functions for styles replace groups of bits instead, through
 * SetBits.
 */
#pragma once

#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/values/Units.h"
#include "platform/values/Value.h"

// The ways in which a value goes into a block, for the tables of the kinds. Each is made for one place.

using Block = AttributeBlock;
constexpr auto across = UnitCode::UnitsToPixelsAcross, down = UnitCode::UnitsToPixelsDown;

// Only declared, for use in decltype. For an inherited member it yields the base that declares it,
// not the type named in the pointer.
template<class Owner, class Type>
Owner OwnerOf(Type Owner::*);

// Extension members need a block that already holds that extension; with another one std::get
// throws.
template<auto member>
auto& PlaceIn(AttributeBlock& block)
{
    using Owner = decltype(OwnerOf(member));
    if constexpr (std::is_same_v<Owner, AttributeBlock>)
        return block.*member;
    else if constexpr (std::is_same_v<Owner, LogFont>)
        return block.font.*member;
    else if constexpr (std::is_same_v<Owner, InputMask>)
        return block.As<EditExtension>().mask.*member;
    else
        return block.As<Owner>().*member;
}

// True only for a real change. Both arguments must have the same type, or the template does not
// match.
template<class Type>
bool Assign(Type& place, Type value)
{
    if (place == value)
        return false;
    place = std::move(value);
    return true;
}

// The test for strings must come first, as std::string has a value_type too and would be taken for
// a list. Lists are converted item by item with this same function.
template<class Type>
Type As(Value const& value)
{
    if constexpr (std::is_same_v<Type, std::string>)
        return value.Text();
    else if constexpr (std::is_same_v<Type, bool>)
        return value.Integer() != 0;
    else if constexpr (std::is_same_v<Type, double>)
        return value.Double();
    else if constexpr (requires { typename Type::value_type; }) {
        Type list;
        for (auto const& item : value.Items())
            list.push_back(As<typename Type::value_type>(item));
        return list;
    } else
        return static_cast<Type>(value.Integer());
}

template<auto member>
bool Store(AttributeBlock& block, Value const& value)
{
    auto& place = PlaceIn<member>(block);
    return Assign(place, As<std::remove_reference_t<decltype(place)>>(value));
}

template<auto group, auto member> // of a record in an extension
bool StoreIn(AttributeBlock& block, Value const& value)
{
    // Goes one step further than Store: group leads to a record within the extension, member to
    // the field in it.
    auto& place = PlaceIn<group>(block).*member;
    return Assign(place, As<std::remove_reference_t<decltype(place)>>(value));
}

template<auto member, UnitCode code>
bool StorePixels(AttributeBlock& block, Value const& value)
{
    // Compared after conversion, so two lengths that come to the same number of pixels are no
    // change.
    return Assign(PlaceIn<member>(block), vmConvertUnits(static_cast<int>(value.Integer()), code));
}

// Serves as a template argument, so its members must stay public and of simple types.
struct StyleBits {
    Style style = 0, exStyle = 0;
};

inline bool SetBits(AttributeBlock& block, StyleBits cleared, StyleBits set)
{
    // Clears first, then sets: style 5 with 4 cleared and 2 set becomes 3.
    bool const changed = Assign(block.style, (block.style & ~cleared.style) | set.style);
    // The assignment stands before "||" so that it runs even when the style has already changed.
    return Assign(block.exStyle, (block.exStyle & ~cleared.exStyle) | set.exStyle) || changed;
}

template<StyleBits whenTrue, StyleBits whenFalse = StyleBits {}>
bool StoreFlag(AttributeBlock& block, Value const& value)
{
    // Both patterns are cleared before one is set, so that nothing of the opposite state remains.
    constexpr StyleBits both { whenTrue.style | whenFalse.style, whenTrue.exStyle | whenFalse.exStyle };
    return SetBits(block, both, value.Integer() ? whenTrue : whenFalse);
}

// One pattern of bits for each number from 0 on; a number beyond them has none.
template<Style... patterns>
bool StoreNumber(AttributeBlock& block, Value const& value)
{
    constexpr Style byNumber[] { patterns... };
    // As unsigned, a negative number becomes huge and falls beyond the table. With patterns 0, 1,
    // 2 the bits 3 are cleared; 2 then sets 2, and -1 sets none.
    auto const number = static_cast<std::uint64_t>(value.Integer());
    return SetBits(
        block, { (patterns | ...) }, { number < std::size(byNumber) ? byNumber[number] : Style { 0 } });
}

// Changes the chosen border only, not the shown one. The range is checked before the cast, and a
// number outside it means no border.
inline bool StoreBorder(AttributeBlock& block, Value const& value)
{
    auto const number = value.Integer();
    bool const isKnown = number >= 0 && number <= static_cast<int>(Border::raised);
    return Assign(block.chosenBorder, isKnown ? static_cast<Border>(number) : Border::none);
}

// Gives a block the extension with its default values, which must be in place before members of
// that extension are stored.
template<class Extension>
ControlExtension Make()
{
    return Extension {};
}
