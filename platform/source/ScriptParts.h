#pragma once

#include <optional>
#include <string_view>

// A stored event, function, variables or prototypes text: only here it is known where the body begins and
// ends.
struct ScriptParts {
    std::string_view header; // to its ";" or line end
    std::string_view body; // without the line end behind it
    std::string_view lastLine; // "end event"; empty when the text breaks off
};
ScriptParts SplitScript(std::string_view);

// What follows "call super::clicked;" at the beginning of a body. None: such a call does not stand there, or
// has a comment, and is part of what the developer wrote.
std::optional<std::string_view> BehindAncestorCall(
    std::string_view body, std::string_view ancestor, std::string_view event);

// What a developer calls the declarations of an object.
namespace DeclarationName {
inline constexpr char instanceVariables[] = "Instance Variables", sharedVariables[] = "Shared Variables",
                      globalVariables[] = "Global Variables", localExternals[] = "Local External Functions",
                      globalExternals[] = "Global External Functions";
}
