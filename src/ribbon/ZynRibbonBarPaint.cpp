// Painting: the caption first, then the category, and the row of tabs over the edge of both.
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "ribbon/RibbonBarParts.h"
#include "theme/ZynVisualManager.h"

namespace
{

// -1 leaves the colour as it is.
class TextColorScope
{
public:
    // NoColor in m_old serves as the mark that nothing was changed, so the destructor then leaves
    // the device context alone. Otherwise m_old holds the colour that SetTextColor replaced.
    TextColorScope(CDC* dc, COLORREF color) : m_dc(dc), m_old(color == NoColor ? color : dc->SetTextColor(color)) {}
    ~TextColorScope()
    {
        if (m_old != NoColor)
            m_dc->SetTextColor(m_old);
    }
    TextColorScope(const TextColorScope&) = delete;

private:
    CDC* m_dc;
    COLORREF m_old;
};

// Takes null and elements with an empty rectangle, which count as not laid out and draw nothing.
// Callers can pass optional members without testing them.
void Draw(CZynBaseRibbonElement* element, CDC* dc)
{
    if (element && !element->GetRect().IsRectEmpty())
        element->OnDraw(dc);
}

}

void CZynRibbonBar::OnPaint()
{
    CZynPaintDC paintDC(this);
    CZynMemoryDC memory(paintDC, this);
    CDC* dc = &memory.GetDC();
    // The part to be painted is known to the paint context alone, so its clip box is carried over
    // to the memory context. An empty box sets no clip and the whole bar is drawn.
    CRect clip;
    paintDC.GetClipBox(clip);
    CRgn region;
    if (!clip.IsRectEmpty()) {
        region.CreateRectRgnIndirect(clip);
        dc->SelectClipRgn(&region);
    }
    DoPaint(dc);
    // The clip is lifted while the memory context is still alive, so what is done with it
    // afterwards is not cut to the region.
    dc->SelectClipRgn(nullptr);
}

void CZynRibbonBar::OnFillBackground(CDC* dc, CRect rect)
{
    // The caption strip is left out here, as PaintCaption fills it with black itself. The
    // rectangle comes by value, so the caller's client area keeps its top.
    if (m_bVMDrawsCaption)
        rect.top = m_rectCaption.bottom;
    Theme().DrawBarBackground(dc, this, rect, rect);
}

// Shared by OnPaint and OnPrint. Later steps paint over earlier ones, so the background has to
// come first. The font and the background mode are put back at the end, as the context belongs to
// the caller.
void CZynRibbonBar::DoPaint(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    int oldMode = dc->SetBkMode(TRANSPARENT);
    OnFillBackground(dc, client);
    CFont* oldFont = dc->SelectObject(GetFont());

    // The row of tabs starts where the caption ends: with a caption from 0 to 30 and a tabs height
    // of 24 it runs from 30 to 54. Without a caption it starts at the top of the client area.
    CRect tabs = client;
    tabs.top = m_rectCaption.IsRectEmpty() ? client.top : m_rectCaption.bottom;
    tabs.bottom = tabs.top + m_nTabsHeight;
    if (!m_rectCaption.IsRectEmpty())
        PaintCaption(dc, tabs);

    // TRUE from PaintBackstageClose ends the painting, so the category, the quick access toolbar
    // and the tabs are left out.
    if (!PaintBackstageClose(dc)) {
        BOOL hidden = IsAutoHideCollapsed() || IsFrameCaptionBar();
        if (m_pActiveCategory && !m_pActiveCategory->GetPopup() && !hidden && m_nRibbonState == 0 && !m_bBackstageMode)
            m_pActiveCategory->OnDraw(dc);
        // Stands outside the test of hidden, so the toolbar is painted even where the page and the
        // tabs are not. PaintQAT makes its own test for the collapsed auto-hide state.
        PaintQAT(dc);
        if (!hidden && !IsCollapsedToCaption())
            PaintTabsRow(dc, tabs);
    }
    dc->SelectObject(oldFont);
    dc->SetBkMode(oldMode);
}

void CZynRibbonBar::PaintCaptionImage(CDC* dc, const CRect& tabs)
{
    // The condition is used as an index, 0 or 1: the second strip is taken outside the backstage
    // if it has an image, the first in all other cases.
    CZynImageStrip& images = m_captionImages[!m_bBackstageMode && m_captionImages[1].GetCount() > 0];
    CRect rect = m_rectCaption;
    rect.bottom = std::max(rect.bottom, tabs.bottom);
    Theme().UpdateRibbonMetrics(this, rect);
    images.DrawEx(dc, rect, 0, CZynImageStrip::AlignFar);
}

void CZynRibbonBar::PaintCaption(CDC* dc, const CRect& tabs)
{
    // In this state the auto-hide button is the whole caption; no title, caption buttons or extra
    // elements are drawn.
    if (IsAutoHideCollapsed()) {
        Draw(m_pAutoHideButton.get(), dc);
        return;
    }
    // Holds for the rest of the method and is undone at each return. If the flag is not set, the
    // value is replaced by itself, so nothing changes.
    CZynValueScope<int> glass(SystemInfo().m_nDrawWithAlpha, m_bVMDrawsCaption ? 1 : SystemInfo().m_nDrawWithAlpha);
    if (m_bVMDrawsCaption) { // black lets the frame's glass through
        CRect area = m_rectCaption;
        if (m_bTabsOnGlass && !SystemInfo().IsAccentColorOnTitleBars())
            area.bottom += m_nTabsHeight + 1;
        dc->FillSolidRect(area, 0);
    }
    const BOOL hasPicture = m_captionImages[0].GetCount() + m_captionImages[1].GetCount() > 0 &&
                            !SystemInfo().IsHighContrastMode() && Theme().UseFlatDialogLayout();
    if (hasPicture)
        PaintCaptionImage(dc, tabs);
    if (!m_bStartBackstageMode) {
        // The flag is raised just for the drawing of the title and has its own value again before
        // the overlay is drawn.
        CZynValueScope<BOOL> ground(m_bVMDrawsCaption, m_bVMDrawsCaption || hasPicture); // it is there already
        CRect title = m_rectCaptionText;
        // The title begins right of the navigation and follows it as it scrolls: with a width of
        // 200, a scroll of 50 and Scale(2) giving 2, it starts at 152. Scrolled by 250, it stops
        // at 2.
        if (m_bBackstageMode && Theme().IsRibbonFlat())
            title.left = std::max(0, GetBackstageNavigationWidth() - m_nBackstageScroll) + Scale(2);
        if (m_pCaptionMDITabs && !m_pCaptionMDITabs->GetRect().IsRectEmpty())
            title.right = title.left; // the documents stand there
        Theme().DrawRibbonCaption(dc, this, title);
    }
    if (!tabs.IsRectEmpty())
        Theme().DrawRibbonBarOverlay(dc, this, tabs);
    // Comes before the return for the start backstage, so the caption buttons are painted there as
    // well.
    for (auto& button : m_captionButtons)
        Draw(button.get(), dc);
    if (m_bStartBackstageMode)
        return;

    CWnd* frame = GetParent();
    {
        TextColorScope color(dc, Theme().GetRibbonCaptionTextColor(this, Theme().IsWindowActiveCached(frame)));
        for (INT_PTR i = 0; i < m_arExtraElements.GetSize(); ++i) {
            CZynBaseRibbonElement* element = m_arExtraElements[i];
            // A disabled element is drawn without its highlight, but the flag itself is kept for
            // when it is enabled again.
            CZynValueScope<BOOL> hot(element->m_bHighlighted, element->m_bHighlighted && !element->IsDisabled());
            Draw(element, dc);
        }
        // A negative position means that there is no line. It is drawn before the tabs, so they
        // cover it where they overlap.
        if (m_pCaptionMDITabs && m_nMDITabsLineY >= 0) {
            const CZynPenSelector pen(*dc, Theme().GetRibbonMdiTabBorderColor());
            dc->MoveTo(m_rectCaption.left, m_nMDITabsLineY);
            dc->LineTo(m_rectCaption.right, m_nMDITabsLineY);
        }
        Draw(m_pCaptionMDITabs, dc);
    }
    if (IsSearchBoxInCaption())
        Draw(m_pSearchBox, dc);
    if (GetContextCaptionsMode())
        for (const auto& caption : m_contextCaptions)
            Draw(caption.get(), dc);
}

// TRUE: nothing else of the bar is seen.
BOOL CZynRibbonBar::PaintBackstageClose(CDC* dc)
{
    // In a theme that is not flat the rest of the bar stays in view during the backstage, except
    // for the start backstage.
    if (!m_bBackstageMode || (!Theme().IsRibbonFlat() && !m_bStartBackstageMode))
        return FALSE;
    CRect area = m_rectBackstageClose;
    if (area.IsRectEmpty())
        return TRUE;
    // Works on a copy: m_rectBackstageClose stays as it is without scrolling, and the offset is
    // applied anew at each painting.
    area.OffsetRect(-m_nBackstageScroll, 0);
    Theme().DrawRibbonBarLine(dc, this, area);
    m_pBackstageCloseButton->m_rectClip = m_nBackstageScroll ? area : CRect(0, 0, 0, 0);
    Draw(m_pBackstageCloseButton.get(), dc);
    for (auto& button : m_captionButtons) {
        CRect common;
        // PaintCaption has drawn these buttons already. Those that reach into the area are drawn
        // once more in their backstage look, clipped to the shared part, so the rest of the button
        // keeps its first look.
        if (!common.IntersectRect(button->GetRect(), area))
            continue;
        CZynValueScope<BOOL> look(button->m_bOnBackstage, TRUE);
        // Without saving and restoring, the clips of successive buttons would be intersected with
        // each other and a later button could vanish.
        dc->SaveDC();
        dc->IntersectClipRect(common);
        Draw(button.get(), dc);
        dc->RestoreDC(-1);
    }
    return TRUE;
}

void CZynRibbonBar::PaintQAT(CDC* dc)
{
    if (m_pQAT->GetRect().IsRectEmpty() || IsAutoHideCollapsed())
        return;
    TextColorScope color(dc, Theme().GetRibbonDisabledTextColor(FALSE));
    Theme().DrawRibbonBackgroundDecoration(dc, this, m_pQAT->GetRect());
    m_pQAT->OnDraw(dc);
}

void CZynRibbonBar::PaintTabsRow(CDC* dc, const CRect& tabs)
{
    // The theme returns the text colour while drawing the bottom line. It is applied after the
    // tabs, to the elements beside them. If the row is empty, NoColor remains and the current
    // colour is used.
    COLORREF text = NoColor;
    if (!tabs.IsRectEmpty()) {
        text = Theme().DrawRibbonBottomLine(dc, this, tabs);
        for (int i = 0; i < GetCategoryCount(); ++i)
            if (IsCategoryShown(m_arCategories[i]))
                Draw(&m_arCategories[i]->GetTab(), dc);
        if (m_bBackstageMode && IsTabStyleMainButton() && !m_bStartBackstageMode) {
            CRect line = tabs;
            line.top = tabs.bottom;
            line.bottom = tabs.bottom + Theme().GetRibbonCaptionSpacing();
            Theme().DrawRibbonBarFrame(dc, line);
        }
    }
    TextColorScope color(dc, text);
    Draw(m_pTabElements.get(), dc);
    Draw(m_pCaptionElements.get(), dc);
    if (!IsSearchBoxInCaption())
        Draw(m_pSearchBox, dc);
    // Drawn last, so the main button lies over whatever it overlaps in the row.
    Draw(m_pMainButton, dc);
}

void CZynRibbonBar::RedrawElement(CZynBaseRibbonElement* element)
{
    if (!element || !GetSafeHwnd() || element->GetRect().IsRectEmpty())
        return;
    // One pixel more on each side takes in what is drawn just outside the element. RDW_UPDATENOW
    // paints before the call returns, so the element must already be in its new state.
    CRect rect = element->GetRect();
    rect.InflateRect(1, 1);
    RedrawWindow(rect, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

LRESULT CZynRibbonBar::OnPrint(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return Default();
    CDC* dc = CDC::FromHandle(HDC(wParam));
    CRect client;
    GetClientRect(client);
    dc->FillRect(client, &SystemInfo().m_brBarFace);
    // With the flag off, OnFillBackground covers the caption strip too and PaintCaption does not
    // fill it with black, which would show as black on a printed or captured image.
    CZynValueScope<BOOL> opaque(m_bVMDrawsCaption, FALSE);
    DoPaint(dc);
    return 0;
}
