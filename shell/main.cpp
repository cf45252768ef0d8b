#include <cstdio>
#include <filesystem>
#include <optional>
#include <span>

#include "platform/Log.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/DesktopDocuments.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/MainWindow.h"
#include "platform/windows/MessageLoop.h"
#include "platform/windows/desktop/Bench.h"
#include "shell/LastSession.h"
#include "shell/PaintersLibrary.h"
#include "shell/WindowPlace.h"

static int SaveScreen(Bench& bench)
{
    constexpr char file[] = "korvane.png";
    bench.Run();
    if (!bench.SavePng(file)) {
        LogLine(std::string("There is no display, and the screen could not be saved as ") + file + ".");
        return 1;
    }
    std::printf("There is no display here. The screen was drawn into %s.\n", file);
    return 0;
}

int main(int count, char** arguments)
{
    PaintersLibrary const painters;
    if (!painters) {
        LogLine("The painters library could not be loaded: " + painters.GetError());
        return 1;
    }
    Runtime runtime;
    Settings settings(Settings::UserFile());
    Environment environment { runtime };
    environment.services.RegisterService<Settings>(settings);
    OpenLibraries(environment);
    OpenApplication(environment);
    OpenDatabase(environment);
    vmOleForgetCopies();

    auto const desktop = DesktopFront::Open(LastWindowPlace(environment));
    std::optional<Bench> bench;
    if (!desktop)
        bench.emplace();
    MainWindow mainWindow(environment);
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
    if (auto const object = ObjectToOpen(environment))
        mainWindow.Open(*object);
    for (char const* const library : std::span(arguments, static_cast<std::size_t>(count)).subspan(1))
        mainWindow.OpenLibrary(FromUtf8(std::filesystem::absolute(library).string()));
    if (!desktop)
        return SaveScreen(*bench);
    int const code = RunMessageLoop();
    RememberWindowPlace(environment, desktop->GetPlace());
    return code;
}
