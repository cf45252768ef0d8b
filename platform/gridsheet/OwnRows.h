#pragma once

#include "platform/database/RowSource.h"

// Rows that belong to nobody else.
class OwnRows final : public RowSource {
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
