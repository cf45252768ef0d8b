#pragma once

#include "platform/Ref.h"
#include "platform/runtime/Scripts.h"
#include "platform/windows/Types.h"

#include <cassert>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

class ITypeSymbol;
class MenuItem; // the library's, as is the menu: the hub only passes them on
class PropertyList;
struct PropertyPage;
class PropertySink;
struct LineMark;

// What painter and views tell and ask each other. The comment names the record that goes with a code.
// Texts without a further word are view codes.
enum class NotifyCode : std::uint32_t {
    OpenScript = 0, // ScriptLocation
    StartNew, // NewScript
    AskSelection, // EditingChoices
    SetStructureOwner, // StructureOwner

    InsertStatement = 200, // std::string: a statement
    AskSqlWindow, // Window: the answer
    GoToLine, // int
    NewPrototype, // NewPrototypeRequest
    EndTyping,
    MakeOptionsPage, // OptionsPage
    LineMarkChanged, // LineMarkChange
    DescribeHeldObject, // PainterOpenRequest
    GiveText, // ScriptText
    FunctionsRenumbered, // ClassRef
    LayoutQuestionOver,
    OpenDropDown, // int: the command
    EditorSettingsChanged, // EditorEvent
    ScriptViewClosed,
    BeforeUndo,
    IsNewFunctionEdited,

    AskEditingState = 400, // EditingState
    ApplyNow, // ApplyRequest
    ApplyHint, // int
    ForgetEditorUndo,
    KeepText, // KeptText
    FunctionNamed, // FunctionName
    CompletionOptionsChanged,
    SaveAsBracket, // bool: true begins, false ends
    OpenRequestedFunction,
    ReloadScript,
    FunctionStored,
    Closing, // bool

    RefreshList = 500, // ListRefresh
    ScriptDeleted, // ScriptLocation
    IsOpenElsewhere, // ScriptLocation
    StartDuplicate, // std::string
    ObjectSelected, // ClassRef
    AskObject, // ClassRef: the answer
    PrototypeApplied, // AppliedPrototype
    Changed,
    AskShownClass, // ClassRef: the answer
    RefreshSameList, // ListRefresh

    MenuItemAdded = 600, // MenuItem
    MenuItemDeleted, // MenuItem
    MenuItemChanged, // MenuItemChange
    MenuItemMoved, // MenuItemMove
    MenuItemSelected, // MenuItemSelection
    ShowMenu, // MenuObject
    ReleaseMenu, // MenuObject
    MenuCommandRan,
    CurrentMenuItem, // MenuItem
    MenuItemTypeChanged,
    MenuRedraw, // bool
    ObjectReplaced, // ClassRef: the new one

    CreateStructure = 700, // StructureDefinition

    NamesChanged = 800,
    SelectionShown = 900,
    NonVisualsChanged = 1000,
    CreateNonVisual, // std::string: class name

    ShowProperties = 0x70000020, // Ref<ITypeSymbol>
    ShowPropertiesOf = 0x70000024, // std::vector<Ref<ITypeSymbol>>
    FillProperties, // PropertiesRequest
    ActiveViewClosed = 0x70000030,
    ViewActivated, // std::string
    RefreshCommandStates,
    RunCommand, // Command
    KeepViewText, // std::string: a text
    CommandStates, // CommandStateTable
    IsViewOpen, // std::string
    CommandOwnerClosed, // std::string
    BeforeSave, // SaveNotice
    AfterSave, // SaveNotice, with the new references
    ActivateView = 0x70000040, // std::string
    LayoutChanging = 0x70000042,
    LayoutChanged,
    CommitEdits,
    TypingChanged, // bool: a value is being typed that nobody has taken over yet
};

// Leads to the record of one notification; whoever answers a question writes into it.
class Notice {
public:
    Notice(std::nullptr_t = nullptr) { }
    template<class Record>
    Notice(Record* given)
        : record(given)
        , type(&typeid(Record))
    {
    }
    template<class Record>
    requires(!std::is_reference_v<Record> && !std::is_pointer_v<Record> && !std::is_same_v<Record, Notice>)
        Notice(Record&& temporary)
        : Notice(&temporary)
    {
    }

    explicit operator bool() const { return record; }
    // The type is the one that stands beside the code above.
    template<class Record>
    Record& As() const
    {
        assert(record && *type == typeid(Record));
        return *static_cast<Record*>(record);
    }

private:
    void* record = nullptr;
    std::type_info const* type = nullptr;
};

// Scripts

struct ScriptLocation {
    ClassRef object;
    ScriptId script = noScript;
    // 0 event, 1 and 2 function, 3 global, 4 shared, 5 instance variables, 6 local and 7 global external
    // functions, 9 structure
    int kind = 0;
    std::string text, viewCode, name, library; // text: event or prototype text
    int painterKind = 0;
    int context = 0;
    bool isNew = false, quiet = false;
};

struct NewScript {
    std::string viewCode;
    int kind = 0; // 0 event, 1 and 2 function
};

struct NewPrototypeRequest {
    int kind = 1; // 1 event, 2 function
    int scriptKind = 0;
    int context = 0;
    bool clearText = false;
};

struct AppliedPrototype {
    ClassRef object;
    ScriptId script = noScript, previous = noScript; // noScript: it is gone, or new
};

struct ScriptText {
    ClassRef object;
    ScriptId script = noScript;
    std::string text;
};

struct ApplyRequest {
    ClassRef object;
    ScriptId script = noScript;
    int value = 0;
    bool force = false;
};

struct FunctionName {
    std::string name, library;
    bool isNew = false;
};

struct KeptText {
    std::string text;
    bool kept = false; // answer
};

struct LineMarkChange {
    enum Kind { Added, Removed, Enabled, Disabled };
    Window sender;
    LineMark const* mark = nullptr;
    Kind kind = Added;
};

// Editing

struct EditingChoices { // answer
    bool canCut = false, canCopy = false, canDelete = false;
    int lastEdit = 0, lastEditValue = 0;
};

struct EditingState { // answer
    bool modified = false, searchBusy = false, canUndo = false, hasSelection = false;
    std::string searchText;
    int lineCount = 0;
};

struct OptionsPage {
    int page = 0; // 0 to 2
    PropertyPage* made = nullptr; // answer
};

struct Command {
    int id = 0;
    Window control;
    int notification = 0;
};

// How those who serve commands tell the painter what can be done. A later state of a command replaces the one
// before.
struct CommandStateTable {
    enum State {
        Enabled = 1,
        Disabled = 2,
        Checked = 4,
        Unchecked = 8
    }; // Checked: or the first of two texts
    struct Entry {
        int command = 0, state = 0;
        friend bool operator==(Entry, Entry) = default;
    };
    std::vector<Entry> states;

    void Add(int command, bool enabled) { states.push_back({ command, enabled ? Enabled : Disabled }); }
    void Add(int command, bool enabled, bool checked)
    {
        Add(command, enabled);
        states.back().state |= checked ? Checked : Unchecked;
    }
    void DisableAll()
    {
        for (Entry& entry : states)
            entry.state = Disabled;
    }
    friend bool operator==(CommandStateTable const&, CommandStateTable const&) = default;
};

// Objects

struct StructureOwner {
    int painterKind = 0;
    ClassRef object;
};

struct StructureDefinition {
    std::string name;
    std::vector<std::pair<std::string, std::string>> variables; // type, name
};

struct ListRefresh {
    std::string viewCode;
    ClassRef object;
    bool onlyIfChanged = false; // only if the list shows another class
};

struct PropertiesRequest {
    ITypeSymbol* object = nullptr;
    PropertyList* list = nullptr;
    Ref<PropertySink> sink; // answer: is told what the developer changes. The list does not keep it alive
    std::string title; // answer: of an object that has no name of its own yet
};

struct SaveNotice {
    bool wasUntitled = false, saveAs = false;
    EntryId entry;
    ClassRef object;
    std::string name, library;
};

struct MenuItemChange {
    MenuItem* item = nullptr;
    std::string attribute;
};

struct MenuItemMove {
    MenuItem *item = nullptr, *formerParent = nullptr;
};

struct MenuItemSelection {
    MenuItem* item = nullptr;
    bool selected = false;
};
