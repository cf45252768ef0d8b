#pragma once

#include "platform/runtime/controls/OleObjects.h"

// Documents of OLE controls come from files, and the programs of the desktop open them.

// Asks for a file. Null: the developer changed his mind, or it cannot be taken in, and he knows why.
OleValue vmOleChoose(Window owner);

// The program gets a copy in a file of its own. Pictures, plain texts and office documents open at once, for
// others the developer is asked. False: there is no program for it, it is itself a program or starts one, or
// it has no name.
bool vmOleOpen(OleValue const&, Window owner);
OleValue vmOleChanged(OleValue const&); // what was saved in that copy since; null: nothing

void vmOleForgetCopies(); // that nobody has touched for a week: a program need not hold open what it shows

constexpr TextId documentNotRead { 207 }, documentToOpen { 208 }; // for tests
