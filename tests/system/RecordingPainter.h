/*
 * Lets tests open a painter window whose procedure stores each message and returns what the test
 * has chosen. Open hands the object to the static procedure through next; WM_NCCREATE moves it
 * into the open map, where later messages find it by their window, and WM_NCDESTROY takes it out.
 * An entry in answers goes before the built-in reply, which fills in command lists from lists and
 * gives 0 otherwise. The fixture at the end sets up the runtime, environment and main window that
 * such a painter needs.
 */
#pragma once

#include "platform/development/CommandIds.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"
#include "tests/StartedPainters.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <map>
#include <memory>

// A painter that writes down which messages reach it and answers as it is told to.
class RecordingPainter {
public:
    // Only the raw parameters are kept. Where lParam is a pointer, its target may be gone once a
    // test reads this, so such data has to be looked at in an answer, while the message is being
    // handled.
    struct Seen {
        unsigned message;
        WPARAM wParam;
        LPARAM lParam;
    };
    using Answer = std::function<LRESULT(WPARAM, LPARAM)>;

    explicit RecordingPainter(Environment& shared, std::string caption = "w_main - Window")
        : environment(shared)
        , record { .caption = std::move(caption),
            .menu = 6198,
            .shortcutMenu = 7506,
            .accelerators = 6008,
            .procedure = Procedure,
            .painterType = 1037 }
    {
        lists[CommandList::ToolBar] = { CommandId::FileSave, 0xFFFF, CommandId::EditCut, CommandId::EditCopy,
            CommandId::EditPaste, 0xFFFF, CommandId::EditUndo, CommandId::EditRedo, 0xFFFF,
            CommandId::ControlTools, 0xFFFF, CommandId::ScriptEdit, CommandId::ShowProperties, 0xFFFF,
            CommandId::TabOrder, CommandId::Preview, 0xFFFF, CommandId::FileClose };
        lists[CommandList::ScriptBar] = { CommandId::EditSelectAll, 0xFFFF, CommandId::ScriptComment,
            CommandId::ScriptUncomment, 0xFFFF, CommandId::ScriptFind, CommandId::ScriptFindNext,
            CommandId::ScriptReplace, 0xFFFF, CommandId::ScriptCompile, 0xFFFF, CommandId::PasteFunction,
            CommandId::PasteSql, CommandId::PasteStatement, CommandId::PasteGlobal, CommandId::PasteShared,
            CommandId::PasteInstance, CommandId::PasteWindow, CommandId::PasteObject,
            CommandId::PasteArgument };
        lists[CommandList::LayoutBar]
            = { CommandId::BringToFront, CommandId::SendToBack, 0xFFFF, CommandId::ArrangeTools, 0xFFFF,
                  CommandId::StyleTextColor, CommandId::StyleBackColor, CommandId::StyleBorder };
        lists[CommandList::StyleBar] = { CommandId::StyleText, CommandId::StyleFont, CommandId::StyleFontSize,
            CommandId::StyleBold, CommandId::StyleItalic, CommandId::StyleUnderline, 0xFFFF,
            CommandId::AlignTextLeft, CommandId::AlignTextCenter, CommandId::AlignTextRight };
    }
    ~RecordingPainter()
    {
        // The window may have been closed already. Otherwise the painter's window goes down with
        // its frame, and that has to happen here, while the members that take the last messages
        // still exist.
        if (IsWindow(window))
            DestroyWindow(Frame());
    }
    // The static procedure holds the address of this object, which a copy would not share.
    RecordingPainter(RecordingPainter const&) = delete;
    RecordingPainter& operator=(RecordingPainter const&) = delete;

    Window Open()
    {
        // Has to be set before the window is created, as it is all that tells the procedure whose
        // first message it gets.
        next = this;
        return sysCreatePainterWindow(environment, record);
    }
    Window Frame() const { return GetParent(window); }
    Menu GetMenu() const { return sysGetFrameMenu(environment, window); }
    // Replaces an earlier answer for the same message, even the built-in one to GetCommandList.
    // The message is still recorded.
    void Answers(unsigned message, LRESULT answer)
    {
        answers[message] = [answer](WPARAM, LPARAM) { return answer; };
    }

    std::ptrdiff_t Count(unsigned message) const { return std::ranges::count(seen, message, &Seen::message); }
    // The whole wParam in order of arrival, so a notification code in the high word makes a value
    // differ from the bare command.
    std::vector<WPARAM> Commands() const
    {
        std::vector<WPARAM> commands;
        for (Seen const& one : seen) {
            if (one.message == WM_COMMAND)
                commands.push_back(one.wParam);
        }
        return commands;
    }

    Environment& environment;
    PainterWindowRecord record;
    std::map<int, std::vector<int>> lists;
    std::map<unsigned, Answer> answers; // 0 for all others
    std::vector<Seen> seen;
    Window window; // none after its last message

private:
    static LRESULT Procedure(Window window, unsigned message, WPARAM wParam, LPARAM lParam)
    {
        // A window not yet entered here would make at() below throw. The exchange empties next, so
        // one Open serves one window.
        if (message == WM_NCCREATE) {
            next->window = window;
            open[window] = std::exchange(next, nullptr);
        }
        RecordingPainter& painter = *open.at(window);
        painter.seen.push_back({ message, wParam, lParam });
        // The reference leads to the object and not to the map entry, so the answer can still be
        // looked up after the erase.
        if (message == WM_NCDESTROY) {
            painter.window = {};
            open.erase(window);
        }
        // Calls a copy of the function, so an answer may replace its own entry in the map while it
        // runs.
        if (auto const answer = painter.answers.find(message); answer != painter.answers.end())
            return Answer(answer->second)(wParam, lParam);
        return message == PainterMessage::GetCommandList ? painter.List(wParam, lParam) : 0;
    }

    // Copies the list into the vector that lParam points to and returns its length. For a list it
    // does not have, the vector stays as it is and the result is 0.
    LRESULT List(WPARAM which, LPARAM lParam)
    {
        auto const list = lists.find(static_cast<int>(which));
        if (list == lists.end())
            return 0;
        *RecordAt<std::vector<int>>(lParam) = list->second;
        return std::ssize(list->second);
    }

    static inline RecordingPainter* next = nullptr;
    static inline std::map<Window, RecordingPainter*> open;
};

// The order of the members matters: the environment refers to the runtime and the main window to
// the environment, and they go in reverse. The constructor's body runs when all of them exist. A
// painter that is a member of a derived fixture goes before them.
class PainterTest : public testing::Test {
protected:
    PainterTest() { bench.Run(); }

    Bench bench;
    StartedPainters const painters;
    Runtime runtime;
    Environment environment { runtime };
    MainWindow mainWindow { environment };
};
