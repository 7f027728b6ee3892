// What the ribbon's popups have besides their elements: scroll bars, tooltips, a context menu, and their answers to
// screen readers.

#include "app/ZynContextMenuManager.h"
#include "controls/ZynToolTipCtrl.h"
#include "controls/ZynTooltipFactory.h"
#include "core/AccessibleParts.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ToolTipRelay.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPaletteButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

// --- Scrolling

BOOL CZynRibbonPanelMenuBar::ScrollBy(CZynScrollBar& bar, UINT sbCode, UINT pos, BOOL horizontal)
{
    // Each way of scrolling ends here: the code becomes a position, which is clamped, given to the
    // bar and then to OnScrollTo. FALSE means that nothing moved, and callers use that to stop or
    // to show that the end is reached.
    SCROLLINFO info{};
    info.cbSize = sizeof info;
    info.fMask = SIF_ALL;
    // A range that exceeds the page by less than 2 counts as nothing to scroll: nMax 100 with a
    // page of 99 leaves 1 and is refused.
    if (!bar.GetScrollInfo(&info, SIF_ALL) || info.nMax - int(info.nPage) < 2)
        return FALSE;
    // A gallery moves by whole rows. The minimum of 1 keeps a line step from being zero when the
    // row height is.
    const int line = m_pPanel && m_pPanel->m_pGallery ? std::max<int>(m_pPanel->m_pGallery->GetMenuRowHeight(), 1)
                                                      : CZynCommonTools::GetTextHeight(this);
    int position = info.nPos;
    switch (sbCode) {
    case SB_LINEUP: position -= line; break;
    case SB_LINEDOWN: position += line; break;
    case SB_PAGEUP: position -= int(info.nPage); break;
    case SB_PAGEDOWN: position += int(info.nPage); break;
    case SB_THUMBPOSITION:
    // The vertical position is read from nTrackPos, as the one in a scroll message has only 16
    // bits. The horizontal one comes from pos, where OnGesturePan puts a position that no thumb
    // was dragged to.
    case SB_THUMBTRACK: position = horizontal ? int(pos) : info.nTrackPos; break;
    case SB_TOP: position = 0; break;
    case SB_BOTTOM: position = info.nMax; break;
    default: return FALSE;
    }
    // The steps above may overshoot. With nMax 300, a page of 100 and position 180, a page down
    // gives 280 and is cut to 200; SB_BOTTOM ends at 200 in the same way.
    position = std::clamp(position, 0, std::max(info.nMax - int(info.nPage), 0));
    if (position == info.nPos)
        return FALSE;
    bar.SetScrollPos(position);
    OnScrollTo(position, horizontal);
    PopTooltip();
    // Painted at once, so that each step shows when ScrollLines calls this several times in a row.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
    return TRUE;
}

// Only the vertical position has an effect here. An override has to handle the horizontal one, and
// anything else that is not a panel's palette.
void CZynRibbonPanelMenuBar::OnScrollTo(int position, BOOL horizontal)
{
    if (!horizontal && m_pPanel)
        m_pPanel->ScrollPalette(position, FALSE);
}

// With -3 this makes three steps up and stops early at the end of the range. The result tells
// whether a bar is visible, not whether anything moved, so it is TRUE at the end of the range,
// too.
BOOL CZynRibbonPanelMenuBar::ScrollLines(int lines)
{
    if (!AfxGetSafeHwnd(&m_wndVertScroll) || !m_wndVertScroll.IsWindowVisible())
        return FALSE;
    for (int i = std::abs(lines); i > 0; i--)
        if (!ScrollBy(m_wndVertScroll, lines < 0 ? SB_LINEUP : SB_LINEDOWN, 0, FALSE))
            break;
    return TRUE;
}

int CZynRibbonPanelMenuBar::GetWheelLines(short delta)
{
    // Windows gives a positive delta for a wheel turned away from the user, while ScrollLines
    // takes negative lines as up, hence the minus.
    return -CZynCommonTools::NormalizeWheelDelta(int(delta), TRUE);
}

void CZynRibbonPanelMenuBar::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    // The handle is compared because scroll bars inside elements may send the same message; theirs
    // go to the base class.
    if (HasScrollBars() && scrollBar && scrollBar->m_hWnd == AfxGetSafeHwnd(&m_wndVertScroll))
        ScrollBy(m_wndVertScroll, sbCode, pos, FALSE);
    else
        CZynPopupMenuBar::OnVScroll(sbCode, pos, scrollBar);
}

void CZynRibbonPanelMenuBar::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    if (IsBackstageView() && scrollBar && scrollBar->m_hWnd == AfxGetSafeHwnd(&m_wndHorzScroll))
        ScrollBy(m_wndHorzScroll, sbCode, pos, TRUE);
    else
        CZynPopupMenuBar::OnHScroll(sbCode, pos, scrollBar);
}

BOOL CZynRibbonPanelMenuBar::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    // While another popup is the active one, such as an open submenu, this one must not scroll
    // beneath it.
    if (CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu(); active && active != GetPopupMenu())
        return FALSE;
    // Start minus end, so the content follows the finger: a pan from y 200 to y 170 gives 30 and
    // scrolls down. If both directions are equally long, the vertical one wins.
    const CSize distance = fromPoint - toPoint;
    const BOOL horizontal = std::abs(distance.cx) > std::abs(distance.cy);
    CZynScrollBar& bar = horizontal ? m_wndHorzScroll : m_wndVertScroll;
    if (!AfxGetSafeHwnd(&bar) || !bar.IsWindowVisible())
        return FALSE;
    const int way = horizontal ? distance.cx : distance.cy;
    // Sideways the content moves by the distance itself: position 40 and a way of 25 give 65. The
    // lower limit of 0 keeps a negative number from becoming a huge UINT. Vertically each call
    // moves one line, however long the way.
    const BOOL moved = horizontal ? ScrollBy(bar, SB_THUMBTRACK, UINT(std::max(bar.GetScrollPos() + way, 0)), TRUE)
                                  : way && ScrollBy(bar, way < 0 ? SB_LINEUP : SB_LINEDOWN, 0, FALSE);
    // At the end of the range the pan is reported as going too far, by one text height and with
    // the sign opposite to the way: 30 downwards gives a negative cy.
    if (!moved && way)
        (horizontal ? overPanSize.cx : overPanSize.cy) = CZynCommonTools::GetTextHeight(this) * (way < 0 ? 1 : -1);
    return TRUE;
}

// What shows through a scroll bar without a track.
LRESULT CZynRibbonPanelMenuBar::OnEraseScrollBar(WPARAM, LPARAM lParam)
{
    auto* info = reinterpret_cast<CZynScrollBarDrawInfo*>(lParam);
    if (!info || !info->pDC)
        return FALSE;
    CZynVisualManager* look = CZynVisualManager::GetInstance();
    if (IsBackstageView()) {
        look->FillPropertySheetBackground(info->pDC, this, info->rect);
        // In a dark theme the thumb takes the text colour of dialogs; otherwise the colour that
        // came with the message stays.
        if (look->IsDarkTheme())
            info->clrCompactThumb = look->GetDialogTextColor(this);
    } else {
        look->DrawBarBackground(info->pDC, this, info->rect, info->rect, FALSE);
    }
    return TRUE;
}

// --- Tooltips

void CZynRibbonPanelMenuBar::CreateToolTip()
{
    CZynTooltipFactory::CreateToolTip(m_pToolTip, this, CZynTooltipFactory::Ribbons);
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    m_pToolTip->SetMaxTipWidth(CZynCommonTools::ScaleByDpi(640, this));
    CRect client;
    GetClientRect(client);
    // One tool with the number 1 covers the whole client area. Its text is asked for each time,
    // and OnNeedTipText finds the element under the cursor.
    m_pToolTip->AddTool(this, LPSTR_TEXTCALLBACKW, client, 1);
}

void CZynRibbonPanelMenuBar::OnSize(UINT type, int cx, int cy)
{
    CZynPopupMenuBar::OnSize(type, cx, cy);
    // The tool keeps the rectangle that it was added with, so it has to be resized under the same
    // number 1; otherwise elements in a grown area would get no tooltip.
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->SetToolRect(this, 1, CRect(0, 0, cx, cy));
}

LRESULT CZynRibbonPanelMenuBar::OnUpdateToolTips(WPARAM wParam, LPARAM)
{
    if (wParam & CZynTooltipFactory::Ribbons)
        CreateToolTip();
    return 0;
}

BOOL CZynRibbonPanelMenuBar::OnNeedTipText(UINT, NMHDR* header, LRESULT* result)
{
    if (!m_pToolTip || header->hwndFrom != m_pToolTip->GetSafeHwnd())
        return FALSE;
    CZynPopupMenu* popup = GetPopupMenu();
    CZynPopupMenu* active = CZynPopupMenu::GetActiveMenu();
    // Tooltips stay allowed while the parent popup is the active one; any other active menu
    // suppresses them.
    const BOOL covered = active && active != popup && !(popup && active == popup->GetParentPopupMenu());
    // TRUE without a text ends the handling of the message, and the control shows nothing.
    if (covered || !m_pRibbonBar || !m_pRibbonBar->AreToolTipsEnabled())
        return TRUE;
    CPoint cursor;
    GetCursorPos(&cursor);
    ScreenToClient(&cursor);
    CZynBaseRibbonElement* element = HitTestElement(cursor);
    if (!element || (element->HasMenu() && IsMainPanel()))
        return TRUE;
    static CString text; // the control reads it after this returns
    text = element->GetToolTipText();
    if (text.IsEmpty())
        return TRUE;

    CPoint place(-1, -1);
    if (!m_bDropDown && !IsMainPanel() && !element->GetOriginal() && popup) { // below all that it may explain
        CRect window;
        popup->GetWindowRect(window);
        // The element gives the left edge and the popup the height: with a bottom of 500 in screen
        // coordinates, the tooltip goes to y 501.
        place = element->GetRect().TopLeft();
        ClientToScreen(&place);
        place.y = window.bottom + 1;
    }
    m_pRibbonBar->SetToolTipFooterCommand(element);
    m_pRibbonBar->OnPrepareToolTip(m_pToolTip, element, place);
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = const_cast<LPWSTR>(LPCTSTR(text));
    *result = 0;
    return TRUE;
}

// --- Context menu

BOOL CZynRibbonPanelMenuBar::MayShowContextMenu() const
{
    // A floating bar has a context menu only with the look of the quick access menu. While the
    // left button is down, a press or a drag is still under way, so none is shown.
    if (!AfxGetSafeHwnd(m_pRibbonBar) || !m_bContextMenuAllowed || IsBackstageView() ||
        (m_bFloaty && !m_bQATMenuLook) || GetKeyState(VK_LBUTTON) < 0)
        return FALSE;
    const CZynPopupMenu* popup = GetPopupMenu();
    const CZynBaseRibbonElement* opener = popup ? popup->GetParentRibbonElement() : nullptr;
    // A popup without an opening element may show one; a popup opened from the caption or from an
    // element with a row mode may not.
    return !opener || !(opener->IsCaptionButton() || opener->m_nPanelRowMode != CZynBaseRibbonElement::NoRow);
}

void CZynRibbonPanelMenuBar::OnContextMenu(CWnd*, CPoint point)
{
    if (!MayShowContextMenu())
        return;
    // Neither a repeating button nor a submenu waiting to open may act while the context menu is
    // up.
    KillTimer(TimerRepeat);
    KillOpenTimer();
    CZynBaseRibbonElement* element = nullptr;
    // Windows sends (-1, -1) when the menu is asked for by the keyboard. Then the focused or
    // highlighted element gives the place, or the client corner if there is none.
    if (point == CPoint(-1, -1)) {
        element = m_pCategory ? m_pCategory->GetFocused() : m_pPanel->GetHighlighted();
        point = element ? element->GetRect().TopLeft() : CPoint(0, 0);
        ClientToScreen(&point);
    } else {
        CPoint client = point;
        ScreenToClient(&client);
        element = HitTestElement(client);
    }
    // Closing the submenu may destroy this window or the element. The handle is therefore copied
    // to a local and the element held weakly, and both are checked before any member is used
    // again.
    const HWND hwnd = m_hWnd;
    const WeakRef<CZynBaseRibbonElement> target(element);
    if (CZynRibbonButton* dropped = GetDroppedDown())
        dropped->ClosePopupMenu();
    if (IsWindow(hwnd) && target)
        m_pRibbonBar->OnShowRibbonContextMenu(this, point.x, point.y, target);
}

// --- Windows that elements have

BOOL CZynRibbonPanelMenuBar::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const HWND control = HWND(lParam);
    // A zero lParam means a menu or an accelerator, not a control.
    if (!control)
        return CZynPopupMenuBar::OnCommand(wParam, lParam);
    if (ReflectLastMsg(control))
        return TRUE;
    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    return ribbon::HoldsWindow(elements, control) || // its number is no command
           CZynPopupMenuBar::OnCommand(wParam, lParam);
}

BOOL CZynRibbonPanelMenuBar::PreTranslateMessage(MSG* msg)
{
    if (msg->message == WM_KEYDOWN && msg->wParam == VK_TAB && OnKey(VK_TAB))
        return TRUE;
    // A click elsewhere may end editing in an element; one on the vertical scroll bar leaves the
    // edit alone.
    if (msg->message == WM_LBUTTONDOWN && msg->hwnd != AfxGetSafeHwnd(&m_wndVertScroll)) {
        CZynRibbonElementArray elements;
        GetVisibleElements(elements);
        ribbon::LeaveEditOnClick(elements, msg);
    }
    ribbon::RelayToToolTip(m_pToolTip, this, msg);
    return CZynBaseToolBar::PreTranslateMessage(msg);
}

// --- Screen readers

LONG CZynRibbonPanelMenuBar::GetAccChildCount()
{
    // Bars are counted once their windows exist, even while hidden. Five elements and a vertical
    // bar give 6.
    return GetVisibleElementCount() + (AfxGetSafeHwnd(&m_wndVertScroll) != nullptr) +
           (AfxGetSafeHwnd(&m_wndHorzScroll) != nullptr);
}

HRESULT CZynRibbonPanelMenuBar::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject || child.vt != VT_I4)
        return E_INVALIDARG;
    *childObject = nullptr;
    // S_FALSE without an object tells the reader that the child is a simple element, to be asked
    // for through this object by its number.
    return S_FALSE;
}

HRESULT CZynRibbonPanelMenuBar::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!m_hWnd)
        return S_FALSE;
    for (CZynScrollBar* bar : {&m_wndVertScroll, &m_wndHorzScroll}) {
        CRect rect(0, 0, 0, 0);
        // A hidden or uncreated bar keeps the empty rectangle, which contains no point, so the
        // loop passes on to the next.
        if (AfxGetSafeHwnd(bar) && bar->IsWindowVisible())
            bar->GetWindowRect(rect);
        IDispatch* object = nullptr;
        if (!rect.PtInRect(CPoint(x, y)) || AnswerWindow(bar->m_hWnd, &object) != S_OK)
            continue;
        child->vt = VT_DISPATCH;
        child->pdispVal = object;
        return S_OK;
    }
    CPoint point(x, y);
    ScreenToClient(&point);
    CZynBaseRibbonElement* element = HitTestElement(point);
    if (!element)
        return S_FALSE;
    element->SetAccData(this, m_accData);
    child->vt = VT_I4;
    // Children count from 1, so index 2 becomes 3. An element that is not in the list has index -1
    // and is reported as child 1.
    child->lVal = std::max(GetVisibleElementIndex(element), 0) + 1;
    return S_OK;
}

BOOL CZynRibbonPanelMenuBar::OnSetAccData(long child)
{
    // Cleared first, so that a number out of range, such as 0 or that of a scroll bar, leaves no
    // data of the previous child behind.
    m_accData = CZynAccessibilityData();
    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    return child >= 1 && child <= elements.GetSize() && elements[child - 1]->SetAccData(this, m_accData);
}

int CZynRibbonPanelMenuBar::GetVisibleElementIndex(const CZynBaseRibbonElement* element) const
{
    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    for (int i = 0; i < elements.GetSize(); i++)
        if (elements[i] == element)
            return i;
    return -1;
}
