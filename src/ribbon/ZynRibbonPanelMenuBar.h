#pragma once
// The content of every popup of the ribbon: elements in place of menu items, laid out by a panel.

#include "controls/ZynScrollBar.h"
#include "menus/ZynPopupMenuBar.h"
#include "ribbon/ZynRibbonPanel.h"

class CZynRibbonPanelMenuBar : public CZynPopupMenuBar
{
    DECLARE_DYNCREATE(CZynRibbonPanelMenuBar)

public:
    CZynRibbonPanelMenuBar();
    explicit CZynRibbonPanelMenuBar(CZynRibbonPanel* panel); // shows a copy
    CZynRibbonPanelMenuBar(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode = 0,
                           BOOL fillTexts = FALSE, BOOL simplified = FALSE); // shows copies
    CZynRibbonPanelMenuBar(CZynRibbonCategory* category, CSize size);        // shows a copy
    explicit CZynRibbonPanelMenuBar(CZynRibbonPaletteButton* gallery);       // shows copies of its icons
    ~CZynRibbonPanelMenuBar() override;

    void AddElements(CZynRibbonBar* bar, const CZynRibbonElementArray& elements, int rowMode, BOOL fillTexts,
                     BOOL simplified);
    CZynRibbonPanel* GetPanel() const { return m_pPanel; } // null where a whole category is shown
    CZynRibbonCategory* GetCategory() const { return m_pCategory; }
    CZynRibbonBar* GetRibbonBar() const;
    BOOL IsMainPanel() const { return m_pPanel && m_pPanel->IsMainPanel(); }

    virtual BOOL IsBackstageView() const { return FALSE; }
    virtual void OnClickButton(CZynRibbonButton* button, CPoint point);
    virtual void OnChangeHighlighted(CZynBaseRibbonElement* element);
    void NotifyHighlightToMenu(CZynBaseRibbonElement* element);
    virtual int GetVisibleElementCount() const; // as screen readers count them
    CZynBaseRibbonElement* HitTestElement(CPoint point) const;
    CZynBaseRibbonElement* FindByOriginal(const CZynBaseRibbonElement* element) const;
    CZynRibbonButton* GetDroppedDown() const;
    void PopTooltip();
    void KillOpenTimer();

    BOOL IsLeftByEscape() const { return m_bBackToKeyTips; }
    BOOL ScrollLines(int lines); // of a gallery or the backstage view; negative: up. FALSE: there is nothing to scroll
    // For each notch of the wheel, at least one
    static int GetWheelLines(short delta);

    // --- Screen readers. Its children are the visible elements, from 1, and the scroll bars.
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL OnSetAccData(long child) override;

    // --- As the bar of a popup menu
    BOOL IsRibbonPanel() const override { return TRUE; }
    BOOL ClosesByOwnerClick() const override;
    CSize GetPopupBarSize(BOOL vertical) override;
    void LayoutButtons() override;
    void DoPaint(CDC* dc) override;
    BOOL OnKey(UINT key) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHandler) override;
    void UpdateElements(CCmdTarget* target, BOOL disableIfNoHandler); // in dialogs, too
    void CloseDelayedSubMenu() override;
    void RestoreDelayedSubMenu() override;

    // --- Set by who opens it
    BOOL m_bDropDown = FALSE;        // a list of items
    BOOL m_bAllItemsAreMenu = FALSE; // and all look like those of menus
    int m_nMinItemWidth = 0;
    CSize m_sizePreferred = CSize(0, 0);
    int m_nMinHeight = 0; // of a gallery's popup, which lies over the gallery
    BOOL m_bQATMenuLook = FALSE;
    BOOL m_bFloaty = FALSE;
    BOOL m_bClosedByKeyboard = FALSE;
    BOOL m_bContextMenuAllowed = TRUE;
    BOOL m_bOpenOnClick = FALSE; // submenus wait for a click

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    virtual void OnScrollTo(int position, BOOL horizontal); // by a scroll bar

    afx_msg int OnCreate(LPCREATESTRUCT cs);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM, LPARAM);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* header, LRESULT* result);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEraseScrollBar(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    CZynRibbonPanel* m_pPanel = nullptr;       // owned
    CZynRibbonCategory* m_pCategory = nullptr; // owned
    CSize m_sizeCategory = CSize(0, 0);
    WeakRef<CZynRibbonBar> m_pRibbonBar; // a command may end it before the menu
    BOOL m_bElementList = FALSE;
    CZynScrollBar m_wndVertScroll;
    CZynScrollBar m_wndHorzScroll;

private:
    enum Timer : UINT_PTR { TimerOpen = 1, TimerClose = 2, TimerRepeat = 3, TimerKeyTips = 4, TimerAccFocus = 20 };

    void GetVisibleElements(CZynRibbonElementArray& elements) const;
    int GetVisibleElementIndex(const CZynBaseRibbonElement* element) const; // -1: not among them
    BOOL HasScrollBars() const { return m_pPanel && (m_pPanel->m_pGallery || IsBackstageView()); }
    void CreateToolTip();
    BOOL ScrollBy(CZynScrollBar& bar, UINT sbCode, UINT pos, BOOL horizontal);
    BOOL MayShowContextMenu() const;
    CFont* SelectFont(CDC& dc) const;
    CSize GetListSize(CDC& dc);
    BOOL IsUnderCursor(const CRect& rect) const;
    CZynBaseAccessibleObject* GetShownPart() const;

    WeakRef<CZynRibbonButton> m_pWaitingToOpen;
    WeakRef<CZynRibbonButton> m_pWaitingToClose;
    WeakRef<CZynBaseRibbonElement> m_pRepeating;
    WeakRef<CZynBaseRibbonElement> m_pDragged; // follows the mouse wherever that goes

    CZynBaseRibbonElement* m_pAccElement = nullptr; // that the mouse was over; only to be compared
    BOOL m_bTracking = FALSE;
    BOOL m_bBackToKeyTips = FALSE; // Escape leads to the letters that it was opened by
    CPoint m_ptOpened = CPoint(-1, -1);
};
