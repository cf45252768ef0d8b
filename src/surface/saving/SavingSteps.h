#pragma once

#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/libraries/Libraries.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/values/Formats.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/GridsheetNames.h"
#include "surface/saving/BesideEntries.h"
#include "surface/saving/GridsheetCopies.h"
#include "surface/saving/KnownPlace.h"

#include <span>

// What a save can do. SaveObject has the steps in their order. What a step has changed it can put back when a
// later one fails.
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
    std::vector<EntryId> UsedObjects() const;
    bool AskAboutOtherParts();
    bool AskAboutLostLines();
    bool ClaimPlace();
    bool ClaimStored(std::string const& name, TypeCode); // which will be replaced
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
        refusal = { text, FormatText(LoadString(text), arguments...) };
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
    bool BelongsToOthers(EntryId gridsheet) const;
    std::vector<EntryId> Entries() const;
    void SetTitle(std::string const&);
    template<class... Arguments>
    bool Ask(TextId question, Arguments const&... arguments) const
    {
        if (choice.isUnattended)
            return isMove; // which does no harm to what is stored
        return ShowMessageBox(painter, MB_YESNO | MB_ICONEXCLAMATION | MB_DEFBUTTON2, question, arguments...)
            == IDYES;
    }
    bool StoreBy(bool (Saving::*write)(LibraryTransaction&));
    bool WriteObject(LibraryTransaction&);
    bool WriteGridsheets(LibraryTransaction&);
    void TellRefusal() const;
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
