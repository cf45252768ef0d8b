/*
 * Asks in a modal dialog for the data source and the style of a new form, and gives both back only
 * after OK. The buttons form two groups with one pressed button each, and the id of that button is
 * the whole state: a style's id less firstStyle is its index in the offered list. On opening, the
 * template's four style buttons are fitted to the real number of styles and the window grows with
 * them. Every choice then updates which buttons are enabled, because some styles work only with a
 * Quick Select.
 */
#include "form/NewFormDialog.h"

#include "KVUDO90.h"
#include "painted/PainterRecord.h"
#include "platform/development/Environment.h"
#include "platform/dialogs/OwnedDialog.h"
#include "platform/system/Settings.h"
#include "platform/system/UserMessages.h"
#include "platform/windows/Controls.h"
#include "platform/windows/DrawButton.h"
#include "platform/windows/dialogs/DialogStyles.h"
#include "resources/HelpTopics.h"
#include "resources/PainterDialogs.h"
#include "resources/TextIds.h"

#include <algorithm>

namespace {

constexpr int helpButton = 7362;
constexpr int sourceGroup = 7352, styleGroup = 7357, scrollBar = 7363;
constexpr int firstStyle = 4151, templateStyles = 4; // further buttons are made when they are needed

constexpr DialogItemResource newFormDialogItems[] = {
    { "Button", "Data Source", sourceGroup, 7, 4, 228, 74, BS_GROUPBOX },
    { drawButtonClass, "Quick Select", DataSource::quickSelect, 14, 16, 52, 56, WS_TABSTOP },
    { drawButtonClass, "SQL Select", DataSource::sqlSelect, 68, 16, 52, 56, WS_TABSTOP },
    { drawButtonClass, "Query", DataSource::query, 122, 16, 52, 56, WS_TABSTOP },
    { "Button", "Form Style", styleGroup, 7, 82, 228, 74, BS_GROUPBOX },
    { drawButtonClass, "", firstStyle, 14, 94, 52, 56, WS_TABSTOP },
    { drawButtonClass, "", firstStyle + 1, 68, 94, 52, 56, WS_TABSTOP },
    { drawButtonClass, "", firstStyle + 2, 122, 94, 52, 56, WS_TABSTOP },
    { drawButtonClass, "", firstStyle + 3, 176, 94, 52, 56, WS_TABSTOP },
    { "ScrollBar", "", scrollBar, 224, 94, 8, 56, SBS_VERT },
    { "Button", "OK", IDOK, 242, 7, 50, 14, DialogStyle::defaultButton },
    { "Button", "Cancel", IDCANCEL, 242, 24, 50, 14, DialogStyle::button },
    { "Button", "&Help", helpButton, 242, 41, 50, 14, DialogStyle::button },
};

}

DialogResource const newFormDialog { 6145, "New Form", 0, 0, 299, 162, DialogStyle::dialog,
    newFormDialogItems };

namespace {

constexpr int sourceCount = 3;
constexpr int firstSourceIcon = 4131, firstStyleIcon = 4120, otherStyleIcon = 4124;
constexpr char section[] = "window", defaultKey[] = "DefaultDataSource";

// Buttons fill it column by column.
struct ButtonGrid {
    // Ids run on without a gap from first. An index divided by rows gives the column and the
    // remainder gives the row, both from 0: with 3 rows, index 5 stands in column 1, row 2.
    int first, count, rows, columns;

    bool Holds(int id) const { return id >= first && id < first + count; }
};

// A full rectangle is preferred, with as few columns as possible: 6 styles give 2 rows of 3, and
// 10 give 2 rows of 5.
ButtonGrid GridOfStyles(int count)
{
    constexpr int fewest = 3, most = 5, mostRows = 3;
    for (int columns = fewest; columns <= most; ++columns)
        if (count % columns == 0 && count / columns <= mostRows)
            return { firstStyle, count, count / columns, columns };
    // No full rectangle fits. 7 styles get 7 / 5 + 1 = 2 rows and, rounded up, 4 columns with one
    // place empty. 25 styles are held to 3 rows and so get 9 columns.
    int const rows = std::min(count / most + 1, mostRows);
    return { firstStyle, count, rows, (count + rows - 1) / rows };
}

class NewFormDialog final : public DialogObjectBase {
public:
    explicit NewFormDialog(PainterRecord& record)
        : DialogObjectBase({ record.frameWindow, {} }, newFormDialog.id)
        , environment(record.environment)
        , offered(StylesFor(record))
        , styles(GridOfStyles(static_cast<int>(offered.size())))
    {
    }

    // Reads members only and needs no window, so it can be called once DoModal has returned.
    NewForm Chosen() const { return { StyleOf(style), dataSource }; }

private:
    // Returns a copy, because the list may live in own, which ends with this function. It is
    // static since it runs while the members are still being initialised.
    static std::vector<FormStyle> StylesFor(PainterRecord& painter)
    {
        FormStyles own; // of a painter that makes no forms
        auto* const known = painter.services.GetService<FormStyles>();
        return ListFormStyles(painter, known ? *known : own);
    }
    FormStyle const& StyleOf(int button) const
    {
        return offered[static_cast<std::size_t>(button - firstStyle)];
    }

    bool OnInit() override
    {
        constexpr int sqlSelectFirst = 2, queryFirst = 3;
        int const preferred = sysGetSettingInt(environment, section, defaultKey, 1);
        // Any number other than 2 or 3 means Quick Select.
        dataSource = preferred == sqlSelectFirst ? DataSource::sqlSelect
            : preferred == queryFirst            ? DataSource::query
                                                 : DataSource::quickSelect;
        style = firstStyle;
        // Comes first, because it creates the buttons that Press and EnableButtons then reach by
        // their ids.
        LayOut();
        Press(sources, dataSource);
        Press(styles, style);
        EnableButtons();
        SetFocus(GetDlgItem(window, dataSource));
        // By the rule of WM_INITDIALOG, false leaves the focus where it was just set.
        return false;
    }

    bool OnCommand(int id, int notification) override
    {
        if (id == helpButton)
            sysShowHelp(environment, HelpTopic::NewForm);
        // Saved as the number that OnInit reads back: Quick Select gives 1, and the id after it
        // gives 2. This holds only while the ids of the sources follow one another.
        if (id == IDOK)
            sysSetSetting(
                environment, section, defaultKey, std::to_string(dataSource - DataSource::quickSelect + 1));
        if (id == IDOK || id == IDCANCEL)
            EndDialog(window, id);
        for (auto const& grid : { sources, styles })
            if (grid.Holds(id))
                OnButton(grid, id, notification);
        return true;
    }

    // Turns a notification into the index of the button to choose. One that is not listed, such as
    // a plain click, leaves next at the button itself.
    void OnButton(ButtonGrid const& grid, int id, int notification)
    {
        int const index = id - grid.first;
        bool const isFirstColumn = index < grid.rows, isFirstRow = index % grid.rows == 0;
        int next = index;
        switch (notification) {
        case DBN_DOUBLECLICKED:
            // Takes the same way as the OK button, so the default source is saved too. Being
            // posted, it closes the dialog only after this notification has been dealt with.
            PostMessage(window, WM_COMMAND, IDOK);
            return;
        case DBN_NEXT:
            next = index + 1;
            break;
        case DBN_LEFT:
            next = isFirstColumn ? index : index - grid.rows;
            break;
        case DBN_RIGHT:
            next = index / grid.rows == grid.columns - 1 ? index : index + grid.rows;
            break;
        case DBN_UP:
            // In a grid of several rows the top row is the end. In a single row, up goes back by
            // one, from index 2 to 1, and stops at 0.
            next = isFirstRow && grid.rows > 1 ? index : std::max(index - 1, 0);
            break;
        }
        // The last column may be shorter: with 7 styles in 2 rows, going right from index 5 gives
        // 7, which becomes 6, the last style.
        Choose(grid, grid.first + std::min(next, grid.count - 1));
    }

    void Choose(ButtonGrid const& grid, int id)
    {
        IconButton const button(GetDlgItem(window, id));
        // A disabled button is not skipped: the choice and the focus stay where they are.
        if (!IsWindowEnabled(button) || button.IsPressed())
            return;
        (grid.first == firstStyle ? style : dataSource) = id;
        Press(grid, id);
        SetFocus(button);
        // Comes after the new choice is recorded, since it reads both dataSource and style.
        EnableButtons();
    }

    void Press(ButtonGrid const& grid, int chosen) const
    {
        for (int id = grid.first; grid.Holds(id); ++id)
            IconButton(GetDlgItem(window, id)).SetPressed(id == chosen);
    }

    // Master and detail are joined by the keys that a Quick Select knows.
    bool NeedsQuickSelect(int button) const
    {
        // The standard texts begin with the window's name and a blank. With the blank in the
        // comparison, a window whose name is only the beginning of a standard one does not match.
        auto const& style_ = StyleOf(button).window;
        return std::ranges::any_of(std::initializer_list { TextId::OneToManyStyle, TextId::ManyToOneStyle },
            [&](TextId id) { return LoadString(id).starts_with(style_ + ' '); });
    }
    void EnableButtons() const
    {
        // The two groups limit each other: another source disables the joined styles, and a joined
        // style disables the other sources. Quick Select itself is never disabled, so to get from
        // a joined style to SQL Select one presses a different style first.
        for (int id = styles.first; styles.Holds(id); ++id)
            EnableWindow(
                GetDlgItem(window, id), dataSource == DataSource::quickSelect || !NeedsQuickSelect(id));
        for (int const id : { DataSource::sqlSelect, DataSource::query })
            EnableWindow(GetDlgItem(window, id), !NeedsQuickSelect(style));
    }

    // Places

    Rect PlaceOf(int id) const
    {
        // A child window is placed in the client coordinates of its parent, while GetWindowRect
        // gives those of the screen.
        Rect const place = GetWindowRect(GetDlgItem(window, id));
        return RectAt(ScreenToClient(window, place.TopLeft()), place.GetSize());
    }
    void MoveBy(int id, int across) const { MoveTo(id, PlaceOf(id).Offset({ across, 0 })); }
    void MoveTo(int id, Rect place) const
    {
        SetWindowPos(GetDlgItem(window, id), {}, place.left, place.top, place.Width(), place.Height(),
            SWP_NOZORDER | SWP_NOACTIVATE);
    }

    void LayOut()
    {
        // Measured before anything moves. The template's second button is still there even when
        // only one style is offered, so the pitch can be taken from it.
        Rect const first = PlaceOf(firstStyle);
        int const pitch = PlaceOf(firstStyle + 1).left - first.left;
        // The template has room for 4 columns and one row. 9 columns in 3 rows add 5 pitches and 2
        // button heights; fewer columns do not make the window narrower.
        int const wider = pitch * std::max(styles.columns - templateStyles, 0);
        int const higher = first.Height() * (styles.rows - 1);
        Rect const outline = GetWindowRect(window);
        SetWindowPos(window, {}, 0, 0, outline.Width() + wider, outline.Height() + higher,
            SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        // The window grows until all styles are visible, so there is nothing to scroll.
        ShowWindow(GetDlgItem(window, scrollBar), SW_HIDE);
        for (int const id : { int { IDOK }, int { IDCANCEL }, helpButton })
            MoveBy(id, wider);
        for (int const id : { sourceGroup, styleGroup }) {
            Rect place = PlaceOf(id);
            place.right += wider;
            // Only the group of styles gets more rows; the sources above it keep their height.
            place.bottom += id == styleGroup ? higher : 0;
            MoveTo(id, place);
        }
        for (int i = 0; i < sourceCount; ++i)
            SetIcon(sources.first + i, firstSourceIcon + i);
        // Runs over at least the 4 buttons of the template, so that PlaceStyle can remove those
        // that are left over: with 3 styles, the one at index 3.
        for (int i = 0; i < std::max(styles.count, templateStyles); ++i)
            PlaceStyle(i, first.Offset({ i / styles.rows * pitch, i % styles.rows * first.Height() }));
    }

    void PlaceStyle(int index, Rect place)
    {
        int const id = firstStyle + index;
        Window button = GetDlgItem(window, id);
        if (index >= styles.count) {
            DestroyWindow(button);
            return;
        }
        auto const& text = offered[static_cast<std::size_t>(index)].description;
        // From index 4 on the template has no button. A new one starts without the dialog's font
        // and has to be given it.
        if (!button) {
            button = CreateWindowEx({}, drawButtonClass, text, WS_CHILD | WS_VISIBLE | WS_TABSTOP, place.left,
                place.top, place.Width(), place.Height(), window, id);
            SetFont(button, Font(SendMessage(window, WM_GETFONT)));
        }
        SetWindowText(button, text);
        MoveTo(id, place);
        // Tab follows the z-order, so each button goes right behind the one before it, and the
        // first behind its group box. This needs the calls to come by rising index.
        SetWindowPos(button, GetDlgItem(window, index ? id - 1 : styleGroup), 0, 0, 0, 0,
            SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
        // The icon goes by the place in the list and not by the style's name; from the fifth on
        // all share one.
        SetIcon(id, index < templateStyles ? firstStyleIcon + index : otherStyleIcon);
    }

    void SetIcon(int id, int icon) const { IconButton(GetDlgItem(window, id)).SetIcon(LoadIcon(icon)); }

    Environment& environment;
    // A copy, so that indexes stay valid whatever happens to the shared list meanwhile. It must
    // stay declared before styles, which is worked out from its size.
    std::vector<FormStyle> const offered;
    int dataSource = 0, style = 0; // the buttons that are pressed
    ButtonGrid const sources { DataSource::quickSelect, sourceCount, 1, sourceCount };
    ButtonGrid const styles;
};

}

// The dialog's class is hidden in an unnamed namespace; this procedure is how code elsewhere can
// run it.
std::intptr_t PF_MainNewProc(Window dialog, unsigned message, WPARAM wParam, LPARAM lParam)
{
    return RunOwnedDialog<NewFormDialog, PainterRecord>(dialog, message, wParam, lParam);
}

std::optional<NewForm> AskForNewForm(PainterRecord& painter)
{
    NewFormDialog question(painter);
    // Every result other than IDOK counts as no answer.
    return question.DoModal() == IDOK ? std::optional(question.Chosen()) : std::nullopt;
}
