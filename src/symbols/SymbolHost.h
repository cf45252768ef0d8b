#pragma once

#include "platform/runtime/Types.h"

// What symbols ask of the painter, which registers itself under this type.
class SymbolHost {
public:
    // A control of the painter is of this class or of one that descends from it.
    virtual bool IsClassInUse(ClassRef) const = 0;

protected:
    ~SymbolHost() = default;
};
