/*
 * Provides a window with a few controls, compiled from source text, and the property list pane to
 * show them in. The source is written to a test library first and then found as a class; symbols
 * are looked up in that class by object name. Tests choose objects with Show, change them through
 * the pane, and read the outcome with Value.
 */
#pragma once

#include "tests/development/PropertyListPane.h"
#include "tests/runtime/TestLibrary.h"

// A base class rather than a member, so that the library and the services exist before the pane
// that is built on them.
struct ListedWindow {
    static constexpr auto source = R"(forward
global type w_a from window
end type
type cb_ok from commandbutton within w_a
end type
type st_1 from statictext within w_a
end type
type lb_1 from listbox within w_a
end type
type em_1 from editmask within w_a
end type
type ln_1 from line within w_a
end type
type p_1 from picture within w_a
end type
type plb_1 from picturelistbox within w_a
end type
end forward
global type w_a from window
integer Width = 1200
string Title = "One"
cb_ok cb_ok
st_1 st_1
lb_1 lb_1
em_1 em_1
ln_1 ln_1
p_1 p_1
plb_1 plb_1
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
type em_1 from editmask within w_a
end type
type ln_1 from line within w_a
end type
type p_1 from picture within w_a
end type
type plb_1 from picturelistbox within w_a
string PictureName[] = {"Cut!","Copy!"}
end type
)";

    ListedWindow()
    {
        library.Write("w_a.srw", source);
        // Works only after the source has been written.
        main = library.Find("w_a", "w_a");
    }

    TestLibrary library;
    // Uses the runtime of the library, so it has to be declared after it.
    SymbolBench services { *library.runtime };
    ClassRef main;
};

// The property list, and a window with a few controls to show in it.
class PropertyListBench
    : private ListedWindow
    , public PropertyListPane {
public:
    // Bases are built in the order they are listed, so `services` is ready here.
    PropertyListBench()
        : PropertyListPane(services)
    {
    }
    using ListedWindow::library, ListedWindow::main;

    UndoManager& Undo() const { return painter.Undo(); }
    Ref<ClassTypeSymbol> Symbol(std::string_view name) const { return painter.Symbol(main.entry, name); }
    // Both names must exist, as neither result is checked for null.
    std::string Value(std::string_view object, std::string_view property) const
    {
        return Symbol(object)->FindVariable(property)->GetValueText();
    }
    // Takes names in place of symbols and keeps their order. It hides the Show of the pane, which
    // therefore has to be called by its full name.
    void Show(std::vector<std::string_view> const& names)
    {
        std::vector<Ref<ITypeSymbol>> objects;
        for (auto const name : names)
            objects.push_back(Symbol(name));
        PropertyListPane::Show(std::move(objects));
    }
};
