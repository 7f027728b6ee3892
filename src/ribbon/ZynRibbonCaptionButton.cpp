/*
 * Draws and runs the buttons in the ribbon's caption. A system button turns a click into a posted
 * WM_SYSCOMMAND for its window, while a button of the program takes its background from the same
 * base class but handles the click as an ordinary ribbon button. The latter also decides from the
 * bar's mode whether it is hidden. The auto-hide button acts on the press, not on the release.
 */
#include "ribbon/ZynRibbonCaptionButton.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "ribbon/ZynRibbonBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCaptionButton, CZynRibbonButton)
IMPLEMENT_DYNCREATE(CZynRibbonCaptionCustomButton, CZynRibbonCaptionButton)

CZynRibbonCaptionButton::CZynRibbonCaptionButton(UINT id, HWND hostWindow) : m_hwndHost(hostWindow)
{
    m_nID = id;
    m_bLoadToolTip = FALSE; // the texts of system commands are those of the menu
}

// The small and medium sizes return this one too. The margin counts on both sides: a system width
// of 19 with a margin of 4 gives 19 + 2 * 4 = 27.
CSize CZynRibbonCaptionButton::GetLargeSize(CDC*)
{
    const CWnd* host = GetParentWnd();
    CSize margins = GetDefaultMargins();
    return CSize(CZynCommonTools::GetSystemMetricsForWindow(host, SM_CXMENUSIZE) + 2 * margins.cx,
                 CZynCommonTools::GetSystemMetricsForWindow(host, SM_CYMENUSIZE) + 2 * margins.cy);
}

void CZynRibbonCaptionButton::OnDraw(CDC* dc)
{
    Theme().DrawRibbonCaptionButton(dc, this);
}

BOOL CZynRibbonCaptionButton::OnMouseButtonUp(CPoint)
{
    // A release counts only while the button is still both pressed and highlighted.
    if (!IsPressed() || !IsHighlighted() || IsDisabled())
        return FALSE;
    m_bHighlighted = FALSE;
    // A host given explicitly wins over the bar's parent. With neither, the handle stays null,
    // IsWindow fails and no command goes out.
    HWND host = m_hwndHost;
    if (!host && GetOwnerRibbonBar())
        host = AfxGetSafeHwnd(GetOwnerRibbonBar()->GetParent());
    // Posted and not sent, so that a command such as close runs after this method has returned and
    // cannot destroy the button under it.
    if (::IsWindow(host))
        ::PostMessageW(host, WM_SYSCOMMAND, m_nID, 0);
    return TRUE;
}

void CZynRibbonCaptionButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonCaptionButton, &other))
        m_hwndHost = button->m_hwndHost;
}

// --- Buttons of the program

CZynRibbonCaptionCustomButton::CZynRibbonCaptionCustomButton(UINT id, int visibility)
    : CZynRibbonCaptionButton(id), m_nVisibility(visibility)
{
    // The base constructor has just set this to FALSE, so it must be set again here in the body.
    m_bLoadToolTip = TRUE;
}

void CZynRibbonCaptionCustomButton::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonCaptionButton::CopyFrom(other);
    if (auto* button = DYNAMIC_DOWNCAST(CZynRibbonCaptionCustomButton, &other))
        m_nVisibility = button->m_nVisibility;
}

void CZynRibbonCaptionCustomButton::OnDraw(CDC* dc)
{
    // Returns before DrawContent, so an override of DrawContent is not reached for a button with
    // both a menu and a default command.
    if (HasMenu() && m_bDefaultCommand) {
        CZynRibbonButton::OnDraw(dc);
        return;
    }
    CZynRibbonCaptionButton::OnDraw(dc);
    DrawContent(dc);
}

void CZynRibbonCaptionCustomButton::DrawContent(CDC* dc)
{
    CSize size = GetImageSize(FALSE);
    if (size.cx > 0 && size.cy > 0) {
        // Centres the image. In a width of 30 an image of 16 starts 7 pixels in; one of 40 would
        // start at -5, which the maximum turns into 0.
        CPoint corner(m_rect.left + std::max<int>(0, (m_rect.Width() - size.cx) / 2),
                      m_rect.top + std::max<int>(0, (m_rect.Height() - size.cy) / 2));
        DrawImage(dc, FALSE, CRect(corner, size));
    }
    if (!HasBadge())
        return;
    constexpr int right = 2, bottom = 8;
    CRect inner = m_rect;
    inner.DeflateRect(1, 1);
    DrawBadge(dc, CZynCommonTools::AlignRect(inner, GetBadgeSize(), right, bottom));
}

BOOL CZynRibbonCaptionCustomButton::IsHiddenByCustomization() const
{
    const CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (!bar || bar->IsCommandHidden(m_nID))
        return TRUE;
    // Backstage is tested first, so it decides when the ribbon is collapsed as well. A visibility
    // of 3 (1 + 2) shows the button normally and in the backstage, but 3 & 4 is 0, so it is hidden
    // when collapsed. The default of 0 hides it in all three modes.
    int needed = bar->IsBackstageMode()        ? ShownInBackstage
                 : bar->IsCollapsedToCaption() ? ShownWhenCollapsed
                                               : ShownNormally;
    return !(m_nVisibility & needed);
}

// --- The hidden ribbon

void CZynRibbonAutoHideButton::OnDraw(CDC* dc)
{
    // The fill returns the text colour that suits it, and the glyph variant is chosen from that
    // colour.
    COLORREF text = Theme().FillRibbonCaptionButton(dc, this, m_rect);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Dots, m_rect, CZynGlyphImages::VariantForText(text));
}

BOOL CZynRibbonAutoHideButton::OnMouseButtonDown(CPoint)
{
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        bar->ShowAutoHidePopup(TRUE);
    return TRUE;
}
