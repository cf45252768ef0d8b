#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/windows/controls/RowSelection.h"
#include "platform/windows/controls/RowWindow.h"
#include "platform/windows/controls/TabbedText.h"

#include <memory>
#include <string>
#include <vector>

// A list to choose from. A combo box drops one down too.
class ListBoxControl final
    : public RowWindow
    , private RowSelection::Rows {
public:
    ListBoxControl(Window, CreateStruct const&);

protected:
    LRESULT Handle(unsigned message, WPARAM, LPARAM) override;
    void Paint(DeviceContext&) override;
    void FontChanged() override;
    std::string CutTextAt(Point) override;
    void OnResized() override;
    void OnFocusChanged(bool gained, Window other) override;
    void OnKeyDown(int key) override;
    void OnCharacter(std::string_view) override;
    void OnMouseDown(Point, unsigned keys) override;
    void OnDoubleClick(Point, unsigned keys) override;
    void OnMouseMove(Point) override;
    void OnMouseUp(Point) override { Release(Chosen::yes); }
    void OnMouseLost() override { Release(Chosen::no); }
    void OnTimer(std::uintptr_t id) override;
    // A list in front of all others has an owner at most, and tells whoever made it.
    Window Listener() const override { return HasStyle(WS_POPUP) ? maker : GetParent(window); }

private:
    struct Item {
        std::string text;
        std::uintptr_t data = 0;
        int height = 0;
        int image = noImage;
        bool selected = false;
    };

    bool IsOwnerDrawn() const { return HasStyle(LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE); }
    bool HasStrings() const { return !IsOwnerDrawn() || HasStyle(LBS_HASSTRINGS); }
    bool IsMultiple() const { return HasStyle(LBS_MULTIPLESEL | LBS_EXTENDEDSEL); }
    int Count() const override { return static_cast<int>(items.size()); }
    bool IsItem(std::intptr_t index) const { return index >= 0 && index < Count(); }
    Item& At(std::intptr_t index) { return *items[static_cast<std::size_t>(index)]; }
    Item const& At(std::intptr_t index) const { return *items[static_cast<std::size_t>(index)]; }

    // Entries
    LRESULT HandleEntries(unsigned message, WPARAM, LPARAM);
    static constexpr int sorted = -2; // a place that the order decides
    LRESULT Insert(int place, LPARAM textOrData);
    int SortedPlace(Item const&) const;
    int Compare(Item const&, Item const&) const;
    LRESULT Remove(int index);
    void Clear();
    void TellRemoved(int index);
    int MeasuredHeight(int index, std::uintptr_t data) const;
    int Find(int after, LPARAM textOrData, Match) const;
    int FindText(int after, std::string_view, Match) const;
    template<class Matches>
    int FindItem(int after, Matches) const;

    // Selection
    LRESULT HandleSelection(unsigned message, WPARAM, LPARAM);
    LRESULT HandleSeveral(unsigned message, WPARAM, LPARAM);
    RowSelection::Kind SelectionKind() const override;
    bool IsSelected(int row) const override { return At(row).selected; }
    void SetSelected(int row, bool selected) override { At(row).selected = selected && !HasStyle(LBS_NOSEL); }
    void GiveFocus(int row) override;
    void SelectRange(int first, int last, bool selected);
    std::vector<int> Selected() const;
    void Notify(int code) const;

    // Keys and mouse
    int CurrentRow() override { return selection.Focus(); }
    int FindRow(int after, std::string_view typed, Match match) override
    {
        return FindText(after, typed, match);
    }
    void GoTo(int item) override;
    void StepTo(int item);
    void Pull(Point);
    enum class Chosen { yes, no };
    void Release(Chosen);

    // Place on the screen
    LRESULT HandleLayout(unsigned message, WPARAM, LPARAM);
    int HeightOf(int item) const { return At(item).height > 0 ? At(item).height : itemHeight; }
    int ItemAt(Point) const; // the nearest one that is seen; -1 in an empty list
    Rect RectOf(int item) const;
    void ScrollTo(int item); // as the first one that is seen
    void ScrollIntoView(int item);
    int Top() const { return vertical.Position(); }
    int VisibleFrom(int item) const; // how many whole ones follow
    int LastTop() const;
    void Arrange() override;
    void FitHeight();
    int TextLeft() const; // behind the picture
    void PaintItem(DeviceContext&, int item, Rect) const;

    Window const maker;
    bool const isPart; // of a combo box, which has the focus
    std::vector<std::unique_ptr<Item>> items; // cheap to move aside for another
    TabbedText ruler;
    std::vector<int> tabStops;
    RowSelection selection { *this };
    ImageList images;
    int itemHeight = 0;
    int extent = 0; // pixels across
    bool isPressed = false;
};
