/*
 * Draws the tab of a category and turns clicks, key tips and screen reader calls into switching,
 * minimizing or restoring the ribbon. What is active or minimized is not stored here but asked of
 * the category and the bar each time. Outside of drawing, the bar is fetched through GetBar, and
 * without a window there is nothing to act on. Several actions send messages or switch categories,
 * which can destroy the bar, so they keep its window handle and test it before going on. The
 * highlight animation repaints the tab at each step.
 */
#include "ribbon/ZynRibbonTab.h"

#include "core/ZynCommonTools.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/RibbonAccess.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonTabsGroup.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonTab, CZynBaseRibbonElement)

namespace
{

constexpr int TextInset = 4; // at least, in pixels at 96 DPI
constexpr double HighlightTime = 0.25;

CZynRibbonBar* GetBar(const CZynRibbonCategory* category) // with a window, or null
{
    CZynRibbonBar* bar = category ? category->GetRibbonBar() : nullptr;
    // AfxGetSafeHwnd accepts null, so this one test covers a missing category, a missing bar and a
    // bar without a window.
    return AfxGetSafeHwnd(bar) ? bar : nullptr;
}

} // namespace

CZynRibbonTab::CZynRibbonTab()
{
    m_bKeepAlive = TRUE;
}

CString CZynRibbonTab::GetToolTipText()
{
    return m_bTruncated && m_pParentCategory ? m_pParentCategory->GetDisplayName() : CString();
}

void CZynRibbonTab::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynBaseRibbonElement::CopyFrom(other);
    if (auto* tab = DYNAMIC_DOWNCAST(CZynRibbonTab, const_cast<CZynBaseRibbonElement*>(&other))) {
        m_clrContext = tab->m_clrContext;
        m_nFullWidth = tab->m_nFullWidth;
        m_nTextWidth = tab->m_nTextWidth;
    }
}

// --- Drawing

CRect CZynRibbonTab::GetTextRect(CDC* dc, const CString& text) const
{
    // The text is measured with the font selected in dc, so the caller selects it first. At 96 DPI
    // a tab of 100 pixels with a text of 60 gets insets of 20; with a text of 96 the computed 2 is
    // raised to 4, which leaves 92 for the text.
    CRect extent(0, 0, 0, 0);
    dc->DrawText(text, extent, DT_CALCRECT | DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    CRect rect = m_rect;
    rect.DeflateRect(std::max(Scale(TextInset), (rect.Width() - extent.Width()) / 2), 0);
    return rect;
}

void CZynRibbonTab::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty() || !m_pParentCategory)
        return;
    CZynRibbonBar* bar = m_pParentCategory->GetRibbonBar();
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    // The tab of a minimized ribbon counts as active while its popup is down, and in backstage
    // mode no tab does.
    const BOOL active = (m_pParentCategory->IsActive() || IsDroppedDown()) && !(bar && bar->IsBackstageMode());

    CFont* fontBefore = nullptr;
    // The bold font is selected before the text is measured below, so that the stored width and
    // the text rectangle fit what is drawn. A null fontBefore means that there is nothing to
    // restore.
    if (theme->DrawRibbonTabModern(dc, this, active))
        fontBefore = dc->SelectObject(bar ? bar->GetBoldFont() : CZynCommonTools::GetBoldFont(bar));
    const CString text = m_pParentCategory->GetDisplayName(TRUE);
    m_nTextWidth = text.IsEmpty() ? 0 : dc->GetTextExtent(text).cx; // themes mark the tab that wide
    const COLORREF color = theme->DrawRibbonCategoryTab(dc, this, active);

    if (!text.IsEmpty()) {
        m_nTextIndent = 0;
        CRect rect = GetTextRect(dc, text);
        // Only the top moves, so text centred vertically goes down by half the indent: 3 pixels
        // for an indent of 6.
        rect.top += theme->GetRibbonTabsIndent();
        DrawElementText(dc, text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX, color);
    }
    if (fontBefore)
        dc->SelectObject(fontBefore);
}

void CZynRibbonTab::Redraw()
{
    if (CZynRibbonBar* bar = GetBar(m_pParentCategory); bar && !m_rect.IsRectEmpty()) {
        CRect rect = m_rect;
        rect.InflateRect(10, 10); // themes draw beyond it
        // RDW_UPDATENOW paints before the call returns, so a step of the highlight is visible at
        // once.
        bar->RedrawWindow(rect, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
    }
}

// --- Key tip

CRect CZynRibbonTab::GetKeyTipRect(CDC* dc, BOOL menu)
{
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty() || !m_pParentCategory)
        return CRect(0, 0, 0, 0);
    // Centred under the text and overlapping the tab's lower edge: with a centre at 150, a bottom
    // at 50 and a key tip 20 wide, the corner is at 140, 48 at 96 DPI.
    const CPoint corner(GetTextRect(dc, m_pParentCategory->GetDisplayName(TRUE)).CenterPoint().x - size.cx / 2,
                        m_rect.bottom - Scale(2));
    return CRect(corner, size);
}

BOOL CZynRibbonTab::OnKeyTipPressed(BOOL menu)
{
    CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (m_bDisabled || !bar)
        return FALSE;
    if (m_pParentCategory->GetPopup())
        return TRUE;
    // Switching and the command update run other handlers, which may destroy the bar. The handle
    // is therefore taken beforehand and tested before each later use of the bar, and the tab's own
    // members are not read again.
    const HWND window = bar->GetSafeHwnd();
    bar->SetActiveCategory(m_pParentCategory);
    // What its commands say dates from when they were last seen, and the next letter may follow at once.
    if (IsWindow(window) && !bar->IsMinimized())
        bar->SendMessage(WM_IDLEUPDATECMDUI, TRUE);
    if (IsWindow(window) && !bar->IsMinimized() && bar->GetActiveCategory())
        bar->ShowKeyTips(bar->GetActiveCategory());
    return FALSE;
}

// --- Mouse

BOOL CZynRibbonTab::OnMouseButtonDown(CPoint point)
{
    CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (!bar)
        return FALSE;
    if (Theme().UseModernRibbonTabs() && bar->AreAnimationsAllowed())
        bar->AnimateNextSwitch();
    bar->SetActiveCategory(m_pParentCategory, FALSE);
    return TRUE;
}

BOOL CZynRibbonTab::OnMouseDblClk(CPoint point)
{
    CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (!bar || !m_pParentCategory->IsActive())
        return FALSE;
    // The first click of the two has chosen the tab; it was not meant for the ribbon as a whole.
    const LONGLONG activated = m_pParentCategory->m_nActivationTime;
    // If the tab became active at 10000 ms and the second click comes at 10200, the 200 ms are
    // below a double-click time of 500 and nothing is toggled. A negative activation time skips
    // this test.
    if (activated >= 0 && LONGLONG(GetTickCount64()) - activated < GetDoubleClickTime())
        return FALSE;
    if (!bar->AreTabsShown() || bar->IsAutoHideModeOn() || !bar->CanMinimize())
        return FALSE;

    const HWND window = bar->GetSafeHwnd();
    if (bar->IsMinimized()) {
        // Closing the popup is synchronous and may take the bar or this tab with it. Both are
        // checked before m_pParentCategory is read again.
        const WeakRef<CZynRibbonTab> self(this);
        if (CZynPopupMenu* popup = GetPopupMenu())
            popup->SendMessage(WM_CLOSE);
        if (!IsWindow(window) || !self)
            return TRUE;
        m_pParentCategory->ExpandRibbon(TRUE, TRUE);
    } else
        m_pParentCategory->ExpandRibbon(FALSE, FALSE);

    if (CFrameWnd* frame = IsWindow(window) ? bar->GetFrame() : nullptr) {
        bar->RedrawWindow(nullptr, nullptr, RDW_UPDATENOW | RDW_ERASE | RDW_INVALIDATE);
        static const UINT toggled = RegisterWindowMessageW(u"ZYLM_ON_TOGGLE_RIBBON_MINIMIZE_STATE");
        bar->UpdateMinimizeButton();
        // Sent last, with the new state in wParam: the button is already up to date, and neither
        // the tab nor the bar is read once the frame has handled it.
        frame->SendMessage(toggled, bar->IsMinimized(), 0);
    }
    return TRUE;
}

void CZynRibbonTab::OnHighlight(BOOL on)
{
    const BOOL running = m_animation.IsRunning();
    // The value is read before Stop, so a highlight that had come to 0.4 goes on from there
    // instead of jumping back to 0.
    const double value = running ? m_animation.GetValue() : 0;
    if (running)
        m_animation.Stop();
    const CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (bar && !m_bFocused && m_pParentCategory->IsActive() && Theme().UseModernRibbonTabs() &&
        !bar->IsBackstageMode() && !bar->IsMinimized() && bar->AreAnimationsAllowed())
        m_animation.Start(value, 1.0, HighlightTime, CZynAnimationController::AccelerateDecelerate);
    else if (running)
        Redraw();
}

BOOL CZynRibbonTab::DoDefaultAction(BOOL post)
{
    CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (!bar)
        return FALSE;
    if (bar->IsMinimized() && bar->GetKeyTipLevel() < 0) {
        // A minimized ribbon without key tips gets a simulated click, so it takes the same path as
        // the mouse. The corner, in client coordinates, lies inside the tab because a rectangle
        // includes its left and top edges. Corner and handle are fetched first, as the button-down
        // message may change or destroy what they come from.
        const LPARAM corner = MAKELPARAM(m_rect.left, m_rect.top);
        const HWND window = bar->GetSafeHwnd();
        SendMessageW(window, WM_LBUTTONDOWN, MK_LBUTTON, corner);
        SendMessageW(window, WM_LBUTTONUP, 0, corner);
    } else
        bar->SetActiveCategory(m_pParentCategory, FALSE);
    return TRUE;
}

// --- Screen readers

HRESULT CZynRibbonTab::get_accParent(IDispatch** parent)
{
    if (!parent)
        return E_INVALIDARG;
    return ribbon::AnswerWindow(AfxGetSafeHwnd(GetBar(m_pParentCategory)), parent);
}

HRESULT CZynRibbonTab::get_accDefaultAction(VARIANT child, BSTR* action)
{
    if (!action || child.vt != VT_I4)
        return E_INVALIDARG;
    // A tab has no accessible children, so here and in the two methods below any id but
    // CHILDID_SELF gives S_FALSE.
    return child.lVal == CHILDID_SELF ? Answer(action, u"Switch") : S_FALSE;
}

HRESULT CZynRibbonTab::accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child)
{
    if (!left || !top || !width || !height || child.vt != VT_I4)
        return E_INVALIDARG;
    return child.lVal == CHILDID_SELF
               ? ribbon::AnswerLocation(GetBar(m_pParentCategory), m_rect, left, top, width, height)
               : S_FALSE;
}

HRESULT CZynRibbonTab::accNavigate(LONG direction, VARIANT start, VARIANT* end)
{
    if (!end || start.vt != VT_I4)
        return E_INVALIDARG;
    // Set before the early returns, so that the caller finds a valid empty variant with S_FALSE.
    end->vt = VT_EMPTY;
    const CZynRibbonBar* bar = GetBar(m_pParentCategory);
    const BOOL back = direction == NAVDIR_LEFT || direction == NAVDIR_PREVIOUS;
    const BOOL forth = direction == NAVDIR_RIGHT || direction == NAVDIR_NEXT;
    if (!bar || start.lVal != CHILDID_SELF || !(back || forth))
        return S_FALSE;
    const CZynRibbonTabsGroup& tabs = bar->GetTabsGroup();
    // A tab that SetTabs left out, being hidden or without a place, has no index and so no
    // neighbours.
    const int index = tabs.IndexOf(this);
    return index < 0 ? S_FALSE : ribbon::AnswerObject(tabs.GetButton(index + (back ? -1 : 1)), end);
}

BOOL CZynRibbonTab::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonBar* bar = GetBar(m_pParentCategory);
    if (!bar)
        return FALSE;
    // The base class fills the data first; what follows replaces its state, name, role and
    // shortcut. Without a bar the data is left untouched.
    CZynBaseRibbonElement::SetAccData(parent, data);
    data.m_nState = STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_SELECTABLE;
    if (bar->IsMinimized()) {
        data.m_nState |= STATE_SYSTEM_HASPOPUP;
        if (IsDroppedDown())
            data.m_nState |= STATE_SYSTEM_PRESSED | STATE_SYSTEM_SELECTED;
        data.m_strDefaultAction = IsDroppedDown() ? u"Close" : u"Open";
    } else {
        if (m_pParentCategory->IsActive())
            data.m_nState |= STATE_SYSTEM_SELECTED;
        data.m_strDefaultAction = u"Switch";
    }
    if (IsFocused())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    if (!m_pParentCategory->GetAccTestingName(data.m_strName))
        data.m_strName = m_pParentCategory->GetDisplayName(FALSE, TRUE);
    data.m_nRole = ROLE_SYSTEM_PAGETAB;
    // Keys of H read as "Alt, H": pressed one after the other, not together.
    data.m_strKeyboardShortcut = u"Alt, " + GetKeys();
    return TRUE;
}
