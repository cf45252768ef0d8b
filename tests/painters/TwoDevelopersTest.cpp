/*
 * Lets two simulated developers work at random on one shared library, to find out whether work is
 * ever replaced, closed or lost without a question. Each lives in a forked process with a bench of
 * his own. The test sends one byte through a pipe to ask for a step and reads back a story up to a
 * zero byte; a story that does not end with a full stop fails the test. As the test waits for each
 * story before it asks again, a difference between the library before and after a step comes from
 * the developer who was asked.
 */
#include "painted/PaintedKind.h"
#include "painted/PainterRecord.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/system/frame/PainterFrame.h"
#include "platform/system/frame/PainterWindows.h"
#include "platform/system/libraries/LibraryDialogResources.h"
#include "platform/system/libraries/LibraryDialogs.h"
#include "platform/system/libraries/LibraryList.h"
#include "platform/windows/Input.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "tests/Seeds.h"
#include "tests/painters/PainterBench.h"
#include "tests/runtime/TestLibrary.h"

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <random>
#include <set>

namespace {

using Texts = std::map<std::string, std::string>; // of the entries, by their names

// One of those who work with a library, each with a program of his own. He knows what he has read there,
// marks what he changes by its tag, and tells what was lost without a question.
class Developer {
public:
    Developer(std::string const& path, std::string_view developer, unsigned seed)
        : library(path)
        , name(developer)
        , random(seed)
    {
        AddLibrary(bench.environment, library);
        // Both callbacks hold this, so a Developer has to stay where it was built.
        bench.answerOthers = [this](ModalWait const& wait) { return Answer(wait); };
        bench.mainWindow.openPainter = [this](PainterOpenRequest const& request) {
            auto const kind = std::ranges::find(entryKinds, request.objectKind, &EntryKindRow::objectKind);
            KVWS_Create(0, kind->painterKind, 0, &request, bench.environment);
        };
    }

    std::string Step() // what he did, and then what went wrong
    {
        story.clear();
        faults.clear();
        questions.clear();
        patience = 12;
        before = Stored();
        auto const unsaved = UnsavedMarks();
        Act();
        bench.Run();
        auto const after = Stored();
        // A version that vanished or changed is a fault unless he had read it or agreed to lose
        // it. Say he knows w_a.srw as A and the other has since stored B: if his save turns B into
        // C, neither known nor givenUp holds B, and the fault is told.
        for (auto const& [file, text] : before)
            if (auto const now = after.find(file);
                (now == after.end() || now->second != text) && known[file] != text && givenUp[file] != text)
                faults += "\nreplaced without a question: " + file;
        // Has to follow the check above, which needs what he knew before the step. What he has
        // just stored is known to him from now on.
        for (auto const& [file, text] : after)
            if (auto const former = before.find(file); former == before.end() || former->second != text)
                known[file] = text;
        // A painter may close with its mark unsaved only if SaveChanges was asked during this step
        // or some entry holds the mark now.
        for (auto const& [frame, mark] : unsaved)
            if (!IsWindow(frame) && !questions.contains(static_cast<int>(TextId::SaveChanges))
                && !Holds(after, mark))
                faults += "\nclosed without a question: " + mark;
        LookAtPainters(after);
        return name + ": " + story + faults;
    }
    bool HasFaults() const { return !faults.empty(); }

private:
    Texts Stored() const
    {
        Texts texts;
        auto const file = vmOpenLibrary(library, LibraryAccess::Read);
        for (auto const& entry : vmLibEnumEntries(*file, ".*"))
            texts[entry] = vmLibReadEntry(*file, entry).value_or("");
        return texts;
    }
    static bool Has(std::string const& text, std::string const& mark)
    {
        // The quotes keep one mark from being found inside another: ann1 is not found in a text
        // that holds "ann12".
        return text.find('"' + mark + '"') != std::string::npos;
    }
    static bool Holds(Texts const& texts, std::string const& mark)
    {
        return std::ranges::any_of(texts, [&](auto const& each) { return Has(each.second, mark); });
    }

    PainterRecord* RecordOf(PainterFrame const* frame)
    {
        // No frame, no window value and no main object all come back as null, so callers need a
        // single test.
        auto* const record = frame
            ? static_cast<PainterRecord*>(sysGetWindowValue(bench.environment, frame->GetHandle()))
            : nullptr;
        return record && record->mainObject ? record : nullptr;
    }
    // Gives the painters whose latest mark is at risk. A tag that an undo has set back no longer
    // equals the entry in marks and is left out. The test for an empty tag is needed because marks
    // yields an empty string for a painter he never marked.
    std::map<Window, std::string> UnsavedMarks()
    {
        std::map<Window, std::string> unsaved;
        for (auto const& frame : bench.mainWindow.GetPainters())
            if (auto const* const record = RecordOf(frame.get()); record && record->HasUnsaved())
                if (auto const tag = record->mainObject->GetPropertyText(Property::Tag);
                    tag == marks[frame->GetHandle()] && !tag.empty())
                    unsaved[frame->GetHandle()] = tag;
        return unsaved;
    }
    // Brings known up to date for painters that are new or bear another file name, then looks for
    // one that claims to be saved although the library lacks its mark. The claim is tested only
    // while the stored text is the one he knows, since the other developer may have replaced it in
    // the meantime.
    void LookAtPainters(Texts const& stored)
    {
        std::map<Window, std::string> now;
        for (auto const& frame : bench.mainWindow.GetPainters()) {
            auto const* const record = RecordOf(frame.get());
            if (!record || record->isUntitled)
                continue;
            auto const file = vmGetEntryName(bench.runtime, record->entry) + record->kind.Entry().extension;
            now[frame->GetHandle()] = file;
            auto const text = stored.find(file);
            if (text == stored.end())
                continue;
            if (files[frame->GetHandle()] != file) // opened just now
                known[file] = text->second;
            auto const tag = record->mainObject->GetPropertyText(Property::Tag);
            if (!record->HasUnsaved() && known[file] == text->second && !tag.empty()
                && tag == marks[frame->GetHandle()] && !Has(text->second, tag))
                faults += "\nnot stored: " + tag + " in " + file;
        }
        files = std::move(now);
    }

    // The distribution includes both ends, so the result runs from 0 to count - 1, and count must
    // be at least 1.
    int Pick(int count) { return std::uniform_int_distribution(0, count - 1)(random); }
    auto const& Any(auto const& list)
    {
        return *std::next(std::begin(list), Pick(static_cast<int>(std::size(list))));
    }
    bool Answer(ModalWait const& wait)
    {
        // Step sets patience to 12, so twelve waits are answered and the thirteenth in the same
        // step gets false.
        if (--patience < 0)
            return false;
        if (wait.kind == ModalWait::Kind::messageBox)
            questions.insert(wait.id);
        story += " <" + wait.text + ">";
        if (wait.kind == ModalWait::Kind::dialog && wait.id == LibraryDialog::save) {
            // Three of these names are in the library from the start, so saving under a name that
            // is taken comes up readily.
            constexpr char const* names[] = { "w_a\n", "w_b\n", "w_heir\n", "u_a\n" };
            bench.Key('A', Bench::control);
            bench.Type(Any(names));
            return true;
        }
        // Return and Right have two chances in five each, Escape has one. Right only moves to
        // another button and leaves the box open.
        constexpr int keys[] = { VK_RETURN, VK_RETURN, VK_ESCAPE, VK_RIGHT, VK_RIGHT };
        int const key = Any(keys);
        bench.Pass(1000); // it is read
        // Has to be looked up before the key is sent, since Return closes the box. Only Return on
        // Yes is consent; any other key leaves givenUp as it was.
        if (key == VK_RETURN && GetFocus() == GetDlgItem(wait.window, IDYES))
            GiveUp(wait.text);
        bench.Key(key);
        return true;
    }

    void GiveUp(std::string const& question) // what it names
    {
        // Consent is bound to the text as it stood before this step, so a version stored later by
        // the other needs a question of its own. Names are compared without their extension: "w_a"
        // in the question covers both w_a.srw and w_a.sru.
        for (auto const& [file, text] : before)
            if (Has(question, std::string(WithoutExtension(file))))
                givenUp[file] = text;
    }

    void Act()
    {
        auto const frame = bench.mainWindow.GetPainterInFront();
        auto* const record = RecordOf(frame);
        // Without a usable painter in front this is 0, which opens an entry. Otherwise 0 to 4
        // open, 5 deletes, 6 to 11 mark, 12 ends the desktop and 13 to 19 send a command.
        int const what = record ? Pick(20) : 0;
        if (what < 6)
            return OpenOrDelete(what == 5);
        if (what < 12) {
            // The name and a growing number make each mark unique across both developers, so
            // finding it in the library proves that this very change was kept.
            auto& mark = marks[frame->GetHandle()] = name + std::to_string(++lastMark);
            story += "marks " + mark;
            return record->mainObject->SetPropertyText(Property::Tag, mark);
        }
        if (what == 12)
            return EndDesktop();
        constexpr int commands[] = { CommandId::FileSave, CommandId::FileSave, CommandId::FileSaveAs,
            CommandId::FileSaveAll, CommandId::FileClose, CommandId::EditUndo };
        int const command = Any(commands);
        story += "command " + std::to_string(command);
        SendMessage(bench.mainWindow.GetHandle(), WM_COMMAND, command);
    }
    void OpenOrDelete(bool isDeleting)
    {
        auto const entry = Any(Stored()).first;
        std::string const object(WithoutExtension(entry));
        auto const* const kind = FindEntryKind(std::filesystem::path(entry).extension().string());
        if (!kind || !kind->objectKind)
            return;
        story += (isDeleting ? "deletes " : "opens ") + entry;
        // Step judges a deletion like a replacement, as the entry is then absent from the later
        // picture.
        if (isDeleting) {
            libDeleteEntries(bench.environment, kind->kind, {}, library, object);
            return;
        }
        // One in five becomes an heir, when Pick gives 0 out of 0 to 4; for kinds that cannot be
        // inherited no number is drawn.
        int const action
            = kind->canBeInherited && !Pick(5) ? PainterOpenRequest::inherit : PainterOpenRequest::edit;
        bench.mainWindow.Open({ object, library, action, {}, kind->objectKind });
    }
    void EndDesktop()
    {
        story += "loses the desktop";
        auto const unsaved = UnsavedMarks();
        bench.EndDesktop();
        // Nobody is asked here, so each unsaved mark has to turn up in some entry by itself. That
        // also satisfies Step, which looks for the marks of closed painters afterwards.
        for (auto const& [frame, mark] : unsaved)
            if (!Holds(Stored(), mark))
                faults += "\nnot kept: " + mark;
        // Walks over a copy of the list, so that closing a painter cannot disturb the loop.
        for (auto const& frame : MainWindow::Painters(bench.mainWindow.GetPainters()))
            SendMessage(frame->GetHandle(), WM_CLOSE, true);
    }

    PainterBench bench;
    std::string const library, name;
    std::mt19937 random;
    Texts before; // this step
    Texts known; // as he has opened or stored it last
    Texts givenUp; // that may be replaced or deleted, as he has said
    std::map<Window, std::string> files, marks; // of his painters
    std::string story, faults;
    std::set<int> questions;
    // Step refills patience but leaves lastMark alone, for a mark must not come twice.
    int patience = 0, lastMark = 0;
};

// Works in a process of his own, a step whenever he is asked.
class OtherDeveloper {
public:
    OtherDeveloper(std::string const& library, std::string_view name, unsigned seed)
    {
        int orders[2], answers[2];
        EXPECT_TRUE(pipe(orders) == 0 && pipe(answers) == 0);
        // The Developer is built after the fork, so his bench and his generator belong to the
        // child alone.
        process = fork();
        if (process == 0) {
            Bench::onFailure = [](std::string const&) {}; // he has lost his patience
            Developer developer(library, name, seed);
            for (char order; read(orders[0], &order, 1) == 1;) {
                auto const story = developer.Step() + (developer.HasFaults() ? '!' : '.');
                if (write(answers[1], story.c_str(), story.size() + 1) < 0)
                    break;
            }
            // Ends the child at once, without the exit handlers it has inherited from the test
            // program.
            _exit(0);
        }
        // The parent gives up the child's ends before the next developer is forked. Otherwise that
        // child would inherit answers[1] too, and a read from a dead developer would wait instead
        // of ending.
        close(orders[0]);
        close(answers[1]);
        toHim = orders[1];
        fromHim = answers[0];
    }
    ~OtherDeveloper()
    {
        // Killed rather than told to stop: the child holds a writing end of orders itself, so
        // closing toHim would not end its read. waitpid then clears away the dead process.
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        close(toHim);
        close(fromHim);
    }
    std::string Step() const // ends with "." when all went well
    {
        EXPECT_EQ(write(toHim, "x", 1), 1);
        std::string story;
        // Ends at the zero byte, or when read gives 0 because the child has died.
        for (char letter; read(fromHim, &letter, 1) == 1 && letter;)
            story += letter;
        return story;
    }

private:
    pid_t process;
    int toHim, fromHim;
};

class TwoDevelopers : public testing::TestWithParam<unsigned> { };

TEST_P(TwoDevelopers, LoseNothingWithoutAQuestion)
{
    // Declared before the developers and so destroyed after them: it outlives both processes.
    TestLibrary library;
    library.Write("w_a.srw", "global type w_a from window\nend type\n");
    library.Write("w_heir.srw", "global type w_heir from w_a\nend type\n");
    library.Write("u_a.sru", "global type u_a from userobject\nend type\n");
    // The seeds lie 1000 apart, so that the two do not make the same choices.
    OtherDeveloper const developers[]
        = { { library.path, "ann", GetParam() }, { library.path, "bob", GetParam() + 1000 } };
    std::mt19937 random(GetParam());
    std::string stories;
    for (int step = 0; step < 150; ++step) {
        stories += developers[random() % 2].Step() + "\n";
        // Prints the whole history, since the cause may lie many steps before the fault.
        ASSERT_TRUE(stories.ends_with(".\n")) << stories;
    }
}

INSTANTIATE_TEST_SUITE_P(Seeds, TwoDevelopers, testing::ValuesIn(Seeds({ 1, 2 })));

}
