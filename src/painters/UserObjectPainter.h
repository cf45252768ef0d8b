#pragma once

#include "painters/LayoutPainterBase.h"

// Draws a user object, or has the scripts of one without a face.
class UserObjectPainter final : public LayoutPainterBase {
public:
    UserObjectPainter(Environment&, PainterStart);

private:
    bool ShowObject(PainterOpenRequest) override;
    void OnCommand(Command const&) override;

    std::string const form; // of the new objects that it makes
};

// What has to be known of a new user object before it is declared. "udotype" of a request says which.
struct UserObjectForm {
    std::string_view name;
    bool isVisual, isStandard; // standard: it descends from a system class that the developer chooses
};
UserObjectForm const& FormOf(PainterOpenRequest const&);

bool MakeExternal(PainterRecord&, PainterOpenRequest const&); // a new one whose face another library draws
