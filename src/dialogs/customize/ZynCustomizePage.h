#pragma once
// The commands of the program, by category. They are dragged onto toolbars and into menus.

#include "controls/ZynListBox.h"
#include "dialogs/customize/CustomizePageBase.h"

class CZynToolbarButton;

// Shows commands as they look in menus. Item data are their buttons.
class CZynCommandsListBox : public CZynListBox
{
    DECLARE_DYNAMIC(CZynCommandsListBox)

public:
    ~CZynCommandsListBox() override;

    CZynToolbarButton* GetButton(int nItem);
    int CalcItemHeight() override;
    BOOL OnCustomDrawItem(CDC* pDC, int nIndex, CRect rect, CRect rectPin, BOOL bHot, BOOL bSelected,
                          BOOL bAlternate) override;
    void FillBackground(CDC* pDC, CRect rect, COLORREF& clrText) override;

protected:
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void DragCommand(int nItem, const CRect& rectItem);

    CPoint m_ptPress = CPoint(-1, -1); // on the selected item
    HCURSOR m_hcurDrag = nullptr;
};

class CZynCustomizePage : public CCustomizePageBase
{
    DECLARE_DYNAMIC(CZynCustomizePage)

public:
    CZynCustomizePage();

    CZynToolbarButton* GetSelectedButton() const { return m_pSelected; }

protected:
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* pDX) override;

    afx_msg void OnSelectCategory();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    CZynListBox m_wndCategories;
    CZynCommandsListBox m_wndCommands;
    CString m_strDescription;
    CZynToolbarButton* m_pSelected = nullptr; // the catalogue's
};
