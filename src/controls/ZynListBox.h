#pragma once
// The themed list box. With an owner-draw style its items may have images, descriptions, pins, badges, colour bars and
// tooltips, and stand in groups under captions; without one it only has the border and the scroll bars of the theme.

#include <vector>

#include "controls/ZynControlLook.h"
#include "controls/ZynNcScrollBars.h"
#include "drawing/NoColor.h"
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
    COLORREF m_clrBar = NoColor;
    BOOL m_bIsCheckEnabled = TRUE;
    int m_nIndent = 0;
    BOOL m_bIsRadio = FALSE;
    int m_nBadgeNumber = 0; // 0: none
    COLORREF m_clrBadge = UnsetColor;
    BOOL m_bIsCaption = FALSE; // one without text is a separator
};

class CZynListBox : public CListBox, public CZynControlLook
{
    DECLARE_DYNCREATE(CZynListBox)

public:
    enum RecreateFlags : UINT { KeepFocus = 1, CopyItems = 2, CopyItemData = 4, CopySelection = 8 };

    CZynListBox();
    ~CZynListBox() override;

    void DrawItem(LPDRAWITEMSTRUCT) override {} // the whole list is painted at once
    void MeasureItem(LPMEASUREITEMSTRUCT measure) override;
    void DeleteItem(LPDELETEITEMSTRUCT remove) override;

    virtual BOOL IsBackstageMode() { return m_bBackstageMode && m_bPropertySheetList; }
    virtual BOOL ShowToolTipTextAsIs() { return FALSE; }
    virtual int GetCheck(int index) { return 0; }
    virtual BOOL IsCheckEnabled(int index) { return TRUE; }
    virtual BOOL IsRadioItem(int index) { return FALSE; }
    virtual int GetColorBarWidth();
    // Changes styles that a list box can't change while it exists, by making another window.
    virtual BOOL RecreateWithStyle(DWORD remove, DWORD add, UINT flags);
    virtual void OnClickPin(int index);
    virtual void OnClickItem(int index) {}
    virtual BOOL OnReturnKey() { return FALSE; } // TRUE swallows the key
    virtual int CalcItemHeight();
    virtual void FillBackground(CDC* dc, CRect rect, COLORREF& textColor);
    virtual COLORREF DrawItemSelection(CDC* dc, int index, CRect rect, BOOL hot, BOOL selected, BOOL disabled,
                                       BOOL& focusDrawn);
    virtual void FillAlternateRow(CDC* dc, int index, CRect rect);
    // TRUE: it has drawn the whole item.
    virtual BOOL OnCustomDrawItem(CDC* dc, int index, CRect rect, CRect pinRect, BOOL hot, BOOL selected,
                                  BOOL alternate)
    {
        return FALSE;
    }
    virtual void DrawItemContent(CDC* dc, CRect rect, int index);
    virtual int DrawItemImage(CDC* dc, CRect& rect, int index); // its height; the rest is left for the text
    virtual int DrawItemText(CDC* dc, CRect rect, int index, const CString& text, UINT format);
    virtual int DrawItemDescription(CDC* dc, CRect rect, int index, const CString& text, UINT format);
    virtual void DrawItemColorBar(CDC* dc, CRect rect, int index, COLORREF clr);
    virtual void DrawItemBadge(CDC* dc, CRect rect, int index, int number, COLORREF clr);
    virtual CSize GetItemBadgeSize(CSize size, int index, int number, CSize availableSize) { return size; }
    virtual COLORREF GetItemTextColor(int index);
    virtual BOOL IsCaptionsDisabled() { return FALSE; }
    virtual int GetDragTargetIndex() { return -1; }
    virtual DWORD_PTR GetItemData(int index) { return CListBox::GetItemData(index); }
    virtual void OnRecreated() {}
    virtual int HitTest(int x, int y, BOOL* onPin = nullptr, BOOL* onCheckBox = nullptr);
    virtual void UpdateToolTips();

    BOOL SetImageList(HIMAGELIST imageList, int margin = 0);
    BOOL SetItemImage(int index, int image);
    int GetItemImage(int index) const;
    BOOL SetItemIcon(int index, HICON icon); // keeps a copy
    HICON GetItemIcon(int index) const;
    BOOL SetItemDescription(int index, const CString& text);
    CString GetItemDescription(int index) const;
    BOOL SetItemColor(int index, COLORREF clr);
    COLORREF GetItemColor(int index) const;
    BOOL SetItemToolTip(int index, const CString& label, const CString& description = CString());
    CString GetItemToolTip(int index) const;
    CString GetItemToolTipDescription(int index) const;
    int AddCaption(LPCTSTR text);
    int AddSeparator() { return AddCaption(u""); }
    void ResetContent();
    BOOL IsCaptionItem(int index) const;
    BOOL IsSeparatorItem(int index) const;
    BOOL IsItemEnabled(int index) const;
    BOOL IsAlternateRow(int index) const;
    void SetItemPinned(int index, BOOL pinned = TRUE, BOOL redraw = TRUE);
    BOOL IsItemPinned(int index) const;
    void ResetPins();
    void EnableItem(int index, BOOL enable = TRUE, BOOL redraw = TRUE);
    void SetItemBadge(int index, int number, COLORREF clr = UnsetColor, BOOL redraw = TRUE);
    int GetItemBadgeNumber(int index) const;
    COLORREF GetItemBadgeColor(int index) const;
    void SetItemIndent(int index, int indent);
    int GetItemIndent(int index) const;
    void EnableHotHighlight(BOOL enable = TRUE) { m_bHotHighlight = enable && !m_bMultiColumn; }
    void EnablePins(BOOL enable = TRUE);

    BOOL IsOwnerDraw() const { return (GetStyle() & (LBS_OWNERDRAWFIXED | LBS_OWNERDRAWVARIABLE)) != 0; }
    CRect GetCheckBoxRect(const CRect& itemRect);
    void RedrawItem(int index);

    // --- Set by the owner
    BOOL m_bTranslate = FALSE;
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
    int GetTextHeight(); // of its font
    CZynListBoxItemData* GetRecord(int index) const;
    CZynListBoxItemData* EnsureRecord(int index); // null without an owner-draw style
    void ApplyFont(HFONT font);
    BOOL HasFixedHeightStrings() const;
    BOOL HasVariableHeightStrings() const;
    BOOL IsSelectionMultiple() const { return (GetStyle() & (LBS_MULTIPLESEL | LBS_EXTENDEDSEL)) != 0; }
    void RedrawAll() { RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW); }
    void NotifyParent(int code);

    BOOL PreTranslateMessage(MSG* msg) override;
    void PreSubclassWindow() override;
    void OnLookChanged(LookChange change) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* lResult) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg void OnHScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg BOOL OnSelChange();
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedBefore(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAddItem(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetItemData(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetItemData(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSelectString(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetCurSel(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetTabStops(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeLanguage(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct ListLook;

    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynListBox& list) : CZynNcScrollBars(&list), m_List(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynListBox& m_List;
    };

    void Initialize();
    void DoPaint(CDC* dc);
    void PaintItem(CDC* dc, int index, CRect rect, ListLook& look);
    void PaintFocus(CDC* dc, int index, CRect rect, BOOL hot, ListLook& look);
    void PaintPin(CDC* dc, int index, CRect pinRect, COLORREF textColor);
    void PaintCaption(CDC* dc, CRect rect, int index, const CString& text, UINT format);
    void PaintTexts(CDC* dc, CRect rect, int index, const CString& text, UINT format);
    void PaintCheckBox(CDC* dc, CRect rect, int index);
    BOOL IsSelectedNow(int index, const ListLook& look) const;
    CZynImageStrip* GetStrip(BOOL disabled);
    CFont* GetBoldItemFont();
    CFont* GetCaptionFont();
    CFont* GetItemFont() const;
    int GetPinWidth() const;
    CSize GetImageSize() const;
    BOOL IsHotHighlightOn() { return m_bHotHighlight && m_bVisualManagerStyle && GetDragTargetIndex() < 0; }
    CString GetItemText(int index) const;
    CString GetShownText(int index);
    BOOL IsItemDisabled(int index) const { return !IsWindowEnabled() || !IsItemEnabled(index); }
    BOOL SelectByTranslatedKey(UINT character);
    BOOL HandlePinKey(UINT character);
    void StepOverCaption(UINT character, int before);
    void SetAutoToolTip(int index, const CString& text);
    void CountRecords();
    void CopyTo(CZynListBox& other, UINT flags);
    void RaiseItem(int index, int imageHeight);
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
    BOOL m_bHadFont = TRUE; // before the scale changed
    CFont m_fontBold;
    CFont m_fontCaption;
    int m_nTextHeight = -1;
    int m_nCaptionTextHeight = -1;
    int m_nItemHeight = 0; // as last computed
    BOOL m_bBornThemed = FALSE;
    BOOL m_bAddingCaption = FALSE;
    BOOL m_bAddingSeparator = FALSE;
    BOOL m_bToolTipsDirty = FALSE;
    BOOL m_bHasToolTips = FALSE; // an item had a text for one
    int m_nLastScrollPos = -1;
    int m_nCaptions = 0;
    std::vector<int> m_arTabStops;
    BOOL m_bDefaultTabStops = TRUE;
    BOOL m_bMultiColumn = FALSE;
    int m_nRangeStart = -1; // what an unfinished drag over an LBS_EXTENDEDSEL list selects
    int m_nRangeEnd = -1;
    COLORREF m_clrDescription = NoColor; // of the item that is drawn
    BOOL m_bTextsTranslated = FALSE;
};
