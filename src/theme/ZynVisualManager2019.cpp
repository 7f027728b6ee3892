/*
 * Draws ribbon tabs and the application button on the ground of the page and marks the active tab
 * with a bar instead of a filled shape. Theme numbers 32 to 35 lead to this class, each setting
 * its scheme through ChooseScheme. Tab painting gets its text colour, mark colour and mark
 * rectangle from separate methods, and a derived manager can replace both colours. The height of
 * the mark and the choice between mark and fill for hot tabs are shared fields, read by the tabs
 * and the application button alike. In low colour the drawing of tabs, page and button goes back
 * to the 2016 manager.
 */
#include "theme/ZynVisualManager2019.h"

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonMainButton.h"
#include "theme/DrawTools.h"
#include "theme/ThemeRegistry.h"

using namespace theme;
using Painter = CZynGdiPainter;

IMPLEMENT_DYNCREATE(CZynVisualManager2019, CZynVisualManager2016)

namespace
{

// The scheme is the distance from this number, so theme 34 gives scheme 2. The registrations below
// must start at the same number and follow the order of the schemes.
constexpr int FirstNumber = 32;

void ChooseScheme(int theme)
{
    CZynVisualManager2016::SetScheme(theme - FirstNumber);
}

ThemeRegistry colorful(32, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry darkGray(33, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry white(34, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);
ThemeRegistry black(35, RUNTIME_CLASS(CZynVisualManager2019), &ChooseScheme);

}

CZynVisualManager2019::CZynVisualManager2019(BOOL temporary) : CZynVisualManager2016(temporary)
{
    // While the base constructor runs, virtual calls can't reach the overrides of this class. The
    // colours are therefore set up again here, once they apply.
    CZynVisualManager2019::SetupColors();
}

// The row of tabs has the ground of the page.
void CZynVisualManager2019::UpdateRibbonMetrics(CZynRibbonBar* bar, CRect& imageRect)
{
    // The image behind the ribbon is cut to the height of the caption, so it doesn't reach the
    // tabs. With a top of 0 and a caption of 30 it ends at 30. In backstage mode the rectangle
    // stays untouched.
    if (!bar->IsBackstageMode())
        imageRect.bottom = imageRect.top + bar->GetCaptionHeight();
}

BOOL CZynVisualManager2019::UseModernRibbonTabs()
{
    return !IsLowColor();
}

COLORREF CZynVisualManager2019::GetRibbonTabMarkColor(CZynRibbonTab*, BOOL active)
{
    // The tab isn't used and may be null; DrawRibbonMainButton relies on that.
    return active ? m_clrAccentText : SystemInfo().m_clrBarDkShadow;
}

COLORREF CZynVisualManager2019::GetRibbonTabTextColor(CZynRibbonTab* tab)
{
    // The accent goes to contextual tabs in each scheme, and to highlighted tabs in White only. A
    // null tab gets the plain colour.
    const bool marked = tab && ((GetScheme() == White && tab->IsHighlighted()) || tab->m_clrContext != None);
    return marked ? m_clrAccentText : m_clrRibbonBottomLine;
}

// --- Tabs

namespace
{

const CZynRibbonBar* BarOf(const CZynRibbonTab* tab)
{
    const CZynRibbonCategory* category = tab->GetCategory();
    return category ? category->GetRibbonBar() : nullptr;
}

COLORREF ReadableOn(COLORREF ground, COLORREF text)
{
    // A text as dark or as light as its ground is replaced by a contrasting grey. Dark text on a
    // light fill is kept as it is.
    return Painter::IsDarkColor(ground) == Painter::IsDarkColor(text) ? Painter::ContrastingGray(ground) : text;
}

void DrawFocus(CDC* dc, const CRect& rect)
{
    // A middle grey shows on light and dark grounds alike, so the scheme isn't asked.
    Painter(*dc).DrawDottedRect(rect, RGB(127, 127, 127));
}

}

CRect CZynVisualManager2019::GetTabMark(CZynRibbonTab* tab, BOOL fullWidth) const
{
    CRect rect = tab->GetRect();
    rect.top = rect.bottom - Scale(m_nActiveTabMarkHeight);
    // A thin mark is lifted by one pixel. The test reads the height before scaling, so the
    // display's scale doesn't change the outcome.
    if (m_nActiveTabMarkHeight < 3)
        rect.OffsetRect(0, -1);
    // The short mark is as wide as the text plus Scale(1) on both sides. A tab of 80 with a text
    // of 50, where Scale(1) is 1, gives a side of 14 and a mark of 52. If the text leaves no room,
    // the mark keeps the full width.
    const int side = (rect.Width() - tab->m_nTextWidth - 2 * Scale(1)) / 2;
    if (!fullWidth && side > 0)
        rect.DeflateRect(side, 0);
    return rect;
}

CRect CZynVisualManager2019::GetRibbonActiveTabMarkRect(CZynRibbonTab* tab)
{
    return GetTabMark(tab, FALSE);
}

BOOL CZynVisualManager2019::DrawRibbonTabModern(CDC*, CZynRibbonTab* tab, BOOL active)
{
    const CZynRibbonBar* bar = BarOf(tab);
    // Only answers the question and draws nothing. An active tab on a minimized ribbon doesn't
    // count by itself, but a dropped down one always does in full colour.
    return !IsLowColor() && ((active && !(bar && bar->IsMinimized())) ||
                             (tab->IsHighlighted() && !m_bRibbonHotTabMark) || tab->IsDroppedDown());
}

COLORREF CZynVisualManager2019::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    if (IsLowColor())
        return Base::DrawRibbonCategoryTab(dc, tab, active);
    CRect rect = tab->GetRect();
    if (GetScheme() == White)
        rect.top += 3;
    const CZynRibbonBar* bar = BarOf(tab);
    // A minimized ribbon has no page to point to, so its tab isn't shown as active until it drops
    // down.
    if (bar && bar->IsMinimized() && !tab->IsDroppedDown())
        active = FALSE;
    const bool hot = tab->IsHighlighted() || tab->IsFocused();
    COLORREF text = GetRibbonTabTextColor(tab);
    // The fill is left out where hot tabs get a mark and where the tab is dropped down. Only a
    // filled tab needs its text checked, because the ground under it has changed.
    if (hot && !m_bRibbonHotTabMark && !tab->IsDroppedDown()) {
        const COLORREF fill = GetScheme() == White ? m_clrHighlight : SystemInfo().m_clrBarHilite;
        Fill(dc, rect, fill);
        text = ReadableOn(fill, text);
    }

    if (active || (hot && m_bRibbonHotTabMark)) {
        // The mark spans the whole tab only while an active tab is hot and hot tabs have no mark
        // of their own.
        const BOOL fullWidth = active && hot && !(bar && bar->IsMinimized()) && !m_bRibbonHotTabMark;
        CRect mark = GetTabMark(tab, fullWidth);
        // The bar's own animation between tabs goes first. Otherwise, while the highlight is
        // partly faded, the mark moves from the other width to the one chosen above. At exactly 0
        // or 1 the chosen mark is used as it is.
        if (CRect gliding; active && bar && bar->GetTabAnimationRect(gliding))
            mark = gliding;
        else if (const double progress = tab->GetHighlightValue(); active && progress > 0 && progress < 1)
            mark = CZynCommonTools::InterpolateRect(GetTabMark(tab, !fullWidth), mark, progress);
        Fill(dc, mark, GetRibbonTabMarkColor(tab, active));
    }
    // The focus frame is drawn last so that neither fill nor mark covers it, and around the full
    // tab even where White starts its fill lower.
    if (tab->IsFocused())
        DrawFocus(dc, tab->GetRect());
    return text;
}

void CZynVisualManager2019::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    if (IsLowColor()) {
        Base::DrawRibbonCategoryBackground(dc, category, rect);
        return;
    }
    // White isn't left to the base here, so its page gets the same fill and separator as the other
    // schemes.
    Fill(dc, rect, GetRibbonGround(RibbonPage));
    Line(dc, rect.left, rect.bottom - 1, rect.right, rect.bottom - 1, m_clrSeparator);
}

// --- The application button is one of the tabs

BOOL CZynVisualManager2019::IsRibbonMainButtonAccent()
{
    return GetScheme() == White;
}

void CZynVisualManager2019::DrawRibbonMainButton(CDC* dc, CZynRibbonButton* button)
{
    if (IsLowColor() || IsRibbonMainButtonAccent()) {
        Base::DrawRibbonMainButton(dc, button);
        return;
    }
    CRect rect = button->GetRect();
    if (button->IsHighlighted() || button->IsDroppedDown()) {
        CRect mark = rect;
        COLORREF color = SystemInfo().m_clrBarHilite;
        // While hot marks are on, a hot button gets a mark like a tab, but a dropped down one is
        // still filled whole.
        if (m_bRibbonHotTabMark && !button->IsDroppedDown()) {
            mark.top = mark.bottom - Scale(m_nActiveTabMarkHeight);
            mark.OffsetRect(0, m_nActiveTabMarkHeight < 3 ? -1 : 0);
            mark.DeflateRect(Scale(10), 0);
            // There is no tab to pass, so each override of GetRibbonTabMarkColor has to accept
            // null.
            color = GetRibbonTabMarkColor(nullptr, FALSE);
        }
        Fill(dc, mark, color);
    }
    if (button->IsFocused()) {
        rect.top++;
        DrawFocus(dc, rect);
    }
}

void CZynVisualManager2019::DrawRibbonMainButtonText(CDC* dc, CZynRibbonButton* button, CRect rect)
{
    const CZynRibbonBar* bar = button->GetOwnerRibbonBar();
    const bool isBold =
        !IsLowColor() && !IsRibbonMainButtonAccent() && bar && button->IsHighlighted() && !m_bRibbonHotTabMark;
    // SelectObject returns the font that was selected before. It is put back after drawing, since
    // the caller goes on using this device context.
    CFont* const font = isBold ? dc->SelectObject(bar->GetBoldFont()) : nullptr;
    Base::DrawRibbonMainButtonText(dc, button, rect);
    if (font)
        dc->SelectObject(font);
}

COLORREF CZynVisualManager2019::GetRibbonApplicationButtonTextColor(CZynRibbonButton* button)
{
    if (IsRibbonMainButtonAccent())
        return Base::GetRibbonApplicationButtonTextColor(button);
    // This must match the cases in which DrawRibbonMainButton fills the whole button. Otherwise
    // the text would be matched to a ground that isn't there.
    const bool isFilled = button->IsDroppedDown() || (button->IsHighlighted() && !m_bRibbonHotTabMark);
    return isFilled ? ReadableOn(SystemInfo().m_clrBarHilite, m_clrRibbonBottomLine) : m_clrRibbonBottomLine;
}
