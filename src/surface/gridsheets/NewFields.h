#pragma once

#include "platform/drawing/Fonts.h"
#include "surface/adding/AddControl.h"
#include "surface/gridsheets/FieldLayout.h"
#include "surface/gridsheets/UpdateTable.h"

// Makes the fields of a Gridsheet, all of them one step to undo. Lengths are in units, as the properties hold
// them.
class NewFields {
public:
    NewFields(PainterRecord&, ControlObject& gridsheet, FieldLayout);

    // Named after its column as far as a name allows it. It has its place in the tab order only if somebody
    // can type in it. Null as with all controls.
    ControlObject* AddColumn(SelectedColumn const&, Rect place, int tabOrder);
    ControlObject* AddHeading(ControlObject const& column, ControlObject& band, Rect place);

    int WidthOf(SelectedColumn const&) const; // so that its values can be read
    int WidthOfHeading(SelectedColumn const&) const;
    int HeightOfLine() const;

private:
    PainterRecord& painter;
    ControlObject& gridsheet;
    FieldLayout const layout;
    UpdateTable const table;
    LogFont const columnFont, headingFont; // as the application wants them
    NewControls controls;
};

// For a field and, with the end of a heading, for the text above it, in a Gridsheet or beside a field of it.
std::string FreeFieldName(ControlObject const& gridsheetOrField, std::string_view column);

// "emp_first_name": "Emp First Name"
std::string HeadingText(std::string_view column, std::string_view between = " ");
