#pragma once
#include <memory>

#include "bars/ZynDockingControlBar.h"

class CZynRibbonBar;
class CZynRibbonCategory;

// A docking pane of ribbon panels, which stand below each other.
class CZynRibbonDialogBar : public CZynDockingControlBar
{
    DECLARE_DYNCREATE(CZynRibbonDialogBar)

public:
    explicit CZynRibbonDialogBar(CRuntimeClass* ribbonClass = nullptr); // null: the standard ribbon bar
    ~CZynRibbonDialogBar() override;

    void SetImages(UINT smallImages, UINT largeImages); // before it is created
    CZynRibbonBar& GetRibbonBar() const { return *m_pRibbonBar; }
    CZynRibbonCategory* GetCategory() const { return m_pCategory; } // null before the pane has its window

protected:
    afx_msg int OnCreate(LPCREATESTRUCT cs);
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    std::unique_ptr<CZynRibbonBar> m_pRibbonBar;
    CZynRibbonCategory* m_pCategory = nullptr; // the ribbon bar's
    UINT m_nSmallImages = 0;
    UINT m_nLargeImages = 0;
};
