/*
 * Starts the program, runs it and puts its state away. Painters and code page come first, then
 * libraries, application and database, and only then the screen and the main window, so that
 * failures so far are gathered and shown together. Without a display everything is drawn onto a
 * bench and saved as a picture, and the same steps end there.
 */
#include "platform/Log.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/DesktopDocuments.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/system/libraries/KeptWork.h"
#include "platform/values/Formats.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/desktop/Bench.h"
#include "shell/LastSession.h"
#include "shell/PaintersLibrary.h"
#include "shell/WindowPlace.h"

#include <cstdio>
#include <filesystem>
#include <optional>
#include <span>

// What a window would have told is told here.
static int SaveScreen(Bench& bench)
{
    constexpr char file[] = "korvane.png";
    bench.Run();
    for (auto const& message : bench.shown)
        LogLine(ToUtf8(message.text));
    if (!bench.SavePng(file)) {
        LogLine(std::string("There is no display, and the screen could not be saved as ") + file + ".");
        return 1;
    }
    std::printf("There is no display here. The screen was drawn into %s.\n", file);
    // Messages that were shown make the exit code 1, so that a script notices them.
    return bench.shown.empty() ? 0 : 1;
}

// All texts of the program are in it, those of the settings among them. Not empty: it cannot be that one.
static std::string ChooseCodePage()
{
    // Reads the settings through an object of its own, since this runs before the runtime and its
    // services exist.
    auto const chosen = Settings(Settings::UserFile()).Get("Shell", "Code Page");
    // Without the entry the code page stays as it is.
    bool const isKnown = !chosen || SetCodePage(static_cast<int>(ParseInteger(*chosen).value));
    return isKnown ? "" : "\"Code Page\" in the settings can be 1252 or 932, and not " + *chosen + ".\n";
}

int main(int count, char** arguments)
{
    // Declared first and so destroyed last, after the windows and the runtime that may still use
    // its code.
    PaintersLibrary const painters;
    if (!painters) {
        LogLine("The painters library could not be loaded: " + painters.GetError());
        return 1;
    }
    auto lacking = ChooseCodePage();
    Runtime runtime;
    Settings settings(Settings::UserFile());
    Environment environment { runtime };
    // Needed before OpenLibraries, which asks this service where its files go.
    environment.services.RegisterService<Settings>(settings);
    lacking += OpenLibraries(environment);
    auto const otherApplication = OpenApplication(environment); // why it is another one than last time
    lacking += OpenDatabase(environment);
    vmOleForgetCopies();

    auto const desktop = DesktopFront::Open(LastWindowPlace(environment));
    // Stands before the main window so that it outlives it.
    std::optional<Bench> bench;
    if (!desktop)
        bench.emplace();
    else
        lacking += otherApplication;
    MainWindow mainWindow(environment);
    // These callbacks hold references to locals of main, which live longer than the window.
    mainWindow.openPainter
        = [&](PainterOpenRequest const& request) { painters.OpenPainter(request, environment); };
    mainWindow.print = [&](std::string const& library, std::vector<std::string> const& entries) {
        painters.Print(library, entries, environment);
    };
    mainWindow.printDirectory
        = [&](std::string const& library) { painters.PrintDirectory(library, environment); };
    mainWindow.RestoreLibraries();
    if (!settings.CanWrite() && desktop)
        sysMessageBox(environment, {}, "Korvane", MB_ICONEXCLAMATION, settingsText,
            Settings::UserFile().empty() ? "~/.config/korvane/settings" : FromUtf8(Settings::UserFile()));
    if (!lacking.empty())
        MessageBox({}, lacking + "\nThe next start tries it again.", "Korvane", MB_ICONEXCLAMATION);
    if (auto const object = ObjectToOpen(environment))
        mainWindow.Open(*object);
    if (desktop) // else the next start tells it
        TellOfKeptWork(environment);
    // The first argument is the program itself. Relative paths are resolved against the folder in
    // which it was started.
    for (char const* const library : std::span(arguments, static_cast<std::size_t>(count)).subspan(1))
        mainWindow.OpenLibrary(FromUtf8(std::filesystem::absolute(library).string()));
    // Leaves before the window place is stored, so the one from the last start with a display is
    // kept.
    if (!desktop)
        return SaveScreen(*bench);
    int const code = RunMessageLoop();
    // The display went away while the program ran. Typed input is worked off first, so that it is
    // part of the unsaved work that is kept, and only then do the windows hear that the session
    // ends.
    if (desktop->IsGone()) {
        HandlePendingMessages(); // what was typed last
        mainWindow.KeepUnsaved();
        SendMessage(environment.mainWindow, WM_ENDSESSION, true);
    }
    RememberWindowPlace(environment, desktop->GetPlace());
    return code;
}
