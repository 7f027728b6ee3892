#pragma once
// A printed page: what is drawn on it becomes PDF with real text, or pixels of a preview that shows the same.

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/host/Fonts.h"

namespace platform::host
{

// How colours meet what lies below them.
enum class PaperBlend { Over, Multiply, Screen, Difference };

struct PaperPoint {
    double x, y;
};
struct PaperFigure {
    std::vector<PaperPoint> points;
    bool isClosed = false;
};

struct PaperPen {
    enum Cap { Flat, Round, Square };
    enum Join { Miter, RoundJoin, Bevel };
    double width = 1;
    Cap cap = Flat;
    Join join = Miter;
    double miterLimit = 10;
    std::vector<double> dashes;
};

// Pixels 0xAARRGGBB, rows from the top.
struct PaperPicture {
    const std::uint32_t* pixels = nullptr;
    std::ptrdiff_t stride = 0;
    int width = 0, height = 0;
    enum Alpha { Opaque, Premultiplied } alpha = Opaque;
    double opacity = 1;
    bool smooth = true; // when it is enlarged
    bool mirrorX = false, mirrorY = false;
};

struct PaperText {
    double height = 0, width = 0; // of the em
    double angle = 0;             // of the baseline, in degrees, counterclockwise
    std::u16string_view text;
    std::vector<PlacedGlyph> glyphs; // from left to right; the clusters are units of the text
    double unit = 1;                 // of the glyphs' places
    PaperPoint start;                // the pen on the baseline
};

// All coordinates are the printer's pixels from the corner of the printable area. Colours are 0xRRGGBB. `clip` are the
// rectangles that may be drawn on; none: nothing would be cut off.
class Paper
{
public:
    using Clip = std::span<const RECT>;

    virtual ~Paper() = default;

    virtual void Fill(std::span<const RECT> rects, std::uint32_t color, PaperBlend blend, Clip clip) = 0;
    virtual void FillFigures(std::span<const PaperFigure> figures, bool winding, std::uint32_t color, Clip clip,
                             double opacity = 1) = 0;
    virtual void Stroke(std::span<const PaperFigure> figures, const PaperPen& pen, std::uint32_t color, Clip clip,
                        double opacity = 1) = 0;
    virtual void Draw(const PaperPicture& picture, const RECT& to, PaperBlend blend, Clip clip) = 0;
    virtual void Draw(const PaperText& text, std::uint32_t color, Clip clip) = 0;
};

// Sizes in pixels of the printer.
struct PaperSize {
    int dpi = 600;
    SIZE paper{};   // the sheet, as it is looked at
    POINT corner{}; // of the printable area
    SIZE printable{};
};

// A document in a file that stays the caller's. Errors are those of errno; 0: all is well.
class PaperDocument : public Paper
{
public:
    static std::unique_ptr<PaperDocument> Create(int file, std::u16string_view title);

    virtual void BeginPage(const PaperSize& size) = 0;
    virtual int EndPage() = 0;
    virtual int Finish() = 0;
};

// Pixels of a picture that show the page smaller or larger. `corner` is where the printable area begins, `scale` the
// picture's pixels for one of the printer's.
std::unique_ptr<Paper> ShowPaper(std::uint32_t* bits, std::ptrdiff_t stride, int width, int height, PaperPoint corner,
                                 PaperPoint scale);

}
