/*
 * Runs an explorer bar: navigation buttons in front, an optional address window that can stretch,
 * a history menu and the frame's glass. The setters only store commands and the address window;
 * GetMaxButtonHeight later inserts the buttons that are missing. LayoutButtons places them and
 * refreshes the rectangles that painting and the history menu read. The pictures are loaded on
 * creation and again when theme, direction, icon size or DPI changes. AdjustSizeImmediate keeps
 * the glass as high as the bar, and m_bOnGlass then affects how flat buttons look and whether
 * empty space drags the frame.
 */
#include "bars/toolbars/ZynExplorerToolBar.h"

#include <algorithm>

#include "app/ZynContextMenuManager.h"
#include "bars/toolbars/CustomizeButton.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "frames/ZynLibraryFrame.h"
#include "resources/drawing/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynExplorerToolBar, CZynToolBar)

BEGIN_MESSAGE_MAP(CZynExplorerToolBar, CZynToolBar)
ON_WM_CREATE()
ON_WM_SHOWWINDOW()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_SETTINGCHANGE()
ON_WM_CONTEXTMENU()
ON_WM_WINDOWPOSCHANGED()
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynExplorerToolBar::OnThemeChange)
ON_REGISTERED_MESSAGE(ZYLM_POSTDPICHANGED, &CZynExplorerToolBar::OnPostedDpi)
END_MESSAGE_MAP()

namespace
{

// States of the pictures, in their order
enum PictureState { PictureDisabled, PictureNormal, PictureHot, PicturePressed };

BOOL IsLibraryFrame(CWnd* window)
{
    return CZynLibraryFrame::Of(window) != nullptr;
}

}

// --- Creation

BOOL CZynExplorerToolBar::Create(CWnd* parentWnd, DWORD style, UINT id)
{
    return CreateEx(parentWnd, 0, style, id);
}

// The control style is ignored, and the gripper is taken out of both the creation style and the
// bar style. The result is TRUE only if the parent has a library frame and that frame accepts the
// bar.
BOOL CZynExplorerToolBar::CreateEx(CWnd* parentWnd, DWORD, DWORD style, UINT id)
{
    if (!CZynToolBar::CreateEx(parentWnd, 0, style & ~DWORD(CBRS_GRIPPER), CRect(1, 1, 1, 1), id))
        return FALSE;
    SetBarStyle(GetBarStyle() & ~DWORD(CBRS_GRIPPER));
    SetControlBarStyle(GetControlBarStyle() | ZYN_BAR_CLOSE);
    if (!IsLibraryFrame(parentWnd))
        return FALSE;
    return CZynLibraryFrame::Of(parentWnd)->AddControlBar(this, TRUE);
}

int CZynExplorerToolBar::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynToolBar::OnCreate(createStruct) == -1)
        return -1;
    // Needs the window, because the strips are scaled for it and mirrored by its extended style;
    // so it comes after the base's creation.
    LoadNavigationImages();
    return 0;
}

// With a hot set, hot takes the main place and images becomes the cold set; without one, images is
// the main set and there is no cold one. So images 10 and hot 11 give m_nCold 10 and m_nImages 11,
// while images 10 alone gives m_nCold 0 and m_nImages 10.
BOOL CZynExplorerToolBar::LoadBitmapLocked(UINT images, UINT hot, UINT disabled, UINT menu, UINT menuDisabled)
{
    CZynToolBarImageIds ids;
    ids.m_nCold = hot ? images : 0;
    ids.m_nImages = hot ? hot : images;
    ids.m_nDisabled = disabled;
    ids.m_nMenu = menu;
    ids.m_nMenuDisabled = menuDisabled;
    return LoadBitmapEx(ids, TRUE);
}

// Unlike in LoadBitmapLocked, the places are fixed here: images is the cold set and hot the main
// one, even when either is 0.
BOOL CZynExplorerToolBar::LoadToolBarLocked(UINT resource, UINT hot, UINT disabled, UINT images, UINT menu,
                                            UINT menuDisabled)
{
    CZynToolBarImageIds ids;
    ids.m_nCold = images;
    ids.m_nImages = hot;
    ids.m_nDisabled = disabled;
    ids.m_nMenu = menu;
    ids.m_nMenuDisabled = menuDisabled;
    return LoadToolBarEx(resource, ids, TRUE);
}

// --- Buttons

// Or is the space behind them
static BOOL StandsInNavigation(CZynToolbarButton* button)
{
    // The spacer has command 0 and does not count as a navigation button, so it is recognised by
    // its class. A null button gives FALSE, which ends the loops that call this.
    const auto* navigation = DYNAMIC_DOWNCAST(CZynExplorerNavigationButton, button);
    return button && (button->IsExplorerNavigationButton() || (navigation && navigation->IsSpacer()));
}

// Takes out the leading run of navigation buttons, spacer included, so that old and new commands
// cannot mix. The run ends at the first button of another kind, or when RemoveButton fails.
void CZynExplorerToolBar::SetNavigationButtons(UINT backCmd, UINT forwardCmd, UINT historyDropDownCmd,
                                               UINT historyItemCmd, int spacerWidth, UINT upCmd, BOOL flat,
                                               UINT furtherCmd, UINT refreshCmd, UINT fourthCmd)
{
    m_uiBackCmd = backCmd;
    m_uiForwardCmd = forwardCmd;
    m_uiHistoryDropDownCmd = historyDropDownCmd;
    m_uiHistoryItemCmd = historyItemCmd;
    m_nSpacerWidth = spacerWidth;
    m_uiUpCmd = upCmd;
    m_bFlat = flat;
    m_uiFurtherCmd = furtherCmd;
    m_uiRefreshCmd = refreshCmd;
    m_uiFourthCmd = fourthCmd;

    // The next layout inserts those of now.
    while (StandsInNavigation(GetButton(0)) && RemoveButton(0))
        ;
}

void CZynExplorerToolBar::SetAddressBar(UINT cmd, HWND hwndAddress, BOOL stretch, int minWidth, CRect marginsRect)
{
    // Comes before the fields are overwritten: the old handle is needed to hide the window, and
    // the old command to find its button.
    if (m_hwndAddress && !hwndAddress) {
        if (::IsWindow(m_hwndAddress))
            ::ShowWindow(m_hwndAddress, SW_HIDE);
        if (const int index = CommandToIndex(m_uiAddressCmd); index >= 0)
            RemoveButton(index);
    }
    m_hwndAddress = hwndAddress;
    // A null window clears the command, and with it the stretch command, so neither
    // InsertMissingButtons nor LayOutStretched acts on an address any more.
    m_uiAddressCmd = hwndAddress ? cmd : 0;
    m_uiStretchCmd = stretch ? m_uiAddressCmd : 0;
    m_nAddressMinWidth = minWidth;
    m_rectAddressMargins = marginsRect;
}

// index moves past each inserted button and goes back to the caller, who thus knows where the
// navigation ends. With back and forward in front, the history button lands at index 2, where
// DrawNavigationFrame looks for it.
void CZynExplorerToolBar::InsertNavigationButtons(int& index)
{
    // A command of 0 and one that already has a button are both skipped.
    const auto insert = [&](UINT command) {
        if (command != 0 && CommandToIndex(command) < 0)
            InsertButton(CZynExplorerNavigationButton(command), index++);
    };
    insert(m_uiBackCmd);
    insert(m_uiForwardCmd);
    // Without a forward command the history gets no button; OnContextMenu can still offer it by a
    // right click on back.
    if (m_uiForwardCmd != 0 && m_uiHistoryDropDownCmd != 0)
        InsertButton(CZynExplorerNavigationHistoryButton(m_uiHistoryDropDownCmd), index++);
    insert(m_uiUpCmd);
    insert(m_uiRefreshCmd);
    insert(m_uiFurtherCmd);
    insert(m_uiFourthCmd);
    // Id 0 makes this the spacer. m_nSpacerWidth is kept unscaled and is scaled only here.
    InsertButton(CZynExplorerNavigationButton(0, CZynCommonTools::ScaleByDpi(m_nSpacerWidth, this)), index++);
}

void CZynExplorerToolBar::InsertMissingButtons()
{
    int index = 0;
    // The back button stands for the whole set: if it is missing the set is inserted, if it is
    // there no other navigation button is looked for. Repeated calls therefore add nothing.
    if (m_uiBackCmd != 0 && CommandToIndex(m_uiBackCmd) < 0)
        InsertNavigationButtons(index);
    BOOL isChanged = index > 0;
    // The address belongs right behind the navigation. If that was inserted just now, index is
    // already past it; if not, the loop walks over the buttons that are there.
    if (m_uiAddressCmd != 0 && CommandToIndex(m_uiAddressCmd) < 0) {
        while (StandsInNavigation(GetButton(index))) // of an earlier layout
            ++index;
        ShowAddress(TRUE);
        InsertButton(CZynExplorerAddressButton(m_uiAddressCmd, m_hwndAddress, m_nAddressMinWidth, m_rectAddressMargins),
                     index);
        isChanged = TRUE;
    }
    // Otherwise the new buttons would keep their initial state until the next command update.
    if (isChanged)
        if (CFrameWnd* frame = CZynSystemInfo::FindParentFrame(this))
            OnUpdateCmdUI(frame, TRUE);
}

// --- Layout

int CZynExplorerToolBar::GetMaxButtonHeight()
{
    // Asking for the height has a side effect: missing buttons are inserted first, so that the
    // base measures them too.
    if (GetSafeHwnd())
        InsertMissingButtons();
    return CZynToolBar::GetMaxButtonHeight();
}

CSize CZynExplorerToolBar::CalcLayout(DWORD mode, int length)
{
    CSize size = CZynToolBar::CalcLayout(mode, length);
    // The frame picture is no button, so the bar's height must allow for it separately, with 2
    // pixels to spare. A picture 29 high makes the bar at least 31 high.
    if (m_uiBackCmd != 0 && !m_bFlat)
        size.cy = std::max(size.cy, GetFrameImageSize().cy + 2);
    return size;
}

// Adds up the widths in front of the customize button. A hidden stretch button counts with its
// minimum width, so that it can return once there is room; other hidden buttons add nothing.
// Visible buttons of 250 and a hidden address with a minimum of 50 give 300.
int CZynExplorerToolBar::CalcButtonsWidth(CDC* dc, CSize defaultSize, int& stretchIndex)
{
    stretchIndex = -1;
    int width = 0;
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* button = GetButton(i);
        if (button == m_pCustomizeButton)
            break;
        if (button->m_nID == m_uiStretchCmd && m_uiStretchCmd != 0)
            stretchIndex = i;
        if (button->m_bVisible)
            width += button->OnCalculateSize(dc, defaultSize, TRUE).cx;
        else if (i == stretchIndex)
            width += m_nAddressMinWidth;
    }
    return width;
}

void CZynExplorerToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || GetCount() == 0)
        return;
    const CZynDpiContextScope scope(this);
    // On failure LayOutStretched has already made an address without room invisible, so the base
    // lays out the rest without it. CenterButtons then changes only the vertical places.
    if (!LayOutStretched()) {
        CZynToolBar::LayoutButtons();
        CenterButtons();
    }
    // Reads the button rectangles set above, and the redraw below paints from its result, so this
    // order has to stay.
    UpdateNavigationRects();
    UpdateTooltips(TRUE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

// The address window takes what the other buttons leave. FALSE: there is none, or it finds no room.
BOOL CZynExplorerToolBar::LayOutStretched()
{
    if (m_uiStretchCmd == 0)
        return FALSE;
    CRect clientRect;
    GetClientRect(clientRect);
    const CSize defaultSize(GetColumnWidth(), GetRowHeight());
    CClientDC dc(this);
    CFont* oldFont = SelectDefaultFont(&dc);
    int stretch = -1;
    const int total = CalcButtonsWidth(&dc, defaultSize, stretch);
    CZynToolbarButton* stretched = GetButton(stretch);
    // The bar must be wider than the sum, not just equal: 300 fits into 301 but not into 300.
    if (stretched)
        stretched->m_bVisible = total < clientRect.Width();
    const BOOL fits = stretched && stretched->m_bVisible;
    int x = clientRect.left;
    if (fits && m_pCustomizeButton)
        m_pCustomizeButton->m_lstHidden.RemoveAll();
    for (int i = 0; fits && i < GetCount(); ++i) {
        CZynToolbarButton* button = GetButton(i);
        button->m_bHiddenByLayout = FALSE; // a bar that was narrower has no say any more
        if (button == m_pCustomizeButton || !button->m_bVisible) {
            button->SetRect(CRect(0, 0, 0, 0));
            continue;
        }
        CSize size = button->OnCalculateSize(&dc, defaultSize, TRUE);
        // The address gets the rest: with a sum of 300 in a bar 500 wide, 200 are added to its own
        // width.
        if (button == stretched)
            size.cx += clientRect.Width() - total;
        // The full row height gives buttons with text below one common top when they are centred.
        if (button->m_bTextBelow)
            size.cy = defaultSize.cy;
        // A button 24 high in a bar of 40 starts 8 below the top; one taller than the bar starts
        // at the top, not above it.
        const int y = clientRect.top + std::max(0, (clientRect.Height() - int(size.cy)) / 2);
        button->SetRect(CRect(CPoint(x, y), size));
        x += size.cx;
    }
    dc.SelectObject(oldFont);
    return fits;
}

void CZynExplorerToolBar::CenterButtons()
{
    CRect clientRect;
    GetClientRect(clientRect);
    for (int i = 0; i < GetCount(); ++i) {
        CZynToolbarButton* button = GetButton(i);
        CRect rect = button->m_rect;
        if (rect.IsRectEmpty() || !button->m_bVisible || rect.Height() >= clientRect.Height())
            continue;
        // The horizontal place stays as the base set it. A button 22 high in a bar of 40 moves to
        // 9.
        rect.MoveToY(clientRect.top + (clientRect.Height() - rect.Height()) / 2);
        button->SetRect(rect);
    }
}

// All three rectangles are emptied first, so without a back command the frame and the history stay
// empty. The spacer does not count as a navigation button, so m_rectNavigation ends in front of
// it.
void CZynExplorerToolBar::UpdateNavigationRects()
{
    m_rectFrame.SetRectEmpty();
    m_rectNavigation.SetRectEmpty();
    m_rectHistory.SetRectEmpty();
    for (int i = 0; i < GetCount(); ++i)
        if (const CZynToolbarButton* button = GetButton(i); button->IsExplorerNavigationButton())
            m_rectNavigation.UnionRect(m_rectNavigation, button->GetRect());
    if (m_uiBackCmd == 0)
        return;
    GetItemRect(CommandToIndex(m_uiBackCmd), m_rectFrame);
    CRect forwardRect(0, 0, 0, 0);
    if (m_uiForwardCmd != 0) {
        GetItemRect(CommandToIndex(m_uiForwardCmd), forwardRect);
        // The frame keeps the top, bottom and left of the back button and is widened to 2 pixels
        // past forward.
        m_rectFrame.right = forwardRect.right + 2;
    }
    if (m_uiHistoryDropDownCmd != 0)
        GetItemRect(CommandToIndex(m_uiHistoryDropDownCmd), m_rectHistory);
}

// The address takes all that there is.
CZynToolBar::Length CZynExplorerToolBar::FindLength() const
{
    const Length length = CZynToolBar::FindLength();
    // Only a bar that would be as long as its buttons is changed; any other length of the base
    // passes through.
    return length == Length::Buttons && m_uiStretchCmd != 0 ? Length::Given : length;
}

void CZynExplorerToolBar::ShowAddress(BOOL show)
{
    // The caller owns the window and may have destroyed it, so the handle is tested first. Showing
    // it does not activate it.
    if (::IsWindow(m_hwndAddress))
        ::ShowWindow(m_hwndAddress, show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynExplorerToolBar::ShowControlBar(BOOL show, BOOL delay, BOOL activate)
{
    CZynToolBar::ShowControlBar(show, delay, activate);
    ShowAddress(show);
}

void CZynExplorerToolBar::OnWindowPosChanged(WINDOWPOS* lpwndpos)
{
    CZynToolBar::OnWindowPosChanged(lpwndpos);
    if (!::IsWindow(m_hwndAddress))
        return;
    if (!(lpwndpos->flags & SWP_NOMOVE))
        LayoutButtons(); // the window may be a child of the frame
    // The bar may have come to lie above the address window, so that is raised again without being
    // activated.
    if (!(lpwndpos->flags & SWP_NOZORDER))
        ::SetWindowPos(m_hwndAddress, HWND_TOP, 0, 0, 0, 0, SWP_NOACTIVATE | SWP_NOMOVE | SWP_NOSIZE);
}

// --- Pictures

COLORREF CZynExplorerToolBar::GetGlyphColor()
{
    // UnsetColor means that the bar has no colour of its own; the system's button text colour then
    // takes its place.
    const COLORREF clr = GetNavigationTextColor();
    return clr == UnsetColor ? SystemInfo().m_clrBtnText : clr;
}

void CZynExplorerToolBar::LoadStrip(CZynImageStrip& strip, UINT id, CSize size)
{
    // The same strip is loaded many times, so it is emptied and set back to scale 1 first. The
    // size is that of one unscaled picture, and scaling for this window comes last.
    strip.Clear();
    strip.m_dScale = 1.0;
    strip.m_sizeImage = size;
    strip.Load(id);
    CZynCommonTools::GetScaledImageSize(strip, this);
}

void CZynExplorerToolBar::LoadNavigationImages()
{
    const CZynResourceScope scope;
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL large = IsLargeIcons();
    LoadStrip(m_NavImages, manager->GetExplorerNavImagesId(large), large ? CSize(32, 32) : CSize(25, 25));
    LoadStrip(m_FrameImages, manager->GetExplorerToolbarImagesId(large), large ? CSize(87, 36) : CSize(76, 29));
    if (GetExStyle() & WS_EX_LAYOUTRTL && !CZynImageStrip::IsRTL()) { // else they came mirrored
        m_NavImages.Mirror();
        m_FrameImages.Mirror();
    }
    manager->AdaptExplorerToolbarImages(m_NavImages, m_FrameImages);

    const CSize glyphSize = large ? CSize(24, 24) : CSize(16, 16);
    const COLORREF clr = GetGlyphColor();
    const BOOL dark = CZynGdiPainter::IsDarkColor(clr);
    // One resource is loaded three times and coloured in three ways: tinted only if the glyph
    // colour is dark, inverted in lightness for use with light text, and grey for disabled
    // buttons.
    for (CZynImageStrip* strip : {&m_Glyphs, &m_GlyphsInverted, &m_GlyphsDisabled})
        LoadStrip(*strip, IDR_EXPLORER_GLYPHS, glyphSize);
    if (dark)
        m_Glyphs.AdaptColors(0, clr);
    m_GlyphsInverted.InvertLightness();
    m_GlyphsDisabled.AdaptColors(0, dark ? RGB(0x7F, 0x7F, 0x7F) : RGB(0xAA, 0xAA, 0xAA));
}

void CZynExplorerToolBar::OnChangeRTL(BOOL rtl)
{
    CZynToolBar::OnChangeRTL(rtl);
    LoadNavigationImages();
}

void CZynExplorerToolBar::OnChangeVisualManager()
{
    // Before there is a window, loading is left to OnCreate. The pictures come before the base
    // call, so that whatever it does finds the new ones.
    if (GetSafeHwnd())
        LoadNavigationImages();
    CZynToolBar::OnChangeVisualManager();
}

LRESULT CZynExplorerToolBar::OnThemeChange(WPARAM, LPARAM)
{
    LoadNavigationImages();
    return Default();
}

// --- Painting

void CZynExplorerToolBar::OnFillBackground(CDC* dc)
{
    // Paints only behind the navigation: the pictured frame, or for the flat look a rounded box,
    // and that on glass alone.
    if (m_rectNavigation.IsRectEmpty())
        return;
    if (!m_bFlat)
        DrawNavigationFrame(dc);
    else if (m_bOnGlass)
        Theme().DrawRoundedBoxFrame(dc, m_rectNavigation);
}

void CZynExplorerToolBar::DrawNavigationFrame(CDC* dc)
{
    if (SystemInfo().IsHighContrastMode())
        return;
    constexpr int HistoryIndex = 2;
    enum { NoHistory, History, HistoryHot, HistoryOpen };
    const CZynToolbarButton* history = m_uiHistoryDropDownCmd ? GetButton(HistoryIndex) : nullptr;
    int image = NoHistory;
    // An open menu wins over a highlighted button. A disabled history uses the same picture as no
    // history.
    if (history && !history->IsDisabled())
        image = m_bHistoryMenu ? HistoryOpen : IsButtonHighlighted(HistoryIndex) ? HistoryHot : History;

    CRect rect = m_rectFrame;
    // Centres the picture on the back button at its own height: a button from 2 to 32 and a
    // picture 29 high give 2 to 31.
    rect.top = (m_rectFrame.top + m_rectFrame.bottom - int(GetFrameImageSize().cy)) / 2;
    rect.bottom = rect.top + GetFrameImageSize().cy;
    rect.right = std::max(rect.right, m_rectHistory.right);
    m_FrameImages.DrawEx(dc, rect, image);
}

// Finds the glyph of a command and the first of its four state pictures. Forward is told by the
// flag, not by its command; a command outside the table, such as back, gets 0 for both.
CZynExplorerToolBar::NavigationButton CZynExplorerToolBar::GetNavigationButton(UINT command, BOOL forward) const
{
    if (forward)
        return {command, 1, 4};
    const NavigationButton buttons[] = {
        {m_uiFurtherCmd, 2, 8}, {m_uiUpCmd, 3, 12}, {m_uiRefreshCmd, 4, 16}, {m_uiFourthCmd, 5, 20}};
    for (const NavigationButton& button : buttons)
        if (button.nCommand == command)
            return button;
    return {command, 0, 0};
}

void CZynExplorerToolBar::DrawNavigationButton(CDC* dc, CZynToolbarButton* toolbarButton, BOOL forward, CRect rect,
                                               BOOL highlighted)
{
    const NavigationButton button = GetNavigationButton(toolbarButton->m_nID, forward);
    // Pressed counts only together with highlighted; without that the button is drawn as normal,
    // even while IsPressed holds.
    const BOOL pressed = highlighted && toolbarButton->IsPressed();
    const int state = pressed       ? CZynToolbarButton::Marked
                      : highlighted ? CZynToolbarButton::Hot
                                    : CZynToolbarButton::Normal;
    if (m_bFlat) {
        DrawFlatButton(dc, toolbarButton, button.nGlyph, rect, highlighted, state);
        return;
    }
    // Refresh starts at 16, so pressed it is 16 + 3 = 19. Disabled is tested first and gives 16,
    // whatever else holds.
    const int picture = button.nPicture + (toolbarButton->IsDisabled() ? PictureDisabled
                                           : pressed                   ? PicturePressed
                                           : highlighted               ? PictureHot
                                                                       : PictureNormal);
    const BOOL round = button.nGlyph < 2; // back and forward lie in their frame
    if (!round)
        toolbarButton->FillBackground(dc, rect, highlighted);
    CRect imageRect = rect;
    // All but forward are drawn 2 pixels further right; forward is aligned to the far side instead
    // of being centred.
    if (!forward)
        imageRect.OffsetRect(2, 0);
    m_NavImages.DrawEx(dc, imageRect, picture, forward ? CZynImageStrip::AlignFar : CZynImageStrip::AlignCenter,
                       CZynImageStrip::AlignCenter);
    if (!round && state != CZynToolbarButton::Normal)
        Theme().DrawButtonBorder(dc, toolbarButton, rect, state);
}

void CZynExplorerToolBar::DrawFlatButton(CDC* dc, CZynToolbarButton* button, int glyph, CRect rect, BOOL highlighted,
                                         int state)
{
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    const BOOL active = state != CZynToolbarButton::Normal && !button->IsDisabled();
    if (active)
        button->FillBackground(dc, rect, highlighted);
    // The colour is not painted with, it only selects the strip. The bar's own text colour
    // replaces the theme's in the normal state alone. A light colour takes the inverted glyphs,
    // except on glass, and a disabled button takes the grey ones in any case.
    COLORREF clr = manager->GetToolbarButtonTextColor(button, state);
    if (state == CZynToolbarButton::Normal && GetNavigationTextColor() != UnsetColor)
        clr = GetNavigationTextColor();
    CZynImageStrip& strip = button->IsDisabled()                               ? m_GlyphsDisabled
                            : CZynGdiPainter::IsLightColor(clr) && !m_bOnGlass ? m_GlyphsInverted
                                                                               : m_Glyphs;
    strip.DrawEx(dc, rect, glyph, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter);
    if (active)
        manager->DrawButtonBorder(dc, button, rect, state);
}

// --- History

INT_PTR CZynExplorerToolBar::OnToolHitTest(CPoint point, TOOLINFO* ti) const
{
    // Reports no tool while the history menu is open, so no tooltip comes up beside it.
    return m_bHistoryMenu ? -1 : CZynToolBar::OnToolHitTest(point, ti);
}

void CZynExplorerToolBar::OpenHistoryMenu(CPoint point, HistoryPart part)
{
    // Messages are handled while the menu is open and the bar's window may be destroyed by one, so
    // a copy of the handle is tested before invalidating.
    HWND hwnd = m_hWnd;
    {
        // The flag holds only inside this block, so the repaint that follows shows the frame as
        // closed. m_historyPart has to be set before the menu is built.
        const CZynValueScope open(m_bHistoryMenu, TRUE);
        m_historyPart = part;
        ShowHistoryMenu(this, point.x, point.y);
    }
    if (::IsWindow(hwnd))
        InvalidateRect(m_rectHistory.IsRectEmpty() ? m_rectNavigation : m_rectHistory);
}

BOOL CZynExplorerToolBar::ShowHistoryMenu(CWnd* window, int x, int y)
{
    CMenu menu;
    if (m_uiHistoryItemCmd == 0 || !menu.CreatePopupMenu())
        return FALSE;
    menu.AppendMenu(MF_STRING, m_uiHistoryItemCmd, u"<HISTORY ITEM>");
    HWND hwnd = m_hWnd;
    const UINT command = TrackContextMenu(menu, CPoint(x, y), window);
    // Posted, not sent, so that the command runs after this call has returned. A menu closed
    // without a choice gives 0 and still counts as shown.
    if (command != 0 && ::IsWindow(hwnd))
        GetCommandTarget()->PostMessage(WM_COMMAND, command);
    return TRUE;
}

// Back and forward show their part of the history on a right click, unless it has a button of its own.
void CZynExplorerToolBar::OnContextMenu(CWnd* window, CPoint point)
{
    CPoint clientPoint = point;
    ScreenToClient(&clientPoint);
    const CZynToolbarButton* button = GetButton(HitTest(clientPoint));
    const BOOL ownButton = m_uiHistoryDropDownCmd != 0 && m_uiForwardCmd != 0;
    // The spacer has id 0, which equals a forward command that is not set; the last test keeps it
    // from opening the history.
    if (button && !button->IsDisabled() && m_uiHistoryItemCmd != 0 && !ownButton &&
        (button->m_nID == m_uiBackCmd || button->m_nID == m_uiForwardCmd) && button->m_nID != 0) {
        // Without a forward command the back button stands for the whole history.
        OpenHistoryMenu(point, m_uiForwardCmd == 0            ? WholeHistory
                               : button->m_nID == m_uiBackCmd ? BackHistory
                                                              : ForwardHistory);
        return;
    }
    CZynToolBar::OnContextMenu(window, point);
}

// --- The frame behind the bar: glass, and dragging by what is empty

void CZynExplorerToolBar::AdjustSizeImmediate(BOOL recalc)
{
    // The base sizes the bar first, because ExtendGlass takes its margin from the height of the
    // window.
    CZynToolBar::AdjustSizeImmediate(recalc);
    if (GetSafeHwnd())
        ExtendGlass();
}

// The top margin is the bar's height if composition, m_bGlass, visibility, title bar colours and
// theme all allow glass, else 0. A margin of 0 is passed on only to take back glass that is there.
void CZynExplorerToolBar::ExtendGlass()
{
    CZynSystemInfo& info = SystemInfo();
    CRect marginsRect(0, 0, 0, 0);
    if (info.IsDwmCompositionEnabled() && m_bGlass && !m_bHidden && !info.IsAccentColorOnTitleBars() &&
        Theme().IsDwmCompositionUsed()) {
        CRect rect;
        GetWindowRect(rect);
        marginsRect.top = rect.Height();
    }
    const BOOL wasOnGlass = m_bOnGlass;
    if (marginsRect.top == 0 && !wasOnGlass)
        return;
    // m_bOnGlass follows only if the call succeeds, and the message below goes out only if it
    // changed.
    if (info.ExtendFrameIntoClientArea(*GetParent(), marginsRect, marginsRect.top > 0 ? 1 : -1))
        m_bOnGlass = marginsRect.top > 0;
    if (m_bOnGlass != wasOnGlass)
        SendMessage(ZYLM_ONSETCONTROLAERO, WPARAM(m_bOnGlass));
}

void CZynExplorerToolBar::RefreshGlass()
{
    if (!m_bGlass || !GetSafeHwnd())
        return;
    AdjustSizeImmediate();
    RedrawWindow();
}

void CZynExplorerToolBar::OnShowWindow(BOOL show, UINT status)
{
    CZynToolBar::OnShowWindow(show, status);
    // Set before ExtendGlass, which reads it and then takes the glass back from a hidden bar.
    m_bHidden = !show;
    if (m_bHidden && m_bOnGlass)
        ExtendGlass();
}

// Makes empty space in the bar act as the frame's caption. The point is converted because
// nonclient messages carry screen coordinates. FALSE, as over a button or in a dialog, leaves the
// click to the caller.
BOOL CZynExplorerToolBar::DragFrame(UINT message, CPoint point)
{
    if ((!m_bOnGlass && !Theme().IsCaptionAreaDraggable()) || HitTest(point) >= 0 ||
        GetParent()->IsKindOf(RUNTIME_CLASS(CDialog)))
        return FALSE;
    ClientToScreen(&point);
    GetParent()->SendMessage(message, HTCAPTION, MAKELPARAM(point.x, point.y));
    return TRUE;
}

void CZynExplorerToolBar::OnLButtonDown(UINT flags, CPoint point)
{
    // While the history menu is open the press is dropped: it neither drags the frame nor reaches
    // the base.
    if (!m_bHistoryMenu && !DragFrame(WM_NCLBUTTONDOWN, point))
        CZynToolBar::OnLButtonDown(flags, point);
}

void CZynExplorerToolBar::OnLButtonDblClk(UINT flags, CPoint point)
{
    if (!DragFrame(WM_NCLBUTTONDBLCLK, point))
        CZynToolBar::OnLButtonDblClk(flags, point);
}

void CZynExplorerToolBar::OnSettingChange(UINT flags, LPCTSTR section)
{
    CZynToolBar::OnSettingChange(flags, section);
    AdjustSizeImmediate();
}

LRESULT CZynExplorerToolBar::OnPostedDpi(WPARAM wParam, LPARAM lParam)
{
    // Read before the base handles the change, so that the layout below works with the length the
    // bar had until then.
    const Length before = m_length;
    const CZynWindowGuard guard(this);
    const LRESULT result = CZynToolBar::OnPostDPIChanged(wParam, lParam);
    if (!guard.IsAlive())
        return result;
    const CZynWindowValueScope length(this, m_length, before);
    // The pictures come first, because CalcLayout takes the least height of the bar from the frame
    // picture.
    LoadNavigationImages();
    FitToFixedLayout();
    AdjustSizeImmediate();
    LayoutButtons();
    return result;
}
