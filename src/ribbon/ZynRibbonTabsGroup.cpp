/*
 * Presents the tabs of the visible categories to screen readers as one group, with the caption
 * elements as one more child at the end if the bar has any. SetTabs collects the tabs and has to
 * run after they have been given their rectangles, since a tab with an empty one is left out.
 * Child ids count from 1 in the order of the array, with the caption elements after the last tab;
 * counting, hit testing and OnSetAccData have to agree on this.
 */
#include "ribbon/ZynRibbonTabsGroup.h"

#include "core/AccessibleChildren.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"

IMPLEMENT_DYNCREATE(CZynRibbonTabsGroup, CZynRibbonButtonsGroup)

CZynRibbonTabsGroup::CZynRibbonTabsGroup()
{
    m_bDisabledInBackstage = FALSE;
}

CZynRibbonTabsGroup::~CZynRibbonTabsGroup()
{
    // This can't wait for the base class: its destructor runs after this one and would still find
    // the tabs in the array.
    m_arItems.RemoveAll(); // they belong to their categories
}

CWnd* CZynRibbonTabsGroup::GetBarWindow() const
{
    return AfxGetSafeHwnd(m_pRibbonBar) ? m_pRibbonBar : nullptr;
}

void CZynRibbonTabsGroup::SetTabs(const CArray<CZynRibbonCategory*, CZynRibbonCategory*>& categories)
{
    // Rebuilding shifts the child ids: when the first of three tabs is hidden, the second becomes
    // child 1.
    m_arItems.RemoveAll();
    for (int i = 0; i < categories.GetSize(); ++i) {
        CZynRibbonCategory* category = categories[i];
        if (category && category->IsVisible() && !category->IsHiddenInAppMode() &&
            !category->GetTab().GetRect().IsRectEmpty())
            m_arItems.Add(&category->GetTab());
    }
}

BOOL CZynRibbonTabsGroup::HasTabElements() const
{
    return GetBarWindow() && m_pRibbonBar->GetCaptionElements().GetCount() > 0;
}

HRESULT CZynRibbonTabsGroup::get_accParent(IDispatch** parent)
{
    return parent ? ribbon::AnswerWindow(AfxGetSafeHwnd(m_pRibbonBar), parent) : E_INVALIDARG;
}

LONG CZynRibbonTabsGroup::GetAccChildCount()
{
    // Five tabs and caption elements make 6 children; without a bar window there are none.
    return GetBarWindow() ? GetCount() + (HasTabElements() ? 1 : 0) : 0;
}

HRESULT CZynRibbonTabsGroup::get_accDefaultAction(VARIANT child, BSTR* action)
{
    if (!action)
        return E_INVALIDARG;
    // OnSetAccData fills m_accData, from which the answer is then read, so it has to succeed
    // first.
    if (child.vt != VT_I4 || child.lVal <= 0 || !OnSetAccData(child.lVal))
        return S_FALSE;
    return Answer(action, m_accData.m_strDefaultAction);
}

HRESULT CZynRibbonTabsGroup::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    end->vt = VT_EMPTY;
    if (!GetBarWindow())
        return S_FALSE;
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS))
        return ribbon::AnswerObject(m_pRibbonBar->GetMainButton(), end);
    if (start.lVal == CHILDID_SELF && (direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT)) // the page below
        return ribbon::AnswerObject(m_pRibbonBar->GetActiveCategory(), end);
    return StepToChild(direction, start.lVal, GetAccChildCount(), end);
}

HRESULT CZynRibbonTabsGroup::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    child->vt = VT_EMPTY;
    if (!GetBarWindow())
        return S_FALSE;
    CPoint point(x, y);
    // The rectangles are in the bar's client coordinates, the point comes in screen coordinates.
    m_pRibbonBar->ScreenToClient(&point);
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    // The caption elements are tested first, and a hit there ends the loop below before it starts.
    // A point on no child still answers S_OK, with the group itself.
    if (HasTabElements() && m_pRibbonBar->GetCaptionElements().GetRect().PtInRect(point))
        child->lVal = GetCount() + 1;
    for (int i = 0; child->lVal == CHILDID_SELF && i < GetCount(); ++i)
        if (m_arItems[i]->GetRect().PtInRect(point))
            child->lVal = i + 1;
    if (child->lVal != CHILDID_SELF)
        OnSetAccData(child->lVal);
    return S_OK;
}

HRESULT CZynRibbonTabsGroup::accDoDefaultAction(VARIANT child)
{
    if (child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal == CHILDID_SELF)
        return S_FALSE;
    CZynBaseRibbonElement* tab = GetButton(child.lVal - 1);
    if (!tab)
        return E_INVALIDARG;
    tab->DoDefaultAction();
    return S_OK;
}

BOOL CZynRibbonTabsGroup::OnSetAccData(LONG child)
{
    // Cleared first, so that a failure doesn't leave the data of the child asked for before.
    m_accData = CZynAccessibilityData();
    if (!GetBarWindow())
        return FALSE;
    if (child == GetCount() + 1 && HasTabElements())
        return m_pRibbonBar->GetCaptionElements().SetAccData(m_pRibbonBar, m_accData);
    CZynBaseRibbonElement* tab = GetButton(child - 1);
    return tab && tab->SetAccData(m_pRibbonBar, m_accData);
}

BOOL CZynRibbonTabsGroup::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    data = CZynAccessibilityData();
    if (!GetAccTestingName(data.m_strName)) {
        data.m_strName = u"Ribbon Tabs";
        ReplaceShortcutText(data.m_strName, FALSE, TRUE);
    }
    data.m_nRole = ROLE_SYSTEM_GROUPING;
    // A group without a place is reported as invisible and gets no rectangle; otherwise the
    // rectangle is given in screen coordinates.
    if (m_rect.IsRectEmpty())
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    else if (CWnd* window = GetBarWindow()) {
        data.m_rect = m_rect;
        window->ClientToScreen(&data.m_rect);
    }
    return TRUE;
}
