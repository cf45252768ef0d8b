#include "resources/PainterResources.h"

ResourceTables const painterResources { .texts = painterTexts,
    .menus = painterMenus,
    .accelerators = painterAccelerators,
    .dialogs = painterDialogs };
