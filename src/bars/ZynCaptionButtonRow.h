#pragma once
// The buttons of a caption that a theme draws for a frame or dialog: the system's, by the window's style, and the
// window's own. From the right end leftwards; rectangles count from the window's corner.

#include <memory>
#include <vector>

#include "bars/ZynCaptionButton.h"

class CZynCaptionButtonRow
{
public:
    explicit CZynCaptionButtonRow(CWnd* window) : m_pWnd(window) {}
    ~CZynCaptionButtonRow();
    CZynCaptionButtonRow(const CZynCaptionButtonRow&) = delete;

    const CObList& GetButtons() const { return m_lstButtons; }
    BOOL IsEmpty() const { return m_lstButtons.IsEmpty(); }
    void Drop(); // the system's; Build makes them anew
    void Build();
    // Up to five; each sends its command. Without a string its texts are the command's.
    BOOL AddCustom(UINT command, HICON icon, UINT stringId = 0, BOOL ownsIcon = FALSE);
    void RemoveCustom();

    void LayOut(const CRect& captionRect);
    void UpdateStates(); // by the system menu
    void CreateToolTip();
    void DeleteToolTip();
    void RelayToolTip(MSG* msg);

    CZynFrameCaptionButton* FromPoint(CPoint screenPoint) const;
    void Track(CPoint screenPoint);   // the mouse is here
    BOOL Press(CPoint screenPoint);   // TRUE: on a button
    BOOL Release(CPoint screenPoint); // TRUE: a button was held; it has done what it does
    void Leave();
    BOOL IsPressed() const { return m_pPushed != nullptr; }
    // While one button is painted anew, the others are left alone.
    const CRect& GetRedrawRect() const { return m_rectRedraw; }

private:
    struct Custom {
        std::unique_ptr<CZynCustomCaptionButton> pButton;
        UINT nCommand;
    };

    void Set(CZynFrameCaptionButton*& slot, CZynFrameCaptionButton* button, BOOL CZynCaptionButton::*flag);
    void Redraw(const CZynFrameCaptionButton* button);
    void Fire(UINT hit);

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
