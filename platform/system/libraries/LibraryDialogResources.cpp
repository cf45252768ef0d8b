/*
 * Gathers the message texts and the two dialogs of the library code, which libraryDialogs offers
 * to the rest of the program. Other code names a text by its number from LibraryDialog and fills
 * the placeholders when it shows it.
 */
#include "platform/system/libraries/LibraryDialogResources.h"

// A further dialog can be reached through libraryDialogs only when it is listed here.
static DialogResource const dialogs[] = { openObjectDialog, saveObjectDialog };

// Placeholders are filled in the order in which callers pass the values, so a new wording has to
// keep it: takesOther gets the library first, then the names. Texts that begin with a blank line
// are added behind a question; deleteObject and deleteNewer take them at their last %s, which may
// come out empty. A percent sign to be shown is written twice, as in badName.
static constexpr TextResource texts[] = {
    { LibraryDialog::badName,
        "\"%s\" cannot be the name of an object.\n\nA name begins with a letter or \"_\". "
        "Letters, digits and the signs _ $ # %% - follow, %d characters at most. "
        "Words of the language are no names." },
    { LibraryDialog::notFound, "No %s in the libraries of the list has a name that begins with \"%s\"." },
    { LibraryDialog::replaceNewer,
        "Another program has saved the %s \"%s\" since it was opened here.\n"
        "Do you want to replace what it has saved?" },
    { LibraryDialog::saveDeleted,
        "The %s \"%s\" has been deleted from %s by another program. Save it again?" },
    { LibraryDialog::replace, "The library already has the %s \"%s\".\nDo you want to replace it?" },
    { LibraryDialog::deleteObject,
        "Do you want to delete the %s \"%s\" and all that belongs to it?\nThis cannot be undone.%s" },
    { LibraryDialog::deleteNewer,
        "Another program has saved the %s \"%s\" meanwhile.\n"
        "Do you want to delete it and all that belongs to it all the same?\nThis cannot be undone.%s" },
    { LibraryDialog::opensNoMore, "\n\nThese descend from it and cannot be opened any more: %s." },
    { LibraryDialog::lacksObject, "\n\nThese hold it and open without it: %s." },
    { LibraryDialog::showsNothing, "\n\nThese name it as their menu or DataObject and go without: %s." },
    { LibraryDialog::namesNothing, "\n\nThese name it in scripts or declarations: %s." },
    { LibraryDialog::takesOther, "\n\nThese take the object of that name in %s instead: %s." },
    { LibraryDialog::wasNotRead, "\n\nThese libraries cannot be read and may need it, too: %s." },
    { LibraryDialog::isOfOtherKind,
        "\n\nThe stored one is of another kind. These descend from it, hold it or show it: %s." },
    { LibraryDialog::isInUse, "\"%s\" cannot be deleted. Close these painters first: %s." },
    { LibraryDialog::isCurrent,
        "\"%s\" cannot be deleted: it is the current application. Open another one first." },
    { LibraryDialog::partIsOutdated,
        "Another program has changed %s since it was read here. To get the new one, close these painters "
        "first: %s." },
    { LibraryDialog::partIsGone,
        "Another program has deleted %s. Bring it back into its library before you close these painters: "
        "%s. What they show is built from it." },
    { LibraryDialog::partHasMoved,
        "%s comes from %s now. When this object was last opened, it came from %s." },
    { LibraryDialog::isNeeded,
        "The library %s stays in the list: these are open, and come from it or are built from its objects: "
        "%s." },
    { LibraryDialog::notDeleted, "The %s \"%s\" could not be deleted. %s" },
};

// Both tables are static, so other code reaches them through this object. The extern declaration
// in the header gives it external linkage, which a const object would not have by itself.
ResourceTables const libraryDialogs { .texts = texts, .dialogs = dialogs };
