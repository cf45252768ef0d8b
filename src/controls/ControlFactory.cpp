/*
 * Turns a class reference into the ControlObject subclass that handles its kind. The first
 * overload builds the attribute block itself, from a default instance made by the runtime, and
 * hands it to the second, which picks the subclass by the type code in the block. That code alone
 * decides, except for a bare VisualControl, where the reference has a say as well. The new object
 * belongs to the caller, and null is an ordinary answer that callers have to expect.
 */
#include "controls/ControlFactory.h"

#include "controls/ApplicationObject.h"
#include "controls/ColumnObject.h"
#include "controls/ComputeObject.h"
#include "controls/ControlHost.h"
#include "controls/CustomClassObject.h"
#include "controls/DropDownListObject.h"
#include "controls/EditMaskObject.h"
#include "controls/FieldObject.h"
#include "controls/GraphObject.h"
#include "controls/GridsheetObject.h"
#include "controls/MenuItemObject.h"
#include "controls/NonVisualObject.h"
#include "controls/OleControlObject.h"
#include "controls/PaintedGridsheetObject.h"
#include "controls/PictureObject.h"
#include "controls/ScrollBarObject.h"
#include "controls/TabControlObject.h"
#include "controls/UserObjectObject.h"
#include "controls/VisualControl.h"
#include "controls/WindowObject.h"
#include "platform/development/Environment.h"
#include "platform/runtime/Instances.h"
#include "platform/runtime/controls/ControlWindows.h"

// Without an instance there are no attributes to read, so a failure to make one ends here as null.
// Otherwise the block filled from it goes to the other overload, which may still answer null for
// the kind.
std::unique_ptr<ControlObject> CreateControlObject(ControlHost& host, ClassRef ref)
{
    auto& runtime = host.services.GetService<Environment>()->runtime;
    auto const instance = vmCreateDefaultInstance(runtime, ref);
    return instance ? CreateControlObject(host, ref, vmFillAttributes(runtime, instance)) : nullptr;
}

std::unique_ptr<ControlObject> CreateControlObject(ControlHost& host, ClassRef ref, AttributeBlock block)
{
    // The block is moved into the object that is made, so its type code has to be read before
    // that. Here and in the default branch the code is looked at first and the move comes last.
    switch (block.typeCode) {
    case SystemType::DropDownListBox:
    case SystemType::DropDownPictureListBox:
        return std::make_unique<DropDownListObject>(host, ref, std::move(block));
    case SystemType::EditMask:
        return std::make_unique<EditMaskObject>(host, ref, std::move(block));
    case SystemType::Gridsheet:
        return std::make_unique<GridsheetObject>(host, ref, std::move(block));
    case SystemType::OleControl:
    case SystemType::OleCustomControl:
        return std::make_unique<OleControlObject>(host, ref, std::move(block));
    case SystemType::Picture:
    case SystemType::PictureHyperlink:
    case SystemType::PictureButton:
        return std::make_unique<PictureObject>(host, ref, std::move(block));
    case SystemType::Graph:
        return std::make_unique<GraphObject>(host, ref, std::move(block));
    case SystemType::HScrollBar:
    case SystemType::VScrollBar:
        return std::make_unique<ScrollBarObject>(host, ref, std::move(block));
    case SystemType::VisualControl: // its class is missing: a box with its name
        return ref.isDeveloper() ? std::make_unique<VisualControl>(host, ref, std::move(block)) : nullptr;
    case SystemType::UserObject:
        return std::make_unique<UserObjectObject>(host, ref, std::move(block));
    case SystemType::Tab:
        return std::make_unique<TabControlObject>(host, ref, std::move(block));
    // These kinds are answered here so that they do not reach the default branch, where the
    // catalogue would decide about them.
    case SystemType::GraphAxis:
    case SystemType::GraphTextLook:
        return nullptr;
    case SystemType::Window:
        return std::make_unique<WindowObject>(host, ref, std::move(block));
    case SystemType::GridsheetObject:
        return std::make_unique<PaintedGridsheetObject>(host, ref, std::move(block));
    case SystemType::GridsheetBand:
    case SystemType::GridsheetOther:
        return std::make_unique<VisualControl>(host, ref, std::move(block));
    case SystemType::GridsheetColumn:
        return std::make_unique<ColumnObject>(host, ref, std::move(block));
    case SystemType::GridsheetCompute:
        return std::make_unique<ComputeObject>(host, ref, std::move(block));
    case SystemType::GridsheetText:
    case SystemType::GridsheetPicture:
        return std::make_unique<FieldObject>(host, ref, std::move(block));
    case SystemType::Application:
        return std::make_unique<ApplicationObject>(host, ref, std::move(block));
    // The base class is enough for these: its CreateControlWindow makes no window and answers
    // false.
    case SystemType::FunctionObject:
    case SystemType::Structure:
        return std::make_unique<ControlObject>(host, ref, std::move(block));
    case SystemType::NonVisualObject:
        return std::make_unique<CustomClassObject>(host, ref, std::move(block));
    case SystemType::Menu:
    case SystemType::MenuCascade:
        return std::make_unique<MenuItemObject>(host, ref, std::move(block));
    // Kinds without a case of their own. The order matters: a placeable kind becomes a
    // VisualControl before its descent is looked at.
    default:
        if (auto const* const kind = FindSystemClass(block.typeCode); kind && kind->placeable)
            return std::make_unique<VisualControl>(host, ref, std::move(block));
        // Reached by built-in descendants of NonVisualObject. NonVisualObject itself has a case
        // above and becomes a CustomClassObject instead. A kind that is neither placeable nor a
        // descendant gives null.
        return DescendsFrom(block.typeCode, SystemType::NonVisualObject)
            ? std::make_unique<NonVisualObject>(host, ref, std::move(block))
            : nullptr;
    }
}
