#pragma once

#include "controls/VisualControl.h"
#include "controls/WindowRules.h"

// The window that a painter draws. It has no window of its own: the surface stands for its client area, and
// so does its size, until saving adds the frame.
class WindowObject final : public VisualControl {
public:
    WindowObject(ControlHost&, ClassRef, AttributeBlock);
    ~WindowObject() override { WindowObject::DestroyControlWindow(); }

    void InitDefaults() override;

    [[nodiscard]] bool CreateControlWindow(Window surface) override;
    void DestroyControlWindow() override { attributes.window = {}; }
    Size FrameSize() const; // in units

    void GetProperties(PropertyList&, Shown) override;
    void SetProperty(PropertyEntry&) override;

    // The client area of an MDI frame is a member of the window, which has its colour when it is saved.
    static constexpr char mdiClientName[] = "mdi_1";
    ClassRef FindMdiClient() const; // none in other windows
    Colour GetMdiClientColor() const { return mdiClientColor; }
    void SetMdiClientColor(Colour);

protected:
    void UpdateWindow(WindowNeed) override;
    void OnPropertyChanged(IVariableSymbol const&) override;

private:
    void TakeFrameOff();
    void ApplyWindowType();
    void DropWhatIsImpossible();
    void EnableEntries();
    void FitMdiClient();

    Colour mdiClientColor = MdiBackgroundColour;
    Ref<ClassTypeSymbol> hiddenMdiClient; // with its scripts, while the window is no MDI frame
    std::vector<Ref<PropertyEntry>> entries; // by rule, while the property list shows the window
    Ref<PropertyEntry> mdiClientColorEntry;
};
