// Entries on their way from a library into the store.
#include "platform/libraries/Replacing.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Orphans.h"
#include "platform/source/GridsheetTexts.h"
#include "platform/values/Formats.h"

#include <utility>

// An entry on its way into the store.
struct ClassStore::Loading {
    EntryId id;
    // On the heap, like the classes and the builder: the line moves its elements when it grows,
    // and what the builder was given must keep its address.
    std::unique_ptr<std::string> text;
    std::size_t mark = 0; // of the text
    std::unique_ptr<ClassEntry> classes;
    // Stands after the classes, so that it is destroyed before the entry it refers to.
    std::unique_ptr<EntryBuilder> builder;
    // Matches the builder's NeededClasses place by place. An empty id stands for a class that the
    // entry does without.
    std::vector<EntryId> needed; // loaded already, but for the last one
    std::vector<Ref<Library>> libraries; // of the first entry: they stay open for the others
};

// Without recursion: thousands of objects may descend from each other.
bool ClassStore::Load(EntryId id)
{
    // Works as a stack. When A needs B and B needs C, it grows to A, B, C; then C is finished and
    // taken off first, and A last.
    LoadingLine line;
    bool isGood = Begin(id, line);
    while (!line.empty()) {
        auto& loading = line.back();
        // isGood is asked first, since an entry whose Begin failed early has no builder.
        if (isGood && loading.needed.size() < loading.builder->NeededClasses().size())
            isGood = LoadNext(line);
        else if (isGood && (isGood = Finish(loading)))
            line.pop_back();
        else if (!isGood) {
            // The failed entry leaves, and the one that waited for it decides whether it can do
            // without. If not, that one fails in the next pass, and so on down to the first. The
            // mark has to go, or a later search would take this entry for part of a circle.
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
    // There is a last one, as LoadNext adds the id before it calls Begin. Its place is emptied but
    // kept, so that the ids after it still match NeededClasses. A locked entry is not treated as
    // lacking, whatever CanLack says.
    auto const& wanted = loading.builder->NeededClasses()[loading.needed.size() - 1];
    bool const isLocked = entries.IsLocked(std::exchange(loading.needed.back(), {}));
    return !isLocked && loading.builder->CanLack(wanted);
}

bool ClassStore::Begin(EntryId id, LoadingLine& line)
{
    // On the line before anything can fail, because Load takes the last one off after a failure.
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
    loading.mark = MarkOf(*text);
    entries.NoteText(id, loading.mark);
    if (IsGridsheetSyntax(*text)) {
        std::string reason;
        // A name without a dot stays whole, since substr then takes everything; grid1.abc becomes
        // grid1.
        text = gsCreateFromSyntax(place.file.substr(0, place.file.rfind('.')), *text, reason);
        if (!text)
            return Fail(id, 0, reason);
        // Now the marks differ: entries has that of the text in the library, and Finish hands on
        // that of the text made from it.
        loading.mark = MarkOf(*text);
    }
    loading.text = std::make_unique<std::string>(std::move(*text));
    // Starts with the numbers that Drop has put aside.
    loading.classes = std::make_unique<ClassEntry>(At(id).numbers);
    loading.builder = std::make_unique<EntryBuilder>(*this, *loading.classes);
    // Has to be set before the needed classes are looked for: FindNeeded recognizes a circle by
    // it.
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
    // Comes before Begin, which may make the line grow and leave the loading reference dangling.
    loading.needed.push_back(part);
    return !part || At(part).classes || Begin(part, line);
}

// None for what the entry can do without.
bool ClassStore::FindNeeded(
    EntryId id, EntryBuilder& builder, EntryBuilder::Needed const& wanted, EntryId& part)
{
    part = entries.FindClass(entries.At(id)->library, wanted.name);
    // isLoading covers the entries on the line, whose parts are collected only in Finish.
    // IsBuiltFrom covers loaded ones, and also the entry itself, as AllParts begins with it.
    bool const isCircle = part && (At(part).isLoading || IsBuiltFrom(part, id));
    if (part && !isCircle)
        return true;
    part = {};
    auto const reason = isCircle ? FormatText("%s is itself built from this object.", wanted.name)
        : entries.Failure().empty()
        ? FormatText("The class %s is missing.", wanted.name)
        : FormatText("The class %s cannot be read. %s", wanted.name, entries.Failure());
    bool const isLocked = !isCircle && entries.HasEndedAtLock(); // it can be read in a moment
    return (!isLocked && builder.CanLack(wanted)) || builder.FailNeeded(wanted, reason);
}

bool ClassStore::Finish(Loading& loading)
{
    if (!loading.builder->Build(loading.needed))
        return Fail(loading.id, loading.builder->Line(), loading.builder->Reason());
    auto& slot = At(loading.id);
    slot.isLoading = false;
    // Must be in place before BindScripts, which comes back to these classes through Open; with an
    // empty slot that would load the entry again.
    slot.classes = std::move(loading.classes);
    slot.classes->NoteStored(loading.mark);
    entries.At(loading.id)->isLoaded = true;
    CollectParts(loading.id);
    NoteChange(loading.id);
    BindScripts(loading.id);
    return true;
}

void ClassStore::CollectParts(EntryId id)
{
    // Lists each foreign entry once, in the order of the classes: ancestors in the entries 5, 3
    // and 5 give the parts 5 and 3.
    auto& slot = At(id);
    slot.parts.clear();
    slot.lacksParts = false;
    std::vector<bool> seen(entries.Size());
    for (std::size_t index = 0; index < slot.classes->Size(); ++index) {
        auto const* record = slot.classes->Find(static_cast<ClassIndex>(index));
        // Comes before the orphans are passed over, so they count here, too. ForgetOutdated uses
        // this to give the entry another try.
        slot.lacksParts |= record && (record->lacksAncestor || record->IsLostContainer());
        if (!record || !record->ancestor.isDeveloper() || record->isOrphan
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
        if (!record || record->scripts.empty())
            continue;
        ClassRef const ref { id, ClassEntry::NumberOf(static_cast<ClassIndex>(index)) };
        for (auto& script : record->scripts.Edit()) {
            script.id = MakeScriptId(ref, script.prototype, script.isFunction);
            // An event that declared itself earlier is looked at again, because an ancestor may
            // declare it by now.
            if (script.isFunction || (script.declaration != Script::notDeclared && !script.declaresItself))
                continue;
            // The search starts at the ancestor, or the script would find itself.
            auto const known = FindScript(record->ancestor, script.id);
            bool const isKnown = known && !(known.script && known.script->IsOrphan());
            script.declaresItself = !script.prototype.name.empty() && !isKnown;
            script.prototype.inherited = script.declaresItself && CanHaveOrphans(*record);
            // Any number but notDeclared lets FindScript stop at this class when a descendant asks
            // for the event. In a class with three scripts it is 3.
            script.declaration
                = script.declaresItself ? static_cast<int>(record->scripts.size()) : Script::notDeclared;
        }
    }
}
