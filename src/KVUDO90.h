#pragma once

#include "platform/windows/Types.h"

// What KVUDO90 exports, for the programs that load it and for every floor of the library itself.
// Linux knows no ordinals: whoever looks a function up by its number finds it in the table of exports.
struct ExportedFunction {
    int ordinal; // 0 for a function that has a name only
    char const* name;
    void (*function)();
};

enum { PROCESS_DETACH = 0, PROCESS_ATTACH = 1 };

extern "C" {
extern ExportedFunction const KVUDO90_Exports[]; // ends with a null name

// Call it with PROCESS_ATTACH after loading the library and with PROCESS_DETACH before letting it go.
bool LibraryEntry(int reason);

void WEP(int code);

LRESULT KVWS_SurfaceProc(Window, unsigned message, WPARAM, LPARAM);

LRESULT KV_WndProc(Window, unsigned message, WPARAM, LPARAM);
std::intptr_t KV_DialogBoxProc(Window dialog, unsigned message, WPARAM, LPARAM);
std::intptr_t KV_PropertyPageProc(Window page, unsigned message, WPARAM, LPARAM);
}
