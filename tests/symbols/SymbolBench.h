#pragma once

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/Runtime.h"
#include "symbols/SymbolAttributeServer.h"
#include "symbols/SymbolHost.h"

#include <filesystem>
#include <functional>
#include <unistd.h>

// A library in a folder of its own, and the services that a painter has.
class SymbolBench {
public:
    explicit SymbolBench(std::string_view entry = {}, std::string_view text = {})
    {
        std::filesystem::create_directories(folder);
        if (vmCreateLibrary(library))
            runtime.libraryList = { library };
        if (!entry.empty())
            Write(entry, text);
        registry.RegisterService<UndoManager>(std::make_shared<UndoManager>());
        registry.RegisterService<SymbolAttributeServer>(std::make_shared<SymbolAttributeServer>(registry));
        registry.RegisterService<SymbolHost>(host);
    }
    ~SymbolBench()
    {
        registry.ShutDown();
        std::filesystem::remove_all(folder);
    }

    // Source text as a library holds it; here lines may end with a line feed alone.
    bool Write(std::string_view entry, std::string_view text) const
    {
        std::string lines;
        for (auto const character : text)
            lines += character == '\n' ? "\r\n" : std::string(1, character);
        auto const file = vmOpenLibrary(library, LibraryAccess::Write);
        return file && vmLibWriteEntry(*file, entry, lines);
    }
    std::string Read(std::string_view entry) const
    {
        auto const file = vmOpenLibrary(library, LibraryAccess::Read);
        return file ? vmLibReadEntry(*file, entry).value_or("(missing)") : LibraryFailure();
    }

    ClassRef Load(std::string_view entry, TypeCode type = SystemType::Window)
    {
        return vmLoadEntryClass(runtime, library, entry, type);
    }
    Ref<ClassTypeSymbol> Symbol(ClassRef main, std::string_view name)
    {
        return Server().GetClassType(vmFindObject(runtime, main.entry, name));
    }
    SymbolAttributeServer& Server() const { return *registry.GetService<SymbolAttributeServer>(); }
    UndoManager& Undo() const { return *registry.GetService<UndoManager>(); }

    struct Host : SymbolHost {
        bool IsClassInUse(ClassRef ref) const override { return inUse && inUse(ref); }
        std::function<bool(ClassRef)> inUse;
    };

    Runtime runtime;
    Environment environment { runtime, {} };
    ServiceRegistry registry { environment };
    Host host;
    std::filesystem::path const folder
        = std::filesystem::temp_directory_path() / ("korvane-symbols-" + std::to_string(getpid()));
    std::string const library = folder / "app.kvl";
};
