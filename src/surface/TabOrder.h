#pragma once

class ControlObject;

// A new control comes after the one that stands before it when the container is read like a page. Kinds that
// are not for the keyboard keep 0.
void AssignNewTabOrder(ControlObject&);
void RenumberTabOrder(ControlObject& container); // 10, 20, 30 in the order that they have
