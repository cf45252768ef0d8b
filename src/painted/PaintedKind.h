#pragma once

#include "platform/Ref.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/ViewCodes.h"
#include "platform/drawing/Handles.h"
#include "platform/libraries/EntryKinds.h"

#include <span>
#include <string>
#include <vector>

class Library;
class PainterFrameBase;
class PainterRecord;
struct CommandGroup;
struct Environment;
struct PainterOpenRequest;
struct PainterStart;
struct WrittenPiece;

struct KindTexts {
    TextId caption; // of the painter's frame: "%s - Window"
    TextId name; // "Window"
    TextId opening, saving; // for the status line
    TextId isOpenElsewhere;
    // Of the name that an object has until it is saved; none: others make new ones.
    TextId untitledPrefix = {};
    TextId addStep = {}, deleteStep = {}; // as Undo names them; none: those of controls
    TextId inheritFailed = {}, saveFailed = {}; // none: the usual one
    TextId namedLikePart = {}; // what lies in the object has the name; none: such a name is only invalid
    TextId saveToPrint = {}; // none: the usual question about changes
    // Before what is used by its name alone is saved in a library that is not searched. None: nobody asks.
    TextId notInPath = {};
};

// What the painter's frame is made with.
struct KindFrame {
    int menu, shortcutMenu, accelerators;
    int painterType; // by which the shell finds a painter
    int icon;
};

// The tool bars, and all commands that can be put there.
struct KindBars {
    std::span<int const> tools, scripts = {}, layout = {}, style = {};
    std::span<int const> all = {};
};

// For some commands that all painters know, a kind has numbers of its own. Whoever serves commands, or tells
// their states, knows the standard ones only.
struct OwnCommand {
    int own, standard;
};

// Leads back to the painter that asked for this one, by that painter's number. 0: nobody asked, or another.
struct ReturnCommand {
    int opener, command;
};

// Each kind keeps its own layout from one painter to the next.
struct KindViews {
    std::span<char const* const> codes; // of all that make sense for it, see ViewCode
    char const* key; // names the layout in the settings
    char const* firstLayout; // as LayoutManager.h tells

    bool Has(std::string_view code) const;
};

// Why somebody asks about changes that are not saved.
enum class Changes : std::uint8_t {
    mayBeLost,
    mayStay, // the same without Cancel
    mustBeSaved,
    mustBePrinted,
};

// What a kind does of its own when its object is opened and saved.
struct KindSteps {
    // The object is there, its views come next. False: it counts as one that cannot be read.
    bool (*afterOpening)(PainterRecord&, PainterOpenRequest const&) = nullptr;
    // Also before a preview. False: it must not be saved, and the developer has been told why.
    bool (*beforeSaving)(PainterRecord&) = nullptr;
    // The entry may have got another name than the object in it. False: it cannot have that one.
    bool (*followName)(PainterRecord&) = nullptr;
    std::string (*writeRecord)(PainterRecord&) = nullptr; // for an entry beside the text
    void (*afterSaving)(PainterRecord&) = nullptr;
    // What the caption tells in place of the name, and the name that an untitled object has already.
    std::string (*describe)(PainterRecord const&) = nullptr;
    std::string (*proposeName)(PainterRecord const&) = nullptr;
    bool (*isIncomplete)(PainterRecord const&) = nullptr; // and cannot be saved, only given up
};

struct KindSource {
    std::vector<WrittenPiece> (*write)(PainterRecord const&);
    char const* section = nullptr; // of the settings, which can name a file for a copy of each piece
    char const* behindPiece = ""; // in that copy
};

// What tells one kind of painted object from the others; the rest they have in common. The rows stand in
// painters/PaintedKinds.cpp.
struct PaintedKind {
    EntryKind entryKind;
    TypeCode type; // the system class from which a new object descends
    TypeCode base; // from which all of them descend
    int scriptKind; // in ScriptLocation
    KindTexts texts;
    KindFrame frame;
    int contextMenu; // of the painted object
    KindBars const& bars;
    std::span<CommandGroup const* const> commands;
    std::span<OwnCommand const> ownCommands = {};
    std::span<ReturnCommand const> returnCommands = {}; // the last one has the opener 0
    KindViews views;
    Ref<PainterFrameBase> (*makePainter)(Environment&, PainterStart); // of this kind, without a window yet
    KindSource source;
    KindSteps steps = {};
    bool namesSystemAncestor = false; // in the caption, not only a developer's
    Changes beforeAction = Changes::mustBeSaved; // of the shell
    bool isForm = false; // what is drawn on it lies in Gridsheets

    bool HasSurface() const { return views.Has(ViewCode::layout); }
    EntryKindRow const& Entry() const { return RowOf(entryKind); }
    std::string AddStep() const; // as Undo names it
    std::string DeleteStep() const;
    int StandardCommand(int own) const; // the command itself when it stands for no other one
};
