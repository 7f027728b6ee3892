/*
 * Reads a live container back into a description. Collect puts the container at scale 1, has
 * CollectContainer walk through its objects, and restores scale and scroll position afterwards.
 * CollectElement picks a collector by runtime class; that one makes the matching info, fills the
 * common part through a base step, adds its own fields and gives the info to the caller.
 * m_nSaveOptions is shared by these steps and decides whether DPI, tags, tiles, tree map nodes and
 * images are written.
 */
#include "description/ZynVisualContainerXMLCollector.h"

#include <optional>

#include "charts/ZynChartVisualObject.h"
#include "core/ZynRedrawLocker.h"
#include "core/ZynValueScope.h"
#include "description/ZynChartVisualInfo.h"
#include "description/ZynControlHostInfo.h"
#include "description/ZynDiagramInfo.h"
#include "description/ZynTagCloudInfo.h"
#include "description/ZynTreeMapInfo.h"
#include "description/ZynWinUITilesInfo.h"
#include "diagram/ZynDiagramElbowConnector.h"
#include "diagram/ZynDiagramImageObject.h"
#include "diagram/ZynDiagramShelfConnector.h"
#include "diagram/ZynDiagramTableShape.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridVisualObject.h"
#include "visual/ZynEditVisualObject.h"
#include "visual/ZynTagCloud.h"
#include "visual/ZynTreeMap.h"
#include "visual/gauges/ZynGaugeImpl.h"
#include "visual/tiles/ZynWinUITiles.h"

namespace
{

// The conversion cuts towards zero: 10.9 becomes 10, and -10.9 becomes -10. At scale 1, where
// Collect reads the objects, little is lost by it.
CRect ToRect(const CZynRect& rect)
{
    return CRect(int(rect.left), int(rect.top), int(rect.right), int(rect.bottom));
}

CPoint ToPoint(const CZynPoint& point)
{
    return CPoint(int(point.x), int(point.y));
}

// Empty for the class that stands there anyway.
CString NameOfClass(const CObject& object, const CRuntimeClass* usual)
{
    const CRuntimeClass* own = object.GetRuntimeClass();
    // The comparison is exact, so an object of a derived class is written with its name, while one
    // of the usual class leaves the name empty.
    return own == usual ? CString() : CString(own->m_lpszClassName);
}

// Declared ahead because this function and CollectTreeMapNodes call each other to go down the
// tree.
std::unique_ptr<CZynBaseTreeMapNodeInfo> CollectTreeMapNode(CZynBaseTreeMapNode& node);

// The last one first: of equal ones the latest comes first when they are added again.
template <class Infos>
void CollectTreeMapNodes(CZynTreeMapGroup& group, Infos& infos)
{
    // For example, equal nodes that stand as A, B are written as B, A; adding B and then A brings
    // A to the front again.
    const auto& nodes = group.GetNodes();
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node)
        infos.push_back(CollectTreeMapNode(**node));
}

std::unique_ptr<CZynBaseTreeMapNodeInfo> CollectTreeMapNode(CZynBaseTreeMapNode& node)
{
    auto* group = DYNAMIC_DOWNCAST(CZynTreeMapGroup, &node);
    if (!group) {
        auto info = std::make_unique<CZynTreeMapNodeInfo>();
        info->m_dblValue = node.m_dblValue;
        info->m_strLabel = node.m_strLabel;
        // The fill of a leaf is written only if its group keeps colours. Elsewhere the info stays
        // without one, so that a colour the map has given isn't taken for one that was chosen.
        if (node.GetParent() && node.GetParent()->m_bKeepColors)
            info->m_brFill = node.m_brFill;
        return info;
    }
    auto info = std::make_unique<CZynTreeMapGroupInfo>();
    info->m_strLabel = group->m_strLabel;
    info->m_dblHorzMargin = group->GetMargins().cx; // negative: those of the map
    info->m_dblVertMargin = group->GetMargins().cy;
    info->m_brFill = group->m_brFill;
    info->m_brText = group->m_brLabel;
    info->m_bKeepColors = group->m_bKeepColors;
    info->m_textFormat = group->m_labelFormat;
    // Goes down into nested groups; the info of a group owns those of its nodes.
    CollectTreeMapNodes(*group, info->m_nodes);
    return info;
}

}

// --- The container

void CZynVisualContainerXMLCollector::Collect(CZynVisualContainer* container)
{
    // Scale and scroll offset are noted before anything changes, as setting the scale may move the
    // content. Reading at scale 1 keeps the zoom of the moment out of the stored rectangles.
    const CZynSize scale = container->m_szScaleRatio;
    const CZynPoint scrolled = container->m_ptScrollOffset;
    // An optional, because the lock is wanted only for a visible window and has to end before this
    // method does.
    std::optional<CZynRedrawLocker> quiet; // all is put back
    // The handle is checked first, so IsWindowVisible isn't asked of a null pointer or of a window
    // that hasn't been created.
    if (CWnd* window = container->m_pOwnerWnd; AfxGetSafeHwnd(window) && window->IsWindowVisible())
        quiet.emplace(window);
    // Who stores the diagram whenever its items have moved isn't told of it again.
    CZynValueScope unheard(container->m_bChangingDpi, TRUE);
    container->SetScaleRatio({1, 1});
    CollectContainer(container, m_description.m_container);
    // The scale goes back before the scroll offset, as the offset was noted at that scale.
    // Scrolling is spared if the offset has come out the same.
    container->SetScaleRatio(scale);
    if (container->m_ptScrollOffset != scrolled)
        container->ScrollTo(scrolled, FALSE);
    // Drawing has to be released before RedrawWindow below, which would otherwise run while the
    // window is still locked.
    quiet.reset();
    // Roundings may have moved something by a pixel, and scroll bars in the frame may be new.
    if (scale != CZynSize(1, 1) && AfxGetSafeHwnd(container->m_pOwnerWnd))
        container->m_pOwnerWnd->RedrawWindow(
            nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN | (container->m_bNcScrollBars ? RDW_FRAME : 0));
}

// Connectors hold points of their own besides the rectangle, so these have to move along. With an
// offset of (-100, -50), a rectangle at (120, 80) goes to (20, 30) and an anchor at (130, 90) to
// (30, 40). The elbow test is no else branch, as an elbow connector has anchors as well as a
// handle.
static void MoveBy(CZynVisualElementInfo& element, const CSize& offset)
{
    element.m_rect.OffsetRect(offset);
    if (auto* connector = dynamic_cast<CZynDiagramConnectorInfo*>(&element))
        for (CZynDiagramAnchorPointInfo& anchor : connector->m_anchors)
            anchor.m_point += offset;
    if (auto* elbow = dynamic_cast<CZynDiagramElbowConnectorInfo*>(&element))
        elbow->m_ptResizeHandle += offset;
}

// Elements are written in the order in which the container holds them.
void CZynVisualContainerXMLCollector::CollectContainer(CZynVisualContainer* container, CZynVisualContainerInfo& info)
{
    info.m_bDynamicOnTop = container->m_bDynamicOnTop;
    info.m_rect = ToRect(container->m_rect);
    info.m_brFill = container->m_brFill;
    info.m_brOutline = container->m_brOutline;
    const CZynVisualScrollBar &vert = container->m_barVert, &horz = container->m_barHorz;
    CZynVisualContainerScrollBarsInfo& bars = info.m_scrollBars;
    bars.m_bEnabled = container->m_bScrollBars;
    // Auto hide is written only if at least one bar departs from the global setting; otherwise the
    // info keeps its default. Both bars must hide for HideAlone: a vertical one that hides beside
    // a horizontal one that doesn't gives NeverHide.
    if (!vert.m_bFollowGlobal || !horz.m_bFollowGlobal)
        bars.m_nAutoHide = vert.m_bAutoHide && horz.m_bAutoHide ? bars.HideAlone : bars.NeverHide;
    // The info has one style and one set of colours for both bars, and the vertical one supplies
    // them.
    bars.m_nStyle = vert.m_nStyle;
    bars.m_colors = vert.m_colors;
    if (m_nSaveOptions & ZynSaveDpi)
        info.m_nDpi = container->m_nDpi;
    for (int i = 0; i < container->GetCount(); ++i) {
        // The unique_ptr takes over the raw pointer at once. Null stands for a kind that can't be
        // described; it is skipped, so the description may hold fewer elements than the container.
        std::unique_ptr<CZynVisualElementInfo> element(CollectElement(container->GetAt(i)));
        if (!element)
            continue;
        // Positions are stored relative to the corner of the container. With an empty rectangle
        // there is no corner to go by, and they stay as they are.
        if (!info.m_rect.IsRectEmpty())
            MoveBy(*element, CPoint() - info.m_rect.TopLeft());
        info.m_elements.push_back(std::move(element));
    }
    info.m_themes = container->m_themes;
    info.m_nSelectedTheme = container->m_nCurrentTheme;
}

// --- Elements

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectElement(CZynBaseVisualObject* object)
{
    // DYNAMIC_DOWNCAST gives null when the object is of another class, and objects of derived
    // classes pass as well. The caller owns the result, or gets null if none of the tests fits.
    if (auto* cloud = DYNAMIC_DOWNCAST(CZynTagCloud, object))
        return CollectTagCloud(*cloud);
    if (auto* map = DYNAMIC_DOWNCAST(CZynTreeMap, object))
        return CollectTreeMap(*map);
    if (auto* tiles = DYNAMIC_DOWNCAST(CZynWinUITiles, object))
        return CollectTiles(*tiles);
    if (auto* chart = DYNAMIC_DOWNCAST(CZynChartVisualObject, object)) {
        // Only category, type and look of the chart are written, not its data.
        auto info = std::make_unique<CZynChartVisualInfo>();
        CollectElementBase(chart, *info);
        info->m_nCategory = chart->m_nChartCategory;
        info->m_nType = chart->m_nChartType;
        info->m_nTheme = chart->m_theme.m_nThemeKind;
        info->m_bVisualManagerColors = chart->m_theme.m_bVisualManagerColors;
        info->m_colorStates.looks.assign(chart->m_arStates.begin(), chart->m_arStates.end());
        return info.release();
    }
    if (auto* gauge = DYNAMIC_DOWNCAST(CZynGaugeImpl, object))
        return CollectGaugeInfo(gauge);
    if (auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, object))
        return CollectDiagramObject(item);
    if (auto* host = DYNAMIC_DOWNCAST(CZynWndHostVisualObject, object))
        return CollectControlHost(host);
    return nullptr;
}

void CZynVisualContainerXMLCollector::CollectElementBase(CZynBaseVisualObject* object, CZynVisualElementInfo& info)
{
    info.m_id.m_strName = object->m_strName;
    // The id becomes unsigned: -1 is stored as 4294967295.
    info.m_id.m_nValue = UINT(object->m_nId);
    info.m_rect = ToRect(object->m_rect);
    info.m_bVisible = object->m_bVisible;
    info.m_bEnabled = object->m_bEnabled;
    info.m_bAutoDestroy = object->m_bAutoDestroy;
    // The cast copies just the CZynVisualEffect part and leaves whatever else the info's own
    // effect type holds untouched.
    static_cast<CZynVisualEffect&>(info.m_effect) = object->m_effect;
}

// Writes where the picture comes from and how it is treated, not its pixels. Without
// ZynSaveNodesAndImages the info stays as it was made; callers needn't check the option
// themselves.
void CZynVisualContainerXMLCollector::CollectImage(const CZynImage& image, CZynImageInfo& info)
{
    if (!(m_nSaveOptions & ZynSaveNodesAndImages))
        return;
    info.m_resource.m_nValue = image.GetResourceId();
    info.m_strResourceType = image.GetResourceType();
    info.m_strPath = image.GetPath();
    info.m_bIgnoreAlpha = image.IsAlphaIgnored();
    info.m_bMapTo3D = image.IsMappedTo3DColors();
    info.m_dblLightRatio = image.GetLightRatio();
    info.m_colorTheme = image.GetColorTheme();
    info.m_szDestination = image.GetRequestedSize();
}

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectTagCloud(CZynTagCloud& cloud)
{
    auto info = std::make_unique<CZynTagCloudInfo>();
    CollectElementBase(&cloud, *info);
    info->m_nSortOrder = cloud.GetSortOrder();
    info->m_bSortDescending = cloud.IsSortDescending();
    info->m_nMaxWeight = cloud.GetMaxWeight();
    info->m_dblFontSizeStep = cloud.GetFontSizeStep();
    info->m_dblHorzMargin = cloud.GetHorzMargin();
    info->m_dblVertMargin = cloud.GetVertMargin();
    info->m_textFormat = cloud.GetTextFormat();
    info->m_brFill = cloud.m_brFill;
    info->m_textColor = cloud.GetTextColor();
    info->m_textColorHighlighted = cloud.GetHighlightedTextColor();
    // The option stands in the loop condition: without ZynSaveTags the cloud is written with its
    // settings and no tags.
    for (int i = 0; (m_nSaveOptions & ZynSaveTags) && i < cloud.GetCount(); ++i) {
        const CZynTagCloudElement& tag = *cloud.GetTagByIndex(i);
        // The values fill the item by position, so their order has to follow that of the fields in
        // the item type.
        info->m_items.push_back({tag.m_dblValue, tag.m_strLabel, tag.m_brBack, tag.m_textColor,
                                 tag.m_textColorHighlighted, tag.m_borderColor});
    }
    return info.release();
}

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectTreeMap(CZynTreeMap& map)
{
    auto info = std::make_unique<CZynTreeMapInfo>();
    CollectElementBase(&map, *info);
    info->m_nLayoutType = map.GetLayoutType();
    // A negative margin tells a group to use that of the map. The root has no map above it to ask,
    // so -1 is written as 0.
    info->m_root.m_dblHorzMargin = std::max(0.0, map.GetRoot().GetMargins().cx);
    info->m_root.m_dblVertMargin = std::max(0.0, map.GetRoot().GetMargins().cy);
    info->m_root.m_brFill = map.m_brFill;
    // Nodes and images share one option, so leaving out images leaves out the content of tree maps
    // too.
    if (m_nSaveOptions & ZynSaveNodesAndImages)
        CollectTreeMapNodes(map.GetRoot(), info->m_root.m_nodes);
    return info.release();
}

// --- Tiles

void CZynVisualContainerXMLCollector::CollectTilesObject(CZynWinUIBaseObject* object, CZynWinUIBaseInfo& info)
{
    // The part that caption buttons, group captions and tiles have in common; each caller adds the
    // rest.
    info.m_strName = object->m_strName;
    info.m_strToolTip = object->m_strToolTip;
    info.m_strDescription = object->m_strToolTipDescription;
    info.m_textColor = object->m_textColor;
    info.m_bVisible = object->IsVisible();
    // The class is stored by name, since a pointer would mean nothing in a stored description.
    // Without a view class the name stays empty.
    if (object->m_pViewClass)
        info.m_strViewClassName = object->m_pViewClass->m_lpszClassName;
    info.m_nViewId = object->m_nViewResourceId;
    info.m_strViewText = object->m_strViewCaption;
    object->GetCustomProps(info.m_strCustomProps);
}

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectTiles(CZynWinUITiles& tiles)
{
    auto info = std::make_unique<CZynWinUITilesInfo>();
    CollectElementBase(&tiles, *info);
    info->m_bHorizontal = tiles.m_bHorizontal;
    info->m_bRounded = tiles.m_bRounded;
    info->m_dblRadius = tiles.m_dblRadius;
    info->m_dblHorzMargin = tiles.m_szMargins.cx;
    info->m_dblVertMargin = tiles.m_szMargins.cy;
    info->m_szSquare = tiles.m_szSquare;
    info->m_brFill = tiles.m_brFill;
    info->m_captionColor = tiles.GetCaptionTextColor();
    info->m_strCaption = tiles.m_strCaption;
    info->m_dblCaptionHeight = tiles.m_nCaptionExtraHeight;
    info->m_bDragDrop = tiles.m_bDragEnabled;
    CollectImage(tiles.m_customBadgeGlyphs, info->m_customBadges);
    // May be null, hence the check before its class is asked for. The class is written only if it
    // differs from the usual navigation button.
    const CZynWinUITilesCaptionButton* back = tiles.GetBackButton();
    info->m_bBackButton = tiles.m_bBackButton;
    if (back && back->GetRuntimeClass() != RUNTIME_CLASS(CZynWinUITilesNavigationButton))
        info->m_pBackButtonClass = back->GetRuntimeClass();

    for (const auto& button : tiles.m_buttons) {
        // The back button is already covered by the flag and class above; written here as well, it
        // would appear twice.
        if (button.get() == back)
            continue;
        auto buttonInfo = std::make_unique<CZynWinUITilesCaptionButtonInfo>();
        // An empty name stands for a plain CZynWinUITilesCaptionButton.
        buttonInfo->m_strClassName = NameOfClass(*button, RUNTIME_CLASS(CZynWinUITilesCaptionButton));
        CollectTilesObject(button.get(), *buttonInfo);
        buttonInfo->m_nCommandId = UINT(button->m_nId);
        buttonInfo->m_strText = button->m_strDescription;
        CollectImage(button->m_image, buttonInfo->m_image);
        info->m_buttons.push_back(std::move(buttonInfo));
    }
    // Without ZynSaveTiles the description ends here: settings and caption buttons are in, group
    // captions and tiles are not.
    if (!(m_nSaveOptions & ZynSaveTiles))
        return info.release();

    for (const auto& caption : tiles.m_groupCaptions) {
        auto captionInfo = std::make_unique<CZynWinUITilesGroupCaptionInfo>();
        CollectTilesObject(caption.get(), *captionInfo);
        captionInfo->m_nGroup = caption->GetGroup();
        captionInfo->m_bClickable = caption->m_bClickable;
        captionInfo->m_brFill = caption->m_brBack;
        captionInfo->m_brOutline = caption->m_brBorder;
        info->m_groupCaptions.push_back(std::move(captionInfo));
    }
    // Walks through m_shown, so the order on screen becomes the order in the description.
    for (CZynWinUITile* tile : tiles.m_shown) { // as they lie
        auto tileInfo = std::make_unique<CZynWinUITileInfo>();
        tileInfo->m_strClassName = NameOfClass(*tile, RUNTIME_CLASS(CZynWinUITile));
        CollectTilesObject(tile, *tileInfo);
        tileInfo->m_nKind = tile->GetKind();
        tileInfo->m_brFill = tile->GetFillBrush();
        tileInfo->m_borderColor = tile->GetBorderColor();
        tileInfo->m_dblBorderWidth = tile->m_dblBorderWidth;
        tileInfo->m_nBadgeGlyph = tile->GetBadgeGlyph();
        tileInfo->m_nBadgeNumber = tile->GetBadgeNumber();
        tileInfo->m_nCustomBadge = tile->GetCustomBadgeGlyph();
        tileInfo->m_nGroup = tile->GetGroup();
        tileInfo->m_strHeader = tile->m_strHeader;
        tileInfo->m_strText = tile->m_strText;
        tileInfo->m_nImportance = tile->m_nImportance;
        tileInfo->m_bStretchImage = tile->IsImageStretched();
        CollectImage(tile->GetImage(), tileInfo->m_image);
        info->m_tiles.push_back(std::move(tileInfo));
    }
    return info.release();
}

// --- Diagrams

void CZynVisualContainerXMLCollector::CollectDiagramObjectBase(CZynDiagramVisualObject* object,
                                                               CZynDiagramVisualInfo& info)
{
    // Runs for each kind of diagram object, before CollectDiagramObject adds what belongs to the
    // kind.
    CollectElementBase(object, info);
    // No count is asked for: the loop ends at the first index for which GetTextDataAt gives null.
    for (int i = 0; const CZynDiagramTextDataObject* text = object->GetTextDataAt(i); ++i) {
        auto textInfo = std::make_unique<CZynDiagramTextDataInfo>();
        textInfo->m_strText = text->GetText();
        textInfo->m_brText = text->m_brText;
        textInfo->m_textFormat = text->GetDrawnFormat();
        info.m_texts.push_back(std::move(textInfo));
    }
    // Copies only the CZynDiagramItemId part into the info's own id type.
    static_cast<CZynDiagramItemId&>(info.m_itemId) = object->GetItemId();
    info.m_brFill = object->m_brFill;
    info.m_brOutline = object->m_brOutline;
    info.m_brShadow = object->m_brShadow;
    info.m_dblThickness = object->m_dblLineWidth;
    info.m_strokeStyle = object->m_strokeStyle;
    // Fills both strings, the name and the properties, through its arguments.
    object->GetCustomProps(info.m_strCustomName, info.m_strCustomProps);
}

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectDiagramObject(CZynDiagramVisualObject* object)
{
    // Derived classes are tested before their bases. If CZynDiagramConnector came first, an elbow
    // connector would get a plain connector info, and its orientation and handle would have no
    // place to go. Whatever fits no test becomes a custom shape, so the result isn't null.
    std::unique_ptr<CZynDiagramVisualInfo> info;
    if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramShelfConnector)))
        info = std::make_unique<CZynDiagramShelfConnectorInfo>();
    else if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramElbowConnector)))
        info = std::make_unique<CZynDiagramElbowConnectorInfo>();
    else if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramConnector)))
        info = std::make_unique<CZynDiagramConnectorInfo>();
    else if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramTableShape)))
        info = std::make_unique<CZynDiagramTableShapeInfo>();
    else if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramShape)))
        info = std::make_unique<CZynDiagramShapeInfo>();
    else if (object->IsKindOf(RUNTIME_CLASS(CZynDiagramImageObject)))
        info = std::make_unique<CZynDiagramImageInfo>();
    else
        info = std::make_unique<CZynDiagramCustomShapeInfo>();
    CollectDiagramObjectBase(object, *info);

    // The arrow info extends ArrowCap; the cast assigns that part alone.
    const auto toArrow = [](const CZynDiagramConnector::ArrowCap& cap, CZynDiagramArrowInfo& arrow) {
        static_cast<CZynDiagramConnector::ArrowCap&>(arrow) = cap;
    };
    // As these calls don't exclude one another, a table shape gets the shape type as well as its
    // caption. A pair is filled only if object and info both fit.
    WhereBothAre<CZynDiagramConnector, CZynDiagramConnectorInfo>(*object, *info, [&](auto& connector, auto& own) {
        own.m_nCurveType = connector.m_nCurveType;
        toArrow(connector.m_beginCap, own.m_startArrow);
        toArrow(connector.m_endCap, own.m_finishArrow);
        for (const CZynDiagramConnectionPoint& point : connector.m_points) {
            CZynDiagramAnchorPointInfo& anchor = own.m_anchors.emplace_back();
            static_cast<CZynDiagramItemId&>(anchor.m_objectId) = point.item;
            anchor.m_nConnectionId = point.anchor;
            // The position is worked out for the moment, also for a point that is tied to an item.
            // CollectContainer later shifts it with the rectangle through MoveBy.
            anchor.m_point = ToPoint(connector.GetPosition(point));
        }
    });
    WhereBothAre<CZynDiagramShelfConnector, CZynDiagramShelfConnectorInfo>(
        *object, *info, [](auto& shelf, auto& own) { own.m_dblShelfOffset = shelf.GetShelfSize(); });
    WhereBothAre<CZynDiagramElbowConnector, CZynDiagramElbowConnectorInfo>(*object, *info, [](auto& elbow, auto& own) {
        own.m_nOrientation = elbow.GetOrientation();
        own.m_ptResizeHandle = ToPoint(elbow.GetElbowPoint());
    });
    // The kind is stored as a plain number, so changing the values of the enumeration would change
    // what stored descriptions mean.
    WhereBothAre<CZynDiagramShape, CZynDiagramShapeInfo>(
        *object, *info, [](auto& shape, auto& own) { own.m_nShapeType = int(shape.GetShapeKind()); });
    WhereBothAre<CZynDiagramTableShape, CZynDiagramTableShapeInfo>(*object, *info, [](auto& table, auto& own) {
        own.m_bShowCaption = table.m_bShowCaption;
        own.m_brCaption = table.m_brCaption;
        own.m_caption.m_strText = table.m_caption.GetText();
        own.m_caption.m_brText = table.m_caption.m_brText;
        own.m_caption.m_textFormat = table.m_caption.GetDrawnFormat();
    });
    // Needs this for CollectImage, which applies the save options.
    WhereBothAre<CZynDiagramImageObject, CZynDiagramImageInfo>(*object, *info, [this](auto& picture, auto& own) {
        own.m_nAlignHorz = picture.GetHorzAlignment();
        own.m_nAlignVert = picture.GetVertAlignment();
        own.m_bKeepAspectRatio = picture.IsAspectRatioLocked();
        own.m_dblOpacity = picture.GetOpacity();
        CollectImage(picture.GetImage(), own.m_image);
    });
    return info.release();
}

// --- Windows

void CZynVisualContainerXMLCollector::CollectControlHostBase(CZynWndHostVisualObject* object,
                                                             CZynWndHostVisualInfo& info)
{
    CollectElementBase(object, info);
    info.m_textFormat = object->GetTextFormat();
    // A host without a window class leaves the control name empty.
    if (object->m_pWindowClass)
        info.m_strControlName = object->m_pWindowClass->m_lpszClassName;
}

CZynVisualElementInfo* CZynVisualContainerXMLCollector::CollectControlHost(CZynWndHostVisualObject* object)
{
    // Edit and grid come before the general case, which would store them with just five colours
    // and without their text or header.
    if (auto* edit = DYNAMIC_DOWNCAST(CZynEditVisualObject, object)) {
        auto info = std::make_unique<CZynEditVisualInfo>();
        CollectControlHostBase(object, *info);
        // The usual edit class needs no name. This has to follow CollectControlHostBase, which has
        // just written one; a derived edit class keeps its name.
        if (edit->m_pWindowClass == RUNTIME_CLASS(CZynEdit))
            info->m_strControlName.Empty();
        info->m_colors = edit->m_colors;
        info->m_colorStates.looks = edit->m_colorStates.looks;
        info->m_strText = edit->GetText();
        info->m_strPrompt = edit->GetPrompt();
        return info.release();
    }
    if (auto* grid = DYNAMIC_DOWNCAST(CZynGridVisualObject, object)) {
        auto info = std::make_unique<CZynGridVisualInfo>();
        CollectControlHostBase(object, *info);
        // Same rule as for the edit: only a class other than CZynGridCtrl is named.
        if (grid->m_pWindowClass == RUNTIME_CLASS(CZynGridCtrl))
            info->m_strControlName.Empty();
        info->m_colors = grid->GetColorTheme();
        info->m_colorStates.looks = grid->GetColorThemes();
        // Taken from the theme copied above, so this line must stay after it.
        static_cast<CZynScrollBarColors&>(info->m_scrollBars) = info->m_colors.m_ScrollBarColors;
        CZynGridHeaderInfo& header = info->m_header;
        // GetHeader writes straight into the fields of the info through its arguments.
        grid->GetHeader(header.m_bEnabled, header.m_bSelectAllMarker, header.m_bDragItems, header.m_dwFlags);
        return info.release();
    }
    auto info = std::make_unique<CZynControlHostInfo>();
    CollectControlHostBase(object, *info);
    // Turns the first five values of a record into colours. They fill CZynControlHostColors by
    // position, so the order of the record and that of the fields have to agree, and a record
    // needs at least five values.
    const auto toColors = [](const CZynWndHostVisualObject::StateRecord& record) {
        const auto color = [&](int index) { return COLORREF(record.values[index]); };
        return CZynControlHostColors{color(0), color(1), color(2), color(3), color(4)};
    };
    info->m_colors = toColors(object->m_record);
    // The looks are appended in their order, so an index means the same look in the object and in
    // the info.
    for (const CZynWndHostVisualObject::StateRecord& record : object->m_states.looks)
        info->m_colorStates.looks.push_back(toColors(record));
    return info.release();
}
