/*
 * Holds the document of an OLE control, opens it and takes over what is changed there. SetDocument
 * and ShowState change it in steps, with DocumentState objects that are put away when replaced and
 * taken back for Undo. OpenDocument and TakeChanges work on an OpenedDocument, which one control
 * owns and another can take over. Both ways end in ShowDocument, which stores the value and
 * repaints.
 */
#include "controls/OleControlObject.h"

#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/system/DesktopDocuments.h"
#include "platform/values/Units.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <typeinfo>
#include <utility>

namespace {

class DocumentUnit final : public UndoUnit {
public:
    DocumentUnit(OleControlObject& object, Ref<DocumentState> former, Ref<DocumentState> current)
        : control(object)
        , before(std::move(former))
        , after(std::move(current))
    {
    }
    bool Undo() override { return control.ShowState(before); }
    bool Redo() override { return control.ShowState(after); }
    bool ChangesLayout() const override { return true; }

private:
    OleControlObject& control;
    Ref<DocumentState> const before, after;
};

}

bool OleControlObject::HasDocumentOfAncestor() const
{
    auto const key = GetPropertyText(Property::BinaryKey); // a placed user object can have its own
    // If the object is not inherited, an empty key does not count, even when the ancestor's is
    // empty, too.
    return IsInherited()
        || (!key.empty()
            && key == GetSymbol().GetAncestorType()->FindVariable(Property::BinaryKey)->GetValueText());
}

void OleControlObject::SetDocument(OleValue value)
{
    if (GetDocument() == value)
        return;
    auto* const undo = GetUndoManager();
    if (!undo || !undo->IsAccepting())
        return ShowDocument(std::move(value));
    // The document can have been changed without a state, so one that no longer fits is replaced,
    // and Undo goes back to what was really there.
    if (!state || !state->Is(GetDocument()))
        state = std::make_shared<DocumentState>(GetDocument());
    // The former is kept here because ShowState exchanges the member for the new one.
    auto const former = state, next = std::make_shared<DocumentState>(std::move(value));
    std::ignore = ShowState(next);
    undo->Add(std::make_shared<DocumentUnit>(*this, former, next));
}

bool OleControlObject::ShowState(Ref<DocumentState> const& next)
{
    // Taken back before anything else changes, so that a failure leaves the shown document and the
    // state as they were.
    if (!next->TakeBack())
        return false;
    ShowDocument(next->Document());
    // The former is put away only once the new one is shown, and not when both are the same.
    if (auto const former = std::exchange(state, next); former && former != next)
        former->PutAway();
    return true;
}

void OleControlObject::ShowDocument(OleValue value)
{
    attributes.As<OleExtension>().document.value = std::move(value);
    host.SetModified();
    Repaint();
}

bool OleControlObject::OpenDocument()
{
    // First, so that Open gets the document with what has already been changed.
    TakeChanges();
    // One that this control owns is used again. A document of the ancestor is opened only to be
    // looked at.
    if (!OwnsOpened())
        opened = owned = std::make_shared<OpenedDocument>(
            HasDocumentOfAncestor() ? DesktopDocument::Use::look : DesktopDocument::Use::change, *this);
    host.WatchDocuments();
    return owned->Open(GetDocument(), attributes.window);
}

bool OleControlObject::TakeChanges()
{
    auto const changed = OwnsOpened() ? owned->TakeChanges(GetDocument()) : nullptr;
    if (!changed)
        return false;
    // No step: nobody sees what Undo would take back there, and Redo would lose those that are undone.
    if (state && state->Is(GetDocument()))
        state->Follow(changed);
    // Only now, for the comparison above needs the document as it was before.
    ShowDocument(changed);
    return true;
}

void OleControlObject::GoOnWith(std::weak_ptr<OpenedDocument> const& other, OleValue const& copied)
{
    auto const document = other.lock();
    if (!document || document->owner->GetDocument() != copied) // it was copied before the program changed it
        return;
    opened = document;
    // This takes the document over if the other control has lost its window. Otherwise that one
    // keeps it, and this one lets go.
    if (OwnsOpened())
        host.WatchDocuments();
    else
        opened.reset();
}

bool OleControlObject::OwnsOpened()
{
    auto const document = opened.lock();
    // More than a question: a document whose owner has no window any more passes to this control,
    // and the former owner is left with null.
    if (document && document->owner != this && !IsWindow(document->owner->attributes.window)) {
        owned = std::exchange(document->owner->owned, nullptr); // it was cut, or its paste undone
        owned->owner = this;
        owned->ReadAgain();
    }
    return document && document->owner == this;
}

void OleControlObject::Repaint()
{
    if (attributes.window)
        InvalidateRect(attributes.window);
}

void OleControlObject::OnDataChanged()
{
    host.SetModified();
    Repaint();
}

void OleControlObject::OnNewSize(Size size)
{
    // Holds to the end of the method, so that neither property adds a step.
    UndoSuspension const suspension(GetUndoManager());
    SetPropertyLong(Property::Width, vmConvertUnits(size.width, UnitCode::PixelsToUnitsAcross));
    SetPropertyLong(Property::Height, vmConvertUnits(size.height, UnitCode::PixelsToUnitsDown));
    host.SetModified();
}

// Nothing here can show the properties of a component, or its help.
void OleControlObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    if (shown == Shown::withOthers || GetTypeCode() != SystemType::OleCustomControl)
        return;
    for (auto const& [name, text] : { std::pair("OLEControlProperties", TextId::OlePropertiesEntry),
             std::pair("OLEControlHelp", TextId::OleHelpEntry) })
        if (auto const entry = list.AddEntry(name, LoadString(text)))
            entry->Enable(false);
    if (auto const entry = list.AddEntry("OLEControlName", LoadString(TextId::OleNameEntry)))
        entry->SetValue(GetDocument() ? GetDocument()->name : "");
    for (auto const* const name : { "Default", "Cancel" })
        if (auto const entry = list.FindEntry(name))
            entry->Enable(false);
}

OleControlObject* AsOleControl(ControlObject* object)
{
    // The null check comes before typeid, which throws for a dereferenced null pointer. Only this
    // very class matches, so static_cast is enough.
    bool const is = object && typeid(*object) == typeid(OleControlObject); // it is asked of each control
    return is ? static_cast<OleControlObject*>(object) : nullptr;
}
