/*
 * Builds the classes of one entry from their source. First either ReadText, for a whole text, or
 * ReadPieces, for records that exist already, makes a draft for each type and collects in `needed`
 * the ancestors that other entries must give. The caller then hands those entries to Build in the
 * same order. Build finds ancestors, nesting and contents on the drafts and commits them to the
 * records once all steps that can fail are through. Drafts and faults point into the text that was
 * read, so it must stay in place until Build and Line are done.
 */
#include "platform/runtime/EntryBuilder.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Orphans.h"
#include "platform/values/Formats.h"

namespace {

// The gap before a piece is kept with it, so nothing of the text gets lost. `begin` tells where
// the piece itself starts: after a gap of 2 characters it is 2.
SourceText Keep(Piece const& piece, std::uint32_t place = 0)
{
    SourceText source;
    source.text.reserve(piece.gap.size() + piece.text.size());
    source.text.append(piece.gap).append(piece.text);
    source.begin = static_cast<std::uint32_t>(piece.gap.size());
    source.place = place;
    return source;
}

// Sorts by field and leaves the last value written for each. The sort must be stable, or "last"
// would mean nothing. Going backwards, unique meets the last one first and packs what it keeps at
// the end: fields 1a 2b 1c are sorted to 1a 1c 2b, 1c and 2b are kept, and the front is erased.
void KeepLast(std::vector<FieldValue>& values)
{
    auto const isBefore = [](auto const& a, auto const& b) { return a.field < b.field; };
    if (!std::is_sorted(values.begin(), values.end(), isBefore))
        std::stable_sort(values.begin(), values.end(), isBefore);
    auto const isSame = [](auto const& a, auto const& b) { return a.field == b.field; };
    values.erase(values.begin(), std::unique(values.rbegin(), values.rend(), isSame).base());
    values.shrink_to_fit();
}

bool IsSystemClassName(std::string_view name) { return FindSystemClass(name) != nullptr; }

}

EntryBuilder::EntryBuilder(ClassStore& classStore, ClassEntry& classes)
    : store(classStore)
    , entry(classes)
{
}

bool EntryBuilder::ReadText(std::string_view text)
{
    source = text;
    SourceSections const sections(text);
    drafts.reserve(sections.Pieces().size());
    for (auto const& piece : sections.Pieces())
        if (!AddSection(piece))
            return false;
    // Asked only after the pieces were added, so a fault within one of them is told before a fault
    // in how the text is divided.
    if (sections.Fault())
        return Fail(text, *sections.Fault());
    if (entry.main == noClass)
        return Fail(text, "The object's own type is missing.");
    entry.rest = sections.Rest();
    // Must come after all types, because it adds just those names that none of them described, and
    // before CollectNeeded, because these classes need their ancestors too.
    AddForwardOnlyTypes();
    CollectNeeded();
    return true;
}

bool EntryBuilder::ReadPieces()
{
    for (auto const index : entry.WritingOrder()) {
        auto& record = *entry.Find(index);
        // A record without a type piece has nothing written that could be read again, so it gets
        // no draft and stays as it is.
        auto const* type = record.FindPiece(PieceKind::type);
        if (!type)
            continue;
        auto const text = type->source.Content();
        if (!AddDraft(index, text))
            return false;
        auto const& header = drafts.back().header;
        // The text of a type may give its class a new name. That is refused for a member, for a
        // name that a class of the entry has now, and for one that another class has just taken;
        // so two classes cannot swap names in one go. The emplace also stores the new name for
        // FindName, as the record keeps the old one until Commit.
        if (!SameName(header.name, record.name)
            && (record.isMember || entry.FindOwn(header.name) != noClass
                || !newNames.emplace(header.name, index).second))
            return Fail(text, FormatText("%s cannot get the name %s.", record.name, header.name));
        // A text may change much, but not whether its class comes from the ancestor: the record
        // and those that refer to it depend on that.
        if (header.member.empty() == record.isMember)
            return Fail(text, FormatText("%s is%s inherited.", record.name, record.isMember ? "" : " not"));
        if (auto const* create = record.FindPiece(PieceKind::create))
            drafts.back().createText = create->source.Content();
    }
    CollectNeeded();
    return true;
}

bool EntryBuilder::AddSection(Piece const& piece)
{
    if (piece.kind == PieceKind::forward) {
        entry.forward = Keep(piece);
        return ReadForward(piece.text);
    }
    if (piece.kind == PieceKind::type)
        return AddType(piece);
    // Each piece belongs to the type read last, which `current` names. AddType sets it together
    // with the last draft, so drafts.back() below is the draft of the same class.
    if (current == noClass)
        return Fail(piece.text, "This stands before the type that it belongs to.");
    auto& record = *entry.Find(current);
    if (piece.kind == PieceKind::event || piece.kind == PieceKind::function) {
        AddScript(piece, record);
        return true;
    }
    if (record.FindPiece(piece.kind))
        return Fail(piece.text, FormatText("%s has this twice.", record.name));
    // The number keeps the piece's place in the text, which the sort by kind would otherwise lose.
    record.pieces.push_back({ piece.kind, Keep(piece, ++piecesRead) });
    std::ranges::stable_sort(record.pieces, {}, &ClassPiece::kind);
    if (piece.kind == PieceKind::create)
        drafts.back().createText = piece.text;
    return true;
}

bool EntryBuilder::AddType(Piece const& piece)
{
    // The draft comes first because its header gives the record its name. Its index is noClass
    // until the entry has taken the record.
    if (!AddDraft(noClass, piece.text))
        return false;
    auto& draft = drafts.back();
    ClassRecord record;
    record.name = draft.header.name;
    record.isMember = !draft.header.member.empty();
    // Only classes of the entry itself are tested for a second declaration; members, which come
    // from an ancestor, are not.
    if (!record.isMember && entry.FindOwn(record.name) != noClass)
        return Fail(piece.text, FormatText("%s is declared twice.", record.name));
    record.pieces.push_back({ PieceKind::type, Keep(piece, ++piecesRead) });
    draft.index = current = entry.Add(std::move(record));
    if (current == noClass)
        return Fail(piece.text, "There are too many classes.");
    // Only one type may be global, and it becomes the main class. ReadText fails later if none
    // was.
    if (!draft.header.isGlobal)
        return true;
    if (entry.main != noClass)
        return Fail(piece.text, "There is a second global type.");
    entry.main = current;
    return true;
}

void EntryBuilder::AddScript(Piece const& piece, ClassRecord& record)
{
    Script script;
    script.isFunction = piece.kind == PieceKind::function;
    script.source = Keep(piece, ++piecesRead);
    script.stamp = store.NextStamp();
    // A declaration that makes no sense is the compiler's matter: the text stays as it is.
    std::ignore = ReadScriptDeclaration(piece.text, script.prototype);
    // Added even when the declaration could not be read, with the prototype as far as it was
    // filled.
    record.scripts.Add(std::move(script));
}

bool EntryBuilder::ReadForward(std::string_view text)
{
    // A text that is not empty shows that a forward part was read before. It is also kept for the
    // drafts of AddForwardOnlyTypes.
    if (!forwardText.empty())
        return Fail(text, "There is a second forward part.");
    forwardText = text;
    TokenReader reader(text);
    return ReadForwardTypes(reader, forwardTypes) || Fail(text, *reader.Fault());
}

// True if the kept forward part still fits the classes: each class that it names, apart from
// members, must be in the entry, and the main class must be the only global one. The second
// builder reads the forward part into its own fields and leaves the entry alone.
bool EntryBuilder::IsOneText() const
{
    EntryBuilder forward(store, entry);
    return forward.ReadForward(entry.forward.Content())
        && std::ranges::all_of(forward.forwardTypes,
            [&](auto const& header) {
                return !header.member.empty() || entry.FindOwn(header.name) != noClass;
            })
        && std::ranges::all_of(
            drafts, [&](auto const& draft) { return draft.header.isGlobal == (draft.index == entry.main); });
}

// Classes that the forward part names and nothing else describes.
void EntryBuilder::AddForwardOnlyTypes()
{
    for (auto const& header : forwardTypes) {
        if (!header.member.empty() || entry.FindOwn(header.name) != noClass)
            continue;
        // The draft points to the forward part, so that an ancestor that cannot be found is told
        // there. It has no body, and ReadContent stops at isForwardOnly before it would look for
        // one.
        ClassRecord record;
        record.name = header.name;
        record.isForwardOnly = true;
        if (auto const index = entry.Add(std::move(record)); index != noClass)
            drafts.push_back({ .index = index, .text = forwardText, .header = header });
    }
}

bool EntryBuilder::AddDraft(ClassIndex index, std::string_view text)
{
    auto& draft = drafts.emplace_back();
    draft.index = index;
    draft.text = text;
    TokenReader reader(text);
    if (!ReadTypeHeader(reader, draft.header))
        return Fail(text, *reader.Fault());
    // The place after the header, where ReadContent goes on once the ancestors are known.
    draft.body = reader.Place();
    return true;
}

void EntryBuilder::CollectNeeded()
{
    // Each ancestor is asked for once, however many classes inherit from it. If drafts 0 and 3
    // name the same one, `needed` gets one element that points to draft 0, and isForMain is set if
    // either of them is the main class. Members, system ancestors and ancestors known to be
    // lacking need no entry.
    for (std::size_t place = 0; place < drafts.size(); ++place) {
        auto const& header = drafts[place].header;
        auto const& record = *entry.Find(drafts[place].index);
        drafts[place].lacksAncestor = record.lacksAncestor; // until the entry is loaded again
        if (!header.member.empty() || record.lacksAncestor || IsSystemClassName(header.ancestor))
            continue;
        auto const [found, isNew] = neededPlaces.emplace(header.ancestor, needed.size());
        if (isNew)
            needed.push_back({ header.ancestor, place });
        needed[found->second].isForMain |= drafts[place].index == entry.main;
    }
}

bool EntryBuilder::FailNeeded(Needed const& wanted, std::string text)
{
    // Points to the type that asked for the ancestor first.
    return Fail(drafts[wanted.draft].text, std::move(text));
}

// `neededEntries` must run parallel to `needed`, one entry for each element. The main class gets
// its new ancestor early, as later steps read it from the record, so a failure has to put the
// former one back and let the store follow it again.
bool EntryBuilder::Build(std::vector<EntryId> const& neededEntries)
{
    auto const* main = entry.Find(entry.main);
    auto const formerAncestor = main ? main->ancestor : ClassRef();
    if (TryBuild(neededEntries))
        return true;
    if (main) {
        // Looked up again and not taken from `main`, since TryBuild may have added records to the
        // entry in the meantime.
        entry.Find(entry.main)->ancestor = formerAncestor;
        store.FollowAncestor(entry);
    }
    return false;
}

bool EntryBuilder::TryBuild(std::vector<EntryId> const& neededEntries)
{
    // Ancestors come first: FindEnclosing looks at that of the main class, and ReadContent needs
    // the system type behind each.
    if (!FindAncestors(neededEntries))
        return false;
    for (auto& draft : drafts)
        if (!FindEnclosing(draft))
            return false;
    // Taken only now, as FindEnclosing may have added containers, which need their places in it
    // too. The nesting must be checked before anything follows it outwards, or a circle would
    // never end.
    auto const outer = OuterClasses();
    if (!CheckNesting(outer))
        return false;
    KeepLostContainers(store, entry, outer);
    for (auto& draft : drafts)
        if (!ReadContent(draft))
            return false;
    PartOffNonVisual();
    // Commit cannot report a failure, so it stays behind all the steps that can.
    for (auto& draft : drafts)
        Commit(draft);
    entry.isOutdated = false;
    return true;
}

bool EntryBuilder::FindAncestors(std::vector<EntryId> const& neededEntries)
{
    for (auto& draft : drafts) {
        // A member takes its ancestor from its record, in ReadContent.
        if (!draft.header.member.empty())
            continue;
        if (auto const* system = FindSystemClass(draft.header.ancestor))
            draft.ancestor = systemClass(system->code);
        else if (auto const found = neededPlaces.find(draft.header.ancestor); found != neededPlaces.end())
            draft.ancestor = store.MainClass(neededEntries[found->second]);
        // In a whole text a class other than the main one may lack its ancestor: it is marked and
        // taken for a visual control, so that the rest can still be loaded. For the main class, or
        // a type read from its piece, a new lack is a failure.
        draft.lacksAncestor |= !draft.ancestor && draft.index != entry.main && !source.empty();
        if (draft.lacksAncestor)
            draft.ancestor = systemClass(SystemType::VisualControl);
        if (!draft.ancestor)
            return Fail(draft.text, FormatText("%s cannot be an ancestor.", draft.header.ancestor));
        // Written to the record at once, because FindEnclosing reads it there; Build undoes it if
        // a later step fails.
        if (draft.index == entry.main) {
            entry.Find(entry.main)->ancestor = draft.ancestor;
            store.FollowAncestor(entry);
        }
    }
    return true;
}

ClassIndex EntryBuilder::FindName(std::string_view name) const
{
    // New names go first, since records keep their old ones until Commit has reached them.
    auto const found = newNames.find(name);
    return found == newNames.end() ? entry.FindName(name) : found->second;
}

bool EntryBuilder::FindEnclosing(Draft& draft)
{
    auto const& record = *entry.Find(draft.index);
    draft.enclosing = record.enclosing;
    // For these the record already holds the right answer. All others, orphans among them, go by
    // the "within" of their header, and lie in the main class if it names nothing.
    if (draft.header.isGlobal || (record.isMember && !record.isOrphan)) // its ancestor tells
        return true;
    draft.enclosing = draft.header.within.empty() ? entry.main : FindName(draft.header.within);
    // Only an ancestor made by a developer can have lost a container, and only a whole text gets
    // one added. In other cases a missing one is a failure, though not for a member.
    if (draft.enclosing == noClass && !source.empty() && entry.Find(entry.main)->ancestor.isDeveloper())
        draft.enclosing = AddLostContainer(draft.header.within);
    return record.isMember || draft.enclosing != noClass
        || Fail(
            draft.text, FormatText("%s lies within %s, which is missing.", record.name, draft.header.within));
}

// A control lies in it, and nobody declares it: an ancestor had it, and has lost it since.
ClassIndex EntryBuilder::AddLostContainer(std::string_view name)
{
    ClassRecord record;
    record.name = name;
    // Nothing tells where the container lay, so it goes directly into the main class.
    record.enclosing = entry.main;
    record.isMember = record.isInferred = record.isOrphan = true;
    return entry.Add(std::move(record));
}

// One place for each class of the entry: what the records say, overwritten by the drafts. So the
// nesting can be checked as it will be, while the records are still unchanged.
std::vector<ClassIndex> EntryBuilder::OuterClasses() const
{
    std::vector<ClassIndex> outer(entry.Size(), noClass);
    for (std::size_t index = 0; index < outer.size(); ++index)
        if (auto const* record = entry.Find(static_cast<ClassIndex>(index)))
            outer[index] = record->enclosing;
    for (auto const& draft : drafts)
        outer[draft.index] = draft.enclosing;
    return outer;
}

bool EntryBuilder::CheckNesting(std::span<ClassIndex const> outer)
{
    // Holds the draft whose walk outwards reached a class first; drafts.size() means none yet. A
    // walk ends at a class seen before. If an earlier walk saw it, the way from there is known to
    // end; if this one did, it is a circle. With a in b and b in a, draft 0 goes a, b, a and finds
    // its own mark. No class is walked over twice.
    std::vector<std::size_t> seenBy(outer.size(), drafts.size());
    for (std::size_t place = 0; place < drafts.size(); ++place) {
        auto index = drafts[place].index;
        for (; index != noClass && seenBy[index] == drafts.size(); index = outer[index])
            seenBy[index] = place;
        if (index != noClass && seenBy[index] == place)
            return Fail(drafts[place].text, FormatText("%s lies within itself.", drafts[place].header.name));
    }
    return CheckLevels(outer);
}

// Whatever walks over what lies in an object calls itself for each level.
bool EntryBuilder::CheckLevels(std::span<ClassIndex const> outer)
{
    // The limit keeps those nested calls from using up the stack.
    constexpr int most = 1000;
    std::vector<int> levels(outer.size());
    std::vector<ClassIndex> line;
    for (auto const& draft : drafts) {
        // 0 means not counted yet. The line is gathered from the inside out and counted from its
        // end, so the level around each class is known in time: window 1, tab 2, control 3. A
        // circle would make this loop endless, which is why CheckNesting calls it last.
        for (auto index = draft.index; index != noClass && levels[index] == 0; index = outer[index])
            line.push_back(index);
        for (; !line.empty(); line.pop_back()) {
            auto const around = outer[line.back()];
            levels[line.back()] = around == noClass ? 1 : levels[around] + 1;
        }
        int const inherited = draft.ancestor.isDeveloper() ? store.LevelsOf(draft.ancestor.entry) : 1;
        // The class and the top of its ancestor are the same level, hence the 1 less: at level 3,
        // with an ancestor of 4 levels, it reaches down to 3 + 4 - 1 = 6.
        int const all = levels[draft.index] + inherited - 1;
        if (all > most)
            return Fail(draft.text, FormatText("%s is more than %d levels deep.", draft.header.name, most));
        entry.levels = std::max(entry.levels, all);
    }
    return true;
}

bool EntryBuilder::ReadContent(Draft& draft)
{
    auto const& record = *entry.Find(draft.index);
    if (record.isMember)
        draft.ancestor = record.ancestor;
    // An orphan and a class known only from the forward part have no contents to read.
    if (record.isOrphan || record.isForwardOnly)
        return true;
    auto const type = store.SystemType(draft.ancestor);
    auto const origin
        = draft.ancestor.isSystem() && !record.isMember ? TypeOrigin::system : TypeOrigin::developer;
    constexpr std::size_t usualCount = 16;
    draft.content.values.reserve(usualCount);
    TokenReader body(draft.text, draft.body);
    // The type is only assumed here, so a fault in the body says nothing and does not stop the
    // entry from loading. The values of variables are dropped, as the class that would declare
    // them is not known.
    if (draft.lacksAncestor || store.LacksAncestor(draft.ancestor)) {
        // Its place is all that can be told of it.
        std::ignore = ReadTypeBody(body, type, TypeOrigin::developer, draft.content);
        draft.content.variableValues.clear();
        return true;
    }
    if (!ReadTypeBody(body, type, origin, draft.content))
        return Fail(draft.text, *body.Fault());
    // Without a create event the order stays empty, and that is no failure.
    if (draft.createText.empty())
        return true;
    TokenReader create(draft.createText);
    return ReadCreateEvent(create, type, draft.content) || Fail(draft.createText, *create.Fault());
}

// Of what lacks its ancestor, the controls are those that a create event lists.
void EntryBuilder::PartOffNonVisual()
{
    if (std::ranges::none_of(drafts, &Draft::lacksAncestor))
        return;
    // FindAncestors took every one of them for a visual control. Any draft's create event may list
    // them, so all contents must have been read before the others can become nonvisual.
    NameMap<bool> listed;
    for (auto const& draft : drafts)
        for (auto const name : draft.content.order)
            listed.emplace(name, true);
    for (auto& draft : drafts)
        if (draft.lacksAncestor && !listed.contains(draft.header.name))
            draft.ancestor = systemClass(SystemType::NonVisualObject);
}

void EntryBuilder::Commit(Draft& draft)
{
    auto& record = *entry.Find(draft.index);
    auto& content = draft.content;
    record.ancestor = draft.ancestor;
    record.isAutoInstantiate = draft.header.isAutoInstantiate;
    record.lacksAncestor = draft.lacksAncestor;
    // Compared exactly, so a change of case alone also reaches the record, though ReadPieces does
    // not count it as a new name.
    if (record.name != draft.header.name)
        entry.Rename(draft.index, draft.header.name);
    if (record.enclosing != draft.enclosing)
        entry.MoveInto(draft.index, draft.enclosing);
    KeepLast(content.values);
    record.values = std::move(content.values);
    CommitEvents(record, content.events);

    bool const isRare = !draft.header.descriptors.empty() || !content.variableValues.empty()
        || !content.members.empty() || !content.order.empty();
    // The rare part is made only for a class that needs it. One that exists must still be gone
    // through when nothing rare is left, or its old contents would stay.
    if (!isRare && !record.rare.Find())
        return;
    auto& rare = record.rare.Get();
    rare.descriptors = {};
    for (auto const& descriptor : draft.header.descriptors)
        rare.descriptors.Set(descriptor.name, descriptor.value);
    rare.variableValues.clear();
    // A later value for the same variable replaces the earlier one, as KeepLast does for the
    // fields.
    for (auto& [name, value] : content.variableValues)
        rare.variableValues.insert_or_assign(std::move(name), std::move(value));
    rare.variableLines = std::move(content.variableLines);
    rare.members = std::move(content.members);
    rare.isWholeOrder = content.isWholeOrder;
    rare.order.clear();
    // A name that fits no class is left out of the order. FindName also knows new names whose
    // drafts are not committed yet.
    for (auto const name : content.order)
        if (auto const index = FindName(name); index != noClass)
            rare.order.push_back(index);
}

// Declarations and texts meet by name. An event without a text goes when it is no longer declared.
void EntryBuilder::CommitEvents(ClassRecord& record, std::vector<ScriptPrototype>& events)
{
    if (events.empty() && record.scripts.empty())
        return;
    // From name to place in `events`. With emplace the first of two declarations of a name wins.
    NameMap<std::size_t> declared;
    for (std::size_t place = 0; place < events.size(); ++place)
        declared.emplace(events[place].name, place);
    for (auto& script : record.scripts.Edit()) {
        if (script.isFunction)
            continue;
        // Reset first, so that an event whose declaration has gone does not keep its old place. A
        // found one takes the declared prototype and leaves the map, so what remains there are
        // declarations without a text.
        script.declaration = Script::notDeclared;
        script.declaresItself = false;
        if (auto const found = declared.find(script.prototype.name); found != declared.end()) {
            script.declaration = static_cast<int>(found->second);
            script.prototype = std::move(events[found->second]);
            declared.erase(found);
        }
    }
    record.scripts.Remove([](auto const& script) {
        return !script.isFunction && script.declaration == Script::notDeclared
            && script.source.Content().empty();
    });
    // Adds those that remain. The test of the place passes over a repeated declaration: with the
    // same name at 0 and 1 only 0 is added. Events moved into a script above are no longer in the
    // map.
    for (std::size_t place = 0; place < events.size(); ++place)
        if (auto const found = declared.find(events[place].name);
            found != declared.end() && found->second == place)
            record.scripts.Add(
                { .declaration = static_cast<int>(place), .prototype = std::move(events[place]) });
}

// Gives false, so that callers can return it directly. The place is kept as an address, limited to
// the end of the piece, and `piece` must therefore be a view of the text that was read or of one
// kept in the entry, where Line looks for it.
bool EntryBuilder::Fail(std::string_view piece, SourceFault const& fault)
{
    reason = fault.reason;
    faultPlace = piece.data() + std::min(fault.at, piece.size());
    return false;
}

int EntryBuilder::Line() const
{
    auto const linesTo
        = [&](std::string_view text) { return static_cast<int>(std::count(text.data(), faultPlace, '\n')); };
    auto const holdsFault = [&](std::string_view text) {
        // Addresses in unrelated texts have no defined order under "<", but std::less gives them
        // one. The end belongs to the piece, since Fail may point there.
        return !std::less<>()(faultPlace, text.data())
            && !std::less<>()(text.data() + text.size(), faultPlace);
    };
    if (!source.empty())
        return linesTo(source) + 1;
    auto lines = static_cast<int>(std::ranges::count(entry.forward.text, '\n'));
    for (auto const index : entry.WritingOrder()) {
        auto const& record = *entry.Find(index);
        for (auto const* piece : record.Sources()) {
            if (holdsFault(piece->text))
                return lines + linesTo(piece->text) + 1;
            lines += static_cast<int>(std::ranges::count(piece->text, '\n'));
        }
    }
    return lines + 1;
}
