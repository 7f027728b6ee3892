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

BOOL CZynAutoHideDockBar::CanAcceptBar(CZynBaseControlBar* pBar) const
{
    return dynamic_cast<CZynAutoHideToolBar*>(pBar) != nullptr;
}

POSITION CZynAutoHideDockBar::DockControlBar(CZynControlBar* pToolBar, int, LPCRECT lpRect)
{
    const CSize size = pToolBar->CalcFixedLayout(FALSE, IsHorizontal());
    if (const POSITION pos = m_bars.Find(pToolBar))
        return pos;
    CZynDockBarRow* pRow = m_rows.IsEmpty() ? nullptr : static_cast<CZynDockBarRow*>(m_rows.GetHead());
    if (!pRow) {
        pRow = AddRow(nullptr, (IsHorizontal() ? size.cy : size.cx) + m_nRowExtraSize);
        if (!pRow)
            return nullptr;
        // The room lies between the buttons and the view.
        const BOOL bFarEdge = (GetCurrentAlignment() & (CBRS_ALIGN_RIGHT | CBRS_ALIGN_BOTTOM)) != 0;
        pRow->SetExtraSize(m_nRowExtraSize, bFarEdge ? 1 : 0);
    }
    pRow->AddControlBar(pToolBar, ZYN_DOCK_RECT, lpRect, TRUE);
    ShowWindow(SW_SHOW);
    const POSITION pos = m_bars.AddTail(pToolBar);
    RecalcFrameLayout();
    RepositionBars(CRect(0, 0, 0, 0));
    return pos;
}

void CZynAutoHideDockBar::RepositionBars(const CRect&)
{
    if (m_rows.IsEmpty())
        return;
    auto* pRow = static_cast<CZynDockBarRow*>(m_rows.GetHead());
    pRow->ArrangeInSequence(m_nStartOffset + m_nStartSpacing, m_nBarSpacing);
    if (CZynVisualManager::GetInstance()->IsAutoHideButtonFlat())
        pRow->RedrawBarFrames();
}

void CZynAutoHideDockBar::UnpinGroup(CZynControlBar* pToolBar)
{
    if (!pToolBar) {
        std::vector<CZynControlBar*> starts;
        for (CZynControlBar* pBar : ObjectsOf<CZynControlBar>(m_bars))
            if (pBar->m_bGroupStart)
                starts.push_back(pBar);
        for (CZynControlBar* pBar : starts)
            UnpinGroup(pBar);
        return;
    }
    CObList group;
    if (CZynDockBarRow* pRow = FindRowOfBar(pToolBar))
        pRow->GetBarGroup(pToolBar, group);
    if (group.IsEmpty())
        group.AddTail(pToolBar);
    // A toolbar goes with its button, so the panes are noted first.
    std::vector<std::vector<CZynDockingControlBar*>> panes;
    for (auto* pMember : ObjectsOf<CZynAutoHideToolBar>(group)) {
        panes.emplace_back();
        for (auto* pButton : ObjectsOf<CZynAutoHideButton>(pMember->GetButtons()))
            if (pButton->m_pPane)
                panes.back().push_back(pButton->m_pPane);
    }
    CZynDockingControlBar* pLeader = nullptr;
    for (size_t n = 0; n < panes.size(); n++)
        for (CZynDockingControlBar* pPane : panes[n]) {
            pPane->CancelAutoHideMode(n ? pLeader : nullptr);
            if (!pLeader)
                pLeader = pPane;
        }
}

void CZynAutoHideDockBar::OnPaint()
{
    CPaintDC dcPaint(this);
    CRect rect;
    GetClientRect(rect);
    CZynMemoryDC dc(dcPaint, this);
    CZynVisualManager::GetInstance()->DrawBarBackground(&dc.GetDC(), this, rect, rect);
}
