/*
 * Sets up around a runtime the registry that symbols work with: an undo manager, an attribute
 * server and a host that a test can steer. Tests reach class symbols by name through Symbol() and
 * take changes back through Undo().
 */
#pragma once

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "symbols/SymbolAttributeServer.h"
#include "symbols/SymbolHost.h"

#include <functional>

// The services that symbols need of a painter.
class SymbolBench {
public:
    explicit SymbolBench(Runtime& runtime)
        : environment { runtime, {} }
    {
        registry.RegisterService<UndoManager>(std::make_shared<UndoManager>());
        registry.RegisterService<SymbolAttributeServer>(std::make_shared<SymbolAttributeServer>(registry));
        registry.RegisterService<SymbolHost>(host);
    }

    SymbolAttributeServer& Server() const { return *registry.GetService<SymbolAttributeServer>(); }
    UndoManager& Undo() const { return *registry.GetService<UndoManager>(); }
    Ref<ClassTypeSymbol> Symbol(EntryId entry, std::string_view name) const
    {
        return Server().GetClassType(vmFindObject(environment.runtime, entry, name));
    }

    struct Host : SymbolHost {
        // While inUse is empty, no class counts as in use.
        bool IsClassInUse(ClassRef ref) const override { return inUse && inUse(ref); }
        ClassRef PaintedClass() const override { return painted; }
        std::function<bool(ClassRef)> inUse;
        ClassRef painted;
    };

    // The registry is built from the environment, so this order must stay. The host is registered
    // itself, so a test may still change its fields later.
    Environment environment;
    ServiceRegistry registry { environment };
    Host host;
};
