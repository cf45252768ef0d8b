#pragma once

#include "platform/runtime/controls/ControlWindows.h"
#include "platform/runtime/controls/ScriptFunctions.h"
#include "platform/windows/Controls.h"

#include <span>

// Where a property goes in the block. It tells whether that changed the block.
struct AttributeRow {
    PropertyWord property;
    bool (*store)(AttributeBlock&, Value const&);
    WindowNeed need = WindowNeed::nothing; // beside what changed styles take
};

enum class Frame : std::uint8_t { none, byBorder };

// All that the kinds of control differ in.
struct ControlKind {
    std::string_view windowClass; // none: no window of its own
    Style style = 0;
    Frame frame = Frame::none;
    std::span<AttributeRow const> rows; // they come before those that all kinds share
    ControlExtension (*makeExtension)() = nullptr;
    void (*settleStyles)(AttributeBlock&) = nullptr; // those that follow from several properties
    WindowNeed newStyles = WindowNeed::styles; // what they take
    void (*tellWindow)(AttributeBlock const&) = nullptr; // what a window only learns by messages
    bool (*storePart)(AttributeBlock&, PropertyRow const&, Value const&) = nullptr; // of a graph
    void (*draw)(AttributeBlock const&, DrawItemStruct const&) = nullptr; // none: a box with its name
    // In the finished application only: what its window needs before it is used, and what follows when it
    // tells that it was scrolled.
    void (*startWindow)(AttributeBlock const&) = nullptr;
    void (*onScroll)(Window, int code) = nullptr;
    bool (*onKey)(AttributeBlock const&, int key) = nullptr; // of a list; true: the window leaves it alone
    std::span<ScriptFunction const> functions = {}; // that scripts can call
};

constexpr Style childStyle = WS_CHILD | WS_CLIPSIBLINGS;

struct KindRow {
    TypeCode type;
    ControlKind kind;
};

// A file of kinds names its rows with one of these, and needs no other entry anywhere. A control without a
// row is a box with its name.
struct KindTable {
    explicit KindTable(std::span<KindRow const>);
};

// A system class with its kind, and with the block that a control has whose properties are all as they come.
class KnownKind {
public:
    explicit KnownKind(TypeCode);

    AttributeRow const* RowOf(PropertyWord) const;
    AttributeRow const* RowOfField(std::size_t field) const
    {
        return field < rows.size() ? rows[field] : nullptr;
    }
    void SettleStyles(AttributeBlock&) const;

    ControlKind const& kind;
    AttributeBlock defaults;
    int childrenField = -1; // of a container

private:
    TypeCode type;
    std::vector<AttributeRow const*> rows; // by field number
};

KnownKind const& KindOf(TypeCode);
