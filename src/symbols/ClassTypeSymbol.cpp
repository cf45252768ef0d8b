/*
 * Presents a runtime class as a type symbol with its name, property values, variables and
 * routines. Values are read from a default instance on first use; from then on the symbol keeps
 * just what differs from its ancestor's symbol, and a lookup climbs from symbol to symbol until it
 * ends at the property's default text. StoreValueText changes a value silently, and telling
 * listeners is a separate step. The server is held weakly, so methods that need the runtime lock
 * it first.
 */
#include "symbols/ClassTypeSymbol.h"

#include "platform/development/Environment.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/values/Formats.h"
#include "symbols/DeclaredVariable.h"
#include "symbols/Marks.h"
#include "symbols/PropertyVariable.h"
#include "symbols/RoutineDescription.h"
#include "symbols/SymbolAttributeServer.h"
#include "symbols/ValueTexts.h"

#include <algorithm>
#include <utility>

// Where the class is missing, nobody can tell which properties there are.
static TypeCode KnownType(Runtime& runtime, ClassRef ref)
{
    auto const type = vmGetSystemType(runtime, ref);
    // The result selects the property table for the symbol's whole life. Only a VisualControl
    // without its ancestor falls back to BaseObject; other types keep what the runtime says.
    return type == SystemType::VisualControl && vmLacksAncestor(runtime, ref)
        ? TypeCode { SystemType::BaseObject }
        : type;
}

ClassTypeSymbol::ClassTypeSymbol(SymbolAttributeServer& maker, ClassRef classRef)
    : server(maker.weak_from_this())
    , ref(classRef)
    , systemType(KnownType(maker.GetRuntime(), classRef))
    , name(vmGetClassName(maker.GetRuntime(), classRef))
{
    vmFillClassAttributes(maker.GetRuntime(), ref, attributes);
    if (ref.isSystem())
        attributes.Set(Mark::IsSystemType, "TRUE");
    if (systemType == SystemType::Structure)
        attributes.Set(Mark::IsStructure, "TRUE");
    if (systemType == SystemType::VisualObject)
        attributes.Set(Mark::IsVisualType, "TRUE");
}

ServiceRegistry* ClassTypeSymbol::GetServices() const
{
    auto const maker = server.lock();
    return maker ? &maker->GetServices() : nullptr;
}

Ref<ClassTypeSymbol> ClassTypeSymbol::GetAncestorType() const
{
    auto const maker = server.lock();
    return maker ? maker->GetClassType(vmGetAncestorClass(maker->GetRuntime(), ref)) : nullptr;
}

bool ClassTypeSymbol::SetName(std::string_view newName)
{
    auto const maker = server.lock();
    // The runtime has to accept the name first, so a refused or empty one leaves the symbol
    // unchanged and the listeners untold.
    if (!maker || newName.empty() || !vmRenameClass(maker->GetRuntime(), ref, newName))
        return false;
    name = newName;
    listeners.Tell([&](IValueListener& listener) { listener.OnTypeNameChanged(*this); });
    return true;
}

bool ClassTypeSymbol::Hide()
{
    // One counter serves all symbols and rises even if the renaming fails, so no number comes
    // twice in a run. The first name is the mark followed by deleted00000001.
    static int count = 0;
    return SetName(deletedMark + FormatText("deleted%08d", ++count));
}

Ref<ITypeSymbol> ClassTypeSymbol::GetMemberType(ClassRef type, bool isArray) const
{
    auto const maker = server.lock();
    Ref<ITypeSymbol> const element = maker ? maker->GetTypeByRef(type) : nullptr;
    // A missing element type gives null for arrays too. An array symbol is made anew at each call,
    // so two of them cannot be compared by address.
    if (!element || !isArray)
        return element;
    return std::make_shared<ArrayTypeSymbol>(element);
}

void ClassTypeSymbol::Rebind(ClassRef newRef)
{
    // Just the reference and the name change; system type, attributes and loaded values stay. The
    // server must still be alive.
    ref = newRef;
    auto const maker = server.lock();
    name = vmGetClassName(maker->GetRuntime(), ref);
}

// Properties

std::vector<Ref<IVariableSymbolEdit>> ClassTypeSymbol::EnumProperties()
{
    std::vector<Ref<IVariableSymbolEdit>> variables;
    // The table can have empty places, which are passed over.
    for (auto const* row : PropertiesOf(systemType))
        if (row)
            variables.push_back(std::make_shared<PropertyVariable>(shared_from_this(), *row));
    return variables;
}

Ref<IVariableSymbolEdit> ClassTypeSymbol::FindVariable(std::string_view property)
{
    // Each call makes a new variable object, or gives null if the system type has no such
    // property. The symbol must be owned by a shared pointer, as shared_from_this requires.
    auto const* const row = FindProperty(systemType, property);
    return row ? std::make_shared<PropertyVariable>(shared_from_this(), *row) : nullptr;
}

Ref<IVariableSymbolEdit> ClassTypeSymbol::FindVariable(PropertyWord property)
{
    auto const* const row = FindProperty(systemType, property);
    return row ? std::make_shared<PropertyVariable>(shared_from_this(), *row) : nullptr;
}

std::string_view ClassTypeSymbol::GetPropertyText(PropertyWord property)
{
    auto const* const row = FindProperty(systemType, property);
    return row ? GetValueText(*row) : std::string_view();
}

// Values

void ClassTypeSymbol::LoadValues()
{
    if (!valuesLoaded)
        ReadValues();
}

void ClassTypeSymbol::ReadValues()
{
    auto const maker = server.lock();
    // System classes and types without properties have no values to read. They still go through
    // FindAncestor, which marks the values as loaded, so this is not tried again.
    bool const hasValues = ref.isDeveloper() && !PropertiesOf(systemType).empty();
    auto const instance = maker && hasValues ? vmCreateDefaultInstance(maker->GetRuntime(), ref) : nullptr;
    if (instance)
        ApplyInstanceValues(*instance);
    else
        FindAncestor();
}

// Once: from now on the symbol has its own values, and the ancestor's symbol all others.
void ClassTypeSymbol::FindAncestor()
{
    // The flag is set before anything else happens. ApplyInstanceValues later calls methods that
    // begin with LoadValues, and these would start the reading again if it were still false.
    if (std::exchange(valuesLoaded, true) || !ref.isDeveloper())
        return;
    auto const direct = GetAncestorType();
    // A system class does not become the ancestor here: its values are the default texts of the
    // property rows.
    ancestor = direct && direct->ref.isDeveloper() ? direct : nullptr;
}

std::string_view ClassTypeSymbol::InheritedText(PropertyRow const& property) const
{
    return ancestor ? ancestor->GetValueText(property) : property.defaultText;
}

std::string_view ClassTypeSymbol::GetValueText(PropertyRow const& property)
{
    // The returned view points to text that is kept elsewhere, here or further up, so it should
    // not be held across a later store.
    LoadValues();
    auto const* const own = values.Find(property);
    return own ? std::string_view(*own) : InheritedText(property);
}

PropertyValues const& ClassTypeSymbol::GetChangedValues()
{
    LoadValues();
    return values;
}

void ClassTypeSymbol::StoreValueText(PropertyRow const& property, std::string_view text)
{
    // Loading comes first for two reasons: the comparison below needs the ancestor, and the
    // loading itself can reset the edited mark.
    LoadValues();
    edited = true;
    // A text equal to the inherited one is no difference, so the own value goes. If the ancestor
    // has a width of 100 and this symbol 250, storing 100 removes the 250, and later changes of
    // the ancestor show through again.
    if (text == InheritedText(property))
        values.Remove(property);
    else
        values.Set(property, text);
}

void ClassTypeSymbol::TellListeners(IVariableSymbol const& variable)
{
    listeners.Tell([&](IValueListener& listener) { listener.OnValueChanged(variable); });
}

// Those in which the variables differ from the system class, by field number.
std::vector<PropertyRow const*> ClassTypeSymbol::ChangedProperties()
{
    LoadValues();
    // Collects the whole chain of ancestors. If they changed fields 2 and 5 and this symbol 5 and
    // 3, the result is 2, 3, 5; the sorting puts equal rows side by side, which std::unique needs.
    auto changed = ancestor ? ancestor->ChangedProperties() : std::vector<PropertyRow const*>();
    for (auto const& value : values)
        changed.push_back(value.property);
    std::ranges::sort(changed, {}, &PropertyRow::field);
    changed.erase(std::unique(changed.begin(), changed.end()), changed.end());
    return changed;
}

// Of a class that is made from one of the system. There is nothing yet that they could change.
void ClassTypeSymbol::AddValues(Instance const& instance)
{
    for (auto const& [field, value] : vmGetChangedFields(instance)) {
        auto const& property = *FindPropertyByField(systemType, field);
        // Values without a text form, and those equal to the default, are not kept as differences.
        if (auto text = ValueToText(property.type, *value); text && *text != property.defaultText)
            values.Add(property, std::move(*text));
    }
}

void ClassTypeSymbol::ApplyInstanceValues(Instance const& instance)
{
    // Must be read before FindAncestor, which sets the flag. On the first reading nobody is told
    // of the values, as they are no change.
    bool const isFirstTime = !valuesLoaded;
    FindAncestor();
    if (isFirstTime && !ancestor)
        return AddValues(instance);
    // The instance lists its differences from the system class, not from the ancestor. A property
    // that was changed here or above but is absent from that list is back at its default. With a
    // default width of 100 and an ancestor at 200, an instance that does not list the width gets
    // 100 as its own value.
    auto onlyHere = ChangedProperties();
    std::vector<std::pair<PropertyRow const*, std::string>> texts;
    for (auto const& [field, value] : vmGetChangedFields(instance)) {
        auto const* const property = FindPropertyByField(systemType, field);
        std::erase(onlyHere, property);
        if (auto text = ValueToText(property->type, *value))
            texts.emplace_back(property, std::move(*text));
    }
    for (auto const* const property : onlyHere)
        texts.emplace_back(property, property->defaultText);

    auto* const services = GetServices();
    // What comes from the runtime is no step of the user, so the undo manager must not record it
    // while listeners react.
    UndoSuspension const unrecorded(services ? services->GetService<UndoManager>() : nullptr);
    for (auto const& [property, text] : texts) {
        // Equal texts are passed over, so listeners hear of real changes alone.
        if (text == GetValueText(*property))
            continue;
        StoreValueText(*property, text);
        if (!isFirstTime && !listeners.IsEmpty())
            TellListeners(PropertyVariable(shared_from_this(), *property));
    }
    // StoreValueText has set the mark, but these values are what the runtime already has.
    edited = false;
}

void ClassTypeSymbol::SetValues(PropertyValues const& others)
{
    auto* const services = GetServices();
    UndoSuspension const unrecorded(services ? services->GetService<UndoManager>() : nullptr);
    // Goes by name, so values can come from a symbol of another system type; properties that this
    // type lacks are passed over.
    for (auto const& [property, text] : others)
        if (auto const variable = FindVariable(property->name))
            variable->SetValueText(text);
}

// What is declared

static AttributeSet MarksOf(VariableDescriptor const& variable, std::string_view scopeWord)
{
    AttributeSet marks;
    // An instance variable is marked as such whatever scope word is given. The access marks below
    // are set just where they depart from the usual: with public reading and private writing, the
    // write mark is set and the read mark is not.
    marks.Set(Mark::ScopeQualifier, variable.instance ? MarkValue::Instance : scopeWord);
    if (variable.indirect)
        marks.Set(Mark::IsIndirect, MarkValue::True);
    if (variable.constant)
        marks.Set(Mark::IsConstant, MarkValue::True);
    marks.Set(Mark::IsInherited, variable.inherited ? MarkValue::True : MarkValue::False);
    if (variable.access != Access::System)
        marks.Set(Mark::AccessQualifier, AccessWord(variable.access));
    if (variable.writeAccess != Access::Public)
        marks.Set(Mark::AccessWriteModifier, std::string(AccessWord(variable.writeAccess)) + "_write");
    if (variable.readAccess != Access::Public)
        marks.Set(Mark::AccessReadModifier, std::string(AccessWord(variable.readAccess)) + "_read");
    if (variable.name.starts_with("__"))
        marks.Set(Mark::Hidden, MarkValue::True);
    return marks;
}

std::vector<Ref<IVariableSymbol>> ClassTypeSymbol::EnumVariables()
{
    std::vector<Ref<IVariableSymbol>> variables;
    auto const maker = server.lock();
    if (!maker)
        return variables;
    auto& runtime = maker->GetRuntime();
    auto const instance = vmCreateDefaultInstance(runtime, ref);
    // In the default instance the values of the variables follow those of the properties: with 40
    // properties, the first variable has index 40.
    auto field = static_cast<int>(PropertiesOf(systemType).size()); // of the first variable
    NameMap<bool> known;
    auto const add = [&](VariableScope scope, std::string_view scopeWord) {
        for (auto const& variable : vmGetVariableList(runtime, ref, scope)) {
            // The index must advance before the filter below. If a skipped variable did not count,
            // each one after it would show its neighbour's value.
            auto const value = variable.instance && instance ? vmGetValue(*instance, field++) : Value();
            // The first variable of a name wins, so one of the instance hides a shared or global
            // one listed later.
            if (!variable.type || FindProperty(systemType, variable.name)
                || !known.emplace(variable.name, true).second)
                continue;
            auto text = value.IsMissing() ? std::nullopt : ValueToText(variable.type.cls, value);
            variables.push_back(std::make_shared<DeclaredVariable>(shared_from_this(), variable.type,
                variable.isArray, variable.name, MarksOf(variable, scopeWord), text.value_or("")));
        }
    };
    add(VariableScope::instance, MarkValue::Field);
    add(VariableScope::shared, MarkValue::Shared);
    // Global variables are listed with the application object alone.
    if (ref == maker->GetServices().GetService<Environment>()->applicationObject)
        add(VariableScope::global, MarkValue::Global);
    return variables;
}

std::vector<Ref<IRoutineSymbol>> ClassTypeSymbol::EnumRoutines()
{
    std::vector<Ref<IRoutineSymbol>> routines;
    auto const maker = server.lock();
    if (!maker)
        return routines;
    auto& runtime = maker->GetRuntime();
    auto const add = [&](RoutineKind kind, ScriptPrototype prototype) {
        routines.push_back(
            std::make_shared<RoutineDescription>(shared_from_this(), kind, std::move(prototype)));
    };
    for (auto const id : vmGetFunctionTable(runtime, ref))
        if (auto prototype = vmGetScriptPrototype(runtime, ref, id);
            !prototype.inherited && !prototype.name.empty())
            add(RoutineKind::function, std::move(prototype));
    for (auto const& event : vmGetEventList(runtime, ref))
        if (event.declaredBy == ref && event.id != createEvent && event.id != destroyEvent)
            add(RoutineKind::event, vmGetScriptPrototype(runtime, ref, event.id));
    // Own routines come before those of the ancestors, nearest class first. FindEvent relies on
    // this order.
    if (auto const inherited = GetAncestorType())
        std::ranges::move(inherited->EnumRoutines(), std::back_inserter(routines));
    return routines;
}

std::vector<Ref<IRoutineSymbol>> ClassTypeSymbol::EnumFunctionsByName(std::string_view functionName)
{
    auto functions = EnumRoutines();
    // Keeps all functions of the name, both overloads and the versions of ancestors.
    std::erase_if(functions, [&](auto const& routine) {
        return routine->GetKind() != RoutineKind::function || !SameName(routine->GetName(), functionName);
    });
    return functions;
}

Ref<IRoutineSymbol> ClassTypeSymbol::FindEvent(std::string_view eventName)
{
    // The first match is the one declared nearest to this class. Create and destroy events are
    // never found, as EnumRoutines leaves them out.
    for (auto const& routine : EnumRoutines())
        if (routine->GetKind() == RoutineKind::event && SameName(routine->GetName(), eventName))
            return routine;
    return nullptr;
}
