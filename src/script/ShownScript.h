#pragma once

#include "platform/compiler/Compiler.h"
#include "script/ScriptKinds.h"

class Editor;
struct Environment;

// The script that an editor shows: where it belongs, and the way from its stored text into the editor and
// back.
class ShownScript {
public:
    ShownScript(Environment&, Editor&);

    ScriptPlace const& Place() const { return place; }
    bool IsOpen() const { return place.script != noScript; }

    void Load(ScriptPlace const&); // without a script the editor is empty and cannot be used
    bool Compile(std::vector<CompilerMessage>&) const; // false: it has errors
    void Store();
    void MoveTo(ClassRef object); // which is the same one, saved under another name

    std::string const& OpenedText() const { return opened; } // as it was when it was loaded
    std::string const& StoredText() const { return stored; }

    // A script that becomes empty leaves the work to the ancestor's.
    void ExtendWhenEmpty();

    // The script of an object that is most likely wanted; none when it has no events.
    ScriptPlace DefaultScript(ClassRef object) const;

private:
    std::string Source() const;
    std::string_view TakeAncestorCall(std::string_view body);

    Environment& environment;
    Runtime& runtime;
    Editor& editor;
    ScriptPlace place;
    std::string opened, stored;
    std::string prototype; // by which the script is found again
    bool ancestorKnowsIt = false, extendsAncestor = false;
};
