#pragma once

#include <cstdint>
#include <functional>
#include <string>

using TypeCode = std::uint16_t; // class number within the system entry (TypeCodes.h)
using ScriptId = std::uint16_t; // event or function within one class
constexpr ScriptId noScript = 0xFFFF;

// A loaded library entry.
struct EntryId {
    std::uint16_t number = 0xFFFF;

    explicit constexpr operator bool() const { return number != 0xFFFF; }
    friend constexpr bool operator==(EntryId, EntryId) = default;
};
constexpr EntryId systemEntry { 0 }; // holds the simple, enumerated and system types

// A class within an entry. All references to no class are equal.
struct ClassRef {
    static constexpr std::uint16_t none = 0xC000, unknown = 0xFFFF;

    EntryId entry;
    std::uint16_t cls = none;

    explicit constexpr operator bool() const { return cls != none && cls != unknown; }
    constexpr bool isSystem() const { return (cls & none) == 0x4000; } // a system class or an enumerated type
    constexpr bool isDeveloper() const { return cls & 0x8000 && *this; }
    friend constexpr bool operator==(ClassRef a, ClassRef b)
    {
        return a.cls == b.cls && (a.cls == none || a.entry == b.entry);
    }
};
constexpr ClassRef systemClass(TypeCode code) { return { systemEntry, code }; }

template<>
struct std::hash<EntryId> {
    std::size_t operator()(EntryId entry) const { return entry.number; }
};
template<>
struct std::hash<ClassRef> {
    std::size_t operator()(ClassRef ref) const
    {
        return ref.cls == ClassRef::none ? ref.cls : std::size_t { ref.entry.number } << 16 | ref.cls;
    }
};

struct NamedClass {
    std::string name;
    ClassRef ref;
};

enum class Access : std::uint8_t { Public, Private, Protected, System };
enum class VariableScope : std::uint8_t { instance, shared, global };
