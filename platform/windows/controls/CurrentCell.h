#pragma once

#include "platform/windows/controls/CellField.h"
#include "platform/windows/controls/TypingPlace.h"

// The current cell of a list or grid, whose owner knows which one it is. While the list has the keyboard, the
// cell has a field, if its value is typed or chosen in one.
class CurrentCell final : private CellField::Listener {
public:
    struct Typing {
        CellContent const* content = nullptr; // null: there is no field now
        Rect place {};
        bool canChange = true;
    };
    class Owner {
    public:
        virtual Typing TypeCurrent() = 0; // asked whenever another cell may be current
        virtual std::string TextToType() = 0; // of the value as it is
        virtual bool TakeOver() = 0; // what was typed; false: it stays, and so does the field
        virtual void OnTyping() = 0; // the user may have changed the text or its selection
        virtual bool OnKey(int key) = 0; // before the field gets it; true: it does not
        virtual void OnKeyboardLeft() = 0;
        virtual void OnClicked() { } // on the field, while it was open already
        // Then whoever has answered one types on where the caret was.
        virtual bool StaysOpenBehindQuestions() { return false; }
        virtual void OnCut(int /*limit*/) { } // a pasted text was longer than the field takes
        virtual Rect RoomForCells(Rect client) { return client; } // without a header and the like

    protected:
        ~Owner() = default;
    };

    CurrentCell(Owner& told, Window const& ownersWindow)
        : owner(told)
        , list(ownersWindow)
    {
    }
    [[nodiscard]] bool Create(Ref<void> const& view) { return field.Create(view, list); }

    CellField& Field() { return field; }
    bool HasKeyboard() const; // or anything else in the list
    void Show(); // for the cell that is current now
    bool Refresh(); // shows the value as it is, unless somebody is typing; true: it was another one
    void GoBack() const; // to where somebody was in this text, if undo or redo has brought it again
    void Finish(); // what is typed next replaces the value, also when undo brings another one
    void TakeBack(); // what was typed
    void Close();
    void Leave(Window next); // the list loses the keyboard to that one
    void BeginAnew() { isAway = false; } // what is typed next replaces the value
    void GoOn(); // gets it back, with the caret where it was unless another cell was current meanwhile
    // While it is held, nothing is taken over and nobody is told.
    auto Hold() { return Holding(isHeld); }

private:
    class Holding {
    public:
        explicit Holding(bool& flag)
            : isHeld(flag)
            , wasHeld(std::exchange(flag, true))
        {
        }
        ~Holding() { isHeld = wasHeld; }
        Holding(Holding const&) = delete;
        Holding& operator=(Holding const&) = delete;

    private:
        bool& isHeld;
        bool const wasHeld;
    };

    bool OnFieldKey(int key) override;
    void OnFieldUsed() override;
    void OnFieldChosen() override { owner.TakeOver(); }
    void OnFieldClicked() override { owner.OnClicked(); }
    void OnFieldLeft() override;
    void OnFieldCut(int limit) override { owner.OnCut(limit); }
    Rect RoomForField() override { return owner.RoomForCells(GetClientRect(list)); }

    Owner& owner;
    Window const& list;
    CellField field { *this };
    bool isHeld = false;
    TypingPlace typed;
    FieldRange left; // selected when the keyboard left the field
    // In another dialog, painter or bar. Who comes back types on, unless a key or click leads elsewhere.
    bool isAway = false;
};
