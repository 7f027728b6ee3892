#include "demo/MainFrame.h"

#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynWorkspace.h"
#include "demo/Panoply.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CMainFrame, CZynMultiViewFrameWnd)

BEGIN_MESSAGE_MAP(CMainFrame, CZynMultiViewFrameWnd)
ON_WM_CREATE()
ON_COMMAND_RANGE(ID_VIEW_FIRST, ID_VIEW_LAST, &CMainFrame::OnSelectView)
ON_UPDATE_COMMAND_UI_RANGE(ID_VIEW_FIRST, ID_VIEW_LAST, &CMainFrame::OnUpdateSelectView)
END_MESSAGE_MAP()

CMainFrame::CMainFrame()
{
    m_bHistoryEnabled = TRUE;
    m_nActive = 0;
    const CStringArray& names = static_cast<CPanoplyApp*>(AfxGetApp())->m_arViewNames;
    m_Views.AddView(names[0], CRuntimeClass::FromName("CPanoplyView"));
}

BOOL CMainFrame::PreCreateWindow(CREATESTRUCT& cs)
{
    cs.style &= ~LONG(FWS_ADDTOTITLE);
    // The first time, before there is a place to come back to.
    CRect area = CZynCommonTools::GetMonitorRectFromPoint(CPoint(0, 0));
    cs.cx = std::min(area.Width(), CZynCommonTools::ScaleByDpi(1100, nullptr));
    cs.cy = std::min(area.Height(), CZynCommonTools::ScaleByDpi(720, nullptr));
    cs.x = area.left + (area.Width() - cs.cx) / 2;
    cs.y = area.top + (area.Height() - cs.cy) / 3;
    return CZynMultiViewFrameWnd::PreCreateWindow(cs);
}

int CMainFrame::OnCreate(LPCREATESTRUCT lpCreateStruct)
{
    if (CZynMultiViewFrameWnd::OnCreate(lpCreateStruct) == -1)
        return -1;
    static const UINT indicators[] = {ID_SEPARATOR, ID_INDICATOR_CAPS, ID_INDICATOR_NUM, ID_INDICATOR_SCRL};
    if (!m_wndStatusBar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_BOTTOM, AFX_IDW_STATUS_BAR) ||
        !m_wndStatusBar.SetIndicators(indicators, int(std::size(indicators))))
        return -1;
    if (!m_wndCaptionBar.Create(WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS, this, IDC_CAPTION_BAR))
        return -1;
    m_wndCaptionBar.SetText(static_cast<CPanoplyApp*>(AfxGetApp())->m_arViewNames[0], CZynCaptionBar::ALIGN_RIGHT);
    m_wndCaptionBar.SetImage(IDR_VIEW_IMAGES, 0, CSize(16, 16), CZynCaptionBar::ALIGN_RIGHT);
    return 0;
}

void CMainFrame::OnSelectView(UINT nID)
{
    SelectView(int(nID - ID_VIEW_FIRST));
}

void CMainFrame::OnUpdateSelectView(CCmdUI* pCmdUI)
{
    int index = int(pCmdUI->m_nID - ID_VIEW_FIRST);
    pCmdUI->Enable(GetViewList()->IsViewAvailable(index));
    pCmdUI->SetCheck(index == GetActiveViewIndex());
}

void CMainFrame::OnActiveViewChanged(int nIndex)
{
    const CZynMultiViewEntry* entry = GetViewList()->GetEntry(nIndex);
    m_wndCaptionBar.SetImageIndex(nIndex);
    m_wndCaptionBar.SetText(entry ? entry->m_strName : CString(), CZynCaptionBar::ALIGN_RIGHT);
}
