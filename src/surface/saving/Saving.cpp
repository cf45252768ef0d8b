/*
 * Runs saving as tables of steps, each a member of Saving, some with a second member that takes
 * its change back. SaveObject stores the object with its Gridsheets and can move it,
 * SaveGridsheets stores only the Gridsheets, and CompileObject stops after the classes in memory
 * are compiled. Take goes through a table until a step returns false, then puts back what went
 * before, latest first. The steps hand results on through members such as library, lostLines,
 * replaced and refusal, so their order in a table matters. Finish may run only after a whole table
 * has succeeded.
 */
#include "surface/saving/Saving.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/libraries/ObjectEntries.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Dependents.h"
#include "platform/runtime/Source.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/PartRemarks.h"
#include "surface/GridsheetControls.h"
#include "surface/SurfaceAssistants.h"
#include "surface/menus/SharedShortcuts.h"
#include "surface/saving/BesideEntries.h"
#include "surface/saving/OpenedSource.h"
#include "surface/saving/SavingSteps.h"
#include "surface/saving/SourceText.h"
#include "symbols/SymbolAttributeServer.h"

// What the painter holds now is noted here, because a move changes it: formerEntry, documents and
// ownRecord serve putting back and the notices. A stored object saved under its own name into
// another library counts as a move too, as does whatever is still untitled. knownPlace needs
// isMove, which the class therefore declares before it.
Saving::Saving(PainterRecord& record, SaveChoice const& chosen)
    : painter(record)
    , runtime(record.environment.runtime)
    , kind(record.kind)
    , choice(chosen)
    , formerEntry(record.entry)
    , isUntitled(record.isUntitled)
    , isMove(isUntitled || !SameName(chosen.name, vmGetEntryName(runtime, record.entry))
          || !IsSameLibrary(chosen.library, vmGetClassLibrary(runtime, record.entry)))
    , knownPlace(record, chosen, isMove)
    , gridsheetNames(record, chosen.library, chosen.name)
    , documents(record.documents)
    , ownRecord(record.ownRecord)
{
}

// A step that returns false is not put back itself, only those before it. So it must fail before
// it changes the painter, as MoveGridsheets does by exchanging nothing until all copies are made.
bool Saving::Take(std::span<Step const> steps)
{
    if (!AskViews()) // what they tell stays in the status line
        return false;
    {
        // The block ends the life of busy before TellRefusal opens a message box.
        BusyMessage const busy(painter.environment, kind.texts.saving);
        auto step = steps.begin();
        while (step != steps.end() && (this->*step->take)())
            ++step;
        if (step == steps.end())
            return true;
        // Starts with the step before the one that failed; steps without putBack are passed over.
        while (step != steps.begin())
            if (auto const putBack = (--step)->putBack)
                (this->*putBack)();
        // Once all is put back these hold the copies that were never stored. They must not go
        // earlier, since MoveBack and ExchangeGridsheets swap with them.
        otherEntry = {};
        otherGridsheets.clear();
    }
    TellRefusal();
    return false;
}

// The text is empty when the developer has said no to a question of Ask: that needs no second
// message.
void Saving::TellRefusal() const
{
    if (!refusal.text.empty())
        ShowFilledMessageBox(painter, MB_ICONEXCLAMATION, refusal.id, refusal.text);
}

// Sent before the first step and again from Finish. The first time painter.entry and formerEntry
// are the same; after a move they differ. The untitled state comes from the member, because Finish
// has already cleared the painter's.
SaveNotice Saving::MakeNotice() const
{
    return { isUntitled, isMove && !isUntitled, painter.entry, formerEntry, painter.mainObject->GetClassRef(),
        choice.name, choice.library };
}

// An unattended save does not ask the views at all; otherwise any answer but refused lets it go
// on.
bool Saving::AskViews()
{
    return choice.isUnattended || painter.TellViews(NotifyCode::BeforeSave, MakeNotice()) != Answer::refused;
}

// When the object stays where it is, only the comparison with its own menu can refuse. The other
// checks count for a move alone, so an object already stored under an odd name can still be saved.
bool Saving::CheckName()
{
    // The search can find the object itself, which is no clash.
    auto const clash = vmFindObject(runtime, painter.entry, choice.name);
    bool const isTaken = clash && clash != painter.entry.Object();
    // A kind without a text of its own for this falls through to InvalidName below.
    if (isMove && isTaken && kind.texts.namedLikePart != TextId {})
        return Refuse(kind.texts.namedLikePart);
    bool const isUsable
        = libIsUsableName(choice.name) && !isTaken && !vmIsBuiltFrom(runtime, painter.entry, choice.name);
    bool const isMenu = SameName(choice.name, painter.mainObject->GetPropertyText(Property::MenuName));
    if ((isMove && !isUsable) || isMenu)
        return Refuse(TextId::InvalidName, choice.name);
    // Whatever descends from the object could get the other one.
    auto const other
        = isMove ? vmFindNamesake(runtime, choice.library, choice.name, kind.Entry().type) : std::string();
    return other.empty() || Refuse(TextId::NameOfOtherClass, choice.name, other);
}

// Later steps use *library without testing it, so this one has to come before them. It also comes
// before anything is changed, and a library that cannot be opened leaves nothing to put back.
bool Saving::OpenLibrary()
{
    library = vmOpenLibrary(choice.library, LibraryAccess::Write);
    return library || Fail(LibraryFailure());
}

bool Saving::AskAboutPlace()
{
    // Their texts tell whether the Gridsheets of a form have changed here.
    if (!isMove && !painter.gridsheetEntries.empty() && !WriteText())
        return false;
    // An agreed question can be followed by another, so Look is called again until it returns an
    // empty one.
    while (auto const question = knownPlace.Look(*library, Entries()))
        if (!question())
            return false;
    return true;
}

// Its ancestor, its user objects and what its controls show. The Gridsheets of forms go along.
std::vector<EntryId> Saving::UsedObjects() const
{
    auto used = vmGetParts(runtime, painter.entry);
    auto const add = [&](std::string const& name, TypeCode type) {
        if (!name.empty() && !IsGridsheetOfForm(name))
            used.push_back(vmLoadNamedClass(runtime, painter.entry, name, type).entry);
    };
    add(painter.mainObject->GetPropertyText(Property::MenuName), SystemType::Menu);
    for (auto const& control : painter.controlList)
        if (control.GetTypeCode() == SystemType::Gridsheet)
            add(control.GetPropertyText(Property::DataObject), SystemType::GridsheetObject);
    // An empty id stands for no entry, and vmFindNamesakes is to get none of those.
    std::erase(used, EntryId());
    return used;
}

// The object's text names what it uses, and the library in which it lies comes first.
bool Saving::AskAboutOtherParts()
{
    // Asks once for each namesake and stops at the first no: with three of them and a no to the
    // second, the third is not mentioned.
    auto const others
        = isMove ? vmFindNamesakes(runtime, UsedObjects(), choice.library) : std::vector<EntryId>();
    return std::ranges::all_of(others, [&](EntryId other) {
        return Ask(TextId::OtherClassAnswers, choice.library, vmGetEntryName(runtime, other),
            vmGetClassLibrary(runtime, other));
    });
}

// Needs the lostLines of the last WriteText. Unattended, Ask agrees only to a move, so a save in
// place that would lose lines ends here without a message.
bool Saving::AskAboutLostLines()
{
    // Twelve lost lines show as ten and the dots; exactly ten show without dots.
    constexpr std::size_t most = 10;
    std::string lines;
    for (std::size_t place = 0; place < std::min(lostLines.size(), most); ++place)
        lines += lostLines[place];
    if (lostLines.size() > most)
        lines += "...\r\n";
    return lines.empty() || Ask(TextId::LinesWillGo, GetObjectName(painter), lines);
}

// What somebody else has saved of a Gridsheet stays when it was not changed here.
bool Saving::BelongsToOthers(EntryId gridsheet) const
{
    // On a move nothing belongs to others, because the Gridsheets go to a new place. A newer text
    // whose mark is that of an empty one does not count either.
    auto const newer = isMove ? std::nullopt : vmFindNewerText(runtime, gridsheet);
    return newer && *newer != MarkOf({}) && !vmHasUnsavedText(runtime, gridsheet);
}

// Worked out anew at each call, since the answers of BelongsToOthers can change while the steps
// run.
std::vector<EntryId> Saving::Entries() const
{
    std::vector<EntryId> entries;
    for (auto const& edited : painter.gridsheetEntries)
        if (painter.controlList.Find(edited.Object()) // else deleted, as long as nobody takes that back
            && !BelongsToOthers(edited))
            entries.push_back(edited);
    // The object itself comes last, and Compile and the writing steps follow this order.
    entries.push_back(painter.entry);
    return entries;
}

// Can run more than once in a save: for AskAboutPlace, as a step, and again when StoreBy has
// asked. So lostLines is replaced each time and not added to.
bool Saving::WriteText()
{
    SetOleKeys(painter);
    if (kind.steps.followName && !kind.steps.followName(painter))
        return Refuse(TextId::InternalError);
    auto source = WriteSource(painter);
    // Changes source in place, and so must come before CopySource and HandOver, which are to get
    // the merged text.
    lostLines = MergeOpenedSources(painter, source);
    CopySource(painter, source);
    return HandOver(runtime, source) || Refuse(TextId::InternalError);
}

bool Saving::Compile()
{
    auto& compiler = painter.environment.compiler;
    // Stops at the first entry that fails. The result is kept in a variable because cmpEndCompile
    // has to follow in either case.
    bool const isGood
        = std::ranges::all_of(Entries(), [&](EntryId entry) { return cmpCompileEntry(compiler, entry); });
    cmpEndCompile(compiler);
    return isGood || Fail(DescribeFailure(vmGetSourceFailure(runtime)));
}

// What the developer agrees to replace may be another text, or a form with Gridsheets of its own.
bool Saving::StoreBy(bool (Saving::*write)(LibraryTransaction&))
{
    // Given to ReplaceKnown as a function, so that the place can be looked at again at the time of
    // writing. An empty question means that there is nothing to ask.
    auto const look = [this]() -> Question {
        auto question = knownPlace.Look(*library, Entries());
        if (!question)
            return {};
        // After a yes the Gridsheets to be deleted, the texts and the classes are brought up to
        // date, in this order, because Compile works on what WriteText has handed over. After a no
        // none of this runs.
        return [this, question = std::move(question)] {
            return question() && ClaimForsaken() && WriteText() && Compile();
        };
    };
    bool const isStored = ReplaceKnown(*library, look, [&](auto& step) { return (this->*write)(step); });
    if (isStored && !lostLines.empty()) // else the next save would ask about them again
        NoteOpenedSources(painter);
    return isStored;
}

// All that is written or deleted here belongs to one transaction, and each failure returns before
// Commit.
bool Saving::WriteObject(LibraryTransaction& step)
{
    // The comment goes to the object's own entry; its Gridsheets get none.
    for (auto const entry : Entries())
        if (!vmSaveObject(runtime, entry, {}, entry == painter.entry ? choice.comment : std::nullopt))
            return Fail(DescribeFailure(vmGetSourceFailure(runtime)));
    for (auto const& copy : copies)
        if (!vmLibWriteEntry(*library, copy.name + RowOf(EntryKind::gridsheet).extension, copy.text))
            return Fail(LibraryFailure());
    for (auto const& [file, entry] : forsaken)
        if (!vmLibDeleteEntry(*library, file))
            return Fail(LibraryFailure());
    if (isMove)
        AcceptStoredBesideEntries(painter);
    // Kept for Finish: only failed stops the save, while lacksDocuments lets it be committed and
    // leaves the object modified.
    besideResult = StoreBesideEntries(painter, *library);
    if (besideResult == BesideResult::failed)
        return Fail(LibraryFailure());
    return step.Commit() || Fail(LibraryFailure());
}

// Passes over the object's own entry, which Entries always adds, and commits the Gridsheets
// together.
bool Saving::WriteGridsheets(LibraryTransaction& step)
{
    for (auto const entry : Entries())
        if (entry != painter.entry && !vmSaveObject(runtime, entry, {}, std::nullopt))
            return Fail(DescribeFailure(vmGetSourceFailure(runtime)));
    return step.Commit() || Fail(LibraryFailure());
}

// Whoever shows the object, or lists it.
void Saving::TellOthers() const
{
    auto& environment = painter.environment;
    environment.lastObject
        = { choice.name, choice.library, PainterOpenRequest::edit, {}, kind.Entry().objectKind };
    // SendMessage returns when the main window has dealt with it, so lastObject has to be set
    // before.
    SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::saved);
}

// After a move otherEntry and otherGridsheets hold the originals, which are let go here together
// with the claims on what was replaced.
void Saving::Finish()
{
    if (auto* const undo = painter.services.GetService<UndoManager>())
        undo->EndStep();
    otherEntry = {};
    otherGridsheets.clear();
    replaced.clear();
    for (auto const& [file, entry] : forsaken)
        vmDropEntryClass(runtime, entry);
    if (!copies.empty())
        RefreshGridsheetControls(painter);
    bool const lacksDocuments = besideResult == BesideResult::lacksDocuments;
    painter.isUntitled = false;
    // Without its documents the object still counts as changed, and the developer is told so at
    // the end.
    painter.SetModified(lacksDocuments);
    KVWS_UtilSetCaption(painter);
    painter.ResetStatusLine();
    if (kind.steps.afterSaving)
        kind.steps.afterSaving(painter);
    painter.TellViews(NotifyCode::AfterSave, MakeNotice());
    ListMistakes(painter); // they stop no save
    TellOthers();
    // Posted, so that the command is handled after this save has returned to the message loop.
    PostMessage(painter.painterWindow, WM_COMMAND, CommandId::AfterSelection);
    if (!lacksDocuments)
        sysSetStatusText(
            painter.environment, {}, 0, FormatText("%s is saved in %s.", choice.name, choice.library));
    else
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::OleDataNotSaved);
}

bool AskViewsToSave(PainterRecord& painter)
{
    return painter.TellViews(NotifyCode::BeforeSave, SaveNotice { .entry = painter.entry })
        != Answer::refused;
}

bool SaveObject(PainterRecord& painter, SaveChoice const& choice)
{
    // The place is claimed before the painter moves there, and WriteText follows all renaming so
    // that the text has the new names. If Compile fails, TakeTitleBack, ShowFormer,
    // ExchangeGridsheets and MoveBack run in that order.
    static constexpr Saving::Step steps[] = {
        { &Saving::CheckName },
        { &Saving::OpenLibrary },
        { &Saving::AskAboutPlace },
        { &Saving::AskAboutOtherParts },
        { &Saving::ClaimPlace },
        { &Saving::MoveToPlace, &Saving::MoveBack },
        { &Saving::MoveGridsheets, &Saving::ExchangeGridsheets },
        { &Saving::CopyShown, &Saving::ShowFormer },
        { &Saving::ClaimForsaken },
        { &Saving::TitleForm, &Saving::TakeTitleBack },
        { &Saving::WriteText },
        { &Saving::AskAboutLostLines },
        { &Saving::Compile },
        { &Saving::Store },
    };
    // Finish needs what the steps have left in the members, so both use the same Saving.
    Saving saving(painter, choice);
    if (!saving.Take(steps))
        return false;
    saving.Finish();
    return true;
}

bool SaveGridsheets(PainterRecord& painter)
{
    // Nothing here has to be put back: the choice is the present name and library, so isMove is
    // false.
    static constexpr Saving::Step steps[] = {
        { &Saving::OpenLibrary },
        { &Saving::AskAboutPlace },
        { &Saving::WriteText },
        { &Saving::AskAboutLostLines },
        { &Saving::Compile },
        { &Saving::StoreGridsheets },
    };
    auto& runtime = painter.environment.runtime;
    return !painter.isUntitled
        && Saving(
            painter, { vmGetEntryName(runtime, painter.entry), vmGetClassLibrary(runtime, painter.entry) })
               .Take(steps);
}

// Opens no library, so a step that uses *library cannot simply be added to this table.
bool CompileObject(PainterRecord& painter)
{
    static constexpr Saving::Step steps[] = {
        { &Saving::WriteText },
        { &Saving::Compile },
    };
    auto& runtime = painter.environment.runtime;
    return Saving(
        painter, { vmGetEntryName(runtime, painter.entry), vmGetClassLibrary(runtime, painter.entry) })
        .Take(steps);
}

void ListMistakes(PainterRecord& painter)
{
    auto& compiler = painter.environment.compiler;
    cmpCheckScripts(compiler, painter.entry);
    // A list of its own, to which the painter's findings are added; it is taken before
    // cmpEndCompile.
    auto messages = compiler.Messages();
    AddObjections(painter, messages);
    AddSharedShortcuts(painter, messages);
    libAddOutdatedParts(painter.environment, painter.entry, messages);
    sysSetMessageList(painter.environment, painter.frameWindow, std::move(messages));
    cmpEndCompile(compiler);
}
