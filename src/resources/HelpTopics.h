#pragma once

// What the Help buttons of dialogs and pages lead to.
namespace HelpTopic {
enum Code {
    PainterOptions = 42,
    FormAction = 44,
    SelectColumn = 46,
    DetailHeight = 48,
    HeaderHeight = 49,
    FieldText = 50,
    MasterOrDetail = 51,
    Criteria = 52,
    UpdateTable = 53,
    GenerationOptions = 54,
    NewForm = 55,
    FormRelation = 56,
    MenuItemName = 93,
    ExternalObject = 158,
    ExternalSize = 159,
    StandardTypes = 210,
    PastedName = 213,
    ToolBarOptions = 251,
    MenuOptions = 287,
    FirstPrefixes = 288,
    SecondPrefixes = 289,
    CompletionOptions = 371,
    VariableTypes = 516,
};
}
