/*
 * Lets the developer choose what a button does when it is clicked, and writes that choice as the
 * button's script. PF_FormGSSetAction opens ActionDialog, which lists the actions of the window
 * and selects the one that the present script calls. For a function with arguments,
 * ParameterDialog asks for the values, has the finished call compiled as a test and hands it back
 * in its action. An action can be accepted only once it has a call, so an empty call means that
 * arguments are still to be given.
 */
#include "form/ActionDialog.h"

#include "KVUDO90.h"
#include "form/ActionCalls.h"
#include "painted/PainterDialog.h"
#include "platform/CodePage.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ScriptParts.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/GridsheetDialog.h"
#include "symbols/ScriptChanges.h"

#include <algorithm>
#include <array>

namespace {

constexpr int actionList = 7349, parametersButton = 7368;
// The row is added to both numbers, giving labels 4181 to 4190 and fields 4201 to 4210. With more
// than 20 rows the labels would run into the fields, and the buttons at 180 already follow closely
// on the tenth field, which ends at 7 + 153 + 13 = 173.
constexpr int firstLabel = 4181, firstValue = 4201, mostParameters = 10;

constexpr DialogItemResource selectActionDialogItems[] = {
    { "Static", "&Actions:", -1, 7, 7, 130, 8, SS_LEFT },
    { "ListBox", "", actionList, 7, 18, 130, 100, DialogStyle::list, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 144, 18, 56, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 144, 35, 56, 14, DialogStyle::button },
    { "Button", "&Parameters...", parametersButton, 144, 52, 56, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 144, 69, 56, 14, DialogStyle::button },
};

// A label and a field for each parameter, and the buttons below them.
constexpr auto MakeParameterItems()
{
    std::array<DialogItemResource, 2 * mostParameters + 2> items {};
    for (int row = 0; row < mostParameters; ++row) {
        // Each row takes two places, so row 3 fills items 6 and 7, and the buttons get 20 and 21.
        auto* const item = &items[static_cast<std::size_t>(2 * row)];
        item[0] = { "Static", "", firstLabel + row, 7, 9 + 17 * row, 90, 8, SS_LEFT };
        item[1] = { "Edit", "", firstValue + row, 100, 7 + 17 * row, 140, 13, DialogStyle::field,
            WS_EX_CLIENTEDGE };
    }
    items[2 * mostParameters] = { "Button", "OK", IDOK, 70, 180, 50, 14, DialogStyle::defaultButton };
    items[2 * mostParameters + 1] = { "Button", "Cancel", IDCANCEL, 126, 180, 50, 14, DialogStyle::button };
    return items;
}
constexpr auto actionParametersDialogItems = MakeParameterItems();

}

DialogResource const selectActionDialog { 6139, "Select Action", 0, 0, 207, 125, DialogStyle::dialog,
    selectActionDialogItems };
DialogResource const actionParametersDialog { 6146, "Specify Action Parameters", 0, 0, 247, 201,
    DialogStyle::dialog, actionParametersDialogItems };

namespace {

// ScriptOfCall writes the same name into the heading of the script, so the two have to agree.
constexpr std::string_view event = "clicked";

ControlObject* ButtonOf(PainterRecord const& painter)
{
    // The current object goes before the selection. If it is no button the result is null, even
    // when a button is selected.
    auto* const object = painter.currentObject ? painter.currentObject : painter.selectionList.First();
    return object && IsActionButton(*object) ? object : nullptr;
}

// Its own script, else the one that it inherits.
std::optional<std::string> ScriptOf(Runtime& runtime, ControlObject const& button)
{
    // An event that is not found ends the search before it starts. Otherwise the first class with
    // a text wins, from the button upwards, and the search stops at the first class that is not
    // the developer's.
    auto const id = FindEvent(runtime, button.GetClassRef(), event);
    for (auto cls = button.GetClassRef(); id != noScript && cls.isDeveloper();
         cls = vmGetAncestorClass(runtime, cls))
        if (auto text = vmGetScriptText(runtime, cls, id))
            return text;
    return {};
}

// The one that a script calls, with that call; null when it does anything else.
FormAction* FindCalled(std::vector<FormAction>& actions, std::string const& script)
{
    // A script that is more than one call gives an empty text here, which matches no action. The
    // result points into the list, so the list must stay alive and unchanged while it is used.
    auto const call = SingleCall(SplitScript(script).body);
    auto const called
        = std::ranges::find_if(actions, [&](FormAction const& action) { return IsCallOf(action, call); });
    if (called == actions.end())
        return nullptr;
    // The call as written replaces the ready one, so its arguments show up again in the parameter
    // dialog.
    called->call = call;
    return &*called;
}

std::vector<FormAction> ActionsOf(PainterRecord const& painter)
{
    return ListActions(painter.environment.runtime, painter.mainObject->GetClassRef());
}

// That of the selected button.
FormAction CurrentAction(PainterRecord const& painter)
{
    // The action is returned as a copy because the list ends with this function. Without a button,
    // a script or a match it is an empty action.
    auto const* const button = ButtonOf(painter);
    auto actions = ActionsOf(painter);
    auto const script = button ? ScriptOf(painter.environment.runtime, *button) : std::nullopt;
    auto const* const called = script ? FindCalled(actions, *script) : nullptr;
    return called ? *called : FormAction();
}

// A row for each argument, as many as there are.
class ParameterDialog final : public GridsheetDialog {
public:
    // The count is taken from the member, as the parameter has been moved from by then. Members
    // are initialised in the order of their declaration, so count must stay declared behind
    // action.
    ParameterDialog(PainterRecord& record, FormAction asked, Window owner)
        : GridsheetDialog(record, actionParametersDialog.id, HelpTopic::FormAction, owner)
        , action(std::move(asked))
        , count(std::min(static_cast<int>(action.arguments.size()), mostParameters))
    {
    }
    // With no action handed over, the dialog works on that of the selected button.
    explicit ParameterDialog(PainterRecord& record)
        : ParameterDialog(record, CurrentAction(record), {})
    {
    }

    FormAction action; // gets its call

private:
    void Start() override
    {
        // Values from an earlier call fill the fields again, so that the developer can change one
        // without typing the rest.
        auto const values = ArgumentsOf(action.call);
        for (int row = 0; row < mostParameters; ++row) {
            bool const isUsed = row < count;
            // The template has all ten rows, and those without an argument are hidden rather than
            // left out.
            for (int const item : { firstLabel + row, firstValue + row })
                ShowWindow(GetDlgItem(window, item), isUsed ? SW_SHOWNA : SW_HIDE);
            if (!isUsed)
                continue;
            auto const index = static_cast<std::size_t>(row);
            auto const& argument = action.arguments[index];
            SetDlgItemText(window, firstLabel + row, argument.name + " (" + argument.type + "):");
            if (index < values.size())
                SetDlgItemText(window, firstValue + row, values[index]);
        }
        FitHeight();
        SetFocus(GetDlgItem(window, firstValue));
    }

    // The lowest row is followed by the buttons.
    void FitHeight() const
    {
        // Everything moves up by the distance from the last used field to the tenth. With three
        // arguments that is 7 * 17 = 119 dialog units, so the buttons go from 180 to 61; the code
        // measures the same in pixels. Without arguments the space of one row remains.
        auto const bottomOf = [&](int item) { return GetWindowRect(GetDlgItem(window, item)).bottom; };
        int const unused
            = bottomOf(firstValue + mostParameters - 1) - bottomOf(firstValue + std::max(count, 1) - 1);
        for (int const item : { int { IDOK }, int { IDCANCEL } }) {
            Window const button = GetDlgItem(window, item);
            // The rectangle is in screen coordinates, while a child window is placed by those of
            // its parent.
            Point const corner = ScreenToClient(window, GetWindowRect(button).TopLeft());
            SetWindowPos(button, {}, corner.x, corner.y - unused, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
        }
        Rect const place = GetWindowRect(window);
        SetWindowPos(window, {}, 0, 0, place.Width(), place.Height() - unused, SWP_NOMOVE | SWP_NOZORDER);
    }

    void Accept() override
    {
        std::vector<std::string> values;
        for (int row = 0; row < count; ++row)
            values.push_back(GetDlgItemText(window, firstValue + row));
        // A missing value and a call that does not compile are answered alike: the message appears
        // and the dialog stays open with what was typed.
        auto const call = WriteCall(action, values);
        if (!call || !IsRight(*call)) {
            sysMessageBox(painter.environment, window, LoadString(TextId::FormName), MB_ICONEXCLAMATION,
                TextId::ParametersWrong);
            return;
        }
        // The caller reads the call from this member after the dialog has closed, so it is set
        // only on success.
        action.call = *call;
        EndDialog(window, IDOK);
    }

    // A name that nobody knows is no value, either.
    bool IsRight(std::string const& call) const
    {
        // The call is compiled as a whole script of the window, whose functions it may name. The
        // compilation is ended whatever the result, which is therefore kept first, and a single
        // warning is enough to refuse the call.
        auto& compiler = painter.environment.compiler;
        bool const isRight
            = cmpCompileScript(compiler, painter.mainObject->GetClassRef(), ScriptOfCall(call));
        cmpEndCompile(compiler);
        return isRight
            && std::ranges::find(compiler.Messages(), MessageKind::warning, &CompilerMessage::kind)
            == compiler.Messages().end();
    }

    int const count;
};

class ActionDialog final : public GridsheetDialog {
public:
    explicit ActionDialog(PainterRecord& record)
        : GridsheetDialog(record, selectActionDialog.id, HelpTopic::FormAction)
        , button(ButtonOf(record))
        , actions(ActionsOf(record))
    {
    }

private:
    void Start() override
    {
        // The number of a row serves as the index into actions, so the rows must stand in the same
        // order.
        for (auto const& action : actions)
            List().Add(ActionName(action.function));
        // Without a button nothing is selected and OK stays disabled, but the list can still be
        // read.
        if (!button)
            return Update();
        auto const script = ScriptOf(painter.environment.runtime, *button);
        if (auto const* const called = script ? FindCalled(actions, *script) : nullptr) {
            List().Select(static_cast<int>(called - actions.data()));
        } else if (!script) { // whatever else is written there is replaced only when the developer says so
            List().Select(0);
        }
        Update();
    }

    ListBox List() const { return ListBox(GetDlgItem(window, actionList)); }
    FormAction* Selected()
    {
        // A negative number means that no row is selected.
        int const index = List().Selected();
        return index < 0 ? nullptr : &actions[static_cast<std::size_t>(index)];
    }
    void Update()
    {
        auto const* const action = Selected();
        EnableWindow(GetDlgItem(window, parametersButton), action && !action->arguments.empty());
        // A function with arguments has OK disabled until the parameter dialog has supplied its
        // call; one without can be accepted at once.
        EnableWindow(GetDlgItem(window, IDOK), button && action && !action->call.empty());
    }

    void OnNotification(int item, int notification) override
    {
        if (item == actionList && notification == LBN_DBLCLK) {
            // A double click counts as OK, so it has to respect the same conditions, which Update
            // has put into the state of that button.
            if (IsWindowEnabled(GetDlgItem(window, IDOK)))
                Accept();
        } else if (item == actionList && notification == LBN_SELCHANGE) {
            Update();
        } else if (item == parametersButton && notification == BN_CLICKED) {
            AskForArguments();
        }
    }

    void AskForArguments()
    {
        auto* const action = Selected();
        if (!action)
            return;
        // The dialog works on a copy, so cancelling leaves the earlier call untouched.
        ParameterDialog question(painter, *action, window);
        bool const isGiven = question.DoModal() == IDOK;
        if (isGiven)
            action->call = question.action.call;
        // This comes before the focus is set, because OK may have been disabled until now and a
        // disabled window cannot take the focus.
        Update();
        if (isGiven)
            SetFocus(GetDlgItem(window, IDOK)); // nothing else is left to do
    }

    // A function may be gone since the dialog was opened.
    void Accept() override
    {
        auto const* const action = Selected();
        // The list is made afresh and compared by name and arguments, so a function whose
        // arguments have changed counts as gone too. In that case there is a beep and the dialog
        // stays open.
        auto const present = ActionsOf(painter);
        bool const isThere = action && std::ranges::any_of(present, [&](FormAction const& each) {
            return SameName(each.function, action->function) && each.arguments == action->arguments;
        });
        if (!button || !isThere || action->call.empty())
            return MessageBeep();
        // Whatever changes the new script brings are gathered into one step under this name.
        UndoGroup const step(Undo(), LoadString(TextId::ActionStep));
        // If the script cannot be set, the dialog stays open and the choice is kept.
        if (SetEventText(painter.services, button->GetClassRef(), event, ScriptOfCall(action->call)))
            EndDialog(window, IDOK);
    }

    // Found once when the dialog is made, and null when no button was current or selected.
    ControlObject* const button;
    std::vector<FormAction> actions;
};

}

bool IsActionButton(ControlObject const& object)
{
    return object.GetTypeCode() == SystemType::CommandButton
        || object.GetTypeCode() == SystemType::PictureButton;
}

std::intptr_t PF_DlgActionProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<ActionDialog>(dialog, message, wParam, lParam);
}

std::intptr_t PF_DlgParmProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunPainterDialog<ParameterDialog>(dialog, message, wParam, lParam);
}

int PF_FormGSSetAction(PainterRecord& painter)
{
    // The list of actions is read from the main object as soon as the dialog is made, so there
    // must be one; otherwise the result is as if the developer had cancelled.
    return painter.mainObject ? static_cast<int>(ActionDialog(painter).DoModal()) : IDCANCEL;
}
