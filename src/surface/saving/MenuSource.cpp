/*
 * Writes the source of a painted menu as a list of pieces. One forward piece for the whole menu
 * comes first, then a type, a create and a destroy piece for each item, a container before what
 * lies in it. Both the forward text and the pieces come from walking down the described items, and
 * Header and AncestorOf give the two the same first lines.
 */
#include "surface/saving/MenuSource.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/values/Formats.h"
#include "surface/saving/Declarations.h"
#include "surface/saving/SourcePieces.h"
#include "symbols/AttributeValues.h"

namespace {

// Unlike a window, a menu gives its items their values in the create events.
class MenuSource {
public:
    // Keeps references, so both arguments must live until Write has returned.
    MenuSource(Runtime& classes, WrittenClass const& object)
        : runtime(classes)
        , menu(object)
    {
    }

    WrittenSource Write()
    {
        std::string forward;
        AddForward(menu, {}, forward);
        // The structures follow the types in the same forward piece.
        forward += ForwardStructures(runtime, menu.symbol->GetTypeRef().entry, menu.name);
        Add(menu, PieceKind::forward, std::move(forward));
        Write(menu, {});
        // Moves the pieces out, so an object of this class serves for one call.
        return std::move(source);
    }

private:
    // With m_file in m_a and m_open in m_file, the pieces come in the order m_a, m_file, m_open,
    // three for each.
    void Write(WrittenClass const& item, std::string_view container)
    {
        Add(item, PieceKind::type, Type(item, container));
        Add(item, PieceKind::create, CreateEvent(item));
        Add(item, PieceKind::destroy, DestroyEvent(item));
        for (auto const& each : item.controls)
            Write(each, item.name);
    }

    void Add(WrittenClass const& item, PieceKind kind, std::string text)
    {
        source.push_back({ item.symbol->GetTypeRef(), kind, std::move(text) });
    }

    // Inherited items stand there as well, when something new lies in them.
    void AddForward(WrittenClass const& item, std::string_view container, std::string& text) const
    {
        auto const header = Header(item, container) + "\r\n";
        // New types are announced with an empty body first, so that the lists further down can
        // name them.
        if (item.isMain || !item.isInherited)
            text.append(header).append(endOfType);
        for (auto const& each : item.controls)
            AddForward(each, item.name, text);
        // Comes after the items within, when the types it lists have been announced. An item with
        // contents of its own can thus stand there twice, first empty and then with its list.
        if (auto const own = ListOwn(item, "%s %s\r\n"); !own.empty())
            text.append(header).append(own).append(endOfType);
    }

    std::string AncestorOf(WrittenClass const& item) const
    {
        // Named through the menu's ancestor: for a menu from m_base the inherited item m_file
        // comes from m_base`m_file.
        if (item.isInherited)
            return vmGetClassName(runtime, vmGetAncestorClass(runtime, menu.symbol->GetTypeRef())) + '`'
                + item.name;
        auto const ancestor = vmGetAncestorClass(runtime, item.symbol->GetTypeRef());
        // An item whose ancestor is no developer's class is written with the system type the item
        // has now, not with the ancestor of its class.
        if (!item.isMain && !ancestor.isDeveloper()) // the developer may have chosen another type
            return std::string(SystemTypeName(item.type));
        return vmGetQualifiedClassName(runtime, ancestor);
    }

    std::string Header(WrittenClass const& item, std::string_view container) const
    {
        // Gives "type m_open from ... within m_file" for an item; the menu itself is global and
        // has no container.
        return item.isMain ? FormatText("global type %s from %s", item.name, AncestorOf(item))
                           : FormatText("type %s from %s within %s", item.name, AncestorOf(item), container);
    }

    std::string Type(WrittenClass const& item, std::string_view container) const
    {
        auto const ref = item.symbol->GetTypeRef();
        auto text = Header(item, container)
            + WriteDescriptors(item.symbol->GetAttributes(), item.symbol->GetAncestorType()->GetAttributes())
            + "\r\n" + ListOwn(item, "%s %s\r\n");
        for (auto const& event : vmGetDeclaredEvents(runtime, ref))
            text += WriteEventDeclaration(event);
        text.append(vmGetVariableLines(runtime, ref)).append(endOfType);
        // The menu's type is followed by a global variable that bears the name of the type, as in
        // "global m_a m_a".
        return item.isMain ? text + FormatText("global %s %s\r\n", item.name, item.name) : text;
    }

    static std::string CreateEvent(WrittenClass const& item)
    {
        auto text = FormatText("on %s.create\r\n", item.name);
        // Set before the super call, so that what runs from there on finds the menu in its global
        // variable.
        if (item.isMain)
            text += FormatText("%s=this\r\n", item.name);
        text += "call super::create\r\n";
        WriteAttributeValues(AttributeLineForm::member, *item.symbol, text);
        // Two passes: the items are made first and then appended to Item in the same order, behind
        // those that the super call has put there.
        text += ListOwn(item, "this.%s=create %s\r\n");
        text += ListOwn(item, "this.Item[UpperBound(this.Item)+1]=this.%s\r\n");
        return text.append(endOfEvent);
    }

    // The reverse of CreateEvent for the item's own objects; inherited ones are left to the super
    // call.
    static std::string DestroyEvent(WrittenClass const& item)
    {
        return FormatText("on %s.destroy\r\ncall super::destroy\r\n", item.name)
            .append(ListOwn(item, "destroy(this.%s)\r\n"))
            .append(endOfEvent);
    }

    Runtime& runtime;
    WrittenClass const& menu;
    WrittenSource source;
};

}

WrittenSource GenerateMenuSource(PainterRecord const& painter)
{
    // The described object is a temporary that lives to the end of this statement, which is long
    // enough for the reference in MenuSource.
    return MenuSource(painter.environment.runtime, DescribePaintedObject(painter)).Write();
}
