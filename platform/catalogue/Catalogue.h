#pragma once

#include "platform/catalogue/TypeCodes.h"

#include <span>
#include <string_view>

struct Value;

// The system classes and everything that is fixed about them, in one table for the runtime, the symbols, the
// control windows, the property list and the reports.
//
// Saved objects rest on it: what equals a default is not written. Add rows; never renumber or rename one, and
// never change a default.

enum class SizeUnit : std::uint8_t { none, pixel, dialogUnit, systemMetric };

// A width or height that newly placed controls get.
struct DefaultSize {
    SizeUnit unit = SizeUnit::none;
    std::uint8_t metric = 0; // SM_ constant
    std::uint8_t count = 0, divisor = 1;
};

struct SystemClass {
    TypeCode code = 0;
    std::string_view name;
    TypeCode ancestor = ClassRef::none;
    bool placeable = false; // the developer can put one on a surface
    DefaultSize width, height;
};

using PropertyWord = std::uint16_t; // the name of a property as a number, the same in every class
constexpr PropertyWord noProperty = 0xFFFF;

// A property of a class: what the list of properties says of it, and what the class says.
struct PropertyRow {
    TypeCode owner = 0;
    std::uint16_t field = 0;
    PropertyWord word = noProperty;
    std::string_view name;
    TypeCode type = 0; // of an item when it is a list
    std::string_view defaultText; // as a variable shows it: no quotes round a text
    std::string_view group; // place in the property list; empty: an entry of its own, or none, shows it
    std::uint8_t place = 0;
    std::string_view label;
    std::string_view help;
    std::string_view editor; // keys of a descriptor, where the type does not say how it is edited
    bool isList = false;

    // The others are set by the create event or by scripts.
    constexpr bool IsSaved() const { return defaultText.data() != nullptr; }
};

struct EventRow {
    TypeCode owner = 0;
    ScriptId id = noScript;
    std::string_view name, eventId, returnType, arguments;
};

struct EnumeratedWord {
    TypeCode type = 0;
    std::string_view word; // with its "!"
    int number = 0;
    std::string_view label;

    constexpr std::string_view Name() const { return word.substr(0, word.size() - 1); }
};

std::span<SystemClass const> SystemClasses();
SystemClass const* FindSystemClass(TypeCode);
SystemClass const* FindSystemClass(std::string_view name);
bool DescendsFrom(TypeCode, TypeCode ancestor); // also true for the class itself

PropertyWord FindPropertyWord(std::string_view name); // noProperty for a name that nobody knows

// The properties of a class, inherited ones too, by field number. Null where a number is not in use.
std::span<PropertyRow const* const> PropertiesOf(TypeCode);
PropertyRow const* FindProperty(TypeCode, PropertyWord);
PropertyRow const* FindProperty(TypeCode, std::string_view name);
PropertyRow const* FindPropertyByField(TypeCode, int field);

// The attributes of a graph's axes and texts are properties of the graph, too, named as in source text:
// "Values.DispAttr.TextSize". Only who asks for them by name or number meets them.
constexpr int firstPartField = 16384;
Value const& DefaultValue(PropertyRow const&); // missing for a property that is not saved

std::span<EventRow const> EventsOf(TypeCode); // declared by this class itself

// Names of the simple, enumerated and system types; empty for a code that is none.
std::string_view SystemTypeName(TypeCode);
TypeCode FindSystemType(
    std::string_view name); // also "int", "dec" and "char"; ClassRef::unknown when there is none
std::span<EnumeratedWord const> EnumeratedWords(TypeCode);
EnumeratedWord const* FindEnumeratedWord(TypeCode, std::string_view word); // with or without its "!"
EnumeratedWord const* FindEnumeratedWord(TypeCode, int number);
