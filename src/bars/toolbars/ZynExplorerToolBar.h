#pragma once
// The toolbar of a file explorer: back and forward, perhaps with a history, up and refresh; then the buttons of a
// resource, and an address window that takes what room is left. Buttons of navigation exist as long as there is a back
// command. The bar keeps no history of its own.

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "drawing/ZynImageStrip.h"

class CZynExplorerToolBar : public CZynToolBar
{
    DECLARE_DYNCREATE(CZynExplorerToolBar)

public:
    enum HistoryPart { WholeHistory, BackHistory, ForwardHistory };

    BOOL Create(CWnd* pParentWnd, DWORD dwStyle = WS_CHILD | WS_VISIBLE | CBRS_TOP,
                UINT nID = AFX_IDW_TOOLBAR) override;
    using CZynToolBar::CreateEx;
    BOOL CreateEx(CWnd* pParentWnd, DWORD dwCtrlStyle, DWORD dwStyle, UINT nID);

    // Each command may be 0 for none; the flat look draws signs of the theme in place of its pictures.
    void SetNavigationButtons(UINT uiBackCmd, UINT uiForwardCmd, UINT uiHistoryDropDownCmd = 0,
                              UINT uiHistoryItemCmd = 0, int nSpacerWidth = 15, UINT uiUpCmd = 0, BOOL bFlat = FALSE,
                              UINT uiFurtherCmd = 0, UINT uiRefreshCmd = 0, UINT uiFourthCmd = 0);
    // The window stays the caller's. Null removes it.
    void SetAddressBar(UINT uiCmd, HWND hwndAddress, BOOL bStretch = TRUE, int nMinWidth = 50,
                       CRect rectMargins = CRect(0, 0, 0, 0));
    int CalcButtonsWidth(CDC* pDC, CSize sizeDefault, int& nStretchIndex);

    virtual BOOL LoadBitmapLocked(UINT nImages, UINT nHot = 0, UINT nDisabled = 0, UINT nMenu = 0,
                                  UINT nMenuDisabled = 0);
    virtual BOOL LoadToolBarLocked(UINT nResource, UINT nHot = 0, UINT nDisabled = 0, UINT nImages = 0, UINT nMenu = 0,
                                   UINT nMenuDisabled = 0);
    virtual void LoadNavigationImages();
    virtual void DrawNavigationButton(CDC* pDC, CZynToolbarButton* pButton, BOOL bForward, CRect rect,
                                      BOOL bHighlighted);
    virtual void DrawNavigationFrame(CDC* pDC);
    virtual BOOL ShowHistoryMenu(CWnd* pWnd, int x, int y);
    virtual void RefreshGlass();
    virtual COLORREF GetNavigationTextColor() { return 0xFF000000; } // none of its own

    BOOL IsFlatNavigation() const { return m_bFlat; }
    BOOL IsHistoryMenuOpen() const { return m_bHistoryMenu; }
    void OpenHistoryMenu(CPoint point, HistoryPart part);
    UINT GetBackCommand() const { return m_uiBackCmd; }
    UINT GetForwardCommand() const { return m_uiForwardCmd; }
    CSize GetNavigationImageSize() const { return m_NavImages.GetImageSize(); }
    CSize GetFrameImageSize() const { return m_FrameImages.GetImageSize(); }
    CSize GetGlyphSize() const { return m_Glyphs.GetImageSize(); }

    BOOL m_bGlass = TRUE; // the frame's glass reaches under the bar, where there is any

    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* pTI) const override;
    void OnChangeRTL(BOOL bRTL) override;
    void AdjustSizeImmediate(BOOL bRecalc = TRUE) override;
    void ShowControlBar(BOOL bShow, BOOL bDelay, BOOL bActivate) override;
    BOOL LoadState(LPCTSTR, int, UINT) override { return TRUE; }
    BOOL SaveState(LPCTSTR, int, UINT) override { return TRUE; }
    void OnLargeIconsChanged() override { LoadNavigationImages(); }
    void OnFillBackground(CDC* pDC) override;
    void LayoutButtons() override;
    CSize CalcLayout(DWORD dwMode, int nLength = -1) override;
    int GetMaxButtonHeight() override;

protected:
    HistoryPart m_historyPart = WholeHistory; // that the open menu shows

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnShowWindow(BOOL bShow, UINT nStatus);
    afx_msg void OnLButtonDown(UINT nFlags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT nFlags, CPoint point);
    afx_msg void OnSettingChange(UINT uFlags, LPCTSTR lpszSection);
    afx_msg void OnContextMenu(CWnd* pWnd, CPoint point);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg LRESULT OnThemeChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedDpi(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct NavigationButton {
        UINT nCommand;
        int nGlyph;   // its place in the glyphs
        int nPicture; // its first state in the pictures
    };

    void InsertMissingButtons();
    void InsertNavigationButtons(int& nIndex);
    NavigationButton GetNavigationButton(UINT nCommand, BOOL bForward) const;
    void DrawFlatButton(CDC* pDC, CZynToolbarButton* pButton, int nGlyph, CRect rect, BOOL bHighlighted, int nState);
    BOOL LayOutStretched();
    void CenterButtons();
    void UpdateNavigationRects();
    void ShowAddress(BOOL bShow);
    void ExtendGlass();
    BOOL DragFrame(UINT nMessage, CPoint point);
    COLORREF GetGlyphColor();
    void LoadStrip(CZynImageStrip& strip, UINT nId, CSize size);

    UINT m_uiBackCmd = 0;
    UINT m_uiForwardCmd = 0;
    UINT m_uiHistoryDropDownCmd = 0;
    UINT m_uiHistoryItemCmd = 0;
    UINT m_uiUpCmd = 0;
    UINT m_uiFurtherCmd = 0;
    UINT m_uiRefreshCmd = 0;
    UINT m_uiFourthCmd = 0;
    BOOL m_bFlat = FALSE;
    int m_nSpacerWidth = 15;
    CZynImageStrip m_NavImages;
    CZynImageStrip m_FrameImages;
    CZynImageStrip m_Glyphs;
    CZynImageStrip m_GlyphsInverted;
    CZynImageStrip m_GlyphsDisabled;
    CRect m_rectFrame = CRect(0, 0, 0, 0);
    CRect m_rectNavigation = CRect(0, 0, 0, 0);
    CRect m_rectHistory = CRect(0, 0, 0, 0);
    BOOL m_bHistoryMenu = FALSE;
    UINT m_uiStretchCmd = 0;
    UINT m_uiAddressCmd = 0;
    BOOL m_bHidden = FALSE;
    HWND m_hwndAddress = nullptr;
    int m_nAddressMinWidth = 0;
    CRect m_rectAddressMargins = CRect(0, 0, 0, 0);
};

// Back, forward and their like; without a command it is the space behind them.
class CZynExplorerNavigationButton : public CZynToolbarButton
{
    DECLARE_DYNCREATE(CZynExplorerNavigationButton)

public:
    explicit CZynExplorerNavigationButton(UINT nID = 0, int nSpacerWidth = 0);

    void CopyFrom(const CZynToolbarButton& src) override;
    void OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bHorz = TRUE, BOOL bCustomizeMode = FALSE,
                BOOL bHighlight = FALSE, BOOL bDrawBorder = TRUE, BOOL bGrayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz) override;
    BOOL IsExplorerNavigationButton() const override { return m_nID != 0; }
    BOOL HasFlatNavigationLook() const override;
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
    BOOL HasBorder() const override { return FALSE; }

    BOOL IsSpacer() const { return m_nID == 0; }

private:
    int m_nSpacerWidth;
};

// Opens the history.
class CZynExplorerNavigationHistoryButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynExplorerNavigationHistoryButton)

public:
    explicit CZynExplorerNavigationHistoryButton(UINT nID = 0);

    void OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bHorz = TRUE, BOOL bCustomizeMode = FALSE,
                BOOL bHighlight = FALSE, BOOL bDrawBorder = TRUE, BOOL bGrayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz) override;
    CRect GetRect() const override;
    BOOL OnClick(CWnd* pWnd, BOOL bDelay = TRUE) override;
    BOOL IsExplorerNavigationButton() const override { return TRUE; }
    BOOL HasFlatNavigationLook() const override;
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
};

// Keeps the place of the address window.
class CZynExplorerAddressButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynExplorerAddressButton)

public:
    CZynExplorerAddressButton() = default;
    CZynExplorerAddressButton(UINT nID, HWND hwnd, int nWidth, const CRect& rectMargins);

    void CopyFrom(const CZynToolbarButton& src) override;
    void OnDraw(CDC*, const CRect&, CZynImageStrip*, BOOL, BOOL, BOOL, BOOL, BOOL) override {}
    CSize OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz) override;
    void SetRect(const CRect& rect) override;
    void OnMove() override { PlaceWindow(); }
    void OnSize(int nWidth) override;
    void OnShow(BOOL bShow) override;
    void SetStyle(UINT nStyle) override;
    HWND GetHwnd() const override { return m_hwnd; }
    BOOL CanBeStretched() const override { return TRUE; }
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }

private:
    void PlaceWindow();

    HWND m_hwnd = nullptr; // the application's
    int m_nWidth = 0;
    CRect m_rectMargins = CRect(0, 0, 0, 0);
};
