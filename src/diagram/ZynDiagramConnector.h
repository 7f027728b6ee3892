#pragma once
// A line between items of a diagram: straight through two points, a curve or a polyline through more. Its ends follow
// the anchors that they are attached to, its rectangle always lies around its points.

#include <array>

#include "diagram/ZynDiagramVisualObject.h"

class CZynDiagramConnector : public CZynDiagramVisualObject // shows no text; a label is an item of its own
{
    DECLARE_DYNCREATE(CZynDiagramConnector)

public:
    enum CapType {
        CapNone,
        CapOpenArrow,
        CapNotchedArrow,
        CapTriangle,
        CapFilledTriangle,
        CapEllipse,
        CapFilledEllipse,
        CapDiamond,
        CapFilledDiamond,
    };
    struct ArrowCap {
        int type = CapNone;
        double length = 11;
        double width = 3;  // to each side of the line
        CZynBrush fill;    // empty: the line's
        CZynBrush outline; // the same
    };
    enum CurveType { CurveStraight = 0, CurveSpline = 1 };

    explicit CZynDiagramConnector(CZynVisualContainer* container = nullptr);
    ~CZynDiagramConnector() override;

    // --- Points

    // Both items must be in the same container.
    BOOL Connect(CZynDiagramVisualObject* first, CZynDiagramVisualObject* second, UINT firstAnchor = ZynAnchorCenter,
                 UINT secondAnchor = ZynAnchorCenter);
    virtual BOOL AddEnds(const CZynDiagramConnectionPoint& start, const CZynDiagramConnectionPoint& end);
    BOOL InsertPoint(int index, const CZynPoint& position);
    int FindPoint(const CZynDiagramConnectionPoint& point) const; // -1: there is none
    CZynPoint GetPosition(const CZynDiagramConnectionPoint& point, BOOL tracked = FALSE) const;
    int GetPointPositions(CZynPointsArray& positions) const;
    int GetTrackedPositions(CZynPointsArray& positions) const; // where they are being dragged to
    CZynRect GetPathBounds() const;
    BOOL IsAttached() const;
    BOOL IsAttachedItemSelected() const;

    // --- Look

    void SetCurveType(int type);
    void SetBeginCap(int type, double length, double width) { SetCap(m_beginCap, type, length, width); }
    void SetEndCap(int type, double length, double width) { SetCap(m_endCap, type, length, width); }
    void SetBeginCapFillBrush(const CZynBrush& brush) { SetCapBrush(m_beginCap.fill, brush); }
    void SetBeginCapOutlineBrush(const CZynBrush& brush) { SetCapBrush(m_beginCap.outline, brush); }
    void SetEndCapFillBrush(const CZynBrush& brush) { SetCapBrush(m_endCap.fill, brush); }
    void SetEndCapOutlineBrush(const CZynBrush& brush) { SetCapBrush(m_endCap.outline, brush); }

    // --- One point is dragged. The container does it.

    virtual int HitTestPoints(const CZynPoint& point, int* index); // the handle; ZynHitInside: it may not be dragged
    virtual void BeginTrackPoint(const CZynDiagramConnectionPoint& point);
    virtual void EndTrackPoint(BOOL apply);
    BOOL IsTrackingPoint() const { return m_nTrackedPoint >= 0; }
    CZynDiagramConnectionPoint GetTrackedPoint() const;
    BOOL SetTrackedPoint(const CZynDiagramConnectionPoint& point); // FALSE: it is there already

    // Finds the way between the ends, of the dragged points too.
    virtual void RecalcPoints();
    virtual void SyncTrackedPoints(BOOL apply);

    BOOL IsConnector() const override { return TRUE; }
    void SetRect(const CZynRect& rect, BOOL redraw = FALSE) override;
    void SetSelected(BOOL select) override;
    void CalcTrackers(const CZynRect& rect) override;
    BOOL CanTrack() const override { return FALSE; }
    void Invalidate() override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void DrawTrackers(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill) override;
    int HitTest(const CZynPoint& point) override;
    double GetHitTolerance() const override { return 8; }
    BOOL OnSetCursor(const CZynPoint& point) override;
    void RecalcAnchorPoints() override;
    UINT HitTestAnchors(const CZynPoint& point) override { return HitTestAnchorTable(point); }
    void OnAddedToDiagram(CZynDiagramVisualContainer* container) override;
    void DetachConnectors(CZynDiagramVisualContainer* container) override;
    void Rescale(double sx, double sy, BOOL caps = TRUE, BOOL lineWidth = TRUE) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    void CopyFrom(const CZynBaseVisualObject& other) override; // its ends are free

    std::vector<CZynDiagramConnectionPoint> m_points;
    std::vector<CZynDiagramConnectionPoint> m_trackedPoints; // while it is selected
    ArrowCap m_beginCap;
    ArrowCap m_endCap;
    int m_nCurveType = CurveSpline;
    BOOL m_bNoRescale = FALSE; // its points are already what they are to be

protected:
    using Points = std::vector<CZynDiagramConnectionPoint>;

    virtual void DrawPath(CZynGraphicsManager* manager, const CZynBrush& brush);
    virtual void DrawBeginCap(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill);
    virtual void DrawEndCap(CZynGraphicsManager* manager, const CZynBrush& outline, const CZynBrush& fill);

    // For lines that find their own way: the ends, and two points between them that nobody drags.
    static void EnsureFourPoints(Points& points);
    void RemoveMiddleTrackers();

    int m_nTrackedPoint = -1;

private:
    using CapPoints = std::array<CZynPoint, 10>;

    void SetCap(ArrowCap& cap, int type, double length, double width);
    void SetCapBrush(CZynBrush& brush, const CZynBrush& value);
    BOOL IsDraggable() const;
    void WidenRedrawArea();
    int GetDrawnPositions(CZynPointsArray& positions) const;
    double GetPathWidth() const;
    CapPoints CalcCapPoints(const ArrowCap& cap, const CZynPoint& end, const CZynPoint& neighbour) const;
    CZynPoint GetPullBack(const ArrowCap& cap, const CZynPoint& end, const CZynPoint& neighbour) const;
    void DrawCap(CZynGraphicsManager* manager, const ArrowCap& cap, const CZynPoint& end, const CZynPoint& neighbour,
                 const CZynBrush& outline, const CZynBrush& fill);
};
