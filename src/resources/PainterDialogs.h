#pragma once

#include "platform/windows/Resources.h"

constexpr int pageWidth = 224, pageHeight = 196; // of every page, so that none lies lost in its sheet

// All dialogs and pages of the library. The layout of each stands beside the code that fills it.
extern DialogResource const painterOptionsPage, toolBarPage, menuPrefixPage, generationPage, completionPage,
    scriptTypingPage, scriptColoursPage, scriptMessagesPage, variableTypesPage, externalStyleDialog,
    standardTypesDialog, menuItemNameDialog, pastedNameDialog, newGridsheetDialog, selectColumnDialog,
    bandHeightDialog, fieldTextDialog, masterOrDetailDialog, updateTableDialog, askedColumnsDialog,
    relationDialog, selectActionDialog, actionParametersDialog, newFormDialog, addAssistantDialog,
    removeAssistantDialog, firstPrefixPage, secondPrefixPage;

constexpr DialogResource const* allDialogs[] = { &painterOptionsPage, &toolBarPage, &menuPrefixPage,
    &generationPage, &completionPage, &scriptTypingPage, &scriptColoursPage, &scriptMessagesPage,
    &variableTypesPage, &externalStyleDialog, &standardTypesDialog, &menuItemNameDialog, &pastedNameDialog,
    &newGridsheetDialog, &selectColumnDialog, &bandHeightDialog, &fieldTextDialog, &masterOrDetailDialog,
    &updateTableDialog, &askedColumnsDialog, &relationDialog, &selectActionDialog, &actionParametersDialog,
    &newFormDialog, &addAssistantDialog, &removeAssistantDialog, &firstPrefixPage, &secondPrefixPage };
