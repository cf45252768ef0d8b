#pragma once

#include "platform/values/ClassIds.h"

#include <vector>

// A breakpoint.
struct LineMark {
    ClassRef object;
    ScriptId script = noScript;
    int line = 0; // from 1
    bool isOn = true;
};

// The breakpoints of all objects, for as long as the program runs.
class LineMarks {
public:
    std::vector<LineMark> MarksOf(ClassRef, ScriptId) const;
    void SetMarksOf(ClassRef, ScriptId, std::vector<LineMark> const&);
    void FollowSave(EntryId before, EntryId after);

private:
    std::vector<LineMark> marks;
};
