#pragma once
// The themed list box. With an owner-draw style its items may have images, descriptions, pins, badges, colour bars and
// tooltips, and stand in groups under captions; without one it only has the border and the scroll bars of the theme.

#include <vector>

#include "controls/ZynNcScrollBars.h"
#include "drawing/ZynImageStrip.h"

class CToolTipCtrl;

// What the list box knows of an item; the application's own item data lives inside.
struct CZynListBoxItemData {
    CZynListBoxItemData() = default;
    CZynListBoxItemData(const CZynListBoxItemData& other); // with copies of the icons
    CZynListBoxItemData& operator=(const CZynListBoxItemData&) = delete;
    ~CZynListBoxItemData();

    void DestroyIcons();

    int m_nCheck = 0; // 0 clear, 1 set, 2 indeterminate
    DWORD_PTR m_dwData = 0;
    CString m_strDescription;
    BOOL m_bIsPinned = FALSE;
    BOOL m_bIsEnabled = TRUE;
    int m_nImageIndex = -1;
    HICON m_hIcon = nullptr;
    HICON m_hIconDisabled = nullptr; // its grey copy, made when it is needed
    CString m_strToolTip;
    CString m_strToolTipDescription;
    CString m_strAutoToolTip; // the text, while it is cut off
    COLORREF m_clrBar = COLORREF(-1);
    BOOL m_bIsCheckEnabled = TRUE;
    int m_nIndent = 0;
    BOOL m_bIsRadio = FALSE;
    int m_nBadgeNumber = 0; // 0: none
    COLORREF m_clrBadge = 0xFF000000;
    BOOL m_bIsCaption = FALSE; // one without text is a separator
};

class CZynListBox : public CListBox
{
    DECLARE_DYNCREATE(CZynListBox)

public:
    enum RecreateFlags : UINT { KeepFocus = 1, CopyItems = 2, CopyItemData = 4, CopySelection = 8 };

    CZynListBox();
    ~CZynListBox() override;

    void DrawItem(LPDRAWITEMSTRUCT) override {} // the whole list is painted at once
    void MeasureItem(LPMEASUREITEMSTRUCT lpMeasure) override;
    void DeleteItem(LPDELETEITEMSTRUCT lpDelete) override;

    virtual BOOL IsBackstageMode() { return m_bBackstageMode && m_bPropertySheetList; }
    virtual BOOL ShowToolTipTextAsIs() { return FALSE; }
    virtual int GetCheck(int nIndex) { return 0; }
    virtual BOOL IsCheckEnabled(int nIndex) { return TRUE; }
    virtual BOOL IsRadioItem(int nIndex) { return FALSE; }
    virtual int GetColorBarWidth();
    // Changes styles that a list box can't change while it exists, by making another window.
    virtual BOOL RecreateWithStyle(DWORD dwRemove, DWORD dwAdd, UINT nFlags);
    virtual void OnClickPin(int nIndex);
    virtual void OnClickItem(int nIndex) {}
    virtual BOOL OnReturnKey() { return FALSE; } // TRUE swallows the key
    virtual int CalcItemHeight();
    virtual void FillBackground(CDC* pDC, CRect rect, COLORREF& clrText);
    virtual COLORREF DrawItemSelection(CDC* pDC, int nIndex, CRect rect, BOOL bHot, BOOL bSelected, BOOL bDisabled,
                                       BOOL& bFocusDrawn);
    virtual void FillAlternateRow(CDC* pDC, int nIndex, CRect rect);
    // TRUE: it has drawn the whole item.
    virtual BOOL OnCustomDrawItem(CDC* pDC, int nIndex, CRect rect, CRect rectPin, BOOL bHot, BOOL bSelected,
                                  BOOL bAlternate)
    {
        return FALSE;
    }
    virtual void DrawItemContent(CDC* pDC, CRect rect, int nIndex);
    virtual int DrawItemImage(CDC* pDC, CRect& rect, int nIndex); // its height; the rest is left for the text
    virtual int DrawItemText(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat);
    virtual int DrawItemDescription(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat);
    virtual void DrawItemColorBar(CDC* pDC, CRect rect, int nIndex, COLORREF clr);
    virtual void DrawItemBadge(CDC* pDC, CRect rect, int nIndex, int nNumber, COLORREF clr);
    virtual CSize GetItemBadgeSize(CSize size, int nIndex, int nNumber, CSize sizeAvailable) { return size; }
    virtual COLORREF GetItemTextColor(int nIndex);
    virtual BOOL IsCaptionsDisabled() { return FALSE; }
    virtual int GetDragTargetIndex() { return -1; }
    virtual DWORD_PTR GetItemData(int nIndex) { return CListBox::GetItemData(nIndex); }
    virtual void OnRecreated() {}
    virtual int HitTest(int x, int y, BOOL* pbOnPin = nullptr, BOOL* pbOnCheckBox = nullptr);
    virtual void UpdateToolTips();

    BOOL SetImageList(HIMAGELIST hImageList, int nMargin = 0);
    BOOL SetItemImage(int nIndex, int nImage);
    int GetItemImage(int nIndex) const;
    BOOL SetItemIcon(int nIndex, HICON hIcon); // keeps a copy
    HICON GetItemIcon(int nIndex) const;
    BOOL SetItemDescription(int nIndex, const CString& strText);
    CString GetItemDescription(int nIndex) const;
    BOOL SetItemColor(int nIndex, COLORREF clr);
    COLORREF GetItemColor(int nIndex) const;
    BOOL SetItemToolTip(int nIndex, const CString& strLabel, const CString& strDescription = CString());
    CString GetItemToolTip(int nIndex) const;
    CString GetItemToolTipDescription(int nIndex) const;
    int AddCaption(LPCTSTR lpszText);
    int AddSeparator() { return AddCaption(u""); }
    void ResetContent();
    BOOL IsCaptionItem(int nIndex) const;
    BOOL IsSeparatorItem(int nIndex) const;
    BOOL IsItemEnabled(int nIndex) const;
    BOOL IsAlternateRow(int nIndex) const;
    void SetItemPinned(int nIndex, BOOL bPinned = TRUE, BOOL bRedraw = TRUE);
    BOOL IsItemPinned(int nIndex) const;
    void ResetPins();
    void EnableItem(int nIndex, BOOL bEnable = TRUE, BOOL bRedraw = TRUE);
    void SetItemBadge(int nIndex, int nNumber, COLORREF clr = 0xFF000000, BOOL bRedraw = TRUE);
    int GetItemBadgeNumber(int nIndex) const;
    COLORREF GetItemBadgeColor(int nIndex) const;
    void SetItemIndent(int nIndex, int nIndent);
    int GetItemIndent(int nIndex) const;
    void EnableHotHighlight(BOOL bEnable = TRUE) { m_bHotHighlight = bEnable && !m_bMultiColumn; }
    void EnablePins(BOOL bEnable = TRUE);

    BOOL IsOwnerDraw() const { return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) != 0; }
    CRect GetCheckBoxRect(const CRect& rectItem);
    void RedrawItem(int nIndex);

    // --- Set by the owner
    BOOL m_bVisualManagerStyle; // drawn through the visual manager
    BOOL m_bOnGlass = FALSE;
    BOOL m_bTranslate = FALSE;
    BOOL m_bBackstageMode = FALSE;
    BOOL m_bPropertySheetList = FALSE;
    int m_nExtraMargin = 0; // above and below each item
    BOOL m_bAutoToolTips = FALSE;
    BOOL m_bHasCheckBoxes = FALSE;
    BOOL m_bHasDescriptions = FALSE;
    int m_nDescriptionLines = 0;
    BOOL m_bPlainDescriptions = FALSE; // in the colour of the text
    BOOL m_bHasColorBars = FALSE;
    int m_nColorBarWidth = 0; // 0: the default
    int m_nVertAlign = 6;     // centred; anything else: at the top
    BOOL m_bLargeCaptions = TRUE;
    BOOL m_bAlternateRows = FALSE;
    BOOL m_bFocusRect = TRUE;
    int m_nBoldItem = -1;
    CString m_strEmptyPrompt; // shown while there are no items
    CZynImageStrip m_Images;  // of the items, where there is no image list

protected:
    CZynListBoxItemData* GetRecord(int nIndex) const;
    CZynListBoxItemData* EnsureRecord(int nIndex); // null without an owner-draw style
    void ApplyFont(HFONT hFont);
    BOOL HasFixedHeightStrings() const;
    BOOL HasVariableHeightStrings() const;
    BOOL IsSelectionMultiple() const { return (GetStyle() & (LBS_MULTIPLESEL | LBS_EXTENDEDSEL)) != 0; }
    void RedrawAll() { RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    void NotifyParent(int nCode);

    BOOL PreTranslateMessage(MSG* pMsg) override;
    void PreSubclassWindow() override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* pLResult) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnVScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg void OnHScroll(UINT nSBCode, UINT nPos, CScrollBar* pScrollBar);
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint pt);
    afx_msg void OnMouseMove(UINT nFlags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT nChar, UINT nRepCnt, UINT nFlags);
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    afx_msg BOOL OnSelChange();
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAddItem(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetItemData(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetItemData(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSelectString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetCurSel(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetTabStops(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlBackstageMode(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeLanguage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct ListLook;

    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynListBox& list) : CZynNcScrollBars(&list), m_List(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int nBar, int nPos) override;
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

    private:
        CZynListBox& m_List;
    };

    void Initialize();
    void DoPaint(CDC* pDC);
    void PaintItem(CDC* pDC, int nIndex, CRect rect, ListLook& look);
    void PaintFocus(CDC* pDC, int nIndex, CRect rect, BOOL bHot, ListLook& look);
    void PaintPin(CDC* pDC, int nIndex, CRect rectPin, COLORREF clrText);
    void PaintCaption(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat);
    void PaintTexts(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat);
    void PaintCheckBox(CDC* pDC, CRect rect, int nIndex);
    BOOL IsSelectedNow(int nIndex, const ListLook& look) const;
    CZynImageStrip* GetStrip(BOOL bDisabled);
    CFont* GetBoldItemFont();
    CFont* GetCaptionFont();
    CFont* GetItemFont() const;
    int GetTextHeight();
    int GetPinWidth() const;
    CSize GetImageSize() const;
    BOOL IsHotHighlightOn() { return m_bHotHighlight && m_bVisualManagerStyle && GetDragTargetIndex() < 0; }
    CString GetItemText(int nIndex) const;
    CString GetShownText(int nIndex);
    BOOL IsItemDisabled(int nIndex) const { return !IsWindowEnabled() || !IsItemEnabled(nIndex); }
    BOOL SelectByTranslatedKey(UINT nChar);
    BOOL HandlePinKey(UINT nChar);
    void StepOverCaption(UINT nChar, int nBefore);
    void SetAutoToolTip(int nIndex, const CString& strText);
    void CountRecords();
    void CopyTo(CZynListBox& other, UINT nFlags);
    void RaiseItem(int nIndex, int nImageHeight);
    // Past this class: item data are records there.
    LRESULT CallSystem(UINT message, WPARAM wParam, LPARAM lParam = 0);

    ScrollBars m_ScrollBars;
    int m_nHotItem = -1;
    BOOL m_bHotHighlight = TRUE;
    int m_nPressedItem = -1;
    BOOL m_bTracked = FALSE; // told when the mouse leaves
    HIMAGELIST m_hImageList = nullptr;
    CZynImageStrip m_DisabledImages;
    CSize m_sizeImage = CSize(0, 0);
    int m_nIcons = 0;
    BOOL m_bHotPin = FALSE;
    BOOL m_bPinFocused = FALSE;
    BOOL m_bHasPins = FALSE;
    BOOL m_bHotCheckBox = FALSE;
    HFONT m_hFont = nullptr;
    CFont m_fontBold;
    CFont m_fontCaption;
    int m_nTextHeight = -1;
    int m_nCaptionTextHeight = -1;
    int m_nThemeExtraHeight = 0;
    BOOL m_bAddingCaption = FALSE;
    BOOL m_bAddingSeparator = FALSE;
    CToolTipCtrl* m_pToolTip = nullptr;
    BOOL m_bToolTipsDirty = FALSE;
    BOOL m_bHasToolTips = FALSE; // an item had a text for one
    int m_nLastScrollPos = -1;
    int m_nCaptions = 0;
    std::vector<int> m_arTabStops;
    BOOL m_bDefaultTabStops = TRUE;
    BOOL m_bMultiColumn = FALSE;
    int m_nRangeStart = -1; // what an unfinished drag over an LBS_EXTENDEDSEL list selects
    int m_nRangeEnd = -1;
    COLORREF m_clrDescription = COLORREF(-1); // of the item that is drawn
    BOOL m_bTextsTranslated = FALSE;
};
