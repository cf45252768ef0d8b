/*
 * Tests the objects that stand for controls in a painter, using TestPainter as the host. A
 * property change goes to the control's variable, is passed on to the object, shows in its
 * attributes and window, and can be undone through the painter. Other tests check which type codes
 * give an object and how mouse input on a control reaches the painter.
 */
#include "controls/NonVisualObject.h"
#include "platform/windows/Input.h"
#include "tests/controls/TestPainter.h"

namespace {

// Writes each notice down as "name=value;", so a test can compare both the number and the order of
// the changes.
struct ListeningObject : ControlObject {
    using ControlObject::ControlObject;
    void OnPropertyChanged(IVariableSymbol const& variable) override
    {
        heard += variable.GetName() + "=" + variable.GetValueText() + ";";
    }
    std::string heard;
};

class ControlObjects : public testing::Test {
protected:
    TestPainter painter;
};

}

TEST_F(ControlObjects, HearTheirVariablesAndTellThePainter)
{
    auto const ref = painter.Declare(SystemType::CommandButton);
    {
        auto const symbol = painter.Server().GetClassType(ref);
        symbol->FindVariable(Property::Text)->SetValueText("Go");
        // Set to 400 here and read as 100 from the attributes below, so four units of X make one
        // pixel.
        symbol->FindVariable(Property::X)->SetInt(400);
    }
    painter.SavedBlock(ref);
    // The preparation must not stay undoable: the Undo below is meant for the change made through
    // the button.
    painter.Undo().Clear();

    ListeningObject button(painter, ref, painter.Fill(ref));
    EXPECT_EQ(button.GetAttributes().text, "Go");
    EXPECT_EQ(button.GetAttributes().x, 100);
    EXPECT_EQ(button.GetName(), vmGetClassName(*painter.runtime, ref));
    EXPECT_TRUE(button.IsDeclaredHere() && button.IsVisible());
    EXPECT_FALSE(button.IsInherited() || button.IsMainObject() || button.HasUserAncestor());
    EXPECT_FALSE(painter.IsModified());

    button.SetPropertyText(Property::Text, "Stop");
    EXPECT_TRUE(painter.IsModified());
    EXPECT_TRUE(painter.Undo().Undo());
    // Undo reaches the object by the same notice as the change itself, so both values are heard,
    // each once.
    EXPECT_EQ(button.heard, "Text=Stop;Text=Go;");

    button.SetPropertyText(Property::Text, "Stop");
    // Setting "Stop" has marked the painter as modified again; without this reset the last check
    // could not show that applying the library's values leaves the mark alone.
    painter.SetModified(false);
    button.GetSymbol().ApplyInstanceValues(*vmCreateDefaultInstance(*painter.runtime, ref));
    EXPECT_EQ(button.GetPropertyText(Property::Text), "Go");
    EXPECT_FALSE(painter.IsModified()) << "what is read from the library is no change";
}

TEST_F(ControlObjects, AreMadeForEveryKindThatHasThem)
{
    struct Codes {
        TypeCode first, last;
    };
    // Both ends of a range belong to it. The three lists do not overlap: a code in plain gives an
    // object that is neither a VisualControl nor a NonVisualObject, and a code in none of them,
    // such as 16533, must give null.
    constexpr Codes visual[] = { { 16491, 16491 }, { 16498, 16498 }, { 16500, 16500 }, { 16517, 16520 },
        { 16523, 16532 }, { 16534, 16534 }, { 16538, 16539 }, { 16543, 16551 }, { 16553, 16559 },
        { 16600, 16601 }, { 16603, 16607 } };
    constexpr Codes nonVisual[] = { { 16483, 16483 }, { 16499, 16499 }, { 16501, 16504 }, { 16506, 16507 },
        { 16511, 16515 }, { 16521, 16521 }, { 16570, 16570 }, { 16573, 16574 }, { 16580, 16580 },
        { 16589, 16589 }, { 16591, 16591 }, { 16612, 16619 }, { 16621, 16621 }, { 16624, 16627 },
        { 16629, 16631 }, { 16635, 16635 } };
    constexpr Codes plain[] = { { 16481, 16482 }, { 16492, 16492 }, { 16536, 16537 } };
    auto const has = [](std::span<Codes const> ranges, TypeCode code) {
        return std::ranges::any_of(
            ranges, [&](Codes each) { return each.first <= code && code <= each.last; });
    };
    for (TypeCode code = 16480; code < 16640; ++code) {
        SCOPED_TRACE(code);
        auto const object = CreateControlObject(painter, systemClass(code));
        EXPECT_EQ(dynamic_cast<VisualControl*>(object.get()) != nullptr, has(visual, code));
        EXPECT_EQ(dynamic_cast<NonVisualObject*>(object.get()) != nullptr, has(nonVisual, code));
        EXPECT_EQ(object != nullptr, has(visual, code) || has(nonVisual, code) || has(plain, code));
        EXPECT_TRUE(!object || object->GetTypeCode() == code);
    }
}

TEST_F(ControlObjects, MoveOnceWhenSeveralChangesBelongTogether)
{
    auto& button = painter.Place(SystemType::CommandButton, { 20, 30 });
    Window const window = button.GetAttributes().window;
    auto const place = [&] { return GetWindowRect(window); };
    auto const before = place();
    {
        // The group lasts until the closing brace and joins both property changes into one step,
        // so a single Undo below takes back position and width together.
        UndoGroup const drag(&painter.Undo(), "Move");
        // From here to EndPropertyChange the window stays where it is, while the attributes follow
        // at once: x is already 50 when the rectangle is still the old one.
        button.BeginPropertyChange();
        button.SetPropertyLong(Property::X, 200);
        button.SetPropertyLong(Property::Width, 400);
        EXPECT_EQ(button.GetAttributes().x, 50);
        EXPECT_EQ(place(), before) << "not yet";
        button.EndPropertyChange();
    }
    // 200 and 400 units become 50 and 100 pixels; top and height were not touched and must stay.
    EXPECT_EQ(place(), RectAt({ 50, 30 }, { 100, before.Height() }));
    ASSERT_TRUE(painter.Undo().Undo());
    EXPECT_EQ(place(), before);
    EXPECT_EQ(button.GetAttributes().x, 20);
    ASSERT_TRUE(painter.Undo().Redo());
    EXPECT_EQ(place(), RectAt({ 50, 30 }, { 100, before.Height() }));
    EXPECT_FALSE(painter.Undo().CanRedo());
}

TEST_F(ControlObjects, ResizeTheSurfaceWhenTheyArePainted)
{
    auto& object = painter.Place(SystemType::UserObject, {});
    // Being the main object changes what X does: the width of 800 gives both windows 200 pixels,
    // but the X of 80 leaves them at 0.
    painter.mainObject = &object;
    object.SetPropertyLong(Property::Width, 800);
    object.SetPropertyLong(Property::X, 80);
    Rect const expected { 0, 0, 200, object.GetAttributes().height };
    EXPECT_EQ(GetWindowRect(painter.surfaceWindow), expected);
    EXPECT_EQ(GetWindowRect(object.GetAttributes().window), expected);
}

TEST_F(ControlObjects, LeaveTheMouseToThePainter)
{
    for (auto const kind : { SystemType::CommandButton, SystemType::CheckBox, SystemType::SingleLineEdit,
             SystemType::RichTextEdit, SystemType::StaticText, SystemType::ListBox }) {
        SCOPED_TRACE(SystemTypeName(kind));
        auto& control = painter.Place(kind);
        auto const name = control.GetName();
        painter.bench.Click({ 24, 24 });
        // The expected text holds just the events since the last call, so taking them also empties
        // the record.
        EXPECT_EQ(painter.TakeMouse(), "down " + name + ";up;");
        painter.bench.RightClick({ 24, 24 });
        EXPECT_EQ(painter.TakeMouse(), "down " + name + ";menu " + name + ";");
        // Without focus beforehand, "double with focus" shows that the double click itself brought
        // it.
        SetFocus({});
        painter.bench.DoubleClick({ 24, 24 });
        EXPECT_EQ(painter.TakeMouse(), "down " + name + ";up;double with focus;up;");
        // The next control is placed at the same default position, and this window would otherwise
        // still be there to receive its clicks.
        control.DestroyControlWindow();
    }
}

TEST_F(ControlObjects, OpenTheirMenuOnlyWhileThePainterIsFree)
{
    auto& button = painter.Place(SystemType::CommandButton);
    painter.isActive = false;
    painter.bench.RightClick({ 24, 24 });
    painter.isActive = true;
    SetCapture(painter.surfaceWindow);
    // Sent straight to the button, because real mouse input would go to the surface while that
    // holds the capture.
    SendMessage(button.GetAttributes().window, WM_RBUTTONDOWN);
    ReleaseCapture();
    EXPECT_EQ(painter.TakeMouse(), "");
}
