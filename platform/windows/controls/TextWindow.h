#pragma once

#include "platform/windows/controls/Control.h"
#include "platform/windows/controls/EditedText.h"

#include <optional>

// A window in which text is shown, selected and typed: caret, keys, mouse, scrolling and the drawing of
// lines. What a derived control allows and shows besides, it tells by the virtual functions.
class TextWindow : public Control {
protected:
    using Selection = EditedText::Selection;
    using Change = EditedText::Change;

    TextWindow(Window owner, TextLines::Kind kind)
        : Control(owner)
        , text(kind)
        , lineKind(kind)
    {
    }

    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void FontChanged() override { Arrange(); }

    void OnResized() override;
    void OnFocusChanged(bool gained, Window /*other*/) override { OnFocus(gained); }
    void OnKeyDown(int key) override;
    void OnCharacter(std::string_view) override;
    void OnScrollBar(int bar, int code) override;
    bool OnMouseWheel(int lines) override;
    void OnMouseDown(Point at, unsigned keys) override { Press(at, (keys & MK_SHIFT) != 0); }
    void OnDoubleClick(Point at, unsigned /*keys*/) override { PressTwice(at); }
    void OnMouseMove(Point) override;
    void OnMouseUp(Point) override { Release(); }
    void OnMouseLost() override;
    void OnTimer(std::uintptr_t id) override;

    TextLines const& Lines() const { return text.Lines(); }
    Selection const& Selected() const { return text.Selected(); }
    bool HasLines() const { return lineKind == TextLines::Kind::severalLines; }

    virtual bool IsWrapping() const { return false; }
    virtual bool IsReadOnly() const { return false; }
    virtual bool CanCopy() const { return true; }

    // Text
    void ShowNewText(std::string); // from its beginning
    virtual void ReplaceSelected(std::string_view, Change);
    virtual void Enter(std::string_view, Change); // by hand
    virtual void OnChanged() { }
    void TakeBack();
    virtual void BreakLine() { Enter("\r\n", Change::whole); }
    virtual void EraseBefore(); // Backspace; with Control, a word
    virtual void TypeTab() { Enter("\t", Change::typed); }

    // Selection
    void Select(Selection);
    void SelectFrom(std::intptr_t begin, std::intptr_t end); // -1: the end of the text
    void MoveCaret(std::size_t to, bool extend) { Select({ extend ? Selected().anchor : to, to }); }
    virtual void OnCaretMoved() { }
    virtual bool CaretMarksOtherLines() const { return false; } // where it stands now
    virtual bool OnKey(int key, bool shift, bool control);
    virtual std::optional<std::size_t> Target(int key, bool control) const;
    void Delete(std::size_t to, Change = Change::whole);
    bool Copy() const;
    void Cut();
    void Paste();

    // Mouse
    virtual void Press(Point, bool extend);
    virtual void PressTwice(Point);
    virtual void Pull(Point);
    virtual void Release();
    bool IsThirdPress(Point) const; // soon after a double click: it means the line
    void PullOn(Selection from); // which stays selected while the mouse is pulled, and grows by whole words

    // Place on the screen
    Rect TextArea() const;
    virtual int LeftMargin() const { return 2; }
    int LineHeight() const { return GetTextMetrics(font).height; }
    std::size_t VisibleLines() const;
    std::size_t FirstVisibleLine() const { return topLine; }
    virtual std::string_view ShownLine(std::size_t line) const { return Lines().Shown(line); }
    virtual int LineLeft(std::size_t) const { return TextArea().left - scrolled; }
    Point PlaceOf(std::size_t position) const;
    std::size_t PositionAt(Point) const;
    struct LineRange {
        std::size_t begin, end;
    };
    LineRange LinesToPaint(DeviceContext const&) const; // that lie in the part which is drawn anew
    void PaintLines(DeviceContext&, Selection const& shown);
    void RedrawLine(std::size_t line) const;
    void RedrawSelection(Selection const&) const; // the lines on which it begins, ends and lies
    virtual void DrawLine(DeviceContext& context, Point at, std::size_t line) const
    {
        Lines().Ruler().Draw(context, at, ShownLine(line));
    }
    void SetTabStops(std::vector<int>);
    void SetTextArea(Rect); // what lies round it belongs to others
    void Arrange();
    void ScrollTo(std::intptr_t line, int x);
    void ScrollBy(std::intptr_t lines, int x)
    {
        ScrollTo(static_cast<std::intptr_t>(topLine) + lines, scrolled + x);
    }
    virtual void OnScrolled(bool /*down*/) { }
    void ScrollToCaret();
    virtual void OnFocus(bool);

    EditedText text;

private:
    void EraseBehind(bool word);
    std::size_t Vertically(std::intptr_t lines) const;
    Selection LineAround(std::size_t position) const;
    int TextWidth() const;
    void PaintLine(DeviceContext&, std::size_t line, Selection const& shown) const;
    void UpdateBars();
    void MakeCaret() const;
    void PlaceCaret() const;

    TextLines::Kind const lineKind;
    std::vector<int> tabStops;
    Rect around; // from the edges of the window to the text
    std::size_t topLine = 0;
    int scrolled = 0; // pixels to the left
    std::optional<int> column; // where up and down began, whatever shorter lines they come through
    Selection pressed; // stays selected while the mouse is pulled; after a double click a whole word
    struct SecondPress {
        Point at {};
        unsigned time = 0;
    };
    SecondPress lastDouble;
};
