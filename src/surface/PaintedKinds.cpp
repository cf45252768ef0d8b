/*
 * Holds one constant record for each kind of painted object and picks it by kind code. The records
 * live as long as the program, so callers may keep the reference.
 */
#include "surface/PaintedKinds.h"

#include "platform/runtime/TypeCodes.h"
#include "resources/TextIds.h"
#include "surface/PainterRecord.h"

namespace {

// The values stand in the order of the fields in PaintedKind; several neighbours are of type
// TextId, so the compiler would not notice two that are swapped.
constexpr PaintedKind userObject { SystemType::UserObject, EntryKind::userObject, TextId::UserObjectCaption,
    TextId::UserObjectName, TextId::OpeningUserObject, TextId::SavingUserObject, TextId::UserObjectIsOpen,
    TextId::UntitledUserObjectPrefix, ".udo" };
constexpr PaintedKind window { SystemType::Window, EntryKind::window, TextId::WindowCaption,
    TextId::WindowName, TextId::OpeningWindow, TextId::SavingWindow, TextId::WindowIsOpen,
    TextId::UntitledWindowPrefix, ".win" };
// A form has the system type, untitled prefix and data extension of a window; its entry kind and
// other texts are its own.
constexpr PaintedKind form { SystemType::Window, EntryKind::form, TextId::FormCaption, TextId::FormName,
    TextId::OpeningForm, TextId::SavingForm, TextId::FormIsOpen, TextId::UntitledWindowPrefix, ".win" };
constexpr PaintedKind application { SystemType::Application, EntryKind::application,
    TextId::ApplicationCaption, TextId::ApplicationName, TextId::OpeningApplication,
    TextId::SavingApplication, TextId::ApplicationIsOpen, TextId::UntitledWindowPrefix, ".apl" };

}

PaintedKind const& GetPaintedKind(KindCode kind)
{
    switch (kind) {
    case KindCode::userObject:
        return userObject;
    case KindCode::form:
        return form;
    case KindCode::application:
        return application;
    // Any other code is treated as a window, so there is a record for whatever is passed.
    default:
        return window;
    }
}
