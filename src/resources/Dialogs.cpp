/*
 * Gathers the dialogs and option pages named through its headers into one static array and hands
 * it out as a span. The span refers to that array, so a dialog has to be listed here to be found
 * through it.
 */
#include "resources/Dialogs.h"
#include "resources/PainterResources.h"

static DialogResource const dialogs[] = {
    painterOptionsPage,
    toolBarPage,
    menuPrefixPage,
    generationPage,
    completionPage,
    scriptTypingPage,
    scriptColoursPage,
    scriptMessagesPage,
    variableTypesPage,
    externalStyleDialog,
    standardTypesDialog,
    menuItemNameDialog,
    pastedNameDialog,
    newGridsheetDialog,
    selectColumnDialog,
    bandHeightDialog,
    fieldTextDialog,
    masterOrDetailDialog,
    updateTableDialog,
    askedColumnsDialog,
    relationDialog,
    selectActionDialog,
    actionParametersDialog,
    newFormDialog,
    addAssistantDialog,
    removeAssistantDialog,
    firstPrefixPage,
    secondPrefixPage,
};

std::span<DialogResource const> const painterDialogs = dialogs;
