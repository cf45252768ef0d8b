#include "painted/PaintedKind.h"

#include <algorithm>
#include <ranges>

bool KindViews::Has(std::string_view code) const
{
    return std::ranges::any_of(std::views::split(codes, ' '),
        [&](auto const& one) { return std::string_view(one.begin(), one.end()) == code; });
}

int PaintedKind::StandardCommand(int own) const
{
    auto const found = std::ranges::find(ownCommands, own, &OwnCommand::own);
    return found == ownCommands.end() ? own : found->standard;
}
