#pragma once

#include "platform/windows/controls/TextLines.h"

#include <algorithm>
#include <string>
#include <vector>

// A text that is being edited: its lines, what is selected in it, and the last changes, which can be taken
// back.
class EditedText {
public:
    struct Selection {
        std::size_t anchor = 0, caret = 0;

        std::size_t Begin() const { return std::min(anchor, caret); }
        std::size_t End() const { return std::max(anchor, caret); }
        bool IsEmpty() const { return anchor == caret; }
        friend bool operator==(Selection, Selection) = default;
    };

    explicit EditedText(TextLines::Kind kind)
        : lines(kind)
    {
    }

    TextLines const& Lines() const { return lines; }
    void SetRuler(TabbedText ruler, int wrapWidth) { lines.SetRuler(std::move(ruler), wrapWidth); }
    void SetText(std::string);

    Selection const& Selected() const { return selection; }
    std::string SelectedText() const;
    void Select(Selection);

    // What is typed in one go is one change, and so is one choice after the other. A final one stays.
    enum class Change { typed, chosen, whole, final };
    void ReplaceSelected(std::string_view, Change);
    bool CanTakeBack() const { return !changes.empty(); }
    void TakeBack(); // a single change comes back when this is done twice
    void KeepChanges(std::size_t count); // one, unless somebody says so

private:
    struct Replaced { // at `at`, `inserted` bytes took the place of `removed`
        std::size_t at = 0, inserted = 0;
        std::string removed;
        bool isChosen = false, isTakenBack = false;
    };

    void Put(std::string_view by); // in place of what is selected
    bool EraseOn(); // false: the last change was another one

    TextLines lines;
    Selection selection;
    std::vector<Replaced> changes;
    std::size_t mostChanges = 1;
    bool isTyping = false; // the next character belongs to the last change
};
