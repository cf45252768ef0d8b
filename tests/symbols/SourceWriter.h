/*
 * Rebuilds the source of an entry from its runtime classes and their symbols and hands it back to
 * the runtime piece by piece: forward section, type definitions, create and destroy scripts.
 * HandOverDescendant does this for a main class and its nested classes and uses HandOverType for
 * each of them; HandOverType can also serve a single class. Compile or CompileAndSave follows once
 * the pieces are handed over, and turns compiler messages into test failures.
 */
#pragma once

#include "platform/compiler/Compiler.h"
#include "platform/runtime/Scripts.h"
#include "platform/runtime/Source.h"
#include "surface/Declarations.h"
#include "symbols/AttributeValues.h"
#include "tests/symbols/SymbolBench.h"

#include <gtest/gtest.h>

// Writes an entry anew from its classes and symbols, as the painters will.
class SourceWriter {
public:
    SourceWriter(SymbolBench const& services, EntryId written)
        : painter(services)
        , runtime(services.environment.runtime)
        , entry(written)
    {
    }

    // Everything that a descendant with new controls says.
    void HandOverDescendant(ClassRef main)
    {
        auto const name = vmGetClassName(runtime, main);
        std::string forward = Header(main) + "end type\r\n", create, destroy, controls;
        int count = 0;
        for (auto const& [control, ref] : Classes()) {
            HandOverType(ref);
            // An inherited control gets its type written but no create line, because "call
            // super::create" already makes it in the ancestor's script.
            if (vmIsInheritedMember(runtime, ref))
                continue;
            forward += Header(ref) + "end type\r\n";
            create += "this." + control + "=create " + control + "\r\n";
            // The count goes up before it is used, so the first new control gets iCurrent+1. If
            // the ancestor has filled two places of Control, the new ones go to places 3, 4 and so
            // on.
            controls += "this.Control[iCurrent+" + std::to_string(++count) + "]=this." + control + "\r\n";
            destroy += "destroy(this." + control + ")\r\n";
        }
        HandOverType(main);
        vmSetEntryForwardSource(runtime, entry, forward);
        // iCurrent is read after the ancestor's create has run and before the new controls are
        // entered; read earlier, it would miss the inherited ones and their places would be
        // overwritten.
        vmSetCreateSource(runtime, main,
            "on " + name + ".create\r\nint iCurrent\r\ncall super::create\r\n" + create
                + "iCurrent=UpperBound(this.Control)\r\n" + controls + "end on\r\n");
        vmSetDestroySource(
            runtime, main, "on " + name + ".destroy\r\ncall super::destroy\r\n" + destroy + "end on\r\n");
    }

    void HandOverType(ClassRef ref)
    {
        bool const isMain = IsMain(ref), isMenu = vmGetSystemType(runtime, ref) == SystemType::Menu;
        auto const name = vmGetClassName(runtime, ref), events = Events(ref);
        std::string values;
        // The values of a menu are written as assignments to this, because they stand in a create
        // script and not in the type definition.
        WriteAttributeValues(isMenu ? AttributeLineForm::member : AttributeLineForm::declaration,
            *painter.Server().GetClassType(ref), values);
        if (isMenu && !isMain)
            vmSetCreateSource(
                runtime, ref, "on " + name + ".create\r\ncall super::create\r\n" + values + "end on\r\n");
        // Keeps the menu values out of the type definition put together below.
        if (isMenu)
            values.clear();
        // A main class has its values before its events, a nested class has them after.
        auto text
            = Header(ref) + (isMain ? values + events : events + values) + Members(ref) + "end type\r\n";
        // An autoinstantiate class gets no global variable of its own name.
        if (isMain && !vmIsAutoInstantiate(runtime, ref))
            text += "global " + name + " " + name + "\r\n";
        vmSetObjectSource(runtime, ref, text);
    }

    void Compile()
    {
        Compiler compiler(runtime);
        // EXPECT and not ASSERT, so after a failure the messages are still reported and
        // cmpEndCompile is still reached.
        EXPECT_TRUE(cmpCompileEntry(compiler, entry));
        for (auto const& message : compiler.Messages())
            ADD_FAILURE() << message.entry << " " << message.line << ": " << message.text;
        cmpEndCompile(compiler);
    }

    void CompileAndSave(std::string const& library)
    {
        Compile();
        EXPECT_TRUE(vmSaveObject(runtime, entry, library, "")) << vmGetSourceFailure(runtime).reason;
    }

private:
    bool IsMain(ClassRef ref) const { return !vmGetEnclosingClass(runtime, ref); }

    std::vector<NamedClass> Classes() const
    {
        auto classes = vmListClassesOfKind(runtime, entry, SystemType::BaseObject);
        // The main class is left out because callers treat it separately, and classes whose names
        // start with deletedMark must not come back into the source.
        std::erase_if(classes, [&](NamedClass const& nested) {
            return IsMain(nested.ref) || nested.name.starts_with(deletedMark);
        });
        return classes;
    }

    std::string Header(ClassRef ref) const
    {
        auto const symbol = painter.Server().GetClassType(ref), ancestor = symbol->GetAncestorType();
        auto const from = " from " + vmGetQualifiedClassName(runtime, ancestor->GetTypeRef());
        auto const clauses = WriteDescriptors(symbol->GetAttributes(), ancestor->GetAttributes()) + "\r\n";
        if (IsMain(ref))
            return "global type " + symbol->GetName() + from
                + (vmIsAutoInstantiate(runtime, ref) ? " autoinstantiate" : "") + clauses;
        return "type " + symbol->GetName() + from + " within " + symbol->GetEnclosingType()->GetName()
            + clauses;
    }

    std::string Events(ClassRef ref) const
    {
        std::string lines;
        // Takes only events that this class declares itself and whose id lies above destroyEvent;
        // inherited ones belong to the ancestor's source.
        for (auto const& event : vmGetEventList(runtime, ref))
            if (event.declaredBy == ref && event.id > destroyEvent)
                lines += WriteEventDeclaration(vmGetScriptPrototype(runtime, ref, event.id));
        return lines;
    }

    std::string Members(ClassRef ref) const
    {
        std::string lines;
        // Each control directly within this class gives a line such as "cb_1 cb_1", since type and
        // variable share the name.
        for (auto const& [name, member] : Classes())
            if (vmGetEnclosingClass(runtime, member) == ref && !vmIsInheritedMember(runtime, member))
                lines += name + " " + name + "\r\n";
        return lines;
    }

    // Both are references, so the bench and its runtime must outlive the writer.
    SymbolBench const& painter;
    Runtime& runtime;
    EntryId const entry;
};
