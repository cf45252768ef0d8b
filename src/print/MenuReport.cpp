/*
 * Prints the report of one menu from a default instance of its class. PrintMenu makes that
 * instance and hands it to a MenuReport, which writes the menu's scripts if the options ask for
 * them, then the heading, then the items. Items come level by level: those of one container are
 * all written before the sub-items of the first of them. Names and headings are written whatever
 * the options say; scripts and values depend on them.
 */
#include "print/MenuReport.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/values/Formats.h"
#include "platform/values/Value.h"
#include "print/ClassTexts.h"

namespace {

// The row found in the catalogue is used unchecked, so the property must be one that the catalogue
// has for menus.
int FieldOf(PropertyWord property) { return FindProperty(SystemType::Menu, property)->field; }

class MenuReport {
public:
    MenuReport(ReportWriter& report, Runtime& classes)
        : writer(report)
        , runtime(classes)
    {
    }

    void Print(Instance const& menu)
    {
        ClassRef const ref = vmGetInstanceClass(menu);
        std::string const name = vmGetClassName(runtime, ref);
        writer.BeginObject(FormatText("Menu: %s", name));
        if (writer.options.Has(ReportPart::menuScripts)) {
            PrintDeclarations(writer, runtime, ref);
            PrintFunctions(writer, runtime, ref);
            PrintStructures(writer, runtime, ref.entry);
        }
        writer.KeepTogether(5);
        writer.Text(vmIsInheritedClass(runtime, ref) ? FormatText("\r\n\nMenu = %s inherited from %s\r\n",
                        name, vmGetClassName(runtime, vmGetAncestorClass(runtime, ref)))
                                                     : FormatText("\r\n\nMenu = %s\r\n", name));
        auto const items = ItemsOf(menu);
        for (auto const& item : items)
            PrintItem(*item);
        for (auto const& item : items)
            PrintSubItems(*item);
    }

private:
    // Empty places in the item array are dropped here, so that the callers can dereference what
    // they get. The erasing works on a local vector and leaves the menu's own array as it is.
    static std::vector<Ref<Instance>> ItemsOf(Instance const& container)
    {
        auto items = vmGetArrayField(container, FieldOf(Property::Item));
        std::erase(items, nullptr);
        return items;
    }

    // "m_file", and "m_frame::m_file" for an item of the ancestor.
    std::string NameOf(Instance const& item) const
    {
        ClassRef const ref = vmGetInstanceClass(item);
        std::string const ancestor = vmGetQualifiedClassName(runtime, vmGetAncestorClass(runtime, ref));
        // The qualified name of an item's ancestor holds the menu, a backquote and the item. What
        // stands before the backquote becomes the prefix; without a backquote the class name
        // stands alone.
        auto const quote = FindAtCharacter(ancestor, "`");
        return (quote == std::string::npos ? std::string() : ancestor.substr(0, quote) + "::")
            + vmGetClassName(runtime, ref);
    }

    void PrintItem(Instance const& item)
    {
        writer.KeepTogether(4);
        writer.Text(FormatText("MenuItem = %s", NameOf(item)));
        if (writer.options.Has(ReportPart::menuAttributes))
            PrintValues(item);
        if (writer.options.Has(ReportPart::menuScripts))
            PrintEventScripts(writer, runtime, vmGetInstanceClass(item));
        writer.Text("\r\n\n");
    }

    void PrintValues(Instance const& item)
    {
        auto const textOf = [&](PropertyWord property) { return vmGetValue(item, FieldOf(property)).Text(); };
        auto const number
            = [&](PropertyWord property) { return vmGetValue(item, FieldOf(property)).Integer(); };
        // The line passed in brings its own line break, so an empty text leaves no blank line
        // behind.
        auto const printText = [&](char const* line, PropertyWord property) {
            if (!textOf(property).empty())
                writer.Text(FormatText(line, textOf(property)));
        };
        auto const printFlag = [&](char const* words, PropertyWord property) {
            if (number(property) != 0)
                writer.Text(words);
        };
        auto shown = MenuShortcut::ShownText(textOf(Property::Text), number(Property::Shortcut));
        // The first tab would not show on paper as what it is. With a shortcut it becomes four
        // blanks before the key; without one it belongs to the text and is written as ~t, so a
        // text of A, tab, B prints as A~tB.
        if (auto const tab = shown.find('\t'); tab != std::string::npos)
            shown.replace(tab, 1, number(Property::Shortcut) != 0 ? "    " : "~t");
        writer.Text(FormatText("    \"%s\"\r\n", shown));
        printFlag("Visible = true ", Property::Visible);
        printFlag("    Enabled = true ", Property::Enabled);
        printFlag("    Checked = true ", Property::Checked);
        printText("\r\nMicroHelp = \"%s\"", Property::MicroHelp);
        // The toolbar values hang on the name of the toolbar picture: without it none of them is
        // printed, even if they are set. Order and space are left out when they are 0.
        if (!textOf(Property::ToolbarItemName).empty()) {
            printText("\r\nToolBarItemName = \"%s\"", Property::ToolbarItemName);
            printFlag("    ToolBarItemVisible = true ", Property::ToolbarItemVisible);
            printFlag("    ToolBarItemDown = true ", Property::ToolbarItemDown);
            printText("\r\nToolBarItemDownName = \"%s\"", Property::ToolbarItemDownName);
            printText("\r\nToolBarItemText = \"%s\"", Property::ToolbarItemText);
            if (number(Property::ToolbarItemOrder) != 0)
                writer.Text(FormatText("    ToolBarItemOrder = %i", number(Property::ToolbarItemOrder)));
            if (number(Property::ToolbarItemSpace) != 0)
                writer.Text(FormatText("    ToolBarItemSpace = %i", number(Property::ToolbarItemSpace)));
        }
        printText("    \r\nTag = \"%s\"", Property::Tag);
        if (number(Property::Shortcut) != 0)
            writer.Text(FormatText("    Shortcut = %i", number(Property::Shortcut)));
    }

    // Writes one block for the container and then descends. If File holds New and Open, and Open
    // holds Recent, the block of File lists New and Open, and a later block of Open lists Recent.
    // An item without sub-items ends the recursion and gets no heading.
    void PrintSubItems(Instance const& item)
    {
        auto const items = ItemsOf(item);
        if (items.empty())
            return;
        writer.KeepTogether(5);
        writer.Text(FormatText("MenuItems for %s\r\n", NameOf(item)));
        for (auto const& each : items)
            PrintItem(*each);
        for (auto const& each : items)
            PrintSubItems(*each);
    }

    ReportWriter& writer;
    Runtime& runtime;
};

}

bool PrintMenu(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    auto const menu = vmCreateDefaultInstance(runtime, ref);
    if (menu)
        MenuReport(writer, runtime).Print(*menu);
    return menu != nullptr;
}
