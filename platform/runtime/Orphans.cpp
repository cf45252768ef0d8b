/*
 * Sorts the classes of an entry by what is left of them once the ancestor has lost their
 * counterpart. An Orphans object goes through them in writing order when it is built, and Add puts
 * those with something to keep into `all` and the empty ones into `silent`; vmGetOrphans hands out
 * the first list, vmGetStaleReferences the second. KeepLostContainers works on the entry itself
 * and clears isOrphan, so a container it has treated no longer counts as a whole orphan.
 */
#include "platform/runtime/Orphans.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/TypeReader.h"

#include <utility>

namespace {

// Its place tells of what kind a lost container was.
TypeCode TypeOfLost(ClassStore& store, ClassEntry const& entry, ClassIndex around)
{
    auto const typeOf = [&](ClassIndex index) { return store.SystemType(entry.Find(index)->ancestor); };
    // A main class of menu type makes it a menu. Otherwise what lay in a tab becomes a user
    // object, and what lay elsewhere a tab. `around` may not exist, so Find comes before typeOf,
    // which does not check.
    return typeOf(entry.main) == SystemType::Menu                 ? SystemType::Menu
        : entry.Find(around) && typeOf(around) == SystemType::Tab ? SystemType::UserObject
                                                                  : SystemType::Tab;
}

// More than the first line, the last one and the call of the ancestor.
bool SaysMore(ClassPiece const& piece)
{
    TokenReader reader(piece.source.Content());
    TypeHeader header;
    if (piece.kind == PieceKind::type && (!ReadTypeHeader(reader, header) || !header.descriptors.empty()))
        return true;
    // The first skip leaves the declaration line behind. From then on the first token of each
    // statement decides.
    for (reader.SkipStatement(); reader.Kind() != TokenKind::end; reader.SkipStatement())
        if (!reader.IsLineEnd() && !reader.IsName("end") && !reader.IsName("call"))
            return true;
    return false;
}

bool CanHold(TypeCode container, TypeCode type)
{
    return std::ranges::any_of(PropertiesOf(container), [&](PropertyRow const* row) {
        return row && row->isList && !row->IsSaved()
            && (DescendsFrom(type, row->type) || DescendsFrom(row->type, type));
    });
}

// Goes through an entry once.
class Orphans {
public:
    Orphans(ClassStore& classStore, EntryId id)
        : store(classStore)
        , classes(store.Open(id))
    {
        for (auto const index : classes ? classes->WritingOrder() : std::vector<ClassIndex>())
            Add({ id, ClassEntry::NumberOf(index) }, *classes->Find(index));
        // Needs `all` complete, since an orphan that lies further in can take hasOnlyValues from
        // the ones around it.
        auto const holdsMore
            = WithOuter([](Orphan const& orphan) { return !orphan.isWhole || !orphan.scripts.empty(); });
        for (auto& orphan : all)
            orphan.hasOnlyValues = !holdsMore[ClassEntry::IndexOf(orphan.object.cls)];
    }

    std::vector<Orphan> all;

    // What an orphan lies in stays with it.
    std::vector<ClassRef> Useless()
    {
        auto const isNeeded = WithOuter([](Orphan const&) { return true; });
        std::erase_if(silent, [&](ClassRef ref) { return isNeeded[ClassEntry::IndexOf(ref.cls)]; });
        return std::move(silent);
    }

private:
    // Those orphans, and all that they lie in.
    std::vector<bool> WithOuter(bool (*isWanted)(Orphan const&)) const
    {
        // A walk may stop at a class already marked, because the walk that marked it has gone on
        // to its outer classes as well.
        std::vector<bool> found(classes ? classes->Size() : 0);
        for (auto const& orphan : all)
            for (auto index = ClassEntry::IndexOf(orphan.object.cls);
                 isWanted(orphan) && index != noClass && !found[index];
                 index = classes->Find(index)->enclosing)
                found[index] = true;
        return found;
    }

    void Add(ClassRef ref, ClassRecord const& record)
    {
        Orphan orphan { ref, {}, record.isOrphan };
        // In a class that is lost as a whole, each script with text counts; elsewhere only those
        // whose event is lost.
        for (auto const& script : record.scripts)
            if (script.stamp != 0 && (record.isOrphan || script.IsOrphan()))
                orphan.scripts.push_back(script.id);
        if (!orphan.scripts.empty() || (record.isOrphan && std::ranges::any_of(record.pieces, SaysMore))
            || IsHidden(record))
            all.push_back(std::move(orphan));
        else if (record.isOrphan && !record.isInferred)
            silent.push_back(ref);
    }

    // The ancestor has something else by the name of a container.
    bool IsHidden(ClassRecord const& own) const
    {
        auto const typeOf = [&](ClassRecord const& record) { return store.SystemType(record.ancestor); };
        auto const* inner = &own;
        auto const* outer = own.isMember ? nullptr : classes->Find(own.enclosing);
        // Goes outward while the enclosing class is a member and tests each neighbouring pair; the
        // old outer class becomes the next inner one.
        for (; outer && outer->isMember; inner = std::exchange(outer, classes->Find(outer->enclosing)))
            if (!CanHold(typeOf(*outer), typeOf(*inner)))
                return true;
        return false;
    }

    // Must be declared before `classes`, whose initialiser opens the entry through it.
    ClassStore& store;
    ClassEntry* const classes;
    std::vector<ClassRef> silent;
};

}

void KeepLostContainers(ClassStore& store, ClassEntry& entry, std::span<ClassIndex const> outer)
{
    std::vector<ClassIndex> lost;
    for (std::size_t index = 0; index < outer.size(); ++index) {
        auto const* const own = entry.Find(static_cast<ClassIndex>(index));
        if (!own || own->isMember || own->IsDeleted())
            continue;
        // Starts outside the class itself, so an orphan in which nothing lies stays one.
        for (auto around = outer[index]; around != noClass; around = outer[around])
            if (auto const* const container = entry.Find(around); container && container->isOrphan)
                lost.push_back(around);
        // The outermost container is at the back and goes first, because TypeOfLost reads the
        // ancestor of the one around. With a control in lost B, and B in lost A on a window,
        // `lost` is B, A: A becomes a tab, then B a user object.
        for (; !lost.empty(); lost.pop_back()) {
            auto& container = *entry.Find(lost.back());
            container.ancestor = systemClass(TypeOfLost(store, entry, outer[lost.back()]));
            container.isOrphan = false;
        }
    }
}

bool CanHaveOrphans(ClassRecord const& record) { return record.isMember || record.ancestor.isDeveloper(); }

bool vmIsLostContainer(Runtime& runtime, ClassRef ref)
{
    auto& store = runtime.classes();
    for (; ref.isDeveloper(); ref = store.Ancestor(ref))
        if (auto const* const record = store.Find(ref); record && record->IsLostContainer())
            return true;
    return false;
}

std::vector<Orphan> vmGetOrphans(Runtime& runtime, EntryId entry)
{
    return Orphans(runtime.classes(), entry).all;
}

bool vmIsOrphan(Runtime& runtime, ClassRef ref, ScriptId id)
{
    auto* const record = runtime.classes().Find(ref);
    auto const* const script = record ? record->FindScript(id) : nullptr;
    // Text for an event that the class does not declare is no orphan here, whatever its prototype
    // says.
    return script && script->IsOrphan() && script->declaration != Script::notDeclared;
}

std::vector<ClassRef> vmGetStaleReferences(Runtime& runtime, EntryId entry)
{
    return Orphans(runtime.classes(), entry).Useless();
}
