#pragma once

#include "platform/development/NotificationHub.h"
#include "platform/development/PropertyList.h"
#include "platform/development/PropertyViews.h"
#include "tests/platform/ControlBench.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/SymbolBench.h"

// A painter's window with nothing but the property list in it, and a window with a few controls to show.
class PropertyListBench : private NotificationReceiver {
public:
    PropertyListBench()
    {
        painter.registry.RegisterService<NotificationHub>(std::make_shared<NotificationHub>());
        Hub().Advise(*this);
        library.Write("w_a.srw", source);
        main = library.Find("w_a", "w_a");
        view = devCreatePLView(painter.registry, frame, bench.parent);
        MoveWindow(view->GetViewWindow(), 0, 0, 300, 560);
        bench.Run();
    }
    ~PropertyListBench()
    {
        DestroyWindow(view->GetViewWindow());
        view.reset();
        Hub().Unadvise(*this);
    }

    NotificationHub& Hub() const { return *painter.registry.GetService<NotificationHub>(); }
    UndoManager& Undo() const { return painter.Undo(); }
    Ref<ClassTypeSymbol> Symbol(std::string_view name) const { return painter.Symbol(main.entry, name); }
    std::string Value(std::string_view object, std::string_view property) const
    {
        return Symbol(object)->FindVariable(property)->GetValueText();
    }
    void Show(std::vector<std::string_view> names)
    {
        std::vector<Ref<ITypeSymbol>> objects;
        for (auto const name : names)
            objects.push_back(Symbol(name));
        Hub().Notify(NotifyCode::ShowPropertiesOf, &objects);
        bench.Run();
    }

    void GoTo(std::string_view entry)
    {
        list->FindEntry(entry)->Focus();
        bench.Run();
    }

    struct Frame : ViewFrame {
        void SetTitle(std::string_view text) override { title = text; }
        void SetShortTitle(std::string_view) override { }
        void StateChanged() override { }
        void BringForward() override { }
        void CloseView() override { }
        void ViewClosing() override { }
        bool CanTakeOver() const override { return false; }
        std::string title;
    };

    ControlBench bench;
    TestLibrary library;
    SymbolBench painter { *library.runtime };
    Frame frame;
    Ref<View> view;
    ClassRef main;
    PropertyList* list = nullptr;
    std::function<void(PropertiesRequest&)> fill;

private:
    static constexpr auto source = R"(forward
global type w_a from window
end type
type cb_ok from commandbutton within w_a
end type
type st_1 from statictext within w_a
end type
type lb_1 from listbox within w_a
end type
end forward
global type w_a from window
integer Width = 1200
string Title = "One"
cb_ok cb_ok
st_1 st_1
lb_1 lb_1
end type
global w_a w_a
type cb_ok from commandbutton within w_a
integer X = 40
integer Width = 300
string Text = "OK"
end type
type st_1 from statictext within w_a
integer X = 40
integer Width = 200
Alignment Alignment = Right!
string Text = "Name"
end type
type lb_1 from listbox within w_a
string Item[] = {"red","green","blue"}
end type
)";

    Answer OnNotify(NotifyCode code, Notice notice) override
    {
        if (code != NotifyCode::FillProperties)
            return Answer::none;
        list = notice.As<PropertiesRequest>().list;
        if (fill)
            fill(notice.As<PropertiesRequest>());
        return Answer::handled;
    }
};
