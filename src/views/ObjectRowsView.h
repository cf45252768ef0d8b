#pragma once

#include "views/ListPane.h"
#include "views/ObjectViewBase.h"

class ControlObject;
class KindPictures;

// A list with one row for each of some objects of the painter. It shows what is selected, and selects what is
// chosen in it.
class ObjectRowsView
    : public ObjectViewBase
    , ListPane {
protected:
    ObjectRowsView(ServiceRegistry&, ViewFrame&, ViewKind const&);
    ~ObjectRowsView() override;

    using Objects = std::vector<ControlObject*>;
    virtual Objects ListedObjects() const = 0; // in the order of the painter
    virtual void Sort(Objects&) const = 0; // in another one
    virtual void OnEmptyClick() { } // below the last row

    void OnCreate() override;
    LRESULT WindowProc(unsigned message, WPARAM, LPARAM) override;
    Answer OnNotify(NotifyCode, Notice) override;

private:
    LRESULT OnListNotify(ListViewNotify const&) override;

    void Refresh(bool rows);
    void RefreshList() override;
    void Fill();
    void ShowSelection();
    Objects ChosenObjects() const;
    void SelectChosen();
    ControlObject* FirstSelected() const; // what the mouse and the keyboard are about
    void DragToScript();
    void ShowMenu(Point);

    std::unique_ptr<KindPictures> const pictures;
    Objects rows;
    bool areRowsStale = true, isSelectionStale = true;
    bool isSorted = false;
    bool isSelecting = false; // in the painter, which tells the view about it
    bool isShowing = false; // what is selected there; the list tells of it
    bool isChoiceComing = false;
};
