#pragma once
// The content of every popup of the ribbon: elements in place of menu items, laid out by a panel.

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
    virtual void NotifyHighlightToMenu(CZynBaseRibbonElement* element) {}
    virtual int GetVisibleElementCount() const; // as screen readers count them
    CZynBaseRibbonElement* HitTestElement(CPoint point) const;
    CZynBaseRibbonElement* FindByOriginal(const CZynBaseRibbonElement* element) const;
    CZynRibbonButton* GetDroppedDown() const;
    void PopTooltip();
    void KillOpenTimer();

    // --- As the bar of a popup menu
    BOOL IsRibbonPanel() const override { return TRUE; }
    BOOL ClosesByOwnerClick() const override;
    CSize GetPopupBarSize(BOOL vertical) override;
    void LayoutButtons() override;
    void DoPaint(CDC* dc) override;
    BOOL OnKey(UINT key) override;
    void CloseDelayedSubMenu() override;
    void RestoreDelayedSubMenu() override;

    // --- Set by who opens it
    BOOL m_bDropDown = FALSE;        // a list of items
    BOOL m_bAllItemsAreMenu = FALSE; // and all look like those of menus
    int m_nMinItemWidth = 0;
    CSize m_sizePreferred = CSize(0, 0);
    BOOL m_bQATMenuLook = FALSE;
    BOOL m_bFloaty = FALSE;
    BOOL m_bClosedByKeyboard = FALSE;
    BOOL m_bContextMenuAllowed = TRUE;
    BOOL m_bOpenOnClick = FALSE; // submenus wait for a click

protected:
    afx_msg int OnCreate(LPCREATESTRUCT cs);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg LRESULT OnMouseLeave(WPARAM, LPARAM);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnDestroy();
    DECLARE_MESSAGE_MAP()

    CZynRibbonPanel* m_pPanel = nullptr;       // owned
    CZynRibbonCategory* m_pCategory = nullptr; // owned
    CSize m_sizeCategory = CSize(0, 0);
    WeakRef<CZynRibbonPanel> m_pSourcePanel;
    CZynRibbonBar* m_pRibbonBar = nullptr;
    BOOL m_bElementList = FALSE;

private:
    enum Timer : UINT_PTR { TimerOpen = 1, TimerClose = 2, TimerRepeat = 3, TimerKeyTips = 4 };

    void GetVisibleElements(CZynRibbonElementArray& elements) const;
    CFont* SelectFont(CDC& dc) const;
    CSize GetListSize(CDC& dc);
    BOOL IsUnderCursor(const CRect& rect) const;

    WeakRef<CZynRibbonButton> m_pWaitingToOpen;
    WeakRef<CZynRibbonButton> m_pWaitingToClose;
    WeakRef<CZynBaseRibbonElement> m_pRepeating;
    CZynBaseAccessibleObject* GetShownPart() const;

    BOOL m_bTracking = FALSE;
    BOOL m_bBackToKeyTips = FALSE; // Escape leads to the letters that it was opened by
    CPoint m_ptOpened = CPoint(-1, -1);
};
