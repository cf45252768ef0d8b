/*
 * Moves the painter to another place by making copies in memory and swapping them with what it
 * edits, so that the same swap done again undoes the move. What is already stored there is claimed
 * first, and the claims gather in replaced. Gridsheets go three ways: edited ones are copied and
 * swapped, those only shown are copied and their controls renamed, and those of a replaced form
 * are listed in forsaken for deletion. Library files are not written here; that is left to the
 * storing step.
 */
#include "painted/Captions.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/UndoManager.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/Structures.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/saving/OpenedSource.h"
#include "surface/saving/SavingSteps.h"
#include "symbols/SymbolAttributeServer.h"

// Where the object goes when it gets another name or library, and what had that place before.

// Nobody else may open what is about to be replaced.
bool Saving::ClaimPlace() { return !isMove || ClaimStored(choice.name, kind.Entry().type); }

// True as well when nothing is stored under the name, since then nothing needs a claim.
bool Saving::ClaimStored(std::string const& name, TypeCode type)
{
    auto const stored = vmLoadClass(runtime, choice.library, name, type);
    if (!stored)
        return true;
    // The claim has to outlive this step: it lasts until Finish clears the list or the Saving
    // ends. A null one means that somebody else has the entry, and the refusal names the rival.
    replaced.push_back(EntryClaim::Make(runtime, painter.claims, stored, Claim::edit));
    if (!replaced.back())
        refusal = { kind.texts.isOpenElsewhere,
            DescribeIsOpen(kind, name)
                + DescribeRival(painter, name, vmFindRival(runtime, painter.claims, stored, Claim::edit)) };
    return replaced.back() != nullptr;
}

// The painter goes on with a copy of the entry. The original stays as it is until the copy is stored.
bool Saving::MoveToPlace()
{
    if (!isMove)
        return true;
    // A failure here comes before the exchange and leaves the painter as it was.
    otherEntry = CopyTo(choice.name, painter.entry);
    if (!otherEntry)
        return Refuse(TextId::InternalError);
    ExchangeEntries();
    AcceptStoredBesideEntries(painter);
    painter.documents.known = painter.ownRecord.known = 0; // there they are new
    return true;
}

// The same exchange again brings the original back. The two beside entries are restored from what
// the constructor noted, because MoveToPlace has set their known marks to 0.
void Saving::MoveBack()
{
    if (!isMove)
        return;
    ExchangeEntries();
    painter.documents = documents;
    painter.ownRecord = ownRecord;
}

// The text of a structure can tell in which object it lies.
static bool MoveStructures(Runtime& runtime, EntryId copy)
{
    auto const structures = vmListClassesOfKind(runtime, copy, SystemType::Structure);
    return std::ranges::all_of(structures, [&](auto const& structure) {
        // A structure without text, or one marked as deleted, has nothing to move and counts as
        // done.
        auto const text = vmGetObjectSource(runtime, structure.ref);
        return text.empty() || structure.name.starts_with(deletedMark)
            || vmSetStructure(runtime, copy, structure.ref, text);
    });
}

// None when there is no room for it.
EditedEntry Saving::CopyTo(std::string const& name, EditedEntry const& original)
{
    auto const copy = vmCopyEntry(runtime, original, choice.library, name);
    // In the copy the class has the same number as in the original; only the entry differs.
    ClassRef const object { copy, original.Object().cls };
    auto claim = copy ? EntryClaim::Make(runtime, painter.claims, copy, Claim::edit) : nullptr;
    if (claim && vmRenameClass(runtime, object, name) && MoveStructures(runtime, copy))
        return { runtime, object, std::move(claim) };
    // Reached when the copy, its claim, its new name or its structures failed. The caller sees an
    // empty EditedEntry.
    vmDropEntryClass(runtime, copy);
    return {};
}

void Saving::ExchangeEntries()
{
    Exchange(painter.entry, otherEntry);
    painter.controlList.Reindex();
}

void Saving::Exchange(EditedEntry& edited, EditedEntry& other)
{
    // Read before the swap, since afterwards edited is already the other one. The opened source
    // and the symbols' types then follow from former to the new object.
    auto const former = edited.Object();
    std::swap(edited, other);
    MoveOpenedSource(painter, former.entry, edited);
    painter.services.GetService<SymbolAttributeServer>()->RebindTypes(former, edited.Object());
}

// The Gridsheets of a form are named after it, and lie in its library.
bool Saving::MoveGridsheets()
{
    for (auto const& edited : painter.gridsheetEntries) {
        EntryId const entry = edited;
        auto const present = vmGetEntryName(runtime, entry), wanted = gridsheetNames.Of(present);
        bool const stays
            = SameName(present, wanted) && IsSameLibrary(choice.library, vmGetClassLibrary(runtime, entry));
        // One place for each edited Gridsheet, empty when it stays, so that both lists share their
        // index. Of three with the second staying, the list is copy, empty, copy.
        otherGridsheets.emplace_back();
        if (stays)
            continue;
        if (!ClaimStored(wanted, SystemType::GridsheetObject))
            return false;
        otherGridsheets.back() = CopyTo(wanted, edited);
        if (!otherGridsheets.back())
            return Refuse(TextId::InternalError);
    }
    // Only when all copies exist; a failure in the loop has exchanged nothing.
    ExchangeGridsheets();
    return true;
}

bool Saving::CopyShown()
{
    copies = CopyShownGridsheets(painter, formerEntry, gridsheetNames, choice.library);
    // All names are claimed before the first control is changed, so a refusal leaves the controls
    // showing what they did.
    if (!std::ranges::all_of(
            copies, [&](auto const& copy) { return ClaimStored(copy.name, SystemType::GridsheetObject); }))
        return false;
    for (auto const& copy : copies)
        ShowGridsheet(painter, copy.former, copy.name);
    return true;
}

void Saving::ShowFormer()
{
    for (auto const& copy : copies)
        ShowGridsheet(painter, copy.name, copy.former);
}

// Those of a form that is replaced go with it, unless the new one shows them.
bool Saving::ClaimForsaken()
{
    // StoreBy can call this again when the place has changed, and the old list must not be added
    // to.
    forsaken.clear();
    bool const replacesForm
        = isMove && kind.Entry().extension == std::string_view(RowOf(EntryKind::form).extension);
    for (auto& file : replacesForm ? GridsheetsOfForm(*library, choice.name) : std::vector<std::string>()) {
        // A string of its own, because file is moved from below while name is still in use.
        std::string const name(WithoutExtension(file));
        if (ShowsGridsheet(painter, name)
            || std::ranges::any_of(painter.gridsheetEntries,
                [&](EntryId entry) { return SameName(vmGetEntryName(runtime, entry), name); }))
            continue;
        if (!ClaimStored(name, SystemType::GridsheetObject))
            return false;
        // The file name is for deleting it from the library, the entry for dropping its class in
        // Finish.
        forsaken.emplace_back(
            std::move(file), vmLoadClass(runtime, choice.library, name, SystemType::GridsheetObject));
    }
    return true;
}

// Serves both as part of MoveGridsheets and to put it back: a second call returns each original to
// its index.
void Saving::ExchangeGridsheets()
{
    for (std::size_t i = 0; i < otherGridsheets.size(); ++i) {
        if (!otherGridsheets[i])
            continue;
        Exchange(painter.gridsheetEntries[i], otherGridsheets[i]);
    }
    painter.controlList.Reindex();
    NameShownGridsheets(painter);
}

bool Saving::TitleForm()
{
    auto const title = painter.mainObject->GetPropertyText(Property::Title);
    // A title counts as given by default when it equals the former name, or for an untitled form
    // the name of its ancestor. A form w_old titled "w_old" and saved as w_new gets the title
    // "w_new"; one titled "Customers" keeps it.
    auto const origin = isUntitled
        ? vmGetClassName(runtime, vmGetAncestorClass(runtime, painter.mainObject->GetClassRef()))
        : vmGetEntryName(runtime, formerEntry);
    // Nobody has typed another one.
    bool const isGiven = title == origin || (isUntitled && title == LoadString(TextId::UntitledWindow));
    if (kind.isForm && isMove && isGiven) {
        // Also the sign that the title was changed: SetTitle does nothing while this is empty, so
        // TakeTitleBack can run after any move.
        formerTitle = title;
        SetTitle(choice.name);
    }
    return true;
}

void Saving::SetTitle(std::string const& title)
{
    // Keeps the new title, and its return after a failed save, out of what the developer can undo.
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    if (!formerTitle.empty())
        painter.mainObject->SetPropertyText(Property::Title, title);
}
