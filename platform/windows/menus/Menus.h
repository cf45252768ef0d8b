#pragma once

#include "platform/drawing/Handles.h"

#include <functional>
#include <optional>
#include <vector>

enum : unsigned {
    MF_BYCOMMAND = 0x0000,
    MF_ENABLED = 0x0000,
    MF_STRING = 0x0000,
    MF_GRAYED = 0x0001,
    MF_DISABLED = 0x0002,
    MF_CHECKED = 0x0008,
    MF_POPUP = 0x0010,
    MF_MENUBREAK = 0x0040,
    MF_HILITE = 0x0080,
    MF_BYPOSITION = 0x0400,
    MF_SEPARATOR = 0x0800,
    MF_DEFAULT = 0x1000, // in bold letters
    MF_SYSMENU = 0x2000,
};

Menu LoadMenu(int id); // the null menu when no table has it
Menu CreateMenu();
Menu CreatePopupMenu();
bool DestroyMenu(Menu); // with its popups
bool IsMenu(Menu);

// `item` is a command, sought through all popups, or with MF_BYPOSITION a place.
int GetMenuItemCount(Menu);
Menu GetSubMenu(Menu, int position);
int GetMenuItemID(Menu, int position); // -1 for a popup
std::optional<unsigned> GetMenuState(Menu, int item, unsigned flags);
std::string GetMenuString(Menu, int item, unsigned flags); // with the part after the tab
bool AppendMenu(Menu, unsigned flags, Parameter idOrPopup, std::string_view text);
bool InsertMenu(Menu, int item, unsigned flags, Parameter idOrPopup, std::string_view text);
bool ModifyMenu(Menu, int item, unsigned flags, Parameter idOrPopup, std::string_view text);
bool RemoveMenu(Menu, int item, unsigned flags); // a popup lives on
bool DeleteMenu(Menu, int item, unsigned flags);
int EnableMenuItem(Menu, int item, unsigned flags); // gives the state before, -1 when there is no such item
int CheckMenuItem(Menu, int item, unsigned flags);

// Called whenever an item, of whichever menu, has changed its state or its command: for those who show the
// same commands elsewhere.
void SetMenuWatcher(std::function<void()>);

Menu GetMenu(Window);
bool SetMenu(Window, Menu);
bool DrawMenuBar(Window);

enum : unsigned {
    TPM_LEFTALIGN = 0x0000,
    TPM_RIGHTBUTTON = 0x0002,
    TPM_NONOTIFY = 0x0080,
    TPM_RETURNCMD = 0x0100,
};
// Runs until something is chosen or it is left; the choice comes as WM_COMMAND, or as the result with
// TPM_RETURNCMD.
int TrackPopupMenu(Menu, unsigned flags, Point screen, Window owner);

struct Message;
AcceleratorTable LoadAccelerators(int id);
int CommandOfKey(AcceleratorTable, Message const&); // 0: the message is no key that stands in the table
