/*
 * Saves as much as possible of what others have written into the stored source when a painter
 * writes the object anew. On opening, NoteOpenedSources keeps the stored text beside what the
 * painter would have written then. On saving, MergeOpenedSources compares both with what the
 * painter writes now: an unchanged class gets its stored text back, a changed one goes through
 * MergedClass. That merges piece by piece, checks the meaning with Statements, and falls back to
 * the painter's text where they conflict. Lines given up are returned to the caller.
 */
#include "surface/saving/OpenedSource.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/ScriptIds.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/TypeReader.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/WordMerge.h"
#include "surface/saving/SourceText.h"

namespace {

// The forward text belongs to the whole entry, the others to one class.
std::string ReadStored(Runtime& runtime, WrittenPiece const& piece)
{
    switch (piece.kind) {
    case PieceKind::forward:
        return vmGetEntryForwardSource(runtime, piece.object.entry);
    case PieceKind::create:
        return vmGetCreateSource(runtime, piece.object);
    case PieceKind::destroy:
        return vmGetDestroySource(runtime, piece.object);
    default:
        return vmGetObjectSource(runtime, piece.object);
    }
}

// What the pieces of a class say together, by name. The last one counts.
class Statements {
public:
    // The system type is needed to read the values in a type body or a create event.
    explicit Statements(TypeCode code)
        : type(code)
    {
    }

    // Adds what a piece says to the values. False when it can't be read to its end; what was read
    // until then is noted all the same.
    bool Read(PieceKind kind, std::string_view text)
    {
        if (kind == PieceKind::forward)
            return ReadForward(text);
        // Neither an empty piece nor a destroy event says anything that is compared here.
        if (text.empty() || kind == PieceKind::destroy)
            return true;
        TokenReader reader(text);
        TypeContent content;
        TypeHeader header;
        bool const isRead = kind == PieceKind::create
            ? ReadCreateEvent(reader, type, content)
            : ReadTypeHeader(reader, header) && ReadTypeBody(reader, type, TypeOrigin::developer, content);
        // Fields go by number and variables by name in lower case; events and descriptors get a
        // word in front that keeps them apart from these.
        for (auto& value : content.values)
            values.insert_or_assign(std::to_string(value.field), std::move(value.value));
        for (auto& [name, value] : content.variableValues)
            values.insert_or_assign(LowerName(name), std::move(value));
        // The signature and the id are joined, so a change in either makes the event a different
        // one.
        for (auto const& event : content.events)
            values.insert_or_assign("event " + LowerName(event.name), SignatureOf(event) + event.eventId);
        for (auto const& descriptor : header.descriptors)
            values.insert_or_assign("descriptor " + descriptor.name, descriptor.value);
        // A blank follows even an empty name. A type without a member thus differs from one whose
        // member has moved into another place.
        std::string names;
        for (auto const name : { header.name, header.ancestor, header.member, header.within })
            names += LowerName(name) + ' ';
        for (auto const name : content.order)
            names += LowerName(name) + ' ';
        // A create event that makes no objects says nothing about their order, while a type has a
        // header in any case.
        if (kind == PieceKind::type || !content.order.empty())
            values.insert_or_assign(kind == PieceKind::create ? "order" : "header", std::move(names));
        return isRead;
    }

    // An absent name gives an empty Value, so that "not said" can be compared like any other
    // value.
    Value Find(std::string const& name) const
    {
        auto const found = values.find(name);
        return found == values.end() ? Value() : found->second;
    }

    std::map<std::string, Value> values;

private:
    // What is only named there becomes a class all the same.
    bool ReadForward(std::string_view text)
    {
        TokenReader reader(text);
        std::vector<TypeHeader> types;
        bool const isRead = ReadForwardTypes(reader, types);
        // Compared by name and ancestor, without regard to case or to the order of the types.
        for (auto const& header : types)
            values.insert_or_assign("type " + LowerName(header.name), LowerName(header.ancestor));
        return isRead;
    }

    TypeCode const type;
};

// A class that is about to be saved, with as much of its stored text as can stay.
class MergedClass {
public:
    MergedClass(TypeCode code, NameMap<std::string> const& names)
        : type(code)
        , formerNames(names)
    {
    }

    // Tries the narrow way first, which puts changed values into the stored text. If that isn't
    // possible, the declarations are merged, and a result that is no whole piece is given up at
    // once.
    void Add(WrittenPiece& written, PieceVersions const& versions)
    {
        if (auto text = MergeValues(versions.stored, versions.before, written.text)) {
            pieces.push_back({ written, versions, std::move(*text) });
            return;
        }
        // From here on the stored text may say more than the painter knows, so the class must be
        // checked as a whole.
        hidesNothing = false;
        pieces.push_back({ written, versions, Merge(written, versions) });
        if (auto& piece = pieces.back(); piece.written.kind != PieceKind::forward && !piece.text.empty()
            && !IsWholePiece(piece.text, piece.written.kind))
            GiveUp(piece);
    }

    // What somebody has written in the create event can hide a change in the type.
    void GiveUpWhatHidesChanges()
    {
        if (hidesNothing)
            return;
        // The create event goes first because its statements can override the type. The check is
        // repeated before each further kind, so no more stored text is given up than needed.
        for (auto const kind : { PieceKind::create, PieceKind::type, PieceKind::forward }) {
            if (SaysWhatIsWanted())
                break;
            for (auto& piece : pieces)
                if (piece.written.kind == kind)
                    GiveUp(piece);
        }
    }

    // Comes last: until then the painter's text is needed for the comparison and for giving up.
    void Put()
    {
        for (auto& piece : pieces)
            piece.written.text = std::move(piece.text);
    }

    std::vector<std::string> lost;

private:
    struct MergedPiece {
        // Points into the source that is being merged, so no pieces may be added to it or removed
        // while this lives.
        WrittenPiece& written;
        PieceVersions versions; // empty ones when the painter would have written it as it was stored
        std::string text;
    };

    std::string Merge(WrittenPiece const& written, PieceVersions versions) const
    {
        // Also the case for a piece with empty versions: there is nothing of others to keep.
        if (versions.stored == versions.before)
            return written.text;
        if (!written.text.empty())
            return MergeDeclarations(versions, formerNames);
        // The event goes with the last object that it makes, but not with what somebody has written there.
        auto const parts = SplitScript(versions.before);
        // If there is no super call, both positions become the length of the body, and the frame
        // consists of the first and last line alone.
        auto const call = std::min(parts.body.find("call super::"), parts.body.size());
        auto const callEnd = std::min(parts.body.find('\n', call), parts.body.size());
        auto const frame = std::string(parts.header)
                               .append(parts.body.substr(call, callEnd - call))
                               .append(call < callEnd ? "\n" : "")
                               .append(parts.lastLine);
        // The painter no longer writes this event, so the bare frame stands for its present text,
        // and the merge takes out what the painter wrote before.
        versions.now = frame;
        auto const left = MergeDeclarations(versions, formerNames);
        // Looks for lines that the result has beyond the frame. Without such lines the event is
        // dropped, else it stays for their sake.
        return LostLines({ versions.kind, left, frame, frame }).empty() ? std::string() : left;
    }

    void GiveUp(MergedPiece& piece)
    {
        // A piece that already has the painter's text loses nothing, so giving up twice doesn't
        // list lines twice.
        if (piece.text != piece.written.text && !piece.versions.stored.empty())
            std::ranges::move(LostLines(piece.versions, formerNames), std::back_inserter(lost));
        piece.text = piece.written.text;
    }

    // What the painter writes now, but for what the stored text has said otherwise all along.
    bool SaysWhatIsWanted() const
    {
        Statements stored(type), before(type), now(type), merged(type);
        for (auto const& piece : pieces) {
            auto const kind = piece.written.kind;
            // Of the four readings just the merged one must succeed, as it is the one to be saved.
            std::ignore = stored.Read(kind, piece.versions.stored);
            std::ignore = before.Read(kind, piece.versions.before);
            std::ignore = now.Read(kind, piece.written.text);
            if (!merged.Read(kind, piece.text))
                return false;
        }
        // Collects the names from all four readings. A value that the painter has dropped is
        // missing in the present one, yet must be looked at to see that it went from the merged
        // text.
        auto all = now.values;
        for (auto const* const other : { &stored, &before, &merged })
            all.insert(other->values.begin(), other->values.end());
        return std::ranges::all_of(all, [&](auto const& each) {
            auto const& name = each.first;
            auto const wanted = now.Find(name);
            // If the painter wrote 10 before and somebody stored 12, then 10 now means no change
            // and the merged text must say 12. If the painter writes 15 now, it must say 15.
            return merged.Find(name) == (wanted == before.Find(name) ? stored.Find(name) : wanted);
        });
    }

    TypeCode const type;
    NameMap<std::string> const& formerNames;
    std::vector<MergedPiece> pieces;
    bool hidesNothing = true; // it is stored as the painter writes it, but for comments and the like
};

// The pieces of a class follow each other.
template<class Piece>
Piece EndOfClass(Piece piece, Piece end)
{
    // Relies on the order of the source: pieces of one class that lay apart would count as two
    // classes.
    return std::find_if(piece, end, [&](auto const& each) { return each.object != piece->object; });
}

}

// What the stored text lacks comes with the next save.
OpenedSource::OpenedSource(Runtime& runtime, EntryId id, WrittenSource const& source)
    : entry(id)
{
    for (auto piece = source.begin(); piece != source.end();) {
        auto const end = EndOfClass(piece, source.end());
        std::vector<std::string> stored; // empty where the painter writes the same
        // Classes of other entries add nothing here, so they are not kept and the loop below just
        // steps over them.
        for (auto each = piece; each != end && each->object.entry == entry; ++each)
            if (stored.push_back(ReadStored(runtime, *each)); stored.back() == each->text)
                stored.back().clear();
        // One differing piece is enough to keep the whole class, since TakeUnchanged needs the
        // painter's text of each piece.
        bool const isKept = std::ranges::any_of(stored, [](auto const& text) { return !text.empty(); });
        // Runs in step with the stored texts, one for each piece, and moves on to the next class
        // whether or not something is kept.
        for (auto text = stored.begin(); piece != end; ++piece)
            if (isKept)
                pieces.emplace(
                    std::pair(piece->object.cls, piece->kind), Opened { std::move(*text++), piece->text });
    }
    // The names at the time of opening, by class number, so that FormerNames can tell a renamed
    // class later.
    for (auto const& piece : source)
        if (piece.object.entry == entry && !pieces.empty())
            names.emplace(piece.object.cls, vmGetClassName(runtime, piece.object));
}

// Without a differing stored text the versions stay empty, and the merge takes what the painter
// writes.
PieceVersions OpenedSource::VersionsOf(WrittenPiece const& piece) const
{
    auto const found = pieces.find({ piece.object.cls, piece.kind });
    return found == pieces.end() || found->second.stored.empty()
        ? PieceVersions { piece.kind }
        : PieceVersions { piece.kind, found->second.stored, found->second.written, piece.text };
}

// False: somebody has changed the class since it was opened.
bool OpenedSource::TakeUnchanged(WrittenSource::iterator begin, WrittenSource::iterator end) const
{
    auto const find = [&](WrittenPiece const& piece) {
        return pieces.find({ piece.object.cls, piece.kind });
    };
    bool const isUnchanged = std::all_of(begin, end, [&](auto const& piece) {
        auto const found = find(piece);
        return found != pieces.end() && found->second.written == piece.text;
    });
    // Touches the pieces when all of them have proved unchanged, so a class never gets a mixture
    // here. An empty stored text means that the piece is right already.
    for (auto piece = begin; isUnchanged && piece != end; ++piece)
        if (auto const& stored = find(*piece)->second.stored; !stored.empty())
            piece->text = stored;
    return isUnchanged;
}

// By the present ones. Another object can have got a name that was given up.
NameMap<std::string> OpenedSource::FormerNames(Runtime& runtime) const
{
    NameMap<std::string> former;
    for (auto const& [number, name] : names)
        if (auto const now = vmGetClassName(runtime, { entry, number }); !SameName(now, name)) {
            // If cb_1 has become cb_ok, cb_ok leads to cb_1, and cb_1 leads to a name with a line
            // break, which no name in a source can match. Where another class is now called cb_1,
            // its own entry wins in either order: this line overwrites, the next doesn't.
            former.insert_or_assign(now, name);
            former.emplace(name, name + '\n');
        }
    return former;
}

std::vector<std::string> OpenedSource::MergeInto(WrittenSource& source, Runtime& runtime) const
{
    auto const formerNames = FormerNames(runtime);
    std::vector<std::string> lost;
    for (auto piece = source.begin(); piece != source.end();) {
        auto const object = piece->object;
        auto const end = EndOfClass(piece, source.end());
        // Finds the first kept piece of the class, as the map is ordered by class and then by
        // kind.
        auto const opened = pieces.lower_bound({ object.cls, PieceKind {} });
        // The last condition also acts: it puts the stored text back into an unchanged class,
        // which then needs no merging.
        if (object.entry == entry && opened != pieces.end() && opened->first.first == object.cls
            && !TakeUnchanged(piece, end)) {
            MergedClass merged(vmGetSystemType(runtime, object), formerNames);
            for (; piece != end; ++piece)
                merged.Add(*piece, VersionsOf(*piece));
            merged.GiveUpWhatHidesChanges();
            merged.Put();
            std::ranges::move(merged.lost, std::back_inserter(lost));
        }
        // Needed for classes that were skipped or put back, where the inner loop hasn't run.
        piece = end;
    }
    return lost;
}

void NoteOpenedSources(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    // What was noted for an earlier state must not be merged into a later one, and an untitled
    // painter has no stored text to note.
    painter.services.Revoke<OpenedSources>();
    if (painter.isUntitled)
        return;
    // Written once for all entries; each OpenedSource picks the classes of its own entry from it.
    auto const source = WriteSource(painter);
    auto opened = std::make_shared<OpenedSources>();
    for (EntryId const entry : painter.gridsheetEntries)
        opened->emplace_back(runtime, entry, source);
    opened->emplace_back(runtime, painter.entry, source);
    painter.services.RegisterService<OpenedSources>(std::move(opened));
}

// Changes the source in place. If nothing was noted, it stays as the painter writes it and no line
// is lost.
std::vector<std::string> MergeOpenedSources(PainterRecord const& painter, WrittenSource& source)
{
    std::vector<std::string> lost;
    if (auto const* const opened = painter.services.GetService<OpenedSources>())
        for (auto const& each : *opened)
            std::ranges::move(each.MergeInto(source, painter.environment.runtime), std::back_inserter(lost));
    return lost;
}

// When an object moves to another entry, its texts and class numbers stay as noted; without this,
// MergeInto would no longer recognise its classes.
void MoveOpenedSource(PainterRecord const& painter, EntryId from, EntryId to)
{
    if (auto* const opened = painter.services.GetService<OpenedSources>())
        if (auto const found = std::ranges::find(*opened, from, &OpenedSource::entry); found != opened->end())
            found->entry = to;
}
