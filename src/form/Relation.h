#pragma once

#include "platform/database/ColumnPairs.h"
#include "platform/database/Tables.h"

class ControlObject;
class PainterRecord;

// What joins both Gridsheets of a form. The pairs stand in the Tag of the master's control, and the detail
// compares its link columns with what the master's script hands over.
class JoinedGridsheets {
public:
    explicit JoinedGridsheets(PainterRecord&);

    bool AreThere() const { return master && detail; }
    ColumnPairs Get() const; // those pairs whose columns are still there, as far as anybody can tell
    // One step to undo. Without any pair the master only beeps. False: nothing has changed, and the developer
    // knows why. As long as a SELECT cannot be read, only the present pairs can stay.
    bool Set(ColumnPairs const&);
    // After another SELECT, which may call the joining columns otherwise, or lack them.
    void Keep(JoinedGridsheets const& before);

    SelectedColumns masterColumns, detailColumns; // that the SELECTs give now; none: it cannot be read
    bool const isManyToOne;

private:
    std::string Script(ColumnPairs const&) const;
    std::string Calls(ColumnPairs const&) const;

    PainterRecord& painter;
    ControlObject *const master, *const detail; // the controls
    std::string failure; // why one of both SELECTs cannot be read
};
