#pragma once

#include "controls/EditedEntry.h"
#include "controls/StyleDefaults.h"
#include "platform/drawing/Drawing.h"

#include <string>
#include <string_view>
#include <vector>

class ControlObject;
class ServiceRegistry;

// The painter as its control objects see it: what they share, and what they ask of it.
class ControlHost {
public:
    explicit ControlHost(ServiceRegistry&);
    ControlHost(ControlHost const&) = delete;
    ControlHost& operator=(ControlHost const&) = delete;

    ServiceRegistry& services;
    ClaimHolder claims;
    EditedEntry entry; // holds the painted object
    std::vector<EditedEntry> gridsheetEntries; // those of a form, which are edited with it
    ControlObject* mainObject = nullptr; // the painted object itself
    Window surfaceWindow;

    StyleDefaults defaults;
    bool showInvisibles = false;
    Cursor toolCursor;

    void SetModified(bool on = true) { modified = on; } // the painted object is unlike its library entry
    // What happens while one of these lives is no change by the developer.
    class KeptUnmodified {
    public:
        explicit KeptUnmodified(ControlHost& painter)
            : host(painter)
            , before(painter.modified)
        {
        }
        KeptUnmodified(KeptUnmodified const&) = delete;
        KeptUnmodified& operator=(KeptUnmodified const&) = delete;
        ~KeptUnmodified() { host.modified = before; }

    private:
        ControlHost& host;
        bool const before;
    };

    bool Edits(EntryId) const;
    bool IsShown(ControlObject const&) const; // visible, or invisible ones are shown, too

    // Mouse messages go to the painter, whether they reach the surface or the window of a control. False: it
    // does not want this one.
    bool RouteMouse(Window, unsigned message, LPARAM);

    // Repainting
    virtual void InvalidatePaintedObject(ControlObject&) = 0; // with its handles, where it lies now
    virtual void InvalidateWindowOrder(ControlObject& moved) = 0; // it lies over others than before
    // Its window has just been painted, in this part of the screen.
    virtual void DrawControlHandles(ControlObject&, Rect painted) = 0;
    virtual void DrawShapesOn(ControlObject const& container, DeviceContext&) = 0; // with their handles

    virtual void OrderPages(ControlObject& tab, std::vector<std::string> const& names) = 0;
    virtual void OrderItems(ControlObject& menu) = 0; // after one has got another place in its level

    // By one of its properties. What belongs to the group follows.
    virtual void OnGroupBoxMoved(ControlObject const&, Point from) = 0;

    // Selection
    virtual std::vector<ControlObject*> ObjectsInPropertyList() const = 0;

    virtual void WatchDocuments() = 0; // from now on programs of the desktop may change some

    // Names
    // False: refused, and said why.
    virtual bool VerifyObjectName(ControlObject&, std::string_view newName) = 0;
    virtual void ResetStatusLine() = 0;

protected:
    ~ControlHost() = default;
    bool IsModified() const { return modified; } // by itself: a painter can hold more, see HasUnsaved

    // Mouse. The place is as in the message. A right press selects, but starts no move.
    virtual bool IsFrameActive() const = 0; // else right clicks are not the painter's
    // What was hit, or null
    virtual ControlObject* PaintMouseDown(Window, unsigned message, LPARAM place) = 0;
    virtual void PaintMouseMove(Window, unsigned message, LPARAM place) = 0;
    virtual void PaintMouseUp() = 0;
    virtual void PaintMouseDoubleClick() = 0;
    virtual void ShowContextMenu(ControlObject* pressed, Point screen) = 0;

private:
    bool modified = false;
};
