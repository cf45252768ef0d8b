/*
 * Prints objects from their source text through a ReportWriter. Application, function and
 * structure texts are cut into sections by vmParseSource, and all but the structure report pick
 * them by kind; a query is wrapped into lines, and a pipeline is read clause by clause by a small
 * recursive reader. Each report calls BeginObject before it writes, since that sets the title and
 * opens the page.
 */
#include "print/TextReports.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/Libraries.h"
#include "platform/runtime/DeclarationReader.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Source.h"
#include "platform/values/Formats.h"
#include "print/ClassTexts.h"
#include "print/References.h"

#include <utility>

namespace {

// The first word gives the label; a text that begins with neither "global " nor "shared " counts
// as Instance.
void PrintVariables(ReportWriter& writer, std::string_view text)
{
    std::string_view const label = text.starts_with("global ") ? "Global"
        : text.starts_with("shared ")                          ? "Shared"
                                                               : "Instance";
    writer.Section(FormatText("\r\n\n%s Variables\r\n", label), BodyOf(text),
        FormatText("End of %s Variables\r\n\n", label));
}

// "type s_point from structure" loses its first 5 characters and is then cut at the next blank,
// which leaves "s_point". The test for " from structure" makes sure that there is such a blank.
void PrintStructures(ReportWriter& writer, std::vector<SourceSection> const& sections)
{
    for (auto const& [kind, text] : sections) {
        if (kind != SectionKind::type || !text.starts_with("type ")
            || text.find(" from structure") == std::string::npos)
            continue;
        std::string_view name = std::string_view(text).substr(5);
        name = name.substr(0, name.find(' '));
        PrintStructureVariables(writer, name, BodyOf(text));
    }
}

std::optional<ScriptPrototype> PrototypeOf(std::string_view text)
{
    ScriptPrototype prototype;
    return ReadScriptDeclaration(text, prototype) ? std::optional(prototype) : std::nullopt;
}

// By value gives a blank and not an empty text: Property moves to the next column only when x is
// past 0, so the blank keeps the type out of the first column.
std::string_view MarkOf(Argument const& argument)
{
    return argument.passing == Passing::reference ? "     ref"
        : argument.passing == Passing::readonly   ? "     readonly"
                                                  : " ";
}

void PrintFunctionHead(ReportWriter& writer, ScriptPrototype const& prototype, std::string_view name)
{
    writer.Text(FormatText("\r\n\nFunction    :  %s\r\nReturn Type :  %s\r\nArguments   :  ", name,
        prototype.returnType.empty() ? std::string_view("none") : std::string_view(prototype.returnType)));
    if (prototype.arguments.empty())
        return writer.Text("none\r\n\n");
    // Each argument has a line of its own: mark, type, then name with bounds, in columns where
    // they fit. EndProperties keeps what follows from joining them.
    for (Argument const& argument : prototype.arguments) {
        writer.Text("\r\n");
        writer.Property(MarkOf(argument));
        writer.Property(argument.type);
        writer.Property(argument.name + argument.bounds);
        writer.EndProperties();
    }
    writer.Text("\r\nEnd of Arguments\r\n\n");
}

// One of the application has its arguments in lines, as they are declared.
void PrintFunctionOfApplication(ReportWriter& writer, std::string_view text)
{
    auto const prototype = PrototypeOf(text);
    // A declaration that can't be read, or one without a return type, leaves nothing to fill the
    // head below, so PrintFunctionScript takes the whole text.
    if (!prototype || prototype->returnType.empty())
        return PrintFunctionScript(writer, text);
    auto head = FormatText("\r\n\nFunction    :  %s\r\nReturn Type :  %s\r\nArguments   :\r\n",
        prototype->name, prototype->returnType);
    for (Argument const& argument : prototype->arguments)
        head += FormatText("    %s\r\n", FormatArguments({ argument }));
    writer.Section(head + "End of Arguments\r\n\n", BodyOf(text), "\r\n");
}

// Prints the node at x and its children at 600, then a block at 300 for each child with children
// of its own. Such a child appears twice: in its parent's list and at the head of its block. For A
// with child B with child C: A at 0, B at 600, then B at 300, C at 600. Deeper blocks move no
// further right.
void PrintReference(ReportWriter& writer, ReferenceNode const& node, int x)
{
    constexpr int nameColumn = 2200;
    static constexpr std::pair<EntryKind, std::string_view> labels[]
        = { { EntryKind::window, "Window " }, { EntryKind::menu, "Menu " },
              { EntryKind::gridsheet, "Gridsheet" }, { EntryKind::function, "Function" } };
    auto const printLine = [&](ReferenceNode const& shown, int at) {
        // Kinds are told apart by extension. An entry without one is shown as undeclared, one with
        // an extension not listed gets a blank.
        auto const label = std::ranges::find_if(labels,
            [&](auto const& each) { return RowOf(each.first).extension == ExtensionOf(shown.entry); });
        vmPrintTextAtX(writer.job, at,
            label != std::end(labels)              ? label->second
                : ExtensionOf(shown.entry).empty() ? std::string_view("** Undeclared **")
                                                   : std::string_view(" "));
        vmPrintTextAtX(writer.job, at + nameColumn, WithoutExtension(shown.entry));
        writer.Text("\r\n");
    };
    writer.Text("\r\n");
    printLine(node, x);
    for (ReferenceNode const& child : node.children)
        printLine(child, 600);
    for (ReferenceNode const& child : node.children)
        if (!child.children.empty())
            PrintReference(writer, child, 300);
}

}

void PrintApplication(
    ReportWriter& writer, Runtime& runtime, ClassRef object, std::string_view name, std::string_view text)
{
    writer.BeginObject(FormatText("Application: %s", name));
    writer.Text(FormatText("\r\nApplication: %s\r\n", name));
    if (writer.options.Has(ReportPart::applicationScripts)) {
        auto const sections = vmParseSource(text);
        // One pass for each group fixes the order of the report, wherever the sections stand in
        // the source: variables, prototypes, events, functions, structures.
        for (auto const& [kind, section] : sections) {
            if (kind == SectionKind::variables || kind == SectionKind::instanceVariables)
                PrintVariables(writer, section);
        }
        for (auto const& [kind, section] : sections) {
            if (kind == SectionKind::prototypes)
                writer.Section("\r\n\nType Prototypes\r\n", BodyOf(section), "End of Type Prototypes\r\n\n");
        }
        for (auto const& [kind, section] : sections) {
            if (kind == SectionKind::event && section.starts_with("event "))
                PrintEventScript(writer, DeclarationOf(section).substr(6), section);
        }
        for (auto const& [kind, section] : sections) {
            if (kind == SectionKind::function || kind == SectionKind::subroutine)
                PrintFunctionOfApplication(writer, section);
        }
        PrintStructures(writer, sections);
    }
    if (!writer.options.Has(ReportPart::applicationExplosion))
        return;
    writer.KeepTogether(10);
    writer.Text("\r\n\nApplication References\r\n");
    for (ReferenceNode const& node : vmGetAppReferences(runtime, name, object, text))
        PrintReference(writer, node, 0);
    writer.Text("\r\nEnd of Application References\r\n");
}

// Structures come before the function, of which the first in the text is taken, subroutines
// included. If its declaration can't be read the head is left out, but the body is still printed.
void PrintFunction(ReportWriter& writer, std::string_view name, std::string_view text)
{
    writer.BeginObject(FormatText("Function:  %s", name));
    auto const sections = vmParseSource(text);
    PrintStructures(writer, sections);
    auto const function = std::ranges::find_if(sections, [](SourceSection const& each) {
        return each.kind == SectionKind::function || each.kind == SectionKind::subroutine;
    });
    if (function == sections.end())
        return;
    if (auto const prototype = PrototypeOf(function->text))
        PrintFunctionHead(writer, *prototype, name);
    writer.Text(BodyOf(function->text));
}

void PrintStructure(ReportWriter& writer, std::string_view name, std::string_view text)
{
    writer.BeginObject(FormatText("Structure:  %s", name));
    for (auto const& [kind, section] : vmParseSource(text))
        writer.Text("\r\n" + section + "\r\n");
}

void PrintQuery(ReportWriter& writer, std::string_view name, std::string_view text)
{
    writer.BeginObject(FormatText("Query:  %s", name));
    std::string line;
    std::size_t longest = 76; // the first line; the others have one less
    for (std::size_t i = 0; i < text.size();) {
        std::size_t const length = CharacterLength(text, i);
        line.append(text.substr(i, length));
        i += length;
        // Lengths are in bytes, but whole characters are added, so none is split. A line ends at a
        // blank that is its 55th byte or later, else when it reaches 76 bytes, or 75 after the
        // first. A two-byte character added to 75 bytes makes a first line of 77.
        if (line.size() + 1 > longest || (line.size() >= 55 && line.back() == ' ')) {
            writer.Text(std::exchange(line, {}) + "\r\n");
            longest = 75;
        }
    }
    // Written even when nothing is left, so an empty query gives one empty line.
    writer.Text(line + "\r\n");
}

namespace {

// "PIPELINE(…) SOURCE(…) DESTINATION(…) RETRIEVE(…)": clauses with items parted by commas, columns with items
// of their own. A text that ends early ends the report.
class PipelineReport {
public:
    // The whole report is printed here. The text is a view that gets shorter from the front as it
    // is read, so the source has to outlive it.
    PipelineReport(ReportWriter& report, std::string_view source)
        : writer(report)
        , text(source)
    {
        while (SkipBlanks())
            PrintClause();
    }

private:
    bool SkipBlanks()
    {
        text.remove_prefix(std::min(text.find_first_not_of(" \r\n"), text.size()));
        return !text.empty();
    }

    // "SOURCE(a, b)" prints "Source:", drops the text up to the bracket, and PrintItems(1) prints
    // a and b, indented by 4. An unknown clause is read the same way at depth 0, so that reading
    // goes on behind it. Without a bracket the rest is dropped and the report ends.
    void PrintClause()
    {
        static constexpr std::pair<std::string_view, std::string_view> clauses[]
            = { { "PIPELINE", "Pipeline:\r\n" }, { "SOURCE", "Source:\r\n" },
                  { "DESTINATION", "Destination:\r\n" }, { "RETRIEVE", "Retrieve:\r\n" } };
        auto const clause
            = std::ranges::find_if(clauses, [&](auto const& each) { return text.starts_with(each.first); });
        bool const isShown = clause != std::end(clauses);
        if (isShown)
            writer.Text(clause->second);
        text.remove_prefix(std::min(text.find('('), text.size()));
        PrintItems(isShown ? 1 : 0);
    }

    void PrintItems(int depth) // depth 0 prints nothing
    {
        if (text.empty())
            return;
        text.remove_prefix(1);
        while (SkipBlanks()) {
            constexpr int deepest = 25;
            // The items of a column stand one level deeper: 8 blanks for a column directly in a
            // clause. At depth 0 or 25 PrintItem reads the column as one item, inner brackets
            // included, which bounds the recursion.
            if (text.starts_with("COLUMN") && depth > 0 && depth < deepest) {
                Print(depth, "Column:");
                text.remove_prefix(std::min(text.find('('), text.size()));
                PrintItems(depth + 1);
            } else {
                PrintItem(depth);
            }
            if (!SkipBlanks())
                return;
            char const end = text.front();
            text.remove_prefix(1);
            if (end == ')')
                return;
        }
    }

    void PrintItem(int depth)
    {
        std::size_t end = 0;
        bool isQuoted = false;
        int brackets = 0;
        // An item ends at a comma or closing bracket outside quotes and inner brackets, and that
        // character is left for PrintItems. In f(1,2),"x)") the items are f(1,2) and "x)". With a
        // quote left open the item runs to the end of the text.
        for (; end < text.size(); end += CharacterLength(text, end)) {
            if (text[end] == '~' && end + 1 < text.size())
                ++end; // to a quotation mark that ends nothing
            else if (text[end] == '"')
                isQuoted = !isQuoted;
            else if (isQuoted)
                continue;
            else if (text[end] == '(')
                ++brackets;
            else if ((text[end] == ')' && brackets-- == 0) || (text[end] == ',' && brackets == 0))
                break;
        }
        for (std::string_view item = text.substr(0, end); !item.empty();) {
            std::string_view const piece = CutAtCharacter(item, 61);
            Print(depth, piece);
            // At least one byte goes each time, so the loop ends even if a piece is empty.
            item.remove_prefix(std::max<std::size_t>(piece.size(), 1));
        }
        text.remove_prefix(end);
    }

    void Print(int depth, std::string_view line)
    {
        if (depth > 0)
            writer.Text(std::string(4 * static_cast<std::size_t>(depth), ' ').append(line) + "\r\n");
    }

    ReportWriter& writer;
    std::string_view text;
};

}

void PrintPipeline(ReportWriter& writer, std::string_view name, std::string_view text)
{
    writer.BeginObject(FormatText("Data Pipeline: %s", name));
    PipelineReport(writer, text);
}
