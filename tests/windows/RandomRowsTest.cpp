/*
 * Stress test for the list view and the tree view: a random user changes a control by messages and
 * works it by mouse and keys, while the parent's answers now and then change it again in the
 * middle of a notification. RandomUser holds the control and the random source; ChangeList and
 * ChangeTree each send one random message. Nothing is compared, so the test fails by crashing or
 * by tripping a check inside the controls. All choices come from one seeded generator, which lets
 * a failing run be repeated.
 */
#include "platform/windows/ListView.h"
#include "platform/windows/TreeView.h"
#include "tests/windows/NotifiedParent.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// Somebody who fills, empties, clicks, drags and types in any order, while the parent answers as it likes.
class RandomUser {
public:
    // The style is random in its low 16 bits, the ones a control class defines for itself. Drawing
    // it needs the generator, and making the window needs the bench, so both are declared before
    // list.
    RandomUser(std::string_view className, unsigned seed)
        : random(seed)
        , list(bench.Make(className, static_cast<Style>(Below(0x10000)), { 20, 20, 260, 200 }))
    {
        AddImage(images, PixelBuffer({ 16, 16 }, RGB(255, 0, 0)));
        parent.answer = [this](NotifyHeader& header) {
            // One notification in 20 changes the control while it is still busy with the message
            // that caused it. This checks that the control doesn't rely on rows it looked up
            // before notifying.
            if (mayChange && Below(20) == 0) {
                mayChange = false; // once, or it would never end
                Change(*this);
                mayChange = true;
            }
            // Deletions are answered with 0; other notifications get 1 about one time in four,
            // which refuses or accepts depending on the code.
            return header.code == TVN_DELETEITEM || header.code == LVN_DELETEITEM ? 0 : Below(4) == 0;
        };
    }
    ~RandomUser() { DeleteObject(images); }

    void Work(void (*change)(RandomUser&))
    {
        // Set before anything is sent, since a notification may call it through the answer.
        Change = change;
        for (int step = 0; step < 400; ++step) {
            // Allows one nested change per step, also when the step before has used up its own.
            mayChange = true;
            if (Below(2))
                Change(*this);
            else
                Use();
        }
        // Destroyed while the answer is still in place, so the notifications of this last clearing
        // can still trigger a change. The destructor deletes the images after that.
        DestroyWindow(list);
    }

    // Gives 0 to end - 1, so end must be at least 1.
    int Below(int end) { return std::uniform_int_distribution<int>(0, end - 1)(random); }
    // Gives -2 to 11, so that negative rows and rows past the end come up along with real ones.
    int Index() { return Below(14) - 2; }
    LRESULT Send(unsigned message, Parameter wParam = {}, Parameter lParam = {})
    {
        return SendMessage(list, message, wParam, lParam);
    }

    std::mt19937 random;
    NotifiedParent parent;
    ControlBench& bench = parent.bench;
    ImageList const images = CreateImageList({ 16, 16 });
    Window list;
    // Starts with an empty item, so there is something to choose from before the first insertion.
    // Handles are not taken out when their items are deleted, so later messages also carry stale
    // ones.
    std::vector<TreeItem> items { TreeItem {} };

private:
    void Use()
    {
        // The list starts out 240 by 180, and the points run from -10 to 249 and from -10 to 189,
        // so some fall just outside it.
        Point const at = ClientToScreen(list, { Below(260) - 10, Below(200) - 10 });
        static constexpr char const* keys[]
            = { "{up}", "{down}", "{left}", "{right}", "{home}", "{end}", "{pagedown}", "{pageup}", "{f2}",
                  "x{return}", "{escape}", " ", "a", "{shift down}", "{control up}", "{back}" };
        switch (Below(6)) {
        case 0:
            return bench.Click(at, static_cast<unsigned>(Below(4)));
        case 1:
            return bench.DoubleClick(at);
        case 2:
            return bench.RightClick(at);
        case 3:
            return bench.Drag(at, at + Point { Below(80) - 40, Below(80) - 40 });
        case 4:
            return bench.Advance(600);
        default:
            return bench.Work(keys[Below(std::size(keys))]);
        }
    }

    void (*Change)(RandomUser&) = nullptr;
    bool mayChange = true;
};

void ChangeList(RandomUser& user)
{
    std::string const text(static_cast<std::size_t>(user.Below(40)), static_cast<char>('a' + user.Below(4)));
    // The mask is random too, so the control must go by it and not by which fields happen to be
    // filled. Columns run from -1 to 2 and images from -1 to 1, beyond what may exist.
    ListViewItem const item { .mask = static_cast<unsigned>(user.Below(16)),
        .item = user.Index(),
        .column = user.Below(4) - 1,
        .text = text,
        .image = user.Below(3) - 1,
        .state = static_cast<unsigned>(user.Below(0x10000)),
        .stateMask = 0xFFFF };
    ListViewColumn const column { .text = text, .width = user.Below(300) - 10, .alignment = user.Below(3) };
    // Gives the same answer, -1, 0 or 1, for whichever two rows it is asked about. That is no
    // consistent order, and sorting must still end without losing its place.
    auto const shuffled
        = [](std::uintptr_t, std::uintptr_t, LPARAM random) { return static_cast<int>(random) - 1; };
    // Cases 0 to 13 take one value each and the remaining four insert, so the list keeps filling
    // although rows are deleted.
    switch (user.Below(18)) {
    case 0:
        user.Send(LVM_INSERTCOLUMN, user.Below(4), &column);
        return;
    case 1:
        user.Send(LVM_DELETECOLUMN, user.Below(4));
        return;
    case 2:
        user.Send(LVM_SETCOLUMNWIDTH, user.Below(4), user.Below(100) - 2);
        return;
    case 3:
        user.Send(LVM_DELETEITEM, user.Index());
        return;
    case 4:
        // Clears the list about one time in eight; more often would leave too few rows for the
        // other messages.
        user.Send(user.Below(8) ? LVM_ENSUREVISIBLE : LVM_DELETEALLITEMS, user.Index());
        return;
    case 5:
        user.Send(LVM_SETITEM, 0, &item);
        return;
    case 6:
        user.Send(LVM_SETITEMSTATE, user.Index(), &item);
        return;
    case 7:
        // The plus turns the lambda into a plain function pointer, which can travel in an LPARAM.
        // The 0 to 2 sent with it becomes its fixed answer of -1 to 1.
        user.Send(LVM_SORTITEMS, user.Below(3), reinterpret_cast<LPARAM>(+shuffled));
        return;
    case 8:
        user.Send(LVM_SETIMAGELIST, user.Below(4), user.Below(2) ? user.images : ImageList {});
        return;
    case 9:
        user.Send(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, user.Below(0x2000));
        return;
    case 10:
        // Keeps the upper half, with bits such as WS_CHILD and WS_VISIBLE, and shuffles the
        // control's own styles while it holds rows.
        SetWindowLong(user.list, GWL_STYLE,
            (StyleOf(user.list) & 0xFFFF0000) | static_cast<Style>(user.Below(0x10000)));
        return;
    case 11:
        user.Send(LVM_EDITLABEL, user.Index());
        return;
    case 12:
        user.Send(LVM_SETITEMPOSITION, user.Index(), MAKELONG(user.Below(500), user.Below(500)));
        return;
    case 13:
        // Width and height can come out as 0, which leaves no room for a single row.
        MoveWindow(user.list, 20, 20, user.Below(400), user.Below(300));
        return;
    default:
        user.Send(LVM_INSERTITEM, 0, &item);
    }
}

void ChangeTree(RandomUser& user)
{
    // May return the empty item or one that was deleted already.
    auto const any = [&] {
        return user.items[static_cast<std::size_t>(user.Below(static_cast<int>(user.items.size())))];
    };
    std::string const text(static_cast<std::size_t>(user.Below(40)), static_cast<char>('a' + user.Below(4)));
    TreeViewItem const item { .mask = static_cast<unsigned>(user.Below(0x80)),
        .item = any(),
        .text = text,
        .image = user.Below(3) - 1,
        .state = static_cast<unsigned>(user.Below(0x10000)),
        .stateMask = 0xFFFF,
        .hasChildren = user.Below(2) == 0 };
    // Ten cases take one value each and the other four insert. Case 0 empties the whole tree about
    // one time in eight.
    switch (user.Below(14)) {
    case 0:
        user.Send(TVM_DELETEITEM, 0, user.Below(8) ? any() : TVI_ROOT);
        return;
    case 1:
        user.Send(TVM_SETITEM, 0, &item);
        return;
    case 2:
        user.Send(TVM_EXPAND, 1 + user.Below(4), any());
        return;
    case 3:
        // Covers the five codes from TVGN_FIRSTVISIBLE to TVGN_CARET, including ones that make no
        // sense for selecting.
        user.Send(TVM_SELECTITEM, TVGN_FIRSTVISIBLE + user.Below(5), any());
        return;
    case 4:
        user.Send(TVM_SORTCHILDREN, 0, any());
        return;
    case 5:
        user.Send(TVM_EDITLABEL, 0, any());
        return;
    case 6:
        user.Send(TVM_SETINSERTMARK, user.Below(3), any());
        return;
    case 7:
        user.Send(TVM_SETIMAGELIST, user.Below(4), user.Below(2) ? user.images : ImageList {});
        return;
    case 8:
        SetWindowLong(user.list, GWL_STYLE,
            (StyleOf(user.list) & 0xFFFF0000) | static_cast<Style>(user.Below(0x10000)));
        return;
    case 9:
        user.Send(TVM_ENSUREVISIBLE, 0, any());
        return;
    default:
        // The item to insert after is drawn apart from the parent, so it often isn't one of that
        // parent's children.
        TreeItem const places[] = { TVI_FIRST, TVI_LAST, TVI_SORT, any() };
        TreeViewInsert const insert { .parent = any(), .after = places[user.Below(4)], .item = item };
        // The result is kept even when the insertion failed and it is empty.
        user.items.emplace_back(user.Send(TVM_INSERTITEM, 0, &insert));
    }
}

TEST(RandomRows, NothingBreaks)
{
    // Fixed seeds, and a new user for each control, so that one run doesn't depend on another.
    for (unsigned seed = 1; seed <= 5; ++seed) {
        RandomUser(listViewClass, seed).Work(ChangeList);
        RandomUser(treeViewClass, seed).Work(ChangeTree);
    }
}

}
