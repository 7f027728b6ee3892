// The navigation pane's minimise button, the strip that it leaves, and what screen readers hear of them.

#include <algorithm>

#include "bars/ZynSlider.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookBarToolBar.h"
#include "menus/ZynOutlookPopupWnd.h"
#include "menus/ZynOutlookWnd.h"
#include "resources/menus/Ids.h"
#include "theme/ZynVisualManager.h"

// Expanding comes before the flag is cleared: a pane that stayed a strip would lose the button
// that brings it back.
void CZynOutlookWnd::EnableMinimizeButton(BOOL enable)
{
    if (!enable)
        ExpandOrCollapse(TRUE);
    m_bMinimizeButton = enable;
    RecalcLayout();
}

// The strip is wide enough for a page's image with a margin on both sides, and has a lower bound.
// At 96 DPI an image 16 wide needs 16 + 2 * 4 = 24, so the bound of 25 wins; one 24 wide gives 32.
int CZynOutlookWnd::GetCollapsedWidth() const
{
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    return std::max(CZynCommonTools::ScaleByDpi(25, this), int(m_sizeImage.cx) + 2 * margin);
}

// The inverse of SetExpandedWidth: the member holds pixels of this window's resolution, callers
// see them as at 96 DPI. A width of 300 kept at 144 DPI is reported as 200.
int CZynOutlookWnd::GetExpandedWidth() const
{
    return CZynCommonTools::ScaleByDpiRatio(m_nExpandedWidth, CZynCommonTools::GetDpiForWindow(this), 96);
}

void CZynOutlookWnd::SetExpandedWidth(int width)
{
    m_nExpandedWidth = CZynCommonTools::ScaleByDpi(width, this);
}

// Without a bar or its slider the pane counts as docked at the left.
bool CZynOutlookWnd::IsAtRight() const
{
    const CZynOutlookBar* bar = GetBar();
    const CZynSlider* slider = bar ? bar->GetDefaultSlider() : nullptr;
    return slider && slider->GetCurrentAlignment() == CBRS_ALIGN_RIGHT;
}

// Doesn't set m_bCollapsed itself. It only moves the slider by the difference between the present
// and the wanted width, and the change of size that follows switches the state.
void CZynOutlookWnd::ExpandOrCollapse(BOOL expand)
{
    CZynOutlookBar* bar = GetBar();
    CZynSlider* slider = bar ? bar->GetDefaultSlider() : nullptr;
    // Both sides are reduced to true or false, as a BOOL may hold other values than 1. They are
    // equal when the pane is already as wanted.
    if (!expand == !!m_bCollapsed || !slider)
        return;
    const DWORD alignment = slider->GetCurrentAlignment();
    if (alignment != CBRS_ALIGN_LEFT && alignment != CBRS_ALIGN_RIGHT)
        return;
    CRect client;
    GetClientRect(client);
    // The slider lies on the inner edge, so its direction depends on the side. From a strip of 25
    // to a pane of 200 the change is 175: a pane at the left moves its slider by +175, one at the
    // right by -175.
    const int change = (expand ? m_nExpandedWidth : GetCollapsedWidth()) - client.Width();
    slider->MoveSlider(CPoint(alignment == CBRS_ALIGN_LEFT ? change : -change, 0)); // OnSize does the rest
}

// --- The parts of the caption

void CZynOutlookWnd::LayoutCaptionParts()
{
    CRect& button = m_parts[MinimizeButton];
    if (m_bMinimizeButton && m_bCaption) {
        const CSize glyph = CZynGlyphImages::GetSize();
        // The button is twice the glyph in both directions and centred in the caption, with an odd
        // pixel put above it. For a caption 21 high and a glyph 9 high, (21 - 18 + 1) / 2 = 2. The
        // maximum keeps it from starting above a caption that is too low.
        const int top = m_rectCaption.top + std::max(0, (m_rectCaption.Height() - 2 * int(glyph.cy) + 1) / 2);
        const int right = m_rectCaption.right - 1;
        button = CRect(right - 2 * glyph.cx, top, right, top + 2 * glyph.cy);
    }
    // Text and place of the tooltip both depend on the state, so each layout renews them.
    if (AfxGetSafeHwnd(m_pToolTip)) {
        m_pToolTip->UpdateTipText(LoadTranslatedText(m_bCollapsed ? IDS_ZYN_EXPAND_PANE : IDS_ZYN_MINIMIZE_PANE), this,
                                  MinimizeToolId);
        m_pToolTip->SetToolRect(this, MinimizeToolId, button);
    }
    // The strip's caption exists only while collapsed, and its length comes from the active page's
    // name, so there must be such a page.
    if (!m_bCollapsed || m_nActiveTab == -1)
        return;

    const int margin = CZynCommonTools::ScaleByDpi(10, this);
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    // The name is measured lying flat; its width becomes the height of the part, because it is
    // drawn upright.
    const int length = dc.GetTextExtent(GetPageLabel(m_nActiveTab)).cx + 2 * margin;
    dc.SelectObject(oldFont);
    CRect caption = m_rectCaption;
    caption.top = (button.IsRectEmpty() ? m_rectCaption.bottom : button.bottom) + margin;
    // With the button ending at 20, a margin of 10 and a name 60 long, the part would reach from
    // 30 to 110; a page ending at 100 cuts it at 95. If nothing is left, the rectangle is emptied,
    // and then drawing and hit testing pass over the part.
    caption.bottom = std::min(caption.top + length, int(m_rectPage.bottom) - margin / 2);
    m_parts[CollapsedCaption] = caption.Height() > 0 ? caption : CRect(0, 0, 0, 0);
}

void CZynOutlookWnd::DrawCaptionParts(CDC* dc)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    for (int part = 0; part < PartCount; part++) {
        const CRect rect = m_parts[part];
        if (rect.IsRectEmpty())
            continue;
        // The strip's caption keeps its pressed look for as long as the page is open beside it.
        const BOOL pressed = part == m_nPressedPart || (part == CollapsedCaption && m_pPagePopup);
        const COLORREF color = theme->DrawShortcutBarPageButton(dc, rect, part == m_nHotPart, pressed, !m_bCollapsed);
        if (part == MinimizeButton) {
            // The arrow points to where the edge of the pane will go; in mirrored windows it is turned over.
            const bool pointsRight = !m_bCollapsed == IsAtRight();
            // At the left of an unmirrored window an expanded pane gets the collapse arrow and a
            // strip the expand arrow. Docking at the right swaps them, and so does mirroring, so
            // that both together cancel out.
            const int glyph = pointsRight != bool(CZynCommonTools::IsWindowRTL(this)) ? theme->GetExpandArrowGlyph()
                                                                                      : theme->GetCollapseArrowGlyph();
            CZynGlyphImages::DrawCentered(dc, glyph, rect, CZynGlyphImages::VariantForText(color));
            continue;
        }
        CZynDpiMetrics* metrics = CZynCommonTools::GetDpiMetrics(this);
        CFont* oldFont = dc->SelectObject(&metrics->m_fontVertUp);
        const COLORREF oldColor = dc->SetTextColor(color);
        const int oldMode = dc->SetBkMode(TRANSPARENT);
        TEXTMETRIC height{};
        dc->GetTextMetrics(&height);
        const int inset = CZynCommonTools::ScaleByDpi(10, this);
        CString label = GetPageLabel(m_nActiveTab);
        // Unlike DrawText, ExtTextOut would show the ampersand of a mnemonic.
        CZynCommonTools::RemoveAmpersands(label);
        // The text runs upwards, so it starts an inset above the bottom, and the height of the
        // font is what has to be centred across the strip.
        dc->ExtTextOut(rect.left + (rect.Width() - height.tmHeight) / 2, rect.bottom - inset, ETO_CLIPPED, rect, label,
                       nullptr);
        dc->SetBkMode(oldMode);
        dc->SetTextColor(oldColor);
        dc->SelectObject(oldFont);
    }
}

// A part that isn't laid out has an empty rectangle, which contains no point, so it is never hit.
int CZynOutlookWnd::HitTestPart(CPoint point) const
{
    for (int part = 0; part < PartCount; part++)
        if (m_parts[part].PtInRect(point))
            return part;
    return NoPart;
}

void CZynOutlookWnd::SetHotPart(int part)
{
    // Windows reports the mouse leaving once for each request. The flag saves repeated requests,
    // and OnMouseLeave clears it so that the next hot part asks again.
    if (part != NoPart && !m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    if (part == m_nHotPart)
        return;
    for (int changed : {m_nHotPart, part})
        if (changed != NoPart)
            InvalidateRect(m_parts[changed]);
    m_nHotPart = part;
}

void CZynOutlookWnd::SetPressedPart(int part)
{
    if (part == m_nPressedPart)
        return;
    for (int changed : {m_nPressedPart, part})
        if (changed != NoPart)
            InvalidateRect(m_parts[changed]);
    m_nPressedPart = part;
}

void CZynOutlookWnd::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    SetHotPart(NoPart);
    // Pressing a part doesn't capture the mouse, so a release outside isn't seen here; without
    // this the part would stay pressed.
    SetPressedPart(NoPart);
    Default();
}

void CZynOutlookWnd::PressPart(int part)
{
    // The current state is passed as the wish: a collapsed pane is to expand, an expanded one to
    // collapse.
    if (part == MinimizeButton)
        ExpandOrCollapse(m_bCollapsed);
    else
        OpenPagePopup();
}

// --- The page beside the strip

void CZynOutlookWnd::OpenPagePopup()
{
    CWnd* page = GetActiveWnd();
    if (!m_bCollapsed || m_pPagePopup || !AfxGetSafeHwnd(page))
        return;
    CRect rect;
    GetWindowRect(rect);
    // The popup touches the strip on the page's side. For a strip at the right from 1000 to 1025
    // and an expanded width of 200 it reaches from 800 to 1000; at the left it begins where the
    // strip ends.
    rect.OffsetRect(IsAtRight() ? -m_nExpandedWidth : rect.Width(), 0);
    rect.right = rect.left + m_nExpandedWidth;
    m_pPagePopup = new CZynOutlookPopupWnd(*this, *page);
    m_pPagePopup->Create(rect); // deletes itself when it fails
    // Only members of this window are used from here on, as a popup that couldn't be created no
    // longer exists.
    if (!m_parts[CollapsedCaption].IsRectEmpty())
        InvalidateRect(m_parts[CollapsedCaption]);
}

void CZynOutlookWnd::OnPagePopupGone()
{
    // Cleared before the test of the window, so that no dangling pointer remains even when this
    // window is already gone.
    m_pPagePopup = nullptr;
    if (!GetSafeHwnd())
        return;
    InvalidateRect(m_parts[CollapsedCaption]); // it looked pressed
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    // If the mouse button is down on the strip's caption, that press has closed the popup.
    // OnLButtonDown reads the flag and ignores the press, which would otherwise open the page
    // again.
    m_bClosedByPress = ::GetKeyState(VK_LBUTTON) < 0 && HitTestPart(point) == CollapsedCaption;
}

void CZynOutlookWnd::ClosePagePopup()
{
    if (m_pPagePopup)
        m_pPagePopup->Close();
}

// --- Screen readers: the page buttons, the parts of the caption, the bar at the bottom and the page

CZynOutlookWnd::CaptionPart CZynOutlookWnd::GetAccPart(long child) const
{
    // Child ids count from 1, the page buttons first and then the parts. With three buttons, 4 is
    // the minimise button and 5 the caption.
    const long part = child - GetVisiblePageButtonsNum() - 1;
    return IsNavigationPane() && part >= 0 && part < PartCount ? CaptionPart(part) : NoPart;
}

BOOL CZynOutlookWnd::OnSetAccData(long child)
{
    const CaptionPart part = GetAccPart(child);
    if (part == NoPart)
        return CZynBaseTabWnd::OnSetAccData(child);
    m_accData = CZynAccessibilityData();
    m_accData.m_nRole = ROLE_SYSTEM_PUSHBUTTON;
    m_accData.m_nState = STATE_SYSTEM_FOCUSABLE;
    CRect rect = m_parts[part];
    if (part == MinimizeButton) {
        m_accData.m_strName = LoadTranslatedText(m_bCollapsed ? IDS_ZYN_EXPAND_BUTTON : IDS_ZYN_COLLAPSE_BUTTON);
        m_accData.m_strDefaultAction = m_bCollapsed ? u"Expand" : u"Collapse";
    } else {
        m_accData.m_strName = GetPageLabel(m_nActiveTab);
        CZynCommonTools::RemoveAmpersands(m_accData.m_strName);
        m_accData.m_strDefaultAction = u"Press";
        // An expanded pane has no upright caption, so the same id then stands for the caption
        // above the page.
        if (!m_bCollapsed && m_bCaption)
            rect = m_rectCaption;
    }
    // A part without a place keeps its id and is reported as invisible, so the ids behind it don't
    // shift.
    if (rect.IsRectEmpty())
        m_accData.m_nState |= STATE_SYSTEM_INVISIBLE;
    if (part == m_nHotPart || part == m_nPressedPart)
        m_accData.m_nState |= STATE_SYSTEM_FOCUSED;
    ClientToScreen(rect);
    m_accData.m_rect = rect;
    return TRUE;
}

LONG CZynOutlookWnd::GetAccChildCount()
{
    return CZynBaseTabWnd::GetAccChildCount() + (IsNavigationPane() ? PartCount + (m_pToolBar ? 1 : 0) : 0);
}

HRESULT CZynOutlookWnd::get_accChild(VARIANT child, IDispatch** result)
{
    if (!IsNavigationPane() || !result || child.vt != VT_I4)
        return CZynBaseTabWnd::get_accChild(child, result);
    *result = nullptr;
    // With three buttons and two parts, id 6 is the bar and 7 the page. Without a bar the count
    // moves up by one, so 6 is the page. Ids of buttons and parts find no window and yield
    // S_FALSE, as they have no object of their own.
    long window = child.lVal - GetVisiblePageButtonsNum() - PartCount; // 1: the bar, 2: the page
    if (!m_pToolBar)
        window++;
    CWnd* found = window == 1 ? m_pToolBar.get() : window == 2 ? GetActiveWnd() : nullptr;
    if (!AfxGetSafeHwnd(found))
        return S_FALSE;
    return ::AccessibleObjectFromWindow(found->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible, (void**)result);
}

HRESULT CZynOutlookWnd::accHitTest(LONG x, LONG y, VARIANT* child)
{
    CPoint point(x, y);
    ScreenToClient(&point);
    int part = HitTestPart(point);
    if (part == NoPart && IsNavigationPane() && m_bCaption && !m_bCollapsed && m_rectCaption.PtInRect(point))
        part = CollapsedCaption;
    if (part == NoPart || !child)
        return CZynBaseTabWnd::accHitTest(x, y, child);
    *child = VARIANT{};
    child->vt = VT_I4;
    // The reverse of GetAccPart; both must change together.
    child->lVal = GetVisiblePageButtonsNum() + 1 + part;
    return OnSetAccData(child->lVal) ? S_OK : S_FALSE;
}

HRESULT CZynOutlookWnd::accDoDefaultAction(VARIANT child)
{
    const CaptionPart part = child.vt == VT_I4 ? GetAccPart(child.lVal) : NoPart;
    if (part == NoPart)
        return CZynBaseTabWnd::accDoDefaultAction(child);
    PressPart(part);
    return S_OK;
}
