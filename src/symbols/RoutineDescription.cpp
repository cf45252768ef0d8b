/*
 * Presents one script prototype of a class as a routine symbol. The constructor turns the kind,
 * the access and the name into marks once, while the argument list is built anew at each
 * GetArguments call, since its types have to be looked up in the runtime that the owner's server
 * knows.
 */
#include "symbols/RoutineDescription.h"

#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/Scripts.h"
#include "symbols/Marks.h"
#include "symbols/SymbolAttributeServer.h"

RoutineDescription::RoutineDescription(
    Ref<ClassTypeSymbol> const& scope, RoutineKind routineKind, ScriptPrototype declaration)
    : owner(scope)
    , kind(routineKind)
    , prototype(std::move(declaration))
{
    marks.Set(Mark::RoutineType, kind == RoutineKind::event ? MarkValue::Event : MarkValue::Function);
    // Read from the member, as the parameter has been moved from by now.
    marks.Set(Mark::AccessQualifier, AccessWord(prototype.access));
    if (prototype.name.starts_with("__"))
        marks.Set(Mark::Hidden, MarkValue::True);
}

Ref<ITypeSymbol> RoutineDescription::GetOwner() const { return owner.lock(); }

std::string RoutineDescription::GetPrototype() const { return libFormatPrototype(prototype); }

static AttributeSet PassingMarks(Passing passing)
{
    AttributeSet marks;
    if (passing == Passing::reference)
        marks.Set(Mark::ArgumentType, MarkValue::ByReference);
    else if (passing == Passing::readonly)
        marks.Set(Mark::ArgumentType, MarkValue::Readonly);
    return marks;
}

std::vector<Ref<IVariableSymbol>> RoutineDescription::GetArguments() const
{
    std::vector<Ref<IVariableSymbol>> arguments;
    // Holds the owner for the length of the call; when it is gone, or has no server, the list is
    // empty.
    auto const symbol = owner.lock();
    auto const server = symbol ? symbol->GetServer() : nullptr;
    if (!server)
        return arguments;
    for (auto const& argument : prototype.arguments) {
        if (argument.passing == Passing::variableList)
            continue;
        auto const type = vmLookupTypeByName(server->GetRuntime(), WithoutSize(argument.type));
        arguments.push_back(std::make_shared<DeclaredVariable>(
            symbol, type, !argument.bounds.empty(), argument.name, PassingMarks(argument.passing)));
    }
    return arguments;
}
