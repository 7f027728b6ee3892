#pragma once
#include <vector>

#include "ribbon/ZynRibbonPanelMenuBar.h"

class CZynRibbonBackstageViewPanel;

// Covers the client area of the frame below its caption, and hides what is there, for as long as it lives. It deletes
// itself.
class CZynRibbonBackstageView : public CZynRibbonPanelMenuBar
{
    DECLARE_DYNAMIC(CZynRibbonBackstageView)

public:
    CZynRibbonBackstageView(CZynRibbonBar* bar, CZynRibbonPanel* panel); // shows a copy of the panel

    virtual BOOL CreateView(); // FALSE: there is no window, and nothing was hidden; the object is gone
    virtual void OnShowView(BOOL show);
    void AdjustLocation(); // the frame or its ribbon has another size
    CZynRibbonBackstageViewPanel* GetViewPanel() const;

    BOOL IsBackstageView() const override { return TRUE; }
    BOOL ClosesByOwnerClick() const override { return TRUE; }
    BOOL PreTranslateMessage(MSG* msg) override;
    void Deactivate() override;

protected:
    void OnScrollTo(int position, BOOL horizontal) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg BOOL OnMouseWheel(UINT flags, short delta, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg LRESULT OnPostedDpi(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    CRect GetViewRect() const;

    std::vector<HWND> m_hidden; // of the frame, in the order found
};
