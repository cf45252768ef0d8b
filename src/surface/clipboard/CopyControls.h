#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Handles.h"
#include "surface/clipboard/TypedScripts.h"
#include "symbols/PropertyValues.h"

class ControlObject;
class OleObject;
class PainterRecord;
struct OpenedDocument;

// A control as it was when it was copied. Nothing in it refers to its painter.
struct CopiedControl {
    std::string name; // empty: it gets a new one
    ClassRef ancestor;
    std::string ancestorName; // which tells the developer what is gone
    Point place; // in its container
    PropertyValues values; // where it differs from the ancestor
    std::vector<ScriptDefinition> scripts;
    std::vector<TypedScript> typed;
    std::vector<CopiedControl> children;
    Ref<OleObject const> document; // of an OLE control
    std::weak_ptr<OpenedDocument> opened; // while a program shows it
    std::string band; // of a Gridsheet, in which it lay
    std::string gridsheet; // the control of a form that shows that one
    Point origin; // of that band in the form
    bool followsText = false; // the name of a menu item
    EntryId newGridsheet; // that it shows, of a form that was never saved: its name is no good elsewhere
};

// The class from which a copy of a control is made, and where the control differs from it. With an inherited
// control that is all that its ancestors have changed, too.
ClassRef OriginOfCopy(ControlObject const&);
PropertyValues ValuesOfCopy(ControlObject const&);
// Of a form's Gridsheet none: the copy is a control that shows the same one.
std::vector<ControlObject const*> ChildrenOfCopy(ControlObject const&);
Ref<OleObject const> DocumentOf(ControlObject const&);

CopiedControl CopyControl(PainterRecord const&, ControlObject const&); // with all that lies in it
void AddScripts(PainterRecord const&, ClassRef copy, CopiedControl const&);

// What the clip store keeps for the format `controlsClip`.
struct ControlClip {
    std::vector<CopiedControl> controls; // in the order of the control list
    bool holdsTabPages = false; // and nothing else: only a tab control can take them
};

[[nodiscard]] bool CopySelection(PainterRecord const&); // false: the clipboard is in use
