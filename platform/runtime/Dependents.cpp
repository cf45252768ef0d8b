/*
 * Tells which stored objects on the library list use another one by its name and what they would
 * lose without it, and which open objects are built from an entry or a library. The searches
 * through stored text read each entry that holds classes, cut it into pieces and keep the worst
 * loss that a piece shows. The functions for loaded classes ask the class store for parts instead,
 * and go through the runtime's claims to find what is open.
 */
#include "platform/runtime/Dependents.h"

#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/ClassStore.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/TypeReader.h"
#include "platform/source/SourceSections.h"

#include <algorithm>
#include <optional>
#include <set>

namespace {

using Loss = Dependent::Loss;

using Names = std::span<std::string const>;

// An empty list has no match, but most callers also use names.front(), so the list must hold at
// least the object's own name.
bool IsAmong(Names names, std::string_view name)
{
    return std::ranges::any_of(names, [&](auto const& each) { return SameName(each, name); });
}

struct SearchedLibrary {
    SearchedLibrary(std::string const& place, std::string const& owner, Names names)
        : path(place)
        , held(HoldLibrary(path))
        , entries(held.library ? vmLibEnumEntries(*held.library, ".*") : std::vector<std::string>())
        , isRead(LibraryFailure().empty())
        , isOwner(IsSameLibrary(path, owner))
        , hasObject(std::ranges::any_of(entries, [&](std::string const& entry) {
            auto const* const kind = FindEntryKind(ExtensionOf(entry));
            return kind && kind->type != 0 && SameName(WithoutExtension(entry), names.front());
        }))
    {
    }

    // The order of these members matters: `held` opens `path`, `entries` lists what `held` has,
    // and `isRead` asks for a failure right after both. A library that could not be held has no
    // entries.
    std::string path;
    HeldLibrary held;
    std::vector<std::string> entries;
    bool isRead, isOwner, hasObject;
};

// An object is looked for in the library of whoever names it, then in all of the list.
SearchedLibrary const* FindSource(
    std::vector<SearchedLibrary> const& searched, SearchedLibrary const& asking, bool isOwnerLeft)
{
    // Without the owner the search goes as if the object were gone from that library. If A owns it
    // and B has one of the same name, C finds A first (when A comes first on the list) and B
    // without the owner, while B finds its own in both cases.
    auto const has
        = [&](SearchedLibrary const& each) { return each.hasObject && (isOwnerLeft || !each.isOwner); };
    auto const first = has(asking) ? &asking : std::to_address(std::ranges::find_if(searched, has));
    return first == std::to_address(searched.end()) ? nullptr : first;
}

// As "MenuName = "m_main"" in a declaration or a script.
bool IsShown(std::string_view text, Names names)
{
    TokenReader reader(text);
    while (reader.Kind() != TokenKind::end) {
        bool const isLink = reader.IsName("menuname") || reader.IsName("dataobject");
        reader.Next();
        // Take moves on only if the sign is there, so a link without "=" or with another value
        // does not end the search. Any of the names counts here, those of the Gridsheets too.
        if (isLink && reader.Take('=') && reader.Kind() == TokenKind::text && IsAmong(names, reader.Token()))
            return true;
    }
    return false;
}

// Scripts also open windows and make user objects by names that are texts.
bool IsNamed(Piece const& piece, std::string_view name)
{
    TokenReader reader(piece.text);
    for (; reader.Kind() != TokenKind::end; reader.Next())
        if (reader.IsName(name)
            || (piece.kind != PieceKind::type && reader.Kind() == TokenKind::text
                && SameName(reader.Token(), name)))
            return true;
    return false;
}

// The tests go from the worst loss to the least, so the first that fits is the worst of this
// piece. A header with a member is not tested for its ancestor, and one that cannot be read still
// gets the searches through its text.
std::optional<Loss> FindLoss(Piece const& piece, Names names)
{
    TokenReader reader(piece.text);
    TypeHeader header;
    if (piece.kind == PieceKind::type && ReadTypeHeader(reader, header) && header.member.empty()
        && SameName(header.ancestor, names.front()))
        return header.isGlobal ? Loss::opensNoMore : Loss::lacksObject;
    if (IsShown(piece.text, names))
        return Loss::showsNothing;
    return IsNamed(piece, names.front()) ? std::optional(Loss::namesNothing) : std::nullopt;
}

std::optional<Loss> FindLoss(std::string_view text, Names names)
{
    // A plain search in lower case saves cutting up the many texts that do not have the object's
    // name anywhere.
    if (LowerName(text).find(LowerName(names.front())) == std::string::npos)
        return {};
    std::optional<Loss> worst;
    SourceSections const sections(text);
    // The smaller value is the worse one, so the order in Dependent::Loss counts: showsNothing
    // from one piece gives way to lacksObject from another.
    for (auto const& piece : sections.Pieces())
        if (auto const loss = FindLoss(piece, names); loss && (!worst || *loss < *worst))
            worst = loss;
    return worst;
}

std::optional<Loss> FindLossOf(SearchedLibrary const& library, std::string const& entry, Names names)
{
    auto const* const kind = FindEntryKind(ExtensionOf(entry));
    bool const hasClasses = kind && kind->type != 0;
    // The library can be used without a test, since one that was not held gave no entry to ask
    // for. An entry that cannot be read counts as an empty text and so as no loss.
    return hasClasses ? FindLoss(vmLibReadEntry(*library.held.library, entry).value_or(""), names)
                      : std::nullopt;
}

}

Dependents vmFindLosses(Runtime& runtime, std::string const& library, Names names)
{
    Dependents found;
    // The whole list must be there before the first entry is judged: FindSource looks through all
    // of it and returns pointers into it, which a later emplace_back could make invalid.
    std::vector<SearchedLibrary> searched;
    for (auto const& path : runtime.libraryList)
        if (!searched.emplace_back(path, library, names).isRead)
            found.unread.push_back(path);
    for (auto const& asking : searched) {
        // Entries of a library that finds the object elsewhere would not miss this one. `other` is
        // what they would find in its place.
        auto const* const source = FindSource(searched, asking, true);
        if (!source || !source->isOwner)
            continue;
        auto const* const other = FindSource(searched, asking, false);
        for (auto const& entry : asking.entries) {
            // The object and its own Gridsheets go together, so they are not among those that miss
            // it.
            bool const isPart = asking.isOwner && IsAmong(names, WithoutExtension(entry));
            auto const loss = isPart ? std::nullopt : FindLossOf(asking, entry, names);
            auto name = std::string(FormOf(WithoutExtension(entry))); // nobody knows its Gridsheets by theirs
            // A form may have several Gridsheets that use the object; when the form is in the list
            // already, a Gridsheet adds nothing.
            bool const isTold = IsGridsheetOfForm(entry)
                && std::ranges::any_of(
                    found.objects, [&](Dependent const& each) { return SameName(each.name, name); });
            if (loss && !isTold)
                found.objects.push_back({ std::move(name), *loss, other ? other->path : "" });
        }
    }
    return found;
}

std::vector<std::string> vmFindDependents(Runtime& runtime, std::string_view name)
{
    std::vector<std::string> dependents;
    std::string const names[] { std::string(name) };
    for (auto const& path : runtime.libraryList) {
        // The path stands for the owner too, as nothing here asks who that is. Only losses worse
        // than showsNothing count: objects that inherit from the named one or hold one of its
        // kind. Two libraries with an entry of the same name give that name twice.
        SearchedLibrary const library(path, path, names);
        for (auto const& entry : library.entries)
            if (auto const loss = FindLossOf(library, entry, names); loss && *loss < Loss::showsNothing)
                dependents.emplace_back(WithoutExtension(entry));
    }
    return dependents;
}

std::vector<EntryId> vmGetParts(Runtime& runtime, EntryId entry) { return runtime.classes().Parts(entry); }

std::vector<EntryId> vmFindOutdatedParts(Runtime& runtime, EntryId entry)
{
    auto& store = runtime.classes();
    auto parts = store.AllParts(entry);
    // The entry itself is left out even if its own text is newer, for only what it is built from
    // is asked for.
    std::erase_if(parts, [&](EntryId part) { return part == entry || !store.entries.FindNewerText(part); });
    return parts;
}

// A painter is known by what it edits, and not by what lies on that.
static EntryId PaintedWith(Runtime const& runtime, HeldClaim const& claim)
{
    // A claim that edits speaks for itself. Another one is led to what the same holder edits, and
    // keeps its own entry if the holder edits nothing.
    auto const painted = std::ranges::find_if(
        runtime.claims, [&](auto const& held) { return held.holder == claim.holder && held.edits; });
    return claim.edits || painted == runtime.claims.end() ? claim.entry : painted->entry;
}

// Several claims of one painter lead to the same title, and the set keeps it once and in order. A
// claim counts if any of its parts at any depth fits, not only the claimed entry.
template<class IsPart>
static std::vector<std::string> ListOpen(Runtime& runtime, IsPart isPart)
{
    std::set<std::string, NameOrder> names;
    for (auto const& held : runtime.claims)
        if (std::ranges::any_of(runtime.classes().AllParts(held.entry), isPart))
            names.emplace(FormOf(vmGetEntryTitle(runtime, PaintedWith(runtime, held))));
    return { names.begin(), names.end() };
}

std::vector<std::string> vmListOpenWith(Runtime& runtime, EntryId part)
{
    return ListOpen(runtime, [part](EntryId each) { return each == part; });
}

std::vector<std::string> vmListOpenWith(Runtime& runtime, std::string_view library)
{
    return ListOpen(
        runtime, [&](EntryId each) { return IsSameLibrary(vmGetClassLibrary(runtime, each), library); });
}
