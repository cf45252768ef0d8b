#pragma once

#include <optional>

// Which rows of a list are selected, and how keys and mouse change it. The rows keep their own marks.
class RowSelection {
public:
    enum class Kind { one, toggled, extended };

    class Rows {
    public:
        virtual int Count() const = 0;
        virtual Kind SelectionKind() const = 0;
        virtual bool IsSelected(int row) const = 0;
        virtual void SetSelected(int row, bool) = 0;
        virtual void GiveFocus(int row) = 0; // by SetFocus; the row should be seen. -1: to none

    protected:
        ~Rows() = default;
    };

    explicit RowSelection(Rows& owner)
        : rows(owner)
    {
    }

    // The selected row of a simple list, else the one with the dotted frame
    int Focus() const { return focus; }
    int Anchor() const { return anchor; } // where a range begins
    void SetFocus(int row) { focus = row; }
    void SetAnchor(int row) { anchor = row; }

    void OnInserted(int row);
    void OnRemoved(int row);
    void Clear() { focus = anchor = -1; }

    void Choose(int row); // as the only one; -1: none at all
    void Select(int first, int last, bool selected = true);
    void ExtendTo(int row); // all from the anchor to it, and no others
    void MoveFocusTo(int row);

    // What a person does. False: it changed nothing.
    bool Step(int row, bool shift, bool control); // a key leads there
    bool TurnFocused(bool control); // the space bar
    void Press(int row, bool shift, bool control);
    bool IsTurned() const { return isTurned; } // by the last press, which changed one row only
    void Pull(int row); // with the button held down

private:
    void AddTo(int row); // all from the anchor to it, the others stay as they are
    bool IsRow(int row) const { return row >= 0 && row < rows.Count(); }

    Rows& rows;
    int focus = -1, anchor = -1;
    bool isTurned = false; // and pulling does no more
};

// Where the arrow keys, Page Up, Page Down, Home and End lead from a row; none for other keys. It may lie
// beyond the ends.
std::optional<int> RowForKey(int key, int from, int page, int count);
