/*
 * Builds the list of type names offered for a variable. The names of a fixed table of built-in
 * types come first, then those of the structures that the runtime lists for the entry, and one
 * sort mixes the two. Nothing is kept between calls, so a structure added since then shows up the
 * next time.
 */
#include "script/structures/TypeNames.h"

#include "platform/CodePage.h"
#include "platform/catalogue/Catalogue.h"
#include "platform/catalogue/TypeCodes.h"
#include "platform/runtime/Classes.h"

#include <algorithm>

// The order here does not reach the developer, since the names are sorted afterwards; a further
// type can stand anywhere.
static constexpr TypeCode offeredTypes[]
    = { SimpleType::Any, SimpleType::Blob, SimpleType::Boolean, SimpleType::Character, SystemType::CheckBox,
          SystemType::CommandButton, SystemType::DataStore, SystemType::Gridsheet, SimpleType::Date,
          SimpleType::DateTime, SystemType::DropDownPictureListBox, SimpleType::Decimal, SimpleType::Double,
          SystemType::DropDownListBox, SystemType::GridsheetChild, SystemType::EditMask, SystemType::Graph,
          SystemType::GroupBox, SystemType::HScrollBar, SimpleType::Integer, SystemType::Line,
          SystemType::ListBox, SystemType::ListView, SimpleType::Long, SimpleType::LongLong, SystemType::Menu,
          SystemType::MultiLineEdit, SystemType::OleControl, SystemType::Oval, SystemType::PictureButton,
          SystemType::PictureListBox, SystemType::Picture, SystemType::RadioButton, SimpleType::Real,
          SystemType::Rectangle, SystemType::RichTextEdit, SystemType::RoundRectangle,
          SystemType::SingleLineEdit, SystemType::StaticText, SimpleType::String, SystemType::Tab,
          SimpleType::Time, SystemType::Transaction, SystemType::TreeView, SimpleType::UnsignedInteger,
          SimpleType::UnsignedLong, SystemType::UserObject, SystemType::VScrollBar, SystemType::Window };

std::vector<std::string> ListOfferedTypes(Runtime& runtime, EntryId entry)
{
    std::vector<std::string> types;
    for (auto const type : offeredTypes)
        types.emplace_back(SystemTypeName(type));
    for (auto const& structure : vmListClassesOfKind(runtime, entry, SystemType::Structure))
        types.push_back(structure.name);
    // Sorted after both loops, so that structures stand among the built-in types. Equal names are
    // not merged.
    std::ranges::sort(types, NameOrder());
    return types;
}
