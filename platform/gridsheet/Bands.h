#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/database/Connection.h"
#include "platform/database/RowSource.h"
#include "platform/gridsheet/FieldContent.h"

// One object of a band, with what is worked out once for all rows.
struct BandObject {
    AttributeBlock const& block;
    std::optional<FieldContent const> content; // of a text, column or computed field
    int column = 0; // of the rows; 0: none
    std::vector<std::pair<PropertyWord, int>> expressions; // properties, and the columns that they come from
    std::string unreadChoices; // why its drop-down Gridsheet has none; empty: it was read

    bool IsSeen() const; // in some rows at least
    bool IsLabelOf(BandObject const& field) const;
};

struct Band {
    AttributeBlock const& block;
    std::vector<BandObject> objects; // back to front
};

inline std::span<BandObject const> ObjectsOf(Band const* band) // none when there is no such band
{
    return band ? std::span<BandObject const>(band->objects) : std::span<BandObject const>();
}

// What a Gridsheet looks like, for rows from anywhere.
class Bands {
public:
    explicit Bands(AttributeBlock gridsheet = {});
    Bands(Bands&&) = default;
    Bands& operator=(Bands&&) = default;

    GridsheetExtension const& Gridsheet() const { return *properties; }
    AttributeBlock const& Block() const { return *gridsheet; }
    bool IsEmpty() const { return bands.empty(); }
    Band const* Find(std::string_view name) const;
    int HeightOf(std::string_view name) const; // 0: there is no such band
    int Width() const; // of the widest

    std::vector<std::string> ColumnNames() const; // in the order in which the bands name them
    void Declare(RowSource::Column const&); // to the fields that show it
    void Bind(RowSource&); // finds the columns there, and adds the expressions

    void LoadChoices(Connection&); // of drop-down Gridsheets
    // A sentence for each drop-down Gridsheet that could not be read, and for each column and expression that
    // has no value among the selected columns. None of these: nobody knows them.
    std::vector<std::string> Faults(std::span<std::string const> columns) const;

    BandObject const* FindColumn(int column) const; // of the detail band; null: it is not there
    BandObject const& FieldOf(BandObject const& text) const; // whose label it is; else the text itself
    std::vector<int> TypedColumns() const; // in their tab order
    int FirstTypedColumn(RowSource const&) const; // where nobody has typed yet; 0: there is none

private:
    std::unique_ptr<AttributeBlock> gridsheet;
    std::vector<Band> bands;
    GridsheetExtension const* properties;
};
