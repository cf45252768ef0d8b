/*
 * Keeps the window that is being designed in step with what its type, border and title bar allow,
 * while the surface stands in for it on the screen. A changed property reaches OnPropertyChanged,
 * which for a new type first fits the MDI client and sets the first values, then clears what the
 * rules forbid and enables the entries of the property list to match. A stored size includes the
 * frame, so CreateControlWindow takes the frame off once, with sizeComputed as the mark. The
 * colour of the MDI client is held here, with an entry and an undo unit of its own.
 */
#include "controls/WindowObject.h"

#include "KVUDO90.h"
#include "controls/ClassChoices.h"
#include "controls/ControlHost.h"
#include "controls/ControlStyles.h"
#include "controls/DefaultSize.h"
#include "controls/SetterUnit.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/values/Units.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"
#include "symbols/SymbolAttributeServer.h"
#include "symbols/ValueTexts.h"

#include <cstdint>
#include <limits>
#include <utility>

WindowObject::WindowObject(ControlHost& painter, ClassRef ref, AttributeBlock block)
    : VisualControl(painter, ref, std::move(block))
{
    // A client that already belongs to the window supplies its colour; without one, the default of
    // the member stays.
    auto* const types = host.services.GetService<SymbolAttributeServer>();
    if (auto const client = types->GetClassType(FindMdiClient()))
        mdiClientColor = static_cast<Colour>(client->FindVariable(Property::BackColor)->GetLong().value());
}

void WindowObject::InitDefaults()
{
    ApplyDefaultSize(*this);
    SetPropertyLong(Property::BackColor, static_cast<int>(host.defaults.Colours(ColourGroup::windows).back));
    SetPropertyText(Property::Title, LoadString(TextId::UntitledWindow));
    // The default size counts as that of the client area. Without this mark CreateControlWindow
    // would take the frame off it.
    attributes.sizeComputed = true;
}

// Window

bool WindowObject::CreateControlWindow(Window surface)
{
    attributes.window = surface;
    // The mark is set as it is read, so a second call cannot take the frame off again.
    if (!std::exchange(attributes.sizeComputed, true))
        TakeFrameOff();
    return true;
}

static Size FrameOf(AttributeBlock const& window)
{
    auto const* const own = std::get_if<WindowExtension>(&window.extension); // hosts may ask about any block
    bool const hasMenu = own && !own->menuName.empty();
    // Asked for an empty client area, this gives the frame alone, with room for a menu where there
    // is one.
    return vmWindowSizeForStyle({}, window.style, window.exStyle, hasMenu);
}

Size KVWS_GetMainObjectSize(AttributeBlock const& window)
{
    Size const frame = FrameOf(window);
    // The limits apply before the edges go: with edges of 16, a whole of 40000 gives 32767 - 16 =
    // 32751, and one of 10 gives 0, not -6.
    auto const inside = [](int whole, int edges) {
        constexpr int largest = std::numeric_limits<std::int16_t>::max();
        return std::max(std::clamp(whole, 0, largest) - edges, 0);
    };
    return { inside(window.width, frame.width), inside(window.height, frame.height) };
}

Size WindowObject::FrameSize() const
{
    Size const frame = FrameOf(attributes);
    return { vmConvertUnits(frame.width, UnitCode::PixelsToUnitsAcross),
        vmConvertUnits(frame.height, UnitCode::PixelsToUnitsDown) };
}

// A stored size is that of the whole window. It is counted in units, and below 0 if need be, so that saving
// finds back to it.
void WindowObject::TakeFrameOff()
{
    Size const frame = FrameSize();
    // While undo is suspended, OnPropertyChanged leaves the rules alone, and the developer gets no
    // step to undo for a mere change of measure.
    UndoSuspension const unrecorded(GetUndoManager());
    SetPropertyLong(Property::Width, AddUnits(GetPropertyLong(Property::Width), -frame.width));
    SetPropertyLong(Property::Height, AddUnits(GetPropertyLong(Property::Height), -frame.height));
}

void WindowObject::UpdateWindow(WindowNeed need)
{
    if (need == WindowNeed::place)
        VisualControl::UpdateWindow(need);
    else if (need != WindowNeed::nothing) // its styles are not those of the surface
        host.InvalidatePaintedObject(*this);
}

// Properties

void WindowObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    if (auto const* const undo = GetUndoManager(); undo && undo->IsSuspended())
        return; // the class was read again
    switch (variable.GetProperty()) {
    case Property::WindowType:
        // The first values come before the clearing, since the border and title bar set here
        // decide what is possible below.
        ApplyWindowType();
        [[fallthrough]];
    case Property::Border:
    case Property::TitleBar:
        DropWhatIsImpossible();
        EnableEntries();
        break;
    case Property::BackColor: // the Gridsheets of a form share it
        for (auto const& control : GetChildren())
            for (auto const& gridsheet : control->GetChildren())
                if (gridsheet->GetTypeCode() == SystemType::GridsheetObject)
                    gridsheet->SetPropertyText(Property::BackColor, variable.GetValueText());
        break;
    default:
        break;
    }
}

void WindowObject::ApplyWindowType()
{
    FitMdiClient();
    // A rule without first values, such as that of the title, leaves the property as it is. For a
    // response window this switches border, title bar and control menu on, and resizing and the
    // two size boxes off.
    for (auto const& rule : windowRules)
        if (rule.first)
            SetPropertyLong(rule.property, rule.IsOnAtFirst(attributes));
}

void WindowObject::DropWhatIsImpossible()
{
    // One pass is enough because of the order of the table: when a popup loses its border, the
    // title bar is cleared first, and the later rules then find no title bar and clear the title
    // and the boxes.
    for (auto const& rule : windowRules) {
        if (rule.IsPossible(attributes))
            continue;
        auto const type = FindProperty(GetTypeCode(), rule.property)->type;
        auto const nothing = type == SimpleType::String ? "" : *ValueToText(type, Value(std::int64_t { 0 }));
        if (GetPropertyText(rule.property) != nothing)
            SetPropertyText(rule.property, nothing);
    }
}

ClassRef WindowObject::FindMdiClient() const
{
    auto const member = vmFindObject(GetRuntime(), host.entry, mdiClientName);
    // Another kind of member may bear the name, so the type decides.
    return vmGetSystemType(GetRuntime(), member) == SystemType::MdiClient ? member : ClassRef();
}

void WindowObject::FitMdiClient()
{
    // A client that no longer fits the type is hidden and held, a held one gets its name back, and
    // a frame without any gets a new one. A client already in place stays as it is.
    auto const client = FindMdiClient();
    if (!IsMdiFrame(attributes)) {
        auto const declared = host.services.GetService<SymbolAttributeServer>()->GetClassType(client);
        if (declared && declared->Hide())
            hiddenMdiClient = declared;
    } else if (hiddenMdiClient) {
        std::exchange(hiddenMdiClient, nullptr)->SetName(mdiClientName);
    } else if (!client) {
        std::ignore = vmCreateNestedClass(
            GetRuntime(), host.entry, mdiClientName, systemClass(SystemType::MdiClient), GetClassRef());
    }
}

void WindowObject::SetMdiClientColor(Colour colour)
{
    // SetProperty hands this method to the undo unit as its setter, so the entry in the list has
    // to be updated here and not by the caller.
    mdiClientColor = colour;
    host.SetModified();
    if (mdiClientColorEntry)
        mdiClientColorEntry->SetNumber(static_cast<int>(colour));
}

// Property list

void WindowObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    OfferClasses(list, "MenuName", GetRuntime(), SystemType::Menu);
    mdiClientColorEntry = list.AddEntry("MDIClientColor", LoadString(TextId::MdiClientColorEntry));
    if (mdiClientColorEntry)
        mdiClientColorEntry->SetNumber(static_cast<int>(mdiClientColor));
    entries.clear();
    // EnableEntries pairs entries and rules by index, so a rule whose entry is not found still
    // takes a place, as null.
    for (auto const& rule : windowRules)
        entries.push_back(list.FindEntry(FindProperty(GetTypeCode(), rule.property)->name));
    EnableEntries();
}

void WindowObject::EnableEntries()
{
    for (std::size_t i = 0; i < entries.size(); ++i)
        if (entries[i])
            entries[i]->Enable(windowRules[i].IsChoice(attributes));
    if (mdiClientColorEntry)
        mdiClientColorEntry->Enable(IsMdiFrame(attributes));
}

void WindowObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    if (&entry != mdiClientColorEntry.get())
        return;
    auto const chosen = entry.GetNumber();
    if (!chosen)
        return;
    auto const colour = static_cast<Colour>(*chosen);
    // The unit is given the old colour as it stands now, so it has to be made before the new one
    // is set.
    if (auto* const undo = GetUndoManager())
        undo->Add(std::make_shared<SetterUnit<WindowObject, Colour>>(
            *this, &WindowObject::SetMdiClientColor, GetMdiClientColor(), colour));
    SetMdiClientColor(colour);
}
