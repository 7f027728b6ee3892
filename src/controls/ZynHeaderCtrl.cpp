#include "controls/ZynHeaderCtrl.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynHeaderCtrl, CHeaderCtrl)

BEGIN_MESSAGE_MAP(CZynHeaderCtrl, CHeaderCtrl)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_MESSAGE(WM_PRINTCLIENT, &CZynHeaderCtrl::OnPrintClient)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynHeaderCtrl::OnMouseLeave)
ON_WM_CANCELMODE()
ON_WM_DESTROY()
ON_MESSAGE(WM_SETFONT, &CZynHeaderCtrl::OnSetFont)
ON_MESSAGE(HDM_LAYOUT, &CZynHeaderCtrl::OnLayout)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynHeaderCtrl::OnSetControlVMMode)
ON_NOTIFY_REFLECT_EX(HDN_BEGINTRACK, &CZynHeaderCtrl::OnBeginTrack)
ON_NOTIFY_REFLECT_EX(HDN_ENDTRACK, &CZynHeaderCtrl::OnEndTrack)
END_MESSAGE_MAP()

namespace
{

constexpr COLORREF ThemeColor = 0xFF000000;

BOOL HasDialogAncestor(const CWnd* pWnd)
{
    for (CWnd* pParent = pWnd->GetParent(); pParent; pParent = pParent->GetParent()) {
        if (CZynCommonTools::IsWindowClass(pParent, u"#32770"))
            return TRUE;
        if (!(pParent->GetStyle() & WS_CHILD))
            break;
    }
    return FALSE;
}

}

CZynHeaderCtrl::CZynHeaderCtrl() : m_bVisualManagerStyle(SystemInfo().m_bControlsVisualManagerStyle) {}

// --- Columns

void CZynHeaderCtrl::SetSortColumn(int nColumn, BOOL bAscending, BOOL bAdd)
{
    if (nColumn < 0 || !bAdd || !m_bMultipleSort)
        m_SortStates.clear();
    if (nColumn >= 0)
        m_SortStates[nColumn] = bAscending ? 1 : -1;
    if (m_hWnd)
        RedrawWindow();
}

int CZynHeaderCtrl::GetColumnState(int nColumn) const
{
    auto found = m_SortStates.find(nColumn);
    return found == m_SortStates.end() ? 0 : found->second;
}

void CZynHeaderCtrl::SetColumnTextColor(int nColumn, COLORREF clr)
{
    m_TextColors[nColumn] = clr;
    if (m_hWnd)
        Invalidate();
}

COLORREF CZynHeaderCtrl::GetColumnTextColor(int nColumn) const
{
    auto found = m_TextColors.find(nColumn);
    return found == m_TextColors.end() ? ThemeColor : found->second;
}

void CZynHeaderCtrl::SetColumnTopAligned(int nColumn, BOOL bTop)
{
    if (bTop)
        m_TopAlignedColumns.insert(nColumn);
    else
        m_TopAlignedColumns.erase(nColumn);
    if (m_hWnd)
        Invalidate();
}

void CZynHeaderCtrl::SetLineCount(int nLines, BOOL bWordBreak)
{
    m_nLineCount = nLines;
    m_bWordBreak = bWordBreak;
    CWnd* pParent = m_hWnd ? GetParent() : nullptr;
    if (!pParent)
        return;
    MeasureText();
    CRect rect;
    pParent->GetClientRect(rect);
    WINDOWPOS pos{};
    HDLAYOUT layout{rect, &pos};
    SendMessage(HDM_LAYOUT, 0, LPARAM(&layout));
    ::SetWindowPos(m_hWnd, pos.hwndInsertAfter, pos.x, pos.y, pos.cx, pos.cy, pos.flags);
}

// --- Fonts and sizes

void CZynHeaderCtrl::Init()
{
    m_bInDialog = HasDialogAncestor(this);
    MeasureText();
}

int CZynHeaderCtrl::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CHeaderCtrl::OnCreate(lpCreateStruct) == -1)
        return -1;
    Init();
    return 0;
}

void CZynHeaderCtrl::PreSubclassWindow()
{
    CHeaderCtrl::PreSubclassWindow();
    if (AfxGetThreadState()->m_pWndInit)
        return; // it is being created
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hFont, FALSE);
    Init();
}

CFont* CZynHeaderCtrl::GetTextFont()
{
    if (CZynCommonTools::ValidateFont(m_hFont) && m_hFont)
        return CFont::FromHandle(m_hFont);
    return m_bInDialog ? CZynCommonTools::GetWindowFont(this) : CZynCommonTools::GetRegularFont(this);
}

void CZynHeaderCtrl::MeasureText()
{
    m_nTextHeight = -1;
    if (m_nLineCount <= 1)
        return;
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetTextFont());
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    dc.SelectObject(pOldFont);
    m_nTextHeight = metrics.tmHeight;
}

LRESULT CZynHeaderCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    MeasureText();
    if (m_nLineCount > 1)
        SetLineCount(m_nLineCount, m_bWordBreak);
    if (LOWORD(lParam))
        RedrawWindow();
    return Default();
}

LRESULT CZynHeaderCtrl::OnLayout(WPARAM, LPARAM lParam)
{
    LRESULT result = Default();
    if (IsMultiLine()) {
        auto* pLayout = reinterpret_cast<HDLAYOUT*>(lParam);
        pLayout->pwpos->cy += (m_nLineCount - 1) * m_nTextHeight;
        pLayout->prc->top = pLayout->pwpos->cy;
    }
    return result;
}

void CZynHeaderCtrl::OnDestroy()
{
    m_hFont = nullptr;
    CHeaderCtrl::OnDestroy();
}

LRESULT CZynHeaderCtrl::OnSetControlVMMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = BOOL(wParam);
    return 0;
}

// --- Mouse

void CZynHeaderCtrl::SetHotItem(int nItem)
{
    if (m_nHotItem == nItem)
        return;
    m_nHotItem = nItem;
    RedrawWindow();
}

void CZynHeaderCtrl::OnLButtonDown(UINT nFlags, CPoint point)
{
    m_bIsMousePressed = TRUE;
    CHeaderCtrl::OnLButtonDown(nFlags, point);
}

void CZynHeaderCtrl::OnLButtonUp(UINT nFlags, CPoint point)
{
    m_bIsMousePressed = FALSE;
    CHeaderCtrl::OnLButtonUp(nFlags, point);
}

void CZynHeaderCtrl::OnMouseMove(UINT nFlags, CPoint point)
{
    if (!(nFlags & MK_LBUTTON) && m_bHotTracking) {
        HDHITTESTINFO hit{};
        hit.pt = point;
        int nItem = HitTest(&hit);
        if (!m_bTracked) {
            TRACKMOUSEEVENT leaving{sizeof(TRACKMOUSEEVENT), TME_LEAVE, m_hWnd, 0};
            m_bTracked = ::TrackMouseEvent(&leaving);
        }
        SetHotItem(hit.flags & HHT_ONHEADER ? nItem : -1);
    }
    CHeaderCtrl::OnMouseMove(nFlags, point);
}

LRESULT CZynHeaderCtrl::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracked = FALSE;
    SetHotItem(-1);
    return Default();
}

void CZynHeaderCtrl::OnCancelMode()
{
    CHeaderCtrl::OnCancelMode();
    m_bIsMousePressed = m_bResizing = m_bTracked = FALSE;
    SetHotItem(-1);
}

BOOL CZynHeaderCtrl::OnBeginTrack(NMHDR*, LRESULT* pResult)
{
    m_bResizing = TRUE;
    *pResult = 0;
    return FALSE; // the parent hears it, too
}

BOOL CZynHeaderCtrl::OnEndTrack(NMHDR*, LRESULT* pResult)
{
    m_bResizing = FALSE;
    *pResult = 0;
    return FALSE;
}

// --- Drawing

void CZynHeaderCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    OnDraw(&dc);
}

LRESULT CZynHeaderCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (m_bSystemPrints)
        return Default();
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynHeaderCtrl::OnFillBackground(CDC* pDC)
{
    CRect rect;
    GetClientRect(rect);
    CZynVisualManager::GetInstance()->FillHeaderBackground(this, pDC, rect);
}

void CZynHeaderCtrl::OnDrawSortArrow(CDC* pDC, CRect rectArrow)
{
    CZynVisualManager::GetInstance()->DrawHeaderSortArrow(this, pDC, rectArrow, m_bAscending);
}

void CZynHeaderCtrl::OnDraw(CDC* pDCPaint)
{
    CZynMemoryDC dcMemory(*pDCPaint, this);
    CDC* pDC = &dcMemory.GetDC();
    OnFillBackground(pDC);
    if (GetStyle() & (HDS_FILTERBAR | HDS_CHECKBOXES)) {
        CZynValueScope printing(m_bSystemPrints, TRUE);
        SendMessage(WM_PRINTCLIENT, WPARAM(pDC->GetSafeHdc()), PRF_CLIENT);
    }
    CFont* pOldFont = pDC->SelectObject(GetTextFont());
    pDC->SetTextColor(SystemInfo().m_clrBtnText);
    pDC->SetBkMode(TRANSPARENT);

    CRect rectClient;
    GetClientRect(rectClient);
    HDHITTESTINFO hit{};
    ::GetCursorPos(&hit.pt);
    ScreenToClient(&hit.pt);
    int nPressed = m_bIsMousePressed ? HitTest(&hit) : -1;
    if (!(hit.flags & HHT_ONHEADER))
        nPressed = -1;
    int nRight = rectClient.left;
    for (int i = 0, nCount = GetItemCount(); i < nCount; i++) {
        CRect rect;
        GetItemRect(i, rect);
        if (GetStyle() & HDS_FILTERBAR)
            rect.bottom = rect.CenterPoint().y;
        nRight = std::max(nRight, int(rect.right));
        int nSaved = pDC->SaveDC();
        pDC->IntersectClipRect(rect);
        OnDrawItem(pDC, i, rect, i == nPressed, i == m_nHotItem && m_bHotTracking);
        pDC->RestoreDC(nSaved);
    }
    if (nRight < rectClient.right)
        OnDrawItem(pDC, -1, CRect(nRight, rectClient.top, rectClient.right + 1, rectClient.bottom), FALSE, FALSE);
    pDC->SelectObject(pOldFont);
}

void CZynHeaderCtrl::OnDrawItem(CDC* pDC, int iItem, CRect rect, BOOL bIsPressed, BOOL bIsHot)
{
    CZynDpiContextScope dpi(this);
    if (m_bResizing)
        bIsPressed = bIsHot = FALSE;
    CZynVisualManager::GetInstance()->DrawHeaderItemBorder(this, pDC, rect, bIsPressed, bIsHot);
    if (iItem < 0)
        return;
    if (GetStyle() & HDS_FLAT)
        rect.DeflateRect(CZynCommonTools::ScaleByDpi(2, this), 0);
    if (GetColumnState(iItem))
        DrawArrowOf(pDC, iItem, rect, bIsPressed);

    TCHAR szText[256]{};
    HDITEM item{};
    item.mask = HDI_TEXT | HDI_FORMAT | HDI_BITMAP | HDI_IMAGE;
    item.pszText = szText;
    item.cchTextMax = 255;
    GetItem(iItem, &item);
    CString strText = item.fmt & HDF_STRING ? szText : u"";
    BOOL bTop = IsColumnTopAligned(iItem);
    if (GetStyle() & HDS_CHECKBOXES && item.fmt & HDF_CHECKBOX)
        DrawCheckOf(pDC, item, rect, bTop, bIsPressed, bIsHot);
    DrawPictureOf(pDC, item, rect, strText.IsEmpty() ? 0 : pDC->GetTextExtent(strText).cx, bTop);
    if (!strText.IsEmpty())
        DrawTextOf(pDC, iItem, item, strText, rect, bIsPressed, bIsHot);
}

// A square at the right end, as high as a line of text.
void CZynHeaderCtrl::DrawArrowOf(CDC* pDC, int nItem, CRect& rect, BOOL bPressed)
{
    CRect rectArrow = rect;
    rectArrow.DeflateRect(IsMultiLine() ? 2 : 5, 5);
    rectArrow.left = rectArrow.right - (IsMultiLine() ? m_nTextHeight : rectArrow.Height());
    if (bPressed) {
        rectArrow.right++;
        rectArrow.bottom++;
    }
    rect.right = rectArrow.left - 1;
    int nMargin = int(rectArrow.Width() * 0.134);
    rectArrow.DeflateRect(0, nMargin);
    m_bAscending = GetColumnState(nItem) > 0;
    OnDrawSortArrow(pDC, rectArrow);
}

void CZynHeaderCtrl::DrawCheckOf(CDC* pDC, const HDITEM& item, CRect& rect, BOOL bTop, BOOL bPressed, BOOL bHot)
{
    CZynVisualManager* pTheme = CZynVisualManager::GetInstance();
    CSize size = pTheme->GetCheckBoxSize();
    int nState = item.fmt & HDF_CHECKED ? 1 : 0;
    int y = bTop ? rect.top + 1 : rect.CenterPoint().y - size.cy / 2;
    CRect rectCheck(CPoint(rect.left + CZynCommonTools::ScaleByDpi(2, this), y), size);
    rect.left = rectCheck.right;
    if (!pTheme->DrawThemedCheckBox(pDC, rectCheck, !bHot, nState, IsWindowEnabled(), !bPressed))
        pTheme->DrawCheckBox(pDC, rectCheck, nState, FALSE, FALSE, IsWindowEnabled());
}

void CZynHeaderCtrl::DrawPictureOf(CDC* pDC, const HDITEM& item, CRect& rect, int nTextWidth, BOOL bTop)
{
    int nMargin = CZynCommonTools::ScaleByDpi(4, this);
    // Picture and text stand together where the column's alignment wants them.
    auto fit = [&](int nWidth) {
        int nFree = rect.Width() - 2 * nMargin - nWidth - nTextWidth, nAlign = item.fmt & HDF_JUSTIFYMASK;
        if (nFree <= 0)
            return;
        if (nAlign != HDF_RIGHT)
            rect.right -= nAlign == HDF_CENTER ? nFree / 2 : nFree;
        if (nAlign != HDF_LEFT)
            rect.left += nAlign == HDF_CENTER ? nFree / 2 : nFree;
    };
    auto topOf = [&](int nHeight) { return bTop ? rect.top + 1 : rect.CenterPoint().y - nHeight / 2; };
    CImageList* pImages = item.fmt & HDF_IMAGE && item.iImage >= 0 ? GetImageList() : nullptr;
    if (pImages) {
        int cx = 0, cy = 0;
        ::ImageList_GetIconSize(pImages->GetSafeHandle(), &cx, &cy);
        fit(cx);
        pImages->Draw(pDC, item.iImage, CPoint(rect.left + 1, topOf(cy)), ILD_NORMAL);
        rect.left += 1 + cx;
    }
    if (item.fmt & (HDF_BITMAP | HDF_BITMAP_ON_RIGHT) && item.hbm) {
        BITMAP bitmap{};
        ::GetObjectW(item.hbm, sizeof bitmap, &bitmap);
        CSize size(bitmap.bmWidth, bitmap.bmHeight);
        fit(size.cx);
        BOOL bRight = item.fmt & HDF_BITMAP_ON_RIGHT;
        CPoint point(bRight ? rect.right - size.cx - 1 : rect.left + 1, topOf(size.cy));
        pDC->DrawState(point, size, item.hbm, DST_BITMAP | DSS_NORMAL);
        if (bRight)
            rect.right = point.x;
        else
            rect.left = point.x + size.cx;
    }
}

void CZynHeaderCtrl::DrawTextOf(CDC* pDC, int nItem, const HDITEM& item, const CString& strText, CRect rect,
                                BOOL bPressed, BOOL bHot)
{
    COLORREF clr = CZynVisualManager::GetInstance()->GetHeaderTextColor(this, bPressed, bHot);
    if (GetColumnTextColor(nItem) != ThemeColor)
        clr = GetColumnTextColor(nItem);
    COLORREF clrOld = clr == COLORREF(-1) ? COLORREF(-1) : pDC->SetTextColor(clr);
    rect.DeflateRect(CZynCommonTools::ScaleByDpi(4, this), 0);
    UINT nFormat = DT_END_ELLIPSIS | DT_NOPREFIX;
    int nAlign = item.fmt & HDF_JUSTIFYMASK;
    nFormat |= nAlign == HDF_CENTER ? DT_CENTER : nAlign == HDF_RIGHT ? DT_RIGHT : DT_LEFT;
    if (m_nLineCount > 1) {
        nFormat |= m_bWordBreak ? UINT(DT_WORDBREAK) : 0;
        if (!IsColumnTopAligned(nItem)) {
            CRect rectText = rect;
            int nHeight = pDC->DrawText(strText, rectText, nFormat | DT_CALCRECT);
            rect.top += std::max(0, (rect.Height() - nHeight) / 2);
        }
    } else {
        nFormat |= DT_SINGLELINE | (IsColumnTopAligned(nItem) ? DT_TOP : DT_VCENTER);
    }
    if (rect.Width() > 0)
        pDC->DrawText(strText, rect, nFormat);
    if (clrOld != COLORREF(-1))
        pDC->SetTextColor(clrOld);
}
