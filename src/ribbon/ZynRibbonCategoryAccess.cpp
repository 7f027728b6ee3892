// A category under the keyboard and for screen readers.

#include "core/AccessibleChildren.h"
#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMinimizeButton.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "ribbon/ZynRibbonTabsGroup.h"

// --- Keyboard

void CZynRibbonCategory::GetVisibleElements(CZynRibbonElementArray& elements)
{
    // The order of this list matters: without a focus OnKey starts at its first element that can
    // take one, and MoveFocus reports positions in it. Hence the panels come as the user has put
    // them, and the buttons last.
    Panels panels;
    GetPanelsInOrder(panels);
    for (int i = 0; i < panels.GetSize(); ++i)
        panels[i]->CollectVisible(elements, TRUE);
    // In simplified mode this button opens a menu instead of scrolling, so the keyboard has to be
    // able to stop on it.
    if (m_bSimplified)
        m_btnScrollRight.CollectVisible(elements);
    if (m_pMinimizeButton)
        elements.Add(m_pMinimizeButton);
}

CZynBaseRibbonElement* CZynRibbonCategory::GetFirstVisibleElement()
{
    // Goes back by the whole offset at once; a page scrolled by 120 is asked to move 120 to the
    // left. The rectangles below are read only after that.
    if (m_nScrollOffset > 0)
        ScrollHorizontally(TRUE, m_nScrollOffset);
    Panels panels;
    GetPanelsInOrder(panels);
    // Panels with an empty rectangle take no room and are passed over. A collapsed panel answers
    // with its default button, which stands for its elements.
    for (int i = 0; i < panels.GetSize(); ++i)
        if (!panels[i]->GetRect().IsRectEmpty())
            return panels[i]->IsCollapsed() ? &panels[i]->GetDefaultButton() : panels[i]->GetFirstVisibleElement();
    return nullptr;
}

CZynBaseRibbonElement* CZynRibbonCategory::GetLastVisibleElement()
{
    // Scrolls step by step to the right end. A step that reports FALSE ends the loop too, so a
    // page that can't move doesn't hold it.
    while (CanScroll(FALSE) && ScrollHorizontally(FALSE))
        ;
    Panels panels;
    GetPanelsInOrder(panels);
    for (int i = int(panels.GetSize()) - 1; i >= 0; --i)
        if (!panels[i]->GetRect().IsRectEmpty())
            return panels[i]->IsCollapsed() ? &panels[i]->GetDefaultButton() : panels[i]->GetLastVisibleElement();
    return nullptr;
}

// TRUE means that the key is used up; FALSE leaves it to the caller. Tab goes straight to moving
// the focus, while an arrow is first offered to the focused element, which may need it for itself.
BOOL CZynRibbonCategory::OnKey(UINT key)
{
    CZynBaseRibbonElement* focused = GetFocused();
    switch (key) {
    case VK_TAB: break;
    case VK_RETURN:
    case VK_SPACE:
        if (!focused)
            return FALSE;
        if (focused != &m_btnScrollRight) {
            focused->OnKeyTipPressed(FALSE);
            return TRUE;
        }
        if (m_pRibbonBar) // it has no command, but a menu
            m_pRibbonBar->HideKeyTips();
        // Home is sent only if the menu's window really exists after the tick, so that the
        // keyboard starts at its first entry.
        if (m_btnScrollRight.OnRepeatTick() && AfxGetSafeHwnd(m_btnScrollRight.GetPopupMenu()))
            m_btnScrollRight.GetPopupMenu()->SendMessage(WM_KEYDOWN, VK_HOME);
        return TRUE;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN:
        if (focused && focused->OnProcessKey(key))
            return TRUE;
        break;
    default: return FALSE;
    }

    CZynRibbonElementArray elements;
    GetVisibleElements(elements);
    if (elements.IsEmpty())
        return FALSE;

    CZynBaseRibbonElement* next = nullptr;
    if (!focused) {
        for (int i = 0; !next && i < elements.GetSize(); ++i)
            if (CZynRibbonBar::CanTakeFocus(elements[i]))
                next = elements[i];
    } else {
        // The search reports through this whether the page must move: -1 is one step left, 1 one
        // step right, and any other value jumps to an end, so 2 gives the last element and -2 the
        // first. In simplified mode it is told that neither direction can scroll.
        int scroll = 0;
        next = CZynRibbonBar::FindNextFocusElement(key, elements, m_rect, focused, CanScroll(TRUE) && !m_bSimplified,
                                                   CanScroll(FALSE) && !m_bSimplified, scroll, TRUE);
        if (scroll == 1 || scroll == -1)
            ScrollHorizontally(scroll < 0);
        else if (scroll)
            next = scroll > 0 ? GetLastVisibleElement() : GetFirstVisibleElement();
    }
    // A move that ends where it began counts as used, and no focus calls are made.
    return next == focused || MoveFocus(focused, next, elements);
}

BOOL CZynRibbonCategory::MoveFocus(CZynBaseRibbonElement* from, CZynBaseRibbonElement* to,
                                   const CZynRibbonElementArray& elements)
{
    if (!to)
        return FALSE;
    // The focus calls below can destroy the category or either element, so each is tested again
    // before it is touched.
    const WeakRef<CZynRibbonCategory> self(this);
    const WeakRef<CZynBaseRibbonElement> old(from), next(to); // an edit that loses the focus may run its command
    m_pRibbonBar->HideKeyTips();
    if (old && old != next) {
        old->m_bFocused = old->m_bHighlighted = FALSE;
        old->OnSetFocus(FALSE);
        if (old)
            old->Redraw();
    }
    if (next) {
        next->m_bFocused = TRUE;
        next->OnSetFocus(TRUE);
    }
    // Members are read from here on, so the category must still be alive. The key has done its
    // work even if it isn't.
    if (!self || !next)
        return TRUE;
    next->Redraw();
    // The child number is the position in the list, from 1: the element at index 2 is reported as
    // 3. It counts elements, not panels as GetAccChildObject does.
    if (m_pPopup && SystemInfo().m_bAccessibilitySupport)
        for (int i = 0; i < elements.GetSize(); ++i)
            if (elements[i] == to)
                SystemInfo().NotifyWinEvent(EVENT_OBJECT_FOCUS, m_pPopup->GetSafeHwnd(), OBJID_CLIENT, i + 1);
    return TRUE;
}

// --- Screen readers

HRESULT CZynRibbonCategory::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    return ribbon::AnswerWindow(AfxGetSafeHwnd(m_pRibbonBar), parent);
}

LONG CZynRibbonCategory::GetAccChildCount()
{
    Panels panels;
    GetVisiblePanels(panels);
    // The 2 are the scroll buttons, counted whether or not they are shown. The sum must agree with
    // the numbering in GetAccChildObject.
    return LONG(panels.GetSize()) + 2 + (m_pMinimizeButton != nullptr);
}

// The visible panels, then the buttons; from 1.
CZynBaseAccessibleObject* CZynRibbonCategory::GetAccChildObject(LONG child)
{
    // With four visible panels, 1 to 4 are the panels, 5 and 6 the left and right scroll buttons,
    // and 7 the minimize button, or null if there is none. 0, the category itself, gives null as
    // well.
    Panels panels;
    GetVisiblePanels(panels);
    const LONG count = LONG(panels.GetSize());
    if (child < 1)
        return nullptr;
    if (child <= count)
        return panels[child - 1];
    if (child <= count + 2)
        return child == count + 1 ? &m_btnScrollLeft : &m_btnScrollRight;
    return child == count + 3 ? m_pMinimizeButton : nullptr;
}

HRESULT CZynRibbonCategory::get_accChild(VARIANT child, IDispatch** childObject)
{
    if (!childObject)
        return E_INVALIDARG;
    return ribbon::AnswerObject(child.vt == VT_I4 ? GetAccChildObject(child.lVal) : nullptr, childObject);
}

BOOL CZynRibbonCategory::SetAccData(CWnd*, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    if (!GetAccTestingName(data.m_strName))
        data.m_strName = GetDisplayName(FALSE, TRUE);
    data.m_nRole = ROLE_SYSTEM_TOOLBAR;
    data.m_strValue = u"Group";
    // The rectangle is kept in the bar's client coordinates, but screen readers expect the
    // screen's; without a window it can't be converted and stays at its default.
    if (m_pRibbonBar && m_pRibbonBar->GetSafeHwnd()) {
        data.m_rect = m_rect;
        m_pRibbonBar->ClientToScreen(&data.m_rect);
    }
    return TRUE;
}

BOOL CZynRibbonCategory::OnSetAccData(LONG child)
{
    // Cleared before the lookup, so that an unknown child doesn't leave the data of the one asked
    // for before.
    m_accData = CZynAccessibilityData();
    CZynBaseAccessibleObject* object = GetAccChildObject(child);
    return object && object->SetAccData(m_pRibbonBar, m_accData);
}

HRESULT CZynRibbonCategory::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    // The category itself has to be answered here, since OnSetAccData finds no object for 0.
    if (child.lVal == CHILDID_SELF)
        return ribbon::AnswerLocation(m_pRibbonBar, m_rect, left, top, width, height);
    if (!OnSetAccData(child.lVal))
        return S_FALSE;
    const CRect& rect = m_accData.m_rect;
    *left = rect.left;
    *top = rect.top;
    *width = rect.Width();
    *height = rect.Height();
    return S_OK;
}

HRESULT CZynRibbonCategory::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    // Set before the early returns, so the caller gets a valid empty answer from them.
    end->vt = VT_EMPTY;
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS))
        // the row of tabs stands before the page
        return m_pRibbonBar ? ribbon::AnswerObject(&m_pRibbonBar->GetTabsGroup(), end) : S_FALSE;
    Panels panels;
    GetVisiblePanels(panels);
    // Only the panels are counted here, not the buttons that GetAccChildCount adds.
    return StepToChild(direction, start.lVal, LONG(panels.GetSize()), end);
}

HRESULT CZynRibbonCategory::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!m_pRibbonBar || !m_pRibbonBar->GetSafeHwnd())
        return S_FALSE;
    CPoint point(x, y);
    m_pRibbonBar->ScreenToClient(&point);

    CZynBaseAccessibleObject* hit = nullptr;
    // The buttons are tried before the panels, so a button wins where it lies over one. The
    // minimize button may be null.
    for (CZynBaseRibbonElement* button :
         std::initializer_list<CZynBaseRibbonElement*>{m_pMinimizeButton, &m_btnScrollLeft, &m_btnScrollRight})
        if (!hit && button && button->GetRect().PtInRect(point))
            hit = button;
    if (!hit)
        hit = GetPanelFromPoint(point);
    if (!hit)
        return S_FALSE;
    hit->SetAccData(m_pRibbonBar, m_accData);
    return ribbon::AnswerObject(hit, child);
}
