#pragma once
// A combo box on a toolbar. In the flat look the combo itself stays hidden: the button paints its face, drops its list,
// and brings an edit of its own where the user may type.

#include <functional>
#include <memory>
#include <vector>

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynEdit.h"
#include "drawing/NoColor.h"

class CZynComboBox;
class CZynToolBar;
class CZynToolbarComboBoxButton;

// The edit of a flat combo.
class CZynComboEdit : public CZynEdit
{
public:
    explicit CZynComboEdit(CZynToolbarComboBoxButton& button) : m_button(button) {}

protected:
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnChange();
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    BOOL HandleKey(const MSG& msg);

    CZynToolbarComboBoxButton& m_button;
    BOOL m_bTracked = FALSE;
};

class CZynToolbarComboBoxButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarComboBoxButton)

public:
    CZynToolbarComboBoxButton();
    CZynToolbarComboBoxButton(UINT id, int image, DWORD style = CBS_DROPDOWNLIST, int width = 0);
    ~CZynToolbarComboBoxButton() override;

    // --- Items. They live in the button, and in the combo as long as there is one.
    virtual INT_PTR AddItem(LPCTSTR item, DWORD_PTR data = 0); // only once; answers the last index
    virtual INT_PTR AddSortedItem(LPCTSTR item, DWORD_PTR data = 0);
    virtual void OnItemsLoaded() {}
    virtual void OnRemoveAllItems() {}
    virtual int CompareItems(LPCTSTR item1, LPCTSTR item2);
    BOOL SelectItem(int index, BOOL notify = TRUE);
    BOOL SelectItem(LPCTSTR text);
    int FindItem(LPCTSTR text) const;
    LPCTSTR GetItem(int index = -1) const; // -1: the selected one; null: none
    DWORD_PTR GetItemData(int index = -1) const;
    void SetItemData(int index, DWORD_PTR data);
    int GetCurSel() const { return m_iSelIndex; }
    void RemoveAllItems();
    INT_PTR GetCount() const { return INT_PTR(m_arItems.size()); }
    void SetText(LPCTSTR text);
    const CString& GetCurrentText() const { return m_strEdit; }

    // --- Windows
    virtual CComboBox* CreateCombo(CWnd* wndParent, const CRect& rect);
    virtual CZynEdit* CreateEdit(CWnd* wndParent, const CRect& rect, DWORD editStyle);
    virtual CZynEdit* GetEditCtrl() const { return m_pWndEdit.get(); }
    CComboBox* GetComboBox() const { return m_pWndCombo.get(); }
    CZynToolBar* GetParentToolBar() const;
    int GetComboHeight();

    virtual CString GetPrompt() const { return m_strPrompt; }
    void SetPrompt(const CString& prompt, COLORREF clr = NoColor);
    COLORREF GetPromptColor() const { return m_clrPrompt; }

    // Both answer FALSE to leave it to the combo; asked only with m_bOwnerDraw.
    virtual BOOL OnDrawDropDownItem(CDC* dc, CRect rect, int item, BOOL selected, BOOL disabled, void* data)
    {
        return FALSE;
    }
    virtual BOOL OnMeasureDropDownItem(CDC* dc, int item, CSize& size, void* data) { return FALSE; }

    // --- As other buttons do
    void Serialize(CArchive& ar) override;
    COleVariant GetValue() const override;
    void CopyFrom(const CZynToolbarButton& src) override;
    void CopyFromSameCommand() override;
    void SetStyle(UINT style) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnMove() override;
    void OnSize(int size) override;
    void OnShow(BOOL show) override;
    BOOL CanBeStretched() const override { return m_bHorz; }
    BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customizeMode = FALSE,
                BOOL highlight = FALSE, BOOL drawBorder = TRUE, BOOL grayDisabledButtons = TRUE) override;
    int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected) override;
    HBRUSH OnCtlColor(CDC* dc, UINT ctlColor) override;
    void RedrawHostedWindow() override;
    LRESULT SetOnGlass(BOOL on) override;
    BOOL OnClick(CWnd* window, BOOL delay = TRUE) override;
    void OnCancelMode() override;
    BOOL NotifyCommand(int notifyCode) override;
    int GetChoiceCode() const override { return CBN_SELENDOK; }
    BOOL IsListDroppedDown() const override;
    void OnChangeParentWnd(CWnd* wndParent) override;
    HWND GetHwnd() const override { return AfxGetSafeHwnd(m_pWndCombo.get()); }
    void EnableWindow(BOOL enable = TRUE) override;
    BOOL IsWindowVisible() const override;
    BOOL IsWindowHidden() const override;
    BOOL IsOwnerOf(HWND hwnd) const override;
    BOOL HasFocus() const override;
    void TakeFocus() override;
    void ReleaseFocus() override;
    void OnGlobalFontsChanged() override;
    BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    IAccessible* GetAccessibleObject() override;
    BOOL ExportToMenuButton(CZynToolbarMenuButton& menuButton) const override;
    void SaveToXML(CZynXmlElement& element) override;
    void SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element) override;
    void LoadFromXML(const CZynXmlElement& element) override;
    void LoadChildFromXML(const CZynXmlElement& child) override;
    CString GetXMLText() const override;
    BOOL HasContentDialog() const override { return TRUE; }
    CSize GetContentSize() override;
    CWnd* CreateContentControl(CWnd* dialog, const CRect& rect) override;
    BOOL ApplyContentResult(CWnd* control) override;
    void OnContentControlCreated() override;

    // --- For all of them, set before they are made
    static inline BOOL m_bFlat = TRUE;           // the button paints the face
    static inline BOOL m_bOwnerDrawnList = TRUE; // the list is drawn by the theme
    static inline BOOL m_bCenterVertically = FALSE;
    static inline BOOL m_bRowHeight = FALSE; // as high as the toolbar's buttons

    // --- Set by the owner
    DWORD m_dwStyle = WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_NOINTEGRALHEIGHT | CBS_DROPDOWNLIST;
    int m_nDropDownHeight;
    UINT m_uiMenuResID = 0;            // its first popup is the edit's context menu
    int m_nSelectionBarInDropDown = 2; // 0 off, 1 on, 2 as the combo boxes' default
    int m_nDropDownAutoWidth = 1;
    CFont* m_pFont = nullptr; // null: the toolbar's
    int m_nEditTextHeight = -1;
    BOOL m_bOwnerDraw = FALSE; // the button draws and measures items

protected:
    friend class CZynComboEdit;

    struct Item {
        CString m_strText;
        DWORD_PTR m_dwData; // in streams only 32 bits of it
    };

    virtual void AdjustRect();
    BOOL PrepareCombo(CZynComboBox& combo, CWnd* wndParent, const CRect& rect);
    void FillComboList(CComboBox& combo);
    void SetHotEdit(BOOL hot);
    int GetWidth() const { return m_iWidth; }
    void SetWidth(int width) { m_iWidth = width; }

private:
    BOOL IsEditable() const { return (m_dwStyle & CBS_DROPDOWNLIST) == CBS_DROPDOWN; }
    BOOL IsDisabledNow() const { return IsCustomizing() || IsDisabled(); }
    int ScaleByParent(int value) const;
    CFont* GetFont() const;
    void DestroyWindows();
    void HideWindows();
    void ShowCombo(BOOL show);
    void ShowEdit(BOOL show);
    void RedrawCombo();
    void ReadItemsFromCombo();
    void SetEditText(const CString& text);
    void ForEachTwin(const std::function<void(CZynToolbarComboBoxButton&)>& call);
    BOOL InsertItem(LPCTSTR item, DWORD_PTR data, int index);
    static CString GetOwnText(const CZynXmlElement& element);
    void GiveFocusBack();
    BOOL OnEditChanged();
    BOOL OnItemChosen();
    void DrawFace(CDC* dc, BOOL disabled, BOOL highlight);
    void DrawSelectedItem(CDC* dc, CRect rect, BOOL disabled, BOOL highlight, BOOL dropped);

    std::unique_ptr<CComboBox> m_pWndCombo;
    std::unique_ptr<CZynEdit> m_pWndEdit; // of an editable flat combo
    std::vector<Item> m_arItems;
    int m_iWidth;
    int m_iSelIndex = -1;
    CString m_strEdit; // of the selected item, or typed
    CRect m_rectCombo = CRect(0, 0, 0, 0);
    CRect m_rectButton = CRect(0, 0, 0, 0);
    BOOL m_bEditHot = FALSE;
    HWND m_hwndFocusBefore = nullptr; // while the list is open
    CString m_strPrompt;
    COLORREF m_clrPrompt = NoColor;
    BOOL m_bInDpiChange = FALSE;
    BOOL m_bDpiChanged = FALSE;
    BOOL m_bTakingOver = FALSE; // what its content dialog chose
};
