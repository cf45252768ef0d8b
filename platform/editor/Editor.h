#pragma once

#include "platform/drawing/Fonts.h"
#include "platform/drawing/Handles.h"
#include "platform/editor/TextChange.h"

#include <string>
#include <string_view>
#include <vector>

struct CaretLine {
    std::string text;
    std::size_t line = 0, column = 0; // from 0
};

struct TextColours {
    Colour words = RGB(0, 0, 192), types = RGB(0, 112, 128), texts = RGB(160, 32, 32),
           numbers = RGB(128, 0, 128), comments = RGB(0, 128, 0);

    friend bool operator==(TextColours const&, TextColours const&) = default;
};

// How a script looks, and how it is typed.
struct EditorLook {
    LogFont font { .height = 13, .pitchAndFamily = FIXED_PITCH | FF_MODERN };
    int tabWidth = 4; // characters
    bool keepsIndentation = true; // a new line begins under the one before
    TextColours colours;

    friend bool operator==(EditorLook const&, EditorLook const&) = default;
};

// What an editor tells its view.
class EditorSink {
public:
    virtual void OnTextChanged(TextChange const&) { } // after every change but SetText
    virtual void OnEditorActivated() { } // it has the keyboard
    virtual void OnEditorKillFocus() { }
    // True: the key is not for the editor.
    virtual bool OnEditorKey(unsigned /*message*/, int /*key*/) { return false; }
    virtual void OnSelectionChanged() { } // there is one now, or none any more
    virtual void OnEditorStatusText(std::string_view) { } // where the caret is
    virtual void OnEditorContextMenu(Point /*screen*/) { }

protected:
    ~EditorSink() = default;
};

// A window in which a script is written. It has no undo of its own: who wants to take something back keeps
// what OnTextChanged tells.
class Editor {
public:
    virtual Window GetWindow() const = 0;
    virtual void SetNotifySink(EditorSink*) = 0;

    virtual void SetText(std::string_view) = 0; // caret at its beginning, unmodified
    virtual std::string const& GetText() const = 0;
    bool HasText() const { return !GetText().empty(); }
    virtual void Replace(TextRange, std::string_view) = 0; // selects nothing, caret behind the new text

    // Exchanges the lines that differ; the others keep their marks, and the caret its place. It is one change
    // when there are as many lines as before.
    virtual void ChangeTo(std::string_view whole) = 0;

    virtual void TakeBack(TextChange const&) = 0; // its text is still there; selects what it tells
    virtual void Insert(std::string_view) = 0; // in the place of the selection; its lines may end in any way

    virtual void Cut() = 0;
    virtual void Copy() = 0;
    virtual void Paste() = 0;
    virtual void Clear() = 0;
    virtual void SelectAll() = 0;
    virtual void CommentLines(bool) = 0; // or take the comment marks away

    virtual TextRange GetSelection() const = 0;
    virtual void SetSelection(TextRange) = 0;
    bool HasSelection() const { return !GetSelection().IsEmpty(); }
    virtual void GoTo(std::size_t line) = 0;
    virtual void ShowBeside(Rect covered) = 0; // scrolls the selection out from under it, as far as it can
    virtual CaretLine GetCaretLine() const = 0;
    virtual Rect GetCaretRect(std::size_t offset) const = 0; // of the caret there, on the screen

    // They move with their text, and go when it is taken out.
    virtual std::vector<MarkedLine> const& GetMarks() const = 0;
    virtual void SetMarks(std::vector<MarkedLine>) = 0; // in order; SetText takes them away

    virtual void Find() = 0;
    virtual bool FindNext() = 0; // false: there is none
    virtual void FindAndReplace() = 0;
    virtual void GoToLineDialog() = 0;
    virtual bool HasSearchText() const = 0;

    virtual void SetModified(bool) = 0;
    virtual bool IsModified() const = 0;
    virtual void EnableEditing(bool) = 0; // off: there is no script
    virtual void SetReadOnly(bool) = 0;

    virtual void SetEditorRect(Rect) = 0; // shows it
    virtual void SetLook(EditorLook const&) = 0;

protected:
    ~Editor() = default;
};

// A child of the view's window, which ends with it. Null: there is no window.
[[nodiscard]] Editor* scrCreateEditor(Window view);
