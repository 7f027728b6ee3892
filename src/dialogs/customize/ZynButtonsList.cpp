/*
 * Shows toolbar buttons as a scrolling grid in which one can be selected, and tells the parent
 * about a new selection by WM_COMMAND. The buttons belong to the caller and have to live until
 * RemoveButtons. Adding or removing them only marks the layout invalid; DrawItem or SelectButton
 * then calls RecalcLayout. The buttons' rectangles are stored as if nothing were scrolled, and
 * GetShownRect takes m_nOffset off for drawing and hit tests. SetImages has to come before the
 * buttons, since it sets the cell size and empties the list.
 */
#include "dialogs/customize/ZynButtonsList.h"

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynScrollBar.h"
#include "core/KeyAsShown.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynButtonsList, CButton)

BEGIN_MESSAGE_MAP(CZynButtonsList, CButton)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynButtonsList::OnMouseLeave)
ON_WM_CANCELMODE()
ON_WM_MOUSEWHEEL()
ON_WM_VSCROLL()
ON_WM_KEYDOWN()
ON_WM_GETDLGCODE()
ON_WM_SIZE()
ON_WM_SYSCOLORCHANGE()
ON_WM_CTLCOLOR()
ON_REGISTERED_MESSAGE(ZYLM_ON_ERASE_COMPACT_SCROLLBAR, &CZynButtonsList::OnEraseScrollBar)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynButtonsList::OnDpiChangedAfterParent)
END_MESSAGE_MAP()

CZynButtonsList::CZynButtonsList(BOOL scaleForDpi)
    : m_bScaleForDpi(scaleForDpi), m_bThemed(CZynDialogSupport::AreDialogsThemed())
{
}

CZynButtonsList::~CZynButtonsList() = default;

// --- Contents

void CZynButtonsList::SetImages(CZynImageStrip* images)
{
    m_pImages = images;
    UpdateCellSize();
    RemoveButtons();
}

void CZynButtonsList::UpdateCellSize()
{
    // The margin grows with the resolution even if the images don't. A 16 x 16 image gets a cell
    // of 24 x 24 at 100%, and of 36 x 36 at 150% if the list scales (24 + 12).
    const int margin = CZynCommonTools::ScaleByDpi(8, this);
    m_sizeCell = GetShownImageSize() + CSize(margin, margin);
}

CSize CZynButtonsList::GetShownImageSize() const
{
    // Without a strip the size is 0 x 0; the margin then still gives cells a height, by which
    // RecalcLayout and OnVScroll divide.
    const CSize size = m_pImages ? m_pImages->GetImageSize() : CSize(0, 0);
    return m_bScaleForDpi ? CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, this)) : size;
}

void CZynButtonsList::AddButton(CZynToolbarButton* button)
{
    m_Buttons.push_back(button);
    button->OnChangeParentWnd(this);
    // A button may bring a window of its own. Disabled, it takes no input, and clicks are left to
    // the list.
    if (HWND hwnd = button->GetHwnd())
        ::EnableWindow(hwnd, FALSE);
    m_bLayoutValid = FALSE;
}

void CZynButtonsList::RemoveButtons()
{
    // Both pointers are dropped while the buttons still exist, because SelectButton redraws the
    // old selection. It also notifies the parent, which sees the list with its buttons still in
    // it.
    m_pHot = nullptr;
    if (m_pSelected)
        SelectButton(nullptr);
    for (CZynToolbarButton* button : m_Buttons)
        button->OnChangeParentWnd(nullptr);
    m_Buttons.clear();
    m_nOffset = m_nMaxOffset = m_nPageRows = 0;
    if (m_pScrollBar) {
        m_pScrollBar->EnableWindow(FALSE);
        // Reaches the list's own scroll bar by way of GetScrollBarCtrl.
        SetScrollRange(SB_VERT, 0, 0);
    }
    m_bLayoutValid = FALSE;
}

// --- Layout

void CZynButtonsList::RecalcLayout()
{
    // Without a window or buttons the layout stays invalid, so the next draw or selection tries
    // again.
    m_nColumns = 0;
    if (!m_hWnd || m_Buttons.empty())
        return;
    const int scrollWidth =
        CZynCommonTools::GetSystemMetricsForDpi(SM_CXVSCROLL, CZynCommonTools::GetDpiForWindow(this));
    CRect area;
    GetClientRect(area);
    // Room for the scroll bar is kept free even if there is none, so its appearance doesn't change
    // the number of columns.
    area.right -= scrollWidth + 1;
    area.DeflateRect(1, 1);

    CClientDC dc(this);
    CPoint place = area.TopLeft();
    int inRow = 0;
    for (CZynToolbarButton* button : m_Buttons) {
        CSize size = button->OnCalculateSize(&dc, m_sizeCell, TRUE);
        // In an area 100 wide, four cells of 24 fit and the fifth starts a new row. The test of
        // inRow lets a button wider than the area stay at the start of a row instead of leaving an
        // empty row above it; its width is cut below.
        if (place.x + size.cx > area.right && inRow > 0) {
            place = CPoint(area.left, place.y + m_sizeCell.cy);
            inRow = 0;
        }
        size.cx = std::min<int>(size.cx, area.Width());
        button->SetRect(CRect(place, CSize(size.cx, m_sizeCell.cy)));
        place.x += size.cx;
        // The fullest row counts. OnKeyDown moves up and down by this number.
        m_nColumns = std::max(m_nColumns, ++inRow);
    }
    // The last row's top tells the number of rows: 48 below the start with cells of 24 makes 3.
    const int rows = (place.y - area.top) / m_sizeCell.cy + 1;
    m_nPageRows = std::max(area.Height() / int(m_sizeCell.cy), 1);
    // Whole rows only: with 10 rows of 24 and 4 on a page, the list scrolls by up to 6 * 24 = 144.
    m_nMaxOffset = std::max(rows - m_nPageRows, 0) * m_sizeCell.cy;
    m_nOffset = std::min(m_nOffset, m_nMaxOffset);
    m_bLayoutValid = TRUE;
    // The bar is made when it is first needed. Once there, it is updated even with nothing to
    // scroll, so that it gets hidden.
    if (m_nMaxOffset > 0 || m_pScrollBar)
        PlaceScrollBar(scrollWidth);
}

void CZynButtonsList::PlaceScrollBar(int width)
{
    CRect rect;
    GetClientRect(rect);
    rect.DeflateRect(2, 2);
    rect.left = rect.right - width;
    // If creation fails, the list goes on without a bar and the next layout tries again.
    if (!m_pScrollBar) {
        auto bar = std::make_unique<CZynScrollBar>();
        if (!bar->Create(WS_CHILD | WS_VISIBLE | SBS_VERT, rect, this, 1))
            return;
        m_pScrollBar = std::move(bar);
    }
    m_pScrollBar->SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(),
                               SWP_NOZORDER | SWP_NOACTIVATE);
    m_pScrollBar->EnableWindow(m_nMaxOffset > 0);
    m_pScrollBar->ShowWindow(m_nMaxOffset > 0 ? SW_SHOWNOACTIVATE : SW_HIDE);
    // Thumbs tell by their length how much is shown.
    SCROLLINFO info{sizeof(SCROLLINFO), SIF_RANGE | SIF_PAGE | SIF_POS};
    const int page = m_nPageRows * m_sizeCell.cy;
    // Windows lets the thumb go no further than nMax - nPage + 1. With an offset up to 144 and a
    // page of 96, nMax is 239, and 239 - 96 + 1 gives 144 again.
    info.nMax = m_nMaxOffset > 0 ? m_nMaxOffset + page - 1 : 0;
    info.nPage = m_nMaxOffset > 0 ? UINT(page) : 0u;
    info.nPos = m_nOffset;
    m_pScrollBar->SetScrollInfo(&info);
}

CRect CZynButtonsList::GetShownRect(const CZynToolbarButton& button) const
{
    return button.GetRect() - CPoint(0, m_nOffset);
}

// Relies on the rectangles of the last layout. Gaps at the ends of rows and below the last button
// give null.
CZynToolbarButton* CZynButtonsList::HitTest(CPoint point) const
{
    for (CZynToolbarButton* button : m_Buttons)
        if (GetShownRect(*button).PtInRect(point))
            return button;
    return nullptr;
}

// --- Selection

void CZynButtonsList::SelectButton(CZynToolbarButton* button)
{
    // Selecting the same button again doesn't notify the parent.
    if (button == m_pSelected) {
        RedrawButton(button);
        return;
    }
    // The new selection is set before anything is redrawn or sent, so a handler in the parent
    // already finds it.
    RedrawButton(std::exchange(m_pSelected, button));
    if (!m_hWnd)
        return;
    if (button) {
        // EnsureVisible reads the button's rectangle, which a button just added doesn't have yet.
        if (!m_bLayoutValid)
            RecalcLayout();
        EnsureVisible(*button);
        RedrawButton(button);
    }
    // Sent, not posted, so the parent's handler runs before this returns and may even destroy the
    // list; nothing here is touched afterwards. Code 0 is BN_CLICKED, which ON_COMMAND handles.
    if (CWnd* parent = GetParent())
        parent->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), 0), LPARAM(m_hWnd));
}

// A negative index clears the selection and counts as success. If no button has the image, the
// result is FALSE and the selection stays.
BOOL CZynButtonsList::SelectImage(int image)
{
    if (image < 0) {
        SelectButton(nullptr);
        return TRUE;
    }
    const auto found = std::ranges::find(m_Buttons, image, &CZynToolbarButton::GetImage);
    if (found == m_Buttons.end())
        return FALSE;
    SelectButton(*found);
    return TRUE;
}

void CZynButtonsList::EnsureVisible(const CZynToolbarButton& button)
{
    const CRect rect = button.GetRect();
    const int pageEnd = m_nOffset + m_nPageRows * m_sizeCell.cy;
    // The first row begins at 1, inside the border, hence the - 1 that turns a top into an offset.
    // With cells of 24 and 4 rows on a page, the sixth row ends at 145: from offset 0 the list
    // scrolls to 144 - 96 = 48, and that row becomes the last one shown.
    if (rect.top - 1 < m_nOffset)
        ScrollTo(rect.top - 1);
    else if (rect.bottom - 1 > pageEnd)
        ScrollTo(rect.bottom - 1 - m_nPageRows * m_sizeCell.cy);
}

void CZynButtonsList::ScrollTo(int offset)
{
    // Callers may pass offsets beyond either end. If the clamped offset is the present one,
    // nothing is redrawn.
    offset = std::clamp(offset, 0, m_nMaxOffset);
    if (offset == m_nOffset)
        return;
    m_nOffset = offset;
    SetScrollPos(SB_VERT, offset);
    // Painted at once, so the buttons keep up while the thumb is dragged.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynButtonsList::OnVScroll(UINT code, UINT pos, CScrollBar*)
{
    const int row = m_sizeCell.cy;
    int offset = m_nOffset;
    switch (code) {
    case SB_LINEUP: offset -= row; break;
    case SB_LINEDOWN: offset += row; break;
    case SB_PAGEUP: offset -= row * m_nPageRows; break;
    case SB_PAGEDOWN: offset += row * m_nPageRows; break;
    case SB_THUMBTRACK:
    // Snaps to the nearest row: with rows of 24, position 35 gives 24 and position 36 gives 48.
    case SB_THUMBPOSITION: offset = row * ((int(pos) + row / 2) / row); break;
    case SB_TOP: offset = 0; break;
    case SB_BOTTOM: offset = m_nMaxOffset; break;
    default: return;
    }
    ScrollTo(offset);
}

// CWnd's scroll functions ask here for the bar to use, so SetScrollPos and SetScrollRange with
// SB_VERT act on the list's own bar and not on one of the window frame.
CScrollBar* CZynButtonsList::GetScrollBarCtrl(int bar) const
{
    return bar == SB_VERT && m_pScrollBar ? m_pScrollBar.get() : CButton::GetScrollBarCtrl(bar);
}

// --- Keyboard and mouse

UINT CZynButtonsList::OnGetDlgCode()
{
    // Otherwise the dialog would take the arrow keys to move between its controls.
    return CButton::OnGetDlgCode() | DLGC_WANTARROWS;
}

void CZynButtonsList::OnKeyDown(UINT character, UINT repCnt, UINT flags)
{
    const int count = int(m_Buttons.size());
    // With nothing selected the search ends behind the last button and gives count; the check
    // after the switch deals with that.
    const int old = int(std::ranges::find(m_Buttons, m_pSelected) - m_Buttons.begin());
    int index = old;
    switch (KeyAsShown(*this, character)) {
    case VK_HOME: index = 0; break;
    case VK_END: index = count - 1; break;
    case VK_LEFT: index--; break;
    case VK_RIGHT: index++; break;
    case VK_UP: index -= m_nColumns; break;
    case VK_DOWN: index += m_nColumns; break;
    default: CButton::OnKeyDown(character, repCnt, flags); return;
    }
    // With no selection, the first key goes to the first button, except that End goes to the last.
    if (!m_pSelected && character != VK_END)
        index = 0;
    // A step past either end is ignored, not cut short: with 10 buttons in 4 columns, Down from
    // index 7 would be 11, so the selection stays. An empty list ends here too.
    if (index >= 0 && index < count)
        SelectButton(m_Buttons[size_t(index)]);
}

void CZynButtonsList::OnLButtonDown(UINT, CPoint point)
{
    // SelectButton runs the parent's handler, which may destroy this window. The handle is kept
    // aside so that it can be tested before a member is read.
    const HWND hwnd = m_hWnd;
    SetFocus();
    CZynToolbarButton* button = HitTest(point);
    if (!button)
        return;
    SelectButton(button);
    // A drag starts only if the parent has let the selection stand.
    if (!::IsWindow(hwnd) || !m_bDrag || m_pSelected != button)
        return;
    COleDataSource source;
    if (button->PrepareDrag(source))
        source.DoDragDrop(DROPEFFECT_COPY | DROPEFFECT_MOVE | DROPEFFECT_LINK);
}

void CZynButtonsList::OnLButtonDblClk(UINT, CPoint point)
{
    // A double click beside the buttons isn't reported, so the parent can take it as meant for the
    // selected one.
    if (HitTest(point))
        GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), BN_DOUBLECLICKED), LPARAM(m_hWnd));
}

void CZynButtonsList::SetHotButton(CZynToolbarButton* button)
{
    if (button == m_pHot)
        return;
    // The button that loses the highlight and the one that gains it are both repainted; null is
    // allowed for either.
    RedrawButton(std::exchange(m_pHot, button));
    RedrawButton(m_pHot);
}

void CZynButtonsList::OnMouseMove(UINT, CPoint point)
{
    // Windows reports the leaving mouse once per request, so OnMouseLeave clears the flag and the
    // next move asks again.
    if (!m_bTracking)
        m_bTracking = CZynCommonTools::TrackMouseLeave(this);
    SetHotButton(HitTest(point));
}

LRESULT CZynButtonsList::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracking = FALSE;
    SetHotButton(nullptr);
    return 0;
}

void CZynButtonsList::OnCancelMode()
{
    CButton::OnCancelMode();
    // When a mode is cancelled, for instance because a dialog opens, no leave message need follow
    // to clear the highlight.
    SetHotButton(nullptr);
}

BOOL CZynButtonsList::OnMouseWheel(UINT flags, short zDelta, CPoint)
{
    if ((flags & (MK_SHIFT | MK_CONTROL)) || m_nMaxOffset == 0)
        return FALSE;
    // A delta of 240 scrolls two rows. Finer wheels send less than 120 and still get one row per
    // message.
    const int notches = std::max(std::abs(zDelta) / WHEEL_DELTA, 1);
    ScrollTo(m_nOffset + (zDelta > 0 ? -notches : notches) * m_sizeCell.cy);
    return TRUE;
}

// --- Drawing

void CZynButtonsList::RedrawButton(const CZynToolbarButton* button)
{
    if (!button || !m_hWnd)
        return;
    // The stored rectangle ignores scrolling, so the shown one is invalidated, two pixels larger
    // on each side.
    CRect rect = GetShownRect(*button);
    rect.InflateRect(2, 2);
    InvalidateRect(rect);
}

void CZynButtonsList::EraseBackground(CDC* dc, const CRect& rect)
{
    // Themed, the list takes the background of its parent; otherwise its colour tells whether it
    // is enabled. The scroll bar uses the same background through OnEraseScrollBar.
    if (m_bThemed)
        dc->FillRect(rect, CBrush::FromHandle(Theme().GetDialogBackBrush(GetParent())));
    else
        dc->FillSolidRect(rect, IsWindowEnabled() ? SystemInfo().m_clrWindow : SystemInfo().m_clrBtnFace);
}

void CZynButtonsList::DrawItem(LPDRAWITEMSTRUCT draw)
{
    // The usual place where a layout marked invalid by AddButton or RemoveButtons is made up for.
    if (!m_bLayoutValid)
        RecalcLayout();
    const CRect rect = draw->rcItem;
    CDC* target = CDC::FromHandle(draw->hDC);
    CZynMemoryDC memory(*target, this);
    CDC* dc = &memory.GetDC();
    dc->SetBkMode(TRANSPARENT);
    EraseBackground(dc, rect);

    if (m_pImages && !m_Buttons.empty()) {
        CZynImageDrawState state;
        // The strip is prepared once for the whole run of buttons, and EndDraw has to follow a
        // successful PrepareDraw. If that fails, background and border are still drawn.
        if (m_pImages->PrepareDraw(state, GetShownImageSize())) {
            for (CZynToolbarButton* button : m_Buttons) {
                const CRect shown = GetShownRect(*button);
                // Buttons are laid out row by row, so the first one below the area ends the loop;
                // those scrolled off the top are merely skipped.
                if (shown.top >= rect.bottom)
                    break;
                if (shown.bottom > rect.top)
                    DrawButton(dc, *button);
            }
            m_pImages->EndDraw(state);
        }
    }

    // Drawn after the buttons, so a partly scrolled row can't cover the border.
    const COLORREF border = m_bThemed ? SystemInfo().m_clrBarShadow : SystemInfo().m_clrBtnShadow;
    dc->Draw3dRect(rect, border, border);
    if (GetFocus() == this) {
        CRect focus = rect;
        focus.DeflateRect(2, 2);
        dc->DrawFocusRect(focus);
    }
}

void CZynButtonsList::DrawButton(CDC* dc, CZynToolbarButton& button)
{
    const BOOL isEnabled = IsWindowEnabled(), isSelected = &button == m_pSelected;
    const BOOL isHot = isEnabled && m_bThemed && &button == m_pHot;
    // A locked button draws from the strip that it is given.
    CZynValueScope locked(button.m_bLocked, TRUE);
    UINT style = button.m_nStyle;
    // Disabled comes before the mark of the selection. Under the mouse the hot look replaces that
    // mark; without a theme, a frame drawn at the end shows the selection instead.
    if (!isEnabled)
        style |= CZynToolbarButton::Disabled;
    else if (m_bThemed && isSelected && !isHot)
        style |= CZynToolbarButton::Checked;
    // The style is changed for this drawing only and returns to its old value with the scope, as
    // m_bLocked does.
    CZynValueScope look(button.m_nStyle, style);
    const CRect rect = GetShownRect(button);
    button.OnDraw(dc, rect, m_pImages, TRUE, FALSE, isHot, TRUE, TRUE);
    if (isSelected && !m_bThemed)
        dc->Draw3dRect(rect, SystemInfo().m_clrHilite, SystemInfo().m_clrHilite);
}

HBRUSH CZynButtonsList::OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor)
{
    // A button that owns the child window may supply the brush. If none does, the default colours
    // apply.
    for (CZynToolbarButton* button : m_Buttons)
        if (window && button->IsOwnerOf(window->m_hWnd))
            if (HBRUSH brush = button->OnCtlColor(dc, ctlColor))
                return brush;
    return CButton::OnCtlColor(dc, window, ctlColor);
}

LRESULT CZynButtonsList::OnEraseScrollBar(WPARAM, LPARAM lParam)
{
    // The bar brings its own device context and rectangle; without them there is nothing to paint.
    if (const auto* info = reinterpret_cast<const CZynScrollBarDrawInfo*>(lParam); info && info->pDC)
        EraseBackground(info->pDC, info->rect);
    return TRUE;
}

// --- Changes from outside

void CZynButtonsList::OnSize(UINT type, int cx, int cy)
{
    CButton::OnSize(type, cx, cy);
    // Another width can change the number of columns, so the old offset would show other buttons.
    // The list goes back to its top.
    m_nOffset = 0;
    RecalcLayout();
}

void CZynButtonsList::OnSysColorChange()
{
    CButton::OnSysColorChange();
    // System colours are looked up while drawing, so a repaint is enough.
    Invalidate();
}

LRESULT CZynButtonsList::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    if (m_bScaleForDpi && m_pImages) {
        // The order matters: the layout needs the new cell size, and EnsureVisible needs the new
        // rectangles. A list that doesn't scale its images keeps its layout.
        UpdateCellSize();
        RecalcLayout();
        if (m_pSelected)
            EnsureVisible(*m_pSelected);
        Invalidate();
    }
    return result;
}
