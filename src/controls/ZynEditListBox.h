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

    CZynEditListBase();

    void SetStandardButtons(UINT buttons = New | Delete | Up | Down);
    // Without a glyph (-1) it shows its text. The key works while the list has the focus; modifiers are those of
    // accelerators.
    CZynButton* AddButton(int glyph, LPCTSTR toolTip, UINT virtKey = 0, BYTE modifiers = 0, int command = NoCommand,
                          LPCTSTR text = nullptr);

    virtual int AddItem(LPCTSTR text, DWORD_PTR data = 0, int index = -1) = 0;
    virtual BOOL RemoveItem(int index) = 0;
    virtual int GetCount() const = 0;
    virtual void RemoveAllItems() {}
    virtual int GetSelItem() const = 0;
    virtual BOOL SelectItem(int index) = 0;
    virtual CString GetItemText(int index) const = 0;
    virtual void SetItemText(int index, LPCTSTR text) = 0;
    virtual DWORD_PTR GetItemData(int index) const = 0;
    virtual void SetItemData(int index, DWORD_PTR data) = 0;
    virtual BOOL EditItem(int index) = 0;

    virtual void OnClickButton(int button);
    virtual void OnKey(UINT key, BYTE modifiers);
    virtual void OnEndEditLabel(LPCTSTR text); // null: given up
    virtual void OnSelectionChanged() {}
    virtual BOOL OnBeforeRemoveItem(int index) { return TRUE; } // FALSE: it stays
    virtual void OnAfterAddItem(int index) {}
    virtual void OnAfterRenameItem(int index) {}
    virtual void OnAfterMoveItemUp(int index) {}
    virtual void OnAfterMoveItemDown(int index) {}
    virtual void OnBrowse() {} // while an item is renamed
    virtual BOOL CreateNewItem();
    virtual HWND GetListWnd() const = 0;
    virtual CWnd* CreateList() = 0;
    virtual void OnSizeList() = 0;
    virtual void OnDrawCaption(CDC* dc);

    BOOL m_bBrowse = FALSE; // the field of an item has a button
    BOOL m_bVisualManagerStyle;

protected:
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL TranslateKey(UINT key); // TRUE: a button has it
    void EnableButtons(BOOL enable);
    void RecalcLayout();

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnEnable(BOOL enable);
    afx_msg UINT OnGetDlgCode();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVMMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnListScaled(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    BOOL m_bMoving = FALSE; // an item is taken out and put in again

private:
    struct Button {
        std::unique_ptr<CZynButton> window;
        UINT key;
        BYTE modifiers;
        int command;
    };
    void MoveItem(int step);
    CFont* GetCaptionFont();

    std::vector<Button> m_Buttons;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    BOOL m_bNewItem = FALSE; // its first text is being typed
};

class CZynEditListBox : public CZynEditListBase
{
public:
    int AddItem(LPCTSTR text, DWORD_PTR data = 0, int index = -1) override;
    BOOL RemoveItem(int index) override;
    int GetCount() const override { return m_wndList.GetSafeHwnd() ? m_wndList.GetItemCount() : -1; }
    void RemoveAllItems() override { m_wndList.DeleteAllItems(); }
    int GetSelItem() const override { return m_wndList.GetNextItem(-1, LVNI_SELECTED); }
    BOOL SelectItem(int index) override;
    CString GetItemText(int index) const override { return m_wndList.GetItemText(index, 0); }
    void SetItemText(int index, LPCTSTR text) override { m_wndList.SetItemText(index, 0, text); }
    DWORD_PTR GetItemData(int index) const override { return m_wndList.GetItemData(index); }
    void SetItemData(int index, DWORD_PTR data) override { m_wndList.SetItemData(index, data); }
    BOOL EditItem(int index) override;
    HWND GetListWnd() const override { return m_wndList.GetSafeHwnd(); }
    CWnd* CreateList() override;
    void OnSizeList() override;

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    CZynListCtrl m_wndList;
    CZynEditListEdit m_wndEdit;
    CPoint m_ptPress = CPoint(-1, -1); // on the label of the selected item
};
