/*
 * Answers for the rows that describe the kinds: whether a view fits, how Undo names a step, and
 * which standard command a number stands for. An empty step text falls back to that of controls.
 */
#include "painted/PaintedKind.h"

#include "platform/windows/Resources.h"
#include "resources/TextIds.h"

#include <algorithm>
#include <ranges>

bool KindViews::Has(std::string_view code) const { return std::ranges::find(codes, code) != codes.end(); }

std::string PaintedKind::AddStep() const
{
    return LoadString(texts.addStep == TextId {} ? TextId::ControlAddStep : texts.addStep);
}

std::string PaintedKind::DeleteStep() const
{
    return LoadString(texts.deleteStep == TextId {} ? TextId::ControlDeleteStep : texts.deleteStep);
}

int PaintedKind::StandardCommand(int own) const
{
    auto const found = std::ranges::find(ownCommands, own, &OwnCommand::own);
    return found == ownCommands.end() ? own : found->standard;
}
