#include "platform/system/libraries/LibraryDialogs.h"

static DialogResource const dialogs[] = { openObjectDialog, saveObjectDialog };

static constexpr TextResource texts[] = {
    { LibraryDialog::badName,
        "\"%s\" cannot be the name of an object.\n\nA name begins with a letter or \"_\". Letters, digits "
        "and "
        "the signs _ $ # %% - follow, 40 characters at most. Words of the language are no names." },
    { LibraryDialog::replaceNewer,
        "Another program has saved the %s \"%s\" since it was opened here.\n"
        "Do you want to replace what it has saved?" },
    { LibraryDialog::replace, "The library already has the %s \"%s\".\nDo you want to replace it?" },
};

ResourceTables const libraryDialogs { .texts = texts, .dialogs = dialogs };
