#pragma once

#include "controls/EditedEntry.h"

#include <optional>

class PainterRecord;
struct PainterOpenRequest;

// Why a painter does not get its object.
enum class Refusal { isMissing, isOpenElsewhere, holdsOpenUserObject, isOfOtherKind };

struct FoundObject {
    EditedEntry entry;
    std::optional<Refusal> refusal = {};
    EntryId rival = {}; // open in another painter, and in the way
};

// What the request asks for, claimed for the painter: a stored object, a new one, or a new one that inherits
// from a stored one. A refusal leaves nothing behind.
FoundObject FindObject(PainterRecord&, PainterOpenRequest const&);

void ShowRefusal(PainterRecord const&, PainterOpenRequest const&, FoundObject const&);
