#include "description/ZynDiagramInfo.h"

void CZynDiagramItemIdInfo::Fields(TagFields& fields)
{
    fields.Int(u"VALUE", id, TagFields::AlwaysInt);
    BOOL connector = kind == Connector;
    fields.Bool(u"CONNECTOR", connector);
    kind = connector ? Connector : Item;
}

void CZynDiagramTextDataInfo::Fields(TagFields& fields)
{
    CZynVisualDataInfo::Fields(fields);
    fields.Text(u"TEXT_VALUE", m_strText);
    fields.Brush(u"TEXT_BRUSH", m_brText);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
}

void CZynDiagramVisualInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    fields.Block(u"ITEM_ID", [this](TagFields& id) { m_itemId.Fields(id); });
    fields.Brush(u"FILL_BRUSH", m_brFill);
    fields.Brush(u"FILL_OUTLINE", m_brOutline);
    fields.Brush(u"SHADOW_BRUSH", m_brShadow, FALSE);
    fields.Double(u"THICKNESS", m_dblThickness, 1);
    fields.StrokeStyle(u"STROKESTYLE", m_strokeStyle);
    fields.Text(u"CUSTOM_NAME", m_strCustomName);
    fields.Markup(u"CUSTOM_PROPS", m_strCustomProps);
    fields.Objects(u"DATA_OBJECTS", u"DATA_OBJECT", m_texts,
                   CZynVisualDataInfo::CreateFromTag<CZynDiagramTextDataInfo>);
}

// --- Connectors

void CZynDiagramAnchorPointInfo::Fields(TagFields& fields)
{
    fields.Block(u"OBJECT_ID", [this](TagFields& id) { m_objectId.Fields(id); });
    fields.UInt(u"CONNECTION_ID", m_nConnectionId);
    fields.Point(u"POINT", m_point);
}

void CZynDiagramArrowInfo::Fields(TagFields& fields)
{
    fields.Int(u"ARROW_TYPE", type, 0, 0, 8);
    fields.Double(u"LENGTH", length, 11);
    fields.Double(u"WIDTH", width, 3);
    fields.Brush(u"FILL_BRUSH", fill, FALSE);
    fields.Brush(u"FILL_OUTLINE", outline, FALSE);
}

CZynDiagramConnectorInfo::CZynDiagramConnectorInfo(const CString& elementName) : CZynDiagramVisualInfo(elementName)
{
    m_brOutline = CZynBrush(CZynColor(RGB(128, 128, 128)));
}

void CZynDiagramConnectorInfo::Fields(TagFields& fields)
{
    CZynDiagramVisualInfo::Fields(fields);
    fields.Int(u"CURVE_TYPE", m_nCurveType, 1, 0, 1);
    fields.Block(u"START_ARROW", [this](TagFields& arrow) { m_startArrow.Fields(arrow); });
    fields.Block(u"FINISH_ARROW", [this](TagFields& arrow) { m_finishArrow.Fields(arrow); });
    fields.Items(u"ANCHORS", u"ANCHOR", m_anchors,
                 [](TagFields& anchorFields, CZynDiagramAnchorPointInfo& anchor) { anchor.Fields(anchorFields); });
}

void CZynDiagramShelfConnectorInfo::Fields(TagFields& fields)
{
    CZynDiagramConnectorInfo::Fields(fields);
    fields.Double(u"OFFSET_SHELF", m_dblShelfOffset, 10, 0, std::numeric_limits<double>::max());
}

void CZynDiagramElbowConnectorInfo::Fields(TagFields& fields)
{
    CZynDiagramConnectorInfo::Fields(fields);
    fields.Int(u"ORIENTATION", m_nOrientation, 0, 0, 2);
    fields.Point(u"RESIZE_HANDLE", m_ptResizeHandle);
}

// --- Items

void CZynDiagramShapeInfo::Fields(TagFields& fields)
{
    CZynDiagramVisualInfo::Fields(fields);
    fields.Int(u"SHAPE_TYPE", m_nShapeType, 0, 0, 9);
}

void CZynDiagramTableShapeInfo::Fields(TagFields& fields)
{
    CZynDiagramShapeInfo::Fields(fields);
    fields.Bool(u"CAPTION", m_bShowCaption);
    fields.Brush(u"CAPTION_BRUSH", m_brCaption);
    const auto caption = [this](TagFields& captionFields) { m_caption.Fields(captionFields); };
    if (fields.IsReading())
        fields.ForEach(u"DATA_CAPTION", caption); // later ones add to the first
    else
        fields.Block(u"DATA_CAPTION", caption);
}

void CZynDiagramImageInfo::Fields(TagFields& fields)
{
    CZynDiagramVisualInfo::Fields(fields);
    fields.Block(u"IMAGE", [this](TagFields& image) { m_image.Fields(image); });
    fields.Double(u"IMAGE_OPACITY", m_dblOpacity, 1, 0, 1);
    fields.Int(u"ALIGN_HORZ", m_nAlignHorz, 0, 0, 3);
    fields.Int(u"ALIGN_VERT", m_nAlignVert, 0, 0, 3);
    fields.Bool(u"ASPECT_RATIO", m_bKeepAspectRatio, TRUE);
}
