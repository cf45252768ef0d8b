/*
 * Brings messages to the developer by three ways: a message box, the status line, and the message
 * list of a painter. Texts for pane 0 go to the main window's status line, those for the other
 * panes are stored in the painter frame around the given window, which is then told that it has
 * changed. Where no main window or painter is found, status texts and lists are dropped without a
 * word.
 */
#include "platform/system/UserMessages.h"

#include "platform/CodePage.h"
#include "platform/system/frame/MainWindow.h"

#include <algorithm>

int sysShowMessageBox(Environment& environment, Window owner, std::string_view caption, Style style,
    TextId textId, std::string const& text)
{
    sysBringToFront(environment, owner);
    return MessageBox(owner ? owner : environment.mainWindow, text, caption, style, textId);
}

void sysSetStatusText(Environment& environment, Window window, int pane, std::string_view text)
{
    MainWindow* const mainWindow = MainWindow::Of(environment);
    if (pane == 0 && mainWindow) {
        mainWindow->GetStatusLine().EndMessages();
        mainWindow->GetStatusLine().Tell(mainWindow, { StatusKind::message, std::string(text) });
    } else if (auto const painter = PainterFrame::Around(window)) {
        // Pane 1 is at index 0. A pane of 0 comes here when there is no main window and turns into
        // the greatest size_t, which the check below refuses like any number that is too high.
        auto const place = static_cast<std::size_t>(pane - 1);
        if (place >= painter->panes.size())
            return;
        painter->panes[place].text = text;
        painter->Changed();
    }
}

void sysShowRefusal(Environment& environment, std::string_view why)
{
    MessageBeep();
    sysSetStatusText(environment, {}, 0, why);
}

BusyMessage::BusyMessage(Environment& environment, TextId textId)
    : text(environment, StatusKind::work)
    , cursor(SetCursor(LoadCursor(IDC_WAIT)))
{
    text.Tell(LoadString(textId));
    if (auto* const mainWindow = MainWindow::Of(environment))
        mainWindow->GetStatusLine().ShowAtOnce(); // nothing else is drawn before the work is done
}

BusyMessage::~BusyMessage() { SetCursor(cursor); }

void sysSetMessageList(Environment& environment, Window window, std::vector<CompilerMessage> messages)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    painter->messages = ChooseMessages(environment, std::move(messages));
    painter->Changed();
}

void sysReplaceMessages(Environment& environment, Window window, std::string const& object,
    std::string const& script, std::vector<CompilerMessage> messages)
{
    auto const painter = PainterFrame::Around(window);
    if (!painter)
        return;
    auto all = painter->messages;
    auto const isFormer = [&](CompilerMessage const& each) {
        return SameName(each.object, object) && SameName(each.script, script);
    };
    // Found before the erasing, so the new messages go where the first former one was: in A, X, X,
    // B that is 1, giving A, new, B. Without a former one it is the end.
    auto const place = std::ranges::find_if(all, isFormer) - all.begin();
    std::erase_if(all, isFormer);
    all.insert(all.begin() + place, messages.begin(), messages.end());
    sysSetMessageList(environment, window, std::move(all));
}

void sysShowMessageList(Environment& environment, Window window)
{
    auto* const mainWindow = MainWindow::Of(environment);
    if (mainWindow && sysIsFrameActive(environment, window))
        mainWindow->ShowMessages(true);
}

// Most ask for it in a dialog, far from the status line.
void sysShowHelp(Environment&, int)
{
    MessageBox(GetActiveWindow(), "There is no help for this.", "Help", MB_ICONASTERISK);
}
