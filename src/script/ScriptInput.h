#pragma once

#include "platform/development/DragService.h"
#include "platform/editor/Editor.h"
#include "platform/editor/SelectionBar.h"
#include "platform/system/StatusText.h"
#include "script/prototypes/PrototypeView.h"

class ScriptView;

// What the developer does within a script view: in the editor, in the lists above it and in the prototype,
// and what is dropped there.
class ScriptInput final
    : public EditorSink
    , public ScriptContextSink
    , public PrototypeSink
    , public DropTarget {
public:
    explicit ScriptInput(ScriptView&);

private:
    void OnTextChanged(TextChange const&) override;
    void OnEditorActivated() override;
    void OnEditorKillFocus() override;
    bool OnEditorKey(unsigned message, int key) override;
    void OnSelectionChanged() override;
    void OnEditorStatusText(std::string_view) override;
    void OnEditorContextMenu(Point) override;

    void OnScriptContextChange(ScriptPlace const&) override;
    void OnLevelChange(ClassRef) override;
    std::string ShownNameOf(ClassRef) const override;
    void OnSameChosen() override;

    void OnPrototypeActivated() override;
    void OnPrototypeTyping() override;
    void OnDeclared(ScriptId) override;
    void OnPrototypeMenu(Point screen) override;

    DropEffect DragOver(Drag const&) override;
    void Drop(Drag const&) override;

    ScriptView& view;
    StatusText const caretPlace;
};
