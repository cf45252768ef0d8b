/*
 * Prints what a class holds in its source as sections of a report: declarations, event scripts,
 * functions and structures. The functions that take a runtime fetch the stored texts, pass over
 * empty ones and hand the rest to the small functions at the end. Those need only text, and give
 * each piece its heading and its closing line.
 */
#include "print/ClassTexts.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"
#include "symbols/StructureDefinition.h"

static void PrintDeclaration(ReportWriter& writer, std::string const& text, std::string_view name)
{
    if (!text.empty())
        writer.Section(FormatText("\r\n\n%s\r\n", name), BodyOf(text), FormatText("End of %s\r\n", name));
}

void PrintDeclarations(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    PrintDeclaration(writer, vmGetVariablesText(runtime, ref, VariableScope::shared), "Shared Variables");
    PrintDeclaration(writer, vmGetVariablesText(runtime, ref, VariableScope::instance), "Instance Variables");
    PrintDeclaration(writer, vmGetPrototypesText(runtime, ref), "Type Prototypes");
}

// No declaration tells the arguments of an event that the class itself declares.
static std::string ReportedName(Runtime& runtime, ClassRef ref, EventEntry const& event)
{
    auto const prototype = vmGetScriptPrototype(runtime, ref, event.id);
    bool const isPlain = prototype.arguments.empty() && prototype.returnType.empty();
    // The bare name serves for an event that another class declares, one with an event id, and one
    // with neither arguments nor a return type. Only the remaining events show their whole
    // prototype.
    return event.declaredBy != ref || !event.eventId.empty() || isPlain ? event.name
                                                                        : libFormatPrototype(prototype);
}

void PrintEventScripts(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    for (auto const& event : vmGetEventList(runtime, ref)) {
        // These two are left out even if they hold a script.
        if (event.id == createEvent || event.id == destroyEvent)
            continue;
        // The text can be absent or present but empty; in both cases the event gets no section.
        auto const text = vmGetScriptText(runtime, ref, event.id);
        if (text && !text->empty())
            PrintEventScript(writer, ReportedName(runtime, ref, event), *text);
    }
}

void PrintFunctions(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    for (ScriptId const id : vmGetFunctionTable(runtime, ref))
        if (auto const text = vmGetScriptText(runtime, ref, id); text && !text->empty())
            PrintFunctionScript(writer, *text);
}

void PrintStructures(ReportWriter& writer, Runtime& runtime, EntryId entry)
{
    for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::Structure)) {
        // The lines are gathered first, since a structure without members gets no heading. A
        // member "id" of type "long" becomes "   long  id".
        std::string lines;
        for (auto const& member : ReadStructure(vmGetObjectSource(runtime, ref)).variables)
            lines += FormatText("   %s  %s\r\n", member.type, member.name);
        if (!lines.empty() && !vmIsInheritedMember(runtime, ref))
            PrintStructureVariables(writer, name, lines);
    }
}

// The added line end keeps the closing line of the section apart from a body that ends without
// one.
std::string BodyOf(std::string_view text) { return std::string(SplitScript(text).body) + "\r\n"; }

std::string_view DeclarationOf(std::string_view text)
{
    std::string_view const header = SplitScript(text).header;
    // "event clicked;" gives "event clicked". If no semicolon or line end is found, the whole
    // header stays. The result is a view, so the text must outlive it.
    return header.substr(0, header.find_first_of(";\r\n"));
}

void PrintEventScript(ReportWriter& writer, std::string_view event, std::string_view text)
{
    writer.Section(FormatText("\r\n\nScript for: %s  event\r\n", event), BodyOf(text), "End of Script\r\n\n");
}

void PrintFunctionScript(ReportWriter& writer, std::string_view text)
{
    // The heading is taken from the text itself, while an event has its name handed in.
    writer.Section(FormatText("\r\n\n%s\r\n", DeclarationOf(text)), BodyOf(text), "\r\n");
}

void PrintStructureVariables(ReportWriter& writer, std::string_view name, std::string_view lines)
{
    writer.Section(FormatText("\r\n\nStructure  %s\r\n", name), lines, "End of Structure\r\n");
}
