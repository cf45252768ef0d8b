#pragma once

#include "controls/GridsheetColumns.h"

class ControlObject;
class PainterRecord;

// The SELECT of a Gridsheet that is painted, and the table to which its changes go.

std::vector<ControlObject*> ColumnFieldsOf(ControlObject const& gridsheet); // of all its bands

// The table that has its whole key among the columns: the present one, else the first. Its columns can be
// typed in, those of other tables cannot. False: there is no such table, and nothing can be typed.
bool ChooseUpdateTable(PainterRecord&, ControlObject& gridsheet);
// The same with a given table. False: it lacks its key, and nothing has changed.
bool SetUpdateTable(PainterRecord&, ControlObject& gridsheet, std::string_view table);

// Why no changes can go to that table, after the system's text for it. Without a name: to the first one.
std::string DescribeMissingKey(
    PainterRecord const&, ControlObject const& gridsheet, TextId refusal, std::string_view table = {});

// Takes over another SELECT. What is drawn stays, except for fields of columns that are gone; the developer
// is asked before. False: nothing has changed.
bool ChangeSelect(PainterRecord&, ControlObject& gridsheet, std::string const& select);

void EditSelect(PainterRecord&, ControlObject& gridsheet); // asks for its text
