/*
 * Deletes an object and the entries that belong to it from a library, after asking. Run opens the
 * library for writing, notes the object's content and lets Ask refuse what is in use or put the
 * question. ReplaceKnown then gets Look, which compares the stored content with what was asked
 * about, and a step that deletes the entries and commits. After success TellOthers drops the
 * loaded classes and notifies the main window. The steps share the library, the known content and
 * the list of entries.
 */
#include "platform/CodePage.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/runtime/PainterClaims.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/DependentTexts.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/windows/Windows.h"

#include <algorithm>

namespace {

struct StoredEntry {
    std::string file; // in the library
    EntryKindRow const* kind; // null: only bytes
    EntryId loaded;
};

std::vector<StoredEntry> LoadEntries(Environment& environment, Library const& library,
    std::string const& path, EntryKindRow const& kind, std::string const& name)
{
    std::vector<StoredEntry> entries;
    for (auto& file : EntriesOfObject(library, kind, name)) {
        // The object's own entry keeps the row that the caller chose; the rest find theirs by
        // extension. Without a row, or with a row of type 0, no class is loaded and loaded stays
        // empty.
        bool const isObject = ExtensionOf(file) == kind.extension;
        auto const* const row = isObject ? &kind : FindEntryKind(ExtensionOf(file));
        auto const loaded = row && row->type != 0
            ? vmLoadClass(environment.runtime, path, WithoutExtension(file), row->type)
            : EntryId();
        entries.push_back({ std::move(file), row, loaded });
    }
    return entries;
}

// What any painter has open, the one that asks among them, and so keeps the entry. None: nothing.
EntryId FindRival(Runtime& runtime, EntryId entry)
{
    return vmFindRival(runtime, ClaimHolder(runtime), entry, Claim::edit);
}

bool IsInUse(Environment& environment, StoredEntry const& entry)
{
    // An entry for which nothing was loaded never counts as used. The current application does,
    // even when no painter edits it.
    return entry.loaded
        && (entry.loaded == environment.applicationObject.entry
            || FindRival(environment.runtime, entry.loaded));
}

class Deletion {
public:
    Deletion(Environment& shared, EntryKindRow const& row, Window asker, std::string const& library,
        std::string const& object)
        : environment(shared)
        , kind(row)
        , owner(asker)
        , path(library)
        , name(object)
    {
    }

    bool Run();

private:
    template<class... Arguments>
    int Tell(Style style, TextId text, Arguments const&... arguments) const
    {
        return sysMessageBox(environment, owner, kind.name, style, text, arguments...);
    }
    bool Refuse(std::string const& reason) const
    {
        Tell(MB_ICONHAND, LibraryDialog::notDeleted, LowerName(kind.name), name, reason);
        return false;
    }
    std::vector<std::string> Names() const; // its own, then those of its Gridsheets
    bool Ask(TextId question);
    Question Look();
    void TellOthers() const;

    Environment& environment;
    EntryKindRow const& kind;
    Window const owner;
    std::string const path, name;
    Ref<Library> library;
    ObjectContent known; // that the developer has been asked about
    std::vector<StoredEntry> entries;
};

bool Deletion::Run()
{
    library = vmOpenLibrary(path, LibraryAccess::Write);
    if (!library)
        return Refuse(LibraryFailure());
    known = ContentOfObject(*library, kind, name);
    if (!Ask(LibraryDialog::deleteObject))
        return false;
    std::string failure;
    // The step reads the member entries when it runs, so it works on the list that the latest Ask
    // has loaded, also after a second question from Look.
    bool const isDone = ReplaceKnown(
        *library, [this] { return Look(); },
        [&](auto& step) {
            // all_of stops at the first entry that cannot be deleted, and the commit is then left
            // out.
            bool const isDeleted = std::ranges::all_of(entries, [&](StoredEntry const& entry) {
                return vmLibDeleteEntry(*library, entry.file);
            }) && step.Commit();
            failure = LibraryFailure();
            return isDeleted;
        });
    // failure is empty as long as the step has not run, and Run then ends without a message.
    // Otherwise Refuse shows the reason and gives the false that Run returns.
    if (!isDone)
        return !failure.empty() && Refuse(failure);
    TellOthers();
    return true;
}

bool Deletion::Ask(TextId question)
{
    entries = LoadEntries(environment, *library, path, kind, name);
    if (auto const used
        = std::ranges::find_if(entries, [&](auto const& entry) { return IsInUse(environment, entry); });
        used != entries.end()) {
        auto& runtime = environment.runtime;
        auto painters = vmListOpenWith(runtime, used->loaded);
        // When no painter is listed but somebody holds the claim, the title of the holder stands
        // in. Without a holder, too, the entry can only be the current application, which has a
        // message of its own.
        if (auto const ancestor = FindRival(runtime, used->loaded); ancestor && painters.empty())
            painters = { vmGetEntryTitle(runtime, ancestor) };
        Tell(MB_ICONEXCLAMATION, painters.empty() ? LibraryDialog::isCurrent : LibraryDialog::isInUse, name,
            JoinNames(painters));
        return false;
    }
    return Tell(MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, question, LowerName(kind.name), name,
               DescribeLosses(environment.runtime, path, Names()))
        == IDYES;
}

std::vector<std::string> Deletion::Names() const
{
    std::vector<std::string> names { name };
    for (auto const& entry : entries)
        if (!SameName(WithoutExtension(entry.file), name))
            names.emplace_back(WithoutExtension(entry.file));
    return names;
}

Question Deletion::Look()
{
    auto found = ContentOfObject(*library, kind, name);
    // There is nothing to ask when the content is the known one or the object is gone.
    if (found == known || found.empty())
        return {};
    return [this, found = std::move(found)] {
        // Noted before the question, so that the next Look compares with this content and does not
        // ask about it again.
        known = found;
        return Ask(LibraryDialog::deleteNewer);
    };
}

void Deletion::TellOthers() const
{
    for (auto const& entry : entries) {
        vmDropEntryClass(environment.runtime, entry.loaded);
        if (!entry.kind)
            continue;
        // SendMessage returns only when the message has been handled, so lastObject has to
        // describe this entry before it is sent.
        environment.lastObject = { std::string(WithoutExtension(entry.file)), path, PainterOpenRequest::edit,
            {}, entry.kind->objectKind };
        SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::other);
    }
}

}

void libDeleteEntries(Environment& environment, EntryKind kind, Window owner)
{
    if (auto const chosen = libSelectObjectDialog(environment, kind, owner, ChooseFor::deleting))
        libDeleteEntries(environment, kind, owner, chosen->library, chosen->entry);
}

bool libDeleteEntries(
    Environment& environment, EntryKind kind, Window owner, std::string const& path, std::string const& name)
{
    return Deletion(environment, RowOf(kind), owner, path, name).Run();
}
