/*
 * Turns each drawing request into a Call and appends it to a list that a test reads afterwards,
 * directly or through the search methods. The drawing overrides work out a rectangle and hand it
 * to one of the Add overloads, which fill in colour, width, opacity and the clip in force. Clips
 * form a stack that the setters push and ReleaseClip pops, so a Call carries the clip that held
 * when it was made. Nothing here empties the list; a test that wants to see a single drawing
 * clears it first.
 */
#pragma once
// A graphics manager that draws nothing and writes down what it was asked for. Its texts have fixed sizes, whatever
// fonts are installed: a character is half as wide as the font is large, a line a third higher. At 12 points that is 6
// x 16.

#include <cmath>
#include <string>
#include <vector>

#include "graphics/ZynGraphicsManager.h"

class RecordingManager : public CZynGraphicsManager
{
public:
    // Shapes share these kinds: rounded rectangles, ellipses, arcs and geometries are recorded as
    // Outline or Fill, so a test tells them apart by their rectangle and points only.
    enum Operation { Line, Lines, Scatter, Outline, Fill, Image, Text };

    // The points stay empty for shapes that were given by a rectangle, and the text is set for
    // Text alone. The order of the fields matters, as Add initializes them by position.
    struct Call {
        Operation operation;
        CZynRect rect; // around what is seen
        CZynPointsArray points;
        CZynColor color;
        // For Scatter this is the size of the points; fills, images and texts leave it at 0.
        double lineWidth = 0;
        CString text;
        double opacity = 1; // with the one that holds for everything
        CZynRect clip;      // empty: there is none
    };

    // Code that asks for capabilities sees a manager that can do effects and seamless drawing,
    // although nothing is painted.
    RecordingManager() { m_capabilities = ZynCanDrawEffects | ZynCanDrawSeamless; }

    std::vector<Call> calls;
    // Counted apart from the stack of clips: one release too many makes this -1, while the stack
    // just stays empty. A test can so tell unbalanced calls from balanced ones.
    int clipCount = 0; // how many are in force; 0 when all were released

    // Gives copies in the order of drawing, which stay valid when more calls are recorded.
    std::vector<Call> Find(Operation operation) const
    {
        std::vector<Call> found;
        for (const Call& call : calls)
            if (call.operation == operation)
                found.push_back(call);
        return found;
    }
    std::vector<std::string> GetTexts() const
    {
        std::vector<std::string> texts;
        for (const Call& call : Find(Text))
            texts.push_back(std::string(CStringA(call.text)));
        return texts;
    }
    // The rectangle of the first text that reads so; an empty one when there is none.
    CZynRect FindText(const char16_t* text) const
    {
        // The vector that Find returns lives until the loop ends, and the rectangle is copied out
        // of it.
        for (const Call& call : Find(Text))
            if (call.text == text)
                return call.rect;
        return {};
    }

    BOOL IsValid() const override { return TRUE; }
    void BindDCAndRect(CDC*, const CRect& rect) override { m_targetRect = rect; }
    void BindDC(CDC*, BOOL) override {}
    BOOL BeginDraw() override { return TRUE; }
    void EndDraw() override {}
    void Clear(const CZynColor&) override {}
    void SetAntialiasing(BOOL on) override { m_antialiasing = on; }
    BOOL IsAntialiasing() const override { return m_antialiasing; }
    CZynGraphicsManager* CreateOffscreenManager(const CZynRect&, CZynImage*) override { return nullptr; }

    void DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth,
                  const CZynStrokeStyle*) override
    {
        // The rectangle is the one around both ends; the width of the line does not enlarge it.
        Add(Line, CZynPointsArray{from, to}, brush, lineWidth);
    }
    void DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth,
                   const CZynStrokeStyle*) override
    {
        Add(Lines, points, brush, lineWidth);
    }
    void DrawScatter(const CZynPointsArray& points, const CZynBrush& brush, double pointSize) override
    {
        Add(Scatter, points, brush, pointSize);
    }
    void DrawRectangle(const CZynRect& rect, const CZynBrush& brush, double lineWidth, const CZynStrokeStyle*) override
    {
        Add(Outline, rect, brush, lineWidth);
    }
    void FillRectangle(const CZynRect& rect, const CZynBrush& brush) override { Add(Fill, rect, brush); }
    void DrawRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush, double lineWidth,
                              const CZynStrokeStyle*) override
    {
        // The corner radii are dropped.
        Add(Outline, rect.rect, brush, lineWidth);
    }
    void FillRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush) override
    {
        Add(Fill, rect.rect, brush);
    }
    void DrawEllipse(const CZynEllipse& ellipse, const CZynBrush& brush, double lineWidth,
                     const CZynStrokeStyle*) override
    {
        Add(Outline, ellipse.GetRect(), brush, lineWidth);
    }
    void FillEllipse(const CZynEllipse& ellipse, const CZynBrush& brush) override
    {
        Add(Fill, ellipse.GetRect(), brush);
    }
    void DrawArcBetweenPoints(const CZynPoint& from, const CZynPoint& to, const CZynSize&, BOOL, BOOL,
                              const CZynBrush& brush, double lineWidth, const CZynStrokeStyle*) override
    {
        // Only the two ends count, so the bulge of the arc may lie outside the recorded rectangle.
        Add(Outline, CZynPointsArray{from, to}, brush, lineWidth);
    }
    void DrawArc(const CZynEllipse& ellipse, double, double, BOOL, const CZynBrush& brush, double lineWidth,
                 const CZynStrokeStyle*) override
    {
        // Takes the rectangle of the whole ellipse, whatever part of it the angles select.
        Add(Outline, ellipse.GetRect(), brush, lineWidth);
    }
    void DrawGeometry(const CZynGeometry& geometry, const CZynBrush& brush, double lineWidth,
                      const CZynStrokeStyle*) override
    {
        Add(Outline, geometry, brush, lineWidth);
    }
    // The width is spelled out because the Add for geometries has no default for it.
    void FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush) override { Add(Fill, geometry, brush, 0); }
    void DrawImage(const CZynImage&, const CZynPoint& topLeft, const CZynSize& size, double, int,
                   const CZynRect&) override
    {
        // An image has no brush; colour and opacity come from a default one.
        Add(Image, CZynRect(topLeft, size), CZynBrush());
    }
    void DrawText(const CString& text, const CZynRect& rect, const CZynTextFormat& format,
                  const CZynBrush& brush) override
    {
        // Passing FALSE gives the extent of the turned text, so the recorded rectangle encloses it
        // at its angle. For example, five letters at 12 points measure 30 x 16; centred both ways
        // in a rectangle of 100 x 20 at the origin they start at (35, 2).
        const CZynSize size = GetTextSize(text, format, rect.Width(), FALSE);
        const double left = Align(rect.left, rect.right, size.cx, format.GetTextAlignment());
        const double top = Align(rect.top, rect.bottom, size.cy, format.GetParagraphAlignment());
        // The text is written into the Call that has just been stored, through the reference that
        // Add returns.
        Add(Text, CZynRect(CZynPoint(left, top), size), brush).text = text;
    }
    double GetTextBaseline(const CZynTextFormat&) override { return 12; }
    CZynSize GetTextSize(const CString& text, const CZynTextFormat& format, double maxWidth, BOOL ignoreAngle) override
    {
        // A negative font size counts by its magnitude.
        const double size = std::abs(format.GetFontSize());
        CZynSize extent(size / 2 * text.GetLength(), size * 4 / 3);
        // Wrapping goes by width alone, not by words. Twenty letters at 12 points are 120 wide;
        // with a maximum of 50 that is 2.4, rounded up to 3 lines, so the result is 50 x 48. The
        // height has to be worked out first, since the next step overwrites the width it needs.
        if (maxWidth > 0 && format.IsWordWrap() && extent.cx > maxWidth) {
            extent.cy *= std::ceil(extent.cx / maxWidth);
            extent.cx = maxWidth;
        }
        const double angle = format.GetDrawingAngle() * 3.14159265358979 / 180;
        if (ignoreAngle || angle == 0)
            return extent;
        // The box around the turned text: at 90 degrees 30 x 16 becomes 16 x 30. The absolute
        // values keep both sides positive in every quadrant.
        const double sine = std::abs(std::sin(angle)), cosine = std::abs(std::cos(angle));
        return {extent.cx * cosine + extent.cy * sine, extent.cx * sine + extent.cy * cosine};
    }

    void SetClipRect(const CZynRect& rect, int) override { PushClip(rect); }
    // A clip of any shape is reduced to its bounding rectangle.
    void SetClipGeometry(const CZynGeometry& geometry, int) override { PushClip(geometry.GetBoundingRect()); }
    void ReleaseClip() override
    {
        --clipCount;
        if (!m_clips.empty())
            m_clips.pop_back();
    }
    // Layers leave no trace, neither in the list of calls nor in the opacity of what is drawn
    // inside them.
    void PushLayer(const CZynGeometry&, double, const CZynMatrix&) override {}
    void PushOpacityMaskLayer(const CZynGeometry&, const CZynBrush&, const CZynMatrix&) override {}
    void PopLayer() override {}

    BOOL CombineGeometry(CZynGeometry&, const CZynGeometry&, const CZynGeometry&, int) override { return FALSE; }
    void GetGeometryBoundingRect(const CZynGeometry& geometry, CZynRect& rect) override
    {
        rect = geometry.GetBoundingRect();
    }
    BOOL IsPointInGeometry(const CZynGeometry& geometry, const CZynPoint& point) override
    {
        // Tests the bounding rectangle, so a point in the corner beside an ellipse counts as
        // inside.
        return geometry.GetBoundingRect().PtInRect(point);
    }
    void* CreateGeometry(const CZynGeometry&) override { return nullptr; }
    void* CreateTextFormat(const CZynTextFormat&) override { return nullptr; }
    void* CreateBrush(const CZynBrush&) override { return nullptr; }
    void* CreateImage(const CZynImage&) override { return nullptr; }
    void* CreateStrokeStyle(const CZynStrokeStyle&) override { return nullptr; }
    BOOL SetBrushOpacity(const CZynBrush&) override { return TRUE; }
    CZynSize GetImageSize(const CZynImage&) override { return {}; }
    BOOL CopyImageRect(const CZynImage&, CZynImage&, const CZynRect&) override { return FALSE; }
    HBITMAP ExportImageToBitmap(const CZynImage&) override { return nullptr; }

private:
    static double Align(double start, double end, double size, int alignment) // 0 start, 1 end, 2 middle
    {
        // Any value other than 0 and 1 means the middle. What is larger than its space sticks out:
        // size 30 at the end of 0 to 20 starts at -10.
        return alignment == 0 ? start : alignment == 1 ? end - size : (start + end - size) / 2;
    }
    // The reference points into the list of calls and holds only until the next call is recorded,
    // so callers use it at once.
    Call& Add(Operation operation, const CZynRect& rect, const CZynBrush& brush, double lineWidth = 0)
    {
        Call call{operation, rect, {}, brush.GetColor(), lineWidth, {}, brush.GetOpacity(), {}};
        // A negative factor means that none is in force. Otherwise both multiply: a brush of 0.5
        // under a factor of 0.5 is recorded as 0.25.
        if (m_opacityFactor >= 0)
            call.opacity *= m_opacityFactor;
        // Only the innermost clip is noted, not its intersection with the outer ones.
        if (!m_clips.empty())
            call.clip = m_clips.back();
        calls.push_back(call);
        return calls.back();
    }
    void Add(Operation operation, const CZynPointsArray& points, const CZynBrush& brush, double lineWidth)
    {
        // The polygon serves only to find the bounds; the points are kept as they came.
        Add(operation, CZynPolygon(points).GetBoundsRect(), brush, lineWidth).points = points;
    }
    void Add(Operation operation, const CZynGeometry& geometry, const CZynBrush& brush, double lineWidth)
    {
        Call& call = Add(operation, geometry.GetBoundingRect(), brush, lineWidth);
        // Only polygons give up their points; for other geometries the rectangle is all there is.
        if (const auto* polygon = dynamic_cast<const CZynPolygonGeometry*>(&geometry))
            call.points = polygon->GetPoints();
    }
    void PushClip(const CZynRect& rect)
    {
        ++clipCount;
        m_clips.push_back(rect);
    }

    std::vector<CZynRect> m_clips;
    BOOL m_antialiasing = TRUE;
};
