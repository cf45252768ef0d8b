#pragma once

#include "platform/development/UndoManager.h"
#include "platform/source/GridsheetAccess.h"

class ControlObject;
class PainterRecord;

// The painted Gridsheet for the texts of scripts and hosts. What they change while one of these lives is one
// step to undo.
class PaintedAccess final : public GridsheetAccess {
public:
    PaintedAccess(PainterRecord&, ControlObject& gridsheet);

    std::vector<Object> Objects() const override;
    std::vector<Column> Columns() const override;
    Value Get(std::string_view object, PropertyWord) const override;
    void Set(std::string_view object, PropertyWord, Value const&) override;
    void Create(Object const&) override;
    void Destroy(std::string_view object) override;

private:
    ControlObject* Find(std::string_view name) const;

    PainterRecord& painter;
    ControlObject& gridsheet;
    UndoGroup const step;
};
