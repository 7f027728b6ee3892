#pragma once
#include "bars/ZynCaptionButton.h"

// A caption button that opens a menu at its corner: of a floating frame, and of a tasks pane for its pages. Whoever
// owns the button runs the command that was chosen.
class CZynCaptionMenuButton : public CZynCaptionButton
{
    DECLARE_DYNAMIC(CZynCaptionMenuButton)

public:
    explicit CZynCaptionMenuButton(CWnd* miniFrame) : CZynCaptionButton(HitMenu, miniFrame) {}
    CZynCaptionMenuButton(UINT hit, int value, CWnd* pane) : CZynCaptionButton(hit, pane, value) {}

    void OnDraw(CDC* dc, BOOL active, BOOL horz = TRUE, BOOL maximized = FALSE, BOOL disabled = FALSE) override;
    void ShowMenu(HMENU menu, CWnd* owner);

    UINT m_nChosenCommand = 0; // in the last menu; 0: none
    BOOL m_bSystemMenu = TRUE; // else the library's, where there are context menus
    BOOL m_bDroppedDown = FALSE;
};
