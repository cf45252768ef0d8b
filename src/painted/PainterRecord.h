#pragma once

#include "controls/ControlHost.h"
#include "painted/BesideEntry.h"
#include "painted/ControlList.h"
#include "painted/CreateTool.h"
#include "painted/LayoutGrid.h"
#include "painted/Selection.h"
#include "painted/SurfaceMode.h"
#include "painted/Tracking.h"
#include "platform/development/NotificationHub.h"
#include "symbols/SymbolHost.h"

#include <set>

struct Environment;
struct PaintedKind;
class UndoContext;

// What the surface still has to bring in line with the painted object.
struct StaleSurface {
    std::set<ControlObject const*> containers; // whose windows have another order
    bool size = false; // which follows the bands of a Gridsheet
};

// A user object that the developer draws first, to place it then.
struct UserObjectToCome {
    Window frame; // of its painter
    int command = 0; // that goes on when that painter closes
    std::string name; // as it was saved, until the command has it
};

// What a painter with a layout shares with its surface, its views and the clipboard: they find it among the
// painter's services. Each part has one subject, and what belongs to no part yet starts a new one.
class PainterRecord
    : public ControlHost
    , public SymbolHost {
public:
    PainterRecord(ServiceRegistry&, PaintedKind const&);
    virtual ~PainterRecord();

    Environment& environment;
    PaintedKind const& kind;

    bool isUntitled = false; // new, and not saved yet
    BesideEntry documents, ownRecord; // see saving/BesideEntries.h

    // From the outside in; the surface itself is `surfaceWindow`.
    Window frameWindow; // managed by the shell; owner of message boxes
    Window painterWindow; // takes the commands
    Window surfaceContainer; // the layout view, which scrolls the surface

    ControlList controlList;
    std::vector<std::unique_ptr<ControlObject>> nonVisualObjects; // such as a data store
    Selection selectionList;
    ControlObject* currentObject = nullptr; // the one selected last, else that of the context menu
    Point pastePoint; // on the screen, where that menu was opened: its Paste puts controls there

    StaleSurface stale;

    int scriptCommand; // as the selection has it, see ScriptCommand.h

    UserObjectToCome userObjectToCome;
    LayoutGrid grid;
    CreateTool tool;
    Tracking tracking;
    std::unique_ptr<SurfaceMode> tabOrderMode; // null: controls are placed and moved

    void SetMainObject(std::unique_ptr<ControlObject>); // with all that lies on it
    ControlObject* Find(ClassRef) const; // a control or a non-visual object of a class that is declared here
    virtual void SetTool(int command) = 0;
    void ApplyShowInvisibles(); // after that switch has changed
    void ReadOptions(); // after they or the application have changed

    bool HasUnsaved() const; // in the painted object, or typed and not taken over yet
    Answer TellViews(NotifyCode, Notice = nullptr) const;
    bool IsViewOpen(std::string code) const;
    void Forget(ControlObject const&); // it leaves the surface, and nothing may refer to it any more

    bool IsClassInUse(ClassRef) const override;
    ClassRef PaintedClass() const override;

    std::vector<ControlObject*> ObjectsInPropertyList() const override;
    void WatchDocuments() override;
    bool VerifyObjectName(ControlObject&, std::string_view newName) override;
    virtual void LayoutStatusPanes(int lineWidth) = 0;

protected:
    bool IsFrameActive() const override;

private:
    std::unique_ptr<UndoContext> const undoContext;
    StyleDefaults givenDefaults; // by application and options; what was chosen since stays
};
