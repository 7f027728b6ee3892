#pragma once
#include "ribbon/ZynRibbonButton.h"

// Stands in the caption above the tabs of a context, such as the tools for a selected picture.
class CZynRibbonContextCaption : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonContextCaption)

public:
    CZynRibbonContextCaption() = default;
    CZynRibbonContextCaption(LPCTSTR name, UINT contextID, int color);

    int GetVisibleTabCount() const;
    void CollectTabs(CZynRibbonElementArray& tabs) const;
    int GetIndexInParent() const; // among the children that screen readers see; -1: not there

    void OnDraw(CDC* dc) override;
    BOOL ReplaceShortcutText(CString& text, BOOL description = FALSE, BOOL accessible = FALSE) override;
    BOOL OnMouseButtonUp(CPoint point) override;

    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    UINT m_nContextID = 0;
    int m_nContextColor = 0;  // an index of the theme
    int m_nLastTabRight = -1; // where its last tab ends; -1 when one of them was narrowed
};
