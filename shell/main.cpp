#include <cstdio>

#include "platform/Log.h"
#include "platform/runtime/Runtime.h"
#include "platform/system/MainWindow.h"
#include "platform/system/Settings.h"
#include "platform/windows/Bench.h"
#include "platform/windows/DesktopFront.h"
#include "platform/windows/MessageLoop.h"
#include "shell/PaintersLibrary.h"

namespace {

constexpr char pictureFile[] = "korvane.png";

int DrawScreen(Environment& environment)
{
    Bench bench;
    MainWindow const mainWindow(environment);
    bench.Run();
    if (!bench.SavePng(pictureFile)) {
        LogLine(
            std::string("There is no display, and the screen could not be saved as ") + pictureFile + ".");
        return 1;
    }
    std::printf("There is no display here. The screen was drawn into %s.\n", pictureFile);
    return 0;
}

}

int main()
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

    auto const desktop = DesktopFront::Open();
    if (!desktop)
        return DrawScreen(environment);
    MainWindow const mainWindow(environment);
    return RunMessageLoop();
}
