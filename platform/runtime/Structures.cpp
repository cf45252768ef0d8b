/*
 * Turns the text of a structure into a class record: it reads header and members, finds or makes
 * the class, then stores both text and members on it. Parsing comes before any change to the
 * store, so a text that is refused leaves the classes as they were.
 */
#include "platform/runtime/Structures.h"

#include "platform/PlannedFailure.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/TypeReader.h"

ClassRef vmSetStructure(Runtime& runtime, EntryId entry, ClassRef former, std::string_view text)
{
    if (FailsByPlan())
        return {};
    TokenReader reader(text);
    TypeHeader header;
    TypeContent content;
    if (!ReadTypeHeader(reader, header) || !SameName(header.ancestor, "structure")
        || !ReadTypeBody(reader, SystemType::Structure, TypeOrigin::system, content))
        return {};
    auto& store = runtime.classes();
    auto const* const known = store.Find(former);
    // A former class that still exists keeps its ref and is renamed if need be. A failed rename
    // gives an empty ref, which ends at the lookup below.
    auto const structure = !known
        ? vmCreateNestedClass(runtime, entry, header.name, systemClass(SystemType::Structure))
        : known->name == header.name || vmRenameClass(runtime, former, header.name) ? former
                                                                                    : ClassRef();
    auto* const record = store.Find(structure);
    if (!record)
        return {};
    std::string written(text);
    // The name is a view into text, so its offset there fits the copy, too: at 31 with length 5,
    // those five characters are replaced.
    if (!header.within.empty()) // the object may have another name by now
        written.replace(static_cast<std::size_t>(header.within.data() - text.data()), header.within.size(),
            vmGetClassName(runtime, store.MainClass(entry)));
    record->SourceOf(PieceKind::type).Set(written);
    record->rare.Get().members = std::move(content.members);
    record->isInferred = record->isForwardOnly = false;
    return structure;
}
