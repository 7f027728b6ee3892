#pragma once
#include <vector>

#include "bars/ZynControlBar.h"

class CToolTipCtrl;

struct CZynStatusPaneRecord {
    CRect rect = CRect(0, 0, 0, 0); // set by the layout
    UINT nID = 0;                   // 0: the message pane
    UINT nStyle = 0;                // SBPS_ bits
    int cxText = 0;                 // as measured at nDpi
    COLORREF clrText = COLORREF(-1);
    COLORREF clrTextDisabled = COLORREF(-1);
    COLORREF clrBackground = COLORREF(-1);
    int cxIcon = 0;
    int cyIcon = 0;
    CString lpszText;
    CString lpszToolTip;
    CString lpszDescription;         // in the tooltip, below its text
    HIMAGELIST hImageList = nullptr; // the icon, or the frames of an animation; the bar destroys it
    BOOL bCenterIcon = FALSE;
    int nFrameCount = 0; // of an animation
    int nCurrFrame = 0;
    int nProgressCurr = 0;
    int nProgressTotal = -1; // below 1: no progress
    BOOL bProgressText = FALSE;
    COLORREF clrProgressBar = COLORREF(-1);
    COLORREF clrProgressBarDest = COLORREF(-1); // -1: one colour throughout
    COLORREF clrProgressText = COLORREF(-1);
    int nDpi = 0;
};

// The bar at the bottom of a frame, or in a dialog: panes with texts, icons, animations or progress. One of them may
// take the room that the others leave. Wherever a pane's index is wanted, 255 means that one.
class CZynStatusBar : public CZynControlBar
{
    DECLARE_DYNAMIC(CZynStatusBar)

public:
    static constexpr int StretchPane = 255;

    CZynStatusBar();
    ~CZynStatusBar() override;

    virtual BOOL Create(CWnd* pParentWnd, DWORD dwStyle = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM,
                        UINT nID = AFX_IDW_STATUS_BAR);
    virtual BOOL CreateEx(CWnd* pParentWnd, DWORD dwCtrlStyle = 0, DWORD dwStyle = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM,
                          UINT nID = AFX_IDW_STATUS_BAR);
    // Each number is a command and the string that the pane shows; 0 makes the message pane.
    BOOL SetIndicators(const UINT* lpIDArray, int nIDCount);

    virtual BOOL SetPaneText(int nIndex, LPCTSTR lpszNewText, BOOL bUpdate = TRUE);
    virtual BOOL GetExtendedArea(CRect& rect); // right of the stretching pane
    virtual void DrawPane(CDC* pDC, CZynStatusPaneRecord* pPane);
    virtual void DrawPaneBadge(CDC* pDC, CZynStatusPaneRecord* pPane);
    virtual void OnPaneRectChanged(int nIndex, const CRect& rectOld) {}
    virtual CSize GetPaneBadgeSize(CZynStatusPaneRecord* pPane);
    virtual int GetDefaultPaneWidth();

    int GetCount() const { return int(m_arPanes.size()); }
    int CommandToIndex(UINT nID) const;
    void GetItemRect(int nIndex, LPRECT lpRect) const;
    UINT GetPaneStyle(int nIndex) const;
    void SetPaneStyle(int nIndex, UINT nStyle);
    void SetPaneWidth(int nIndex, int cx);
    CString GetPaneText(int nIndex) const;
    CString GetTipText(int nIndex) const;
    void SetTipText(int nIndex, LPCTSTR lpszText);
    void SetTipDescription(int nIndex, LPCTSTR lpszText);
    void SetPaneIcon(int nIndex, HICON hIcon, BOOL bUpdate = TRUE, BOOL bAlphaBlend = FALSE, BOOL bCenter = FALSE);
    void SetPaneAnimation(int nIndex, HIMAGELIST hImageList, UINT nFrameRate = 500, BOOL bUpdate = TRUE,
                          BOOL bAlphaBlend = FALSE); // copies the images
    void SetPaneTextColor(int nIndex, COLORREF clr = COLORREF(-1), BOOL bUpdate = TRUE);
    void SetPaneBackgroundColor(int nIndex, COLORREF clr = COLORREF(-1), BOOL bUpdate = TRUE);
    void EnablePaneProgressBar(int nIndex, int nTotal = 100, BOOL bText = FALSE, COLORREF clrBar = COLORREF(-1),
                               COLORREF clrBarDest = COLORREF(-1), COLORREF clrText = COLORREF(-1)); // below 1: none
    void SetPaneProgress(int nIndex, int nPosition, BOOL bUpdate = TRUE);
    void InvalidatePaneContent(int nIndex);
    CZynStatusPaneRecord* HitTestPane(CPoint point);
    HFONT GetCurrentFont();
    CRect GetSizeBoxRect() const { return m_rectSizeBox; } // empty without one
    void UpdateTooltips();

    BOOL m_bDrawExtendedArea = FALSE;
    BOOL m_bNoFrameNotifyOnShow = FALSE;
    BOOL m_bFitStretchPane = FALSE; // the message pane shortens its text instead of pushing the others

    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT get_accName(VARIANT child, BSTR* pName) override;
    HRESULT get_accValue(VARIANT child, BSTR* pValue) override;
    HRESULT get_accDescription(VARIANT child, BSTR* pDescription) override;
    HRESULT get_accRole(VARIANT child, VARIANT* pRole) override;
    HRESULT get_accState(VARIANT child, VARIANT* pState) override;
    HRESULT accLocation(LONG* pLeft, LONG* pTop, LONG* pWidth, LONG* pHeight, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;

    BOOL AllowsOuterInsert() const override { return FALSE; }
    void AdjustLayout() override;
    void OnUpdateCmdUI(CFrameWnd* pTarget, BOOL bDisableIfNoHndler) override;
    BOOL HideWithFrameBars() const override { return FALSE; }
    CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz) override;
    void DoPaint(CDC* pDC) override;
    BOOL AllowShowOnBarMenu() const override { return FALSE; }

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* pMsg) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnSysCommand(UINT nID, LPARAM lParam);
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnShowWindow(BOOL bShow, UINT nStatus);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnStyleChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* pNMHDR, LRESULT* pResult);
    DECLARE_MESSAGE_MAP()

private:
    CZynStatusPaneRecord* GetPane(int nIndex) const;
    int IndexOf(const CZynStatusPaneRecord* pPane) const { return int(pPane - m_arPanes.data()); }
    void ClearPanes();
    void DestroyImages(CZynStatusPaneRecord& pane);
    BOOL TranslatePaneText(CString& strText, CZynStatusPaneRecord* pPane, BOOL bOnlyWhenActive);
    int GetSizeBoxWidth(int nInsideHeight);
    int GetPaneWidth(const CZynStatusPaneRecord& pane, UINT nDpi) const; // of its text
    void PlacePanes(CRect rectInside);
    void FitStretchPane(CRect rectInside, UINT nDpi);
    void PaintText(CDC* pDC, CZynStatusPaneRecord* pPane, CRect rect, CString strText);
    void PaintIcon(CDC* pDC, const CZynStatusPaneRecord& pane, CRect rect, BOOL bWhole) const;

    mutable std::vector<CZynStatusPaneRecord> m_arPanes;
    HFONT m_hFont = nullptr; // null: that of all bars
    int m_cxSizeBox = 0;
    CRect m_rectSizeBox = CRect(0, 0, 0, 0);
    CToolTipCtrl* m_pToolTip = nullptr;
};
