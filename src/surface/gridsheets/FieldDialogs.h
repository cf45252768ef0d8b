#pragma once

#include "platform/database/Tables.h"

class ControlObject;
class PainterRecord;

// The dialogs about a Gridsheet. A host can run them, too: their procedures are exported.

// A column of the SELECT that no field shows yet. None: the dialog was left.
std::optional<SelectedColumn> ChooseColumn(PainterRecord&, ControlObject const& gridsheet);

// The control of the one that is meant. Null: the dialog was left.
ControlObject* AskForMasterOrDetail(PainterRecord&);

void AskForBandHeight(PainterRecord&); // of the band in which the current object lies
void AskForHeadingText(PainterRecord&); // of the current object
void AskForUpdateTable(PainterRecord&);
void AskForCriteria(PainterRecord&); // which columns ask for a value when rows are retrieved
