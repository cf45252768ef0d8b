#pragma once

#include "platform/editor/Editor.h"
#include "platform/editor/ScriptColours.h"
#include "platform/editor/SearchText.h"
#include "platform/windows/controls/TextWindow.h"

// The window of an Editor.
class ScriptEditor final
    : public TextWindow
    , public Editor {
public:
    ScriptEditor(Window, CreateStruct const&);
    ~ScriptEditor() override;

    Window GetWindow() const override { return window; }
    void SetNotifySink(EditorSink* view) override { sink = view; }

    void SetText(std::string_view) override;
    std::string const& GetText() const override { return Lines().Text(); }
    void Replace(TextRange, std::string_view) override;

    void ChangeTo(std::string_view whole) override;
    void TakeBack(TextChange const&) override;
    void Insert(std::string_view pasted) override { Enter(pasted, Change::whole); }

    void Cut() override { TextWindow::Cut(); }
    void Copy() override { TextWindow::Copy(); }
    void Paste() override { TextWindow::Paste(); }
    void Clear() override { Enter({}, Change::whole); }
    void SelectAll() override { SelectFrom(0, -1); }
    void CommentLines(bool) override;

    TextRange GetSelection() const override { return { Selected().Begin(), Selected().End() }; }
    void SetSelection(TextRange) override;
    void GoTo(std::size_t line) override;
    void ShowBeside(Rect covered) override;
    CaretLine GetCaretLine() const override;
    Rect GetCaretRect(std::size_t offset) const override;

    std::vector<MarkedLine> const& GetMarks() const override { return marks; }
    void SetMarks(std::vector<MarkedLine>) override;

    void Find() override;
    bool FindNext() override;
    void FindAndReplace() override;
    void GoToLineDialog() override;
    bool HasSearchText() const override { return !search.text.empty(); }

    void SetModified(bool on) override { modified = on; }
    bool IsModified() const override { return modified; }
    void EnableEditing(bool) override;
    void SetReadOnly(bool) override;

    void SetEditorRect(Rect) override;
    void SetLook(EditorLook const&) override;

private:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void PaintMargin(DeviceContext&) const;
    void PaintMark(DeviceContext&, Rect place, bool isOn) const;
    void PaintCaretLine(DeviceContext&) const;
    bool IsBracket(std::size_t place) const;
    bool IsAtBracket() const;
    void PaintBrackets(DeviceContext&) const;
    void DrawLine(DeviceContext& context, Point at, std::size_t line) const override
    {
        Lines().Ruler().Draw(context, at, Lines().Shown(line), colours.Of(line, look.colours));
    }

    bool IsReadOnly() const override { return readOnly || !enabled; }
    void ReplaceSelected(std::string_view, Change) override;
    void Enter(std::string_view, Change) override;
    void BreakLine() override;
    void EraseBefore() override;
    void TypeTab() override;
    bool OnKey(int key, bool shift, bool control) override;
    std::optional<std::size_t> Target(int key, bool control) const override;
    void OnCaretMoved() override;
    bool CaretMarksOtherLines() const override { return IsAtBracket(); } // its partner may be anywhere
    void OnFocus(bool) override;
    int NumbersWidth() const; // of the margin in which they stand
    int LeftMargin() const override; // where the text begins

    // The selected lines, whole; each becomes what the function makes of it.
    template<class Each>
    void ChangeLines(Each);

    void Press(Point, bool extend) override;
    void PressTwice(Point) override;
    void Pull(Point) override;
    void Release() override;
    void PullLines(std::size_t from, std::size_t to);
    void MoveSelected(std::size_t to, bool copy);

    void TellPlace();
    void MoveMarks(TextChange&, std::size_t formerLast);

    mutable ScriptColours colours { Lines() };
    std::vector<MarkedLine> marks, returningMarks;
    EditorSink* sink = nullptr;
    bool modified = false, enabled = true, readOnly = false;
    bool typing = false; // the next letter goes on with the last change
    TextRange lastSelection; // that the view knows: since then only a change has selected something
    SearchText search;
    Font ownFont;
    EditorLook look;
    struct Drag {
        Point from;
        bool moving = false;
        std::optional<std::size_t> to; // none outside the editor
    };
    std::optional<Drag> drag; // of the selected text
    std::optional<std::size_t> pulledLine; // from which whole lines are selected
};
