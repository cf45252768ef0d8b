/*
 * Shows the looks of the controls on the style bar and applies what is chosen there. StyleDisplay
 * collects the objects, their styles and their kinds once, while it is built, and its methods
 * derive the state of the buttons from these. Building it also writes the defaults for new
 * controls when something is selected. The functions that change looks go through
 * ChangeShownObjects, which puts the changes into one undo step, whereas text goes through
 * TypedText.
 */
#include "surface/StyleChoices.h"

#include "KVUDO90.h"
#include "controls/ControlStyles.h"
#include "painted/PainterRecord.h"
#include "painted/SelectionChange.h"
#include "painted/SurfaceScrolling.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/development/CommandIds.h"
#include "platform/development/Environment.h"
#include "platform/development/ServiceRegistry.h"
#include "platform/development/UndoManager.h"
#include "platform/system/frame/FrameCommands.h"
#include "platform/system/frame/StyleBar.h"
#include "platform/values/Colours.h"
#include "platform/values/Units.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/Resources.h"
#include "platform/windows/Windows.h"
#include "resources/TextIds.h"
#include "surface/TypedText.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <set>
#include <tuple>

namespace {

struct AlignmentCommand {
    int id;
    Alignment alignment;
};
constexpr AlignmentCommand alignmentCommands[] = { { CommandId::AlignTextLeft, Alignment::left },
    { CommandId::AlignTextCenter, Alignment::center }, { CommandId::AlignTextRight, Alignment::right } };

// Read in both directions: ChooseBorder finds the border of a command, ShowBorders the command of
// a border.
struct BorderCommand {
    int id;
    Border border;
};
constexpr BorderCommand borderCommands[] = { { CommandId::BorderNone, Border::none },
    { CommandId::BorderUnderline, Border::underline }, { CommandId::BorderBox, Border::box },
    { CommandId::BorderShadowBox, Border::shadowBox }, { CommandId::BorderRaised, Border::raised },
    { CommandId::BorderLowered, Border::lowered }, { CommandId::BorderResize, Border::resize } };

// What a choice of font may change.
constexpr std::tuple fontParts { &LogFont::height, &LogFont::weight, &LogFont::italic, &LogFont::underline,
    &LogFont::charSet, &LogFont::pitchAndFamily, &LogFont::face };

// The members differ in type, so the tuple is unfolded at compile time and use must be a generic
// callable.
template<class Use>
void ForEachFontPart(Use use)
{
    std::apply([&](auto... part) { (use(part), ...); }, fontParts);
}

// What all have that have one; nothing when they differ.
template<class Part>
auto Shared(std::vector<ControlStyle> const& styles, Part part)
{
    std::remove_cvref_t<std::invoke_result_t<Part, ControlStyle const&>> shared;
    for (auto const& style : styles) {
        // One without a value is skipped: left, none, left gives left, while left, right gives
        // nothing. The const reference also keeps alive the optional that the lambda in SharedFont
        // returns by value.
        auto const& own = std::invoke(part, style);
        if (own && shared && *own != *shared)
            return decltype(shared)();
        if (own)
            shared = own;
    }
    return shared;
}

// Each part by itself: they may have the same face in different sizes.
LogFont SharedFont(std::vector<ControlStyle> const& styles)
{
    LogFont font;
    ForEachFontPart([&](auto part) {
        auto const shared = Shared(styles, [&](ControlStyle const& style) {
            return style.font ? std::optional((*style.font).*part) : std::nullopt;
        });
        // A part in which they differ, or that none of them has, keeps the value of a fresh
        // LogFont.
        font.*part = shared.value_or(font.*part);
    });
    return font;
}

// The control that the text box belongs to; null when there is not just one, or when it has no text.
ControlObject* ObjectWithText(PainterRecord const& painter)
{
    auto* const object = painter.selectionList.Count() == 1 ? painter.selectionList.First() : nullptr;
    return object && HasEditableText(*object) ? object : nullptr;
}

constexpr auto isGiven = [](auto const& part) { return part.has_value(); };

class StyleDisplay {
public:
    explicit StyleDisplay(PainterRecord&);

    void ShowText();
    void ShowFont();
    void ShowAlignment();
    void ShowAutoHeight();
    void ShowBorders();
    void ShowColour(int button, std::optional<Colour> ControlStyle::*part);

private:
    void SetState(int command, bool isEnabled, bool isPressed = false);

    // Const here, so the constructor reaches the defaults through its own parameter.
    PainterRecord const& painter;
    Environment& environment;
    Window const window;
    std::vector<ControlObject*> objects; // none when nothing can be changed
    // The first entries match objects by index. Up to two more may follow, which hold just a
    // default font or a default alignment.
    std::vector<ControlStyle> styles;
    std::set<TypeCode> kinds; // of the objects
};

StyleDisplay::StyleDisplay(PainterRecord& record)
    : painter(record)
    , environment(record.environment)
    , window(record.painterWindow)
{
    // In tab order mode objects stays empty, and with it kinds, so everything on the bar is shown
    // as disabled.
    if (!painter.tabOrderMode)
        objects = ShownObjects(painter);
    styles.reserve(objects.size() + 2);
    for (auto const* const object : objects)
        styles.push_back(StyleOf(*object));

    // New controls take what is shown: that of the first one of their kind, when several are selected.
    auto& defaults = record.defaults;
    std::vector<std::size_t> firsts;
    // The insert stands first in the condition because kinds must be filled even when nothing is
    // selected. Only the remembering depends on the selection.
    for (std::size_t i = 0; i < objects.size(); ++i)
        if (kinds.insert(objects[i]->GetTypeCode()).second && !painter.selectionList.IsEmpty())
            firsts.push_back(i);
    // Selected objects of the kinds A, B, A give the firsts 0 and 1, which are remembered in the
    // order 1, 0.
    for (auto const first : std::views::reverse(firsts)) // the very first one has the last word
        RememberStyle(defaults, objects[first]->GetTypeCode(), styles[first]);
    // Where no object has a font or an alignment, the bar shows the one for new controls. These
    // entries come last, so that the indexes above still fit.
    if (std::ranges::none_of(styles, isGiven, &ControlStyle::font))
        styles.push_back({ .font = defaults.font });
    if (std::ranges::none_of(styles, isGiven, &ControlStyle::alignment))
        styles.push_back({ .alignment = defaults.alignment });
}

// Whoever presses their keys in a script that hides the layout has not meant the controls.
void StyleDisplay::SetState(int command, bool isEnabled, bool isPressed)
{
    // The first test wins: a command that is not enabled is shown as disabled even when isPressed
    // is true.
    sysSetButtonState(environment, window, command,
        !isEnabled || IsLayoutHidden(painter) ? ButtonState::disabled
            : isPressed                       ? ButtonState::pressed
                                              : ButtonState::normal);
}

void StyleDisplay::ShowText()
{
    // ObjectWithText looks only at the selection, so objects is asked first. Otherwise the box
    // would offer the text in tab order mode.
    auto const* const object = objects.empty() ? nullptr : ObjectWithText(painter);
    sysSetStyleText(environment, window, object ? object->GetPropertyText(Property::Text) : "", object);
}

void StyleDisplay::ShowFont()
{
    LogFont font = SharedFont(styles);
    // A style holds the height in points, the font box takes pixels. ChooseFont converts in the
    // same way before it compares.
    font.height = vmPointsToPixels(font.height);
    sysSetFontBox(environment, window, font);
    for (int const box : { CommandId::StyleFont, CommandId::StyleFontSize })
        SetState(box, !objects.empty());
    // On the Windows scale of weights 600 is semibold, so that and all heavier ones count as bold.
    SetState(CommandId::StyleBold, !objects.empty(), font.weight >= 600);
    SetState(CommandId::StyleItalic, !objects.empty(), font.italic);
    SetState(CommandId::StyleUnderline, !objects.empty(), font.underline);
}

void StyleDisplay::ShowAlignment()
{
    // When the objects differ, shown is empty and equals no alignment, so none of the buttons is
    // pressed.
    auto const shown = Shared(styles, &ControlStyle::alignment);
    for (auto const [command, alignment] : alignmentCommands)
        SetState(command, !objects.empty(), shown == alignment);
}

void StyleDisplay::ShowAutoHeight()
{
    // The comparison with true is needed: a test of the optional itself would also succeed for a
    // shared false.
    SetState(CommandId::AutosizeHeight, std::ranges::any_of(styles, isGiven, &ControlStyle::autoHeight),
        Shared(styles, &ControlStyle::autoHeight) == true);
}

void StyleDisplay::ShowBorders()
{
    auto const shown = Shared(styles, &ControlStyle::border);
    for (auto const [command, border] : borderCommands) {
        // One kind that accepts the border is enough to enable its command.
        auto const isPossible = [&](TypeCode kind) { return AcceptsBorder(kind, border); };
        SetState(command, std::ranges::any_of(kinds, isPossible), shown == border);
    }
    // A shared border finds its row, and both buttons get the id of that. When the objects differ,
    // the empty optional equals no row and each button gets its own id.
    auto const* const row = std::ranges::find(borderCommands, shown, &BorderCommand::border);
    for (int const button : { CommandId::StyleBorder, CommandId::StyleBorderList }) {
        SetState(button, std::ranges::any_of(styles, isGiven, &ControlStyle::border));
        sysSetBorderButton(environment, window, button, row == std::end(borderCommands) ? button : row->id);
    }
}

void StyleDisplay::ShowColour(int button, std::optional<Colour> ControlStyle::*part)
{
    SetState(button, std::ranges::any_of(styles, isGiven, part));
    // Objects that differ look the same here as objects that share a transparent colour.
    sysSetColorButton(environment, window, button, Shared(styles, part).value_or(TransparentColour));
}

// Calls change for each shown object within one undo step. The list is taken once, before the
// first change. The two guards end in reverse order, so together is finished while step still
// exists.
template<class Change>
void ChangeShownObjects(PainterRecord& painter, Change change)
{
    OwnUndoStep const step(
        painter.services.GetService<UndoManager>(), LoadString(TextId::PropertyChangeStep));
    auto const objects = ShownObjects(painter);
    ChangedTogether const together(painter, objects.size());
    for (auto* const object : objects)
        change(*object);
}

}

void ShowStyleBar(PainterRecord& painter)
{
    StyleDisplay display(painter);
    display.ShowText();
    display.ShowFont();
    display.ShowAlignment();
    display.ShowAutoHeight();
    display.ShowBorders();
    display.ShowColour(CommandId::StyleBackColor, &ControlStyle::back);
    display.ShowColour(CommandId::StyleTextColor, &ControlStyle::text);
}

// The temporary runs the whole constructor, so this also remembers the styles of selected controls
// for new ones.
void KVWS_UtilSetCurrentAlign(PainterRecord& painter) { StyleDisplay(painter).ShowAlignment(); }

void ChooseAlignment(PainterRecord& painter, int command)
{
    // The command must be in the table, because the result of the search is dereferenced at once.
    auto const chosen = std::ranges::find(alignmentCommands, command, &AlignmentCommand::id)->alignment;
    bool isTaken = false;
    // The |= calls SetAlignment for every object, even after one has taken the alignment. Only
    // when none has does the choice become the default for new controls.
    ChangeShownObjects(painter, [&](ControlObject& object) { isTaken |= SetAlignment(object, chosen); });
    if (!isTaken)
        painter.defaults.alignment = chosen;
}

void ChooseBorder(PainterRecord& painter, int command)
{
    auto const chosen = std::ranges::find(borderCommands, command, &BorderCommand::id)->border;
    ChangeShownObjects(painter, [&](ControlObject& object) { SetBorder(object, chosen); });
}

void ToggleAutoHeight(PainterRecord& painter, int command)
{
    // Objects that differ show a button that is not pressed, so choosing it turns the property on
    // for all of them.
    bool const isOn
        = sysGetButtonState(painter.environment, painter.painterWindow, command) != ButtonState::pressed;
    ChangeShownObjects(
        painter, [&](ControlObject& object) { object.SetPropertyLong(Property::AutoHeight, isOn); });
}

void ChooseColour(PainterRecord& painter, StyleColorNotice const& notice)
{
    // Any id other than that of the background button means the text colour.
    auto const part = notice.header.id == CommandId::StyleBackColor ? &ColourPair::back : &ColourPair::text;
    ChangeShownObjects(painter, [&](ControlObject& object) { SetColour(object, part, notice.colour); });
}

void ChooseFont(PainterRecord& painter, StyleFontNotice const& notice)
{
    // Takes over only what the developer has changed between before and font. When just the weight
    // goes from 400 to 700, controls of 8 and 12 points become bold and keep their own sizes and
    // faces. The height is in pixels during the comparison and goes back to points afterwards.
    auto const take = [&](LogFont& font) {
        font.height = vmPointsToPixels(font.height);
        ForEachFontPart([&](auto part) {
            if (notice.font.*part != notice.before.*part)
                font.*part = notice.font.*part;
        });
        font.height = vmPixelsToPoints(font.height);
    };
    // The default font takes the change even when no object has a font.
    take(painter.defaults.font);
    ChangeShownObjects(painter, [&](ControlObject& object) {
        if (auto font = StyleOf(object).font) {
            take(*font);
            SetFont(object, *font);
        }
    });
}

void TypeStyleText(PainterRecord& painter)
{
    Window const box = sysStyleTextBox(painter.environment, painter.painterWindow);
    if (!box || !ObjectWithText(painter))
        return;
    SetFocus(box);
    // With all of it selected, the first key typed replaces the old text.
    EditField(box).SelectAll();
}

// Does nothing to the object when the box holds the text that the object already has. Filling the
// box from ShowText therefore does not mark the object as modified.
void TakeStyleText(PainterRecord& painter)
{
    auto* const object = ObjectWithText(painter);
    Window const box = sysStyleTextBox(painter.environment, painter.painterWindow);
    if (!object || !box)
        return;
    auto* const undo = painter.services.GetService<UndoManager>();
    auto const text = GetWindowText(box);
    if (text == object->GetPropertyText(Property::Text)) { // the box only shows it
        if (undo) // or a key that is pressed by mistake later would lose what was typed before
            undo->EndStep();
        return;
    }
    TypedText::Set(undo, *object, text);
    painter.SetModified();
}
