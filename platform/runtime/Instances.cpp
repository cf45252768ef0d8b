/*
 * Answers questions about the object that a class describes by reading the class records on each
 * call. An Instance holds just the runtime, a class reference and a system type, so a read sees
 * the store as it is then. Single values are looked up from the class towards its ancestors and
 * the nearest one wins. Lists of controls or menu items are put together the other way, from the
 * topmost developer class down, because each descendant replaces, extends and may reorder what it
 * inherits.
 */
#include "platform/runtime/Instances.h"

#include "platform/PlannedFailure.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/runtime/MenuOrder.h"
#include "platform/runtime/Variables.h"
#include "platform/source/ValueReader.h"

#include <unordered_set>

class Instance {
public:
    Instance(Runtime& owner, ClassRef ref, TypeCode code)
        : runtime(owner)
        , cls(ref)
        , type(code)
    {
    }

    ClassStore& Store() const { return runtime.classes(); }
    PropertyRow const* RowOf(int field) const { return FindPropertyByField(type, field); }

    Runtime& runtime;
    // Where each walk up the ancestors starts; it may also be a system class, and then those walks
    // end at once.
    ClassRef cls;
    TypeCode type;
};

namespace {

// Null: no class on the way up says anything of it.
Value const* FindValue(ClassStore& store, ClassRef ref, int field)
{
    // A class without a record is passed over and the walk goes on. The pointer returned leads
    // into the record itself, so it holds no longer than that record stays unchanged.
    for (; ref.isDeveloper(); ref = store.Ancestor(ref))
        if (auto const* record = store.Find(ref))
            if (auto const* value = record->FindValue(field))
                return value;
    return nullptr;
}

// Controls, pages or menu items of a class in their order.
class ObjectList {
public:
    ObjectList(ClassStore& classStore, TypeCode itemType)
        : store(classStore)
        , kind(itemType)
    {
    }

    std::vector<ClassRef> Find(ClassRef ref)
    {
        std::vector<ClassRef> line;
        // Collected from the class upwards and used from the back: for C from B from A, the line
        // is C, B, A and Inherit runs for A, B, C.
        for (; ref.isDeveloper(); ref = store.Ancestor(ref))
            line.push_back(ref);
        for (; !line.empty(); line.pop_back())
            Inherit(line.back());
        // Moves the member out while "added" stays filled, so an ObjectList serves for one Find.
        return std::move(objects);
    }

private:
    void Inherit(ClassRef ref)
    {
        auto const* classes = store.Open(ref.entry);
        auto const index = ClassEntry::IndexOf(ref.cls);
        auto const* record = classes ? classes->Find(index) : nullptr;
        if (!record)
            return;
        // The objects of a placed user object stay classes of its own entry.
        if (record->isMember || index == classes->main)
            for (auto& object : objects)
                if (object.entry == record->ancestor.entry)
                    object = store.Counterpart(ref.entry, object);
        auto const* rare = record->rare.Find();
        // The saved order goes first, then the children it does not name; "added" drops the
        // repeats. Order 5, 3 with children 3, 4, 5 gives 5, 3, 4.
        AddOwn(ref.entry, *classes, rare ? rare->order : std::vector<ClassIndex>(), index);
        AddOwn(ref.entry, *classes, classes->Children(index), index);
        // Without this the class's own objects would stay behind all inherited ones. It must come
        // after the replacement above, since Sort recognises only references that carry this
        // entry.
        if (rare && rare->isWholeOrder)
            Sort(ref.entry, rare->order);
        // Must precede OrderItems, which uses the record of each item without a test.
        std::erase_if(objects, [](auto const& object) { return !object; });
        if (kind == SystemType::Menu && store.Ancestor(store.MainClass(ref.entry)).isDeveloper())
            OrderItems();
    }

    void OrderItems()
    {
        int const shiftField = FindProperty(SystemType::Menu, Property::ShiftToRight)->field;
        OrderMenuItems(
            objects, [&](ClassRef item) { return store.Find(item)->isMember; },
            [&](ClassRef item) {
                // The search includes the item's own ancestors, so an inherited shift counts too;
                // a value set nowhere means not shifted.
                auto const* const shifted = FindValue(store, item, shiftField);
                return shifted && shifted->Integer() != 0;
            });
    }

    // Takes only objects that lie directly in the enclosing class, as a saved order may name
    // others. Indexes without a record are passed over.
    void AddOwn(
        EntryId entry, ClassEntry const& classes, std::span<ClassIndex const> indexes, ClassIndex enclosing)
    {
        for (auto const index : indexes) {
            auto const* record = classes.Find(index);
            if (!record || (record->isMember && !record->IsLostContainer()) || !record->IsShown()
                || record->enclosing != enclosing || !Fits(*record))
                continue;
            ClassRef const ref { entry, ClassEntry::NumberOf(index) };
            if (added.insert(ref).second)
                objects.push_back(ref);
        }
    }

    // Nobody knows of what kind a control is whose class is missing: it stays where it was put.
    bool Fits(ClassRecord const& record) const
    {
        auto const type = store.SystemType(record.ancestor);
        bool const isUnknown = type == SystemType::VisualControl
            && (record.lacksAncestor || store.LacksAncestor(record.ancestor));
        // The second test is turned round: a control known only as VisualControl does not descend
        // from a narrower kind, but is accepted if that kind descends from VisualControl.
        return DescendsFrom(type, kind) || (isUnknown && DescendsFrom(kind, type));
    }

    void Sort(EntryId entry, std::vector<ClassIndex> const& order)
    {
        std::unordered_map<ClassRef, std::size_t> places;
        for (auto const index : order)
            places.emplace(ClassRef { entry, ClassEntry::NumberOf(index) }, places.size());
        // Objects that the order does not name all get the same last place, and the stable sort
        // keeps them as they were: order 7, 2 turns 2, 9, 7 into 7, 2, 9.
        std::ranges::stable_sort(objects, {}, [&](auto const& object) {
            auto const found = places.find(object);
            return found == places.end() ? places.size() : found->second;
        });
    }

    ClassStore& store;
    TypeCode kind;
    std::vector<ClassRef> objects;
    std::unordered_set<ClassRef> added;
};

Value ReadInitialValue(VariableDeclaration const& variable)
{
    auto const type = FindSystemType(variable.type);
    TokenReader reader(variable.initialValue);
    Value value;
    // When the type is unknown or the text cannot be read, the result is a fresh empty Value,
    // whatever the reader had already stored.
    return type != ClassRef::unknown && ReadValue(reader, type, !variable.bounds.empty(), value) ? value
                                                                                                 : Value();
}

Value GetVariableValue(Instance const& instance, std::size_t place)
{
    auto& store = instance.Store();
    auto const variables = FindInstanceVariables(store, instance.cls);
    if (place >= variables.size())
        return {};
    auto const& variable = *variables[place].variable;
    // Stops before the owner, whose own value stands in the declaration; only classes below it can
    // hold an override, and the nearest is taken.
    for (auto ref = instance.cls; ref.isDeveloper() && ref != variables[place].owner;
         ref = store.Ancestor(ref))
        if (auto const* rare = store.Find(ref)->rare.Find())
            if (auto const found = rare->variableValues.find(variable.name);
                found != rare->variableValues.end())
                return found->second;
    return ReadInitialValue(variable);
}

}

Ref<Instance> vmCreateDefaultInstance(Runtime& runtime, ClassRef ref)
{
    if (FailsByPlan())
        return {};
    auto& store = runtime.classes();
    auto const* record = store.Find(ref);
    // These tests are for developer classes only; a system class passes without a record.
    if (ref.isDeveloper() && (!record || record->isOrphan || !store.HasAllParts(ref.entry)))
        return nullptr;
    auto const type = store.SystemType(ref);
    return FindSystemClass(type) ? std::make_shared<Instance>(runtime, ref, type) : nullptr;
}

ClassRef vmGetInstanceClass(Instance const& instance) { return instance.cls; }

ClassRef vmFindCounterpart(Runtime& runtime, EntryId entry, Instance const& instance)
{
    return instance.cls.isDeveloper() ? runtime.classes().Counterpart(entry, instance.cls) : ClassRef();
}

Value vmGetValue(Instance const& instance, int field)
{
    auto const* row = instance.RowOf(field);
    if (!row) {
        // Variables are numbered on from the properties: with 40 properties, field 42 is the
        // variable at place 2. A number outside both ranges gives an empty Value.
        auto const count = static_cast<int>(PropertiesOf(instance.type).size());
        return field >= count ? GetVariableValue(instance, static_cast<std::size_t>(field - count)) : Value();
    }
    // Such a list yields only its length, as that many empty values; the objects themselves come
    // from vmGetArrayField.
    if (row->isList && !row->IsSaved())
        return std::vector<Value>(vmGetArrayField(instance, field).size());
    auto const* const value = FindValue(instance.Store(), instance.cls, field);
    return value ? *value : DefaultValue(*row);
}

std::vector<Ref<Instance>> vmGetArrayField(Instance const& instance, int field)
{
    auto const* row = instance.RowOf(field);
    // A saved list is an ordinary value, which vmGetValue returns, so there are no objects to make
    // for it.
    if (!row || row->IsSaved())
        return {};
    std::vector<Ref<Instance>> objects;
    for (auto const ref :
        row->isList ? ObjectList(instance.Store(), row->type).Find(instance.cls) : std::vector<ClassRef>())
        objects.push_back(
            std::make_shared<Instance>(instance.runtime, ref, instance.Store().SystemType(ref)));
    return objects;
}

std::vector<ChangedField> vmGetChangedFields(Instance const& instance)
{
    std::vector<ChangedField> fields;
    for (auto ref = instance.cls; ref.isDeveloper(); ref = instance.Store().Ancestor(ref))
        if (auto const* record = instance.Store().Find(ref)) {
            auto const nearer = std::ssize(fields);
            fields.reserve(fields.size() + record->values.size());
            for (auto const& [field, value] : record->values)
                fields.push_back({ field, &value });
            // Both runs must already be sorted by field. For equal fields the merge keeps the
            // nearer class's first, which the removal below relies on: 3, 8 merged with an
            // ancestor's 3, 5 gives 3, 3, 5, 8, and the second 3 goes.
            std::ranges::inplace_merge(fields, fields.begin() + nearer, {}, &ChangedField::field);
        }
    // That of the nearest class comes first.
    auto const hidden = std::ranges::unique(fields, {}, &ChangedField::field);
    fields.erase(hidden.begin(), hidden.end());
    return fields;
}

void vmFillClassAttributes(Runtime& runtime, ClassRef ref, AttributeSet& attributes)
{
    std::vector<ClassRecord const*> line;
    for (; ref.isDeveloper(); ref = runtime.classes().Ancestor(ref))
        if (auto const* record = runtime.classes().Find(ref); record && record->rare.Find())
            line.push_back(record);
    // From the topmost ancestor down, so that the class's own descriptors are set last.
    for (; !line.empty(); line.pop_back())
        for (auto const& [name, value] : line.back()->rare.Find()->descriptors)
            attributes.Set(name, value);
}
