/*
 * Draws an up-down control through the theme, while the system control goes on handling the clicks
 * and changing the value. The mouse handlers work out the half under the pointer, keep it as hot
 * or pressed and invalidate; OnDraw later packs both halves into one state number for the theme.
 * With useTheme off, painting and erasing go to the system instead. Erasing is also the moment at
 * which the control makes itself known to an edit of the library beside it.
 */
#include "controls/ZynSpinButtonCtrl.h"

#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSpinButtonCtrl, CSpinButtonCtrl)

BEGIN_MESSAGE_MAP(CZynSpinButtonCtrl, CSpinButtonCtrl)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CANCELMODE()
ON_WM_DESTROY()
ON_WM_SETTINGCHANGE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynSpinButtonCtrl::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLAERO, &CZynSpinButtonCtrl::OnSetControlAero)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynSpinButtonCtrl::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_ROUNDED_CORNERS_ALLOWED, &CZynSpinButtonCtrl::OnRoundedCornersAllowed)
ON_MESSAGE(CZynSpinButtonCtrl::RedrawMessage, &CZynSpinButtonCtrl::OnRedraw)
END_MESSAGE_MAP()

CZynSpinButtonCtrl::CZynSpinButtonCtrl() : useTheme(SystemInfo().m_bControlsVisualManagerStyle), themeBorder(useTheme)
{
}

// The middle pixel goes to the right or the lower half: 17 wide gives 17 / 2 = 8, so x = 8 is up
// and x = 7 is down; 21 high gives 10, so y = 9 is up and y = 10 is down. Outside the client area
// the result is NoHalf, which a captured mouse can produce.
CZynSpinButtonCtrl::Half CZynSpinButtonCtrl::HitTest(CPoint point) const
{
    CRect rect;
    GetClientRect(rect);
    if (!rect.PtInRect(point))
        return NoHalf;
    if (GetStyle() & UDS_HORZ)
        return point.x >= rect.Width() / 2 ? UpHalf : DownHalf;
    return point.y < rect.Height() / 2 ? UpHalf : DownHalf;
}

// --- Drawing

void CZynSpinButtonCtrl::DrawBorder(CDC* dc, CRect& rect, CWnd* buddy)
{
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    auto* edit = DYNAMIC_DOWNCAST(CZynEdit, buddy);
    const DWORD place = GetStyle() & (UDS_ALIGNRIGHT | UDS_ALIGNLEFT);
    if (edit && place && SystemInfo().m_bEditWithSpin) {
        // The border is drawn as the edit's, with the side opposite to the alignment: a
        // right-aligned spin passes Left.
        CZynValueScope side(edit->m_buttonSide, place & UDS_ALIGNRIGHT ? CZynEdit::Left : CZynEdit::Right);
        theme.DrawControlBorder(dc, rect, edit, onGlass);
    } else if (!insideEdit) {
        theme.DrawControlBorder(dc, rect, this, onGlass);
    } else {
        // Without a border the rectangle keeps its full size for the buttons.
        return;
    }
    // The caller's rectangle shrinks, so the buttons land inside the border: 20 x 22 becomes 18 x
    // 20, and 16 x 18 beside an edit without a static edge.
    rect.DeflateRect(1, 1);
    if (edit && !(edit->GetExStyle() & WS_EX_STATICEDGE))
        rect.DeflateRect(1, 1);
}

void CZynSpinButtonCtrl::DrawBackground(CDC* dc, const CRect& rect, CWnd* buddy)
{
    auto* edit = DYNAMIC_DOWNCAST(CZynEdit, buddy);
    if (insideEdit && !edit && backColor == NoColor) {
        CZynCommonTools::DrawParentBackground(this, dc, rect);
        return;
    }
    // Plain GDI fills leave alpha at zero, which glass shows as transparent, so the painter fills
    // here.
    if (onGlass) {
        CZynGdiPainter(*dc).DrawRect(rect, backColor == NoColor ? SystemInfo().m_clrWindow : backColor, NoColor);
    } else if (backColor != NoColor) {
        dc->FillSolidRect(rect, backColor);
    } else if (useTheme && (insideEdit || edit)) {
        ::FillRect(dc->GetSafeHdc(), rect, Theme().GetEditBackBrush(edit));
    } else {
        dc->FillRect(rect, &SystemInfo().m_brWindow);
    }
}

void CZynSpinButtonCtrl::OnDraw(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    CWnd* buddy = GetBuddy();
    // Has to come before DrawBorder, which shrinks the rectangle.
    DrawBackground(dc, rect, buddy); // also where a thin border leaves room
    if (!buddy || onGlass || CZynGdiPainter::m_bAlphaCorrect || themeBorder)
        DrawBorder(dc, rect, buddy);

    // The theme counts the halves from the left and the top.
    const BOOL isHorizontal = (GetStyle() & UDS_HORZ) != 0;
    // Up is 1 when the halves are stacked, but 2 when they lie side by side, as it is then the
    // right one. Hot takes the two lowest bits, pressed the next two, and 16 means disabled: a
    // stacked up half both hot and pressed gives 1 | 4 = 5, a side-by-side one 2 | 8 = 10.
    auto number = [&](Half half) { return half == NoHalf ? 0u : (half == UpHalf) != isHorizontal ? 1u : 2u; };
    const UINT state = number(hotHalf) | (number(pressedHalf) << 2) | (IsDisabled() ? 16u : 0u);
    CZynValueScope glass(CZynGdiPainter::m_bAlphaCorrect, onGlass || CZynGdiPainter::m_bAlphaCorrect);
    Theme().DrawSpinButton(dc, rect, isHorizontal, state, this);
}

void CZynSpinButtonCtrl::OnPaint()
{
    // Decided before a paint DC is made: BeginPaint validates the update region, and the system
    // would then find nothing to paint.
    if (!useTheme) {
        Default();
        return;
    }
    CZynPaintDC paint(this);
    CZynMemoryDC buffer(paint, this);
    OnDraw(&buffer.GetDC());
}

LRESULT CZynSpinButtonCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!useTheme)
        return Default();
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynSpinButtonCtrl::JoinBuddy()
{
    auto* edit = DYNAMIC_DOWNCAST(CZynEdit, GetBuddy());
    if (joined || !edit || !edit->GetSafeHwnd())
        return;
    // Set before the calls into the edit, so that a nested erase does not join again. The frame
    // change makes the edit recalculate its non-client area.
    joined = TRUE;
    edit->SetBuddySpin(this);
    edit->SetWindowPos(nullptr, 0, 0, 0, 0, SWP_FRAMECHANGED | SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
}

BOOL CZynSpinButtonCtrl::OnEraseBkgnd(CDC* dc)
{
    if (!useTheme)
        return CSpinButtonCtrl::OnEraseBkgnd(dc);
    // The buddy may be set or get its window after this control is created, so each erase tries
    // until it succeeds. TRUE skips the system's erasing, since OnDraw fills the background
    // itself.
    JoinBuddy();
    return TRUE;
}

// --- Mouse

void CZynSpinButtonCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    // The base class notifies the parent, whose handler may destroy this window. The handle is
    // therefore kept in a local and tested before a member is read again.
    const HWND window = m_hWnd;
    if (useTheme)
        pressedHalf = HitTest(point);
    CSpinButtonCtrl::OnLButtonDown(flags, point);
    if (::IsWindow(window) && useTheme)
        Invalidate(FALSE);
}

void CZynSpinButtonCtrl::OnMouseMove(UINT flags, CPoint point)
{
    const Half half = HitTest(point);
    const BOOL changed = useTheme && half != hotHalf;
    if (useTheme) {
        hotHalf = half;
        // While the button is held, the pressed look follows the pointer and goes away outside the
        // control.
        if (GetCapture() == this) // pressed here
            pressedHalf = half;
    }
    CSpinButtonCtrl::OnMouseMove(flags, point);
    if (changed)
        Invalidate(FALSE);
    if (useTheme && !trackingLeave)
        trackingLeave = CZynCommonTools::TrackMouseLeave(this);
}

void CZynSpinButtonCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    const HWND window = m_hWnd;
    CSpinButtonCtrl::OnLButtonUp(flags, point);
    if (!::IsWindow(window) || !useTheme)
        return;
    ResetHalves();
    Invalidate(FALSE);
}

void CZynSpinButtonCtrl::OnCancelMode()
{
    CSpinButtonCtrl::OnCancelMode();
    ResetHalves();
    Invalidate(FALSE);
}

void CZynSpinButtonCtrl::OnDestroy()
{
    ResetHalves();
    // Lets the same object join its edit again if it gets a new window.
    trackingLeave = joined = FALSE;
    CSpinButtonCtrl::OnDestroy();
}

void CZynSpinButtonCtrl::OnMouseLeave()
{
    // Windows reports one leave per request, so the next move has to ask again.
    trackingLeave = FALSE;
    if (hotHalf != NoHalf || pressedHalf != NoHalf) {
        // The pressed half stays, as the button may still be down; release or cancel clears it.
        hotHalf = NoHalf;
        Invalidate(FALSE);
    }
    Default();
}

// --- Other messages

void CZynSpinButtonCtrl::OnSettingChange(UINT flags, LPCTSTR section)
{
    // The section can be null, so it is tested before the string is built.
    if (followImmersiveColors && section && CString(section) == u"ImmersiveColorSet")
        Invalidate();
    else
        CSpinButtonCtrl::OnSettingChange(flags, section);
}

LRESULT CZynSpinButtonCtrl::OnSetControlAero(WPARAM wParam, LPARAM)
{
    onGlass = BOOL(wParam);
    return 0;
}

LRESULT CZynSpinButtonCtrl::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    useTheme = themeBorder = BOOL(wParam);
    Invalidate();
    return 0;
}

LRESULT CZynSpinButtonCtrl::OnRedraw(WPARAM, LPARAM)
{
    Invalidate();
    return 0;
}
