#pragma once

#include "painters/LayoutViewBase.h"
#include "platform/system/LibraryDialogs.h"

// Draws a window.
class WindowPainter final : public LayoutViewBase {
public:
    explicit WindowPainter(Environment&);

private:
    PainterWindowRecord GetWindowRecord() const override;
    void Start() override;
    void OnCommand(Command const&) override;
    void GetCommandStates(CommandStateTable&) override;

    void Preview(int);
    void Create(int);
    void Open(int);
    void Inherit(int);
    void OpenChosen(ChooseFor);
};
