#include "bars/docking/ZynAutoHideButton.h"

#include <algorithm>

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ReadableColor.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynAutoHideButton, CObject)

BOOL CZynAutoHideButton::Create(CZynAutoHideToolBar* toolBar, CZynDockingControlBar* pane, DWORD alignment)
{
    m_pToolBar = toolBar;
    m_pPane = pane;
    m_dwAlignment = alignment;
    if (pane)
        pane->SetAutoHideButton(this, toolBar);
    m_rect = CRect(CPoint(0, 0), CalcSize(FALSE));
    m_bVisible = TRUE;
    return TRUE;
}

BOOL CZynAutoHideButton::IsFlat()
{
    return m_bFlatLook || Theme().IsAutoHideButtonFlat();
}

// --- Size

CString CZynAutoHideButton::GetText() const
{
    CString text;
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return text;
    m_pPane->GetWindowTextEx(text, 0);
    GetUILanguageManager()->TranslateString(text, CZynUILanguageManager::ControlBar,
                                            reinterpret_cast<void*>(INT_PTR(m_pPane->GetDlgCtrlID())));
    return text;
}

CString CZynAutoHideButton::GetDrawnText() const
{
    CString text = GetText();
    if (Theme().IsCaptionTextUpperCase())
        text.MakeUpper();
    return text;
}

CFont* CZynAutoHideButton::GetFont() const
{
    return IsHorizontal() ? CZynCommonTools::GetRegularFont(m_pToolBar) : CZynCommonTools::GetVertFont(m_pToolBar);
}

CSize CZynAutoHideButton::GetTextSize()
{
    CSize size(0, 0);
    if (!m_pPane || !m_pToolBar)
        return size;
    if (const CString text = GetDrawnText(); !text.IsEmpty()) {
        CWindowDC dc(m_pToolBar);
        CFont* oldFont = dc.SelectObject(GetFont());
        const CSize textSize = dc.GetTextExtent(text);
        dc.SelectObject(oldFont);
        size = IsHorizontal() ? textSize : CSize(textSize.cy, textSize.cx);
        size += CSize(m_nMargin, m_nMargin);
    }
    if (m_bFlatLook && !m_pToolBar->m_bGroupActive)
        (IsHorizontal() ? size.cx : size.cy) = 0;
    return size;
}

CSize CZynAutoHideButton::GetIconSize(HICON icon) const
{
    if (!icon && !IsFlat())
        return CSize(0, 0);
    const CSize smallSize = CZynCommonTools::GetSmallIconSize(m_pPane);
    const CSize iconSize = icon ? CZynCommonTools::GetIconSize(icon) : CSize(0, 0);
    return CSize(std::max(iconSize.cx, smallSize.cx), std::max(iconSize.cy, smallSize.cy));
}

CSize CZynAutoHideButton::CalcSize(BOOL ignoreRow)
{
    const int borders = m_nMargin + 2 * m_nBorderSize;
    CSize size(borders, borders);
    if (!m_pPane)
        return size;
    const BOOL flat = IsFlat(), horz = IsHorizontal();
    const HICON icon = m_pPane->GetBarIcon(FALSE);
    const CSize iconSize = GetIconSize(icon), textSize = GetTextSize();
    const int text = horz ? textSize.cx : textSize.cy, iconExtent = horz ? iconSize.cx : iconSize.cy;
    int spacing = m_nMargin + (icon ? 1 : m_nNoIconSpacing);
    if (text > 0 && (icon || flat))
        spacing = iconExtent + (flat ? m_nFlatTextOffset : m_nTextOffset);
    const int across = (horz ? std::max(iconSize.cy, textSize.cy) : std::max(iconSize.cx, textSize.cx)) +
                       CZynCommonTools::ScaleByDpi(Theme().GetAutoHideButtonMargin(), m_pPane);
    const int along = (flat ? iconExtent : 0) + text + spacing;
    size += horz ? CSize(along, across) : CSize(across, along);
    if (CZynDockBarRow* row = ignoreRow || !m_pToolBar ? nullptr : m_pToolBar->GetDockBarRow()) {
        int& thickness = horz ? size.cy : size.cx;
        thickness = std::max(thickness, row->GetMaxBarThickness(TRUE) - row->GetExtraSize());
    }
    return size;
}

// --- Painting

void CZynAutoHideButton::OnFillBackground(CDC* dc, CRect rect)
{
    Theme().DrawAutoHideButtonBackground(dc, rect, this);
}

void CZynAutoHideButton::OnDrawBorder(CDC* dc, CRect rect, CRect borderWidthsRect)
{
    Theme().DrawAutoHideButtonBorder(dc, rect, borderWidthsRect, this);
}

void CZynAutoHideButton::OnDraw(CDC* dc)
{
    CZynVisualManager* vm = CZynVisualManager::GetInstance();
    const BOOL flat = IsFlat(), horz = IsHorizontal();
    // Panes lie at the sides of the screen, which are the other ones where the drawing is mirrored.
    const DWORD otherSide = !horz && CZynCommonTools::IsWindowRTL(m_pToolBar) ? CBRS_ORIENT_VERT : 0;
    const CZynValueScope side(m_dwAlignment, m_dwAlignment ^ otherSide);
    const CRect rect(CPoint(0, 0), CalcSize(FALSE));
    // The side towards the frame's edge stays open.
    CRect widthsRect(m_nBorderSize, m_nBorderSize, m_nBorderSize, m_nBorderSize);
    CRect edgeRect(0, 0, 0, 0); // 1 at that side
    switch (m_dwAlignment & CBRS_ALIGN_ANY) {
    case CBRS_ALIGN_LEFT:
        widthsRect.left = 0;
        edgeRect.left = 1;
        break;
    case CBRS_ALIGN_RIGHT:
        widthsRect.right = 0;
        edgeRect.right = 1;
        break;
    case CBRS_ALIGN_BOTTOM:
        widthsRect.bottom = 0;
        edgeRect.bottom = 1;
        break;
    default: widthsRect.top = 0; edgeRect.top = 1;
    }
    if (flat && m_pToolBar && !m_pToolBar->m_bGroupStart) {
        // The end of the button before this one, which this one overlaps.
        CRect beforeRect = rect;
        horz ? beforeRect.OffsetRect(-(rect.Width() - rect.Height() / 2), 0)
             : beforeRect.OffsetRect(0, -(rect.Height() - rect.Width() / 2));
        OnFillBackground(dc, beforeRect);
        OnDrawBorder(dc, beforeRect, widthsRect);
    }
    OnFillBackground(dc, rect);
    OnDrawBorder(dc, rect, widthsRect);
    if (!m_pPane)
        return;

    CRect contentRect = rect;
    if (!flat)
        contentRect.DeflateRect(widthsRect);
    contentRect.DeflateRect(m_nMargin, m_nMargin);
    if (const int margin = CZynCommonTools::ScaleByDpi(vm->GetAutoHideButtonMargin(), m_pPane); margin > 0)
        contentRect.DeflateRect(edgeRect.left * margin, edgeRect.top * margin, edgeRect.right * margin,
                                edgeRect.bottom * margin);

    const HICON icon = m_pPane->GetBarIcon(FALSE);
    if (icon || flat) {
        const CSize iconSize = GetIconSize(icon);
        CPoint point = contentRect.TopLeft();
        (horz ? point.y : point.x) +=
            horz ? (contentRect.Height() - iconSize.cy) / 2 : (contentRect.Width() - iconSize.cx) / 2;
        if (flat && !m_bFlatLook)
            (horz ? point.x : point.y) += (horz ? contentRect.Height() : contentRect.Width()) / 2 + 1;
        if (icon)
            DrawIconEx(dc->GetSafeHdc(), point.x, point.y, icon, iconSize.cx, iconSize.cy, 0, nullptr,
                       CZynCommonTools::GetDrawIconFlags(m_pPane));
        else
            vm->DrawDropTriangle(dc, CRect(point, iconSize), FALSE);
        const int textOffset = !flat ? m_nTextOffset : horz ? 5 : 7;
        if (horz)
            contentRect.left = point.x + iconSize.cx + textOffset;
        else
            contentRect.top = point.y + iconSize.cy + textOffset;
    } else
        (horz ? contentRect.left : contentRect.top) += m_nMargin;

    const CString text = GetDrawnText();
    if (text.IsEmpty() || (m_bFlatLook && m_pToolBar && !m_pToolBar->m_bGroupActive))
        return;
    CFont* oldFont = dc->SelectObject(GetFont());
    const COLORREF oldColor = dc->SetTextColor(ReadableColor(dc, contentRect, vm->GetAutoHideButtonTextColor(this)));
    const int oldMode = dc->SetBkMode(TRANSPARENT);
    if (horz)
        dc->DrawText(text, contentRect, DT_SINGLELINE | DT_VCENTER | DT_CENTER);
    else {
        // The font runs downwards: its lines begin at the upper right corner.
        TEXTMETRIC metrics;
        dc->GetTextMetrics(&metrics);
        contentRect.left = contentRect.right - (contentRect.Width() - metrics.tmHeight + 1) / 2;
        dc->DrawText(text, contentRect, DT_SINGLELINE | DT_NOCLIP);
    }
    dc->SetBkMode(oldMode);
    dc->SetTextColor(oldColor);
    dc->SelectObject(oldFont);
}

// --- The pane

void CZynAutoHideButton::UnpinPane(CZynDockingControlBar* leader)
{
    if (m_pPane)
        m_pPane->CancelAutoHideMode(leader);
}

void CZynAutoHideButton::ShowPane(BOOL show)
{
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return;
    if (m_pPane->IsSlidOut() != (show != FALSE))
        m_pPane->Slide(show);
    if (m_pToolBar && show) // sliding in, the group's strip keeps its text
        m_pToolBar->SetGroupFlag(TRUE);
}

BOOL CZynAutoHideButton::GetAccessibilityData(long, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    if (!m_pPane || !m_pPane->GetSafeHwnd())
        return TRUE;
    data.m_strName = GetText();
    data.m_strDefaultAction = u"Press";
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_nState = !m_bVisible ? STATE_SYSTEM_INVISIBLE : m_bHighlighted ? STATE_SYSTEM_HOTTRACKED : 0;
    if (m_pToolBar && m_pToolBar->GetSafeHwnd()) {
        data.m_rect = m_rect;
        m_pToolBar->ClientToScreen(data.m_rect);
    }
    return TRUE;
}
