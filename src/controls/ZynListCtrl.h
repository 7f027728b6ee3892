#pragma once
// The themed list: colours, check boxes and scroll bars of the theme, columns that are sorted by a click on their
// title, and tooltips over labels that are cut off.

#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynInplaceToolTipCtrl.h"
#include "controls/ZynNcScrollBars.h"
#include "frames/ZynControlView.h"

class CZynListCtrl : public CListCtrl
{
    DECLARE_DYNCREATE(CZynListCtrl)

public:
    enum ViewMode { VIEW_UNKNOWN = -1, VIEW_ICON, VIEW_REPORT, VIEW_SMALLICON, VIEW_LIST, VIEW_TILE };

    CZynListCtrl();
    ~CZynListCtrl() override;

    CZynHeaderCtrl* GetHeaderCtrl() override { return &GetHeaderWithInit(); }
    virtual void Sort(int iColumn, BOOL bAscending = TRUE, BOOL bAdd = FALSE);
    // Gets the items' data, or their indexes with m_bSortByIndex.
    virtual int OnCompareItems(LPARAM lParam1, LPARAM lParam2, int iColumn) { return 0; }
    virtual COLORREF OnGetCellTextColor(int nRow, int nColumn);
    virtual COLORREF OnGetCellBkColor(int nRow, int nColumn) { return GetListBkColor(); }
    virtual HFONT OnGetCellFont(int nRow, int nColumn, LPARAM lParam) { return nullptr; }
    virtual BOOL IsCustomDrawnImage(int nItem) { return FALSE; }
    virtual void OnDrawItemImage(CDC* pDC, int nItem, CRect rect) {}
    virtual void OnPrepareItem(int nItem) {} // before it is painted
    virtual void InitHeader();
    virtual void UpdateCheckBoxImages();

    BOOL InitControl();
    void OnSetControlVMMode(BOOL bEnable);
    void OnChangeVisualManager();
    int GetViewMode();
    CZynHeaderCtrl& GetHeaderWithInit();
    void* GetItemDataPtr(int nItem);
    int GetSortColumn() const { return m_nSortColumn; }
    BOOL IsSortAscending() const { return m_bSortAscending; }

    void SetHighlightSelection(BOOL bEnable = TRUE) { m_bHighlightSelection = bEnable; }
    void SetSelfErase(BOOL bEnable = TRUE) { m_bSelfErase = bEnable; }
    void EnableMarkSortedColumn(BOOL bEnable = TRUE);
    void EnableInplaceToolTips(BOOL bEnable = TRUE);
    void EnableNativeThemeByBrightness(BOOL bEnable = TRUE);

    BOOL m_bVisualManagerStyle;
    BOOL m_bSortOnHeaderClick = TRUE;
    BOOL m_bSortByIndex = FALSE;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* pMsg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    COLORREF GetListBkColor();
    COLORREF GetSortColumnColor();
    void UpdateSortColumnColor();

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* pDC);
    afx_msg void OnSysColorChange();
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL bEnable);
    afx_msg void OnDestroy();
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint point);
    afx_msg BOOL OnColumnClick(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg BOOL OnCustomDraw(NMHDR* pNMHDR, LRESULT* pResult);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnListStyleChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVMModeMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManagerMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetImageList(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetView(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnThemeOrDpiChanged(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars final : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynListCtrl& list) : CZynNcScrollBars(&list), m_list(list) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            return m_list.CListCtrl::WindowProc(message, wParam, lParam);
        }
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int nBar, int nPos) override;
        BOOL MayChangeScrollInfo(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL OnFillScrollBarArea(CDC* pDC, CRect rect, BOOL bHorz, COLORREF* pclrThumb) override;

    private:
        CZynListCtrl& m_list;
    };

    static int CALLBACK CompareProc(LPARAM lParam1, LPARAM lParam2, LPARAM lParamSort);
    void MakeCheckBoxImages();
    void DropStaleCheckBoxImages();
    DWORD PrepareCell(NMLVCUSTOMDRAW& draw, BOOL bReport);
    void EnableInplaceToolTipsInternal();
    BOOL ShowInplaceToolTip(CPoint point);

    ScrollBars m_ScrollBars;
    CZynHeaderCtrl m_wndHeader;
    int m_nSortColumn = -1;
    BOOL m_bSortAscending = TRUE;
    BOOL m_bMarkSortedColumn = FALSE;
    COLORREF m_clrSortedColumn = COLORREF(-1);
    HGDIOBJ m_hOldFont = nullptr; // while a cell is drawn with one of its own
    CImageList m_CheckImages;
    BOOL m_bAppStateImages = FALSE;
    BOOL m_bHighlightSelection = TRUE;
    BOOL m_bInplaceToolTips = FALSE;
    BOOL m_bSelfErase = FALSE; // the control erases while it is enabled
    CZynInplaceToolTipCtrl m_wndInplaceToolTip;
    int m_nViewMode = VIEW_UNKNOWN;
    BOOL m_bNativeThemeByBrightness = FALSE;
};

// A view that a themed list fills. The usual commands choose how it shows its items.
class CZynListView : public CZynControlView
{
    DECLARE_DYNAMIC(CZynListView)

public:
    CWnd* CreateControl(UINT nID) override;
    virtual CZynListCtrl* CreateListCtrl() { return new CZynListCtrl; }
    virtual DWORD GetListCtrlStyle() { return WS_CHILD | WS_VISIBLE; }
    CZynListCtrl* GetListCtrl() const { return DYNAMIC_DOWNCAST(CZynListCtrl, GetControl()); }

    BOOL m_bViewCommands = TRUE;

protected:
    afx_msg void OnUpdateViewCommand(CCmdUI* pCmdUI);
    afx_msg void OnViewCommand(UINT nID);
    DECLARE_MESSAGE_MAP()
};
