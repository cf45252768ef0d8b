#include "print/MenuReport.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/MenuShortcut.h"
#include "platform/values/Formats.h"
#include "platform/values/Value.h"
#include "print/ClassTexts.h"

namespace {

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
        writer.BeginObject(formatText("Menu: %s", name));
        if (writer.options.Has(ReportPart::menuScripts)) {
            PrintDeclarations(writer, runtime, ref);
            PrintFunctions(writer, runtime, ref);
            PrintStructures(writer, runtime, ref.entry);
        }
        writer.KeepTogether(5);
        writer.Text(vmIsInheritedClass(runtime, ref) ? formatText("\r\n\nMenu = %s inherited from %s\r\n",
                        name, vmGetClassName(runtime, vmGetAncestorClass(runtime, ref)))
                                                     : formatText("\r\n\nMenu = %s\r\n", name));
        auto const items = ItemsOf(menu);
        for (auto const& item : items)
            PrintItem(*item);
        for (auto const& item : items)
            PrintSubItems(*item);
    }

private:
    static std::vector<Ref<Instance>> ItemsOf(Instance const& container)
    {
        constexpr int itemField = 9;
        auto items = vmGetArrayField(container, itemField);
        std::erase(items, nullptr);
        return items;
    }

    // "m_file", and "m_frame::m_file" for an item of the ancestor.
    std::string NameOf(Instance const& item) const
    {
        ClassRef const ref = vmGetInstanceClass(item);
        std::string const ancestor = vmGetQualifiedClassName(runtime, vmGetAncestorClass(runtime, ref));
        auto const quote = ancestor.find('`');
        return (quote == std::string::npos ? std::string() : ancestor.substr(0, quote) + "::")
            + vmGetClassName(runtime, ref);
    }

    void PrintItem(Instance const& item)
    {
        writer.KeepTogether(4);
        writer.Text(formatText("MenuItem = %s", NameOf(item)));
        if (writer.options.Has(ReportPart::menuAttributes))
            PrintValues(item);
        if (writer.options.Has(ReportPart::menuScripts))
            PrintEventScripts(writer, runtime, vmGetInstanceClass(item));
        writer.Text("\r\n\n");
    }

    void PrintValues(Instance const& item)
    {
        constexpr int tag = 1, visible = 2, text = 4, enabled = 5, checked = 6, shortcut = 8, microHelp = 11,
                      barVisible = 12, barName = 13, barDownName = 14, barText = 15, barOrder = 17,
                      barSpace = 18, barDown = 19;
        auto const textOf = [&](int field) { return vmGetValue(item, field).Text(); };
        auto const number = [&](int field) { return vmGetValue(item, field).Integer(); };
        auto const printText = [&](char const* line, int field) {
            if (!textOf(field).empty())
                writer.Text(formatText(line, textOf(field)));
        };
        auto const printFlag = [&](char const* words, int field) {
            if (number(field) != 0)
                writer.Text(words);
        };
        auto shown = MenuShortcut::ShownText(textOf(text), number(shortcut));
        if (auto const tab = shown.find('\t'); tab != std::string::npos && number(shortcut) != 0)
            shown.replace(tab, 1, "    ");
        writer.Text(formatText("    \"%s\"\r\n", shown));
        printFlag("Visible = true ", visible);
        printFlag("    Enabled = true ", enabled);
        printFlag("    Checked = true ", checked);
        printText("\r\nMicroHelp = \"%s\"", microHelp);
        if (!textOf(barName).empty()) {
            printText("\r\nToolBarItemName = \"%s\"", barName);
            printFlag("    ToolBarItemVisible = true ", barVisible);
            printFlag("    ToolBarItemDown = true ", barDown);
            printText("\r\nToolBarItemDownName = \"%s\"", barDownName);
            printText("\r\nToolBarItemText = \"%s\"", barText);
            if (number(barOrder) != 0)
                writer.Text(formatText("    ToolBarItemOrder = %i", number(barOrder)));
            if (number(barSpace) != 0)
                writer.Text(formatText("    ToolBarItemSpace = %i", number(barSpace)));
        }
        printText("    \r\nTag = \"%s\"", tag);
        if (number(shortcut) != 0)
            writer.Text(formatText("    Shortcut = %i", number(shortcut)));
    }

    void PrintSubItems(Instance const& item)
    {
        auto const items = ItemsOf(item);
        if (items.empty())
            return;
        writer.KeepTogether(5);
        writer.Text(formatText("MenuItems for %s\r\n", NameOf(item)));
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
