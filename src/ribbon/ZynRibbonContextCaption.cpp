/*
 * Draws the caption above the tabs of a context and lets a click on it open the first of them. The
 * list of tabs isn't stored: CollectTabs asks the ribbon bar each time which shown categories
 * point back to this caption. Counting, the default action and the data for screen readers all
 * rest on that list, so their child numbers follow what is shown at the moment of the call.
 */
#include "ribbon/ZynRibbonContextCaption.h"

#include "app/ZynKeyboardManager.h"
#include "core/AccessibleChildren.h"
#include "core/ZynCommonTools.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonContextCaption, CZynRibbonButton)

CZynRibbonContextCaption::CZynRibbonContextCaption(LPCTSTR name, UINT contextID, int color)
    : m_nContextID(contextID), m_nContextColor(color)
{
    m_strText = name;
    m_bLoadToolTip = FALSE;
}

void CZynRibbonContextCaption::CollectTabs(CZynRibbonElementArray& tabs) const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Without a bar the loop does not run. Tabs are appended in the order of the categories, so
    // callers pass an empty array.
    for (int i = 0; bar && i < bar->GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = bar->GetCategory(i);
        if (category->m_pContextCaption == this && bar->IsCategoryShown(category))
            tabs.Add(&category->GetTab());
    }
}

int CZynRibbonContextCaption::GetVisibleTabCount() const
{
    CZynRibbonElementArray tabs;
    CollectTabs(tabs);
    return int(tabs.GetSize());
}

int CZynRibbonContextCaption::GetIndexInParent() const
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Screen readers count children from 1. The search ends at this caption or at the first null,
    // so a caption that stands third gives 3.
    int index = 1;
    const CZynBaseAccessibleObject* child = nullptr;
    while (bar && (child = bar->GetAccChildElement(index)) && child != this)
        ++index;
    return child ? index : -1;
}

void CZynRibbonContextCaption::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    COLORREF color = theme.DrawRibbonContextCaption(dc, this);
    // NoColor leaves the text color alone. In both cases old holds the color from before, so it
    // can be restored at the end.
    COLORREF old = color == NoColor ? dc->GetTextColor() : dc->SetTextColor(color);
    CString text = m_strText;
    ReplaceShortcutText(text);
    CRect rect = m_rect;
    // The margin covers both sides together: a cx of 10 takes 5 from each.
    rect.DeflateRect(theme.GetRibbonCaptionMargins().cx / 2, 0);
    theme.DrawRibbonContextCaptionText(dc, this, rect, text);
    dc->SetTextColor(old);
}

BOOL CZynRibbonContextCaption::ReplaceShortcutText(CString& text, BOOL description, BOOL accessible)
{
    return m_bReplaceShortcutText && CZynRibbonButton::ReplaceShortcutText(text, description, accessible);
}

BOOL CZynRibbonContextCaption::OnMouseButtonUp(CPoint)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    const CZynRibbonCategory* active = bar ? bar->GetActiveCategory() : nullptr;
    // A click does nothing while one of its tabs is active, unless the ribbon is minimized.
    if (!bar || (active && active->m_pContextCaption == this && !bar->IsMinimized()))
        return FALSE;
    for (int i = 0; i < bar->GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = bar->GetCategory(i);
        if (category->m_pContextCaption != this || !bar->IsCategoryShown(category))
            continue;
        // This has to come before SetActiveCategory, which makes the switch.
        if (Theme().UseModernRibbonTabs() && bar->AreAnimationsAllowed())
            bar->AnimateNextSwitch();
        return bar->SetActiveCategory(category);
    }
    return FALSE;
}

// --- Its children for screen readers are the tabs of the context

HRESULT CZynRibbonContextCaption::get_accParent(IDispatch** parent)
{
    return ribbon::AnswerWindow(AfxGetSafeHwnd(GetOwnerRibbonBar()), parent);
}

LONG CZynRibbonContextCaption::GetAccChildCount()
{
    return GetVisibleTabCount();
}

HRESULT CZynRibbonContextCaption::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    const BOOL back = direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS;
    const BOOL forth = direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT;
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // From the caption itself the step goes to its neighbors in the bar: from index 3, back asks
    // for 2 and forth for 4. Other steps stay among the tabs.
    if (start.lVal == CHILDID_SELF && (back || forth) && bar)
        return ribbon::AnswerObject(bar->GetAccChildElement(GetIndexInParent() + (back ? -1 : 1)), end);
    return StepToChild(direction, start.lVal, GetVisibleTabCount(), end);
}

HRESULT CZynRibbonContextCaption::accDoDefaultAction(VARIANT child)
{
    CZynRibbonElementArray tabs;
    CollectTabs(tabs);
    // Child 3 is tabs[2], and the caption itself stands for its first tab. With no tab shown even
    // that is refused, as index 0 is not below a size of 0.
    LONG index = child.lVal == CHILDID_SELF ? 0 : child.lVal - 1;
    if (child.vt != VT_I4 || index < 0 || index >= tabs.GetSize())
        return E_INVALIDARG;
    tabs[index]->DoDefaultAction();
    return S_OK;
}

BOOL CZynRibbonContextCaption::OnSetAccData(LONG child)
{
    CZynRibbonElementArray tabs;
    CollectTabs(tabs);
    // The tab writes its data into the m_accData of this caption. CHILDID_SELF is 0 and gives
    // FALSE here.
    return child >= 1 && child <= tabs.GetSize() && tabs[child - 1]->SetAccData(GetOwnerRibbonBar(), m_accData);
}

BOOL CZynRibbonContextCaption::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    // The base fills in everything first, then role and state are replaced.
    data.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    data.m_nState = 0;
    return TRUE;
}
