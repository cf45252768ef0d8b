#pragma once

#include "platform/compiler/Compiler.h"
#include "script/texts/ScriptKinds.h"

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
    ClassRef Ancestor() const { return ancestor; } // whose text is shown; none: the object's own

    bool Compile(std::vector<CompilerMessage>&) const; // false: it has errors
    [[nodiscard]] bool Store(); // false: it could not be kept, and the developer knows why
    void MoveTo(ClassRef object); // which is the same one, saved under another name
    void Redeclare(ScriptId); // the script has another prototype, and perhaps another number

    bool IsOutdated() const; // it was stored from elsewhere, and nobody has changed it here

    std::string const& OpenedText() const { return opened; } // as it was when it was loaded
    std::string const& StoredText() const { return stored; }

    bool CanExtend() const { return ancestorKnowsIt; } // an ancestor's script can come first
    bool ExtendsAncestor() const { return extendsAncestor; }
    void ExtendAncestor(bool);
    // A script that becomes empty leaves the work to the ancestor's.
    void ExtendWhenEmpty();

    std::vector<KnownName> NamesAt(std::size_t place) const; // in the editor's text

    // The script of an object that is most likely wanted; none when it has none of its kind.
    ScriptPlace DefaultScript(ScriptPlace const&) const;

private:
    std::string AncestorCall() const; // that the stored text begins with
    std::string Source() const;
    std::string_view TakeAncestorCall(std::string_view body);

    Environment& environment;
    Runtime& runtime;
    Editor& editor;
    ScriptPlace place;
    ClassRef ancestor;
    std::string opened, stored;
    std::string prototype; // by which the script is found again
    bool isNew = false;
    bool ancestorKnowsIt = false, extendsAncestor = false;
};
