#pragma once

#include "platform/runtime/Types.h"

enum class KindCode;

// What opening an object says and does by the kind of its painter.
struct PaintedKind {
    TypeCode type;
    int caption; // texts
    int name;
    int opening;
    int isOpenElsewhere;
    int untitledPrefix;
};
PaintedKind const& GetPaintedKind(KindCode);
