/*
 * Gives a test a parent window that keeps the code of each WM_NOTIFY it gets and replies with what
 * the test's answer function returns, or 0 without one.
 */
#pragma once

#include "tests/windows/ControlBench.h"

#include <algorithm>

// Writes down the codes of WM_NOTIFY, and may answer them.
struct NotifiedParent {
    NotifiedParent()
    {
        bench.onMessage = [this](unsigned message, WPARAM, LPARAM lParam) -> LRESULT {
            if (message != WM_NOTIFY)
                return 0;
            auto& header = *RecordAt<NotifyHeader>(lParam);
            notes.push_back(header.code);
            return answer ? answer(header) : 0;
        };
    }

    std::vector<int> Notes(std::initializer_list<int> wanted) // those codes only
    {
        std::vector<int> found;
        // Taking the notes empties them, so codes that were not asked for are lost too.
        for (int const code : std::exchange(notes, {}))
            if (std::ranges::find(wanted, code) != wanted.end())
                found.push_back(code);
        return found;
    }

    std::vector<int> notes;
    std::function<LRESULT(NotifyHeader&)> answer;
    // Declared last, so it is destroyed first, while notes and answer, which its message hook
    // uses, still exist.
    ControlBench bench;
};
