#pragma once

#include "form/FormStyles.h"
#include "painters/LayoutPainterBase.h"

// Draws a form: a window that descends from a style window, together with its Gridsheets.
class FormPainter final : public LayoutPainterBase {
public:
    FormPainter(Environment&, PainterStart);

private:
    bool ShowObject(PainterOpenRequest) override;
    bool CreateForm();
    bool ChooseGridsheet(int command); // that it means. False: the developer has changed his mind
    void ChangeData(Command const&);
    bool SelectsButton() const; // and nothing else
    void OnCommand(Command const&) override;
    void GetCommandStates(CommandStateTable&) override;

    FormStyles styles;
};
