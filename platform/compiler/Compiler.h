#pragma once

#include "platform/runtime/Runtime.h"

struct CompilerMessage {
    std::string entry; // "w_main.srw"
    int line = 0; // of the entry's source text; 0: the whole entry
    std::string text;
};

// Reads what developers and painters write, and tells what is wrong with it.
class Compiler {
public:
    explicit Compiler(Runtime& classes)
        : runtime(classes)
    {
    }

    // Of the compile that is open, or was last.
    std::vector<CompilerMessage> const& Messages() const { return messages; }

    Runtime& runtime;

private:
    void Begin();

    std::vector<CompilerMessage> messages;
    bool isOpen = false;

    friend bool cmpCompileEntry(Compiler&, EntryId);
    friend void cmpEndCompile(Compiler&);
};

// Builds the classes of an entry from the source pieces that were handed over: all, or none when there is a
// message.
[[nodiscard]] bool cmpCompileEntry(Compiler&, EntryId);
void cmpEndCompile(Compiler&); // after every compile
