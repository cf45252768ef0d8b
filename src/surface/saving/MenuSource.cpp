#include "surface/saving/MenuSource.h"

#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "platform/system/Settings.h"
#include "platform/values/Formats.h"
#include "surface/saving/Declarations.h"
#include "surface/saving/WrittenClass.h"
#include "symbols/AttributeValues.h"
#include "symbols/ClassTypeSymbol.h"

#include <fstream>

namespace {

// Unlike a window, a menu gives its items their values in the create events.
class MenuSource {
public:
    MenuSource(Runtime& classes, WrittenClass const& object, std::ostream& stream)
        : runtime(classes)
        , menu(object)
        , copy(stream)
    {
    }

    bool HandOver()
    {
        std::string forward;
        AddForward(menu, {}, forward);
        forward += ForwardStructures(runtime, menu.symbol->GetTypeRef().entry, menu.name);
        Copy(forward);
        return vmSetEntryForwardSource(runtime, menu.symbol->GetTypeRef().entry, forward)
            && HandOver(menu, {});
    }

private:
    using Setter = bool(Runtime&, ClassRef, std::string_view);

    bool HandOver(WrittenClass const& item, std::string_view container)
    {
        return Set(vmSetObjectSource, item, Type(item, container))
            && Set(vmSetCreateSource, item, CreateEvent(item))
            && Set(vmSetDestroySource, item, DestroyEvent(item))
            && std::ranges::all_of(
                item.controls, [&](auto const& each) { return HandOver(each, item.name); });
    }

    bool Set(Setter* set, WrittenClass const& item, std::string const& text)
    {
        Copy(text);
        return set(runtime, item.symbol->GetTypeRef(), text);
    }

    void Copy(std::string const& text) { copy << text << "\r\n\r\n\r\n"; }

    // Inherited items stand there as well, when something new lies in them.
    void AddForward(WrittenClass const& item, std::string_view container, std::string& text) const
    {
        auto const header = Header(item, container) + "\r\n";
        if (item.isMain || !item.isInherited)
            text.append(header).append(endOfType);
        for (auto const& each : item.controls)
            AddForward(each, item.name, text);
        if (auto const own = ListOwn(item, "%s %s\r\n"); !own.empty())
            text.append(header).append(own).append(endOfType);
    }

    std::string AncestorOf(WrittenClass const& item) const
    {
        if (item.isInherited)
            return vmGetClassName(runtime, vmGetAncestorClass(runtime, menu.symbol->GetTypeRef())) + '`'
                + item.name;
        auto const ancestor = vmGetAncestorClass(runtime, item.symbol->GetTypeRef());
        if (!item.isMain && !ancestor.isDeveloper()) // the developer may have chosen another type
            return std::string(SystemTypeName(item.type));
        return vmGetQualifiedClassName(runtime, ancestor);
    }

    std::string Header(WrittenClass const& item, std::string_view container) const
    {
        return item.isMain ? formatText("global type %s from %s", item.name, AncestorOf(item))
                           : formatText("type %s from %s within %s", item.name, AncestorOf(item), container);
    }

    static std::string ListOwn(WrittenClass const& container, std::string_view line)
    {
        std::string text;
        for (auto const& item : container.controls)
            if (!item.isInherited)
                text += formatText(line, item.name, item.name);
        return text;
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
        return item.isMain ? text + formatText("global %s %s\r\n", item.name, item.name) : text;
    }

    static std::string CreateEvent(WrittenClass const& item)
    {
        auto text = formatText("on %s.create\r\n", item.name);
        if (item.isMain)
            text += formatText("%s=this\r\n", item.name);
        text += "call super::create\r\n";
        WriteAttributeValues(AttributeLineForm::member, *item.symbol, text);
        text += ListOwn(item, "this.%s=create %s\r\n");
        text += ListOwn(item, "this.Item[UpperBound(this.Item)+1]=this.%s\r\n");
        return text.append(endOfEvent);
    }

    static std::string DestroyEvent(WrittenClass const& item)
    {
        return formatText("on %s.destroy\r\ncall super::destroy\r\n", item.name)
            .append(ListOwn(item, "destroy(this.%s)\r\n"))
            .append(endOfEvent);
    }

    Runtime& runtime;
    WrittenClass const& menu;
    std::ostream& copy;
};

}

bool GenerateMenuSource(PainterRecord& painter)
{
    std::ofstream copy;
    if (auto const path = sysGetSettingString(painter.environment, "Menu", "Debug", ""); !path.empty())
        copy.open(path, std::ios::binary);
    return MenuSource(painter.environment.runtime, DescribePaintedObject(painter), copy).HandOver();
}
