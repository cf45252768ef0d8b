#pragma once

struct PaintedKind;

extern PaintedKind const windowKind, formKind, functionKind, applicationKind, menuKind, gridsheetKind,
    structureKind;
extern PaintedKind const userObjectKind; // with a face
extern PaintedKind const classKind; // a user object without one
extern std::span<PaintedKind const* const> const paintedKinds; // all of them
