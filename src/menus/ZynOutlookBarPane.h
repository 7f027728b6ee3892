#pragma once
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynButton.h"

class CZynOutlookBar;
class CZynOutlookBarPane;

// A large image with its label below it.
class CZynOutlookButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynOutlookButton)

public:
    BOOL CanBeDropped(CZynToolBar* pTarget) const override;
    void OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip* pImages, BOOL bHorz = TRUE, BOOL bCustomizeMode = FALSE,
                BOOL bHighlight = FALSE, BOOL bDrawBorder = TRUE, BOOL bGrayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* pDC, const CSize& sizeDefault, BOOL bHorz) override;
    void OnChangeParentWnd(CWnd* pWndParent) override;
    BOOL FillAccessibilityData(CWnd* pWnd, CZynAccessibilityData& data) override;
    virtual CRect GetImageRect() const;
    void SetImage(int nImage) override { m_nImage = nImage; }

    // What the themes ask of its pane
    int GetPaneDrawOption() const; // 1: flat
    BOOL IsPaneDrawnByVisualManager() const;
    BOOL IsPaneCustomDrawBackground() const;
    DWORD GetOwnerBarStyle() const; // alignment and borders of the shortcut bar
    CRect GetImageAreaRect() const;

    CSize m_sizeImage = CSize(0, 0); // of the pane's images
    BOOL m_bLabelFits = TRUE;        // on one line

private:
    CString GetLabel() const;
    void DrawLabel(CDC* pDC, CRect rect, const CString& strLabel, BOOL bHighlight, BOOL bHorz);

    CZynOutlookBarPane* m_pPane = nullptr;
};

// A page of the shortcut bar: buttons below each other, which scroll when there is no room for all.
class CZynOutlookBarPane : public CZynToolBar
{
    DECLARE_SERIAL(CZynOutlookBarPane)

public:
    // Of every page
    static constexpr DWORD Style = WS_CHILD | WS_VISIBLE | CBRS_GRIPPER | CBRS_TOP | CBRS_HIDE_INPLACE;
    enum FlatMode { NotFlat, Flat, FlatByTheme };

    CZynOutlookBarPane();

    using CZynToolBar::Create;
    virtual BOOL Create(CWnd* pParentWnd, DWORD dwStyle, UINT nID, DWORD dwOptions); // ZYN_BAR_ bits

    // --- Buttons. -1 is the end.
    BOOL AddButton(LPCTSTR lpszLabel, UINT nCommand, int nImage, int nInsertAt = -1);
    BOOL AddButton(HICON hIcon, LPCTSTR lpszLabel, UINT nCommand, int nInsertAt = -1, BOOL bAlphaBlend = FALSE);
    // All panes share their images, unless they were given their own before the first button.
    void EnableOwnImages(BOOL bEnable = TRUE);
    BOOL LoadImages(UINT nResourceId, int cx, int cy); // 0: none
    void ClearImages() { GetImages().Clear(); }
    CZynImageStrip& GetImages();

    // --- Looks
    void SetBackImage(UINT nResourceId); // tiled; 0: none
    void SetBackColor(COLORREF color);   // -1: as the theme has it
    void SetTextColor(COLORREF color);
    void SetTransparentColor(COLORREF color);
    void SetButtonSpacing(int nSpacing);
    void SetFlatMode(FlatMode mode);
    BOOL IsFlatMode() const;
    BOOL HasBackImage() const { return m_bHighColorBackground; }

    // --- Scrolling
    void EnsureVisible(int nButton);
    BOOL ScrollToButton(int nButton); // which is the first one then
    void ScrollUp();
    void ScrollDown();
    void ScrollPageUp();
    void ScrollPageDown();
    // Down by so many pixels, up below 0. What is beyond the end comes back as over-pan.
    virtual BOOL ScrollByOffset(int dy, CSize& sizeOverPan);
    void SetPageScrollMode(BOOL bPages = TRUE) { m_bPageScroll = bPages; } // the scroll buttons turn pages
    int GetScrollOffset() const { return m_nScrollOffset; }
    int GetFirstVisibleButton() const { return m_nFirstVisible; }
    BOOL CanScrollDown() const { return m_bCanScrollDown; }
    // Its place has changed, but its buttons stay as wide as they are.
    void SetLayoutOnlyResize(BOOL bOnly) { m_bLayoutOnlyResize = bOnly; }

    // --- For derived panes
    virtual BOOL IsCustomDrawBackground() const { return FALSE; }
    virtual void OnDrawBackgroundDecoration(CDC* pDC) {}
    virtual BOOL OnDrawButtonImage(CDC* pDC, CZynOutlookButton* pButton, CRect rectImage) { return FALSE; }
    virtual BOOL OnDrawButtonBadge(CDC* pDC, CZynOutlookButton* pButton, CRect rectImage) { return FALSE; }

    // --- As toolbars do
    BOOL PreTranslateMessage(MSG* pMsg) override;
    BOOL CanBeAttached() const override { return TRUE; }
    DWORD GetCurrentAlignment() const override { return m_dwBarStyle & CBRS_ORIENT_VERT; }
    BOOL CanFloat() const override { return FALSE; }
    BOOL AllowShowOnBarMenu() const override { return FALSE; }
    // It is carried from one shortcut bar to another, or back to its own.
    BOOL DockTargetHitTest(int nSensitivity, CZynBaseControlBar*& pTarget) override;
    BOOL CanChangeState(CRect rect, int nMethod) override;
    BOOL PerformDock(CZynBaseControlBar* pTarget, LPCRECT lpRect, int nMethod) override;
    CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz) override;
    void DoPaint(CDC* pDC) override;
    void RemoveAllButtons() override;
    BOOL CanReset() const override { return !m_OrigButtons.IsEmpty(); }
    BOOL RestoreOriginalState() override;
    BOOL MergeWithOriginalButtons(const CObList& lstButtons) override;
    void LayoutButtons() override;
    void OnChangeVisualManager() override;
    DROPEFFECT OnDragOver(COleDataObject* pData, DWORD dwKeyState, CPoint point) override;
    CZynToolbarButton* CreateDroppedButton(COleDataObject* pData) override;
    BOOL EnableContextMenuItems(CZynToolbarButton* pButton, CMenu* pMenu) override;
    BOOL OnGesturePan(const CPoint& ptFrom, const CPoint& ptTo, CSize& sizeOverPan) override;

protected:
    HRESULT get_accChildCount(LONG* pCount) override;
    HRESULT get_accChild(VARIANT child, IDispatch** ppChild) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* pChild) override;

    afx_msg int OnCreate(LPCREATESTRUCT lpCreateStruct);
    afx_msg void OnSize(UINT nType, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL bCalcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnSysColorChange();
    afx_msg void OnTimer(UINT_PTR nIDEvent);
    afx_msg void OnLButtonUp(UINT nFlags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT nFlags, short zDelta, CPoint pt);
    afx_msg LRESULT OnGetGestureConfig(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { TimerUp = 1, TimerDown = 2 };

    BOOL InternalAddButton(LPCTSTR lpszLabel, UINT nCommand, int nImage, int nInsertAt);
    BOOL LoadBackImage(UINT nResourceId);
    CSize GetScrollButtonSize() const;
    void PlaceScrollButton(CZynButton& button, BOOL bShow, CPoint point);
    void ScrollStep(UINT_PTR nTimer);
    void StopScrolling();
    void UpdateScrollButtonTheme();
    void Relayout(); // and paint at once
    int GetButtonHeight(int nButton) const;
    void FillPaneBackground(CDC* pDC, CRect rect);

    COLORREF m_clrLabels = COLORREF(-1);
    COLORREF m_clrTransparent = RGB(255, 0, 255);
    COLORREF m_clrPane = COLORREF(-1);
    CZynImageStrip m_backImage;
    UINT m_nBackImageId = 0;
    BOOL m_bHighColorBackground = FALSE; // there is an image behind the buttons
    BOOL m_bOwnImages = FALSE;
    CZynImageStrip m_ownImages;
    CZynButton m_btnUp;
    CZynButton m_btnDown;
    int m_nScrollOffset = 0;
    int m_nFirstVisible = 0;
    BOOL m_bCanScrollDown = FALSE;
    int m_nSpacing = 0; // above the first button and below each
    BOOL m_bLayoutOnlyResize = FALSE;
    BOOL m_bPageScroll = FALSE;
    FlatMode m_flatMode = NotFlat;
    HWND m_hLastBar = nullptr; // the shortcut bar that it was dragged out of

    friend class CZynOutlookButton;
};
