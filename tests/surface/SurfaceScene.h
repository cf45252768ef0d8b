/*
 * Sets up a small surface with a button, a transparent text partly over it, a rectangle and a
 * line, so that tests can name pixels in advance. The constructor ends with nothing selected, an
 * empty undo list and a finished picture.
 */
#pragma once

#include "SurfaceBench.h"
#include "platform/values/Colours.h"
#include "surface/SurfacePicture.h"

// Controls and shapes at known places, some of them over others.
class SurfaceScene
    : public testing::Test
    , protected SurfaceBench {
protected:
    SurfaceScene()
        : SurfaceBench({ 400, 300 })
    {
        Add(SystemType::CommandButton, { { Property::Width, 80 }, { Property::Height, 24 } }, { 20, 20 });
        Add(SystemType::StaticText, { { Property::Width, 120 }, { Property::Height, 40 } }, { 60, 30 });
        Object("st_1").SetPropertyLong(Property::BackColor, TransparentColour);
        Add(SystemType::Rectangle, { { Property::Width, 100 }, { Property::Height, 50 } }, { 100, 100 });
        Object("r_1").SetPropertyLong(Property::LineColor, RGB(255, 0, 0));
        Object("r_1").SetPropertyLong(Property::FillColor, RGB(255, 255, 0));
        Add(SystemType::Line, { { Property::EndX, 150 }, { Property::EndY, 150 } }, { 50, 250 });
        painter.grid.show = true;
        Select("");
        RepaintAllControls(painter);
        // Without this, a test that undoes all it can would take the scene itself apart.
        Undo().Clear();
        bench.Run();
    }

    Colour Pixel(Point at) { return bench.Pixel(At(at.x, at.y)); }

private:
    // Takes sizes in pixels and sets them on the first selected object, which is the one just
    // placed.
    void Add(TypeCode type, std::initializer_list<std::pair<PropertyWord, int>> pixels, Point at)
    {
        Place(type, at);
        for (auto const& [property, value] : pixels)
            painter.selectionList.First()->SetPropertyLong(property, value * 4);
    }
};
