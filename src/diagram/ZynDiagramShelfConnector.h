#pragma once
// A line that leaves both items level, with a short piece called its shelf, and goes straight between these.

#include "diagram/ZynDiagramConnector.h"

class CZynDiagramShelfConnector : public CZynDiagramConnector
{
    DECLARE_DYNCREATE(CZynDiagramShelfConnector)

public:
    explicit CZynDiagramShelfConnector(double shelfSize = 10);

    void SetShelfSize(double size);
    double GetShelfSize() const { return m_dblShelfSize; }

    void RecalcPoints() override;
    int HitTestPoints(const CZynPoint& point, int* index) override;
    void CalcTrackers(const CZynRect& rect) override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

private:
    void Route(Points& points, BOOL tracked) const;

    double m_dblShelfSize;
};
