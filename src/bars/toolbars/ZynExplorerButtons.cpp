// The explorer toolbar's own kinds of buttons. They work only there.

#include <algorithm>

#include "bars/toolbars/ZynExplorerToolBar.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynExplorerNavigationButton, CZynToolbarButton)
IMPLEMENT_DYNCREATE(CZynExplorerNavigationHistoryButton, CZynToolbarMenuButton)
IMPLEMENT_SERIAL(CZynExplorerAddressButton, CZynToolbarButton, 1)

namespace
{

// Null for a button without a parent or in another kind of toolbar; callers then give no size,
// draw nothing or refuse the click.
CZynExplorerToolBar* BarOf(const CZynToolbarButton& button)
{
    return DYNAMIC_DOWNCAST(CZynExplorerToolBar, button.m_pWndParent);
}

}

// --- Navigation

CZynExplorerNavigationButton::CZynExplorerNavigationButton(UINT id, int spacerWidth)
    : CZynToolbarButton(id, NoImage), m_nSpacerWidth(spacerWidth)
{
}

// The cast is not checked, so src must be a button of this same class.
void CZynExplorerNavigationButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    m_nSpacerWidth = static_cast<const CZynExplorerNavigationButton&>(src).m_nSpacerWidth;
}

BOOL CZynExplorerNavigationButton::HasFlatNavigationLook() const
{
    const CZynExplorerToolBar* bar = BarOf(*this);
    return bar && bar->IsFlatNavigation();
}

CSize CZynExplorerNavigationButton::OnCalculateSize(CDC*, const CSize& defaultSize, BOOL)
{
    const CZynExplorerToolBar* bar = BarOf(*this);
    // A spacer has a fixed size and is handled first, as it needs no bar.
    if (IsSpacer())
        return CSize(m_nSpacerWidth, 4);
    if (!bar)
        return CSize(0, 0);
    if (bar->IsFlatNavigation()) {
        // A glyph of 16 x 16 with a padding of 10 gives at least 28 x 26; larger default sizes
        // win.
        const int padding = CZynCommonTools::ScaleByDpi(10, bar);
        const CSize size = bar->GetGlyphSize();
        return CSize(std::max(defaultSize.cx, size.cx + padding + 2), std::max(defaultSize.cy, size.cy + padding));
    }
    const CSize size = bar->GetNavigationImageSize();
    // With images 30 wide, the back button gets 32 and the other one 33. The history button's
    // width is computed to match.
    return CSize(size.cx + (m_nID == bar->GetBackCommand() ? 2 : 3), size.cy);
}

// Leaves the drawing to the bar and only tells it whether this is the forward button. A spacer
// stays blank.
void CZynExplorerNavigationButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL,
                                          BOOL)
{
    CZynExplorerToolBar* bar = BarOf(*this);
    if (bar && !IsSpacer())
        bar->DrawNavigationButton(dc, this, m_nID == bar->GetForwardCommand(), rect, highlight);
}

// --- History

CZynExplorerNavigationHistoryButton::CZynExplorerNavigationHistoryButton(UINT id)
{
    m_nID = id;
}

BOOL CZynExplorerNavigationHistoryButton::HasFlatNavigationLook() const
{
    const CZynExplorerToolBar* bar = BarOf(*this);
    return bar && bar->IsFlatNavigation();
}

// Without a bar or a command the button takes no room.
CSize CZynExplorerNavigationHistoryButton::OnCalculateSize(CDC*, const CSize& defaultSize, BOOL)
{
    const CZynExplorerToolBar* bar = BarOf(*this);
    if (!bar || !HasCommand())
        return CSize(0, 0);
    if (bar->IsFlatNavigation()) {
        // The height of a menu check mark serves for the width too: 15 gives 19.
        const int check = CZynCommonTools::GetSystemMetricsForWindow(bar, SM_CYMENUCHECK);
        return CSize(check + 4, std::max(check, int(defaultSize.cy)));
    }
    const CSize size = bar->GetNavigationImageSize();
    // Takes what the two navigation images leave of the frame's picture: with a picture of 90 and
    // images of 30 that is 90 - 60 - 3 = 27.
    return CSize(bar->GetFrameImageSize().cx - 2 * size.cx - 3, size.cy + 2);
}

// Reaches 4 pixels further left than the laid out m_rect, which itself stays unchanged.
CRect CZynExplorerNavigationHistoryButton::GetRect() const
{
    CRect rect = m_rect;
    rect.left -= 4;
    return rect;
}

void CZynExplorerNavigationHistoryButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL,
                                                 BOOL highlight, BOOL, BOOL)
{
    const CZynExplorerToolBar* bar = BarOf(*this);
    const BOOL highContrast = SystemInfo().IsHighContrastMode();
    if (!bar || (!bar->IsFlatNavigation() && !highContrast))
        return; // the frame's picture shows it
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL open = bar->IsHistoryMenuOpen();
    // An open menu keeps the button marked even after the mouse has left it. In the normal state
    // neither background nor border is drawn, just the arrow.
    const int state = open || (highlight && IsPressed()) ? Marked : highlight ? Hot : Normal;
    if (state != Normal)
        FillBackground(dc, rect, highlight);
    // In high contrast the arrow follows the text colour of this state, so that it stands out; a
    // disabled one takes the usual way.
    const int variant =
        highContrast && !IsDisabled()
            ? CZynGlyphImages::VariantForBackground(manager->GetToolbarButtonTextColor(this, state), TRUE)
            : manager->GetNavButtonImageState(highlight, IsPressed(), IsDisabled(), m_bOnGlass);
    CZynGlyphImages::DrawCentered(dc, manager->GetDropArrowGlyph(FALSE), rect, variant);
    if (state != Normal)
        manager->DrawButtonBorder(dc, this, rect, state);
}

// Opens the menu at the button's lower left corner, converted to screen coordinates.
BOOL CZynExplorerNavigationHistoryButton::OnClick(CWnd*, BOOL)
{
    CZynExplorerToolBar* bar = BarOf(*this);
    if (!bar)
        return FALSE;
    CPoint point(m_rect.left, m_rect.bottom);
    bar->ClientToScreen(&point);
    bar->OpenHistoryMenu(point, CZynExplorerToolBar::WholeHistory);
    return TRUE;
}

// --- Address

CZynExplorerAddressButton::CZynExplorerAddressButton(UINT id, HWND hwnd, int width, const CRect& marginsRect)
    : CZynToolbarButton(id, NoImage), m_hwnd(hwnd), m_nWidth(width), m_rectMargins(marginsRect)
{
}

// The copy refers to the same window as the original; no second one is made. Here too src must be
// of this class.
void CZynExplorerAddressButton::CopyFrom(const CZynToolbarButton& src)
{
    CZynToolbarButton::CopyFrom(src);
    const auto& other = static_cast<const CZynExplorerAddressButton&>(src);
    m_hwnd = other.m_hwnd;
    m_nWidth = other.m_nWidth;
    m_rectMargins = other.m_rectMargins;
}

// Also shows or hides the window, so measuring has a side effect. A button hidden only by the
// layout still reports its width, while an invisible one reports nothing.
CSize CZynExplorerAddressButton::OnCalculateSize(CDC*, const CSize& defaultSize, BOOL)
{
    if (::IsWindow(m_hwnd))
        ::ShowWindow(m_hwnd, m_bVisible && !m_bHiddenByLayout ? SW_SHOWNOACTIVATE : SW_HIDE);
    return m_bVisible ? CSize(m_nWidth, defaultSize.cy) : CSize(0, 0);
}

void CZynExplorerAddressButton::PlaceWindow()
{
    CWnd* parent = ::IsWindow(m_hwnd) ? CWnd::FromHandle(m_hwnd)->GetParent() : nullptr;
    // Before the first layout the rectangle is empty, and the window stays where it is.
    if (!parent || m_rect.IsRectEmpty() || !AfxGetSafeHwnd(m_pWndParent))
        return;
    const CRect marginsRect = CZynCommonTools::ScaleRectByDpi(m_rectMargins, m_pWndParent);
    CRect rect = m_rect;
    rect.DeflateRect(marginsRect);
    // The window may have another parent than the toolbar, and SetWindowPos expects coordinates of
    // that parent.
    m_pWndParent->MapWindowPoints(parent, rect);
    ::SetWindowPos(m_hwnd, nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE | SWP_NOZORDER);
}

void CZynExplorerAddressButton::SetRect(const CRect& rect)
{
    CZynToolbarButton::SetRect(rect);
    PlaceWindow();
}

// Changes only the right edge; the left one stays, and the window follows at once.
void CZynExplorerAddressButton::OnSize(int width)
{
    m_rect.right = m_rect.left + width;
    PlaceWindow();
}

void CZynExplorerAddressButton::OnShow(BOOL show)
{
    if (!::IsWindow(m_hwnd))
        return;
    ::ShowWindow(m_hwnd, show ? SW_SHOWNOACTIVATE : SW_HIDE);
    // Only a window that is shown needs its place brought up to date from m_rect.
    if (show)
        PlaceWindow();
}

// The base class goes first, because IsDisabled has to give the new state. The window is enabled
// or disabled only if it differs from that, so repeated updates do not disturb it.
void CZynExplorerAddressButton::SetStyle(UINT style)
{
    CZynToolbarButton::SetStyle(style);
    if (::IsWindow(m_hwnd) && ::IsWindowEnabled(m_hwnd) != !IsDisabled())
        ::EnableWindow(m_hwnd, !IsDisabled());
}
