#pragma once

#include "platform/editor/Editor.h"
#include "platform/editor/SelectionBar.h"

class ServiceRegistry;

// A view in which scripts are written.
class ScriptWriter {
public:
    virtual bool ShowScript(ScriptPlace const&) = 0; // false: the open one is wrong, and stays
    virtual Editor& GetEditor() = 0;
    virtual void ToggleExtending() = 0; // the ancestor's script comes first, or does not any more

protected:
    ~ScriptWriter() = default;
};

// Makes an undo unit of every change of a script.
class ScriptHistory {
public:
    ScriptHistory(ServiceRegistry& services, char const* codeOfView)
        : site(services)
        , viewCode(codeOfView)
    {
    }

    void Add(ScriptPlace const&, TextChange);
    void AddExtending(ScriptPlace const&); // as ToggleExtending does it
    void EndTyping() { isEnded = true; } // what is typed next is a step of its own

private:
    ServiceRegistry& site;
    char const* const viewCode;
    bool isEnded = false;
};
