/*
 * Keeps the attribute block of a control, its window and its property list in line.
 * OnPropertyChanged lets Apply write a change to the block, UpdateWindow do what the window then
 * needs, and FollowUp see to other properties that depend on it. BeginPropertyChange and
 * EndPropertyChange enclose several changes, and the window gets its place at the end. Kinds
 * without a window are painted by the host, which has to be told where they were and where they
 * are. Messages are offered to the host before the control sees them.
 */
#include "controls/VisualControl.h"

#include "KVUDO90.h"
#include "controls/ControlHost.h"
#include "controls/ControlStyles.h"
#include "controls/DefaultSize.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/ControlPainting.h"
#include "platform/values/Literals.h"
#include "platform/values/Units.h"
#include "platform/values/Value.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "symbols/ValueTexts.h"

#include <utility>

namespace {

// In place of the procedure of a window inside a control.
LRESULT UntouchedPart(Window part, unsigned message, WPARAM wParam, LPARAM lParam)
{
    // LeaveMouseToPainter has put the former procedure into the user data.
    auto const own = reinterpret_cast<WNDPROC>(GetWindowLong(part, GWL_USERDATA));
    // Windows then looks for the mouse in the window beneath, which is the control, and its
    // WindowProc offers the message to the host.
    return message == WM_NCHITTEST ? LRESULT { HTTRANSPARENT }
                                   : CallWindowProc(own, part, message, wParam, lParam);
}

void LeaveMouseToPainter(Window part)
{
    // Without this test a second call would store UntouchedPart as the former procedure, and it
    // would call itself without end.
    if (reinterpret_cast<WNDPROC>(GetWindowLong(part, GWL_WNDPROC)) != UntouchedPart)
        SetWindowLong(part, GWL_USERDATA, SetWindowLong(part, GWL_WNDPROC, &UntouchedPart));
}

}

VisualControl::~VisualControl() { VisualControl::DestroyControlWindow(); }

void VisualControl::InitDefaults()
{
    if (FindProperty(GetTypeCode(), Property::FaceName))
        KVWS_ObjectInitFonts(host.defaults, *this);
    ApplyDefaultBorder(host.defaults, *this);
    ApplyDefaultSize(*this);
    ApplyDefaultValues(host.defaults, *this);
}

// Properties

void VisualControl::OnPropertyChanged(IVariableSymbol const& variable)
{
    auto const word = variable.GetProperty();
    auto const* const property = FindProperty(GetTypeCode(), word);
    if (!property)
        return;
    // Has to come before Apply, as KeepPictures compares the new names with those still in the
    // block. While undo is suspended, the picture numbers stay as they are.
    if (word == Property::PictureName && FindProperty(GetTypeCode(), Property::ItemPictureIndex))
        if (auto const* const undo = GetUndoManager(); !undo || !undo->IsSuspended())
            pictureItems.KeepPictures(ParseStringList(variable.GetValueText()));
    Point const former { attributes.x, attributes.y };
    auto const need = Apply(word, PropertyValue(*property, variable.GetValueText()));
    UpdateWindow(need);
    // The host learns where the group box was. Within a bracket, or while no steps are accepted,
    // it is not told.
    if (parent && IsGroupBox(attributes) && !changing && former != Point { attributes.x, attributes.y })
        if (auto const* const undo = GetUndoManager(); undo && undo->IsAccepting())
            host.OnGroupBoxMoved(*this, former);
    if (need == WindowNeed::place || need == WindowNeed::repaint)
        host.ResetStatusLine(); // it tells place and size
    FollowUp(word);
}

WindowNeed VisualControl::Apply(PropertyWord property, Value const& value)
{
    // Within a bracket the change needs no painting here: BeginPropertyChange has seen to the
    // former place, and EndPropertyChange sees to the new one.
    if (changing || HasControlWindow(GetTypeCode()) || attributes.window)
        return ApplyProperty(attributes, property, value).value_or(WindowNeed::nothing);

    // The surface paints anew where the shape was, and where it is now.
    auto next = attributes;
    // Tried on a copy, since the host has to see the block once with the former values and once
    // with the new ones. If nothing differs, nothing is painted.
    auto const need = ApplyProperty(next, property, value).value_or(WindowNeed::nothing);
    if (next == attributes)
        return need;
    host.InvalidatePaintedObject(*this);
    attributes = std::move(next);
    host.InvalidatePaintedObject(*this);
    return need;
}

void VisualControl::FindNamedObjects()
{
    // Set just for SettleStyles and cleared right after it, so the block does not hold on to the
    // instance.
    attributes.classInfo = vmCreateDefaultInstance(GetRuntime(), GetClassRef()); // it tells the library
    KindOf(GetTypeCode()).SettleStyles(attributes);
    attributes.classInfo = nullptr;
}

void VisualControl::FollowUp(PropertyWord property)
{
    switch (property) {
    case Property::Visible:
        ShowOrHide();
        break;
    case Property::BringToTop:
        host.InvalidateWindowOrder(*this);
        break;
    case Property::Text:
        FitWidthToText();
        break;
    case Property::Accelerator:
        accelerator.ShowValue();
        break;
    case Property::Item:
    case Property::ItemPictureIndex:
        pictureItems.ShowValue();
        break;
    case Property::LineStyle:
        // Any style but 0 makes the line one pixel thick, converted to units; 0 leaves the
        // thickness alone.
        if (GetPropertyLong(property) != 0) // only thin lines can be broken
            SetPropertyLong(Property::LineThickness, vmConvertUnits(1, UnitCode::PixelsToUnitsDown));
        break;
    default:
        break;
    }
}

// So wide that its text can be read whole.
static int WidthForText(AttributeBlock const& block)
{
    Window const window = block.window;
    int const width = GetWindowRect(window).Width(), frame = width - GetClientRect(window).Width();
    // Buttons answer this message themselves. For other kinds the text is measured.
    if (Size ideal; SendMessage(window, BCM_GETIDEALSIZE, 0, &ideal))
        return ideal.width + frame;
    WindowContext context(window);
    SelectObject(context, ControlFont(block.font));
    Rect text, room = GetClientRect(window);
    DrawText(context, block.text, text, DT_CALCRECT | DT_NOPREFIX);
    // An edit field answers with the rectangle of its text; for others the client area stays. A
    // text of 80 in a window of 100 with a room of 90 needs 80 + 100 - 90 = 90.
    SendMessage(window, EM_GETRECT, 0, &room);
    return text.Width() + width - room.Width();
}

void VisualControl::FitWidthToText()
{
    if (!attributes.window || IsMainObject() || GetTypeCode() == SystemType::MultiLineEdit)
        return;
    // Only widens: a shorter text leaves the width as it is. The comparison is in pixels, the
    // property in units.
    if (int const needed = WidthForText(attributes); needed > attributes.width)
        SetPropertyLong(Property::Width, vmConvertUnits(needed, UnitCode::PixelsToUnitsAcross));
}

void VisualControl::BeginPropertyChange()
{
    // From here on UpdateWindow leaves the place alone, and the host paints where the control was.
    changing = true;
    host.InvalidatePaintedObject(*this);
    BracketChange(UpdateBracketUnit::Side::Begin);
}

void VisualControl::EndPropertyChange()
{
    changing = false;
    // Makes up for the places that UpdateWindow passed over since the beginning.
    ApplyGeometry();
    BracketChange(UpdateBracketUnit::Side::End);
}

void VisualControl::BracketChange(UpdateBracketUnit::Side side)
{
    // Undo and redo run the two methods above again through UpdateBracketUnit, which must not add
    // further steps.
    if (auto* const undo = GetUndoManager(); undo && undo->IsAccepting())
        undo->Add(std::make_shared<UpdateBracketUnit>(*this, side));
}

// Window

bool VisualControl::CreateControlWindow(Window container)
{
    // A window that is already there is kept, so a second call creates none.
    if (!attributes.window && !vmCreateControlWindow(attributes, container))
        return false;
    if (attributes.bringToTop)
        SetWindowPos(attributes.window, HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    // A window that is bound already must not be subclassed twice.
    if (BoundWindow() != attributes.window)
        BindWindow();
    return true;
}

void VisualControl::BindWindow()
{
    SubclassWindowObject(attributes.window);
    vmUpdateControlWindow(attributes, WindowNeed::place);
    // Windows inside the control, such as the edit field of a drop-down list, would otherwise take
    // the mouse for themselves.
    for (Window part = GetWindow(window, GW_CHILD); part; part = GetWindow(part, GW_HWNDNEXT))
        LeaveMouseToPainter(part);
    bool const isAlwaysSeen = host.showInvisibles || IsMainObject();
    if (isAlwaysSeen && !IsTabPage()) // a tab shows its pages when all have their windows
        ShowOrHide();
}

void VisualControl::DestroyControlWindow()
{
    // Ends the binding before the window goes, so that its last messages do not come to
    // WindowProc.
    UnsubclassWindowObject();
    if (auto const former = std::exchange(attributes.window, {}))
        DestroyWindow(former);
}

void VisualControl::ReplaceWindow()
{
    Window const former = attributes.window;
    if (!former || !vmCreateControlWindow(attributes, GetParent(former)))
        return;
    // Puts the new window right behind the former one, which has to exist until then. Once that is
    // destroyed, the new one has its place in the order.
    SetWindowPos(attributes.window, former, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    BindWindow();
    DestroyWindow(former);
}

void VisualControl::UpdateWindow(WindowNeed need)
{
    // Only a new place waits while changes are enclosed by a bracket; other needs are met at once.
    if (need == WindowNeed::newWindow)
        ReplaceWindow();
    else if (need != WindowNeed::place)
        vmUpdateControlWindow(attributes, need);
    else if (attributes.window && !changing)
        ApplyGeometry();
}

void VisualControl::ApplyGeometry()
{
    auto const resize = [&](Window shown) {
        SetWindowPos(
            shown, {}, 0, 0, attributes.width, attributes.height, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    };
    if (IsMainObject()) { // it stays where the painter shows it
        resize(host.surfaceWindow);
        resize(attributes.window);
    } else {
        vmUpdateControlWindow(attributes, WindowNeed::place);
    }
    host.InvalidatePaintedObject(*this); // its handles lie elsewhere
}

void VisualControl::ShowOrHide()
{
    bool const shown = host.IsShown(*this) || IsMainObject();
    // SW_SHOWNA shows the window without activating it.
    if (attributes.window)
        ShowWindow(attributes.window, shown ? SW_SHOWNA : SW_HIDE);
    // Without a window, or where the ground shows through, the surface itself has to be painted.
    if (!attributes.window || ShowsGround(attributes))
        host.InvalidatePaintedObject(*this);
}

Rect VisualControl::PartToPaint(unsigned message) const
{
    auto const stale = message == WM_PAINT ? GetUpdateRect(window) : std::nullopt;
    // The update rectangle counts from the client area and is moved to the screen, to match what
    // GetWindowRect gives.
    return stale ? stale->Offset(ClientToScreen(window, {})) : GetWindowRect(window);
}

LRESULT VisualControl::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // What the host takes ends here, so the control does not react to it.
    if (host.RouteMouse(window, message, lParam))
        return 0;
    switch (message) {
    case WM_ACTIVATE:
    case WM_SETFOCUS:
        return 0; // the keyboard is the painter's
    case WM_MOUSEWHEEL: // and so is the wheel
        return SendMessage(GetParent(window), message, wParam, lParam);
    case WM_PAINT:
    case WM_NCPAINT: {
        // Asked before the base paints, since painting empties the update region.
        Rect const part = PartToPaint(message);
        auto const result = ControlObject::WindowProc(message, wParam, lParam);
        if (message == WM_NCPAINT)
            vmDrawBorder(attributes);
        // Comes last, or the control would paint over its handles.
        host.DrawControlHandles(*this, part);
        return result;
    }
    case WM_WINDOWPOSCHANGING: // a drop-down list would close
        if (!IsMainObject()) {
            // Whatever size is asked for, the one in the block wins; the place stays as asked.
            RecordAt<WindowPos>(lParam)->width = attributes.width;
            RecordAt<WindowPos>(lParam)->height = attributes.height;
        }
        return 0;
    case WM_NCDESTROY:
        // Windows is already destroying it, perhaps along with its parent, so DestroyControlWindow
        // must find no handle.
        attributes.window = {};
        [[fallthrough]];
    default:
        return ControlObject::WindowProc(message, wParam, lParam);
    }
}

bool VisualControl::OnReflectedMessage(unsigned message, WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    if (message == WM_DRAWITEM) {
        vmDrawControlItem(attributes, *RecordAt<DrawItemStruct>(lParam));
        return true;
    }
    // The WM_CTLCOLOR messages follow one another without a gap, so two comparisons cover them.
    if (message < WM_CTLCOLORMSGBOX || message > WM_CTLCOLORSTATIC)
        return false;
    // Push buttons have no colours: round their corners the container is seen.
    auto const& coloured
        = message == WM_CTLCOLORBTN && parent ? parent->GetAttributes() : std::as_const(attributes);
    // Windows expects the handle of the brush as the result.
    result = Parameter(vmControlColorBrush(coloured, *RecordAt<DeviceContext>(wParam))).value;
    return true;
}

// Property list

void VisualControl::GetProperties(PropertyList& list, Shown shown)
{
    if (IsVisualUserObject())
        for (auto const* const place : { "X", "Y" })
            if (auto const entry = list.FindEntry(place))
                entry->Enable(false);
    if (!IsMainObject())
        nameProperty.GetProperties(list, shown);
    accelerator.GetProperties(list, shown);
    pictureItems.GetProperties(list, shown);
}

void VisualControl::SetProperty(PropertyEntry& entry)
{
    // The entry is offered to each part; pictureItems, for one, passes over an entry that is not
    // its own.
    nameProperty.SetProperty(entry);
    accelerator.SetProperty(entry);
    pictureItems.SetProperty(entry);
}

void VisualControl::OnTypeNameChanged(ITypeSymbol const& type)
{
    ControlObject::OnTypeNameChanged(type);
    UpdateWindow(WindowNeed::repaint); // some kinds show their name
    nameProperty.ShowValue();
}
