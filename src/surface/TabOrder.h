#pragma once

#include <string>

class ControlObject;

// What tab-order mode edits.
struct TabOrder {
    ControlObject* container = nullptr; // its controls are numbered; null: those on the painted object
    ControlObject* item = nullptr; // whose number is being typed
    std::string digits;
};

// A new control comes after the one that stands before it when the container is read like a page. Kinds that
// are not for the keyboard keep 0.
void AssignNewTabOrder(ControlObject&);
void RenumberTabOrder(ControlObject& container); // 10, 20, 30 in the order that they have
