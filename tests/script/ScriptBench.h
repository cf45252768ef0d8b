/*
 * Gives the script tests a painter with one button and short ways to open scripts, type in them
 * and read what is stored. Opening goes through the painter's own notifications, and the message
 * loop runs afterwards, so that a test finds the views settled. What the editor shows and what the
 * runtime has stored are read by separate methods, because typed text can wait in the editor
 * before it is stored.
 */
#pragma once

#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandIds.h"
#include "platform/development/UndoManager.h"
#include "platform/development/ViewCodes.h"
#include "platform/development/panes/LayoutManager.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/Scripts.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "resources/TextIds.h"
#include "script/ScriptView.h"
#include "tests/painters/PaintedWindow.h"
#include "tests/windows/KeyScript.h"

// A painter with a window and a button, whose scripts are written.
class ScriptBench : public PaintedWindow {
protected:
    // Not a mere getter: it brings the script view up each time, and so does Text(). A test that
    // wants the layout in front has to call ShowLayout() after it.
    ScriptView& View()
    {
        auto& panes = *painter->services.GetService<LayoutManager>();
        return dynamic_cast<ScriptView&>(*panes.ShowView(ViewCode::script));
    }
    Editor& Text() { return View().GetEditor(); }

    void Open(ControlObject& object)
    {
        KVWS_ScriptInvoke(record, object);
        bench.Run();
    }
    void Open(ControlObject& object, std::string_view event)
    {
        ScriptLocation location { .object = object.GetClassRef(), .viewCode = ViewCode::script };
        for (auto const& each : vmGetEventList(bench.runtime, location.object))
            if (SameName(each.name, event))
                location.script = each.id;
        painter->hub.Notify(NotifyCode::OpenScript, &location);
        bench.Run();
    }
    // Gives "" for an event without a script, and "no event" when the object has no event of that
    // name.
    std::string Stored(ControlObject& object, std::string_view event)
    {
        for (auto const& each : vmGetEventList(bench.runtime, object.GetClassRef()))
            if (SameName(each.name, event))
                return vmGetScriptText(bench.runtime, object.GetClassRef(), each.id).value_or("");
        return "no event";
    }
    void ShowLayout()
    {
        painter->hub.Notify(NotifyCode::ActivateView, std::string(ViewCode::layout));
        bench.Run();
    }
    void Type(std::string_view keys)
    {
        Work(bench, keys);
        bench.Run();
    }

    // Placed while the fixture is constructed, after its base, so placing it is already in the
    // undo history when a test begins.
    ControlObject& button = Place(SystemType::CommandButton, { 100, 100 });
};
