/*
 * Builds the outline of a shape from figures kept in the coordinates of a design rectangle, and
 * turns them into text and back. CreateGeometry copies the paths that are wanted, stretches them
 * from the design rectangle to the item's and leaves the stored ones alone. One Fields routine
 * serves both writing and reading, so the two directions share their field names and order;
 * SegmentInfo stands between the path's segment classes and that text. Reading appends figures, so
 * SetCustomProps empties the list first.
 */
#include "diagram/ZynDiagramCustomShape.h"

#include <algorithm>

#include "core/TagFields.h"

IMPLEMENT_DYNCREATE(CZynDiagramCustomShape, CZynDiagramShape)

namespace
{

// A piece of an outline as descriptions have it.
struct SegmentInfo {
    // These numbers go into the text as KIND, so reordering them would change the meaning of
    // stored descriptions.
    enum { Line, Bezier, Arc };

    // Without a segment it is a line to a default point, which reading then fills in. Any segment
    // that is neither a Bezier nor an arc counts as a line.
    explicit SegmentInfo(const CZynSegment* segment = nullptr)
    {
        if (!segment)
            return;
        end = segment->m_point;
        if (const auto* bezier = dynamic_cast<const CZynBezierSegment*>(segment)) {
            kind = Bezier;
            control1 = bezier->m_control1;
            control2 = bezier->m_control2;
        } else if (const auto* arc = dynamic_cast<const CZynArcSegment*>(segment)) {
            kind = Arc;
            radii = arc->m_radii;
            isClockwise = arc->m_isClockwise;
            isLargeArc = arc->m_isLargeArc;
            rotation = arc->m_rotation;
        }
    }
    void AddTo(CZynComplexGeometry& path) const
    {
        switch (kind) {
        case Line: path.AddLine(end); break;
        case Bezier: path.AddBezier(control1, control2, end); break;
        case Arc: path.AddArc(end, radii, isClockwise, isLargeArc, rotation); break;
        }
    }
    void Fields(TagFields& fields)
    {
        // KIND comes first because it decides which fields follow, in reading too.
        fields.Int(u"KIND", kind, Line, Line, Arc);
        fields.Point(u"POINT", end);
        if (kind == Bezier) {
            fields.Point(u"CONTROL1", control1);
            fields.Point(u"CONTROL2", control2);
        } else if (kind == Arc) {
            fields.Size(u"RADII", radii);
            fields.Bool(u"CLOCKWISE", isClockwise, TRUE);
            fields.Bool(u"LARGE", isLargeArc);
            fields.Double(u"ROTATION", rotation);
        }
    }

    int kind = Line;
    CZynPoint end, control1, control2;
    CZynSize radii;
    BOOL isClockwise = TRUE, isLargeArc = FALSE;
    double rotation = 0;
};

}

CZynDiagramCustomShape::Figure& CZynDiagramCustomShape::AddFigure(const CZynPoint& start, BOOL closed)
{
    // Each figure has its own allocation, so the returned reference outlives growth of the list,
    // but not SetCustomProps or CopyFrom, which clear it.
    Figure& figure = *m_figures.emplace_back(std::make_unique<Figure>());
    figure.path.SetStart(start);
    figure.path.SetClosed(closed);
    return figure;
}

// Without figures for the shadow the outline throws it.
CZynDiagramShape::Figures CZynDiagramCustomShape::CreateGeometry(BOOL forShadow)
{
    // A design width of 100 on an item 250 wide gives 2.5. A side of 0 gives 1, which also avoids
    // the division.
    const double sx = m_rectDesign.Width() != 0 ? m_rect.Width() / m_rectDesign.Width() : 1;
    const double sy = m_rectDesign.Height() != 0 ? m_rect.Height() / m_rectDesign.Height() : 1;
    const BOOL hasShadow =
        std::any_of(m_figures.begin(), m_figures.end(), [](auto& figure) { return figure->isShadow; });
    Figures made;
    for (const auto& figure : m_figures) {
        // Shadow figures are taken only for a shadow, and then alone. In all other cases, a shadow
        // without figures of its own included, the ordinary ones are.
        if (figure->isShadow != (forShadow && hasShadow))
            continue;
        auto path = std::make_unique<CZynComplexGeometry>();
        path->CopyFrom(figure->path);
        // Scaling keeps the design corner in place, so the move afterwards is just the distance
        // between the corners. With a design left of 10, a factor of 2.5 and an item left of 200,
        // x = 50 becomes 110 and then 300.
        path->Scale(sx, sy, m_rectDesign.TopLeft());
        path->Offset(m_rect.TopLeft() - m_rectDesign.TopLeft());
        // Applied after the stretching, so the shadow's distance follows the scale ratio and not
        // the item's size.
        if (figure->isShadow)
            path->Offset({figure->shadowOffset.x * m_szScaleRatio.cx, figure->shadowOffset.y * m_szScaleRatio.cy});
        made.push_back(std::move(path));
    }
    return made;
}

// --- Descriptions

void CZynDiagramCustomShape::Fields(TagFields& fields)
{
    const auto figureFields = [](TagFields& ofFigure, Figure& figure) {
        CZynPoint start = ofFigure.IsReading() ? CZynPoint() : figure.path.GetStart();
        BOOL isClosed = figure.path.IsClosed();
        std::vector<SegmentInfo> segments;
        // When reading, the figure is new and this list starts empty; Items fills it, and the
        // segments go into the path at the end.
        for (const auto& segment : figure.path.GetSegments())
            segments.emplace_back(segment.get());
        ofFigure.Point(u"START", start);
        ofFigure.Bool(u"CLOSED", isClosed, TRUE);
        ofFigure.Bool(u"SHADOW", figure.isShadow);
        ofFigure.Point(u"SHADOW_OFFSET", figure.shadowOffset);
        ofFigure.Items(u"SEGMENTS", u"SEGMENT", segments,
                       [](TagFields& ofSegment, SegmentInfo& segment) { segment.Fields(ofSegment); });
        if (!ofFigure.IsReading())
            return;
        // The start is set before the segments are added, each of which gives only its own end.
        figure.path.SetStart(start);
        figure.path.SetClosed(isClosed);
        for (const SegmentInfo& segment : segments)
            segment.AddTo(figure.path);
    };
    CZynPoint corner = m_rectDesign.TopLeft();
    CZynSize size = m_rectDesign.Size();
    fields.Point(u"DESIGN_CORNER", corner);
    fields.Size(u"DESIGN_SIZE", size);
    // Put together again in both directions; in writing the values are simply the same.
    m_rectDesign = {corner, size};
    if (fields.IsReading()) {
        fields.ForEach(u"FIGURE", [&](TagFields& ofFigure) {
            figureFields(ofFigure, *m_figures.emplace_back(std::make_unique<Figure>()));
        });
        return;
    }
    for (const auto& figure : m_figures)
        fields.Block(u"FIGURE", [&](TagFields& ofFigure) { figureFields(ofFigure, *figure); });
}

void CZynDiagramCustomShape::GetCustomProps(CString& name, CString& text)
{
    name = u"CZynDiagramCustomShape";
    TagFields::Write(text, [this](TagFields& fields) { Fields(fields); });
}

BOOL CZynDiagramCustomShape::SetCustomProps(const CString& text)
{
    // The shape is marked dirty even if the text could not be read whole, since the old figures
    // are gone by then.
    m_figures.clear();
    const BOOL isWhole = TagFields::Read(text, [this](TagFields& fields) { Fields(fields); });
    SetDirty(TRUE);
    return isWhole;
}

void CZynDiagramCustomShape::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynDiagramShape::CopyFrom(other);
    const auto* shape = dynamic_cast<const CZynDiagramCustomShape*>(&other);
    // Copying a shape onto itself must stop here, or the clearing below would empty the source.
    if (!shape || shape == this)
        return;
    m_rectDesign = shape->m_rectDesign;
    m_figures.clear();
    for (const auto& figure : shape->m_figures) {
        // Paths are copied, not shared, so either shape can change its figures alone.
        Figure& copy = *m_figures.emplace_back(std::make_unique<Figure>());
        copy.path.CopyFrom(figure->path);
        copy.isShadow = figure->isShadow;
        copy.shadowOffset = figure->shadowOffset;
    }
}
