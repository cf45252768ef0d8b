#include "surface/saving/Saving.h"

#include "KVUDO90.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Libraries.h"
#include "platform/runtime/PropertyWords.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/runtime/Source.h"
#include "platform/system/LibraryDialogs.h"
#include "platform/system/PainterMessages.h"
#include "platform/system/UserMessages.h"
#include "resources/TextIds.h"
#include "surface/Captions.h"
#include "surface/CodeAssistants.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionChange.h"
#include "surface/saving/OleData.h"
#include "surface/saving/SourceText.h"
#include "surface/saving/StoredSize.h"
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
    bool AskAboutNewerText();
    bool ClaimPlace();
    bool MoveToPlace();
    void ExchangeEntries();
    bool WriteText();
    bool Compile();
    bool Store();

private:
    template<class... Arguments>
    bool Refuse(TextId text, Arguments const&... arguments)
    {
        refusal = { text, formatText(LoadString(text), arguments...) };
        return false;
    }
    bool Fail(std::string const& reason)
    {
        Refuse(kind.texts.saveFailed, choice.name);
        refusal.text += "\n\n" + reason;
        return false;
    }
    void TellRefusal() const;
    void CheckScripts() const;
    void TellOthers() const;
    SaveNotice MakeNotice() const;

    PainterRecord& painter;
    Runtime& runtime;
    PaintedKind const& kind;
    SaveChoice const choice;
    bool const isUntitled;
    bool const isMove; // to another name or library

    Ref<Library> library;
    std::unique_ptr<EntryClaim> replaced; // the object that had the place before
    std::unique_ptr<EditedEntry> otherEntry; // from which the object comes, or went back
    bool isOleDataSaved = true;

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
    , isUntitled(record.isUntitled)
    , isMove(isUntitled || !sameName(chosen.name, vmGetEntryName(runtime, record.entry))
          || !IsSameLibrary(chosen.library, vmGetClassLibrary(runtime, record.entry)))
{
}

bool Saving::Take(std::span<Step const> steps)
{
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
        otherEntry = nullptr;
    }
    TellRefusal();
    return false;
}

void Saving::TellRefusal() const
{
    if (!refusal.text.empty())
        MessageBox(painter.frameWindow, refusal.text, GetKindName(painter), MB_ICONEXCLAMATION, refusal.id);
}

SaveNotice Saving::MakeNotice() const
{
    return { isUntitled, isMove && !isUntitled, painter.entry, painter.mainObject->GetClassRef(), choice.name,
        choice.library };
}

bool Saving::AskViews() { return painter.TellViews(NotifyCode::BeforeSave, MakeNotice()) != Answer::refused; }

bool Saving::CheckName()
{
    auto const clash = vmFindObject(runtime, painter.entry, choice.name);
    bool const isTaken = clash && clash != painter.editedEntry->object;
    if (isMove && isTaken && kind.texts.namedLikePart != TextId {}) {
        PostMessage(painter.painterWindow, WM_COMMAND, CommandId::FileSaveAs); // for another name
        return Refuse(kind.texts.namedLikePart);
    }
    bool const isUsable = libIsUsableName(choice.name) && !isTaken
        && !vmIsBuiltFrom(runtime, painter.entry, choice.name);
    bool const isMenu = sameName(choice.name, painter.mainObject->GetPropertyText(Property::MenuName));
    return ((isUsable || !isMove) && !isMenu) || Refuse(TextId::InvalidName, choice.name);
}

bool Saving::OpenLibrary()
{
    library = vmOpenLibrary(choice.library, LibraryAccess::Write);
    return library || Fail(LibraryFailure());
}

bool Saving::AskAboutNewerText()
{
    if (isMove || !vmHasNewerText(runtime, painter.entry))
        return true;
    if (!libMayReplaceNewer(painter.environment, kind.entryKind, painter.frameWindow, choice.name))
        return false;
    vmAcceptNewerText(runtime, painter.entry);
    return true;
}

// Nobody else may open what is about to be replaced.
bool Saving::ClaimPlace()
{
    auto const stored
        = isMove ? vmLoadClass(runtime, choice.library, choice.name, kind.entryType) : EntryId();
    if (stored)
        replaced = EntryClaim::Make(runtime, painter.claims, stored, Claim::edit);
    if (stored && !replaced)
        refusal = { kind.texts.isOpenElsewhere, DescribeIsOpen(kind, choice.name) };
    return !stored || replaced;
}

// The painter goes on with a copy of the entry. The original stays as it is until the copy is stored.
bool Saving::MoveToPlace()
{
    if (!isMove)
        return true;
    auto const copy = vmCopyEntry(runtime, painter.entry, choice.library, choice.name);
    ClassRef const object { copy, painter.editedEntry->object.cls };
    auto claim = copy ? EntryClaim::Make(runtime, painter.claims, copy, Claim::edit) : nullptr;
    bool const isReady = claim && vmRenameClass(runtime, object, choice.name);
    otherEntry = std::make_unique<EditedEntry>(runtime, object, std::move(claim));
    if (isReady)
        ExchangeEntries();
    return isReady || Refuse(TextId::InternalError);
}

void Saving::ExchangeEntries()
{
    if (!otherEntry)
        return;
    auto const former = painter.editedEntry->object;
    std::swap(painter.editedEntry, otherEntry);
    auto const object = painter.editedEntry->object;
    painter.entry = object.entry;
    painter.services.GetService<SymbolAttributeServer>()->RebindTypes(former, object);
    painter.controlList.Reindex();
}

bool Saving::WriteText()
{
    SetOleKeys(painter);
    StoredSize const size(*painter.mainObject);
    auto const write = kind.steps.writeSource ? kind.steps.writeSource : GenerateSource;
    return write(painter) || Refuse(TextId::InternalError);
}

bool Saving::Compile()
{
    auto& compiler = painter.environment.compiler;
    bool const isGood = cmpCompileEntry(compiler, painter.entry);
    cmpEndCompile(compiler);
    return isGood || Fail(DescribeFailure(vmGetSourceFailure(runtime)));
}

bool Saving::Store()
{
    LibraryTransaction entries(*library);
    if (!vmSaveObject(runtime, painter.entry, {}, choice.comment))
        return Fail(DescribeFailure(vmGetSourceFailure(runtime)));
    if (kind.steps.storeBeside && !kind.steps.storeBeside(painter, *library))
        return Fail(LibraryFailure());
    isOleDataSaved = SaveOleData(painter, *library);
    return entries.Commit() || Fail(LibraryFailure());
}

// Mistakes in scripts stop no save.
void Saving::CheckScripts() const
{
    auto& compiler = painter.environment.compiler;
    cmpCheckScripts(compiler, painter.entry);
    auto messages = compiler.Messages();
    AddObjections(painter, messages);
    sysSetMessageList(painter.environment, painter.frameWindow, messages);
    cmpEndCompile(compiler);
}

// Whoever shows the object, or lists it.
void Saving::TellOthers() const
{
    auto& environment = painter.environment;
    auto const& [name, place, comment] = choice;
    environment.lastObject = { name, place, PainterOpenRequest::open, {}, kind.objectKind };
    constexpr int isSaved = 2;
    SendMessage(environment.mainWindow, PainterMessage::ObjectSaved, isSaved);
}

void Saving::Finish()
{
    if (auto* const undo = painter.services.GetService<UndoManager>(); undo && isMove && !isUntitled)
        undo->Clear(); // its steps belong to the object under its former name
    else if (undo)
        undo->EndStep();
    otherEntry = nullptr;
    replaced = nullptr;
    painter.isUntitled = painter.modified = false;
    KVWS_UtilSetCaption(painter);
    if (kind.steps.afterSaving)
        kind.steps.afterSaving(painter);
    painter.TellViews(NotifyCode::AfterSave, MakeNotice());
    CheckScripts();
    TellOthers();
    PostMessage(painter.painterWindow, WM_COMMAND, CommandId::AfterSelection);
    if (!isOleDataSaved)
        sysMessageBox(painter.environment, painter.frameWindow, GetKindName(painter), MB_ICONEXCLAMATION,
            TextId::OleDataNotSaved);
}

}

bool SaveObject(PainterRecord& painter, SaveChoice const& choice)
{
    static constexpr Saving::Step steps[] = {
        { &Saving::AskViews },
        { &Saving::CheckName },
        { &Saving::OpenLibrary },
        { &Saving::AskAboutNewerText },
        { &Saving::ClaimPlace },
        { &Saving::MoveToPlace, &Saving::ExchangeEntries },
        { &Saving::WriteText },
        { &Saving::Compile },
        { &Saving::Store },
    };
    Saving saving(painter, choice);
    if (!saving.Take(steps))
        return false;
    saving.Finish();
    return true;
}

bool CompileObject(PainterRecord& painter)
{
    static constexpr Saving::Step steps[] = {
        { &Saving::AskViews },
        { &Saving::WriteText },
        { &Saving::Compile },
    };
    auto& runtime = painter.environment.runtime;
    return Saving(
        painter, { vmGetEntryName(runtime, painter.entry), vmGetClassLibrary(runtime, painter.entry) })
        .Take(steps);
}
