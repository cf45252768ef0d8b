#pragma once

#include "platform/values/ClassIds.h"

class ServiceRegistry;

// What symbols ask of the painter, which registers itself under this type.
class SymbolHost {
public:
    // A control of the painter is of this class or of one that descends from it.
    virtual bool IsClassInUse(ClassRef) const = 0;
    virtual ClassRef PaintedClass() const = 0; // none: it paints nothing now

protected:
    ~SymbolHost() = default;
};

// A class of the painted object, where it lies now. Its first save takes it to another entry, and the steps
// of undo stay.
ClassRef InPaintedEntry(ServiceRegistry const&, ClassRef);
