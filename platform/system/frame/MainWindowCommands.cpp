// What the main window does with commands: its own, and those that it hands to the painter in front.
#include "platform/development/CommandIds.h"
#include "platform/libraries/AnsweringFiles.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/system/LastObject.h"
#include "platform/system/ShellResources.h"
#include "platform/system/UserMessages.h"
#include "platform/system/databases/DatabaseFile.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/frame/MenuBars.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/system/frame/ToolChoices.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"

#include <algorithm>
#include <utility>

namespace {

// The place of a command counted from ShellNewUserObject is the index here, so the order must
// follow those commands.
constexpr char const* userObjectForms[] = { "cv", "sv", "ev", "cnv", "snv" };

// The place of a command in a list that begins at `first`; nothing when it is none of them.
std::optional<std::size_t> PlaceIn(int command, int first, std::size_t count)
{
    // With `first` 100 and a count of 5, 102 gives 2 and 105 gives nothing. A command below
    // `first` would wrap to a huge place, and the comparison with `first` keeps it out as well.
    auto const place = static_cast<std::size_t>(command - first);
    return command >= first && place < count ? std::optional(place) : std::nullopt;
}

}

void MainWindow::Open(PainterOpenRequest const& request)
{
    // A copy, because the question takes a pointer that may be written through, and openPainter is
    // to get the request as it came.
    PainterOpenRequest asked = request;
    // Only a request to edit can be met by an open painter; the others go straight to openPainter.
    bool const isHeld = request.action == PainterOpenRequest::edit
        && sysAskPainterState(environment, PainterMessage::ActivateObject, {}, &asked);
    // Until the program sets it, openPainter is empty, and calling an empty std::function would
    // throw.
    if (!isHeld && openPainter)
        openPainter(request);
}

void MainWindow::OpenLibrary(std::string const& file)
{
    if (libAddLibrary(environment, window, file))
        ShowLibrary(file);
}

LRESULT MainWindow::OnCommand(WPARAM wParam, LPARAM lParam)
{
    int const command = LOWORD(wParam), notification = HIWORD(wParam);
    // The system commands start at SC_SIZE, so a command of a painter or of this window must have
    // a lower number to get past this line.
    if (command >= SC_SIZE) // of the items that a maximised painter has in the menu bar
        return DefFrameProc(window, workArea, WM_COMMAND, wParam, lParam);
    // ChangeStyle comes first because it also settles a size that is still being typed, before any
    // command acts on the object. What neither of them takes goes to the painter in front.
    if (ChangeStyle(command, notification) || RunCommand(command))
        return 0;
    return inFront ? SendMessage(inFront->GetHandle(), WM_COMMAND, wParam, lParam) : 0;
}

bool MainWindow::RunCommand(int command)
{
    PainterOpenRequest created { .action = PainterOpenRequest::create };
    auto const create = [&](int kind) { // other commands need no look at all the libraries
        created.library = LibraryForNew(environment);
        // Its disk may be away, or a share hang: whoever saves can choose another.
        if (!DoesAnswer(created.library) || !vmFileExists(created.library))
            created.library.clear();
        created.objectKind = kind;
        Open(created);
    };
    // The last of fileMenuKinds can be opened but has no command for a new one, hence one less
    // here than for ShellOpen below.
    if (auto const kind = PlaceIn(command, CommandId::ShellNew, fileMenuKinds.size() - 1)) {
        create(RowOf(fileMenuKinds[*kind]).objectKind);
    } else if (auto const form
        = PlaceIn(command, CommandId::ShellNewUserObject, std::size(userObjectForms))) {
        created.attached["udotype"] = userObjectForms[*form];
        create(ObjectKind::UserObject);
    } else if (auto const asked = PlaceIn(command, CommandId::ShellOpen, fileMenuKinds.size())) {
        if (auto const request = libSelectObjectDialog(environment, fileMenuKinds[*asked], window))
            Open(*request);
    } else if (auto const painter = PlaceIn(command, CommandId::WindowOfPainter, painters.size())) {
        // PrepareWindowMenu hands over the titles in the order of `painters`, so the place of the
        // command is the index.
        SendMessage(workArea, WM_MDIACTIVATE, painters[*painter]->GetHandle());
    } else if (inFront && DropsDown(command)) {
        DropDown(command);
    } else {
        switch (command) {
        case CommandId::WindowCascade:
            SendMessage(workArea, WM_MDICASCADE);
            break;
        case CommandId::WindowTileAcross:
        case CommandId::WindowTileDown:
            // True is 1, MDITILE_HORIZONTAL, which lays the windows one above another; false is
            // MDITILE_VERTICAL, side by side.
            SendMessage(workArea, WM_MDITILE, command == CommandId::WindowTileDown);
            break;
        case CommandId::ShowLibraries:
            ShowLibraries(!libraryTree.IsShown());
            if (libraryTree.IsShown())
                SetFocus(libraryTree.GetHandle()); // no other key leads there
            break;
        case CommandId::FileSaveAll:
            SaveAll();
            break;
        case CommandId::ShellLibrary:
            if (auto const file = libSelectLibraryDialog(environment, window))
                ShowLibrary(*file);
            break;
        case CommandId::ShellDatabase:
            ChooseDatabase(environment, "Database", window);
            break;
        case CommandId::ShellExit:
            // Posted, so that this command is over before the questions and the closing begin.
            PostMessage(window, WM_CLOSE);
            break;
        default:
            return false;
        }
    }
    return true;
}

// True when there is nothing left to do for the painter.
bool MainWindow::ChangeStyle(int command, int notification)
{
    // While ShowPainter fills the text box, this returns true and the notification ends here.
    // Without a painter it returns false, and RunCommand still gets its turn.
    if (!inFront || isShowingText)
        return isShowingText;
    if (command == CommandId::StyleText && notification == EN_KILLFOCUS)
        LeaveStyleText();
    if (command == CommandId::StyleText && notification == EN_CHANGE) {
        auto& text = inFront->style.text;
        auto const former = std::exchange(text, GetWindowText(GetStyleTextBox()));
        // From five letters to one or none counts as replaced, from five to four as ordinary
        // typing. From a single letter only an empty box counts, since the limit is then 1.
        if (text.size() < std::min<std::size_t>(former.size(), 2)) // nothing is left, or another one begins
            inFront->typedText.OnReplaced(former);
        // The text is already in the painter's style; false lets the painter hear of the change
        // too.
        return false;
    }
    // Menu items, keys and buttons come with notification 0, and CBN_KILLFOCUS ends the typing in
    // a box. Both settle the size.
    if (!notification || notification == CBN_KILLFOCUS)
        TakeTypedSize();
    ComboBox const box(styleBar.BoxOf(command));
    if (notification == CBN_SETFOCUS && command == CommandId::StyleFontSize) {
        PostMessage(GetFocus(), WM_CANCELMODE); // behind the click, which selects a place
        // 0 to -1 selects the whole text, so the first digit typed replaces the old size.
        PostMessage(GetFocus(), EM_SETSEL, 0, -1);
    }
    if (notification == CBN_EDITCHANGE) {
        // Set before the list is closed: closing it brings CBN_CLOSEUP, and without the flag the
        // code below would take the keyboard away in the middle of typing.
        isTypingSize = true;
        box.ShowList(false); // there Return would take what only begins like it
    }
    // The list also closes when its box is clicked again. The keyboard then stays in the box
    // instead of going to the painter.
    bool const isPressed = IsDown(VK_LBUTTON) && GetWindowRect(box).Contains(GetCursorPos());
    if (notification == CBN_CLOSEUP && !isTypingSize && !isPressed)
        SetFocus(inFront->GetHandle());
    auto const font = ChangeFont(inFront->style.font, styleBar, command, notification);
    if (font)
        TakeFont(*font, command);
    // A box's notification ends here even if no font came of it, while a plain command without a
    // new font goes on to RunCommand.
    return font || (notification && box); // the boxes tell more than that
}

void MainWindow::TakeTypedSize()
{
    // Cleared at once, so that a command set off by the new font does not take the size a second
    // time. ChangeStyle sets the flag only with a painter in front, on which the use of inFront
    // below relies.
    if (!std::exchange(isTypingSize, false))
        return;
    Refresh(); // the former size is shown again where this one is refused
    LogFont font = inFront->style.font;
    auto const typed = GetWindowText(styleBar.BoxOf(CommandId::StyleFontSize));
    if (typed.empty())
        return;
    // An empty answer means that the size has gone into `font`; otherwise the answer is the reason
    // to be shown.
    auto const refusal = TakeSize(font, typed);
    if (refusal.empty())
        return TakeFont(font, CommandId::StyleFontSize);
    sysSetStatusText(environment, {}, 0, refusal);
    MessageBeep();
}

void MainWindow::TakeFont(LogFont const& font, int command)
{
    isTypingSize = false;
    // Copied before the boxes are set, since the notice carries the font of before as well as the
    // new one.
    LogFont const before = inFront->style.font;
    sysSetFontBox(environment, inFront->GetHandle(), font);
    StyleFontNotice notice { { styleBar.GetHandle(), static_cast<std::uintptr_t>(command), STYLE_FONT },
        before, font };
    // The notice lives on the stack, so the painter may use it during the call but must not keep
    // its address.
    inFront->Ask(WM_NOTIFY, command, &notice);
}

void MainWindow::DropDown(int button)
{
    Ref<PainterFrame> const painter = inFront;
    painter->AskCommandStates();
    // Asking for the states lets the painter act, and it may no longer be in front; its choices
    // would then be applied to another one.
    if (inFront != painter)
        return;
    // A button that the tool bar lacks has an empty place there and is looked for in the style
    // bar.
    CommandBar const& bar = toolBar.PlaceOf(button).IsEmpty() ? styleBar : toolBar;
    Offer(bar.PlaceOf(button), ChoicesOf(button, painter->commands), button);
}

// The buttons for which a short bar has no room.
void MainWindow::ShowRestOf(CommandBar const& bar)
{
    if (Ref<PainterFrame> const painter = inFront)
        painter->AskCommandStates();
    Offer(bar.ArrowPlace(), bar.HiddenChoices());
}

void MainWindow::Offer(Rect below, std::vector<PaletteChoice> choices, int button)
{
    // The first callback also gets null, when no choice is pointed at, and then empties hint and
    // tip. The second dereferences its pointer and must be called with a choice.
    palette = std::make_unique<Palette>(
        window, below, std::move(choices),
        [this](PaletteChoice const* choice) {
            Explain(choice ? choice->hint : "");
            toolTip.Name(choice ? choice->hint : "");
        },
        [this, button](PaletteChoice const* choice) { Choose(button, *choice); });
}

void MainWindow::Choose(int button, PaletteChoice const& choice)
{
    if (choice.isCommand) {
        SendMessage(window, WM_COMMAND, choice.id);
        return;
    }
    // For a choice that is no command, the id holds the colour itself. The button gets it first,
    // then the painter is told.
    auto const colour = static_cast<Colour>(choice.id);
    sysSetColorButton(environment, inFront->GetHandle(), button, colour);
    StyleColorNotice notice { { styleBar.GetHandle(), static_cast<std::uintptr_t>(button), STYLE_COLOR },
        colour };
    inFront->Ask(WM_NOTIFY, button, &notice);
}

// The command that saves its object; nothing when there is nothing to save.
static std::optional<int> SaveCommandOf(PainterFrame& painter)
{
    // The first command of the painter's tool bar is taken as the one that saves, so a painter
    // that puts another one first would have that run by SaveAll.
    std::vector<int> const tools = painter.GetCommandList(CommandList::ToolBar);
    return !tools.empty() && !painter.IsOff(tools.front()) ? std::optional(tools.front()) : std::nullopt;
}

void MainWindow::SaveAll()
{
    Ref<PainterFrame> refused;
    std::string reason;
    // A refusal does not stop the loop: the later painters are saved too, and the first one that
    // refused is remembered with its reason.
    for (Ref<PainterFrame> const& painter : Painters(painters)) {
        auto const save = SaveCommandOf(*painter);
        // Emptied before each save, so that GetMessage below gives what this save has told and
        // nothing older.
        statusLine.EndMessages();
        if (save)
            painter->Ask(WM_COMMAND, *save);
        // If the save command is still on after it has run, the object was not saved.
        if (save && !refused && SaveCommandOf(*painter)) {
            refused = painter;
            reason = statusLine.GetMessage();
        }
    }
    if (!refused)
        return;
    sysBringToFront(environment, refused->GetHandle());
    sysSetStatusText(environment, {}, 0, reason); // others have told something since
}

void MainWindow::KeepUnsaved()
{
    KeptWork work(environment);
    for (Ref<PainterFrame> const& painter : Painters(painters))
        painter->Ask(PainterMessage::KeepUnsaved, {}, &work);
}

bool MainWindow::MayCloseAll()
{
    // A typed size may change the object, so it is taken before the painters are asked about
    // unsaved work.
    TakeTypedSize();
    Ref<PainterFrame> const front = inFront;
    bool const mayClose = std::ranges::all_of(Painters(painters), [](Ref<PainterFrame> const& painter) {
        Environment* shared = nullptr;
        // A painter may have closed while an earlier one was asking. The copy still holds it, but
        // its window is gone, and it has nothing to say. The first refusal ends the questions.
        return !IsWindow(painter->GetHandle()) || painter->Ask(PainterMessage::MayClose, {}, &shared);
    });
    if (mayClose && front) // the others came forward to ask
        sysBringToFront(environment, front->GetHandle());
    return mayClose;
}

std::vector<PainterOpenRequest> MainWindow::InOrder() const
{
    std::vector<PainterOpenRequest> objects;
    // The children of the work area come in z-order, the front one first. Windows that belong to
    // no painter are passed over, and a painter that gives no description leaves an empty request.
    for (Window frame = GetWindow(workArea, GW_CHILD); frame; frame = GetWindow(frame, GW_HWNDNEXT))
        if (auto const painter = std::ranges::find_if(
                painters, [frame](auto const& each) { return each->GetHandle() == frame; });
            painter != painters.end())
            (*painter)->Ask(PainterMessage::DescribeObject, {}, &objects.emplace_back());
    return objects;
}

bool MainWindow::CloseAll()
{
    // What was never saved cannot be opened again: then the one before counts.
    auto const order = InOrder();
    // Found before anything is closed, as closing empties the work area. With an unsaved object in
    // front and a stored one behind it, the stored one is remembered; with unsaved ones alone, the
    // former memory stays.
    auto const named = std::ranges::find_if(order, [](auto const& object) { return !object.entry.empty(); });
    if (order.empty() || named != order.end())
        RememberObject(environment, order.empty() ? PainterOpenRequest() : *named);
    constexpr bool withoutAsking = true;
    for (Ref<PainterFrame> const& painter : Painters(painters)) {
        // WM_CLOSE has no wParam of its own; here a 1 tells the frame that the questions have been
        // asked.
        if (IsWindow(painter->GetHandle()))
            SendMessage(painter->GetHandle(), WM_CLOSE, withoutAsking);
    }
    // SendMessage returns after the frame has dealt with the closing, so a painter still in the
    // list has stayed open.
    return painters.empty();
}

void MainWindow::PrepareWindowMenu()
{
    // Done whenever the menu is about to open, because GetMenu gives the menu of the painter in
    // front, and another one may have come forward since.
    CheckMenuItem(GetMenu(window), CommandId::ShowLibraries, libraryTree.IsShown() ? MF_CHECKED : MF_ENABLED);
    std::vector<PainterTitle> titles;
    for (Ref<PainterFrame> const& painter : painters)
        titles.push_back({ GetWindowText(painter->GetHandle()), painter == inFront });
    ListPainters(GetMenu(window), titles);
}
