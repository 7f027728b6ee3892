/*
 * Lets the theme draw a splitter's bars, borders and shared scroll bars, and keeps its measures in
 * step with the DPI. m_bVisualManagerStyle chooses between theme and system drawing, for the
 * scroll bars as well. m_bDialogMode replaces what a frame window would otherwise provide: the
 * focus decides which pane is active, and commands and notifications go on to the parent.
 * Activation can also move through splitters nested in one another's panes.
 */
#include "controls/ZynSplitterWnd.h"

#include <algorithm>
#include <utility>

#include "controls/ZynScrollBar.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSplitterWnd, CSplitterWnd)

BEGIN_MESSAGE_MAP(CZynSplitterWnd, CSplitterWnd)
ON_WM_CREATE()
ON_MESSAGE(WM_PRINTCLIENT, &CZynSplitterWnd::OnPrintClient)
ON_REGISTERED_MESSAGE(ZYLM_ONSETCONTROLVMMODE, &CZynSplitterWnd::OnSetControlVisualManagerMode)
ON_REGISTERED_MESSAGE(ZYLM_CHANGEVISUALMANAGER, &CZynSplitterWnd::OnChangeVisualManager)
ON_MESSAGE(WM_DPICHANGED_AFTERPARENT, &CZynSplitterWnd::OnDpiChanged)
END_MESSAGE_MAP()

CZynSplitterWnd::CZynSplitterWnd(BOOL themedScrollBars) : m_bThemedScrollBars(themedScrollBars) {}

// --- Sizes

int CZynSplitterWnd::OnCreate(LPCREATESTRUCT createStruct)
{
    // Kept as the base for the ratio in OnDpiChanged, which needs the DPI the current sizes were
    // made for.
    m_nDpi = CZynCommonTools::GetDpiForWindow(this);
    UpdateBarSizes();
    return CSplitterWnd::OnCreate(createStruct);
}

void CZynSplitterWnd::SetBorderSize(int size)
{
    // Values outside the range are pulled in: 5 becomes 2, and -1 becomes 0. An unchanged size
    // causes no new layout.
    size = std::clamp(size, 0, 2);
    if (size == m_nBorderSize)
        return;
    m_nBorderSize = m_cxBorder = m_cyBorder = size;
    UpdateBarSizes();
    if (m_hWnd)
        RecalcLayout();
}

void CZynSplitterWnd::UpdateBarSizes()
{
    constexpr int Narrowest = 5; // that the mouse finds
    // With 3 as the scaled width, a border of 2 gives 3 + 4 = 7, while no border gives 3, which is
    // raised to 5. Bar and gap get the same size, so the bar fills the space between the panes.
    const int size = std::max(CZynCommonTools::ScaleByDpi(3, this) + 2 * m_nBorderSize, Narrowest);
    m_cxSplitter = m_cySplitter = m_cxSplitterGap = m_cySplitterGap = size;
}

LRESULT CZynSplitterWnd::OnDpiChanged(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    // The pane sizes are stored in pixels, so they scale by new over old DPI: from 96 to 144, 200
    // becomes 300. The minimum sizes scale too, and all of it has to precede the layout.
    const UINT dpi = CZynCommonTools::GetDpiForWindow(this), oldDpi = std::exchange(m_nDpi, dpi);
    for (auto* panes : {&m_pColInfo, &m_pRowInfo})
        for (CRowColInfo& pane : *panes)
            for (int* size : {&pane.nIdealSize, &pane.nMinSize})
                *size = CZynCommonTools::ScaleByDpiRatio(*size, oldDpi, dpi);
    UpdateBarSizes();
    RecalcLayout();
    return result;
}

void CZynSplitterWnd::RecalcLayout()
{
    // The base class expects a window in every cell. A size or DPI change can ask for a layout
    // before all panes exist, so it is skipped until they do.
    for (int row = 0; row < m_nRows; ++row) {
        for (int col = 0; col < m_nCols; ++col) {
            if (!GetDlgItem(IdFromRowCol(row, col)))
                return;
        }
    }
    CSplitterWnd::RecalcLayout();
}

// --- Look

LRESULT CZynSplitterWnd::OnChangeVisualManager(WPARAM, LPARAM)
{
    Invalidate(FALSE);
    return Default();
}

LRESULT CZynSplitterWnd::OnPrintClient(WPARAM wParam, LPARAM)
{
    CRect inside;
    GetInsideRect(inside);
    DrawAllSplitBars(CDC::FromHandle(HDC(wParam)), inside.right, inside.bottom);
    return 0;
}

void CZynSplitterWnd::OnDrawSplitter(CDC* dc, ESplitType type, const CRect& rect)
{
    // The base class passes a null DC to have the rectangle invalidated, not drawn.
    if (!dc)
        return CSplitterWnd::OnDrawSplitter(dc, type, rect);
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    if (!m_bVisualManagerStyle) {
        if (type != splitBorder)
            return CSplitterWnd::OnDrawSplitter(dc, type, rect);
        // Without the theme only the border differs from the base class: two flat frames, shadow
        // outside and face colour inside.
        CRect inner = rect;
        inner.DeflateRect(1, 1);
        const CZynSystemInfo& info = SystemInfo();
        dc->Draw3dRect(rect, info.m_clrBtnShadow, info.m_clrBtnShadow);
        dc->Draw3dRect(inner, info.m_clrBtnFace, info.m_clrBtnFace);
        return;
    }
    switch (type) {
    case splitBox: return theme->DrawSplitterBox(dc, this, rect);
    case splitBorder:
        if (m_nBorderSize > 0)
            theme->DrawSplitterBorder(dc, this, rect);
        return;
    default:
        // In a dialog the bars blend into its background. Elsewhere only a bar without borders
        // gets the theme's bar drawing; the remaining types and bordered bars are filled.
        if (m_bDialogMode)
            theme->FillDialogBackground(dc, GetParent(), rect);
        else if (type == splitBar && m_nBorderSize == 0)
            theme->DrawSplitterBar(dc, this, rect);
        else
            theme->FillSplitterBar(dc, this, rect);
    }
}

int CZynSplitterWnd::GetScrollBarMode() const
{
    return m_bVisualManagerStyle ? CZynScrollBar::ThemeDraw : CZynScrollBar::SystemDraw;
}

BOOL CZynSplitterWnd::CreateScrollBarCtrl(DWORD style, UINT id)
{
    if (!m_bThemedScrollBars)
        return CSplitterWnd::CreateScrollBarCtrl(style, id);
    auto* bar = new CZynScrollBar;
    bar->m_bAutoDestroy = TRUE;
    // Takes the mode in force now; OnSetControlVisualManagerMode updates existing bars when it
    // changes.
    bar->m_nDrawMode = GetScrollBarMode();
    if (bar->Create(style | WS_CHILD | WS_VISIBLE, CRect(0, 0, 1, 1), this, id))
        return TRUE;
    delete bar;
    return FALSE;
}

LRESULT CZynSplitterWnd::OnSetControlVisualManagerMode(WPARAM wParam, LPARAM)
{
    m_bVisualManagerStyle = wParam != 0;
    // Visits direct children only, so scroll bars inside the panes keep their mode.
    for (CWnd* child = GetWindow(GW_CHILD); child; child = child->GetWindow(GW_HWNDNEXT)) {
        if (auto* bar = DYNAMIC_DOWNCAST(CZynScrollBar, child))
            bar->m_nDrawMode = GetScrollBarMode();
    }
    Invalidate();
    return 0;
}

// --- The active pane

CWnd* CZynSplitterWnd::GetActivePane(int* row, int* col)
{
    if (!m_bDialogMode)
        return CSplitterWnd::GetActivePane(row, col);
    // The focus counts only if IsChildPane accepts that window, which also fills in row and
    // column; otherwise no pane is active.
    CWnd* focus = GetFocus();
    return focus && IsChildPane(focus, row, col) ? focus : nullptr;
}

BOOL CZynSplitterWnd::CanActivateNext(BOOL prev)
{
    // Without wrapping, a move is possible as long as this splitter or one around it has a pane
    // further on in that direction.
    if (m_bWrapActivation)
        return CSplitterWnd::CanActivateNext(prev);
    CWnd* pane = GetActivePane();
    int row = 0, col = 0;
    for (CSplitterWnd* splitter = this; splitter && splitter->IsChildPane(pane, &row, &col);) {
        const int last = splitter->GetRowCount() * splitter->GetColumnCount() - 1;
        // Cells are numbered row by row: in 2 rows of 3, row 1 and column 2 give 1 * 3 + 2 = 5,
        // the last. Only then does the search go outwards.
        if (row * splitter->GetColumnCount() + col != (prev ? 0 : last))
            return TRUE;
        pane = splitter; // which may fill a pane of another one
        splitter = DYNAMIC_DOWNCAST(CSplitterWnd, splitter->GetParent());
    }
    return FALSE;
}

// Climbs to the outermost splitter, then goes down through its first or last pane until that pane
// is no splitter. Without an active pane here it does nothing and returns FALSE.
static BOOL ActivateEnd(CSplitterWnd* splitter, BOOL last)
{
    if (!splitter->GetActivePane())
        return FALSE;
    while (auto* outer = DYNAMIC_DOWNCAST(CSplitterWnd, splitter->GetParent()))
        splitter = outer;
    // Both lambdas hold the splitter by reference, so each level is asked for its own last row and
    // column.
    const auto row = [&] { return last ? splitter->GetRowCount() - 1 : 0; };
    const auto column = [&] { return last ? splitter->GetColumnCount() - 1 : 0; };
    while (auto* inner = DYNAMIC_DOWNCAST(CSplitterWnd, splitter->GetPane(row(), column())))
        splitter = inner;
    splitter->SetActivePane(row(), column());
    return TRUE;
}

BOOL CZynSplitterWnd::ActivateFirstPane()
{
    return ActivateEnd(this, FALSE);
}

BOOL CZynSplitterWnd::ActivateLastPane()
{
    return ActivateEnd(this, TRUE);
}

// --- In a dialog nobody else passes messages on

BOOL CZynSplitterWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!m_bDialogMode)
        return CSplitterWnd::OnCommand(wParam, lParam);
    // A window that handles WM_COMMAND returns 0, so 0 from the parent counts as handled.
    return CWnd::OnCommand(wParam, lParam) || GetParent()->SendMessage(WM_COMMAND, wParam, lParam) == 0;
}

BOOL CZynSplitterWnd::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (!m_bDialogMode)
        return CSplitterWnd::OnNotify(wParam, lParam, result);
    // The parent's answer becomes the result, and TRUE makes it reach the control that sent the
    // notification.
    if (!CWnd::OnNotify(wParam, lParam, result))
        *result = GetParent()->SendMessage(WM_NOTIFY, wParam, lParam);
    return TRUE;
}
