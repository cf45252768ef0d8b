#include "views/LibraryDrops.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/system/LibraryList.h"
#include "platform/windows/CodePage.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "surface/CreateToolPress.h"
#include "surface/PainterRecord.h"
#include "surface/UserObjectPlacing.h"

LibraryDrops::LibraryDrops(PainterRecord& record, Window target)
    : painter(record)
    , view(target)
{
    if (auto* const drags = painter.services.GetService<LibraryDragService>())
        drags->RegisterDropTarget(view, *this);
}

LibraryDrops::~LibraryDrops()
{
    if (auto* const drags = painter.services.GetService<LibraryDragService>())
        drags->RevokeDropTarget(view);
}

LibraryDrops::Kind LibraryDrops::KindOf(DraggedEntry const& entry) const
{
    if (!painter.mainObject || !sameName(entry.service, "kvl"))
        return Kind::unusable;
    if (sameName(entry.type, "user object"))
        return KindOfUserObject(entry.name);
    bool const isGridsheet = sameName(entry.type, "gridsheet")
        && std::ranges::any_of(vmLibraryList(painter.environment), [&](auto const& path) {
               auto const library = vmOpenLibrary(path, LibraryAccess::Read);
               return library && vmFindLibraryEntry(*library, entry.name + ".srd");
           });
    return isGridsheet ? Kind::gridsheet : Kind::unusable;
}

LibraryDrops::Kind LibraryDrops::KindOfUserObject(std::string const& name) const
{
    auto& runtime = painter.environment.runtime;
    auto const found = vmLoadEntryClass(runtime, {}, name, SystemType::UserObject);
    if (!found || found.entry == painter.entry)
        return Kind::unusable;
    return DescendsFrom(vmGetSystemType(runtime, found), SystemType::VisualObject) ? Kind::control
                                                                                   : Kind::nonVisualObject;
}

DropEffect LibraryDrops::DragEnter(Drag const& drag)
{
    auto const* const entry = std::get_if<DraggedEntry>(&drag.item);
    kind = entry ? KindOf(*entry) : Kind::unusable;
    return DragOver(drag);
}

DropEffect LibraryDrops::DragOver(Drag const& drag)
{
    bool const isWelcome = kind == Kind::nonVisualObject ? painter.IsViewOpen("WSNC")
                                                         : kind != Kind::unusable && painter.IsViewOpen("WSL")
            && !painter.mainObject->HasLockedLayout() && !painter.tabOrderMode;
    return !isWelcome ? DropNone : drag.allowed & DropCopy ? DropCopy : DropEffect(drag.allowed & DropLink);
}

void LibraryDrops::Drop(Drag const& drag)
{
    auto const name = std::get<DraggedEntry>(drag.item).name;
    if (kind == Kind::nonVisualObject) {
        painter.TellViews(NotifyCode::CreateNonVisual, std::string(name));
        return;
    }
    SetFocus(painter.surfaceWindow);
    Point const at = ScreenToClient(painter.surfaceWindow, drag.screen);
    UndoGroup const step(painter.services.GetService<UndoManager>(), LoadString(painter.kind.texts.addStep));
    if (kind == Kind::control)
        ArmUserObjectTool(painter, name);
    else
        painter.SetTool(CommandId::ToolGridsheet);
    painter.currentObject = nullptr;
    CreateToolPress(painter, GetClientRect(painter.surfaceWindow).Contains(at) ? at : Point {});
    if (kind == Kind::gridsheet && painter.currentObject)
        painter.currentObject->SetPropertyText(Property::DataObject, name);
}
