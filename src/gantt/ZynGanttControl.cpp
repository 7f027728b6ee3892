/*
 * Joins a grid and a chart in a splitter so that they act as one control. Create first obtains
 * both pane objects, and CreateControls later gives them their windows, from OnCreate or, under a
 * CView, by a separate call. Messages that reach the control run through its own handlers first,
 * and WindowProc passes those of the panes on to the parent if the result is 0. Column roles
 * decide which class of cell the grid uses. Fonts and the visual style are handed down to the
 * panes, whose objects live until the control is destroyed.
 */
#include "gantt/ZynGanttControl.h"

#include "controls/ZynScrollBar.h"
#include "core/AccessibleParts.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttGrid.h"
#include "gantt/ZynGanttItem.h"
#include "gantt/ZynGridPercentItem.h"
#include "grid/ZynGridDateTimeItem.h"

IMPLEMENT_DYNCREATE(CZynGanttControl, CZynWnd)

BEGIN_MESSAGE_MAP(CZynGanttControl, CZynWnd)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SETFOCUS()
ON_MESSAGE(WM_SETFONT, &CZynGanttControl::OnSetFont)
ON_MESSAGE(WM_GETFONT, &CZynGanttControl::OnGetFont)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynGanttControl::OnChangeVisualManager)
ON_REGISTERED_MESSAGE(ZYLM_NM_GANTT_STORAGECHANGED, &CZynGanttControl::OnStorageChanged)
ON_REGISTERED_MESSAGE(ZYLM_GRID_SEL_CHANGED, &CZynGanttControl::OnGridSelChanged)
ON_REGISTERED_MESSAGE(ZYLM_GRID_ITEM_ENDINPLACEEDIT, &CZynGanttControl::OnGridEditEnded)
END_MESSAGE_MAP()

// --- Window

CZynGanttControl::~CZynGanttControl()
{
    // The windows go first, while the pane objects behind them still exist.
    if (m_hWnd)
        DestroyWindow();
    delete m_pGrid;
    delete m_pChart;
}

BOOL CZynGanttControl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    // The owner is stored before the panes are made, because CreateGrid and CreateChart ask it for
    // objects of its own. Panes that are already there are kept.
    m_pOwner = parent;
    m_pGrid = m_pGrid ? m_pGrid : CreateGrid();
    m_pChart = m_pChart ? m_pChart : CreateChart();
    return m_pGrid && m_pChart &&
           CWnd::Create(SystemInfo().RegisterWindowClass(u"ZynGanttControl"), u"", style, rect, parent, id);
}

CZynGanttGrid* CZynGanttControl::CreateGrid()
{
    // The answer must point to a CZynGanttGrid made with new, since the destructor deletes it. 0
    // asks for the default grid, and CreateChart follows the same rule.
    const LRESULT own = AfxGetSafeHwnd(m_pOwner) ? m_pOwner->SendMessage(ZYLM_GANTT_CONTROL_CREATE_GRID) : 0;
    return own ? reinterpret_cast<CZynGanttGrid*>(own) : new CZynGanttGrid;
}

CZynGanttChart* CZynGanttControl::CreateChart()
{
    const LRESULT own = AfxGetSafeHwnd(m_pOwner) ? m_pOwner->SendMessage(ZYLM_GANTT_CONTROL_CREATE_CHART) : 0;
    return own ? reinterpret_cast<CZynGanttChart*>(own) : new CZynGanttChart;
}

int CZynGanttControl::OnCreate(LPCREATESTRUCT createStruct)
{
    if (CZynWnd::OnCreate(createStruct) == -1)
        return -1;
    // Under a view this succeeds without any panes, and CreateControls has to be called
    // afterwards.
    return DYNAMIC_DOWNCAST(CView, GetParent()) ? 0 : CreateControls();
}

int CZynGanttControl::CreateControls()
{
    // A second call fails here, as does one before the pane objects exist.
    if (m_wndSplitter.m_hWnd || !m_pGrid || !m_pChart ||
        !m_wndSplitter.CreateStatic(this, 1, 2, WS_CHILD | WS_VISIBLE, AFX_IDW_PANE_FIRST))
        return -1;
    m_wndSplitter.ModifyStyle(WS_VSCROLL | WS_HSCROLL, 0);
    m_wndSplitter.SetBorderSize(0);
    const CRect small(0, 0, 1, 1);
    // The splitter finds its panes by these ids. Their size does not matter yet, as the splitter
    // lays them out when it is placed below.
    if (!m_pGrid->Create(WS_CHILD | WS_VISIBLE, small, &m_wndSplitter, m_wndSplitter.IdFromRowCol(0, 0)) ||
        !m_pChart->Create(WS_CHILD | WS_VISIBLE, small, &m_wndSplitter, m_wndSplitter.IdFromRowCol(0, 1)))
        return -1;
    // The grid's parent is the splitter; with this owner its notifications come to the control.
    m_pGrid->SetOwner(this);
    m_pGrid->m_bCurrentRowPointer = m_pGrid->m_bHighlightSelHeaders = FALSE;
    if (m_bVisualManagerStyle) // the chart wears the theme from the start
        m_pGrid->SetVisualManagerColorTheme(TRUE, FALSE);

    CRect client;
    GetClientRect(client);
    // The grid gets a third of the width but at least 200 scaled pixels: at normal scaling, 900
    // gives 300 and 450 gives 200. This is set before the splitter is sized, so that the layout
    // uses it.
    m_wndSplitter.SetColumnInfo(0, std::max(client.Width() / 3, CZynCommonTools::ScaleByDpi(200, this)), 30);
    m_wndSplitter.SetWindowPos(nullptr, 0, 0, client.Width(), client.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    UpdateGrid();
    return 0;
}

void CZynGanttControl::OnDestroy()
{
    if (m_wndSplitter.m_hWnd)
        m_wndSplitter.DestroyWindow();
    m_nSyncSide = Neither;
    CZynWnd::OnDestroy();
}

void CZynGanttControl::OnSize(UINT type, int cx, int cy)
{
    CZynWnd::OnSize(type, cx, cy);
    // Under a view, sizes can arrive before CreateControls has made the splitter.
    if (m_wndSplitter.m_hWnd)
        m_wndSplitter.SetWindowPos(nullptr, 0, 0, cx, cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// The panes cover all of it.
void CZynGanttControl::OnPaint()
{
    // Nothing is drawn, but the object must be constructed: it validates the update region,
    // without which WM_PAINT would keep coming.
    CPaintDC dc(this);
}

void CZynGanttControl::OnSetFocus(CWnd* oldWnd)
{
    CZynWnd::OnSetFocus(oldWnd);
    if (AfxGetSafeHwnd(m_pGrid))
        m_pGrid->SetFocus();
}

LRESULT CZynGanttControl::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    for (CWnd* pane : std::initializer_list<CWnd*>{m_pGrid, m_pChart}) {
        if (AfxGetSafeHwnd(pane))
            pane->SendMessage(WM_SETFONT, wParam, lParam);
    }
    return 0;
}

LRESULT CZynGanttControl::OnGetFont(WPARAM wParam, LPARAM lParam)
{
    // The chart answers for both panes, since OnSetFont gives them the same font.
    return AfxGetSafeHwnd(m_pChart) ? m_pChart->SendMessage(WM_GETFONT, wParam, lParam) : 0;
}

void CZynGanttControl::AdjustLayout()
{
    if (m_pGrid)
        m_pGrid->AdjustLayout();
    if (m_pChart)
        m_pChart->RedrawAll();
}

// --- Look

void CZynGanttControl::EnableVisualManagerStyle(BOOL enable)
{
    m_bVisualManagerStyle = enable;
    if (m_pChart)
        m_pChart->m_bVisualManagerStyle = enable;
    // Only switching off is done here; OnChangeVisualManager below turns the grid's theme on, as
    // it reads the flag just stored.
    if (!enable && AfxGetSafeHwnd(m_pGrid))
        m_pGrid->SetVisualManagerColorTheme(FALSE, FALSE);
    OnChangeVisualManager(0, 0);
    SetScrollBarsStyle(enable ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw);
}

void CZynGanttControl::SetScrollBarsStyle(int style)
{
    for (const int side : {SB_HORZ, SB_VERT}) {
        CScrollBar* control = AfxGetSafeHwnd(m_pGrid) ? static_cast<CWnd*>(m_pGrid)->GetScrollBarCtrl(side) : nullptr;
        // A missing bar or one of another class gives null and is passed over.
        if (auto* bar = DYNAMIC_DOWNCAST(CZynScrollBar, control)) {
            bar->m_nDrawMode = style;
            bar->Invalidate();
        }
    }
    if (m_pChart)
        m_pChart->SetScrollBarsStyle(style);
}

LRESULT CZynGanttControl::OnChangeVisualManager(WPARAM wParam, LPARAM lParam)
{
    if (AfxGetSafeHwnd(m_pGrid)) {
        if (m_bVisualManagerStyle) // else the scroll bars would lose their look, too
            m_pGrid->SetVisualManagerColorTheme(TRUE, FALSE);
        m_pGrid->SendMessage(ZYLM_CHANGEVISUALMANAGER, wParam, lParam); // its pictures follow the theme, too
    }
    if (AfxGetSafeHwnd(m_pChart))
        m_pChart->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ALLCHILDREN); // its scroll bars, too
    return 0;
}

// --- Messages of both panes go on to the parent

LRESULT CZynGanttControl::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // While the grid is keeping its selection, the change is swallowed before the handlers here or
    // the parent hear of it.
    if (message == ZYLM_GRID_SEL_CHANGED && m_pGrid && m_pGrid->IsKeepingSelection())
        return 0;
    const HWND window = m_hWnd;
    const LRESULT result = CZynWnd::WindowProc(message, wParam, lParam);
    // A nonzero result of a handler here is final and keeps the message from the parent. A handler
    // may also have destroyed the window, so members are read only after this test.
    if (result || !::IsWindow(window))
        return result;
    const BOOL isFromGrid = message == ZYLM_GRID_COLUMN_CLICK || message == ZYLM_GRID_HEADER_CHANGED ||
                            message == ZYLM_GRID_ITEM_CHANGED || message == ZYLM_GRID_ITEM_DBLCLICK ||
                            message == ZYLM_GRID_ITEM_BEGININPLACEEDIT || message == ZYLM_GRID_ITEM_ENDINPLACEEDIT ||
                            message == ZYLM_GRID_ITEM_LINK_CLICK || message == ZYLM_GRID_SEL_CHANGED ||
                            message == ZYLM_GRID_SCALE_CHANGED;
    const BOOL passesOn = isFromGrid || (m_pChart && m_pChart->IsGanttMessage(message));
    CWnd* parent = passesOn ? GetParent() : nullptr;
    // The parent's answer becomes the result, so a pane that proposes a change gets the refusal
    // back.
    return AfxGetSafeHwnd(parent) ? parent->SendMessage(message, wParam, lParam) : result;
}

// --- Columns

void CZynGanttControl::SetColumn(int& role, int column, CRuntimeClass* itemClass, BOOL sameLook)
{
    const CZynGridRow* row = m_pGrid ? m_pGrid->GetRowAt(0) : nullptr;
    // Nothing is done if role and look are the same and the first row already has a cell in that
    // column. Without that cell the class has to be set again.
    if (column == role && sameLook && (column < 0 || !row || row->GetItem(column))) // else the column has come since
        return;
    // A column has one role at most: making column 2 the start column takes it from the name
    // column, which becomes -1. The role is assigned only after the loop, because it refers to one
    // of these same members and could be cleared there.
    for (int* other : {&m_nNameColumn, &m_nStartColumn, &m_nFinishColumn, &m_nProgressColumn}) {
        if (*other == column)
            *other = -1;
    }
    role = column;
    // A negative column just ends the role, and the grid is left as it is.
    if (column < 0 || !m_pGrid)
        return;
    m_pGrid->SetColumnItemClass(column, itemClass);
    UpdateGrid();
}

void CZynGanttControl::SetNameColumn(int column)
{
    SetColumn(m_nNameColumn, column, RUNTIME_CLASS(CZynGridItem));
}

void CZynGanttControl::SetStartColumn(int column, UINT flags)
{
    // The new flags must be in place before SetColumn, which may update the grid. The old ones
    // show whether the look has changed.
    const int before = std::exchange(m_nStartFlags, int(flags));
    SetColumn(m_nStartColumn, column, RUNTIME_CLASS(CZynGridDateTimeItem), before == m_nStartFlags);
}

void CZynGanttControl::SetFinishColumn(int column, UINT flags)
{
    const int before = std::exchange(m_nFinishFlags, int(flags));
    SetColumn(m_nFinishColumn, column, RUNTIME_CLASS(CZynGridDateTimeItem), before == m_nFinishFlags);
}

void CZynGanttControl::SetProgressColumn(int column, BOOL showBar)
{
    const BOOL before = std::exchange(m_bShowProgressBar, showBar);
    // Both values are reduced to true or false, so 1 and 2 count as the same look.
    SetColumn(m_nProgressColumn, column, RUNTIME_CLASS(CZynGridPercentItem), !before == !showBar);
}

// --- Accessibility: the two panes

LONG CZynGanttControl::GetAccChildCount()
{
    return 2;
}

HRESULT CZynGanttControl::get_accChild(VARIANT child, IDispatch** ppChild)
{
    // Children count from 1, so CHILDID_SELF, which is 0, is turned away here.
    if (!ppChild || child.vt != VT_I4 || child.lVal <= 0)
        return E_INVALIDARG;
    const CWnd* pane = child.lVal == 1 ? static_cast<CWnd*>(m_pGrid) : child.lVal == 2 ? m_pChart : nullptr;
    // A number above 2 or a pane without a window gives S_FALSE, no child.
    return AfxGetSafeHwnd(pane) ? AnswerWindow(pane->m_hWnd, ppChild) : S_FALSE;
}

HRESULT CZynGanttControl::get_accName(VARIANT child, BSTR* name)
{
    if (!name || child.vt != VT_I4)
        return E_INVALIDARG;
    if (child.lVal != CHILDID_SELF)
        return S_FALSE;
    CString text;
    GetWindowText(text);
    *name = (text.IsEmpty() ? CString(u"GanttControl") : text).AllocSysString();
    return S_OK;
}

HRESULT CZynGanttControl::accHitTest(LONG x, LONG y, VARIANT* child)
{
    if (!child)
        return E_INVALIDARG;
    // The point and the window rectangles are both in screen coordinates. A pane that is hit is
    // returned as an object, so the search can go on inside it; between the panes the control
    // itself is the answer.
    for (const CWnd* pane : std::initializer_list<const CWnd*>{m_pGrid, m_pChart}) {
        CRect rect;
        if (!AfxGetSafeHwnd(pane))
            continue;
        pane->GetWindowRect(rect);
        if (!rect.PtInRect(CPoint(x, y)))
            continue;
        child->vt = VT_DISPATCH;
        return AnswerWindow(pane->m_hWnd, &child->pdispVal);
    }
    child->vt = VT_I4;
    child->lVal = CHILDID_SELF;
    return S_OK;
}
