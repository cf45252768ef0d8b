#pragma once

class Library;
class PainterRecord;

// What the OLE controls of an object hold lies beside it in the library, in the entry "w_a.bin". Each control
// tells in its properties where. Those that are inherited have theirs beside the ancestor.

void SetOleKeys(PainterRecord&); // before the source text is written
[[nodiscard]] bool SaveOleData(PainterRecord const&, Library&);
