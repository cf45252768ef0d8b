#pragma once

#include "platform/drawing/Handles.h"
#include "platform/values/Value.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class Connection;
struct AttributeBlock;

// What scripts hand over: a value, or an object of the running window.
struct ScriptArgument {
    Value value;
    AttributeBlock const* object = nullptr;
};

// What the scripts of one event do with the rows of Gridsheets.
struct ScriptEvent {
    // The later ones want the keyboard more: what was searched for is read on, and what is new is typed.
    enum Rows : std::uint8_t { untouched, used, shown, found, added };

    AttributeBlock const& object; // whose event it is
    Rows done = untouched;
    Window gridsheet {}; // that has these rows
    bool isDeclined = false; // other rows should come, but those that are there have to stay
    std::vector<Window> entered; // Gridsheets that have come to another row
    Window asked {}; // the Gridsheet that has told a value last
    std::string fault; // a sentence that tells why the script cannot go on

    void Note(Window of, Rows what)
    {
        if (what > done) {
            done = what;
            gridsheet = of;
        }
    }
    void Decline()
    {
        isDeclined = true;
        done = used;
    }
};

struct ScriptCall {
    AttributeBlock const& object; // whose function it is
    std::span<ScriptArgument const> arguments;
    Connection* connection; // of the application; null: no database is open
    std::function<bool()> const& mayStore; // asked before rows are stored
    ScriptEvent& event;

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
