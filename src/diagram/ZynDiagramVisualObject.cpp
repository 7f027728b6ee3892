/*
 * Holds an item's rectangle, anchors, references to connectors and texts in step with one another.
 * SetRect is the centre of it: it fits a missing width or height to the texts, works out the
 * anchors, then tells the connectors and the container, so that whoever asks for an anchor in
 * reply gets the new place. Connectors are remembered by number together with the anchor where
 * they end, and are looked up through the diagram container; in another container, or in none,
 * those steps are skipped. Zoom and resolution changes reach the texts through the data array.
 */
#include "diagram/ZynDiagramVisualObject.h"

#include <algorithm>

#include "diagram/ZynDiagramConnector.h"
#include "diagram/ZynDiagramVisualContainer.h"
#include "visual/ZynBaseVisualCtrl.h"

IMPLEMENT_DYNCREATE(CZynDiagramVisualObject, CZynBaseVisualObject)

namespace
{

constexpr double CornerRadius = 5;
constexpr COLORREF DimGray = RGB(105, 105, 105);

}

CZynDiagramMeasureContext::CZynDiagramMeasureContext(CWnd* window)
{
    // A window that is null or has no handle yet counts as no control. Then m_own holds a manager
    // made for this purpose; otherwise m_own stays empty and the control's manager is just
    // borrowed, so the context must not outlive the control.
    auto* control = AfxGetSafeHwnd(window) ? dynamic_cast<CZynBaseVisualCtrl*>(window) : nullptr;
    if (!control)
        m_own.reset(CZynGraphicsManager::CreateManager());
    m_manager = control ? control->GetGraphicsManager() : m_own.get();
}

CZynDiagramVisualObject::CZynDiagramVisualObject(CZynVisualContainer* container) : m_brOutline(DimGray, 0.8)
{
    // The fill brush belongs to the base class, so it can't stand in the initializer list as the
    // outline does.
    m_brFill = CZynBrush(DimGray, 0.2);
    // The constructors of derived classes have not run yet, so virtual calls made while the item
    // is being added reach the versions of this class.
    if (container)
        container->AddObject(this);
}

CZynDiagramVisualObject::~CZynDiagramVisualObject()
{
    if (m_pContainer)
        m_pContainer->RemoveObject(this, FALSE);
    // Named with its class because overrides no longer apply in a destructor: a derived class that
    // replaces DestroyInplaceEdit must clean up its own part itself.
    CZynDiagramVisualObject::DestroyInplaceEdit();
}

CZynDiagramVisualContainer* CZynDiagramVisualObject::GetDiagramContainer() const
{
    return DYNAMIC_DOWNCAST(CZynDiagramVisualContainer, m_pContainer);
}

void CZynDiagramVisualObject::SetOutlineBrush(const CZynBrush& brush)
{
    m_brOutline = brush;
    SetDirty(TRUE);
}

// Others have an element of their own, or are the host's.
void CZynDiagramVisualObject::GetCustomProps(CString& name, CString&)
{
    // The comparison is exact, where IsKindOf would also accept derived classes. For those, the
    // name is left as the caller passed it.
    if (GetRuntimeClass() == RUNTIME_CLASS(CZynDiagramVisualObject))
        name = GetRuntimeClass()->m_lpszClassName;
}

// --- Anchors

void CZynDiagramVisualObject::RecalcAnchorPoints()
{
    const CZynSize least = GetMinSize();
    // Too small in one direction is enough to keep the earlier anchors: with a minimum of 20 x 10,
    // a rectangle of 15 x 30 changes nothing. An empty minimum switches the check off.
    if (!least.IsEmpty() && (m_rect.Width() < least.cx || m_rect.Height() < least.cy))
        return;
    const CZynPoint center = m_rect.CenterPoint();
    m_anchors[ZynAnchorCenter] = center;
    m_anchors[ZynHitLeft] = {m_rect.left, center.y};
    m_anchors[ZynHitRight] = {m_rect.right, center.y};
    m_anchors[ZynHitTop] = {center.x, m_rect.top};
    m_anchors[ZynHitBottom] = {center.x, m_rect.bottom};
    m_anchors[ZynHitTopLeft] = {m_rect.left, m_rect.top};
    m_anchors[ZynHitTopRight] = {m_rect.right, m_rect.top};
    m_anchors[ZynHitBottomLeft] = {m_rect.left, m_rect.bottom};
    m_anchors[ZynHitBottomRight] = {m_rect.right, m_rect.bottom};
}

UINT CZynDiagramVisualObject::HitTestAnchorTable(const CZynPoint& point) const
{
    // The map goes through anchors by ascending number, so where the squares of two handles
    // overlap on a small item, the lower number wins.
    for (const auto& [anchor, place] : m_anchors) {
        if (MakeTrackerRect(place).PtInRect(point))
            return anchor;
    }
    return ZynAnchorNone;
}

UINT CZynDiagramVisualObject::HitTestAnchors(const CZynPoint& point)
{
    // Handles come before the inside, as they reach over the edge of the rectangle. The condition
    // relies on ZynAnchorNone being zero.
    if (const UINT anchor = HitTestAnchorTable(point))
        return anchor;
    // While a side is dragged past the opposite one, left may exceed right, and PtInRect would
    // find nothing. The copy is put in order and m_rect keeps its direction.
    CZynRect rect = m_rect;
    rect.NormalizeRect();
    return rect.PtInRect(point) ? ZynAnchorCenter : ZynAnchorNone;
}

BOOL CZynDiagramVisualObject::GetAnchorPoint(UINT anchor, CZynPoint& point, BOOL tracked) const
{
    const auto found = m_anchors.find(anchor);
    if (found == m_anchors.end())
        return FALSE;
    point = found->second;
    if (!tracked || !m_bSelected)
        return TRUE;
    // The anchor keeps its relative place in the tracker rectangle. With m_rect from 0 to 100 and
    // the tracker from 50 to 250, sx is 2, and an anchor at 100 goes to 50 + 100 * 2 = 250. A
    // width or height of zero takes the factor 1 instead of a division by zero.
    const double sx = m_rect.Width() != 0 ? m_rectTracker.Width() / m_rect.Width() : 1;
    const double sy = m_rect.Height() != 0 ? m_rectTracker.Height() / m_rect.Height() : 1;
    point = {m_rectTracker.left + (point.x - m_rect.left) * sx, m_rectTracker.top + (point.y - m_rect.top) * sy};
    return TRUE;
}

CZynDiagramConnectionPoint CZynDiagramVisualObject::GetConnectionPoint(UINT anchor, const CZynPoint* other) const
{
    CZynPoint place;
    // An anchor that the item doesn't have gives a loose point, at the other place if there is one
    // and else in the middle.
    if (!GetAnchorPoint(anchor, place, FALSE))
        return other ? *other : m_rect.CenterPoint();
    // A negative number means that the item can't be found again by it, so the point carries the
    // place alone and is not attached.
    return m_id.id >= 0 ? CZynDiagramConnectionPoint(m_id, anchor, place) : CZynDiagramConnectionPoint(place);
}

// --- Connectors

void CZynDiagramVisualObject::AddConnectionRef(UINT anchor, const CZynDiagramItemId& connector)
{
    const CZynDiagramConnectionRef ref{anchor, connector};
    // The same pair is kept once, however often it is reported. A connector with both ends on this
    // item has two entries if the anchors differ.
    if (std::find(m_refs.begin(), m_refs.end(), ref) == m_refs.end())
        m_refs.push_back(ref);
}

void CZynDiagramVisualObject::RemoveConnectionRef(UINT anchor, const CZynDiagramItemId& connector)
{
    std::erase(m_refs, CZynDiagramConnectionRef{anchor, connector});
}

void CZynDiagramVisualObject::NotifyConnectors(BOOL redraw)
{
    CZynDiagramVisualContainer* container = m_refs.empty() ? nullptr : GetDiagramContainer();
    if (!container)
        return;
    // The numbers are copied first, so m_refs may change while the container updates the
    // connectors.
    std::vector<CZynDiagramItemId> connectors;
    GetConnectors(connectors);
    container->UpdateObjects(connectors, redraw);
}

void CZynDiagramVisualObject::DetachConnectors(CZynDiagramVisualContainer* container)
{
    // The list is emptied before the container is called: a RemoveConnectionRef that comes back
    // from there finds nothing to erase and can't disturb the loop.
    const std::vector<CZynDiagramConnectionRef> refs = std::exchange(m_refs, {});
    for (const CZynDiagramConnectionRef& ref : refs)
        container->DetachConnector(m_id, ref.connector);
}

BOOL CZynDiagramVisualObject::HasConnectionsAt(UINT anchor) const
{
    return std::any_of(m_refs.begin(), m_refs.end(), [anchor](const auto& ref) { return ref.anchor == anchor; });
}

BOOL CZynDiagramVisualObject::GetConnectorsAt(UINT anchor, std::vector<CZynDiagramItemId>& connectors) const
{
    // Starts afresh, so one vector can serve several calls; GetConnectors below appends to what is
    // there.
    connectors.clear();
    for (const CZynDiagramConnectionRef& ref : m_refs) {
        if (ref.anchor == anchor)
            connectors.push_back(ref.connector);
    }
    return !connectors.empty();
}

void CZynDiagramVisualObject::GetConnectors(std::vector<CZynDiagramItemId>& connectors) const
{
    for (const CZynDiagramConnectionRef& ref : m_refs)
        connectors.push_back(ref.connector);
}

// --- Texts

int CZynDiagramVisualObject::AddTextData(const CString& text, const CZynColor& color)
{
    auto data = std::make_unique<CZynDiagramTextDataObject>(text, CZynBrush(color));
    const int index = AddData(data.get());
    if (index < 0)
        return -1;
    // Until AddData has accepted the text, the pointer here owns it, and a refusal frees it. After
    // that the array has it.
    data.release();
    SetDirty(TRUE);
    return index;
}

CZynDiagramTextDataObject* CZynDiagramVisualObject::GetTextDataAt(int index) const
{
    return index >= 0 && index < int(m_arData.size()) ? DYNAMIC_DOWNCAST(CZynDiagramTextDataObject, m_arData[index])
                                                      : nullptr;
}

BOOL CZynDiagramVisualObject::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    if (!CZynBaseVisualObject::SetAccData(parent, data))
        return FALSE;
    if (const CZynDiagramTextDataObject* text = GetTextDataAt(0)) {
        if (data.m_strName.IsEmpty())
            data.m_strName = text->GetText();
        data.m_strValue.Empty(); // a text is no number
    }
    // A line without a text is known by what it joins.
    const auto* line = DYNAMIC_DOWNCAST(CZynDiagramConnector, this);
    // A connector without a name goes on to its two ends; for other items the work is done here.
    if (!line || !data.m_strName.IsEmpty() || line->m_points.size() < 2 || !GetDiagramContainer())
        return TRUE;
    for (const CZynDiagramConnectionPoint& end : {line->m_points.front(), line->m_points.back()}) {
        CZynDiagramVisualObject* item = end.IsAttached() ? GetDiagramContainer()->FindItem(end.item) : nullptr;
        CZynAccessibilityData joined;
        // Connectors at the ends are passed over. Two of them attached to each other would
        // otherwise ask one another for a name without end.
        if (!item || item->IsConnector() || !item->SetAccData(parent, joined) || joined.m_strName.IsEmpty())
            continue;
        // The dash goes between two names: ends called A and B give "A – B", and if just one of
        // them has a name, that stands alone.
        data.m_strName += data.m_strName.IsEmpty() ? u"" : u" \u2013 ";
        data.m_strName += joined.m_strName;
    }
    return TRUE;
}

const CZynTextFormat& CZynDiagramVisualObject::GetDefaultTextFormat() const
{
    // Made once and not deleted, so the reference stays valid even while the program shuts down. A
    // reference to a text's own format lasts as long as that text.
    static const auto* shared = new CZynTextFormat;
    const CZynDiagramTextDataObject* text = GetTextDataAt(0);
    return text ? text->GetTextFormat() : *shared;
}

void CZynDiagramVisualObject::SetTextFormat(const CZynTextFormat& format)
{
    for (int i = 0; i < int(m_arData.size()); ++i) {
        if (CZynDiagramTextDataObject* text = GetTextDataAt(i))
            text->SetTextFormat(format);
    }
}

BOOL CZynDiagramVisualObject::GetTextRect(int, CZynRect& rect)
{
    rect = m_rect;
    return TRUE;
}

CZynSize CZynDiagramVisualObject::GetDefaultSize(CZynGraphicsManager* manager, const CZynSize& margins)
{
    if (m_arData.empty())
        return {margins.cx + ScaleDoubleByDpi(this, 20), margins.cy + ScaleDoubleByDpi(this, 10)};
    CZynSize size;
    for (int i = 0; i < int(m_arData.size()); ++i) {
        const CZynDiagramTextDataObject* text = GetTextDataAt(i);
        if (!text)
            continue;
        const CZynSize needed = text->MeasureForLayout(manager, this);
        // Texts are stacked: the widest sets the width, the heights add up, and each brings its
        // margins. With margins of 4 x 4, texts of 50 x 12 and 30 x 12 need 54 x 32.
        size.cx = std::max(size.cx, needed.cx + margins.cx);
        size.cy += needed.cy + margins.cy;
    }
    return size;
}

// --- Place

CZynRect CZynDiagramVisualObject::FitToTexts(CZynRect rect)
{
    // A side of zero or less asks to be fitted, each direction for itself. A width that is given
    // stays, even if the text is wider.
    const BOOL fitsWidth = rect.Width() <= 0, fitsHeight = rect.Height() <= 0;
    if (!fitsWidth && !fitsHeight)
        return rect;
    const CZynDiagramMeasureContext context(m_pOwnerWnd);
    if (!context.GetManager())
        return rect;
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    const CZynSize wanted = container ? container->m_szItemMargins : CZynSize();
    const double unit = ScaleDoubleByDpi(this, 1);
    // The wanted margin grows with the zoom, but is at least 2 before the resolution is applied. A
    // margin of 5 at zoom 2 and a unit of 1.5 gives 15; without a diagram container it is 3.
    const CZynSize margins{unit * std::max(2.0, wanted.cx * m_szScaleRatio.cx),
                           unit * std::max(2.0, wanted.cy * m_szScaleRatio.cy)};
    const CZynSize size = GetDefaultSize(context.GetManager(), margins);
    const CZynSize around = GetTextMargins(size);
    const BOOL centers = container && container->m_bCenterItems;
    if (fitsWidth && size.cx > 0) {
        const double width = size.cx + around.cx;
        // When the container centres items, the left edge passed in is taken as the middle: 100
        // with a width of 60 becomes 70 to 130, otherwise 100 to 160. The top works the same way.
        rect.left -= centers ? width / 2 : 0;
        rect.right = rect.left + width;
    }
    if (fitsHeight && size.cy > 0) {
        const double height = size.cy + around.cy;
        rect.top -= centers ? height / 2 : 0;
        rect.bottom = rect.top + height;
    }
    return rect;
}

void CZynDiagramVisualObject::SetRect(const CZynRect& rect, BOOL redraw)
{
    const CZynVisualContainer::Placing placing(m_pContainer);
    // Kept because the container is told the old place, and the redraw has to cover it too.
    const CZynRect previous = m_rect;
    // The base class doesn't redraw here, since anchors and connectors still belong to the old
    // place.
    CZynBaseVisualObject::SetRect(FitToTexts(rect), FALSE);
    RecalcAnchorPoints();
    NotifyConnectors(FALSE);
    if (CZynDiagramVisualContainer* container = GetDiagramContainer())
        container->NotifyPosSizeChanged(this, previous);
    if (!redraw)
        return;
    InvalidateRect(GetRedrawArea(previous));
    Invalidate();
    UpdateWindow();
}

// --- Drawing

void CZynDiagramVisualObject::OnDraw(CZynGraphicsManager* manager, const CZynRect&, DWORD passes)
{
    if (!(passes & ZynDrawStatic))
        return;
    const CZynRoundedRect outline(m_rect, CornerRadius, CornerRadius);
    manager->FillRoundedRectangle(outline, m_brFill);
    manager->DrawRoundedRectangle(outline, m_brOutline, GetDrawnLineWidth(), &m_strokeStyle);
}

// In the colour of the line that ends there. A selected one shows its handles.
void CZynDiagramVisualObject::DrawConnectedAnchors(CZynGraphicsManager* manager)
{
    const CZynDiagramVisualContainer* container = GetDiagramContainer();
    std::vector<CZynDiagramItemId> connectors;
    for (const auto& [anchor, place] : m_anchors) {
        if (!container || !ShowAnchorDot(anchor) || !GetConnectorsAt(anchor, connectors))
            continue;
        // Where several connectors share an anchor, the one that was attached first gives the dot
        // its colour.
        const CZynDiagramVisualObject* connector = container->FindItem(connectors.front());
        if (!connector || connector->m_bSelected)
            continue;
        const double size = ScaleDoubleByDpi(this, 4);
        const CZynEllipse dot(place, size * m_szScaleRatio.cx, size * m_szScaleRatio.cy);
        manager->FillEllipse(dot, connector->m_brOutline);
        manager->DrawEllipse(dot, connector->m_brOutline);
    }
}

// --- Copies, zoom, resolution

CZynBaseVisualObject* CZynDiagramVisualObject::CreateCopy() const
{
    // Goes by the runtime class, so a derived item yields its own kind. A class that can't be
    // created dynamically gives null. The copy is the caller's.
    CObject* made = GetRuntimeClass()->CreateObject();
    auto* copy = DYNAMIC_DOWNCAST(CZynDiagramVisualObject, made);
    if (copy)
        copy->CopyFrom(*this);
    else
        delete made;
    return copy;
}

void CZynDiagramVisualObject::CopyFrom(const CZynBaseVisualObject& other)
{
    CZynBaseVisualObject::CopyFrom(other);
    // A source that is no diagram item gives just its base part. The number, the connector
    // references and the anchors are not taken over here, so the copy lays no claim to the
    // original's connectors.
    const auto* item = dynamic_cast<const CZynDiagramVisualObject*>(&other);
    if (!item || item == this)
        return;
    m_brFill = item->m_brFill;
    m_brOutline = item->m_brOutline;
    m_brShadow = item->m_brShadow;
    m_dblLineWidth = item->m_dblLineWidth;
    m_strokeStyle = item->m_strokeStyle;
}

// Printing zooms too, and goes back to the very same sizes.
void CZynDiagramVisualObject::SetScaleRatio(const CZynSize& previous)
{
    if (previous.cy == 0 || m_szScaleRatio.cy == 0)
        return;
    for (int i = 0; i < int(m_arData.size()); ++i) {
        // Text follows the vertical zoom alone: from 1 to 1.5 its factor is 1.5, from 2 back to 1
        // it is 0.5. The check above keeps zero out of the division.
        if (CZynDiagramTextDataObject* text = GetTextDataAt(i))
            ZoomText(*text, m_szScaleRatio.cy / previous.cy);
    }
    SetDirty(TRUE);
}

void CZynDiagramVisualObject::ZoomText(CZynDiagramTextDataObject& text, double ratio)
{
    // Going back after printing ignores the ratio, as multiplying by the inverse could leave
    // rounding errors. For this the size has to be kept before the text is scaled for the printer.
    if (m_pContainer && m_pContainer->m_bPrintRestore) {
        text.ScaleFont(0);
    } else if (m_bScaleTexts) {
        if (m_pContainer && m_pContainer->m_bPrinting)
            text.KeepFontSize();
        text.ScaleFont(ratio);
    }
}

BOOL CZynDiagramVisualObject::IsSameDPI(UINT dpi) const
{
    return CZynBaseVisualObject::IsSameDPI(dpi) &&
           std::all_of(m_arData.begin(), m_arData.end(), [dpi](const auto* data) { return data->m_nDpi == dpi; });
}

void CZynDiagramVisualObject::OnChangeDPI(UINT dpi)
{
    CZynBaseVisualObject::OnChangeDPI(dpi);
    // An open edit box has the font and place of the old resolution. It is closed, and what was
    // typed in it is not stored here.
    if (m_pEdit)
        ResetEditIndex();
}
