#pragma once
// A view that a visual container fills, loaded from a description in the resources.

#include "frames/ZynControlView.h"

class CZynVisualContainer;
class CZynVisualContainerCtrl;

class CZynVisualContainerView : public CZynControlView
{
    DECLARE_DYNCREATE(CZynVisualContainerView)

public:
    explicit CZynVisualContainerView(UINT resourceId = 0) : m_nResourceId(resourceId) {}

    CWnd* CreateControl(UINT id) override;
    virtual CZynVisualContainerCtrl* CreateContainerCtrl();
    virtual BOOL LoadContainer(CZynVisualContainer* container, UINT resourceId);
    CZynVisualContainer* GetVisualContainer() const; // null before the view has its window

    BOOL m_bVisualManagerColors = TRUE; // whatever the description says

protected:
    void OnPrint(CDC* dc, CPrintInfo* info) override;

    afx_msg void OnWindowPosChanged(WINDOWPOS* pos);
    DECLARE_MESSAGE_MAP()

private:
    BOOL IsFrameZoomed() const;

    UINT m_nResourceId;
    BOOL m_bFrameZoomed = FALSE;
};
