#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/editor/ScriptPlace.h"
#include "surface/clipboard/TypedScripts.h"

#include <optional>

class ScriptWriter;
class ServiceRegistry;

bool IsThere(Runtime&, ClassRef object); // neither deleted nor gone for good

// A text that stands in no editor, and in its class not as it was typed.
struct WaitingText {
    ScriptPlace place;
    std::string text;
    bool extendsAncestor = false;
    std::optional<ScriptPrototype> declaration; // as far as it was typed, when it is not declared so
    bool isForUndo = false; // its script is deleted; another one of its name can be in its place
    std::size_t deletingStep = 0; // the place of that
    std::string former = {}; // without first and last line: what the class had when it was typed
    // What the class has in its place: the same but for blank lines, or what was deleted when it is for Undo.
    // None: the text is nowhere else, and has to be stored before a save.
    std::optional<std::string> stored;
};

// The texts that wait until somebody opens them: wrong ones, which a step of undo has passed; those of
// objects that are deleted and may come back; blank lines. All script views of a painter share them, so that
// they outlive the pane in which they were typed.
class WaitingTexts final
    : NotificationReceiver
    , public TypedScripts {
public:
    static WaitingTexts& Of(ServiceRegistry&);
    explicit WaitingTexts(ServiceRegistry&);
    ~WaitingTexts();

    void Keep(WaitingText);
    void KeepForUndo(WaitingText&) const; // its script has just been deleted
    // The text goes back into an editor. None: the class has the right one.
    std::optional<WaitingText> Take(ScriptPlace const&);
    [[nodiscard]] bool StoreGlobal(); // false: one is wrong, and shown

private:
    Answer OnNotify(NotifyCode, Notice) override;
    bool StoreBy(bool (ScriptWriter::*)(ScriptPlace const&), bool onlyGlobal = false);
    std::vector<TypedScript> Copy(ClassRef, ScriptId only) const override;
    void Paste(ClassRef, std::vector<TypedScript> const&) override;
    void FollowPrototype(AppliedPrototype const&);
    void LeaveDeleted(ScriptLocation const&);
    std::size_t PlaceOfStep() const;
    WaitingText const* FindUnstored(bool onlyGlobal = false) const;

    ServiceRegistry& site;
    std::vector<WaitingText> texts; // the newest is the last
    ScriptPlace broughtBack; // by Undo or Redo, which opens it at once
};
