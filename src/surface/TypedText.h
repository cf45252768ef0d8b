#pragma once

#include "platform/development/UndoUnit.h"

#include <string>
#include <string_view>

class ControlObject;
class UndoManager;

// The text of a control while it is typed, with the size that follows it: one step, however many letters.
class TypedText final : public MergeableUnit {
public:
    static void Set(UndoManager*, ControlObject&, std::string_view);

    bool Undo() override { return Take(before); }
    bool Redo() override { return Take(after); }
    std::string Description() const override;
    bool ChangesLayout() const override { return true; }
    bool IsSameAs(UndoUnit const& next) const override;
    bool MergeWith(UndoUnit& next) override;

private:
    struct State {
        explicit State(ControlObject const&);

        std::string text;
        int width, isOriginalSize;
    };

    TypedText(ControlObject&, State former);
    bool Take(State const&);

    ControlObject& object;
    State const before;
    State after;
};
