#pragma once
// A list of texts that the user edits: buttons in its caption add an item, delete it and move it, and items are renamed
// in place. Derived lists override what happens then.

#include <memory>
#include <vector>

#include "controls/ZynButton.h"
#include "controls/ZynEdit.h"
#include "controls/ZynListCtrl.h"

class CZynEditListBase;

// Over the item that is being renamed.
class CZynEditListEdit : public CZynEdit
{
public:
    void OnBrowse() override;

    CZynEditListBase* m_pOwner = nullptr;
};

class CZynEditListBase : public CStatic
{
public:
    enum StandardButton { New = 1, Delete = 2, Up = 4, Down = 8 };
    enum Command { NoCommand = 0, NewCommand = -11, DeleteCommand = -12, UpCommand = -13, DownCommand = -14 };

    void SetStandardButtons(UINT nButtons = New | Delete | Up | Down);
    // Without a glyph (-1) it shows its text. The key works while the list has the focus; modifiers are those of
    // accelerators.
    CZynButton* AddButton(int nGlyph, LPCTSTR lpszToolTip, UINT nKey = 0, BYTE nModifiers = 0, int nCommand = NoCommand,
                          LPCTSTR lpszText = nullptr);

    virtual int AddItem(LPCTSTR lpszText, DWORD_PTR dwData = 0, int nIndex = -1) = 0;
    virtual BOOL RemoveItem(int nIndex) = 0;
    virtual int GetCount() const = 0;
    virtual void RemoveAllItems() {}
    virtual int GetSelItem() const = 0;
    virtual BOOL SelectItem(int nIndex) = 0;
    virtual CString GetItemText(int nIndex) const = 0;
    virtual void SetItemText(int nIndex, LPCTSTR lpszText) = 0;
    virtual DWORD_PTR GetItemData(int nIndex) const = 0;
    virtual void SetItemData(int nIndex, DWORD_PTR dwData) = 0;
    virtual BOOL EditItem(int nIndex) = 0;

    virtual void OnClickButton(int nButton);
    virtual void OnKey(UINT nKey, BYTE nModifiers);
    virtual void OnEndEditLabel(LPCTSTR lpszText); // null: given up
    virtual void OnSelectionChanged() {}
    virtual BOOL OnBeforeRemoveItem(int nIndex) { return TRUE; } // FALSE: it stays
    virtual void OnAfterAddItem(int nIndex) {}
    virtual void OnAfterRenameItem(int nIndex) {}
    virtual void OnAfterMoveItemUp(int nIndex) {}
    virtual void OnAfterMoveItemDown(int nIndex) {}
    virtual void OnBrowse() {} // while an item is renamed
    virtual BOOL CreateNewItem();
    virtual HWND GetListWnd() const = 0;
    virtual CWnd* CreateList() = 0;
    virtual void OnSizeList() = 0;
    virtual void OnDrawCaption(CDC* pDC);

    BOOL m_bBrowse = FALSE; // the field of an item has a button
    BOOL m_bVisualManagerStyle = FALSE;

protected:
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL TranslateKey(UINT nKey); // TRUE: a button has it
    void EnableButtons(BOOL bEnable);
    void RecalcLayout();

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg UINT OnGetDlgCode();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    BOOL m_bMoving = FALSE; // an item is taken out and put in again

private:
    struct Button {
        std::unique_ptr<CZynButton> window;
        UINT key;
        BYTE modifiers;
        int command;
    };
    void MoveItem(int nStep);
    CFont* GetCaptionFont();

    std::vector<Button> m_Buttons;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    BOOL m_bNewItem = FALSE; // its first text is being typed
};

class CZynEditListBox : public CZynEditListBase
{
public:
    int AddItem(LPCTSTR lpszText, DWORD_PTR dwData = 0, int nIndex = -1) override;
    BOOL RemoveItem(int nIndex) override;
    int GetCount() const override { return m_wndList.GetSafeHwnd() ? m_wndList.GetItemCount() : -1; }
    void RemoveAllItems() override { m_wndList.DeleteAllItems(); }
    int GetSelItem() const override { return m_wndList.GetNextItem(-1, LVNI_SELECTED); }
    BOOL SelectItem(int nIndex) override;
    CString GetItemText(int nIndex) const override { return m_wndList.GetItemText(nIndex, 0); }
    void SetItemText(int nIndex, LPCTSTR lpszText) override { m_wndList.SetItemText(nIndex, 0, lpszText); }
    DWORD_PTR GetItemData(int nIndex) const override { return m_wndList.GetItemData(nIndex); }
    void SetItemData(int nIndex, DWORD_PTR dwData) override { m_wndList.SetItemData(nIndex, dwData); }
    BOOL EditItem(int nIndex) override;
    HWND GetListWnd() const override { return m_wndList.GetSafeHwnd(); }
    CWnd* CreateList() override;
    void OnSizeList() override;

protected:
    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* pResult) override;

private:
    CZynListCtrl m_wndList;
    CZynEditListEdit m_wndEdit;
    CPoint m_ptPress = CPoint(-1, -1); // on the label of the selected item
};
