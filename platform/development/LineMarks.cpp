/*
 * Keeps the breakpoints of all scripts in one flat list, filtered by object and script.
 */
#include "platform/development/LineMarks.h"

#include <algorithm>
#include <iterator>

std::vector<LineMark> LineMarks::MarksOf(ClassRef object, ScriptId script) const
{
    std::vector<LineMark> found;
    std::ranges::copy_if(marks, std::back_inserter(found),
        [&](LineMark const& mark) { return mark.object == object && mark.script == script; });
    return found;
}

void LineMarks::SetMarksOf(ClassRef object, ScriptId script, std::vector<LineMark> const& next)
{
    // The old marks of the script go first, so next replaces them, and an empty next clears them.
    std::erase_if(
        marks, [&](LineMark const& mark) { return mark.object == object && mark.script == script; });
    marks.insert(marks.end(), next.begin(), next.end());
}

void LineMarks::FollowSave(EntryId before, EntryId after)
{
    // Only the entry changes; script and line stay.
    for (auto& mark : marks)
        if (mark.object.entry == before)
            mark.object.entry = after;
}
