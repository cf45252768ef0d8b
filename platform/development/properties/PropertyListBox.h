#pragma once

#include "platform/development/properties/EntryCell.h"
#include "platform/development/properties/EntryTable.h"
#include "platform/development/properties/LineLayout.h"
#include "platform/windows/controls/CurrentCell.h"
#include "platform/windows/controls/Scrolling.h"

// The list itself: labels on the left, values on the right, worked by mouse and keys. Values are drawn; only
// the current one has a field.
class PropertyListBox final
    : public HeldWindow
    , private EntryTable::Watcher
    , private CurrentCell::Owner {
public:
    class Owner {
    public:
        virtual void OnEntered(ListedEntry&, std::string const& value) = 0;
        virtual void OnButton(ListedEntry&) = 0;
        virtual void OnRefused(std::string const& why) = 0;
        virtual void OnCurrentChanged() = 0; // or what was refused there is mended or given up
        virtual void OnListFocus(bool) = 0;
        virtual void OnTyping() = 0; // the text in the field or its selection may have changed
        virtual Ref<void const> ShownObject() = 0; // the first one

    protected:
        ~Owner() = default;
    };

    explicit PropertyListBox(Owner& told)
        : owner(told)
    {
    }
    [[nodiscard]] bool Create(Ref<void> const& view, Window parent);

    EntryTable& Entries() { return table; }
    EntryTable const& Entries() const { return table; }
    Ref<ListedEntry> Current(); // null when there is none, or a heading
    Window FocusedEdit() const; // where the developer types; none when the focus is elsewhere
    bool IsTyping() const { return field.IsChanged(); }
    bool Apply(); // takes over what has been typed; false: it is refused, and the developer knows why
    bool GiveUpWrong(); // what was refused or would be; false: nothing like that has been typed
    void Update() { Lines(); } // not only when it is painted
    void OnOtherObjects(); // they are shown in place of the former ones
    void OnOtherView() { currentCell.BeginAnew(); } // has got the keyboard

private:
    using Line = EntryTable::Line;
    // The current place, by names: it stays when other objects are shown.
    struct Cell {
        std::string group, entry;
        int row = -1, column = 0;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void OnResized() override;
    void OnFocusChanged(bool gained, Window other) override;
    void OnKeyDown(int key) override { OnKey(key); }
    bool OnAltKeyDown(int key) override { return OnKey(key); }
    void OnMouseDown(Point at, unsigned /*keys*/) override { Press(at, false); }
    void OnDoubleClick(Point at, unsigned /*keys*/) override { Press(at, true); }
    void OnMouseMove(Point at) override { Pull(at); }
    void OnMouseUp(Point at) override { Release(at); }
    void OnMouseLost() override;
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;
    bool OnCursor() override;

    void OnEntryChanged(ListedEntry&, EntryChange) override;
    void OnRearranged() override;
    void OnFocusAsked(ListedEntry&) override;
    void OnKeyboardLeft() override;

    // Places
    std::vector<Line> const& Lines(); // brought up to date
    Line const* CurrentLine();
    EntryCell CellOfPlace();
    static Cell CellOf(Line const&, int column = 0); // the last one of a line that has fewer
    int Find(Cell const&);
    int FindPlace(); // or the last row of its grid, when undo has taken that one
    void GoTo(Cell const&);
    void TakeFocus();
    enum class Stop { cell, line }; // for Tab, for the arrow keys
    int NextStop(int from, int direction, Stop);
    void StepCell(int direction);
    void StepLines(int by);

    // Keys
    bool OnKey(int key) override;
    void OnReturn(bool control);

    // Values
    bool Enter(EntryCell const&, std::string const& value); // false: whoever it belongs to has refused it
    void TurnSwitch();
    bool PressButton(); // false: there is none
    bool HasMenu(); // behind that button
    void ChooseFromMenu(EntryCell const&);
    void MoveRow(int to);
    void RemoveRow();
    bool EmptyAll(); // false: the objects do not differ in the value, or need one

    // The field
    CurrentCell::Typing TypeCurrent() override;
    std::string TextToType() override { return edited.Shown(); }
    bool TakeOver() override;
    void OnTyping() override;
    void ShowField();
    void ReopenField();
    void RefreshField();
    void TakeBack();
    void GiveUp(); // and the reason why it was refused
    void ShowAsTyped(std::string const&);
    void BringToMend();

    // Mouse
    enum class Pulled { nothing, divider, row, button, remover };
    bool IsOnDivider(Point) const;
    void Capture(Pulled);
    void Press(Point, bool twice);
    void PressValue(Point, bool twice);
    void Pull(Point);
    void Release(Point);

    // Place on the screen
    void Arrange();
    void ScrollTo(int y);
    void OnScrolled();
    void ScrollIntoView();
    Rect FieldPlace();
    Rect ButtonPlace();
    Rect RemoverPlace();
    void Paint();
    void PaintButtons(DeviceContext&);

    Owner& owner;
    EntryTable table { *this };
    CurrentCell currentCell { *this, window };
    CellField& field { currentCell.Field() };
    EntryCell edited; // has the field
    Cell place;
    int current = -1; // the line of the place; -1 when it is not listed

    LineLayout layout;
    Scrolling scrolling { window, SB_VERT, Scrolling::Bar::whenNeeded }; // pixels
    std::optional<double> labelShare; // of the width, once the divider has been pulled
    Pulled pulled = Pulled::nothing;
    Point pressedAt;
    int pulledTo = 0; // the place of a pulled row

    bool isRearranged = false, isFieldStale = false;
    bool wasTyped = false; // something, since the field was opened
    std::weak_ptr<ListedEntry> focusWanted;
    bool isRefused = false; // what stands in the field. Who leaves it as it is gives it up
    struct ToMend {
        std::string text;
        Cell place;
        Ref<void const> object;
    };
    std::optional<ToMend> toMend; // refused by the painter, and on its way back into the field
};
