#pragma once

#include "platform/runtime/ClassEntry.h"
#include "platform/runtime/Runtime.h"

// An ancestor can lose objects and events for which its descendants have values, scripts or objects of their
// own. Here it is decided what becomes of these orphans: they wait in the text, and count again when the
// ancestor has such an object or event. Only what says nothing goes.

// The containers among them stay in sight while something of the entry lies in them. `outer` tells what each
// class lies in.
void KeepLostContainers(ClassStore&, ClassEntry&, std::span<ClassIndex const> outer);

// The text of an event that nobody declares is one only where another class could declare it.
bool CanHaveOrphans(ClassRecord const&);

struct Orphan {
    ClassRef object;
    std::vector<ScriptId> scripts; // none: its values wait, or what it lies in can no longer hold it
    bool isWhole = false; // the object itself; else it is there, and only these scripts are orphans
    bool hasOnlyValues = false; // no script lies in it, nor in what it holds
};
std::vector<Orphan> vmGetOrphans(Runtime&, EntryId);
// The class has that script, and its ancestor has lost the event.
bool vmIsOrphan(Runtime&, ClassRef, ScriptId);

// Classes for lost objects that say nothing: no instance shows them, the caller deletes them.
std::vector<ClassRef> vmGetStaleReferences(Runtime&, EntryId);

// The ancestor has lost this container. It is there for what its descendant has put into it.
bool vmIsLostContainer(Runtime&, ClassRef);
