// The editor's list of markers: by falling priority, then by line and type.

#include <algorithm>

#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "editor/ZynEditCtrl.h"
#include "editor/ZynEditMarker.h"
#include "theme/ZynVisualManager.h"

namespace
{

CZynEditMarker* MarkerAt(const CObList& markers, POSITION pos)
{
    return static_cast<CZynEditMarker*>(markers.GetAt(pos));
}

}

POSITION CZynEditCtrl::InsertMarker(CZynEditMarker* pMarker, BOOL bRedraw)
{
    if (!pMarker || (pMarker->m_dwType & ~DWORD(CZynEditMarker::AllowedTypes)))
        return nullptr;
    const auto comesBefore = [pMarker](const CZynEditMarker* pOther) {
        if (pOther->m_nPriority != pMarker->m_nPriority)
            return pOther->m_nPriority < pMarker->m_nPriority;
        if (pOther->m_nLine != pMarker->m_nLine)
            return pOther->m_nLine > pMarker->m_nLine;
        return pOther->m_dwType >= pMarker->m_dwType;
    };
    POSITION posBefore = m_markers.GetHeadPosition();
    while (posBefore && !comesBefore(MarkerAt(m_markers, posBefore)))
        m_markers.GetNext(posBefore);
    const POSITION pos = posBefore ? m_markers.InsertBefore(posBefore, pMarker) : m_markers.AddTail(pMarker);
    if (bRedraw) {
        if (pMarker->m_dwType & (CZynEditMarker::LineColor | CZynEditMarker::Hilite))
            RedrawMarkerLine(-1, TRUE);
        else
            RedrawMarkerLine(pMarker->m_nLine);
    }
    OnMarkersChanged(pMarker->m_nLine, pMarker->m_dwType);
    return pos;
}

void CZynEditCtrl::GetMarkersInRange(int nFirstLine, CObList& markers, DWORD dwTypes, int nLastLine) const
{
    if (nLastLine == -1)
        nLastLine = nFirstLine;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if ((pMarker->m_dwType & dwTypes) && pMarker->IsInLineRange(nFirstLine, nLastLine))
            markers.AddTail(pMarker);
    }
}

void CZynEditCtrl::RemoveMarker(POSITION pos)
{
    if (!pos || !OnBeforeRemoveMarker(MarkerAt(m_markers, pos)))
        return;
    CZynEditMarker* pMarker = MarkerAt(m_markers, pos);
    m_markers.RemoveAt(pos);
    const int nLine = pMarker->m_nLine;
    const DWORD dwType = pMarker->m_dwType;
    delete pMarker;
    OnMarkersChanged(nLine, dwType);
}

void CZynEditCtrl::DeleteMarkers(DWORD dwTypes, BOOL bRedraw)
{
    if (dwTypes == DWORD(-1)) {
        DeleteAllMarkers(bRedraw);
        return;
    }
    {
        CZynValueScope<BOOL> batch(m_bBatchMarkers, TRUE);
        for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
            const POSITION posMarker = pos;
            if (static_cast<CZynEditMarker*>(m_markers.GetNext(pos))->m_dwType & dwTypes)
                RemoveMarker(posMarker);
        }
    }
    if (bRedraw)
        RedrawMarkerLine(-1, (dwTypes & (CZynEditMarker::LineColor | CZynEditMarker::Hilite)) != 0);
    OnMarkersChanged(-1, dwTypes);
}

void CZynEditCtrl::DeleteAllMarkers(BOOL bRedraw)
{
    if (m_markers.IsEmpty())
        return;
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
    if (bRedraw)
        RedrawMarkerLine(-1, TRUE);
    OnMarkersChanged(-1, DWORD(-1));
}

CZynEditMarker* CZynEditCtrl::FindMarkerByData(DWORD_PTR dwData) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (pMarker->CompareData(dwData))
            return pMarker;
    }
    return nullptr;
}

void CZynEditCtrl::GetMarkersByData(CObList& markers, DWORD_PTR dwData) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (pMarker->CompareData(dwData))
            markers.AddTail(pMarker);
    }
}

BOOL CZynEditCtrl::IsMarkerBeyond(const CZynEditMarker* pMarker, BOOL bForward, int nLine) const
{
    return pMarker && (bForward ? pMarker->m_nLine > nLine : pMarker->m_nLine < nLine);
}

BOOL CZynEditCtrl::GoToMarker(const CZynEditMarker* pMarker)
{
    const int nOffset = pMarker ? LineToOffset(pMarker->m_nLine) : -1;
    if (nOffset == -1)
        return FALSE;
    ExpandLine(pMarker->m_nLine);
    return SetCaret(nOffset, TRUE, TRUE, TRUE);
}

BOOL CZynEditCtrl::HasMarkers(DWORD dwTypes) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;)
        if (static_cast<CZynEditMarker*>(m_markers.GetNext(pos))->m_dwType & dwTypes)
            return TRUE;
    return FALSE;
}

void CZynEditCtrl::OnMarkersChanged(int nLine, DWORD)
{
    if (m_bUndoing || m_bBatchMarkers || m_nEditDepth > 0)
        return;
    BeginEdit(CZynLastEdit::Markers, CString(), nLine == -1 ? -1 : std::max(0, LineToOffset(nLine)));
    FinishEdit();
}

BOOL CZynEditCtrl::CopyMarkersFrom(const CZynEditCtrl* pOther, BOOL bRedraw)
{
    if (!pOther || pOther == this || !pOther->GetSafeHwnd())
        return FALSE;
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
    for (POSITION pos = pOther->m_markers.GetHeadPosition(); pos;)
        if (CZynEditMarker* pClone = static_cast<CZynEditMarker*>(pOther->m_markers.GetNext(pos))->Clone())
            m_markers.AddTail(pClone);
    if (bRedraw)
        RedrawMarkerLine(-1, TRUE);
    return TRUE;
}

void CZynEditCtrl::RedrawMarkerLine(int nLine, BOOL bWholeWidth)
{
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(&rect);
    rect.right = bWholeWidth ? m_rectText.right : m_nLeftOffset + ScaleValue(m_nMarkerMarginWidth);
    if (nLine != -1) {
        const int nOffset = LineToOffset(nLine);
        if (nOffset == -1)
            return;
        rect.top = OffsetToPoint(nOffset).y;
        rect.bottom = rect.top + m_nLineHeight;
    }
    InvalidateRect(&rect, FALSE);
}

void CZynEditCtrl::OnDrawMarker(CDC* pDC, CRect rect, CZynEditMarker* pMarker)
{
    if (!(pMarker->m_dwType & CZynEditMarker::Bookmark) || pMarker->m_dwType == DWORD(-1))
        return;
    rect.DeflateRect(0, (m_nLineSpacing + 1) / 2);
    const int nSide = std::min(rect.Width(), rect.Height()) - 2;
    if (nSide < 4)
        return;
    rect = CRect(CPoint(rect.left + (rect.Width() - nSide) / 2, rect.top + (rect.Height() - nSide) / 2),
                 CSize(nSide, nSide));
    CZynGdiPainter painter(*pDC);
    if (m_bGradientMarkers) {
        painter.FillAngleGradient(rect, RGB(133, 168, 236), RGB(53, 85, 144), 45);
        rect.DeflateRect(1, 1);
        painter.FillAngleGradient(rect, RGB(255, 255, 255), RGB(157, 187, 243), 45);
    } else {
        CBrush brush(RGB(0, 255, 255));
        CPen pen(PS_SOLID, 1, GetDefaultTextColor());
        CBrush* pOldBrush = pDC->SelectObject(&brush);
        CPen* pOldPen = pDC->SelectObject(&pen);
        const int nCorner = ScaleValue(5);
        pDC->RoundRect(&rect, CPoint(nCorner, nCorner));
        pDC->SelectObject(pOldBrush);
        pDC->SelectObject(pOldPen);
    }
    if (m_bThemedMarkers)
        CZynVisualManager::GetInstance()->DrawEditorGutter(pDC, this, rect);
}

// --- Keeping them at their places

void CZynEditCtrl::OnLinesShifted(int nLine, int nCount)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (pMarker->m_nLine >= nLine && CanMoveMarker(pMarker))
            pMarker->m_nLine += nCount;
        else if (auto* pColor = dynamic_cast<CZynLineColorMarker*>(pMarker);
                 pColor && pColor->m_nLine < nLine && pColor->m_nLine + pColor->m_nExtraLines >= nLine && nCount > 0 &&
                 CanMoveMarker(pMarker))
            pColor->m_nExtraLines += nCount; // the new lines lie between its own
    }
}

void CZynEditCtrl::OnLinesRemoved(int nFirstLine, int nLastLine)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        const POSITION posMarker = pos;
        auto* pMarker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        switch (pMarker->IsInLineRange(nFirstLine, nLastLine)) {
        case CZynEditMarker::Inside:
            if (CanRemoveMarker(pMarker))
                RemoveMarker(posMarker);
            break;
        case CZynEditMarker::Partly:
            if (CanMoveMarker(pMarker))
                pMarker->UpdateLineRange(nFirstLine, nLastLine);
            break;
        }
    }
}
