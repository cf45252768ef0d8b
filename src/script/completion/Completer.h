#pragma once

#include "platform/windows/HeldWindow.h"
#include "script/completion/CompletedCalls.h"
#include "script/completion/CompletionList.h"

#include <optional>

struct ClassRef;
class ShownScript;

// Completes names in the editor: when the list opens, what the keys do meanwhile, and what becomes of a
// choice. The editor keeps the keyboard.
class Completer final : public HeldWindow {
public:
    Completer(Ref<void> const& view, Window viewWindow, Environment&, ShownScript const&, Editor&);

    void ReadSettings();
    void Open(bool isAsked); // with what fits at the caret
    void OpenToPaste(int command); // with names of one kind
    void Close() { list.reset(); }
    bool IsOpen() const { return list.has_value(); }

    void OnTyped(TextChange const&);
    void OnCaretMoved();
    bool OnKey(unsigned message, int key); // true: the editor does not get it

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void Show(std::vector<CompletionChoice>);
    void Take();
    bool TakesByKey(int key) const; // Enter or Tab
    std::string_view TypedWord() const;
    void Insert(CompletionChoice const&, bool isUnchosen);
    bool TakeProposal(unsigned message, int key);

    Environment& environment;
    ShownScript const& shown;
    Editor& editor;
    CompletionSettings settings;
    std::optional<CompletionList> list;
    bool isAskedFor = false; // the list; else it has opened by itself
    std::size_t wordBegin = 0, openedAt = 0; // offsets in the text
    struct Proposal { // the only choice, which went into the text at once
        TextRange added, toFillIn;
    };
    Proposal proposal;
    CompletedCalls calls;
    bool isTaking = false; // a choice goes into the text
    bool isCharTaken = false; // that of the key before
};
