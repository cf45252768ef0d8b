#pragma once

#include "platform/runtime/Scripts.h"
#include "platform/windows/Types.h"
#include "symbols/PropertyValues.h"

class PainterRecord;

struct CopiedEvent {
    ScriptPrototype prototype;
    std::optional<std::string> text;
};

// A control as it was when it was copied. Nothing in it refers to its painter.
struct CopiedControl {
    std::string name;
    ClassRef ancestor;
    Point place; // in its container
    bool isGround;
    PropertyValues values; // where it differs from the ancestor
    std::vector<CopiedEvent> events;
    std::vector<CopiedControl> children;
};

// What the clip store keeps for the format `controlsClip`.
struct ControlClip {
    std::vector<CopiedControl> controls; // in the order of the control list
    bool holdsTabPages = false; // and nothing else: only a tab control can take them
};

[[nodiscard]] bool CopySelection(PainterRecord const&); // false: the clipboard is in use
