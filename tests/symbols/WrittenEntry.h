#pragma once

#include "platform/catalogue/Catalogue.h"
#include "platform/compiler/Compiler.h"
#include "platform/runtime/Source.h"
#include "surface/saving/SourceText.h"
#include "surface/saving/WrittenClass.h"
#include "tests/symbols/SymbolBench.h"

#include <gtest/gtest.h>

// A class with what its entry declares in it, found without a painter.
inline WrittenClass Describe(SymbolBench const& painter, ClassRef ref)
{
    auto& runtime = painter.environment.runtime;
    WrittenClass written { painter.Server().GetClassType(ref), vmGetClassName(runtime, ref),
        vmGetSystemType(runtime, ref), !vmGetEnclosingClass(runtime, ref),
        vmIsInheritedMember(runtime, ref) };
    for (auto const& [name, nested] : vmListClassesOfKind(runtime, ref.entry, SystemType::SurfaceObject))
        if (vmGetEnclosingClass(runtime, nested) == ref)
            written.controls.push_back(Describe(painter, nested));
    return written;
}

// Writes the object anew from its classes and symbols, as painters do, and compiles it.
inline void Rewrite(SymbolBench const& painter, ClassRef main)
{
    auto& runtime = painter.environment.runtime;
    WrittenSource source;
    WriteObject(runtime, Describe(painter, main), source);
    EXPECT_TRUE(HandOver(runtime, source));
    Compiler compiler(runtime);
    EXPECT_TRUE(cmpCompileEntry(compiler, main.entry)) << DescribeFailure(vmGetSourceFailure(runtime));
    cmpEndCompile(compiler);
}
