#pragma once

#include "painters/LayoutPainterBase.h"
#include "surface/saving/WrittenSource.h"

// Edits a function that is a library entry of its own: its one script, and how it is declared.
class FunctionPainter : public LayoutPainterBase {
public:
    FunctionPainter(Environment&, PainterStart);

protected:
    bool Accepts(PainterStart const&) override;
    bool ShowObject(PainterOpenRequest) override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
};

// The steps of that kind
std::string GetFunctionTitle(PainterRecord const&); // the whole prototype
std::string GetFunctionName(PainterRecord const&);
bool LacksFunction(PainterRecord const&); // it is not declared yet
bool HasFunction(PainterRecord&); // else the developer is told what is missing
bool NameFunction(PainterRecord&); // after its entry
WrittenSource WriteFunctionSource(PainterRecord const&);
