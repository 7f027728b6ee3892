/*
 * Draws a tab control in the theme's look: the body, the tabs, their text and images, and the hot
 * tab under the mouse. OnPaint and OnPrintClient both go through DrawTabs, which calls DrawTab for
 * each tab in view, and that leaves image and text to DrawTabContent. OnPaint also notes where the
 * scroll arrows are, which later clipping, hit testing and redrawing depend on. The mouse handlers
 * keep m_nHotTab up to date and redraw the tabs that it leaves or enters. Without the theme's
 * style, painting stays with the system.
 */
#include "controls/ZynTabCtrl.h"

#include <algorithm>

#include "controls/ControlBorder.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ReadableColor.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "drawing/ZynSelectors.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Posted by OnScrollTabs to this same window, so it needs to be unique only among this control's
// own messages.
constexpr UINT RedrawArrows = WM_USER + 101;
constexpr UINT ArrowsId = 1; // as the system's control makes them
}

IMPLEMENT_DYNCREATE(CZynTabCtrl, CTabCtrl)

BEGIN_MESSAGE_MAP(CZynTabCtrl, CTabCtrl)
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_NCPAINT()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_RBUTTONDOWN()
ON_WM_CANCELMODE()
ON_NOTIFY(UDN_DELTAPOS, ArrowsId, &CZynTabCtrl::OnScrollTabs)
ON_MESSAGE(WM_PRINT, &CZynTabCtrl::OnPrint)
ON_MESSAGE(WM_PRINTCLIENT, &CZynTabCtrl::OnPrintClient)
ON_MESSAGE(RedrawArrows, &CZynTabCtrl::OnRedrawArrows)
ZYN_CONTROL_LOOK_MESSAGES()
END_MESSAGE_MAP()

CZynTabCtrl::CZynTabCtrl() = default;

void CZynTabCtrl::PreSubclassWindow()
{
    CTabCtrl::PreSubclassWindow();
    m_nHotTab = -1; // of the window before, which the mouse never left
    m_bTrackingLeave = FALSE;
}

// --- Painting

void CZynTabCtrl::OnPaint()
{
    if (!m_bVisualManagerStyle) {
        Default();
        return;
    }
    // The system creates the arrows only once the tabs don't fit, so each painting looks for them
    // until they are found. Multi-line controls wrap their tabs into rows instead and have none.
    if (!m_wndArrows.GetSafeHwnd() && !(GetStyle() & TCS_MULTILINE)) {
        if (HWND arrows = ::GetDlgItem(m_hWnd, ArrowsId)) {
            m_wndArrows.SubclassWindow(arrows);
            m_wndArrows.SendMessage(ZYLM_ONSETCONTROLVMMODE, TRUE);
        }
    }
    // Empty means that no arrows are showing. DrawTabs and HitTestTab rely on that, so the
    // rectangle is cleared with every painting before it is filled in client coordinates.
    m_rectArrows.SetRectEmpty();
    if (m_wndArrows.GetSafeHwnd() && m_wndArrows.IsWindowVisible()) {
        m_wndArrows.GetWindowRect(m_rectArrows);
        ScreenToClient(m_rectArrows);
    }
    CZynPaintDC paint(this);
    CZynMemoryDC buffer(paint, this);
    CRect client;
    GetClientRect(client);
    DrawTabs(&buffer.GetDC(), client, FALSE);
}

CRect CZynTabCtrl::GetBody(CRect rect) const
{
    const BOOL isVertical = IsVertical(), isFarSide = IsFarSide();
    const int count = GetItemCount();
    if (count == 0)
        return rect;
    // The body begins where the union of all tabs ends, so several rows are covered too. In a
    // client area of 300 x 200 with tabs along the top down to 22, it is (2, 22, 299, 200).
    // Without tabs the whole rectangle is the body.
    CRect all(0, 0, 0, 0), tab;
    for (int i = 0; i < count; ++i) {
        GetItemRect(i, tab);
        all.UnionRect(all, tab);
    }
    if (isVertical) {
        (isFarSide ? rect.right : rect.left) = isFarSide ? all.left : all.right;
        rect.DeflateRect(0, 2, 0, 1);
    } else {
        (isFarSide ? rect.bottom : rect.top) = isFarSide ? all.top : all.bottom;
        rect.DeflateRect(2, 0, GetStyle() & TCS_MULTILINE ? 0 : 1, 0);
    }
    return rect;
}

void CZynTabCtrl::DrawTabs(CDC* dc, CRect rect, BOOL printing)
{
    CZynCommonTools::DrawParentBackground(this, dc, rect);
    const CRect body = GetBody(rect);
    m_rectTabs.SubtractRect(rect, body);
    const COLORREF border = Theme().GetTabCtrlBorderColor(this);
    const DWORD style = GetStyle();
    // With TCS_BUTTONS there is no page to frame, so the body keeps the parent's background.
    if (!(style & TCS_BUTTONS)) {
        if (!m_bParentBackground)
            dc->FillSolidRect(body, Theme().GetTabCtrlBackColor(this));
        dc->Draw3dRect(body, border, border);
    }
    const COLORREF text = Theme().GetTabCtrlTextColor(this, FALSE, FALSE, FALSE);
    CZynPenSelector pen(*dc, border);
    CFont* own = GetFont();
    CZynFontSelector font(*dc, own ? own : CZynCommonTools::GetRegularFont(this), text);

    const int saved = dc->SaveDC();
    // Tabs in a single row could run beneath the arrows, so they are clipped a little before them:
    // with the arrows at 260 and a scale of 1, at 256. SaveDC and RestoreDC limit the clipping to
    // the tabs.
    if (!(style & (TCS_VERTICAL | TCS_MULTILINE)) && !m_rectArrows.IsRectEmpty()) {
        CRect room = rect;
        room.right = m_rectArrows.left - CZynCommonTools::ScaleByDpi(4, this);
        dc->IntersectClipRect(room);
    }
    const int selected = GetCurSel();
    for (int pass = 0; pass < 2; ++pass) { // the selected tab lies over its neighbours
        for (int i = 0; i < GetItemCount(); ++i) {
            CRect tab;
            // The first pass takes all tabs but the selected one, the second only that one. If
            // none is selected, GetCurSel gives -1 and the second pass draws nothing.
            if ((i == selected) != (pass == 1) || !GetItemRect(i, tab))
                continue;
            // When printing, a tab that would stick out on the right is left out, and the pass
            // ends there.
            if (printing && tab.right > rect.right)
                break;
            if (tab.left >= rect.left && tab.top >= rect.top && tab.left <= rect.right &&
                (IsVertical() ? tab.top : tab.bottom) <= rect.bottom) // a long name may be cut off
                DrawTab(dc, i, tab);
        }
    }
    dc->RestoreDC(saved);
}

void CZynTabCtrl::DrawTab(CDC* dc, int tab, CRect rect)
{
    const DWORD style = GetStyle();
    const BOOL isButton = (style & TCS_BUTTONS) != 0, isSelected = tab == GetCurSel(), isHot = tab == m_nHotTab;
    // Room for 255 characters and the closing zero; a longer name is cut off.
    WCHAR text[256] = {};
    TCITEM item{};
    item.mask = TCIF_TEXT | TCIF_IMAGE | TCIF_STATE;
    item.dwStateMask = TCIS_BUTTONPRESSED | TCIS_HIGHLIGHTED;
    item.pszText = text;
    item.cchTextMax = int(std::size(text));
    GetItem(tab, &item);
    const BOOL isPressed = isButton && (item.dwState & TCIS_BUTTONPRESSED);
    const BOOL isFlat = isButton && (style & TCS_FLATBUTTONS) && !(style & TCS_VERTICAL) &&
                        (GetExtendedStyle() & TCS_EX_FLATSEPARATORS);
    // A flat button shows its separator look only while it is plain, that is neither selected, hot
    // nor pressed.
    const BOOL isSeparator = isFlat && !isSelected && !isHot && !isPressed;
    // The theme, or an owner that draws the tab, may change the DC. Restoring it keeps that from
    // reaching the next tab.
    const int saved = dc->SaveDC();
    if (isButton) {
        Theme().DrawTabCtrlTab(dc, this, rect, tab, isSelected, isPressed, isHot, isSeparator);
    } else {
        const BOOL isFarSide = IsFarSide();
        // The selected tab grows by one pixel into the body and covers its border there, and the
        // others lose one pixel on their outer side. With tabs along the top, one from 2 to 22 is
        // drawn from 2 to 23 if selected and from 3 to 22 if not. With the far side, the bottom or
        // right, this is mirrored.
        if (IsVertical())
            rect.DeflateRect(isSelected ? (isFarSide ? -1 : 0) : (isFarSide ? 0 : 1), 0,
                             isSelected ? (isFarSide ? 0 : -1) : (isFarSide ? 1 : 0), 0);
        else
            rect.DeflateRect(0, isSelected ? (isFarSide ? -1 : 0) : (isFarSide ? 0 : 1), 0,
                             isSelected ? (isFarSide ? 0 : -1) : (isFarSide ? 1 : 0));
        Theme().FillTabCtrlItem(dc, this, rect, tab, isSelected, isHot, isPressed);
    }
    DrawTabContent(dc, tab, rect, text, item.iImage, (style & TCS_OWNERDRAWFIXED) != 0, isSelected, isHot, isPressed,
                   (item.dwState & TCIS_HIGHLIGHTED) != 0, isSeparator);
    // The border comes after the content, so that an image or text reaching the edge doesn't cover
    // it.
    if (!isButton)
        Theme().DrawTabCtrlBorder(dc, this, rect, tab, isSelected, isHot, isPressed, (style & TCS_MULTILINE) != 0);
    dc->RestoreDC(saved);
}

void CZynTabCtrl::DrawTabContent(CDC* dc, int tab, CRect rect, const CString& text, int image, BOOL ownerDraw,
                                 BOOL selected, BOOL hot, BOOL pressed, BOOL highlighted, BOOL separator)
{
    // With TCS_OWNERDRAWFIXED all content is left to DrawItem, including the image and the focus
    // rectangle. Background and border are still drawn by DrawTab.
    if (ownerDraw) {
        DRAWITEMSTRUCT item{};
        item.CtlType = ODT_TAB;
        item.CtlID = UINT(GetDlgCtrlID());
        item.itemID = UINT(tab);
        item.itemAction = ODA_DRAWENTIRE;
        item.itemState = (IsWindowEnabled() ? 0u : UINT(ODS_DISABLED)) | (hot ? UINT(ODS_HOTLIGHT) : 0u) |
                         (m_bShowFocusRect ? 0u : UINT(ODS_NOFOCUSRECT));
        item.hwndItem = m_hWnd;
        item.hDC = dc->GetSafeHdc();
        item.rcItem = rect;
        DrawItem(&item);
        return;
    }
    const int gap = CZynCommonTools::ScaleByDpi(6, this);
    const CRect whole = rect;
    // Measured with the upright font. For vertical tabs this is the room that the text takes along
    // the tab's height.
    const int length = dc->GetTextExtent(text).cx;
    CImageList* images = image >= 0 ? GetImageList() : nullptr;
    IMAGEINFO info{};
    if (images && images->GetImageInfo(image, &info)) {
        const CSize size = CRect(info.rcImage).Size();
        const UINT look = highlighted ? ILD_BLEND50 : ILD_NORMAL;
        if (IsVertical()) {
            // Image, gap and text are centred as one block: with a height of 100, an image of 16,
            // a text of 50 and a gap of 6, 14 pixels stay free at each end. The image goes where
            // reading starts, which is the top for tabs on the right and the bottom for those on
            // the left.
            rect.DeflateRect(0, std::max<int>((rect.Height() - size.cy - length - gap) / 2, 0));
            const int x = (rect.left + rect.right - size.cx) / 2;
            images->Draw(dc, image, CPoint(x, IsFarSide() ? rect.top : rect.bottom - size.cy), look);
            (IsFarSide() ? rect.top : rect.bottom) += IsFarSide() ? size.cy + gap : -size.cy - gap;
        } else {
            const int needed = size.cx + (text.IsEmpty() ? 0 : length + gap);
            // The same centring across the width, but at least 3 pixels from the edge, so that the
            // start stays in view when the content is too wide.
            rect.left += std::max<int>((rect.Width() - needed + 1) / 2, 3);
            images->Draw(dc, image, CPoint(rect.left, (rect.top + rect.bottom - size.cy) / 2), look);
            rect.left += size.cx + gap;
        }
    } else if (IsVertical()) {
        rect.DeflateRect(0, std::max((rect.Height() - length) / 2, 0));
    } else {
        rect.left += gap;
    }
    // A plain tab gets NoColor and relies on the text colour that DrawTabs has selected. Only the
    // colours of special states are adjusted to be readable, and only while the control is
    // enabled.
    const COLORREF color = selected || hot || pressed || separator
                               ? Theme().GetTabCtrlTextColor(this, hot, pressed, selected, separator)
                               : NoColor;
    {
        CZynTextColorSelector selector(*dc, IsWindowEnabled() ? color : Theme().GetDisabledTextColor());
        if (color != NoColor && IsWindowEnabled())
            KeepTextReadable(dc, rect);
        DrawTabText(dc, rect, text);
    }
    if (m_bShowFocusRect && selected && ::GetFocus() == m_hWnd) {
        const int inset = CZynCommonTools::ScaleByDpi(2, this);
        // Starts from the whole tab, because rect has been cut down to the text's part by now.
        CRect focus = whole;
        focus.DeflateRect(inset, inset, inset, 0);
        dc->DrawFocusRect(focus);
    }
}

void CZynTabCtrl::DrawTabText(CDC* dc, CRect rect, const CString& text)
{
    if (!IsVertical()) {
        dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
        return;
    }
    LOGFONT turned{};
    CFont font;
    dc->GetCurrentFont()->GetLogFont(&turned);
    // Tenths of a degree: 900 reads upwards for tabs on the left, 2700 downwards for those on the
    // right. DrawText doesn't support turned fonts, so ExtTextOut draws here, and a text that is
    // too long is clipped without dots.
    turned.lfEscapement = turned.lfOrientation = IsFarSide() ? 2700 : 900;
    font.CreateFontIndirect(&turned);
    TEXTMETRIC metrics;
    dc->GetTextMetrics(&metrics);
    const int side = (rect.Width() - metrics.tmHeight) / 2;
    CFont* old = dc->SelectObject(&font);
    // The text is placed by the corner where its first letter begins: the lower left when it reads
    // upwards, the upper right when it reads downwards. In a tab 24 wide, letters 16 high get 4
    // pixels on each side.
    const CPoint start = IsFarSide() ? CPoint(rect.right - side, rect.top) : CPoint(rect.left + side, rect.bottom);
    dc->ExtTextOut(start.x, start.y, ETO_CLIPPED, rect, text, nullptr);
    // The turned font is deleted when this method ends and must not be selected in the DC by then.
    dc->SelectObject(old);
}

BOOL CZynTabCtrl::OnEraseBkgnd(CDC* dc)
{
    // OnPaint covers the whole client area from its buffer, so erasing first would only flicker.
    return m_bVisualManagerStyle || CTabCtrl::OnEraseBkgnd(dc);
}

void CZynTabCtrl::OnNcPaint()
{
    // The system paints its frame and scroll parts first, and the theme's border then goes over
    // them.
    Default();
    if (m_bVisualManagerStyle)
        PaintControlBorder(this);
}

LRESULT CZynTabCtrl::OnPrint(WPARAM wParam, LPARAM lParam)
{
    // For the client area, the system answers WM_PRINT by sending WM_PRINTCLIENT, which
    // OnPrintClient handles. Only the border is left to add.
    const LRESULT result = Default();
    if (m_bVisualManagerStyle)
        PrintControlBorder(this, wParam, lParam);
    return result;
}

LRESULT CZynTabCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!m_bVisualManagerStyle || !(lParam & PRF_CLIENT))
        return Default();
    CRect client;
    GetClientRect(client);
    DrawTabs(CDC::FromHandle(HDC(wParam)), client, TRUE);
    return 0;
}

// --- Mouse

int CZynTabCtrl::HitTestTab(CPoint point) const
{
    const int margin = CZynCommonTools::ScaleByDpi(4, this);
    // The arrows and a small margin beside them count as no tab, since tabs are clipped there and
    // can't be seen.
    if (!m_rectArrows.IsRectEmpty() && point.x >= m_rectArrows.left - margin && point.x <= m_rectArrows.right + margin)
        return -1;
    TCHITTESTINFO hit{point, 0};
    return HitTest(&hit);
}

void CZynTabCtrl::RedrawTab(int tab)
{
    CRect rect;
    if (tab < 0 || !GetItemRect(tab, rect))
        return;
    // The selected tab is drawn one pixel beyond its item rectangle, so the area is made a little
    // larger to leave no remains.
    rect.InflateRect(2, 2);
    InvalidateRect(rect, FALSE);
}

void CZynTabCtrl::ClearHotTab()
{
    if (m_nHotTab < 0)
        return;
    // The index is cleared before the painting that UpdateWindow forces, so that the tab is
    // already drawn without its highlight.
    RedrawTab(std::exchange(m_nHotTab, -1));
    UpdateWindow();
}

void CZynTabCtrl::OnMouseMove(UINT flags, CPoint point)
{
    CTabCtrl::OnMouseMove(flags, point);
    // GetAsyncKeyState reports the physical buttons, so with swapped buttons the secondary one is
    // the left. While it is held, no tab becomes hot again after OnRButtonDown has cleared it.
    const int secondary = ::GetSystemMetrics(SM_SWAPBUTTON) ? VK_LBUTTON : VK_RBUTTON;
    if (!m_bVisualManagerStyle || (::GetAsyncKeyState(secondary) & 0x8000))
        return;
    // Windows reports the mouse leaving just once per request. The flag avoids asking with every
    // move, and OnMouseLeave clears it so that the next visit asks again.
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    if (const int tab = HitTestTab(point); tab != m_nHotTab) {
        RedrawTab(std::exchange(m_nHotTab, tab));
        RedrawTab(tab);
        UpdateWindow(); // last: an owner that is asked for the tabs' look may close them
    }
}

void CZynTabCtrl::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    Default();
    if (m_bVisualManagerStyle)
        ClearHotTab();
}

void CZynTabCtrl::OnRButtonDown(UINT flags, CPoint point)
{
    CTabCtrl::OnRButtonDown(flags, point);
    ClearHotTab();
}

void CZynTabCtrl::OnCancelMode()
{
    CTabCtrl::OnCancelMode();
    ClearHotTab();
}

void CZynTabCtrl::OnScrollTabs(NMHDR*, LRESULT* result)
{
    // The tabs are about to move beneath the mouse, so the index would belong to another place.
    // The next mouse move finds the hot tab anew.
    m_nHotTab = -1;
    *result = 0;
    PostMessage(RedrawArrows); // when the tabs have moved
}

LRESULT CZynTabCtrl::OnRedrawArrows(WPARAM, LPARAM)
{
    RedrawWindow(m_rectArrows);
    return 0;
}

// --- Theme

void CZynTabCtrl::OnLookChanged(LookChange change)
{
    // The arrows are a control of their own and have to be told of the new style. If they don't
    // exist yet, OnPaint tells them when it finds them.
    if (change == StyleChanged && m_wndArrows.GetSafeHwnd())
        m_wndArrows.SendMessage(ZYLM_ONSETCONTROLVMMODE, WPARAM(m_bVisualManagerStyle));
    if (change == StyleChanged || change == ThemeChanged)
        RedrawFrame();
}
