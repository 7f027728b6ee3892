#pragma once
#include "core/WeakRef.h"
#include "platform/platform.h"

class CZynBaseRibbonElement;

// Shows the letters that run an element, beside it and above everything. The ribbon bar owns it.
class CZynRibbonKeyTipWnd : public CWnd
{
public:
    CZynRibbonKeyTipWnd(CZynBaseRibbonElement* element, BOOL menuKeys);
    ~CZynRibbonKeyTipWnd() override;

    BOOL Show(BOOL recompute = FALSE); // FALSE: there is nothing to show
    void Hide();
    CString GetKeys() const;                                         // in capitals
    CZynBaseRibbonElement* GetElement() const { return m_pElement; } // null: it is gone
    BOOL ShowsMenuKeys() const { return m_bMenuKeys; }

protected:
    afx_msg void OnPaint();
    afx_msg void OnDestroy();
    afx_msg int OnMouseActivate(CWnd*, UINT, UINT) { return MA_NOACTIVATE; }
    afx_msg LRESULT OnNcHitTest(CPoint) { return HTTRANSPARENT; } // a click is for the element that it covers
    DECLARE_MESSAGE_MAP()

private:
    CFont* GetTipFont();
    void UpdateMenuShadows();

    WeakRef<CZynBaseRibbonElement> m_pElement;
    BOOL m_bMenuKeys;
    CRect m_rect = CRect(0, 0, 0, 0); // on the screen
};
