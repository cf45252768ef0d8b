#pragma once

#include "platform/runtime/Scripts.h"
#include "script/prototypes/PrototypeField.h"

#include <array>

// The arguments of a prototype: how it is passed, type and name of each in a row. A row without a name is no
// argument yet, unless somebody has entered its type.
class ArgumentRows {
public:
    static constexpr int height = 22;

    ArgumentRows(Window const& owner, FieldSink& told, PrototypeField::Texts types)
        : pane(owner)
        , sink(told)
        , typeNames(std::move(types))
    {
    }

    void Show(std::vector<Argument> const&); // in as many rows
    void Enter(std::vector<Argument> const&); // as if they were typed
    std::vector<Argument> Read() const;
    std::size_t Count() const { return count; }
    bool HasRoomForName() const; // the last one has none yet
    bool IsBegun() const; // the one with the keyboard: its name comes next

    void Insert(std::size_t row, std::string const& ofType = "integer");
    void Remove(std::size_t row);
    std::optional<std::size_t> FocusedRow() const;

    void Enable(bool);
    void Place(Point first, std::span<int const, 3> columns, int width);
    PrototypeField& FirstOf(std::size_t row) const { return At(row, passing); }
    PrototypeField& TypeOf(std::size_t row) const { return At(row, type); }
    PrototypeField& NameOf(std::size_t row) const { return At(row, name); }
    PrototypeField& FieldOf(std::size_t argument, bool ofType) const; // its type or name
    std::span<PrototypeField* const> Fields() const { return { fields.data(), 3 * count }; } // in their order

private:
    enum Column { passing, type, name };
    PrototypeField& At(std::size_t row, Column column) const { return *fields[3 * row + column]; }
    bool IsArgument(std::size_t row) const;
    bool HasName(std::size_t row) const { return !At(row, name).Text().empty(); }
    Argument ReadRow(std::size_t) const;
    void ShowRow(std::size_t, Argument const&);
    void CopyRow(std::size_t from, std::size_t to);
    void SetCount(std::size_t);

    Window const& pane;
    FieldSink& sink;
    PrototypeField::Texts const typeNames;
    std::vector<std::unique_ptr<PrototypeField>> made;
    std::vector<PrototypeField*> fields; // all of them, also those of rows that are hidden now
    std::size_t count = 0;
    bool isEnabled = true;
};
