#pragma once

#include "platform/development/View.h"
#include "platform/editor/ScriptPlace.h"

#include <optional>

class Editor;
struct TypedField;
struct WaitingText;

// The script that is open in a view.
class ScriptWriter {
public:
    virtual bool ShowScript(ScriptPlace const&) = 0; // false: the open one is wrong, and stays
    virtual void FollowStored() = 0; // another painter may have stored another text
    virtual void JoinStored() = 0; // another painter has just stored one: both texts stay
    // That is no step. Undo and Redo work on what was typed here alone, and join both again.
    virtual bool SeparateJoined() = 0; // false: another text is shown
    virtual void JoinAgain() = 0;
    virtual Editor& GetEditor() = 0;
    virtual void ExtendAncestor(bool) = 0; // its script comes first
    virtual std::optional<WaitingText> Unstored() const = 0; // as it is typed, while no class has it
    virtual bool StoreWaiting(ScriptPlace const&) = 0; // false: the text is wrong, and is shown
    virtual bool KeepWaiting(ScriptPlace const&) = 0; // right or wrong: nobody will mend it
    virtual bool TypeAgain(TypedField const&) = 0; // in the prototype; false: it has no room for that now

    // Of a script that has no name yet
    virtual void TakeUpNew(WaitingText const&) = 0;
    virtual std::optional<WaitingText> GiveUpNew() = 0; // none: there is no such script

protected:
    ~ScriptWriter() = default;
};

// A view in which scripts are written.
class WritingView {
public:
    virtual ScriptWriter& Script() = 0;

protected:
    ~WritingView() = default;
};

inline ScriptWriter* WriterIn(View* view) // null: it is none of these
{
    auto* const writing = dynamic_cast<WritingView*>(view);
    return writing ? &writing->Script() : nullptr;
}
