#include "surface/PaintedKinds.h"

#include "platform/runtime/TypeCodes.h"
#include "surface/PainterRecord.h"

namespace {

constexpr PaintedKind userObject { SystemType::UserObject, 50891, 50409, 50371, 50357, 50892 };
constexpr PaintedKind window { SystemType::Window, 50901, 50410, 50372, 50358, 50902 };
constexpr PaintedKind form { SystemType::Window, 50337, 50339, 50370, 50361, 50902 };
constexpr PaintedKind application { SystemType::Application, 51326, 51323, 51322, 51324, 50902 };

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
