#include "surface/saving/Saving.h"

#include "KVUDO90.h"
#include "painted/Captions.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/libraries/Libraries.h"
#include "platform/libraries/ObjectParts.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/PartRemarks.h"
#include "resources/TextIds.h"
#include "surface/SurfaceAssistants.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/gridsheets/GridsheetNames.h"
#include "surface/saving/BesideEntries.h"
#include "surface/saving/GridsheetCopies.h"
#include "surface/saving/KnownPlace.h"
#include "surface/saving/OpenedSource.h"
#include "surface/saving/SourceText.h"
#include "symbols/SymbolAttributeServer.h"

#include <span>

namespace {

// A list of steps. What a step has changed it can put back when a later one fails.
class Saving {
public:
    struct Step {
        bool (Saving::*take)();
        void (Saving::*putBack)() = nullptr;
    };

    Saving(PainterRecord&, SaveChoice const&);

    bool Take(std::span<Step const>);
    void Finish();

    bool AskViews();
    bool CheckName();
    bool OpenLibrary();
    bool AskAboutPlace();
    bool AskAboutOtherParts();
    bool AskAboutLostLines();
    bool ClaimPlace();
    bool Replace(std::string const& name, TypeCode); // what is stored there
    bool MoveToPlace();
    void MoveBack();
    void ExchangeEntries();
    bool MoveGridsheets();
    void ExchangeGridsheets();
    bool CopyShown();
    void ShowFormer();
    bool ClaimForsaken();
    bool TitleForm();
    void TakeTitleBack() { SetTitle(formerTitle); }
    bool WriteText();
    bool Compile();
    bool Store() { return StoreBy(&Saving::WriteObject); }
    bool StoreGridsheets() { return StoreBy(&Saving::WriteGridsheets); }

private:
    template<class... Arguments>
    bool Refuse(TextId text, Arguments const&... arguments)
    {
        refusal = { text, formatText(LoadString(text), arguments...) };
        return false;
    }
    bool Fail(std::string const& reason)
    {
        auto const text = kind.texts.saveFailed;
        Refuse(text == TextId {} ? TextId::SaveFailed : text, choice.name);
        refusal.text += "\n\n" + reason;
        return false;
    }
    EditedEntry CopyTo(std::string const& name, EditedEntry const&);
    void Exchange(EditedEntry& edited, EditedEntry& other);
    std::vector<EntryId> Entries() const;
    void SetTitle(std::string const&);
    template<class... Arguments>
    bool Ask(TextId question, Arguments const&... arguments) const
    {
        return ShowMessageBox(painter, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, question, arguments...)
            == IDYES;
    }
    bool StoreBy(bool (Saving::*write)(LibraryTransaction&));
    bool WriteObject(LibraryTransaction&);
    bool WriteGridsheets(LibraryTransaction&);
    void TellRefusal() const;
    void CheckScripts() const;
    void TellOthers() const;
    SaveNotice MakeNotice() const;

    PainterRecord& painter;
    Runtime& runtime;
    PaintedKind const& kind;
    SaveChoice const choice;
    EntryId const formerEntry;
    bool const isUntitled;
    bool const isMove; // to another name or library

    Ref<Library> library;
    KnownPlace knownPlace;
    std::vector<std::unique_ptr<EntryClaim>> replaced; // what had the places before
    // From which the object and its Gridsheets come, or went back.
    EditedEntry otherEntry;
    std::vector<EditedEntry> otherGridsheets; // none: it stays
    GridsheetNames gridsheetNames;
    std::vector<GridsheetCopy> copies; // of those that are only shown
    std::vector<std::pair<std::string, EntryId>> forsaken; // Gridsheets that go with a replaced form
    std::string formerTitle; // of a form that takes its name as title; else empty
    BesideEntry const documents, ownRecord; // as they were before
    BesideResult besideResult = BesideResult::stored;

    std::vector<std::string> lostLines; // of the stored text, by this save

    struct {
        TextId id {};
        std::string text;
    } refusal;
};

Saving::Saving(PainterRecord& record, SaveChoice const& chosen)
    : painter(record)
    , runtime(record.environment.runtime)
    , kind(record.kind)
    , choice(chosen)
    , formerEntry(record.entry)
    , isUntitled(record.isUntitled)
    , isMove(isUntitled || !sameName(chosen.name, vmGetEntryName(runtime, record.entry))
          || !IsSameLibrary(chosen.library, vmGetClassLibrary(runtime, record.entry)))
    , knownPlace(record, chosen, isMove)
    , gridsheetNames(record, chosen.library, chosen.name)
    , documents(record.documents)
    , ownRecord(record.ownRecord)
{
}

bool Saving::Take(std::span<Step const> steps)
{
    if (!AskViews()) // what they tell stays in the status line
        return false;
    {
        BusyMessage const busy(painter.environment, kind.texts.saving);
        auto step = steps.begin();
        while (step != steps.end() && (this->*step->take)())
            ++step;
        if (step == steps.end())
            return true;
        while (step != steps.begin())
            if (auto const putBack = (--step)->putBack)
                (this->*putBack)();
        otherEntry = {};
        otherGridsheets.clear();
    }
    TellRefusal();
    return false;
}

void Saving::TellRefusal() const
{
    if (!refusal.text.empty())
        ShowFilledMessageBox(painter, MB_ICONEXCLAMATION, refusal.id, refusal.text);
}

SaveNotice Saving::MakeNotice() const
{
    return { isUntitled, isMove && !isUntitled, painter.entry, formerEntry, painter.mainObject->GetClassRef(),
        choice.name, choice.library };
}

bool Saving::AskViews() { return painter.TellViews(NotifyCode::BeforeSave, MakeNotice()) != Answer::refused; }

bool Saving::CheckName()
{
    auto const clash = vmFindObject(runtime, painter.entry, choice.name);
    bool const isTaken = clash && clash != painter.entry.Object();
    if (isMove && isTaken && kind.texts.namedLikePart != TextId {}) {
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::FileSaveAs); // for another name
        return Refuse(kind.texts.namedLikePart);
    }
    bool const isUsable
        = libIsUsableName(choice.name) && !isTaken && !vmIsBuiltFrom(runtime, painter.entry, choice.name);
    bool const isMenu = sameName(choice.name, painter.mainObject->GetPropertyText(Property::MenuName));
    if ((isMove && !isUsable) || isMenu)
        return Refuse(TextId::InvalidName, choice.name);
    // Whatever descends from the object could get the other one.
    auto const other
        = isMove ? vmFindNamesake(runtime, choice.library, choice.name, kind.Entry().type) : std::string();
    return other.empty() || Refuse(TextId::NameOfOtherClass, choice.name, other);
}

bool Saving::OpenLibrary()
{
    library = vmOpenLibrary(choice.library, LibraryAccess::Write);
    return library || Fail(LibraryFailure());
}

bool Saving::AskAboutPlace()
{
    while (auto const question = knownPlace.Look(*library, Entries()))
        if (!question())
            return false;
    return true;
}

// The object's text names its ancestor and its user objects, and the library in which it lies comes first.
bool Saving::AskAboutOtherParts()
{
    auto const others
        = isMove ? vmFindOtherParts(runtime, painter.entry, choice.library) : std::vector<std::string>();
    return std::ranges::all_of(
        others, [&](auto const& name) { return Ask(TextId::OtherClassAnswers, choice.library, name); });
}

bool Saving::AskAboutLostLines()
{
    constexpr std::size_t most = 10;
    std::string lines;
    for (std::size_t place = 0; place < std::min(lostLines.size(), most); ++place)
        lines += lostLines[place];
    if (lostLines.size() > most)
        lines += "...\r\n";
    return lines.empty() || Ask(TextId::CommentsWillGo, GetObjectName(painter), lines);
}

std::vector<EntryId> Saving::Entries() const
{
    std::vector<EntryId> entries;
    for (auto const& edited : painter.gridsheetEntries)
        if (painter.controlList.Find(edited.Object())) // else deleted, as long as nobody takes that back
            entries.push_back(edited);
    entries.push_back(painter.entry);
    return entries;
}

// Nobody else may open what is about to be replaced.
bool Saving::ClaimPlace() { return !isMove || Replace(choice.name, kind.Entry().type); }

bool Saving::Replace(std::string const& name, TypeCode type)
{
    auto const stored = vmLoadClass(runtime, choice.library, name, type);
    if (!stored)
        return true;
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
    otherEntry = CopyTo(choice.name, painter.entry);
    if (!otherEntry)
        return Refuse(TextId::InternalError);
    ExchangeEntries();
    AcceptStoredBesideEntries(painter);
    painter.documents.known = painter.ownRecord.known = 0; // there they are new
    return true;
}

void Saving::MoveBack()
{
    if (!isMove)
        return;
    ExchangeEntries();
    painter.documents = documents;
    painter.ownRecord = ownRecord;
}

// None when there is no room for it.
EditedEntry Saving::CopyTo(std::string const& name, EditedEntry const& original)
{
    auto const copy = vmCopyEntry(runtime, original, choice.library, name);
    ClassRef const object { copy, original.Object().cls };
    auto claim = copy ? EntryClaim::Make(runtime, painter.claims, copy, Claim::edit) : nullptr;
    if (claim && vmRenameClass(runtime, object, name))
        return { runtime, object, std::move(claim) };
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
            = sameName(present, wanted) && IsSameLibrary(choice.library, vmGetClassLibrary(runtime, entry));
        otherGridsheets.emplace_back();
        if (stays)
            continue;
        if (!Replace(wanted, SystemType::GridsheetObject))
            return false;
        otherGridsheets.back() = CopyTo(wanted, edited);
        if (!otherGridsheets.back())
            return Refuse(TextId::InternalError);
    }
    ExchangeGridsheets();
    return true;
}

bool Saving::CopyShown()
{
    if (isMove)
        copies = CopyShownGridsheets(painter, formerEntry, gridsheetNames, choice.library);
    if (!std::ranges::all_of(
            copies, [&](auto const& copy) { return Replace(copy.name, SystemType::GridsheetObject); }))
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
    forsaken.clear();
    bool const replacesForm
        = isMove && kind.Entry().extension == std::string_view(RowOf(EntryKind::form).extension);
    for (auto& file : replacesForm ? GridsheetsOfForm(*library, choice.name) : std::vector<std::string>()) {
        std::string const name(WithoutExtension(file));
        if (ShowsGridsheet(painter, name)
            || std::ranges::any_of(painter.gridsheetEntries,
                [&](EntryId entry) { return sameName(vmGetEntryName(runtime, entry), name); }))
            continue;
        if (!Replace(name, SystemType::GridsheetObject))
            return false;
        forsaken.emplace_back(
            std::move(file), vmLoadClass(runtime, choice.library, name, SystemType::GridsheetObject));
    }
    return true;
}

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
    if (kind.isForm && isUntitled && title == LoadString(TextId::UntitledWindow)) {
        formerTitle = title;
        SetTitle(choice.name);
    }
    return true;
}

void Saving::SetTitle(std::string const& title)
{
    UndoSuspension const unrecorded(painter.services.GetService<UndoManager>());
    if (!formerTitle.empty())
        painter.mainObject->SetPropertyText(Property::Title, title);
}

bool Saving::WriteText()
{
    SetOleKeys(painter);
    if (kind.steps.followName && !kind.steps.followName(painter))
        return Refuse(TextId::InternalError);
    auto source = WriteSource(painter);
    lostLines = KeepOpenedSources(painter, source);
    CopySource(painter, source);
    return HandOver(runtime, source) || Refuse(TextId::InternalError);
}

bool Saving::Compile()
{
    auto& compiler = painter.environment.compiler;
    bool const isGood
        = std::ranges::all_of(Entries(), [&](EntryId entry) { return cmpCompileEntry(compiler, entry); });
    cmpEndCompile(compiler);
    return isGood || Fail(DescribeFailure(vmGetSourceFailure(runtime)));
}

// What the developer agrees to replace may be another text, or a form with Gridsheets of its own.
bool Saving::StoreBy(bool (Saving::*write)(LibraryTransaction&))
{
    auto const look = [this]() -> Question {
        auto question = knownPlace.Look(*library, Entries());
        if (!question)
            return {};
        return [this, question = std::move(question)] {
            return question() && ClaimForsaken() && WriteText() && Compile();
        };
    };
    bool const isStored = ReplaceKnown(*library, look, [&](auto& step) { return (this->*write)(step); });
    if (isStored && !lostLines.empty()) // else the next save would ask about them again
        NoteOpenedSources(painter);
    return isStored;
}

bool Saving::WriteObject(LibraryTransaction& step)
{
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
    besideResult = StoreBesideEntries(painter, *library);
    if (besideResult == BesideResult::failed)
        return Fail(LibraryFailure());
    return step.Commit() || Fail(LibraryFailure());
}

bool Saving::WriteGridsheets(LibraryTransaction& step)
{
    for (auto const entry : Entries())
        if (entry != painter.entry && !vmSaveObject(runtime, entry, {}, std::nullopt))
            return Fail(DescribeFailure(vmGetSourceFailure(runtime)));
    return step.Commit() || Fail(LibraryFailure());
}

// Mistakes in scripts stop no save.
void Saving::CheckScripts() const
{
    auto& compiler = painter.environment.compiler;
    cmpCheckScripts(compiler, painter.entry);
    auto messages = compiler.Messages();
    AddObjections(painter, messages);
    libAddOutdatedParts(painter.environment, painter.entry, messages);
    sysSetMessageList(painter.environment, painter.frameWindow, messages);
    cmpEndCompile(compiler);
}

// Whoever shows the object, or lists it.
void Saving::TellOthers() const
{
    auto& environment = painter.environment;
    environment.lastObject
        = { choice.name, choice.library, PainterOpenRequest::edit, {}, kind.Entry().objectKind };
    SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, ObjectChange::saved);
}

void Saving::Finish()
{
    if (auto* const undo = painter.services.GetService<UndoManager>())
        undo->EndStep();
    otherEntry = {};
    otherGridsheets.clear();
    replaced.clear();
    for (auto const& [file, entry] : forsaken)
        vmDropEntryClass(runtime, entry);
    bool const lacksDocuments = besideResult == BesideResult::lacksDocuments;
    painter.isUntitled = false;
    painter.SetModified(lacksDocuments);
    KVWS_UtilSetCaption(painter);
    if (kind.steps.afterSaving)
        kind.steps.afterSaving(painter);
    painter.TellViews(NotifyCode::AfterSave, MakeNotice());
    CheckScripts();
    TellOthers();
    PostMessage(painter.painterWindow, WM_COMMAND, CommandId::AfterSelection);
    if (!lacksDocuments)
        sysSetStatusText(
            painter.environment, {}, 0, formatText("%s is saved in %s.", choice.name, choice.library));
    else
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::OleDataNotSaved);
}

}

bool AskViewsToSave(PainterRecord& painter)
{
    return painter.TellViews(NotifyCode::BeforeSave, SaveNotice { .entry = painter.entry })
        != Answer::refused;
}

bool SaveObject(PainterRecord& painter, SaveChoice const& choice)
{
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
    Saving saving(painter, choice);
    if (!saving.Take(steps))
        return false;
    saving.Finish();
    return true;
}

bool SaveGridsheets(PainterRecord& painter)
{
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
