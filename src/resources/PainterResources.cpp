#include "resources/PainterResources.h"

#include "resources/PainterDialogs.h"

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

static std::vector<DialogResource> ListDialogs()
{
    std::vector<DialogResource> list;
    for (auto const* const dialog : allDialogs)
        list.push_back(*dialog);
    return list;
}
static auto const dialogs = ListDialogs();

ResourceTables const painterResources { .texts = painterTexts,
    .menus = painterMenus,
    .accelerators = painterAccelerators,
    .dialogs = dialogs,
    .icons = icons };
