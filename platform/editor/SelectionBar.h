#pragma once

#include "platform/runtime/Runtime.h"
#include "platform/windows/Fonts.h"
#include "platform/windows/HeldWindow.h"

// One script of an object. Without a number: the one that most likely is wanted.
struct ScriptPlace {
    ClassRef object;
    ScriptId script = noScript;

    friend bool operator==(ScriptPlace const&, ScriptPlace const&) = default;
};

class ScriptContextSink {
public:
    // The developer has chosen it. The bar shows it when it is told to, and else what it showed before.
    virtual void OnScriptContextChange(ScriptPlace const&) = 0;

protected:
    ~ScriptContextSink() = default;
};

// Above the text of a script: the objects of an entry, and the events of the one whose script is shown.
class SelectionBar final : HeldWindow {
public:
    enum class List { objects, scripts };

    SelectionBar(Ref<void> const& view, Window viewWindow, Runtime&, ScriptContextSink&);
    ~SelectionBar();

    explicit operator bool() const { return boxes[0] && boxes[1]; } // false: there is no window

    int Arrange(Rect); // gives the height that it takes
    void Show(ScriptPlace const&); // reads the names anew
    void ForgetNames(); // objects have come, gone or been renamed
    void OpenDropDown(List);

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void OnNotice(List, int code);
    void Fill(List);
    void AddItem(List, std::string const& text, ScriptPlace const&);
    void DrawItem(struct DrawItemStruct const&) const;
    std::vector<ClassRef> ObjectsOfEntry() const;
    std::string ScriptText(ScriptId) const;
    Window Box(List list) const { return boxes[static_cast<std::size_t>(list)]; }

    Runtime& runtime;
    ScriptContextSink& sink;
    Window boxes[2];
    std::vector<ScriptPlace> picks[2]; // of the items of each list, by their number
    bool isFull[2] = {}; // else the list has only the item that is shown
    ScriptPlace shown;
    Font boldFont;
};
