#pragma once
// A view that a diagram fills. Derived views add its items when they are first shown.

#include "visual/ZynVisualContainerView.h"

class CZynDiagramVisualContainer;

class CZynDiagramView : public CZynVisualContainerView
{
    DECLARE_DYNCREATE(CZynDiagramView)

public:
    CWnd* CreateControl(UINT id) override;
    CZynVisualContainerCtrl* CreateContainerCtrl() override;
    CZynDiagramVisualContainer* GetDiagramContainer() const; // null before the view has its window

protected:
    void OnActivateView(BOOL activate, CView* activateView, CView* deactiveView) override;
    LRESULT OnStoreWritten(WPARAM, LPARAM) override;
};
