/*
 * Declares the shared base that holds the painted object's record and answers messages,
 * notifications and commands for it. A derived painter names its kind in the constructor and
 * overrides the protected methods, calling these versions for whatever it does not handle itself.
 */
#pragma once

#include "painters/PainterFrameBase.h"
#include "surface/PainterRecord.h"
#include "surface/SelectionProperties.h"

// Base of the painters whose object has a layout of controls or items: windows, user objects, menus, forms
// and applications.
class LayoutViewBase : public PainterFrameBase {
public:
    LayoutViewBase(Environment&, KindCode);
    ~LayoutViewBase() override;

protected:
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;
    void OnCreate() override;
    void OnDestroy() override;
    void OnCommand(Command const&) override;
    void GetCommandStates(CommandStateTable&) override;
    void LimitCommands(CommandStateTable&) const override;
    void DescribeObject(PainterOpenRequest&) const override;

    // Must stay declared before properties, which is built from it: members are created in the
    // order of declaration and destroyed in reverse.
    PainterRecord record;
    Ref<SelectionProperties> const properties;

private:
    void TakeStyle(NotifyHeader const&, LPARAM);
    void Close(int);
    void Save(int command);
    void FollowSelection(int);
    void TakeText(int);
    void Align(int command);
    void SetBorder(int command);
    void SelectNames(int);
    void ShowProperties(int);
    void StartScript(int command);
    void EditScript(int command);
    void LeaveTool(int);
    void DropScriptList(int command);
    void ShowOptions(int);
    void ToggleInvisibles(int);
    void ToggleTabOrder(int command);
    void GreyMenus() const;
};
