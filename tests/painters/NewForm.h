#pragma once

#include "platform/development/CommandIds.h"
#include "platform/system/databases/DatabaseDialogs.h"
#include "platform/windows/Controls.h"
#include "platform/windows/Input.h"
#include "platform/windows/desktop/Bench.h"

inline void ChooseLine(Window dialog, int list, int line) // -1: all
{
    Window const box = GetDlgItem(dialog, list);
    SendMessage(box, LB_SETSEL, true, line);
    SendMessage(dialog, WM_COMMAND, list | LBN_SELCHANGE << 16, box);
}

// Makes a form: answers the dialogs about its style, and about a table with its columns for each Gridsheet.
// Both are numbers in the lists of them.
inline void MakeNewForm(
    Bench& bench, int style, std::vector<int> const& tables, std::vector<int> const& columns = { -1 })
{
    constexpr int newForm = 6145;
    bench.AnswerDialog(newForm, [&bench, style](Window dialog) {
        bench.Click(GetDlgItem(dialog, style));
        bench.Key(VK_RETURN);
    });
    for (int const table : tables)
        bench.AnswerDialog(DatabaseDialog::quickSelect, [&bench, table, columns](Window dialog) {
            ChooseLine(dialog, DatabaseDialog::tables, table);
            for (int const column : columns)
                ChooseLine(dialog, DatabaseDialog::columns, column);
            bench.Key(VK_RETURN);
        });
    bench.Choose(CommandId::ShellNew + 5);
}
