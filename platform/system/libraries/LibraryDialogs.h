#pragma once

#include "platform/windows/Resources.h"

namespace LibraryDialog {
constexpr int open = 201, save = 202;
// In both
constexpr int library = 211, name = 212, emptyNote = 213;
constexpr int create = 214, inherit = 215; // buttons
constexpr int comment = 216;
// Messages
constexpr TextId badName { 221 }, replace { 222 }, replaceNewer { 223 }, unusable { 224 };
}

extern ResourceTables const libraryDialogs;
