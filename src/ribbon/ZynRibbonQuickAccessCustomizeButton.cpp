/*
 * Draws and opens the button at the end of the quick access toolbar, which has two roles. As long
 * as its list of hidden commands is empty, it opens the menu for customizing the toolbar;
 * otherwise it opens a popup with those commands. Glyph, tooltip and key tip follow the same list,
 * which the toolbar refills after each layout. Mouse, key tip and program all open it through
 * OnMouseButtonDown.
 */
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "drawing/ZynGlyphImages.h"
#include "resources/ribbon/Ids.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonPanelMenu.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonQuickAccessCustomizeButton, CZynRibbonButton)

CZynRibbonQuickAccessCustomizeButton::CZynRibbonQuickAccessCustomizeButton()
{
    m_nCopyKind = QATCopy;
    UpdateShortcutText();
}

void CZynRibbonQuickAccessCustomizeButton::UpdateShortcutText()
{
    GetUILanguageManager()->LoadString(IDS_ZYN_MORE_BUTTONS, m_strMoreButtons, u"More Buttons");
}

CString CZynRibbonQuickAccessCustomizeButton::GetToolTipText()
{
    // No tooltip over the open menu.
    if (IsDroppedDown())
        return CString();
    return m_arHiddenCommands.IsEmpty() ? CZynRibbonButton::GetToolTipText() : m_strMoreButtons;
}

// --- Size

BOOL CZynRibbonQuickAccessCustomizeButton::IsButtonSized() const
{
    return m_pRibbonBar && Theme().IsQatCustomizeButtonFlat();
}

CSize CZynRibbonQuickAccessCustomizeButton::GetSmallSize(CDC* dc)
{
    const CSize glyph = CZynGlyphImages::GetSize();
    // The margin of 4 is in plain pixels, that of the simplified ribbon is scaled. A glyph of 8 by
    // 6 without padding gives 12 by 12 in the normal ribbon, unless the theme wants the height of
    // a button.
    const int margins = m_pRibbonBar && m_pRibbonBar->IsSimplifiedMode() ? Scale(16) : 4;
    const int height = IsButtonSized() ? CZynRibbonButton::GetSmallSize(dc).cy : 2 * glyph.cy;
    return CSize(margins + glyph.cx + m_sizePadding.cx, height + m_sizePadding.cy);
}

CSize CZynRibbonQuickAccessCustomizeButton::GetImageSize(BOOL small)
{
    const CZynDpiContextScope resolution(m_pRibbonBar);
    return IsButtonSized() ? CZynRibbonButton::GetImageSize(small) : CZynGlyphImages::GetSize();
}

void CZynRibbonQuickAccessCustomizeButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    // The hidden commands aren't taken over here, as they belong to the layout of one toolbar. Its
    // UpdateHiddenCommands fills them in.
    CZynRibbonButton::CopyFrom(other);
    m_pRibbonBar = other.m_pRibbonBar;
    if (auto* button =
            DYNAMIC_DOWNCAST(CZynRibbonQuickAccessCustomizeButton, const_cast<CZynBaseRibbonElement*>(&other)))
        m_strMoreButtons = button->m_strMoreButtons;
}

// --- Drawing

void CZynRibbonQuickAccessCustomizeButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const BOOL active = IsHighlighted() || IsDroppedDown() || IsFocused();
    const COLORREF color = theme->FillRibbonButton(dc, this);

    int glyph = CZynGlyphImages::Customize;
    if (!m_arHiddenCommands.IsEmpty())
        glyph = CZynCommonTools::IsWindowRTL(GetParentWnd()) ? CZynGlyphImages::MoreLeft : CZynGlyphImages::Hidden;
    // Set while drawing, as the list can change with every layout. The toolbar gives its commands
    // 1 to 9, 09 to 01 and 0a to 0z, so 00 is free for this button.
    SetKeys(m_arHiddenCommands.IsEmpty() ? u"" : u"00");

    using Glyphs = CZynGlyphImages;
    if (SystemInfo().IsHighContrastMode())
        Glyphs::DrawCentered(dc, glyph, m_rect, active ? Glyphs::White : Glyphs::Base);
    else if (UsesLightImages())
        Glyphs::DrawCentered(dc, glyph, m_rect,
                             active && color != NoColor ? Glyphs::VariantForBackground(color, TRUE) : Glyphs::White);
    else {
        // A light copy one pixel lower makes the glyph look engraved. The other two cases draw it
        // once, in a variant that stands out from the background.
        Glyphs::DrawCentered(dc, glyph, m_rect + CPoint(0, 1), Glyphs::LightGray);
        Glyphs::DrawCentered(dc, glyph, m_rect, IsHighlighted() && !IsDroppedDown() ? Glyphs::Own : Glyphs::Base);
    }
    theme->DrawRibbonButtonBorder(dc, this);
}

CRect CZynRibbonQuickAccessCustomizeButton::GetKeyTipRect(CDC* dc, BOOL menu)
{
    const CSize size = GetKeyTipSize(dc);
    if (size == CSize(0, 0) || m_rect.IsRectEmpty() || m_bShownInMenu)
        return CRect(0, 0, 0, 0);
    // The key tip starts at the left edge, halfway down the button.
    return CRect(CPoint(m_rect.left, m_rect.CenterPoint().y), size);
}

// --- Opening

BOOL CZynRibbonQuickAccessCustomizeButton::ShowPopupMenu()
{
    OnMouseButtonDown(m_rect.TopLeft());
    return IsDroppedDown();
}

BOOL CZynRibbonQuickAccessCustomizeButton::OnKeyTipPressed(BOOL menu)
{
    // OnMouseButtonDown doesn't look at the point, so any will do.
    OnMouseButtonDown(CPoint(-1, -1));
    return FALSE;
}

BOOL CZynRibbonQuickAccessCustomizeButton::OnMouseButtonDown(CPoint point)
{
    // Already open: it is only drawn as pressed, and no second menu is made.
    if (IsDroppedDown()) {
        m_bPressed = TRUE;
        Redraw();
        return TRUE;
    }
    if (!m_pRibbonBar || m_pRibbonBar->IsBackstageMode())
        return FALSE;

    CWnd* host = GetParentWnd();
    CRect rect = m_rect;
    host->ClientToScreen(&rect);
    // In a right-to-left window the menu starts from the right edge of the button.
    const CPoint position(CZynCommonTools::IsWindowRTL(m_pRibbonBar) ? rect.right : rect.left, rect.bottom);
    if (!m_arHiddenCommands.IsEmpty()) {
        ShowHiddenCommands(position);
        return TRUE;
    }
    // Set before the menu opens, so that the button already looks pressed behind it.
    m_bDroppedDown = m_bPressed = TRUE;
    Redraw();
    // The menu may change the toolbar, and with it this button.
    const HWND window = m_pRibbonBar->GetSafeHwnd();
    const CZynRibbonQuickAccessToolbar& toolbar = m_pRibbonBar->GetQuickAccessToolbar();
    const BOOL shown = m_pRibbonBar->OnShowQATCustomizeMenu(host, position.x, position.y, this);
    // The state is taken back only if no menu came up and this is still the toolbar's button, or
    // one shown in a menu. The window is checked before the toolbar is asked.
    if (!shown && IsWindow(window) && (m_bShownInMenu || toolbar.GetCustomizeButton() == this)) {
        m_bDroppedDown = m_bPressed = FALSE;
        Redraw();
    }
    return TRUE;
}

// The list ends with this button itself, unless the toolbar is shown in a menu. So the popup also
// leads to the menu for customizing.
void CZynRibbonQuickAccessCustomizeButton::ShowHiddenCommands(CPoint position)
{
    const BOOL labels = m_pRibbonBar->HasQuickAccessToolbarLabels();
    auto* menu = new CZynRibbonPanelMenu(m_pRibbonBar, m_arHiddenCommands, labels ? IntermediateRow : CompactRow, FALSE,
                                         m_pRibbonBar->IsSimplifiedMode());
    menu->GetPanelMenuBar().m_bQATMenuLook = TRUE;
    menu->SetParentRibbonElement(this);
    SetDroppedDown(menu);
    menu->Create(m_pRibbonBar, position.x, position.y, nullptr);
    // While key tips are shown, the bar is painted again now that the popup is open.
    if (m_pRibbonBar->GetKeyTipLevel() >= 0)
        m_pRibbonBar->RedrawWindow();
}
