/*
 * Shows a small popup toolbar near a point and ties its opacity and lifetime to the mouse. ShowAt
 * fills the ribbon bar, creates the window, measures it and moves it into place. Without a context
 * menu, a 100 ms timer then drives UpdateTransparency, which derives the opacity from the mouse
 * distance or posts WM_CLOSE; ApplyTransparency puts the result on the window and its shadow. With
 * a context menu, that waits until LeaveContextMenu. A static pointer holds the current toolbar,
 * and constructing another closes it.
 */
#include "ribbon/ZynRibbonFloaty.h"

#include "app/ZynContextMenuManager.h"
#include "core/ZynCommonTools.h"
#include "frames/ZynDropShadowWnd.h"
#include "ribbon/ZynRibbonBar.h"

IMPLEMENT_DYNCREATE(CZynRibbonFloaty, CZynRibbonPanelMenu)

BEGIN_MESSAGE_MAP(CZynRibbonFloaty, CZynRibbonPanelMenu)
ON_WM_CREATE()
ON_WM_TIMER()
END_MESSAGE_MAP()

// Whether it stays open when the menu is shown
static void KeepBesideMenus(BOOL keep)
{
    if (CZynContextMenuManager* menus = GetContextMenuManager())
        menus->m_bKeepActivePopup = keep;
}

CZynRibbonFloaty::CZynRibbonFloaty()
{
    // The pointer is cleared before WM_CLOSE is sent, so GetCurrent already returns null while the
    // old one closes.
    if (CZynRibbonFloaty* before = std::exchange(m_pCurrent, nullptr); AfxGetSafeHwnd(before))
        before->SendMessage(WM_CLOSE);
    m_wndRibbonBar.m_bFloaty = TRUE;
    m_bNoAnimation = TRUE;
}

CZynRibbonFloaty::~CZynRibbonFloaty()
{
    // A newer toolbar may have registered itself by now, and its entry must stay.
    if (m_pCurrent == this)
        m_pCurrent = nullptr;
    if (m_bWithContextMenu)
        KeepBesideMenus(FALSE);
}

CZynRibbonFloaty* CZynRibbonFloaty::GetCurrent()
{
    return AfxGetSafeHwnd(m_pCurrent) ? m_pCurrent : nullptr;
}

BOOL CZynRibbonFloaty::ShowAt(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, CPoint screen,
                              BOOL withContextMenu)
{
    CWnd* owner = AfxGetSafeHwnd(bar) ? bar->GetOwnerWindow() : nullptr;
    // The object deletes itself here, so it must come from new, and the caller must not touch it
    // after FALSE.
    if (!AfxGetSafeHwnd(owner) || elements.IsEmpty()) {
        delete this;
        return FALSE;
    }
    KeepAlive keep(this);
    // Set before Create, because OnCreate reads it to decide whether the timer starts.
    m_bWithContextMenu = withContextMenu;
    m_wndRibbonBar.AddElements(bar, elements, CZynBaseRibbonElement::CompactRow, FALSE, bar->IsSimplifiedMode());
    m_pCurrent = this;
    if (!Create(owner, screen.x, screen.y, nullptr) || !m_hWnd)
        return FALSE;
    // Above the selection, which it must not cover.
    const int gap = CZynCommonTools::ScaleByDpi(8, this);
    const CRect work = CZynCommonTools::GetMonitorRectFromPoint(screen);
    const CSize size = GetFinalSize();
    const int x = CZynCommonTools::IsWindowRTL(owner) ? screen.x - size.cx : screen.x; // on the side of a menu
    // With the point at y = 300, a height of 60 and a gap of 8, the top is at 232. The inner max
    // keeps the upper bound from falling below the lower one when the toolbar is wider than the
    // work area.
    CPoint corner(std::clamp<int>(x, work.left, std::max<int>(work.left, work.right - size.cx)),
                  screen.y - gap - size.cy);
    // At y = 40 the top would be 40 - 8 - 60 = -28. With a work area from 0 it goes to 40 + 24 =
    // 64 instead.
    if (corner.y < work.top)
        corner.y = screen.y + 3 * gap;
    SetWindowPos(nullptr, corner.x, corner.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    RepositionShadowWnd();
    if (m_bWithContextMenu)
        KeepBesideMenus(TRUE);
    else if (UpdateTransparency())
        ApplyTransparency();
    return m_hWnd != nullptr;
}

int CZynRibbonFloaty::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynRibbonPanelMenu::OnCreate(createStruct) == -1)
        return -1;
    if (!m_bWithContextMenu)
        SetTimer(FadeTimer, 100, nullptr);
    return 0;
}

void CZynRibbonFloaty::CloseContextMenu()
{
    CZynPopupMenu* menu = FindMenuWithCompanionWnd();
    if (!menu)
        return;
    // This comes before LeaveContextMenu, whose UpdateTransparency may post WM_CLOSE if another
    // menu is the active one.
    SetActiveMenu(this);
    LeaveContextMenu();
    menu->SendMessage(WM_CLOSE);
}

void CZynRibbonFloaty::LeaveContextMenu()
{
    // The exchange makes a second call do nothing, so the timer and the menu setting change once.
    if (!std::exchange(m_bWithContextMenu, FALSE))
        return;
    KeepBesideMenus(FALSE);
    if (!m_hWnd)
        return;
    SetTimer(FadeTimer, 100, nullptr);
    if (UpdateTransparency())
        ApplyTransparency();
}

void CZynRibbonFloaty::OnTimer(UINT_PTR idEvent)
{
    if (idEvent != FadeTimer) {
        CZynRibbonPanelMenu::OnTimer(idEvent);
        return;
    }
    // While something is dropped down the mouse may be far away on it. The flag set here keeps the
    // distance test from closing the toolbar right after that has closed.
    CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    if (m_bWithContextMenu)
        KillTimer(FadeTimer);
    else if (panel && panel->GetDroppedDown())
        m_bKeepOpaque = TRUE;
    else if (UpdateTransparency())
        ApplyTransparency();
}

void CZynRibbonFloaty::ApplyTransparency()
{
    ModifyStyleEx(0, WS_EX_LAYERED);
    ::SetLayeredWindowAttributes(m_hWnd, 0, m_nAlpha, LWA_ALPHA);
    SetShadowAlpha(m_nAlpha);
}

BOOL CZynRibbonFloaty::UpdateTransparency()
{
    CRect window;
    GetWindowRect(window);
    CPoint cursor;
    GetCursorPos(&cursor);
    const BOOL inside = window.PtInRect(cursor);
    BYTE alpha = 255;
    CZynRibbonPanel* panel = m_wndRibbonBar.GetPanel();
    // What a click elsewhere has left lit doesn't hold it.
    const BOOL isUsed =
        panel && (inside || GetActiveMenu() == this) && (panel->GetHighlighted() || panel->GetPressed());
    if (isUsed || (panel && panel->GetDroppedDown())) {
        m_bKeepOpaque = m_bKeepOpaque && !inside;
    } else if (GetActiveMenu() != this) {
        PostMessage(WM_CLOSE);
        return FALSE;
    } else if (inside) {
        m_bMouseWasInside = TRUE;
        m_bKeepOpaque = FALSE;
    } else if (!m_bKeepOpaque) {
        // The distance is the larger of the two gaps to the window. At 30 pixels, a mouse that has
        // not been inside gets 30 / 11 = 2, alpha 50; one that has gets 30 / 22 = 1, alpha 100.
        // From three steps on alpha is 0, though the window stays open up to 44 or 176 pixels.
        const int dx = std::max({int(window.left - cursor.x), int(cursor.x - window.right), 0});
        const int dy = std::max({int(window.top - cursor.y), int(cursor.y - window.bottom), 0});
        const int distance = std::max(dx, dy), step = m_bMouseWasInside ? 22 : 11;
        if (distance > (m_bMouseWasInside ? 176 : 44)) {
            PostMessage(WM_CLOSE);
            return FALSE;
        }
        constexpr BYTE alphas[] = {200, 100, 50};
        alpha = distance / step < int(std::size(alphas)) ? alphas[distance / step] : BYTE(0);
    }
    return std::exchange(m_nAlpha, alpha) != alpha;
}

HRESULT CZynRibbonFloaty::get_accName(VARIANT child, BSTR* name)
{
    if (!name || child.vt != VT_I4 || child.lVal != CHILDID_SELF)
        return CZynRibbonPanelMenu::get_accName(child, name);
    *name = CString(u"RibbonMiniToolbar").AllocSysString();
    return S_OK;
}
