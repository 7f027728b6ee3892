/*
 * Declares a list control with handlers of its own for erasing, painting, sorting, scroll bars and
 * state images, and a view class that hosts such a list. Derived lists steer it through virtual
 * functions: Sort and OnCompareItems concern the order, the OnGetCell functions the look of a
 * single cell. The nested scroll bar class passes window messages on to the plain list class and
 * holds a reference to the list that owns it. CreateListCtrl is the place where a derived view can
 * put in a list class of its own.
 */
#pragma once
// The themed list: colours, check boxes and scroll bars of the theme, columns that are sorted by a click on their
// title, and tooltips over labels that are cut off.

#include "controls/ZynControlLook.h"
#include "controls/ZynHeaderCtrl.h"
#include "controls/ZynInplaceToolTipCtrl.h"
#include "controls/ZynNcScrollBars.h"
#include "frames/ZynControlView.h"

class CZynListCtrl : public CListCtrl, public CZynControlLook
{
    // The runtime class builds the list without arguments, so the default constructor has to
    // remain.
    DECLARE_DYNCREATE(CZynListCtrl)

public:
    // From 0 on the values equal the LV_VIEW_ constants of the common control: VIEW_REPORT is 1
    // like LV_VIEW_DETAILS, VIEW_TILE is 4 like LV_VIEW_TILE. The order must stay as it is.
    enum ViewMode { VIEW_UNKNOWN = -1, VIEW_ICON, VIEW_REPORT, VIEW_SMALLICON, VIEW_LIST, VIEW_TILE };

    CZynListCtrl();
    ~CZynListCtrl() override;

    CZynHeaderCtrl* GetHeaderCtrl() override { return &GetHeaderWithInit(); }
    // The default OnCompareItems calls any two items equal, so a derived list has to override it
    // before a comparison through it gives an order.
    virtual void Sort(int column, BOOL ascending = TRUE, BOOL add = FALSE);
    // Gets the items' data, or their indexes with m_bSortByIndex.
    virtual int OnCompareItems(LPARAM param1, LPARAM param2, int column) { return 0; }
    virtual COLORREF OnGetCellTextColor(int row, int column);
    // A cell without a colour of its own takes that of the list; an override can fall back on this
    // for the cells it doesn't treat.
    virtual COLORREF OnGetCellBkColor(int row, int column) { return GetListBkColor(); }
    virtual HFONT OnGetCellFont(int row, int column, LPARAM lParam) { return nullptr; }
    virtual BOOL IsCustomDrawnImage(int item) { return FALSE; }
    virtual void OnDrawItemImage(CDC* dc, int item, CRect rect) {}
    virtual void OnPrepareItem(int item) {} // before it is painted
    virtual void InitHeader();
    virtual void UpdateCheckBoxImages();

    BOOL InitControl();
    void OnSetControlVMMode(BOOL enable);
    void OnChangeVisualManager();
    int GetViewMode();
    CZynHeaderCtrl& GetHeaderWithInit();
    void* GetItemDataPtr(int item);
    int GetSortColumn() const { return m_nSortColumn; }
    BOOL IsSortAscending() const { return m_bSortAscending; }

    void SetHighlightSelection(BOOL enable = TRUE) { m_bHighlightSelection = enable; }
    void SetSelfErase(BOOL enable = TRUE) { m_bSelfErase = enable; }
    void EnableMarkSortedColumn(BOOL enable = TRUE);
    void EnableInplaceToolTips(BOOL enable = TRUE);
    void EnableNativeThemeByBrightness(BOOL enable = TRUE);

    BOOL m_bSortOnHeaderClick = TRUE;
    BOOL m_bSortByIndex = FALSE;

protected:
    void PreSubclassWindow() override;
    BOOL PreTranslateMessage(MSG* msg) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void OnLookChanged(LookChange change) override;

    COLORREF GetListBkColor();
    COLORREF GetSortColumnColor();
    void UpdateSortColumnColor();

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnSysColorChange();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcPaint();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnDestroy();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    // The BOOL is the result of a reflected notification handler in MFC: TRUE ends the routing,
    // FALSE lets the parent have the notification too.
    afx_msg BOOL OnColumnClick(NMHDR* nmhdr, LRESULT* result);
    afx_msg BOOL OnCustomDraw(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnListStyleChanged(WPARAM wParam, LPARAM lParam);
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
            // The qualified call goes past CZynListCtrl::WindowProc, so the message doesn't enter
            // that override a second time. The handlers of the message map are still reached.
            return m_list.CListCtrl::WindowProc(message, wParam, lParam);
        }
        BOOL IsEnabled() override;
        BOOL OnThumbTrack(int bar, int pos) override;
        BOOL MayChangeScrollInfo(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) override;

    private:
        CZynListCtrl& m_list;
    };

    // The list control takes a plain function for sorting, hence static: whatever it needs of the
    // list must come through paramSort.
    static int CALLBACK CompareProc(LPARAM param1, LPARAM param2, LPARAM paramSort);
    void MakeCheckBoxImages();
    void DropStaleCheckBoxImages();
    DWORD PrepareCell(NMLVCUSTOMDRAW& draw, BOOL report);
    void EnableInplaceToolTipsInternal();
    BOOL ShowInplaceToolTip(CPoint point);

    ScrollBars m_ScrollBars;
    CZynHeaderCtrl m_wndHeader;
    // -1 means that no column is sorted yet, as 0 is already the first column.
    int m_nSortColumn = -1;
    BOOL m_bSortAscending = TRUE;
    BOOL m_bMarkSortedColumn = FALSE;
    COLORREF m_clrSortedColumn = NoColor;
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
    CWnd* CreateControl(UINT id) override;
    virtual CZynListCtrl* CreateListCtrl() { return new CZynListCtrl; }
    virtual DWORD GetListCtrlStyle() { return WS_CHILD | WS_VISIBLE; }
    // Gives null when the control is missing or of another class, so callers have to check the
    // result.
    CZynListCtrl* GetListCtrl() const { return DYNAMIC_DOWNCAST(CZynListCtrl, GetControl()); }

    BOOL m_bViewCommands = TRUE;

protected:
    PrintedRows GetPrintedRows() override;
    void ShowFromRow(int row) override;
    afx_msg void OnUpdateViewCommand(CCmdUI* cmdUI);
    afx_msg void OnViewCommand(UINT id);
    DECLARE_MESSAGE_MAP()
};
