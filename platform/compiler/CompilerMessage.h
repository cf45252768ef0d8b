#pragma once

#include <cstdint>
#include <string>
#include <vector>

enum class MessageKind : std::uint8_t { error, warning, database, information, obsolete };

constexpr char const* NameOf(MessageKind kind)
{
    constexpr char const* names[] = { "Error", "Warning", "Database", "Information", "Obsolete" };
    return names[static_cast<std::size_t>(kind)];
}

enum class CheckedText : std::uint8_t { event, function, declaration, structure };

struct CompilerMessage {
    MessageKind kind = MessageKind::error;
    std::string object, script; // their names; a whole entry has only the first, "w_main.srw"
    int line = 0; // from 1, where the body begins; of an entry's source text, or 0 for all of it
    std::string text;
    CheckedText kindOfScript = CheckedText::declaration;
    std::string prototype; // of a function: others may have its name
    int level = 0; // of a script that the object has inherited: how many ancestors above it the text is
    std::string entry, library; // that hold the object, when it is a part of another one: "m_main.srm"

    friend bool operator==(CompilerMessage const&, CompilerMessage const&) = default;
};
