/*
 * Gets the object that a painter is to show, or the reason why it cannot. FindObject loads an
 * existing object for editing, or has Declare create an untitled one that is derived from a system
 * class or from the object to inherit from. What it returns holds either the class with its claim
 * or a Refusal, in some cases with the rival entry that is in the way. ShowRefusal makes the
 * message from this.
 */
#include "surface/opening/ObjectSearch.h"

#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Source.h"
#include "platform/system/UserMessages.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "resources/TextIds.h"

namespace {

EntryId FindOpenUserObject(PainterRecord const& painter, EntryId entry)
{
    auto& runtime = painter.environment.runtime;
    // Looks at the user objects that lie in the entry, not at the entry itself. The first one
    // whose user ancestor has a rival decides.
    for (auto const& control : vmListClassesOfKind(runtime, entry, SystemType::SurfaceObject))
        if (auto const userObject = vmUserAncestor(runtime, control.ref))
            if (auto const rival = vmFindRival(runtime, painter.claims, userObject.entry, Claim::use))
                return rival;
    return {};
}

FoundObject Declare(PainterRecord& painter, std::string_view library, ClassRef ancestor)
{
    auto& runtime = painter.environment.runtime;
    auto const& kind = painter.kind;
    constexpr unsigned attempts = 1000;
    unsigned const first = GetTickCount();
    // The numbers start at the tick count and can pass the largest unsigned value, so the end is
    // tested with != and not with <. From 4294967000 the end is 704: a test with < would allow no
    // attempt, this one allows all 1000.
    for (unsigned number = first; number != first + attempts; ++number) {
        auto const name = LoadString(kind.texts.untitledPrefix) + std::to_string(number);
        auto const entry = vmCreateClassEntry(runtime, library, name, kind.Entry().type);
        // Only a name that gives no entry leads to the next number. Later failures end the search.
        if (!entry)
            continue;
        auto const object = vmCreateDerivedClass(runtime, entry, name, ancestor);
        auto claim = EntryClaim::Make(runtime, painter.claims, entry, Claim::edit);
        if (object && claim)
            return { { runtime, object, std::move(claim) } };
        // The entry exists already, so it is dropped again when the class or the claim cannot be
        // had.
        vmDropEntryClass(runtime, entry);
        break;
    }
    return { {}, Refusal::isMissing };
}

}

FoundObject FindObject(PainterRecord& painter, PainterOpenRequest const& request)
{
    auto& runtime = painter.environment.runtime;
    auto const& kind = painter.kind;
    bool const isEdited = request.action == PainterOpenRequest::edit;
    // Everything but editing makes a new object, and a kind without a prefix for untitled names
    // has none.
    if (!isEdited && kind.texts.untitledPrefix == TextId {})
        return { {}, Refusal::isOfOtherKind };
    if (request.action == PainterOpenRequest::create)
        return Declare(painter, request.library, systemClass(request.type ? request.type : kind.type));
    if (!isEdited && request.action != PainterOpenRequest::inherit
        && request.action != PainterOpenRequest::inheritForm)
        return { {}, Refusal::isOfOtherKind };
    // To be edited, the object must have the painter's own entry type. To inherit from it any type
    // is loaded, and the check against kind.base decides.
    auto const object = vmLoadEntryClass(runtime, request.library, request.entry,
        isEdited ? kind.Entry().type : TypeCode { SystemType::BaseObject });
    // An object that loads but gives no default instance counts as missing, too.
    if (!object || !vmCreateDefaultInstance(runtime, object))
        return { {}, Refusal::isMissing };
    if (!DescendsFrom(vmGetSystemType(runtime, object), kind.base))
        return { {}, Refusal::isOfOtherKind };
    if (auto const rival = FindOpenUserObject(painter, object.entry))
        return { {}, Refusal::holdsOpenUserObject, rival };
    // Without this exception the painter's own claim would count as a rival when its object is
    // opened again. No new claim is made then, and the result carries none.
    bool const isOwn = object.entry == painter.entry; // and stays claimed for editing
    auto const wanted = isEdited ? Claim::edit : Claim::use;
    auto claim = isOwn ? nullptr : EntryClaim::Make(runtime, painter.claims, object.entry, wanted);
    if (!claim && !isOwn)
        return { {}, Refusal::isOpenElsewhere, vmFindRival(runtime, painter.claims, object.entry, wanted) };
    // When inheriting, the caller gets the edit claim that Declare makes for the new entry, not
    // the one made here for the ancestor.
    return isEdited ? FoundObject { { runtime, object, std::move(claim) } }
                    : Declare(painter, request.library, object);
}

void ShowRefusal(PainterRecord const& painter, PainterOpenRequest const& request, FoundObject const& found)
{
    // Expects that there is a refusal; a successful result may not be passed.
    auto const refusal = *found.refusal;
    auto const& kind = painter.kind;
    auto const caption = GetKindName(painter), name = LoadString(kind.texts.name);
    // Every action except edit counts as inheriting here, create included.
    bool const isMissing = refusal == Refusal::isMissing,
               inherits = request.action != PainterOpenRequest::edit;
    if (isMissing && !inherits)
        return libReportOpenFailure(painter.environment, painter.frameWindow, caption, request.entry);
    bool const isOpen = refusal == Refusal::isOpenElsewhere;
    TextId const text = isOpen                    ? kind.texts.isOpenElsewhere
        : refusal == Refusal::holdsOpenUserObject ? TextId::UserObjectOnItIsOpen
                                                  : TextId::InternalError;
    // A missing object is explained by the failure that the runtime has noted. The other refusals
    // get their own text, followed by what is known about the rival.
    auto const reason = isMissing
        ? DescribeFailure(vmGetSourceFailure(painter.environment.runtime))
        : (isOpen ? DescribeIsOpen(kind, request.entry) : FormatText(LoadString(text), name, request.entry))
            + DescribeRival(painter, request.entry, found.rival);
    if (!inherits)
        MessageBox(painter.frameWindow, reason, caption, MB_ICONEXCLAMATION, text);
    else if (refusal != Refusal::isOfOtherKind) {
        // A kind can have its own text for this; if it has none, the general one is used. When
        // inheriting from an object of another kind is refused, no message appears at all.
        auto const own = kind.texts.inheritFailed;
        auto const failed = own == TextId {} ? TextId::InheritFailed : own;
        MessageBox(painter.frameWindow, FormatText(LoadString(failed), request.entry, name) + "\n\n" + reason,
            LoadString(TextId::InheritFailedCaption), MB_ICONEXCLAMATION, failed);
    }
}
