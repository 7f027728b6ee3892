/*
 * Puts an element's key tip into a small popup window of its own. Show asks the element for the
 * place, shifts that onto the monitor and creates the window on first use; later calls move it or
 * just show it again. OnPaint leaves the drawing to the element, with the same font that Show
 * measures with. The element is held weakly, so the methods check that it is still there before
 * they use it.
 */
#include "ribbon/ZynRibbonKeyTipWnd.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/ZynBaseRibbonElement.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynRibbonKeyTipWnd, CWnd)
ON_WM_PAINT()
ON_WM_DESTROY()
ON_WM_MOUSEACTIVATE()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

CZynRibbonKeyTipWnd::CZynRibbonKeyTipWnd(CZynBaseRibbonElement* element, BOOL menuKeys)
    : m_pElement(element), m_bMenuKeys(menuKeys)
{
}

CZynRibbonKeyTipWnd::~CZynRibbonKeyTipWnd()
{
    // Done here because OnDestroy is still reached through this class's message map; in the base
    // destructor it no longer would be.
    DestroyWindow();
}

CString CZynRibbonKeyTipWnd::GetKeys() const
{
    if (!m_pElement)
        return CString();
    CString keys = m_bMenuKeys ? m_pElement->GetMenuKeys() : m_pElement->GetKeys();
    keys.MakeUpper();
    return keys;
}

CFont* CZynRibbonKeyTipWnd::GetTipFont()
{
    const CZynRibbonBar* bar = m_pElement ? m_pElement->GetOwnerRibbonBar() : nullptr;
    return AfxGetSafeHwnd(bar) ? bar->GetFont() : CZynCommonTools::GetRegularFont(this);
}

BOOL CZynRibbonKeyTipWnd::Show(BOOL recompute)
{
    if (m_hWnd && !recompute) {
        ShowWindow(SW_SHOWNOACTIVATE);
        return TRUE;
    }
    CWnd* host = m_pElement ? m_pElement->GetParentWnd() : nullptr;
    if (!AfxGetSafeHwnd(host))
        return FALSE;

    CRect rect;
    {
        CClientDC dc(nullptr);
        CFont* before = dc.SelectObject(GetTipFont());
        rect = m_pElement->GetKeyTipRect(&dc, m_bMenuKeys);
        dc.SelectObject(before);
    }
    if (rect.IsRectEmpty())
        return FALSE;
    host->ClientToScreen(&rect);
    const CRect area = CZynCommonTools::GetMonitorRectFromPoint(rect.CenterPoint());
    // The inner min pulls the tip back from the right or lower edge; the outer max lets the left
    // or upper edge win if it fits neither way. On a monitor from 0 to 1920, a tip from 1910 to
    // 1930 moves by max(-1910, min(0, -10)) = -10.
    rect.OffsetRect(std::max<int>(area.left - rect.left, std::min<int>(0, area.right - rect.right)),
                    std::max<int>(area.top - rect.top, std::min<int>(0, area.bottom - rect.bottom)));
    // A scrolled-out element still counts as success: its tip is hidden, and a window that exists
    // is kept for the next call.
    if (m_pElement->IsScrolledOut()) {
        Hide();
        return TRUE;
    }

    if (m_hWnd)
        SetWindowPos(nullptr, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    else {
        const BOOL faint = m_pElement->IsDisabled() && Theme().UseLayeredPopupWindows();
        const CString className =
            AfxRegisterWndClass(CS_SAVEBITS, LoadCursorW(nullptr, IDC_ARROW), HBRUSH(COLOR_BTNFACE + 1));
        if (!CreateEx(WS_EX_TOOLWINDOW | WS_EX_TOPMOST | (faint ? WS_EX_LAYERED : 0), className, u"", WS_POPUP, rect,
                      host->GetTopLevelParent(), 0))
            return FALSE;
        // A layered window isn't seen until its attributes are set. 128 of 255 is about half
        // opaque.
        if (faint)
            SystemInfo().SetLayeredWindowAttributes(m_hWnd, 0, 128, LWA_ALPHA);
    }
    m_rect = rect;
    ShowWindow(SW_SHOWNOACTIVATE);
    return TRUE;
}

void CZynRibbonKeyTipWnd::Hide()
{
    if (m_hWnd && IsWindowVisible()) {
        ShowWindow(SW_HIDE);
        // Only after hiding, since the shadows must be taken from what the tip had covered.
        UpdateMenuShadows();
    }
}

// The shadows of menus are pictures of what lies below them.
void CZynRibbonKeyTipWnd::UpdateMenuShadows()
{
    if (!m_rect.IsRectEmpty() && AfxGetSafeHwnd(CZynPopupMenu::GetActiveMenu()))
        CZynPopupMenu::UpdateAllShadows(m_rect);
}

void CZynRibbonKeyTipWnd::OnPaint()
{
    CPaintDC paintDC(this);
    CZynMemoryDC memoryDC(paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    CRect rect;
    GetClientRect(&rect);
    CFont* before = dc->SelectObject(GetTipFont());
    dc->SetBkMode(TRANSPARENT);
    if (m_pElement)
        m_pElement->OnDrawKeyTip(dc, rect, m_bMenuKeys);
    dc->SelectObject(before);
}

void CZynRibbonKeyTipWnd::OnDestroy()
{
    Hide();
    CWnd::OnDestroy();
}
