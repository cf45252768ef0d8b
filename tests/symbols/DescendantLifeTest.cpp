/*
 * Follows a window that inherits from another through its life in the painter: a control is moved,
 * another is added, both are undone and redone, and the result is saved under two names in turn.
 * Symbols obtained at the start are used throughout, so they must survive undo and the change to a
 * new entry. At the end the library is restarted, and Texts reads back what was really written.
 */
#include "platform/catalogue/PropertyWords.h"
#include "tests/runtime/TestLibrary.h"
#include "tests/symbols/WrittenEntry.h"

namespace {

// The values 40 and OK are those a descendant inherits until it sets its own.
constexpr auto ancestor = R"(forward
global type w_a from window
end type
end forward
global type w_a from window
cb_ok cb_ok
end type
global w_a w_a
on w_a.create
this.cb_ok=create cb_ok
this.Control[]={this.cb_ok}
end on
type cb_ok from commandbutton within w_a
integer X = 40
string Text = "OK"
end type
)";

// A new control: while it is undone, its class bears a hidden name.
class AddControl : public UndoUnit {
public:
    explicit AddControl(Ref<ClassTypeSymbol> added)
        : symbol(std::move(added))
        , name(symbol->GetName())
    {
    }
    // The class is not removed but renamed, so a search for its real name fails while the symbol
    // held here can give the name back.
    bool Undo() override { return symbol->SetName(deletedMark + std::string("deleted00000001")); }
    bool Redo() override { return symbol->SetName(name); }
    bool ChangesLayout() const override { return true; }

private:
    // Must stay declared before the name: members are initialised in this order, and the name is
    // read from the symbol, as the argument has already been moved from.
    Ref<ClassTypeSymbol> const symbol;
    std::string const name;
};

// What a reader of the library finds: the texts of a property in each control.
std::string Texts(Runtime& runtime, std::string_view window, PropertyWord property)
{
    auto const entry = vmLoadClass(runtime, {}, window, SystemType::Window);
    SymbolBench const painter(runtime);
    std::string texts;
    // A control that is not found adds nothing, so 40; means one control and 70;0; means two.
    for (auto const* name : { "cb_ok", "cb_new" })
        if (auto const symbol = painter.Symbol(entry, name))
            texts += symbol->FindVariable(property)->GetValueText() + ";";
    return texts;
}
}

TEST(DescendantLife, InheritMoveAddUndoSaveAndSaveAs)
{
    TestLibrary library;
    library.Write("w_a.srw", ancestor);
    auto& runtime = *library.runtime;
    SymbolBench const painter(runtime);
    auto const entry = vmCreateClassEntry(runtime, {}, "(Untitled)", SystemType::Window);
    auto const main = vmCreateDerivedClass(runtime, entry, "untitled", library.Find("w_a", "w_a"));
    ASSERT_TRUE(main);

    auto const moved = painter.Symbol(entry, "cb_ok");
    {
        // The group lasts until the end of the block, so X and Y make one step. It must be closed
        // before anything is undone.
        UndoGroup const drag(&painter.Undo(), "Move");
        moved->FindVariable(Property::X)->SetInt(70);
        moved->FindVariable(Property::Y)->SetInt(8);
    }
    auto const added = painter.Server().GetClassType(
        vmCreateNestedClass(runtime, entry, "cb_new", systemClass(SystemType::CommandButton), main));
    {
        UndoGroup const add(&painter.Undo(), "Add");
        // Creating the class has left no undo step, so this unit stands for it. Together with the
        // text it forms the second step.
        painter.Undo().Add(std::make_shared<AddControl>(added));
        added->FindVariable(Property::Text)->SetValueText("New");
    }
    ASSERT_TRUE(painter.Undo().Undo() && painter.Undo().Undo());
    EXPECT_FALSE(painter.Symbol(entry, "cb_new"));
    // With the move undone, the inherited value shows through again.
    EXPECT_EQ(moved->FindVariable(Property::X)->GetValueText(), "40");
    ASSERT_TRUE(painter.Undo().Redo() && painter.Undo().Redo());

    // Copies the entry under the new name, renames its class, and points the existing symbols to
    // the copy before the former entry is dropped. Without that order, symbols such as moved would
    // still refer to the entry that goes away.
    auto const saveAs = [&](ClassRef former, std::string_view name) {
        ClassRef const next { vmCopyEntry(runtime, former.entry, library.path, name), former.cls };
        EXPECT_TRUE(vmRenameClass(runtime, next, name));
        painter.Server().RebindTypes(former, next);
        Rewrite(painter, next);
        EXPECT_TRUE(vmSaveObject(runtime, next.entry, {}, ""));
        vmDropEntryClass(runtime, former.entry);
        return next;
    };
    auto const saved = saveAs(main, "w_b");
    // Changes the loaded class after w_b has been written, so 300 may appear in w_c while w_b
    // keeps 70.
    moved->FindVariable(Property::X)->SetInt(300);
    saveAs(saved, "w_c");

    library.Restart();
    // The ancestor must be untouched by all that was done to its descendant, and has no cb_new.
    EXPECT_EQ(Texts(*library.runtime, "w_a", Property::X), "40;");
    EXPECT_EQ(Texts(*library.runtime, "w_b", Property::X), "70;0;");
    EXPECT_EQ(Texts(*library.runtime, "w_c", Property::X), "300;0;");
    EXPECT_EQ(Texts(*library.runtime, "w_c", Property::Y), "8;0;");
    EXPECT_EQ(Texts(*library.runtime, "w_c", Property::Text), "OK;New;");
    EXPECT_EQ(library.Objects(library.Find("w_c", "w_c"), 22), "cb_ok cb_new ");
}
