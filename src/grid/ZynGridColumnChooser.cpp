/*
 * Runs a small floating window with the grid's hidden columns, which come back by dragging, double
 * click or Enter. ShowColumnChooser creates it on demand, and the grid's m_chooser keeps the
 * pointer, the last rectangle and the options, so they outlast the window. The frame owns the
 * list, records its own moves in m_chooser and clears the pointer when destroyed. Each entry
 * carries a column index, so UpdateColumnChooser has to follow changes to the columns. With
 * nothing to list, the list is hidden and the frame paints a text instead.
 */
#include "grid/ZynGridColumnChooser.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "drawing/NoColor.h"
#include "drawing/ZynPaintDC.h"
#include "grid/ZynGridCtrl.h"
#include "resources/grid/Ids.h"
#include "theme/ZynVisualManager.h"

BEGIN_MESSAGE_MAP(CZynGridColumnChooserList, CListBox)
ON_WM_CREATE()
ON_WM_ERASEBKGND()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

IMPLEMENT_DYNAMIC(CZynGridColumnChooser, CMiniFrameWnd)

BEGIN_MESSAGE_MAP(CZynGridColumnChooser, CMiniFrameWnd)
ON_WM_CREATE()
ON_WM_SIZE()
ON_WM_WINDOWPOSCHANGED()
ON_WM_CLOSE()
ON_WM_PAINT()
END_MESSAGE_MAP()

// --- The grid's part

void CZynGridCtrl::ShowColumnChooser(BOOL show, BOOL themed, BOOL resizable)
{
    if (!m_hWnd)
        return;
    if (!show) {
        // The window is only hidden, and a later call shows it again.
        m_chooser.visible = FALSE;
        if (m_chooser.window)
            m_chooser.window->ShowWindow(SW_HIDE);
        return;
    }
    // The frame style is fixed at creation, so a change of resizable needs a new window. The two
    // negations compare truth values, as any nonzero BOOL is true.
    if (m_chooser.window && !m_chooser.window->GetList().m_bResizable != !resizable)
        m_chooser.window->DestroyWindow(); // which clears the pointer
    if (!m_chooser.window) {
        auto* chooser = new CZynGridColumnChooser(&m_columns); // deletes itself
        // Governs the creation only. SizeFrame, called while the list is created, leaves a
        // resizable frame alone. That is right for a remembered rectangle but not for the first
        // one, which should be fitted to the names even if the user may resize it later.
        BOOL keepsSize = resizable;
        if (m_chooser.rect.IsRectEmpty()) {
            CRect rect;
            GetWindowRect(&rect);
            const int side = ScaleByDpi(100);
            // A square at the grid's right edge, half its side below the top. Unscaled, a grid
            // with right 900 and top 200 gives (800, 250, 900, 350).
            m_chooser.rect.SetRect(rect.right - side, rect.top + side / 2, rect.right, rect.top + side / 2 + side);
            keepsSize = FALSE;
        }
        chooser->SetResizable(keepsSize);
        // Set before Create, because OnWindowPosChanged records the rectangle only for the window
        // that m_chooser points to, and the frame is already sized during creation.
        m_chooser.window = chooser;
        const DWORD frame =
            resizable ? MFS_THICKFRAME | MFS_SYNCACTIVE : MFS_MOVEFRAME | MFS_SYNCACTIVE | MFS_BLOCKSYSMENU;
        if (!chooser->Create(this, m_chooser.rect, this, WS_POPUP | WS_CAPTION | WS_SYSMENU | frame)) {
            m_chooser.window = nullptr;
            return;
        }
        // Now the real setting, which the next call compares with.
        chooser->SetResizable(resizable);
    }
    m_chooser.themed = themed;
    m_chooser.resizable = resizable;
    m_chooser.visible = TRUE;
    m_chooser.window->SetThemed(themed);
    // Shown without activation, so the focus stays where it is.
    m_chooser.window->ShowWindow(SW_SHOWNOACTIVATE);
}

void CZynGridCtrl::SetColumnChooserEmptyText(LPCTSTR text)
{
    m_chooser.emptyText = text;
    if (m_chooser.window)
        m_chooser.window->Invalidate();
}

BOOL CZynGridCtrl::IsColumnChooserVisible() const
{
    // Asks the window itself and not m_chooser.visible, which is what was last wished for.
    return m_chooser.window && m_chooser.window->IsWindowVisible();
}

void CZynGridCtrl::UpdateColumnChooser()
{
    if (m_chooser.window)
        m_chooser.window->UpdateList();
}

// --- The list

CZynGridColumnChooserList::CZynGridColumnChooserList(CZynGridColumnsInfo* columns) : m_pColumns(columns) {}

BOOL CZynGridColumnChooserList::Fill()
{
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    // Remembers the column and not the line, since lines shift when the list is filled again. If
    // the column is no longer listed, nothing is selected.
    const int selected = GetCurSel() < 0 ? -1 : int(GetItemData(GetCurSel()));
    ResetContent();
    for (int column = 0; column < m_pColumns->GetColumnCount(); ++column) {
        if (m_pColumns->IsColumnVisible(column) || !grid->CanShowInColumnChooser(column))
            continue;
        const int entry = AddString(m_pColumns->GetColumnName(column));
        // An owner-drawn list without LBS_HASSTRINGS keeps the pointer to the text as the item
        // data. The column index replaces it at once, and DrawItem asks for the name afresh.
        SetItemData(entry, DWORD_PTR(column));
        if (column == selected)
            SetCurSel(entry);
    }
    return GetCount() > 0;
}

int CZynGridColumnChooserList::GetLineHeight()
{
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    return grid->GetTextHeight() + grid->ScaleByDpi(6);
}

void CZynGridColumnChooserList::SizeFrame()
{
    CWnd* frame = GetParent();
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    // A frame that the user sizes is left as it is.
    if (m_bResizable || !frame || !grid)
        return;
    CZynClientDC dc(this);
    const HFONT oldFont = grid->SelectGridFont(&dc);
    CString caption;
    frame->GetWindowText(caption);
    const auto metric = [this](int index) { return CZynCommonTools::GetSystemMetricsForWindow(this, index); };
    // The caption gets the width of a scroll bar in addition. Then all columns count, visible ones
    // too, as each may be hidden later. With a caption of 90, a scroll bar of 17 and a longest
    // name of 120, the width is 120 and the client area 154.
    int width = int(dc.GetTextExtent(caption).cx) + metric(SM_CXVSCROLL);
    for (int column = 0; column < m_pColumns->GetColumnCount(); ++column)
        width = std::max(width, int(dc.GetTextExtent(m_pColumns->GetColumnName(column)).cx));
    ::SelectObject(dc.m_hDC, oldFont);
    // Room for 5 to 10 lines: 3 columns give 5 lines, 40 give 10.
    CRect rect(0, 0, width + 2 * metric(SM_CXVSCROLL),
               std::clamp(m_pColumns->GetColumnCount(), 5, 10) * GetLineHeight());
    // Turns the client size into that of the whole window, with caption and borders.
    frame->CalcWindowRect(&rect);
    frame->SetWindowPos(nullptr, 0, 0, rect.Width(), rect.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

LRESULT CZynGridColumnChooserList::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    BOOL handled = FALSE;
    // The scroll bars see each message first, and what they handle doesn't reach the list box.
    const LRESULT result = m_scrollBars.ProcessMessage(message, wParam, lParam, &handled);
    return handled ? result : CListBox::WindowProc(message, wParam, lParam);
}

void CZynGridColumnChooserList::MeasureItem(LPMEASUREITEMSTRUCT measure)
{
    // Windows asks for a fixed height once, at creation. Later changes go through SetItemHeight in
    // UpdateList.
    measure->itemHeight = UINT(GetLineHeight());
}

void CZynGridColumnChooserList::DrawItem(LPDRAWITEMSTRUCT draw)
{
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    // An empty list that has the focus is drawn with an itemID of -1.
    if (int(draw->itemID) < 0 || !grid)
        return;
    CDC* dc = CDC::FromHandle(draw->hDC);
    // RestoreDC at the end brings back font, text colour and background mode in one step.
    const int saved = dc->SaveDC();
    CRect rect = draw->rcItem;
    const BOOL selected = (draw->itemState & ODS_SELECTED) != 0;
    const CZynSystemInfo& system = SystemInfo();
    COLORREF textColor = system.m_clrWindowText;
    if (m_bThemed) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        const COLORREF ground = theme->FillGridGroupByArea(dc, rect);
        const COLORREF own = theme->DrawColumnChooserItem(dc, grid, rect, selected);
        // The colour for the item comes first, then the one for the area, and the system's if the
        // theme names neither.
        textColor = own != NoColor ? own : ground != NoColor ? ground : textColor;
    } else {
        dc->FillSolidRect(&rect, system.m_clrBtnFace);
        dc->Draw3dRect(&rect, system.m_clrBtnLight, system.m_clrBtnDkShadow);
        CRect inner = rect;
        inner.DeflateRect(1, 1);
        dc->Draw3dRect(&inner, system.m_clrBtnHilite, system.m_clrBtnShadow);
    }
    grid->SelectGridFont(dc);
    dc->SetBkMode(TRANSPARENT);
    dc->SetTextColor(textColor);
    CRect text = rect;
    text.DeflateRect(1 + grid->ScaleByDpi(5), 1);
    dc->DrawText(m_pColumns->GetColumnName(int(draw->itemData)), &text,
                 DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    // Without a theme a selected entry is inverted, all but its outermost line.
    if (!m_bThemed && selected) {
        rect.DeflateRect(1, 1);
        dc->InvertRect(&rect);
    }
    dc->RestoreDC(saved);
}

int CZynGridColumnChooserList::OnCreate(LPCREATESTRUCT createStruct)
{
    // The list box has to exist before SizeFrame can measure with its device context and set the
    // frame's size.
    const int result = int(Default());
    if (result == -1)
        return -1;
    SizeFrame();
    return 0;
}

BOOL CZynGridColumnChooserList::OnEraseBkgnd(CDC* dc)
{
    if (!m_bThemed)
        return BOOL(Default());
    CRect rect;
    GetClientRect(&rect);
    Theme().FillGridGroupByArea(dc, rect);
    return TRUE;
}

// An entry is dragged to the header.
void CZynGridColumnChooserList::OnLButtonDown(UINT flags, CPoint point)
{
    CRect rect;
    int entry = GetCount() - 1;
    // Searches from the last entry upwards. After a hit, rect holds that entry's rectangle, which
    // the drag needs below.
    while (entry >= 0 && (GetItemRect(entry, &rect) == LB_ERR || !rect.PtInRect(point)))
        --entry;
    // Read before Default, which runs the list's own mouse handling and may send messages that
    // refill or destroy the list. The handle kept next to it shows whether the window is still
    // there.
    const int column = entry < 0 ? -1 : int(GetItemData(entry));
    const HWND hwnd = m_hWnd;
    Default();
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    if (column < 0 || !::IsWindow(hwnd) || !AfxGetSafeHwnd(grid))
        return;
    // The drag works in the grid's client coordinates, so rectangle and point both go through the
    // screen's.
    ClientToScreen(&rect);
    grid->ScreenToClient(&rect);
    ClientToScreen(&point);
    grid->ScreenToClient(&point);
    grid->m_columnDrag.start = point;
    grid->BeginColumnDrag(column, rect, FALSE, TRUE);
}

// The column comes back behind the others.
void CZynGridColumnChooserList::ShowSelected()
{
    const int entry = GetCurSel();
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    if (entry == LB_ERR || !AfxGetSafeHwnd(grid))
        return;
    // Kept apart from the object, as the call below may end with the grid destroyed.
    const HWND hwnd = grid->m_hWnd;
    m_pColumns->SetColumnVisible(int(GetItemData(entry)), TRUE);
    if (::IsWindow(hwnd)) // its owner has heard of the column
        grid->AdjustLayout();
}

void CZynGridColumnChooserList::OnLButtonDblClk(UINT, CPoint)
{
    ShowSelected();
}

void CZynGridColumnChooserList::OnKeyDown(UINT key, UINT, UINT)
{
    CZynGridCtrl* grid = m_pColumns->GetOwnerGrid();
    // Escape ends a running drag without a drop. With no drag it goes to the list like other keys.
    if (key == VK_ESCAPE && grid && grid->GetDraggedColumn() >= 0)
        grid->EndColumnDrag(CPoint(-1, -1), FALSE);
    else if (key == VK_RETURN)
        ShowSelected();
    else
        Default();
}

// --- The frame

CZynGridColumnChooser::CZynGridColumnChooser(CZynGridColumnsInfo* columns)
    : m_wndList(columns), m_pFrame(std::make_unique<CZynDialogSupport>(this))
{
}

// The object may last longer than the grid.
void CZynGridColumnChooser::PostNcDestroy()
{
    // Clears the pointer only if it is still this window, so a chooser that has taken its place
    // isn't lost.
    if (m_pGrid && m_pGrid->m_chooser.window == this)
        m_pGrid->m_chooser.window = nullptr;
    m_pGrid = nullptr;
    // Has to come last: a frame window deletes itself here.
    CMiniFrameWnd::PostNcDestroy();
}

BOOL CZynGridColumnChooser::Create(CZynGridCtrl* grid, const CRect& rect, CWnd* parent, DWORD style)
{
    // Set before CreateEx, as the messages sent during creation already use it.
    m_pGrid = grid;
    const CString className =
        AfxRegisterWndClass(CS_DBLCLKS | CS_HREDRAW | CS_VREDRAW, ::LoadCursorW(nullptr, IDC_ARROW));
    // Mirrored if the parent is.
    const DWORD exStyle = parent ? parent->GetExStyle() & WS_EX_LAYOUTRTL : 0;
    if (!CreateEx(exStyle, className, LoadTranslatedText(IDS_GRID_CHOOSER), style, rect, parent))
        return FALSE;
    if (CMenu* menu = GetSystemMenu(FALSE)) {
        // A fixed frame has no use for the Size command.
        if (!(style & MFS_THICKFRAME))
            menu->RemoveMenu(SC_SIZE, MF_BYCOMMAND);
        for (const UINT command : {SC_MINIMIZE, SC_MAXIMIZE, SC_RESTORE})
            menu->RemoveMenu(command, MF_BYCOMMAND);
    }
    return TRUE;
}

void CZynGridColumnChooser::SetThemed(BOOL themed)
{
    m_pFrame->SetThemedLook(themed, themed);
    // The list is filled and drawn again only if the look changes.
    if (!m_wndList.m_bThemed == !themed)
        return;
    m_wndList.m_bThemed = themed;
    UpdateList();
}

LRESULT CZynGridColumnChooser::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // Handling a message may destroy the window and with it this object. The saved handle is
    // therefore tested below before any member is read.
    const HWND hwnd = m_hWnd;
    const LRESULT result =
        m_pFrame->Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) {
            return CMiniFrameWnd::WindowProc(message, wParam, lParam);
        });
    // Small frames draw the system's caption when their owner comes to the front.
    if (message == WM_FLOATSTATUS && ::IsWindow(hwnd) && m_wndList.m_bThemed)
        RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_INVALIDATE | RDW_UPDATENOW | RDW_NOCHILDREN);
    return result;
}

// Hides the window for as long as the grid is out of sight. The visible flag has its former value
// again on return, so the wish to show the chooser isn't forgotten.
void CZynGridColumnChooser::HideWith(CZynGridCtrl& grid)
{
    if (!grid.m_chooser.window)
        return;
    // The active chooser leaves the focus to the grid, which is drawn once more and would bring it back.
    const CZynValueScope away(grid.m_chooser.visible, FALSE);
    grid.m_chooser.window->ShowWindow(SW_HIDE);
}

void CZynGridColumnChooser::UpdateList()
{
    // Before the frame and its list have windows there is nothing to fill.
    if (!m_hWnd || !m_wndList.m_hWnd)
        return;
    // OnPaint reads m_bEmpty, so it is set before the redraw below.
    m_bEmpty = !m_wndList.Fill();
    // The height is set anew each time because it depends on the grid's font.
    m_wndList.SetItemHeight(0, UINT(m_wndList.GetLineHeight()));
    m_wndList.ShowWindow(m_bEmpty ? SW_HIDE : SW_SHOWNOACTIVATE);
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

int CZynGridColumnChooser::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CMiniFrameWnd::OnCreate(createStruct) == -1 || m_pFrame->OnCreate() == -1)
        return -1;
    CRect rect;
    GetClientRect(&rect);
    if (!m_wndList.Create(WS_CHILD | WS_VSCROLL | LBS_NOINTEGRALHEIGHT | LBS_OWNERDRAWFIXED, rect, this, 1))
        return -1;
    UpdateList();
    // Read again, because creating the list may have resized the frame.
    GetWindowRect(&rect);
    const CRect work = CZynCommonTools::GetMonitorRectFromPoint(rect.TopLeft());
    // Moves the window back onto its monitor: a left edge of 1900 with a width of 154 and a work
    // area ending at 1920 gives 1766. The outer max lets the left and top edges win if the window
    // is larger than the area.
    const CPoint at(std::max(work.left, std::min(rect.left, work.right - rect.Width())),
                    std::max(work.top, std::min(rect.top, work.bottom - rect.Height())));
    if (at != rect.TopLeft())
        SetWindowPos(nullptr, at.x, at.y, 0, 0, SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
    return 0;
}

void CZynGridColumnChooser::OnSize(UINT type, int cx, int cy)
{
    CMiniFrameWnd::OnSize(type, cx, cy);
    m_pFrame->OnSized();
    // The first sizes arrive before the list is created.
    if (m_wndList.m_hWnd)
        m_wndList.SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

void CZynGridColumnChooser::OnWindowPosChanged(WINDOWPOS* pos)
{
    CMiniFrameWnd::OnWindowPosChanged(pos);
    // Remembered for the next creation. The rectangle of a minimized window would be of no use
    // there.
    if (m_pGrid && m_pGrid->m_chooser.window == this && m_wndList.m_hWnd && !IsIconic())
        GetWindowRect(&m_pGrid->m_chooser.rect);
}

void CZynGridColumnChooser::OnClose()
{
    if (m_pGrid)
        m_pGrid->m_chooser.visible = FALSE; // first: the grid is painted as soon as it lies free
    // The base would destroy the window; here it is hidden and kept for the next time.
    ShowWindow(SW_HIDE);
    if (m_pGrid)
        m_pGrid->OnHideColumnChooser();
}

// Only while there is nothing to list
void CZynGridColumnChooser::OnPaint()
{
    // Made even if nothing is to be drawn: without it the area would stay invalid and WM_PAINT
    // would keep coming.
    CZynPaintDC dc(this);
    if (!m_bEmpty)
        return;
    CRect rect;
    GetClientRect(&rect);
    if (m_wndList.m_bThemed) {
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        theme->FillGridGroupByArea(&dc, rect);
        dc.SetTextColor(theme->GetDisabledTextColor());
    } else {
        dc.FillSolidRect(&rect, SystemInfo().m_clrBtnFace);
        dc.SetTextColor(SystemInfo().m_clrGrayText);
    }
    dc.SetBkMode(TRANSPARENT);
    CFont* oldFont = dc.SelectObject(CZynCommonTools::GetRegularFont(this));
    const CString own = m_pGrid ? m_pGrid->m_chooser.emptyText : CString();
    // A text set by SetColumnChooserEmptyText goes before the built-in one.
    const CString text = own.IsEmpty() ? LoadTranslatedText(IDS_GRID_CHOOSER_EMPTY) : own;
    const int lineHeight = int(dc.GetTextExtent(text).cy);
    // Centres a single line: with a height of 150 and a line of 16 it starts at 67. A text that
    // wraps starts there too and grows downwards. In a very low window it starts at the top edge.
    rect.top = std::max(rect.top, rect.CenterPoint().y - lineHeight / 2);
    dc.DrawText(text, &rect, DT_CENTER | DT_WORDBREAK);
    // The borrowed font has to leave the device context before that is released.
    dc.SelectObject(oldFont);
}
