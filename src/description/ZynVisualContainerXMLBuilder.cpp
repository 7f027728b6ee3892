#include "description/ZynVisualContainerXMLBuilder.h"

#include <ranges>

#include "charts/ZynChartVisualObject.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "description/ZynChartVisualInfo.h"
#include "description/ZynControlHostInfo.h"
#include "description/ZynDiagramInfo.h"
#include "description/ZynGaugeInfo.h"
#include "description/ZynTagCloudInfo.h"
#include "description/ZynTreeMapInfo.h"
#include "description/ZynWinUITilesInfo.h"
#include "diagram/ZynDiagramElbowConnector.h"
#include "diagram/ZynDiagramImageObject.h"
#include "diagram/ZynDiagramShelfConnector.h"
#include "diagram/ZynDiagramTableShape.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "grid/ZynGridCtrl.h"
#include "grid/ZynGridVisualObject.h"
#include "visual/ZynEditVisualObject.h"
#include "visual/ZynTagCloud.h"
#include "visual/ZynTreeMap.h"
#include "visual/gauges/ZynGaugeImpl.h"
#include "visual/tiles/ZynWinUITiles.h"

namespace
{

// A class that a description names: only where it is what belongs there.
CRuntimeClass* FindClass(const CString& className, const CRuntimeClass* base)
{
    CRuntimeClass* named = className.IsEmpty() ? nullptr : CZynCommonTools::FindRuntimeClass(className);
    return named && named->IsDerivedFrom(base) ? named : nullptr;
}

template <class Object>
Object* CreateNamed(const CString& className, const CRuntimeClass* base)
{
    CRuntimeClass* named = FindClass(className, base);
    CObject* object = named ? named->CreateObject() : nullptr;
    return object ? static_cast<Object*>(object) : new Object;
}

CZynRect ToRect(const CRect& rect)
{
    return {double(rect.left), double(rect.right), double(rect.top), double(rect.bottom)};
}

// The font that a description gives is for its own resolution, the usual one for the system's.
std::unique_ptr<CZynDiagramTextDataObject> CreateDiagramText(const CZynDiagramTextDataInfo& info, UINT dpi)
{
    auto text = std::make_unique<CZynDiagramTextDataObject>(info.m_strText, info.m_brText);
    if (!info.m_textFormat.GetFontFamily().IsEmpty()) {
        text->SetTextFormat(info.m_textFormat);
        text->m_nDpi = dpi;
    }
    return text;
}

CZynBaseTreeMapNode* CreateTreeMapNode(const CZynBaseTreeMapNodeInfo& info)
{
    if (auto* leafInfo = dynamic_cast<const CZynTreeMapNodeInfo*>(&info)) {
        auto* leaf = new CZynTreeMapNode(leafInfo->m_dblValue, leafInfo->m_strLabel);
        leaf->m_brFill = leafInfo->m_brFill;
        return leaf;
    }
    const auto& groupInfo = static_cast<const CZynTreeMapGroupInfo&>(info);
    auto* group = new CZynTreeMapGroup(groupInfo.m_brFill, groupInfo.m_strLabel);
    if (groupInfo.m_dblHorzMargin >= 0 && groupInfo.m_dblVertMargin >= 0)
        group->SetMargins({groupInfo.m_dblHorzMargin, groupInfo.m_dblVertMargin});
    if (!groupInfo.m_brText.IsFullyEmpty())
        group->m_brLabel = groupInfo.m_brText;
    group->SetTextFormat(&groupInfo.m_textFormat);
    group->m_bKeepColors = groupInfo.m_bKeepColors;
    for (const auto& node : groupInfo.m_nodes)
        group->AddSubNode(CreateTreeMapNode(*node));
    return group;
}

}

// --- The container

void CZynVisualContainerXMLBuilder::BuildContainer(CZynVisualContainer* container)
{
    CZynVisualContainerInfo& info = m_description.m_container;
    CZynValueScope keepsSizes(container->m_bDeferDpiZoom, FALSE);
    const CZynSize scale = container->m_szScaleRatio;
    container->SetScaleRatio({1, 1});
    container->DeclareDpi(info.m_nDpi);
    container->m_themes = info.m_themes;
    if (container->m_nCurrentTheme >= int(info.m_themes.size()))
        container->m_nCurrentTheme = -1;

    const CZynVisualContainerScrollBarsInfo& bars = info.m_scrollBars;
    if (!bars.m_bEnabled) // they get their colours all the same
        container->EnableScrollBars(TRUE, &bars.m_colors, bars.m_nStyle);
    container->EnableScrollBars(bars.m_bEnabled, &bars.m_colors, bars.m_nStyle);
    if (bars.m_nAutoHide < CZynVisualContainerScrollBarsInfo::LikeAllScrollBars)
        container->EnableScrollBarsAutoHide(bars.m_nAutoHide == CZynVisualContainerScrollBarsInfo::HideAlone);

    // Elements are described from the container's corner on, wherever it has been until now.
    const CZynRect before = container->m_rect;
    container->SetRect(CZynRect(CZynPoint(), before.Size()), TRUE, FALSE);
    if (auto* diagram = DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, container)) {
        AddToDiagram(*diagram);
    } else {
        for (const auto& element : info.m_elements)
            container->AddObject(CreateElement(*element, container));
    }

    container->SetDrawDynamicObjectsOnTop(info.m_bDynamicOnTop);
    container->SetRect(info.m_rect.IsRectEmpty() ? before : ToRect(info.m_rect), TRUE, FALSE);
    container->SetFillBrush(info.m_brFill);
    container->SetOutlineBrush(info.m_brOutline);
    if (!info.m_themes.empty())
        container->SetColorTheme(info.m_nSelectedTheme, FALSE);
    container->SetScaleRatio(scale);
}

// Items first: connectors look for theirs. An item whose number is taken gets another one, and its connectors follow.
void CZynVisualContainerXMLBuilder::AddToDiagram(CZynDiagramVisualContainer& diagram)
{
    std::vector<CZynDiagramConnector*> connectors;
    std::map<int, int> numbers;
    for (const auto& element : m_description.m_container.m_elements) {
        CZynBaseVisualObject* object = CreateElement(*element, &diagram);
        if (auto* connector = DYNAMIC_DOWNCAST(CZynDiagramConnector, object)) {
            connectors.push_back(connector);
        } else if (object) {
            const auto* item = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, object);
            const int number = item ? item->GetItemId().id : -1;
            const CZynDiagramItemId id = diagram.AddItem(object);
            if (number >= 0)
                numbers[number] = id.id;
        }
    }
    for (CZynDiagramConnector* connector : std::views::reverse(connectors)) { // each goes below the others
        for (CZynDiagramConnectionPoint& point : connector->m_points) {
            if (point.item.kind != CZynDiagramItemId::Item || !point.IsAttached())
                continue;
            const auto found = numbers.find(point.item.id);
            point.item.id = found == numbers.end() ? -1 : found->second;
        }
        diagram.AddConnector(connector);
        connector->RecalcPoints();
    }
}

// --- Elements

// A new object has the fonts of the system's resolution.
void CZynVisualContainerXMLBuilder::AdoptDpi(CZynBaseVisualObject& object, const CZynVisualContainer* container)
{
    if (!container || object.IsSameDPI(container->m_nDpi))
        return;
    object.OnChangeDPI(container->m_nDpi);
    object.m_nDpi = container->m_nDpi;
}

CZynBaseVisualObject* CZynVisualContainerXMLBuilder::CreateElement(CZynVisualElementInfo& info,
                                                                   CZynVisualContainer* container)
{
    CZynBaseVisualObject* object = nullptr;
    if (dynamic_cast<CZynGaugeInfo*>(&info))
        return CreateGauge(info, container);
    if (dynamic_cast<CZynDiagramVisualInfo*>(&info))
        return CreateDiagramObject(info, container);
    if (dynamic_cast<CZynWndHostVisualInfo*>(&info))
        return CreateControlHost(info, container);
    if (dynamic_cast<CZynTagCloudInfo*>(&info))
        object = new CZynTagCloud;
    else if (dynamic_cast<CZynTreeMapInfo*>(&info))
        object = new CZynTreeMap;
    else if (dynamic_cast<CZynWinUITilesInfo*>(&info))
        object = new CZynWinUITiles;
    else if (dynamic_cast<CZynChartVisualInfo*>(&info))
        object = new CZynChartVisualObject;
    else
        return nullptr;
    AdoptDpi(*object, container);
    ConfigureElement(object, info);
    return object;
}

void CZynVisualContainerXMLBuilder::ConfigureElement(CZynBaseVisualObject* object, CZynVisualElementInfo& info)
{
    const auto gauge = [this](CZynGaugeImpl& live, CZynGaugeInfo& own) { BuildGaugeFromInfo(&live, own); };
    const auto item = [this](CZynDiagramVisualObject& live, CZynDiagramVisualInfo& own) {
        ConfigureDiagramObject(&live, own);
    };
    const auto host = [this](CZynWndHostVisualObject& live, CZynWndHostVisualInfo& own) {
        ConfigureControlHost(&live, own);
    };
    if (WhereBothAre<CZynGaugeImpl, CZynGaugeInfo>(*object, info, gauge) ||
        WhereBothAre<CZynDiagramVisualObject, CZynDiagramVisualInfo>(*object, info, item) ||
        WhereBothAre<CZynWndHostVisualObject, CZynWndHostVisualInfo>(*object, info, host))
        return;
    ConfigureElementBase(object, info);
    WhereBothAre<CZynTagCloud, CZynTagCloudInfo>(*object, info,
                                                 [this](auto& cloud, auto& own) { ConfigureTagCloud(cloud, own); });
    WhereBothAre<CZynTreeMap, CZynTreeMapInfo>(*object, info,
                                               [this](auto& map, auto& own) { ConfigureTreeMap(map, own); });
    WhereBothAre<CZynWinUITiles, CZynWinUITilesInfo>(*object, info,
                                                     [this](auto& tiles, auto& own) { ConfigureTiles(tiles, own); });
    WhereBothAre<CZynChartVisualObject, CZynChartVisualInfo>(*object, info, [](auto& chart, auto& own) {
        chart.m_arStates.assign(own.m_colorStates.looks.begin(), own.m_colorStates.looks.end());
        chart.SetChartType(own.m_nCategory, own.m_nType, FALSE);
        chart.SetColors(own.m_nTheme, own.m_bVisualManagerColors);
        CZynChartColors::CopyColors(chart.m_theme, own.m_colors, TRUE);
    });
}

void CZynVisualContainerXMLBuilder::ConfigureElementBase(CZynBaseVisualObject* object,
                                                         const CZynVisualElementInfo& info)
{
    object->m_strName = info.m_id.m_strName;
    object->m_nId = int(info.m_id.m_nValue);
    object->SetRect(ToRect(info.m_rect));
    object->m_bVisible = info.m_bVisible;
    object->m_bAutoDestroy = info.m_bAutoDestroy;
    object->m_bEnabled = info.m_bEnabled;
    object->SetEffect(info.m_effect);
}

void CZynVisualContainerXMLBuilder::ConfigureImage(CZynImage& image, const CZynImageInfo& info)
{
    CZynTagParser::SetImageSource(image, info.m_resource.m_nValue, info.m_strResourceType, info.m_strPath);
    image.SetMapTo3DColors(info.m_bMapTo3D);
    CZynTagParser::AdjustImage(image, info.m_dblLightRatio, info.m_colorTheme, info.m_szDestination);
}

CZynImage CZynVisualContainerXMLBuilder::MakeImage(const CZynImageInfo& info)
{
    CZynImage image;
    ConfigureImage(image, info);
    return image;
}

// --- Tag clouds and tree maps

void CZynVisualContainerXMLBuilder::ConfigureTagCloud(CZynTagCloud& cloud, const CZynTagCloudInfo& info)
{
    cloud.SetSortOrder(info.m_nSortOrder);
    cloud.SetSortDescending(info.m_bSortDescending);
    cloud.SetMaxWeight(info.m_nMaxWeight);
    cloud.SetFontSizeStep(info.m_dblFontSizeStep);
    cloud.SetHorzMargin(info.m_dblHorzMargin);
    cloud.SetVertMargin(info.m_dblVertMargin);
    cloud.SetTextFormat(info.m_textFormat);
    cloud.SetFillBrush(info.m_brFill);
    cloud.SetTextColor(info.m_textColor);
    cloud.SetHighlightedTextColor(info.m_textColorHighlighted);
    for (const CZynTagCloudItemInfo& item : info.m_items) {
        auto* tag = new CZynTagCloudElement(item.m_strLabel, item.m_dblValue, item.m_textColor, item.m_brFill,
                                            item.m_borderColor);
        tag->m_textColorHighlighted = item.m_textColorHighlighted;
        cloud.Add(tag);
    }
}

void CZynVisualContainerXMLBuilder::ConfigureTreeMap(CZynTreeMap& map, const CZynTreeMapInfo& info)
{
    map.SetLayoutType(info.m_nLayoutType);
    map.SetGroupMargins({std::max(0.0, info.m_root.m_dblHorzMargin), std::max(0.0, info.m_root.m_dblVertMargin)});
    map.SetFillBrush(info.m_root.m_brFill);
    for (const auto& node : info.m_root.m_nodes) { // a map holds groups only
        if (dynamic_cast<const CZynTreeMapGroupInfo*>(node.get()))
            map.AddGroup(static_cast<CZynTreeMapGroup*>(CreateTreeMapNode(*node)));
    }
}

// --- Tiles

void CZynVisualContainerXMLBuilder::ConfigureTilesObject(CZynWinUIBaseObject* object, const CZynWinUIBaseInfo& info)
{
    object->SetName(info.m_strName);
    object->SetToolTip(info.m_strToolTip);
    object->SetToolTipDescription(info.m_strDescription);
    object->m_textColor = info.m_textColor;
    object->SetVisible(info.m_bVisible);
    if (CRuntimeClass* viewClass = FindClass(info.m_strViewClassName, RUNTIME_CLASS(CWnd)))
        object->SetView(viewClass, info.m_nViewId, info.m_strViewText);
}

void CZynVisualContainerXMLBuilder::ConfigureTiles(CZynWinUITiles& tiles, const CZynWinUITilesInfo& info)
{
    tiles.SetHorizontal(info.m_bHorizontal);
    tiles.SetRoundedCorners(info.m_bRounded, info.m_dblRadius);
    tiles.SetHorzMargin(info.m_dblHorzMargin);
    tiles.SetVertMargin(info.m_dblVertMargin);
    tiles.SetSquareSize(info.m_szSquare);
    tiles.SetBackgroundBrush(info.m_brFill);
    tiles.SetCaptionTextColor(info.m_captionColor);
    tiles.SetCaption(info.m_strCaption, int(info.m_dblCaptionHeight));
    if (const CZynImage badges = MakeImage(info.m_customBadges); !badges.IsEmpty())
        tiles.SetCustomBadgeGlyphs(badges);
    tiles.EnableDragDrop(info.m_bDragDrop);
    if (info.m_bBackButton)
        tiles.EnableNavigationBackButton(TRUE, info.m_pBackButtonClass);

    const auto finish = [](CZynWinUIBaseObject* object, const CZynWinUIBaseInfo& objectInfo) {
        if (!objectInfo.m_strCustomProps.IsEmpty())
            object->SetCustomProps(objectInfo.m_strCustomProps);
        object->OnAfterLoad();
    };
    for (const auto& caption : info.m_groupCaptions) {
        CZynWinUITilesGroupCaption* made =
            tiles.SetGroupCaption(caption->m_nGroup, caption->m_strName, caption->m_textColor, caption->m_bClickable,
                                  caption->m_brFill, caption->m_brOutline);
        if (!made)
            continue;
        ConfigureTilesObject(made, *caption);
        finish(made, *caption);
    }
    for (const auto& button : info.m_buttons) {
        auto* made = CreateNamed<CZynWinUITilesCaptionButton>(button->m_strClassName,
                                                              RUNTIME_CLASS(CZynWinUITilesCaptionButton));
        ConfigureTilesObject(made, *button);
        made->m_nId = int(button->m_nCommandId);
        made->SetDescription(button->m_strText);
        made->SetImage(MakeImage(button->m_image));
        tiles.AddCaptionButton(made);
        finish(made, *button);
    }
    for (const auto& tile : info.m_tiles) {
        auto* made = CreateNamed<CZynWinUITile>(tile->m_strClassName, RUNTIME_CLASS(CZynWinUITile));
        ConfigureTilesObject(made, *tile);
        made->SetKind(tile->m_nKind);
        made->SetFillBrush(tile->m_brFill);
        made->SetBorderColor(tile->m_borderColor);
        made->m_dblBorderWidth = tile->m_dblBorderWidth;
        if (tile->m_nBadgeGlyph >= 0)
            made->SetBadgeGlyph(tile->m_nBadgeGlyph);
        if (tile->m_nBadgeNumber >= 0)
            made->SetBadgeNumber(tile->m_nBadgeNumber);
        if (tile->m_nCustomBadge >= 0)
            made->SetCustomBadgeGlyph(tile->m_nCustomBadge);
        made->SetHeader(tile->m_strHeader);
        made->SetText(tile->m_strText);
        made->m_nImportance = tile->m_nImportance;
        made->SetImage(MakeImage(tile->m_image), FALSE, 0, tile->m_bStretchImage);
        tiles.AddTile(made, tile->m_nGroup);
        finish(made, *tile);
    }
}

// --- Diagrams

CZynBaseVisualObject* CZynVisualContainerXMLBuilder::CreateDiagramObject(CZynVisualElementInfo& info,
                                                                         CZynVisualContainer* container)
{
    auto& diagramInfo = static_cast<CZynDiagramVisualInfo&>(info);
    CZynDiagramVisualObject* object = nullptr;
    if (dynamic_cast<CZynDiagramCustomShapeInfo*>(&info) || !diagramInfo.m_strCustomName.IsEmpty()) {
        auto* diagram = DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, container);
        const CString& name = diagramInfo.m_strCustomName;
        object = diagram ? diagram->CreateCustomObject(name) : nullptr;
        if (!object && diagram) // the host's diagram knows its own
            object = diagram->CZynDiagramVisualContainer::CreateCustomObject(name);
    } else if (dynamic_cast<CZynDiagramShelfConnectorInfo*>(&info)) {
        object = new CZynDiagramShelfConnector;
    } else if (dynamic_cast<CZynDiagramElbowConnectorInfo*>(&info)) {
        object = new CZynDiagramElbowConnector;
    } else if (dynamic_cast<CZynDiagramConnectorInfo*>(&info)) {
        object = new CZynDiagramConnector;
    } else if (dynamic_cast<CZynDiagramTableShapeInfo*>(&info)) {
        object = new CZynDiagramTableShape;
    } else if (dynamic_cast<CZynDiagramShapeInfo*>(&info)) {
        object = new CZynDiagramShape;
    } else if (dynamic_cast<CZynDiagramImageInfo*>(&info)) {
        object = new CZynDiagramImageObject;
    }
    if (!object)
        return nullptr;
    AdoptDpi(*object, container);
    ConfigureDiagramObject(object, diagramInfo);
    return object;
}

void CZynVisualContainerXMLBuilder::ConfigureDiagramObject(CZynDiagramVisualObject* object, CZynDiagramVisualInfo& info)
{
    object->SetItemId(info.m_itemId);
    object->m_brFill = info.m_brFill;
    object->m_brOutline = info.m_brOutline;
    object->m_brShadow = info.m_brShadow;
    object->m_dblLineWidth = info.m_dblThickness;
    object->m_strokeStyle = info.m_strokeStyle;
    for (const auto& text : info.m_texts)
        object->AddData(CreateDiagramText(*text, object->m_nDpi).release());

    WhereBothAre<CZynDiagramConnector, CZynDiagramConnectorInfo>(*object, info, [](auto& connector, auto& own) {
        connector.m_nCurveType = own.m_nCurveType;
        connector.m_beginCap = own.m_startArrow;
        connector.m_endCap = own.m_finishArrow;
        for (const CZynDiagramAnchorPointInfo& anchor : own.m_anchors)
            connector.m_points.emplace_back(anchor.m_objectId, anchor.m_nConnectionId,
                                            CZynPoint(anchor.m_point.x, anchor.m_point.y));
    });
    WhereBothAre<CZynDiagramShelfConnector, CZynDiagramShelfConnectorInfo>(
        *object, info, [](auto& shelf, auto& own) { shelf.SetShelfSize(own.m_dblShelfOffset); });
    WhereBothAre<CZynDiagramElbowConnector, CZynDiagramElbowConnectorInfo>(*object, info, [](auto& elbow, auto& own) {
        elbow.SetOrientation(own.m_nOrientation);
        elbow.SetElbowPoint(CZynPoint(own.m_ptResizeHandle.x, own.m_ptResizeHandle.y));
    });
    WhereBothAre<CZynDiagramShape, CZynDiagramShapeInfo>(
        *object, info, [](auto& shape, auto& own) { shape.SetShapeKind(own.m_nShapeType); });
    WhereBothAre<CZynDiagramTableShape, CZynDiagramTableShapeInfo>(*object, info, [](auto& table, auto& own) {
        table.SetCaption(own.m_caption.m_strText, own.m_brCaption, own.m_caption.m_brText);
        table.m_caption.CopyFrom(*CreateDiagramText(own.m_caption, table.m_nDpi));
        table.m_caption.m_pOwner = &table;
        table.ShowCaption(own.m_bShowCaption);
    });
    WhereBothAre<CZynDiagramImageObject, CZynDiagramImageInfo>(*object, info, [this](auto& picture, auto& own) {
        picture.SetAlignment(own.m_nAlignHorz, own.m_nAlignVert, own.m_bKeepAspectRatio);
        picture.SetOpacity(own.m_dblOpacity);
        picture.SetImage(MakeImage(own.m_image));
    });
    ConfigureElementBase(object, info); // last: an item without a size fits its texts
    if (!info.m_strCustomProps.IsEmpty())
        object->SetCustomProps(info.m_strCustomProps);
}

// --- Windows

CZynBaseVisualObject* CZynVisualContainerXMLBuilder::CreateControlHost(CZynVisualElementInfo& info,
                                                                       CZynVisualContainer* container)
{
    auto& hostInfo = static_cast<CZynWndHostVisualInfo&>(info);
    CZynWndHostVisualObject* object = nullptr;
    if (dynamic_cast<CZynEditVisualInfo*>(&info))
        object = new CZynEditVisualObject(nullptr, FindClass(hostInfo.m_strControlName, RUNTIME_CLASS(CZynEdit)));
    else if (dynamic_cast<CZynGridVisualInfo*>(&info))
        object = new CZynGridVisualObject(nullptr, FindClass(hostInfo.m_strControlName, RUNTIME_CLASS(CZynGridCtrl)));
    else if (dynamic_cast<CZynControlHostInfo*>(&info))
        object = new CZynWndHostVisualObject(nullptr, FindClass(hostInfo.m_strControlName, RUNTIME_CLASS(CWnd)));
    if (!object)
        return nullptr;
    AdoptDpi(*object, container);
    ConfigureControlHost(object, hostInfo);
    return object;
}

void CZynVisualContainerXMLBuilder::ConfigureControlHost(CZynWndHostVisualObject* object, CZynWndHostVisualInfo& info)
{
    ConfigureElementBase(object, info);
    object->SetTextFormat(info.m_textFormat);
    WhereBothAre<CZynEditVisualObject, CZynEditVisualInfo>(*object, info, [](auto& edit, auto& own) {
        edit.m_colorStates.looks = own.m_colorStates.looks;
        edit.SetColors(own.m_colors);
        edit.SetText(own.m_strText);
        edit.SetPrompt(own.m_strPrompt);
    });
    WhereBothAre<CZynGridVisualObject, CZynGridVisualInfo>(*object, info, [](auto& grid, auto& own) {
        if (!own.m_colorStates.looks.empty())
            grid.SetColorThemes(own.m_colorStates.looks);
        grid.SetColorTheme(own.m_colors);
        const CZynGridHeaderInfo& header = own.m_header;
        grid.SetHeader(header.m_bEnabled, header.m_bSelectAllMarker, header.m_bDragItems, header.m_dwFlags);
    });
    WhereBothAre<CZynWndHostVisualObject, CZynControlHostInfo>(*object, info, [](auto& host, auto& own) {
        const auto toRecord = [](const CZynControlHostColors& colors) {
            return CZynWndHostVisualObject::StateRecord{{int(colors.background), int(colors.text), int(colors.border),
                                                         int(colors.highlighted), int(colors.textHighlighted)}};
        };
        host.m_states.looks.clear();
        for (const CZynControlHostColors& colors : own.m_colorStates.looks)
            host.m_states.looks.push_back(toRecord(colors));
        host.ApplyStateRecord(toRecord(own.m_colors));
    });
}
