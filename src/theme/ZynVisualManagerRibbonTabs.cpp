// The classic look of the ribbon: categories and their tabs, panes of the status bar, documents in the caption.
#include "ribbon/ZynRibbonCaptionMDITab.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "ribbon/ZynRibbonStatusBarPane.h"
#include "theme/DrawTools.h"
#include "theme/ZynVisualManager.h"

using namespace theme;

namespace
{

// A tab with rounded upper corners, open to its page.
void DrawTabOutline(CDC* dc, const CRect& rect, COLORREF color)
{
    // The sides start two pixels down and the top line two pixels in; the last two calls set
    // single pixels that round the corners. For a tab 10 wide at 0, the sides are at 0 and 9, the
    // top covers 2 to 7, and the corner pixels sit at 1 and 8. No bottom line is drawn.
    Line(dc, rect.left, rect.top + 2, rect.left, rect.bottom, color);
    Line(dc, rect.left + 2, rect.top, rect.right - 2, rect.top, color);
    Line(dc, rect.right - 1, rect.top + 2, rect.right - 1, rect.bottom, color);
    Line(dc, rect.left + 1, rect.top + 1, rect.left + 2, rect.top + 1, color);
    Line(dc, rect.right - 2, rect.top + 1, rect.right - 1, rect.top + 1, color);
}

}

void CZynVisualManager::DrawRibbonCategoryBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    const CZynSystemInfo& info = SystemInfo();
    Box(dc, rect, info.m_clrBarFace, info.m_clrBarShadow);
}

// Panel menus share the category's ground, so a change there shows here too.
void CZynVisualManager::DrawRibbonPanelMenuBackground(CDC* dc, CZynRibbonCategory* category, CRect rect)
{
    DrawRibbonCategoryBackground(dc, category, rect);
}

void CZynVisualManager::DrawRibbonCategoryScroll(CDC* dc, CZynRibbonCategoryScroll* scroll)
{
    const CZynSystemInfo& info = SystemInfo();
    const CRect rect = scroll->GetRect();
    // Under the mouse the button lights up, except in high contrast, where it keeps the bar face
    // beneath its base glyph.
    Box(dc, rect, scroll->IsHighlighted() && !IsHighContrast() ? info.m_clrBarHilite : info.m_clrBarFace,
        info.m_clrBarShadow);
    CZynGlyphImages::DrawCentered(dc, scroll->GetGlyph(), rect, CZynGlyphImages::Base);
}

void CZynVisualManager::DrawRibbonCategoryScrollArrow(CDC* dc, CZynBaseRibbonElement* element)
{
    // The cast is not checked at run time: the caller must pass an element that really is a
    // CZynRibbonButton.
    auto* button = static_cast<CZynRibbonButton*>(element);
    const COLORREF text = FillRibbonButton(dc, button);
    // Only the text colour is known here, not the ground. Light text implies a dark ground, so the
    // text's inverted lightness stands in for the ground when the glyph is chosen.
    const int variant = text == NoColor ? CZynGlyphImages::Base : VariantOn(CZynGdiPainter::InvertLightness(text));
    const int side = Scale(16); // as large as the commands' images; at the usual size the dots look disabled
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Dots, element->GetRect(), variant, CSize(side, side));
    DrawRibbonButtonBorder(dc, button);
}

// Paints a category's tab and returns its text colour. High contrast is finished first, with the
// highlight for the active tab and a mere frame for a hot one; the other looks combine a fill with
// an outline.
COLORREF CZynVisualManager::DrawRibbonCategoryTab(CDC* dc, CZynRibbonTab* tab, BOOL active)
{
    const CZynSystemInfo& info = SystemInfo();
    const CRect rect = tab->GetRect();
    const BOOL hot = tab->IsHighlighted() || tab->IsFocused();
    if (IsHighContrast()) {
        if (!active && !hot)
            return info.m_clrBarText;
        if (active)
            Fill(dc, rect, info.m_clrHilite);
        Frame(dc, rect, info.m_clrBarText);
        return active ? info.m_clrTextHilite : info.m_clrBarText;
    }

    const BOOL ofContext = tab->m_clrContext != NoColor;
    // A tab that is neither active nor part of a context gets no fill, so the ground of the row
    // shows through.
    if (active || ofContext) {
        COLORREF fill = info.m_clrBarFace;
        // The share of the context's colour depends on the state, with active tested before hot,
        // so an active tab looks the same with or without the mouse.
        if (ofContext)
            fill = CZynGdiPainter::BlendColors(tab->m_clrContext, fill, active ? 25 : hot ? 60 : 45);
        CRect inside = rect;
        // The inset leaves room for the outline on three sides but not at the bottom. The BOOL is
        // then added as a number and so has to be 0 or 1: with the bottom at 24, an inactive fill
        // ends at 24 and an active one at 25.
        inside.DeflateRect(1, 1, 1, 0);
        // An active tab covers the upper line of its page.
        inside.bottom += active;
        Fill(dc, inside, fill);
    }
    // Drawn after the fill. A context's tab at rest therefore has its colour but no outline.
    if (active || hot)
        DrawTabOutline(dc, rect, info.m_clrBarShadow);
    return info.m_clrBarText;
}

COLORREF CZynVisualManager::DrawRibbonStatusBarPane(CDC* dc, CZynRibbonStatusBar* bar, CZynRibbonStatusBarPane* pane)
{
    const CZynSystemInfo& info = SystemInfo();
    CRect rect = pane->GetRect();
    rect.DeflateRect(1, 1);
    const BOOL hot = pane->IsHighlighted(), down = pane->IsPressed() || pane->IsChecked();
    // Pressing alone does not bring the highlight; that shows only in the sunken edge below.
    const BOOL marked = IsHighContrast() && (hot || pane->IsChecked());
    if (marked)
        Fill(dc, rect, info.m_clrHilite);
    if (down)
        Frame(dc, rect, info.m_clrBarShadow, info.m_clrBarHilite);
    else if (hot)
        Frame(dc, rect, info.m_clrBarHilite, info.m_clrBarShadow);
    // Disabled outranks the other text colours. For an enabled pane without the highlight, NoColor
    // says that no special colour is wanted.
    if (pane->IsDisabled())
        return info.m_clrGrayText;
    return marked ? info.m_clrTextHilite : NoColor;
}

void CZynVisualManager::DrawRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab)
{
    const COLORREF border = GetRibbonMdiTabBorderColor(tab);
    // A border colour of NoColor switches the outline off.
    if (border != NoColor && (tab->IsChecked() || IsRibbonMdiTabHighlighted(tab)))
        DrawTabOutline(dc, tab->GetRect(), border);
}

COLORREF CZynVisualManager::FillRibbonMdiTab(CDC* dc, CZynRibbonCaptionMDITab* tab)
{
    // Only a real colour is painted; with NoColor the caption shows through. The fill leaves a
    // pixel for the outline on three sides and runs to the bottom, where the tab is open.
    if (const COLORREF color = GetRibbonMdiTabColor(tab); color != NoColor) {
        CRect rect = tab->GetRect();
        rect.DeflateRect(1, 1, 1, 0);
        Fill(dc, rect, color);
    }
    return GetRibbonMdiTabTextColor(tab);
}

void CZynVisualManager::DrawRibbonMdiTabCloseGlyph(CDC* dc, CZynRibbonCaptionMDITab* tab, CRect rect)
{
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Close, rect, CZynGlyphImages::Base);
}

void CZynVisualManager::DrawRibbonMdiNewTabGlyph(CDC* dc, CZynBaseRibbonElement*, CRect rect, COLORREF color)
{
    const int half = Scale(4), width = Scale(1);
    // Shifting by half the stroke keeps thicker strokes centred. With a width of 1 and a half of
    // 4, each bar is 4 + 1 + 4 = 9 pixels long; with 2 and 8 it is 18.
    const CPoint corner = rect.CenterPoint() - CSize(width / 2, width / 2);
    const CRect middle(corner, CSize(width, width));
    dc->FillSolidRect(CRect(middle.left - half, middle.top, middle.right + half, middle.bottom), color);
    dc->FillSolidRect(CRect(middle.left, middle.top - half, middle.right, middle.bottom + half), color);
}

void CZynVisualManager::DrawRibbonMdiDocumentsGlyph(CDC* dc, CZynBaseRibbonElement* button, CRect rect)
{
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::LargeDown, rect, CZynGlyphImages::Base);
}

COLORREF CZynVisualManager::GetRibbonMdiTabBorderColor(CZynRibbonCaptionMDITab* tab)
{
    return SystemInfo().m_clrBarShadow;
}

// Only the checked document has a fill. GetRibbonMdiTabTextColor makes the same distinction, so
// text and ground should be changed together.
COLORREF CZynVisualManager::GetRibbonMdiTabColor(CZynRibbonCaptionMDITab* tab)
{
    return tab->IsChecked() ? SystemInfo().m_clrBarWindow : NoColor;
}

COLORREF CZynVisualManager::GetRibbonMdiTabTextColor(CZynRibbonCaptionMDITab* tab)
{
    return tab->IsChecked() ? SystemInfo().m_clrBarText : NoColor;
}

BOOL CZynVisualManager::IsRibbonMdiTabHighlighted(CZynRibbonCaptionMDITab* tab)
{
    return !tab->IsChecked();
}

BOOL CZynVisualManager::IsRibbonMdiTabFlat()
{
    return !SystemInfo().m_bIsWindows10OrLater;
}

void CZynVisualManager::PrepareRibbonSearchIcon(CZynRibbonBar*, CZynBaseRibbonElement* search)
{
    // A search element of another class, or null, is passed over. The icon takes the colour of the
    // prompt text, so the two match in each state.
    if (auto* box = DYNAMIC_DOWNCAST(CZynRibbonCommandsComboBox, search))
        box->SetSearchIconColor(GetRibbonEditPromptColor(nullptr, box->IsHighlighted(), box->IsDisabled()));
}
