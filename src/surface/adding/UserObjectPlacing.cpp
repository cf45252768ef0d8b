/*
 * Lets the developer choose a user object and puts it into the painted one, with the create tool
 * or as a tab page. A choice gives a name at once or opens a painter for a new object;
 * userObjectToCome then remembers that painter's frame and the command. When the frame closes,
 * OnPainterClosed stores the name of the saved object and posts the command again, and its second
 * run finds the name in ChooseUserObject. Arming the tool checks the name alone, while a tab page
 * also needs a class that passes FindPlaceableClass.
 */
#include "surface/adding/UserObjectPlacing.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"

namespace {

void Refuse(PainterRecord const& painter, TextId reason, std::string const& name = {})
{
    ShowMessageBox(painter, MB_ICONEXCLAMATION, reason, name);
}

// None: it is of the right kind.
std::optional<TextId> FindFault(Runtime& runtime, ClassRef found, PlacedAs part)
{
    // The two parts exclude each other's classes: a control must descend from VisualObject, the
    // other part from NonVisualObject, and the latter must not be auto-instantiated either.
    auto const type = vmGetSystemType(runtime, found);
    if (part == PlacedAs::control)
        return DescendsFrom(type, SystemType::VisualObject) ? std::nullopt
                                                            : std::optional(TextId::ClassCannotBePlaced);
    if (!DescendsFrom(type, SystemType::NonVisualObject))
        return TextId::OnlyNonVisualObjects;
    return vmIsAutoInstantiate(runtime, found) ? std::optional(TextId::NoAutoInstantiatedObjects)
                                               : std::nullopt;
}

}

// GW_CHILD gives the child at the top of the Z order, so the painter has to be that child of its
// frame.
static Window PainterIn(Window frame) { return GetWindow(frame, GW_CHILD); }

std::string ChooseUserObject(PainterRecord& painter, int command)
{
    auto& toCome = painter.userObjectToCome;
    // The name is taken out whatever the command is, so it serves once at most. If another command
    // comes first, the drawn name is dropped and the dialog opens.
    if (auto const drawn = std::exchange(toCome.name, {}); !drawn.empty() && toCome.command == command)
        return drawn;
    auto chosen = libSelectObjectDialog(
        painter.environment, EntryKind::userObject, painter.frameWindow, ChooseFor::usingIt);
    if (!chosen)
        return {};
    if (chosen->action == PainterOpenRequest::create) {
        chosen->attached["udotype"] = command == CommandId::NewNonVisualObject ? "cnv" : "cv";
        // This overwrites the request before it: of several painters opened in this way, only the
        // last one's frame is recognized by OnPainterClosed.
        toCome = { KVWS_Create(0, PainterKind::UserObject, 0, &*chosen, painter.environment), command };
        SendMessage(
            PainterIn(toCome.frame), PainterMessage::SetCloseNotify, Parameter(painter.painterWindow).value);
        return {};
    }
    return MayUse(painter, EntryKind::userObject, chosen->entry, chosen->library) ? chosen->entry
                                                                                  : std::string();
}

bool MayUse(PainterRecord const& painter, EntryKind kind, std::string const& name, std::string const& library)
{
    auto& runtime = painter.environment.runtime;
    // Without namesakes the answer is yes and nothing is asked. Otherwise the box names the
    // library of the first namesake and the chosen one, and No is the default button, so that
    // Enter alone does not accept.
    auto const others = vmFindNamesakes(runtime, { vmLoadClass(runtime, library, name, RowOf(kind).type) },
        vmGetClassLibrary(runtime, painter.entry));
    return others.empty()
        || ShowMessageBox(painter, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2,
               TextId::OtherClassComesFirst, name, vmGetClassLibrary(runtime, others.front()), library)
        == IDYES;
}

void OnPainterClosed(PainterRecord& painter, Window frame)
{
    auto& toCome = painter.userObjectToCome;
    if (frame != toCome.frame)
        return;
    PainterOpenRequest drawn;
    SendMessage(PainterIn(frame), PainterMessage::DescribeObject, {}, &drawn);
    // The name has to be stored before the command is posted, because the command's next run reads
    // it. Posting instead of sending lets this call return first.
    toCome.name = drawn.entry;
    if (!toCome.name.empty()) // else it was not saved
        PostMessage(painter.painterWindow, WM_COMMAND, toCome.command);
}

bool IsNameFree(PainterRecord const& painter, std::string const& name)
{
    if (!vmFindObject(painter.environment.runtime, painter.entry, name))
        return true;
    ShowMessageBox(painter, MB_ICONHAND, TextId::UserObjectNameInUse);
    return false;
}

ClassRef FindPlaceableClass(PainterRecord& painter, std::string const& name, PlacedAs part)
{
    auto& runtime = painter.environment.runtime;
    auto const found = vmLoadNamedClass(runtime, painter.entry, name, SystemType::UserObject);
    if (!found) {
        libReportOpenFailure(painter.environment, painter.frameWindow, GetKindName(painter), name);
        return {};
    }
    // The first check that fails gives the only message. A user object built from the painted one
    // is refused like the painted one itself, since either would make the painted object contain
    // itself.
    if (auto const fault = FindFault(runtime, found, part))
        Refuse(painter, *fault, name);
    else if (found.entry == painter.entry
        || vmIsBuiltFrom(runtime, found.entry, vmGetEntryName(runtime, painter.entry)))
        Refuse(painter, TextId::UserObjectOnItself);
    else if (vmIsOpen(runtime, painter.claims, found.entry, Claim::edit))
        Refuse(painter, TextId::PlacedUserObjectIsOpen, name);
    else
        return found;
    return {};
}

void StartUserObjectTool(PainterRecord& painter)
{
    ArmUserObjectTool(painter, ChooseUserObject(painter, CommandId::ToolUserObject));
}

void ArmUserObjectTool(PainterRecord& painter, std::string name)
{
    bool const isItself = painter.kind.entryKind == EntryKind::userObject
        && SameName(name, vmGetEntryName(painter.environment.runtime, painter.entry));
    if (isItself)
        Refuse(painter, TextId::UserObjectOnItself);
    // An empty name puts the tool away without a message. isItself is tested first, so that a name
    // already refused does not bring up a second box from IsNameFree.
    if (isItself || (!name.empty() && !IsNameFree(painter, name)))
        name.clear();
    painter.tool.userObjectClass = name;
    painter.SetTool(name.empty() ? CreateTool::none : int { CommandId::ToolUserObject });
    sysUpdateCommandStates(painter.environment, painter.painterWindow);
}

// Tab pages

bool TakesPages(ControlObject const& object)
{
    // A tab with a user ancestor takes pages only when it is the painted object itself.
    return object.GetTypeCode() == SystemType::Tab && !object.IsLostContainer()
        && (object.IsMainObject() || !object.HasUserAncestor());
}

static ControlObject* AddPage(PainterRecord& painter, ControlObject& tab, ClassRef ancestor)
{
    auto* const page = AddControl(painter, { .ancestor = ancestor, .container = tab });
    if (page)
        SelectOnly(painter, *page);
    return page;
}

ControlObject* InsertTabPage(PainterRecord& painter, ControlObject& tab)
{
    return AddPage(painter, tab, systemClass(SystemType::UserObject));
}

ControlObject* InsertUserObjectTabPage(PainterRecord& painter, ControlObject& tab)
{
    // The command passed here is the one that comes again after a new object has been drawn, so
    // the second run inserts a page instead of arming the tool.
    auto const name = ChooseUserObject(painter, CommandId::TabInsertUserObject);
    auto const found = name.empty() ? ClassRef() : FindPlaceableClass(painter, name);
    if (!found)
        return nullptr;
    // FindPlaceableClass accepts whatever descends from VisualObject. A page needs a class whose
    // system type is UserObject itself, so the types derived from it are refused here.
    if (vmGetSystemType(painter.environment.runtime, found) != SystemType::UserObject) {
        Refuse(painter, TextId::NoCustomUserObject, name);
        return nullptr;
    }
    return AddPage(painter, tab, found);
}
