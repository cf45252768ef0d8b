#pragma once

#include "platform/development/DragService.h"
#include "platform/editor/ScriptPlace.h"
#include "platform/system/StatusText.h"
#include "platform/windows/HeldWindow.h"
#include "platform/windows/controls/Scrolling.h"
#include "script/prototypes/ArgumentRows.h"
#include "symbols/PrototypeChecks.h"

#include <utility>

struct Environment;
class ServiceRegistry;

ScriptPrototype FirstPrototype(CodeKind); // as a new event or function begins

// The script view around a prototype.
class PrototypeSink {
public:
    virtual void OnPrototypeActivated() = 0; // it has the keyboard
    virtual void OnPrototypeTyping() = 0; // something is entered that is not declared yet, or no longer
    virtual void OnDeclared(ScriptId) = 0; // what was new until now
    virtual void OnPrototypeMenu(Point screen) = 0;

protected:
    ~PrototypeSink() = default;
};

// Above a script: how its event or function is declared. What is entered there is declared as soon as the
// field is left; as long as it is wrong, it stays in the field, and the object keeps what it had.
class PrototypeView final
    : public HeldWindow
    , FieldSink
    , DropTarget {
public:
    PrototypeView(Ref<void> const& view, Window viewWindow, ServiceRegistry&, PrototypeSink&);
    ~PrototypeView();

    void Show(ScriptPlace const&); // without a script there is nothing to enter
    void FollowDeclaration(ScriptId); // the shown one is another now
    void FollowObject(ClassRef object) { place.object = object; } // a save can give it another entry
    void StartNew(ScriptPlace const&, ScriptPrototype const&); // which has no name yet
    ScriptPrototype Entered() const { return window ? Read() : declared; } // right or wrong
    void Enter(ScriptPrototype const&); // as if it was typed in the place of the one that is shown
    bool IsNew() const { return isNew; }
    bool IsTyping() const { return isTyping; } // a field holds what is not declared
    // False: it cannot be declared, and the developer knows why; or not without a question.
    [[nodiscard]] bool Commit(bool mayAsk = true);
    void TellMissingName(bool isMissing); // or that it is no longer
    bool HasDeclined() const { return hasDeclined; } // to change the arguments, when that was asked last
    // The field that has the keyboard, or was entered last, when it is not declared: as by Escape. None:
    // there is no such field, or what was entered is a step now.
    std::optional<TypedField> TakeBack(bool mayDeclare);
    bool BringBack(TypedField const&); // false: the field is gone, or has another text by now

    void Arrange(Rect); // shows it
    void Hide();
    bool HasLabels() const { return areLabelsShown; }
    void ShowLabels(bool);

    void TakeFocus();
    void FocusName();
    void FocusMistake(); // what was refused last, or else the name
    bool HasFocus() const;
    Window FocusedEdit() const; // none: nothing is being typed

    bool IsOwn() const { return isOwn; } // of the object, which can delete it
    bool CanAddArgument() const { return window && canChangeArguments; }
    bool IsAtArgument() const { return rows.FocusedRow().has_value(); }
    void AddArgument();
    void InsertArgument();
    void DeleteArgument();

private:
    enum Part { accessLevel, returnType, name, throws, external, eventId };
    struct Label {
        TextId text;
        Point place;
    };

    // Fields change, but nobody enters anything.
    class Busy {
    public:
        explicit Busy(bool& set)
            : flag(set)
            , before(std::exchange(set, true))
        {
        }
        Busy(Busy const&) = delete;
        Busy& operator=(Busy const&) = delete;
        ~Busy() { flag = before; }

    private:
        bool& flag;
        bool const before;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void OnFieldFocus() override;
    void OnFieldLeft(PrototypeField&, bool wasTyped) override;
    void OnFieldKey(int virtualKey) override;
    void OnFieldMenu(Point screen) override { sink.OnPrototypeMenu(screen); }

    // Exceptions are dragged from the library.
    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    bool Create();
    void Leave();
    bool IsEvent() const { return place.kind == CodeKind::event; }
    bool IsGlobal() const; // a function of its own
    bool IsStoredFunction() const;
    DeclarationSite Site() const;
    ScriptPrototype Read() const;
    void Fill(ScriptPrototype const&);
    void FillAgain(std::vector<Argument> const& former);
    void ShowArguments(std::vector<Argument> const&);
    void EnableFields();
    void CommitField();
    bool MustAsk(ScriptPrototype const&) const;
    bool MayChange(ScriptPrototype const&);
    void PutArgumentsBack();
    void ShowEventId();
    void Restore(PrototypeField&);
    bool Declare(ScriptPrototype const&, bool mayAsk);
    bool Refuse(PrototypeFault const&);
    void ForgetRefusal();
    PrototypeField& FieldOf(PrototypeFault const&) const;
    void TellTyping();

    static int WideningIn(int room); // of each of the three columns
    int FieldsHeight(int captions) const; // with so much for each line of them
    void PlaceFields();
    void Paint();
    void Follow(PrototypeField&); // gives it the keyboard, and scrolls to it
    void MoveOn(int direction);
    std::vector<PrototypeField*> FieldsInOrder() const; // those that can be used
    std::vector<PrototypeField*> AllFields() const;
    PrototypeField& At(Part part) const { return *parts[part]; }

    std::weak_ptr<void> const view;
    Window const viewWindow;
    ServiceRegistry& site;
    Environment& environment;
    PrototypeSink& sink;
    std::unique_ptr<PrototypeField> parts[6];
    ArgumentRows rows;
    PrototypeField const* typedLast = nullptr; // it may have gone since
    Scrolling across { window, SB_HORZ, Scrolling::Bar::whenNeeded },
        down { window, SB_VERT, Scrolling::Bar::whenNeeded };
    std::vector<Label> labels;
    bool areLabelsShown = true;

    ScriptPlace place;
    ScriptPrototype declared; // as the object has it, or as a new one began
    bool isNew = false;
    bool canChange = false, canChangeArguments = false, isOwn = false;
    bool hasAsked = false; // whether callers may have to be regenerated
    bool hasDeclined = false;
    bool isBusy = false;
    bool isTyping = false;
    PrototypeCheck refusal; // that the developer was told last
    StatusText const reason;
};
