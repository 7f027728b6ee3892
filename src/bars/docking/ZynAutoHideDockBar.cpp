#include "bars/docking/ZynAutoHideDockBar.h"

#include "bars/ZynDockingControlBar.h"
#include "bars/docking/ZynAutoHideButton.h"
#include "bars/docking/ZynAutoHideToolBar.h"
#include "bars/docking/ZynDockBarRow.h"
#include "core/ZynObjects.h"
#include "drawing/ZynMemoryDC.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynAutoHideDockBar, CZynDockBar)

BEGIN_MESSAGE_MAP(CZynAutoHideDockBar, CZynDockBar)
ON_WM_PAINT()
END_MESSAGE_MAP()

BOOL CZynAutoHideDockBar::CanAcceptBar(CZynBaseControlBar* bar) const
{
    return dynamic_cast<CZynAutoHideToolBar*>(bar) != nullptr;
}

POSITION CZynAutoHideDockBar::DockControlBar(CZynControlBar* toolBar, int, LPCRECT rect)
{
    const CSize size = toolBar->CalcFixedLayout(FALSE, IsHorizontal());
    if (const POSITION pos = m_bars.Find(toolBar))
        return pos;
    CZynDockBarRow* row = m_rows.IsEmpty() ? nullptr : static_cast<CZynDockBarRow*>(m_rows.GetHead());
    if (!row) {
        row = AddRow(nullptr, (IsHorizontal() ? size.cy : size.cx) + m_nRowExtraSize);
        if (!row)
            return nullptr;
        // The room lies between the buttons and the view.
        const BOOL farEdge = (GetCurrentAlignment() & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM)) != 0;
        row->SetExtraSize(m_nRowExtraSize, farEdge ? 1 : 0);
    }
    row->AddControlBar(toolBar, ZYN_DOCK_RECT, rect, TRUE);
    ShowWindow(SW_SHOW);
    const POSITION pos = m_bars.AddTail(toolBar);
    RecalcFrameLayout();
    RepositionBars(CRect(0, 0, 0, 0));
    return pos;
}

void CZynAutoHideDockBar::RepositionBars(const CRect&)
{
    if (m_rows.IsEmpty())
        return;
    auto* row = static_cast<CZynDockBarRow*>(m_rows.GetHead());
    row->ArrangeInSequence(m_nStartOffset + m_nStartSpacing, m_nBarSpacing);
    if (Theme().IsAutoHideButtonFlat())
        row->RedrawBarFrames();
}

void CZynAutoHideDockBar::UnpinGroup(CZynControlBar* toolBar)
{
    if (!toolBar) {
        std::vector<CZynControlBar*> starts;
        for (CZynControlBar* bar : ObjectsOf<CZynControlBar>(m_bars))
            if (bar->m_bGroupStart)
                starts.push_back(bar);
        for (CZynControlBar* bar : starts)
            UnpinGroup(bar);
        return;
    }
    CObList group;
    if (CZynDockBarRow* row = FindRowOfBar(toolBar))
        row->GetBarGroup(toolBar, group);
    if (group.IsEmpty())
        group.AddTail(toolBar);
    // A toolbar goes with its button, so the panes are noted first.
    std::vector<std::vector<CZynDockingControlBar*>> panes;
    for (auto* member : ObjectsOf<CZynAutoHideToolBar>(group)) {
        panes.emplace_back();
        for (auto* button : ObjectsOf<CZynAutoHideButton>(member->GetButtons()))
            if (button->m_pPane)
                panes.back().push_back(button->m_pPane);
    }
    CZynDockingControlBar* leader = nullptr;
    for (size_t n = 0; n < panes.size(); n++)
        for (CZynDockingControlBar* pane : panes[n]) {
            pane->CancelAutoHideMode(n ? leader : nullptr);
            if (!leader)
                leader = pane;
        }
}

void CZynAutoHideDockBar::OnPaint()
{
    CPaintDC paintDC(this);
    CRect rect;
    GetClientRect(rect);
    CZynMemoryDC dc(paintDC, this);
    Theme().DrawBarBackground(&dc.GetDC(), this, rect, rect);
}
