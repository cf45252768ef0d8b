#include "surface/PaintedKinds.h"

#include "platform/runtime/TypeCodes.h"
#include "surface/PainterRecord.h"

namespace {

constexpr PaintedKind userObject { SystemType::UserObject, EntryKind::userObject, 50891, 50409, 50371, 50388,
    50357, 50892, ".udo" };
constexpr PaintedKind window { SystemType::Window, EntryKind::window, 50901, 50410, 50372, 50389, 50358,
    50902, ".win" };
constexpr PaintedKind form { SystemType::Window, EntryKind::form, 50337, 50339, 50370, 50387, 50361, 50902,
    ".win" };
constexpr PaintedKind application { SystemType::Application, EntryKind::application, 51326, 51323, 51322,
    51325, 51324, 50902, ".apl" };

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
    default:
        return window;
    }
}
