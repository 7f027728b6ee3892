/*
 * Shows a tree of weighted nodes as a visual object and turns presses on them into posted clicks.
 * Changes to nodes, margins, layout type or scale only mark the map dirty; the rectangles are
 * worked out in the next static drawing pass, before anything is painted. Hit tests, clicks and
 * tooltips use the rectangles of that last layout. The root group owns the nodes and reports
 * changes back through its pointer to the map.
 */
#include "visual/ZynTreeMap.h"

#include "core/ZynMessages.h"
#include "visual/PostedClicks.h"
#include "visual/ZynVisualContainer.h"

IMPLEMENT_DYNCREATE(CZynTreeMap, CZynBaseVisualObject)
IMPLEMENT_DYNCREATE(CZynTreeMapCtrl, CZynVisualCtrl)

CZynTreeMap::CZynTreeMap(CZynVisualContainer* container)
{
    m_root.m_pTreeMap = this;
    // The root's children keep the fills they were given; otherwise Arrange would shade them from
    // the root's own fill.
    m_root.m_bKeepColors = TRUE;
    m_root.SetMargins({1, 1});
    m_brFill = CZynBrush(CZynColor(RGB(169, 169, 169))); // between the nodes
    if (container)
        container->AddObject(this);
}

CZynTreeMap::~CZynTreeMap()
{
    // m_root is destroyed after this body, and its RemoveAll would still call OnNodesChanged on
    // the map.
    m_root.m_pTreeMap = nullptr;
}

void CZynTreeMap::OnNodesChanged()
{
    if (m_bDirty)
        return;
    SetDirty(TRUE, FALSE);
    Invalidate();
}

void CZynTreeMap::SetLayoutType(int type)
{
    m_nLayoutType = type;
    SetDirty(TRUE, TRUE);
}

void CZynTreeMap::SetGroupMargins(const CZynSize& margins)
{
    m_root.SetMargins(margins);
    // The root's m_rect is already reduced by the old margins, so it is set anew from the map's
    // full rectangle.
    m_root.SetRect(m_rect);
    SetDirty(TRUE, TRUE);
}

// --- Copies

// Of equal ones the latest comes first.
static void CopyNodes(CZynTreeMapGroup& copy, CZynTreeMapGroup& source)
{
    const std::vector<CZynBaseTreeMapNode*>& nodes = source.GetNodes();
    // Arrange puts later additions first among equals, so adding backwards restores the order seen
    // in the source.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        CZynBaseTreeMapNode* made = nullptr;
        if (auto* group = DYNAMIC_DOWNCAST(CZynTreeMapGroup, *node)) {
            auto* own = new CZynTreeMapGroup(group->m_brFill, group->m_strLabel, {}, &group->m_labelFormat);
            own->m_brLabel = group->m_brLabel;
            own->m_brCaption = group->m_brCaption;
            own->m_bKeepColors = group->m_bKeepColors;
            // Negative margins mean inherited ones. SetMargins would turn them into 0 and end the
            // inheritance.
            if (group->GetMargins().cx >= 0)
                own->SetMargins(group->GetMargins());
            CopyNodes(*own, *group);
            made = own;
        } else {
            made = new CZynTreeMapNode((*node)->m_dblValue, (*node)->m_strLabel);
            made->m_brFill = (*node)->m_brFill;
        }
        made->m_nUserValue = (*node)->m_nUserValue;
        copy.AddSubNode(made);
    }
}

void CZynTreeMap::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    auto* map = dynamic_cast<CZynTreeMap*>(const_cast<CZynBaseVisualObject*>(&other)); // it may put its nodes in order
    // Copying a map to itself would delete the nodes in RemoveAll before they were read.
    if (!map || map == this)
        return;
    m_brFill = map->m_brFill;
    m_effect = map->m_effect;
    m_nLayoutType = map->m_nLayoutType;
    RemoveAll();
    m_root.SetMargins(map->m_root.GetMargins());
    m_root.SetRect(m_rect);
    CopyNodes(m_root, map->m_root);
}

// --- Drawing. Captions are as high as their texts, so the layout needs what measures them.

void CZynTreeMap::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes)
{
    if (!(passes & ZynDrawStatic))
        return;
    if (m_bDirty)
        m_root.RecalcLayout(manager);
    if (m_root.GetNodes().empty())
        return;
    manager->FillRectangle(m_rect, m_brFill);
    m_root.OnDraw(manager, clip.IsRectEmpty() ? m_rect : clip, m_brFill);
}

void CZynTreeMap::SetScaleRatio(const CZynSize&)
{
    m_root.SetScaleRatio(GetScale());
    SetDirty(TRUE, FALSE);
}

void CZynTreeMap::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    // Relative to the old resolution: from 96 to 144 the factor is 1.5. The container stores the
    // new m_nDpi only after this call.
    if (m_nDpi && dpi)
        m_root.OnChangeDPI(double(dpi) / m_nDpi, GetScale());
    SetDirty(TRUE, FALSE);
}

// --- Mouse

CZynBaseTreeMapNode* CZynTreeMap::GetNodeAt(const CZynPoint& point)
{
    CZynBaseTreeMapNode* node = m_root.HitTest(point);
    return node == &m_root ? nullptr : node;
}

BOOL CZynTreeMap::OnMouseDown(int button, const CZynPoint& point)
{
    if (button == ZynMouseLeft && !IsEditMode())
        m_pPressed = GetNodeAt(point);
    return CZynBaseVisualObject::OnMouseDown(button, point);
}

void CZynTreeMap::OnMouseUp(int button, const CZynPoint& point)
{
    if (button != ZynMouseLeft)
        return;
    // Cleared at once, so one press gives at most one click, and only if released over the same
    // node.
    const CZynBaseTreeMapNode* pressed = std::exchange(m_pPressed, nullptr);
    CZynBaseTreeMapNode* node = GetNodeAt(point);
    if (node && node == pressed)
        OnClickNode(node);
}

void CZynTreeMap::OnClickNode(CZynBaseTreeMapNode* node)
{
    // The message carries the node's pointer; the node's destructor takes back clicks still
    // waiting.
    PostClick(*this, ZYLM_ON_CLICK_TREEMAP_NODE, node);
}

BOOL CZynTreeMap::GetToolTip(const CZynPoint& point, CString& text, CString&)
{
    const CZynBaseTreeMapNode* node = GetNodeAt(point);
    if (node)
        text.Format(u"%s: %f", LPCTSTR(node->m_strLabel), node->m_dblValue);
    return node != nullptr;
}
