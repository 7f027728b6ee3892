#include "controls/ZynRatingCtrl.h"

#include <algorithm>

#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDpiMetrics.h"
#include "core/ZynMessages.h"
#include "core/ZynResourceScope.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "platform/com/AccessibleTraits.h"
#include "resources/controls/Ids.h"
#include "theme/ControlColors.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRatingCtrl, CButton)

BEGIN_MESSAGE_MAP(CZynRatingCtrl, CButton)
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_WM_CREATE()
ON_WM_CANCELMODE()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_KEYDOWN()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_SETCURSOR()
ON_WM_ENABLE()
ON_WM_GETDLGCODE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynRatingCtrl::OnPrintClient)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynRatingCtrl::OnDpiChanged)
ZYN_CONTROL_LOOK_MESSAGES()
ON_REGISTERED_MESSAGE(WM_GETTRAITS, &CZynRatingCtrl::OnGetTraits)
END_MESSAGE_MAP()

CZynRatingCtrl::CZynRatingCtrl() = default;

void CZynRatingCtrl::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    m_nHighlighted = -1; // of the window before, which the mouse never left
    m_bCaptured = m_bTrackingLeave = FALSE;
    UpdateStarImages();
}

int CZynRatingCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CButton::OnCreate(createStruct) == -1)
        return -1;
    UpdateStarImages();
    return 0;
}

// --- Rating

BOOL CZynRatingCtrl::SetRating(int rating, BOOL redraw)
{
    rating = std::clamp(rating, std::min(m_nMinRating, m_nStars), m_nStars);
    if (rating == m_nRating)
        return FALSE;
    m_nRating = rating;
    if (redraw && GetSafeHwnd())
        RedrawWindow();
    return TRUE;
}

void CZynRatingCtrl::SetReadOnly(BOOL readOnly, BOOL redraw)
{
    m_bReadOnly = readOnly;
    if (redraw && GetSafeHwnd())
        RedrawWindow();
}

BOOL CZynRatingCtrl::SetFractionalRating(double rating, BOOL redraw)
{
    if (rating == m_dblRating)
        return FALSE;
    m_dblRating = rating;
    if (m_bReadOnly && redraw && GetSafeHwnd())
        RedrawWindow();
    return TRUE;
}

void CZynRatingCtrl::SetAlignment(int alignment, BOOL redraw)
{
    m_nAlignment = alignment;
    if (redraw && GetSafeHwnd())
        RedrawWindow();
}

LRESULT CZynRatingCtrl::OnGetTraits(WPARAM, LPARAM lParam)
{
    auto& traits = *reinterpret_cast<AccessibleTraits*>(lParam);
    traits.role = ROLE_SYSTEM_SLIDER;
    traits.isNumber = true;
    traits.number = m_bReadOnly && m_dblRating > 0 ? m_dblRating : m_nRating;
    traits.greatest = m_nStars;
    return 0;
}

void CZynRatingCtrl::Notify(UINT what, BOOL redraw)
{
    if (!GetSafeHwnd())
        return;
    if (redraw)
        RepaintNow(this);
    const HWND window = m_hWnd;
    if (what & Clicked)
        SystemInfo().NotifyWinEvent(EVENT_OBJECT_VALUECHANGE, m_hWnd, OBJID_CLIENT, CHILDID_SELF);
    CWnd* parent = GetParent();
    if (!parent)
        return;
    if (what & Clicked)
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_CLICKED), LPARAM(m_hWnd));
    if ((what & Highlighted) && ::IsWindow(window))
        parent->SendMessage(ZYLM_ON_HIGHLIGHTRATING, WPARAM(GetDlgCtrlID()), LPARAM(this));
}

// --- Stars

void CZynRatingCtrl::UpdateStarImages()
{
    CZynRatingColors colors{m_clrOn, m_clrOff};
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    if (m_bVisualManagerStyle)
        theme.GetRatingColors(this, colors);
    else
        theme.CZynVisualManager::GetRatingColors(this, colors);
    const CZynResourceScope own;
    const struct {
        CZynImageStrip& strip;
        UINT id;
        COLORREF color;
    } stars[] = {{m_ImagesOn, IDR_STAR, colors.fill}, {m_ImagesOff, IDR_STAR_EMPTY, colors.outline}};
    for (const auto& star : stars) {
        star.strip.Clear();
        star.strip.m_sizeImage = CSize(16, 16);
        star.strip.Load(star.id);
        star.strip.AdaptColors(RGB(0, 0, 0), star.color);
        CZynCommonTools::GetScaledImageSize(star.strip, this);
    }
}

int CZynRatingCtrl::GetStarMargin()
{
    return GetSafeHwnd() ? CZynCommonTools::ScaleByDpi(m_nStarMargin, this) : 0;
}

CSize CZynRatingCtrl::GetStarSize()
{
    const int margin = GetStarMargin();
    return m_ImagesOn.GetImageSize(TRUE, this) + CSize(2 * margin, 2 * margin);
}

CRect CZynRatingCtrl::GetClient() const
{
    CRect rect;
    GetClientRect(rect);
    return rect;
}

// The outer stars touch the edges of the control, not the space round them.
CRect CZynRatingCtrl::GetStarsArea(const CRect& clientRect)
{
    const int width = GetStarSize().cx * m_nStars, margin = GetStarMargin();
    const int left = m_nAlignment == AlignRight    ? clientRect.right + margin - width
                     : m_nAlignment == AlignCenter ? (clientRect.left + clientRect.right - width) / 2
                                                   : clientRect.left - margin;
    return CRect(left, clientRect.top, left + width, clientRect.bottom);
}

int CZynRatingCtrl::HitTestStar(CRect clientRect, POINT point)
{
    const CRect area = GetStarsArea(clientRect);
    if (!area.PtInRect(point)) {
        const BOOL isBefore = point.x < area.left && point.y >= area.top && point.y < area.bottom;
        return m_bAllowZero && m_bCaptured && isBefore ? 0 : -1;
    }
    return std::clamp(int(double(point.x - area.left) / area.Width() * m_nStars) + 1, 1, m_nStars);
}

BOOL CZynRatingCtrl::UpdateHighlight(CRect clientRect, POINT point)
{
    const int star = HitTestStar(clientRect, point);
    if (star == m_nHighlighted)
        return FALSE;
    m_nHighlighted = star;
    Notify(Highlighted);
    return TRUE;
}

// --- Painting

void CZynRatingCtrl::DrawStar(CDC* dc, CRect cellRect, BOOL on, int, BOOL disabled)
{
    (on ? m_ImagesOn : m_ImagesOff)
        .DrawEx(dc, cellRect, 0, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                disabled ? 127 : 255);
}

void CZynRatingCtrl::DrawRow(CDC* dc, const CRect& areaRect, int on, BOOL disabled)
{
    CRect cell = areaRect;
    const int width = GetStarSize().cx;
    for (int i = 1; i <= m_nStars; ++i) {
        cell.right = cell.left + width;
        DrawStar(dc, cell, on >= i, i, disabled);
        cell.left = cell.right;
    }
}

void CZynRatingCtrl::DrawStars(CDC* dc, CRect clientRect, BOOL disabled)
{
    const CRect area = GetStarsArea(clientRect);
    const int margin = GetStarMargin();
    if (m_bReadOnly && m_dblRating > 0) {
        DrawRow(dc, area, 0, disabled);
        const int whole = int(m_dblRating), width = GetStarSize().cx;
        const int part = int((width - 2 * margin) * (m_dblRating - whole) + 0.5);
        CRect filled = area;
        filled.right = std::min<LONG>(area.right, area.left + whole * width + (part ? margin + part : 0));
        const int saved = dc->SaveDC();
        dc->IntersectClipRect(filled);
        DrawRow(dc, area, m_nStars, disabled);
        dc->RestoreDC(saved);
    } else {
        DrawRow(dc, area, m_nHighlighted >= 0 ? m_nHighlighted : m_nRating, disabled);
    }
    m_rectStars = area;
    m_rectStars.DeflateRect(margin, 0);
}

void CZynRatingCtrl::DoPaint(CDC* paintDC)
{
    CZynMemoryDC buffer(*paintDC, this);
    CDC* dc = &buffer.GetDC();
    if (!Theme().DrawParentBarBackground(dc, this, nullptr))
        CZynCommonTools::DrawParentBackground(this, dc);
    DrawStars(dc, GetClient(), !IsWindowEnabled());
    if (::GetFocus() != m_hWnd || m_rectStars.IsRectEmpty() || m_nFocusRectMode == FocusRectNever ||
        (m_nFocusRectMode == FocusRectWithCues && !CZynCommonTools::IsFocusCueVisible(this)))
        return;
    if (m_bOnGlass)
        CZynGdiPainter(*dc).DrawDottedRect(m_rectStars, RGB(127, 127, 127));
    else
        dc->DrawFocusRect(m_rectStars);
}

void CZynRatingCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    DoPaint(&dc);
}

LRESULT CZynRatingCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (lParam & PRF_CLIENT)
        DoPaint(CDC::FromHandle(HDC(wParam)));
    return 0;
}

// --- Mouse

void CZynRatingCtrl::OnMouseMove(UINT, CPoint point)
{
    if (m_bReadOnly)
        return;
    if (!m_bTrackingLeave)
        m_bTrackingLeave = CZynCommonTools::TrackMouseLeave(this);
    UpdateHighlight(GetClient(), point);
    if (m_bCaptured && m_bHandCursor)
        ::SetCursor(m_nHighlighted > 0 ? CZynCommonTools::GetDpiMetrics(this)->GetHandCursor()
                                       : ::LoadCursorW(nullptr, IDC_ARROW));
}

void CZynRatingCtrl::OnMouseLeave()
{
    m_bTrackingLeave = FALSE;
    if (std::exchange(m_nHighlighted, -1) != -1)
        Notify(Highlighted);
}

void CZynRatingCtrl::OnLButtonDown(UINT, CPoint point)
{
    if (!m_bReadOnly && HitTestStar(GetClient(), point) > 0) {
        SetCapture();
        m_bCaptured = TRUE;
        UpdateHighlight(GetClient(), point);
    }
    SetFocus();
}

void CZynRatingCtrl::OnLButtonUp(UINT, CPoint)
{
    if (!std::exchange(m_bCaptured, FALSE))
        return;
    ::ReleaseCapture();
    const int chosen = std::exchange(m_nHighlighted, -1);
    if (chosen < 0)
        return;
    const BOOL isNew = chosen != m_nRating;
    m_nRating = chosen;
    Notify(isNew ? Clicked | Highlighted : Highlighted);
}

void CZynRatingCtrl::OnCancelMode()
{
    CButton::OnCancelMode();
    if (std::exchange(m_bCaptured, FALSE))
        ::ReleaseCapture();
    if (std::exchange(m_nHighlighted, -1) != -1)
        Notify(Highlighted);
}

BOOL CZynRatingCtrl::OnSetCursor(CWnd* window, UINT hitTest, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (!m_bHandCursor || m_bReadOnly || HitTestStar(GetClient(), point) <= 0)
        return CButton::OnSetCursor(window, hitTest, message);
    ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
    return TRUE;
}

// --- Keyboard

BOOL CZynRatingCtrl::HandleKey(UINT character)
{
    const int lowest = m_bAllowZero ? 0 : 1;
    int rating = m_nRating;
    switch (KeyAsShown(*this, character)) {
    case VK_END: rating = m_nStars; break;
    case VK_HOME: rating = lowest; break;
    case VK_LEFT: rating = m_nRating - 1; break;
    case VK_RIGHT: rating = m_nRating + 1; break;
    default: {
        const int digit =
            character >= VK_NUMPAD0 && character <= VK_NUMPAD9 ? int(character - VK_NUMPAD0) : int(character) - '0';
        if (digit == 0 && !m_bAllowZero && m_nStars == 10)
            rating = 10;
        else if (digit >= lowest && digit <= std::min(m_nStars, 9))
            rating = digit;
        else
            return FALSE;
    }
    }
    const int bound = std::exchange(m_nMinRating, std::max(m_nMinRating, lowest));
    const BOOL changed = SetRating(rating, FALSE);
    m_nMinRating = bound;
    if (changed)
        Notify(Clicked);
    return changed;
}

void CZynRatingCtrl::OnKeyDown(UINT character, UINT, UINT)
{
    if (!m_bReadOnly)
        HandleKey(character);
}

UINT CZynRatingCtrl::OnGetDlgCode()
{
    return m_bReadOnly ? CButton::OnGetDlgCode() : DLGC_WANTARROWS | DLGC_WANTCHARS;
}

void CZynRatingCtrl::OnSetFocus(CWnd*)
{
    Invalidate(FALSE);
}

void CZynRatingCtrl::OnKillFocus(CWnd*)
{
    Invalidate(FALSE);
}

// --- Other messages

void CZynRatingCtrl::OnEnable(BOOL enable)
{
    CButton::OnEnable(enable);
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW);
}

LRESULT CZynRatingCtrl::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    UpdateStarImages();
    Invalidate();
    return result;
}

void CZynRatingCtrl::OnLookChanged(LookChange change)
{
    if (change != StyleChanged && change != ThemeChanged)
        return;
    UpdateStarImages();
    Invalidate();
}

HRESULT CZynRatingCtrl::GetAccValue(VARIANT varChild, BSTR* value)
{
    if (!value || varChild.lVal != CHILDID_SELF)
        return E_INVALIDARG;
    CString text;
    text.Format(u"%d", m_nRating);
    *value = text.AllocSysString();
    return S_OK;
}

HRESULT CZynRatingCtrl::GetAccRole(VARIANT varChild, VARIANT* pvarRole)
{
    if (!pvarRole || (varChild.vt != VT_I4 && varChild.lVal != CHILDID_SELF))
        return E_INVALIDARG;
    pvarRole->vt = VT_I4;
    pvarRole->lVal = ROLE_SYSTEM_SLIDER;
    return S_OK;
}
