#include "surface/saving/BesideEntries.h"

#include "controls/OleControlObject.h"
#include "painted/MessageBoxes.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/libraries/Replacing.h"
#include "platform/runtime/Classes.h"
#include "resources/TextIds.h"

namespace {

// In the order in which their documents are written. Those of ancestors lie beside these.
std::vector<OleControlObject*> ControlsWithOwnData(PainterRecord const& painter)
{
    std::vector<OleControlObject*> controls;
    for (auto& control : painter.controlList)
        if (auto* const ole = AsOleControl(&control);
            ole && ole->IsDeclaredHere() && !ole->HasDocumentOfAncestor())
            controls.push_back(ole);
    return controls;
}

std::string WriteDocuments(PainterRecord& painter)
{
    std::vector<OleValue> documents;
    for (auto const* const control : ControlsWithOwnData(painter))
        if (control->GetDocument())
            documents.push_back(control->GetDocument());
    return WriteOleEntry(documents);
}

struct BesideKind {
    std::string_view extension;
    std::string (*write)(PainterRecord&); // empty: there is no such entry
    BesideEntry PainterRecord::*entry;
};
constexpr BesideKind documents { ".bin", WriteDocuments, &PainterRecord::documents };
constexpr BesideKind kinds[] { documents,
    { ".rec", [](PainterRecord& painter) { return painter.kind.steps.writeRecord(painter); },
        &PainterRecord::ownRecord } };

std::span<BesideKind const> KindsOf(PainterRecord const& painter)
{
    return std::span(kinds).first(painter.kind.steps.writeRecord ? 2 : 1);
}

std::string NameOf(PainterRecord const& painter, BesideKind const& kind)
{
    return vmGetEntryName(painter.environment.runtime, painter.entry).append(kind.extension);
}

// None: it cannot be read.
std::optional<std::string> ReadStored(PainterRecord const& painter, BesideKind const& kind)
{
    if (painter.isUntitled)
        return std::string();
    auto const library
        = vmOpenLibrary(vmGetClassLibrary(painter.environment.runtime, painter.entry), LibraryAccess::Read);
    auto content = library ? vmLibReadEntry(*library, NameOf(painter, kind)) : std::nullopt;
    return content || !LibraryFailure().empty() ? content : std::string();
}

// It still holds what could not be read. A copy elsewhere does not replace it.
bool CannotBeReplaced(BesideEntry const& entry) { return entry.isUnreadable && entry.known; }

// The same documents may have gone to other controls, and each control tells the place of its own.
std::size_t StateOf(PainterRecord const& painter, BesideKind const& kind, std::string state)
{
    if (kind.entry == documents.entry)
        for (auto const* const control : ControlsWithOwnData(painter)) {
            auto const key = control->GetPropertyText(Property::BinaryKey);
            if (bool const hasData = control->GetDocument() != nullptr; hasData || !key.empty())
                state += (hasData ? '+' : '-') + key
                    + std::to_string(control->GetPropertyLong(Property::BinaryIndex));
        }
    return MarkOf(state);
}

bool HasChanged(PainterRecord& painter, BesideKind const& kind)
{
    auto const& entry = painter.*kind.entry;
    auto const content = kind.write(painter);
    bool const isLeftOver = content.empty() && entry.stored != MarkOf({}) && !entry.isUnreadable
        && ControlsWithOwnData(painter).empty();
    return isLeftOver || StateOf(painter, kind, content) != entry.known;
}

}

void NoteBesideEntries(PainterRecord& painter)
{
    for (auto const& kind : KindsOf(painter)) {
        auto const stored = ReadStored(painter, kind);
        painter.*kind.entry = { StateOf(painter, kind, kind.write(painter)), MarkOf(stored.value_or("")),
            !stored.has_value() };
        bool const isUsed = &kind != kinds || !ControlsWithOwnData(painter).empty();
        if (isUsed && (!stored || (&kind == kinds && !IsWholeOleEntry(*stored))))
            ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::BesideEntryDamaged, NameOf(painter, kind));
    }
}

std::vector<NewerBesideEntry> FindNewerBesideEntries(PainterRecord& painter, bool isTextNewer)
{
    std::vector<NewerBesideEntry> newer;
    for (auto const& kind : KindsOf(painter)) {
        bool const isReplaced = HasChanged(painter, kind) || (isTextNewer && &kind == kinds);
        auto const stored = isReplaced ? ReadStored(painter, kind) : std::nullopt;
        if (stored && MarkOf(*stored) != (painter.*kind.entry).stored)
            newer.push_back({ kind.entry, MarkOf(*stored) });
    }
    return newer;
}

void AcceptStoredBesideEntries(PainterRecord& painter)
{
    for (auto const& kind : KindsOf(painter))
        if (auto const stored = ReadStored(painter, kind))
            (painter.*kind.entry).stored = MarkOf(*stored);
}

void SetOleKeys(PainterRecord& painter)
{
    if (!HasChanged(painter, documents) || CannotBeReplaced(painter.documents))
        return;
    auto const key = painter.mainObject->GetName().append(painter.kind.Entry().stored);
    for (int index = 0; auto* const control : ControlsWithOwnData(painter)) {
        bool const hasData = control->GetDocument() != nullptr;
        if (!hasData && painter.documents.isUnreadable)
            continue; // it may have some there
        auto const store = [&](PropertyWord property, std::string const& text) {
            control->GetSymbol().StoreValueText(*FindProperty(control->GetTypeCode(), property), text);
        };
        store(Property::BinaryKey, hasData ? key : std::string());
        store(Property::BinaryIndex, std::to_string(hasData ? index++ : 0));
    }
}

BesideResult StoreBesideEntries(PainterRecord& painter, Library& library)
{
    auto result = BesideResult::stored;
    for (auto const& kind : KindsOf(painter)) {
        auto& entry = painter.*kind.entry;
        if (!HasChanged(painter, kind))
            continue;
        auto const name = NameOf(painter, kind), content = kind.write(painter);
        bool isDone = !CannotBeReplaced(entry);
        if (isDone && !content.empty())
            isDone = vmLibWriteEntry(library, name, content);
        else if (isDone && vmFindLibraryEntry(library, name))
            isDone = vmLibDeleteEntry(library, name);
        if (!isDone)
            result = &kind == kinds ? BesideResult::lacksDocuments : BesideResult::failed;
        else
            WhenStored(
                library, [&entry, now = BesideEntry { StateOf(painter, kind, content), MarkOf(content) }] {
                    entry = now;
                });
    }
    return result;
}
