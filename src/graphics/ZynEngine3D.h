#pragma once
// Draws the faces and edges of 3D charts. Callers project their model and hand over points on the target with a depth.
// This plain engine leaves the depth out and draws through a graphics manager: what is drawn later lies in front.

#include "graphics/ZynGraphicsManager.h"

class CZynEngine3D : public CObject
{
    DECLARE_DYNCREATE(CZynEngine3D)

public:
    virtual void Release() { m_isInitialized = FALSE; }
    virtual BOOL IsHardware() const { return FALSE; }
    virtual BOOL DrawsThroughManager() const { return TRUE; }
    virtual BOOL Initialize(int mode);
    virtual void SetMode(int mode) {}
    virtual int GetMode() const { return 0; }

    virtual void SetTargetRect(const CZynRect& rect, double nearDepth, double farDepth) { m_targetRect = rect; }
    virtual void SetClearColor(const CZynColor& color) { m_clearColor = color; }
    // Drawing does something only between these two.
    virtual void AttachManager(CZynGraphicsManager* manager);
    virtual void DetachManager(const CZynRect& rect, CZynGraphicsManager* manager);

    virtual BOOL SetAntialiasing(BOOL on); // returns what it was
    virtual void SetNormal(double x, double y, double z) {}
    virtual void DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth = 1,
                          const CZynStrokeStyle* style = nullptr);
    virtual void DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1,
                           const CZynStrokeStyle* style = nullptr);
    virtual void FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush);
    virtual void FillPolygon(const CZynPolygon& polygon, const CZynBrush& brush);
    virtual void DrawLinesDefault(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1);
    virtual void DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, const CZynPoint& p4,
                                const CZynBrush& fill, const CZynBrush& line, double lineWidth = 1,
                                BOOL drawFill = TRUE, BOOL drawLine = TRUE);

    // --- State that callers set for a while

    BOOL m_isDrawingWall = FALSE;    // with a depth buffer: fills hide nothing and are not hidden
    BOOL m_isDrawingSurface = FALSE; // with a depth buffer: translucent fills are hidden too
    BOOL m_isOpaque = FALSE;         // with a depth buffer: the brushes' opacity is ignored
    double m_opacityFactor = -1;     // AttachManager hands it to the manager for the pass; -1: none

protected:
    BOOL m_isInitialized = FALSE;
    CZynRect m_targetRect;
    CZynColor m_clearColor;
    CZynGraphicsManager* m_manager = nullptr;

private:
    double m_managerFactor = -1; // the manager's own, put back after the pass
};

enum ZynEngine3DKind { ZynEngine3DPlain = 0, ZynEngine3DOpenGL = 1 };

// The caller owns the engine. What it got, it learns from IsHardware and GetMode.
CZynEngine3D* CreateEngine3D(int kind, int mode);
