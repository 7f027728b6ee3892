#pragma once
// Items of diagrams, and the connectors between them.

#include "description/ZynVisualElementInfo.h"
#include "diagram/ZynDiagramConnector.h"

class CZynDiagramItemIdInfo : public CZynDiagramItemId
{
public:
    void Fields(TagFields& fields);
};

class CZynDiagramTextDataInfo : public CZynVisualDataInfo
{
public:
    CZynDiagramTextDataInfo() : CZynVisualDataInfo(u"DataDiagramText") {}
    void Fields(TagFields& fields) override;

    CString m_strText;
    CZynBrush m_brText;
    CZynTextFormat m_textFormat;
};

class CZynDiagramVisualInfo : public CZynVisualElementInfo
{
public:
    using CZynVisualElementInfo::CZynVisualElementInfo;
    void Fields(TagFields& fields) override;

    CZynDiagramItemIdInfo m_itemId;
    std::vector<std::unique_ptr<CZynDiagramTextDataInfo>> m_texts;
    CZynBrush m_brFill;
    CZynBrush m_brOutline;
    CZynBrush m_brShadow;
    double m_dblThickness = 1;
    CZynStrokeStyle m_strokeStyle;
    CString m_strCustomName;
    CString m_strCustomProps; // markup that only the object understands
};

// --- Connectors

class CZynDiagramAnchorPointInfo
{
public:
    void Fields(TagFields& fields);

    CZynDiagramItemIdInfo m_objectId;
    UINT m_nConnectionId = 0;
    CPoint m_point = CPoint(0, 0);
};

class CZynDiagramArrowInfo : public CZynDiagramConnector::ArrowCap
{
public:
    void Fields(TagFields& fields);
};

class CZynDiagramConnectorInfo : public CZynDiagramVisualInfo
{
public:
    explicit CZynDiagramConnectorInfo(const CString& elementName = u"DiagramConnector");
    void Fields(TagFields& fields) override;

    std::vector<CZynDiagramAnchorPointInfo> m_anchors;
    int m_nCurveType = 1;
    CZynDiagramArrowInfo m_startArrow;
    CZynDiagramArrowInfo m_finishArrow;
};

class CZynDiagramShelfConnectorInfo : public CZynDiagramConnectorInfo
{
public:
    CZynDiagramShelfConnectorInfo() : CZynDiagramConnectorInfo(u"DiagramConnectorShelf") {}
    void Fields(TagFields& fields) override;

    double m_dblShelfOffset = 10;
};

class CZynDiagramElbowConnectorInfo : public CZynDiagramConnectorInfo
{
public:
    CZynDiagramElbowConnectorInfo() : CZynDiagramConnectorInfo(u"DiagramConnectorElbow") {}
    void Fields(TagFields& fields) override;

    int m_nOrientation = 0;
    CPoint m_ptResizeHandle = CPoint(0, 0);
};

// --- Items

class CZynDiagramShapeInfo : public CZynDiagramVisualInfo
{
public:
    explicit CZynDiagramShapeInfo(const CString& elementName = u"DiagramShape") : CZynDiagramVisualInfo(elementName) {}
    void Fields(TagFields& fields) override;

    int m_nShapeType = 0;
};

class CZynDiagramTableShapeInfo : public CZynDiagramShapeInfo
{
public:
    CZynDiagramTableShapeInfo() : CZynDiagramShapeInfo(u"DiagramTable") {}
    void Fields(TagFields& fields) override;

    CZynDiagramTextDataInfo m_caption;
    CZynBrush m_brCaption;
    BOOL m_bShowCaption = FALSE;
};

class CZynDiagramImageInfo : public CZynDiagramVisualInfo
{
public:
    CZynDiagramImageInfo() : CZynDiagramVisualInfo(u"DiagramImage") {}
    void Fields(TagFields& fields) override;

    CZynImageInfo m_image;
    double m_dblOpacity = 1;
    int m_nAlignHorz = 0;
    int m_nAlignVert = 0;
    BOOL m_bKeepAspectRatio = TRUE;
};

// An item of a program's own kind.
class CZynDiagramCustomShapeInfo : public CZynDiagramVisualInfo
{
public:
    CZynDiagramCustomShapeInfo() : CZynDiagramVisualInfo(u"DiagramCustom") {}
};
