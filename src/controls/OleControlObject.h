#pragma once

#include "controls/DocumentState.h"
#include "controls/VisualControl.h"
#include "platform/system/DesktopDocuments.h"

// Holds a document. It is no property, but is saved beside them and can be undone like one.
class OleControlObject final : public VisualControl {
public:
    using VisualControl::VisualControl;

    OleValue const& GetDocument() const { return attributes.As<OleExtension>().document.value; }
    void SetDocument(OleValue); // one step to undo
    bool HasDocumentOfAncestor() const; // which stays as it is, and follows the one there
    void ShowDocument(OleValue); // no step: it is one that runs, or a new control gets what it begins with

    [[nodiscard]] bool ShowState(Ref<DocumentState> const&); // for the steps. False: it is not there any more

    // In a program of the desktop. The control takes over what is saved there. False: no program opens it.
    bool OpenDocument();
    bool TakeChanges(); // false: there were none

    // What programs that show the document tell.
    void Repaint();
    void OnDataChanged();
    void OnNewSize(Size);

    void GetProperties(PropertyList&, Shown) override;

private:
    std::optional<DesktopDocument> opened;
    Ref<DocumentState> state; // what the next step leads back to, if it still is the present document
};

OleControlObject* AsOleControl(ControlObject*); // null: it is none
