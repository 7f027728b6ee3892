/*
 * Holds back the figures of a pass instead of painting them at once. AttachManager empties the
 * scene, the drawing calls ask CanDraw and then add to it through Fill or Stroke, and
 * DetachManager paints it in one go. SetTargetRect has to come before the first figure, because
 * each point is converted with the rectangle and depth range known at that moment.
 */
#pragma once
// Draws with a depth for every point: faces may come in any order, and those that run through each other are right
// too. The finished picture goes to the graphics manager at the end of the pass.

#include "graphics/ZynEngine3D.h"
#include "platform/vector/DepthScene.h"

class CZynEngine3DOpenGL : public CZynEngine3D
{
    DECLARE_DYNCREATE(CZynEngine3DOpenGL)

public:
    void Release() override;
    BOOL IsHardware() const override { return TRUE; }
    BOOL DrawsThroughManager() const override { return FALSE; }
    BOOL Initialize(int mode) override;
    void SetMode(int mode) override { m_mode = mode; }
    int GetMode() const override { return m_mode; }

    void SetTargetRect(const CZynRect& rect, double nearDepth, double farDepth) override;
    void AttachManager(CZynGraphicsManager* manager) override;
    void DetachManager(const CZynRect& rect, CZynGraphicsManager* manager) override;

    // Kept in the engine, so it works without a manager too. It counts for figures added later,
    // since each one carries its own copy in its style.
    BOOL SetAntialiasing(BOOL on) override { return std::exchange(m_isAntialiasing, on); }
    void DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth = 1,
                  const CZynStrokeStyle* style = nullptr) override;
    void DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1,
                   const CZynStrokeStyle* style = nullptr) override;
    void FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush) override; // polygons only
    void FillPolygon(const CZynPolygon& polygon, const CZynBrush& brush) override;
    void DrawLinesDefault(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1) override;
    void DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, const CZynPoint& p4,
                        const CZynBrush& fill, const CZynBrush& line, double lineWidth = 1, BOOL drawFill = TRUE,
                        BOOL drawLine = TRUE) override;

private:
    // Also guards m_manager for Stroke, which uses it without a test. New drawing methods should
    // ask this first.
    BOOL CanDraw(const CZynBrush& brush) const { return m_isInitialized && m_manager && !brush.IsFullyEmpty(); }
    platform::vector::DepthPoint ToScene(const CZynPoint& point) const;
    platform::vector::DepthStyle StyleOf(const CZynBrush& brush, const CZynPoint* points, int count,
                                         BOOL isOpaque) const;
    void Fill(const CZynPoint* points, int count, const CZynBrush& brush, double lineWidth);
    void Stroke(const CZynPoint* points, int count, BOOL closed, const CZynBrush& brush, double lineWidth,
                const CZynStrokeStyle* style, BOOL isOpaque);

    int m_mode = 1;
    // ToScene divides by it, so SetTargetRect keeps it at 1e-6 or more.
    double m_depthRange = 1;
    double m_pixelsPerUnit = 1; // where the manager draws larger or smaller than asked
    BOOL m_isAntialiasing = TRUE;
    // In pixels of the target, not in logical units.
    platform::vector::DepthScene m_scene;
};
