/*
 * Draws fills, figures, strokes, pictures and text with cairo, either into a PDF written to a file
 * descriptor or into the caller's pixels as a preview. One drawing class does the work on a cairo
 * context for both, and a template passes the interface's virtual calls on to it. For a document
 * the drawing calls must come between BeginPage and EndPage and are ignored elsewhere; Finish then
 * completes the file. Shared along the way are the clip left in force on the page and a flag for
 * blending, which decides whether Finish goes over the file again.
 */
#include "platform/host/Paper.h"

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstring>
#include <map>
#include <mutex>
#include <numbers>
#include <utility>

#include <cairo-ft.h>
#include <cairo-pdf.h>

#include "platform/base/Geometry.h"
#include "platform/base/String.h"
#include "platform/host/FontsInternal.h"

namespace platform::host
{

namespace
{

// A font file opened once more: cairo changes the sizes of its faces, and the engine's own belong to its lock.
cairo_font_face_t* OpenForPaper(const Face& face)
{
    static std::mutex lock;
    static FT_Library library = nullptr;
    static auto* opened = new std::map<const Face*, cairo_font_face_t*>;
    std::lock_guard guard(lock);
    // The entry goes in before the file is opened, so a face that can't be opened is remembered as
    // null and isn't tried again. The key is the address: a Face has to stay where it is as long
    // as papers are drawn.
    auto [at, isNew] = opened->try_emplace(&face, nullptr);
    if (!isNew)
        return at->second;
    FT_Face original = face.File(), own = nullptr;
    // FreeType doesn't copy the bytes of a memory face, so the original's stream must outlive the
    // new one. A face without a file, or whose stream isn't in memory, gives null, and DrawRun
    // then draws outlines.
    if (!original || !original->stream->base || (!library && FT_Init_FreeType(&library) != 0) ||
        FT_New_Memory_Face(library, original->stream->base, FT_Long(original->stream->size), original->face_index,
                           &own) != 0)
        return nullptr;
    at->second = cairo_ft_font_face_create_for_ft_face(own, FT_LOAD_NO_HINTING);
    if (face.IsEmboldened())
        cairo_ft_font_face_set_synthesize(at->second, CAIRO_FT_SYNTHESIZE_BOLD);
    return at->second;
}

// Adds one glyph to the current path and leaves the filling to the caller. The verbs share one
// list of points and take one, two or three from it; next moves on by as many, so x(0) is the
// first point of the verb at hand.
void AddOutline(cairo_t* page, const GlyphOutline& outline, PaperPoint pen, double xScale, double yScale)
{
    const GlyphOutline::Point* next = outline.points.data();
    auto x = [&](int i) { return pen.x + next[i].x * xScale; };
    auto y = [&](int i) { return pen.y + next[i].y * yScale; };
    for (GlyphOutline::Verb verb : outline.verbs)
        switch (verb) {
        case GlyphOutline::Move:
            // Ends the contour before this one. On an empty path there is no current point, and
            // cairo does nothing.
            cairo_close_path(page);
            cairo_move_to(page, x(0), y(0));
            next += 1;
            break;
        case GlyphOutline::Line:
            cairo_line_to(page, x(0), y(0));
            next += 1;
            break;
        case GlyphOutline::Quad: {
            // Cairo has only cubic curves. The same curve has its two controls two thirds of the
            // way from each end to the single one: from 0 over 30 to 60 they lie at 20 and 40.
            double fromX, fromY;
            cairo_get_current_point(page, &fromX, &fromY);
            cairo_curve_to(page, fromX + (x(0) - fromX) * 2 / 3, fromY + (y(0) - fromY) * 2 / 3,
                           x(1) + (x(0) - x(1)) * 2 / 3, y(1) + (y(0) - y(1)) * 2 / 3, x(1), y(1));
            next += 2;
            break;
        }
        case GlyphOutline::Cubic: cairo_curve_to(page, x(0), y(0), x(1), y(1), x(2), y(2)); next += 3;
        }
    cairo_close_path(page);
}

// A null m_page means that no page is open, and the drawing calls return at once. Each of them
// makes a Call before it sets anything, so its colour, operator, pen and transformation are gone
// afterwards, while the clip stays.
class CairoPaper
{
public:
    ~CairoPaper() { cairo_destroy(m_page); }

    void SetColor(std::uint32_t color, double opacity = 1)
    {
        // The colour is 0xRRGGBB: 0xFF8000 gives 1, 128 / 255 and 0.
        cairo_set_source_rgba(m_page, (color >> 16 & 255) / 255., (color >> 8 & 255) / 255., (color & 255) / 255.,
                              opacity);
        m_isBlended |= opacity < 1;
    }

    // Sets the clip and what else holds for one call.
    class Call
    {
    public:
        Call(CairoPaper& paper, Paper::Clip clip, PaperBlend blend = PaperBlend::Over) : m_page(paper.m_page)
        {
            // The clip comes before the save, or the restore at the end would take it off the page
            // while m_clip still listed it.
            paper.SetClip(clip);
            cairo_save(m_page);
            // Indexed by PaperBlend, so the order must be that of the enumeration.
            constexpr cairo_operator_t operators[] = {CAIRO_OPERATOR_OVER, CAIRO_OPERATOR_MULTIPLY,
                                                      CAIRO_OPERATOR_SCREEN, CAIRO_OPERATOR_DIFFERENCE};
            cairo_set_operator(m_page, operators[int(blend)]);
            paper.m_isBlended |= blend != PaperBlend::Over;
        }
        ~Call() { cairo_restore(m_page); }
        Call(const Call&) = delete;

    private:
        cairo_t* m_page;
    };

    // It stays from call to call while it is the same: documents write it down whenever it is set, and a round one has
    // a rectangle for each row.
    void SetClip(Paper::Clip clip)
    {
        // One rectangle over the whole printable area cuts nothing off that BeginPage hasn't cut
        // already, so it counts as no clip. With 2000 by 3000 printable, {0, 0, 2000, 3000}
        // becomes the empty clip, but {0, 0, 2000, 2999} stays.
        if (clip.size() == 1 && clip[0].left <= 0 && clip[0].top <= 0 && clip[0].right >= m_printable.cx &&
            clip[0].bottom >= m_printable.cy)
            clip = {};
        if (std::ranges::equal(clip, m_clip, [](const RECT& a, const RECT& b) { return EqualRect(&a, &b); }))
            return;
        // Cairo can only narrow a clip, so the old one goes by returning to the state saved before
        // it. On an open page that save is outstanding exactly while m_clip isn't empty.
        if (!m_clip.empty())
            cairo_restore(m_page);
        m_clip.assign(clip.begin(), clip.end());
        if (clip.empty())
            return;
        cairo_save(m_page);
        // One path makes the clip the union of the rectangles; clipping to one after the other
        // would leave only what they have in common.
        for (const RECT& rect : clip)
            cairo_rectangle(m_page, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
        cairo_clip(m_page);
    }

    void Fill(std::span<const RECT> rects, std::uint32_t color, PaperBlend blend, Paper::Clip clip)
    {
        if (!m_page)
            return;
        Call call(*this, clip, blend);
        SetColor(color);
        // One path, or viewers show seams between neighbours.
        for (const RECT& rect : rects)
            cairo_rectangle(m_page, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
        // The rule here is cairo's default, winding, since FillFigures changes it only within its
        // own Call. Rectangles that overlap are therefore filled and leave no hole.
        cairo_fill(m_page);
    }

    void AddFigures(std::span<const PaperFigure> figures)
    {
        for (const PaperFigure& figure : figures) {
            // Without a current point the first cairo_line_to acts as a move, so the figure isn't
            // joined to the one before it.
            cairo_new_sub_path(m_page);
            for (PaperPoint point : figure.points)
                cairo_line_to(m_page, point.x, point.y);
            if (figure.isClosed)
                cairo_close_path(m_page);
        }
    }

    void FillFigures(std::span<const PaperFigure> figures, bool winding, std::uint32_t color, Paper::Clip clip,
                     double opacity)
    {
        if (!m_page)
            return;
        Call call(*this, clip);
        SetColor(color, opacity);
        AddFigures(figures);
        // Two squares, one inside the other and drawn in the same direction, become solid with
        // winding and leave a hole with even-odd.
        cairo_set_fill_rule(m_page, winding ? CAIRO_FILL_RULE_WINDING : CAIRO_FILL_RULE_EVEN_ODD);
        cairo_fill(m_page);
    }

    void Stroke(std::span<const PaperFigure> figures, const PaperPen& pen, std::uint32_t color, Paper::Clip clip,
                double opacity)
    {
        if (!m_page)
            return;
        Call call(*this, clip);
        SetColor(color, opacity);
        AddFigures(figures);
        constexpr cairo_line_cap_t caps[] = {CAIRO_LINE_CAP_BUTT, CAIRO_LINE_CAP_ROUND, CAIRO_LINE_CAP_SQUARE};
        constexpr cairo_line_join_t joins[] = {CAIRO_LINE_JOIN_MITER, CAIRO_LINE_JOIN_ROUND, CAIRO_LINE_JOIN_BEVEL};
        cairo_set_line_cap(m_page, caps[pen.cap]);
        cairo_set_line_join(m_page, joins[pen.join]);
        cairo_set_miter_limit(m_page, pen.miterLimit);
        // Widths are in page units. In a document of 600 dpi m_thinnest is 2, so a pen of width 0
        // or 1 is drawn 2 wide.
        cairo_set_line_width(m_page, std::max(pen.width, m_thinnest));
        // An empty list switches dashes off.
        cairo_set_dash(m_page, pen.dashes.data(), int(pen.dashes.size()), 0);
        cairo_stroke(m_page);
    }

    void Draw(const PaperPicture& picture, const RECT& to, PaperBlend blend, Paper::Clip clip)
    {
        const int width = picture.width, height = picture.height;
        if (!m_page || width <= 0 || height <= 0 || to.left >= to.right || to.top >= to.bottom)
            return;
        const bool isOpaque = picture.alpha == PaperPicture::Opaque;
        // Documents keep what they are given until they are written, so the pixels are copied.
        cairo_surface_t* image =
            cairo_image_surface_create(isOpaque ? CAIRO_FORMAT_RGB24 : CAIRO_FORMAT_ARGB32, width, height);
        // Cairo returns a surface in an error state, not null, when it can't make one. The picture
        // is then left out.
        if (cairo_surface_status(image) != CAIRO_STATUS_SUCCESS) {
            cairo_surface_destroy(image);
            return;
        }
        cairo_surface_flush(image);
        auto* bytes = cairo_image_surface_get_data(image);
        // The pixels go over unchanged. ARGB32 means colours already multiplied by their alpha, so
        // a picture that isn't opaque has to come that way.
        for (int y = 0; y < height; ++y)
            std::memcpy(bytes + std::ptrdiff_t(y) * cairo_image_surface_get_stride(image),
                        picture.pixels + y * picture.stride, size_t(width) * 4);
        cairo_surface_mark_dirty(image);

        Call call(*this, clip, blend);
        m_isBlended |= !isOpaque || picture.opacity < 1;
        const double xScale = double(to.right - to.left) / width, yScale = double(to.bottom - to.top) / height;
        // Painting covers everything inside the clip, so the target has to be cut out first, while
        // the coordinates are still those of the page.
        cairo_rectangle(m_page, to.left, to.top, to.right - to.left, to.bottom - to.top);
        cairo_clip(m_page);
        // A mirrored picture starts at the far edge and runs back with a negative scale. With 50
        // pixels on 10 to 110 the scale is 2: column 0 begins at 110 and the last one ends at 10.
        cairo_translate(m_page, picture.mirrorX ? to.right : to.left, picture.mirrorY ? to.bottom : to.top);
        cairo_scale(m_page, picture.mirrorX ? -xScale : xScale, picture.mirrorY ? -yScale : yScale);
        cairo_set_source_surface(m_page, image, 0, 0);
        cairo_pattern_t* pattern = cairo_get_source(m_page);
        double x = 1, y = 1; // the size of a pixel
        cairo_user_to_device_distance(m_page, &x, &y);
        const bool isReduced = !m_isDocument && std::min(std::abs(x), std::abs(y)) < 1; // thin lines would get gaps
        cairo_pattern_set_filter(pattern, picture.smooth || isReduced ? CAIRO_FILTER_GOOD : CAIRO_FILTER_NEAREST);
        if (!m_isDocument)
            cairo_pattern_set_extend(pattern, CAIRO_EXTEND_PAD); // or the edges would fade
        if (picture.opacity < 1)
            cairo_paint_with_alpha(m_page, picture.opacity);
        else
            cairo_paint(m_page);
        // The context holds its own reference to the image as its source, so only ours is given up
        // here.
        cairo_surface_destroy(image);
    }

    void Draw(const PaperText& text, std::uint32_t color, Paper::Clip clip)
    {
        if (!m_page || text.glyphs.empty())
            return;
        Call call(*this, clip);
        SetColor(color);
        cairo_translate(m_page, text.start.x, text.start.y);
        // Cairo turns clockwise where y grows downwards, so the minus makes a positive angle turn
        // the text counterclockwise.
        if (text.angle != 0)
            cairo_rotate(m_page, -text.angle * std::numbers::pi / 180);
        // Runs of one face whose clusters go in one direction.
        const auto& glyphs = text.glyphs;
        // Clusters 0 1 2 5 4 3 in one face give the runs 0 1 2 5 and 4 3: the step from 5 to 4
        // goes against the direction so far. Steps of 0, within a cluster, don't set a direction.
        for (size_t first = 0; first < glyphs.size();) {
            size_t last = first + 1;
            int direction = 0;
            for (; last < glyphs.size() && glyphs[last].face == glyphs[first].face; ++last) {
                int step = glyphs[last].cluster - glyphs[last - 1].cluster;
                if (step && direction && (step > 0) != (direction > 0))
                    break;
                direction = step ? step : direction;
            }
            DrawRun(text, {glyphs.data() + first, last - first}, direction < 0);
            first = last;
        }
    }

protected:
    // Draws glyphs of one face in one of three ways: as the program's own outlines if there is no
    // font file, as filled shapes in a preview, and as real text in a document, where the
    // characters go along with the glyphs.
    void DrawRun(const PaperText& text, std::span<const PlacedGlyph> run, bool isBackward)
    {
        const auto& face = static_cast<const Face&>(*run[0].face);
        const double em = text.height, emWidth = text.width * face.Stretch() / 100.;
        cairo_font_face_t* file = OpenForPaper(face);
        if (!file) { // signs that the program draws itself
            // Outlines are in design units; this brings them to the size of one em.
            const double unit = 1. / std::max(1, face.Design().unitsPerEm);
            for (const PlacedGlyph& glyph : run)
                AddOutline(m_page, face.Outline(glyph.glyph), {glyph.x * text.unit, glyph.y * text.unit},
                           text.width * unit, em * unit);
            cairo_fill(m_page);
            return;
        }
        cairo_set_font_face(m_page, file);
        cairo_matrix_t matrix;
        // The slant moves a point to the right by about 0.21 of its height above the baseline: at
        // an em of 100, a point 100 up goes 21 to the right. The sign is negative because up is
        // negative y.
        cairo_matrix_init(&matrix, emWidth, 0, face.IsSlanted() ? -em * 0x3600 / 0x10000 : 0, em, 0, 0);
        cairo_set_font_matrix(m_page, &matrix);

        m_glyphs.clear();
        for (const PlacedGlyph& glyph : run)
            m_glyphs.push_back({glyph.glyph, glyph.x * text.unit, glyph.y * text.unit});
        if (!m_isDocument) { // as shapes, which stand between the pixels where they have to
            cairo_glyph_path(m_page, m_glyphs.data(), int(m_glyphs.size()));
            cairo_fill(m_page);
            return;
        }
        // In the order of reading: how much of the text each group of glyphs shows.
        std::string shown;
        m_clusters.clear();
        // Adds the characters of the cluster that glyphs from to to - 1 show. They end where the
        // next higher cluster begins, or with the text. All glyphs of the text are searched, not
        // just the run's: in the runs 0 1 2 5 and 4 3, cluster 2 ends at 3, which is in the other
        // run.
        auto add = [&](size_t from, size_t to) {
            const int start = run[from].cluster;
            size_t end = text.text.size();
            for (const PlacedGlyph& glyph : text.glyphs)
                if (glyph.cluster > start)
                    end = std::min(end, size_t(glyph.cluster));
            std::string part = ToUtf8(text.text.substr(size_t(start), end - size_t(start)));
            shown += part;
            m_clusters.push_back({int(part.size()), int(to - from)});
        };
        auto sameCluster = [&](size_t a, size_t b) { return run[a].cluster == run[b].cluster; };
        // Glyphs stand from left to right but clusters are listed as read, so a backward run is
        // walked from its end. Clusters 4 4 3 give first one glyph for 3, then two for 4.
        if (isBackward)
            for (size_t end = run.size(); end > 0;) {
                size_t start = end - 1;
                while (start > 0 && sameCluster(start - 1, end - 1))
                    --start;
                add(start, end);
                end = start;
            }
        else
            for (size_t start = 0; start < run.size();) {
                size_t end = start + 1;
                while (end < run.size() && sameCluster(start, end))
                    ++end;
                add(start, end);
                start = end;
            }
        // The bytes and glyphs of the clusters have to add up to the whole of both lists, or cairo
        // refuses the text and the context stays in error.
        cairo_show_text_glyphs(m_page, shown.data(), int(shown.size()), m_glyphs.data(), int(m_glyphs.size()),
                               m_clusters.data(), int(m_clusters.size()),
                               isBackward ? CAIRO_TEXT_CLUSTER_FLAG_BACKWARD : cairo_text_cluster_flags_t(0));
    }

    cairo_t* m_page = nullptr; // between BeginPage and EndPage
    SIZE m_printable{};
    // In page units; Stroke widens thinner pens to this.
    double m_thinnest = 0;
    bool m_isDocument = true;
    bool m_isBlended = false; // something shines through something else
    std::vector<RECT> m_clip; // in force on the page; empty: all of it

private:
    std::vector<cairo_glyph_t> m_glyphs;
    std::vector<cairo_text_cluster_t> m_clusters;
};

// Gives an interface the drawing above.
template <class Interface>
class Drawn : public Interface, protected CairoPaper
{
public:
    using Clip = Paper::Clip;
    // A function inherited from CairoPaper doesn't override one of Interface, so each is passed on
    // by hand. The qualified name keeps it from calling itself.
    void Fill(std::span<const RECT> rects, std::uint32_t color, PaperBlend blend, Clip clip) override
    {
        CairoPaper::Fill(rects, color, blend, clip);
    }
    void FillFigures(std::span<const PaperFigure> figures, bool winding, std::uint32_t color, Clip clip,
                     double opacity) override
    {
        CairoPaper::FillFigures(figures, winding, color, clip, opacity);
    }
    void Stroke(std::span<const PaperFigure> figures, const PaperPen& pen, std::uint32_t color, Clip clip,
                double opacity) override
    {
        CairoPaper::Stroke(figures, pen, color, clip, opacity);
    }
    void Draw(const PaperPicture& picture, const RECT& to, PaperBlend blend, Clip clip) override
    {
        CairoPaper::Draw(picture, to, blend, clip);
    }
    void Draw(const PaperText& text, std::uint32_t color, Clip clip) override { CairoPaper::Draw(text, color, clip); }
};

class Document final : public Drawn<PaperDocument>
{
public:
    Document(int file, std::u16string_view title) : m_file(file)
    {
        // The size is provisional, as BeginPage sets the real one before anything is drawn. The
        // surface keeps this pointer for Write, so the object must stay in place.
        m_surface = cairo_pdf_surface_create_for_stream(&Document::Write, this, 1, 1);
        cairo_pdf_surface_set_metadata(m_surface, CAIRO_PDF_METADATA_TITLE, ToUtf8(title).c_str());
    }
    ~Document() override
    {
        cairo_destroy(std::exchange(m_page, nullptr));
        // Write now drops what it gets and reports success. A document destroyed before Finish
        // therefore stays incomplete; after Finish there is nothing left to write.
        m_isCancelled = true; // destroying it writes the rest
        cairo_surface_destroy(m_surface);
    }

    void BeginPage(const PaperSize& size) override
    {
        // Page units are dots of the device, PDF units are points. At 600 dpi the factor is 0.12,
        // and paper 4960 wide becomes 595.2 points.
        const double points = 72. / size.dpi;
        cairo_pdf_surface_set_size(m_surface, size.paper.cx * points, size.paper.cy * points);
        m_page = cairo_create(m_surface);
        // A new context has no clip of ours. With the last page's list still here, SetClip would
        // skip an equal clip or restore a state that was never saved.
        m_clip.clear();
        cairo_scale(m_page, points, points);
        // Colours that combine need something below them.
        SetColor(0xFFFFFF);
        cairo_rectangle(m_page, 0, 0, size.paper.cx, size.paper.cy);
        cairo_fill(m_page);
        // White covers the whole paper, but drawing is held to the printable part. This clip lies
        // below every save, so SetClip can't remove it. It is set before the origin moves to the
        // printable corner, from where the callers count.
        cairo_rectangle(m_page, size.corner.x, size.corner.y, size.printable.cx, size.printable.cy);
        cairo_clip(m_page);
        cairo_translate(m_page, size.corner.x, size.corner.y);
        m_printable = size.printable;
        m_thinnest = size.dpi / 300.; // what is thinner can hardly be seen
    }

    int EndPage() override
    {
        if (!m_page)
            return 0;
        cairo_show_page(m_page);
        // The status has to be read before the context goes. From then on the null page makes
        // drawing calls do nothing.
        cairo_status_t status = cairo_status(m_page);
        cairo_destroy(std::exchange(m_page, nullptr));
        return Error(status);
    }

    int Finish() override
    {
        // Finishing writes the end of the PDF through Write, so only now can RemoveGroups read the
        // whole file. One blended drawing on any page keeps the marks on all of them.
        cairo_surface_finish(m_surface);
        if (int error = Error(cairo_surface_status(m_surface)))
            return error;
        return m_isBlended ? 0 : RemoveGroups();
    }

private:
    static cairo_status_t Write(void* closure, const unsigned char* data, unsigned size)
    {
        auto* self = static_cast<Document*>(closure);
        // A write may take only a part: of 4096 bytes 1000 may go, and the loop offers the other
        // 3096. After the first error nothing more is written, and each later call fails too.
        while (size && !self->m_isCancelled && !self->m_error) {
            ssize_t written = write(self->m_file, data, size);
            if (written < 0 && errno == EINTR)
                continue;
            if (written <= 0) {
                self->m_error = written ? errno : EIO;
                break;
            }
            data += written;
            size -= unsigned(written);
        }
        return self->m_error ? CAIRO_STATUS_WRITE_ERROR : CAIRO_STATUS_SUCCESS;
    }

    int Error(cairo_status_t status) const
    {
        // The error number from the file says more than cairo's general write error, so it goes
        // first.
        if (m_error)
            return m_error;
        return status == CAIRO_STATUS_SUCCESS ? 0 : status == CAIRO_STATUS_NO_MEMORY ? ENOMEM : EIO;
    }

    // Every page is marked as one where things shine through, and spoolers then print it as one picture. Where nothing
    // does, blanks take the mark's place: text stays text, and all else stays where it was.
    int RemoveGroups()
    {
        constexpr std::string_view mark = "/Group <<";
        constexpr size_t block = 1 << 20;
        std::string bytes;
        off_t start = 0;
        for (;;) {
            size_t kept = bytes.size();
            bytes.resize(kept + block);
            // start is the place in the file of the first byte in the buffer, and kept counts
            // those carried over from the last round. Reading back needs a descriptor that is open
            // for reading and can seek.
            ssize_t count = pread(m_file, bytes.data() + kept, block, start + off_t(kept));
            if (count < 0)
                return errno;
            bytes.resize(kept + size_t(count));
            size_t at = 0;
            while ((at = bytes.find(mark, at)) != bytes.npos) {
                size_t end = bytes.find(">>", at);
                if (end == bytes.npos || end - at > 200)
                    break;
                if (bytes.find("/Transparency", at) < end) {
                    // As many blanks as the mark has bytes, its closing >> included. A PDF lists
                    // its objects by their offsets, so nothing may move.
                    std::string blanks(end + 2 - at, ' ');
                    if (pwrite(m_file, blanks.data(), blanks.size(), start + off_t(at)) != ssize_t(blanks.size()))
                        return errno ? errno : EIO;
                }
                at = end;
            }
            if (size_t(count) < block)
                return 0;
            constexpr size_t overlap = 256; // a mark may lie across two blocks
            // After the first full block, start is 1048576 - 256 = 1048320 and the next read
            // begins at 1048576. An accepted mark is at most 202 bytes long, so one cut off by the
            // end of a block lies wholly within the overlap.
            start += off_t(bytes.size() - overlap);
            bytes.erase(0, bytes.size() - overlap);
        }
    }

    int m_file;
    int m_error = 0;
    bool m_isCancelled = false;
    cairo_surface_t* m_surface;
};

class Preview final : public Drawn<Paper>
{
public:
    Preview(std::uint32_t* bits, std::ptrdiff_t stride, int width, int height, PaperPoint corner, PaperPoint scale)
    {
        m_printable = {INT32_MAX, INT32_MAX}; // every clip counts
        m_isDocument = false;
        // Cairo draws straight into the caller's pixels, which must outlive the preview. The
        // stride counts pixels of four bytes.
        cairo_surface_t* image = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(bits), CAIRO_FORMAT_RGB24, width, height, int(stride * 4));
        m_page = cairo_create(image);
        // The context keeps the image alive with its own reference.
        cairo_surface_destroy(image);
        // Moving before scaling makes the corner count in pixels of the image, not in page units.
        cairo_translate(m_page, corner.x, corner.y);
        cairo_scale(m_page, scale.x, scale.y);
        // Three quarters of a pixel: at a scale of 0.1 that is 7.5 page units. The lower bound
        // avoids a division by zero.
        m_thinnest = 0.75 / std::max(scale.x, 1e-6);
    }
};

}

// The descriptor isn't closed by the document, so that remains for the caller.
std::unique_ptr<PaperDocument> PaperDocument::Create(int file, std::u16string_view title)
{
    return std::make_unique<Document>(file, title);
}

std::unique_ptr<Paper> ShowPaper(std::uint32_t* bits, std::ptrdiff_t stride, int width, int height, PaperPoint corner,
                                 PaperPoint scale)
{
    return std::make_unique<Preview>(bits, stride, width, height, corner, scale);
}

}
