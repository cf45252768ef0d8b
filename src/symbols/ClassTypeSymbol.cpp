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

Ref<ClassTypeSymbol> ClassTypeSymbol::GetRelatedType(ClassRef (*relative)(Runtime&, ClassRef)) const
{
    auto const maker = server.lock();
    return maker ? maker->GetClassType(relative(maker->GetRuntime(), ref)) : nullptr;
}

Ref<ClassTypeSymbol> ClassTypeSymbol::GetAncestorType() const { return GetRelatedType(vmGetAncestorClass); }

Ref<ClassTypeSymbol> ClassTypeSymbol::GetEnclosingType() const { return GetRelatedType(vmGetEnclosingClass); }

bool ClassTypeSymbol::SetName(std::string_view newName)
{
    auto const maker = server.lock();
    if (!maker || newName.empty() || !vmRenameClass(maker->GetRuntime(), ref, newName))
        return false;
    // The variable through which the enclosing object holds this one follows.
    if (auto const enclosing = GetEnclosingType())
        if (auto const holder = enclosing->declared.find(name); holder != enclosing->declared.end())
            holder->second.variable->SetName(newName);
    name = newName;
    listeners.Tell([&](IValueListener& listener) { listener.OnTypeNameChanged(*this); });
    return true;
}

bool ClassTypeSymbol::Hide()
{
    static int count = 0;
    return SetName(deletedMark + formatText("deleted%08d", ++count));
}

Ref<ITypeSymbol> ClassTypeSymbol::GetMemberType(ClassRef type, bool isArray) const
{
    auto const maker = server.lock();
    Ref<ITypeSymbol> const element = maker ? maker->GetTypeByRef(type) : nullptr;
    if (!element || !isArray)
        return element;
    return std::make_shared<ArrayTypeSymbol>(element);
}

void ClassTypeSymbol::Rebind(ClassRef newRef)
{
    ref = newRef;
    auto const maker = server.lock();
    name = vmGetClassName(maker->GetRuntime(), ref);
    variablesLoaded = routinesLoaded = false;
}

// Variables

std::vector<Ref<IVariableSymbolEdit>> ClassTypeSymbol::EnumProperties()
{
    std::vector<Ref<IVariableSymbolEdit>> variables;
    for (auto const* row : PropertiesOf(systemType))
        if (row)
            variables.push_back(std::make_shared<PropertyVariable>(shared_from_this(), *row));
    return variables;
}

std::vector<Ref<IVariableSymbolEdit>> ClassTypeSymbol::EnumVariables()
{
    LoadVariables();
    std::vector<Declared const*> inOrder;
    for (auto const& [variableName, entry] : declared)
        inOrder.push_back(&entry);
    std::ranges::sort(inOrder, {}, &Declared::place);
    auto variables = EnumProperties();
    for (auto const* entry : inOrder)
        variables.push_back(entry->variable);
    return variables;
}

Ref<IVariableSymbolEdit> ClassTypeSymbol::FindVariable(std::string_view variableName)
{
    if (auto const* row = FindProperty(systemType, variableName))
        return std::make_shared<PropertyVariable>(shared_from_this(), *row);
    LoadVariables();
    auto const found = declared.find(variableName);
    return found == declared.end() ? nullptr : found->second.variable;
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

void ClassTypeSymbol::LoadVariables()
{
    auto const maker = server.lock();
    if (variablesLoaded || !maker)
        return;
    variablesLoaded = true;
    declared.clear();
    AddVariables(VariableScope::instance, MarkValue::Field);
    AddVariables(VariableScope::shared, MarkValue::Shared);
    if (ref == maker->GetServices().GetService<Environment>()->applicationObject)
        AddVariables(VariableScope::global, MarkValue::Global);
}

static void SetVariableMarks(
    AttributeSet& marks, VariableDescriptor const& variable, std::string_view scopeWord)
{
    bool const isInstance = scopeWord == MarkValue::Field && variable.instance;
    marks.Set(Mark::ScopeQualifier, isInstance ? MarkValue::Instance : scopeWord);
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
}

void ClassTypeSymbol::AddVariables(VariableScope scope, std::string_view scopeWord)
{
    auto& runtime = server.lock()->GetRuntime();
    for (auto const& variable : vmGetVariableList(runtime, ref, scope)) {
        if (!variable.type || FindProperty(systemType, variable.name))
            continue;
        AttributeSet marks;
        SetVariableMarks(marks, variable, scopeWord);
        auto symbol = std::make_shared<DeclaredVariable>(
            shared_from_this(), variable.type, variable.isArray, variable.name, std::move(marks));
        declared.try_emplace(variable.name, Declared { declared.size(), std::move(symbol) });
    }
}

bool ClassTypeSymbol::RenameVariable(DeclaredVariable const& variable, std::string_view newName)
{
    auto const found = declared.find(variable.GetName());
    if (found == declared.end() || found->second.variable.get() != &variable)
        return true; // an argument or a local variable
    auto const taken = declared.find(newName);
    if (taken != declared.end() && taken != found)
        return false;
    auto entry = declared.extract(found);
    entry.key() = newName;
    declared.insert(std::move(entry));
    return true;
}

void ClassTypeSymbol::RemoveVariable(std::string_view variableName)
{
    if (auto const found = declared.find(variableName); found != declared.end())
        declared.erase(found);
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
    bool const hasValues = ref.isDeveloper() && !PropertiesOf(systemType).empty();
    auto const instance = maker && hasValues ? vmCreateDefaultInstance(maker->GetRuntime(), ref) : nullptr;
    if (instance)
        ApplyInstanceValues(*instance);
    else
        FindAncestor();
}

void ClassTypeSymbol::FindAncestor()
{
    if (std::exchange(valuesLoaded, true) || !ref.isDeveloper())
        return;
    auto const direct = GetAncestorType();
    ancestor = direct && direct->ref.isDeveloper() ? direct : nullptr;
}

std::string_view ClassTypeSymbol::InheritedText(PropertyRow const& property) const
{
    return ancestor ? ancestor->GetValueText(property) : property.defaultText;
}

std::string_view ClassTypeSymbol::GetValueText(PropertyRow const& property)
{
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
    LoadValues();
    edited = true;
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
        if (auto text = ValueToText(property.type, *value); text && *text != property.defaultText)
            values.Add(property, std::move(*text));
    }
}

void ClassTypeSymbol::ApplyInstanceValues(Instance const& instance)
{
    bool const isFirstTime = !valuesLoaded;
    FindAncestor();
    if (isFirstTime && !ancestor)
        return AddValues(instance);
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
    UndoSuspension const unrecorded(services ? services->GetService<UndoManager>() : nullptr);
    for (auto const& [property, text] : texts) {
        if (text == GetValueText(*property))
            continue;
        StoreValueText(*property, text);
        if (!isFirstTime && !listeners.IsEmpty())
            TellListeners(PropertyVariable(shared_from_this(), *property));
    }
    edited = false;
}

void ClassTypeSymbol::SetValues(PropertyValues const& others)
{
    auto* const services = GetServices();
    UndoSuspension const unrecorded(services ? services->GetService<UndoManager>() : nullptr);
    for (auto const& [property, text] : others)
        if (auto const variable = FindVariable(property->name))
            variable->SetValueText(text);
}

// Routines

std::vector<Ref<RoutineDescription>> const& ClassTypeSymbol::EnumRoutines()
{
    auto const maker = server.lock();
    if (routinesLoaded || !maker)
        return routines;
    routinesLoaded = true;
    routines.clear();
    AddFunctions(maker->GetRuntime());
    AddEvents(maker->GetRuntime());
    if (auto const inherited = GetAncestorType())
        std::ranges::copy(inherited->EnumRoutines(), std::back_inserter(routines));
    return routines;
}

void ClassTypeSymbol::AddFunctions(Runtime& runtime)
{
    for (auto const id : vmGetFunctionTable(runtime, ref)) {
        auto prototype = vmGetScriptPrototype(runtime, ref, id);
        if (!prototype.inherited && !prototype.name.empty())
            routines.push_back(std::make_shared<RoutineDescription>(
                shared_from_this(), RoutineKind::function, std::move(prototype)));
    }
}

void ClassTypeSymbol::AddEvents(Runtime& runtime)
{
    for (auto const& event : vmGetEventList(runtime, ref))
        if (event.declaredBy == ref && event.id != createEvent && event.id != destroyEvent)
            routines.push_back(std::make_shared<RoutineDescription>(
                shared_from_this(), RoutineKind::event, vmGetScriptPrototype(runtime, ref, event.id)));
}

std::vector<Ref<RoutineDescription>> ClassTypeSymbol::EnumFunctionsByName(std::string_view functionName)
{
    std::vector<Ref<RoutineDescription>> functions;
    std::ranges::copy_if(EnumRoutines(), std::back_inserter(functions), [&](auto const& routine) {
        return routine->GetKind() == RoutineKind::function && sameName(routine->GetName(), functionName);
    });
    return functions;
}

Ref<RoutineDescription> ClassTypeSymbol::FindEvent(std::string_view eventName)
{
    auto const found = std::ranges::find_if(EnumRoutines(), [&](auto const& routine) {
        return routine->GetKind() == RoutineKind::event && sameName(routine->GetName(), eventName);
    });
    return found == routines.end() ? nullptr : *found;
}
