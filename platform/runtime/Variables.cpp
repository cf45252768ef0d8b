/*
 * Answers which variables a class has and in which scope a name is declared. Declarations come
 * from the source pieces of an entry; for instance scope the properties of the system class and
 * the nested objects are added. The parsed instance variables are kept in the class record, and
 * FindInstanceVariables hands out pointers to them, while global and shared ones are parsed anew
 * at each call. vmGetVariableList brings the sources together as descriptors, and vmFindVariable
 * searches its lists.
 */
#include "platform/runtime/Variables.h"

#include "platform/catalogue/Catalogue.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"

namespace {

// Members read from a structure's type declaration go before the source text, which is parsed on
// the first request only. The result refers into the record, so it must not be used after the
// record or its rare part has gone.
std::vector<VariableDeclaration> const& VariablesOf(ClassRecord& record)
{
    // Static, because the function returns a reference and needs something lasting for a class
    // without variables.
    static std::vector<VariableDeclaration> const none;
    auto const* rare = record.rare.Find();
    if (rare && !rare->members.empty())
        return rare->members;
    auto const* piece = record.FindPiece(PieceKind::instanceVariables);
    if (!piece)
        return none;
    if (!rare || !rare->variables)
        record.rare.Get().variables = ReadVariablesText(piece->source.Content());
    // Asks for the rare part again, since the pointer above is null if the part was made only just
    // now.
    return *record.rare.Get().variables;
}

// The forward part of an application declares its global variables: global transaction sqlca.
void ReadForwardVariables(std::string_view forward, std::vector<VariableDeclaration>& variables)
{
    TokenReader reader(forward);
    for (; reader.Kind() != TokenKind::end; reader.SkipLine()) {
        Access access = Access::Public;
        // "global type" begins a type declaration, not a variable. Access is set anew for each
        // line, so no line affects the next.
        if (reader.TakeName("global") && !reader.IsName("type"))
            ReadVariables(reader, access, variables);
    }
}

VariableDescriptor Describe(PropertyRow const& row)
{
    VariableDescriptor result;
    result.name = row.name;
    result.type = systemClass(row.type);
    result.typeName = SystemTypeName(row.type);
    result.isArray = row.isList;
    result.bounds = row.isList ? "[]" : "";
    // A property belongs to the system class, so it counts as inherited whichever class is asked.
    result.inherited = true;
    return result;
}

// Leaves the marks for instance and inherited to the caller, which knows the class that was asked
// for.
VariableDescriptor Describe(Runtime& runtime, VariableDeclaration const& variable, ClassRef owner)
{
    VariableDescriptor result;
    result.name = variable.name;
    result.typeName = variable.type;
    // The owner's entry is searched first, but only a structure found there is accepted. Another
    // object in it that bears the type's name must not hide the type that the general lookup
    // finds.
    result.type = vmFindObject(runtime, owner.entry, variable.type);
    if (!result.type || vmGetSystemType(runtime, result.type) != SystemType::Structure)
        result.type = vmLookupTypeByName(runtime, variable.type);
    result.isArray = !variable.bounds.empty();
    result.bounds = variable.bounds;
    result.access = variable.access;
    result.writeAccess = variable.writeAccess;
    result.readAccess = variable.readAccess;
    result.constant = variable.isConstant;
    result.indirect = variable.isIndirect;
    return result;
}

std::vector<VariableDescriptor> DescribeInstanceVariables(Runtime& runtime, ClassRef ref)
{
    std::vector<VariableDescriptor> result;
    for (auto const& [owner, variable] : FindInstanceVariables(runtime.classes(), ref)) {
        result.push_back(Describe(runtime, *variable, owner));
        result.back().instance = true;
        // The owner is the class with the declaration; if it is not the one asked for, the
        // variable comes from an ancestor.
        result.back().inherited = owner != ref;
    }
    return result;
}

}

std::vector<KnownVariable> FindInstanceVariables(ClassStore& store, ClassRef ref)
{
    // Collected from the class upwards and then used from the back. For C from B from A the line
    // is C, B, A, and the result has A's variables, then B's, then C's. A class that the store
    // cannot find adds nothing.
    std::vector<ClassRef> line;
    for (; ref.isDeveloper(); ref = store.Ancestor(ref))
        line.push_back(ref);
    std::vector<KnownVariable> result;
    for (; !line.empty(); line.pop_back())
        if (auto* record = store.Find(line.back()))
            for (auto const& variable : VariablesOf(*record))
                result.push_back({ line.back(), &variable });
    return result;
}

std::vector<ClassRef> FindNestedObjects(ClassStore& store, ClassRef ref)
{
    std::vector<ClassRef> objects;
    // isHere says whether the children of the current class count. They do for the class asked
    // for, and for a main class reached from an object that is not itself a main class.
    for (bool isHere = true; ref.isDeveloper();) {
        auto const* classes = store.Open(ref.entry);
        auto const index = ClassEntry::IndexOf(ref.cls);
        if (!classes || !classes->Find(index))
            break;
        for (auto const child : isHere ? classes->Children(index) : std::span<ClassIndex const>())
            if (classes->Find(child)->IsShown())
                objects.push_back({ ref.entry, ClassEntry::NumberOf(child) });
        auto const ancestor = store.Ancestor(ref);
        // For an object in a window that inherits from the same object in the ancestor window, and
        // that one from a user object, the middle step adds nothing and the user object's main
        // class adds its children. After a main class no further ancestor adds any.
        isHere = index != classes->main && ancestor == store.MainClass(ancestor.entry);
        ref = ancestor;
    }
    return objects;
}

std::vector<VariableDeclaration> ReadScopedVariables(ClassStore& store, EntryId entry, VariableScope scope)
{
    std::vector<VariableDeclaration> variables;
    auto const* classes = store.Open(entry);
    auto* main = classes ? classes->Find(classes->main) : nullptr;
    // An entry that cannot be opened or has no main class gives an empty list, not an error.
    if (!main)
        return variables;
    // Globals have two sources, and those of the forward part come before those of the piece.
    if (scope == VariableScope::global)
        ReadForwardVariables(classes->forward.Content(), variables);
    auto const kind
        = scope == VariableScope::global ? PieceKind::globalVariables : PieceKind::sharedVariables;
    if (auto const* piece = main->FindPiece(kind))
        for (auto& variable : ReadVariablesText(piece->source.Content()))
            variables.push_back(std::move(variable));
    return variables;
}

std::vector<VariableDescriptor> vmGetVariableList(Runtime& runtime, ClassRef ref, VariableScope scope)
{
    std::vector<VariableDescriptor> result;
    // Global and shared variables depend on the entry alone, so each class in it gets the same
    // list.
    if (scope != VariableScope::instance) {
        for (auto const& variable : ReadScopedVariables(runtime.classes(), ref.entry, scope))
            result.push_back(Describe(runtime, variable, ref));
        return result;
    }
    // The table can hold empty places, which are passed over.
    for (auto const* row : PropertiesOf(vmGetSystemType(runtime, ref)))
        if (row)
            result.push_back(Describe(*row));
    for (auto& variable : DescribeInstanceVariables(runtime, ref))
        result.push_back(std::move(variable));
    for (auto const object : FindNestedObjects(runtime.classes(), ref)) {
        auto const& record = *runtime.classes().Find(object);
        auto& variable = result.emplace_back();
        // A nested object is a variable named like its own class, so one name serves for both.
        variable.name = variable.typeName = record.name;
        variable.type = object;
        variable.inherited = record.isMember;
    }
    return result;
}

std::string vmGetVariableLines(Runtime& runtime, ClassRef ref)
{
    auto const* record = runtime.classes().Find(ref);
    auto const* rare = record ? record->rare.Find() : nullptr;
    // Empty for an unknown class as well as for one without kept lines.
    return rare ? rare->variableLines : std::string();
}

std::optional<VariableScope> vmFindVariable(Runtime& runtime, ClassRef ref, std::string_view name)
{
    // The first scope with the name wins: a global variable is reported even if an instance
    // variable has the same name. The lists are built afresh for each search, and those of later
    // scopes only when needed.
    for (auto const scope : { VariableScope::global, VariableScope::shared, VariableScope::instance })
        for (auto const& variable : vmGetVariableList(runtime, ref, scope))
            if (SameName(variable.name, name))
                return scope;
    return {};
}

std::optional<VariableScope> vmFindVariable(Runtime& runtime, EntryId entry, std::string_view name)
{
    return vmFindVariable(runtime, runtime.classes().MainClass(entry), name);
}
