/*
 * Builds the keyboard tables of the painters at compile time. Groups of keys that several painters
 * share are joined with each painter's own, and the result is listed under its KeysId in one
 * array, which painterAccelerators hands out. Keys for saving and printing stay out of the shared
 * groups, because the same key sends another command from painter to painter: Ctrl+S is FormSave
 * in one and MenuSave in another.
 */
#include "platform/development/CommandLists.h"
#include "platform/windows/Messages.h"
#include "resources/MenuIds.h"
#include "resources/PainterResources.h"

using namespace CommandId;

// The shell brings those of its Edit menu. These some painters have in common.
static constexpr auto scriptViewKeys = std::to_array<AcceleratorResource>({
    { FCONTROL, '1', DropControlList },
    { FCONTROL, '2', DropScriptList },
    { FCONTROL, '3', DropAncestorList },
    { FCONTROL, '4', ShowPrototype },
    { FCONTROL, '5', ShowErrors },
    { FCONTROL, '6', FocusPrototype },
    { FCONTROL, '7', FocusScript },
    { FCONTROL, '8', FocusErrors },
    { FSHIFT, VK_F1, ContextHelp },
});
static constexpr auto scriptKeys = std::to_array<AcceleratorResource>({
    { FCONTROL, 'L', ScriptCompile },
    { FCONTROL | FSHIFT, 'G', GoToLine },
});
// Kept apart from scriptKeys because the form painter takes this group without those, and the
// function painter takes those without this.
static constexpr auto objectKeys = std::to_array<AcceleratorResource>({ { FCONTROL, 'K', ScriptEdit } });
// Ctrl+W is part of this group, so form, user object and window tables don't add it again; the
// tables without this group each bring their own.
static constexpr auto surfaceKeys = std::to_array<AcceleratorResource>({
    { 0, VK_ESCAPE, Escape },
    { FCONTROL, 'B', StyleBold },
    { FCONTROL, 'I', StyleItalic },
    { FCONTROL, 'U', StyleUnderline },
    { FCONTROL, 'W', FileClose },
    { FCONTROL | FSHIFT, 'C', AlignTextCenter },
    { FCONTROL | FSHIFT, 'L', AlignTextLeft },
    { FCONTROL | FSHIFT, 'R', AlignTextRight },
});

// One painter each
static constexpr auto functionKeys = Join(scriptViewKeys, scriptKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'E', FocusEditor },
        { FCONTROL, 'P', FunctionPrint },
        { FCONTROL, 'S', FileSave },
        { FCONTROL, 'W', FileClose },
    }));
// Saving sends UserObjectSave, as for user objects and classes, while printing sends FilePrint, as
// for windows.
static constexpr auto applicationKeys = Join(scriptViewKeys, scriptKeys, objectKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', FilePrint },
        { FCONTROL, 'S', UserObjectSave },
        { FCONTROL, 'W', FileClose },
    }));
// Without scriptKeys there is no Ctrl+L or Ctrl+Shift+G here. Bold, italic and underline have a
// second command with Shift beside the plain one from surfaceKeys.
static constexpr auto formKeys = Join(scriptViewKeys, objectKeys, surfaceKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', FormPrint },
        { FCONTROL, 'R', FormRun },
        { FCONTROL, 'S', FormSave },
        { FCONTROL | FSHIFT, 'B', StyleBoldAlternate },
        { FCONTROL | FSHIFT, 'I', StyleItalicAlternate },
        { FCONTROL | FSHIFT, 'P', Preview },
        { FCONTROL | FSHIFT, 'U', StyleUnderlineAlternate },
    }));
static constexpr auto userObjectKeys = Join(scriptViewKeys, scriptKeys, objectKeys, surfaceKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', UserObjectPrint },
        { FCONTROL, 'S', UserObjectSave },
    }));
static constexpr auto windowKeys = Join(scriptViewKeys, scriptKeys, objectKeys, surfaceKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', FilePrint },
        { FCONTROL, 'S', FileSave },
        { FCONTROL | FSHIFT, 'P', Preview },
    }));
static constexpr auto menuKeys = Join(scriptViewKeys, scriptKeys, objectKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', MenuPrint },
        { FCONTROL, 'S', MenuSave },
        { FCONTROL, 'W', MenuClose },
    }));
static constexpr auto classKeys = Join(scriptViewKeys, scriptKeys, objectKeys,
    std::to_array<AcceleratorResource>({
        { FCONTROL, 'P', UserObjectPrint },
        { FCONTROL, 'S', UserObjectSave },
        { FCONTROL, 'W', FileClose },
    }));
// Takes none of the shared groups, so script and focus keys do nothing through this table.
static constexpr auto structureKeys = std::to_array<AcceleratorResource>({
    { FCONTROL, 'P', StructurePrint },
    { FCONTROL, 'S', StructureSave },
    { FCONTROL, 'W', StructureClose },
});

// A table needs a row here to be reached through the span; the order of rows differs from that of
// the tables above.
static constexpr AcceleratorTableResource tables[] = {
    { KeysId::Function, functionKeys },
    { KeysId::Application, applicationKeys },
    { KeysId::Form, formKeys },
    { KeysId::UserObject, userObjectKeys },
    { KeysId::Window, windowKeys },
    { KeysId::Menu, menuKeys },
    { KeysId::Structure, structureKeys },
    { KeysId::Class, classKeys },
};

// constinit demands that the span is set at compile time, so start-up code elsewhere can read it
// whatever the order of initialisation.
constinit std::span<AcceleratorTableResource const> const painterAccelerators = tables;
