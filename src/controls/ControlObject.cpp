/*
 * Keeps a painted object in step with the symbol of its class. Setters write to the symbol's
 * variables and not to the object; the symbol then reports the change to its listeners, this
 * object among them, and OnValueChanged marks the host as modified and calls the hook of the
 * derived class. The attribute block starts as a copy of the class's attributes and is kept up to
 * date by such reports. Questions about ancestry go to the runtime, and those about the tree
 * follow the parent pointers.
 */
#include "controls/ControlObject.h"

#include "controls/ControlHost.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/development/UndoManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Orphans.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/runtime/controls/AttributeBlock.h"
#include "symbols/SymbolAttributeServer.h"

// The block is declared before the reference to it in the class, so it exists when attributes is
// bound.
ControlObject::ControlObject(ControlHost& painter, ClassRef ref, AttributeBlock first)
    : block(std::make_unique<AttributeBlock>(std::move(first)))
    , host(painter)
    , attributes(*block)
    , symbol(painter.services.GetService<SymbolAttributeServer>()->GetClassType(ref))
{
    attributes.classInfo = nullptr; // thousands of objects would keep theirs for nothing
    // From here on changes of the class arrive at this object, so the destructor has to end it:
    // the symbol can outlive the object.
    symbol->Advise(*this);
    bool const isMainClass = !vmGetEnclosingClass(GetRuntime(), ref);
    if (isMainClass) // some windows draw it
        attributes.name = ShownName(attributes.name);
    // A claim is taken just for an object that the painted entry declares, that is not the main
    // class and that has a developer's class as ancestor. Members inside a placed user object get
    // none of their own. For the others the empty reference skips the claim.
    bool const isPlacedHere = IsDeclaredHere() && !isMainClass;
    if (auto const userObject = isPlacedHere ? vmUserAncestor(GetRuntime(), ref) : ClassRef())
        userObjectClaim = EntryClaim::Make(GetRuntime(), host.claims, userObject.entry, Claim::use);
}

ControlObject::~ControlObject() { symbol->Unadvise(*this); }

TypeCode ControlObject::GetTypeCode() const { return attributes.typeCode; }

bool ControlObject::IsVisible() const { return attributes.style & WS_VISIBLE; }

Runtime& ControlObject::GetRuntime() const { return host.services.GetService<Environment>()->runtime; }

UndoManager* ControlObject::GetUndoManager() const { return host.services.GetService<UndoManager>(); }

// Null for the main object and for the last child. The position is meaningful only while there is
// a parent, hence the test before it is used.
ControlObject* ControlObject::GetNext() const
{
    return parent && std::next(position) != parent->children.end() ? std::next(position)->get() : nullptr;
}

// Climbs from the other object towards the main one. It ends at this object, which gives true,
// also when both are the same, or past the top with null, which gives false.
bool ControlObject::Holds(ControlObject const& other) const
{
    auto const* inside = &other;
    while (inside && inside != this)
        inside = inside->parent;
    return inside;
}

bool ControlObject::IsMainObject() const { return host.mainObject == this; }

bool ControlObject::IsDeclaredHere() const { return host.Edits(GetClassRef().entry); }

bool ControlObject::IsInherited() const { return vmIsInheritedMember(GetRuntime(), GetClassRef()); }

bool ControlObject::HasUserAncestor() const
{
    return static_cast<bool>(vmUserAncestor(GetRuntime(), GetClassRef()));
}

bool ControlObject::LacksAncestor() const { return vmLacksAncestor(GetRuntime(), GetClassRef()); }

bool ControlObject::IsLostContainer() const { return vmIsLostContainer(GetRuntime(), GetClassRef()); }

bool ControlObject::IsTabPage() const { return parent && parent->GetTypeCode() == SystemType::Tab; }

bool ControlObject::IsVisualUserObject() const
{
    return IsMainObject() && DescendsFrom(GetTypeCode(), SystemType::SurfaceObject);
}

bool ControlObject::HasLockedLayout() const
{
    switch (GetTypeCode()) {
    case SystemType::Window:
    case SystemType::Tab:
    case SystemType::GridsheetObject:
        return false;
    case SystemType::UserObject:
        return GetPropertyLong(Property::ObjectType) != 0;
    default:
        return true;
    }
}

// A kind without the property and a variable without a value both read as 0, so callers who must
// tell these apart have to ask the symbol.
int ControlObject::GetPropertyLong(PropertyWord property) const
{
    auto const variable = symbol->FindVariable(property);
    return variable ? variable->GetInt().value_or(0) : 0;
}

std::string ControlObject::GetPropertyText(PropertyWord property) const
{
    auto const variable = symbol->FindVariable(property);
    return variable ? variable->GetValueText() : std::string();
}

// Does nothing when the class has no such variable. Code that sets a whole row of properties, such
// as SetFont, can therefore run on kinds that lack some of them.
void ControlObject::SetPropertyLong(PropertyWord property, int value)
{
    if (auto const variable = symbol->FindVariable(property))
        variable->SetInt(value);
}

void ControlObject::SetPropertyText(PropertyWord property, std::string_view text)
{
    if (auto const variable = symbol->FindVariable(property))
        variable->SetValueText(text);
}

// The symbol decides first. When it refuses, the host is not marked as modified and nobody is
// notified. No undo step is made here; RenameAsStep adds one.
bool ControlObject::Rename(std::string_view newName)
{
    if (!symbol->SetName(newName))
        return false;
    host.SetModified();
    if (auto* const hub = host.services.GetService<NotificationHub>())
        hub->Notify(NotifyCode::NamesChanged);
    host.ResetStatusLine();
    return true;
}

// An inherited cb_ok in a window that descends from w_base reads w_base::cb_ok. The prefix is the
// direct ancestor of the painted object, even if the control was declared further up.
std::string ControlObject::GetQualifiedName() const
{
    auto& runtime = GetRuntime();
    return IsInherited()
        ? vmGetClassName(runtime, vmGetAncestorClass(runtime, host.mainObject->GetClassRef()))
            + "::" + GetName()
        : GetName();
}

bool ControlObject::IsNameFixed() const { return IsInherited() || LacksAncestor(); }

std::optional<std::string> ControlObject::MakeName(std::string_view typed)
{
    return host.VerifyObjectName(*this, typed) ? std::optional<std::string>(typed) : std::nullopt;
}

void ControlObject::OnTypeNameChanged(ITypeSymbol const&)
{
    attributes.name = IsMainObject() ? ShownName(GetName()) : GetName();
}

void ControlObject::OnValueChanged(IVariableSymbol const& variable)
{
    // What is not recorded is no change by the developer: the class was read again.
    if (auto const* const undo = GetUndoManager(); !undo || !undo->IsSuspended())
        host.SetModified();
    // Runs in either case, so the object follows its class even while recording is suspended.
    OnPropertyChanged(variable);
}
