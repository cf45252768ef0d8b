/*
 * Writes the parts of an object's source text: forward declarations, types, and the events that
 * create and destroy what it holds. The methods read a tree of WrittenClass and the runtime and
 * return text, sharing Header for the first line of a type and ListOwn for a line per object.
 * Inherited objects are mostly passed over, because the ancestor already declares and creates
 * them, but the tree below them is still searched for new ones.
 */
#include "surface/saving/SourcePieces.h"

#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/TypeReader.h"
#include "platform/source/ReservedWords.h"
#include "platform/values/Formats.h"
#include "surface/saving/Declarations.h"
#include "symbols/AttributeValues.h"
#include "symbols/ClassTypeSymbol.h"

namespace {

bool IsNonVisual(WrittenClass const& object)
{
    return DescendsFrom(object.type, SystemType::NonVisualObject);
}

// What this.Control holds, in its order. A descendant adds its own controls to the inherited ones.
std::string ControlArray(WrittenClass const& container, bool isDescendant)
{
    // With new controls a and b, a descendant gets this.Control[iCurrent+1]=this.a and
    // this.Control[iCurrent+2]=this.b. Without an ancestor the two become one list in braces,
    // continued over the line end by &.
    std::string text;
    int count = 0;
    for (auto const& control : container.controls) {
        if (control.isInherited)
            continue;
        ++count;
        text += isDescendant
            ? FormatText("this.Control[iCurrent+%i]=this.%s\r\n", count, control.name)
            : FormatText("%sthis.%s", count == 1 ? "this.Control[]={" : ",&\r\n", control.name);
    }
    // Empty when there is nothing new; the callers then leave out the declaration of iCurrent too.
    if (count == 0)
        return {};
    // UpperBound counts what the ancestor has put in, so this text must stand after the call of
    // super::create.
    return isDescendant ? "iCurrent=UpperBound(this.Control)\r\n" + text : text + "}\r\n";
}

std::string MenuOf(ClassTypeSymbol& symbol)
{
    auto const menu = symbol.FindVariable(Property::MenuName);
    return menu ? menu->GetValueText() : std::string();
}

std::string CreateMenu(ClassTypeSymbol& symbol)
{
    // The same menu as the ancestor's is not written again, as the ancestor's event creates it.
    // With a different one the inherited menu is destroyed first. The condition on MenuName makes
    // the written line create nothing when the object has another menu at run time.
    auto const menu = MenuOf(symbol), inherited = MenuOf(*symbol.GetAncestorType());
    if (SameName(menu, inherited) || !libIsUsableName(menu)) // a stored object may have any text there
        return {};
    return (inherited.empty() ? "" : "if IsValid(this.MenuID) then destroy(this.MenuID)\r\n")
        + FormatText("if this.MenuName = \"%s\" then this.MenuID = create %s\r\n", menu, menu);
}

std::string Values(WrittenClass const& object)
{
    std::string text;
    if (object.type != SystemType::MdiClient) {
        WriteAttributeValues(AttributeLineForm::declaration, *object.symbol, text);
        return text;
    }
    auto const colour = object.symbol->FindVariable(Property::BackColor)->GetLong();
    // Of an MdiClient only the colour is written, and only where it differs from the ancestor's.
    // An unset one counts as 0, and a negative one is written without sign: -1 becomes 4294967295.
    if (colour != object.symbol->GetAncestorType()->FindVariable(Property::BackColor)->GetLong())
        text = "long BackColor=" + std::to_string(static_cast<std::uint32_t>(colour.value_or(0))) + "\r\n";
    return text;
}

}

// The name is passed twice, so line may have one or two places for it: "this.%s=create %s" gives
// this.a=create a. Controls come before the objects that are not visual.
std::string ListOwn(WrittenClass const& container, std::string_view line)
{
    std::string text;
    for (auto const* const objects : { &container.controls, &container.nonVisualObjects })
        for (auto const& object : *objects)
            if (!object.isInherited)
                text += FormatText(line, object.name, object.name);
    return text;
}

// Origin reads mainAncestor itself for an inherited object, so the main object must not be marked
// as inherited.
SourcePieces::SourcePieces(Runtime& classes, WrittenClass const& object)
    : runtime(classes)
    , main(object)
    , mainAncestor(Origin(object))
{
}

std::string SourcePieces::Forward() const
{
    auto text = Header(main, {}).append("\r\n").append(endOfType);
    AddForward(main.controls, main, text);
    text += ForwardStructures(runtime, main.symbol->GetTypeRef().entry, main.name);
    AddForward(main.nonVisualObjects, main, text);
    return text;
}

void SourcePieces::AddForward(
    std::vector<WrittenClass> const& objects, WrittenClass const& container, std::string& text) const
{
    for (auto const& object : objects) {
        auto const header = Header(object, container.name) + "\r\n";
        if (!object.isInherited)
            text.append(header).append(endOfType);
        // Goes on below an inherited object too, since a descendant can have put new controls into
        // it.
        AddForward(object.controls, object, text);
        if (!object.isInherited && object.ordersControls) // again, with what it holds
            text.append(header).append(ListOwn(object, "%s %s\r\n")).append(endOfType);
    }
}

// What lacks its ancestor only follows the name of its container.
std::string SourcePieces::KeptType(WrittenClass const& object, std::string_view container) const
{
    // The runtime's text is kept, with only the container replaced. header.within points into
    // text, so its distance from the start is taken before replace changes the string. Text whose
    // header cannot be read, or that names no container, is returned as it is.
    auto text = vmGetObjectSource(runtime, object.symbol->GetTypeRef());
    TokenReader reader(text);
    TypeHeader header;
    if (ReadTypeHeader(reader, header) && !header.within.empty())
        text.replace(
            static_cast<std::size_t>(header.within.data() - text.data()), header.within.size(), container);
    return text;
}

// The type from which an object was made; of an inherited one the object itself, as the ancestor has it.
std::string SourcePieces::Origin(WrittenClass const& object) const
{
    // With a main object made from w_base, its inherited control cb_ok comes from w_base`cb_ok.
    return object.isInherited ? mainAncestor + '`' + object.name
        : object.lacksAncestor
        ? vmNameOfMissing(runtime, object.symbol->GetTypeRef())
        : vmGetClassName(runtime, vmGetUnnestedAncestor(runtime, object.symbol->GetTypeRef()));
}

std::string SourcePieces::Header(WrittenClass const& object, std::string_view container) const
{
    // The main object has no container and ignores the one passed, which is why Forward can pass
    // an empty one.
    return object.isMain ? FormatText("global type %s from %s", object.name, mainAncestor)
                         : FormatText("type %s from %s within %s", object.name, Origin(object), container);
}

std::string SourcePieces::Descriptors(WrittenClass const& object) const
{
    return WriteDescriptors(
        object.symbol->GetAttributes(), object.symbol->GetAncestorType()->GetAttributes());
}

std::string SourcePieces::Events(WrittenClass const& object) const
{
    std::string text;
    for (auto const& event : vmGetDeclaredEvents(runtime, object.symbol->GetTypeRef()))
        text += WriteEventDeclaration(event);
    return text;
}

std::string SourcePieces::Type(WrittenClass const& object, std::string_view container) const
{
    // Only when the runtime has no text for an object without its ancestor is the type written
    // like any other.
    if (auto text = object.lacksAncestor ? KeptType(object, container) : ""; !text.empty())
        return text;
    auto const ref = object.symbol->GetTypeRef();
    bool const isInstantiated = object.isMain && vmIsAutoInstantiate(runtime, ref);
    auto text = Header(object, container);
    // The word is written only where it is new; a descendant of such a class has it from there.
    if (isInstantiated && !vmIsAutoInstantiate(runtime, vmGetAncestorClass(runtime, ref)))
        text += " autoinstantiate";
    text += Descriptors(object) + "\r\n";
    // The order differs on purpose of form: the main object has its values before its events, a
    // contained one has them after.
    text += object.isMain ? Values(object) + Events(object) : Events(object) + Values(object);
    text.append(ListOwn(object, "%s %s\r\n")).append(endOfType);
    // An object that is instantiated by itself gets no global variable of its name.
    if (object.isMain && !isInstantiated)
        text += FormatText("global %s %s\r\n", object.name, object.name);
    return text;
}

// The array comes last because it refers to the objects made in the lines before it.
std::string SourcePieces::CreateEvent(WrittenClass const& object) const
{
    bool const isDescendant = vmIsInheritedClass(runtime, object.symbol->GetTypeRef());
    auto const controls = ControlArray(object, isDescendant);
    auto text = FormatText("on %s.create\r\n", object.name);
    if (isDescendant && !controls.empty())
        text += "int iCurrent\r\n";
    if (isDescendant || IsNonVisual(object))
        text += "call super::create\r\n";
    text += CreateMenu(*object.symbol) + ListOwn(object, "this.%s=create %s\r\n") + controls;
    // A descendant does not trigger this itself: its call of super::create reaches the ancestor's
    // event, which does, and a second line would run the constructor twice.
    if (IsNonVisual(object) && !isDescendant)
        text += "TriggerEvent( this, \"constructor\" )\r\n";
    return text.append(endOfEvent);
}

std::string SourcePieces::DestroyEvent(WrittenClass const& object) const
{
    bool const isDescendant = vmIsInheritedClass(runtime, object.symbol->GetTypeRef());
    auto text = FormatText("on %s.destroy\r\n", object.name);
    // Stands before the call of the ancestor and the destroy lines, so the destructor still finds
    // what the object holds. A descendant again leaves it to the ancestor.
    if (IsNonVisual(object) && !isDescendant)
        text += "TriggerEvent( this, \"destructor\" )\r\n";
    if (isDescendant || IsNonVisual(object))
        text += "call super::destroy\r\n";
    if (!MenuOf(*object.symbol).empty())
        text += "if IsValid(MenuID) then destroy(MenuID)\r\n";
    return text.append(ListOwn(object, "destroy(this.%s)\r\n")).append(endOfEvent);
}

bool SourcePieces::CallsAncestor(WrittenClass const& tabOrPage) const
{
    // The main object is judged by its class in the runtime; one that lies in another has an
    // ancestor's event to call only when it is inherited itself.
    return tabOrPage.isMain ? vmIsInheritedClass(runtime, tabOrPage.symbol->GetTypeRef())
                            : tabOrPage.isInherited;
}

// Unlike a window, a tab makes what is new before it calls its ancestor.
std::string SourcePieces::TabCreateEvent(WrittenClass const& object) const
{
    auto const created = ListOwn(object, "this.%s=create %s\r\n");
    // A tab or page that adds nothing gets no event at all.
    if (created.empty())
        return {};
    bool const callsAncestor = CallsAncestor(object);
    auto const controls = ControlArray(object, callsAncestor);
    auto text = FormatText("on %s.create\r\n", object.name) + created;
    if (callsAncestor && !controls.empty())
        text += "int iCurrent\r\n";
    if (callsAncestor)
        text += "call super::create\r\n";
    // Although the objects are made before the call, the array is filled after it, since iCurrent
    // has to count the ancestor's controls.
    return text.append(controls).append(endOfEvent);
}

std::string SourcePieces::TabDestroyEvent(WrittenClass const& object) const
{
    auto const destroyed = ListOwn(object, "destroy(this.%s)\r\n");
    if (destroyed.empty())
        return {};
    // Here the ancestor is called first, and then what was added is destroyed.
    auto text = FormatText("on %s.destroy\r\n", object.name);
    if (CallsAncestor(object))
        text += "call super::destroy\r\n";
    return text.append(destroyed).append(endOfEvent);
}

std::string SourcePieces::PlacedDestroyEvent(WrittenClass const& object) const
{
    // Calls the event of the origin by name instead of through super: an object tab_1 made from
    // u_tab gets call u_tab::destroy.
    return FormatText("on %s.destroy\r\ncall %s::destroy\r\nend on\r\n", object.name, Origin(object));
}
