#pragma once

#include "platform/values/Value.h"

#include <optional>
#include <string>
#include <string_view>

// Rows with values, wherever they lie. Rows and columns count from 1.
class RowSource {
public:
    virtual ~RowSource() = default;

    virtual int Count() const = 0;
    virtual int ColumnOf(std::string_view name) const = 0; // 0: there is none
    struct Column {
        std::string name, type; // "char(20)", "long"
        bool canBeEmpty = true;
        int wholeDigits = 0; // that a "decimal(2)" has room for before the point; 0: any number
        std::string dateForm; // "dd.mm.yyyy", in which it writes days; empty: the year comes first
        std::string typicalText; // as new ones are written
    };
    virtual std::vector<Column> Columns() const { return {}; } // of the SELECT that they come from
    virtual Value Get(int row, int column) const = 0;
    virtual void Set(int row, int column, Value const&) = 0;
    virtual void Insert(int before) = 0; // an empty row; 0: at the end
    // What new ones have there, unless their table tells another value.
    virtual void BeginNewWith(int /*column*/, Value const&) { }
    virtual void Delete(int row) = 0;
    virtual void Clear() = 0;
    // Takes the rows out, in ascending order, and puts them before another one, or behind the last.
    virtual void Move(std::vector<int> const& /*rows*/, int /*before*/) { }

    // Expressions that are worked out for each row, as further columns. Gives the first one's number; one
    // that makes no sense gives missing values. 0: this is no place for them.
    virtual int SetExpressions(std::vector<std::string> const&) { return 0; }
    // With another value in the row. None: it cannot be worked out, and the reason is a sentence.
    virtual std::optional<Value> Evaluate(std::string_view /*expression*/, int /*row*/, int /*column*/,
        Value const&, std::string& /*reason*/) const
    {
        return {};
    }
    // Whether a typed text may take the place of a value: of some only a part can be shown, of others
    // nothing.
    enum class Replacing : std::uint8_t { freely, onceAsked, never };
    virtual Replacing MayReplace(int /*row*/, int /*column*/) const { return Replacing::freely; }
    // What stands there says to which row of another source this one belongs.
    virtual bool IsLink(std::string_view /*column*/) const { return false; }
    virtual bool AreForReading() const { return false; } // no change of them could ever be stored
    virtual bool IsChanged() const { return false; } // there is something to store
};
