/*
 * Finds installed files through the link that Linux keeps to the running program.
 */
#include "shell/ProgramFolder.h"

std::filesystem::path BesideProgram(std::string_view name)
{
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).replace_filename(name);
}
