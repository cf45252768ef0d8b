/*
 * Each button and static text of the dialogs is measured in the default font and compared with the
 * room that its layout gives it, after dialog units have been turned into pixels.
 */
#include "platform/drawing/Drawing.h"
#include "platform/drawing/Labels.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Resources.h"
#include "platform/windows/dialogs/Dialogs.h"
#include "tests/painters/PainterBench.h"

// In the width that the layout gives it. Texts that wrap need the height, too.
TEST(DialogTexts, HaveTheirRoom)
{
    PainterBench const bench;
    Font const font = GetStockFont(DEFAULT_GUI_FONT);
    int found = 0;
    for (int id = 0; id < 0x10000; ++id) {
        auto const* const dialog = FindDialog(id);
        // An unused number gives an empty list, so the loop has nothing to do.
        for (auto const& item : dialog ? dialog->items : decltype(dialog->items)()) {
            bool const isButton = item.className == "Button", isStatic = item.className == "Static";
            if ((!isButton && !isStatic) || item.text.empty())
                continue;
            ++found;
            auto const room = MapDialogRect(RectAt({}, { item.width, item.height })).GetSize();
            auto const kind = item.style & BS_TYPEMASK;
            bool const isPushed = kind == BS_PUSHBUTTON || kind == BS_DEFPUSHBUTTON;
            // What the control needs beside its text, in pixels; a static text needs nothing.
            int const beside = isStatic ? 0 : isPushed ? 10 : kind == BS_GROUPBOX ? 16 : 17;
            Size const text = GetTextExtentPoint(font, Label(item.text).text);
            // A text 40 high in a font 16 high has two lines, so twice its width counts. One line
            // is the least.
            int const lines = isStatic ? std::max(room.height / text.height, 1) : 1;
            EXPECT_LE(text.width + beside, room.width * lines)
                << id << " " << dialog->caption << ": " << item.text;
        }
    }
    EXPECT_GT(found, 200);
}
