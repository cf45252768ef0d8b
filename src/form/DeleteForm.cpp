/*
 * Asks for a form, refuses when it is open, lets the developer confirm, and then deletes the form
 * and its Gridsheets in one library transaction. The classes of all these entries are loaded
 * before the deletion and dropped from the runtime only after the commit, so a failed deletion
 * leaves them loaded.
 */
#include "form/DeleteForm.h"

#include "painted/Captions.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/Classes.h"
#include "platform/system/LibraryDialogs.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"

namespace {

// The form comes last: what is left when something fails can still be opened.
std::vector<std::string> EntriesOf(Library const& library, std::string const& form)
{
    std::vector<std::string> entries;
    auto const beginning = form + '@';
    for (auto const& entry : vmLibEnumEntries(library, ".srd$"))
        if (sameName(entry.substr(0, beginning.size()), beginning))
            entries.push_back(entry);
    entries.push_back(form + RowOf(EntryKind::form).extension);
    return entries;
}

bool IsOpen(PainterRecord& painter, std::string_view library, std::string_view name, TypeCode type)
{
    // An entry that does not load counts as not open. The painter's own entry is compared
    // directly, others are looked for among the claims, for editing as well as for use.
    auto& runtime = painter.environment.runtime;
    auto const entry = vmLoadClass(runtime, library, name, type);
    return entry
        && (entry == painter.entry || vmIsOpen(runtime, painter.claims, entry, Claim::edit)
            || vmIsOpen(runtime, painter.claims, entry, Claim::use));
}

}

void DeleteForm(PainterRecord& painter)
{
    auto& environment = painter.environment;
    auto const tell = [&](Style style, TextId text, auto const&... arguments) {
        return sysMessageBox(
            environment, painter.frameWindow, GetKindName(painter), style, text, arguments...);
    };
    auto const chosen
        = libSelectObjectDialog(environment, EntryKind::form, painter.frameWindow, ChooseFor::deleting);
    auto const library = chosen ? vmOpenLibrary(chosen->library, LibraryAccess::Write) : nullptr;
    if (!library)
        return;
    if (IsOpen(painter, chosen->library, chosen->entry, SystemType::Window)) {
        tell(MB_ICONEXCLAMATION, painter.kind.texts.isOpenElsewhere, LoadString(TextId::FormName),
            chosen->entry);
        return;
    }
    // No is the default button, so a hasty Enter deletes nothing.
    if (tell(MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, TextId::DeleteFormQuestion, chosen->entry)
        != IDYES)
        return;
    auto& runtime = environment.runtime;
    auto const entries = EntriesOf(*library, chosen->entry);
    std::vector<EntryId> loaded;
    // This has to come before the deletion, while the library still has something to load from.
    // The enumerated names end in ".srd", so a final "d" tells a Gridsheet from the window of the
    // form.
    for (auto const& entry : entries)
        loaded.push_back(vmLoadClass(runtime, chosen->library, WithoutExtension(entry),
            entry.ends_with("d") ? SystemType::GridsheetObject : SystemType::Window));
    LibraryTransaction step(*library);
    // Stops at the first entry that cannot be deleted, and Commit is then not reached.
    bool const isDone
        = std::ranges::all_of(entries, [&](auto const& entry) { return vmLibDeleteEntry(*library, entry); });
    if (!isDone || !step.Commit()) {
        tell(MB_ICONHAND, TextId::FormNotDeleted, chosen->entry, LibraryFailure());
        return;
    }
    for (auto const entry : loaded)
        vmDropEntryClass(runtime, entry);
}
