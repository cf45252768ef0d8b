/*
 * Holds the classes of one library entry in numbered slots, keeps them in step with those of the
 * ancestor's entry, and puts the entry's text together again. A class is known by its index, which
 * it keeps for as long as it exists; the name maps and the added list lead to it. FollowAncestor
 * first links the inherited classes and then adds those that are new. Children reads a table that
 * is built on demand, so whatever adds, removes or moves a class has to clear firstChild.
 */
#include "platform/runtime/ClassEntry.h"

#include <utility>

namespace {

constexpr std::size_t mostClasses = 0x7FFE; // as many as there are numbers

void Append(std::string& text, std::string_view next)
{
    // Puts a line break between two parts unless the text ends with one already; an empty part
    // adds nothing.
    if (!text.empty() && text.back() != '\n' && !next.empty())
        text += "\r\n";
    text += next;
}

}

SourceText& ClassRecord::SourceOf(PieceKind kind)
{
    // The pieces are sorted by kind, and inserting at the lower bound keeps them so.
    auto piece = std::ranges::lower_bound(pieces, kind, {}, &ClassPiece::kind);
    if (piece == pieces.end() || piece->kind != kind)
        piece = pieces.insert(piece, ClassPiece { kind, {} });
    return piece->source;
}

// What was read stays where it stood. What is new follows the piece behind which it is written else.
// As they stood in the text that was read. What came later follows what it was added behind.
template<class Item, class PlaceOf>
static void PutInOrderOfText(std::vector<Item>& items, PlaceOf placeOf)
{
    if (std::ranges::is_sorted(items, {}, placeOf))
        return;
    std::vector<std::pair<std::uint32_t, Item>> places;
    for (auto const& item : items) {
        auto const place = placeOf(item);
        // Place 0 marks an item that has no place of its own; it takes that of the item before it.
        // Places 10, 0, 5 count as 10, 10, 5, and the stable sort gives the third, the first, the
        // second.
        places.emplace_back(place || places.empty() ? place : places.back().first, item);
    }
    std::ranges::stable_sort(places, {}, &std::pair<std::uint32_t, Item>::first);
    std::ranges::transform(places, items.begin(), &std::pair<std::uint32_t, Item>::second);
}

std::vector<SourceText const*> ClassRecord::Sources() const
{
    std::vector<SourceText const*> sources;
    auto const add = [&](SourceText const& source) {
        if (!source.Whole().empty())
            sources.push_back(&source);
    };
    for (auto const& piece : pieces)
        add(piece.source);
    for (bool const isFunction : { false, true })
        for (auto const& script : scripts)
            if (script.isFunction == isFunction)
                add(script.source);
    PutInOrderOfText(sources, [](SourceText const* source) { return source->place; });
    return sources;
}

ClassEntry::ClassEntry(ClassNumbers former)
    : formerNumbers(std::move(former))
{
    // Makes a slot for each former number, because ChooseIndex looks into it without testing the
    // size: a highest index of 7 gives 8 empty slots.
    std::size_t size = 0;
    for (auto const* names : { &formerNumbers.own, &formerNumbers.members })
        for (auto const& [name, index] : *names)
            size = std::max(size, index + std::size_t { 1 });
    records.resize(size);
}

ClassEntry::ClassEntry(ClassEntry const& other)
    : main(other.main)
    , forward(other.forward)
    , rest(other.rest)
    , isChanged(other.isChanged)
    , storedText(other.storedText)
    , readText(other.readText)
    , isOutdated(other.isOutdated)
    , counterparts(other.counterparts)
    , added(other.added)
    , numbers(other.numbers)
    , formerNumbers(other.formerNumbers)
    , storedDeclarations(other.storedDeclarations)
    , followed(other.followed)
    , followedRevision(other.followedRevision)
{
    for (auto const& record : other.records)
        records.push_back(record ? std::make_unique<ClassRecord>(*record) : nullptr);
}

ClassIndex ClassEntry::FindName(std::string_view name) const
{
    auto const own = FindOwn(name);
    return own == noClass ? FindMember(name) : own;
}

ClassIndex ClassEntry::FindOwn(std::string_view name) const
{
    auto const found = numbers.own.find(name);
    return found == numbers.own.end() ? noClass : found->second;
}

ClassIndex ClassEntry::FindMember(std::string_view name) const
{
    auto const found = numbers.members.find(name);
    return found == numbers.members.end() ? noClass : found->second;
}

ClassIndex ClassEntry::Add(ClassRecord record)
{
    auto const count = records.size();
    auto const index = ChooseIndex(record);
    if (index == noClass)
        return noClass;
    numbers.Of(record).emplace(record.name, index);
    // InOrder takes an item of added only while this matches its position there.
    record.place = static_cast<std::uint32_t>(added.size());
    records[index] = std::make_unique<ClassRecord>(std::move(record));
    added.push_back(index);
    firstChild.clear();
    // A number that is given again may still be the enclosing class of others, so Children must
    // look then.
    emptyClass = records.size() > count ? index : noClass; // nothing refers to a new number yet
    return index;
}

void ClassEntry::Remove(ClassIndex index)
{
    auto& record = records[index];
    auto& map = numbers.Of(*record);
    // The name may lead to another class of the same name; then it stays in the map.
    if (auto const found = map.find(record->name); found != map.end() && found->second == index)
        map.erase(found);
    record.reset();
    firstFree = std::min<std::size_t>(firstFree, index);
    firstChild.clear();
}

void ClassEntry::Rename(ClassIndex index, std::string_view name)
{
    auto& record = *records[index];
    auto& map = numbers.Of(record);
    if (auto const found = map.find(record.name); found != map.end() && found->second == index)
        map.erase(found);
    // try_emplace keeps the name from before the first rename: after A became B and then C, A is
    // still the stored one.
    storedNames.try_emplace(index, std::move(record.name));
    record.name = name;
    map.emplace(record.name, index);
}

ClassNumbers ClassEntry::StoredNumbers() const
{
    // Starts from the present names and puts back those that were stored: class 3, renamed from A
    // to B, is listed as A again.
    auto stored = numbers;
    for (auto const& [index, name] : storedNames) {
        auto const* record = Find(index);
        if (!record)
            continue;
        auto& map = stored.Of(*record);
        if (auto const found = map.find(record->name); found != map.end() && found->second == index)
            map.erase(found);
        // The stored name wins even if another class has taken it since.
        map.insert_or_assign(name, index);
    }
    return stored;
}

std::string_view ClassEntry::Declarations(PieceKind kind) const
{
    auto* const record = Find(main);
    auto const* const piece = record ? record->FindPiece(kind) : nullptr;
    return piece ? piece->source.Content() : std::string_view();
}

void ClassEntry::NoteStored(std::size_t text)
{
    storedText = text;
    storedNames.clear();
    for (auto const kind : { PieceKind::globalVariables, PieceKind::prototypes })
        NoteStored(kind);
}

void ClassEntry::NoteStored(PieceKind kind) { storedDeclarations[kind] = MarkOf(Declarations(kind)); }

void ClassEntry::MoveInto(ClassIndex index, ClassIndex enclosing)
{
    records[index]->enclosing = enclosing;
    firstChild.clear();
    // The new enclosing class may be the one noted as empty, which it would no longer be.
    emptyClass = noClass;
}

std::vector<ClassIndex> ClassEntry::WritingOrder() const
{
    enum : std::uint8_t { unseen, written, leftOut };
    std::vector<std::uint8_t> states(records.size(), unseen);
    std::vector<ClassIndex> result, outer;
    for (auto index : InOrder()) {
        // Walks outwards and collects classes until it meets one seen before or one without a
        // record. For C in B in A that is C, B, A, and taking them from the back writes A, B, C.
        for (; Find(index) && states[index] == unseen; index = records[index]->enclosing) {
            outer.push_back(index);
            states[index] = leftOut; // ends a walk in a circle
        }
        // The chain can be written only if it ended outside of all classes or at one that is
        // written. A deleted class on the way leaves out those inside it.
        bool isWritten = index == noClass || (index < states.size() && states[index] == written);
        for (; !outer.empty(); outer.pop_back()) {
            isWritten = isWritten && !records[outer.back()]->IsDeleted();
            states[outer.back()] = isWritten ? written : leftOut;
            if (isWritten)
                result.push_back(outer.back());
        }
    }
    return result;
}

std::span<ClassIndex const> ClassEntry::Children(ClassIndex enclosing) const
{
    if (enclosing == emptyClass)
        return {};
    // One item more than there are slots, so that the last one has an end, too. The index asked
    // for must be below Size().
    if (firstChild.size() != records.size() + 1)
        CollectChildren();
    auto const begin = firstChild[enclosing], end = firstChild[enclosing + std::size_t { 1 }];
    return std::span(children).subspan(begin, end - begin);
}

bool ClassEntry::FollowAncestor(EntryId id, ClassEntry const* ancestor, std::uint32_t revision)
{
    if (id == followed && revision == followedRevision)
        return false;
    followed = id;
    followedRevision = revision;
    counterparts.assign(ancestor ? ancestor->Size() : 0, noClass);
    if (ancestor && ancestor->main != noClass)
        counterparts[ancestor->main] = main;
    // With no ancestor, linking against an empty entry makes orphans of the inherited classes,
    // except for lost containers.
    static ClassEntry const nothing;
    LinkMembers(id, ancestor ? *ancestor : nothing);
    if (ancestor)
        AddNewMembers(id, *ancestor);
    return true;
}

// Classes meet by name, as in the text. The number decides when the ancestor has two of that name, one of its
// own and one that its own ancestor has got later; in a text they come in this order.
void ClassEntry::LinkMembers(EntryId id, ClassEntry const& ancestor)
{
    // A class of the ancestor is matched once: one that already has a counterpart is passed over.
    auto const isShownThere = [&](ClassIndex index, std::string_view name) {
        auto const* there = ancestor.Find(index);
        return there && there->IsShown() && SameName(there->name, name) && counterparts[index] == noClass;
    };
    for (auto const index : InOrder()) {
        auto& record = *records[index];
        if (!record.isMember)
            continue;
        // Tries the number from the last time, then the name with own classes first, then the name
        // among the inherited ones.
        auto there = record.ancestor.entry == id && record.ancestor ? IndexOf(record.ancestor.cls) : noClass;
        if (!isShownThere(there, record.name))
            there = ancestor.FindName(record.name);
        if (!isShownThere(there, record.name))
            there = ancestor.FindMember(record.name);
        bool const isLost = !isShownThere(there, record.name);
        if (isLost && record.IsLostContainer())
            continue;
        ClassRef const found = isLost ? ClassRef() : ClassRef { id, NumberOf(there) };
        isOutdated |= record.ancestor != found && record.FindPiece(PieceKind::type);
        record.isOrphan = isLost;
        record.ancestor = found;
        if (!isLost)
            counterparts[there] = index;
    }
}

void ClassEntry::AddNewMembers(EntryId id, ClassEntry const& ancestor)
{
    auto const order = ancestor.WritingOrder();
    for (auto const there : order) {
        auto const& original = *ancestor.Find(there);
        if (counterparts[there] != noClass || !original.IsShown())
            continue;
        ClassRecord record;
        record.name = original.name;
        record.ancestor = { id, NumberOf(there) };
        record.isMember = record.isInferred = true;
        // Add gives noClass when the entry is full, and the second loop skips such a class.
        counterparts[there] = Add(std::move(record));
    }
    // Takes in the classes that were linked before, too, so that one that has moved within the
    // ancestor moves here as well.
    for (auto const there : order) {
        auto const here = counterparts[there];
        if (here == noClass || here == main)
            continue;
        auto const outer = ancestor.Find(there)->enclosing;
        MoveInto(here, outer == noClass ? main : counterparts[outer]);
    }
}

std::string ClassEntry::Text() const
{
    std::string text;
    Append(text, forward.Whole());
    std::vector<std::vector<SourceText const*>> classes;
    // Classes without text are dropped here, since front() below needs a source.
    for (auto const index : WritingOrder())
        if (auto sources = records[index]->Sources(); !sources.empty())
            classes.push_back(std::move(sources));
    // A structure may stand before the object that it belongs to.
    PutInOrderOfText(classes, [](auto const& sources) { return sources.front()->place; });
    for (auto const& sources : classes)
        for (auto const* source : sources)
            Append(text, source->text);
    Append(text, rest);
    return text;
}

bool ClassEntry::HoldsDeleted() const
{
    return std::ranges::any_of(records, [](auto const& each) { return each && each->IsDeleted(); });
}

bool ClassEntry::IsFull() const { return records.size() >= mostClasses && FindFree() == records.size(); }

std::size_t ClassEntry::FindFree() const
{
    while (firstFree < records.size() && records[firstFree])
        ++firstFree;
    return firstFree;
}

ClassIndex ClassEntry::ChooseIndex(ClassRecord const& record)
{
    // First the number that the name had before, if it is free, then a new slot; gaps come last.
    auto const& former = formerNumbers.Of(record);
    if (auto const found = former.find(record.name); found != former.end() && !records[found->second])
        return found->second;
    if (records.size() < mostClasses) {
        records.emplace_back();
        return static_cast<ClassIndex>(records.size() - 1);
    }
    // Numbers of classes that are gone are given again only when there are no others.
    return IsFull() ? noClass : static_cast<ClassIndex>(FindFree());
}

std::vector<ClassIndex> ClassEntry::InOrder() const
{
    std::vector<ClassIndex> result;
    // An index that was removed and added again stands in the list twice; the record's place fits
    // the later one.
    for (std::size_t place = 0; place < added.size(); ++place)
        if (auto const* record = Find(added[place]); record && record->place == place)
            result.push_back(added[place]);
    return result;
}

void ClassEntry::CollectChildren() const
{
    auto inner = InOrder();
    // What lies in no existing class has no slot to be counted in.
    std::erase_if(inner, [&](auto index) { return !Find(records[index]->enclosing); });
    firstChild.assign(records.size() + 1, 0);
    // Counted one slot further on, so that the sums become beginnings: with classes 1 and 3 in 0,
    // and 2 in 1, four slots give 0, 2, 3, 3, 3 and the children 1, 3, 2.
    for (auto const index : inner)
        ++firstChild[records[index]->enclosing + std::size_t { 1 }];
    for (std::size_t index = 1; index < firstChild.size(); ++index)
        firstChild[index] += firstChild[index - 1];
    children.resize(inner.size());
    // The copy moves on while the children are filled in; firstChild must keep the beginnings.
    auto next = firstChild;
    for (auto const index : inner)
        children[next[records[index]->enclosing]++] = index;
}
