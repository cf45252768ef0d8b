#pragma once

#include "painted/BesideEntry.h"

#include <vector>

class Library;
class PainterRecord;

// What is saved beside the text of an object: in "w_a.bin" what its OLE controls hold, in "app.rec" an
// application's icon and fonts. An entry that has not changed here stays as it is: another program may have
// changed it, and what nobody can read is not lost.

void NoteBesideEntries(PainterRecord&); // after opening; tells what is damaged

// Another program has changed what a save would replace.
struct NewerBesideEntry {
    BesideEntry PainterRecord::*entry;
    std::size_t stored;
};
// The documents belong to the text: whoever replaces a newer one replaces them, too.
std::vector<NewerBesideEntry> FindNewerBesideEntries(PainterRecord&, bool isTextNewer);

void AcceptStoredBesideEntries(PainterRecord&); // whatever they are: the next save replaces them
void SetOleKeys(PainterRecord&); // before the text is written: each control tells where its document lies

enum class BesideResult { stored, lacksDocuments, failed };
[[nodiscard]] BesideResult StoreBesideEntries(PainterRecord&, Library&);
