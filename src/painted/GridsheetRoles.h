#pragma once

#include "platform/drawing/Handles.h"

#include <string_view>

class ControlObject;
class PainterRecord;

// What a Gridsheet of a form is there for; the name of its control tells. A control may have several bits.
namespace GridsheetRole {
enum Bit : unsigned {
    none = 0,
    freeForm = 1,
    grid = 2,
    masterOfMany = 4,
    masterOfOne = 8,
    detailOfOne = 16,
    detailOfMany = 32,
    master = masterOfMany | masterOfOne,
    detail = detailOfOne | detailOfMany,
};
}
unsigned RoleOf(std::string_view controlName);
unsigned RoleOf(ControlObject const& gridsheetControl);

ControlObject* FindByRole(PainterRecord const&, unsigned bits); // the first control with one of them; or null
ControlObject* FindLeading(PainterRecord const&); // the control that the others follow; null: there is none
ControlObject* GridsheetIn(ControlObject const& gridsheetControl); // null: it is not edited here
// That of a free form: nobody moves or sizes it. Beside a grid it lies where it was drawn.
bool FillsWindow(ControlObject const& gridsheetControl);

// The painted Gridsheet; on a form that of the current or selected object. Null: nobody has chosen any.
ControlObject* GridsheetChosen(PainterRecord const&);
// The one that commands mean: the chosen one, else the leading one. Null: there is none.
ControlObject* GridsheetMeant(PainterRecord const&);
ControlObject* GridsheetAt(PainterRecord const&, Point surface); // null: none lies there
