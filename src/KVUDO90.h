#pragma once

#include "platform/drawing/Handles.h"
#include "platform/libraries/EntryKinds.h"

#include <string>
#include <string_view>
#include <vector>

struct Environment; // platform/development/Environment.h
struct PainterOpenRequest; // platform/development/PainterOpenRequest.h
struct AttributeBlock; // platform/runtime/controls/AttributeBlock.h
struct LogFont; // platform/drawing/Fonts.h
struct MemberRow; // src/views/MemberListView.h
class ControlObject; // src/controls/ControlObject.h
class PainterRecord; // src/painted/PainterRecord.h
class StyleDefaults; // src/controls/StyleDefaults.h

// What KVUDO90 exports, for the programs that load it and for every floor of the library itself.
// Linux knows no ordinals: whoever looks a function up by its number finds it in the table of exports.
//
// A host opens the screen (platform/windows/desktop/DesktopFront.h), and on it the main window of its
// Environment (platform/system/frame/MainWindow.h), in which painters get their frames: shell/main.cpp does.
struct ExportedFunction {
    int ordinal; // 0 for a function that has a name only
    char const* name;
    void (*function)();
};

enum { PROCESS_DETACH = 0, PROCESS_ATTACH = 1 };

extern "C" {
extern ExportedFunction const KVUDO90_Exports[]; // ends with a null name

// Call it with PROCESS_ATTACH after loading the library and with PROCESS_DETACH before letting it go. Each
// host in a process does so for itself. False: a painter is still open, or there was no first call.
bool PaintersMain(int reason);

void WEP(int code);

// Opens a painter and gives its frame. None: there is no such library, function or menu, or no painter for
// it, or the main window or the first call of PaintersMain is missing. Without a request the developer is
// asked. The first argument is not used.
//
// The object comes with a message: a frame that finds none, or whose developer chooses none, closes itself
// then. Until the object is there, functions that need one do nothing; nor do they with a control that is
// gone or that another painter has.
//
// The PainterRecord that most functions want is sysGetWindowValue (platform/system/frame/PainterWindows.h) of
// any window of the painter. Its mainObject is the painted object, null until it is there, and GetChildren of
// each object leads to what lies on it.
Window KVWS_Create(int, int painterKind, int shellArgument, PainterOpenRequest const*, Environment&);

// Gives the painter the object of the request, with panes and surface, ready to be painted on. The developer
// is asked about unsaved changes first, and may keep the former object, as the painter does when the next one
// is not found or not free. A painter that has none in the end closes. False also while a dialog is open.
bool KVWS_CreatePaintSurface(PainterRecord&, PainterOpenRequest const&);
void KVWS_UtilSetCaption(PainterRecord const&); // of the frame, by its object

// Saves the object of a painter, and asks the developer for a name and a library when it has none yet or gets
// others. For a preview its classes in memory are only brought in line with it. False: it is not saved, and
// the developer knows why.
enum class SaveUnder : bool { sameName, newName };
enum class SaveFor : bool { preview, good };
bool KVWS_GroupSave(PainterRecord&, SaveUnder, SaveFor);

LRESULT KVWS_SurfaceProc(Window, unsigned message, WPARAM, LPARAM);

// The client area of a window whose block has the size of the whole, as it is saved.
Size KVWS_GetMainObjectSize(AttributeBlock const&);
// What a program that shows the document of an OLE control tells or asks; answers come back in the words.
// Nothing happens when the block is not that of a control on a surface.
struct OleNotification {
    std::intptr_t code, words[4];
};
void KVWS_SubOLENotify(OleNotification&, AttributeBlock const&);

void KVWS_UtilSelectOLE(PainterRecord&); // asks for a document and arms the tool that places it

void KVWS_ObjectInitFonts(StyleDefaults const&, ControlObject&); // the font of new controls

void KVWS_ObjectSubClass(PainterRecord&, ControlObject&); // its new window, and those within, belong to it
void KVWS_ObjectControlDelete(PainterRecord&, ControlObject&); // with all that lies in it, as a step to undo
ControlObject* KVWS_UtilObjectParent(PainterRecord&, ControlObject&); // null for the painted object

void KVWS_SelectObject(PainterRecord&, ControlObject&); // beside what is selected already
void KVWS_UtilSelectObject(PainterRecord&, ControlObject&, bool select);
void KVWS_UtilStatusReset(PainterRecord&); // the status panes tell what is selected
void KVWS_UtilSetCurrentAlign(PainterRecord&); // the style bar shows how texts are aligned

void KVWS_ScriptInvoke(PainterRecord&, ControlObject const&); // shows its script
// The order of events and functions in their lists: below 0, 0, above 0. Flags: 1 scripted ones come first,
// 2 own ones, before all else.
int KVWS_FunctionCompare(MemberRow const&, MemberRow const&, int flags);
// The context menu of a control, or of the painted object when none was pressed.
void KVWS_RightMouse(PainterRecord&, ControlObject* pressed, Point screen);

Style KVWS_SetGSStyle(PainterRecord const&, ControlObject const& gridsheet); // that its window has

// The dialog from whose list a new user object gets its ancestor; its parameter is the PainterRecord.
std::intptr_t PU_MainNewStdProc(Window dialog, unsigned message, WPARAM, LPARAM);
// The dialog about the face of a user object, with the same parameter.
std::intptr_t PU_MainStyleProc(Window dialog, unsigned message, WPARAM, LPARAM);
// Asks for the library that draws an external one. Empty: the developer changed his mind.
std::string PU_UtilGetDLLName(Environment&, Window owner, std::string_view path);
std::intptr_t PU_UtilGetDLLNameProc(Window, unsigned message, WPARAM, LPARAM); // leaves all to that dialog
// The next character for a compiler that reads that way. Ours takes whole texts: always 0, the end.
int PU_MainCompNextChar();
int PF_UtilCompileNextChar();
int DOZ_UpdateStructureGetChar();

// What lies in a painted Gridsheet. Places are pixels from the corner of its band; colours, fonts and numbers
// are those of the properties.
void PF_FormGSObjMove(PainterRecord&, ControlObject&, int x, int y);
void PF_FormGSObjResize(PainterRecord&, ControlObject&, Rect const&);
void PF_FormGSObjSetColor(PainterRecord&, ControlObject&, Colour text, Colour back);
void PF_FormGSObjSetAlignment(PainterRecord&, ControlObject&, int alignment);
void PF_FormGSObjSetBorder(PainterRecord&, ControlObject&, int border);
void PF_FormGSObjSetText(PainterRecord&, ControlObject&, char const*);
void PF_FormGSObjSetFont(PainterRecord&, ControlObject&, LogFont const&); // its height in points
void PF_FormGSObjSetFill(PainterRecord&, ControlObject&, int pattern, Colour);
void PF_FormGSObjSetLineStyle(PainterRecord&, ControlObject&, int style, int width);
int PF_FormGSObjSetPicture(
    PainterRecord&, ControlObject&, char const* file); // 1, or the kind when it is none
int PF_FormGSObjSetInvert(PainterRecord&, ControlObject&, bool); // the kind when it is no picture
int PF_FormGSObjGetEdit(PainterRecord&, ControlObject const&, bool& overridesEdit, bool& isRequired);
void PF_FormGSObjDelete(PainterRecord&, ControlObject&);
void PF_FormGSControlCreate(PainterRecord&, unsigned keys, LPARAM place); // with the tool that is armed
void PF_FormGSBringToTop(PainterRecord&, ControlObject&);
void PF_FormGSSendToBack(PainterRecord&, ControlObject&);
void PF_FormGSSetColor(PainterRecord&, ControlObject& gridsheet, Colour);
void PF_FormGSSetPointer(PainterRecord&, ControlObject& gridsheet, char const* pointer);
void PF_FormGSSetTabOrder(PainterRecord&); // numbers its columns anew
void PF_FormDDEPoke(PainterRecord&, char const* select); // another SELECT, or the first one
void KVWS_SurfaceInvalidateGSObj(PainterRecord&, ControlObject&); // it is drawn anew

// The dialog about a new form, with the PainterRecord as its parameter; what was chosen stands there.
std::intptr_t PF_MainNewProc(Window dialog, unsigned message, WPARAM, LPARAM);
// The dialog that joins the detail of a form to its master, with the same parameter.
std::intptr_t PF_StyleJoinProc(Window dialog, unsigned message, WPARAM, LPARAM);
// What a button of a form does, and the arguments of the call, with the same parameter.
std::intptr_t PF_DlgActionProc(Window dialog, unsigned message, WPARAM, LPARAM);
std::intptr_t PF_DlgParmProc(Window dialog, unsigned message, WPARAM, LPARAM);
// The Gridsheet that a control of a form shows
bool PF_FormGSLoad(
    PainterRecord&, ControlObject& control); // becomes an object of the painter, if it is there
void PF_FormGSFree(PainterRecord&, ControlObject& control); // and is let go, with its changes
bool PF_FormGSSave(PainterRecord&); // all of a form, without their window
void PF_FormGSResize(PainterRecord&); // a free one fills the window
void PF_FormGSSetCurrent(PainterRecord&, ControlObject& control); // commands mean it from now on
void PF_FormGSSetStyle(PainterRecord&); // opens the context menu of that one
int PF_FormGSSetAction(PainterRecord&); // asks for the action of the selected button
// Takes a window of a library into the list of styles, if its comment says that it is one.
bool PF_UtilFormStyleLoadEntry(char const* entry, char const* comment, PainterRecord&);

// Dialogs about a Gridsheet; each gets the PainterRecord as its parameter.
std::intptr_t PF_DlgColProc(Window, unsigned message, WPARAM, LPARAM); // 6140, a column of its SELECT
std::intptr_t PF_DlgGridHgtProc(Window, unsigned message, WPARAM, LPARAM); // 6141, height of a band
std::intptr_t PF_DlgGridTextProc(Window, unsigned message, WPARAM, LPARAM); // 6142, text of a heading
std::intptr_t PF_DlgMstDtlProc(
    Window, unsigned message, WPARAM, LPARAM); // 6144: 6 for the master, 7 for the detail
std::intptr_t PF_DlgUpdateProc(Window, unsigned message, WPARAM, LPARAM); // 6147, the table that it changes

// Reports show what is stored: they read the libraries anew, so unsaved changes of open painters are not in
// them.
struct PrintEntry {
    std::string library, name; // with its extension
};
using PrintEntryList = std::vector<PrintEntry>;
// Each entry begins on a page of its own. Answers 0, always.
int PW_Print(Environment&, Window parent, PrintEntryList const&, int copies);

// The object of a painter: 1 window, 2 menu, 3 user object, 4 application, 5 function.
void PW_DoPrintReport(Environment&, char const* name, char const* library, int painterKind, int copies);

// The directory of a library. 0: cancelled or failed
int PW_PrintLibrary(Environment&, Window parent, char const* library);

LRESULT PW_PrtQuitProc(Window, unsigned message, WPARAM, LPARAM); // of the window that cancels

// Takes the name into the list when it is one of those that have no type: pipelines, projects and queries.
void PW_PrintLibDirEnum(char const* entry, std::vector<std::string>& names);

LRESULT KV_WndProc(Window, unsigned message, WPARAM, LPARAM);
std::intptr_t KV_DialogBoxProc(Window dialog, unsigned message, WPARAM, LPARAM);
std::intptr_t KV_PropertyPageProc(Window page, unsigned message, WPARAM, LPARAM);

// Pages with the painter's options, for sheets of other programs, too. The PainterRecord is the value of
// each.
std::intptr_t KVWS_DlgOptionsProc(Window page, unsigned message, WPARAM, LPARAM);
std::intptr_t KVWS_DlgPrefixesProc(Window page, unsigned message, WPARAM, LPARAM);
std::intptr_t KVWS_DlgTBProc(Window page, unsigned message, WPARAM, LPARAM); // of the painted window
std::intptr_t KVWS_DlgCLDebugProc(Window page, unsigned message, WPARAM, LPARAM); // handles nothing
// 6103, a free name for what is pasted into a Gridsheet. Its parameter is a ClipNameRequest.
struct ClipNameRequest {
    PainterRecord& painter;
    EntryId entry; // in which it is declared
    std::string name; // that is taken, and then the one that was chosen
    std::string typeName; // of what is pasted: no name for it either
};
std::intptr_t KVWS_ClipNameDlgProc(Window dialog, unsigned message, WPARAM, LPARAM);
// May the painter's current object have that name? Otherwise the developer is told why not.
bool KVWS_DlgVerObjectNameCallBack(char const* name, PainterRecord&);
}
