#include "resources/LibraryResources.h"

ResourceTables const libraryResources { .texts = libraryTexts,
    .menus = libraryMenus,
    .accelerators = libraryAccelerators,
    .dialogs = painterDialogs };
