#pragma once

#include "platform/development/Environment.h"

#include <string>
#include <vector>

struct PrintEntry {
    std::string library, name; // with its extension
};
using PrintEntryList = std::vector<PrintEntry>;

// Reports show what is stored: they read the libraries anew, so unsaved changes of open painters are not in
// them.
extern "C" {
// Each entry begins on a page of its own. Answers 0, always.
int PW_Print(Environment&, Window parent, PrintEntryList const&, int copies);

// The object of a painter: 1 window, 2 menu, 3 user object, 4 application, 5 function.
void PW_DoPrintReport(Environment&, char const* name, char const* library, int painterKind, int copies);

int PW_PrintLibrary(
    Environment&, Window parent, char const* library); // its directory; 0: cancelled or failed

LRESULT PW_PrtQuitProc(Window, unsigned message, WPARAM, LPARAM); // of the window that cancels

// Takes the name into the list when it is one of those that have no type: pipelines, projects and queries.
void PW_PrintLibDirEnum(char const* entry, std::vector<std::string>& names);
}

void PrintScriptText(Environment&, Window parent, std::string_view title, std::string_view text);
