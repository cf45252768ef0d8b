#pragma once

#include "platform/compiler/Compiler.h"
#include "script/texts/ScriptKinds.h"
#include "script/texts/WaitingTexts.h"

class Editor;
struct KnownName;

// The script that an editor shows: where it belongs, and the way from its stored text into the editor and
// back.
class ShownScript {
public:
    ShownScript(Environment&, Editor&);

    ScriptPlace const& Place() const { return place; }
    bool IsOpen() const
    {
        return IsDeclaration(place.kind) ? static_cast<bool>(OwnerOf(environment, place))
                                         : place.script != noScript || isNew;
    }
    bool IsNew() const { return isNew; } // not declared yet, so the text cannot be kept

    // Without a script the editor is empty and cannot be used. The text of an ancestor can only be read.
    void Load(ScriptPlace const&, ClassRef ancestor = {});
    void StartNew(ScriptPlace const&, std::string_view text);
    bool IsOutdated() const; // its ancestor declares the event otherwise by now
    void RenewOutdated(); // once somebody comes to it: it is stored as it is declared now
    void TakeUp(WaitingText const&); // in the place of what the class has
    // What is typed, on its way to the texts that wait.
    WaitingText Typed() const;
    // The same, when reading the stored text would give another one: blank lines are not stored.
    std::optional<WaitingText> UnlikeStored() const;
    void NoteLost(ScriptPlace const& deleted) { lost = deleted; } // may come back
    ScriptPlace const& Lost() const { return lost; }
    ClassRef Ancestor() const { return ancestor; } // whose text is shown; none: the object's own
    ClassRef Level(int steps) const; // that many ancestors above, of those that have the script

    bool Compile(std::vector<CompilerMessage>&) const; // false: it has errors
    [[nodiscard]] std::string Store(); // why it could not be kept; empty: it is
    void FollowSave(SaveNotice const&);
    void Redeclare(ScriptId); // the script has another prototype, and perhaps another number

    struct ReadText {
        std::string body;
        bool extendsAncestor = false;
        friend bool operator==(ReadText const&, ReadText const&) = default;
    };
    std::optional<ReadText> FindReplacing() const; // what somebody else has stored in its place
    bool IsReplaced() const { return FindReplacing().has_value(); }
    void AcceptReplacing(ReadText const&); // that one counts as known, and none that came since
    ReadText const& Opened() const { return opened; } // as it was when it was loaded, or last saved
    ReadText const& Stored() const { return stored; }
    std::string const& StoredText() const { return stored.body; }

    bool CanExtend() const { return ancestorKnowsIt; } // an ancestor's script can come first
    bool ExtendsAncestor() const { return extendsAncestor; }
    void ExtendAncestor(bool);
    // A script that becomes empty leaves the work to the ancestor's.
    void ExtendWhenEmpty();

    std::vector<KnownName> NamesAt(std::size_t place) const; // in the editor's text

private:
    ReadText ReadStored(ClassRef owner) const;
    std::string AncestorCall() const; // that the stored text begins with
    std::string Source() const;

    Environment& environment;
    Runtime& runtime;
    Editor& editor;
    ScriptPlace place, lost;
    ClassRef ancestor;
    ReadText opened, stored;
    bool isNew = false;
    bool ancestorKnowsIt = false, ancestorHasText = false, extendsAncestor = false;
};
