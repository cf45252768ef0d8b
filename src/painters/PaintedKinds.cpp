/*
 * Describes, as constant rows, the kinds of object a painter can edit, and gathers the rows in one
 * span that is searched when a painter is opened. A row joins texts, menus, command groups, views
 * with their first arrangement, a source writer and the steps around opening and saving. Its
 * makePainter builds the painter, either as a class of its own or as the plain layout painter that
 * works from the row alone. Command and view lists are built up from shared arrays, so a change to
 * one of those reaches several kinds.
 */
#include "painters/PaintedKinds.h"

#include "KVUDO90.h"
#include "controls/WindowRules.h"
#include "painted/MessageBoxes.h"
#include "painters/ApplicationPainter.h"
#include "painters/ApplicationText.h"
#include "painters/CommandGroups.h"
#include "painters/FormPainter.h"
#include "painters/FunctionPainter.h"
#include "painters/GridsheetPainter.h"
#include "painters/KindBars.h"
#include "painters/MenuPainter.h"
#include "painters/StructureSource.h"
#include "painters/UserObjectPainter.h"
#include "platform/catalogue/PropertyWords.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/development/CommandLists.h"
#include "platform/development/ViewCodes.h"
#include "resources/MenuIds.h"
#include "resources/TextIds.h"
#include "surface/gridsheets/FormGridsheets.h"
#include "surface/opening/DuplicateNames.h"
#include "surface/saving/MenuSource.h"
#include "surface/saving/SourceText.h"

namespace {

// Every row below starts from these six groups, directly or through a joined list, so a group
// added here reaches all kinds of painter.
constexpr std::array usualCommands { &saveCommands, &printCommands, &scriptCommands, &assistantCommands,
    &optionsCommand, &previewCommands };
// For objects without a face: the class group takes the place of the surface and style groups.
constexpr auto classKindCommands = Join(usualCommands, std::array { &classCommands });
constexpr auto surfaceKindCommands = Join(usualCommands, std::array { &surfaceCommands, &styleCommands });
// Builds on the surface list, not on the usual one: 6 usual groups, 2 for surfaces and 1 for
// gridsheets make 9. Forms and gridsheets thus keep the surface and style commands.
constexpr auto gridsheetKindCommands = Join(surfaceKindCommands, std::array { &gridsheetCommands });

// Shared by windows, both sorts of user object, forms and gridsheets. A change to the writer or to
// its word affects all five.
constexpr KindSource ofSurface { GenerateSource, "Window" };

// Each pair sets a command number of the kind's own, on the left, beside the common number on the
// right. The application row uses this table too, besides both user object rows.
constexpr OwnCommand ofUserObjects[] = {
    { CommandId::UserObjectNew, CommandId::FileNew },
    { CommandId::UserObjectSave, CommandId::FileSave },
    { CommandId::UserObjectSaveAs, CommandId::FileSaveAs },
    { CommandId::UserObjectPrint, CommandId::FilePrint },
};
// Serves forms and gridsheets alike. There is no pair for FileNew or FileOpen, as these kinds have
// no numbers of their own for them.
constexpr OwnCommand ofForms[] = {
    { CommandId::FormSave, CommandId::FileSave },
    { CommandId::FormSaveAs, CommandId::FileSaveAs },
    { CommandId::FormPrint, CommandId::FilePrint },
};
// Saving has no pair here, though saving under another name has. Options does have one, unlike in
// the other tables.
constexpr OwnCommand ofFunctions[] = {
    { CommandId::FunctionNew, CommandId::FileNew },
    { CommandId::FunctionOpen, CommandId::FileOpen },
    { CommandId::FunctionSaveAs, CommandId::FileSaveAs },
    { CommandId::FunctionPrint, CommandId::FilePrint },
    { CommandId::FunctionOptions, CommandId::Options },
    { CommandId::ListedClose, CommandId::FileClose },
};
// Two numbers on the left may lead to the same one on the right: MenuItemDelete and ListedDelete
// both stand beside EditDelete. So the table reads from left to right only; EditDelete alone
// doesn't tell which of the two was chosen.
constexpr OwnCommand ofMenus[] = {
    { CommandId::MenuSave, CommandId::FileSave },
    { CommandId::MenuSaveAs, CommandId::FileSaveAs },
    { CommandId::MenuPrint, CommandId::FilePrint },
    { CommandId::MenuClose, CommandId::FileClose },
    { CommandId::MenuItemDelete, CommandId::EditDelete },
    { CommandId::ListedDelete, CommandId::EditDelete },
    { CommandId::ListedCopy, CommandId::EditCopy },
};
// The longest of these tables: besides the file commands, the structure painter has its own
// numbers for Undo, Cut, Copy and Paste.
constexpr OwnCommand ofStructures[] = {
    { CommandId::StructureNew, CommandId::FileNew },
    { CommandId::StructureOpen, CommandId::FileOpen },
    { CommandId::StructureSave, CommandId::FileSave },
    { CommandId::StructureSaveAs, CommandId::FileSaveAs },
    { CommandId::StructurePrint, CommandId::FilePrint },
    { CommandId::StructureClose, CommandId::FileClose },
    { CommandId::StructureUndo, CommandId::EditUndo },
    { CommandId::StructureCut, CommandId::EditCut },
    { CommandId::StructureCopy, CommandId::EditCopy },
    { CommandId::StructurePaste, CommandId::EditPaste },
};
constexpr ReturnCommand fromFunctions[] = { { 0, CommandId::FunctionClose } };
constexpr ReturnCommand fromStructures[] = {
    { PainterKind::Window, CommandId::ReturnToWindow },
    { PainterKind::Menu, CommandId::ReturnToMenu },
    { ObjectKind::Function, CommandId::ReturnToFunction },
    { PainterKind::UserObject, CommandId::ReturnToUserObject },
    { 0, CommandId::StructureClose },
};

// For forms and gridsheets. Neither list of codes here nor the arrangement in their rows has a
// script view.
constexpr char const* layoutViews[] = { ViewCode::layout, ViewCode::controlList, ViewCode::properties };
constexpr char const* scriptViews[] = { ViewCode::script, ViewCode::declarations };
// The seven views common to all objects with scripts and lists. The three lists below add to it:
// objectViews has 8 codes, layoutAndScripts 10 and menuViews 9.
constexpr std::array scriptsAndLists { ViewCode::script, ViewCode::declarations, ViewCode::structure,
    ViewCode::eventList, ViewCode::functionList, ViewCode::structureList, ViewCode::properties };
constexpr auto objectViews = Join(scriptsAndLists, std::array { ViewCode::nonVisualObjects });
// Adds to objectViews, so windows and visual user objects also get the list of nonvisual objects.
constexpr auto layoutAndScripts = Join(objectViews, std::array { ViewCode::layout, ViewCode::controlList });
constexpr auto menuViews = Join(scriptsAndLists, std::array { ViewCode::menuTree, ViewCode::menuBar });
constexpr char const* structureViews[] = { ViewCode::structure };

// Goes with layoutAndScripts in the rows for windows and visual user objects. The two literals
// join into one string with nothing between them, so splitting them elsewhere must neither add nor
// drop a character.
constexpr char firstWithLayout[] = "KVTV{0 KVTB{1 WSL{0 }WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }"
                                   "WSV{0 40%40%20 33 33 0 2 1}0 }70 KVTB{1 KVPL{0 0}WSCL{0 }WSNC{0 }0 }30 }";
// Goes with objectViews, which has no layout view, in the rows for classes and applications.
constexpr char firstOfScripts[] = "KVTV{0 KVTB{1 WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }"
                                  "WSV{0 40%40%20 33 33 0 2 1}0 }70 KVTB{1 KVPL{0 0}WSNC{0 }0 }30 }";

// Gives each painter class a plain function with the same signature, so that a row can hold its
// address as a constant. The class must be constructible from the environment and the start alone.
// No row is handed over: UserObjectPainter serves two rows and learns nothing here of which one
// made it, beyond what the start holds.
template<class Painter>
Ref<PainterFrameBase> Make(Environment& environment, PainterStart start)
{
    return std::make_shared<Painter>(environment, std::move(start));
}

// All that differs stands in the kind's row.
template<PaintedKind const& kind>
Ref<PainterFrameBase> MakePlain(Environment& environment, PainterStart start)
{
    // The painter gets the row itself, not a copy. A reference used as a template argument must
    // name an object with static storage, so the row outlives the painters made from it.
    return std::make_shared<LayoutPainterBase>(environment, kind, std::move(start));
}

// A window that holds others must have one.
bool HasNeededMenu(PainterRecord& painter)
{
    // The painter must have its main object by now; it is used here without a test.
    auto const& window = *painter.mainObject;
    // Other windows pass at once, whatever their menu. A frame passes when its MenuName holds any
    // text, whether or not such a menu exists; only a frame with an empty name gets the message
    // and a false answer.
    if (!IsMdiFrame(window.GetAttributes()) || !window.GetPropertyText(Property::MenuName).empty())
        return true;
    ShowMessageBox(painter, MB_ICONEXCLAMATION, TextId::MdiFrameNeedsMenu);
    return false;
}

// The names come first. If they fail, the menu isn't looked at, and its message doesn't appear on
// top of that failure.
bool CanSaveWindow(PainterRecord& painter) { return HasClearNames(painter) && HasNeededMenu(painter); }

}

// A constexpr object at this level would be visible in this source alone; the extern declaration
// in PaintedKinds.h, included above, makes it shared. The row can name itself in makePainter
// because its name is already known there. Windows need no painter class of their own: what sets
// them apart when saving is CanSaveWindow. The texts stand by position, in the order caption,
// name, opening, saving, open elsewhere, untitled prefix, so a swapped pair shows up only as a
// wrong text.
constexpr PaintedKind windowKind {
    .entryKind = EntryKind::window,
    .type = SystemType::Window,
    .base = SystemType::Window,
    .scriptKind = ScriptPainter::Window,
    .texts = { TextId::WindowCaption, TextId::WindowName, TextId::OpeningWindow, TextId::SavingWindow,
        TextId::WindowIsOpen, TextId::UntitledWindowPrefix },
    .frame = { .menu = MenuId::WindowFile,
        .shortcutMenu = MenuId::ShortcutsAndStyles,
        .accelerators = KeysId::Window,
        .painterType = PainterType::Window,
        .icon = PainterIcon::Window },
    .contextMenu = MenuId::PaintedObject,
    .bars = windowBars,
    .commands = surfaceKindCommands,
    .views = { layoutAndScripts, "Window", firstWithLayout },
    .makePainter = MakePlain<windowKind>,
    .source = ofSurface,
    .steps = { .beforeSaving = CanSaveWindow },
};

// Here type and base differ: the object is a UserObject, but its base is VisualControl. The entry
// kind is the same as that of classKind, so it can't tell the two apart; the type can.
// MakeExternal runs once the object has been opened, and HasClearNames decides before saving.
constexpr PaintedKind userObjectKind {
    .entryKind = EntryKind::userObject,
    .type = SystemType::UserObject,
    .base = SystemType::VisualControl,
    .scriptKind = ScriptPainter::UserObject,
    .texts = { TextId::UserObjectCaption, TextId::UserObjectName, TextId::OpeningUserObject,
        TextId::SavingUserObject, TextId::UserObjectIsOpen, TextId::UntitledUserObjectPrefix },
    .frame = { .menu = MenuId::UserObjectFile,
        .shortcutMenu = MenuId::ShortcutsAndStyles,
        .accelerators = KeysId::UserObject,
        .painterType = PainterType::UserObject,
        .icon = PainterIcon::UserObject },
    .contextMenu = MenuId::PaintedObject,
    .bars = visualObjectBars,
    .commands = surfaceKindCommands,
    .ownCommands = ofUserObjects,
    .views = { layoutAndScripts, "UserObject", firstWithLayout },
    .makePainter = Make<UserObjectPainter>,
    .source = ofSurface,
    .steps = { .afterOpening = MakeExternal, .beforeSaving = HasClearNames },
};

// Shares the texts, the own commands and the painter class with userObjectKind. It differs in its
// type, menus, bars and command groups, and in having no layout view, which is why it starts with
// firstOfScripts. It sets no steps.
constexpr PaintedKind classKind {
    .entryKind = EntryKind::userObject,
    .type = SystemType::NonVisualObject,
    .base = SystemType::NonVisualObject,
    .scriptKind = ScriptPainter::UserObject,
    .texts = { TextId::UserObjectCaption, TextId::UserObjectName, TextId::OpeningUserObject,
        TextId::SavingUserObject, TextId::UserObjectIsOpen, TextId::UntitledUserObjectPrefix },
    .frame = { .menu = MenuId::CustomClassFile,
        .shortcutMenu = MenuId::Shortcuts,
        .accelerators = KeysId::Class,
        .painterType = PainterType::NonVisualObject,
        .icon = PainterIcon::UserObject },
    .contextMenu = MenuId::NonVisualObject,
    .bars = scriptObjectBars,
    .commands = classKindCommands,
    .ownCommands = ofUserObjects,
    .views = { objectViews, "UserObjectNV", firstOfScripts },
    .makePainter = Make<UserObjectPainter>,
    .source = ofSurface,
};

// Gives five texts and leaves out the untitled prefix. The source has a writer of its own but the
// same word as ofSurface. An application also has a record besides its source:
// ReadApplicationRecord takes part after opening and WriteRecordOfApplication when saving, so a
// change to one usually concerns the other.
constexpr PaintedKind applicationKind {
    .entryKind = EntryKind::application,
    .type = SystemType::Application,
    .base = SystemType::Application,
    .scriptKind = ScriptPainter::Application,
    .texts = { TextId::ApplicationCaption, TextId::ApplicationName, TextId::OpeningApplication,
        TextId::SavingApplication, TextId::ApplicationIsOpen },
    .frame = { .menu = MenuId::ApplicationFile,
        .shortcutMenu = MenuId::Shortcuts,
        .accelerators = KeysId::Application,
        .painterType = PainterType::Application,
        .icon = PainterIcon::Application },
    .contextMenu = MenuId::NonVisualObject,
    .bars = scriptObjectBars,
    .commands = usualCommands,
    .ownCommands = ofUserObjects,
    .views = { objectViews, "Application", firstOfScripts },
    .makePainter = Make<ApplicationPainter>,
    .source = { WriteApplicationText, "Window" },
    .steps = { .afterOpening = ReadApplicationRecord,
        .followName = NameApplication,
        .writeRecord = WriteRecordOfApplication,
        .afterSaving = MakePaintedApplicationCurrent },
};

// The texts are named here, because some fields between or after the first six would otherwise
// have to be counted. Named fields must stay in the order of their declaration, or this doesn't
// compile. This is the one row that gives its source a third part, three line breaks, and that
// sets namesSystemAncestor.
constexpr PaintedKind menuKind {
    .entryKind = EntryKind::menu,
    .type = SystemType::Menu,
    .base = SystemType::Menu,
    .scriptKind = ScriptPainter::Menu,
    .texts = { .caption = TextId::MenuCaption,
        .name = TextId::MenuName,
        .opening = TextId::OpeningMenu,
        .saving = TextId::SavingMenu,
        .isOpenElsewhere = TextId::MenuIsOpen,
        .untitledPrefix = TextId::UntitledMenuPrefix,
        .addStep = TextId::MenuItemAddStep,
        .deleteStep = TextId::MenuItemDeleteStep,
        .inheritFailed = TextId::MenuInheritFailed,
        .saveFailed = TextId::MenuSaveFailed,
        .namedLikePart = TextId::NamedLikeMenuItem },
    .frame = { .menu = MenuId::MenuFile,
        .shortcutMenu = MenuId::Shortcuts,
        .accelerators = KeysId::Menu,
        .painterType = PainterType::Menu,
        .icon = PainterIcon::Menu },
    .contextMenu = MenuId::TreeMenuItem,
    .bars = menuBars,
    .commands = usualCommands,
    .ownCommands = ofMenus,
    .views = { menuViews, "Menu",
        "KVTV{0 KVTR{0 KVTV{0 WSTM{1 }30 WSBM{0 }70 }70 "
        "KVTB{1 WSS{0 40%40%20 33 33 0 0 1}WSEL{0 }WSFL{0 }0 }30 }70 KVPL{1 0}30 }" },
    .makePainter = Make<MenuPainter>,
    .source = { GenerateMenuSource, "Menu", "\r\n\r\n\r\n" },
    .steps = { .beforeSaving = HasClearNames },
    .namesSystemAncestor = true,
};

// Type and base are those of a window, so neither tells a form from one; entryKind and isForm do.
// PainterFactory.cpp accepts the inheritForm action for a kind with isForm and for no other.
// OpenGridsheets runs after the form itself has been opened.
constexpr PaintedKind formKind {
    .entryKind = EntryKind::form,
    .type = SystemType::Window,
    .base = SystemType::Window,
    .scriptKind = ScriptPainter::Form,
    .texts = { TextId::FormCaption, TextId::FormName, TextId::OpeningForm, TextId::SavingForm,
        TextId::FormIsOpen, TextId::UntitledWindowPrefix },
    .frame = { .menu = MenuId::FormFile,
        .shortcutMenu = MenuId::ShortcutsAndStyles,
        .accelerators = KeysId::Form,
        .painterType = PainterType::Form,
        .icon = PainterIcon::Form },
    .bars = formBars,
    .commands = gridsheetKindCommands,
    .ownCommands = ofForms,
    .views = { layoutViews, "Form", "KVTV{0 KVTR{0 WSL{0 }100 }70 KVPL{0 0}30 }" },
    .makePainter = Make<FormPainter>,
    .source = ofSurface,
    .steps = { .afterOpening = OpenGridsheets,
        .beforeSaving =
            [](PainterRecord& painter) {
                // Runs before the source is written, so that the names set here can go into it.
                NameShownGridsheets(painter);
                // The step must say whether saving may go on. Naming has no say in that, so it
                // never holds saving up.
                return true;
            } },
    .isForm = true,
};

// Borrows the menu, the keys, the icon and the own commands of the form, so changes to those show
// in both painters. The painter type, bars and first arrangement are its own. It has no
// scriptKind, and without isForm it can't be opened by inheritForm.
constexpr PaintedKind gridsheetKind {
    .entryKind = EntryKind::gridsheet,
    .type = SystemType::GridsheetObject,
    .base = SystemType::GridsheetObject,
    .texts = { TextId::GridsheetCaption, TextId::GridsheetName, TextId::OpeningGridsheet,
        TextId::SavingGridsheet, TextId::GridsheetIsOpen, TextId::UntitledUserObjectPrefix },
    .frame = { .menu = MenuId::FormFile,
        .shortcutMenu = MenuId::ShortcutsAndStyles,
        .accelerators = KeysId::Form,
        .painterType = PainterType::Gridsheet,
        .icon = PainterIcon::Form },
    .contextMenu = MenuId::GridsheetOfForm,
    .bars = gridsheetBars,
    .commands = gridsheetKindCommands,
    .ownCommands = ofForms,
    .views = { layoutViews, "Gridsheet", "KVTV{0 KVTR{0 WSL{0 }100 }70 KVTB{1 KVPL{0 0}WSCL{0 }0 }30 }" },
    .makePainter = Make<GridsheetPainter>,
    .source = ofSurface,
    .steps = { .afterOpening = MakeBands },
};

// Has the fullest set of steps: HasFunction can stop saving, while title, proposed name and
// completeness are each asked of a function of their own. The source names a writer and no word.
// Only this row and structureKind set beforeAction; here changes may stay.
constexpr PaintedKind functionKind {
    .entryKind = EntryKind::function,
    .type = SystemType::FunctionObject,
    .base = SystemType::FunctionObject,
    .scriptKind = ScriptPainter::Function,
    .texts = { .caption = TextId::FunctionCaption,
        .name = TextId::FunctionName,
        .opening = TextId::OpeningFunction,
        .saving = TextId::SavingFunction,
        .isOpenElsewhere = TextId::FunctionIsOpen,
        .untitledPrefix = TextId::UntitledUserObjectPrefix,
        .saveFailed = TextId::FunctionSaveFailed,
        .notInPath = TextId::LibraryNotInPath },
    .frame = { .menu = MenuId::FunctionFile,
        .shortcutMenu = MenuId::Shortcuts,
        .accelerators = KeysId::Function,
        .painterType = PainterType::Function,
        .icon = PainterIcon::Function },
    .bars = functionBars,
    .commands = usualCommands,
    .ownCommands = ofFunctions,
    .returnCommands = fromFunctions,
    .views = { scriptViews, "Function",
        "KVTR{0 KVTB{1 WSS{0 40%40%20 33 33 1 0 1}WSV{0 40%40%20 33 33 0 2 1}0 }100 }" },
    .makePainter = Make<FunctionPainter>,
    .source = { WriteFunctionSource },
    .steps = { .beforeSaving = HasFunction,
        .followName = NameFunction,
        .describe = GetFunctionTitle,
        .proposeName = GetFunctionName,
        .isIncomplete = LacksFunction },
    .beforeAction = Changes::mayStay,
};

// The plain painter is enough, with a single view and no steps. There is neither a scriptKind nor
// a shortcut menu. Its beforeAction is mayBeLost, the same value with which
// KVWS_CreatePaintSurface asks about saving.
constexpr PaintedKind structureKind {
    .entryKind = EntryKind::structure,
    .type = SystemType::Structure,
    .base = SystemType::Structure,
    .texts = { .caption = TextId::StructureCaption,
        .name = TextId::StructureName,
        .opening = TextId::OpeningStructure,
        .saving = TextId::SavingStructure,
        .isOpenElsewhere = TextId::StructureIsOpen,
        .untitledPrefix = TextId::UntitledUserObjectPrefix,
        .saveFailed = TextId::StructureSaveFailed,
        .saveToPrint = TextId::SaveStructureToPrint },
    .frame = { .menu = MenuId::StructureFile,
        .accelerators = KeysId::Structure,
        .painterType = PainterType::Structure,
        .icon = PainterIcon::Structure },
    .bars = structureBars,
    .commands = usualCommands,
    .ownCommands = ofStructures,
    .returnCommands = fromStructures,
    .views = { structureViews, "Structure", "KVTV{0 WSX{0 }100}" },
    .makePainter = MakePlain<structureKind>,
    .source = { WriteStructureSource },
    .beforeAction = Changes::mayBeLost,
};

// A new kind needs a row, a declaration in PaintedKinds.h and a place here; without the last,
// KVWS_Create doesn't find it. The order counts for a search that stops at the first match:
// userObjectKind and classKind have the same entry kind, and userObjectKind comes first.
static constexpr PaintedKind const* allKinds[] = { &windowKind, &userObjectKind, &classKind, &applicationKind,
    &menuKind, &formKind, &gridsheetKind, &functionKind, &structureKind };
// The span only points to the array, which must therefore be static. As constinit it is filled
// before any code runs, so initialisers in other sources may already read it.
constinit std::span<PaintedKind const* const> const paintedKinds = allKinds;
