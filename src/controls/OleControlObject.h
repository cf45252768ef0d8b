#pragma once

#include "controls/DocumentState.h"
#include "controls/VisualControl.h"
#include "platform/system/DesktopDocuments.h"

class OleControlObject;

// A document that a program of the desktop shows, with the control that takes what is saved there.
struct OpenedDocument : DesktopDocument {
    OpenedDocument(Use use, OleControlObject& control)
        : DesktopDocument(use)
        , owner(&control)
    {
    }
    OleControlObject* owner;
};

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
    std::weak_ptr<OpenedDocument> GetOpened() const { return opened; }
    // With that of the control that it was copied from, if that was cut.
    void GoOnWith(std::weak_ptr<OpenedDocument> const&, OleValue const& copied);

    // What programs that show the document tell.
    void Repaint();
    void OnDataChanged();
    void OnNewSize(Size);

    void GetProperties(PropertyList&, Shown) override;

private:
    bool OwnsOpened(); // also from now on, when the control that had it is gone

    std::weak_ptr<OpenedDocument> opened; // also while a copy owns it, which undo can take back
    Ref<OpenedDocument> owned;
    Ref<DocumentState> state; // what the next step leads back to, if it still is the present document
};

OleControlObject* AsOleControl(ControlObject*); // null: it is none
