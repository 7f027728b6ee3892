#pragma once
// The menu of a header's filter button: the owner's own items, and below them the column's values to choose from.

#include <map>
#include <memory>
#include <set>

#include "controls/ZynCheckListBox.h"
#include "controls/ZynEdit.h"
#include "core/WeakRef.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialog.h"
#include "menus/ZynPopupMenu.h"

class CZynGridCtrl;
class CZynGridRow;

struct CZynGridFilterParams : WeakTarget {
    int m_nColumn = -1;
    CString m_strFilter; // the owner's
    BOOL m_bAll = TRUE;
    CStringList m_lstValues; // that are shown, unless all are

    void UpdateLookup();
    BOOL Accepts(const CString& value) const;

private:
    std::set<CString> m_lookup; // the same, for a layout of many rows
};

class CZynGridFilterParamsMap
{
public:
    CZynGridFilterParams* GetParams(int column) const; // null: none yet
    CZynGridFilterParams* SetParams(int column, std::unique_ptr<CZynGridFilterParams> params = nullptr); // null: new
    void RemoveParams(int column) { m_params.erase(column); }
    void ShiftColumns(int insertedColumn);
    void RemoveAll() { m_params.clear(); }
    const std::map<int, std::unique_ptr<CZynGridFilterParams>>& GetAll() const { return m_params; }

private:
    std::map<int, std::unique_ptr<CZynGridFilterParams>> m_params;
};

class CZynGridFilterParamsProvider : public CObject
{
public:
    virtual CZynGridFilterParams* GetColumnParams(int column);
    virtual BOOL FilterRow(CZynGridRow* row, const CZynGridFilterParams* params); // TRUE hides it

    CZynGridFilterParamsMap m_map;
    BOOL m_bSingleColumn = FALSE; // one column's choice takes the others' place
};

class CZynBaseFilterPopupMenu;

class CZynFilterListDialog : public CZynDialog
{
public:
    CZynFilterListDialog(UINT command, const CStringList* values, CWnd* parent = nullptr);

    UINT m_nCommand;
    CZynBaseFilterPopupMenu* m_pPopup = nullptr;

    enum Entry { SelectAll = 0 }; // before the values
    void FocusSearch() { m_wndSearch.SetFocus(); }
    CSize GetWantedSize();

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;

    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnChangeSearch();
    afx_msg void OnChangeCheck();
    DECLARE_MESSAGE_MAP()

private:
    void FillList();
    void UpdateOK();
    void FocusPopup(UINT key);

    CStringList m_values;
    CString m_strSearch;
    // As close as a menu's items, whatever room a theme gives to the lists of dialogs.
    class List : public CZynCheckListBox
    {
        int CalcItemHeight() override
        {
            const CZynValueScope dense(m_bVisualManagerStyle, FALSE);
            return CZynCheckListBox::CalcItemHeight();
        }
    };

    CZynEdit m_wndSearch;
    List m_wndList;
};

class CZynBaseFilterPopupMenu : public CZynPopupMenu
{
public:
    CZynBaseFilterPopupMenu(UINT command, const CStringList* values);

    virtual BOOL IsAllSelected() = 0;
    virtual void SetAllSelected(BOOL all) = 0;
    virtual BOOL IsValueChecked(LPCTSTR value) = 0;
    virtual void AddCheckedValue(LPCTSTR value) = 0;
    virtual void SendCommand(CWnd* target, UINT command);

    BOOL Create(CWnd* window, int x, int y, HMENU menu, BOOL locked = FALSE, BOOL ownMessage = FALSE) override;
    CZynPopupMenuBar* GetMenuBar() override { return &m_wndItems; }
    void RecalcLayout(BOOL notify = TRUE) override;
    BOOL DestroyWindow() override;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnKeyDown(UINT key, UINT repeat, UINT flags);
    DECLARE_MESSAGE_MAP()

    CZynFilterListDialog m_dialog;

private:
    // Keeps room for the dialog, below its items and right of their images.
    class Items : public CZynPopupMenuBar
    {
    public:
        CSize GetPopupBarSize(BOOL vertical) override;
        int GetDialogLeft() const { return GetCount() ? GetGutterWidth() : 0; }

        int m_nHeight = 0; // of the items alone
        CSize m_sizeDialog = CSize(0, 0);
    };

    Items m_wndItems;
    HWND m_hwndFocus = nullptr; // gets the focus back
};

class CZynGridFilterPopupMenu : public CZynBaseFilterPopupMenu
{
public:
    CZynGridFilterPopupMenu(UINT command, const CStringList* values, CZynGridFilterParams* params, CZynGridCtrl* grid);

    BOOL IsOf(HWND grid) const { return m_hwndGrid == grid; }
    BOOL IsAllSelected() override;
    void SetAllSelected(BOOL all) override;
    BOOL IsValueChecked(LPCTSTR value) override;
    void AddCheckedValue(LPCTSTR value) override;
    void SendCommand(CWnd* target, UINT command) override;

private:
    WeakRef<CZynGridFilterParams> m_pParams; // the grid may drop its choices while the menu is open
    HWND m_hwndGrid = nullptr;
};
