#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Where a grid has its rows from. Rows and columns count from 1.
class GridRows {
public:
    virtual ~GridRows() = default;

    virtual int Count() const = 0;
    virtual int ColumnOf(std::string_view name) const = 0; // 0: there is none
    virtual std::optional<std::string> GetText(int row, int column) const = 0; // none: no text
    virtual void SetText(int row, int column, std::string_view) = 0;
    virtual void Insert(int before) = 0; // an empty row; 0: at the end
    virtual void Delete(int row) = 0;
    virtual void Clear() = 0;
    // Takes the rows out, in ascending order, and puts them before another one, which is none of them and may
    // be the one behind the last.
    virtual void Move(std::vector<int> const& rows, int before) = 0;
};

// Rows that are nothing but texts.
class TextRows final : public GridRows {
public:
    explicit TextRows(std::vector<std::string> columnNames)
        : names(std::move(columnNames))
    {
    }

    int Count() const override { return static_cast<int>(rows.size()); }
    int ColumnOf(std::string_view name) const override;
    std::optional<std::string> GetText(int row, int column) const override;
    void SetText(int row, int column, std::string_view) override;
    void Insert(int before) override;
    void Delete(int row) override;
    void Clear() override { rows.clear(); }
    void Move(std::vector<int> const& moved, int before) override;

private:
    using Row = std::vector<std::optional<std::string>>;

    std::vector<std::string> const names;
    std::vector<Row> rows;
};
