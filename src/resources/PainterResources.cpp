#include "resources/PainterResources.h"

static constexpr PictureResource icons[] = {
    { 4120, "FormFree" },
    { 4121, "FormGrid" },
    { 4122, "FormOneToMany" },
    { 4123, "FormManyToOne" },
    { 4124, "FormOther" },
    { 4131, "QuickSelect" },
    { 4132, "SqlSelect" },
    { 4133, "StoredQuery" },
};

ResourceTables const painterResources { .texts = painterTexts,
    .menus = painterMenus,
    .accelerators = painterAccelerators,
    .dialogs = painterDialogs,
    .icons = icons };
