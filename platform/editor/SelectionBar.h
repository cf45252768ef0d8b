#pragma once

#include "platform/drawing/Fonts.h"
#include "platform/drawing/ImageList.h"
#include "platform/editor/ScriptPlace.h"
#include "platform/windows/Controls.h"
#include "platform/windows/HeldWindow.h"

#include <optional>

struct Environment;

class ScriptContextSink {
public:
    // The developer has chosen a text, or the same one of an ancestor. The bar shows it when it is told to,
    // and else what it showed before.
    virtual void OnScriptContextChange(ScriptPlace const&) = 0;
    virtual void OnLevelChange(ClassRef) = 0;
    virtual void OnSameChosen() = 0; // a list has closed, and nothing else is wanted
    virtual std::string ShownNameOf(ClassRef) const = 0; // an object that was never saved has none yet

protected:
    ~ScriptContextSink() = default;
};

// Above the text of a script: the objects of an entry, its functions and its declarations; then the scripts
// of what is chosen there; then the ancestors that have the script, too.
class SelectionBar final : HeldWindow {
public:
    enum class List { objects, scripts, levels };
    enum class Shows { everything, declarations };

    SelectionBar(Ref<void> const& view, Window viewWindow, Environment const&, ScriptContextSink&, Shows);
    ~SelectionBar();

    explicit operator bool() const { return static_cast<bool>(boxes[2]); } // false: there is no window

    int Arrange(Rect); // gives the height that it takes
    void Show(ScriptPlace const&, ClassRef ancestor = {}); // reads the names anew
    // Objects or scripts have come, gone or been renamed.
    void Refresh() { Show(ScriptPlace(shown), ClassRef(shownAncestor)); }
    void Redraw(); // a script has come or gone
    void OpenDropDown(List);

private:
    struct Item {
        std::string text;
        ScriptPlace place;
        friend bool operator==(Item const&, Item const&) = default;
    };

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    void OnNotice(List, int code);
    void Choose(List, ScriptPlace const&);
    void Fill(List);
    void SetItems(List, std::vector<Item>);
    bool IsShown(List, ScriptPlace const&) const;
    bool HasScript(List, ScriptPlace const&) const;
    int PictureOf(ScriptPlace const&) const;
    struct Look {
        std::string_view text;
        Font font = GetStockFont(DEFAULT_GUI_FONT); // bold: there is a script
        std::optional<int> picture;
    };
    Look LookOf(int box, int item) const;
    void MeasureItem(struct MeasureItemStruct&) const;
    void DrawItem(struct DrawItemStruct const&) const;

    std::vector<Item> ListObjects() const;
    std::vector<Item> ListScripts() const;
    std::vector<Item> ListLevels() const;
    Item ObjectItem() const; // the one that is shown
    Item ScriptItem(ScriptPlace const&) const;
    Item LevelItem(ClassRef) const;

    ComboBox Box(List list) const { return boxes[static_cast<std::size_t>(list)]; }
    std::vector<Item>& Items(List list) { return items[static_cast<std::size_t>(list)]; }
    std::vector<Item> const& Items(List list) const { return items[static_cast<std::size_t>(list)]; }

    Environment const& environment;
    Runtime& runtime;
    ScriptContextSink& sink;
    Shows const shows;
    ComboBox boxes[3];
    std::vector<Item> items[3];
    bool isFull[3] = {}; // else the list has only the item that is shown
    ScriptPlace shown;
    ClassRef shownAncestor;
    Font boldFont;
    ImageList pictures; // of where the script of an event or function stands
};
