#pragma once

#include "platform/development/properties/EntryCell.h"
#include "platform/development/properties/EntryTable.h"
#include "platform/development/properties/LineLayout.h"

// Draws the lines of the property list, each into its place.
class LinePainter {
public:
    LinePainter(DeviceContext&, LineLayout const&, bool listHasFocus);

    void DrawLine(int index, EntryTable::Line const&, bool isFolded, bool isCurrent);
    void DrawRest(int firstFree, int bottom); // below the last line
    void DrawGap(int index); // above which a pulled row would go

private:
    void DrawHeading(int index, EntryTable::Line const&, bool isFolded, bool isCurrent);
    void DrawDivider(int index, ListedEntry const&);
    void DrawLabel(int index, EntryTable::Line const&, bool isCurrent);
    void DrawValue(Rect place, EntryCell const&);
    void DrawGridCaption(int index, ListedEntry const&, bool isFolded);
    void DrawFoldMark(Rect place, bool isFolded);
    void DrawText(Rect place, std::string const&, int colour);

    DeviceContext& context;
    LineLayout const& layout;
    bool const hasFocus;
};

Font BoldFont();

// The button beside a value, or in place of it.
void DrawPropertyButton(DeviceContext&, Rect, std::string_view label, bool isPressed);
