#pragma once

#include "platform/windows/HeldWindow.h"
#include "platform/windows/Input.h"
#include "platform/windows/controls/CellContent.h"

#include <optional>
#include <utility>

struct FieldRange {
    int begin = 0, end = -1; // all
};
FieldRange SelectedText(Window edit); // empty for the null window

// The field in which a value is typed or chosen. There is one, and it moves from cell to cell.
class CellField final : public HeldWindow {
public:
    class Listener {
    public:
        virtual bool OnFieldKey(int key) = 0; // before the field gets it; true: it does not
        virtual void OnFieldUsed() = 0; // text or selection may have changed
        virtual void OnFieldChosen() = 0; // a choice has been made
        virtual void OnFieldClicked() = 0; // while it was open already
        virtual void OnFieldLeft() = 0; // the focus is outside the parent
        virtual void OnFieldCut(int limit) = 0; // a pasted text was longer
        virtual Rect RoomForField() = 0; // in the parent: what lies around it lies on top

    protected:
        ~Listener() = default;
    };

    explicit CellField(Listener& told)
        : listener(told)
    {
    }
    [[nodiscard]] bool Create(Ref<void> const& view, Window parent);

    // `content` stays until Close.
    void Open(Rect cell, CellContent const& content, std::string const& text, bool canChange);
    void Close();
    bool IsOpen() const { return static_cast<bool>(inner); }
    void Move(Rect cell);

    std::string Text() const { return IsOpen() ? GetWindowText(inner) : std::string(); }
    void SetText(std::string const&); // and selects it
    void TakeBack(std::string const&); // to this one. Except in lists, Ctrl+Z brings again what was typed
    bool IsChanged() const { return IsOpen() && Text() != given; }
    void SetUnchanged()
    {
        given = Text();
        isUsed = false;
        AcceptLoss();
    }
    // Of what was typed since then: letters that the code page lacks, or those for which there was no room.
    // Whoever copies a list need not have seen it.
    enum class Loss : std::uint8_t { nothing, letters, end };
    Loss LostOfTyping() const
    {
        return areLettersLost && Text().find('?') != std::string::npos ? Loss::letters
            : isEndLost                                                ? Loss::end
                                                                       : Loss::nothing;
    }
    std::string VainWord() const; // that led to no choice, or not whole
    void AcceptLoss(); // and such a word: nobody is told of them again
    void Select(FieldRange);
    void InsertText(std::string const&); // in place of the selected one
    void InsertLine(); // if the text may have several
    bool IsTypedInLines() const; // he is in the midst of such a text. Who has only come by has selected all
    bool MovesInText(int direction) const; // an arrow key has lines to go through, or an open list
    // What has opened the field. Who clicks into several lines means a place, not all of them. In a single
    // line he may pull over a part.
    void Press(Point inParent, bool canPull);

    bool HasList() const; // that drops down, with the choices
    bool OpenList(); // false: there is none, or somebody has typed
    void Focus();
    Window GetEdit() const { return edit; } // where text is typed; none when one can only choose

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    static LRESULT InnerProcedure(Window, unsigned message, WPARAM, LPARAM);
    LRESULT HandleInner(Window, unsigned message, WPARAM, LPARAM);
    bool IsListDropped() const;
    // By the cell's window, which knows what to do with it. None: the control gets it.
    std::optional<LRESULT> TakeFromInner(Window, unsigned message, WPARAM, LPARAM);
    void OnInnerCommand(int code);
    bool IsFirstClick() const;
    bool IsSecondClick();
    void Release(Point);
    bool TakesLines() const;
    void Watch(Window);
    void FillList();
    void DrawChoice(DrawItemStruct const&) const;
    void Arrange();
    void Place(Rect wanted, Rect innerPlace);

    Listener& listener;
    Window list; // the parent
    Window inner, edit; // the control, whose edge this window cuts off, and where text is typed in it
    std::vector<std::pair<Window, WNDPROC>> watched; // and their own procedures
    CellContent const* content = nullptr;
    Rect cell;
    bool coversOthers = false; // its text has several lines
    std::string given;
    bool isUsed = false; // by keys or clicks, since that text was given or taken over
    bool areLettersLost = false, isEndLost = false; // since then
    bool isFull = false; // what is being typed or pasted does not fit
    bool isChosen = false; // and not only looked at, in the list
    bool isBeingClicked = false; // after it was open
    struct MousePress {
        Point at = GetCursorPos();
        unsigned time = GetMessageTime();
    };
    std::optional<MousePress> openedByMouse;
    std::optional<Point> pressed; // in the text, by what has opened the field: it may become a pull
};
