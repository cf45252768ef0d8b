/*
 * Paints the fields of a Gridsheet in the control's own window. Once GetChildren has something,
 * WindowProc handles the grid's question about painting and WM_PAINT itself and leaves other
 * messages to VisualControl. A change of DataObject ends in ShowAnew, which drops what is shown
 * and asks for the content again.
 */
#include "controls/GridsheetObject.h"

#include "KVUDO90.h"
#include "controls/ClassChoices.h"
#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/PropertyList.h"
#include "platform/gridsheet/Grid.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"

void GridsheetObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    OfferClasses(list, "DataObject", GetRuntime(), SystemType::GridsheetObject);
    auto const dataObject = list.FindEntry("DataObject"); // of a new form: saved with it
    // Without such an entry the name counts as empty, and the list is left as it is.
    if (auto const name = dataObject ? dataObject->GetValue() : ""; !name.empty() && IsUntitledName(name))
        dataObject->SetValue(ShownName(name));
}

void GridsheetObject::ShowAnew()
{
    attributes.As<GridsheetControlExtension>().shown = nullptr;
    FindNamedObjects();
    UpdateWindow(WindowNeed::content);
}

void GridsheetObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    if (variable.GetProperty() == Property::DataObject)
        ShowAnew();
}

LRESULT GridsheetObject::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    if (GetChildren().empty())
        return VisualControl::WindowProc(message, wParam, lParam);
    if (message == GridMessage::AskPainted)
        return SendMessage(host.surfaceWindow, message, this, lParam);
    if (message != WM_PAINT)
        return VisualControl::WindowProc(message, wParam, lParam);
    // The part is asked for before PaintFields, whose BeginPaint validates the update region. The
    // handles are drawn last, or the background fill would cover them.
    Rect const part = PartToPaint(message);
    PaintFields();
    host.DrawControlHandles(*this, part);
    return 0;
}

void GridsheetObject::PaintFields()
{
    PaintStruct paint;
    auto& context = BeginPaint(window, paint);
    FillRect(context, GetClientRect(window), SolidBrush(GetChildren().front()->GetAttributes().backColor));
    host.DrawShapesOn(*this, context);
    EndPaint(window, paint);
}
