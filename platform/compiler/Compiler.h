#pragma once

#include "platform/Ref.h"
#include "platform/compiler/CompilerMessage.h"
#include "platform/runtime/Runtime.h"

#include <memory>
#include <string_view>

class Connection;
class KnownNames;
struct KnownName;

// Reads what developers and painters write, and tells what is wrong with it. One compile runs at a time.
class Compiler {
public:
    // The application knows the global variables, the connection the tables. Either may be none, or another
    // one later.
    explicit Compiler(Runtime&, ClassRef const* currentApplication = nullptr,
        Ref<Connection> const* openConnection = nullptr);
    ~Compiler();

    // Of the compile that is open, or was last: in the order of the text.
    std::vector<CompilerMessage> const& Messages() const { return messages; }

    Runtime& runtime;
    bool givesInformation = true, tellsObsolete = true; // messages of these kinds

private:
    void Begin();
    bool Judge(ClassRef, std::string_view text);

    ClassRef const* application;
    Ref<Connection> const* connection;
    std::vector<CompilerMessage> messages;
    std::unique_ptr<KnownNames> names; // while a compile is open

    friend bool cmpCompileScript(Compiler&, ClassRef, std::string_view);
    friend void cmpCheckScripts(Compiler&, EntryId);
    friend std::vector<std::string> cmpFindUndeclared(Compiler&, EntryId);
    friend bool cmpCompileEntry(Compiler&, EntryId);
    friend void cmpEndCompile(Compiler&);
    friend std::vector<KnownName> cmpNamesAt(Compiler&, ClassRef, std::string_view, std::size_t);
};

// Judges the whole text of an event, a function, variables, external functions or a structure, from its
// declaration to its last line, and changes nothing. False: there is an error, and the text is not to be
// stored.
[[nodiscard]] bool cmpCompileScript(Compiler&, ClassRef object, std::string_view text);
// Judges all texts of an entry, for the messages only.
void cmpCheckScripts(Compiler&, EntryId);

// The names that its texts use and nobody declares. The compile stays open: one for many entries lists the
// libraries once.
std::vector<std::string> cmpFindUndeclared(Compiler&, EntryId);

// Builds the classes of an entry from the source pieces that were handed over: all, or none when there is a
// message.
[[nodiscard]] bool cmpCompileEntry(Compiler&, EntryId);
void cmpEndCompile(Compiler&); // after every compile
