/*
 * Draws text, shapes and pictures onto the pages of a PDF document through cairo. A job writes
 * into a ".part" file from its opening on, and only a successful close gives that file its final
 * name. Text moves a position along the page; a full page is merely noted, and the next text or
 * line end turns it and prints the header. Beside the drawing, each page gathers its texts and the
 * area of its shapes, which go to the watchers when the page is finished.
 */
#include "platform/printing/PrintJob.h"

#include "platform/CodePage.h"
#include "platform/drawing/Fonts.h"
#include "platform/drawing/ScaledFont.h"

#include <cairo-ft.h>
#include <cairo-pdf.h>
#include <glib.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <utility>

// Hears of the pages of every job, before the job's own watcher does.
std::function<void(PrintedPage const&)> watchPrintedPages;

namespace {

// 1000 units are 72 points, which is one inch. cairo measures PDF pages in points.
constexpr double pointsPerUnit = 0.072;
constexpr int margin = 300, tabWidth = 300;
// The printable area begins a margin away from each edge of the paper, and positions count from
// its upper left corner.
constexpr int pageWidth = printWidth + 2 * margin, pageHeight = printHeight + 2 * margin;

struct Release {
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* drawing) const { cairo_destroy(drawing); }
    void operator()(cairo_scaled_font_t* font) const { cairo_scaled_font_destroy(font); }
    void operator()(cairo_font_face_t* face) const { cairo_font_face_destroy(face); }
    void operator()(cairo_font_options_t* options) const { cairo_font_options_destroy(options); }
};
template<class Type>
using Owned = std::unique_ptr<Type, Release>;

// Letters as the font file has them, whatever the size: what is measured here holds in every viewer.
Owned<cairo_scaled_font_t> MakeFont(std::string_view face, int height, int weight)
{
    Font const described
        = CreateFontIndirect({ .height = height, .weight = weight, .face = std::string(face) });
    Owned<cairo_font_face_t> const file(
        cairo_ft_font_face_create_for_ft_face(ScaledFontOf(described).FaceForCairo(), 0));
    DeleteObject(described);
    Owned<cairo_font_options_t> const options(cairo_font_options_create());
    cairo_font_options_set_hint_style(options.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options.get(), CAIRO_HINT_METRICS_OFF);
    cairo_matrix_t size, none;
    // Makes the font `height` units high. With the identity as the second matrix, widths come out
    // in the job's units and not in points.
    cairo_matrix_init_scale(&size, height, height);
    cairo_matrix_init_identity(&none);
    return Owned<cairo_scaled_font_t>(cairo_scaled_font_create(file.get(), &size, &none, options.get()));
}

std::string Utf8ForCairo(std::string_view text)
{
    std::string utf8 = ToUtf8(text);
    std::ranges::replace(utf8, '\0', ' '); // cairo takes it as the end, and then gives up the whole document
    return utf8;
}

// Names of objects can hold what no file name may.
std::string FileNameOf(std::string_view title)
{
    constexpr std::size_t longest = 80; // or it would have too many bytes in some alphabets
    std::string name;
    // Compared as unsigned, because the bytes of UTF-8 letters beyond ASCII are negative where
    // char is signed and would all become "-". "Order 3/4" gives "Order 3-4.pdf".
    for (char const letter : ToUtf8(FirstCharacters(title, longest)))
        name += static_cast<unsigned char>(letter) < ' ' || letter == '/' ? '-' : letter;
    return name + ".pdf";
}

}

class PrintJob {
public:
    PrintJob(std::string_view title, std::filesystem::path file)
        : target(std::move(file))
        , unfinished(target.string() + ".part")
        , output(unfinished, std::ios::binary)
        , surface(cairo_pdf_surface_create_for_stream(
              Write, &output, pageWidth * pointsPerUnit, pageHeight * pointsPerUnit))
        , drawing(cairo_create(surface.get()))
    {
        cairo_pdf_surface_set_metadata(surface.get(), CAIRO_PDF_METADATA_TITLE, ToUtf8(title).c_str());
        // The scale comes first, so that the margin after it counts in units.
        cairo_scale(drawing.get(), pointsPerUnit, pointsPerUnit);
        cairo_translate(drawing.get(), margin, margin);
        cairo_set_line_width(drawing.get(), 8);
        // All four fonts exist from the start, so text can be printed before any is defined. 125
        // units are 9 points.
        for (int number = 0; number < 4; ++number)
            DefineFont(number, "Liberation Mono", 125, number == 3 ? 700 : 400);
    }
    // A job that was never closed leaves no unfinished file behind; after a successful close this
    // does nothing.
    ~PrintJob() { Drop(); }
    // The surface keeps the address of this job's `output`, so the job must stay where it was
    // made.
    PrintJob(PrintJob const&) = delete;
    PrintJob& operator=(PrintJob const&) = delete;

    struct PrintFont {
        std::string face;
        int height = 0;
        Owned<cairo_scaled_font_t> scaled;
    };

    void DefineFont(int number, std::string_view face, int height, int weight)
    {
        // Throws for a number outside 0 to 3; a negative one becomes a huge index.
        PrintFont& defined = fonts.at(static_cast<std::size_t>(number));
        // Without a face the number keeps its former one, and just height and weight change.
        if (!face.empty())
            defined.face = face;
        defined.height = height;
        defined.scaled = MakeFont(defined.face, height, weight);
    }
    PrintFont const& Current() const { return fonts[static_cast<std::size_t>(font)]; }
    // A font of 125 units gives lines of 150.
    int LineHeight() const { return Current().height * 6 / 5; }

    int Width(std::string_view text) const
    {
        cairo_text_extents_t extents;
        cairo_scaled_font_text_extents(Current().scaled.get(), Utf8ForCairo(text).c_str(), &extents);
        // The advance is where the next text starts, so spaces at the end count too.
        return static_cast<int>(std::lround(extents.x_advance));
    }

    // Text with its places, so that a viewer can search and copy it.
    void Draw(Point at, std::string_view text)
    {
        if (text.empty() || isDropped)
            return;
        hasContent = true;
        // The watchers get the text in the code page, as it was given, and not the UTF-8 that
        // cairo needs.
        page.texts.push_back({ at, std::string(text), font });
        std::string const utf8 = Utf8ForCairo(text);
        auto* const scaled = Current().scaled.get();
        cairo_glyph_t* glyphs = nullptr;
        cairo_text_cluster_t* clusters = nullptr;
        int glyphCount = 0, clusterCount = 0;
        cairo_text_cluster_flags_t flags {};
        // `at` is the upper edge of the line, while cairo places letters on their base line:
        // 118.75 units lower for a height of 125.
        double const baseLine = at.y + Current().height * 0.95;
        if (cairo_scaled_font_text_to_glyphs(scaled, at.x, baseLine, utf8.data(),
                static_cast<int>(utf8.size()), &glyphs, &glyphCount, &clusters, &clusterCount, &flags)
            == CAIRO_STATUS_SUCCESS) {
            cairo_set_scaled_font(drawing.get(), scaled);
            cairo_show_text_glyphs(drawing.get(), utf8.data(), static_cast<int>(utf8.size()), glyphs,
                glyphCount, clusters, clusterCount, flags);
        }
        // cairo leaves both arrays to its caller, and freeing null does nothing.
        cairo_glyph_free(glyphs);
        cairo_text_cluster_free(clusters);
    }

    void NoteShape(double left, double top, double right, double bottom)
    {
        double clip[4];
        // Only what the clip lets through is noted: a line up to 2000 under a clip that ends at
        // 900 counts up to 900.
        cairo_clip_extents(drawing.get(), &clip[0], &clip[1], &clip[2], &clip[3]);
        page.picture = page.picture.United(
            { static_cast<int>(std::max(left, clip[0])), static_cast<int>(std::max(top, clip[1])),
                static_cast<int>(std::min(right, clip[2])), static_cast<int>(std::min(bottom, clip[3])) });
        hasContent = true;
    }

    void EndLine()
    {
        position.x = 0;
        position.y += LineHeight();
        // A blank line counts as content too, so a page of nothing else is still printed.
        hasContent = true;
        // Asks whether one more line would fit. With lines of 150, the page is full once fewer
        // than 150 units are left.
        if (position.y + LineHeight() > printHeight)
            needsPage = true; // it comes with the next text, so that no report ends with an empty one
    }
    void TakePage()
    {
        if (!std::exchange(needsPage, false))
            return;
        // NewPage sets the position back and the header moves it. If a tab led to 300 and the
        // header ends at 0, the text still starts at 300.
        int const x = position.x; // a tab may have gone before
        NewPage();
        position.x = std::max(position.x, x);
    }

    void NewPage()
    {
        // A page without content is not finished, so two calls in a row make no empty page. The
        // header is printed all the same, which brings it onto the first page.
        if (hasContent) {
            FinishPage();
            position = {};
        }
        needsPage = false;
        // The header may choose another font; the text after it goes on in this one.
        int const former = font;
        // A header that fills its page, or asks for a new one, comes here again and must not start
        // itself anew.
        if (header && !isInHeader) {
            isInHeader = true;
            header();
            isInHeader = false;
        }
        font = former;
    }

    void FinishPage()
    {
        cairo_show_page(drawing.get());
        hasContent = false;
        isEmpty = false;
        // The record is emptied before the watchers run, so whatever they cause to be printed
        // belongs to the next page.
        PrintedPage const finished = std::exchange(page, {});
        if (watchPrintedPages)
            watchPrintedPages(finished);
        if (onPage)
            onPage(finished);
    }

    bool HasFailed() const
    {
        // Errors of cairo and of the stream stay once they have occurred, so asking at the end
        // covers the whole document.
        return isDropped || !output || cairo_status(drawing.get()) != CAIRO_STATUS_SUCCESS
            || cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS;
    }

    bool Finish()
    {
        if (hasContent)
            FinishPage();
        if (isDropped) // by whom watches the last page
            return false;
        // Finishing writes the rest of the document through Write, so it has to come before the
        // stream is closed.
        cairo_surface_finish(surface.get());
        output.close(); // the last part reaches the disk, or does not
        std::error_code error;
        // Only now is it known whether all was written. A former document of that name is replaced
        // by a complete one or stays.
        if (!HasFailed())
            std::filesystem::rename(unfinished, target, error);
        // If this is false, Drop still deletes the ".part" file, at the latest when the job is
        // destroyed.
        isStored = !HasFailed() && !error;
        return isStored;
    }
    void Drop()
    {
        // A stored document is out of reach here. From the first drop on, Draw does nothing and
        // HasFailed is true.
        if (isStored || std::exchange(isDropped, true))
            return;
        cairo_surface_finish(surface.get());
        std::error_code error;
        std::filesystem::remove(unfinished, error);
    }

    // cairo's own files do not tell when the disk is full.
    static cairo_status_t Write(void* output, unsigned char const* bytes, unsigned count)
    {
        // This is the job's stream, which the constructor gave to cairo. The status goes back to
        // the surface, where HasFailed finds it.
        auto& file = *static_cast<std::ofstream*>(output);
        file.write(reinterpret_cast<char const*>(bytes), count);
        return file ? CAIRO_STATUS_SUCCESS : CAIRO_STATUS_WRITE_ERROR;
    }

    // The order of these members counts: each is made from those above it and destroyed before
    // them, so the stream outlives the surface that writes into it.
    std::filesystem::path const target, unfinished;
    std::ofstream output;
    Owned<cairo_surface_t> const surface;
    Owned<cairo_t> const drawing;
    std::array<PrintFont, 4> fonts;
    int font = 0;
    // Where the next text starts: its left and upper edge, in units.
    Point position;
    // These tell of the page in work, the ones below of the whole document. `isEmpty` holds until
    // a first page is finished.
    bool hasContent = false, needsPage = false, isInHeader = false;
    bool isEmpty = true, isStored = false, isDropped = false;
    std::function<void()> header;
    std::function<void(PrintedPage const&)> onPage;
    PrintedPage page;
};

std::string vmPrintFolder() { return std::filesystem::path(g_get_user_cache_dir()) / "korvane"; }

Ref<PrintJob> vmPrintOpen(Window, std::string_view title)
{
    std::error_code error;
    std::filesystem::path const folder = vmPrintFolder();
    std::filesystem::create_directories(folder, error);
    auto job = std::make_shared<PrintJob>(title, folder / FileNameOf(title));
    // A folder that could not be made shows here as well, since the stream in it did not open. The
    // job then goes away with its file.
    return job->HasFailed() ? nullptr : job;
}

bool vmPrintClose(PrintJob& job) { return job.Finish(); }
void vmPrintAbort(PrintJob& job) { job.Drop(); }
bool vmPrintIsEmpty(PrintJob const& job) { return job.isEmpty && !job.hasContent; }
bool vmPrintHasFailed(PrintJob const& job) { return job.HasFailed(); }
std::string vmPrintFile(PrintJob const& job) { return job.target.string(); }

void vmPrintDefineFont(PrintJob& job, int font, std::string_view face, int height, int weight)
{
    job.DefineFont(font, face, height, weight);
}

int vmPrintSetFont(PrintJob& job, int font)
{
    job.font = font;
    return job.Current().height;
}
int vmPrintGetFont(PrintJob const& job) { return job.font; }
int vmPrintLineHeight(PrintJob const& job) { return job.LineHeight(); }
int vmPrintTextWidth(PrintJob const& job, std::string_view text) { return job.Width(text); }
int vmPrintGetX(PrintJob const& job) { return job.position.x; }
int vmPrintGetY(PrintJob const& job) { return job.position.y; }

struct MeasuredText {
    std::string_view text;
    int width;
};

// The beginning of the text that fits into the line. One character goes onto every line, however long it is.
static MeasuredText FittingText(PrintJob const& job, std::string_view text, int room)
{
    auto const measure = [&](std::size_t bytes) {
        auto const part = text.substr(0, bytes);
        return MeasuredText { part, job.Width(part) };
    };
    std::size_t over = 64; // measuring all of a long line for each printed one would take minutes
    // Doubles the length until the beginning is too wide or the text ends. If 64 and 128 bytes fit
    // and 256 do not, no more than 256 are measured below.
    while (over < text.size() && job.Width(CutAtCharacter(text, over)) <= room)
        over *= 2;
    text = CutAtCharacter(text, over);
    auto fits = measure(text.size());
    if (fits.width <= room)
        return fits;
    // From here on `fits` is the longest beginning known to fit, or the one character that is
    // taken regardless, and `over` is a length that is too wide. Halving brings them together:
    // between 1 and 64 it tries 32.
    fits = measure(CharacterLength(text, 0));
    over = text.size();
    while (over - fits.text.size() > 1) {
        auto const middle = measure(CutAtCharacter(text, (fits.text.size() + over) / 2).size());
        // The middle is cut back to a whole character, which can be the part that already fits.
        // Without this the loop would never end.
        if (middle.text.size() <= fits.text.size())
            break;
        if (middle.width <= room)
            fits = middle;
        else
            over = middle.text.size();
    }
    return fits;
}

void vmPrintText(PrintJob& job, std::string_view text)
{
    // A watcher or a header can abort the job in the middle of a text.
    while (!text.empty() && !job.isDropped) {
        // Without a control character the run reaches to the end of the text.
        std::size_t const end = std::min(text.find_first_of("\r\n\t"), text.size());
        for (std::string_view run = text.substr(0, end); !run.empty();) {
            // Asked for each piece, since the line that ended before it may have filled the page.
            job.TakePage();
            int const room = printWidth - job.position.x;
            auto const fits = FittingText(job, run, room);
            bool const isWhole = fits.text.size() == run.size();
            // Not even one character fits into what is left, so it is tried again on a new line.
            // At the start of a line it is drawn however wide it is, or this would go on forever.
            if (job.position.x > 0 && fits.width > room) {
                job.EndLine();
                continue;
            }
            job.Draw(job.position, fits.text);
            job.position.x += fits.width;
            run.remove_prefix(fits.text.size());
            if (!isWhole)
                job.EndLine();
        }
        if (end == text.size())
            return;
        if (text[end] == '\n') {
            // A line end on a full page counts on the next one, or the position would run below
            // the printable area. "\r" does nothing by itself, so "\r\n" ends one line.
            job.TakePage();
            job.EndLine();
        } else if (text[end] == '\t') {
            // Goes to the next multiple of 300 and always moves: 0 and 299 lead to 300, and 300
            // leads to 600.
            job.position.x = (job.position.x / tabWidth + 1) * tabWidth;
        }
        text.remove_prefix(end + 1);
    }
}

void vmPrintTextAtX(PrintJob& job, int x, std::string_view text)
{
    job.position.x = x;
    vmPrintText(job, text);
}

void vmPrintTextAt(PrintJob& job, Point at, std::string_view text)
{
    job.position = at;
    if (at.x >= printWidth)
        return;
    // Stays on one line and turns no page: what does not fit is cut off, and tabs and line ends
    // have no effect.
    auto const shown = FittingText(job, text, printWidth - at.x);
    job.Draw(at, shown.text);
    job.position.x += shown.width;
}

void vmPrintNewPage(PrintJob& job, std::function<void()> header)
{
    // Without a new header the former one stays, and it comes again on each page that follows.
    if (header)
        job.header = std::move(header);
    job.NewPage();
}

static void Stroke(PrintJob& job)
{
    double left, top, right, bottom;
    // Measured first, because stroking clears the path. The extents include the width of the pen.
    cairo_stroke_extents(job.drawing.get(), &left, &top, &right, &bottom);
    job.NoteShape(left, top, right, bottom);
    cairo_stroke(job.drawing.get());
}

void vmPrintRectangle(PrintJob& job, Rect rect)
{
    cairo_rectangle(job.drawing.get(), rect.left, rect.top, rect.Width(), rect.Height());
    Stroke(job);
}

static void Arc(PrintJob& job, double x, double y, Size radius, int quarter, int quarters)
{
    // A circle of radius 1 is stretched into the ellipse. The path keeps its shape after the
    // restore, so the pen that strokes it later is not stretched along.
    cairo_save(job.drawing.get());
    cairo_translate(job.drawing.get(), x, y);
    // A scale of zero would put cairo into an error that lasts and spoils the document, so a flat
    // shape gets a radius of 1.
    cairo_scale(job.drawing.get(), std::max(radius.width, 1), std::max(radius.height, 1));
    constexpr double quarterTurn = std::numbers::pi / 2;
    // Angles start at the right and turn downwards, as y grows that way: quarter 0 is the lower
    // right one, 1 the lower left, 2 the upper left and 3 the upper right.
    cairo_arc(job.drawing.get(), 0, 0, 1, quarter * quarterTurn, (quarter + quarters) * quarterTurn);
    cairo_restore(job.drawing.get());
}

void vmPrintOval(PrintJob& job, Rect rect)
{
    // Otherwise a line would lead from the last point of an earlier path to the arc.
    cairo_new_path(job.drawing.get());
    Arc(job, rect.left + rect.Width() / 2.0, rect.top + rect.Height() / 2.0,
        { rect.Width() / 2, rect.Height() / 2 }, 0, 4);
    Stroke(job);
}

void vmPrintRoundRectangle(PrintJob& job, Rect rect, Size corner)
{
    // The corner gives whole diameters, and no more than the rectangle has: 200 in a height of 100
    // makes a radius of 50.
    Size const radius { std::min(corner.width, rect.Width()) / 2,
        std::min(corner.height, rect.Height()) / 2 };
    cairo_new_path(job.drawing.get());
    // cairo joins each arc to the one before with a straight line, which gives the lower, left and
    // upper edges. Closing the path adds the right one.
    Arc(job, rect.right - radius.width, rect.bottom - radius.height, radius, 0, 1);
    Arc(job, rect.left + radius.width, rect.bottom - radius.height, radius, 1, 1);
    Arc(job, rect.left + radius.width, rect.top + radius.height, radius, 2, 1);
    Arc(job, rect.right - radius.width, rect.top + radius.height, radius, 3, 1);
    cairo_close_path(job.drawing.get());
    Stroke(job);
}

void vmPrintPolyline(PrintJob& job, std::span<Point const> points)
{
    // Without a current point, the first call only sets the start.
    for (Point const point : points)
        cairo_line_to(job.drawing.get(), point.x, point.y);
    Stroke(job);
}

void vmPrintPicture(PrintJob& job, PixelBuffer const& picture, Rect rect)
{
    auto const [width, height] = picture.GetSize();
    // The scale below divides by the size of the picture.
    if (width == 0 || height == 0 || rect.IsEmpty())
        return;
    // cairo asks for writable pixels but only reads those of a source. The rows have to follow
    // each other without gaps, as the stride is just the width times 4 bytes.
    auto* const pixels = reinterpret_cast<unsigned char*>(const_cast<std::uint32_t*>(picture.Row(0)));
    Owned<cairo_surface_t> const source(
        cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_ARGB32, width, height, width * 4));
    cairo_save(job.drawing.get());
    cairo_translate(job.drawing.get(), rect.left, rect.top);
    // 100 pixels across 300 units give a scale of 3.
    cairo_scale(job.drawing.get(), double(rect.Width()) / width, double(rect.Height()) / height);
    cairo_set_source_surface(job.drawing.get(), source.get(), 0, 0);
    cairo_paint(job.drawing.get());
    cairo_restore(job.drawing.get());
    cairo_set_source_rgb(job.drawing.get(), 0, 0, 0);
    job.NoteShape(rect.left, rect.top, rect.right, rect.bottom);
}

PrintClip::PrintClip(PrintJob& printJob, Rect rect)
    : job(printJob)
{
    // Half of the line width of 8 lies outside the edge, which makes 4 units.
    constexpr int pen = 5; // a frame on the edge is seen whole
    Rect const seen = rect.Inflated(pen, pen);
    // The destructor takes this state back. cairo keeps its states in a stack, so clips inside
    // each other have to end in reverse order, and before their job does.
    cairo_save(job.drawing.get());
    cairo_rectangle(job.drawing.get(), seen.left, seen.top, seen.Width(), seen.Height());
    cairo_clip(job.drawing.get());
}
PrintClip::~PrintClip() { cairo_restore(job.drawing.get()); }

void vmPrintOnPage(PrintJob& job, std::function<void(PrintedPage const&)> watch)
{
    // An empty function ends the watching.
    job.onPage = std::move(watch);
}
