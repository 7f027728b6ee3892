#pragma once
// The themed combo box: the system's keyboard, selection and notifications under a face, button and list that the
// visual manager draws. Items may have images, indents and separators; a prompt shows while the text is empty.

#include <memory>
#include <vector>

#include "controls/ZynDropDownListBox.h"
#include "controls/ZynEdit.h"
#include "drawing/ZynImageStrip.h"

class CZynToolbarComboBoxButton;

class CZynComboBox : public CComboBox
{
    DECLARE_DYNCREATE(CZynComboBox)

public:
    struct ItemRecord {
        int m_nImage = -1;
        int m_nIndent = 0;
        BOOL m_bSeparator = FALSE; // a line along its top
    };
    enum { Off = 0, On = 1, AsLibrary = 2 };

    CZynComboBox();
    ~CZynComboBox() override;

    void DrawItem(LPDRAWITEMSTRUCT lpDraw) override;
    void MeasureItem(LPMEASUREITEMSTRUCT lpMeasure) override;

    virtual BOOL OwnsDropDownList();
    virtual int GetItemHeight();
    virtual BOOL RecreateWithStyle(DWORD dwRemove, DWORD dwAdd, UINT nFlags); // CZynListBox::RecreateFlags
    virtual void SetCheck(int nIndex, int nCheck) {}
    virtual int GetCheck(int nIndex) { return 0; }
    virtual void GetCheckedText(CString& strText) {}
    virtual void OnEditTextChanged() {}
    virtual void DoPaint(CDC* pDC, BOOL bPrompt);
    virtual COLORREF DrawItemBackground(CDC* pDC, int nIndex, CRect rect, BOOL bSelected, BOOL bHighlighted);
    virtual void DrawItemContent(CDC* pDC, CRect rect, int nIndex, COLORREF clrText, BOOL bSelected, BOOL bDisabled);
    virtual void DrawItemImage(CDC* pDC, CRect rect, int nIndex, BOOL bDisabled);
    virtual int FindAutoCompleteItem(const CString& strPrefix, CString& strText);
    virtual CSize MeasureItemWidth(CDC* pDC, int nIndex);
    virtual int GetMaxItemWidth();
    virtual DWORD_PTR GetItemData(int nIndex) { return CComboBox::GetItemData(nIndex); }
    virtual void OnRecreated() {}
    virtual BOOL OnDropDownContextMenu(int nIndex, CPoint point) { return FALSE; }
    virtual CEdit* GetEditCtrl() { return &m_wndEdit; }
    virtual void UpdateItemHeight();
    virtual void UpdateMetrics();
    virtual ItemRecord* EnsureItemRecord(int nIndex);
    virtual void DeleteItemRecords();
    virtual CSize GetImageSize();
    virtual void OnItemCheckChanged() {}
    virtual BOOL IsThemedDropDown();

    void SetAutoDroppedWidth(int nMode) { m_nAutoDroppedWidth = nMode; }
    void EnableAutoDroppedWidth() { SetAutoDroppedWidth(On); }
    BOOL IsAutoDroppedWidth() const;
    void AdjustDroppedWidth();
    void SetThemedDropDown(int nMode) { m_nThemedDropDown = nMode; }
    int GetItemImage(int nIndex) const;
    void SetItemImage(int nIndex, int nImage);
    int GetItemIndent(int nIndex) const;
    void SetItemIndent(int nIndex, int nIndent);
    BOOL HasItemSeparator(int nIndex) const;
    void SetItemSeparator(int nIndex, BOOL bSeparator = TRUE);
    void SetCueBanner(const CString& strText, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE);
    void SetSecondPrompt(const CString& strText, COLORREF clr = COLORREF(-1), BOOL bRedraw = TRUE);
    BOOL TranslateItemText(int nIndex, CString& strText);
    CRect GetDropButtonRect() const { return m_rectButton; }

    // Defaults of all combo boxes.
    static inline BOOL m_bAutoDroppedWidthDefault = FALSE;
    static inline int m_nThemedDropDownDefault = AsLibrary; // the theme is asked
    static constexpr int MeasuredItems = 100;               // longer lists are not widened to their items

    // --- Set by the owner
    BOOL m_bVisualManagerStyle; // drawn through the visual manager
    BOOL m_bOnGlass = FALSE;
    BOOL m_bTranslate = FALSE;
    BOOL m_bRestoreSelectionOnCancel = FALSE;
    BOOL m_bSelectExactOnClose = FALSE; // when the list closes, the item that equals the text is selected
    int m_nItemMargin = 0;              // above and below every item
    int m_nImageMargin = 0;
    HIMAGELIST m_hImageList = nullptr;
    CZynImageStrip m_Images;
    CSize m_sizeImage = CSize(0, 0);
    BOOL m_bCheckMode = FALSE;
    BOOL m_bDropDownList = FALSE;                         // only picks; as a toolbar button says
    CZynToolbarComboBoxButton* m_pParentButton = nullptr; // draws and measures the items
    void* m_pButtonData = nullptr;                        // handed back to it
    CString m_strAccName;
    BOOL m_bOnToolBarFace = FALSE; // while a toolbar button has the selected item drawn on its own face

    // --- State, for the list
    BOOL m_bDrawingInList = FALSE;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    void DrawItemText(CDC* pDC, CRect rect, const CString& strText, COLORREF clrText, BOOL bEllipsis = FALSE);
    void DrawItemSeparator(CDC* pDC, CRect rect, int nIndex);
    CFont* GetFaceFont() const;
    void RaiseItemHeight(int nLeast, int nExtra)
    {
        m_nItemHeight = (m_nItemHeight + nExtra > nLeast) ? m_nItemHeight + nExtra : nLeast;
    }
    BOOL IsPrinting() const { return m_bPrinting; }
    BOOL IsOwnerDraw() const { return (GetStyle() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) != 0; }
    DWORD GetKind() const { return GetStyle() & 3; } // CBS_SIMPLE, CBS_DROPDOWN, CBS_DROPDOWNLIST
    void RedrawFrame(UINT nFlags = RDW_ALLCHILDREN);

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSetFocus(CWnd* pOldWnd);
    afx_msg void OnKillFocus(CWnd* pNewWnd);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg BOOL OnDropDown();
    afx_msg BOOL OnCloseUp();
    afx_msg BOOL OnSelEndCancel();
    afx_msg BOOL OnEditUpdate();
    afx_msg BOOL OnSelChange();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAddItem(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDeleteString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnResetContent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSelectString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetCueBanner(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedRedraw(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeLanguage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIsControlActive(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    friend class CZynDropDownListBox;
    struct Face;

    void Initialize();
    void SubclassEdit();
    void SubclassList();
    BOOL HasPrompt() const { return !m_strCueBanner.IsEmpty() || !m_strSecondPrompt.IsEmpty(); }
    BOOL IsTextEmpty();
    BOOL DrawsPrompt(); // itself, for want of an edit
    void RemoveSecondPrompt();
    void ResetWidest();
    void SetHighlighted(BOOL bHighlighted);
    BOOL SelectByTranslatedKey(UINT nChar);
    void PaintBackground(CDC* pDC, const Face& face);
    void PaintPrompt(CDC* pDC, const Face& face);
    BOOL PaintContent(CDC* pDC, const Face& face);
    void PaintBorder(CDC* pDC, const Face& face, BOOL bDrawn);
    void PrintSelectedItem(CDC* pDC);
    void DrawFaceText(CDC* pDC, const CString& strText, CRect rect, COLORREF clr, BOOL bRTL);
    void CopyTo(CZynComboBox& other, UINT nFlags);

    CZynEdit m_wndEdit; // subclasses the combo's own
    CZynDropDownListBox m_wndList;
    BOOL m_bDropped = FALSE;
    CRect m_rectButton = CRect(0, 0, 0, 0);
    BOOL m_bHighlighted = FALSE;
    BOOL m_bCaptured = FALSE;
    CString m_strCueBanner;
    COLORREF m_clrCueBanner = COLORREF(-1);
    CString m_strSecondPrompt;
    COLORREF m_clrSecondPrompt = COLORREF(-1);
    BOOL m_bPrinting = FALSE;
    int m_nItemHeight = -1;
    int m_nTextMargin = 2;
    CString m_strSavedText; // in check mode, over a change of the selection
    BOOL m_bTextsTranslated = FALSE;
    int m_nSelectionAtDrop = -1;
    int m_nWidestItem = -1;
    int m_nAutoDroppedWidth = AsLibrary;
    int m_nThemedDropDown = AsLibrary;
    int m_nInitialDroppedWidth = 0;
    BOOL m_bMeasuring = FALSE;
    std::vector<std::unique_ptr<ItemRecord>> m_arRecords; // by item; null where an item has nothing of its own
};
