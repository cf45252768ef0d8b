#pragma once

#include "platform/Ref.h"
#include "platform/drawing/PixelBuffer.h"

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A report on its way to a PDF file, which the desktop opens when it is finished. Lengths are thousandths of
// an inch; the page that can be printed on begins at 0, 0.
//
// The position is where the next text goes. Its y is 0 as long as nothing stands on the page.
class PrintJob;

constexpr int printWidth = 7660, printHeight = 10400; // what A4 and Letter both hold

std::string vmPrintFolder(); // where reports lie

// Null: nothing can be written into the folder. The title names document and file.
[[nodiscard]] Ref<PrintJob> vmPrintOpen(Window parent, std::string_view title);
[[nodiscard]] bool vmPrintClose(PrintJob&); // false: it could not be written whole, and there is no file
void vmPrintAbort(PrintJob&); // leaves nothing behind, and takes nothing more
bool vmPrintIsEmpty(PrintJob const&); // nothing has been printed
std::string vmPrintFile(PrintJob const&); // where it lies when it is closed
bool vmPrintHasFailed(PrintJob const&); // or was given up: what follows is lost

// Fonts 0 to 3. An empty face keeps the face; 700 is bold.
void vmPrintDefineFont(PrintJob&, int font, std::string_view face, int height, int weight);
int vmPrintSetFont(PrintJob&, int font); // gives its height
int vmPrintGetFont(PrintJob const&);
int vmPrintLineHeight(PrintJob const&); // from one line to the next
int vmPrintTextWidth(PrintJob const&, std::string_view);

int vmPrintGetX(PrintJob const&);
int vmPrintGetY(PrintJob const&);

// A line feed ends the line, a tab goes on to the next multiple of 300. What is too long goes on in the next
// line, what is too low on the next page.
void vmPrintText(PrintJob&, std::string_view);
void vmPrintTextAtX(PrintJob&, int x, std::string_view); // on the current line; an empty text only moves
void vmPrintTextAt(PrintJob&, Point, std::string_view); // cut off at the edge; the position follows

// `header` prints the top of this page and of all that follow, whoever begins them; without one the former
// stays. A page that is still empty is taken first.
void vmPrintNewPage(PrintJob&, std::function<void()> header = {});

void vmPrintRectangle(PrintJob&, Rect);
void vmPrintOval(PrintJob&, Rect);
void vmPrintRoundRectangle(PrintJob&, Rect, Size corner);
void vmPrintPolyline(PrintJob&, std::span<Point const>);
void vmPrintPicture(PrintJob&, PixelBuffer const&, Rect);

// While it lives, nothing is seen outside the rectangle.
class PrintClip {
public:
    PrintClip(PrintJob&, Rect);
    ~PrintClip();
    PrintClip(PrintClip const&) = delete;
    PrintClip& operator=(PrintClip const&) = delete;

private:
    PrintJob& job;
};

// Whoever watches pages: a run that looks after its cancel button, and tests.
struct PrintedText {
    Point at;
    std::string text;
    int font = 0;
};
struct PrintedPage {
    std::vector<PrintedText> texts;
    Rect picture; // round all that is no text
};
void vmPrintOnPage(PrintJob&, std::function<void(PrintedPage const&)>);
extern std::function<void(PrintedPage const&)> watchPrintedPages; // of every job; empty but for tests
