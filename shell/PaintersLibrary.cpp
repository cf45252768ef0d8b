/*
 * Loads the painters at run time and passes calls on to the functions found in them by name.
 * Opening and printing call these pointers unchecked, so the owner has to test the object once
 * before using it.
 */
#include "shell/PaintersLibrary.h"

#include "platform/development/Environment.h"
#include "platform/development/PainterOpenRequest.h"
#include "shell/ProgramFolder.h"

#include <dlfcn.h>

#include <algorithm>

PaintersLibrary::PaintersLibrary()
    : module(dlopen(BesideProgram("KVUDO90.so").c_str(), RTLD_NOW | RTLD_LOCAL))
{
    Find(entry, "PaintersMain");
    Find(create, "KVWS_Create");
    Find(print, "PW_Print");
    Find(printLibrary, "PW_PrintLibrary");
    // Has to precede the first painter, which is not opened without it.
    if (entry)
        entry(PROCESS_ATTACH);
}

PaintersLibrary::~PaintersLibrary()
{
    // Needs the code of the library, so it comes before dlclose.
    if (entry)
        entry(PROCESS_DETACH);
    if (module)
        dlclose(module);
}

template<class Function>
void PaintersLibrary::Find(Function*& function, char const* name)
{
    if (module)
        function = reinterpret_cast<Function*>(dlsym(module, name));
    // Keeps the first reason only. Without a module that is the one from dlopen.
    if (!function && error.empty())
        error = dlerror();
}

void PaintersLibrary::OpenPainter(PainterOpenRequest const& request, Environment& environment) const
{
    auto const kind = std::ranges::find(entryKinds, request.objectKind, &EntryKindRow::objectKind);
    // Kinds without a painter are passed over in silence.
    if (kind != entryKinds.end() && kind->painterKind)
        create(0, kind->painterKind, 0, &request, environment);
}

void PaintersLibrary::Print(
    std::string const& library, std::vector<std::string> const& entries, Environment& environment) const
{
    PrintEntryList list;
    for (auto const& name : entries)
        list.push_back({ library, name });
    print(environment, environment.mainWindow, list, 1);
}

void PaintersLibrary::PrintDirectory(std::string const& library, Environment& environment) const
{
    printLibrary(environment, environment.mainWindow, library.c_str());
}
