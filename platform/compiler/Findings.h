#pragma once

#include "platform/compiler/CompilerMessage.h"

#include <cstddef>

// Told where something is declared, and of the arguments and members that are read already
inline constexpr char nameIsTooLong[] = "Variable names cannot be greater than 40 characters.",
                      tooManyDecimals[] = "Decimal positions must be between 0 and 18.";

// What is wrong with one text, by place.
class Findings {
public:
    struct Finding {
        std::size_t place = 0;
        MessageKind kind = MessageKind::error;
        std::string text;
    };

    void Add(MessageKind kind, std::size_t place, std::string text)
    {
        all.push_back({ place, kind, std::move(text) });
        hasErrors |= kind == MessageKind::error;
    }

    // One mistake gives one message, so the first error of a statement counts. False, always.
    bool Fail(std::size_t place, std::string text)
    {
        if (!isInFailedStatement)
            Add(MessageKind::error, place, std::move(text));
        isInFailedStatement = true;
        return false;
    }
    void BeginStatement() { isInFailedStatement = false; }

    bool HasErrors() const { return hasErrors; }
    std::vector<Finding>& All() { return all; }

private:
    std::vector<Finding> all;
    bool isInFailedStatement = false, hasErrors = false;
};
