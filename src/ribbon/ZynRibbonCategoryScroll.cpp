/*
 * Moves the panels of a ribbon category, or opens the menu of further commands when the ribbon is
 * simplified. Clicks and repeat ticks both end in OnRepeatTick, which hands the work to the parent
 * category and returns its answer. An empty m_rect means that the button is hidden: it then
 * neither acts nor draws, and it reports itself as invisible to screen readers.
 */
#include "ribbon/ZynRibbonCategoryScroll.h"

#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCategoryScroll, CZynRibbonButton)

int CZynRibbonCategoryScroll::GetGlyph() const
{
    if (m_bVertical)
        return m_bLeft ? CZynGlyphImages::LargeUp : CZynGlyphImages::LargeDown;
    return m_bLeft ? CZynGlyphImages::LargeLeft : CZynGlyphImages::LargeRight;
}

BOOL CZynRibbonCategoryScroll::OnRepeatTick()
{
    if (m_rect.IsRectEmpty() || !m_pParentCategory)
        return FALSE;
    // The menu opens one pixel below the lower left corner: with m_rect at (100, 10, 112, 34) that
    // is the point (100, 35).
    if (m_bSimplified)
        return m_pParentCategory->ShowMoreCommandsMenu(CPoint(m_rect.left, m_rect.bottom + 1));
    return m_bVertical ? m_pParentCategory->ScrollVertically(m_bLeft) : m_pParentCategory->ScrollHorizontally(m_bLeft);
}

void CZynRibbonCategoryScroll::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    // A source of another class gives null here and leaves the direction as it was.
    if (auto* scroll = DYNAMIC_DOWNCAST(CZynRibbonCategoryScroll, const_cast<CZynBaseRibbonElement*>(&other))) {
        m_bLeft = scroll->m_bLeft;
        m_bVertical = scroll->m_bVertical;
    }
}

void CZynRibbonCategoryScroll::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    if (m_bSimplified)
        Theme().DrawRibbonCategoryScrollArrow(dc, this);
    else
        Theme().DrawRibbonCategoryScroll(dc, this);
}

void CZynRibbonCategoryScroll::OnMouseMoveOver(CPoint point)
{
    const BOOL over = m_rect.PtInRect(point);
    if (m_bHighlighted == over)
        return;
    // The flag changes before the test for an empty rectangle. PtInRect fails for such a
    // rectangle, so a button hidden while highlighted still loses its highlight, just without a
    // redraw.
    m_bHighlighted = over;
    if (m_rect.IsRectEmpty())
        return;
    if (m_pParentMenu)
        m_pParentMenu->PopTooltip();
    else if (CZynRibbonBar* bar = m_pParentCategory ? m_pParentCategory->GetRibbonBar() : nullptr)
        bar->HideToolTip();
    Redraw();
}

HRESULT CZynRibbonCategoryScroll::get_accParent(IDispatch** parent)
{
    return parent ? ribbon::AnswerObject(m_pParentCategory, parent) : E_INVALIDARG;
}

BOOL CZynRibbonCategoryScroll::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    if (m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    CZynUILanguageManager* texts = GetUILanguageManager();
    // The simplified case is tested first because there the button opens a menu, whatever its
    // direction.
    if (m_bSimplified)
        texts->LoadString(IDS_ZYN_RIBBON_MORE_COMMANDS, data.m_strName, u"More commands");
    else if (m_bLeft)
        texts->LoadString(IDS_ZYN_RIBBON_SCROLL_LEFT, data.m_strName, u"Scroll Left");
    else
        texts->LoadString(IDS_ZYN_RIBBON_SCROLL_RIGHT, data.m_strName, u"Scroll Right");
    ReplaceShortcutText(data.m_strName, FALSE, TRUE);
    return TRUE;
}
