/*
 * Shows whether the ribbon is minimized and, on a click, either opens the bar's menu of display
 * options or toggles the minimized state. OpensMenu decides between the two, and the tooltip,
 * glyph and size follow its answer. The button also works without a bar, but then a click does
 * nothing.
 */
#include "ribbon/ZynRibbonMinimizeButton.h"

#include "app/ZynKeyboardManager.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonMinimizeButton, CZynRibbonButton)

CZynRibbonMinimizeButton::CZynRibbonMinimizeButton(CZynRibbonBar* bar) : m_pBar(bar)
{
    m_nID = UINT(-1);
    m_bLoadToolTip = FALSE;
    m_pRibbonBar = bar;
    // Placement 0, or no bar, puts it in the tab row; with another placement IsPin is true.
    m_bTabRowElement = !bar || bar->GetMinimizeButtonPlacement() == 0;
    if (bar)
        SetMinimized(bar->IsMinimized());
}

BOOL CZynRibbonMinimizeButton::OpensMenu() const
{
    return m_pBar && m_pBar->GetDisplayOptions();
}

void CZynRibbonMinimizeButton::SetMinimized(BOOL minimized)
{
    if (OpensMenu()) {
        m_strToolTip = LoadRibbonText(IDS_ZYN_DISPLAY_OPTIONS);
        return;
    }
    m_strToolTip = LoadRibbonText(minimized ? IDS_ZYN_PIN_RIBBON : IDS_ZYN_MINIMIZE_RIBBON);
    m_strToolTip += u" (Ctrl+F1)";
}

int CZynRibbonMinimizeButton::GetGlyph(BOOL minimized) const
{
    if (OpensMenu())
        return CZynGlyphImages::ChevronDown;
    if (!minimized)
        return CZynGlyphImages::ChevronUp;
    // Minimized, a pin shows the unpinned glyph and a button in the tab row a chevron down.
    return IsPin() ? CZynGlyphImages::Unpinned : CZynGlyphImages::ChevronDown;
}

CSize CZynRibbonMinimizeButton::GetSize(CDC* dc)
{
    // OnClick ignores a toggle in auto-hide mode, so the button takes no room there unless it
    // opens the menu.
    if (m_pBar && m_pBar->IsAutoHideModeOn() && !OpensMenu())
        return CSize(0, 0);
    return IsHiddenByCustomization() ? CSize(0, 0) : CZynRibbonButton::GetSize(dc);
}

CSize CZynRibbonMinimizeButton::GetImageSize(BOOL)
{
    return Theme().GetRibbonMinimizeButtonSize(CZynGlyphImages::GetSize());
}

void CZynRibbonMinimizeButton::DrawImage(CDC* dc, BOOL, CRect rect)
{
    Theme().DrawRibbonMinimizeButton(dc, this, rect);
}

void CZynRibbonMinimizeButton::OnMouseMoveOver(CPoint point)
{
    if (!IsPin()) {
        CZynRibbonButton::OnMouseMoveOver(point);
        return;
    }
    BOOL hot = m_rect.PtInRect(point);
    if (std::exchange(m_bHighlighted, hot) != hot)
        Redraw();
}

// By keyboard, and for screen readers: it has no command of its own.
BOOL CZynRibbonMinimizeButton::SendCommand(BOOL)
{
    OnClick(m_rect.TopLeft());
    return TRUE;
}

void CZynRibbonMinimizeButton::OnClick(CPoint)
{
    if (!m_pBar)
        return;
    if (OpensMenu()) {
        CWnd* host = GetParentWnd();
        BOOL rtl = CZynCommonTools::IsWindowRTL(host);
        CPoint corner(rtl ? m_rect.right : m_rect.left, m_rect.bottom + 1);
        host->ClientToScreen(&corner);
        // The bar or this button can be gone once the menu returns. The guard is therefore asked
        // first, then the bar through the local pointer, and no member is touched before both have
        // answered.
        CZynWindowGuard window(m_pBar);
        m_bDroppedDown = TRUE;
        Redraw();
        CZynRibbonBar* bar = m_pBar;
        bar->OnShowDisplayOptionsMenu(host, corner.x, corner.y, this);
        if (!window.IsAlive() || bar->GetMinimizeButton() != this)
            return;
        m_bDroppedDown = FALSE;
        Redraw();
    } else if (!m_pBar->IsAutoHideModeOn()) {
        CZynRibbonBar* bar = m_pBar;
        // Asked before the toggle, and the bar is held in a local, so nothing after ToggleMinimize
        // reads a member of this button.
        BOOL inPopup = CZynCommonTools::IsInActivePopupMenu(GetParentWnd());
        bar->ToggleMinimize();
        if (inPopup)
            CZynPopupMenu::CloseAllMenus();
    }
}

HRESULT CZynRibbonMinimizeButton::get_accParent(IDispatch** parent)
{
    return m_bTabRowElement || !m_pBar ? CZynRibbonButton::get_accParent(parent)
                                       : ribbon::AnswerObject(m_pBar->GetActiveCategory(), parent);
}
