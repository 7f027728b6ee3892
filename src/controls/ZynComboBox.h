#pragma once
// The themed combo box: the system's keyboard, selection and notifications under a face, button and list that the
// visual manager draws. Items may have images, indents and separators; a prompt shows while the text is empty.

#include <memory>
#include <vector>

#include "controls/ZynControlLook.h"
#include "controls/ZynDropDownListBox.h"
#include "controls/ZynEdit.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynToolbarComboBoxButton;

class CZynComboBox : public CComboBox, public CZynControlLook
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

    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    void MeasureItem(LPMEASUREITEMSTRUCT measure) override;

    virtual BOOL OwnsDropDownList();
    virtual int GetItemHeight();
    virtual BOOL RecreateWithStyle(DWORD remove, DWORD add, UINT flags); // CZynListBox::RecreateFlags
    virtual void SetCheck(int index, int check) {}
    virtual int GetCheck(int index) { return 0; }
    virtual void GetCheckedText(CString& text) {}
    virtual void OnEditTextChanged() {}
    virtual void DoPaint(CDC* dc, BOOL prompt);
    virtual COLORREF DrawItemBackground(CDC* dc, int index, CRect rect, BOOL selected, BOOL highlighted);
    virtual void DrawItemContent(CDC* dc, CRect rect, int index, COLORREF textColor, BOOL selected, BOOL disabled);
    virtual void DrawItemImage(CDC* dc, CRect rect, int index, BOOL disabled);
    virtual int FindAutoCompleteItem(const CString& prefix, CString& text);
    virtual CSize MeasureItemWidth(CDC* dc, int index);
    virtual int GetMaxItemWidth();
    virtual DWORD_PTR GetItemData(int index) { return CComboBox::GetItemData(index); }
    virtual void OnRecreated() {}
    virtual BOOL OnDropDownContextMenu(int index, CPoint point) { return FALSE; }
    virtual CEdit* GetEditCtrl() { return &m_wndEdit; }
    virtual void UpdateItemHeight();
    virtual void UpdateMetrics();
    virtual ItemRecord* EnsureItemRecord(int index);
    virtual void DeleteItemRecords();
    virtual CSize GetImageSize();
    virtual void OnItemCheckChanged() {}
    virtual BOOL IsThemedDropDown();

    void SetAutoDroppedWidth(int mode) { m_nAutoDroppedWidth = mode; }
    void EnableAutoDroppedWidth() { SetAutoDroppedWidth(On); }
    BOOL IsAutoDroppedWidth() const;
    void AdjustDroppedWidth();
    void SetThemedDropDown(int mode) { m_nThemedDropDown = mode; }
    int GetItemImage(int index) const;
    void SetItemImage(int index, int image);
    int GetItemIndent(int index) const;
    void SetItemIndent(int index, int indent);
    BOOL HasItemSeparator(int index) const;
    void SetItemSeparator(int index, BOOL separator = TRUE);
    void SetCueBanner(const CString& text, COLORREF clr = NoColor, BOOL redraw = TRUE);
    void SetSecondPrompt(const CString& text, COLORREF clr = NoColor, BOOL redraw = TRUE);
    BOOL TranslateItemText(int index, CString& text);
    CRect GetDropButtonRect() const { return m_rectButton; }

    // Defaults of all combo boxes.
    static inline BOOL m_bAutoDroppedWidthDefault = FALSE;
    static inline int m_nThemedDropDownDefault = AsLibrary; // the theme is asked
    static constexpr int MeasuredItems = 100;               // longer lists are not widened to their items

    // --- Set by the owner
    BOOL m_bTranslate = FALSE;
    BOOL m_bRestoreSelectionOnCancel = FALSE;
    BOOL m_bSelectExactOnClose = FALSE; // what is typed is completed from the list, and selected there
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
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnLookChanged(LookChange change) override;

    void DrawItemText(CDC* dc, CRect rect, const CString& text, COLORREF textColor, BOOL ellipsis = FALSE);
    void DrawItemSeparator(CDC* dc, CRect rect, int index);
    CFont* GetFaceFont() const;
    void RaiseItemHeight(int least, int extra)
    {
        m_nItemHeight = (m_nItemHeight + extra > least) ? m_nItemHeight + extra : least;
    }
    BOOL IsPrinting() const { return m_bPrinting; }
    BOOL IsOwnerDraw() const { return (GetStyle() & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE)) != 0; }
    DWORD GetKind() const { return GetStyle() & 3; } // CBS_SIMPLE, CBS_DROPDOWN, CBS_DROPDOWNLIST
    void RedrawFrame(UINT flags = RDW_ALLCHILDREN);

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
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
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeLanguage(WPARAM wParam, LPARAM lParam);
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
    void SetHighlighted(BOOL highlighted);
    BOOL SelectByTranslatedKey(UINT character);
    void PaintBackground(CDC* dc, const Face& face);
    void PaintPrompt(CDC* dc, const Face& face);
    BOOL PaintContent(CDC* dc, const Face& face);
    void PaintBorder(CDC* dc, const Face& face, BOOL drawn);
    void PrintSelectedItem(CDC* dc);
    void DrawFaceText(CDC* dc, const CString& text, CRect rect, COLORREF clr, BOOL rtl);
    void CopyTo(CZynComboBox& other, UINT flags);

    CZynEdit m_wndEdit; // subclasses the combo's own
    CZynDropDownListBox m_wndList;
    BOOL m_bDropped = FALSE;
    CRect m_rectButton = CRect(0, 0, 0, 0);
    BOOL m_bHighlighted = FALSE;
    BOOL m_bCaptured = FALSE;
    CString m_strCueBanner;
    COLORREF m_clrCueBanner = NoColor;
    CString m_strSecondPrompt;
    COLORREF m_clrSecondPrompt = NoColor;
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
