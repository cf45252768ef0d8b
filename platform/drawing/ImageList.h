#pragma once

#include "platform/Ref.h"
#include "platform/drawing/DeviceContext.h"

#include <functional>

// Pictures of one size, by number: for the rows of lists and trees, for tabs and pop-ups. A list is shared by
// whoever knows its handle and lives until DeleteObject; after that its pictures are missing.
constexpr int noImage = -1;
constexpr int largestImage = 1024; // no row becomes higher than the screen

ImageList CreateImageList(Size); // the size of its pictures; others are stretched to it
bool DeleteObject(ImageList);
Size GetImageSize(ImageList); // 0 x 0 for a list that is gone
int GetImageCount(ImageList);

// Each gives the number of the (first) new picture, noImage for a list that is gone. A source is asked each
// time the picture is drawn; null stands for one that cannot be had.
using ImageSource = std::function<Ref<PixelBuffer const>()>;
int AddImage(ImageList, ImageSource);
int AddImage(ImageList, PixelBuffer);
int AddImageStrip(ImageList, PixelBuffer const&); // as many as lie side by side

// The picture before a row that tells its state, as the rows of lists and trees keep it: counted from 1.
constexpr unsigned INDEXTOSTATEIMAGEMASK(int number) { return static_cast<unsigned>(number) << 12; }

void DrawImage(DeviceContext&, ImageList, int number, Point);
