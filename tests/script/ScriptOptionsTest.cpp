/*
 * Sets options in the property sheet, opens it again to see that they were kept, and then types to
 * see what they do. The second visit also enters a tab width that is out of range.
 */
#include "script/ScriptOptions.h"

#include "options/PainterOptions.h"
#include "platform/system/Settings.h"
#include "tests/SheetPages.h"
#include "tests/script/ScriptBench.h"

TEST_F(ScriptBench, OptionsChangeHowScriptsAreTyped)
{
    using namespace ScriptOptions;
    Open(button);
    auto const edit = [&](std::function<void(Window sheet)> fill) {
        // The answer is laid ready first, since it fills in the sheet that ShowPainterOptions
        // brings up.
        bench.AnswerDialog(PropertySheetDialog::dialog, [&](Window sheet) {
            fill(sheet);
            bench.Click(GetDlgItem(sheet, IDOK));
        });
        ShowPainterOptions(record);
    };
    edit([&](Window sheet) {
        Window const page = TurnTo(sheet, "Script");
        EXPECT_EQ(GetDlgItemText(page, font), "Liberation Mono");
        EXPECT_EQ(GetDlgItemText(page, size), "10");
        SetDlgItemInt(page, tabWidth, 8);
        CheckDlgButton(page, indentation, false);
        CheckDlgButton(page, capitals, true);
        SendMessage(GetDlgItem(TurnTo(sheet, "Script Colors"), firstColour), CB_SETCURSEL, 5);
        CheckDlgButton(TurnTo(sheet, "Messages"), firstMessage, false);
    });
    bench.AnswerMessage(TextId::NumberOutOfRange, IDOK);
    edit([&](Window sheet) {
        Window const page = TurnTo(sheet, "Script");
        EXPECT_EQ(GetDlgItemText(page, tabWidth), "8");
        SetDlgItemText(page, tabWidth, "99");
        // This OK is refused with the message prepared above, and the sheet stays open. The OK
        // that `edit` clicks afterwards closes it.
        bench.Click(GetDlgItem(sheet, IDOK));
        EXPECT_EQ(GetDlgItemText(page, tabWidth), "99") << "it can be mended";
        bench.Type("8");
        EXPECT_EQ(GetDlgItemText(TurnTo(sheet, "Script Colors"), firstColour), "Red");
        // Only the first colour was chosen, so the next one still has its standard.
        EXPECT_EQ(GetDlgItemText(TurnTo(sheet, "Script Colors"), firstColour + 1), "(Standard)");
    });
    EXPECT_EQ(sysGetSettingInt(bench.environment, "kv", "CompilerWarnings", 1), 0);
    bench.Type("\ta = 1");
    bench.Key(VK_RETURN);
    Choose(CommandId::TemplateIfThen);
    // Without indentation the template begins at the margin, although the line above starts with a
    // tab. The tab before the action belongs to the template itself. The keywords are in capitals.
    EXPECT_EQ(Text().GetText(), "\ta = 1\r\nIF /*condition*/ THEN\r\n\t/*action*/\r\nEND IF\r\n");
}
