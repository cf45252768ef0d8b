#pragma once

#include <string>

class ControlObject;

// What tab-order mode edits.
struct TabOrder {
    ControlObject* container = nullptr; // its controls are numbered; null: those on the painted object
    ControlObject* item = nullptr; // whose number is being typed
    std::string digits;
};
