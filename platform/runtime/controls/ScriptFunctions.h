#pragma once

#include "platform/values/Value.h"

#include <functional>
#include <span>
#include <string_view>

class Connection;
struct AttributeBlock;

// What scripts hand over: a value, or an object of the running window.
struct ScriptArgument {
    Value value;
    AttributeBlock const* object = nullptr;
};

// What has made a script run.
enum class ScriptCause : std::uint8_t {
    other,
    menu, // which leaves the keyboard where it is
    otherRow, // of a Gridsheet that others may follow
};

struct ScriptCall {
    AttributeBlock const& object; // whose function it is
    std::span<ScriptArgument const> arguments;
    Connection* connection; // of the application; null: no database is open
    std::function<bool()> const& mayStore; // asked before rows are stored
    ScriptCause cause;

    Value const& operator[](std::size_t index) const { return arguments[index].value; }
};

// A function that every object of a kind has in the running application.
struct ScriptFunction {
    static constexpr int anyNumber = -1;

    std::string_view name;
    int arguments;
    Value (*run)(ScriptCall const&);
    bool showsValues = false; // numbers and dates, too, where it wants texts
};
