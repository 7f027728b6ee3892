#pragma once
// The buttons of a caption that a theme draws for a frame or dialog: the system's, by the window's style, and the
// window's own. From the right end leftwards; rectangles count from the window's corner.

#include <memory>
#include <vector>

#include "bars/ZynCaptionButton.h"

class CZynCaptionButtonRow
{
public:
    explicit CZynCaptionButtonRow(CWnd* pWnd) : m_pWnd(pWnd) {}
    ~CZynCaptionButtonRow();
    CZynCaptionButtonRow(const CZynCaptionButtonRow&) = delete;

    const CObList& GetButtons() const { return m_lstButtons; }
    BOOL IsEmpty() const { return m_lstButtons.IsEmpty(); }
    void Drop(); // the system's; Build makes them anew
    void Build();
    // Up to five; each sends its command. Without a string its texts are the command's.
    BOOL AddCustom(UINT nCommand, HICON hIcon, UINT nStringId = 0, BOOL bOwnsIcon = FALSE);
    void RemoveCustom();

    void LayOut(const CRect& rectCaption);
    void UpdateStates(); // by the system menu
    void CreateToolTip();
    void DeleteToolTip();
    void RelayToolTip(MSG* pMsg);

    CZynFrameCaptionButton* FromPoint(CPoint ptScreen) const;
    void Track(CPoint ptScreen);   // the mouse is here
    BOOL Press(CPoint ptScreen);   // TRUE: on a button
    BOOL Release(CPoint ptScreen); // TRUE: a button was held; it has done what it does
    void Leave();
    BOOL IsPressed() const { return m_pPushed != nullptr; }
    // While one button is painted anew, the others are left alone.
    const CRect& GetRedrawRect() const { return m_rectRedraw; }

private:
    struct Custom {
        std::unique_ptr<CZynCustomCaptionButton> pButton;
        UINT nCommand;
    };

    void Set(CZynFrameCaptionButton*& pSlot, CZynFrameCaptionButton* pButton, BOOL CZynCaptionButton::*pFlag);
    void Redraw(const CZynFrameCaptionButton* pButton);
    void Fire(UINT nHit);

    CWnd* m_pWnd;
    CObList m_lstButtons;
    std::vector<std::unique_ptr<CZynFrameCaptionButton>> m_arSystem;
    std::vector<Custom> m_arCustom;
    CZynFrameCaptionButton* m_pHot = nullptr;
    CZynFrameCaptionButton* m_pPushed = nullptr;
    BOOL m_bTracking = FALSE;
    CRect m_rectRedraw = CRect(0, 0, 0, 0);
    CToolTipCtrl* m_pToolTip = nullptr;
};
