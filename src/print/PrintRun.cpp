/*
 * Runs print jobs for library entries, for the directory of a library and for a single text. A
 * PrintRun opens the job and its cancel window, and the entry points ask IsRunning before they
 * write, then call Finish, which closes or discards the job and opens the file. PrintOne chooses
 * the report of an entry from the kinds table. Entries and copies of one call share a single job,
 * so a cancel or a failed job ends them all.
 */
#include "print/PrintRun.h"

#include "KVUDO90.h"
#include "foundation/StartAndStop.h"
#include "platform/development/Environment.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/HeldLibrary.h"
#include "platform/libraries/LibraryPaths.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Source.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/values/Formats.h"
#include "platform/windows/desktop/Front.h"
#include "print/CancelWindow.h"
#include "print/DirectoryReport.h"
#include "print/MenuReport.h"
#include "print/ObjectReport.h"
#include "print/TextReports.h"
#include "resources/TextIds.h"

namespace {

// How one kind of entry is printed. With printClass the class is loaded and its instance reported;
// with printText the stored source is enough. If both are null, as for the application, PrintOne
// hands both the text and the class to PrintApplication. The status is a format with one place for
// the name.
struct PrintedKind {
    EntryKind kind;
    std::string_view status;
    bool (*printClass)(ReportWriter&, Runtime&, ClassRef); // null: printed from its text
    void (*printText)(ReportWriter&, std::string_view name, std::string_view text);
};
constexpr PrintedKind kinds[] = {
    { EntryKind::window, "Window: %s", PrintObject, nullptr },
    { EntryKind::userObject, "User Object: %s", PrintObject, nullptr },
    { EntryKind::proxy, "Proxy: %s", PrintObject, nullptr },
    { EntryKind::gridsheet, "Gridsheet:  %s", PrintObject, nullptr },
    { EntryKind::menu, "Menu: %s", PrintMenu, nullptr },
    { EntryKind::application, "Application:  %s", nullptr, nullptr },
    { EntryKind::function, "Function:  %s", nullptr, PrintFunction },
    { EntryKind::query, "Query:  %s", nullptr, PrintQuery },
    { EntryKind::structure, "Structure:  %s", nullptr, PrintStructure },
    { EntryKind::pipeline, "Data Pipeline:  %s", nullptr, PrintPipeline },
};
constexpr std::size_t withoutRow = 2; // forms, which are printed as windows, and projects
// The ten rows and the two kinds without a row must add up to the number of kinds. A new kind
// stops the build here until it gets a row or is counted in withoutRow.
static_assert(std::size(kinds) + withoutRow == static_cast<std::size_t>(EntryKind::count),
    "a kind of entries that no report tells of");

// One job with its cancel window, from the first page to the file that the desktop opens.
class PrintRun {
public:
    // If the job cannot be opened, the user is told here and job stays null. The callers need no
    // message of their own then: IsRunning is false and Finish returns false.
    PrintRun(Environment& shell, Window runParent, std::string_view subject)
        : environment(shell)
        , parent(runParent)
        , cancel(runParent)
        , job(vmPrintOpen(runParent, std::string("Korvane Report ").append(subject)))
    {
        if (!job)
            Fail(TextId::PrintNotStarted, FromUtf8(vmPrintFolder()) + " could not be written.");
        else
            Begin();
    }

    void Begin()
    {
        // The cancel button is looked at when the job reports a page, so a press takes effect
        // there and not in the middle of a line. The function holds this, so the run must stay
        // where it was built.
        vmPrintOnPage(*job, [this](PrintedPage const&) {
            isCancelled = cancel.WasPressed();
            if (isCancelled)
                vmPrintAbort(*job);
        });
        auto const face = sysGetSettingString(environment, "library", "NormalFont", "");
        if (!face.empty()) {
            // The arguments are evaluated before the call, so font 0 is selected first and the
            // result of that goes into the definition of font 1. Without a NormalFont setting the
            // job keeps the font it has.
            vmPrintDefineFont(*job, 1, face, vmPrintSetFont(*job, 0), 400);
            vmPrintSetFont(*job, 1);
        }
    }

    bool IsRunning() const { return job && !isCancelled && !vmPrintHasFailed(*job); }
    // Needs an open job; ask IsRunning first.
    PrintJob& Job() { return *job; }
    void Tell(std::string_view title) { cancel.Tell(title); }

    void Fail(TextId text, std::string const& reason)
    {
        std::string const message = LoadString(text) + (reason.empty() ? "" : "\r\n\r\n" + reason);
        MessageBox(parent, message, LoadString(TextId::PrintErrorCaption), MB_ICONHAND, text);
    }

    // A cancelled or empty job is discarded without a message, because the user either knows of it
    // or has already been told why nothing was printed.
    bool Finish() // false: there is no report
    {
        if (!job)
            return false;
        if (isCancelled || vmPrintIsEmpty(*job)) {
            vmPrintAbort(*job);
            return false;
        }
        if (!vmPrintClose(*job)) {
            // isCancelled was false above, so it can be set here only if the page function ran
            // during the closing. That is the user's own cancel and not a disk error, so no
            // message follows.
            if (isCancelled)
                return false;
            Fail(TextId::PrintFailed, ShownFile() + " could not be written. The disk may be full.");
            return false;
        }
        // The report exists even if no program opens it. The user then learns the path of the
        // file, and the result is still true.
        if (!OpenOnDesktop(vmPrintFile(*job)))
            sysMessageBox(environment, parent, LoadString(TextId::PrintingCaption), MB_ICONEXCLAMATION,
                TextId::NoPrintViewer, ShownFile());
        return true;
    }

    Environment& environment;
    Window const parent;

private:
    std::string ShownFile() const { return FromUtf8(vmPrintFile(*job)); }

    // Declared before job and therefore destroyed after it, since the page function of the job
    // uses this window.
    CancelWindow cancel;
    Ref<PrintJob> const job;
    bool isCancelled = false;
};

// False: it cannot be read, and the developer knows why.
bool PrintOne(PrintRun& run, Runtime& runtime, PrintEntry const& entry)
{
    auto const fail = [&](std::string reason) {
        if (reason.empty())
            reason = DescribeFailure({ entry.name, 0, noSuchObject });
        run.Fail(TextId::PrintFailed, reason);
        return false;
    };
    // The dot stays with the extension and the name ends before it. An entry without a dot has no
    // kind and counts as not found.
    auto const dot = entry.name.find('.');
    if (dot == std::string::npos)
        return fail({});
    auto const* const stored = FindEntryKind(entry.name.substr(dot));
    auto const* const kind
        = stored ? std::ranges::find(kinds, stored->kind, &PrintedKind::kind) : std::end(kinds);
    // An unknown kind, or one without a row, is passed over in silence, and the run goes on with
    // the next entry.
    if (kind == std::end(kinds))
        return true;
    std::string const name = entry.name.substr(0, dot);
    run.Tell(FormatText(kind->status, name));
    ReportWriter writer(run.Job(), ReportOptions(run.environment), entry.library);
    if (kind->printClass) {
        auto const ref = vmLoadEntryClass(runtime, entry.library, name, stored->type);
        // A class that does not load and a class without an instance end in the same message,
        // taken from the failure that the runtime has kept.
        if (ref && kind->printClass(writer, runtime, ref))
            return true;
        return fail(DescribeFailure(vmGetSourceFailure(runtime)));
    }
    auto const library = vmOpenLibrary(entry.library, LibraryAccess::Read);
    auto const text = library ? vmLibReadEntry(*library, entry.name) : std::nullopt;
    if (!text)
        return fail(LibraryFailure());
    if (kind->printText)
        kind->printText(writer, name, *text);
    else
        PrintApplication(
            writer, runtime, vmLoadEntryClass(runtime, entry.library, name, stored->type), name, *text);
    return true;
}

}

int PW_Print(Environment& environment, Window parent, PrintEntryList const& entries, int copies)
{
    if (!IsLibraryStarted())
        return 0;
    std::string const subject
        = entries.empty() ? std::string() : std::string(WithoutExtension(entries.front().name));
    PrintRun run(environment, parent, subject);
    Runtime runtime; // a fresh look: what painters have open neither shows nor suffers
    // Names must be found in the same libraries as in the environment, so the new runtime gets its
    // list.
    runtime.libraryList = environment.runtime.libraryList;
    // With no copies or no entries nothing is printed, and Finish discards the empty job.
    for (; copies > 0 && run.IsRunning(); --copies) {
        for (PrintEntry const& entry : entries)
            if (!run.IsRunning() || !PrintOne(run, runtime, entry))
                break;
    }
    static_cast<void>(run.Finish());
    return 0;
}

void PW_DoPrintReport(
    Environment& environment, char const* name, char const* library, int painterKind, int copies)
{
    if (!name || !library)
        return;
    static constexpr EntryKind printed[] = { EntryKind::window, EntryKind::menu, EntryKind::userObject,
        EntryKind::application, EntryKind::function }; // by their numbers, from 1 on
    // Number 1 stands for a window and 5 for a function. With another number the name is used as
    // it is and must bring its extension along.
    bool const isKnown = painterKind > 0 && painterKind <= static_cast<int>(std::size(printed));
    PW_Print(environment, environment.mainWindow,
        { { library, std::string(name).append(isKnown ? RowOf(printed[painterKind - 1]).extension : "") } },
        copies);
}

int PW_PrintLibrary(Environment& environment, Window parent, char const* path)
{
    if (!IsLibraryStarted() || !path)
        return 0;
    // With its extension: its application may have the same name.
    PrintRun run(environment, parent, FileNameOf(path));
    if (!run.IsRunning())
        return 0;
    run.Tell(FormatText("Directory:  %s", path));
    // The held library lives to the end of both branches, so it stays available while its
    // directory is printed.
    if (auto const held = HoldLibrary(path); held.library) {
        ReportWriter writer(run.Job(), ReportOptions(environment), path);
        PrintDirectory(writer, *held.library);
    } else {
        run.Fail(TextId::PrintFailed, LibraryFailure());
    }
    return run.Finish();
}

// Collects the entries whose kind has the type 0. A null entry or an unknown extension adds
// nothing.
void PW_PrintLibDirEnum(char const* entry, std::vector<std::string>& names)
{
    if (auto const* const kind = entry ? FindEntryKind(ExtensionOf(entry)) : nullptr; kind && kind->type == 0)
        names.emplace_back(entry);
}

void PrintScriptText(Environment& environment, Window parent, std::string_view title, std::string_view text)
{
    PrintRun run(environment, parent, title);
    if (!run.IsRunning())
        return;
    // The function refers to run and title, which both last until after Finish.
    vmPrintNewPage(run.Job(), [&] { vmPrintText(run.Job(), std::string(title) + "\r\n\r\n"); });
    vmPrintText(run.Job(), text);
    static_cast<void>(run.Finish());
}
