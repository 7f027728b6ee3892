#pragma once
// A line of level and upright pieces. The user drags the middle one.

#include "diagram/ZynDiagramConnector.h"

class CZynDiagramElbowConnector : public CZynDiagramConnector
{
    DECLARE_DYNCREATE(CZynDiagramElbowConnector)

public:
    enum Orientation { Automatic = 0, LevelEnds = 1, UprightEnds = 2 };

    explicit CZynDiagramElbowConnector(int orientation = Automatic) : m_nOrientation(orientation) {}

    void SetOrientation(int orientation);
    int GetOrientation() const { return m_nOrientation; }
    int GetOrientation(const CZynPoint& start, const CZynPoint& end) const; // never automatic
    void SetElbowPoint(const CZynPoint& point);                             // (0, 0): the middle piece is half way
    CZynPoint GetElbowPoint() const { return m_ptElbow; }

    void RecalcPoints() override;
    void SyncTrackedPoints(BOOL apply) override;
    void BeginTrackPoint(const CZynDiagramConnectionPoint& point) override;
    void EndTrackPoint(BOOL apply) override;
    int HitTestPoints(const CZynPoint& point, int* index) override;
    BOOL IsTrackingExtraHandle() const override;
    BOOL TrackExtraHandle(const CZynPoint& point) override;
    void CalcTrackers(const CZynRect& rect) override;
    void SetSelected(BOOL select) override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

private:
    CZynPoint CalcElbowPoint(const CZynPoint& start, const CZynPoint& end, double ratio) const;
    double CalcRatio(const CZynPoint& start, const CZynPoint& end, const CZynPoint& point) const;
    void Route(Points& points, double ratio, CZynPoint& elbow, BOOL tracked) const;

    int m_nOrientation;
    double m_dblRatio = 0.5; // of the way from the start to the end
    double m_dblTrackedRatio = 0.5;
    CZynPoint m_ptElbow; // in the middle of the piece that is dragged
    CZynPoint m_ptTrackedElbow;
};
