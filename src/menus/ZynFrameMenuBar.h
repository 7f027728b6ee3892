#pragma once
// A menu bar that takes the place of its frame's caption: the frame's icon at its left, the menus, the title, and the
// frame's buttons at its right. The frame moves where the bar is empty.

#include <vector>

#include "bars/ZynCaptionButton.h"
#include "menus/ZynMenuBar.h"

class CZynFrameMenuBar : public CZynMenuBar
{
    DECLARE_DYNAMIC(CZynFrameMenuBar)

public:
    CZynFrameMenuBar() = default;

    void SetInCaption(BOOL inCaption = TRUE);

    BOOL IsInFrameCaption() const override { return m_bInCaption; }
    void OnFrameActivate(BOOL active) override;
    CSize GetLeftCaptionSize() const override;
    CSize GetRightCaptionSize() const override;
    CSize GetCaptionTextSize() const override;
    void LayoutButtons() override;
    void OnFillBackground(CDC* dc) override;

    BOOL m_bCaptionButtonsDisabled = FALSE;

protected:
    afx_msg void OnDestroy();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM wParam, LPARAM lParam);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
    afx_msg void OnCancelMode();
    DECLARE_MESSAGE_MAP()

private:
    void CreateCaptionButtons();
    CSize GetCaptionButtonSize() const;
    CZynFrameCaptionButton* CaptionButtonFromPoint(CPoint point) const;
    BOOL SetHot(CZynFrameCaptionButton* hot); // TRUE: another one
    BOOL IsOnSizingEdge(CPoint point) const;
    static UINT GetSystemCommand(UINT hit, const CWnd& frame);

    BOOL m_bInCaption = FALSE;
    BOOL m_bFrameActive = TRUE;
    BOOL m_bMouseTracked = FALSE;
    CRect m_rectIcon = CRect(0, 0, 0, 0);
    std::vector<std::unique_ptr<CZynFrameCaptionButton>> m_captionButtons; // from the right end
    CZynFrameCaptionButton* m_pSnapButton = nullptr;                       // over it the system offers its layouts
};
