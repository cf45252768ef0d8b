/*
 * Shows a library entry that holds one function and answers questions about it for its painted
 * kind. FindFunction is the base of nearly everything here: it looks up the script afresh each
 * time, and noScript means that the function is not declared yet. ShowObject then starts a new
 * prototype, HasFunction tells the developer that one is needed, and NameFunction gives the stored
 * function the name of its entry.
 */
#include "painters/FunctionPainter.h"

#include "painters/PaintedKinds.h"
#include "platform/development/ViewCodes.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/PrototypeTexts.h"
#include "platform/runtime/UntitledNames.h"
#include "platform/system/UserMessages.h"
#include "platform/system/frame/PainterMessages.h"
#include "platform/windows/Input.h"
#include "resources/TextIds.h"
#include "surface/saving/Saving.h"
#include "symbols/ScriptDefinition.h"

static ScriptId FindFunction(PainterRecord const& painter)
{
    auto const ids = painter.mainObject
        ? vmGetFunctionTable(painter.environment.runtime, painter.PaintedClass())
        : std::vector<ScriptId>();
    // The entry stands for one function, so the first id in the table is taken. No main object and
    // an empty table give the same noScript.
    return ids.empty() ? noScript : ids.front();
}

FunctionPainter::FunctionPainter(Environment& shell, PainterStart start)
    : LayoutPainterBase(shell, functionKind, std::move(start))
{
}

// Refuses a start whose entry cannot be loaded; FindsStored has reported it by then.
bool FunctionPainter::Accepts(PainterStart const& start) { return FindsStored(start); }

bool FunctionPainter::ShowObject(PainterOpenRequest request)
{
    if (!LayoutPainterBase::ShowObject(std::move(request)))
        return false;
    // Can be asked only after the base class has opened the object, because the function table is
    // read from its class.
    if (FindFunction(record) == noScript)
        hub.Notify(NotifyCode::StartNew, NewScript { ViewCode::prototype, CodeKind::function });
    return true;
}

LRESULT FunctionPainter::WindowProc(unsigned message, WPARAM wParam, LPARAM lParam)
{
    return message == PainterMessage::ScriptMayAct ? 1
                                                   : LayoutPainterBase::WindowProc(message, wParam, lParam);
}

std::string GetFunctionTitle(PainterRecord const& painter)
{
    auto const id = FindFunction(painter);
    return id == noScript
        ? ShownName({})
        : libFormatPrototype(vmGetScriptPrototype(painter.environment.runtime, painter.PaintedClass(), id));
}

std::string GetFunctionName(PainterRecord const& painter)
{
    return vmGetScriptName(painter.environment.runtime, painter.PaintedClass(), FindFunction(painter));
}

bool LacksFunction(PainterRecord const& painter) { return FindFunction(painter) == noScript; }

bool HasFunction(PainterRecord& painter)
{
    if (!LacksFunction(painter))
        return true;
    // A view that refuses has its own complaint, so a second message here would only confuse.
    if (!AskViewsToSave(painter)) // they know what is wrong with the one that is begun
        return false;
    MessageBeep();
    sysShowMessage(painter.environment, TextId::PrototypeNeeded);
    return false;
}

bool NameFunction(PainterRecord& painter)
{
    auto& runtime = painter.environment.runtime;
    auto const object = painter.PaintedClass();
    auto const name = vmGetEntryName(runtime, painter.entry);
    auto const id = FindFunction(painter);
    auto const definition = ReadDefinition(runtime, object, id);
    // Without a definition the answer is false. A name that already fits is true with nothing
    // stored and no view told.
    if (!definition || SameName(definition->prototype.name, name))
        return definition.has_value();
    auto prototype = definition->prototype;
    prototype.name = name;
    auto const renamed
        = StoreDefinition(runtime, object, id, WithPrototype(runtime, object, *definition, prototype));
    if (renamed != noScript)
        painter.TellViews(NotifyCode::PrototypeApplied, AppliedPrototype { object, renamed, id });
    return renamed != noScript;
}

WrittenSource WriteFunctionSource(PainterRecord const& painter)
{
    auto const name = vmGetEntryName(painter.environment.runtime, painter.entry);
    // Just the type is written here, not the script. An entry f_sum gives "global type f_sum from
    // function_object" and "end type", with CR LF after both.
    return { { painter.PaintedClass(), PieceKind::type,
        "global type " + name + " from function_object\r\nend type\r\n" } };
}
