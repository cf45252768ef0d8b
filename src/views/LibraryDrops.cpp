/*
 * Turns an entry dragged from the library tree into an object in the painter. DragEnter works out
 * once what the entry can become and keeps it in kind; DragOver answers from that whether a drop
 * is welcome, and Drop acts on it. Visual things go through the painter's creation tools, as if
 * the developer had pressed on the surface, while the others join the list of nonvisual objects.
 */
#include "views/LibraryDrops.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/development/View.h"
#include "platform/development/ViewCodes.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Input.h"
#include "surface/NonVisualObjects.h"
#include "surface/adding/UserObjectPlacing.h"
#include "surface/dragging/CreateToolPress.h"

LibraryDrops::LibraryDrops(PainterRecord& record, View const& view)
    : painter(record)
    , window(view.GetViewWindow())
    , isNonVisual(view.GetViewCode() == ViewCode::nonVisualObjects)
{
    // The service keeps a reference to this object, so the destructor must revoke it for the same
    // window.
    if (auto* const drags = painter.services.GetService<LibraryDragService>())
        drags->RegisterDropTarget(window, *this);
}

LibraryDrops::~LibraryDrops()
{
    if (auto* const drags = painter.services.GetService<LibraryDragService>())
        drags->RevokeDropTarget(window);
}

LibraryDrops::Kind LibraryDrops::KindOf(DraggedEntry const& entry) const
{
    if (!painter.mainObject || !SameName(entry.service, "kvl"))
        return Kind::unusable;
    if (SameName(entry.type, "user object"))
        return KindOfUserObject(entry.name);
    // An entry counts as a gridsheet only if a library on the application's list holds it under
    // its name with the gridsheet extension. The search opens libraries for reading and stops at
    // the first that has it.
    bool const isGridsheet = SameName(entry.type, "gridsheet")
        && std::ranges::any_of(vmLibraryList(painter.environment), [&](auto const& path) {
               auto const library = vmOpenLibrary(path, LibraryAccess::Read);
               return library
                   && vmFindLibraryEntry(*library, entry.name + RowOf(EntryKind::gridsheet).extension);
           });
    return !isGridsheet ? Kind::unusable : isNonVisual ? Kind::dataStore : Kind::gridsheet;
}

LibraryDrops::Kind LibraryDrops::KindOfUserObject(std::string const& name) const
{
    auto& runtime = painter.environment.runtime;
    auto const found = vmLoadNamedClass(runtime, painter.entry, name, SystemType::UserObject);
    // The painted object cannot be placed on itself.
    if (!found || found.entry == painter.entry)
        return Kind::unusable;
    return DescendsFrom(vmGetSystemType(runtime, found), SystemType::VisualObject) ? Kind::control
                                                                                   : Kind::nonVisualObject;
}

DropEffect LibraryDrops::DragEnter(Drag const& drag)
{
    // Finding the kind may open libraries and load a class, so it is done here and not at each
    // move.
    auto const* const entry = std::get_if<DraggedEntry>(&drag.item);
    kind = entry ? KindOf(*entry) : Kind::unusable;
    return DragOver(drag);
}

bool LibraryDrops::IsOnSurface(Point screen) const
{
    return GetWindowRect(painter.surfaceWindow).Contains(screen);
}

DropEffect LibraryDrops::DragOver(Drag const& drag)
{
    // The container is larger than the surface it holds, and only the surface itself takes drops.
    if (window == painter.surfaceContainer && !IsOnSurface(drag.screen))
        return DropNone;
    bool const isVisual = kind == Kind::gridsheet || kind == Kind::control;
    // A visual object needs an open layout that is not locked and not in tab order mode. The main
    // object can be asked here because KindOf calls everything unusable without one.
    bool const isWelcome = isVisual
        ? painter.IsViewOpen(ViewCode::layout) && !painter.mainObject->HasLockedLayout()
            && !painter.tabOrderMode
        : kind != Kind::unusable && painter.IsViewOpen(ViewCode::nonVisualObjects);
    // Copying is preferred; linking is the answer only when the source does not allow a copy.
    return !isWelcome ? DropNone : drag.allowed & DropCopy ? DropCopy : DropEffect(drag.allowed & DropLink);
}

void LibraryDrops::Drop(Drag const& drag)
{
    auto const [service, type, name, library] = std::get<DraggedEntry>(drag.item);
    bool const isUserObject = kind == Kind::control || kind == Kind::nonVisualObject;
    SendMessage(painter.environment.mdiClient, WM_MDIACTIVATE, painter.frameWindow);
    if (!MayUse(painter, isUserObject ? EntryKind::userObject : EntryKind::gridsheet, name, library))
        return;
    // Creating the object and setting its DataObject become one undo step.
    UndoGroup const step(painter.services.GetService<UndoManager>(), painter.kind.AddStep());
    if (kind == Kind::nonVisualObject)
        painter.TellViews(NotifyCode::CreateNonVisual, std::string(name));
    else if (kind == Kind::dataStore)
        AddDataStore(name);
    else if (isNonVisual)
        ArmUserObjectTool(painter, name); // the developer shows where
    else
        Place(name, drag.screen);
}

void LibraryDrops::AddDataStore(std::string const& gridsheet) const
{
    auto const before = painter.nonVisualObjects.size();
    AddNonVisualObject(painter, systemClass(SystemType::DataStore));
    // Adding may have brought no object, and then the last one in the list is an older one that
    // must keep its DataObject.
    if (painter.nonVisualObjects.size() > before)
        painter.nonVisualObjects.back()->SetPropertyText(Property::DataObject, gridsheet);
}

void LibraryDrops::Place(std::string const& name, Point screen) const
{
    SetFocus(painter.surfaceWindow);
    if (kind == Kind::control)
        ArmUserObjectTool(painter, name);
    else
        painter.SetTool(CommandId::ToolGridsheet);
    // Cleared so that an object found here after the press is known to be the new one.
    painter.currentObject = nullptr;
    // Dropped on a view other than the surface, the object goes to the surface's origin.
    CreateToolPress(painter, IsOnSurface(screen) ? ScreenToClient(painter.surfaceWindow, screen) : Point {});
    painter.SetTool(CreateTool::none); // Shift keeps only a tool that was chosen
    if (kind == Kind::gridsheet && painter.currentObject)
        painter.currentObject->SetPropertyText(Property::DataObject, name);
}
