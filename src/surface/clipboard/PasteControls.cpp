/*
 * Makes the controls of the clip store again in a painter. PasteControls works on its own copy of
 * the clip: LeftOut removes what cannot go there, Add finds the target from the selection,
 * ByContainer splits the controls into one share for each container, and OffsetOf says how far
 * each share moves. Paste then creates the controls of a share and, by recursion, their children,
 * with their scripts. The copies end up selected, and the messages about what was left out come
 * last. CanPasteControls and CanPasteControlsAt answer beforehand whether the command applies.
 */
#include "surface/clipboard/PasteControls.h"

#include "controls/GridRules.h"
#include "controls/OleControlObject.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/MessageBoxes.h"
#include "painted/ObjectPlaces.h"
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "platform/CodePage.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/windows/Clipboard.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/adding/AddControl.h"
#include "surface/clipboard/ClipStore.h"
#include "surface/clipboard/CopyControls.h"
#include "surface/clipboard/PastedNameDialog.h"

#include <map>
#include <unordered_map>

namespace {

// Null when the store holds something of another type: any_cast on a pointer does not throw.
ControlClip const* StoredClip() { return std::any_cast<ControlClip>(&ClipStore::Stored()); }

bool IsTab(ControlObject const& object) { return object.GetTypeCode() == SystemType::Tab; }

ControlObject* OnlySelected(PainterRecord const& painter)
{
    return painter.selectionList.Count() == 1 ? painter.selectionList.First() : nullptr;
}

// Null: a tab control without a page takes no controls.
ControlObject* FindTarget(PainterRecord const& painter, ControlClip const& clip)
{
    // A tab page or tab control that is selected alone is the target, else the main object. A tab
    // control then gives way to the page it shows, except for a clip of tab pages, which goes into
    // the tab control itself.
    auto* const selected = OnlySelected(painter);
    auto* target = selected && (selected->IsTabPage() || IsTab(*selected)) ? selected : painter.mainObject;
    if (IsTab(*target) && !clip.holdsTabPages)
        target = ShownPageOf(painter, *target);
    // The main object stands in for a lost container, but not if it is a tab control: then the
    // result is null and nothing is pasted.
    if (target && target->IsLostContainer())
        return IsTab(*painter.mainObject) ? nullptr : painter.mainObject;
    return target;
}

void ForEach(std::vector<CopiedControl> const& controls, auto const& call)
{
    // A container comes before its children, at every depth.
    for (auto const& control : controls) {
        call(control);
        ForEach(control.children, call);
    }
}

bool IsShape(CopiedControl const& control)
{
    return !control.ancestor.isDeveloper() && DescendsFrom(control.ancestor.cls, SystemType::DrawnShape);
}

bool IsField(CopiedControl const& control)
{
    auto const type = control.ancestor.cls;
    return !control.ancestor.isDeveloper()
        && (DescendsFrom(type, SystemType::GridsheetField) || type == SystemType::GridsheetPicture
            || type == SystemType::GridsheetOther);
}

// Fields lie in Gridsheets only, and in their painter nothing else does but shapes.
bool Fits(PainterRecord const& painter, CopiedControl const& control)
{
    return IsShape(control)
        || (IsField(control) ? GridsheetMeant(painter) != nullptr : !IsPaintedGridsheet(painter.mainObject));
}

// Why it cannot be pasted.
std::optional<TextId> FindFault(PainterRecord const& painter, CopiedControl const& control)
{
    auto const isShownHere = [&](EntryId gridsheet) {
        return std::ranges::any_of(painter.gridsheetEntries, [&](EntryId each) { return each == gridsheet; });
    };
    // Asked before the place, so a control that shows an unsaved Gridsheet is refused for this
    // reason, unless that Gridsheet is among the entries of this painter.
    if (control.newGridsheet && !isShownHere(control.newGridsheet))
        return TextId::PastedFormIsNotSaved;
    return Fits(painter, control) ? std::nullopt : std::optional(TextId::PastedHasNoPlace);
}

// Why its text would not lead to the class from which it was made.
std::optional<TextId> FindLoss(PainterRecord const& painter, ClassRef ancestor)
{
    auto& runtime = painter.environment.runtime;
    if (vmGetClassName(runtime, ancestor).empty())
        return TextId::CreateFailed;
    // Only for a class of the developer do namesakes count. They are sought with the library of
    // the painted object, and a single one is enough to refuse the control.
    auto const library = vmGetClassLibrary(runtime, painter.entry);
    bool const isOther
        = ancestor.isDeveloper() && !vmFindNamesakes(runtime, { ancestor.entry }, library).empty();
    return isOther ? std::optional(TextId::PastedIsAnother) : std::nullopt;
}

// What cannot be pasted, and why. The developer is told when all else is there.
class LeftOut {
public:
    explicit LeftOut(PainterRecord const& record)
        : painter(record)
    {
    }
    void TakeFrom(std::vector<CopiedControl>& controls)
    {
        // Faults are sought in the outermost controls only, since children go into their own
        // container and not into the target. A control without a name is noted by that of its
        // ancestor.
        std::erase_if(controls, [&](CopiedControl const& control) {
            auto const fault = FindFault(painter, control);
            if (fault)
                Note(*fault, control.name.empty() ? control.ancestorName : control.name);
            return fault.has_value();
        });
        TakeOrphansFrom(controls);
    }
    void Tell() const
    {
        for (auto const& [why, what] : names)
            ShowMessageBox(painter, MB_ICONEXCLAMATION, why, what);
    }

private:
    void TakeOrphansFrom(std::vector<CopiedControl>& controls)
    {
        // A container that is taken out goes with all its children, and only its own ancestor is
        // noted. The children of those that stay are looked at next.
        std::erase_if(controls, [&](CopiedControl const& control) {
            auto const loss = FindLoss(painter, control.ancestor);
            if (loss)
                Note(*loss, control.ancestorName);
            return loss.has_value();
        });
        for (auto& control : controls)
            TakeOrphansFrom(control.children);
    }
    void Note(TextId why, std::string const& what)
    {
        // One text for each reason: "a" and then "b" become "a, b", so Tell shows one message for
        // a reason, however many controls it concerns.
        auto& all = names[why];
        all += (all.empty() ? "" : ", ") + what;
    }

    PainterRecord const& painter;
    std::map<TextId, std::string> names;
};

// The class of a placed user object must not change meanwhile.
bool IsAnyClassEdited(PainterRecord& painter, ControlClip const& clip)
{
    auto& runtime = painter.environment.runtime;
    ClassRef edited;
    // Looks at nested controls too. If several classes are being edited, the message names the
    // last one found.
    ForEach(clip.controls, [&](CopiedControl const& control) {
        if (control.ancestor.isDeveloper()
            && vmIsOpen(runtime, painter.claims, control.ancestor.entry, Claim::edit))
            edited = control.ancestor;
    });
    if (edited)
        ShowMessageBox(
            painter, MB_ICONEXCLAMATION, TextId::PlacedUserObjectIsOpen, vmGetClassName(runtime, edited));
    return static_cast<bool>(edited);
}

// From where they lay to a point of the container.
Point OffsetTo(Point place, ControlClip const& clip)
{
    // Needs at least one control, which Add makes sure of. The least x and the least y are taken
    // apart: controls at 30, 50 and 80, 10 without an origin give 30, 10, so a paste at 100, 100
    // moves both by 70, 90.
    Point first = clip.controls.front().place + clip.controls.front().origin;
    for (auto const& control : clip.controls)
        first = { std::min(first.x, control.place.x + control.origin.x),
            std::min(first.y, control.place.y + control.origin.y) };
    return place - first;
}

// Where they lay before, unless nobody would see them there: then they begin at its corner.
std::optional<Point> OffsetIntoSight(ControlObject const& container, ControlClip const& clip)
{
    // In a container of 200 by 100, a control at 250, 20 is out of sight. A single one in sight is
    // enough to leave them all where they were.
    Size const sight = PlaceOf(container).GetSize();
    bool const isAnySeen = std::ranges::any_of(clip.controls,
        [&](auto const& control) { return control.place.x < sight.width && control.place.y < sight.height; });
    return isAnySeen ? std::nullopt : std::optional(OffsetTo({}, clip));
}

// Cut leaves nothing selected: what lay in the details of a form comes back to them.
ControlObject* FindGridsheet(PainterRecord const& painter, CopiedControl const& control)
{
    // The remembered name counts only while no Gridsheet is chosen. If no child of that name has a
    // Gridsheet, GridsheetMeant decides after all.
    if (!GridsheetChosen(painter))
        for (auto const& each : painter.mainObject->GetChildren())
            if (auto* const gridsheet = GridsheetIn(*each);
                gridsheet && SameName(each->GetName(), control.gridsheet))
                return gridsheet;
    return GridsheetMeant(painter);
}

using Share = std::pair<ControlObject*, std::vector<CopiedControl>>;

// Fields by the names of their labels, which in a grid become the headings above them.
std::unordered_map<std::string, CopiedControl const*> LabelledFields(ControlClip const& clip)
{
    std::unordered_map<std::string, CopiedControl const*> fields;
    // The key is the name of the column in lower case with headingEnd after it, so a text is
    // looked up by its own name. Of two equal keys the first stays. The pointers lead into the
    // clip, which must outlive the map.
    for (auto const& control : clip.controls)
        if (control.ancestor.cls == SystemType::GridsheetColumn)
            fields.emplace(LowerName(control.name).append(headingEnd), &control);
    return fields;
}

// Above its column, whatever both are called then.
void MakeHeading(CopiedControl& text, CopiedControl const& column)
{
    text.band = "header";
    // Both are set because either may be used: place when the paste has an offset, the X among the
    // values when it has none.
    text.place.x = column.place.x;
    // The values hold only what differs from the ancestor, so a column may have no X there. The
    // heading then gets 0.
    auto const* const x = column.values.Find(*FindProperty(column.ancestor.cls, Property::X));
    text.values.Set(*FindProperty(text.ancestor.cls, Property::X), x ? *x : "0");
}

// Gridsheets cover the window itself. Buttons lie over them, but shapes have no window.
bool LiesInBand(CopiedControl const& control, ControlObject const& gridsheet, ControlObject const& target)
{
    // If the Gridsheet itself is the target, all goes into its bands. Otherwise fields do, and
    // shapes that came from a band or are pasted onto the main object. A shape from no band stays
    // on a tab page.
    return &gridsheet == &target || IsField(control)
        || (IsShape(control) && (!control.band.empty() || target.IsMainObject()));
}

// What comes into a Gridsheet lies in a band like its own.
std::vector<Share> ByContainer(PainterRecord const& painter, ControlObject& target, ControlClip const& clip)
{
    std::vector<Share> shares;
    auto const labelled = LabelledFields(clip);
    auto* const meant = GridsheetMeant(painter); // asked once: it looks at all controls
    // A copy, since MakeHeading may change it and the share takes it over by move.
    for (auto control : clip.controls) {
        auto* const gridsheet = control.gridsheet.empty() ? meant : FindGridsheet(painter, control);
        auto* container = &target;
        if (gridsheet && LiesInBand(control, *gridsheet, target)) {
            auto const field = labelled.find(LowerName(control.name));
            if (field != labelled.end() && control.ancestor.cls == SystemType::GridsheetText
                && IsGrid(*gridsheet))
                MakeHeading(control, *field->second);
            // Where the Gridsheet has no band of that name, the detail takes the control.
            auto* const own = FindBand(*gridsheet, control.band);
            container = own ? own : FindBand(*gridsheet, "detail");
        }
        // A share begins when its container first comes up, so the controls in each keep the order
        // of the clip.
        auto share = std::ranges::find(shares, container, &Share::first);
        if (share == shares.end())
            share = shares.insert(share, { container, {} });
        share->second.push_back(std::move(control));
    }
    return shares;
}

bool IsInBand(Share const& share) { return IsBand(*share.first); }

// By how much copies lie elsewhere in their container than their originals did. None: not at all.
std::optional<Point> OffsetOf(Share const& share, std::vector<Share> const& all, PainterRecord const& painter,
    ControlClip const& clip, std::optional<Point> screen)
{
    auto const& [container, controls] = share;
    Point const origin = OriginOf(painter, *container);
    if (screen) {
        // The origin goes in again because OffsetTo counts from places that include it. For one
        // control at 30, 10 in a band at 0, 100 and a point at 50, 20 of the container, the offset
        // is 20, 10, which puts the copy at 50, 20.
        Point const by = OffsetTo(ScreenToClient(painter.surfaceWindow, *screen) - origin, clip)
            + controls.front().origin;
        // When several bands get controls, one point cannot give the height in each of them. Those
        // shares move sideways only and keep their y.
        bool const isUnderIt = !IsInBand(share) || std::ranges::count_if(all, IsInBand) == 1;
        return isUnderIt ? by : Point { by.x, 0 };
    }
    if (IsInBand(share))
        return std::nullopt;
    // The first share in a band sets the measure for those outside. If its band lay at 0, 100 and
    // now lies at 0, 160, controls on a form with origin 0, 0 move down by 60.
    auto const inBand = std::ranges::find_if(all, IsInBand);
    if (inBand == all.end())
        return OffsetIntoSight(*container, clip);
    // The bands of this form may lie elsewhere. What lay around the fields goes along.
    return OriginOf(painter, *inBand->first) - origin - inBand->second.front().origin;
}

class Paste {
public:
    explicit Paste(PainterRecord& record)
        : painter(record)
        , added(record)
    {
    }

    std::vector<ControlObject*> Add(std::vector<CopiedControl> const& controls, ControlObject& container,
        std::optional<Point> offset = {})
    {
        std::vector<std::string> originals;
        for (auto const& control : controls)
            originals.push_back(control.name);
        std::vector<ControlObject*> copies;
        for (auto const place : InOrderOfNumbers(originals))
            if (auto* const copy = Add(controls[place], place, container, offset))
                copies.push_back(copy);
        return copies;
    }
    bool HasInvisible() const { return hasInvisible; }

private:
    ControlObject* Add(
        CopiedControl const& copied, std::size_t place, ControlObject& container, std::optional<Point> offset)
    {
        auto& runtime = painter.environment.runtime;
        NewControl wanted { .ancestor = copied.ancestor,
            .container = container,
            .values = &copied.values,
            .document = copied.document,
            .findSuccessor = stacked.At(place),
            .prepare = [&](ControlObject& copy) {
                // The pointer to the opened document is weak, so that may be gone since the copy
                // was taken. The document itself is therefore handed over with it.
                if (auto* const ole = AsOleControl(&copy))
                    ole->GoOnWith(copied.opened, copied.document);
            } };
        // Without an offset the place stays unset, and the values say where the control lies.
        // Children are added in this way, as they keep their place in the container.
        if (offset)
            wanted.place = copied.place + *offset;
        auto const entry = container.GetClassRef().entry;
        // A role is given by the style alone.
        bool const isRole = painter.kind.isForm && RoleOf(copied.name);
        // A name is kept if it is free and not that of a role. Otherwise the developer is asked
        // for one in a band, and elsewhere wanted.name stays unset.
        if (!isRole && !vmFindObject(runtime, entry, copied.name))
            wanted.name = copied.name;
        else if (IsBand(container)) {
            auto const name
                = AskForPastedName(painter, entry, copied.name, SystemTypeName(copied.ancestor.cls));
            // Cancel leaves out this control with all that lies in it, and the paste goes on with
            // the next.
            if (!name)
                return nullptr;
            wanted.name = *name;
        }
        auto* const copy = added.Add(wanted);
        if (!copy)
            return nullptr;
        hasInvisible |= !copy->IsVisible();
        // Scripts need the class of the new control, so they can only follow added.Add.
        AddScripts(painter, copy->GetClassRef(), copied);
        Add(copied.children, *copy);
        return copy;
    }

    PainterRecord& painter;
    NewControls added;
    StackedCopies stacked;
    bool hasInvisible = false;
};

// True: some of them are invisible.
bool Add(PainterRecord& painter, ControlClip const& clip, std::optional<Point> screen)
{
    // The target depends on the selection, so it must be found before Clear. LeftOut may have
    // emptied the clip, and then nothing is touched.
    auto* const target = clip.controls.empty() ? nullptr : FindTarget(painter, clip);
    if (!target || IsAnyClassEdited(painter, clip))
        return false;
    auto const shares = ByContainer(painter, *target, clip);
    // Declared before the SelectionChange and so destroyed after it: it spans both the new
    // controls and their selection.
    ChangedTogether const together(painter, clip.controls.size());
    SelectionChange selection(painter);
    Paste paste(painter);
    selection.Clear();
    for (auto const& share : shares)
        for (auto* const copy :
            paste.Add(share.second, *share.first, OffsetOf(share, shares, painter, clip, screen)))
            selection.Add(*copy);
    return paste.HasInvisible();
}

}

bool CanPasteControls(PainterRecord const& painter)
{
    auto const* const clip = StoredClip();
    // The store alone is not enough: the clipboard must still offer the format, too.
    if (!clip || !IsClipboardFormatAvailable(controlsClip))
        return false;
    // One control that fits is enough, since PasteControls leaves out the others. Tab pages also
    // need a tab control as their target.
    bool const fits = painter.mainObject
        && std::ranges::any_of(clip->controls, [&](auto const& control) { return Fits(painter, control); });
    auto const* const target = fits ? FindTarget(painter, *clip) : nullptr;
    return target && (!clip->holdsTabPages || IsTab(*target));
}

bool CanPasteControlsAt(ControlObject const& object)
{
    // The main object accepts a clip of one control, and if that is a tab page it must itself be a
    // tab control. Any other tab control accepts a single tab page, unless it is inherited. For
    // the remaining objects the answer does not depend on the clip.
    auto const* const clip = StoredClip();
    bool const isSingle = clip && clip->controls.size() == 1;
    if (object.IsMainObject())
        return isSingle && (IsTab(object) || !clip->holdsTabPages);
    return !IsTab(object) || (isSingle && clip->holdsTabPages && !object.IsInherited());
}

void PasteControls(PainterRecord& painter, std::optional<Point> screen)
{
    auto const* const stored = ClipStore::Get<ControlClip>(controlsClip);
    if (!stored) {
        ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::CopiedInOtherProcess);
        return;
    }
    auto clip = *stored; // another program may take the clipboard while a message waits
    LeftOut leftOut(painter);
    leftOut.TakeFrom(clip.controls);
    // Add stands first because it does the pasting: with the two tests swapped, nothing would be
    // pasted while invisible controls are shown.
    if (Add(painter, clip, screen) && !painter.showInvisibles) {
        painter.showInvisibles = true;
        painter.ApplyShowInvisibles();
        ShowMessageBox(painter, MB_ICONASTERISK, TextId::InvisiblesAreShownNow);
    }
    leftOut.Tell();
}
