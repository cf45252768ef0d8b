/*
 * Lists the structures that an object declares itself and lets them be copied, pasted and removed
 * in the shared member list view. The object of a row is the class of the structure, not the one
 * that declares it, and FindStructure gets from there to the structure. A copy takes along the
 * definition as well as a text, and pasting hands both to AddStructure.
 */
#include "views/StructureList.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "surface/clipboard/ClipStore.h"
#include "symbols/StructureChanges.h"
#include "views/MemberListView.h"

namespace {

// Scripts can use those of the ancestors, too; here stand the object's own.
std::vector<MemberRow> ListStructures(Runtime& runtime, ClassRef object)
{
    std::vector<MemberRow> rows;
    for (auto const& [name, structure] : vmListClassesOfKind(runtime, object.entry, SystemType::Structure))
        if (!vmIsInheritedMember(runtime, structure))
            rows.push_back({ .object = structure, .text = name, .picture = 0 });
    return rows;
}

// Travels inside std::any between CopyStructure and PasteStructure, which both have to name this
// type.
struct CopiedStructure {
    StructureDefinition definition; // as it was typed, be it right or wrong
    std::string text; // that was right last
};

std::any CopyStructure(ServiceRegistry& services, MemberRow const& row)
{
    auto const structure = FindStructure(services, row.object);
    // A structure that has no text yet is copied with an empty one.
    CopiedStructure copy { structure->Definition(), structure->text.value_or("") };
    copy.definition.name = row.text; // it may have no text yet
    return copy;
}

bool PasteStructure(ServiceRegistry& services, ClassRef, std::any const& copy)
{
    // Both names refer into the copy, so nothing is duplicated before AddStructure gets them. The
    // target object is not asked for.
    auto const& [definition, text] = std::any_cast<CopiedStructure const&>(copy);
    return AddStructure(services, definition, text);
}

bool RemoveStructure(ServiceRegistry& services, MemberRow const& row)
{
    return DeleteStructure(services, FindStructure(services, row.object));
}

// Receiver and declarer are the same view here, where events and functions have two different
// ones.
constexpr MemberKind structures { .view
    = { .code = ViewCode::structureList, .title = TextId::StructureListTitle },
    .menu = MenuId::StructureList,
    .code = CodeKind::structure,
    .receiver = ViewCode::structure,
    .declarer = ViewCode::structure,
    .clip = structureClip,
    .alreadyThere = {}, // nothing is said
    .pictures = "Structure",
    .pictureSize = { 14, 13 },
    .followsSelection = false,
    .list = ListStructures,
    .copy = CopyStructure,
    .paste = PasteStructure,
    .remove = RemoveStructure };

}

Ref<View> CreateStructureListView(ServiceRegistry& services, ViewFrame& frame, Window parent)
{
    return CreateMemberListView(structures, services, frame, parent);
}
