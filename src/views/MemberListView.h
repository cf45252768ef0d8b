#pragma once

#include "foundation/ViewBase.h"
#include "platform/development/Notifications.h"
#include "platform/drawing/ImageList.h"

#include <any>

// An event, function or structure of an object, as a list shows it.
struct MemberRow {
    ClassRef object; // whose script it is, or the structure itself
    ScriptId script = noScript;
    std::string text;
    int picture = noImage;
    bool isInherited = false, isUnscripted = false;

    friend bool operator==(MemberRow const&, MemberRow const&) = default;
};

// What tells the lists of events, functions and structures from one another.
struct MemberKind {
    ViewKind view;
    int menu;
    CodeKind code;
    char const* receiver; // the view that opens a member
    char const* declarer; // what begins a new one there
    unsigned const& clip; // a member on the clipboard
    TextId alreadyThere; // why it is not pasted
    char const* pictures; // side by side
    Size pictureSize;
    bool followsSelection; // shows the members of what is selected; else those of the painted object

    std::vector<MemberRow> (*list)(Runtime&, ClassRef);
    std::any (*copy)(ServiceRegistry&, MemberRow const&);
    bool (*paste)(ServiceRegistry&, ClassRef, std::any const&); // false: there is such a member already
    bool (*remove)(ServiceRegistry&, MemberRow const&);
};

// Lists the members of an object: they are opened, copied, pasted and deleted there.
Ref<View> CreateMemberListView(MemberKind const&, ServiceRegistry&, ViewFrame&, Window parent);
