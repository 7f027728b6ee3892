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
    explicit CZynDropDownList(CWnd* owner = nullptr);
    explicit CZynDropDownList(CZynRibbonComboBox* combo);

    // --- Filled before it opens
    void AddString(LPCTSTR text);
    void AddLabel(LPCTSTR text);
    void AddSeparator();
    void ResetContent();

    void Track(CPoint screenPoint, CWnd* wndOwner);
    void SetWidth(int width) { m_nWidth = width; } // -1: as wide as its longest text

    int GetCount() const { return GetMenuItemCountOf(m_Menu); } // with labels and separators
    int GetCurSel() const;
    int SetCurSel(int index); // the one before; -1 where there is no such text
    void GetItemText(int index, CString& text) const;
    int FindItem(int indexAfter, LPCTSTR prefix) const; // -1: none
    int CommandToIndex(UINT command) const;
    void SetHighlightWords(const CStringArray& words, COLORREF textColor, COLORREF backColor); // in this list only

    // --- Its items ask these
    virtual void DrawItem(CDC* dc, CZynToolbarMenuButton* item, BOOL highlighted);
    virtual CSize MeasureItem(CDC* dc, CZynToolbarMenuButton* item, int width, int height);

    BOOL PassesOutsideClick() const override { return !m_pCombo; }
    int GetMenuItemHeight() const override;
    BOOL KeepsOwnerFocus() const override;
    void OnChooseItem(UINT command) override {}
    void OnChangeHot(int hot) override {}

protected:
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()

    CWnd* m_pWndOwner = nullptr;
    CZynRibbonComboBox* m_pCombo = nullptr;

private:
    static int GetMenuItemCountOf(const CMenu& menu) { return int(menu.GetMenuItemCount()); }
    static UINT IndexToCommand(int index);
    int IndexToButton(int index) const; // -1: there is no such text
    void SelectButton(int button);
    void Search(TCHAR key);

    CMenu m_Menu;
    int m_nTexts = 0;
    mutable int m_nCurSel = -1; // while there is no window
    int m_nWidth = -1;
    CString m_strSearch;
    ULONGLONG m_nLastKeyTime = 0;
    mutable int m_nItemHeight = -1;
    CStringArray m_arHighlightWords;
    COLORREF m_clrHighlightText = NoColor;
    COLORREF m_clrHighlightBack = NoColor;
    BOOL m_bHasSeparators = FALSE;
};
