#pragma once
// The window of a diagram. While a text is edited, it hands the keys that end that to the diagram.

#include "visual/ZynVisualContainerCtrl.h"

class CZynDiagramVisualContainer;

class CZynDiagramVisualContainerCtrl : public CZynVisualContainerCtrl
{
    DECLARE_DYNCREATE(CZynDiagramVisualContainerCtrl)

public:
    CZynDiagramVisualContainerCtrl();

    BOOL PreTranslateMessage(MSG* message) override;
    void OnChangeDPI(UINT dpi) override;

protected:
    enum { EditId = 1, TypingGoesOn = 0x7100 }; // a command to itself

    CZynDiagramVisualContainer* GetDiagram();
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnEditKillFocus();
    afx_msg void OnEditUpdate();
    afx_msg void OnTypingGoesOn();
    DECLARE_MESSAGE_MAP()
};
