/*
 * Lets a user object behave by where it lies. As the main object it borrows the container as its
 * window, as a page it leaves place and visibility to its tab, and elsewhere it acts like another
 * control. A change of a page's text, label colours or picture goes to the tab's ArrangePages,
 * which comes back to FillTab with the room for the page.
 */
#include "controls/UserObjectObject.h"

#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/PropertyList.h"
#include "platform/development/UndoManager.h"
#include "platform/values/Units.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

void UserObjectObject::InitDefaults()
{
    VisualControl::InitDefaults();
    // The label that the object would have as a page starts with the colours of windows.
    auto const colours = host.defaults.Colours(ColourGroup::windows);
    SetPropertyLong(Property::TabBackColor, static_cast<int>(colours.back));
    SetPropertyLong(Property::TabTextColor, static_cast<int>(colours.text));
}

// Window

bool UserObjectObject::CreateControlWindow(Window container)
{
    if (!IsMainObject())
        return VisualControl::CreateControlWindow(container);
    // The window is not bound to this object, and by that HasSurface tells it from one that was
    // created here.
    attributes.window = container;
    UpdateWindow(WindowNeed::styles);
    return true;
}

void UserObjectObject::DestroyControlWindow()
{
    // A borrowed window is only forgotten, since the base would destroy it. The destructor comes
    // through here too.
    if (HasSurface())
        attributes.window = {};
    else
        VisualControl::DestroyControlWindow();
}

void UserObjectObject::UpdateWindow(WindowNeed need)
{
    VisualControl::UpdateWindow(need);
    if (HasSurface())
        EnableWindow(attributes.window, true); // it is drawn on, whatever it will be
}

void UserObjectObject::ShowOrHide()
{
    // The tab has to arrange its pages anew, as a page that appears or goes changes the labels.
    if (IsTabPage())
        parent->ArrangePages();
    else
        VisualControl::ShowOrHide();
}

void UserObjectObject::FillTab(Rect area)
{
    // The class of what lies in a placed user object is not ours to change, and opening changes nothing.
    auto const* const undo = GetUndoManager();
    if (!IsDeclaredHere() || (undo && undo->IsSuspended())) {
        // Written straight to the block, so no property is set; only the window follows.
        attributes.x = area.left;
        attributes.y = area.top;
        attributes.width = area.Width();
        attributes.height = area.Height();
        return vmUpdateControlWindow(attributes, WindowNeed::place);
    }
    // The block holds pixels and the properties hold units, so sides are compared in pixels and
    // converted only when they differ. The same area again sets nothing.
    auto const set = [&](PropertyWord property, int before, int now, UnitCode unit) {
        if (now != before)
            SetPropertyLong(property, vmConvertUnits(now, unit));
    };
    set(Property::X, attributes.x, area.left, UnitCode::PixelsToUnitsAcross);
    set(Property::Y, attributes.y, area.top, UnitCode::PixelsToUnitsDown);
    set(Property::Width, attributes.width, area.Width(), UnitCode::PixelsToUnitsAcross);
    set(Property::Height, attributes.height, area.Height(), UnitCode::PixelsToUnitsDown);
}

LRESULT UserObjectObject::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    // VisualControl would put the size from the block in place of the one asked for.
    if (message == WM_WINDOWPOSCHANGING && IsTabPage())
        return 0; // the tab knows where it belongs
    return VisualControl::WindowProc(message, wParam, lParam);
}

bool UserObjectObject::OnReflectedMessage(unsigned message, WPARAM wParam, LPARAM lParam, LRESULT& result)
{
    bool const isDone = VisualControl::OnReflectedMessage(message, wParam, lParam, result);
    // Shapes come after the base has drawn the object, which would otherwise cover them.
    if (message == WM_DRAWITEM)
        host.DrawShapesOn(*this, *RecordAt<DrawItemStruct>(lParam)->context);
    return isDone;
}

// Properties

void UserObjectObject::OnPropertyChanged(IVariableSymbol const& variable)
{
    VisualControl::OnPropertyChanged(variable);
    switch (variable.GetProperty()) {
    case Property::ObjectType:
        ShowExternalEntries();
        break;
    case Property::Text:
        // The base has applied the change, so the block already has the new text.
        if (tabTextEntry)
            tabTextEntry->SetValue(attributes.text);
        [[fallthrough]];
    case Property::TabTextColor:
    case Property::TabBackColor:
    case Property::PictureName:
    case Property::PictureMaskColor:
        if (IsTabPage())
            parent->ArrangePages();
        break;
    default:
        break;
    }
}

// A page that was made from an external user object has its window from there.
void UserObjectObject::ShowExternalEntries() const
{
    // An external object that was placed outside a tab shows these entries whether or not it has a
    // user ancestor.
    for (auto const& entry : externalEntries)
        entry->Show(attributes.As<UserObjectExtension>().isExternal && !(IsTabPage() && HasUserAncestor()));
}

static void Hide(PropertyList& list, std::initializer_list<char const*> names)
{
    for (auto const* const name : names)
        if (auto const entry = list.FindEntry(name))
            entry->Show(false);
}

void UserObjectObject::GetProperties(PropertyList& list, Shown shown)
{
    VisualControl::GetProperties(list, shown);
    tabTextEntry = nullptr;
    bool const isPage = IsTabPage(), isExternal = attributes.As<UserObjectExtension>().isExternal;
    // Collected anew for each list; a later change of ObjectType then only shows or hides them.
    externalEntries.clear();
    for (auto const* const name : { "LibraryName", "ClassName", "Style" })
        if (auto const entry = list.FindEntry(name))
            externalEntries.push_back(entry);
    ShowExternalEntries();
    // A page, or a main object that is not external, has TabText in place of Text, though both
    // stand for the same property. Other objects lose the group for tab pages, and keep Text only
    // when they are external.
    if (isPage || (IsMainObject() && !isExternal)) { // it can become a page
        Hide(list, { "Text" });
        if (shown == Shown::alone)
            tabTextEntry = list.AddEntry("TabText", LoadString(TextId::TabTextEntry));
        if (tabTextEntry)
            tabTextEntry->SetValue(attributes.text);
    } else {
        list.ShowGroup(LoadString(TextId::TabPageGroup), false);
        if (!isExternal)
            Hide(list, { "Text" });
    }
    if (!isPage)
        return;
    // FillTab decides on place and size of a page, so entries for them would have no use.
    list.ShowGroup(LoadString(TextId::ScrollGroup), false);
    Hide(list,
        { "Border", "BorderStyle", "X", "Y", "Width", "Height", "DragIcon", "DragAuto", "X_divider",
            "DragIcon_divider" });
}

void UserObjectObject::SetProperty(PropertyEntry& entry)
{
    VisualControl::SetProperty(entry);
    // Setting the property comes back through OnPropertyChanged, which shows the text in the
    // entry.
    if (&entry == tabTextEntry.get())
        SetPropertyText(Property::Text, entry.GetValue());
}
