#pragma once

#include "painted/GridsheetRoles.h"
#include "platform/values/ClassIds.h"

#include <string>

class ControlObject;
class PainterRecord;
struct PainterOpenRequest;
class Runtime;

// The Gridsheets that are edited together with their form. Each is an entry of its own, "f_order@1". In the
// control list it lies under the control that shows it, with its bands and fields.

// The name of one that another painter edits: the form cannot be opened meanwhile. Empty: there is none.
std::string FindOpenGridsheet(PainterRecord const&, PainterOpenRequest const&);

// A step after opening. One that is gone is told of, and the form goes without it.
bool OpenGridsheets(PainterRecord&, PainterOpenRequest const&);

bool LoadGridsheet(PainterRecord&, ControlObject& control); // false: it has none that could be edited
void LetGridsheetGo(PainterRecord&, ControlObject& control); // nothing can be undone then

// They show one row at a time: it is as high as the control, which is as large as the window when no other
// Gridsheet is there. Nobody has changed anything by that.
void FitFreeForms(PainterRecord&);

// A form with a grid is as large as there is room in the layout view, and as all that lies on it. The grid
// goes along to the edges that it has reached.
void FillViewWithGrid(PainterRecord&);

void NameShownGridsheets(PainterRecord&); // the controls show them under their present names
