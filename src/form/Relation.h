#pragma once

#include "form/JoinedSide.h"

// What joins both Gridsheets of a form. The pairs stand in the Tag of the master's control, and the detail
// compares its link columns with what the master's script hands over.
class JoinedGridsheets {
public:
    explicit JoinedGridsheets(PainterRecord&);

    bool AreThere() const { return master.control && detail.control; }
    ColumnPairs Get() const; // those pairs whose columns are still there, as far as anybody can tell
    // One step to undo. Without any pair the master only beeps. The SELECTs get the columns that they lack.
    // False: nothing has changed, and the developer knows why. As long as a SELECT cannot be read, only the
    // present pairs can stay.
    bool Set(ColumnPairs);
    // After another SELECT, which may call the joining columns otherwise, or lack them.
    void Keep(JoinedGridsheets const& before);

    JoinedSide master, detail;
    bool const isManyToOne;

private:
    std::string Script(ColumnPairs const&, SelectedColumns const& ofMaster) const;
    std::string Calls(ColumnPairs const&, SelectedColumns const& ofMaster) const;

    std::string const& Failure() const { return master.failure.empty() ? detail.failure : master.failure; }

    PainterRecord& painter;
};
