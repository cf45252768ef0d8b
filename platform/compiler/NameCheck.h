#pragma once

#include "platform/compiler/Findings.h"
#include "platform/compiler/KnownNames.h"
#include "platform/compiler/ScriptNames.h"

enum class DeclaredThing : std::uint8_t { event, function, externalFunction };

// Compares the names of one text with those that are known: types, variables, arguments.
class NameCheck {
public:
    NameCheck(KnownNames& knownNames, ClassRef owner, Findings& found)
        : known(knownNames)
        , object(owner)
        , findings(found)
    {
    }

    void CheckPrototype(DeclaredThing, ScriptPrototype const&, std::size_t place);
    void CheckScript(ScriptNames const&, std::vector<Argument> const&);
    void CheckVariables(ScriptNames const&); // of the object, or shared and global ones
    void CheckMembers(ScriptNames const&, std::string_view structure);

private:
    using LocalTypes = std::unordered_map<std::string_view, std::string_view, NameHash, NameEqual>;
    using Locals = std::unordered_set<std::string_view, NameHash, NameEqual>;

    void Fail(std::size_t place, std::string text);
    void CheckArguments(std::vector<Argument> const&, std::size_t place);
    void CheckDecimals(std::string_view type, std::size_t place); // "decimal {2}"
    void CheckConflicts(std::vector<Argument> const&, std::size_t place);
    void CheckExceptions(std::vector<std::string> const&, std::size_t place);
    void CheckTypes(ScriptNames const&);
    void CheckRepeated(ScriptNames const&, Locals&);
    void CheckHidden(ScriptNames const&, Locals const& arguments);
    void CheckUses(ScriptNames const&, Locals const&);
    void CheckChanges(ScriptNames const&, Locals const&);
    void CheckSteps(ScriptNames const&, LocalTypes const&);
    ClassRef ClassOf(std::string_view name, LocalTypes const&); // none where nobody can tell
    // The part of a name with dashes that nobody knows; empty when all is known.
    std::string_view FindUnknown(std::string_view name, Locals const&);
    bool IsKnown(std::string_view name, Locals const&);

    KnownNames& known;
    ClassRef const object;
    Findings& findings;
};
