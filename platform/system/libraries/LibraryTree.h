#pragma once

#include "platform/drawing/ImageList.h"
#include "platform/libraries/EntryKinds.h"
#include "platform/libraries/FileStamp.h"
#include "platform/windows/HeldWindow.h"
#include "platform/windows/InputGrab.h"
#include "platform/windows/TreeView.h"

#include <functional>
#include <string>
#include <vector>

struct Environment;
struct PainterOpenRequest;

namespace LibraryMenu { // the context menu; the last one is the first ReportPart
enum { open = 1, print, deleteObject, printAll, printDirectory, removeLibrary, reportPart };
}

// All libraries with their objects, by kind, at the left edge of the main window. Objects are opened there,
// and dragged onto painters.
class LibraryTree final
    : public HeldWindow
    , private InputGrab {
public:
    struct Calls {
        std::function<void(PainterOpenRequest const&)> open;
        std::function<void(std::string const& library, std::vector<std::string> const& entries)> print;
        std::function<void(std::string const& library)> printDirectory;
        std::function<void()> widthChanged;
    };
    LibraryTree(Window parent, Environment&, Calls);
    ~LibraryTree() override;

    void Show(bool); // the settings remember it
    bool WasShown() const; // when the program ended last time
    bool IsShown() const { return StyleOf(window) & WS_VISIBLE; } // also behind a preview
    int GetWidth() const { return width; }
    void Refresh(); // the list of libraries has changed, or one of them
    void ObjectSaved(PainterOpenRequest const&);
    void FollowFiles(); // other programs save, too
    void ShowLibrary(std::string_view path); // selected, with what lies in it

private:
    struct SeenFile {
        bool answers = false;
        std::optional<FileStamp> stamp;

        friend bool operator==(SeenFile const&, SeenFile const&) = default;
    };
    std::vector<SeenFile> LookAtFiles() const;
    void Show(std::vector<SeenFile>);

    LRESULT OnMessage(unsigned message, WPARAM, LPARAM) override;
    LRESULT OnNotify(NotifyHeader const&);

    // Libraries, below them kinds, and below those the objects
    void SortLibraries(std::vector<std::string> const& labels) const;
    void ListObjects(TreeItem library) const;
    void ShowRows(
        TreeItem parent, std::vector<std::string> const&, int image, bool hasChildren = false) const;
    template<class Fits>
    TreeItem FindRow(TreeItem parent, Fits) const; // directly below it
    bool IsListed(PainterOpenRequest const&) const;
    std::string PathOf(TreeItem library) const;
    TreeItem RowOfLibrary(std::string_view path) const;
    EntryKindRow const* KindOf(TreeItem heading) const; // null: it is something else

    struct Object {
        EntryKindRow const& kind;
        std::string library, name;

        EntryKindRow const& TrueKind() const; // a form stands among the windows
    };
    std::optional<Object> ObjectAt(TreeItem) const;
    bool Open(TreeItem) const; // false: it is no object
    void Delete(TreeItem) const;
    void StartDrag(TreeItem) const;
    void Print(std::string const& path, std::vector<std::string> const& objects) const;

    Menu MakeMenu(TreeItem) const;
    void ShowMenu(TreeItem, Point);
    std::vector<std::string> EntriesBelow(TreeItem heading) const; // with their extension

    // The right edge, which the developer pulls
    bool IsOnEdge() const;
    void OnMouse(unsigned message, Point screen) override;

    Environment& environment;
    Calls const calls;
    std::vector<SeenFile> shown; // of each library
    ImageList const pictures;
    TreeView const tree;
    int width;
    int grip = 0; // from the mouse to the edge, while it is pulled
};
