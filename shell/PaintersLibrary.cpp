#include "shell/PaintersLibrary.h"

#include <filesystem>

#include <dlfcn.h>

// It lies beside the program.
static std::string LibraryFile()
{
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).replace_filename("KVUDO90.so");
}

PaintersLibrary::PaintersLibrary()
    : module(dlopen(LibraryFile().c_str(), RTLD_NOW | RTLD_LOCAL))
{
    if (module)
        entry = reinterpret_cast<decltype(entry)>(dlsym(module, "LibraryEntry"));
    if (entry)
        entry(PROCESS_ATTACH);
    else
        error = dlerror();
}

PaintersLibrary::~PaintersLibrary()
{
    if (entry)
        entry(PROCESS_DETACH);
    if (module)
        dlclose(module);
}
