#include "bars/ZynBarNcHandler.h"

#include "bars/ZynControlBar.h"
#include "core/FramePlaces.h"
#include "core/ZynCommonTools.h"
#include "theme/ZynVisualManager.h"

bool CZynBarNcHandler::HasGripper() const
{
    return (m_pBar->GetBarStyle() & (CBRS_GRIPPER | CBRS_FLOATING)) == CBRS_GRIPPER;
}

bool CZynBarNcHandler::IsHorizontal() const
{
    return (m_pBar->GetCurrentAlignment() & CBRS_ORIENT_HORZ) != 0;
}

NCCALCSIZE_PARAMS* CZynBarNcHandler::CalcNonClientSize(NCCALCSIZE_PARAMS* params) const
{
    CRect inside(0, 0, 0, 0);
    if (auto* bar = DYNAMIC_DOWNCAST(CZynControlBar, m_pBar))
        bar->CalcInsideRect(inside, IsHorizontal());
    RECT& client = params->rgrc[0];
    client.left += inside.left;
    client.top += inside.top;
    client.right += inside.right;
    client.bottom += inside.bottom;
    return params;
}

void CZynBarNcHandler::GetGripperRect(CRect& rect, BOOL clientCoordinates) const
{
    rect.SetRectEmpty();
    if (!m_pBar->GetParentDockBar())
        return;
    CRect client;
    m_pBar->GetClientRect(client);
    m_pBar->ClientToScreen(client);
    m_pBar->GetWindowRect(rect);
    if (!IsHorizontal())
        rect.bottom = std::min(rect.bottom, client.top - 1);
    else if (CZynCommonTools::IsWindowRTL(m_pBar))
        rect.left = client.right - 1;
    else
        rect.right = std::min(rect.right, client.left - 1);
    if (clientCoordinates) {
        m_pBar->ScreenToClient(rect);
    } else {
        rect = ToFrame(*m_pBar, rect);
    }
}

void CZynBarNcHandler::DrawParentBackground(CDC* dc) const
{
    CZynCommonTools::DrawParentBackground(m_pBar, dc);
}

void CZynBarNcHandler::OnNcPaint()
{
    CWindowDC dc(m_pBar);
    CRect window;
    m_pBar->GetWindowRect(window);
    const CRect client = ClientInFrame(*m_pBar);
    dc.ExcludeClipRect(client);

    CRect rect(CPoint(0, 0), window.Size());
    if (m_pBar->GetStyle() & TBSTYLE_TRANSPARENT) {
        const CPoint origin = dc.SetViewportOrg(client.left, client.top); // the ground lies as under the client area
        DrawParentBackground(&dc);
        dc.SetViewportOrg(origin);
    } else {
        CZynVisualManager* look = CZynVisualManager::GetInstance();
        look->DrawBarBorder(&dc, m_pBar, rect);
        dc.IntersectClipRect(rect);
        look->DrawBarBackground(&dc, m_pBar, rect, rect, TRUE);
    }
    if (HasGripper()) {
        CRect gripper;
        GetGripperRect(gripper, FALSE);
        if (gripper.Width() > 0 && gripper.Height() > 0)
            Theme().DrawBarGripper(&dc, gripper, IsHorizontal(), m_pBar);
    }
    dc.SelectClipRgn(nullptr);
}
