#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Handles.h"
#include "platform/runtime/Scripts.h"

#include <cassert>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

class ITypeSymbol;
class MenuItemObject; // the library's: the hub only passes them on
class PropertyList;
struct PropertyPage;
class PropertySink;
struct LineMark;

// What painter and views tell and ask each other. The comment names the record that goes with a code.
// Texts without a further word are view codes.
enum class NotifyCode : std::uint32_t {
    OpenScript = 0, // ScriptLocation
    StartNew = 1, // NewScript

    GoToLine = 202, // int
    EndTyping = 204,
    MakeOptionsPage = 205, // OptionsPage
    LineMarkChanged = 206, // LineMarkChange
    DescribeHeldObject = 207, // PainterOpenRequest
    OpenDropDown = 211, // int: the command
    EditorSettingsChanged = 212,
    ScriptViewClosed = 213,
    BeforeUndo = 214,
    CompletionOptionsChanged = 406,

    RefreshList = 500, // ListRefresh
    ScriptDeleted = 501, // ScriptLocation
    IsOpenElsewhere = 502, // ScriptLocation
    StartDuplicate = 503, // std::string
    ObjectSelected = 504, // ClassRef
    AskObject = 505, // ClassRef: the answer
    PrototypeApplied = 506, // AppliedPrototype
    Changed = 507,

    MenuItemChanged = 602, // MenuItemChange
    NamesChanged = 800,
    SelectionShown = 900,
    NonVisualsChanged = 1000,
    CreateNonVisual = 1001, // std::string: class name

    ShowProperties = 0x70000020, // Ref<ITypeSymbol>
    ShowPropertiesOf = 0x70000024, // std::vector<Ref<ITypeSymbol>>
    FillProperties = 0x70000025, // PropertiesRequest
    ActiveViewClosed = 0x70000030,
    ViewActivated = 0x70000031, // std::string
    RefreshCommandStates = 0x70000032,
    RunCommand = 0x70000033, // Command
    CommandStates = 0x70000035, // CommandStateTable
    IsViewOpen = 0x70000036, // std::string
    CommandOwnerClosed = 0x70000037, // std::string
    BeforeSave = 0x70000038, // SaveNotice
    AfterSave = 0x70000039, // SaveNotice, with the new references
    ActivateView = 0x70000040, // std::string
    LayoutChanging = 0x70000042,
    LayoutChanged = 0x70000043,
    CommitEdits = 0x70000044,
    TypingChanged = 0x70000045, // the answer to the next question may be another one
    AskUnstored = 0x70000046, // handled: somebody holds what was typed and is stored nowhere
    StepReplayed = 0x70000047, // undone, or done again
    ClassesGone = 0x70000048, // std::vector<ClassRef>: for good, and others may get their numbers
    KeepUnfinished = 0x70000049, // nobody will finish what is half typed: it goes into the object as it is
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

enum class CodeKind {
    event,
    function,
    globalVariables,
    sharedVariables,
    instanceVariables,
    localExternals, // functions of other libraries
    globalExternals,
    structure,
};

struct ScriptLocation {
    ClassRef object;
    ScriptId script = noScript;
    CodeKind kind = CodeKind::event;
    std::string text, viewCode, name, library; // text: event or prototype text
    int painterKind = 0;
    int context = 0;
    bool isNew = false, quiet = false;
    bool asksOnly = false; // where it is open, and that view stays where it is
    ClassRef ancestor {}; // whose text is meant; none: that of the object
};

struct NewScript {
    std::string viewCode;
    CodeKind kind = CodeKind::event;
    ClassRef object {}; // none: the one that the developer is busy with
};

struct AppliedPrototype {
    ClassRef object;
    ScriptId script = noScript, previous = noScript; // noScript: it is gone, or new
};

struct LineMarkChange {
    enum Kind { Added, Removed, Enabled, Disabled };
    Window sender;
    LineMark const* mark = nullptr;
    Kind kind = Added;
};

// Editing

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
    EntryId entry, formerEntry; // the second: in which the object was before
    ClassRef object;
    std::string name, library; // empty: not chosen yet

    void Follow(ClassRef& ref) const // to where the object lies now
    {
        if (ref.entry == formerEntry)
            ref.entry = entry;
    }
};

struct MenuItemChange {
    MenuItemObject* item = nullptr;
    std::string attribute;
};
