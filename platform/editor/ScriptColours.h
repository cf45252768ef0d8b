#pragma once

#include "platform/editor/Editor.h"
#include "platform/source/TokenScanner.h"
#include "platform/windows/controls/TextLines.h"

// The colours of a script. What each line leaves open for the next is kept as far down as it was asked for: a
// comment that begins at the top changes every line below.
class ScriptColours {
public:
    explicit ScriptColours(TextLines const& script)
        : lines(script)
    {
    }

    void Forget() { before.assign(1, {}); } // the text is another one
    // These lines have changed. True: the lines below look as before.
    bool Follow(std::size_t first, std::size_t last, std::size_t formerCount);

    std::vector<ColouredPart> Of(std::size_t line, TextColours const&);
    // The bracket that belongs to the one at `place`, when it is in one of the given lines.
    std::optional<std::size_t> FindPartner(std::size_t place, std::size_t firstLine, std::size_t endLine);

private:
    OpenSource const& Before(std::size_t line);
    OpenSource Behind(std::size_t line, OpenSource const&) const;
    struct Bracket {
        std::size_t place;
        char sign;
    };
    void AddBrackets(std::size_t line, std::vector<Bracket>&);

    TextLines const& lines;
    std::vector<OpenSource> before { {} }; // what is open where a line begins; never empty
};
