/*
 * Shows a column of large buttons as a page of a shortcut bar and scrolls it when it is higher
 * than the pane. LayoutButtons places the buttons from m_nScrollOffset, works out m_bCanScrollDown
 * and shows or hides the two scroll buttons, so a change of offset, spacing or button height has
 * to be followed by a new layout. Wheel, panning, held scroll buttons and drags over them end in
 * ScrollByOffset, ScrollUp or ScrollDown, which keep m_nFirstVisible in step with the offset.
 * Further code moves the pane to another bar, restores its original buttons and presents the
 * scroll buttons to screen readers.
 */
#include "menus/ZynOutlookBarPane.h"

#include "bars/ZynMiniFrameWnd.h"
#include "core/ZynAccessible.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynGestures.h"
#include "core/ZynMessages.h"
#include "drawing/ZynGlyphImages.h"
#include "drawing/ZynMemoryDC.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynOutlookWnd.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookBarPane, CZynToolBar, 1)

BEGIN_MESSAGE_MAP(CZynOutlookBarPane, CZynToolBar)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_NCCALCSIZE()
ON_WM_SYSCOLORCHANGE()
ON_WM_TIMER()
ON_WM_LBUTTONUP()
ON_WM_MOUSEWHEEL()
ON_REGISTERED_MESSAGE(ZYLM_ONGETGESTURECONFIG, &CZynOutlookBarPane::OnGetGestureConfig)
END_MESSAGE_MAP()

namespace
{

constexpr int ScrollButtonMargin = 5; // to the edges of the pane
// In milliseconds, between two steps while a scroll button is held. PreTranslateMessage makes the
// first step without waiting for it.
constexpr UINT RepeatTime = 200;

// One strip for the panes that have no images of their own. Buttons refer to it by index, so
// clearing it or changing its transparent color through one pane affects the others as well.
CZynImageStrip& SharedImages()
{
    // As old as the process: it must not outlive what it draws with.
    static CZynImageStrip* images = [] {
        auto* strip = new CZynImageStrip;
        strip->m_clrTransparent = RGB(255, 0, 255);
        strip->EnableRTLMirror(FALSE);
        return strip;
    }();
    return *images;
}

}

CZynOutlookBarPane::CZynOutlookBarPane()
{
    m_bLocked = TRUE;
    m_bVisualManagerStyle = TRUE;
    m_bTextLabels = TRUE;
    m_ownImages.m_clrTransparent = m_clrTransparent;
    m_ownImages.EnableRTLMirror(FALSE);
}

// The options are set once the window exists, so OnCreate runs before they are known.
BOOL CZynOutlookBarPane::Create(CWnd* parentWnd, DWORD style, UINT id, DWORD options)
{
    if (!CZynToolBar::Create(parentWnd, style, id))
        return FALSE;
    SetControlBarStyle(options);
    return TRUE;
}

int CZynOutlookBarPane::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynToolBar::OnCreate(createStruct) == -1)
        return -1;
    CString text;
    // A title given by the creator is kept. It matters later: PerformDock uses the window text as
    // the label of the tab.
    GetWindowText(text);
    if (text.IsEmpty())
        SetWindowText(u"ShortcutsPane");

    CZynGestureConfig config;
    config.EnablePan(TRUE, GC_PAN_WITH_SINGLE_FINGER_VERTICALLY | GC_PAN_WITH_GUTTER | GC_PAN_WITH_INERTIA);
    CZynGestureApi::SetGestureConfig(m_hWnd, config);

    // Without borders the client area is the whole window, because OnNcCalcSize takes off nothing
    // but GetBorders().
    SetBarStyle(GetBarStyle() & ~(CBRS_BORDER_ANY | CBRS_GRIPPER));
    SetBorders(CRect(0, 0, 0, 0));
    CWnd::SetWindowPos(&wndBottom, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);

    CRect rect(CPoint(0, 0), GetScrollButtonSize());
    // Both start hidden, without WS_VISIBLE; PlaceScrollButton shows them when there is something
    // to scroll. They share the id -1, so the code tells them apart by address or window handle.
    if (!m_btnUp.Create(u"Scroll Up", WS_CHILD, rect, this, UINT(-1)) ||
        !m_btnDown.Create(u"Scroll Down", WS_CHILD, rect, this, UINT(-1)))
        return -1;
    m_btnUp.SetStdImage(CZynGlyphImages::LargeUp);
    m_btnDown.SetStdImage(CZynGlyphImages::LargeDown);
    for (CZynButton* button : {&m_btnUp, &m_btnDown}) {
        button->SetShowText(FALSE, FALSE);
        button->drawFocus = FALSE;
    }
    UpdateScrollButtonTheme();
    return 0;
}

void CZynOutlookBarPane::UpdateScrollButtonTheme()
{
    // In high contrast mode the buttons are not themed, whatever the style of the pane is. This is
    // worked out again when system colors or the visual manager change.
    m_btnUp.useTheme = m_btnDown.useTheme = m_bVisualManagerStyle && !SystemInfo().IsHighContrastMode();
}

// --- Buttons

CZynImageStrip& CZynOutlookBarPane::GetImages()
{
    return m_bOwnImages ? m_ownImages : SharedImages();
}

// Has to be called before the first button is added; later calls change nothing.
void CZynOutlookBarPane::EnableOwnImages(BOOL enable)
{
    if (m_Buttons.IsEmpty()) // the indexes of others would point to other pictures
        m_bOwnImages = enable;
}

// Replaces the whole strip in use, which is the shared one unless EnableOwnImages was called.
// Resource 0 only empties it and counts as success.
BOOL CZynOutlookBarPane::LoadImages(UINT resourceId, int cx, int cy)
{
    CZynImageStrip& images = GetImages();
    images.Clear();
    if (!resourceId)
        return TRUE;
    images.m_sizeImage = CSize(cx, cy);
    images.EnableAutoScale();
    if (images.m_nThemeKind == 0) // on dark themes they look as on toolbars
        images.m_nThemeKind = CZynToolBar::GetImages().m_images.m_nThemeKind;
    return images.Load(resourceId, nullptr, TRUE); // remembered, for another theme
}

BOOL CZynOutlookBarPane::AddButton(LPCTSTR label, UINT command, int image, int insertAt)
{
    return InternalAddButton(label, command, image, insertAt);
}

BOOL CZynOutlookBarPane::AddButton(HICON icon, LPCTSTR label, UINT command, int insertAt, BOOL alphaBlend)
{
    CZynImageStrip& images = GetImages();
    CSize size = CZynCommonTools::GetIconSize(icon);
    // The first icon sets the image size of an empty strip; later icons leave it as it is.
    if (images.GetCount() == 0)
        images.m_sizeImage = size;
    int image = -1;
    // With alpha blending the icon goes into the strip directly. Otherwise it is painted on a
    // bitmap filled with m_clrTransparent, the color that the strip leaves out when it draws.
    if (alphaBlend) {
        image = images.AddIcon(icon, TRUE);
    } else {
        CClientDC screenDC(this);
        CDC dc;
        dc.CreateCompatibleDC(&screenDC);
        CBitmap bitmap;
        bitmap.CreateCompatibleBitmap(&screenDC, size.cx, size.cy);
        CBitmap* old = dc.SelectObject(&bitmap);
        dc.FillSolidRect(CRect(CPoint(0, 0), size), m_clrTransparent);
        ::DrawIconEx(dc.GetSafeHdc(), 0, 0, icon, size.cx, size.cy, 0, nullptr,
                     CZynCommonTools::GetDrawIconFlags(this));
        // A bitmap has to be out of the device context before other code can select it or it can
        // be deleted.
        dc.SelectObject(old);
        image = images.AddImage(HBITMAP(bitmap.GetSafeHandle()));
    }
    return InternalAddButton(label, command, image, insertAt);
}

// All ways to add a button end here. The image is an index into GetImages(), and a null label
// becomes an empty text.
BOOL CZynOutlookBarPane::InternalAddButton(LPCTSTR label, UINT command, int image, int insertAt)
{
    auto button = std::make_unique<CZynOutlookButton>();
    button->m_nID = command;
    button->m_strText = label ? label : u"";
    button->m_nImage = image;
    button->m_bText = m_bTextLabels;
    button->m_bLocked = TRUE;
    // On failure the button still belongs to the unique_ptr and is deleted on return. On success
    // the list has it, and release() prevents a second delete.
    if (InsertButtonObject(button.get(), insertAt) == -1)
        return FALSE;
    button.release();
    AdjustSizeImmediate();
    return TRUE;
}

void CZynOutlookBarPane::RemoveAllButtons()
{
    CZynToolBar::RemoveAllButtons();
    // Both values describe buttons that are gone now; left as they were, new buttons would be laid
    // out above the visible area. The images stay in the strip.
    m_nScrollOffset = m_nFirstVisible = 0;
    if (GetSafeHwnd())
        Relayout();
}

// --- Looks

void CZynOutlookBarPane::SetBackImage(UINT resourceId)
{
    if (resourceId == m_nBackImageId)
        return;
    // If loading fails the id becomes 0, so that a later call with the same id is not taken for a
    // repetition and tries again.
    m_nBackImageId = LoadBackImage(resourceId) ? resourceId : 0;
    if (GetSafeHwnd())
        RedrawWindow();
}

BOOL CZynOutlookBarPane::LoadBackImage(UINT resourceId)
{
    m_backImage.Clear();
    m_bHighColorBackground = FALSE;
    if (!resourceId || !m_backImage.Load(resourceId))
        return FALSE;
    m_backImage.SetSingleImage();
    m_bHighColorBackground = SystemInfo().m_nBitsPerPixel > 8;
    return TRUE;
}

void CZynOutlookBarPane::SetBackColor(COLORREF color)
{
    // NoColor hands the background back to the theme. A background image, if there is one, is
    // drawn instead of this color.
    m_clrPane = color;
    if (GetSafeHwnd())
        RedrawWindow();
}

void CZynOutlookBarPane::SetTextColor(COLORREF color)
{
    m_clrLabels = color;
    if (GetSafeHwnd())
        RedrawWindow();
}

// Set it before adding icons without alpha blending: AddButton fills their background with the
// color that is valid at that moment.
void CZynOutlookBarPane::SetTransparentColor(COLORREF color)
{
    m_clrTransparent = color;
    GetImages().m_clrTransparent = color;
}

void CZynOutlookBarPane::SetButtonSpacing(int spacing)
{
    // The space above the first button and after each one. GetButtonHeight includes it, so scroll
    // steps follow the new value by themselves.
    m_nSpacing = spacing;
    if (GetSafeHwnd())
        Relayout();
}

void CZynOutlookBarPane::SetFlatMode(FlatMode mode)
{
    m_flatMode = mode;
    if (GetSafeHwnd())
        Relayout();
}

BOOL CZynOutlookBarPane::IsFlatMode() const
{
    // The theme is asked on each call instead of being remembered. Therefore OnChangeVisualManager
    // needs a new layout only for FlatByTheme.
    return m_flatMode == FlatByTheme ? Theme().IsShortcutPaneFlat() : m_flatMode == Flat;
}

void CZynOutlookBarPane::OnSysColorChange()
{
    if (SystemInfo().m_bIgnoreSysColorChange)
        return;
    CZynToolBar::OnSysColorChange();
    // The strip and the background are loaded again from their resources, as their pictures may
    // depend on system colors.
    GetImages().Reload();
    LoadBackImage(m_nBackImageId);
    UpdateScrollButtonTheme();
    RedrawWindow();
}

void CZynOutlookBarPane::OnChangeVisualManager()
{
    CZynToolBar::OnChangeVisualManager();
    // Comes before the test for a window because the images exist without one.
    GetImages().Reload();
    if (!GetSafeHwnd())
        return;
    UpdateScrollButtonTheme();
    if (m_flatMode == FlatByTheme)
        LayoutButtons();
    if (const CZynToolbarButton* last = GetButton(GetCount() - 1)) {
        CRect client;
        GetClientRect(client);
        CSize overPanSize;
        // Closes a gap that has opened below the last button. With a client height of 400, a last
        // button ending at 350 and a spacing of 10, free is 40 and the offset shrinks by 40,
        // though never below 0. If nothing was scrolled, the buttons stay where they are.
        if (const int free = client.bottom - last->GetRect().bottom - m_nSpacing; free > 0) // lower buttons than before
            ScrollByOffset(free, overPanSize);
    }
    RedrawWindow();
}

// --- Layout

CSize CZynOutlookBarPane::CalcFixedLayout(BOOL, BOOL)
{
    // The pane asks for just the size it already has, so its buttons adapt to the page and not the
    // page to them.
    CRect rect;
    GetClientRect(rect);
    return rect.Size();
}

CSize CZynOutlookBarPane::GetScrollButtonSize() const
{
    CZynDpiContextScope scope(this);
    // The scaled margin of 3 counts once for each side: unscaled, a glyph of 9 by 9 gives a button
    // of 15 by 15.
    int margin = 2 * CZynCommonTools::ScaleByDpi(3, this);
    return CZynGlyphImages::GetSize() + CSize(margin, margin);
}

// Stacks the buttons from top to bottom in client coordinates, moved up by the scroll offset, so
// those scrolled away get negative positions. It does not repaint the pane; Relayout does both.
void CZynOutlookBarPane::LayoutButtons()
{
    // A layout may be asked for before OnCreate has made the scroll buttons, and there is nothing
    // to place them with until then.
    if (!GetSafeHwnd() || !m_btnUp.GetSafeHwnd())
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    BOOL flat = IsFlatMode();
    CZynImageStrip& images = GetImages();
    if (!CZynSystemInfo::IsPerMonitorDpiAwareV2())
        CZynCommonTools::GetScaledImageSize(images, this); // the resolution won't change any more
    CSize imageSize = images.GetCount() > 0 ? images.GetImageSize(TRUE, this) : CSize(0, 0);
    CSize defaultSize(clientRect.Width() - 2, imageSize.cy);
    if (WantsExtraButtonPadding())
        defaultSize.cy += Theme().GetButtonExtraPadding().cy; // they are no wider than the pane

    // Example with a spacing of 8 and two buttons 50 high, not scrolled: they start at 8 and 66,
    // and y ends at 124.
    int y = clientRect.top + m_nSpacing - m_nScrollOffset;
    {
        CClientDC dc(this);
        CFont* oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
        for (POSITION pos = m_Buttons.GetHeadPosition(); pos;) {
            auto* button = DYNAMIC_DOWNCAST(CZynOutlookButton, m_Buttons.GetNext(pos));
            if (!button)
                continue;
            button->m_sizeImage = imageSize;
            button->m_bText = m_bTextLabels;
            CSize size = button->OnCalculateSize(&dc, defaultSize, FALSE);
            // Centers the button and keeps it within the pane: in a client width of 101, a button
            // 60 wide starts at (100 - 60) / 2 = 20. Flat buttons take the full width instead.
            int cx = std::min(int(size.cx), clientRect.Width() - 1), x = (clientRect.Width() - 1 - cx) / 2;
            if (flat) {
                x = 0;
                cx = clientRect.Width();
            }
            button->SetRect(CRect(CPoint(clientRect.left + x, y), CSize(cx, size.cy)));
            y += size.cy + m_nSpacing;
        }
        dc.SelectObject(oldFont);
    }
    // y includes the space after the last button. In the example above a height of 120 can still
    // be scrolled, although the last button ends at 116.
    m_bCanScrollDown = clientRect.bottom < y;

    CSize scrollSize = GetScrollButtonSize();
    int margin = CZynCommonTools::ScaleByDpi(ScrollButtonMargin, this);
    // In a pane too small for a scroll button and its margin, both are hidden rather than cut off.
    BOOL room = clientRect.Width() >= scrollSize.cx + margin && clientRect.Height() >= scrollSize.cy + margin;
    int x = clientRect.right - scrollSize.cx - margin;
    PlaceScrollButton(m_btnUp, room && m_nFirstVisible > 0, CPoint(x, clientRect.top + margin));
    PlaceScrollButton(m_btnDown, room && m_bCanScrollDown, CPoint(x, clientRect.bottom - scrollSize.cy - margin));

    // Makes the toolbar forget its hot button, which was found with the old positions.
    SendMessage(WM_MOUSELEAVE); // what lies under the mouse is another button
    UpdateTooltips();
}

void CZynOutlookBarPane::PlaceScrollButton(CZynButton& button, BOOL show, CPoint point)
{
    // Set on every layout, since the flat mode may have changed with the theme.
    button.noRoundedCorners = IsFlatMode();
    if (!show) {
        button.ShowWindow(SW_HIDE);
        return;
    }
    CSize size = GetScrollButtonSize();
    button.SetWindowPos(&wndTop, point.x, point.y, size.cx, size.cy, SWP_NOACTIVATE | SWP_SHOWWINDOW);
    button.RedrawWindow();
}

void CZynOutlookBarPane::Relayout()
{
    LayoutButtons();
    // RDW_ALLCHILDREN includes the scroll buttons, and RDW_UPDATENOW paints at once, so each step
    // of a repeated scroll can be seen.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

void CZynOutlookBarPane::OnSize(UINT type, int cx, int cy)
{
    CZynToolBar::OnSize(type, cx, cy);
    // Any change of size goes back to the first button, since the old offset may not suit the new
    // height.
    m_nScrollOffset = m_nFirstVisible = 0;
    if (m_bLayoutOnlyResize)
        LayoutButtons();
    else
        AdjustSizeImmediate();
}

void CZynOutlookBarPane::OnNcCalcSize(BOOL, NCCALCSIZE_PARAMS* lpncsp)
{
    // The base class is not called: the borders are the only part that is no client area.
    CRect rect(lpncsp->rgrc[0]);
    rect.DeflateRect(GetBorders());
    lpncsp->rgrc[0] = rect;
}

// --- Scrolling

int CZynOutlookBarPane::GetButtonHeight(int button) const
{
    // The height includes the spacing, so that the sum over the buttons before one is the offset
    // that brings it to the top. A missing button counts as 0.
    const CZynToolbarButton* found = GetButton(button);
    return found ? found->GetRect().Height() + m_nSpacing : 0;
}

void CZynOutlookBarPane::ScrollDown()
{
    // At least one button stays in view. At the end the timer is stopped too, so holding the
    // button does no further work.
    if (!m_bCanScrollDown || m_nFirstVisible + 1 >= GetCount()) {
        KillTimer(TimerDown);
        return;
    }
    // Adds the height of the button that leaves at the top, then moves on to the next. With
    // buttons of 50 and a spacing of 8 the offset goes from 0 to 58, and button 1 stands where
    // button 0 was.
    m_nScrollOffset += GetButtonHeight(m_nFirstVisible++);
    Relayout();
}

void CZynOutlookBarPane::ScrollUp()
{
    if (m_nScrollOffset <= 0 || m_nFirstVisible <= 0) {
        m_nScrollOffset = m_nFirstVisible = 0;
        KillTimer(TimerUp);
    } else {
        m_nScrollOffset -= GetButtonHeight(--m_nFirstVisible);
        // After wheel or pan the offset need not lie on the edge of a button. From offset 30 with
        // m_nFirstVisible 1, a step of 58 would give -28, so both values go back to 0.
        if (m_nFirstVisible == 0 || m_nScrollOffset < 0)
            m_nScrollOffset = m_nFirstVisible = 0;
    }
    Relayout();
}

void CZynOutlookBarPane::ScrollPageDown()
{
    CRect rect;
    GetClientRect(rect);
    // Counts how many buttons of the first one's height fit: 300 / 58 gives 5 steps. The lower
    // limit of 1 avoids a division by zero. Each step lays out anew, so ScrollDown notices the end
    // by itself.
    for (int n = rect.Height() / std::max(GetButtonHeight(m_nFirstVisible), 1); n > 0; n--)
        ScrollDown();
}

void CZynOutlookBarPane::ScrollPageUp()
{
    CRect rect;
    GetClientRect(rect);
    for (int n = rect.Height() / std::max(GetButtonHeight(m_nFirstVisible), 1); n > 0; n--)
        ScrollUp();
}

// Puts the button at the top by adding up the heights before it: for button 2 with heights of 58
// the offset is 116. Returns FALSE only for an index out of range.
BOOL CZynOutlookBarPane::ScrollToButton(int button)
{
    if (button < 0 || button >= GetCount())
        return FALSE;
    if (button == m_nFirstVisible)
        return TRUE;
    m_nFirstVisible = button;
    m_nScrollOffset = 0;
    for (int i = 0; i < button; i++)
        m_nScrollOffset += GetButtonHeight(i);
    Relayout();
    return TRUE;
}

void CZynOutlookBarPane::EnsureVisible(int button)
{
    const CZynToolbarButton* found = GetButton(button);
    // A height of 0 means that the button has not been laid out yet, so its position says nothing.
    if (!found || found->GetRect().Height() <= 0)
        return;
    CRect clientRect, rect = found->GetRect();
    GetClientRect(clientRect);
    int dy = 0;
    if (rect.top < clientRect.top)
        dy = rect.top - clientRect.top;
    else if (rect.bottom > clientRect.bottom)
        dy = rect.bottom - clientRect.bottom;
    if (dy == 0)
        return;
    // A button higher than the pane cannot be shown whole, so at least its top is brought into
    // view.
    if (rect.Height() > clientRect.Height()) {
        ScrollToButton(button);
        return;
    }
    CSize overPanSize;
    // The sign turns because ScrollByOffset takes the movement of the content. A button that ends
    // 30 below the pane gives dy 30, and the content has to move by -30.
    ScrollByOffset(-dy, overPanSize);
}

// A positive dy moves the buttons down, towards the start of the list, as a finger would drag
// them. overPanSize gets the part that could not be scrolled. The result is TRUE if anything was
// scrolled or left over.
BOOL CZynOutlookBarPane::ScrollByOffset(int dy, CSize& overPanSize)
{
    overPanSize = CSize(0, 0);
    if (!m_bCanScrollDown && dy < 0) {
        overPanSize.cy = dy;
        return TRUE;
    }
    int offset = m_nScrollOffset - dy;
    if (offset < 0) {
        // Example: at offset 30 a dy of 50 gives -20, so the offset becomes 0 and 20 is left as
        // overpan.
        overPanSize.cy = -offset;
        offset = 0;
    }
    if (offset == m_nScrollOffset)
        return overPanSize.cy != 0;
    m_nScrollOffset = offset;
    // Counts the buttons that begin above the new offset. With heights of 58 and an offset of 60
    // the result is 2: button 1 has begun to leave, so button 2 is the first that is whole.
    m_nFirstVisible = 0;
    for (int top = 0; m_nFirstVisible < GetCount() && top < offset; m_nFirstVisible++)
        top += GetButtonHeight(m_nFirstVisible);
    Relayout();
    return TRUE;
}

BOOL CZynOutlookBarPane::OnMouseWheel(UINT, short zDelta, CPoint)
{
    // Wheels with fine steps send less than WHEEL_DELTA (120), which the division turns into 0;
    // such a message still scrolls one row. 240 scrolls two rows up, -40 one row down.
    int notches = zDelta / WHEEL_DELTA;
    if (notches == 0)
        notches = zDelta < 0 ? -1 : 1;
    CSize overPanSize;
    ScrollByOffset(notches * GetRowHeight(), overPanSize);
    return TRUE;
}

BOOL CZynOutlookBarPane::OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize)
{
    return ScrollByOffset(toPoint.y - fromPoint.y, overPanSize);
}

void CZynOutlookBarPane::StopScrolling()
{
    KillTimer(TimerUp);
    KillTimer(TimerDown);
}

void CZynOutlookBarPane::ScrollStep(UINT_PTR timer)
{
    if (timer == TimerUp)
        m_bPageScroll ? ScrollPageUp() : ScrollUp();
    else
        m_bPageScroll ? ScrollPageDown() : ScrollDown();
}

void CZynOutlookBarPane::OnTimer(UINT_PTR idEvent)
{
    // Other timers belong to the toolbar and have to reach it.
    if (idEvent != TimerUp && idEvent != TimerDown) {
        CZynToolBar::OnTimer(idEvent);
        return;
    }
    CZynButton& button = idEvent == TimerUp ? m_btnUp : m_btnDown;
    if (!button.armed)
        KillTimer(idEvent); // released where nobody saw it
    else if (button.IsPressed())
        ScrollStep(idEvent);
}

// Sees mouse messages before the scroll buttons, which are windows of their own, get them. That is
// how a press on one of them starts scrolling.
BOOL CZynOutlookBarPane::PreTranslateMessage(MSG* msg)
{
    // Stops the timers wherever the mouse button is released. The message itself goes on as usual.
    if (msg->message == WM_LBUTTONUP)
        StopScrolling();
    if (msg->message == WM_LBUTTONDOWN || msg->message == WM_LBUTTONDBLCLK) {
        auto* pages = dynamic_cast<CZynOutlookWnd*>(GetParentTabWnd());
        if (pages && pages->m_SecondClick.IsThis(msg->pt))
            return TRUE;
        // Scrolling can hide the scroll button under the mouse, and the next quick click then
        // falls on the pane. It is swallowed, so that it does not start the shortcut lying there.
        if (msg->hwnd == m_hWnd && m_ScrollClick.IsThis(msg->pt)) {
            m_ScrollClick.Await(msg->pt); // there may be more of them
            return TRUE;
        }
        for (CZynButton* button : {&m_btnUp, &m_btnDown}) {
            if (msg->hwnd != AfxGetSafeHwnd(button))
                continue;
            m_ScrollClick.Await(msg->pt);
            // Handling the click may destroy the window and with it this object, so the later test
            // uses a copy of the handle and no member.
            HWND window = m_hWnd;
            UINT_PTR timer = button == &m_btnUp ? TimerUp : TimerDown;
            // Has to start before ScrollStep: that stops the timer when the end is reached, and a
            // timer set afterwards would run on.
            SetTimer(timer, RepeatTime, nullptr);
            button->SendMessage(WM_LBUTTONDOWN, msg->wParam, msg->lParam);
            if (::IsWindow(window))
                ScrollStep(timer);
            // The button has had the message through SendMessage already; passing it on would
            // deliver it twice.
            return TRUE;
        }
    }
    return CZynToolBar::PreTranslateMessage(msg);
}

void CZynOutlookBarPane::OnLButtonUp(UINT flags, CPoint point)
{
    // Kept in a local because this object may be gone after the call below.
    HWND window = m_hWnd;
    CZynToolBar::OnLButtonUp(flags, point); // its command may close everything
    if (::IsWindow(window))
        SendMessage(WM_MOUSELEAVE);
}

// --- Painting

void CZynOutlookBarPane::FillPaneBackground(CDC* dc, CRect rect)
{
    // The first that applies wins: image, own color, current theme, and last the plain base look.
    if (m_backImage.GetCount() > 0) {
        CSize size = m_backImage.GetImageSize();
        CZynImageDrawState state;
        // An image without width or height would keep the loops below from ever ending. Tiles
        // start at the top left: an image 64 high fills a pane of 200 with 4 rows, the last one
        // cut off.
        if (size.cx > 0 && size.cy > 0 && m_backImage.PrepareDraw(state)) {
            for (int y = rect.top; y < rect.bottom; y += size.cy)
                for (int x = rect.left; x < rect.right; x += size.cx)
                    m_backImage.Draw(dc, x, y, 0);
            m_backImage.EndDraw(state);
        }
    } else if (m_clrPane != NoColor) {
        dc->FillSolidRect(rect, m_clrPane);
    } else if (m_bVisualManagerStyle) {
        Theme().DrawBarBackground(dc, this, rect, rect);
    } else {
        // The qualified name skips the override of the current theme and draws as the base visual
        // manager does.
        Theme().CZynVisualManager::DrawBarBackground(dc, this, rect, rect);
    }
    OnDrawBackgroundDecoration(dc);
}

void CZynOutlookBarPane::DoPaint(CDC* paintDC)
{
    CZynMemoryDC memoryDC(*paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    CRect clientRect, clipRect;
    GetClientRect(clientRect);
    paintDC->GetClipBox(clipRect);
    FillPaneBackground(dc, clientRect);
    if (m_Buttons.IsEmpty())
        return;

    COLORREF oldTextColor = dc->SetTextColor(SystemInfo().m_clrBtnText);
    int oldMode = dc->SetBkMode(TRANSPARENT);
    CFont* oldFont = dc->SelectObject(CZynCommonTools::GetRegularFont(this));
    CZynImageStrip& images = GetImages();
    CZynImageDrawState state;
    // If the images cannot be prepared the buttons are drawn without them, and EndDraw is left out
    // as well.
    BOOL hasImages = images.PrepareDraw(state, images.GetImageSize(TRUE, this), FALSE, TRUE);
    BOOL customize = IsCustomizeMode();
    int index = 0;
    for (POSITION pos = m_Buttons.GetHeadPosition(); pos; index++) {
        auto* button = static_cast<CZynToolbarButton*>(m_Buttons.GetNext(pos));
        CRect rect = button->GetRect(), bothRect;
        // Buttons outside the area to be painted are skipped; the loop header still advances
        // index, which has to match m_nHot and m_nPressed.
        if (!bothRect.IntersectRect(rect, clipRect))
            continue;
        // While a button is pressed, only that one is highlighted: with 2 pressed and 4 hot, it is
        // 2. In customize mode there is no highlight unless the pane is locked.
        BOOL highlight = (!customize || m_bLocked) && (index == m_nHot || index == m_nPressed) &&
                         (m_nPressed == -1 || index == m_nPressed);
        button->OnDraw(dc, rect, hasImages ? &images : nullptr, FALSE, customize, highlight, TRUE, TRUE);
    }
    if (hasImages)
        images.EndDraw(state);

    if (customize) {
        // The selected button may have been removed since; GetButton is used below without a test.
        if (m_nSelected >= GetCount())
            m_nSelected = -1;
        if (m_nSelected >= 0 && !m_bLocked) {
            CRect rect = GetButton(m_nSelected)->GetRect();
            if (GetButton(m_nSelected)->HasBorder())
                rect.InflateRect(0, 1);
            dc->DrawDragRect(rect, CSize(2, 2), nullptr, CSize(2, 2));
        }
        if (m_nDropIndex >= 0)
            DrawDropIndicator(dc);
    }
    dc->SelectObject(oldFont);
    dc->SetBkMode(oldMode);
    dc->SetTextColor(oldTextColor);
}

// --- From bar to bar

BOOL CZynOutlookBarPane::DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target)
{
    CPoint point;
    ::GetCursorPos(&point);
    // Only a shortcut bar is accepted as target; over anything else the pane finds nothing to dock
    // to.
    target = ControlBarFromPoint(point, sensitivity, TRUE, RUNTIME_CLASS(CZynOutlookBar));
    return target != nullptr;
}

// Only dragging is restricted: the pane stays in place until the mouse has left its parent window.
BOOL CZynOutlookBarPane::CanChangeState(CRect, int method)
{
    if (method != ZYN_DOCK_DRAG)
        return TRUE;
    CRect rect;
    GetParent()->GetWindowRect(rect);
    CPoint point;
    ::GetCursorPos(&point);
    if (rect.PtInRect(point))
        return FALSE;
    // Remembers the bar being left, for ZYN_DOCK_RECENT in PerformDock. The loop does not stop at
    // the first match, so the outermost bar is kept.
    for (CWnd* window = GetParent(); window; window = window->GetParent())
        if (window->IsKindOf(RUNTIME_CLASS(CZynOutlookBar)))
            m_hLastBar = window->m_hWnd;
    return TRUE;
}

BOOL CZynOutlookBarPane::PerformDock(CZynBaseControlBar* target, LPCRECT, int method)
{
    // A handle is kept instead of a pointer because the last bar may have been destroyed;
    // FromHandlePermanent then gives null. Other docking methods have no target here and fail.
    CWnd* window = method == ZYN_DOCK_DRAG     ? target
                   : method == ZYN_DOCK_RECENT ? FromHandlePermanent(m_hLastBar)
                                               : nullptr;
    auto* bar = DYNAMIC_DOWNCAST(CZynOutlookBar, window);
    // Tested before the pane leaves its old place, so that a failed docking changes nothing.
    if (!bar || !bar->GetTabWnd())
        return FALSE;
    // The pane has to leave its old bar or floating frame first; otherwise two owners would hold
    // the same window.
    if (CZynBaseTabbedBar* oldBar = GetParentTabbedBar())
        oldBar->RemoveControlBar(this);
    else if (CZynMiniFrameWnd* frame = GetParentMiniFrame(TRUE))
        frame->RemoveControlBar(this);
    bar->AddTab(this);
    CString title;
    GetWindowText(title);
    CZynBaseTabWnd* tabs = bar->GetTabWnd();
    int tab = tabs->GetTabFromHwnd(m_hWnd);
    if (!title.IsEmpty())
        tabs->SetTabLabel(tab, title);
    return tabs->SetActiveTab(tab);
}

// --- Customizing

CZynToolbarButton* CZynOutlookBarPane::CreateDroppedButton(COleDataObject* data)
{
    CZynToolbarButton* button = CZynToolBar::CreateDroppedButton(data);
    // Only CZynOutlookButton is accepted, as LayoutButtons gives a place to no other kind. The
    // refused button is deleted here because nobody else has it yet.
    if (button && !button->IsKindOf(RUNTIME_CLASS(CZynOutlookButton))) {
        delete button;
        return nullptr;
    }
    return button;
}

DROPEFFECT CZynOutlookBarPane::OnDragOver(COleDataObject* data, DWORD keyState, CPoint point)
{
    for (CZynButton* button : {&m_btnUp, &m_btnDown}) {
        if (!AfxGetSafeHwnd(button) || !button->IsWindowVisible())
            continue;
        CRect rect;
        button->GetWindowRect(rect);
        ScreenToClient(rect);
        if (!rect.PtInRect(point))
            continue;
        // Dragging over a scroll button scrolls one step per call, so a drop position out of view
        // can be reached. DROPEFFECT_NONE prevents a drop on the scroll button itself.
        button == &m_btnUp ? ScrollUp() : ScrollDown();
        return DROPEFFECT_NONE;
    }
    return CZynToolBar::OnDragOver(data, keyState, point);
}

BOOL CZynOutlookBarPane::EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu)
{
    // Shortcuts always show both image and label, and have no group.
    constexpr UINT Items[] = {IDC_ZYN_BUTTON_RESET,      IDC_ZYN_BUTTON_COPY_IMAGE, IDC_ZYN_BUTTON_APPEARANCE,
                              IDC_ZYN_BUTTON_IMAGE,      IDC_ZYN_BUTTON_TEXT,       IDC_ZYN_BUTTON_IMAGE_TEXT,
                              IDC_ZYN_BUTTON_START_GROUP};
    if (IsCustomizeMode())
        for (UINT item : Items)
            menu->EnableMenuItem(item, MF_BYCOMMAND | MF_GRAYED);
    return CZynToolBar::EnableContextMenuItems(button, menu);
}

// Puts copies of the original buttons in place of the current ones; the originals stay untouched
// for the next time. Without originals it returns FALSE and removes nothing.
BOOL CZynOutlookBarPane::RestoreOriginalState()
{
    if (m_OrigButtons.IsEmpty())
        return FALSE;
    RemoveAllButtons();
    for (POSITION pos = m_OrigButtons.GetHeadPosition(); pos;) {
        auto* original = static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(pos));
        // Creates an object of the same class as the original at run time, so derived buttons keep
        // their type. A class that cannot be created this way is left out.
        std::unique_ptr<CZynToolbarButton> button(
            static_cast<CZynToolbarButton*>(original->GetRuntimeClass()->CreateObject()));
        if (!button)
            continue;
        button->CopyFrom(*original);
        if (InsertButtonObject(button.get()) != -1)
            button.release();
    }
    AdjustSizeImmediate();
    RedrawWindow();
    return TRUE;
}

BOOL CZynOutlookBarPane::MergeWithOriginalButtons(const CObList& buttons)
{
    // Equal counts are needed for the loop as well: it tests only pos, and posOriginal must not
    // run out before it.
    BOOL same = buttons.GetCount() == m_OrigButtons.GetCount();
    POSITION pos = buttons.GetHeadPosition(), posOriginal = m_OrigButtons.GetHeadPosition();
    while (same && pos) {
        const auto* button = static_cast<const CZynToolbarButton*>(buttons.GetNext(pos));
        same = button->CompareWith(*static_cast<CZynToolbarButton*>(m_OrigButtons.GetNext(posOriginal)));
    }
    // Any difference, even in order, brings back all the original buttons; there is no merging one
    // by one.
    return same ? TRUE : RestoreOriginalState();
}

// --- Screen readers: behind the buttons, the two that scroll.

LONG CZynOutlookBarPane::GetAccChildCount()
{
    // Both scroll buttons count even while hidden, so the numbers of the children do not change
    // with scrolling.
    return CZynToolBar::GetAccChildCount() + 2;
}

HRESULT CZynOutlookBarPane::get_accChild(VARIANT child, IDispatch** childObject)
{
    const LONG count = CZynToolBar::GetAccChildCount();
    // Children are numbered from 1. With 5 buttons, 6 is the button that scrolls up and 7 the one
    // that scrolls down; the rest goes to the toolbar.
    if (child.vt == VT_I4 && child.lVal > count && child.lVal <= count + 2 && childObject) {
        const CZynButton& button = child.lVal == count + 1 ? m_btnUp : m_btnDown;
        return ::AccessibleObjectFromWindow(button.GetSafeHwnd(), DWORD(OBJID_WINDOW), IID_IAccessible,
                                            (void**)childObject);
    }
    return CZynToolBar::get_accChild(child, childObject);
}

HRESULT CZynOutlookBarPane::accHitTest(LONG x, LONG y, VARIANT* child)
{
    // The scroll buttons lie over the shortcuts, so they are tested first, in screen coordinates.
    // A hidden one is passed over, and the shortcut beneath it is found.
    for (CZynButton* button : {&m_btnUp, &m_btnDown}) {
        if (!child || !AfxGetSafeHwnd(button) || !button->IsWindowVisible())
            continue;
        CRect rect;
        button->GetWindowRect(rect);
        if (!rect.PtInRect(CPoint(x, y)))
            continue;
        *child = VARIANT{};
        child->vt = VT_DISPATCH;
        return ::AccessibleObjectFromWindow(button->m_hWnd, DWORD(OBJID_WINDOW), IID_IAccessible,
                                            (void**)&child->pdispVal);
    }
    return CZynToolBar::accHitTest(x, y, child);
}
