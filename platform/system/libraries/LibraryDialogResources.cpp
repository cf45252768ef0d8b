#include "platform/system/libraries/LibraryDialogResources.h"

static DialogResource const dialogs[] = { openObjectDialog, saveObjectDialog };

static constexpr TextResource texts[] = {
    { LibraryDialog::badName,
        "\"%s\" cannot be the name of an object.\n\nA name begins with a letter or \"_\". Letters, digits "
        "and "
        "the signs _ $ # %% - follow, 40 characters at most. Words of the language are no names." },
    { LibraryDialog::replaceNewer,
        "Another program has saved the %s \"%s\" since it was opened here.\n"
        "Do you want to replace what it has saved?" },
    { LibraryDialog::saveDeleted,
        "The %s \"%s\" has been deleted from %s by another program. Save it again?" },
    { LibraryDialog::replace, "The library already has the %s \"%s\".\nDo you want to replace it?" },
    { LibraryDialog::deleteObject,
        "Do you want to delete the %s \"%s\" and all that belongs to it?\nThis cannot be undone.%s" },
    { LibraryDialog::deleteNewer,
        "Another program has saved the %s \"%s\" meanwhile.\nDo you want to delete it and all that belongs "
        "to "
        "it all the same?\nThis cannot be undone.%s" },
    { LibraryDialog::dependents, "\n\nWithout \"%s\" these cannot be opened any more: %s." },
    { LibraryDialog::isInUse,
        "\"%s\" cannot be deleted: it is open, or something that is open is built from it." },
    { LibraryDialog::notDeleted, "The %s \"%s\" could not be deleted. %s" },
};

ResourceTables const libraryDialogs { .texts = texts, .dialogs = dialogs };
