#pragma once

#include "platform/source/SourceSections.h"
#include "platform/values/Names.h"

#include <map>

// A declaration or a statement; of a forward part a whole type. Without a name: a blank line or a comment.
struct DeclaredLine {
    std::string name, meaning; // whatever the case of its words
    bool hasComment = false;
    char order = 0; // those of one sort stand in the order of the controls; 0: anywhere
    std::string_view whole, words; // with its blanks and comments, and without those around it
};

// What a piece of source text declares, by name.
class DeclarationLines {
public:
    DeclarationLines(PieceKind, std::string_view text, NameMap<std::string> const& formerNames = {});
    DeclarationLines(DeclarationLines const&) = delete;
    DeclarationLines& operator=(DeclarationLines const&) = delete;

    std::vector<DeclaredLine> const& All() const { return lines; }
    // When several lines tell the same, the last one, which counts. Null: there is none.
    DeclaredLine const* Find(std::string_view name) const
    {
        auto const found = places.find(name);
        return found == places.end() ? nullptr : &lines[found->second];
    }

private:
    std::vector<DeclaredLine> lines;
    std::map<std::string_view, std::size_t> places;
};
