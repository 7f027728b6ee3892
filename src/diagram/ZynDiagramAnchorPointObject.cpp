#include "diagram/ZynDiagramAnchorPointObject.h"

IMPLEMENT_DYNCREATE(CZynDiagramAnchorPointObject, CZynDiagramVisualObject)

void CZynDiagramAnchorPointObject::RecalcAnchorPoints()
{
    m_anchors = {{ZynAnchorCenter, m_rect.CenterPoint()}};
}
