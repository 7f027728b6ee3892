/*
 * Draws on a Direct2D target between BeginPass and EndPass. Drawing calls do nothing without a
 * target; otherwise they have a brush prepared for the area it covers and hand native shapes,
 * bitmaps or text over. SetWorld keeps the caller's transform apart from the origin, the corner
 * and the shadow offset, so that one can change and the whole be put together again. Clips and
 * layers are kept in m_cuts in the order they were pushed, because changing one below the top
 * means undoing and repeating those above. Measuring text needs only the factories, not a pass.
 */
#include "graphics/ZynTargetManager.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <numbers>

#include "graphics/GeometryMath.h"

namespace
{

D2D1_POINT_2F ToPoint(const CZynPoint& point)
{
    return {FLOAT(point.x), FLOAT(point.y)};
}

D2D1_RECT_F ToRect(const CZynRect& rect)
{
    return {FLOAT(rect.left), FLOAT(rect.top), FLOAT(rect.right), FLOAT(rect.bottom)};
}

// Where a line must run to fill whole pixels: through their middles when its width is odd.
double Snap(double value, double lineWidth)
{
    // Widths below 1 count as 1. At 10.7 a line one wide goes to 10.5 and fills pixel 10; a line
    // two wide goes to 10 and fills pixels 9 and 10.
    const bool isOdd = std::max(1L, std::lround(lineWidth)) % 2 != 0;
    return std::trunc(value) + (isOdd ? 0.5 : 0);
}

// The angle is the one seen from the centre, counter-clockwise, and not the parameter of the
// ellipse. With radii 20 and 10 at 45 degrees the distance is 200 / 15.8, about 12.6, so the point
// lies about 8.9 to the right of the centre and 8.9 above it.
CZynPoint PointAt(const CZynEllipse& ellipse, double degrees)
{
    const double angle = degrees * std::numbers::pi / 180;
    const double c = std::cos(angle);
    const double s = std::sin(angle);
    const double radius = ellipse.radiusX * ellipse.radiusY / std::hypot(ellipse.radiusY * c, ellipse.radiusX * s);
    return {ellipse.center.x + radius * c, ellipse.center.y - radius * s};
}

}

CZynTargetManager::~CZynTargetManager() = default;

// --- The pass

void CZynTargetManager::BeginPass(ID2D1RenderTarget* target, const CZynPoint& corner)
{
    m_target = target;
    m_corner = corner;
    m_cuts.clear();
    m_target->BeginDraw();
    // A new target knows nothing of the choice made earlier, so it is applied again. The transform
    // starts afresh, but with the origin and the corner in it.
    SetAntialiasing(m_isAntialiasing);
    SetWorld(D2D1_IDENTITY_MATRIX);
}

// Stores the world as given and sends the target a copy with the offsets added. As m_world stays
// free of them, SetOrigin and OnShadowChanged can call this again without adding anything twice.
void CZynTargetManager::SetWorld(const D2D1_MATRIX_3X2_F& world)
{
    m_world = world;
    D2D1_MATRIX_3X2_F placed = world;
    placed._31 -= FLOAT(m_origin.x + m_corner.x);
    placed._32 -= FLOAT(m_origin.y + m_corner.y);
    if (m_isShadowOn) { // as far away as the drawing is large
        // Only the scaling and turning part of the world acts on the offsets: at a scale of 2,
        // offsets of 3 and 3 move the shadow by 6 and 6.
        placed._31 += FLOAT(m_shadowOffsets.x * world._11 + m_shadowOffsets.y * world._21);
        placed._32 += FLOAT(m_shadowOffsets.x * world._12 + m_shadowOffsets.y * world._22);
    }
    if (m_target)
        m_target->SetTransform(placed);
}

void CZynTargetManager::SetOrigin(const CZynPoint& origin)
{
    CZynGraphicsManager::SetOrigin(origin);
    SetWorld(m_world);
}

void CZynTargetManager::OnShadowChanged()
{
    SetWorld(m_world);
}

void CZynTargetManager::EndPass()
{
    // A second call does nothing, as the first has let go of the target.
    if (!m_target)
        return;
    m_cuts.clear();
    m_target->EndDraw();
    m_target.Release();
}

void CZynTargetManager::Clear(const CZynColor& color)
{
    if (!m_target)
        return;
    // An empty colour stands for the window colour of the system.
    const CZynColor used = color.IsEmpty() ? CZynColor(::GetSysColor(COLOR_WINDOW)) : color;
    const D2D1_COLOR_F native{FLOAT(used.r), FLOAT(used.g), FLOAT(used.b), FLOAT(used.a)};
    m_target->Clear(&native);
}

void CZynTargetManager::SetAntialiasing(BOOL on)
{
    // Remembered even without a target, for the next BeginPass to apply.
    m_isAntialiasing = on;
    if (m_target)
        m_target->SetAntialiasMode(on ? D2D1_ANTIALIAS_MODE_PER_PRIMITIVE : D2D1_ANTIALIAS_MODE_ALIASED);
}

D2D1_MATRIX_3X2_F CZynTargetManager::GetTargetTransform() const
{
    // Outside a pass the answer is the identity.
    D2D1_MATRIX_3X2_F transform = D2D1_IDENTITY_MATRIX;
    if (m_target)
        m_target->GetTransform(&transform);
    return transform;
}

D2D1_MATRIX_3X2_F CZynTargetManager::ToMatrix(const CZynMatrix& matrix, const CZynSize& size)
{
    // Small offsets can be parts of a size.
    auto offset = [](double value, double of) {
        // With a width of 200 a value of 0.5 gives 100 and 1 gives 200, but 5 stays 5. Without a
        // size the values are taken as they are.
        return of > 0 && value != 0 && std::abs(value) <= 1 ? value * of : value;
    };
    return {FLOAT(matrix.m11),
            FLOAT(matrix.m12),
            FLOAT(matrix.m21),
            FLOAT(matrix.m22),
            FLOAT(offset(matrix.dx, size.cx)),
            FLOAT(offset(matrix.dy, size.cy))};
}

bool CZynTargetManager::CanPaint(const CZynBrush& brush) const
{
    return m_target && !brush.IsFullyEmpty();
}

// --- Lines

void CZynTargetManager::DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth,
                                 const CZynStrokeStyle* style)
{
    if (!CanPaint(brush))
        return;
    ID2D1Brush* native = PrepareBrushForLine(brush, from, to);
    if (!native)
        return;
    constexpr double Level = 0.1;
    const bool isLevel = std::abs(from.y - to.y) < Level;
    const bool isUpright = std::abs(from.x - to.x) < Level;
    // Equal flags mean a slanted line, or one too short to have a direction; neither is snapped.
    if (!m_bSnapLinesToPixels || isLevel == isUpright) {
        m_target->DrawLine(ToPoint(from), ToPoint(to), native, FLOAT(lineWidth), StyleFor(style));
        return;
    }
    // Both end pixels belong to the line, so that the lines of a frame meet in its corners.
    CZynPoint a = from;
    CZynPoint b = to;
    // The first pair runs along the line, the second across it. Being references into a and b,
    // they let the same steps serve level and upright lines.
    double& a1 = isLevel ? a.x : a.y;
    double& b1 = isLevel ? b.x : b.y;
    double& a2 = isLevel ? a.y : a.x;
    double& b2 = isLevel ? b.y : b.x;
    const bool isForward = a1 <= b1;
    const bool hasDots = style && style->GetDashStyle() != ZynDashSolid && DashCapOf(*style) != ZynCapFlat;
    // From 10.2 to 20.6 the line is drawn from 10 to 21 and fills pixels 10 to 20. Drawn backward,
    // the extra pixel goes to the start instead. Dashes with caps run between pixel middles, here
    // from 10.5 to 20.5.
    a1 = std::trunc(a1) + (hasDots ? 0.5 : isForward ? 0 : 1);
    b1 = std::trunc(b1) + (hasDots ? 0.5 : isForward ? 1 : 0);
    // One value for both ends makes a line that is slightly off exactly level or upright.
    a2 = b2 = Snap(a2, lineWidth);
    m_target->DrawLine(ToPoint(a), ToPoint(b), native, FLOAT(lineWidth), StyleFor(style));
}

void CZynTargetManager::DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth,
                                  const CZynStrokeStyle* style)
{
    if (!CanPaint(brush) || points.GetSize() < 2)
        return;
    // One stroke for all: where lines meet there is neither a gap nor, with a translucent brush, a dark spot.
    CZynRect bounds = CZynPolygon(points).GetBoundsRect();
    ID2D1Brush* native = PrepareBrush(brush, bounds);
    CComPtr<ID2D1PathGeometry> path;
    CComPtr<ID2D1GeometrySink> sink;
    // The path is made for this one call. If any step fails, nothing is drawn.
    if (!native || !GetFactories().d2d || FAILED(GetFactories().d2d->CreatePathGeometry(&path)) ||
        FAILED(path->Open(&sink)))
        return;
    // Hollow and open, because the points make a line and not an area.
    sink->BeginFigure(ToPoint(points[0]), D2D1_FIGURE_BEGIN_HOLLOW);
    for (int i = 1; i < points.GetSize(); ++i)
        sink->AddLine(ToPoint(points[i]));
    sink->EndFigure(D2D1_FIGURE_END_OPEN);
    // Direct2D draws a path only after its sink has been closed.
    sink->Close();
    // Without a style corners are cut off: the tips of sharp ones would show values that aren't there.
    static const CZynStrokeStyle Blunt(ZynCapFlat, ZynCapFlat, ZynCapFlat, ZynJoinBevel);
    m_target->DrawGeometry(path, native, FLOAT(lineWidth), StyleFor(style ? style : &Blunt));
}

void CZynTargetManager::DrawScatter(const CZynPointsArray& points, const CZynBrush& brush, double pointSize)
{
    if (!CanPaint(brush) || points.IsEmpty())
        return;
    // One brush over the bounds of all points, so a gradient runs through the whole cloud and not
    // through each cross.
    ID2D1Brush* native = PrepareBrush(brush, CZynPolygon(points).GetBoundsRect());
    if (!native)
        return;
    // Arms are pointSize long: at 8 a cross is 16 across and its lines are 2 wide. At 3 the width
    // would be 0.75 and is raised to 1.
    const FLOAT width = FLOAT(std::max(1.0, pointSize / 4));
    for (const CZynPoint& point : points) {
        m_target->DrawLine(ToPoint(point - CZynPoint(pointSize, 0)), ToPoint(point + CZynPoint(pointSize, 0)), native,
                           width);
        m_target->DrawLine(ToPoint(point - CZynPoint(0, pointSize)), ToPoint(point + CZynPoint(0, pointSize)), native,
                           width);
    }
}

// --- Plain shapes

// GDI leaves out the right and the lower edge of what it outlines; callers allow for it.
CZynRect CZynTargetManager::ToOutline(const CZynRect& rect) const
{
    // A rectangle from 0 to 10 then ends at 9, and a line one wide, snapped to 9.5, fills the last
    // pixel inside it.
    CZynRect outline = rect;
    if (m_kind == ZynGraphicsGDI) {
        outline.right -= 1;
        outline.bottom -= 1;
    }
    return outline;
}

void CZynTargetManager::DrawRectangle(const CZynRect& rect, const CZynBrush& brush, double lineWidth,
                                      const CZynStrokeStyle* style)
{
    if (!CanPaint(brush))
        return;
    // The brush gets the full rectangle and not the moved outline, so that its area is the same as
    // for a fill.
    ID2D1Brush* native = PrepareBrush(brush, rect);
    if (!native)
        return;
    CZynRect outline = ToOutline(rect);
    if (m_bSnapRectanglesToPixels)
        outline = CZynRect(Snap(outline.left, lineWidth), Snap(outline.right, lineWidth), Snap(outline.top, lineWidth),
                           Snap(outline.bottom, lineWidth));
    m_target->DrawRectangle(ToRect(outline), native, FLOAT(lineWidth), StyleFor(style));
}

void CZynTargetManager::FillRectangle(const CZynRect& rect, const CZynBrush& brush)
{
    if (!CanPaint(brush))
        return;
    // With the shadow on, the bevel is left out and the rectangle is filled in one piece.
    if (brush.GetGradientType() == ZynGradientBevel && !m_isShadowOn)
        return DrawBeveledRectangle(rect, brush, brush.GetBevelDepth());
    if (ID2D1Brush* native = PrepareBrush(brush, rect))
        m_target->FillRectangle(ToRect(rect), native);
}

void CZynTargetManager::DrawRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush, double lineWidth,
                                             const CZynStrokeStyle* style)
{
    if (!CanPaint(brush))
        return;
    ID2D1Brush* native = PrepareBrush(brush, rect.rect);
    if (!native)
        return;
    CZynRect outline = ToOutline(rect.rect);
    // Unlike plain rectangles, rounded ones are snapped only for the GDI kind.
    if (m_kind == ZynGraphicsGDI && m_bSnapRectanglesToPixels)
        outline = CZynRect(Snap(outline.left, lineWidth), Snap(outline.right, lineWidth), Snap(outline.top, lineWidth),
                           Snap(outline.bottom, lineWidth));
    m_target->DrawRoundedRectangle({ToRect(outline), FLOAT(rect.radiusX), FLOAT(rect.radiusY)}, native,
                                   FLOAT(lineWidth), StyleFor(style));
}

void CZynTargetManager::FillRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush)
{
    if (!CanPaint(brush))
        return;
    if (brush.GetGradientType() == ZynGradientBevel && !m_isShadowOn) {
        // The face lies 3 inside each edge, and its radii are smaller by 1.5: 4 becomes 2.5, while
        // 1 stops at 0 instead of going below.
        CZynRoundedRect face = rect;
        face.rect.DeflateRect(3, 3);
        face.radiusX = std::max(0.0, rect.radiusX - 1.5);
        face.radiusY = std::max(0.0, rect.radiusY - 1.5);
        return FillGeometryBevel(brush, CZynRoundedRectangleGeometry(rect), CZynRoundedRectangleGeometry(face));
    }
    if (ID2D1Brush* native = PrepareBrush(brush, rect.rect))
        m_target->FillRoundedRectangle({ToRect(rect.rect), FLOAT(rect.radiusX), FLOAT(rect.radiusY)}, native);
}

void CZynTargetManager::DrawEllipse(const CZynEllipse& ellipse, const CZynBrush& brush, double lineWidth,
                                    const CZynStrokeStyle* style)
{
    if (!CanPaint(brush) || ellipse.IsNull())
        return;
    if (ID2D1Brush* native = PrepareBrush(brush, ellipse.GetRect()))
        m_target->DrawEllipse({ToPoint(ellipse.center), FLOAT(ellipse.radiusX), FLOAT(ellipse.radiusY)}, native,
                              FLOAT(lineWidth), StyleFor(style));
}

void CZynTargetManager::FillEllipse(const CZynEllipse& ellipse, const CZynBrush& brush)
{
    if (!CanPaint(brush) || ellipse.IsNull())
        return;
    if (brush.GetGradientType() == ZynGradientBevel && !m_isShadowOn) {
        // The same inset on both axes, taken from the smaller radius: radii of 100 and 40 give 2,
        // so the face has 98 and 38.
        const double inset = 0.05 * std::min(ellipse.radiusX, ellipse.radiusY);
        const CZynEllipse face(ellipse.center, ellipse.radiusX - inset, ellipse.radiusY - inset);
        return FillGeometryBevel(brush, CZynEllipseGeometry(ellipse), CZynEllipseGeometry(face));
    }
    if (ID2D1Brush* native = PrepareBrush(brush, ellipse.GetRect()))
        m_target->FillEllipse({ToPoint(ellipse.center), FLOAT(ellipse.radiusX), FLOAT(ellipse.radiusY)}, native);
}

// --- Arcs and geometries

void CZynTargetManager::DrawArcBetweenPoints(const CZynPoint& from, const CZynPoint& to, const CZynSize& radii,
                                             BOOL clockwise, BOOL largeArc, const CZynBrush& brush, double lineWidth,
                                             const CZynStrokeStyle* style)
{
    // A path of a single arc, so that DrawGeometry can deal with brush and style.
    CZynComplexGeometry path(from, FALSE);
    path.AddArc(to, radii, clockwise, largeArc);
    DrawGeometry(path, brush, lineWidth, style);
}

// Angles are counter-clockwise from the right, whichever way the arc runs. They are turned into
// end points, since a path arc is told by its ends, its radii and which of the possible arcs is
// meant.
void CZynTargetManager::DrawArc(const CZynEllipse& ellipse, double startAngle, double finishAngle, BOOL clockwise,
                                const CZynBrush& brush, double lineWidth, const CZynStrokeStyle* style)
{
    if (ellipse.IsNull())
        return;
    const double start = NormalizeAngleDeg(startAngle);
    const double finish = NormalizeAngleDeg(finishAngle);
    // Equal directions mean the whole ellipse; an arc ending where it starts would leave nothing
    // to draw.
    if (std::abs(start - finish) < FLT_EPSILON)
        return DrawEllipse(ellipse, brush, lineWidth, style);
    // From 90 to 0 clockwise is 90 degrees, the smaller arc. Counter-clockwise it is 270, so the
    // larger one is asked for.
    const double sweep = NormalizeAngleDeg(clockwise ? start - finish : finish - start);
    DrawArcBetweenPoints(PointAt(ellipse, start), PointAt(ellipse, finish), {ellipse.radiusX, ellipse.radiusY},
                         clockwise, sweep > 180, brush, lineWidth, style);
}

// Gradients run over the reference rectangle, those with stops over the shape itself.
CZynRect CZynTargetManager::BrushAreaOf(const CZynGeometry& geometry, const CZynBrush& brush)
{
    if (!m_rectBrushReference.Size().IsEmpty() && brush.GetGradientStops().empty())
        return m_rectBrushReference;
    // A plain colour looks the same in any area, so its bounds stay empty; only gradients and
    // pictures need them worked out.
    CZynRect bounds;
    if (brush.GetGradientType() != ZynGradientNone || brush.GetImage())
        GetGeometryBoundingRect(geometry, bounds);
    return bounds;
}

void CZynTargetManager::DrawGeometry(const CZynGeometry& geometry, const CZynBrush& brush, double lineWidth,
                                     const CZynStrokeStyle* style)
{
    if (!CanPaint(brush))
        return;
    ID2D1Brush* paint = PrepareBrush(brush, BrushAreaOf(geometry, brush));
    // Without a usable brush the geometry isn't even created.
    auto* native = paint ? static_cast<ID2D1Geometry*>(CreateGeometry(geometry)) : nullptr;
    if (native)
        m_target->DrawGeometry(native, paint, FLOAT(lineWidth), StyleFor(style));
}

// For a bevel it calls itself with a vertical gradient from the brush's colour to white. That
// brush is no longer a bevel, so the second call goes on to the fill.
void CZynTargetManager::FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush)
{
    if (!CanPaint(brush))
        return;
    // A shape whose inner edge nobody knows is only lit from above.
    if (brush.GetGradientType() == ZynGradientBevel && !m_isShadowOn)
        return FillGeometry(geometry, {brush.GetColor(), CZynColor(1, 1, 1), ZynGradientVertical, brush.GetOpacity()});
    ID2D1Brush* paint = PrepareBrush(brush, BrushAreaOf(geometry, brush));
    auto* native = paint ? static_cast<ID2D1Geometry*>(CreateGeometry(geometry)) : nullptr;
    if (native)
        m_target->FillGeometry(native, paint);
}

// --- Pictures and text

void CZynTargetManager::DrawImage(const CZynImage& image, const CZynPoint& topLeft, const CZynSize& size,
                                  double opacity, int interpolation, const CZynRect& source)
{
    // Negative sizes draw nothing, whereas an empty size stands for the picture's own.
    if (!m_target || size.cx < 0 || size.cy < 0)
        return;
    auto* bitmap = static_cast<ID2D1Bitmap*>(CreateImage(image));
    if (!bitmap)
        return;
    const CZynRect target(topLeft, size.IsEmpty() ? GetImageSize(image) : size);
    // A negative factor means that none applies.
    if (m_opacityFactor >= 0)
        opacity *= m_opacityFactor;
    const CZynTransformScope mirror(this, target); // pictures stay the way they are in mirrored windows
    const D2D1_RECT_F place = ToRect(target);
    const D2D1_RECT_F part = ToRect(source);
    // A source without width or height stands for the whole picture, which Direct2D expects as a
    // null pointer.
    const bool hasPart = source.left != source.right && source.top != source.bottom;
    // Smoothing needs the consent of both the call and the picture: a 0 from either gives hard
    // pixels.
    m_target->DrawBitmap(bitmap, &place, FLOAT(std::clamp(opacity, 0.0, 1.0)),
                         interpolation != 0 && image.GetInterpolation() != 0
                             ? D2D1_BITMAP_INTERPOLATION_MODE_LINEAR
                             : D2D1_BITMAP_INTERPOLATION_MODE_NEAREST_NEIGHBOR,
                         hasPart ? &part : nullptr);
}

namespace
{

// Puts what one drawing call needs into a format that others use as well.
void SetLayout(IDWriteTextFormat* native, const CZynTextFormat& format)
{
    // Plain casts, so the alignments of CZynTextFormat must have the same numbers as those of
    // DirectWrite.
    native->SetTextAlignment(DWRITE_TEXT_ALIGNMENT(format.GetTextAlignment()));
    native->SetParagraphAlignment(DWRITE_PARAGRAPH_ALIGNMENT(format.GetParagraphAlignment()));
    native->SetWordWrapping(format.IsWordWrap() ? DWRITE_WORD_WRAPPING_WRAP : DWRITE_WORD_WRAPPING_NO_WRAP);
}

}

void CZynTargetManager::DrawText(const CString& text, const CZynRect& rect, const CZynTextFormat& format,
                                 const CZynBrush& brush)
{
    if (!m_target || text.IsEmpty())
        return;
    auto* native = static_cast<IDWriteTextFormat*>(CreateTextFormat(format));
    ID2D1Brush* paint = native ? PrepareBrush(brush, rect) : nullptr;
    if (!paint)
        return;
    // The native format is shared, so alignment, wrapping, line spacing and reading direction are
    // written on each call; an earlier one may have left others.
    SetLayout(native, format);
    const double angle = format.GetDrawingAngle();
    const bool isOnBaseline = format.GetParagraphAlignment() == ZynParagraphFar && !format.IsWordWrap() && angle == 0 &&
                              format.IsCompactBottomLine();
    // Uniform lines of height 0 with the baseline at 0: aligned to the bottom, the text stands
    // with its baseline on the lower edge of the rectangle, and descenders hang below it.
    native->SetLineSpacing(isOnBaseline ? DWRITE_LINE_SPACING_METHOD_UNIFORM : DWRITE_LINE_SPACING_METHOD_DEFAULT, 0,
                           0);

    const CZynTransformScope mirror(this, rect);
    native->SetReadingDirection(mirror.IsActive() ? DWRITE_READING_DIRECTION_RIGHT_TO_LEFT
                                                  : DWRITE_READING_DIRECTION_LEFT_TO_RIGHT);
    // Read after the mirror scope has been set up, so that the turn builds on its transform and
    // the end of the method puts that one back.
    const D2D1_MATRIX_3X2_F before = GetTargetTransform();
    // Turned text isn't clipped to the rectangle.
    int options = format.IsClip() && angle == 0 ? D2D1_DRAW_TEXT_OPTIONS_CLIP : D2D1_DRAW_TEXT_OPTIONS_NONE;
    if (format.IsColorFonts())
        options |= D2D1_DRAW_TEXT_OPTIONS_ENABLE_COLOR_FONT;
    if (angle != 0) {
        // About the point that the alignments name.
        const int across = format.GetTextAlignment();
        const int down = format.GetParagraphAlignment();
        const CZynPoint middle = rect.CenterPoint();
        // Leading and near text turns about the top left corner, trailing and far text about the
        // bottom right, centred text about the middle.
        const double x = across == ZynTextLeading ? rect.left : across == ZynTextTrailing ? rect.right : middle.x;
        const double y = down == ZynParagraphNear ? rect.top : down == ZynParagraphFar ? rect.bottom : middle.y;
        CZynMatrix turn;
        turn.SetRotate(-angle, x, y);
        // The pivot is given in the coordinates of the drawing, so the turn has to come before the
        // transform in force.
        turn.Multiply(CZynMatrix(before._11, before._12, before._21, before._22, before._31, before._32), TRUE);
        m_target->SetTransform(ToMatrix(turn));
    }

    IDWriteFactory* factory = GetFactories().write;
    CComPtr<IDWriteTextLayout> layout;
    const UINT length = UINT(text.GetLength());
    // A rectangle turned inside out counts as 0 wide, since DirectWrite takes no negative sizes.
    const FLOAT width = FLOAT(std::max(0.0, rect.Width()));
    const FLOAT height = FLOAT(std::max(0.0, rect.Height()));
    // Lines under or through the text and the trimming sign need a layout; other text takes the
    // shorter way. If the layout can't be made, the text is still drawn, but without them.
    if ((format.IsUnderline() || format.IsStrikethrough() || format.IsTrimming()) && factory &&
        SUCCEEDED(factory->CreateTextLayout(text, length, native, width, height, &layout))) {
        layout->SetUnderline(format.IsUnderline(), {0, length});
        layout->SetStrikethrough(format.IsStrikethrough(), {0, length});
        CComPtr<IDWriteInlineObject> sign;
        if (format.IsTrimming() && SUCCEEDED(factory->CreateEllipsisTrimmingSign(native, &sign)))
            layout->SetTrimming({DWRITE_TRIMMING_GRANULARITY_CHARACTER, 0, 0}, sign);
        m_target->DrawTextLayout(ToPoint(rect.TopLeft()), layout, paint, D2D1_DRAW_TEXT_OPTIONS(options));
    } else {
        m_target->DrawText(text, length, native, ToRect(rect), paint, D2D1_DRAW_TEXT_OPTIONS(options));
    }
    m_target->SetTransform(before);
}

// Measures with a layout of its own. Wrapped text breaks at maxWidth, and a width of 0 gives an
// empty size; other text ignores maxWidth and gets unlimited room. Failures give an empty size as
// well.
CZynSize CZynTargetManager::GetTextSize(const CString& text, const CZynTextFormat& format, double maxWidth,
                                        BOOL ignoreAngle)
{
    IDWriteFactory* factory = GetFactories().write;
    if (!factory || text.IsEmpty() || (format.IsWordWrap() && maxWidth == 0))
        return CZynSize();
    auto* native = static_cast<IDWriteTextFormat*>(CreateTextFormat(format));
    if (!native)
        return CZynSize();
    SetLayout(native, format);
    // DrawText may have left lines of height 0 in the shared format, which would spoil the
    // measured height.
    native->SetLineSpacing(DWRITE_LINE_SPACING_METHOD_DEFAULT, 0, 0);
    CComPtr<IDWriteTextLayout> layout;
    DWRITE_TEXT_METRICS metrics{};
    const FLOAT limit = format.IsWordWrap() ? FLOAT(std::max(0.0, maxWidth)) : FLT_MAX;
    if (FAILED(factory->CreateTextLayout(text, UINT(text.GetLength()), native, limit, FLT_MAX, &layout)) ||
        FAILED(layout->GetMetrics(&metrics)))
        return CZynSize();
    const CZynSize size(metrics.width, metrics.height);
    return ignoreAngle ? size : GetRotatedExtent(format.GetDrawingAngle(), size);
}

// Gives the distance from the top of a line to its baseline, read from a layout of one letter. The
// metrics start zeroed, so a layout that fails gives 0, as a missing format does.
double CZynTargetManager::GetTextBaseline(const CZynTextFormat& format)
{
    IDWriteFactory* factory = GetFactories().write;
    auto* native = factory ? static_cast<IDWriteTextFormat*>(CreateTextFormat(format)) : nullptr;
    if (!native)
        return 0;
    // With the uniform spacing that DrawText may leave behind, the baseline would come out as 0.
    native->SetLineSpacing(DWRITE_LINE_SPACING_METHOD_DEFAULT, 0, 0);
    CComPtr<IDWriteTextLayout> layout;
    DWRITE_LINE_METRICS line{};
    UINT count = 0;
    if (SUCCEEDED(factory->CreateTextLayout(u"x", 1, native, FLT_MAX, FLT_MAX, &layout)))
        layout->GetLineMetrics(&line, 1, &count);
    return line.baseline;
}

// --- Clips and layers

void CZynTargetManager::Apply(const Cut& cut)
{
    // Direct2D fixes the place of a clip or a mask when it is pushed. Using the transform kept in
    // the cut lets it be pushed again later at the same place, although the world has changed
    // since.
    const D2D1_MATRIX_3X2_F before = GetTargetTransform();
    m_target->SetTransform(cut.transform);
    // A bare rectangle can use the simpler clip; masks and opacity need a layer.
    if (cut.kind == Cut::Clip && !cut.mask) {
        m_target->PushAxisAlignedClip(cut.rect, D2D1_ANTIALIAS_MODE_PER_PRIMITIVE);
    } else {
        CComPtr<ID2D1Layer> layer;
        m_target->CreateLayer(nullptr, &layer);
        m_target->PushLayer({{-FLT_MAX, -FLT_MAX, FLT_MAX, FLT_MAX},
                             cut.mask,
                             D2D1_ANTIALIAS_MODE_PER_PRIMITIVE,
                             D2D1_IDENTITY_MATRIX,
                             cut.opacity,
                             cut.opacityBrush,
                             D2D1_LAYER_OPTIONS_NONE},
                            layer);
    }
    m_target->SetTransform(before);
}

void CZynTargetManager::Undo(const Cut& cut)
{
    // Must be the same test as in Apply, because Direct2D wants each push undone by the pop that
    // matches it.
    if (cut.kind == Cut::Clip && !cut.mask)
        m_target->PopAxisAlignedClip();
    else
        m_target->PopLayer();
}

// Puts a cut on top of the others. RGN_COPY first takes off the clips at the top, down to the
// nearest layer, and keeps them in the new cut: with A and B set, copying C leaves only C in force
// and A and B in its replaced list, from which PopCut brings them back.
void CZynTargetManager::PushCut(Cut cut, int mode)
{
    cut.transform = GetTargetTransform();
    while (mode == RGN_COPY && !m_cuts.empty() && m_cuts.back().kind == Cut::Clip) {
        Undo(m_cuts.back());
        // The latest comes off first, so inserting at the front leaves the oldest first, the order
        // in which they must be pushed again.
        cut.replaced.insert(cut.replaced.begin(), std::move(m_cuts.back()));
        m_cuts.pop_back();
    }
    Apply(cut);
    m_cuts.push_back(std::move(cut));
}

// Removes the latest cut of a kind, even from below others. The target pops only from the top, so
// everything down to that cut is undone, and what lay above it is applied again after the clips it
// had replaced. With a clip below a layer, popping the clip undoes both and pushes the layer
// again. FALSE if there is none of that kind.
BOOL CZynTargetManager::PopCut(int kind)
{
    auto found = std::find_if(m_cuts.rbegin(), m_cuts.rend(), [&](const Cut& cut) { return cut.kind == kind; });
    if (!m_target || found == m_cuts.rend())
        return FALSE;
    // From a reverse position to a plain index: if the last of three is found, 3 - 0 - 1 = 2.
    const size_t index = m_cuts.rend() - found - 1;
    for (size_t i = m_cuts.size(); i-- > index;)
        Undo(m_cuts[i]);
    // Taken out first, because erasing the cut destroys its list.
    const std::vector<Cut> replaced = std::move(m_cuts[index].replaced);
    m_cuts.erase(m_cuts.begin() + index);
    m_cuts.insert(m_cuts.begin() + index, replaced.begin(), replaced.end());
    for (size_t i = index; i < m_cuts.size(); ++i)
        Apply(m_cuts[i]);
    return TRUE;
}

void CZynTargetManager::SetClipRect(const CZynRect& rect, int mode)
{
    if (!m_target)
        return;
    // Stacked clips intersect by themselves, so these modes need only the rectangle; the others
    // have to combine shapes. PushCut fills in the transform that is left empty here.
    if (mode == RGN_COPY || mode == RGN_AND)
        PushCut({Cut::Clip, {}, nullptr, ToRect(rect), 1, nullptr, {}}, mode);
    else
        SetClipGeometry(CZynRectangleGeometry(rect), mode);
}

void CZynTargetManager::SetClipGeometry(const CZynGeometry& geometry, int mode)
{
    if (!m_target)
        return;
    CComPtr<ID2D1Geometry> shape = static_cast<ID2D1Geometry*>(CreateGeometry(geometry));
    if (!shape)
        return;
    if (mode == RGN_COPY || mode == RGN_AND)
        return PushCut({Cut::Clip, {}, shape, {}, 1, nullptr, {}}, mode);

    // Combined with the latest clip on the pixels, since both may have been set under different transforms. Cutting
    // something out only adds to the clips there are.
    ID2D1Factory* factory = GetFactories().d2d;
    // Stands for the whole target: where there is no clip everything shows, so cutting a shape out
    // leaves all but the shape.
    constexpr FLOAT Everything = 1e6f;
    CComPtr<ID2D1RectangleGeometry> rect;
    factory->CreateRectangleGeometry({-Everything, -Everything, Everything, Everything}, &rect);
    CComPtr<ID2D1Geometry> old = rect;
    const auto latest = std::find_if(m_cuts.rbegin(), m_cuts.rend(), [](const Cut& c) { return c.kind == Cut::Clip; });
    // Stacking can only narrow what shows, which is enough for a cut-out. The other modes can
    // widen it, so their result has to take the place of the latest clip.
    const bool replaces = mode != RGN_DIFF && latest != m_cuts.rend();
    if (replaces) {
        if (!latest->mask)
            factory->CreateRectangleGeometry(latest->rect, &rect);
        CComPtr<ID2D1TransformedGeometry> placed;
        // The transform kept with the old clip brings it to pixels.
        factory->CreateTransformedGeometry(latest->mask ? latest->mask.p : rect.p, latest->transform, &placed);
        old = placed;
    }
    CComPtr<ID2D1PathGeometry> combined;
    CComPtr<ID2D1GeometrySink> sink;
    factory->CreatePathGeometry(&combined);
    combined->Open(&sink);
    const D2D1_MATRIX_3X2_F transform = GetTargetTransform();
    const D2D1_COMBINE_MODE how = mode == RGN_DIFF  ? D2D1_COMBINE_MODE_EXCLUDE
                                  : mode == RGN_XOR ? D2D1_COMBINE_MODE_XOR
                                                    : D2D1_COMBINE_MODE_UNION;
    // The present transform does the same for the new shape, while the old one is there already.
    old->CombineWithGeometry(shape, how, &transform, 0.25f, sink);
    sink->Close();

    // The identity, because the combined shape is in pixels and must not be moved again.
    Cut cut{Cut::Clip, D2D1_IDENTITY_MATRIX, combined, {}, 1, nullptr, {}};
    const size_t index = replaces ? m_cuts.rend() - latest - 1 : m_cuts.size();
    // If no clip is replaced, index equals the size and nothing is undone.
    for (size_t i = m_cuts.size(); i-- > index;)
        Undo(m_cuts[i]);
    // The old clip moves into the list of the new one, so that ReleaseClip can bring it back.
    if (replaces)
        cut.replaced = {std::exchange(m_cuts[index], cut)};
    else
        m_cuts.push_back(cut);
    // The exchange stored the cut before its list was filled, so it is stored once more.
    m_cuts[index] = cut;
    for (size_t i = index; i < m_cuts.size(); ++i)
        Apply(m_cuts[i]);
}

// Ends only the latest clip: those it replaced come back, and layers pushed after it stay.
void CZynTargetManager::ReleaseClip()
{
    PopCut(Cut::Clip);
}
