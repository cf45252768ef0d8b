#include "platform/runtime/ClassStore.h"

#include "platform/PlannedFailure.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/Formats.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/gridsheets/GridsheetTexts.h"

static constexpr auto noSuchObject = "There is no such object.";

static std::size_t TellApart(std::string_view text) { return std::hash<std::string_view>()(text); }

// An entry on its way into the store.
struct ClassStore::Loading {
    EntryId id;
    std::unique_ptr<std::string> text;
    std::unique_ptr<ClassEntry> classes;
    std::unique_ptr<EntryBuilder> builder;
    std::vector<EntryId> needed; // loaded already, but for the last one
    std::vector<Ref<Library>> libraries; // of the first entry: they stay open for the others
};

ClassStore::ClassStore(std::vector<std::string> const& libraryList)
    : entries(libraryList)
{
}

ClassStore::~ClassStore() = default;

ClassEntry* ClassStore::Open(EntryId id)
{
    if (!entries.At(id))
        return nullptr;
    auto& slot = At(id);
    if (!slot.classes && !Load(id))
        return nullptr;
    if (slot.checked != revision)
        FollowAncestors(id);
    return slot.classes.get();
}

ClassEntry& ClassStore::Fill(EntryId id, std::unique_ptr<ClassEntry> classes)
{
    At(id).classes = std::move(classes);
    entries.At(id)->isLoaded = true;
    CollectParts(id);
    NoteChange(id);
    return *At(id).classes;
}

void ClassStore::Drop(EntryId id)
{
    auto const* place = entries.At(id);
    if (!place)
        return;
    auto& slot = At(id);
    if (slot.classes)
        slot.numbers = slot.classes->StoredNumbers();
    slot.classes.reset();
    entries.At(id)->isLoaded = false;
    if (!place->isStored)
        entries.Remove(id);
    NoteChange(id);
}

bool ClassStore::Compile(EntryId id)
{
    auto* classes = Open(id);
    if (!classes)
        return false;
    if (FailsByPlan())
        return Fail(id, 0, plannedReason);
    EntryBuilder builder(*this, *classes);
    if (!Build(id, builder, builder.ReadPieces()))
        return false;
    classes->isChanged = false;
    CollectParts(id);
    NoteChange(id);
    BindScripts(id);
    classes->readText = CheckPieces(id) && builder.IsOneText() ? TellApart(classes->Text()) : 0;
    return true;
}

bool ClassStore::Build(EntryId id, EntryBuilder& builder, bool isRead)
{
    std::vector<EntryId> needed;
    for (auto const& wanted : builder.NeededClasses()) {
        EntryId part;
        isRead = isRead && FindNeeded(id, builder, wanted, part);
        if (isRead && part && !Open(part)) {
            part = {};
            isRead = builder.CanLack(wanted)
                || builder.FailNeeded(wanted, formatText("The class %s cannot be read.", wanted.name));
        }
        needed.push_back(part);
    }
    return (isRead && builder.Build(needed)) || Fail(id, builder.Line(), builder.Reason());
}

bool ClassStore::Save(EntryId id, std::string_view library, std::optional<std::string_view> comment)
{
    auto* classes = Open(id);
    if (!classes || (classes->isChanged && !Compile(id)))
        return false;
    AddMissingDeclarations(*classes);
    auto text = classes->Text();
    if (TellApart(text) != classes->readText && (!CheckPieces(id) || !CheckText(id, text)))
        return false;
    auto const& place = *entries.At(id);
    bool const isOwnPlace = library.empty() || IsSameLibrary(library, place.library);
    auto const file = vmOpenLibrary(isOwnPlace ? place.library : library, LibraryAccess::Write);
    if (!file)
        return Fail(id, 0, LibraryFailure());
    LibraryTransaction step(*file);
    if (isOwnPlace && HasNewerText(id))
        return Fail(id, 0, "Another program has saved this object meanwhile.");
    if (!vmLibWriteEntry(*file, place.file, text, comment))
        return Fail(id, 0, LibraryFailure());
    WhenStored(*file, [this, id, isOwnPlace, text = std::move(text)] {
        if (isOwnPlace) {
            entries.NoteStored(id);
            entries.NoteText(id, text);
        }
        if (auto const& stored = At(id).classes)
            stored->NoteStored();
    });
    return step.Commit() || Fail(id, 0, LibraryFailure());
}

void ClassStore::NoteMissing(std::string file)
{
    failure = { std::move(file), 0, entries.Failure().empty() ? noSuchObject : entries.Failure() };
}

void ClassStore::ForgetOutdated(std::span<EntryId const> used)
{
    auto outdated = entries.FindOutdated();
    for (std::size_t number = 0; number < slots.size(); ++number)
        if (slots[number] && slots[number]->classes && slots[number]->lacksParts) // they may be back
            outdated.push_back({ static_cast<std::uint16_t>(number) });
    if (outdated.empty())
        return;
    std::vector<bool> isUsed(entries.Size()), isOutdated(entries.Size());
    for (auto const user : used)
        for (auto const part : AllParts(user))
            isUsed[part.number] = true;
    for (auto const id : outdated)
        isOutdated[id.number] = !isUsed[id.number];
    std::vector<EntryId> dropped;
    for (std::uint16_t number = 1; number < slots.size(); ++number)
        if (EntryId const id { number }; slots[number] && slots[number]->classes && !isUsed[number]
            && entries.At(id)->isStored
            && std::ranges::any_of(AllParts(id), [&](auto part) { return isOutdated[part.number]; }))
            dropped.push_back(id);
    std::ranges::for_each(dropped, [&](auto id) { Drop(id); });
}

bool ClassStore::HasNewerText(EntryId id)
{
    return entries.CompareText(id) == EntryPlaces::StoredText::changed;
}

void ClassStore::AcceptNewerText(EntryId id)
{
    auto const& place = *entries.At(id);
    auto const library = vmOpenLibrary(place.library, LibraryAccess::Read);
    if (auto const text = library ? vmLibReadEntry(*library, place.file) : std::nullopt)
        entries.NoteText(id, *text);
}

ClassRecord* ClassStore::Find(ClassRef ref)
{
    if (!ref.isDeveloper())
        return nullptr;
    auto* classes = Open(ref.entry);
    return classes ? classes->Find(ClassEntry::IndexOf(ref.cls)) : nullptr;
}

ClassRef ClassStore::MainClass(EntryId id)
{
    auto* classes = Open(id);
    return classes && classes->main != noClass ? ClassRef { id, ClassEntry::NumberOf(classes->main) }
                                               : ClassRef();
}

ClassRef ClassStore::Ancestor(ClassRef ref)
{
    if (auto const* system = ref.isSystem() ? FindSystemClass(ref.cls) : nullptr)
        return systemClass(system->ancestor);
    auto const* record = Find(ref);
    return record ? record->ancestor : ClassRef();
}

ClassRef ClassStore::FirstClass(ClassRef ref)
{
    for (auto ancestor = Ancestor(ref); ancestor.isDeveloper(); ancestor = Ancestor(ref))
        ref = ancestor;
    return ref;
}

TypeCode ClassStore::SystemType(ClassRef ref)
{
    while (ref.isDeveloper())
        ref = Ancestor(ref);
    return ref.cls;
}

bool ClassStore::LacksAncestor(ClassRef ref)
{
    for (; ref.isDeveloper(); ref = Ancestor(ref))
        if (auto const* record = Find(ref); record && record->lacksAncestor)
            return true;
    return false;
}

ClassRef ClassStore::Counterpart(EntryId descendant, ClassRef ref)
{
    std::vector<ClassEntry const*> line; // from the descendant up to the entry of the class
    for (auto id = descendant; id != ref.entry; id = AncestorOf(id)) {
        line.push_back(Open(id));
        if (!line.back())
            return {};
    }
    auto index = ClassEntry::IndexOf(ref.cls);
    for (; !line.empty(); line.pop_back())
        index = index < line.back()->counterparts.size() ? line.back()->counterparts[index] : noClass;
    return index == noClass ? ClassRef() : ClassRef { descendant, ClassEntry::NumberOf(index) };
}

std::vector<EntryId> ClassStore::AllParts(EntryId id) const
{
    std::vector<bool> seen(entries.Size());
    std::vector<EntryId> parts;
    auto const add = [&](EntryId part) {
        if (!seen[part.number])
            parts.push_back(part);
        seen[part.number] = true;
    };
    add(id);
    for (std::size_t place = 0; place < parts.size(); ++place)
        if (auto const number = parts[place].number; number < slots.size() && slots[number])
            std::ranges::for_each(slots[number]->parts, add);
    return parts;
}

bool ClassStore::IsBuiltFrom(EntryId id, EntryId part) const
{
    auto const parts = AllParts(id);
    return std::ranges::find(parts, part) != parts.end();
}

bool ClassStore::HasAllParts(EntryId id)
{
    auto const parts = At(id).parts;
    return std::ranges::all_of(parts, [&](auto part) { return Open(part) != nullptr; });
}

ClassRef ClassStore::AddClass(EntryId id, ClassRecord record)
{
    auto& slot = At(id);
    if (record.ancestor.isDeveloper()
        && std::ranges::find(slot.parts, record.ancestor.entry) == slot.parts.end())
        slot.parts.push_back(record.ancestor.entry);
    auto const index = slot.classes->Add(std::move(record));
    if (index == noClass)
        return {};
    if (slot.classes->main == noClass)
        slot.classes->main = index;
    NoteChange(id);
    return { id, ClassEntry::NumberOf(index) };
}

void ClassStore::NoteChange(EntryId id) { At(id).revision = ++revision; }

bool ClassStore::FollowAncestor(ClassEntry& entry)
{
    auto const* main = entry.Find(entry.main);
    if (!main || !main->ancestor.isDeveloper())
        return entry.FollowAncestor({}, nullptr, 0);
    auto const id = main->ancestor.entry;
    auto const& slot = At(id);
    return slot.classes && entry.FollowAncestor(id, slot.classes.get(), slot.revision);
}

ClassStore::KnownScript ClassStore::FindScript(ClassRef ref, ScriptId id)
{
    for (; ref.isDeveloper(); ref = Ancestor(ref)) {
        auto* record = Find(ref);
        auto* script = record ? record->FindScript(id) : nullptr;
        if (script && (script->isFunction || script->declaration != Script::notDeclared))
            return { ref, script, nullptr };
    }
    auto const* event = FindSystemEvent(ref.cls, id);
    return { event ? systemClass(event->owner) : ClassRef(), nullptr, event };
}

ScriptId ClassStore::MakeScriptId(ClassRef ref, ScriptPrototype const& prototype, bool isFunction)
{
    auto const first = FirstClass(ref);
    auto const* event = isFunction ? nullptr : FindSystemEvent(SystemType(first), prototype.name);
    return event ? event->id : scriptIds.Make(first, ScriptIds::KeyOf(prototype, isFunction));
}

ClassStore::Slot& ClassStore::At(EntryId id)
{
    if (id.number >= slots.size())
        slots.resize(std::max<std::size_t>(entries.Size(), id.number + std::size_t { 1 }));
    if (!slots[id.number])
        slots[id.number] = std::make_unique<Slot>();
    return *slots[id.number];
}

EntryId ClassStore::AncestorOf(EntryId id)
{
    auto const& classes = At(id).classes;
    auto const* main = classes ? classes->Find(classes->main) : nullptr;
    return main && main->ancestor.isDeveloper() ? main->ancestor.entry : EntryId();
}

// From the top down, so that each one meets an ancestor that has followed its own.
void ClassStore::FollowAncestors(EntryId first)
{
    std::vector<EntryId> line;
    for (auto id = first; id && At(id).checked != revision && line.size() < slots.size(); id = AncestorOf(id))
        if (At(id).classes || Load(id))
            line.push_back(id);
    std::vector<EntryId> changed;
    for (auto id = line.rbegin(); id != line.rend(); ++id) {
        if (FollowAncestor(*At(*id).classes)) {
            NoteChange(*id);
            changed.push_back(*id);
        }
    }
    for (auto const id : line)
        At(id).checked = revision;
    for (auto const id : changed) {
        BindScripts(id);
        auto const& classes = *At(id).classes;
        if (classes.isRevived && !classes.isChanged && !Compile(id))
            return;
    }
}

// Without recursion: thousands of objects may descend from each other.
bool ClassStore::Load(EntryId id)
{
    LoadingLine line;
    bool isGood = Begin(id, line);
    while (!line.empty()) {
        auto& loading = line.back();
        if (isGood && loading.needed.size() < loading.builder->NeededClasses().size())
            isGood = LoadNext(line);
        else if (isGood && (isGood = Finish(loading)))
            line.pop_back();
        else if (!isGood) {
            At(loading.id).isLoading = false;
            line.pop_back();
            isGood = !line.empty() && GoesOnWithoutLast(line.back());
        }
        if (!isGood && line.empty())
            return false;
    }
    return true;
}

bool ClassStore::GoesOnWithoutLast(Loading& loading)
{
    auto const& wanted = loading.builder->NeededClasses()[loading.needed.size() - 1];
    loading.needed.back() = {};
    return loading.builder->CanLack(wanted);
}

bool ClassStore::Begin(EntryId id, LoadingLine& line)
{
    auto& loading = line.emplace_back();
    loading.id = id;
    auto const& place = *entries.At(id);
    if (!place.isStored)
        return false;
    auto const library = vmOpenLibrary(place.library, LibraryAccess::Read);
    auto text = library ? vmLibReadEntry(*library, place.file) : std::nullopt;
    if (!text)
        return Fail(id, 0, LibraryFailure().empty() ? noSuchObject : LibraryFailure());
    line.front().libraries.push_back(library);
    entries.NoteText(id, *text);
    if (IsGridsheetSyntax(*text)) {
        std::string reason;
        text = gsCreateFromSyntax(place.file.substr(0, place.file.rfind('.')), *text, reason);
        if (!text)
            return Fail(id, 0, reason);
    }
    loading.text = std::make_unique<std::string>(std::move(*text));
    loading.classes = std::make_unique<ClassEntry>(At(id).numbers);
    loading.builder = std::make_unique<EntryBuilder>(*this, *loading.classes);
    At(id).isLoading = true;
    return loading.builder->ReadText(*loading.text)
        || Fail(id, loading.builder->Line(), loading.builder->Reason());
}

bool ClassStore::LoadNext(LoadingLine& line)
{
    auto& loading = line.back();
    EntryId part;
    if (!FindNeeded(
            loading.id, *loading.builder, loading.builder->NeededClasses()[loading.needed.size()], part))
        return Fail(loading.id, loading.builder->Line(), loading.builder->Reason());
    loading.needed.push_back(part);
    return !part || At(part).classes || Begin(part, line);
}

// None for what the entry can do without.
bool ClassStore::FindNeeded(
    EntryId id, EntryBuilder& builder, EntryBuilder::Needed const& wanted, EntryId& part)
{
    part = entries.FindClass(entries.At(id)->library, wanted.name);
    bool const isCircle = part && (At(part).isLoading || IsBuiltFrom(part, id));
    if (part && !isCircle)
        return true;
    part = {};
    auto const reason = isCircle ? formatText("%s is itself built from this object.", wanted.name)
        : entries.Failure().empty()
        ? formatText("The class %s is missing.", wanted.name)
        : formatText("The class %s cannot be read. %s", wanted.name, entries.Failure());
    return builder.CanLack(wanted) || builder.FailNeeded(wanted, reason);
}

bool ClassStore::Finish(Loading& loading)
{
    if (!loading.builder->Build(loading.needed))
        return Fail(loading.id, loading.builder->Line(), loading.builder->Reason());
    auto& slot = At(loading.id);
    slot.isLoading = false;
    slot.classes = std::move(loading.classes);
    entries.At(loading.id)->isLoaded = true;
    CollectParts(loading.id);
    NoteChange(loading.id);
    BindScripts(loading.id);
    return true;
}

void ClassStore::CollectParts(EntryId id)
{
    auto& slot = At(id);
    slot.parts.clear();
    slot.lacksParts = false;
    std::vector<bool> seen(entries.Size());
    for (std::size_t index = 0; index < slot.classes->Size(); ++index) {
        auto const* record = slot.classes->Find(static_cast<ClassIndex>(index));
        slot.lacksParts |= record && record->lacksAncestor;
        if (!record || !record->ancestor.isDeveloper() || record->isStale
            || seen[record->ancestor.entry.number])
            continue;
        seen[record->ancestor.entry.number] = true;
        slot.parts.push_back(record->ancestor.entry);
    }
}

// Scripts get their ids, and an event that no class declares is declared by its text.
void ClassStore::BindScripts(EntryId id)
{
    auto& classes = *At(id).classes;
    for (std::size_t index = 0; index < classes.Size(); ++index) {
        auto* record = classes.Find(static_cast<ClassIndex>(index));
        if (!record || record->isStale || record->scripts.empty())
            continue;
        ClassRef const ref { id, ClassEntry::NumberOf(static_cast<ClassIndex>(index)) };
        for (auto& script : record->scripts.Edit()) {
            script.id = MakeScriptId(ref, script.prototype, script.isFunction);
            if (script.isFunction || (script.declaration != Script::notDeclared && !script.declaresItself))
                continue;
            script.declaresItself
                = !script.prototype.name.empty() && !FindScript(record->ancestor, script.id);
            script.declaration
                = script.declaresItself ? static_cast<int>(record->scripts.size()) : Script::notDeclared;
        }
    }
}

void ClassStore::AddMissingDeclarations(ClassEntry& classes)
{
    auto const nameOf = [&](ClassRef ref) {
        return ref.isSystem() ? std::string(SystemTypeName(ref.cls)) : Find(ref)->name;
    };
    for (auto const index : classes.WritingOrder()) {
        auto& record = *classes.Find(index);
        bool const isEmpty = record.pieces.empty() && record.scripts.empty();
        if (record.FindPiece(PieceKind::type) || (isEmpty && (record.isInferred || record.isForwardOnly))
            || record.isStale)
            continue;
        auto ancestor = nameOf(record.ancestor);
        if (record.isMember)
            ancestor = nameOf(classes.Find(classes.main)->ancestor) + "`" + ancestor;
        auto const text = index == classes.main
            ? formatText("global type %s from %s\r\nend type\r\nglobal %s %s\r\n", record.name, ancestor,
                record.name, record.name)
            : formatText("type %s from %s within %s\r\nend type\r\n", record.name, ancestor,
                classes.Find(record.enclosing)->name);
        record.pieces.insert(record.pieces.begin(), { PieceKind::type, { text } });
        record.isInferred = record.isForwardOnly = false;
    }
}

bool ClassStore::CheckPieces(EntryId id)
{
    auto const isWhole = [](SourceText const& source, PieceKind kind) {
        return source.text.empty() || IsWholePiece(source.text, kind);
    };
    auto& classes = *At(id).classes;
    for (auto const index : classes.WritingOrder()) {
        auto const& record = *classes.Find(index);
        for (auto const& piece : record.pieces)
            if (!isWhole(piece.source, piece.kind))
                return Fail(id, 0, formatText("The source text of %s has no proper end.", record.name));
        for (auto const& script : record.scripts)
            if (!isWhole(script.source, script.isFunction ? PieceKind::function : PieceKind::event))
                return Fail(id, 0,
                    formatText("The script %s of %s has no proper end.", script.prototype.name, record.name));
    }
    return true;
}

// What is saved can be opened again, whatever was done to the classes meanwhile.
bool ClassStore::CheckText(EntryId id, std::string const& text)
{
    ClassEntry classes;
    EntryBuilder reader(*this, classes);
    return Build(id, reader, reader.ReadText(text));
}

bool ClassStore::Fail(EntryId id, int line, std::string reason)
{
    failure = { entries.At(id)->file, line, std::move(reason) };
    return false;
}
