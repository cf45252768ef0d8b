#include "platform/compiler/Compiler.h"

#include "platform/runtime/ClassStore.h"

void Compiler::Begin()
{
    if (!isOpen)
        messages.clear();
    isOpen = true;
}

bool cmpCompileEntry(Compiler& compiler, EntryId entry)
{
    compiler.Begin();
    auto& classes = compiler.runtime.classes();
    if (classes.Compile(entry))
        return true;
    auto const& failure = classes.Failure();
    compiler.messages.push_back({ failure.entry, failure.line, failure.reason });
    return false;
}

void cmpEndCompile(Compiler& compiler) { compiler.isOpen = false; }
