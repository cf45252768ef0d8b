/*
 * Joins two consecutive text changes into one if the later goes on at the end of the inserted
 * text.
 */
#include "platform/editor/TextChange.h"

bool TextChange::MergeWith(TextChange const& next)
{
    auto const end = place + inserted.size();
    if (next.place + next.removed.size() != end)
        return false;
    if (next.place >= place) {
        // After "abc" at 5, removing "c" at 7 keeps two characters.
        inserted.resize(next.place - place);
    } else { // Backspace went on before the place where the typing began
        removed.insert(0, next.removed, 0, place - next.place);
        inserted.clear();
        place = next.place;
    }
    inserted += next.inserted;
    if (marks.empty())
        marks = next.marks;
    return true;
}
