#pragma once

#include "foundation/WindowObjectBase.h"
#include "symbols/ClassTypeSymbol.h"

#include <list>
#include <memory>

class ControlHost;
class EntryClaim;
class PropertyEntry;
class PropertyList;
class UndoManager;
struct AttributeBlock;

// An object that a painter shows and edits: the window or user object itself, a control on it, or a
// non-visual object. Its properties are the variables of its class symbol, and that is what is saved. The
// attribute block and the window follow them.
//
// Its owner keeps it in one place in memory, so that undo units and other objects may refer to it.
class ControlObject
    : public WindowObjectBase
    , private IValueListener {
public:
    // The class is the object's own one in the painted entry. The block may come from an instance of its
    // ancestor.
    ControlObject(ControlHost&, ClassRef, AttributeBlock);
    ~ControlObject() override;

    // What it is
    TypeCode GetTypeCode() const;
    ClassRef GetClassRef() const { return symbol->GetTypeRef(); }
    std::string GetName() const { return symbol->GetName(); }
    ClassTypeSymbol& GetSymbol() const { return *symbol; }
    AttributeBlock const& GetAttributes() const { return attributes; }

    bool IsMainObject() const;
    bool IsDeclaredHere() const; // else it lies in a placed user object: not selected, named or written
    bool IsInherited() const; // declared by an ancestor of the painted object
    bool HasUserAncestor() const; // placed from a developer's class
    bool LacksAncestor() const; // its class is missing: it can be selected and deleted, nothing else
    bool IsLostContainer() const; // the ancestor has it no longer: it takes nothing more, and never runs
    bool IsTabPage() const;
    bool IsVisible() const;
    // Of a main object
    bool IsVisualUserObject() const; // its X and Y mean nothing
    bool HasLockedLayout() const; // a control, an external or a non-visual object: nothing is placed on it

    // The tree of the painted object, which its control list keeps.
    using Children = std::list<std::unique_ptr<ControlObject>>;
    ControlObject* parent = nullptr; // the container; null for the main object
    Children const& GetChildren() const { return children; }
    ControlObject* GetNext() const; // among the children of its parent
    bool Holds(ControlObject const&) const; // itself as well

    // The variables of its class. Each change is recorded, and this object follows it like everybody else.
    int GetPropertyLong(PropertyWord) const; // yes is 1, a word of an enumerated type its number
    std::string GetPropertyText(PropertyWord) const;
    void SetPropertyLong(PropertyWord, int);
    void SetPropertyText(PropertyWord, std::string_view);
    virtual void InitDefaults() { } // what a newly placed object takes from the style bar

    // Round several changes of place and size: the object moves once, and undo does the same.
    virtual void BeginPropertyChange() { }
    virtual void EndPropertyChange() { }

    [[nodiscard]] bool Rename(std::string_view); // false: refused, and nothing has changed
    std::string GetQualifiedName() const; // of an inherited object with that of the painted one's ancestor
    virtual bool IsNameFixed() const; // the developer cannot give it another one
    // The name that the object can have for what was typed. None: refused, and the developer knows why.
    virtual std::optional<std::string> MakeName(std::string_view typed);
    UndoManager* GetUndoManager() const;

    // The window on the surface, under that of the container. False: it has none.
    virtual bool CreateControlWindow(Window) { return false; }
    virtual void DestroyControlWindow() { }
    virtual void ShowOrHide() { } // by its visibility, or whether invisible controls are shown
    // Of a tab, which shows one page at a time, with a label for each.
    virtual void ArrangePages() { } // they have come, gone or changed
    virtual void ShowPage(ControlObject const&) { }

    // The property list shows the object, alone or with others. It tells when the developer has changed an
    // entry that is no variable, or pressed its button.
    enum class Shown { alone, withOthers };
    virtual void GetProperties(PropertyList&, Shown) { }
    virtual void SetProperty(PropertyEntry&) { }
    virtual void OnCommand(PropertyEntry&) { }

private:
    // Kept apart: most who know the object need not know what a block holds.
    std::unique_ptr<AttributeBlock> const block;

protected:
    Runtime& GetRuntime() const;

    virtual void OnPropertyChanged(IVariableSymbol const&) { }
    void OnTypeNameChanged(ITypeSymbol const&) override;

    ControlHost& host;
    AttributeBlock& attributes;

private:
    friend class ControlList;

    void OnValueChanged(IVariableSymbol const&) override;

    Ref<ClassTypeSymbol> const symbol;
    std::unique_ptr<EntryClaim> userObjectClaim; // what it was placed from stays as it is
    Children children;
    Children::iterator position; // among those of its parent
};
