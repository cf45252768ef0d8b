#pragma once

#include <string_view>

// A stored event, function, variables or prototypes text: only here it is known where the body begins and
// ends.
struct ScriptParts {
    std::string_view header; // to its ";" or line end
    std::string_view body; // without the line end behind it
    std::string_view lastLine; // "end event"; empty when the text breaks off
};
ScriptParts SplitScript(std::string_view);

// What a developer calls the declarations of an object.
namespace DeclarationName {
inline constexpr char instanceVariables[] = "Instance Variables", sharedVariables[] = "Shared Variables",
                      globalVariables[] = "Global Variables", localExternals[] = "Local External Functions",
                      globalExternals[] = "Global External Functions";
}
