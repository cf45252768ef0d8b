#pragma once

#include <string>

class EditedEntry;
class Library;
class PainterRecord;

// What the OLE controls of an object hold lies beside it in the library, in the entry "w_a.bin". Each control
// tells in its properties where.

// The object had the former name until now.
void RenameOleKeys(PainterRecord&, std::string const& formerName);

// Takes the data along when the object comes from another entry. False: the controls have lost theirs.
[[nodiscard]] bool SaveOleData(PainterRecord const&, Library&, EditedEntry const* origin);
