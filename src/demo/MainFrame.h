#pragma once
#include "bars/ZynCaptionBar.h"
#include "bars/ZynStatusBar.h"
#include "frames/ZynMultiViewFrameWnd.h"

// The program's window: bars round one view at a time.
class CMainFrame : public CZynMultiViewFrameWnd
{
    DECLARE_DYNCREATE(CMainFrame)

public:
    CMainFrame();

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    void OnActiveViewChanged(int nIndex) override;
    CZynMultiViewList* GetViewList() override { return &m_Views; }

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSelectView(UINT nID);
    afx_msg void OnUpdateSelectView(CCmdUI* pCmdUI);
    DECLARE_MESSAGE_MAP()

private:
    CZynStatusBar m_wndStatusBar;
    CZynCaptionBar m_wndCaptionBar;
    CZynMultiViewList m_Views;
};
