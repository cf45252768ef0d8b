#pragma once

#include "platform/runtime/controls/OleObjects.h"

// Documents of OLE controls come from files, and the programs of the desktop open them.

// Asks for a file. Null: the developer changed his mind, or it cannot be taken in, and he knows why.
OleValue vmOleChoose(Window owner);

// The program gets a copy in a file of its own. False: there is no program for it, it is itself a program or
// starts one, or it has no name.
bool vmOleOpen(OleValue const&);
OleValue vmOleChanged(OleValue const&); // what was saved in that copy since; null: nothing

constexpr TextId documentNotRead { 207 }; // for tests
