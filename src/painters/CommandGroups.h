#pragma once

#include "platform/development/Notifications.h"

#include <span>

class PainterRecord;

// Commands about one subject, for all painters that have it.
struct CommandGroup {
    struct Handler {
        int command;
        void (*run)(PainterRecord&, int command);
        int last = command; // of several commands that follow each other
    };
    std::span<Handler const> handlers;
    void (*addStates)(PainterRecord const&, CommandStateTable&) = nullptr;
};

extern CommandGroup const saveCommands, printCommands, scriptCommands, assistantCommands, optionsCommand,
    previewCommands;
extern CommandGroup const surfaceCommands, styleCommands; // of what has a surface
extern CommandGroup const gridsheetCommands;
extern CommandGroup const classCommands; // of user objects without a face
