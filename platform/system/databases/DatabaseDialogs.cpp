/*
 * Gathers the two database dialogs into one table of resources.
 */
#include "platform/system/databases/DatabaseDialogs.h"

static DialogResource const dialogs[] = { namesInTextDialog, quickSelectDialog };

ResourceTables const databaseDialogs { .dialogs = dialogs };
