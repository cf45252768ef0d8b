#pragma once

#include "painters/PainterFrameBase.h"
#include "surface/PaintedSurface.h"
#include "surface/SelectionProperties.h"

enum class ChooseFor;

// Opens, shows and saves an object of any kind: all that differs stands in the kind's row. What a kind has
// beyond that is its own painter's.
class LayoutPainterBase : public PainterFrameBase {
public:
    LayoutPainterBase(Environment&, PaintedKind const&, PainterStart = {});
    ~LayoutPainterBase() override;

protected:
    PainterWindowRecord GetWindowRecord() const override;
    bool Start() override;

    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;
    void OnCreate() override;
    void OnDestroy() override;
    void OnCommand(Command const&) override;
    void GetCommandStates(CommandStateTable&) override;
    void LimitCommands(CommandStateTable&) const override;
    bool OffersView(std::string_view code) const override;
    void DescribeObject(PainterOpenRequest&) const override;
    void ShowWanted(PainterOpenRequest const&) override;

    bool FindsStored(PainterStart const&) const; // else the developer knows that it is not there
    virtual bool ShowObject(PainterOpenRequest); // false: the former one stays
    bool CloseEmpty(); // a painter that has nothing to show goes; false

    PaintedSurface record;
    Ref<SelectionProperties> const properties;

private:
    LRESULT ListCommands(int which, LPARAM) const;
    void TakeStyle(NotifyHeader const&, LPARAM);

    void Create(int);
    void Open(int);
    void Inherit(int);
    void OpenChosen(ChooseFor);
    void FollowSelection(int);
    void ShowProperties(int);
};
