/*
 * Turns instances into attribute blocks, puts later property changes into those blocks, and makes
 * control windows follow them. Fill copies the defaults of the kind, stores the changed fields
 * through its rows, settles the styles and then fills the children. ApplyProperty goes through the
 * same rows and answers with a WindowNeed, which tells vmUpdateControlWindow how much to do; its
 * values are compared by order, so their sequence matters.
 */
#include "platform/runtime/controls/ControlWindows.h"

#include "platform/runtime/Classes.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlKinds.h"
#include "platform/runtime/controls/OleObjects.h"
#include "platform/values/Formats.h"
#include "platform/values/Value.h"
#include "platform/windows/Painting.h"
#include "platform/windows/Windows.h"

#include <algorithm>

namespace {

constexpr Style stateBits = WS_VISIBLE | WS_DISABLED; // a window changes them in ways of its own

std::pair<Style, Style> StylesOf(AttributeBlock const& block)
{
    return { block.style & ~stateBits, block.exStyle };
}

void SetStyles(AttributeBlock const& block)
{
    // Visibility and enabling are read from the window, not the block, so a window hidden at the
    // moment stays hidden whatever WS_VISIBLE in the block says.
    auto const state = StyleOf(block.window) & stateBits;
    SetWindowLong(block.window, GWL_STYLE, (block.style & ~stateBits) | state);
    SetWindowLong(block.window, GWL_EXSTYLE, block.exStyle);
    RefitFrame(block.window);
}

void SetContent(AttributeBlock const& block)
{
    Window const window = block.window;
    if (GetWindowText(window) != block.text)
        SetWindowText(window, block.text);
    // True where window and block disagree: an enabled window with WS_DISABLED in its block gives
    // true == true.
    if (IsWindowEnabled(window) == ((block.style & WS_DISABLED) != 0))
        EnableWindow(window, !(block.style & WS_DISABLED));
    SetFont(window, ControlFont(block.font));
    if (auto const tell = KindOf(block.typeCode).kind.tellWindow)
        tell(block);
}

void Repaint(AttributeBlock const& block)
{
    RedrawWindow(block.window, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME);
    if (Rect const place = block.Place(); ShowsGround(block))
        RedrawWindow(GetParent(block.window), &place, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

AttributeBlock Fill(Runtime&, Ref<Instance> const&);

std::vector<AttributeBlock> FillChildren(Runtime& runtime, Instance const& container, int field)
{
    auto const instances = vmGetArrayField(container, field);
    std::vector<AttributeBlock> children;
    children.reserve(instances.size());
    // Empty places are skipped, so positions in the result can differ from those in the array.
    for (auto const& child : instances)
        if (child)
            children.push_back(Fill(runtime, child));
    return children;
}

// A control whose class is missing has the size from there, too.
void MakeSeen(AttributeBlock& block, std::string const& missing)
{
    constexpr Size size { 160, 40 };
    block.width = block.width ? block.width : size.width;
    block.height = block.height ? block.height : size.height;
    block.text = FormatText("%s: %s is missing", block.name, missing);
}

AttributeBlock Fill(Runtime& runtime, Ref<Instance> const& instance)
{
    auto const ref = vmGetInstanceClass(*instance);
    auto const& known = KindOf(vmGetSystemType(runtime, ref));
    AttributeBlock block = known.defaults;
    block.runtime = &runtime;
    block.classInfo = instance;
    block.name = vmGetClassName(runtime, ref);
    // Fields that are not listed keep their default. One with neither a row nor a number from
    // firstPartField on is passed over; a kind whose types have such parts must supply storePart.
    for (auto const& [field, value] : vmGetChangedFields(*instance))
        if (auto const* row = known.RowOfField(field))
            row->store(block, *value);
        else if (field >= firstPartField)
            known.kind.storePart(block, *FindPropertyByField(block.typeCode, field), *value);
    if (vmLacksAncestor(runtime, ref))
        MakeSeen(block, vmNameOfMissing(runtime, ref));
    known.SettleStyles(block);
    if (known.childrenField >= 0)
        block.children = FillChildren(runtime, *instance, known.childrenField);
    return block;
}

}

AttributeBlock vmFillAttributes(Runtime& runtime, Ref<Instance> const& instance)
{
    auto block = Fill(runtime, instance);
    // Once for the whole tree, which is why the recursion is in Fill.
    FindOleObjects(runtime, block);
    return block;
}

std::optional<WindowNeed> ApplyProperty(AttributeBlock& block, PropertyWord word, Value const& value)
{
    auto const& known = KindOf(block.typeCode);
    auto const* const property = FindProperty(block.typeCode, word);
    if (property && property->field >= firstPartField)
        return known.kind.storePart(block, *property, value) ? WindowNeed::repaint : WindowNeed::nothing;
    auto const* row = known.RowOf(word);
    if (!row)
        return {};
    // Taken without stateBits, so a change of Enabled by itself asks only for content, and one of
    // Visible for nothing. BorderStyle has need nothing in its row, but the changed styles raise
    // the answer to newStyles.
    auto const styles = StylesOf(block);
    if (!row->store(block, value))
        return WindowNeed::nothing;
    known.SettleStyles(block);
    return styles == StylesOf(block) ? row->need : std::max(row->need, known.kind.newStyles);
}

bool HasControlWindow(TypeCode type) { return !KindOf(type).kind.windowClass.empty(); }

bool vmCreateControlWindow(AttributeBlock& block, Window parent)
{
    auto const& kind = KindOf(block.typeCode).kind;
    Window const made = kind.windowClass.empty()
        ? Window {}
        : CreateWindowEx(block.exStyle, kind.windowClass, block.text, block.style, block.x, block.y,
            block.width, block.height, parent);
    if (!made)
        return false;
    // Set before tellWindow, which gets the window only through the block.
    block.window = made;
    SetFont(made, ControlFont(block.font));
    if (kind.tellWindow)
        kind.tellWindow(block);
    return true;
}

void vmUpdateControlWindow(AttributeBlock const& block, WindowNeed need)
{
    if (need == WindowNeed::nothing || !IsWindow(block.window))
        return;
    // Only this need moves or sizes the window; the larger ones do not apply x, y, width or
    // height, so a changed place takes a call of its own.
    if (need == WindowNeed::place) {
        SetWindowPos(
            block.window, {}, block.x, block.y, block.width, block.height, SWP_NOZORDER | SWP_NOACTIVATE);
        return;
    }
    if (need >= WindowNeed::styles)
        SetStyles(block);
    if (need >= WindowNeed::content)
        SetContent(block);
    Repaint(block);
}
