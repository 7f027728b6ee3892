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

    CZynToolbarButton* GetButton(int item);
    int CalcItemHeight() override;
    BOOL OnCustomDrawItem(CDC* dc, int index, CRect rect, CRect pinRect, BOOL hot, BOOL selected,
                          BOOL alternate) override;
    void FillBackground(CDC* dc, CRect rect, COLORREF& textColor) override;

protected:
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    void DragCommand(int item, const CRect& itemRect);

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
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnSelectCategory();
    afx_msg void OnSelectCommand();
    DECLARE_MESSAGE_MAP()

private:
    CZynListBox m_wndCategories;
    CZynCommandsListBox m_wndCommands;
    CString m_strDescription;
    CZynToolbarButton* m_pSelected = nullptr; // the catalogue's
};
