#pragma once

#include "platform/editor/Editor.h"
#include "script/texts/ScriptWriter.h"

class ServiceRegistry;
struct WaitingText;

struct ScriptChange {
    TextChange text;
    bool extendedAncestor = false, extendsAncestor = false; // before and after
};

// Makes an undo unit of every change of a script.
class ScriptHistory {
public:
    ScriptHistory(ServiceRegistry& services, char const* codeOfView)
        : site(services)
        , viewCode(codeOfView)
    {
    }

    void Add(ScriptPlace const&, ScriptChange, std::string const& text); // as it is now
    void AddGivenUp(WaitingText); // of a script that had no name yet
    void EndTyping() { isEnded = true; } // what is typed next is a step of its own

private:
    ServiceRegistry& site;
    char const* const viewCode;
    bool isEnded = false;
};
