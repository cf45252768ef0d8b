#pragma once

#include <string>
#include <string_view>
#include <vector>

// Paths in texts are written in the code page, with either separator and in any case. This is what the file
// system calls the file: the exact name if there is one, else the only name that differs in case or in
// letters that the code page lacks, else the path as written.
std::string FindFile(std::string_view path);
bool FitsSeveralFiles(std::string_view path); // so that none is found
std::string WrittenPath(std::string_view path); // for the file system, which nobody asks: it may not answer
std::string TypedPath(std::string_view path); // the same of one that somebody types: "~" is his own folder
std::string FileNameOf(std::string_view path); // for texts again
bool vmFileExists(std::string_view path);
std::string_view FolderOf(std::string_view path); // with the separator at its end
bool IsSameLibrary(std::string_view path, std::string_view other); // both lead to one file that answers
// Which one leads to that file. One that is written alike needs no look at the others, and some may lie in
// folders that do not answer.
std::vector<std::string>::const_iterator FindLibrary(
    std::vector<std::string> const& libraries, std::string_view path);
