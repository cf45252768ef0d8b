#include "surface/DefaultNames.h"

#include "platform/development/Environment.h"
#include "platform/runtime/Catalogue.h"
#include "platform/runtime/Classes.h"
#include "platform/runtime/ReservedWords.h"
#include "platform/runtime/TypeCodes.h"
#include "platform/system/Settings.h"
#include "platform/windows/Resources.h"
#include "surface/PainterRecord.h"

#include <utility>

namespace {

// Other kinds have the name of their class, and "_".
constexpr std::pair<TypeCode, int> prefixTexts[] = {
    { SystemType::FunctionObject, 50255 },
    { SystemType::UserObject, 50290 },
    { SystemType::Gridsheet, 50262 },
    { SystemType::Picture, 50276 },
    { SystemType::StaticText, 50286 },
    { SystemType::CheckBox, 50258 },
    { SystemType::CommandButton, 50257 },
    { SystemType::DropDownListBox, 50259 },
    { SystemType::DropDownPictureListBox, 50260 },
    { SystemType::Graph, 50266 },
    { SystemType::GroupBox, 50265 },
    { SystemType::HProgressBar, 51354 },
    { SystemType::HScrollBar, 50267 },
    { SystemType::HTrackBar, 51356 },
    { SystemType::Line, 50270 },
    { SystemType::ListBox, 50269 },
    { SystemType::PictureListBox, 50278 },
    { SystemType::ListView, 50271 },
    { SystemType::MultiLineEdit, 50272 },
    { SystemType::Oval, 50274 },
    { SystemType::OleControl, 50273 },
    { SystemType::OleCustomControl, 50273 },
    { SystemType::RadioButton, 50281 },
    { SystemType::Rectangle, 50282 },
    { SystemType::RichTextEdit, 50284 },
    { SystemType::RoundRectangle, 50283 },
    { SystemType::SingleLineEdit, 50285 },
    { SystemType::StaticHyperlink, 51352 },
    { SystemType::Tab, 50287 },
    { SystemType::TreeView, 50288 },
    { SystemType::VProgressBar, 51355 },
    { SystemType::VScrollBar, 50291 },
    { SystemType::VTrackBar, 51357 },
    { SystemType::EditMask, 50263 },
    { SystemType::PictureButton, 50275 },
    { SystemType::PictureHyperlink, 51353 },
};

std::string StandardPrefix(TypeCode type, std::string const& className)
{
    auto const found = std::ranges::find(prefixTexts, type, &std::pair<TypeCode, int>::first);
    return found == std::end(prefixTexts) ? className + "_" : LoadString(found->second);
}

}

std::string DefaultNames::Make(std::string const& key, std::string const& standardPrefix)
{
    auto& environment = painter.environment;
    auto prefix = sysGetSettingString(environment, "Window", key, "");
    if (!libIsUsableName(prefix + "1"))
        prefix = standardPrefix;
    for (int& number = lastNumbers[prefix];;)
        if (auto name = prefix + std::to_string(++number);
            !vmFindObject(environment.runtime, painter.entry, name))
            return name;
}

std::string DefaultNames::OfControl(TypeCode type)
{
    std::string const className(SystemTypeName(type));
    return Make(className, StandardPrefix(type, className));
}

std::string DefaultNames::OfTabPage() { return Make(LoadString(50884), LoadString(50289)); }
