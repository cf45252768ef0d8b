#pragma once

#include "platform/development/CommandIds.h"
#include "platform/system/frame/MessageList.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/frame/Palette.h"
#include "platform/system/libraries/LibraryTree.h"
#include "platform/windows/PressWatcher.h"
#include "platform/windows/controls/ToolTip.h"

#include <memory>

// Korvane's main window: menu bar, tool bar, style bar, the work area in which painters open, status line.
class MainWindow final
    : public HeldWindow
    , PressWatcher {
public:
    explicit MainWindow(Environment&);
    ~MainWindow() override;

    // Makes a painter. The program that has the painters sets it.
    std::function<void(PainterOpenRequest const&)> openPainter;
    // Reports of stored objects, and of a library's directory. The same program sets them.
    std::function<void(std::string const& library, std::vector<std::string> const& entries)> print;
    std::function<void(std::string const& library)> printDirectory;

    void Open(PainterOpenRequest const&); // or brings the painter to the front that holds the object already

    void ShowApplication(); // another one is current, or has changed
    void OpenLibrary(std::string const& file); // puts it into the list and shows what it has
    void KeepUnsaved(); // the desktop has ended, and nobody can be asked any more
    void RestoreLibraries(); // their tree is shown, unless the developer has hidden it

    StatusLine& GetStatusLine() { return statusLine; }

    // For the calls of the painters
    static MainWindow* Of(Environment&); // null when there is none
    using Painters = std::vector<Ref<PainterFrame>>;
    Painters const& GetPainters() const { return painters; }
    PainterFrame* GetPainterInFront() const { return inFront.get(); }
    void Add(Ref<PainterFrame>);
    void Forget(PainterFrame&);
    void ShowPainter(Ref<PainterFrame>); // null: none is in front any more
    void Refresh(); // soon, once for any number of calls: shows what has changed of the painter in front
    void RemapButton(int former, int command);
    void ShowMessages(bool); // of the painter in front
    void FitStyleBar(); // it may have got or lost its row
    Window GetStyleTextBox() const { return styleBar.BoxOf(CommandId::StyleText); }
    bool TakeKey(Window focus, int virtualKey); // false: no use for it
    void TakeTypedSize();

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void OnPress() override;
    bool OnKey(Message const&);
    bool MeansSelectedObject(Message const& key) const; // not its text, which has the keyboard
    bool IsInList(Window focus) const; // of libraries or messages
    void Arrange();
    void ShowChanges();
    void ShowStyles(Commands const&, std::vector<BarCommand>);
    int StyleBarHeight() const;
    void OpenScript(CompilerMessage const&);
    void TellLostLetters();
    void LeaveStyleText(); // notes where he was in it
    void FollowKeyboard();
    void NameCommandUnder(Window pointed);
    void Explain(std::string_view hint); // in the status line; empty: there is nothing to be explained

    LRESULT OnCommand(WPARAM, LPARAM);
    bool RunCommand(int command); // false: it is the painter's
    bool ChangeStyle(int command, int notification);
    void TakeFont(LogFont const&, int command);
    void DropDown(int button);
    void ShowRestOf(CommandBar const&);
    void Offer(Rect below, std::vector<PaletteChoice>, int button = 0);
    void Choose(int button, PaletteChoice const&);
    void SaveAll(); // ends at the first object that cannot be saved
    bool MayCloseAll(); // asks about unsaved work
    std::vector<PainterOpenRequest> InOrder() const; // what is open, from the front
    bool CloseAll(); // without asking. False: a painter stays open
    void ShowLibraries(bool);
    void ShowLibrary(std::string const& file);
    void PrepareWindowMenu();

    Environment& environment;
    Commands ownCommands; // while no painter is open
    CommandBar toolBar, styleBar;
    LibraryTree libraryTree;
    MessageList messageList;
    StatusLine statusLine;
    ToolTip toolTip;
    Window const workArea;
    Painters painters;
    Ref<PainterFrame> inFront;
    std::unique_ptr<Palette> palette;
    bool isStale = false;
    std::optional<int> commandUnderMouse; // its hint may have gone with a press
    Window lostLettersIn; // the field for which it was told that letters were lost
    std::optional<std::string> titleBefore; // of a running window
    bool isShowingText = false; // the text box changes, but not by the developer
    bool isTypingSize = false; // of the font. It counts when its box is left, and before any command
};
