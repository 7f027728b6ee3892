#pragma once
#include "menus/ZynPopupMenu.h"

class CZynRibbonComboBox;

// The list that drops from a text box. The keyboard stays with its owner; what the user chooses is handed to it, no
// command is sent. Derived lists override OnChooseItem and OnChangeHot. Indexes count texts only, not labels and
// separators.
class CZynDropDownList : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynDropDownList)

public:
    explicit CZynDropDownList(CWnd* pOwner = nullptr);
    explicit CZynDropDownList(CZynRibbonComboBox* pCombo);

    // --- Filled before it opens
    void AddString(LPCTSTR lpszText);
    void AddLabel(LPCTSTR lpszText);
    void AddSeparator();
    void ResetContent();

    void Track(CPoint ptScreen, CWnd* pWndOwner);
    void SetWidth(int nWidth) { m_nWidth = nWidth; } // -1: as wide as its longest text

    int GetCount() const { return GetMenuItemCountOf(m_Menu); } // with labels and separators
    int GetCurSel() const;
    int SetCurSel(int nIndex); // the one before; -1 where there is no such text
    void GetItemText(int nIndex, CString& strText) const;
    int FindItem(int nIndexAfter, LPCTSTR lpszPrefix) const; // -1: none
    int CommandToIndex(UINT nCommand) const;
    void SetHighlightWords(const CStringArray& arWords, COLORREF clrText, COLORREF clrBack); // in this list only

    // --- Its items ask these
    virtual void DrawItem(CDC* pDC, CZynToolbarMenuButton* pItem, BOOL bHighlighted);
    virtual CSize MeasureItem(CDC* pDC, CZynToolbarMenuButton* pItem, int nWidth, int nHeight);

    BOOL PassesOutsideClick() const override { return !m_pCombo; }
    int GetMenuItemHeight() const override;
    BOOL KeepsOwnerFocus() const override;
    void OnChooseItem(UINT nCommand) override {}
    void OnChangeHot(int nHot) override {}

protected:
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    DECLARE_MESSAGE_MAP()

    CWnd* m_pWndOwner = nullptr;
    CZynRibbonComboBox* m_pCombo = nullptr;

private:
    static int GetMenuItemCountOf(const CMenu& menu) { return int(menu.GetMenuItemCount()); }
    int IndexToButton(int nIndex) const; // -1: there is no such text
    void SelectButton(int nButton);
    void Search(TCHAR cKey);

    CMenu m_Menu;
    mutable int m_nCurSel = -1; // while there is no window
    int m_nWidth = -1;
    CString m_strSearch;
    ULONGLONG m_nLastKeyTime = 0;
    mutable int m_nItemHeight = -1;
    CStringArray m_arHighlightWords;
    COLORREF m_clrHighlightText = COLORREF(-1);
    COLORREF m_clrHighlightBack = COLORREF(-1);
    BOOL m_bHasSeparators = FALSE;
};
