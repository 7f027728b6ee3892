/*
 * Paints a whole header control itself and keeps for each column a sort direction, a text colour
 * and an alignment, looked up by column index. The mouse handlers only maintain the hot item and
 * the pressed and resizing flags; OnDraw turns these into the look of each title. Within
 * OnDrawItem the arrow, check box, picture and text share one rectangle, and each takes its part
 * off before the next one is drawn. Titles of several lines get their height in OnLayout, which
 * needs the text height from MeasureText.
 */
#include "controls/ZynHeaderCtrl.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynHeaderCtrl, CHeaderCtrl)

BEGIN_MESSAGE_MAP(CZynHeaderCtrl, CHeaderCtrl)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_PAINT()
ON_MESSAGE(WM_PRINTCLIENT, &CZynHeaderCtrl::OnPrintClient)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MOUSEMOVE()
ON_MESSAGE(WM_MOUSELEAVE, &CZynHeaderCtrl::OnMouseLeave)
ON_WM_CANCELMODE()
ON_WM_DESTROY()
ON_MESSAGE(WM_SETFONT, &CZynHeaderCtrl::OnSetFont)
ON_MESSAGE(HDM_LAYOUT, &CZynHeaderCtrl::OnLayout)
ZYN_CONTROL_LOOK_MESSAGES()
ON_NOTIFY_REFLECT_EX(HDN_BEGINTRACK, &CZynHeaderCtrl::OnBeginTrack)
ON_NOTIFY_REFLECT_EX(HDN_ENDTRACK, &CZynHeaderCtrl::OnEndTrack)
ON_NOTIFY_REFLECT_EX(HDN_BEGINDRAG, &CZynHeaderCtrl::OnBeginTrack) // no title looks pressed then, either
ON_NOTIFY_REFLECT_EX(HDN_ENDDRAG, &CZynHeaderCtrl::OnEndTrack)
END_MESSAGE_MAP()

namespace
{

// Looks for the window class of standard dialogs. The search ends at the first window that isn't a
// child, after testing it, because GetParent would go on to its owner from there.
BOOL HasDialogAncestor(const CWnd* window)
{
    for (CWnd* parent = window->GetParent(); parent; parent = parent->GetParent()) {
        if (CZynCommonTools::IsWindowClass(parent, u"#32770"))
            return TRUE;
        if (!(parent->GetStyle() & WS_CHILD))
            break;
    }
    return FALSE;
}

}

CZynHeaderCtrl::CZynHeaderCtrl() = default;

// --- Columns

void CZynHeaderCtrl::SetSortColumn(int column, BOOL ascending, BOOL add)
{
    // A negative column clears the sorting. A further column joins the others only if add and
    // m_bMultipleSort are both set: after column 1 ascending, adding column 3 descending leaves 1
    // -> 1 and 3 -> -1, while without add only 3 -> -1 remains.
    if (column < 0 || !add || !m_bMultipleSort)
        m_SortStates.clear();
    if (column >= 0)
        m_SortStates[column] = ascending ? 1 : -1;
    if (m_hWnd)
        Invalidate();
}

// 1 is ascending, -1 descending and 0 not sorted; OnDrawItem draws an arrow for anything but 0.
int CZynHeaderCtrl::GetColumnState(int column) const
{
    auto found = m_SortStates.find(column);
    return found == m_SortStates.end() ? 0 : found->second;
}

void CZynHeaderCtrl::SetColumnTextColor(int column, COLORREF clr)
{
    m_TextColors[column] = clr;
    if (m_hWnd)
        Invalidate();
}

// UnsetColor means that the column has no colour of its own and DrawTextOf keeps the theme's.
COLORREF CZynHeaderCtrl::GetColumnTextColor(int column) const
{
    auto found = m_TextColors.find(column);
    return found == m_TextColors.end() ? UnsetColor : found->second;
}

void CZynHeaderCtrl::SetColumnTopAligned(int column, BOOL top)
{
    if (top)
        m_TopAlignedColumns.insert(column);
    else
        m_TopAlignedColumns.erase(column);
    if (m_hWnd)
        Invalidate();
}

void CZynHeaderCtrl::SetLineCount(int lines, BOOL wordBreak)
{
    m_nLineCount = lines;
    m_bWordBreak = wordBreak;
    CWnd* parent = m_hWnd ? GetParent() : nullptr;
    // Without a window the values are only stored, and Init measures the text later.
    if (!parent)
        return;
    // Has to come before HDM_LAYOUT, whose handler multiplies the measured height.
    MeasureText();
    CRect rect;
    parent->GetClientRect(rect);
    WINDOWPOS pos{};
    HDLAYOUT layout{rect, &pos};
    // The control asks itself where it would stand in the parent's client area. OnLayout adds the
    // further lines to the answer, and SetWindowPos below puts it into effect.
    SendMessage(HDM_LAYOUT, 0, LPARAM(&layout));
    ::SetWindowPos(m_hWnd, pos.hwndInsertAfter, pos.x, pos.y, pos.cx, pos.cy, pos.flags);
}

// --- Fonts and sizes

void CZynHeaderCtrl::Init()
{
    // Set before measuring, because GetTextFont chooses its fallback font by it.
    m_bInDialog = HasDialogAncestor(this);
    MeasureText();
}

int CZynHeaderCtrl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CHeaderCtrl::OnCreate(createStruct) == -1)
        return -1;
    Init();
    return 0;
}

// A window that exists already sends no WM_CREATE, so it is set up here; one being created returns
// early and is set up in OnCreate. Thus Init runs once either way. The dialog's font is fetched
// first, since Init measures with it.
void CZynHeaderCtrl::PreSubclassWindow()
{
    CHeaderCtrl::PreSubclassWindow();
    if (AfxGetThreadState()->m_pWndInit)
        return; // it is being created
    CZynCommonTools::GetParentDialogFont(m_hWnd, m_hFont, FALSE);
    Init();
}

// The font that was set comes first, if it is still usable. Otherwise a header in a dialog takes
// its window's font and any other the regular one.
CFont* CZynHeaderCtrl::GetTextFont()
{
    if (CZynCommonTools::ValidateFont(m_hFont) && m_hFont)
        return CFont::FromHandle(m_hFont);
    return m_bInDialog ? CZynCommonTools::GetWindowFont(this) : CZynCommonTools::GetRegularFont(this);
}

void CZynHeaderCtrl::MeasureText()
{
    // -1 stands for "not measured", which is how it stays with a single line.
    m_nTextHeight = -1;
    if (m_nLineCount <= 1)
        return;
    CClientDC dc(this);
    CFont* oldFont = dc.SelectObject(GetTextFont());
    TEXTMETRIC metrics{};
    dc.GetTextMetrics(&metrics);
    // The font must be out of the dc before the dc goes, so the old one is put back.
    dc.SelectObject(oldFont);
    m_nTextHeight = metrics.tmHeight;
}

LRESULT CZynHeaderCtrl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    m_hFont = HFONT(wParam);
    MeasureText();
    // The height of several lines depends on the font, so the header has to be placed anew.
    if (m_nLineCount > 1)
        SetLineCount(m_nLineCount, m_bWordBreak);
    if (LOWORD(lParam))
        RepaintNow(this);
    return Default();
}

LRESULT CZynHeaderCtrl::OnLayout(WPARAM, LPARAM lParam)
{
    // The control first works out a place for one line. With 24 for that, three lines and a text
    // height of 16, cy becomes 24 + 2 * 16 = 56, and what lies below the header starts at 56.
    LRESULT result = Default();
    if (IsMultiLine()) {
        auto* layout = reinterpret_cast<HDLAYOUT*>(lParam);
        layout->pwpos->cy += (m_nLineCount - 1) * m_nTextHeight;
        layout->prc->top = layout->pwpos->cy;
    }
    return result;
}

void CZynHeaderCtrl::OnDestroy()
{
    m_hFont = nullptr;
    m_SortStates.clear();
    m_nHotItem = -1;
    // Nothing of the mouse's state may outlive the window, or the next one attached would start
    // with a hot or pressed title.
    m_bTracked = m_bIsMousePressed = m_bResizing = FALSE;
    CHeaderCtrl::OnDestroy();
}

// --- Mouse

void CZynHeaderCtrl::SetHotItem(int item)
{
    // Called for every mouse move, so it repaints only when the item really changes. -1 means
    // none.
    if (m_nHotItem == item)
        return;
    m_nHotItem = item;
    RepaintNow(this);
}

void CZynHeaderCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    // Set before the base class, which may already send notifications and repaint during the call.
    m_bIsMousePressed = TRUE;
    CHeaderCtrl::OnLButtonDown(flags, point);
}

void CZynHeaderCtrl::OnLButtonUp(UINT flags, CPoint point)
{
    m_bIsMousePressed = m_bResizing = FALSE;
    CHeaderCtrl::OnLButtonUp(flags, point);
}

void CZynHeaderCtrl::OnMouseMove(UINT flags, CPoint point)
{
    if (!(flags & MK_LBUTTON) && m_bHotTracking) {
        HDHITTESTINFO hit{};
        hit.pt = point;
        int item = HitTest(&hit);
        // Windows reports the leaving once per request. m_bTracked remembers a request still open,
        // and OnMouseLeave clears it so that the next move asks again.
        if (!m_bTracked) {
            TRACKMOUSEEVENT leaving{sizeof(TRACKMOUSEEVENT), TME_LEAVE, m_hWnd, 0};
            m_bTracked = ::TrackMouseEvent(&leaving);
        }
        // Only a title itself gets hot; over a divider or the empty rest nothing is.
        SetHotItem(hit.flags & HHT_ONHEADER ? item : -1);
    }
    CHeaderCtrl::OnMouseMove(flags, point);
}

LRESULT CZynHeaderCtrl::OnMouseLeave(WPARAM, LPARAM)
{
    m_bTracked = FALSE;
    SetHotItem(-1);
    return Default();
}

void CZynHeaderCtrl::OnCancelMode()
{
    CHeaderCtrl::OnCancelMode();
    // The open request for WM_MOUSELEAVE is forgotten as well, so the next move makes a new one.
    m_bIsMousePressed = m_bResizing = m_bTracked = FALSE;
    SetHotItem(-1);
}

BOOL CZynHeaderCtrl::OnBeginTrack(NMHDR*, LRESULT* result)
{
    // Serves sizing and dragging alike. While it is set, OnDrawItem shows no title as pressed or
    // hot.
    m_bResizing = TRUE;
    *result = 0;
    return FALSE; // the parent hears it, too
}

BOOL CZynHeaderCtrl::OnEndTrack(NMHDR*, LRESULT* result)
{
    m_bResizing = FALSE;
    *result = 0;
    return FALSE;
}

// --- Drawing

void CZynHeaderCtrl::OnPaint()
{
    CZynPaintDC dc(this);
    OnDraw(&dc);
}

LRESULT CZynHeaderCtrl::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    // OnDraw sends this message to its own window to get the system's drawing. Without this way
    // out it would land in OnDraw again and never end.
    if (m_bSystemPrints)
        return Default();
    if (lParam & PRF_CLIENT)
        OnDraw(CDC::FromHandle(HDC(wParam)));
    return 0;
}

void CZynHeaderCtrl::OnFillBackground(CDC* dc)
{
    CRect rect;
    GetClientRect(rect);
    Theme().FillHeaderBackground(this, dc, rect);
}

void CZynHeaderCtrl::OnDrawSortArrow(CDC* dc, CRect arrowRect)
{
    // The direction isn't a parameter: DrawArrowOf sets m_bAscending for the column just before
    // the call.
    Theme().DrawHeaderSortArrow(this, dc, arrowRect, m_bAscending);
}

void CZynHeaderCtrl::OnDraw(CDC* paintDC)
{
    CZynMemoryDC memoryDC(*paintDC, this);
    CDC* dc = &memoryDC.GetDC();
    OnFillBackground(dc);
    // The filter fields and check boxes of these styles are painted by the system into the buffer
    // first; the titles then go over it.
    if (GetStyle() & (HDS_FILTERBAR | HDS_CHECKBOXES)) {
        const CZynWindowValueScope printing(this, m_bSystemPrints, TRUE);
        SendMessage(WM_PRINTCLIENT, WPARAM(dc->GetSafeHdc()), PRF_CLIENT);
    }
    CFont* oldFont = dc->SelectObject(GetTextFont());
    dc->SetTextColor(SystemInfo().m_clrBtnText);
    dc->SetBkMode(TRANSPARENT);

    CRect clientRect;
    GetClientRect(clientRect);
    HDHITTESTINFO hit{};
    ::GetCursorPos(&hit.pt);
    ScreenToClient(&hit.pt);
    // The pressed title is found from where the cursor is now, not from where the button went
    // down, so it loses the look when the mouse is dragged off.
    int pressed = m_bIsMousePressed ? HitTest(&hit) : -1;
    if (!(hit.flags & HHT_ONHEADER))
        pressed = -1;
    int right = clientRect.left;
    for (int i = 0, count = GetItemCount(); i < count; i++) {
        CRect rect;
        GetItemRect(i, rect);
        // With a filter bar the title takes the upper half only, and what the system drew in the
        // lower half stays.
        if (GetStyle() & HDS_FILTERBAR)
            rect.bottom = rect.CenterPoint().y;
        // Columns can be rearranged, so the last index need not stand furthest right; the largest
        // right edge counts.
        right = std::max(right, int(rect.right));
        // The clip keeps a long text out of the neighbouring column, and restoring the dc lifts it
        // for the next item.
        int saved = dc->SaveDC();
        dc->IntersectClipRect(rect);
        OnDrawItem(dc, i, rect, i == pressed, i == m_nHotItem && m_bHotTracking);
        dc->RestoreDC(saved);
    }
    // The space behind the last column gets a border but no contents, which index -1 stands for.
    // With columns up to 180 in a width of 300 it runs from 180 to 301; the extra pixel puts its
    // right edge out of sight.
    if (right < clientRect.right)
        OnDrawItem(dc, -1, CRect(right, clientRect.top, clientRect.right + 1, clientRect.bottom), FALSE, FALSE);
    dc->SelectObject(oldFont);
}

void CZynHeaderCtrl::OnDrawItem(CDC* dc, int itemIndex, CRect rect, BOOL isPressed, BOOL isHot)
{
    CZynDpiContextScope dpi(this);
    if (m_bResizing)
        isPressed = isHot = FALSE;
    Theme().DrawHeaderItemBorder(this, dc, rect, isPressed, isHot);
    if (itemIndex < 0)
        return;
    if (GetStyle() & HDS_FLAT)
        rect.DeflateRect(CZynCommonTools::ScaleByDpi(2, this), 0);
    // The arrow takes its place at the right end before anything else is laid out, so picture and
    // text are aligned in what remains.
    if (GetColumnState(itemIndex))
        DrawArrowOf(dc, itemIndex, rect, isPressed);

    TCHAR text[256]{};
    HDITEM item{};
    item.mask = HDI_TEXT | HDI_FORMAT | HDI_BITMAP | HDI_IMAGE;
    item.pszText = text;
    // One less than the buffer, which was filled with zeros and so stays terminated; longer titles
    // are cut.
    item.cchTextMax = 255;
    GetItem(itemIndex, &item);
    CString shownText = item.fmt & HDF_STRING ? text : u"";
    BOOL top = IsColumnTopAligned(itemIndex);
    if (GetStyle() & HDS_CHECKBOXES && item.fmt & HDF_CHECKBOX)
        DrawCheckOf(dc, item, rect, top, isPressed, isHot);
    // The width of the text goes along so that picture and text can be aligned as one block.
    DrawPictureOf(dc, item, rect, shownText.IsEmpty() ? 0 : dc->GetTextExtent(shownText).cx, top);
    if (!shownText.IsEmpty())
        DrawTextOf(dc, itemIndex, item, shownText, rect, isPressed, isHot);
}

// A square at the right end, as high as a line of text.
void CZynHeaderCtrl::DrawArrowOf(CDC* dc, int item, CRect& rect, BOOL pressed)
{
    // For a single line in an item 100 wide and 24 high, the deflated area is 5 to 95 by 5 to 19.
    // Its height of 14 makes the square 81 to 95, and the title keeps what is left of 80. The
    // margin int(14 * 0.134) = 1 then leaves 6 to 18 for the height.
    CRect arrowRect = rect;
    arrowRect.DeflateRect(IsMultiLine() ? 2 : 5, 5);
    arrowRect.left = arrowRect.right - (IsMultiLine() ? m_nTextHeight : arrowRect.Height());
    if (pressed) {
        arrowRect.right++;
        arrowRect.bottom++;
    }
    // The caller's rectangle shrinks, which keeps the text from running under the arrow.
    rect.right = arrowRect.left - 1;
    int margin = int(arrowRect.Width() * 0.134);
    arrowRect.DeflateRect(0, margin);
    m_bAscending = GetColumnState(item) > 0;
    OnDrawSortArrow(dc, arrowRect);
}

void CZynHeaderCtrl::DrawCheckOf(CDC* dc, const HDITEM& item, CRect& rect, BOOL top, BOOL pressed, BOOL hot)
{
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CSize size = theme->GetCheckBoxSize();
    int state = item.fmt & HDF_CHECKED ? 1 : 0;
    int y = top ? rect.top + 1 : rect.CenterPoint().y - size.cy / 2;
    CRect checkRect(CPoint(rect.left + CZynCommonTools::ScaleByDpi(2, this), y), size);
    // Picture and text start to the right of the box.
    rect.left = checkRect.right;
    if (!theme->DrawThemedCheckBox(dc, checkRect, !hot, state, IsWindowEnabled(), !pressed))
        theme->DrawCheckBox(dc, checkRect, state, FALSE, FALSE, IsWindowEnabled());
}

void CZynHeaderCtrl::DrawPictureOf(CDC* dc, const HDITEM& item, CRect& rect, int textWidth, BOOL top)
{
    int margin = CZynCommonTools::ScaleByDpi(4, this);
    // Picture and text stand together where the column's alignment wants them.
    auto fit = [&](int width) {
        // The room left over decides the shift. A width of 200, margins of 4, a picture of 16 and
        // a text of 60 leave 116: aligned left the right edge moves in by 116, aligned right the
        // left edge does, and centred both move by 58. If nothing is left over, the rectangle
        // stays as it is.
        int free = rect.Width() - 2 * margin - width - textWidth, align = item.fmt & HDF_JUSTIFYMASK;
        if (free <= 0)
            return;
        if (align != HDF_RIGHT)
            rect.right -= align == HDF_CENTER ? free / 2 : free;
        if (align != HDF_LEFT)
            rect.left += align == HDF_CENTER ? free / 2 : free;
    };
    auto topOf = [&](int height) { return top ? rect.top + 1 : rect.CenterPoint().y - height / 2; };
    CImageList* images = item.fmt & HDF_IMAGE && item.iImage >= 0 ? GetImageList() : nullptr;
    if (images) {
        int cx = 0, cy = 0;
        ::ImageList_GetIconSize(images->GetSafeHandle(), &cx, &cy);
        fit(cx);
        images->Draw(dc, item.iImage, CPoint(rect.left + 1, topOf(cy)), ILD_NORMAL);
        rect.left += 1 + cx;
    }
    if (item.fmt & (HDF_BITMAP | HDF_BITMAP_ON_RIGHT) && item.hbm) {
        BITMAP bitmap{};
        ::GetObjectW(item.hbm, sizeof bitmap, &bitmap);
        CSize size(bitmap.bmWidth, bitmap.bmHeight);
        fit(size.cx);
        BOOL right = item.fmt & HDF_BITMAP_ON_RIGHT;
        // A bitmap on the right stands at the end of the fitted rectangle and the text gets what
        // is before it; otherwise the text follows the bitmap.
        CPoint point(right ? rect.right - size.cx - 1 : rect.left + 1, topOf(size.cy));
        dc->DrawState(point, size, item.hbm, DST_BITMAP | DSS_NORMAL);
        if (right)
            rect.right = point.x;
        else
            rect.left = point.x + size.cx;
    }
}

void CZynHeaderCtrl::DrawTextOf(CDC* dc, int itemIndex, const HDITEM& item, const CString& text, CRect rect,
                                BOOL pressed, BOOL hot)
{
    COLORREF clr = Theme().GetHeaderTextColor(this, pressed, hot);
    if (GetColumnTextColor(itemIndex) != UnsetColor)
        clr = GetColumnTextColor(itemIndex);
    // NoColor leaves the colour of the dc alone, and oldColor then also tells the end of the
    // method that there is nothing to restore.
    COLORREF oldColor = clr == NoColor ? NoColor : dc->SetTextColor(clr);
    rect.DeflateRect(CZynCommonTools::ScaleByDpi(4, this), 0);
    UINT format = DT_END_ELLIPSIS | DT_NOPREFIX;
    int align = item.fmt & HDF_JUSTIFYMASK;
    format |= align == HDF_CENTER ? DT_CENTER : align == HDF_RIGHT ? DT_RIGHT : DT_LEFT;
    if (m_nLineCount > 1) {
        format |= m_bWordBreak ? UINT(DT_WORDBREAK) : 0;
        if (!IsColumnTopAligned(itemIndex)) {
            // DT_VCENTER has no effect on several lines, so the height is measured on a copy and
            // the text moved down: 32 in a height of 48 starts 8 lower. Too tall a text starts at
            // the top, so that its first line stays visible.
            CRect textRect = rect;
            int height = dc->DrawText(text, textRect, format | DT_CALCRECT);
            rect.top += std::max(0, (rect.Height() - height) / 2);
        }
    } else {
        format |= DT_SINGLELINE | (IsColumnTopAligned(itemIndex) ? DT_TOP : DT_VCENTER);
    }
    // In a very narrow column the margins, arrow and picture may have used up all the room.
    if (rect.Width() > 0)
        dc->DrawText(text, rect, format);
    if (oldColor != NoColor)
        dc->SetTextColor(oldColor);
}
