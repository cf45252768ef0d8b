#pragma once

#include "platform/runtime/Runtime.h"

#include <string_view>

enum class MessageKind : std::uint8_t { error, warning, database, information, obsolete };

struct CompilerMessage {
    MessageKind kind = MessageKind::error;
    std::string object, script; // their names; a whole entry has only the first, "w_main.srw"
    int line = 0; // from 1, where the body begins; of an entry's source text, or 0 for all of it
    std::string text;
};

// Reads what developers and painters write, and tells what is wrong with it. One compile runs at a time.
class Compiler {
public:
    // The application knows the global variables; it may be none, or another one later.
    explicit Compiler(Runtime& classes, ClassRef const* currentApplication = nullptr)
        : runtime(classes)
        , application(currentApplication)
    {
    }

    // Of the compile that is open, or was last: in the order of the text.
    std::vector<CompilerMessage> const& Messages() const { return messages; }

    Runtime& runtime;
    bool givesInformation = true, tellsObsolete = true; // messages of these kinds

private:
    void Begin();

    ClassRef const* application;
    std::vector<CompilerMessage> messages;
    bool isOpen = false;

    friend bool cmpCompileScript(Compiler&, ClassRef, std::string_view);
    friend bool cmpCompileEntry(Compiler&, EntryId);
    friend void cmpEndCompile(Compiler&);
};

// Judges the whole text of an event, a function, variables, external functions or a structure, from its
// declaration to its last line, and changes nothing. False: there is an error, and the text is not to be
// stored.
[[nodiscard]] bool cmpCompileScript(Compiler&, ClassRef object, std::string_view text);

// Builds the classes of an entry from the source pieces that were handed over: all, or none when there is a
// message.
[[nodiscard]] bool cmpCompileEntry(Compiler&, EntryId);
void cmpEndCompile(Compiler&); // after every compile
