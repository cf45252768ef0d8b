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
constexpr std::string_view Library = "QS_Library";
constexpr std::string_view SystemLibrary = "QS_SystemLibrary";
constexpr std::string_view AliasFor = "QS_AliasFor";
constexpr std::string_view IsPriorAlias = "QS_IsPriorAlias";
constexpr std::string_view PrototypeAttribute = "QS_PrototypeAttribute";
constexpr std::string_view TemplateArgument = "QS_TemplateArgument";
constexpr std::string_view IsAutoInstantiate = "QS_IsAutoInstantiate";
constexpr std::string_view DbIsDynamicDecl = "QS_DbIsDynamicDecl";
constexpr std::string_view kv_nvo = "kv_nvo";
constexpr std::string_view IsSystemType = "QS_IsSystemType";
constexpr std::string_view IsStructure = "QS_IsStructure";
constexpr std::string_view IsVisualType = "QS_IsVisualType";
constexpr std::string_view Hidden = "hidden";
}

namespace MarkValue {
constexpr std::string_view Local = "local";
constexpr std::string_view Instance = "instance";
constexpr std::string_view Field = "field";
constexpr std::string_view Global = "global";
constexpr std::string_view Shared = "shared";
constexpr std::string_view System = "system";
constexpr std::string_view External = "external";
constexpr std::string_view Public = "public";
constexpr std::string_view Protected = "protected";
constexpr std::string_view Private = "private";
constexpr std::string_view SystemWrite = "system_write";
constexpr std::string_view ProtectedWrite = "protected_write";
constexpr std::string_view PrivateWrite = "private_write";
constexpr std::string_view SystemRead = "system_read";
constexpr std::string_view ProtectedRead = "protected_read";
constexpr std::string_view PrivateRead = "private_read";
constexpr std::string_view True = "true";
constexpr std::string_view False = "false";
constexpr std::string_view Yes = "yes";
constexpr std::string_view No = "no";
constexpr std::string_view Function = "function";
constexpr std::string_view Event = "event";
constexpr std::string_view Subroutine = "subroutine";
constexpr std::string_view Dll = "dll";
constexpr std::string_view SystemDll = "system_dll";
constexpr std::string_view Rpcfunction = "rpcfunction";
constexpr std::string_view Standard = "standard";
constexpr std::string_view Variable = "variable";
constexpr std::string_view This = "this";
constexpr std::string_view Parent = "parent";
constexpr std::string_view ByValue = "by_value";
constexpr std::string_view ByReference = "by_reference";
constexpr std::string_view Readonly = "readonly";
}

constexpr std::string_view AccessWord(Access access)
{
    constexpr std::string_view words[]
        = { MarkValue::Public, MarkValue::Private, MarkValue::Protected, MarkValue::System };
    return words[static_cast<std::size_t>(access)];
}
