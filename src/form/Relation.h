#pragma once

#include "platform/database/Tables.h"

class ControlObject;
class PainterRecord;

// A column of the master whose value a column of the detail has to have.
struct ColumnPair {
    std::string from, to;

    friend bool operator==(ColumnPair const&, ColumnPair const&) = default;
};
using Relation = std::vector<ColumnPair>;

// What joins both Gridsheets of a form. The pairs stand in the Tag of the master's control, and the detail
// compares its link columns with what the master's script hands over.
class JoinedGridsheets {
public:
    explicit JoinedGridsheets(PainterRecord&);

    bool AreThere() const { return master && detail; }
    Relation Get() const; // those pairs whose columns are still there
    // One step to undo. Without any pair the master only beeps. False: nothing has changed, and the developer
    // knows why.
    bool Set(Relation const&);

    SelectedColumns masterColumns, detailColumns; // that the SELECTs give now
    bool const isManyToOne;

private:
    std::string Script(Relation const&) const;
    std::string Calls(Relation const&) const;

    PainterRecord& painter;
    ControlObject *const master, *const detail; // the controls
};

// A new SELECT may have taken columns away from the relation.
void KeepRelation(PainterRecord&);
