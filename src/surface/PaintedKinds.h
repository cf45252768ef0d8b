#pragma once

#include "platform/system/LibraryDialogs.h"

#include <string_view>

enum class KindCode;

// What opening and saving an object say and do by the kind of its painter.
struct PaintedKind {
    TypeCode type;
    EntryKind entryKind; // in the library dialogs
    TextId caption;
    TextId name;
    TextId opening;
    TextId saving;
    TextId isOpenElsewhere;
    TextId untitledPrefix;
    std::string_view dataExtension; // "BinaryKey" of an OLE control is the object's name with it
};
PaintedKind const& GetPaintedKind(KindCode);
