#pragma once
// The window of a diagram. While a text is edited, it hands the keys that end that to the diagram.

#include "visual/ZynVisualContainerCtrl.h"

class CZynDiagramVisualContainerCtrl : public CZynVisualContainerCtrl
{
    DECLARE_DYNCREATE(CZynDiagramVisualContainerCtrl)

public:
    CZynDiagramVisualContainerCtrl();

    BOOL PreTranslateMessage(MSG* message) override;

protected:
    afx_msg void OnSetFocus(CWnd* oldWnd);
    DECLARE_MESSAGE_MAP()
};
