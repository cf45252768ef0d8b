#pragma once

#include "foundation/WindowObjectBase.h"
#include "platform/windows/controls/TypingPlace.h"

#include <functional>

class PrototypeField;

// What a field of a prototype tells the pane in which it lies.
class FieldSink {
public:
    virtual void OnFieldFocus() = 0;
    virtual void OnFieldLeft(PrototypeField&, bool wasTyped) = 0;
    virtual void OnFieldKey(int virtualKey) = 0; // Tab, Enter or Escape
    virtual void OnFieldMenu(Point screen) = 0;

protected:
    ~FieldSink() = default;
};

// What stands in one of the fields of a prototype, and is not declared.
struct TypedField {
    std::size_t field = 0; // its place among all of them
    std::string text;
    TextId step {}; // as which Redo offers it
};

// A window in which one part of a prototype is typed or chosen. It has the keyboard, so it hears the keys
// that are no text.
class PrototypeField final : public WindowObjectBase {
public:
    enum class Kind { text, choice, typedChoice, mark };
    using Texts = std::function<std::vector<std::string>()>; // asked when somebody looks at them

    // Its window goes with the pane. `step` is what Undo calls a change.
    PrototypeField(Window pane, FieldSink&, Kind, TextId step, Texts = {});

    TextId const step;
    static constexpr char markIsSet[] = "x";
    std::string Text() const; // without the blanks around it; of a mark: `markIsSet`, or nothing
    void SetText(std::string_view); // to which Escape leads back
    void Enter(std::string const&); // as if it was typed
    void Copy(PrototypeField const&); // also what is entered there
    void Accept(); // the same, of what the developer has entered
    void TakeBack(); // what was entered
    void Restore(); // the same, and the keyboard goes there
    void GoBack() const; // to where somebody was in this text, after undo and redo
    bool IsEntered() const; // and not accepted yet
    bool IsBegun() const { return IsEntered() && given.empty(); }

    void Label(std::string const&); // a mark
    void Limit(std::size_t length);
    void Enable(bool);
    bool IsEnabled() const; // and there to be used
    void Show(bool);
    void Place(Rect); // only its width counts for one with a list
    Rect Place() const; // in the pane
    void TakeFocus(); // with all its text selected
    bool HasFocus() const;
    Window EditWindow() const; // none: nothing is typed in it

private:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    bool TakeKey(int virtualKey);
    void FillList();

    FieldSink& sink;
    Kind const kind;
    Texts const texts;
    Window field; // with the list, when it has one; `window` has the keyboard
    std::string given;
    TypingPlace typed;
    std::string found; // when the keyboard came
};
