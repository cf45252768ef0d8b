#pragma once

#include "platform/runtime/Value.h"

#include <optional>
#include <string>
#include <string_view>

// Where a grid has its rows from. Rows and columns count from 1.
class GridRows {
public:
    virtual ~GridRows() = default;

    virtual int Count() const = 0;
    virtual int ColumnOf(std::string_view name) const = 0; // 0: there is none
    virtual Value Get(int row, int column) const = 0;
    virtual void Set(int row, int column, Value const&) = 0;
    virtual void Insert(int before) = 0; // an empty row; 0: at the end
    virtual void Delete(int row) = 0;
    virtual void Clear() = 0;
    // Takes the rows out, in ascending order, and puts them before another one, or behind the last.
    virtual void Move(std::vector<int> const& rows, int before) = 0;

    // Expressions that are worked out for each row, as further columns. Gives the first one's number.
    virtual int AddExpressions(std::vector<std::string> const&) { return 0; }
    // With another value in the row. None: it cannot be worked out.
    virtual std::optional<Value> Evaluate(
        std::string const& /*expression*/, int /*row*/, int /*column*/, Value const&)
    {
        return {};
    }
    // Stores all changes in a table of the database, or none of them.
    [[nodiscard]] virtual bool Update(std::string_view /*table*/, std::string& reason)
    {
        reason = "These rows come from no database.";
        return false;
    }
};

// Rows that belong to nobody else.
class OwnRows final : public GridRows {
public:
    explicit OwnRows(std::vector<std::string> columnNames)
        : names(std::move(columnNames))
    {
    }

    int Count() const override { return static_cast<int>(rows.size()); }
    int ColumnOf(std::string_view name) const override;
    Value Get(int row, int column) const override;
    void Set(int row, int column, Value const&) override;
    void Insert(int before) override;
    void Delete(int row) override;
    void Clear() override { rows.clear(); }
    void Move(std::vector<int> const& moved, int before) override;

private:
    using Row = std::vector<Value>;

    std::vector<std::string> const names;
    std::vector<Row> rows;
};
