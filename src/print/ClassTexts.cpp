#include "print/ClassTexts.h"

#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "platform/source/ScriptParts.h"
#include "platform/values/Formats.h"
#include "symbols/StructureDefinition.h"

static std::string BodyOf(std::string_view text) { return std::string(SplitScript(text).body) + "\r\n"; }

static void PrintDeclaration(ReportWriter& writer, std::string const& text, std::string_view name)
{
    if (!text.empty())
        writer.Section(formatText("\r\n\n%s\r\n", name), BodyOf(text), formatText("End of %s\r\n", name));
}

void PrintDeclarations(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    PrintDeclaration(writer, vmGetVariablesText(runtime, ref, VariableScope::shared), "Shared Variables");
    PrintDeclaration(writer, vmGetVariablesText(runtime, ref, VariableScope::instance), "Instance Variables");
    PrintDeclaration(writer, vmGetPrototypesText(runtime, ref), "Type Prototypes");
}

void PrintEventScripts(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    for (auto const& event : vmGetEventList(runtime, ref)) {
        if (event.id == createEvent || event.id == destroyEvent)
            continue;
        auto const text = vmGetScriptText(runtime, ref, event.id);
        if (text && !text->empty())
            writer.Section(formatText("\r\n\nScript for: %s  event\r\n", event.name), BodyOf(*text),
                "End of Script\r\n\n");
    }
}

void PrintFunctions(ReportWriter& writer, Runtime& runtime, ClassRef ref)
{
    for (ScriptId const id : vmGetFunctionTable(runtime, ref)) {
        auto const text = vmGetScriptText(runtime, ref, id);
        if (!text || text->empty())
            continue;
        std::string_view header = SplitScript(*text).header;
        header = header.substr(0, header.find_first_of(";\r\n"));
        writer.Section(formatText("\r\n\n%s\r\n", header), BodyOf(*text), "\r\n");
    }
}

void PrintStructures(ReportWriter& writer, Runtime& runtime, EntryId entry)
{
    for (auto const& [name, ref] : vmListClassesOfKind(runtime, entry, SystemType::Structure)) {
        std::string lines;
        for (auto const& member : ReadStructure(vmGetObjectSource(runtime, ref)).variables)
            lines += formatText("   %s  %s\r\n", member.type, member.name);
        if (!lines.empty() && !vmIsInheritedMember(runtime, ref))
            writer.Section(formatText("\r\n\nStructure  %s\r\n", name), lines, "End of Structure\r\n");
    }
}
