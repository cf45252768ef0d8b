/*
 * Drives a painter's structure pane with commands, notifications and mouse clicks, and turns the
 * results into short text for comparison. Stored() reads the sources the object holds, while
 * Shown() reads the rows in the pane, and Describe formats both, so a test can tell what was typed
 * from what was stored. The constructor begins a new structure, so the keys of a test can follow
 * at once.
 */
#pragma once

#include "platform/development/ViewCodes.h"
#include "platform/gridsheet/Grid.h"
#include "symbols/StructureChanges.h"
#include "tests/script/ScriptBench.h"

// A painter with a window whose structures are typed.
class StructureBench : public ScriptBench {
protected:
    StructureBench() { Begin(); }

    void Begin() { Choose(CommandId::StructureNew); }
    void OpenStructure(std::string_view name)
    {
        ScriptLocation location {
            .object = Find(name), .kind = CodeKind::structure, .viewCode = ViewCode::structure
        };
        painter->hub.Notify(NotifyCode::OpenScript, &location);
        bench.Run();
    }

    ClassRef Find(std::string_view name) { return vmFindObject(bench.runtime, record.entry, name); }
    // What the object has: "s_a: string street, long zip"
    std::string Stored()
    {
        std::string text;
        for (auto const& [name, ref] :
            vmListClassesOfKind(bench.runtime, record.entry, SystemType::Structure))
            text += Describe(ReadStructure(vmGetObjectSource(bench.runtime, ref))) + "; ";
        // Cuts the "; " after the last structure. With no structure the text is empty, and
        // std::min makes the count 0 instead of letting the subtraction wrap around.
        return text.substr(0, text.size() - std::min<std::size_t>(text.size(), 2));
    }
    // What the pane has
    std::string Shown() { return Describe(Writer().Shown()->Definition()); }
    StructureWriter& Writer()
    {
        // Shows the view before asking for the writer, so Shown() is no passive look: it brings
        // the structure view up.
        painter->services.GetService<LayoutManager>()->ShowView(ViewCode::structure);
        return *painter->services.GetService<StructureWriter>();
    }
    Window Pane()
    {
        return painter->services.GetService<LayoutManager>()->ShowView(ViewCode::structure)->GetViewWindow();
    }
    void ClosePane() // by the button in its title
    {
        Window const pane = Pane();
        constexpr int toButton = 10;
        // A negative y lies above the client area, in the title: a pane 300 wide is clicked at
        // (290, -10).
        bench.Click(ClientToScreen(pane, { GetClientRect(pane).right - toButton, -toButton }));
    }
    Window Grid() { return FindWindowOfClass(Pane(), gridClass); }

    Point MarkOf(int row) // on the screen, while nothing is scrolled
    {
        constexpr int rowHeight = 18;
        // Row 1 gives y = 1 * 18 + 4 = 22, just below the 18 pixels of row 0.
        return ClientToScreen(Grid(), { 8, row * rowHeight + 4 });
    }

    // For a look at it
    void Save(std::string const& name)
    {
        if (auto const* const folder = std::getenv("PICTURES"))
            bench.SavePng(std::string(folder) + "/" + name + ".png");
    }

private:
    static std::string Describe(StructureDefinition const& structure)
    {
        std::string text = structure.name + ":";
        // A colon at the end means that no variable has been added, so the first gets a space and
        // later ones a comma. With neither name nor variables the result is ":".
        for (auto const& [type, name] : structure.variables)
            text += (text.back() == ':' ? " " : ", ") + type + " " + name;
        return text;
    }
};
