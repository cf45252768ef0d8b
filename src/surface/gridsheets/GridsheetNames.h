#pragma once

#include <set>
#include <string>

class PainterRecord;

// The names of the Gridsheets that belong to a form: "f_order@1".
class GridsheetNames {
public:
    // As the form will be called, and in which library.
    GridsheetNames(PainterRecord const&, std::string library, std::string form);

    // Each keeps its number. A new one, and one of somebody else, gets the lowest that is free.
    std::string Of(std::string_view present);
    bool IsOwn(std::string_view present) const;

private:
    void FindStored();

    std::string const library, form, former;
    std::set<int> taken, given;
    bool knowsStored = false;
};
