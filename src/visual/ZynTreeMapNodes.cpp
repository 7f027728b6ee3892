/*
 * Keeps the tree behind a tree map, divides rectangles by value, and draws and hit-tests the
 * result. Values travel up: a node added to a group raises the totals of all groups above, and the
 * root tells the map. Rectangles travel down: RecalcLayout sorts the children, sets the caption
 * aside and shares out the rest, and each child group does the same within its part. Drawing and
 * hit tests only read what the last layout stored. Groups own their children and delete them.
 */
#include "visual/ZynTreeMapNodes.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "visual/PostedClicks.h"
#include "visual/ZynTreeMap.h"

IMPLEMENT_DYNAMIC(CZynBaseTreeMapNode, CObject)
IMPLEMENT_DYNAMIC(CZynTreeMapNode, CZynBaseTreeMapNode)
IMPLEMENT_DYNAMIC(CZynTreeMapGroup, CZynBaseTreeMapNode)

namespace
{

// Fills meet on whole pixels, whatever the areas are.
CZynRect OnPixels(const CZynRect& rect)
{
    // Edges are rounded, not sizes: neighbours that share an edge at 10.4 both get 10, with
    // neither gap nor overlap.
    return {std::round(rect.left), std::round(rect.right), std::round(rect.top), std::round(rect.bottom)};
}

BOOL IsOutside(const CZynRect& rect, const CZynRect& clip)
{
    return rect.IsRectEmpty() || rect.left >= clip.right || rect.right <= clip.left || rect.top >= clip.bottom ||
           rect.bottom <= clip.top;
}

}

// --- What all nodes have

CZynBaseTreeMapNode::~CZynBaseTreeMapNode()
{
    // A posted click holds this pointer, which must not reach its receiver once the node is gone.
    TakeBackClicks(ZYLM_ON_CLICK_TREEMAP_NODE, this);
}

double CZynBaseTreeMapNode::GetArea() const
{
    // Negative, infinite and NaN values count 0, so sums and shares stay usable; m_dblValue itself
    // keeps what was given.
    return std::isfinite(m_dblValue) ? std::max(0.0, m_dblValue) : 0;
}

CZynBaseTreeMapNode* CZynBaseTreeMapNode::HitTest(const CZynPoint& point)
{
    return !m_rect.IsRectEmpty() && m_rect.PtInRect(point) ? this : nullptr;
}

void CZynBaseTreeMapNode::DrawLabel(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush,
                                    const CZynTextFormat& format)
{
    if (m_strLabel.IsEmpty())
        return;
    if (!format.IsClip() && !format.IsTrimming()) {
        // Measured once and kept until ForgetLabelSizes. A text 50 wide needs a width of 54, with
        // the margin on both sides; the height has no margin.
        if (m_labelSize.IsEmpty())
            m_labelSize = manager->GetTextSize(m_strLabel, format);
        constexpr double Margin = 2;
        if (rect.Width() < m_labelSize.cx + 2 * Margin || rect.Height() < m_labelSize.cy)
            return;
    }
    // The last shades of a group are nearly white: a little shadow holds the text together.
    static const CZynBrush Shadow(CZynColor(0, 0, 0), 0.45);
    CZynRect below = rect;
    below.OffsetRect(1, 1);
    manager->DrawText(m_strLabel, below, format, Shadow);
    manager->DrawText(m_strLabel, rect, format, brush);
}

// --- Leaves

CZynTreeMapNode::CZynTreeMapNode(double value, LPCTSTR label)
{
    m_dblValue = value;
    m_strLabel = label;
}

void CZynTreeMapNode::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, const CZynBrush&)
{
    if (IsOutside(m_rect, clip))
        return;
    // A line of the map's colour is left between neighbours, but not along the edges of the group.
    const CZynTreeMapGroup* group = GetParent();
    CZynRect face = OnPixels(m_rect);
    // Only right and bottom edges give way, so the line is one pixel wide. In a group from 0 to
    // 100, leaves at 0-40 and 40-100 are filled at 0-39 and 40-100.
    if (group && face.right < std::round(group->m_rect.right))
        face.right -= 1;
    if (group && face.bottom < std::round(group->m_rect.bottom))
        face.bottom -= 1;
    if (face.IsRectEmpty())
        return;
    manager->FillRectangle(face, m_brFill);
    if (group)
        DrawLabel(manager, face, group->m_brLabel, group->m_labelFormat);
}

// --- Groups

CZynTreeMapGroup::CZynTreeMapGroup(const CZynBrush& fill, LPCTSTR label, const CZynColor& labelColor,
                                   const CZynTextFormat* format, int userValue)
    : m_brLabel(labelColor), m_brCaption(fill.GetColor())
{
    m_brFill = fill;
    m_strLabel = label;
    m_nUserValue = userValue;
    m_brCaption.MakeDarker(0.1);
    SetTextFormat(format);
}

CZynTreeMapGroup::~CZynTreeMapGroup()
{
    RemoveAll();
}

void CZynTreeMapGroup::SetTextFormat(const CZynTextFormat* format)
{
    if (format) {
        m_labelFormat = *format;
    } else {
        LOGFONT regular{};
        CZynCommonTools::GetRegularFont(nullptr)->GetLogFont(&regular);
        m_labelFormat.CreateFromLogFont(regular);
        m_labelFormat.SetTextAlignment(ZynTextCenter);
        m_labelFormat.SetParagraphAlignment(ZynParagraphCenter);
        // With clipping and trimming both off, DrawLabel leaves out a text that doesn't fit
        // instead of cutting it.
        m_labelFormat.SetClip(FALSE);
        m_labelFormat.SetTrimming(FALSE);
    }
    ForgetLabelSizes();
}

void CZynTreeMapGroup::SetMargins(const CZynSize& margins)
{
    // Clamping means (-1, -1) can't be set again from here: it becomes (0, 0), and the group no
    // longer takes its parent's margins.
    m_szMargins = {std::max(0.0, margins.cx), std::max(0.0, margins.cy)};
}

// The groups above grow with it.
void CZynTreeMapGroup::AddSubNode(CZynBaseTreeMapNode* node)
{
    // A node still listed in a group is refused, not moved, so two groups never come to delete the
    // same one.
    if (!node ||
        (node->m_pParent && std::ranges::find(node->m_pParent->m_nodes, node) != node->m_pParent->m_nodes.end()))
        return; // a group has it
    // A group can't go into itself or into one of its descendants: the walks up through the
    // parents would never end.
    for (const CZynTreeMapGroup* group = this; group; group = group->m_pParent)
        if (group == node)
            return;
    node->m_pParent = this;
    m_nodes.push_back(node);
    m_bInOrder = FALSE;
    // The counted area is added, not the raw value: a leaf of -5 leaves the totals alone, and a
    // group that is already filled brings its whole sum.
    ChangeValue(node->GetArea());
}

// Passes the difference up to the root. A leaf of 3 added to a group of 7 in a root of 20 makes
// them 10 and 23. Each parent also loses its order, as this group may now rank differently among
// its siblings.
void CZynTreeMapGroup::ChangeValue(double difference)
{
    m_dblValue += difference;
    if (m_pTreeMap)
        m_pTreeMap->OnNodesChanged();
    if (!GetParent())
        return;
    GetParent()->m_bInOrder = FALSE;
    GetParent()->ChangeValue(difference);
}

void CZynTreeMapGroup::RemoveAll()
{
    ChangeValue(-m_dblValue);
    Nodes nodes;
    // Swapped out first, so m_nodes holds no deleted pointers while the destructors run.
    nodes.swap(m_nodes);
    // Arrange uses this as an offset into m_nodes, so it must never exceed their number.
    m_arranged = 0;
    for (CZynBaseTreeMapNode* node : nodes)
        delete node;
}

const std::vector<CZynBaseTreeMapNode*>& CZynTreeMapGroup::GetNodes()
{
    Arrange();
    return m_nodes;
}

// By value; of equal ones the latest comes first.
void CZynTreeMapGroup::Arrange()
{
    if (m_bInOrder)
        return;
    m_bInOrder = TRUE;
    // Newcomers go in front, the latest first, followed by the older ones in their present order;
    // the stable sort then keeps that order among equals. With B, A arranged and C, D added since,
    // it starts from D, C, B, A.
    Nodes latestFirst(m_nodes.rbegin(), m_nodes.rend() - ptrdiff_t(m_arranged));
    latestFirst.insert(latestFirst.end(), m_nodes.begin(), m_nodes.begin() + ptrdiff_t(m_arranged));
    std::stable_sort(latestFirst.begin(), latestFirst.end(),
                     [](const auto* a, const auto* b) { return a->GetArea() > b->GetArea(); });
    m_nodes.swap(latestFirst);
    m_arranged = m_nodes.size();
    if (m_bKeepColors)
        return;
    static const CZynBrush White(CZynColor(1, 1, 1));
    constexpr double Palest = 0.6; // white in the smallest one: the labels stay readable
    for (size_t i = 0; i < m_nodes.size(); ++i) {
        m_nodes[i]->m_brFill = m_brFill;
        // The second argument falls from 1 for the largest child: with four children it is 1,
        // 0.85, 0.7 and 0.55, and it always stays above 0.4.
        m_nodes[i]->m_brFill.Blend(White, 1 - double(i) * Palest / double(m_nodes.size()));
    }
}

CZynTreeMap* CZynTreeMapGroup::GetTreeMap() const
{
    const CZynTreeMapGroup* group = this;
    // Only the root knows the map. For a tree outside a map the result is null, and RecalcLayout
    // then takes a scale of 1 and bisection.
    while (group->GetParent())
        group = group->GetParent();
    return group->m_pTreeMap;
}

// --- Size

void CZynTreeMapGroup::ForgetLabelSizes()
{
    m_labelSize = CZynSize();
    // Leaves are labelled in this group's format, so their measured sizes become outdated together
    // with its own.
    for (CZynBaseTreeMapNode* node : m_nodes)
        node->m_labelSize = CZynSize();
}

void CZynTreeMapGroup::SetScaleRatio(double ratio)
{
    for (CZynBaseTreeMapNode* node : m_nodes)
        node->SetScaleRatio(ratio);
    m_labelFormat.ScaleFontSize(ratio);
    ForgetLabelSizes();
}

void CZynTreeMapGroup::OnChangeDPI(double factor, double ratio)
{
    for (CZynBaseTreeMapNode* node : m_nodes)
        node->OnChangeDPI(factor, ratio);
    // Starts from the unscaled size, so that the zoom isn't multiplied in twice: 12 at a factor of
    // 1.5 becomes 18, and the zoom is applied to that.
    m_labelFormat.SetFontSize(float(m_labelFormat.GetUnscaledFontSize() * factor));
    m_labelFormat.ScaleFontSize(ratio);
    ForgetLabelSizes();
}

void CZynTreeMapGroup::SetRect(const CZynRect& rect)
{
    // The nearest group upwards with margins of its own decides, beginning with this one. If there
    // is none, the rectangle is taken as it is.
    const CZynTreeMapGroup* group = this;
    while (group && group->m_szMargins == CZynSize(-1, -1))
        group = group->GetParent();
    m_rect = rect;
    if (group)
        m_rect.DeflateRect(group->m_szMargins.cx, group->m_szMargins.cy);
}

// --- Layout

void CZynTreeMapGroup::RecalcLayout(CZynGraphicsManager* manager)
{
    // Reset before the early return, or a group that has become empty would go on drawing its old
    // caption.
    m_rectCaption = CZynRect();
    if (m_nodes.empty() || m_rect.IsRectEmpty())
        return;
    Arrange();
    const CZynTreeMap* map = GetTreeMap();
    CZynRect inner = m_rect;
    if (!m_strLabel.IsEmpty()) {
        const double height = manager->GetTextSize(m_strLabel, m_labelFormat).cy +
                              CZynBaseVisualObject::ScaleDoubleByDpi(map, 10) * (map ? map->GetScale() : 1);
        // A text 16 high plus an unscaled 10 makes a caption of 26. In a lower group the caption
        // takes all the height, and nothing is left for the children.
        inner.top = std::min(m_rect.top + height, m_rect.bottom);
        m_rectCaption = m_rect;
        m_rectCaption.bottom = inner.top;
    }
    // What counts nothing stands at the end, and gets no place.
    const auto firstEmpty = std::partition_point(m_nodes.begin(), m_nodes.end(),
                                                 [](const CZynBaseTreeMapNode* node) { return node->GetArea() > 0; });
    // Old rectangles are cleared, so that these nodes are neither drawn nor hit.
    std::for_each(firstEmpty, m_nodes.end(), [](CZynBaseTreeMapNode* node) { node->m_rect = CZynRect(); });
    const size_t count = size_t(firstEmpty - m_nodes.begin());
    if (map && map->GetLayoutType() == CZynTreeMap::LayoutSliceAndDice) {
        int depth = 0;
        for (const CZynTreeMapGroup* group = GetParent(); group; group = group->GetParent())
            ++depth;
        // The root, at depth 0, sets its children side by side, the groups in it stack theirs, and
        // so on in turn.
        return LayoutSlices(manager, 0, count, inner, depth % 2 == 0);
    }
    LayoutBisection(manager, 0, count, inner);
}

double CZynTreeMapGroup::SumValues(size_t first, size_t end) const
{
    double sum = 0;
    for (size_t i = first; i < end; ++i)
        sum += m_nodes[i]->GetArea();
    return sum;
}

void CZynTreeMapGroup::LayoutSlices(CZynGraphicsManager* manager, size_t first, size_t end, const CZynRect& rect,
                                    BOOL alongX)
{
    const double total = SumValues(first, end);
    double done = 0;
    for (size_t i = first; i < end; ++i) {
        const double from = done / total;
        done += m_nodes[i]->GetArea();
        // Values 6, 3 and 1 across a width of 100 get 0-60, 60-90 and 90-100. The limit of 1 keeps
        // rounding errors in the sum from pushing the last slice over the edge. The total can't be
        // 0 here, as only nodes with an area are passed in.
        const double to = std::min(1.0, done / total);
        CZynRect slice = rect;
        (alongX ? slice.left : slice.top) += from * (alongX ? rect.Width() : rect.Height());
        (alongX ? slice.right : slice.bottom) -= (1 - to) * (alongX ? rect.Width() : rect.Height());
        // The rectangle must come first: a child group divides its own m_rect.
        m_nodes[i]->SetRect(slice);
        m_nodes[i]->RecalcLayout(manager);
    }
}

// Halves the values over and over, each time across the longer side, so that nothing gets too thin.
void CZynTreeMapGroup::LayoutBisection(CZynGraphicsManager* manager, size_t first, size_t end, const CZynRect& rect)
{
    const BOOL alongX = rect.Height() < rect.Width();
    if (end - first <= 2)
        return LayoutSlices(manager, first, end, rect, alongX);
    const double total = SumValues(first, end);
    double sum = m_nodes[first]->GetArea();
    size_t middle = first + 1;
    // Values 6, 2, 1, 1 in 200 x 100: the 6 alone reaches half of 10 and gets 120 x 100. The
    // remaining 80 x 100 is higher than wide, so the 2 gets its upper half, 80 x 50, and the last
    // two get 40 x 50 each. Both parts keep at least one node, so the recursion ends.
    while (sum < total / 2 && middle + 1 < end) // something is left for the other half
        sum += m_nodes[middle++]->GetArea();
    CZynRect one = rect, other = rect;
    if (alongX)
        one.right = other.left = rect.left + sum / total * rect.Width();
    else
        one.bottom = other.top = rect.top + sum / total * rect.Height();
    LayoutBisection(manager, first, middle, one);
    LayoutBisection(manager, middle, end, other);
}

// --- Drawing and hits

void CZynTreeMapGroup::OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, const CZynBrush& line)
{
    if (IsOutside(m_rect, clip))
        return;
    if (!m_rectCaption.IsRectEmpty()) {
        const CZynRect caption = OnPixels(m_rectCaption);
        manager->FillRectangle(caption, m_brCaption);
        DrawLabel(manager, caption, m_brLabel, m_labelFormat);
    }
    for (CZynBaseTreeMapNode* node : m_nodes)
        node->OnDraw(manager, clip, line);
}

CZynBaseTreeMapNode* CZynTreeMapGroup::HitTest(const CZynPoint& point)
{
    if (!CZynBaseTreeMapNode::HitTest(point))
        return nullptr;
    for (CZynBaseTreeMapNode* node : m_nodes) {
        if (CZynBaseTreeMapNode* hit = node->HitTest(point))
            return hit;
    }
    // The caption and the margins around inner groups belong to no child, so there the group
    // itself is hit.
    return this;
}
