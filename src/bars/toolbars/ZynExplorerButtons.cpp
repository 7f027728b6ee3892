// The explorer toolbar's own kinds of buttons. They work only there.

#include <algorithm>

#include "bars/toolbars/ZynExplorerToolBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynExplorerNavigationButton, CZynToolbarButton)
IMPLEMENT_DYNCREATE(CZynExplorerNavigationHistoryButton, CZynToolbarMenuButton)
IMPLEMENT_SERIAL(CZynExplorerAddressButton, CZynToolbarButton, 1)

namespace
{

CZynExplorerToolBar* BarOf(const CZynToolbarButton& button)
{
    return DYNAMIC_DOWNCAST(CZynExplorerToolBar, button.m_pWndParent);
}

}

// --- Navigation

CZynExplorerNavigationButton::CZynExplorerNavigationButton(UINT nID, int nSpacerWidth)
    : CZynToolbarButton(nID, NoImage), m_nSpacerWidth(nSpacerWidth)
{
}

void CZynExplorerNavigationButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    m_nSpacerWidth = static_cast<const CZynExplorerNavigationButton&>(src).m_nSpacerWidth;
}

BOOL CZynExplorerNavigationButton::HasFlatNavigationLook() const
{
    const CZynExplorerToolBar* pBar = BarOf(*this);
    return pBar && pBar->IsFlatNavigation();
}

CSize CZynExplorerNavigationButton::OnCalculateSize(CDC*, const CSize& sizeDefault, BOOL)
{
    const CZynExplorerToolBar* pBar = BarOf(*this);
    if (IsSpacer())
        return CSize(m_nSpacerWidth, 4);
    if (!pBar)
        return CSize(0, 0);
    if (pBar->IsFlatNavigation()) {
        const int nPadding = CZynCommonTools::ScaleByDpi(10, pBar);
        const CSize size = pBar->GetGlyphSize();
        return CSize(std::max(sizeDefault.cx, size.cx + nPadding + 2), std::max(sizeDefault.cy, size.cy + nPadding));
    }
    const CSize size = pBar->GetNavigationImageSize();
    return CSize(size.cx + (m_nID == pBar->GetBackCommand() ? 2 : 3), size.cy);
}

void CZynExplorerNavigationButton::OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL bHighlight,
                                          BOOL, BOOL)
{
    CZynExplorerToolBar* pBar = BarOf(*this);
    if (pBar && !IsSpacer())
        pBar->DrawNavigationButton(pDC, this, m_nID == pBar->GetForwardCommand(), rect, bHighlight);
}

// --- History

CZynExplorerNavigationHistoryButton::CZynExplorerNavigationHistoryButton(UINT nID)
{
    m_nID = nID;
}

BOOL CZynExplorerNavigationHistoryButton::HasFlatNavigationLook() const
{
    const CZynExplorerToolBar* pBar = BarOf(*this);
    return pBar && pBar->IsFlatNavigation();
}

CSize CZynExplorerNavigationHistoryButton::OnCalculateSize(CDC*, const CSize& sizeDefault, BOOL)
{
    const CZynExplorerToolBar* pBar = BarOf(*this);
    if (!pBar || !HasCommand())
        return CSize(0, 0);
    if (pBar->IsFlatNavigation()) {
        const int nCheck = CZynCommonTools::GetSystemMetricsForWindow(pBar, SM_CYMENUCHECK);
        return CSize(nCheck + 4, std::max(nCheck, int(sizeDefault.cy)));
    }
    const CSize size = pBar->GetNavigationImageSize();
    return CSize(pBar->GetFrameImageSize().cx - 2 * size.cx - 3, size.cy + 2);
}

CRect CZynExplorerNavigationHistoryButton::GetRect() const
{
    CRect rect = m_rect;
    rect.left -= 4;
    return rect;
}

void CZynExplorerNavigationHistoryButton::OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip*, BOOL, BOOL,
                                                 BOOL bHighlight, BOOL, BOOL)
{
    const CZynExplorerToolBar* pBar = BarOf(*this);
    const BOOL bHighContrast = SystemInfo().IsHighContrastMode();
    if (!pBar || (!pBar->IsFlatNavigation() && !bHighContrast))
        return; // the frame's picture shows it
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bOpen = pBar->IsHistoryMenuOpen();
    const int nState = bOpen || (bHighlight && IsPressed()) ? Marked : bHighlight ? Hot : Normal;
    if (nState != Normal)
        FillBackground(pDC, rect, bHighlight);
    const int nVariant =
        bHighContrast && !IsDisabled()
            ? CZynGlyphImages::VariantForBackground(pManager->GetToolbarButtonTextColor(this, nState), TRUE)
            : pManager->GetNavButtonImageState(bHighlight, IsPressed(), IsDisabled(), m_bOnGlass);
    CZynGlyphImages::DrawCentered(pDC, pManager->GetDropArrowGlyph(FALSE), rect, nVariant);
    if (nState != Normal)
        pManager->DrawButtonBorder(pDC, this, rect, nState);
}

BOOL CZynExplorerNavigationHistoryButton::OnClick(CWnd*, BOOL)
{
    CZynExplorerToolBar* pBar = BarOf(*this);
    if (!pBar)
        return FALSE;
    CPoint point(m_rect.left, m_rect.bottom);
    pBar->ClientToScreen(&point);
    pBar->OpenHistoryMenu(point, CZynExplorerToolBar::WholeHistory);
    return TRUE;
}

// --- Address

CZynExplorerAddressButton::CZynExplorerAddressButton(UINT nID, HWND hwnd, int nWidth, const CRect& rectMargins)
    : CZynToolbarButton(nID, NoImage), m_hwnd(hwnd), m_nWidth(nWidth), m_rectMargins(rectMargins)
{
}

void CZynExplorerAddressButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    const auto& other = static_cast<const CZynExplorerAddressButton&>(src);
    m_hwnd = other.m_hwnd;
    m_nWidth = other.m_nWidth;
    m_rectMargins = other.m_rectMargins;
}

CSize CZynExplorerAddressButton::OnCalculateSize(CDC*, const CSize& sizeDefault, BOOL)
{
    if (::IsWindow(m_hwnd))
        ::ShowWindow(m_hwnd, m_bVisible && !m_bHiddenByLayout ? SW_SHOWNOACTIVATE : SW_HIDE);
    return m_bVisible ? CSize(m_nWidth, sizeDefault.cy) : CSize(0, 0);
}

void CZynExplorerAddressButton::PlaceWindow()
{
    CWnd* pParent = ::IsWindow(m_hwnd) ? CWnd::FromHandle(m_hwnd)->GetParent() : nullptr;
    if (!pParent || m_rect.IsRectEmpty() || !AfxGetSafeHwnd(m_pWndParent))
        return;
    const CRect rectMargins = CZynCommonTools::ScaleRectByDpi(m_rectMargins, m_pWndParent);
    CRect rect = m_rect;
    rect.DeflateRect(rectMargins);
    m_pWndParent->MapWindowPoints(pParent, rect);
    ::SetWindowPos(m_hwnd, nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynExplorerAddressButton::SetRect(const CRect& rect)
{
    CZynToolbarButton::SetRect(rect);
    PlaceWindow();
}

void CZynExplorerAddressButton::OnSize(int nWidth)
{
    m_rect.right = m_rect.left + nWidth;
    PlaceWindow();
}

void CZynExplorerAddressButton::OnShow(BOOL bShow)
{
    if (!::IsWindow(m_hwnd))
        return;
    ::ShowWindow(m_hwnd, bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
    if (bShow)
        PlaceWindow();
}

void CZynExplorerAddressButton::SetStyle(UINT nStyle)
{
    CZynToolbarButton::SetStyle(nStyle);
    if (::IsWindow(m_hwnd) && ::IsWindowEnabled(m_hwnd) != !IsDisabled())
        ::EnableWindow(m_hwnd, !IsDisabled());
}
