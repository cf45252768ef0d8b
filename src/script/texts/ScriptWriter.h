#pragma once

#include "platform/editor/ScriptPlace.h"

class Editor;

// A view in which scripts are written.
class ScriptWriter {
public:
    virtual bool ShowScript(ScriptPlace const&) = 0; // false: the open one is wrong, and stays
    virtual Editor& GetEditor() = 0;
    virtual void ExtendAncestor(bool) = 0; // its script comes first
    virtual bool StoreWaiting(ScriptPlace const&) = 0; // false: the text is wrong, and is shown

protected:
    ~ScriptWriter() = default;
};
