#pragma once

#include "platform/drawing/PixelBuffer.h"

#include <optional>
#include <span>
#include <string_view>

// Texts, menus, keys, dialogs and pictures are constant tables, found by number. The library, the shell or a
// test hands its tables over when it starts and takes them back when it ends.

struct TextResource {
    constexpr TextResource(int number, std::string_view said)
        : id(number)
        , text(said)
    {
    }
    constexpr TextResource(TextId name, std::string_view said)
        : TextResource(static_cast<int>(name), said)
    {
    }

    int id;
    std::string_view text;
};

struct MenuItemResource {
    int level = 0; // 0 for the items of the menu itself; deeper ones follow their popup
    int command = 0; // 0: a popup, or with an empty text a separator
    std::string_view text;
    unsigned state = 0; // MF_GRAYED, MF_CHECKED
    int menu = 0; // of a popup: has the items of the popup of the same name in that menu
};
struct MenuResource {
    int id;
    std::span<MenuItemResource const> items;
};

enum : unsigned { FSHIFT = 0x04, FCONTROL = 0x08, FALT = 0x10 };
struct AcceleratorResource {
    unsigned modifiers;
    int key; // virtual key
    int command;
};
struct AcceleratorTableResource {
    int id;
    std::span<AcceleratorResource const> keys;
};

struct DialogItemResource {
    std::string_view className, text;
    int id;
    int x, y, width, height; // dialog units
    Style style; // WS_CHILD and WS_VISIBLE are added
    Style exStyle = 0;
};
struct DialogResource {
    int id;
    std::string_view caption;
    int x, y, width, height;
    Style style;
    std::span<DialogItemResource const> items;
    Style exStyle = 0;
};

struct PictureResource {
    int id;
    std::string_view name; // of a picture that is packed into the program
};

struct ResourceTables {
    std::span<TextResource const> texts;
    std::span<MenuResource const> menus;
    std::span<AcceleratorTableResource const> accelerators;
    std::span<DialogResource const> dialogs;
    std::span<PictureResource const> bitmaps, icons;
};

// The value handed over is kept by address and must stay until it is taken back.
void AddResources(ResourceTables const&);
void RemoveResources(ResourceTables const&);

// Look-ups go through all tables, those added last first.
std::optional<std::string_view> FindText(int command);
std::string LoadString(TextId); // empty, and a line in the log, when there is none
MenuResource const* FindMenu(int id);
AcceleratorTableResource const* FindAccelerators(int id);
DialogResource const* FindDialog(int id);
PictureResource const* FindBitmap(int id);
PictureResource const* FindIcon(int id);
Bitmap LoadBitmap(int id); // the null bitmap, and a line in the log, when there is none
Size GetBitmapSize(Bitmap);
PixelBuffer PictureOf(PictureResource const&);
PixelBuffer PictureOf(Icon); // LoadIcon gives the icon; empty when no table has it
