#pragma once

#include "platform/Ref.h"
#include "symbols/StructureChecks.h"

class ServiceRegistry;

// A structure as it is at one moment. Rows that cannot stand in the object are kept as they were typed, and
// the object has the text that was right before them.
struct StructureState {
    ClassRef structure; // none: it has never been in the object
    std::optional<std::string> text; // as the object has it
    std::optional<StructureDefinition> rows; // that were typed
    std::optional<StructureMistake> mistake; // in these rows

    StructureDefinition Definition() const { return rows ? *rows : ReadStructure(text.value_or("")); }
};
using KnownStructure = Ref<StructureState const>;

// The pane in which structures are typed, and the only place where wrong rows are kept. A painter's service
// while it is open.
class StructureWriter {
public:
    virtual KnownStructure const& Shown() const = 0; // never null; without anything when a new one begins
    virtual void Show(KnownStructure) = 0;

protected:
    ~StructureWriter() = default;
};

KnownStructure FindStructure(ServiceRegistry&, ClassRef); // as it is typed, if it is

// Each of these changes of the painted object is one step of undo. The pane follows meanwhile.

// Right rows go into the object, wrong ones are only kept.
KnownStructure TypeStructure(ServiceRegistry&, KnownStructure former, StructureDefinition);
// Without the wrong rows, as the object has it.
KnownStructure DropWrongRows(ServiceRegistry&, KnownStructure former);
// One more, as it was copied, with what somebody has written beside its rows in the text. A wrong one goes to
// the pane. False: its name is in use, or the pane has wrong rows already.
bool AddStructure(ServiceRegistry&, StructureDefinition, std::string const& text);
bool DeleteStructure(ServiceRegistry&, KnownStructure);
