/*
 * Makes names for the items of one menu and asks the developer where the wanted name will not do.
 * FromLabel turns a label into a candidate; FindFree and Ask send one through Suggest, which
 * strips it, tests it with IsFree and has Number append digits when it is taken or reserved.
 * FindFree accepts the result silently, while Ask shows it in NameDialog with the reason. The
 * prefix is read when a MenuItemNames is made, so a later setting counts only for the next one.
 */
#include "controls/MenuItemNames.h"

#include "platform/development/Environment.h"
#include "platform/dialogs/DialogObjectBase.h"
#include "platform/runtime/Classes.h"
#include "platform/source/ReservedWords.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"

namespace {

enum { labelText = 7495, invalidText = 7492, nameField = 7498, help = 7377 };
enum { invalidCharacter = 7491, duplicateName = 7494, reservedWord = 7501 }; // the reasons

constexpr DialogItemResource menuItemNameDialogItems[] = {
    { "Static", "Menu Item: ", -1, 7, 9, 66, 8, SS_LEFT },
    { "Static", "", labelText, 76, 9, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Static", "Invalid Name: ", -1, 7, 23, 66, 8, SS_LEFT },
    { "Static", "", invalidText, 76, 23, 160, 8, SS_LEFT | SS_NOPREFIX },
    { "Static", "Reason: ", -1, 7, 37, 66, 8, SS_LEFT },
    { "Static", "Invalid Character", invalidCharacter, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Duplicate Name", duplicateName, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Reserved Word", reservedWord, 76, 37, 160, 8, SS_LEFT },
    { "Static", "Suggested Name: ", -1, 7, 53, 66, 8, SS_LEFT },
    { "Edit", "", nameField, 76, 51, 160, 13, DialogStyle::field, WS_EX_CLIENTEDGE },
    { "Button", "OK", IDOK, 97, 72, 50, 14, DialogStyle::defaultButton },
};

}

DialogResource const menuItemNameDialog { 7510, "Invalid Menu Item Name", 0, 0, 243, 93,
    WS_POPUP | WS_CAPTION, menuItemNameDialogItems };

namespace {

constexpr char standardPrefix[] = "m_";

// Each character is tested behind an "a", so that one allowed only further on in a name is kept.
// Suggest sees to the start of the name.
std::string NameCharactersOf(std::string_view text)
{
    std::string kept;
    for (auto const character : CharactersOf(text))
        if (HasNameCharacters("a" + std::string(character)))
            kept += character;
    return kept;
}

class NameDialog final : public DialogObjectBase {
public:
    NameDialog(Environment& shell, MenuItemNames::Fault found, std::string itemLabel)
        : DialogObjectBase({ {}, shell.mainWindow }, menuItemNameDialog.id)
        , environment(shell)
        , fault(found)
        , label(std::move(itemLabel))
    {
    }

    std::string Ask(std::string wanted, std::string suggestion)
    {
        invalid = std::move(wanted);
        name = std::move(suggestion);
        // Start shows both texts, so they are set before DoModal. Its result is not needed, as
        // DialogProc leaves the answer in name.
        DoModal();
        return name;
    }

private:
    std::intptr_t DialogProc(unsigned message, WPARAM wParam, LPARAM) override
    {
        if (message == WM_INITDIALOG) {
            Start();
            return 1;
        }
        if (message != WM_COMMAND)
            return 0;
        if (LOWORD(wParam) == help)
            sysShowHelp(environment, HelpTopic::MenuItemName);
        if (LOWORD(wParam) != IDOK)
            return 0;
        name = GetDlgItemText(window, nameField);
        return EndDialog(window, IDCANCEL);
    }

    void Start()
    {
        // The three texts lie on the same place of the dialog, so only the one for the fault may
        // be visible.
        constexpr std::pair<int, MenuItemNames::Fault> reasons[]
            = { { invalidCharacter, MenuItemNames::Fault::invalidCharacter },
                  { duplicateName, MenuItemNames::Fault::duplicate },
                  { reservedWord, MenuItemNames::Fault::reservedWord } };
        for (auto const& [control, reason] : reasons)
            ShowWindow(GetDlgItem(window, control), reason == fault ? SW_SHOW : SW_HIDE);
        SetDlgItemText(window, labelText, label);
        SetDlgItemText(window, invalidText, invalid);
        SetDlgItemText(window, nameField, name);
    }

    Environment& environment;
    MenuItemNames::Fault const fault;
    std::string const label;
    std::string invalid, name;
};

}

bool IsMenuItemPrefix(std::string_view prefix)
{
    bool const isCapital = !prefix.empty() && prefix.front() >= 'A' && prefix.front() <= 'Z';
    // "M_" is refused for its capital and "_m" for its underscore.
    return HasNameCharacters(prefix) && !isCapital && prefix.front() != '_';
}

std::string MenuItemPrefix(Environment& environment)
{
    auto const chosen = sysGetSettingString(environment, "menu", "Prefix", standardPrefix);
    return IsMenuItemPrefix(chosen) ? LowerName(chosen) : standardPrefix;
}

MenuItemNames::MenuItemNames(Environment& shell, EntryId entry)
    : environment(shell)
    , menu(entry)
    , prefix(MenuItemPrefix(shell))
{
}

std::string MenuItemNames::OfNewItem() const { return Number(prefix, 1, {}); }

// Only a candidate: it can still be taken or reserved until FindFree or Ask has looked at it.
std::string MenuItemNames::FromLabel(std::string_view label) const
{
    return std::string(FirstCharacters(prefix + LowerText(NameCharactersOf(label)), longestName));
}

std::string MenuItemNames::FindFree(std::string_view wanted, ClassRef item) const
{
    return Suggest(wanted, item).name;
}

std::optional<std::string> MenuItemNames::Ask(
    std::string_view wanted, ClassRef item, std::string const& label) const
{
    if (wanted.empty())
        return {};
    // A suggestion left as it is is taken at once, since Suggest has tested it. Another name goes
    // round again and can bring up the dialog once more; an empty one repeats the question for the
    // same name.
    for (std::string tried(wanted);;) {
        auto const [name, fault] = Suggest(tried, item);
        if (fault == Fault::none)
            return name;
        auto const chosen = NameDialog(environment, fault, label).Ask(tried, name);
        if (chosen == name)
            return name;
        if (!chosen.empty())
            tried = chosen;
    }
}

MenuItemNames::Suggestion MenuItemNames::Suggest(std::string_view wanted, ClassRef item) const
{
    Suggestion made { NameCharactersOf(wanted) };
    if (made.name != wanted || !HasNameCharacters(made.name))
        made.fault = Fault::invalidCharacter;
    if (!HasNameCharacters(made.name))
        made.name = prefix + made.name;
    made.name = FirstCharacters(made.name, longestName);
    // A label of nothing but dots gives "m_" with the standard prefix, and so "m_0" or the next
    // free number. The fault stays none, and Ask puts no question.
    if (SameName(made.name, prefix)) // the label has no letters
        return { Number(prefix, 0, item) };
    // These reasons replace invalidCharacter. For a taken "m_open" the numbers start at 0, so
    // "m_open0" is tried first. A name that was only stripped is returned with its fault, and Ask
    // still shows it.
    if (!IsFree(made.name, item))
        made.fault = Fault::duplicate;
    else if (IsReservedName(made.name))
        made.fault = Fault::reservedWord;
    else
        return made;
    made.name = Number(made.name, 0, item);
    return made;
}

// The digits stay whole and the base is cut for them: number 10 leaves at most longestName - 2
// characters of it. The loop ends only with a name that is usable and free.
std::string MenuItemNames::Number(std::string_view base, int first, ClassRef item) const
{
    for (int number = first;; ++number) {
        auto const digits = std::to_string(number);
        auto name = std::string(FirstCharacters(base, longestName - digits.size())) + digits;
        if (libIsUsableName(name) && IsFree(name, item))
            return name;
    }
}

bool MenuItemNames::IsFree(std::string_view name, ClassRef item) const
{
    auto& runtime = environment.runtime;
    auto const holder = vmFindObject(runtime, menu, name);
    // The item's own name counts as free, so that it can keep it. Without an item, any holder
    // makes the name taken.
    return (!holder || holder == item) && !vmIsBuiltFrom(runtime, menu, name);
}
