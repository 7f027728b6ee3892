#pragma once

// The box in which charts in three dimensions stand: its turn and perspective, its walls, and the way from its own
// coordinates (-1 to 1) to the screen. The chart has one in any case; flat charts leave it alone.

#include <memory>

#include "charts/ZynChartFormats.h"
#include "charts/ZynChartTypes.h"
#include "charts/shapes3d/ZynChartShape3DWall.h"
#include "graphics/ZynPointsArray.h"

class CZynEngine3D;

struct CZynChartDiagramEdge {
    int nVertex1 = -1;
    int nVertex2 = -1;
    int nAxisID = -1; // of the axis that runs along it
    int nEdge1 = -1;  // the two that span that axis' wall
    int nEdge2 = -1;
};

// A drag that turns the diagram, or something in it.
struct CZynChartRotationRecord {
    enum Mask { Turn = 1, Tilt = 2 };
    CZynPoint start;
    CZynPoint last;
    CZynPoint current;
    DWORD mask = 0;
};

class CZynChartDiagram3D
{
public:
    using Matrix = std::array<std::array<double, 4>, 4>; // by rows

    CZynChartDiagram3D();
    CZynChartDiagram3D(const CZynChartDiagram3D&) = delete;
    virtual ~CZynChartDiagram3D();

    // --- Settings
    void ResetDefaults();
    void SetChart(CZynChartVisualObject* chart);
    void SetPosition(double turn, double elevation, double perspective);
    void SetDepth(double depth);
    void SetZoom(double zoom);
    void SetXAxisHorizontal(BOOL horizontal);
    void SetRenderingType(int kind, int mode = 1); // ZynEngine3DKind
    void SetWallMask(DWORD mask, BOOL redraw = FALSE);

    double GetTurn() const;      // [0, 360)
    double GetElevation() const; // [-90, 90]
    double GetDepthScale() const;
    BOOL IsWallVisible(int wall) const;
    virtual CZynEngine3D* GetEngine3D();
    virtual void ReleaseEngine();
    CZynGraphicsManager* GetManager() const { return m_pManager; } // of the drawing that is going on
    enum WallRole { WallFace, WallBottom, WallEdge, WallTop, WallLine };
    const CZynBrush& GetWallBrush(int wall, int role) const; // the format's, else the theme's
    // Where the viewer stands, in the box's own coordinates; FALSE: so far away that only the direction counts.
    BOOL GetEye(CZynPoint& eye) const;

    // --- From the box to the screen
    int FindAxisEdge(int axisId) const;
    CZynPoint GetAxisEdgePoint(int axisId, int which) const;
    BOOL GetAxisLine(int axisId, CZynPoint& from, CZynPoint& to) const;
    CZynPoint ProjectPoint(const CZynPoint& point, const CZynPoint& center = {-1, -1}, BOOL toScreen = TRUE) const;
    void ProjectVector(CZynPoint& point, double zScale, const CZynPoint& center, BOOL toScreen) const;
    void ToScreen(CZynPoint& point, const CZynPoint& center) const;
    void FromScreen(CZynPoint& point, const CZynPoint& center) const;
    CZynPoint Unscale(const CZynPoint& vector) const;
    void ProjectShape(CZynChartShape3D* shape, BOOL withView);
    void CollectWallSides(CPtrList& back, CPtrList& front);

    // --- Layout and drawing
    virtual void AdjustLayout(CZynGraphicsManager* manager, const CZynRect& plotArea);
    virtual void BeginDraw(CZynGraphicsManager* manager);
    virtual void EndDraw(const CZynRect& rect, CZynGraphicsManager* manager);
    virtual void DrawWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline);
    virtual void DrawSideWalls(CZynGraphicsManager* manager, BOOL fill, BOOL outline);
    virtual void DrawFloor(CZynGraphicsManager* manager, BOOL fill, BOOL outline);
    virtual void DrawWallShapes(CZynGraphicsManager* manager);
    virtual void DrawWall(CZynGraphicsManager* manager, int wall, BOOL fill, BOOL outline);
    virtual void DrawFaceOutline(CZynGraphicsManager* manager, const CZynPointsArray& face, const CZynBrush& brush,
                                 double width);

    // --- Mouse
    void OnMouseDown(const CZynPoint& point);
    void OnMouseMove(const CZynPoint& point);
    BOOL OnMouseWheel(const CZynPoint& point, short delta);
    void StopRotation();
    BOOL IsRotating() const { return m_ptDragStart.x != -1 || m_ptDragStart.y != -1; }

    enum MouseMask { MouseTurns = 1, MouseTilts = 2, MouseShowsHand = 4 };
    enum WallMask {
        FillSideWall = 0x01,
        OutlineSideWall = 0x02,
        FillBackWall = 0x04,
        OutlineBackWall = 0x08,
        FillFloor = 0x10,
        OutlineFloor = 0x20,
    };

    // What a host sets is copied with a chart, in ZynChartVisualObjectCopy.cpp.
    CZynChartElementFormat m_wallFormat;
    double m_dblXRotation = 105; // the turn, plus 90
    double m_dblYRotation = 15;
    double m_dblFixedRotation = 270;
    double m_dblPerspective = 0.5;
    CZynPoint m_ptLastDrag{-1, -1};
    CZynPoint m_ptDragStart{-1, -1}; // -1: there is none
    DWORD m_dwMouseRotationMask = 0;
    BOOL m_bWheelPerspective = FALSE;
    double m_dblWheelStep = 0.1;
    double m_dblEdgeAngle = 0;
    BOOL m_bXAxisHorizontal = TRUE;
    double m_dblHeightScale = 1;
    double m_dblDepthScale = 0; // 0: automatic
    double m_dblDepth = 0.1;
    double m_dblDepthFactor = 0.5;
    double m_dblZoom = 1;
    CZynPoint m_ptOffset;
    BOOL m_bFixedAspect = FALSE;
    BOOL m_bHardwareEdgeAngle = FALSE;
    DWORD m_dwWallMask = 0x3F;
    BOOL m_bThickWall = TRUE; // walls are solid shapes
    BOOL m_bJoinWalls = TRUE;
    BOOL m_bRenderOption = TRUE; // back faces are drawn
    BOOL m_bDefaultThickWall = FALSE;
    int m_nThickWallMode = 0;
    BOOL m_bReorder = FALSE;
    BOOL m_bLayoutDirty = TRUE;
    BOOL m_bFaceNormals = FALSE;
    Matrix m_matProjection{};
    Matrix m_matScale{};
    Matrix m_matProjectionInv{};
    Matrix m_matScaleInv{};
    CZynRect m_rectPlot;
    CZynSize m_szMargins; // for the labels of the axes
    std::vector<CZynPoint> m_arVertices;
    std::vector<CZynChartDiagramEdge> m_arEdges;
    std::array<CZynChartShape3DWall, 5> m_arWalls; // by CZynChartShape3DWall::Kind
    std::vector<CZynPoint> m_arScreenVertices;
    CZynChartVisualObject* m_pChart = nullptr;
    CZynEngine3D* m_pEngine = nullptr;
    BOOL m_bOwnsEngine = TRUE;
    CZynGraphicsManager* m_pManager = nullptr;
    double m_dblMinX = 0;
    double m_dblMaxX = 0;
    double m_dblMinY = 0;
    double m_dblMaxY = 0;
    double m_dblMinZ = 0;
    double m_dblMaxZ = 0;
    CZynPoint m_ptCentre;

private:
    void UpdateEdgeAxes(BOOL force);
    void BuildVertices();
    void BuildWalls();
    void UpdateWalls();
    void BuildProjection();
    void BuildScaling();
    void SetLayoutDirty();
    int GetHorizontalAxisId() const { return m_bXAxisHorizontal ? ZynAxisX : ZynAxisY; }
    int GetVerticalAxisId() const { return m_bXAxisHorizontal ? ZynAxisY : ZynAxisX; }
    CZynPoint GetCenter(const CZynPoint& center) const
    {
        return center.x == -1 && center.y == -1 ? m_rectPlot.CenterPoint() : center;
    }
};
