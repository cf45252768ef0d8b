#pragma once

#include "platform/Ref.h"

#include <string>

// One change that can be taken back. It holds what was before and after, and is made after the change is
// done.
class UndoUnit {
public:
    virtual ~UndoUnit() = default;

    // Asked before a step runs: brings into sight what it changes. False: not now, and nothing is changed.
    virtual bool Show() { return true; }
    // False: what the unit changes is no longer shown.
    virtual bool Undo() = 0;
    virtual bool Redo() = 0;
    virtual std::string Description() const { return {}; }
    // A step with such a unit brings the layout into sight before it runs, and the selection back after it.
    virtual bool ChangesLayout() const { return false; }
    // One with such a unit only brings the selection back.
    virtual bool ChangesObjects() const { return ChangesLayout(); }
};

// A unit that can take in the one that follows it: typing a value letter by letter is one step.
class MergeableUnit : public UndoUnit {
public:
    virtual bool IsSameAs(UndoUnit const& next) const = 0;
    virtual bool MergeWith(UndoUnit& next) = 0;
};
