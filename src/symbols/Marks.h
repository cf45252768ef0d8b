/*
 * Keeps the keys and words of symbol attributes as compile-time constants, so that the code that
 * sets a mark and the code that reads it share one spelling. Keys are in one namespace and the
 * words for them in another; flags are words too, "true" and "false". A changed text changes what
 * is stored under or compared with it.
 */
#pragma once

#include "platform/values/ClassIds.h"

#include <string_view>

// Marks that symbols carry, and the words that stand in them.
namespace Mark {
constexpr std::string_view ArgumentType = "QS_ArgumentType";
constexpr std::string_view ScopeQualifier = "QS_ScopeQualifier";
constexpr std::string_view AccessQualifier = "QS_AccessQualifier";
constexpr std::string_view AccessWriteModifier = "QS_AccessWriteModifier";
constexpr std::string_view AccessReadModifier = "QS_AccessReadModifier";
constexpr std::string_view IsConstant = "QS_IsConstant";
constexpr std::string_view IsIndirect = "QS_IsIndirect";
constexpr std::string_view IsInherited = "QS_IsInherited";
constexpr std::string_view RoutineType = "QS_RoutineType";
constexpr std::string_view kv_nvo = "kv_nvo";
constexpr std::string_view IsSystemType = "QS_IsSystemType";
constexpr std::string_view IsStructure = "QS_IsStructure";
constexpr std::string_view IsVisualType = "QS_IsVisualType";
constexpr std::string_view Hidden = "hidden";
}

namespace MarkValue {
constexpr std::string_view Instance = "instance";
constexpr std::string_view Field = "field";
constexpr std::string_view Global = "global";
constexpr std::string_view Shared = "shared";
constexpr std::string_view System = "system";
constexpr std::string_view Public = "public";
constexpr std::string_view Protected = "protected";
constexpr std::string_view Private = "private";
constexpr std::string_view True = "true";
constexpr std::string_view False = "false";
constexpr std::string_view Function = "function";
constexpr std::string_view Event = "event";
constexpr std::string_view ByReference = "by_reference";
constexpr std::string_view Readonly = "readonly";
}

// Turns an access into its word by using the enum value as an index, so the value must be from 0
// to 3.
constexpr std::string_view AccessWord(Access access)
{
    // The order is that of the Access enumerators, not that of the constants above: value 1 gives
    // "private" and value 2 "protected".
    constexpr std::string_view words[]
        = { MarkValue::Public, MarkValue::Private, MarkValue::Protected, MarkValue::System };
    return words[static_cast<std::size_t>(access)];
}
