/*
 * Declares the modal dialogs that search an editor's script or jump to a line in it. Both are made
 * with an editor and started by Run. SearchDialog also holds its SearchText by reference, so the
 * text and options outlast the dialog, and both referenced objects must outlive it.
 */
#pragma once

#include "platform/dialogs/DialogObjectBase.h"
#include "platform/editor/SearchText.h"
#include "platform/windows/Resources.h"

// Looks for text in an editor, and puts another in its place. It stays until it is closed.
class SearchDialog final : DialogObjectBase {
public:
    enum class Kind { find, replace };
    // The numbers start well above IDOK and IDCANCEL, so they cannot clash with the Close button.
    enum { findWhat = 101, replaceWith, matchCase, wholeWord, findNext, replaceOne, replaceAll, note };

    SearchDialog(Editor& shown, SearchText& kept)
        : editor(shown)
        , search(kept)
    {
    }
    void Run(Kind);

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;
    void Start();
    void TakeFields();
    bool FindNext();
    void Show(TextRange);
    void ReplaceOne();
    void ReplaceAll();

    Editor& editor;
    SearchText& search;
};

class GoToLineDialog final : DialogObjectBase {
public:
    enum { line = 101 };

    explicit GoToLineDialog(Editor& shown)
        : editor(shown)
    {
    }
    void Run();

private:
    std::intptr_t DialogProc(unsigned message, WPARAM, LPARAM) override;

    Editor& editor;
};

constexpr int findDialog = 231, replaceDialog = 232, goToLineDialog = 233;
extern ResourceTables const editorResources;
