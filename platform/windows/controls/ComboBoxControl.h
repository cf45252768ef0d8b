#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/controls/Control.h"

#include <string>

// A field with a list that drops down, or stands below it always. The list is a window of its own, and so is
// the field when text can be typed in it.
class ComboBoxControl final
    : public Control
    , private InputGrab {
public:
    static constexpr int border = 2, fieldEdges = 2 * border + 2; // round the field; above and below its text

    explicit ComboBoxControl(Window owner, CreateStruct const& = {})
        : Control(owner)
    {
    }

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;
    std::string CutTextAt(Point) override;
    void OnResized() override;
    void OnFocusChanged(bool gained, Window other) override;
    void OnMouseDown(Point, unsigned keys) override;
    bool OnMouseWheel(int lines) override;
    void OnKeyDown(int key) override { OnKey(key, false); }
    bool OnAltKeyDown(int key) override { return OnKey(key, true); }
    void OnCharacter(std::string_view) override;

private:
    bool IsSimple() const { return (GetStyle() & CBS_DROPDOWNLIST) == CBS_SIMPLE; }
    bool HasFocus() const { return GetFocus() == window || (edit && GetFocus() == edit); }

    void CreateInner(Style);
    void RemoveFrame();
    static LRESULT InnerProcedure(Window, unsigned message, WPARAM, LPARAM);
    LRESULT HandleInner(Window, unsigned message, WPARAM, LPARAM);
    LRESULT HandleItems(unsigned message, WPARAM, LPARAM);
    LRESULT HandleField(unsigned message, WPARAM, LPARAM);
    void OnInnerCommand(Window from, int code);
    template<class Record>
    LRESULT PassOn(unsigned message, LPARAM);

    // Choice
    int Selected() const { return static_cast<int>(SendMessage(list, LB_GETCURSEL)); }
    // In a field that takes no text: the mouse only marks entries until it chooses one.
    int Shown() const { return isOpen ? toldItem : Selected(); }
    void Select(int item);
    enum class By { program, user }; // who can take it back
    void ShowSelectedText(By);
    void ShowText(std::string const&, By);
    void TellSelection();
    bool SelectTypedText() const; // false: an entry that only begins with it, or none
    void Chosen();
    bool OnKey(int key, bool alt);

    // The open list
    void Open();
    enum class Outcome { accept, cancel };
    void Close(Outcome);
    void Leave();
    void GiveWay();
    Rect DroppedRect() const;
    void OnMouse(unsigned message, Point screen) override;
    void OnWheel(int notches) override;
    bool OnKey(Message const&) override;
    bool IsLeftBy(Point screen) const override
    {
        return !GetWindowRect(window).Contains(screen) && !GetWindowRect(list).Contains(screen);
    }
    void OnLost() override;

    // Place on the screen
    int FieldHeight() const { return fieldHeight + fieldEdges; }
    int ClosedHeight() const; // of the window, with its frame
    Rect Field() const { return { 0, 0, GetClientRect(window).right, FieldHeight() }; }
    Rect ButtonRect() const;
    Rect TextRect() const;
    Rect SelectedRect() const; // of the text in a field that takes none
    int WidthOf(int item) const;
    static constexpr int imageGap = 4;
    int ImageWidth() const { return images ? GetImageSize(images).width + imageGap : 0; }
    void Arrange();
    void PaintSelected(DeviceContext&) const;
    void PaintImage(DeviceContext&, int item) const;

    Window edit, list;
    ImageList images;
    WNDPROC editProcedure = nullptr, listProcedure = nullptr;
    Style borderStyle = 0, borderExStyle = 0; // with CBS_OWNBORDER
    int fieldHeight = 0;
    int droppedHeight = 0; // of field and list, as the last one who sized the window wanted it
    int toldItem = -1; // the selection that the parent knows of, while the list is open
    int selectedBefore = -1; // when the list was opened
    std::string textBefore; // then, or typed since
    bool isOpen = false;
    bool isScrolling = false; // the list's scroll bar has the mouse
    bool isFilling = false; // the edit gets its text from the list
};
