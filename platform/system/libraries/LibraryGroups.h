#pragma once

#include <span>
#include <string_view>

// The objects of one kind in a library.
struct LibraryGroup {
    char const* title;
    std::string_view extension;
    char const* picture;
    int objectKind = 0; // of the request that opens one; 0: there is no painter for them
    char const* draggedType = nullptr; // null: nothing takes them
};
extern std::span<LibraryGroup const> const libraryGroups; // by title
