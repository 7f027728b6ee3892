// Splitters: their panes and the sizes of these. What the user does with the bars is in SplitterTracking.cpp.
#include "platform/mfc/State.h"
#include "platform/system/Settings.h"

IMPLEMENT_DYNCREATE(CSplitterWnd, CWnd)

CSplitterWnd::~CSplitterWnd() = default;

// --- Creation

BOOL CSplitterWnd::Create(CWnd* parentWnd, int maxRows, int maxCols, SIZE minSize, CCreateContext* context, DWORD style,
                          UINT id)
{
    // The maxima must stand before CreateCommon, which sizes the row and column tables by them.
    m_nMaxRows = maxRows;
    m_nMaxCols = maxCols;
    m_nRows = m_nCols = 1;
    if (!CreateCommon(parentWnd, minSize, style, id))
        return FALSE;
    // The context must not be null here. Its view class is kept, because SplitRow and SplitColumn
    // make their new panes from it.
    m_pDynamicViewClass = context->m_pNewViewClass;
    if (!CreateView(0, 0, m_pDynamicViewClass, minSize, context)) {
        DestroyWindow();
        return FALSE;
    }
    return TRUE;
}

// The maxima equal the counts, so such a splitter can't be split further. The panes are not made
// here: each cell needs its own call of CreateView.
BOOL CSplitterWnd::CreateStatic(CWnd* parentWnd, int rows, int cols, DWORD style, UINT id)
{
    m_nMaxRows = m_nRows = rows;
    m_nMaxCols = m_nCols = cols;
    return CreateCommon(parentWnd, CSize(), style & ~DWORD(SPLS_DYNAMIC_SPLIT), id);
}

BOOL CSplitterWnd::CreateCommon(CWnd* parentWnd, SIZE minSize, DWORD style, UINT id)
{
    m_pRowInfo.assign(size_t(m_nMaxRows), {minSize.cy, minSize.cy, 0});
    m_pColInfo.assign(size_t(m_nMaxCols), {minSize.cx, minSize.cx, 0});
    AfxDeferRegisterClass(AFX_WND_REG);
    // The scroll styles are taken out because they would give the splitter window bars of its own.
    // SetScrollStyle makes them as child controls, which needs the window, and so comes after
    // this.
    if (!CreateEx(0, u"AfxWnd", nullptr, (style & ~(WS_HSCROLL | WS_VSCROLL)) | WS_CLIPCHILDREN, CRect(), parentWnd,
                  id))
        return FALSE;
    SetScrollStyle(style);
    return TRUE;
}

BOOL CSplitterWnd::OnNcCreate(LPCREATESTRUCT lpcs)
{
    if (!CWnd::OnNcCreate(lpcs))
        return FALSE;
    // The panes have edges of their own.
    if (CWnd* parent = GetParent())
        parent->ModifyStyleEx(WS_EX_CLIENTEDGE, 0, SWP_DRAWFRAME);
    return TRUE;
}

namespace
{

// In a frame the splitter has its size before it has panes, and none will come that would place them.
void PlaceFirstPanes(CSplitterWnd& splitter)
{
    CRect client;
    splitter.GetClientRect(&client);
    // Each CreateView ends up here, and the layout waits until the last cell is filled.
    for (int row = 0; row < splitter.GetRowCount(); ++row)
        for (int col = 0; col < splitter.GetColumnCount(); ++col)
            if (!splitter.GetPane(row, col))
                return;
    // An empty client means that the splitter has no size yet; then OnSize does the layout later.
    if (!client.IsRectEmpty())
        splitter.RecalcLayout();
}

}

// Given a context, the caller also sees to the initial update. Without one, as when splitting, the
// context is built here and the pane gets WM_INITIALUPDATE at the end.
BOOL CSplitterWnd::CreateView(int row, int col, CRuntimeClass* viewClass, SIZE initSize, CCreateContext* createContext)
{
    BOOL sendInitialUpdate = FALSE;
    CCreateContext context;
    if (!createContext) {
        // A pane that is split off shows the same document as the active one, or the first if the user works elsewhere.
        auto* last = DYNAMIC_DOWNCAST(CView, GetActivePane());
        if (!last)
            last = DYNAMIC_DOWNCAST(CView, GetPane(0, 0));
        if (last) {
            context.m_pLastView = last;
            context.m_pCurrentDoc = last->GetDocument();
            if (context.m_pCurrentDoc)
                context.m_pNewDocTemplate = context.m_pCurrentDoc->GetDocTemplate();
        }
        context.m_pCurrentFrame = GetParentFrame();
        context.m_pNewViewClass = viewClass;
        createContext = &context;
        sendInitialUpdate = TRUE;
    }
    // The class must derive from CWnd, as the cast doesn't check it.
    auto* pane = static_cast<CWnd*>(viewClass->CreateObject());
    if (!pane)
        return FALSE;
    CRect rect(CPoint(), initSize);
    // Until the layout moves it, it lies with others in the corner, and may be painted there.
    const DWORD style = WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS;
    // The control ID is the one record of where a pane belongs: GetPane searches by it and
    // IsChildPane reads row and column from it.
    if (!pane->Create(nullptr, nullptr, style, rect, this, UINT(IdFromRowCol(row, col)), createContext))
        return FALSE;
    // This sets the size for the whole row and column, not just this pane. SplitRow and
    // SplitColumn put the other direction's value back afterwards.
    m_pRowInfo[size_t(row)].nIdealSize = initSize.cy;
    m_pColInfo[size_t(col)].nIdealSize = initSize.cx;
    PlaceFirstPanes(*this);
    if (sendInitialUpdate)
        pane->SendMessage(WM_INITIALUPDATE);
    return TRUE;
}

// The activation moves on before the window goes, so that the frame isn't left with a destroyed
// view as its active one. A missing pane is passed over.
void CSplitterWnd::DeleteView(int row, int col)
{
    CWnd* pane = GetPane(row, col);
    auto* view = DYNAMIC_DOWNCAST(CView, pane);
    CFrameWnd* frame = GetParentFrame();
    if (view && frame && frame->GetActiveView() == view)
        ActivateNext(FALSE);
    if (pane)
        pane->DestroyWindow();
}

// --- Scroll bars that the panes of a row or column share

BOOL CSplitterWnd::CreateScrollBarCtrl(DWORD style, UINT id)
{
    // The size of 1 x 1 is provisional, as RecalcLayout places the bar. For a child window the
    // menu argument carries the control ID, by which the bar is found again.
    return ::CreateWindowExW(0, u"SCROLLBAR", nullptr, style | WS_VISIBLE | WS_CHILD, 0, 0, 1, 1, m_hWnd,
                             HMENU(UINT_PTR(id)), AfxGetInstanceHandle(), nullptr) != nullptr;
}

DWORD CSplitterWnd::GetScrollStyle() const
{
    return (m_bHasHScroll ? WS_HSCROLL : 0) | (m_bHasVScroll ? WS_VSCROLL : 0);
}

// Bars no longer wanted are hidden, not destroyed, and shown again later. They are made on first
// use, with one horizontal bar for each column and one vertical bar for each row.
void CSplitterWnd::SetScrollStyle(DWORD style)
{
    style &= WS_HSCROLL | WS_VSCROLL;
    if (style == GetScrollStyle())
        return;
    m_bHasHScroll = (style & WS_HSCROLL) != 0;
    m_bHasVScroll = (style & WS_VSCROLL) != 0;
    auto showBars = [this](bool show, int count, int first, DWORD direction) {
        for (int i = 0; i < count; ++i) {
            HWND bar = ::GetDlgItem(m_hWnd, first + i);
            if (!bar && show)
                CreateScrollBarCtrl(direction, UINT(first + i));
            else if (bar)
                ::ShowWindow(bar, show ? SW_SHOW : SW_HIDE);
        }
    };
    showBars(m_bHasHScroll, m_nCols, AFX_IDW_HSCROLL_FIRST, SBS_HORZ);
    showBars(m_bHasVScroll, m_nRows, AFX_IDW_VSCROLL_FIRST, SBS_VERT);
    // The box fills the corner where the two kinds of bar meet, so it needs both.
    showBars(m_bHasHScroll && m_bHasVScroll, 1, AFX_IDW_SIZE_BOX, SBS_SIZEBOX | WS_DISABLED);
}

void CSplitterWnd::ScrollPanes(int bar, UINT message, UINT code, UINT position, CScrollBar* control)
{
    if (!control)
        return;
    bool horizontal = bar == SB_HORZ;
    // The bar's ID tells which column, or row, it serves. The panes to move are those along the
    // other direction.
    int index = control->GetDlgCtrlID() - (horizontal ? AFX_IDW_HSCROLL_FIRST : AFX_IDW_VSCROLL_FIRST);
    int count = horizontal ? m_nRows : m_nCols;
    int old = control->GetScrollPos(), moved = 0;
    HWND window = control->m_hWnd;
    for (int i = 0; i < count; ++i) {
        CWnd* pane = horizontal ? GetPane(i, index) : GetPane(index, i);
        // Each pane starts from where the bar was before the first one moved it, and goes as far.
        if (i > 0)
            ::SetScrollPos(window, SB_CTL, old, FALSE);
        // Say the bar stands at 100 and the first pane takes it to 120. The bar goes back to 100,
        // and OnScrollBy with 20 brings the second pane and the bar to 120 again. Panes that
        // aren't scroll views get the original message instead.
        if (auto* view = DYNAMIC_DOWNCAST(CScrollView, pane); view && i > 0)
            view->OnScrollBy(horizontal ? CSize(moved, 0) : CSize(0, moved));
        else if (pane)
            pane->SendMessage(message, MAKEWPARAM(code, position), LPARAM(window));
        if (i == 0)
            moved = ::GetScrollPos(window, SB_CTL) - old;
    }
}

void CSplitterWnd::OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    ScrollPanes(SB_HORZ, WM_HSCROLL, sbCode, pos, scrollBar);
}

void CSplitterWnd::OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar)
{
    ScrollPanes(SB_VERT, WM_VSCROLL, sbCode, pos, scrollBar);
}

namespace
{

// Panes of one row or column share a bar. Each starts from where it was before the first one moved it.
class BarBefore
{
public:
    // A view without such a bar gives a null handle, and then neither reading nor restoring has an
    // effect.
    BarBefore(const CView& view, int bar)
        : m_window(AfxGetSafeHwnd(view.GetScrollBarCtrl(bar))), m_position(::GetScrollPos(m_window, SB_CTL))
    {
    }
    // Doesn't redraw, so the bar doesn't flicker between the panes.
    void Restore() const { ::SetScrollPos(m_window, SB_CTL, m_position, FALSE); }

private:
    const HWND m_window;
    const int m_position;
};

}

// The starting view takes both directions. The other panes of its column follow horizontally and
// those of its row vertically, each with 0xFF for the direction that isn't theirs. The result is
// true if at least one pane moved or could move.
BOOL CSplitterWnd::DoScroll(CView* viewFrom, UINT scrollCode, BOOL doScroll)
{
    int row, col;
    if (!IsChildPane(viewFrom, &row, &col))
        return FALSE;
    const BarBefore horizontal(*viewFrom, SB_HORZ), vertical(*viewFrom, SB_VERT);
    // The position is passed as 0, so this suits line, page and end commands, not a dragged thumb.
    BOOL result = viewFrom->OnScroll(scrollCode, 0, doScroll);
    for (int other = 0; other < m_nRows; ++other)
        if (auto* view = DYNAMIC_DOWNCAST(CView, GetPane(other, col)); other != row && view) {
            horizontal.Restore();
            result |= view->OnScroll(MAKEWORD(LOBYTE(scrollCode), 0xFF), 0, doScroll);
        }
    for (int other = 0; other < m_nCols; ++other)
        if (auto* view = DYNAMIC_DOWNCAST(CView, GetPane(row, other)); other != col && view) {
            vertical.Restore();
            result |= view->OnScroll(MAKEWORD(0xFF, HIBYTE(scrollCode)), 0, doScroll);
        }
    return result;
}

// Spreads a distance the way DoScroll spreads a command: just the horizontal part down the column
// and just the vertical part along the row.
BOOL CSplitterWnd::DoScrollBy(CView* viewFrom, CSize scrollSize, BOOL doScroll)
{
    int row, col;
    if (!IsChildPane(viewFrom, &row, &col))
        return FALSE;
    const BarBefore horizontal(*viewFrom, SB_HORZ), vertical(*viewFrom, SB_VERT);
    BOOL result = viewFrom->OnScrollBy(scrollSize, doScroll);
    for (int other = 0; other < m_nRows; ++other)
        if (auto* view = DYNAMIC_DOWNCAST(CView, GetPane(other, col)); other != row && view) {
            horizontal.Restore();
            result |= view->OnScrollBy(CSize(scrollSize.cx, 0), doScroll);
        }
    for (int other = 0; other < m_nCols; ++other)
        if (auto* view = DYNAMIC_DOWNCAST(CView, GetPane(row, other)); other != col && view) {
            vertical.Restore();
            result |= view->OnScrollBy(CSize(0, scrollSize.cy), doScroll);
        }
    return result;
}

// --- Panes and their sizes

CWnd* CSplitterWnd::GetPane(int row, int col) const
{
    return GetDlgItem(IdFromRowCol(row, col));
}

// Accepts a null window and null outputs, and writes -1 to both outputs if the window isn't a
// direct child with a pane ID.
BOOL CSplitterWnd::IsChildPane(CWnd* window, int* row, int* col)
{
    // The ID counts 16 to a row: 18 above the first is row 1, column 2.
    int index = window ? window->GetDlgCtrlID() - AFX_IDW_PANE_FIRST : -1;
    bool isPane = window && ::GetParent(window->m_hWnd) == m_hWnd && index >= 0 && index <= 255;
    if (row)
        *row = isPane ? index / 16 : -1;
    if (col)
        *col = isPane ? index % 16 : -1;
    return isPane;
}

// Gives the height from the last layout, which is 0 for a hidden row, and not the ideal one that
// SetRowInfo stores.
void CSplitterWnd::GetRowInfo(int row, int& curHeight, int& minHeight) const
{
    curHeight = m_pRowInfo[size_t(row)].nCurSize;
    minHeight = m_pRowInfo[size_t(row)].nMinSize;
}

// Just stores the values; they show after the next RecalcLayout.
void CSplitterWnd::SetRowInfo(int row, int idealHeight, int minHeight)
{
    m_pRowInfo[size_t(row)].nIdealSize = idealHeight;
    m_pRowInfo[size_t(row)].nMinSize = minHeight;
}

void CSplitterWnd::GetColumnInfo(int col, int& curWidth, int& minWidth) const
{
    curWidth = m_pColInfo[size_t(col)].nCurSize;
    minWidth = m_pColInfo[size_t(col)].nMinSize;
}

void CSplitterWnd::SetColumnInfo(int col, int idealWidth, int minWidth)
{
    m_pColInfo[size_t(col)].nIdealSize = idealWidth;
    m_pColInfo[size_t(col)].nMinSize = minWidth;
}

// Starts at the frame's active view, or else the focus, and climbs until it meets a direct child
// of this splitter. Meeting a splitter that isn't such a child ends the search. Use row and col
// only if the result isn't null.
CWnd* CSplitterWnd::GetActivePane(int* row, int* col)
{
    CFrameWnd* frame = GetParentFrame();
    CWnd* active = frame ? frame->GetActiveView() : nullptr;
    if (!active)
        active = GetFocus();
    // A view on a tab of a pane stands for it.
    while (active && !IsChildPane(active, row, col))
        active = DYNAMIC_DOWNCAST(CSplitterWnd, active) ? nullptr : active->GetParent();
    return active;
}

// A given window goes before row and col. A view is activated through the frame, which then sends
// commands to it, while another window just gets the focus.
void CSplitterWnd::SetActivePane(int row, int col, CWnd* window)
{
    CWnd* pane = window ? window : GetPane(row, col);
    CFrameWnd* frame = GetParentFrame();
    auto* view = DYNAMIC_DOWNCAST(CView, pane);
    if (frame && view)
        frame->SetActiveView(view);
    else if (pane)
        pane->SetFocus();
}

BOOL CSplitterWnd::CanActivateNext(BOOL prev)
{
    // A single pane is enough if this splitter lies directly in another one, since the way can go
    // on there.
    return GetActivePane() && (m_nRows > 1 || m_nCols > 1 || DYNAMIC_DOWNCAST(CSplitterWnd, GetParent()));
}

// A splitter may fill a pane of another one: the way leads through its panes, then on in the other.
void CSplitterWnd::ActivateNext(BOOL prev)
{
    int row, col;
    if (!GetActivePane(&row, &col))
        return;
    const int step = prev ? -1 : 1;
    CSplitterWnd* splitter = this;
    // Panes are counted row by row. In a 2 x 2 splitter, pane (0, 1) is number 1, and one step on
    // is 2, pane (1, 0).
    int next = row * m_nCols + col + step;
    const auto count = [&] { return splitter->m_nRows * splitter->m_nCols; };
    // Past either end the way goes on in the splitter around, from the pane that this one fills.
    // If there is none, it wraps around within the outermost one reached.
    while (next < 0 || next >= count()) {
        auto* outer = DYNAMIC_DOWNCAST(CSplitterWnd, splitter->GetParent());
        if (!outer || !outer->IsChildPane(splitter, &row, &col)) {
            next = prev ? count() - 1 : 0;
            break;
        }
        splitter = outer;
        next = row * outer->m_nCols + col + step;
    }
    const auto pane = [&] { return splitter->GetPane(next / splitter->m_nCols, next % splitter->m_nCols); };
    // The pane reached may be a splitter again. It is entered at its first pane, or going back at
    // its last, until a real pane is found.
    while (auto* inner = DYNAMIC_DOWNCAST(CSplitterWnd, pane())) {
        splitter = inner;
        next = prev ? count() - 1 : 0;
    }
    splitter->SetActivePane(next / splitter->m_nCols, next % splitter->m_nCols);
}

namespace
{

// Panes get the size that the user gave them and the last one the rest. One that would fall below its least size is
// hidden, and the one before it takes its room.
template <class Info>
void LayOut(std::vector<Info>& panes, int count, int room, int gap)
{
    // With 300 of room, a gap of 7 and ideal sizes of 100 and 150, the first pane gets 100 and the
    // last 193, whatever its ideal size.
    for (int i = 0; i < count; ++i) {
        Info& pane = panes[size_t(i)];
        // With 115 of room, a first pane of 100 leaves 8 behind the gap of 7. If the second needs
        // 10, it gets 0 and the first grows by 8 + 7 to 115, as no gap is needed any more.
        if (room <= 0 || (i > 0 && room < pane.nMinSize)) {
            pane.nCurSize = 0;
            if (i > 0 && room > 0)
                panes[size_t(i - 1)].nCurSize += room + gap;
            room = 0;
            continue;
        }
        bool isLast = i == count - 1;
        // The room is at least 1 here because of the test above, and the clamp needs that for its
        // bounds to be in order.
        pane.nCurSize = isLast ? room : std::clamp(pane.nIdealSize, 1, room);
        room -= pane.nCurSize;
        if (isLast)
            return;
        if (room > gap) {
            room -= gap;
        } else {
            // What is left couldn't hold more than the gap, so this pane takes it and those behind
            // are hidden.
            pane.nCurSize += room;
            room = 0;
        }
    }
}

}

void CSplitterWnd::GetInsideRect(CRect& rect) const
{
    GetClientRect(&rect);
    rect.DeflateRect(m_cxBorder, m_cyBorder);
    if (m_bHasVScroll)
        rect.right -= afxData.cxVScroll;
    if (m_bHasHScroll)
        rect.bottom -= afxData.cyHScroll;
}

// Sizes columns and rows first, then moves panes, bars and corner box in one batch. The ideal
// sizes stay as they are, so a window that shrinks and grows again gets its old division back.
void CSplitterWnd::RecalcLayout()
{
    CRect client, inside;
    GetClientRect(&client);
    GetInsideRect(inside);
    LayOut(m_pColInfo, m_nCols, std::max(inside.Width(), 0), m_cxSplitterGap);
    LayOut(m_pRowInfo, m_nRows, std::max(inside.Height(), 0), m_cySplitterGap);

    // Counts the panes, a bar for each row and column, and the corner box: 9 windows for 2 x 2.
    HDWP batch = ::BeginDeferWindowPos(m_nRows * m_nCols + m_nRows + m_nCols + 1);
    auto place = [&batch, this](int id, int x, int y, int width, int height) {
        // Bars and panes that don't exist are skipped. The batch handle must be taken anew each
        // time, as the call may return a different one.
        if (HWND window = ::GetDlgItem(m_hWnd, id))
            batch = ::DeferWindowPos(batch, window, nullptr, x, y, std::max(width, 0), std::max(height, 0),
                                     SWP_NOACTIVATE | SWP_NOZORDER);
    };
    int barWidth = m_bHasVScroll ? afxData.cxVScroll : 0;
    int barHeight = m_bHasHScroll ? afxData.cyHScroll : 0;
    // The boxes that split stand before the first bar of their direction.
    bool isDynamic = GetStyle() & SPLS_DYNAMIC_SPLIT;
    // Room for a box is kept just while another split is possible; the first bar gets shorter by
    // it.
    int boxWidth = isDynamic && m_nCols < m_nMaxCols ? m_cxSplitter : 0;
    int boxHeight = isDynamic && m_nRows < m_nMaxRows ? m_cySplitter : 0;

    int y = m_cyBorder;
    for (int row = 0; row < m_nRows; ++row) {
        int height = m_pRowInfo[size_t(row)].nCurSize;
        int x = m_cxBorder;
        for (int col = 0; col < m_nCols; ++col) {
            int width = m_pColInfo[size_t(col)].nCurSize;
            place(IdFromRowCol(row, col), x, y, width, height);
            // Horizontal bars stand once below each column, so the first row's pass places them
            // all.
            if (row == 0 && m_bHasHScroll) {
                int box = col == 0 ? boxWidth : 0;
                place(AFX_IDW_HSCROLL_FIRST + col, x + box, client.bottom - barHeight, width - box, barHeight);
            }
            x += width + m_cxSplitterGap;
        }
        if (m_bHasVScroll) {
            int box = row == 0 ? boxHeight : 0;
            place(AFX_IDW_VSCROLL_FIRST + row, client.right - barWidth, y + box, barWidth, height - box);
        }
        y += height + m_cySplitterGap;
    }
    if (m_bHasHScroll && m_bHasVScroll)
        place(AFX_IDW_SIZE_BOX, client.right - barWidth, client.bottom - barHeight, barWidth, barHeight);
    // Moving the windows sends messages to them, and a handler may destroy this splitter. The
    // handle is therefore kept outside the object, and looking it up shows whether the object
    // still exists before its members are used.
    HWND window = m_hWnd;
    ::EndDeferWindowPos(batch);
    if (FromHandlePermanent(window) == this)
        DrawAllSplitBars(nullptr, inside.right, inside.bottom);
}

// A minimized or empty window keeps the last layout, instead of having all its panes reduced to 0.
void CSplitterWnd::OnSize(UINT type, int cx, int cy)
{
    if (type != UINT(SIZE_MINIMIZED) && cx > 0 && cy > 0)
        RecalcLayout();
    CWnd::OnSize(type, cx, cy);
}

// --- Splitting and joining

BOOL CSplitterWnd::SplitRow(int beforeHeight)
{
    // The height comes in client coordinates, while the row sizes begin behind the border.
    beforeHeight -= m_cyBorder;
    int row = m_nRows;
    if (row >= m_nMaxRows)
        return FALSE;
    CRowColInfo& last = m_pRowInfo[size_t(row - 1)];
    // A row of 200 split at 80 with a gap of 7 leaves 113 for the new one. Both parts must reach
    // the least size, or nothing is split.
    int after = last.nCurSize - beforeHeight - m_cySplitterGap;
    if (beforeHeight < last.nMinSize || after < last.nMinSize || after <= 0)
        return FALSE;
    if (m_bHasVScroll && !CreateScrollBarCtrl(SBS_VERT, UINT(AFX_IDW_VSCROLL_FIRST + row)))
        return FALSE;
    // Raised before the panes are made, so that the layout in CreateView waits until the new row
    // is complete.
    ++m_nRows;
    for (int col = 0; col < m_nCols; ++col) {
        // CreateView overwrites the column's ideal width with the current one. It is put back
        // after each pane, so a split across doesn't change how the user divided the columns.
        int width = m_pColInfo[size_t(col)].nIdealSize;
        if (!CreateView(row, col, m_pDynamicViewClass, CSize(m_pColInfo[size_t(col)].nCurSize, after), nullptr)) {
            // Undoes everything: the panes made so far, the new bar and the count, so that a
            // failed split leaves the old rows.
            while (col > 0)
                DeleteView(row, --col);
            if (m_bHasVScroll)
                ::DestroyWindow(::GetDlgItem(m_hWnd, AFX_IDW_VSCROLL_FIRST + row));
            --m_nRows;
            return FALSE;
        }
        m_pColInfo[size_t(col)].nIdealSize = width;
    }
    // CreateView has laid out the new row with the old ideal height above it, so both heights are
    // set and the layout is done once more.
    m_pRowInfo[size_t(row - 1)].nIdealSize = beforeHeight;
    m_pRowInfo[size_t(row)].nIdealSize = after;
    RecalcLayout();
    return TRUE;
}

// Works as SplitRow does with the directions exchanged: a new column needs one pane for each row
// and, if they are in use, one more horizontal bar.
BOOL CSplitterWnd::SplitColumn(int beforeWidth)
{
    beforeWidth -= m_cxBorder;
    int col = m_nCols;
    if (col >= m_nMaxCols)
        return FALSE;
    CRowColInfo& last = m_pColInfo[size_t(col - 1)];
    int after = last.nCurSize - beforeWidth - m_cxSplitterGap;
    if (beforeWidth < last.nMinSize || after < last.nMinSize || after <= 0)
        return FALSE;
    if (m_bHasHScroll && !CreateScrollBarCtrl(SBS_HORZ, UINT(AFX_IDW_HSCROLL_FIRST + col)))
        return FALSE;
    ++m_nCols;
    for (int row = 0; row < m_nRows; ++row) {
        // Here it is the row's ideal height that has to outlast CreateView.
        int height = m_pRowInfo[size_t(row)].nIdealSize;
        if (!CreateView(row, col, m_pDynamicViewClass, CSize(after, m_pRowInfo[size_t(row)].nCurSize), nullptr)) {
            // Columns already there are untouched so far, so removing the new panes, the bar and
            // the count is enough.
            while (row > 0)
                DeleteView(--row, col);
            if (m_bHasHScroll)
                ::DestroyWindow(::GetDlgItem(m_hWnd, AFX_IDW_HSCROLL_FIRST + col));
            --m_nCols;
            return FALSE;
        }
        m_pRowInfo[size_t(row)].nIdealSize = height;
    }
    m_pColInfo[size_t(col - 1)].nIdealSize = beforeWidth;
    m_pColInfo[size_t(col)].nIdealSize = after;
    RecalcLayout();
    return TRUE;
}

// The other panes keep their bars, and so the place that they were scrolled to.
static void RemoveScrollBar(CWnd& splitter, int first, int index, int count)
{
    ::DestroyWindow(::GetDlgItem(splitter.m_hWnd, first + index));
    // Goes upwards, so each ID is free before the next bar takes it. The count is the one from
    // before the removal.
    for (int i = index + 1; i < count; ++i)
        if (CWnd* bar = splitter.GetDlgItem(first + i))
            bar->SetDlgCtrlID(first + i - 1);
}

void CSplitterWnd::DeleteRow(int rowDelete)
{
    int row, col;
    // The activation moves to the next row while the panes still have their old IDs. From the last
    // row it wraps to the first: deleting row 1 of 2 activates row 0.
    if (GetActivePane(&row, &col) && row == rowDelete)
        SetActivePane((row + 1) % m_nRows, col);
    for (col = 0; col < m_nCols; ++col) {
        DeleteView(rowDelete, col);
        // The rows behind move up by one ID, nearest first, into the place just freed. Their
        // windows are kept, and so is what they show.
        for (row = rowDelete + 1; row < m_nRows; ++row)
            if (CWnd* pane = GetPane(row, col))
                pane->SetDlgCtrlID(IdFromRowCol(row - 1, col));
    }
    if (m_bHasVScroll)
        RemoveScrollBar(*this, AFX_IDW_VSCROLL_FIRST, rowDelete, m_nRows);
    // Lowered after the loops and RemoveScrollBar, which need the old count to reach the last row,
    // and before the layout, which must no longer see it.
    --m_nRows;
    RecalcLayout();
}

void CSplitterWnd::DeleteColumn(int colDelete)
{
    int row, col;
    // Same order as in DeleteRow: activate another column, delete and renumber, then lower the
    // count and lay out.
    if (GetActivePane(&row, &col) && col == colDelete)
        SetActivePane(row, (col + 1) % m_nCols);
    for (row = 0; row < m_nRows; ++row) {
        DeleteView(row, colDelete);
        for (col = colDelete + 1; col < m_nCols; ++col)
            if (CWnd* pane = GetPane(row, col))
                pane->SetDlgCtrlID(IdFromRowCol(row, col - 1));
    }
    if (m_bHasHScroll)
        RemoveScrollBar(*this, AFX_IDW_HSCROLL_FIRST, colDelete, m_nCols);
    --m_nCols;
    RecalcLayout();
}

// --- Commands and notifications of panes go to the frame around, which knows the active view.

BOOL CSplitterWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (CWnd::OnCommand(wParam, lParam))
        return TRUE;
    CFrameWnd* frame = GetParentFrame();
    // The frame's answer is passed back as the result, so a command that it doesn't handle counts
    // as not handled here either.
    return frame && frame->SendMessage(WM_COMMAND, wParam, lParam);
}

BOOL CSplitterWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    // The base class gets the first try. After that the frame's answer goes into *result, and TRUE
    // is returned whatever it was, because the frame has had the message.
    if (CWnd::OnNotify(wParam, lParam, result))
        return TRUE;
    CFrameWnd* frame = GetParentFrame();
    if (!frame)
        return FALSE;
    *result = frame->SendMessage(WM_NOTIFY, wParam, lParam);
    return TRUE;
}
