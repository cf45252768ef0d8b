#pragma once

#include "foundation/StartAndStop.h"
#include "foundation/WindowObjectBase.h"
#include "platform/development/Environment.h"
#include "platform/development/NotificationHub.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/windows/menus/Menus.h"

class LayoutManager;
class UndoManager;

// How the shell has asked for a painter.
struct PainterStart {
    int painterKind = 0;
    int shellArgument = 0;
    std::optional<PainterOpenRequest> wanted; // what it is to show, until that is opened
};

// Base of all painters: it owns the services that a painter shares with its views, and answers for all kinds
// what the shell and the developer ask of every painter.
class PainterFrameBase
    : public WindowObjectBase
    , protected NotificationReceiver {
public:
    explicit PainterFrameBase(Environment&, PainterStart = {});
    ~PainterFrameBase() override;

    // Gives the painter its window, with which it lives and ends from then on, and then the frame. None: the
    // painter is as before.
    static Window Open(Ref<PainterFrameBase> const&);

protected:
    // False: what is asked for cannot be shown, and the developer knows why. There is no window yet.
    virtual bool Accepts(PainterStart const&) { return true; }
    virtual PainterWindowRecord GetWindowRecord() const = 0;
    virtual bool Start() = 0; // the window is there; false: it closes again

    // Here and in all that the painters do with messages, 0 leaves the rest to the shell.
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;

    virtual void OnCreate();
    virtual void OnDestroy();
    virtual void OnCommand(Command const&);

    // The painter's own commands; views report theirs when they are asked.
    virtual void GetCommandStates(CommandStateTable&);
    // Has the last word on all of them, also on those of the views.
    virtual void LimitCommands(CommandStateTable&) const { }
    // Fills in which object the painter holds. Without a name: none yet, or a new one.
    virtual void DescribeObject(PainterOpenRequest&) const = 0;

    // What a request names beside the object, which is shown already.
    virtual void ShowWanted(PainterOpenRequest const&) { }

    virtual bool OffersView(std::string_view code) const;

    LibraryUse const use;
    Environment& environment;
    ServiceRegistry services;
    NotificationHub& hub;
    UndoManager& undo;
    LayoutManager* panes = nullptr; // as long as there is a window
    PainterStart asked;

private:
    void OnFinalMessage() final;
    LRESULT AnswerShell(unsigned message, WPARAM, LPARAM);
    Window ActivateObject(PainterOpenRequest const&);
    bool IsTyping() const; // what is typed is stored nowhere yet
    bool EndTypingFor(int command);
    void RefreshCommandStates();
    void ShowStates(CommandStateTable);

    void Undo(int);
    void Redo(int);
    void FinishReplay(bool done);

    Window closeNotifyWindow;
};
