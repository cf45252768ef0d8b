#include "controls/OleControlObject.h"

#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/system/DesktopDocuments.h"
#include "platform/values/Units.h"
#include "platform/windows/Input.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <utility>

namespace {

class DocumentUnit final : public UndoUnit {
public:
    DocumentUnit(OleControlObject& object, OleValue former, OleValue current)
        : control(object)
        , before(std::move(former))
        , after(std::move(current))
    {
    }
    bool Undo() override { return Show(before); }
    bool Redo() override { return Show(after); }
    bool ChangesLayout() const override { return true; }

private:
    using UndoUnit::Show;
    bool Show(OleValue const& value)
    {
        control.ShowDocument(value);
        return true;
    }

    OleControlObject& control;
    OleValue const before, after;
};

}

void OleControlObject::SetDocument(OleValue value)
{
    auto former = GetDocument();
    if (former == value)
        return;
    ShowDocument(value);
    if (auto* const undo = GetUndoManager(); undo && undo->IsAccepting())
        undo->Add(std::make_shared<DocumentUnit>(*this, std::move(former), std::move(value)));
}

void OleControlObject::ShowDocument(OleValue value)
{
    attributes.As<OleExtension>().document.value = std::move(value);
    host.modified = true;
    Repaint();
}

bool OleControlObject::OpenDocument()
{
    TakeChanges();
    if (!opened)
        opened.emplace(IsInherited() ? DesktopDocument::Use::look : DesktopDocument::Use::change);
    host.WatchDocuments();
    return opened->Open(GetDocument(), attributes.window);
}

void OleControlObject::TakeChanges()
{
    if (auto changed = opened ? opened->TakeChanges(GetDocument()) : nullptr)
        SetDocument(std::move(changed));
}

void OleControlObject::Repaint()
{
    if (attributes.window)
        InvalidateRect(attributes.window);
}

void OleControlObject::OnDataChanged()
{
    host.modified = true;
    Repaint();
}

void OleControlObject::OnNewSize(Size size)
{
    UndoSuspension const suspension(GetUndoManager());
    SetPropertyLong(Property::Width, vmConvertUnits(size.width, UnitCode::PixelsToUnitsAcross));
    SetPropertyLong(Property::Height, vmConvertUnits(size.height, UnitCode::PixelsToUnitsDown));
    host.modified = true;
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

OleControlObject* AsOleControl(ControlObject* object) { return dynamic_cast<OleControlObject*>(object); }
