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

// Keeps the list sorted on insertion. A null marker, or one with a type bit outside AllowedTypes,
// is refused with nullptr and stays the caller's; once inserted it belongs to the list, which
// deletes it on removal.
POSITION CZynEditCtrl::InsertMarker(CZynEditMarker* marker, BOOL redraw)
{
    if (!marker || (marker->m_dwType & ~DWORD(CZynEditMarker::AllowedTypes)))
        return nullptr;
    const auto comesBefore = [marker](const CZynEditMarker* other) {
        if (other->m_nPriority != marker->m_nPriority)
            return other->m_nPriority < marker->m_nPriority;
        if (other->m_nLine != marker->m_nLine)
            return other->m_nLine > marker->m_nLine;
        return other->m_dwType >= marker->m_dwType;
    };
    POSITION posBefore = m_markers.GetHeadPosition();
    while (posBefore && !comesBefore(MarkerAt(m_markers, posBefore)))
        m_markers.GetNext(posBefore);
    const POSITION pos = posBefore ? m_markers.InsertBefore(posBefore, marker) : m_markers.AddTail(marker);
    if (redraw) {
        // Line colours and highlights reach across the text, perhaps in many lines, so the whole
        // window is redrawn; other types need just the margin at their line.
        if (marker->m_dwType & (CZynEditMarker::LineColor | CZynEditMarker::Hilite))
            RedrawMarkerLine(-1, TRUE);
        else
            RedrawMarkerLine(marker->m_nLine);
    }
    OnMarkersChanged(marker->m_nLine, marker->m_dwType);
    return pos;
}

// Appends to the caller's list without emptying it. The pointers still belong to the editor, so
// the caller must not delete them. A lastLine of -1 means the first line alone.
void CZynEditCtrl::GetMarkersInRange(int firstLine, CObList& markers, DWORD types, int lastLine) const
{
    if (lastLine == -1)
        lastLine = firstLine;
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if ((marker->m_dwType & types) && marker->IsInLineRange(firstLine, lastLine))
            markers.AddTail(marker);
    }
}

void CZynEditCtrl::RemoveMarker(POSITION pos)
{
    // The hook can refuse the removal, and then the marker stays in the list unchanged.
    if (!pos || !OnBeforeRemoveMarker(MarkerAt(m_markers, pos)))
        return;
    CZynEditMarker* marker = MarkerAt(m_markers, pos);
    m_markers.RemoveAt(pos);
    // Line and type are needed for the redraw and the notice, which come after the marker is
    // deleted.
    const int line = marker->m_nLine;
    const DWORD type = marker->m_dwType;
    delete marker;
    if (!m_bBatchMarkers)
        RedrawMarkerLine(-1, (type & (CZynEditMarker::LineColor | CZynEditMarker::Hilite)) != 0);
    OnMarkersChanged(line, type);
}

// Passing all bits goes to DeleteAllMarkers, which does not ask OnBeforeRemoveMarker; any other
// mask removes marker by marker and lets the hook keep some.
void CZynEditCtrl::DeleteMarkers(DWORD types, BOOL redraw)
{
    if (types == DWORD(-1)) {
        DeleteAllMarkers(redraw);
        return;
    }
    {
        // While this flag is set, RemoveMarker skips its redraw and OnMarkersChanged returns at
        // once, so the whole removal is recorded as one step. The inner scope must end before the
        // final OnMarkersChanged, or that call would return early too.
        CZynValueScope<BOOL> batch(m_bBatchMarkers, TRUE);
        for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
            // GetNext moves pos on before the node is removed, since a removed node cannot be
            // stepped from.
            const POSITION posMarker = pos;
            if (static_cast<CZynEditMarker*>(m_markers.GetNext(pos))->m_dwType & types)
                RemoveMarker(posMarker);
        }
    }
    if (redraw)
        RedrawMarkerLine(-1, (types & (CZynEditMarker::LineColor | CZynEditMarker::Hilite)) != 0);
    OnMarkersChanged(-1, types);
}

void CZynEditCtrl::DeleteAllMarkers(BOOL redraw)
{
    // An empty list returns here so that no edit is recorded for nothing.
    if (m_markers.IsEmpty())
        return;
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
    if (redraw)
        RedrawMarkerLine(-1, TRUE);
    OnMarkersChanged(-1, DWORD(-1));
}

// The first match in list order wins, which is the one with the highest priority; CompareData
// decides what matches.
CZynEditMarker* CZynEditCtrl::FindMarkerByData(DWORD_PTR data) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (marker->CompareData(data))
            return marker;
    }
    return nullptr;
}

void CZynEditCtrl::GetMarkersByData(CObList& markers, DWORD_PTR data) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (marker->CompareData(data))
            markers.AddTail(marker);
    }
}

BOOL CZynEditCtrl::IsMarkerBeyond(const CZynEditMarker* marker, BOOL forward, int line) const
{
    return marker && (forward ? marker->m_nLine > line : marker->m_nLine < line);
}

BOOL CZynEditCtrl::GoToMarker(const CZynEditMarker* marker)
{
    const int offset = marker ? LineToOffset(marker->m_nLine) : -1;
    if (offset == -1)
        return FALSE;
    // Opens a collapsed block around the line first, so that the caret lands in visible text.
    ExpandLine(marker->m_nLine);
    return SetCaret(offset);
}

BOOL CZynEditCtrl::HasMarkers(DWORD types) const
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;)
        if (static_cast<CZynEditMarker*>(m_markers.GetNext(pos))->m_dwType & types)
            return TRUE;
    return FALSE;
}

// Records a change of markers as an edit of its own. It stays silent during undo, within a batch
// and inside an edit that is already open, which then covers the change.
void CZynEditCtrl::OnMarkersChanged(int line, DWORD)
{
    if (m_bUndoing || m_bBatchMarkers || m_nEditDepth > 0)
        return;
    // A line of -1 stands for many markers and is passed on as -1; a line that has no offset in
    // the text becomes 0 so that it is not mistaken for that.
    BeginEdit(CZynLastEdit::Markers, CString(), line == -1 ? -1 : std::max(0, LineToOffset(line)));
    m_bEdited = TRUE;
    FinishEdit();
}

BOOL CZynEditCtrl::CopyMarkersFrom(const CZynEditCtrl* other, BOOL redraw)
{
    // Copying from itself must be refused, as the list is emptied before the other one is read.
    if (!other || other == this || !other->GetSafeHwnd())
        return FALSE;
    while (!m_markers.IsEmpty())
        delete m_markers.RemoveHead();
    // The source is already sorted, so adding at the tail keeps the order. No OnMarkersChanged
    // follows, so the copy records no edit here.
    for (POSITION pos = other->m_markers.GetHeadPosition(); pos;)
        if (CZynEditMarker* clone = static_cast<CZynEditMarker*>(other->m_markers.GetNext(pos))->Clone())
            m_markers.AddTail(clone);
    if (redraw)
        RedrawMarkerLine(-1, TRUE);
    return TRUE;
}

void CZynEditCtrl::RedrawMarkerLine(int line, BOOL wholeWidth)
{
    if (!m_hWnd)
        return;
    CRect rect;
    GetClientRect(&rect);
    // Either up to the right edge of the text or just the marker margin; a line of -1 below keeps
    // the full height.
    rect.right = wholeWidth ? m_rectText.right : m_nLeftOffset + ScaleValue(m_nMarkerMarginWidth);
    if (line != -1) {
        const int offset = LineToOffset(line);
        if (offset == -1)
            return;
        rect.top = OffsetToPoint(offset).y;
        rect.bottom = rect.top + m_nLineHeight;
    }
    InvalidateRect(&rect, FALSE);
}

void CZynEditCtrl::OnDrawMarker(CDC* dc, CRect rect, CZynEditMarker* marker)
{
    // A type of -1 has every bit set and would pass the bookmark test, so it is ruled out
    // separately.
    if (!(marker->m_dwType & CZynEditMarker::Bookmark) || marker->m_dwType == DWORD(-1))
        return;
    rect.DeflateRect(0, (m_nLineSpacing + 1) / 2);
    // Centres the largest square that leaves a pixel on each side. A 16 by 20 rectangle with a
    // line spacing of 2 shrinks to 16 by 18, so side is 14 and the square starts 1 pixel in and 2
    // down.
    const int side = std::min(rect.Width(), rect.Height()) - 2;
    if (side < 4)
        return;
    rect =
        CRect(CPoint(rect.left + (rect.Width() - side) / 2, rect.top + (rect.Height() - side) / 2), CSize(side, side));
    if (m_bThemedMarkers)
        Theme().DrawEditorGutter(dc, this, rect);
    else
        DrawBookmark(dc, rect, m_bGradientMarkers);
}

void CZynEditCtrl::DrawBookmark(CDC* dc, CRect rect, BOOL gradient)
{
    if (gradient) {
        CZynGdiPainter painter(*dc);
        painter.FillAngleGradient(rect, RGB(133, 168, 236), RGB(53, 85, 144), 45);
        // The second fill is one pixel smaller on each side, and what remains of the first forms
        // the border.
        rect.DeflateRect(1, 1);
        painter.FillAngleGradient(rect, RGB(255, 255, 255), RGB(157, 187, 243), 45);
    } else {
        CBrush brush(RGB(0, 255, 255));
        CPen pen(PS_SOLID, 1, GetDefaultTextColor());
        CBrush* oldBrush = dc->SelectObject(&brush);
        CPen* oldPen = dc->SelectObject(&pen);
        const int corner = ScaleValue(5);
        dc->RoundRect(&rect, CPoint(corner, corner));
        // The old objects go back before brush and pen are destroyed, since GDI cannot delete an
        // object that is still selected.
        dc->SelectObject(oldBrush);
        dc->SelectObject(oldPen);
    }
}

// --- Keeping them at their places

void CZynEditCtrl::OnLinesShifted(int line, int count)
{
    // With 2 lines inserted at 10, a marker on 12 moves to 14, while a line colour on 8 with 3
    // extra lines, covering 8 to 11, stays there and grows to 5 extra lines.
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        if (marker->m_nLine >= line && CanMoveMarker(marker))
            marker->m_nLine += count;
        else if (auto* color = dynamic_cast<CZynLineColorMarker*>(marker);
                 color && color->m_nLine < line && color->m_nLine + color->m_nExtraLines >= line && count > 0 &&
                 CanMoveMarker(marker))
            color->m_nExtraLines += count; // the new lines lie between its own
    }
}

void CZynEditCtrl::OnLinesRemoved(int firstLine, int lastLine)
{
    for (POSITION pos = m_markers.GetHeadPosition(); pos;) {
        // Kept because RemoveMarker may free the node; pos has already gone on to the next one.
        const POSITION posMarker = pos;
        auto* marker = static_cast<CZynEditMarker*>(m_markers.GetNext(pos));
        // Markers wholly inside go, and partly covered ones adjust their own range. The rest are
        // not touched here, even below the removed lines; moving those is the work of
        // OnLinesShifted.
        switch (marker->IsInLineRange(firstLine, lastLine)) {
        case CZynEditMarker::Inside:
            if (CanRemoveMarker(marker))
                RemoveMarker(posMarker);
            break;
        case CZynEditMarker::Partly:
            if (CanMoveMarker(marker))
                marker->UpdateLineRange(firstLine, lastLine);
            break;
        }
    }
}
