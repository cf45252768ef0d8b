#pragma once

#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"

namespace LibraryDialog {
constexpr int open = 201, save = 202;
// In both
constexpr int library = 211, name = 212, emptyNote = 213;
constexpr int create = 214, inherit = 215; // buttons
constexpr int comment = 216;
// Messages
constexpr TextId badName { 221 }, replace { 222 }, replaceNewer { 223 }, unusable { 224 };
constexpr TextId deleteObject { 225 }, isInUse { 226 }, isCurrent { 242 }, notDeleted { 227 };
constexpr TextId notFound { 228 }, saveDeleted { 229 }, deleteNewer { 230 };
// Who needs an object
constexpr TextId opensNoMore { 231 }, lacksObject { 232 }, showsNothing { 233 }, takesOther { 234 };
constexpr TextId wasNotRead { 235 }, isOfOtherKind { 236 }, isNeeded { 237 }, namesNothing { 241 };
// Remarks on an open object
constexpr TextId partIsOutdated { 238 }, partHasMoved { 239 }, partIsGone { 240 };
constexpr Style nameStyle // with the names in a list below it
    = WS_TABSTOP | WS_VSCROLL | CBS_SIMPLE | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS | CBS_AUTOHSCROLL;
}

extern DialogResource const openObjectDialog, saveObjectDialog; // beside the code that fills them
extern ResourceTables const libraryDialogs;
