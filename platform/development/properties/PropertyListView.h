#pragma once

#include "platform/development/CommandView.h"
#include "platform/development/properties/PropertyListBox.h"

// The view "KVPL": the property list, and below it a few words on the current entry.
class PropertyListView final
    : public CommandView
    , private HeldWindow
    , private PropertyListBox::Owner
    , private IValueListener {
public:
    PropertyListView(ServiceRegistry&, ViewFrame&);
    [[nodiscard]] bool Create(Window parent);

    Window GetViewWindow() const override { return window; }
    bool QueryCloseView() override;
    std::string GetLayoutString() const override;
    void SetLayoutString(std::string_view) override;

private:
    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;

    void ShowObjects(std::vector<Ref<ITypeSymbol>>);
    void ReleaseObjects();
    void ShowTitle();
    bool TakeTypedStep(); // false: there is nothing to undo
    void OnValueChanged(IVariableSymbol const&) override;
    void OnTypeNameChanged(ITypeSymbol const&) override;

    void OnEntered(ListedEntry&, std::string const& value) override;
    void OnButton(ListedEntry&) override;
    void OnRefused(std::string const& why) override;
    void OnCurrentChanged() override;
    void OnListFocus(bool) override;
    void OnTyping() override;
    Ref<void const> ShownObject() override;

    void GetEditStates(CommandStateTable&) const override;
    bool RunEditCommand(int) override;

    void Arrange();
    void PaintHelp();

    PropertyListBox list { *this };
    Ref<ShownObjects const> objects;
    std::set<Ref<ITypeSymbol>> heard; // others that have entries
    std::weak_ptr<PropertySink> sink; // of the entries that a painter has added
    std::string title; // in place of the object's name
    struct {
        std::string label, reason; // empty: the last value was right
        bool isUnread; // it came with the click that has left the list
    } refusal {}; // shown in place of the help
    CommandStateTable told;
    bool toldTyping = false;
    Ref<void> self; // while there is a window
};
