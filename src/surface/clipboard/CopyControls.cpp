/*
 * Turns the selected controls into a clip that can be pasted elsewhere, and writes copied scripts
 * into a class. CopySelection walks down from the main object, and CopyControl records each chosen
 * control together with its children. What the classes between a control and its origin add is
 * folded into one: of the property values the nearest wins, while scripts are merged from the
 * farthest class to the nearest. Tab numbers are adapted last, when all controls are in the clip.
 */
#include "surface/clipboard/CopyControls.h"

#include "controls/GridRules.h"
#include "controls/MenuItemObject.h"
#include "controls/OleControlObject.h"
#include "painted/BandPlaces.h"
#include "painted/GridsheetRoles.h"
#include "painted/ObjectPlaces.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/source/ScriptParts.h"
#include "platform/source/TokenReader.h"
#include "surface/arranging/TabOrder.h"
#include "surface/clipboard/ClipStore.h"
#include "symbols/SymbolAttributeServer.h"

#include <algorithm>
#include <numeric>
#include <unordered_map>
#include <unordered_set>

namespace {

// The control's class and those of its ancestors from which it is inherited, the nearest first.
std::vector<Ref<ClassTypeSymbol>> ClassesOf(ControlObject const& control)
{
    std::vector<Ref<ClassTypeSymbol>> classes;
    auto const origin = OriginOfCopy(control);
    // Stops before the origin, which becomes the ancestor of the copy and so need not be copied.
    // With C derived from B and B from the origin A, the result is C, B.
    for (auto type = control.GetSymbol().shared_from_this();
         type && type->GetTypeRef().isDeveloper() && type->GetTypeRef() != origin;
         type = type->GetAncestorType())
        classes.push_back(type);
    return classes;
}

bool HasReturn(std::string_view body)
{
    TokenReader reader(body);
    while (reader.Kind() != TokenKind::end && !reader.IsName("return"))
        reader.Next();
    // The loop ends at the first "return" or at the end of the text; this tells which of the two
    // it was.
    return reader.IsName("return");
}

// Gives what a script extends an event of its own, and tells how that is called.
std::string SetApart(Runtime& runtime, ClassRef ref, std::string_view body, ScriptPrototype prototype,
    std::vector<ScriptDefinition>& copies)
{
    prototype.name = "ue_extended_" + prototype.name;
    // The id stays with the script that is extended; the new event runs through the call alone.
    prototype.eventId.clear();
    auto const isTaken
        = [&](ScriptDefinition const& each) { return SameName(each.prototype.name, prototype.name); };
    // Two scripts set apart must not share a name, so a second "ue_extended_clicked" gets an
    // underscore at its end.
    while (std::ranges::any_of(copies, isTaken))
        prototype.name += '_';
    // With arguments x and y the call reads "event ue_extended_clicked(x, y)". The comma is left
    // out only right behind the opening bracket.
    auto call = "event " + prototype.name + '(';
    for (auto const& argument : prototype.arguments)
        call.append(call.ends_with('(') ? "" : ", ").append(argument.name);
    copies.push_back(
        { .prototype = prototype, .text = WriteScript(runtime, ref, ScriptForm::event, prototype, body) });
    return call + ')';
}

// The body that a script has when nothing is left above its class but `origin`: what it extends comes first.
// A "return" there must not end both.
std::string MergeBodies(Runtime& runtime, ClassTypeSymbol const& type, ClassRef origin,
    ScriptDefinition const* extended, ScriptDefinition const& script, std::vector<ScriptDefinition>& copies)
{
    auto const body = SplitScript(*script.text).body;
    // Holds what follows the call of the ancestor's script, or nothing if there is no such call;
    // then the body replaces the older one as a whole.
    auto const added = BehindAncestorCall(
        body, vmGetClassName(runtime, vmGetAncestorClass(runtime, type.GetTypeRef())), script.prototype.name);
    if (added && extended && extended->text) {
        // Has to be a string of its own: `extended` points into `copies`, and SetApart appends to
        // that vector, which may move its elements.
        std::string first(SplitScript(*extended->text).body);
        if (HasReturn(first))
            first = SetApart(runtime, type.GetTypeRef(), first, script.prototype, copies);
        return first.append("\r\n").append(*added);
    }
    // None of the copied classes has a text to put first. If the origin knows the event, the call
    // still leads somewhere and stays in the body; otherwise only what follows it is kept.
    bool const isKnownToOrigin
        = origin.isDeveloper() && FindEvent(runtime, origin, script.prototype.name) != noScript;
    return std::string(added && !isKnownToOrigin ? *added : body);
}

// Classes of one line know a script by the same id.
std::vector<ScriptDefinition> CopyScripts(Runtime& runtime, ControlObject const& control)
{
    std::vector<ScriptDefinition> copies;
    std::unordered_map<ScriptId, std::size_t> places;
    auto const classes = ClassesOf(control);
    // The farthest class comes first, so that an extending script finds what it extends already
    // merged in `copies`.
    for (auto type = classes.rbegin(); type != classes.rend(); ++type) {
        auto const ref = (*type)->GetTypeRef();
        for (auto const id : vmGetOwnScripts(runtime, ref)) {
            auto script = *ReadDefinition(runtime, ref, id);
            script.order.reset();
            // The index is noted before the script is appended. It stays right because a new
            // script hands null to MergeBodies, which then appends nothing to `copies`.
            auto const [place, isNew] = places.try_emplace(id, copies.size());
            if (script.form == ScriptForm::event && script.text)
                script.text = WriteScript(runtime, ref, script.form, script.prototype,
                    MergeBodies(runtime, **type, OriginOfCopy(control),
                        isNew ? nullptr : &copies[place->second], script, copies));
            // A nearer class replaces only the text; the prototype of the farthest one stays.
            // Without a text it leaves the older one as it is.
            if (isNew)
                copies.push_back(std::move(script));
            else if (script.text)
                copies[place->second].text = std::move(script.text);
        }
    }
    return copies;
}

// What lies in a selected container is copied with it.
void CopyChosen(PainterRecord const& painter, std::unordered_set<ControlObject const*> const& chosen,
    ControlObject const& container, ControlClip& clip, std::vector<ControlObject const*>& originals)
{
    for (auto const& child : container.GetChildren()) {
        if (child->LacksAncestor())
            continue; // nobody knows what to make anew
        if (!chosen.contains(child.get())) {
            // A container that is not chosen is only searched. A chosen one is not entered here,
            // since CopyControl takes its children along and they would be copied twice.
            CopyChosen(painter, chosen, *child, clip, originals);
            continue;
        }
        // True only if all are tab pages: the first one decides alone, and any other control turns
        // it false for good. It must be worked out before the clip grows.
        clip.holdsTabPages = (clip.controls.empty() || clip.holdsTabPages) && child->IsTabPage();
        clip.controls.push_back(CopyControl(painter, *child));
        originals.push_back(child.get());
    }
}

// Each container has numbers of its own, and they may come into one: then Tab goes through the copies from
// one container before those from the next. Fields of Gridsheets stay by themselves.
void NumberOneAfterAnother(ControlClip& clip, std::vector<ControlObject const*> const& originals)
{
    std::unordered_map<ControlObject const*, std::size_t> containers; // and which one it is
    // A parent met again keeps the number it got first, so the containers count 0, 1, 2 in the
    // order of their first control.
    for (auto const* const original : originals)
        containers.try_emplace(original->parent, containers.size());
    if (containers.size() < 2)
        return;
    // Places are sorted, not the controls, since `originals` and `clip.controls` belong together
    // by index.
    std::vector<std::size_t> order(originals.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](std::size_t place) {
        auto const& original = *originals[place];
        return std::pair(containers.at(original.parent), original.GetAttributes().tabOrder);
    });
    // Numbers 10, 20 in one container and 10 in the next become 10, 20, 30. Controls with 0 and
    // fields in a band are passed over and use up no number.
    int number = 0;
    for (auto const place : order)
        if (auto const& original = *originals[place];
            original.GetAttributes().tabOrder && !IsBand(*original.parent))
            clip.controls[place].values.Set(
                *FindProperty(original.GetTypeCode(), Property::TabOrder), std::to_string(number += tabStep));
}

}

ClassRef OriginOfCopy(ControlObject const& control)
{
    if (DescendsFrom(control.GetTypeCode(), SystemType::Menu))
        return systemClass(control.GetTypeCode()); // which may be newer than its class
    auto const& symbol = control.GetSymbol();
    return vmGetUnnestedAncestor(symbol.GetServer()->GetRuntime(), symbol.GetTypeRef());
}

Ref<OleObject const> DocumentOf(ControlObject const& control)
{
    // Null for a control without an OLE extension.
    auto const* const ole = std::get_if<OleExtension>(&control.GetAttributes().extension);
    return ole ? ole->document.value : nullptr;
}

PropertyValues ValuesOfCopy(ControlObject const& control)
{
    PropertyValues values;
    // The nearest class comes first and a value once set is kept: "OK" there hides "Go" in its
    // ancestor. Values of the origin are missing, as the copy inherits them.
    for (auto const& type : ClassesOf(control))
        for (auto const& [property, text] : type->GetChangedValues())
            if (!values.Find(*property))
                values.Set(*property, text);
    if (GridsheetIn(control)) // the relation of master and detail stands there
        values.Remove(*FindProperty(control.GetTypeCode(), Property::Tag));
    return values;
}

std::vector<ControlObject const*> ChildrenOfCopy(ControlObject const& control)
{
    std::vector<ControlObject const*> children;
    // CopyControl goes down through this list, so what is left out here is missing at each depth
    // of the copy.
    for (auto const& child : control.GetChildren())
        if (child->IsDeclaredHere() && !IsInnerGridsheet(*child))
            children.push_back(child.get());
    return children;
}

CopiedControl CopyControl(PainterRecord const& painter, ControlObject const& control)
{
    auto const origin = OriginOfCopy(control);
    CopiedControl copy { .ancestor = origin,
        .ancestorName = vmGetClassName(painter.environment.runtime, origin),
        .place = PlaceOf(control).TopLeft(),
        .values = ValuesOfCopy(control) };
    if (auto const* const gridsheet = GridsheetIn(control)) {
        // Otherwise the copy notes no new Gridsheet, and in either case it gets no name and no
        // scripts.
        if (painter.isUntitled)
            copy.newGridsheet = gridsheet->GetClassRef().entry;
    } else { // of a Gridsheet name and scripts belong to what it does in its form
        copy.name = control.GetName();
        copy.scripts = CopyScripts(painter.environment.runtime, control);
        if (auto const* const typed = painter.services.GetService<TypedScripts>())
            copy.typed = typed->Copy(control.GetClassRef());
    }
    if (auto const* const item = dynamic_cast<MenuItemObject const*>(&control))
        copy.followsText = item->DoesNameFollowText();
    for (auto const* const child : ChildrenOfCopy(control))
        copy.children.push_back(CopyControl(painter, *child));
    copy.document = DocumentOf(control);
    if (auto const* const ole = dynamic_cast<OleControlObject const*>(&control))
        copy.opened = ole->GetOpened();
    if (control.parent && IsBand(*control.parent)) {
        copy.band = control.parent->GetName();
        if (auto const* const shownBy = control.parent->parent->parent) {
            copy.gridsheet = shownBy->GetName();
            // Where the band begins, counted from the main object: a band at 40, 120 with the main
            // object at 0, 20 gives 40, 100.
            copy.origin = OriginOf(painter, *control.parent) - OriginOf(painter, *painter.mainObject);
        }
    }
    return copy;
}

bool CopySelection(PainterRecord const& painter)
{
    ControlClip clip;
    std::vector<ControlObject*> selected(painter.selectionList.begin(), painter.selectionList.end());
    AddHeadings(selected);
    std::vector<ControlObject const*> originals;
    // The clip follows the order of the tree, not that in which the controls were selected.
    // `originals` is filled alongside, and the numbering relies on that.
    CopyChosen(painter, { selected.begin(), selected.end() }, *painter.mainObject, clip, originals);
    NumberOneAfterAnother(clip, originals);
    return ClipStore::Put(painter.painterWindow, controlsClip, std::move(clip));
}

void AddScripts(PainterRecord const& painter, ClassRef ref, CopiedControl const& copied)
{
    auto& runtime = painter.environment.runtime;
    // Each script is taken by value, because it is adapted to this class while the clip stays as
    // it was for the next paste.
    for (auto script : copied.scripts) {
        if (script.form == ScriptForm::event) // the header may tell the name of the class
            script = WithPrototype(runtime, ref, script, script.prototype);
        if (StoreDefinition(runtime, ref, noScript, script) != noScript)
            continue;
        script.isDeclared = !script.isDeclared; // its class has got such an event meanwhile, or lost it
        // The second try is the last: if it fails too, the loop goes on with the next script.
        std::ignore = StoreDefinition(runtime, ref, noScript, script);
    }
    if (auto* const typed = painter.services.GetService<TypedScripts>())
        typed->Paste(ref, copied.typed);
}
