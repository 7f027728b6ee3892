#pragma once
#include <vector>

#include "bars/ZynControlBar.h"
#include "drawing/NoColor.h"

class CToolTipCtrl;

struct CZynStatusPaneRecord {
    CRect rect = CRect(0, 0, 0, 0); // set by the layout
    UINT nID = 0;                   // 0: the message pane
    UINT nStyle = 0;                // SBPS_ bits
    int cxText = 0;                 // as measured at nDpi
    BOOL bFitsName = FALSE;         // it is that of the string with its number, in the user's language
    COLORREF clrText = NoColor;
    COLORREF clrTextDisabled = NoColor;
    COLORREF clrBackground = NoColor;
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
    int nProgressDrawn = 0;
    int nProgressTotal = -1; // below 1: no progress
    BOOL bProgressText = FALSE;
    COLORREF clrProgressBar = NoColor;
    COLORREF clrProgressBarDest = NoColor; // -1: one colour throughout
    COLORREF clrProgressText = NoColor;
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

    virtual BOOL Create(CWnd* parentWnd, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM,
                        UINT id = AFX_IDW_STATUS_BAR);
    virtual BOOL CreateEx(CWnd* parentWnd, DWORD ctrlStyle = 0, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_BOTTOM,
                          UINT id = AFX_IDW_STATUS_BAR);
    // Each number is a command and the string that the pane shows; 0 makes the message pane.
    BOOL SetIndicators(const UINT* idArray, int idCount);

    virtual BOOL SetPaneText(int index, LPCTSTR newText, BOOL update = TRUE);
    virtual BOOL GetExtendedArea(CRect& rect); // right of the stretching pane
    virtual void DrawPane(CDC* dc, CZynStatusPaneRecord* pane);
    virtual void DrawPaneBadge(CDC* dc, CZynStatusPaneRecord* pane);
    virtual void OnPaneRectChanged(int index, const CRect& oldRect) {}
    virtual CSize GetPaneBadgeSize(CZynStatusPaneRecord* pane);
    virtual int GetDefaultPaneWidth();

    int GetCount() const { return int(m_arPanes.size()); }
    int CommandToIndex(UINT id) const;
    void GetItemRect(int index, LPRECT rect) const;
    UINT GetPaneStyle(int index) const;
    void SetPaneStyle(int index, UINT style);
    void SetPaneWidth(int index, int cx);
    CString GetPaneText(int index) const;
    CString GetTipText(int index) const;
    void SetTipText(int index, LPCTSTR text);
    void SetTipDescription(int index, LPCTSTR text);
    void SetPaneIcon(int index, HICON icon, BOOL update = TRUE, BOOL alphaBlend = FALSE, BOOL center = FALSE);
    void SetPaneAnimation(int index, HIMAGELIST imageList, UINT frameRate = 500, BOOL update = TRUE,
                          BOOL alphaBlend = FALSE); // copies the images
    void SetPaneTextColor(int index, COLORREF clr = NoColor, BOOL update = TRUE);
    void SetPaneBackgroundColor(int index, COLORREF clr = NoColor, BOOL update = TRUE);
    void EnablePaneProgressBar(int index, int total = 100, BOOL text = FALSE, COLORREF barColor = NoColor,
                               COLORREF barDestColor = NoColor,
                               COLORREF textColor = NoColor); // below 1: none
    void SetPaneProgress(int index, int position, BOOL update = TRUE);
    void InvalidatePaneContent(int index);
    CZynStatusPaneRecord* HitTestPane(CPoint point);
    HFONT GetCurrentFont();
    CRect GetSizeBoxRect() const { return m_rectSizeBox; } // empty without one
    void UpdateTooltips();

    BOOL m_bDrawExtendedArea = FALSE;
    BOOL m_bNoFrameNotifyOnShow = FALSE;
    // Set before SetIndicators: the message pane shortens its text instead of pushing the others.
    BOOL m_bFitStretchPane = FALSE;

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accValue(VARIANT child, BSTR* value) override;
    HRESULT get_accDescription(VARIANT child, BSTR* description) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;

    BOOL AllowsOuterInsert() const override { return FALSE; }
    void AdjustLayout() override;
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler) override;
    BOOL HideWithFrameBars() const override { return FALSE; }
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* dc) override;
    BOOL AllowShowOnBarMenu() const override { return FALSE; }

protected:
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    BOOL PreTranslateMessage(MSG* msg) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnSysCommand(UINT id, LPARAM lParam);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnMove(int x, int y);
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetText(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTextLength(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnStyleChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnAfterChangeUILanguage(WPARAM, LPARAM);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* nmhdr, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    CZynStatusPaneRecord* GetPane(int index) const;
    int IndexOf(const CZynStatusPaneRecord* pane) const { return int(pane - m_arPanes.data()); }
    void ClearPanes();
    void DestroyImages(CZynStatusPaneRecord& pane);
    BOOL TranslatePaneText(CString& text, CZynStatusPaneRecord* pane, BOOL onlyWhenActive);
    void FitNames();
    int GetSizeBoxWidth(int insideHeight);
    int GetPaneWidth(const CZynStatusPaneRecord& pane, UINT dpi) const; // of its text
    void PlacePanes(CRect insideRect);
    void FitStretchPane(CRect insideRect, UINT dpi);
    void PaintText(CDC* dc, CZynStatusPaneRecord* pane, CRect rect, CString text);
    void PaintIcon(CDC* dc, const CZynStatusPaneRecord& pane, CRect rect, BOOL whole) const;

    mutable std::vector<CZynStatusPaneRecord> m_arPanes;
    HFONT m_hFont = nullptr; // null: that of all bars
    int m_cxSizeBox = 0;
    CRect m_rectSizeBox = CRect(0, 0, 0, 0);
    CToolTipCtrl* m_pToolTip = nullptr;
};
