/*
 * Finds out before a save whether the place holds something the developer doesn't know of. Look
 * returns a question to be asked later, or null. A yes notes what was found as known, so that the
 * next Look passes over it; a no leaves everything as it was. A new place is compared by the
 * content found there, an old one by newer texts of its entries.
 */
#include "surface/saving/KnownPlace.h"

#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/runtime/Classes.h"
#include "surface/saving/BesideEntries.h"

KnownPlace::KnownPlace(PainterRecord& record, SaveChoice const& choice, bool isNewPlace)
    : painter(record)
    , name(choice.name)
    , library(choice.library)
    , isNew(isNewPlace)
    , replaced(choice.replaced)
{
}

// Gives one question at a time, that of the first entry that has one. Further entries turn up when
// Look is called again after a yes.
Question KnownPlace::Look(Library const& file, std::span<EntryId const> entries)
{
    if (isNew)
        return LookForOtherObject(file);
    for (auto const entry : entries)
        if (auto question = LookForNewerText(entry))
            return question;
    return {};
}

Question KnownPlace::LookForOtherObject(Library const& file)
{
    // Content that was agreed to is not asked about twice, but if it has changed again since, it
    // differs from what is noted and the question returns.
    auto found = ContentOfObject(file, painter.kind.Entry(), name);
    if (found == replaced || found.empty()) // what has gone meanwhile is not lost by a save
        return {};
    // The content is moved into the question, which outlives this call; the KnownPlace itself must
    // live until it is answered.
    return [this, found = std::move(found)] {
        bool const mayReplace = MayReplace(FoundInPlace::otherObject, name);
        if (mayReplace)
            replaced = found;
        return mayReplace;
    };
}

Question KnownPlace::LookForNewerText(EntryId entry)
{
    auto& runtime = painter.environment.runtime;
    bool const isObject = entry == painter.entry;
    auto const text = vmFindNewerText(runtime, entry);
    // The entries beside belong to the object, so they are not looked for with other entries.
    auto const beside
        = isObject ? FindNewerBesideEntries(painter, text.has_value()) : std::vector<NewerBesideEntry>();
    if (!text && beside.empty())
        return {};
    return [=, this, &runtime] {
        // A newer text that equals the mark of an empty one means that the entry has gone, and the
        // developer is asked in other words.
        bool const isGone = text == MarkOf({});
        if (!MayReplace(
                isGone ? FoundInPlace::nothing : FoundInPlace::newerText, vmGetEntryName(runtime, entry)))
            return false;
        // Taken over after the yes, since these marks would otherwise hide the change from the
        // next Look.
        for (auto const& [kind, stored] : beside)
            (painter.*kind).stored = stored;
        if (text)
            vmAcceptNewerText(runtime, entry, *text);
        if (text && isObject) // the other documents belong to the other text
            painter.documents.known = 0;
        return true;
    };
}

bool KnownPlace::MayReplace(FoundInPlace found, std::string const& object) const
{
    SavedKind const saved { painter.kind.entryKind,
        vmGetSystemType(painter.environment.runtime, painter.entry.Object()) };
    return libMayReplace(painter.environment, saved, painter.frameWindow, found, object, library);
}
