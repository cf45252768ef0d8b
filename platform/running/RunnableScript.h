#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/controls/ScriptFunctions.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct RunnableScript;

// What a script is made of that can run: calls, local variables and "if".
struct ScriptExpression {
    enum class Kind : std::uint8_t {
        constant,
        object,
        variable,
        call, // its parts are the arguments
        sum, // of all parts
        comparison, // of two parts
    };

    Kind kind = Kind::constant;
    TypeCode type = SimpleType::Void; // of its value
    std::size_t place = 0; // in the text
    Value constant;
    std::string name; // of the variable; a comparison's signs; the sign of each part of a sum
    AttributeBlock const* object = nullptr; // also: whose function is called
    ScriptFunction const* function = nullptr; // of a kind of object, else
    RunnableScript const* script = nullptr; // one that the developer wrote
    std::vector<ScriptExpression> parts;
};

struct ScriptStatement {
    enum class Kind : std::uint8_t { value, assignment, choice };

    Kind kind = Kind::value;
    std::string variable; // that gets the value
    ScriptExpression value; // also the condition of a choice
    std::vector<ScriptStatement> statements, otherwise; // of a choice
};

struct RunnableScript {
    struct Refusal {
        std::size_t place = 0; // in the text
        std::string reason; // a sentence for the developer
    };

    std::vector<std::string> arguments; // their names
    std::map<std::string, TypeCode> variables; // the arguments, too; of the whole script
    std::vector<ScriptStatement> statements;
    std::unique_ptr<Refusal> refusal; // what cannot run first: nothing of the script does
};

// What the names in a script mean.
class ScriptScope {
public:
    // Null when there is no such object.
    virtual AttributeBlock const* FindObject(std::string_view name) = 0;
    virtual bool HasFunction(AttributeBlock const* object, std::string_view name) = 0; // whatever it needs
    // Fills in whose function a call with these arguments means. Without an object it is one of the objects
    // around, or of the system. False: none fits, and the reason tells why.
    virtual bool FindFunction(ScriptExpression& call, std::string_view name, std::string& reason) = 0;
    // For "super::NAME". Null when no ancestor has a script for it, none when there is no such event.
    virtual std::optional<RunnableScript const*> FindAncestorsEvent(std::string_view name) = 0;

protected:
    ~ScriptScope() = default;
};

// "The preview does not run this script: it knows no "for"."
std::string UnknownWord(std::string_view word);

// The body lies between the two places.
void ReadRunnableScript(
    RunnableScript&, std::string_view text, std::size_t begin, std::size_t end, ScriptScope&);
