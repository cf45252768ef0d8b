#pragma once

#include "platform/drawing/Handles.h"

#include <functional>
#include <optional>
#include <string>

struct FileQuestion {
    Window owner;
    std::string title;
    std::string filter; // pairs of a text and its patterns: "Scripts (*.scr),*.scr,All Files (*.*),*.*,"
    std::string file; // that was chosen before
    std::string folder; // to begin with, when no file and no answer before this one tells a better one
    bool showsPictures = false; // the selected one, beside the list
    // False: that one cannot be taken. The developer knows why, and chooses another.
    std::function<bool(std::string const& file)> accepts = {};
};

// Asks for a file that exists, by name or in a list of folders and files. None: the developer changed his
// mind.
std::optional<std::string> vmGetOpenFileName(FileQuestion const&);

// For tests
constexpr int openFileDialog = 204;
constexpr TextId fileNotFound { 205 }, unreadableFolder { 206 };
