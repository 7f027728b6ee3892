#include "bars/ZynStatusBar.h"

#include <algorithm>

#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynToolTipCtrl.h"
#include "core/ZynTooltipFactory.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynMemoryDC.h"
#include "frames/ZynLibraryFrame.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynStatusBar, CZynControlBar)

BEGIN_MESSAGE_MAP(CZynStatusBar, CZynControlBar)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_NCHITTEST()
ON_WM_SYSCOMMAND()
ON_WM_SETTINGCHANGE()
ON_WM_LBUTTONDBLCLK()
ON_WM_TIMER()
ON_WM_SHOWWINDOW()
ON_MESSAGE(WM_SETFONT, &CZynStatusBar::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynStatusBar::OnGetFont)
ON_MESSAGE(WM_SETTEXT, &CZynStatusBar::OnSetText)
ON_MESSAGE(WM_GETTEXT, &CZynStatusBar::OnGetText)
ON_MESSAGE(WM_GETTEXTLENGTH, &CZynStatusBar::OnGetTextLength)
ON_MESSAGE(WM_STYLECHANGED, &CZynStatusBar::OnStyleChanged)
ON_REGISTERED_MESSAGE(ZYLM_UPDATETOOLTIPS, &CZynStatusBar::OnUpdateToolTips)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CZynStatusBar::OnNeedTipText)
END_MESSAGE_MAP()

namespace
{

constexpr DWORD SizeGrip = 0x0100; // SBARS_SIZEGRIP
constexpr int Gap = 2;             // between panes
constexpr int Padding = 4;         // of a pane's content, and between icon and text
constexpr int PaneText = 7;        // how the language manager knows the texts of panes
constexpr UINT RedrawNow = RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW;

// What the language manager's translator learns of a text.
struct PaneContext {
    UINT nID;
    CZynStatusPaneRecord* pPane;
    int nItem;
};

class CZynStatusCmdUI : public CCmdUI
{
public:
    explicit CZynStatusCmdUI(CZynStatusBar* pBar) : m_pBar(pBar) {}

    void Enable(BOOL bOn) override
    {
        m_bEnableChanged = TRUE;
        ChangeStyle(SBPS_DISABLED, !bOn);
    }
    void SetCheck(int nCheck) override { ChangeStyle(SBPS_POPOUT, nCheck != 0); }
    void SetText(LPCTSTR lpszText) override { m_pBar->SetPaneText(int(m_nIndex), lpszText, TRUE); }

private:
    void ChangeStyle(UINT nBit, BOOL bSet)
    {
        const UINT nStyle = m_pBar->GetPaneStyle(int(m_nIndex));
        m_pBar->SetPaneStyle(int(m_nIndex), bSet ? nStyle | nBit : nStyle & ~nBit);
    }

    CZynStatusBar* m_pBar;
};

// Where an icon stands: in the middle of its cell, at the top of one that is too low.
CPoint PlaceIcon(const CRect& rectCell, CSize size)
{
    return CPoint(rectCell.left + std::max(0, (rectCell.Width() - int(size.cx)) / 2),
                  rectCell.top + std::max(0, (rectCell.Height() - int(size.cy)) / 2));
}

}

CZynStatusBar::CZynStatusBar()
{
    SetBorders(4, 2, 0, 0, Gap);
}

CZynStatusBar::~CZynStatusBar()
{
    ClearPanes();
}

// --- Creation

BOOL CZynStatusBar::Create(CWnd* pParentWnd, DWORD dwStyle, UINT nID)
{
    return CreateEx(pParentWnd, 0, dwStyle, nID);
}

BOOL CZynStatusBar::CreateEx(CWnd* pParentWnd, DWORD, DWORD dwStyle, UINT nID)
{
    SetBarStyle(dwStyle & 0x0040FFFF);
    SetDockSite(nullptr);
    if (pParentWnd->GetStyle() & WS_THICKFRAME)
        dwStyle |= SizeGrip;
    const CString strClass = SystemInfo().RegisterWindowClass(u"ZynStatusBar");
    if (!CWnd::Create(strClass, nullptr, dwStyle | WS_CLIPSIBLINGS, CRect(0, 0, 0, 0), pParentWnd, nID))
        return FALSE;
    if (auto* pFrame = CZynLibraryFrame::Of(pParentWnd))
        pFrame->AddControlBar(this, TRUE);
    else if (pParentWnd->IsKindOf(RUNTIME_CLASS(CDialog)) && pParentWnd == AfxGetMainWnd())
        CZynCommonTools::m_bDialogApp = TRUE;
    return TRUE;
}

BOOL CZynStatusBar::PreCreateWindow(CREATESTRUCT& cs)
{
    // The line above a status bar is the frame's business.
    if ((m_dwBarStyle & 0xFF00) == (CBRS_ALIGN_BOTTOM | CBRS_BORDER_TOP))
        m_dwBarStyle &= ~DWORD(CBRS_BORDER_ANY | CBRS_BORDER_3D);
    return CZynControlBar::PreCreateWindow(cs);
}

BOOL CZynStatusBar::SetIndicators(const UINT* lpIDArray, int nIDCount)
{
    ClearPanes();
    m_arPanes.resize(size_t(std::max(0, nIDCount)));

    BOOL bResult = TRUE;
    if (lpIDArray) {
        CClientDC dc(nullptr);
        HGDIOBJ hOldFont = ::SelectObject(dc, GetCurrentFont());
        for (int i = 0; i < nIDCount; ++i) {
            CZynStatusPaneRecord& pane = m_arPanes[size_t(i)];
            pane.nDpi = int(CZynCommonTools::GetDpiForWindow(this));
            pane.nID = lpIDArray[i];
            if (pane.nID == 0) {
                pane.cxText = GetDefaultPaneWidth();
                if (i == 0) {
                    pane.nStyle |= SBPS_STRETCH | SBPS_NOBORDERS;
                    if (m_bFitStretchPane)
                        pane.cxText = 0;
                }
                continue;
            }
            CString strText;
            if (!strText.LoadString(pane.nID)) {
                bResult = FALSE;
                break;
            }
            pane.cxText = dc.GetTextExtent(strText).cx;
            SetPaneText(i, strText, FALSE);
        }
        ::SelectObject(dc, hOldFont);
    }
    AdjustLayout();
    return bResult;
}

int CZynStatusBar::GetDefaultPaneWidth()
{
    return CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSCREEN) / 4;
}

int CZynStatusBar::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynControlBar::OnCreate(lpCreateStruct) == -1)
        return -1;
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
    return 0;
}

void CZynStatusBar::OnDestroy()
{
    CZynTooltipFactory::DeleteToolTip(m_pToolTip);
    ClearPanes();
    CZynControlBar::OnDestroy();
}

// --- Panes

CZynStatusPaneRecord* CZynStatusBar::GetPane(int nIndex) const
{
    if (nIndex == StretchPane && GetCount() <= StretchPane) {
        const auto it = std::ranges::find_if(m_arPanes, [](auto& pane) { return (pane.nStyle & SBPS_STRETCH) != 0; });
        return it == m_arPanes.end() ? nullptr : &*it;
    }
    return nIndex >= 0 && nIndex < GetCount() ? &m_arPanes[size_t(nIndex)] : nullptr;
}

void CZynStatusBar::DestroyImages(CZynStatusPaneRecord& pane)
{
    if (pane.nFrameCount > 0 && GetSafeHwnd())
        KillTimer(pane.nID);
    if (pane.hImageList)
        ImageList_Destroy(pane.hImageList);
    pane.hImageList = nullptr;
    pane.nCurrFrame = pane.nFrameCount = 0;
}

void CZynStatusBar::ClearPanes()
{
    for (CZynStatusPaneRecord& pane : m_arPanes)
        DestroyImages(pane);
    m_arPanes.clear();
}

int CZynStatusBar::CommandToIndex(UINT nID) const
{
    const auto it = std::ranges::find(m_arPanes, nID, &CZynStatusPaneRecord::nID);
    return it == m_arPanes.end() ? -1 : int(it - m_arPanes.begin());
}

void CZynStatusBar::GetItemRect(int nIndex, LPRECT lpRect) const
{
    if (const auto* pPane = GetPane(nIndex))
        *lpRect = pPane->rect;
}

UINT CZynStatusBar::GetPaneStyle(int nIndex) const
{
    const auto* pPane = GetPane(nIndex);
    return pPane ? pPane->nStyle : 0;
}

void CZynStatusBar::SetPaneStyle(int nIndex, UINT nStyle)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane || pPane->nStyle == nStyle)
        return;
    pPane->nStyle = nStyle;
    if (GetSafeHwnd()) {
        InvalidateRect(pPane->rect, FALSE);
        UpdateWindow();
    }
}

void CZynStatusBar::SetPaneWidth(int nIndex, int cx)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane)
        return;
    pPane->cxText = cx;
    pPane->nDpi = int(CZynCommonTools::GetDpiForWindow(this));
    AdjustLayout();
    if (GetSafeHwnd())
        RedrawWindow(nullptr, nullptr, RedrawNow);
}

CString CZynStatusBar::GetPaneText(int nIndex) const
{
    const auto* pPane = GetPane(nIndex);
    return pPane ? pPane->lpszText : CString();
}

CString CZynStatusBar::GetTipText(int nIndex) const
{
    const auto* pPane = GetPane(nIndex);
    return pPane ? pPane->lpszToolTip : CString();
}

BOOL CZynStatusBar::SetPaneText(int nIndex, LPCTSTR lpszNewText, BOOL bUpdate)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane)
        return FALSE;
    const CString strText(lpszNewText);
    if (pPane->lpszText == strText)
        return TRUE;
    pPane->lpszText = strText;
    if (bUpdate)
        InvalidatePaneContent(nIndex);
    return TRUE;
}

void CZynStatusBar::SetTipText(int nIndex, LPCTSTR lpszText)
{
    auto* pPane = GetPane(nIndex);
    const CString strText(lpszText);
    if (!pPane || pPane->lpszToolTip == strText)
        return;
    pPane->lpszToolTip = strText;
    SetBarStyle(GetBarStyle() | CBRS_TOOLTIPS);
    UpdateTooltips();
}

void CZynStatusBar::SetTipDescription(int nIndex, LPCTSTR lpszText)
{
    if (auto* pPane = GetPane(nIndex))
        pPane->lpszDescription = lpszText;
}

void CZynStatusBar::SetPaneIcon(int nIndex, HICON hIcon, BOOL bUpdate, BOOL bAlphaBlend, BOOL bCenter)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane)
        return;
    if (pPane->nFrameCount > 0 || !hIcon)
        DestroyImages(*pPane);
    if (hIcon) {
        if (pPane->hImageList) {
            ImageList_ReplaceIcon(pPane->hImageList, 0, hIcon);
        } else {
            const CSize size = CZynCommonTools::GetIconSize(hIcon);
            pPane->cxIcon = size.cx;
            pPane->cyIcon = size.cy;
            pPane->bCenterIcon = bCenter;
            pPane->hImageList = ImageList_Create(size.cx, size.cy, bAlphaBlend ? UINT(ILC_COLOR32) : 0xFFu, 1, 0);
            ImageList_AddIcon(pPane->hImageList, hIcon);
            AdjustLayout();
        }
    }
    if (bUpdate)
        InvalidatePaneContent(nIndex);
}

void CZynStatusBar::SetPaneAnimation(int nIndex, HIMAGELIST hImageList, UINT nFrameRate, BOOL bUpdate, BOOL bAlphaBlend)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane)
        return;
    DestroyImages(*pPane);
    const int nFrames = hImageList ? ImageList_GetImageCount(hImageList) : 0;
    if (nFrames > 0) {
        ImageList_GetIconSize(hImageList, &pPane->cxIcon, &pPane->cyIcon);
        pPane->hImageList =
            ImageList_Create(pPane->cxIcon, pPane->cyIcon, bAlphaBlend ? UINT(ILC_COLOR32) : 0xFFu, 1, 1);
        for (int i = 0; i < nFrames; ++i) {
            HICON hIcon = ImageList_GetIcon(hImageList, i, ILD_TRANSPARENT);
            ImageList_AddIcon(pPane->hImageList, hIcon);
            DestroyIcon(hIcon);
        }
        pPane->nFrameCount = nFrames;
        AdjustLayout();
        if (GetSafeHwnd())
            SetTimer(pPane->nID, nFrameRate, nullptr);
    }
    if (bUpdate)
        InvalidatePaneContent(nIndex);
}

void CZynStatusBar::SetPaneTextColor(int nIndex, COLORREF clr, BOOL bUpdate)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane || pPane->clrText == clr)
        return;
    pPane->clrText = clr;
    if (bUpdate)
        InvalidatePaneContent(nIndex);
}

void CZynStatusBar::SetPaneBackgroundColor(int nIndex, COLORREF clr, BOOL bUpdate)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane || pPane->clrBackground == clr)
        return;
    pPane->clrBackground = clr;
    if (bUpdate)
        InvalidatePaneContent(nIndex);
}

void CZynStatusBar::EnablePaneProgressBar(int nIndex, int nTotal, BOOL bText, COLORREF clrBar, COLORREF clrBarDest,
                                          COLORREF clrText)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane)
        return;
    pPane->nProgressTotal = nTotal > 0 ? nTotal : -1;
    pPane->nProgressCurr = 0;
    pPane->bProgressText = bText;
    pPane->clrProgressBar = clrBar;
    pPane->clrProgressBarDest = clrBarDest;
    pPane->clrProgressText = clrText;
    InvalidatePaneContent(nIndex);
}

void CZynStatusBar::SetPaneProgress(int nIndex, int nPosition, BOOL bUpdate)
{
    auto* pPane = GetPane(nIndex);
    if (!pPane || pPane->nProgressTotal <= 0)
        return;
    nPosition = std::clamp(nPosition, 0, pPane->nProgressTotal);
    if (pPane->nProgressCurr == nPosition)
        return;
    pPane->nProgressCurr = nPosition;
    if (bUpdate)
        InvalidatePaneContent(nIndex);
}

void CZynStatusBar::InvalidatePaneContent(int nIndex)
{
    const auto* pPane = GetPane(nIndex);
    if (!pPane || !GetSafeHwnd())
        return;
    CRect rect = pPane->rect;
    rect.InflateRect(1, 1);
    RedrawWindow(rect, nullptr, RedrawNow);
}

CZynStatusPaneRecord* CZynStatusBar::HitTestPane(CPoint point)
{
    const auto it = std::ranges::find_if(m_arPanes, [&](auto& pane) { return pane.rect.PtInRect(point); });
    return it == m_arPanes.end() ? nullptr : &*it;
}

BOOL CZynStatusBar::GetExtendedArea(CRect& rect)
{
    if (!m_bDrawExtendedArea)
        return FALSE;
    for (auto it = m_arPanes.rbegin(); it != m_arPanes.rend(); ++it) {
        if (!(it->nStyle & SBPS_STRETCH))
            continue;
        GetClientRect(rect);
        rect.left = it->rect.right;
        return TRUE;
    }
    return FALSE;
}

HFONT CZynStatusBar::GetCurrentFont()
{
    return m_hFont ? m_hFont : HFONT(CZynCommonTools::GetRegularFont(this)->GetSafeHandle());
}

// --- Layout

CSize CZynStatusBar::CalcFixedLayout(BOOL, BOOL bHorz)
{
    CClientDC dc(nullptr);
    HGDIOBJ hOldFont = ::SelectObject(dc, GetCurrentFont());
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    ::SelectObject(dc, hOldFont);

    int nHeight = metrics.tmHeight;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        nHeight = std::max(nHeight, pane.cyIcon);
    CRect rectInside(0, 0, 0, 0);
    CalcInsideRect(rectInside, bHorz);
    return CSize(32767, nHeight + Padding + rectInside.top - rectInside.bottom);
}

int CZynStatusBar::GetSizeBoxWidth(int nInsideHeight)
{
    if (!(GetStyle() & SizeGrip))
        return 0;
    const CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this);
    if (pFrame && (pFrame->IsZoomed() || !(pFrame->GetStyle() & WS_THICKFRAME)))
        return 0;
    return std::min(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) + 1, nInsideHeight);
}

int CZynStatusBar::GetPaneWidth(const CZynStatusPaneRecord& pane, UINT nDpi) const
{
    return CZynCommonTools::ScaleByDpiRatio(pane.cxText, UINT(pane.nDpi ? pane.nDpi : int(nDpi)), nDpi);
}

void CZynStatusBar::AdjustLayout()
{
    if (!GetSafeHwnd())
        return;
    CRect rectInside;
    GetClientRect(rectInside);
    CalcInsideRect(rectInside, TRUE);
    m_cxSizeBox = GetSizeBoxWidth(rectInside.Height());
    rectInside.right -= m_cxSizeBox;

    std::vector<CRect> arOldRects;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        arOldRects.push_back(pane.rect);
    PlacePanes(rectInside);
    if (m_bFitStretchPane)
        FitStretchPane(rectInside, CZynCommonTools::GetDpiForWindow(this));
    for (size_t i = 0; i < arOldRects.size() && i < m_arPanes.size(); ++i)
        if (m_arPanes[i].rect != arOldRects[i])
            OnPaneRectChanged(int(i), arOldRects[i]);

    m_rectSizeBox.SetRectEmpty();
    if (m_cxSizeBox > 0) {
        m_rectSizeBox = rectInside;
        m_rectSizeBox.left = rectInside.right;
        m_rectSizeBox.right = m_rectSizeBox.left + std::min(m_cxSizeBox, rectInside.Height() + m_nTopBorder);
    }
    UpdateTooltips();
}

void CZynStatusBar::PlacePanes(CRect rectInside)
{
    const int nLimit = m_cxSizeBox > 0 ? int(rectInside.right) : int(rectInside.right) + m_nRightBorder + 1;
    const UINT nDpi = CZynCommonTools::GetDpiForWindow(this);
    const auto widthOf = [&](const CZynStatusPaneRecord& pane) {
        const int cxText = GetPaneWidth(pane, nDpi);
        return cxText + pane.cxIcon + Padding + (cxText > 0 && pane.cxIcon > 0 ? Padding : 0);
    };

    int nSpare = rectInside.Width() + Gap;
    for (const CZynStatusPaneRecord& pane : m_arPanes)
        nSpare -= widthOf(pane) + Gap;

    int x = rectInside.left;
    for (CZynStatusPaneRecord& pane : m_arPanes) {
        if (x >= nLimit) {
            pane.rect.SetRectEmpty();
            continue;
        }
        int nWidth = widthOf(pane);
        if ((pane.nStyle & SBPS_STRETCH) && nSpare > 0) {
            nWidth += nSpare;
            nSpare = 0;
        }
        pane.rect = CRect(x, rectInside.top, std::min(x + nWidth, nLimit), rectInside.bottom);
        x = pane.rect.right + Gap;
    }
}

void CZynStatusBar::FitStretchPane(CRect rectInside, UINT nDpi)
{
    const auto it = std::ranges::find_if(m_arPanes, [&](const CZynStatusPaneRecord& pane) {
        return (pane.nStyle & SBPS_STRETCH) && GetPaneWidth(pane, nDpi) == 0;
    });
    if (it == m_arPanes.end())
        return;
    int nLeft = rectInside.left, nRight = rectInside.right;
    for (auto before = m_arPanes.begin(); before != it; ++before)
        nLeft = std::max(nLeft, int(before->rect.right) + Gap);
    for (auto after = it + 1; after != m_arPanes.end(); ++after)
        if (after->rect.right != 0)
            nRight = std::min(nRight, int(after->rect.left) - Gap);
    if (nRight > nLeft) {
        it->rect.left = nLeft;
        it->rect.right = nRight;
    }
}

void CZynStatusBar::OnSize(UINT nType, int cx, int cy)
{
    CZynControlBar::OnSize(nType, cx, cy);
    AdjustLayout();
    RedrawWindow(nullptr, nullptr, RedrawNow);
}

void CZynStatusBar::OnSettingChange(UINT uFlags, LPCTSTR lpszSection)
{
    CZynControlBar::OnSettingChange(uFlags, lpszSection);
    AdjustLayout();
}

LRESULT CZynStatusBar::OnStyleChanged(WPARAM wParam, LPARAM lParam)
{
    Default();
    const auto* pStyles = reinterpret_cast<const STYLESTRUCT*>(lParam);
    if (int(wParam) == GWL_STYLE && (pStyles->styleNew & ~pStyles->styleOld & SizeGrip))
        AdjustLayout();
    return 0;
}

// --- Painting

void CZynStatusBar::DoPaint(CDC* pDCPaint)
{
    CZynMemoryDC dcMemory(*pDCPaint, this);
    CDC* pDC = &dcMemory.GetDC();
    CZynControlBar::DoPaint(pDC);

    const CZynSystemInfo& info = SystemInfo();
    HGDIOBJ hOldFont = ::SelectObject(*pDC, GetCurrentFont());
    const int nOldMode = pDC->SetBkMode(TRANSPARENT);
    const COLORREF clrOldText = pDC->SetTextColor(info.m_clrBtnText);
    const COLORREF clrOldBack = pDC->SetBkColor(info.m_clrBtnFace);
    for (CZynStatusPaneRecord& pane : m_arPanes) {
        DrawPane(pDC, &pane);
        DrawPaneBadge(pDC, &pane);
    }
    ::SelectObject(*pDC, hOldFont);
    if (!m_rectSizeBox.IsRectEmpty())
        CZynVisualManager::GetInstance()->DrawStatusBarSizeBox(pDC, this, m_rectSizeBox);
    pDC->SetTextColor(clrOldText);
    pDC->SetBkColor(clrOldBack);
    pDC->SetBkMode(nOldMode);
}

void CZynStatusBar::DrawPane(CDC* pDC, CZynStatusPaneRecord* pPane)
{
    CRect rect = pPane->rect;
    if (rect.IsRectEmpty() || !pDC->RectVisible(rect))
        return;
    CString strText = pPane->lpszText;
    strText.Trim();

    if (pPane->clrBackground != COLORREF(-1)) {
        CBrush brush(pPane->clrBackground);
        pDC->FillRect(CRect(rect.left, rect.top, rect.right - 1, rect.bottom), &brush);
    }
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    pManager->DrawStatusBarPaneBorder(pDC, this, rect, int(pPane->nID), pPane->nStyle);
    if (!(pPane->nStyle & SBPS_NOBORDERS))
        rect.DeflateRect(2, 1);

    if (pPane->hImageList && pPane->cxIcon > 0)
        PaintIcon(pDC, *pPane, rect, strText.IsEmpty() && pPane->bCenterIcon);

    if (pPane->cxIcon > 0)
        rect.left += pPane->cxIcon + Padding;
    if (pPane->nProgressTotal > 0) {
        rect.DeflateRect(1, 1);
        const COLORREF clrBar =
            pPane->clrProgressBar == COLORREF(-1) ? SystemInfo().m_clrHilite : pPane->clrProgressBar;
        pManager->DrawStatusBarProgress(pDC, this, rect, pPane->nProgressTotal, pPane->nProgressCurr, clrBar,
                                        pPane->clrProgressBarDest, pPane->clrProgressText, pPane->bProgressText);
    } else if (!strText.IsEmpty()) {
        PaintText(pDC, pPane, rect, strText);
    }
}

void CZynStatusBar::PaintIcon(CDC* pDC, const CZynStatusPaneRecord& pane, CRect rect, BOOL bWhole) const
{
    if (!bWhole)
        rect.right = rect.left + pane.cxIcon;
    const CPoint point = PlaceIcon(rect, CSize(pane.cxIcon, pane.cyIcon));
    ImageList_DrawEx(pane.hImageList, pane.nCurrFrame, *pDC, point.x, point.y, 0, 0, CLR_NONE, 0, ILD_NORMAL);
}

void CZynStatusBar::PaintText(CDC* pDC, CZynStatusPaneRecord* pPane, CRect rect, CString strText)
{
    UINT nFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;
    if (pPane->cxText < 1) {
        if (!m_bFitStretchPane || !(pPane->nStyle & SBPS_STRETCH) || rect.Height() / 4 >= rect.Width())
            return;
        nFormat |= DT_END_ELLIPSIS;
    }
    const COLORREF clrOld = pDC->SetTextColor(CZynVisualManager::GetInstance()->GetStatusBarPaneTextColor(this, pPane));
    TranslatePaneText(strText, pPane, FALSE);
    pDC->DrawText(strText, rect, nFormat);
    pDC->SetTextColor(clrOld);
}

BOOL CZynStatusBar::TranslatePaneText(CString& strText, CZynStatusPaneRecord* pPane, BOOL bOnlyWhenActive)
{
    PaneContext context{pPane->nID, pPane, -1};
    return GetUILanguageManager()->TranslateString(strText, PaneText, &context, bOnlyWhenActive);
}

CSize CZynStatusBar::GetPaneBadgeSize(CZynStatusPaneRecord* pPane)
{
    const CZynCommandManager& commands = *GetCommandManager();
    int nValue = 0;
    if (commands.m_mapGlyphs.Lookup(pPane->nID, nValue) && nValue > 0)
        return CZynVisualManager::GetInstance()->GetBadgeSize(pPane->rect.Size());
    if (!commands.m_mapCustomDraw.Lookup(pPane->nID, nValue) || nValue == 0)
        return CSize(0, 0);
    auto* pFrame = CZynLibraryFrame::Of(CZynSystemInfo::FindParentFrame(this));
    if (!pFrame)
        return CSize(0, 0);
    const CSize size = pFrame->GetStatusBadgeSize(pPane->nID, nValue, this);
    return size == CSize(-1, -1) ? CZynVisualManager::GetInstance()->GetBadgeSize(pPane->rect.Size()) : size;
}

void CZynStatusBar::DrawPaneBadge(CDC* pDC, CZynStatusPaneRecord* pPane)
{
    const CSize size = GetPaneBadgeSize(pPane);
    if (size.cx <= 0 || size.cy <= 0 || (size.cx >= pPane->rect.Width() && size.cy >= pPane->rect.Height()))
        return;
    CRect rect =
        CZynCommonTools::AlignRect(pPane->rect, size, CZynCommonTools::AlignRight, CZynCommonTools::AlignBottom);
    rect.OffsetRect(-1, -1);

    const CZynCommandManager& commands = *GetCommandManager();
    int nValue = 0;
    if (commands.m_mapGlyphs.Lookup(pPane->nID, nValue) && nValue > 0) {
        COLORREF clr = 0xFF000000;
        commands.m_mapGlyphColors.Lookup(pPane->nID, clr);
        CZynVisualManager::GetInstance()->DrawBadge(pDC, rect, nValue, clr);
    } else if (auto* pFrame = CZynLibraryFrame::Of(CZynSystemInfo::FindParentFrame(this));
               pFrame && commands.m_mapCustomDraw.Lookup(pPane->nID, nValue)) {
        pFrame->DrawStatusBadge(pDC, rect, pPane->nID, nValue, this);
    }
}

void CZynStatusBar::OnTimer(UINT_PTR nIDEvent)
{
    CZynControlBar::OnTimer(nIDEvent);
    auto* pPane = GetPane(CommandToIndex(UINT(nIDEvent)));
    if (!pPane || pPane->nFrameCount == 0)
        return;
    pPane->nCurrFrame = (pPane->nCurrFrame + 1) % pPane->nFrameCount;

    CRect rect = pPane->rect;
    if (pPane->nStyle & SBPS_NOBORDERS)
        --rect.top;
    else
        rect.DeflateRect(1, 1);
    rect.right = rect.left + pPane->cxIcon;
    InvalidateRect(rect, FALSE);
    UpdateWindow();
    if (CZynPopupMenu* pMenu = CZynPopupMenu::GetActiveMenu(); pMenu && ::IsWindow(pMenu->m_hWnd)) {
        ClientToScreen(rect);
        CZynPopupMenu::UpdateAllShadows(rect);
    }
}

// --- Commands, text and font of the window

void CZynStatusBar::OnUpdateCmdUI(CFrameWnd* pTarget, BOOL bDisableIfNoHndler)
{
    CZynStatusCmdUI state(this);
    state.m_pOther = this;
    state.m_nIndexMax = UINT(GetCount());
    for (state.m_nIndex = 0; state.m_nIndex < UINT(GetCount()); ++state.m_nIndex) {
        state.m_nID = m_arPanes[state.m_nIndex].nID;
        state.DoUpdate(pTarget, bDisableIfNoHndler);
    }
    UpdateDialogControls(pTarget, bDisableIfNoHndler);
}

LRESULT CZynStatusBar::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    AdjustLayout();
    if (lParam)
        RedrawWindow(nullptr, nullptr, RedrawNow);
    return 0;
}

LRESULT CZynStatusBar::OnGetFont(WPARAM, LPARAM)
{
    return LRESULT(GetCurrentFont());
}

LRESULT CZynStatusBar::OnSetText(WPARAM, LPARAM lParam)
{
    const int nIndex = CommandToIndex(0);
    return nIndex != -1 && SetPaneText(nIndex, LPCTSTR(lParam), TRUE) ? 0 : -1;
}

LRESULT CZynStatusBar::OnGetText(WPARAM wParam, LPARAM lParam)
{
    const int nSize = int(std::min<WPARAM>(wParam, 0x7FFFFFFF));
    auto* pBuffer = LPTSTR(lParam);
    if (nSize == 0 || !pBuffer)
        return 0;
    const CString strText = GetPaneText(CommandToIndex(0));
    const int nCopied = std::min(nSize - 1, int(strText.GetLength()));
    std::copy_n(LPCTSTR(strText), nCopied, pBuffer);
    pBuffer[nCopied] = 0;
    return nCopied + 1; // with the zero, as callers of this bar expect it
}

LRESULT CZynStatusBar::OnGetTextLength(WPARAM, LPARAM)
{
    return GetPaneText(CommandToIndex(0)).GetLength();
}

// --- Mouse

void CZynStatusBar::OnLButtonDblClk(UINT nFlags, CPoint point)
{
    if (const auto* pPane = HitTestPane(point)) {
        CWnd* pOwner = GetOwner();
        (pOwner ? pOwner : GetParent())->PostMessage(WM_COMMAND, pPane->nID);
    }
    CZynControlBar::OnLButtonDblClk(nFlags, point);
}

LRESULT CZynStatusBar::OnNcHitTest(CPoint point)
{
    if (m_cxSizeBox != 0) {
        CRect rect;
        GetClientRect(rect);
        CalcInsideRect(rect, TRUE);
        rect.left = rect.right - std::min(m_cxSizeBox - 1, rect.Height());
        ClientToScreen(rect);
        if (rect.PtInRect(point))
            return GetExStyle() & WS_EX_LAYOUTRTL ? HTBOTTOMLEFT : HTBOTTOMRIGHT;
    }
    return CZynControlBar::OnNcHitTest(point);
}

void CZynStatusBar::OnSysCommand(UINT nID, LPARAM lParam)
{
    CFrameWnd* pFrame = m_cxSizeBox != 0 && (nID & 0xFFF0) == SC_SIZE ? CZynSystemInfo::FindParentFrame(this) : nullptr;
    if (pFrame)
        pFrame->SendMessage(WM_SYSCOMMAND, nID, lParam);
    else
        CZynControlBar::OnSysCommand(nID, lParam);
}

void CZynStatusBar::OnShowWindow(BOOL bShow, UINT nStatus)
{
    CZynControlBar::OnShowWindow(bShow, nStatus);
    if (m_bNoFrameNotifyOnShow || !CZynVisualManager::GetInstance()->IsFrameLinkedToStatusBar())
        return;
    if (CFrameWnd* pFrame = CZynSystemInfo::FindParentFrame(this))
        pFrame->PostMessage(ZYLM_CHANGEVISUALMANAGER);
}

BOOL CZynStatusBar::PreTranslateMessage(MSG* pMsg)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->RelayEvent(pMsg);
    return CZynControlBar::PreTranslateMessage(pMsg);
}

// --- Tooltips

void CZynStatusBar::UpdateTooltips()
{
    if (!m_pToolTip || !m_pToolTip->GetSafeHwnd())
        return;
    while (m_pToolTip->GetToolCount() > 0) {
        TOOLINFO tool = {};
        tool.cbSize = sizeof(tool);
        if (!m_pToolTip->SendMessage(TTM_ENUMTOOLSW, 0, LPARAM(&tool)))
            break;
        m_pToolTip->SendMessage(TTM_DELTOOLW, 0, LPARAM(&tool));
    }
    for (int i = 0; i < GetCount(); ++i)
        if (!m_arPanes[size_t(i)].lpszToolTip.IsEmpty())
            m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, m_arPanes[size_t(i)].rect, UINT_PTR(i) + 1);
}

BOOL CZynStatusBar::OnNeedTipText(UINT, NMHDR* pNMHDR, LRESULT* pResult)
{
    auto* pPane = GetPane(int(pNMHDR->idFrom) - 1);
    if (!pPane || pPane->lpszToolTip.IsEmpty())
        return FALSE;
    static CString strTip; // the tooltip reads it after this call
    strTip = pPane->lpszToolTip;
    TranslatePaneText(strTip, pPane, FALSE);
    if (auto* pTip = DYNAMIC_DOWNCAST(CZynToolTipCtrl, m_pToolTip); pTip && !pPane->lpszDescription.IsEmpty()) {
        CString strDescription = pPane->lpszDescription;
        PaneContext context{pPane->nID, pPane, -1};
        GetUILanguageManager()->TranslateString(strDescription, CZynUILanguageManager::MessageString, &context);
        pTip->SetDescription(strDescription);
    }
    reinterpret_cast<NMTTDISPINFO*>(pNMHDR)->lpszText = strTip.GetBuffer();
    *pResult = 0;
    return TRUE;
}

LRESULT CZynStatusBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (m_pToolTip && m_pToolTip->GetSafeHwnd() && (wParam & CZynTooltipFactory::Controls)) {
        CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Controls);
        UpdateTooltips();
    }
    return 0;
}

// --- Screen readers: child n is pane n - 1

HRESULT CZynStatusBar::get_accChildCount(LONG* pCount)
{
    if (!pCount)
        return E_INVALIDARG;
    *pCount = GetCount();
    return S_OK;
}

HRESULT CZynStatusBar::get_accChild(VARIANT, IDispatch** ppChild)
{
    return ppChild ? S_FALSE : E_INVALIDARG;
}

HRESULT CZynStatusBar::get_accValue(VARIANT, BSTR*)
{
    return S_FALSE;
}

HRESULT CZynStatusBar::get_accName(VARIANT child, BSTR* pName)
{
    if (!pName)
        return E_INVALIDARG;
    if (child.vt == VT_I4 && child.lVal == CHILDID_SELF) {
        CString strName = GetPaneText(CommandToIndex(0));
        return Answer(pName, strName.IsEmpty() ? CString(u"StatusBar") : strName);
    }
    auto* pPane = child.vt == VT_I4 ? GetPane(child.lVal - 1) : nullptr;
    if (!pPane || !OnSetAccData(child.lVal))
        return S_FALSE;
    CString strName = pPane->lpszText;
    TranslatePaneText(strName, pPane, TRUE);
    return Answer(pName, strName);
}

HRESULT CZynStatusBar::get_accDescription(VARIANT child, BSTR* pDescription)
{
    if (!pDescription || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return Answer(pDescription, u"StatusBar");
    const auto* pPane = GetPane(child.lVal - 1);
    return pPane && OnSetAccData(child.lVal) ? Answer(pDescription, pPane->lpszToolTip) : S_FALSE;
}

HRESULT CZynStatusBar::get_accRole(VARIANT child, VARIANT* pRole)
{
    if (!pRole || child.vt != VT_I4)
        return E_INVALIDARG;
    return Answer(pRole, child.lVal == CHILDID_SELF ? ROLE_SYSTEM_STATUSBAR : ROLE_SYSTEM_STATICTEXT);
}

HRESULT CZynStatusBar::get_accState(VARIANT child, VARIANT* pState)
{
    if (!pState || child.vt != VT_I4)
        return E_INVALIDARG;
    LONG nState = 0;
    if (child.lVal != CHILDID_SELF) {
        const auto* pPane = GetPane(child.lVal - 1);
        if (!pPane || !OnSetAccData(child.lVal))
            return S_FALSE;
        CRect rectClient, rectVisible;
        GetClientRect(rectClient);
        if (!rectVisible.IntersectRect(pPane->rect, rectClient))
            nState = STATE_SYSTEM_INVISIBLE | STATE_SYSTEM_OFFSCREEN;
    }
    return Answer(pState, nState);
}

HRESULT CZynStatusBar::accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child)
{
    if (!pLeft || !pTop || !pWidth || !pHeight)
        return E_INVALIDARG;
    CRect rect;
    if (child.vt == VT_I4 && child.lVal != CHILDID_SELF) {
        const auto* pPane = GetPane(child.lVal - 1);
        if (!pPane || !OnSetAccData(child.lVal))
            return S_FALSE;
        rect = pPane->rect;
        ClientToScreen(rect);
    } else {
        GetWindowRect(rect);
    }
    *pLeft = rect.left;
    *pTop = rect.top;
    *pWidth = rect.Width();
    *pHeight = rect.Height();
    return S_OK;
}

HRESULT CZynStatusBar::accHitTest(LONG x, LONG y, VARIANT* pChild)
{
    if (!pChild)
        return E_INVALIDARG;
    CPoint point(x, y);
    ScreenToClient(&point);
    const auto* pPane = HitTestPane(point);
    return Answer(pChild, pPane ? IndexOf(pPane) + 1 : CHILDID_SELF);
}
