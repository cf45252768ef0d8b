#pragma once

#include "platform/Ref.h"
#include "platform/drawing/Handles.h"
#include "platform/values/Colours.h"

#include <string>
#include <vector>

class Runtime;

// The pictures for the rows of a control, as its properties name them. Rows count them from 1; 0 is none.
struct PictureNames {
    std::vector<std::string> names;
    int width = 0, height = 0;
    Colour maskColor = TransparentColour; // is not shown; TransparentColour: all are

    friend bool operator==(PictureNames const&, PictureNames const&) = default;
};

class ShownPictureSet {
public:
    ShownPictureSet(Runtime&, PictureNames);
    ~ShownPictureSet();
    ShownPictureSet(ShownPictureSet const&) = delete;
    ShownPictureSet& operator=(ShownPictureSet const&) = delete;

    PictureNames const named;
    ImageList const images;
};

struct PictureSet : PictureNames {
    Ref<ShownPictureSet const> shown; // follows from the names; null without any

    ImageList Images() const { return shown ? shown->images : ImageList {}; }
    void Find(Runtime*); // after a change of the names; null: there is nowhere to look for them

    friend bool operator==(PictureSet const& a, PictureSet const& b)
    {
        return static_cast<PictureNames const&>(a) == b;
    }
};
