#pragma once

#include "platform/source/SourceSections.h"
#include "platform/values/Names.h"

// A stored piece of source text: a forward part, a type, a create or destroy event. `before` is how the
// painter would have written it when it was opened, `now` how it writes it today.
struct PieceVersions {
    PieceKind kind = PieceKind::type;
    std::string_view stored, before, now;
};

// The stored text with what has changed between the other two. All else stays to the letter: what painters
// write in another form, and what they know nothing of. A declaration is found again by its name;
// `formerNames` tells those of objects that have got another one since.
std::string MergeDeclarations(PieceVersions const&, NameMap<std::string> const& formerNames = {});

// What goes when `now` is stored as it is: comments and statements that no painter writes. What belongs to an
// object that was deleted goes with it.
std::vector<std::string> LostLines(PieceVersions const&, NameMap<std::string> const& formerNames = {});
