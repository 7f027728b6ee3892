#pragma once
#include <array>

#include "controls/ZynButton.h"
#include "core/SecondClick.h"
#include "menus/ZynBaseTabWnd.h"

class CZynOutlookBar;
class CZynOutlookBarToolBar;
class CZynOutlookPopupWnd;

// The two buttons at the right end of page buttons that scroll the page.
class CZynOutlookSrcrollButton : public CZynButton
{
    DECLARE_DYNAMIC(CZynOutlookSrcrollButton)

public:
    void OnFillBackground(CDC* dc, CRect rect) override;
    void OnDrawBorder(CDC* dc, CRect& rect, UINT state) override;
};

// The tab window of the shortcut bar. Every page has a button as wide as the window; those up to the active page lie
// at the top, the others at the bottom, the page between them.
class CZynOutlookWnd : public CZynBaseTabWnd
{
    DECLARE_DYNCREATE(CZynOutlookWnd)

public:
    CZynOutlookWnd();
    ~CZynOutlookWnd() override;

    using CZynBaseTabWnd::Create;
    virtual BOOL Create(const RECT& rect, CWnd* parentWnd, UINT id);

    // Pages slide to their place when their button is clicked. For all windows.
    static void EnableAnimation(BOOL enable = TRUE) { m_bAnimation = enable; }
    static BOOL IsAnimationEnabled() { return m_bAnimation; }
    void EnableScrollButtons(BOOL enable, BOOL up = TRUE, BOOL down = TRUE);
    enum LabelAlignment { AlignLeft = TA_LEFT, AlignRight = TA_RIGHT, AlignCenter = TA_CENTER };
    void SetLabelAlignment(LabelAlignment alignment);
    void SetBorderWidth(int width);
    void SetBottomLine(BOOL line = TRUE); // below the page
    const CRect& GetPageRect() const { return m_rectPage; }
    CString GetPageLabel(int index) const; // in the language of now

    // --- The look of a navigation pane, which the bar switches on
    BOOL IsNavigationPane() const;
    BOOL IsToolBarOnly() const; // no page buttons, an icon for every page
    void UpdateNavigationPane();
    int GetWantedPageButtons() const { return m_nWantedPageButtons; }
    void SetWantedPageButtons(int count); // -1: as many as there is room for
    virtual void ShowMorePageButtons() { ChoosePageButtons(GetVisiblePageButtonsNum() + 1); }
    virtual void ShowFewerPageButtons() { ChoosePageButtons(GetVisiblePageButtonsNum() - 1); }
    virtual BOOL CanShowMorePageButtons() const;
    virtual BOOL CanShowFewerPageButtons() const;
    virtual void ShowOptionsDialog(); // the order of the pages, and which are shown
    virtual int GetVisiblePageButtonsNum() const;
    void SetCaptionShown(BOOL show = TRUE);
    void SetSeparatorLine(BOOL line = TRUE);
    // Images of the bar at the bottom, in place of those of the pages. They are loaded again for another resolution.
    BOOL SetToolbarImageList(UINT resourceId, int cx, COLORREF transparentColor = RGB(255, 0, 255),
                             BOOL remember = TRUE);
    CImageList* GetToolbarImageList(); // null: none
    CSize GetToolbarImageSize() const { return m_toolBarImages.GetSafeHandle() ? m_sizeToolBarImage : GetImageSize(); }

    // --- Collapsed, the pane is a strip with the page's name, which opens the page beside it.
    void EnableMinimizeButton(BOOL enable = TRUE);
    virtual void ExpandOrCollapse(BOOL expand); // only while its bar is docked at the left or right
    BOOL IsCollapsed() const { return m_bCollapsed; }
    int GetExpandedWidth() const; // at 96 DPI, as it is stored
    void SetExpandedWidth(int width);
    CRect GetMinimizeButtonRect() const { return m_parts[MinimizeButton]; }
    CRect GetCollapsedCaptionRect() const { return m_parts[CollapsedCaption]; }
    CZynOutlookPopupWnd* GetPagePopup() const { return m_pPagePopup; }
    void OnPagePopupGone();

    // --- As tab windows do
    BOOL SetActiveTab(int index) override;
    BOOL IsPtInTabArea(CPoint point) const override;
    void GetTabArea(CRect& topRect, CRect& bottomRect) const override;
    void RecalcTabsHeight() override;
    void RecalcLayout() override;
    BOOL OnRenameTab(int index, CString& text) override;
    void OnBeforeRename(int index, CString& text) override;
    void CalcEditRect(CRect& rect) const override;
    CWnd* FindTargetWnd(CPoint point) override;
    BOOL IsTabDetachable(int index) const override
    {
        return !IsNavigationPane() && CZynBaseTabWnd::IsTabDetachable(index);
    }
    BOOL IsLabelRestorable() const override { return !IsNavigationPane() || IsRenameEnabled(); } // else the program's
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;

    BOOL OnSetAccData(long child) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** result) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL PreTranslateMessage(MSG* msg) override;

    CSecondClick m_SecondClick; // after one on a page's button, which may have moved away from the mouse

protected:
    int ResolveTabIndex(int index) const override;
    CString TranslateLabel(const CZynTabRecord& tab) const override;
    void RestoreActiveTab() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg void OnMouseLeave();
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnCancelMode();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg void OnUpdateMenuCommand(CCmdUI* cmdUI);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // The old page on its way out.
    struct Slide {
        CBitmap picture;
        CRect rect;
    };

    // What can be pressed in the caption
    enum CaptionPart { NoPart = -1, MinimizeButton, CollapsedCaption, PartCount };
    static constexpr UINT_PTR MinimizeToolId = 32676; // among the tooltips of the tabs

    CZynOutlookBar* GetBar() const;
    BOOL ArePageButtonsShown() const { return GetVisibleTabsNum() > 1 || !IsSingleTabHidden(); }
    int GetLabelCategory() const;
    void ChoosePageButtons(int count); // by the user
    void LayoutNavigationPane(CRect clientRect);
    void LayoutCaptionParts();
    void DrawNavigationPane(CDC* dc);
    void DrawCaptionParts(CDC* dc);
    int HitTestPart(CPoint point) const;
    void SetHotPart(int part);
    void SetPressedPart(int part);
    void PressPart(int part);
    int GetCollapsedWidth() const;
    bool IsAtRight() const; // of its frame
    void OpenPagePopup();
    void ClosePagePopup();
    CaptionPart GetAccPart(long child) const;
    BOOL LoadToolBarImages();
    void PlacePageButtons(CRect clientRect);
    void PlaceScrollButtons(CRect clientRect);
    void PlacePages();
    void ShowPage(CWnd* page);
    void SlideTo(int index, CWnd* oldPage);
    void DrawAll(CDC* dc);
    void FillBarBackground(CDC* dc, CRect clientRect);
    void DrawPageButton(CDC* dc, int index);
    void CreateToolTip();

    CRect m_rectPage = CRect(0, 0, 0, 0);
    int m_nBorderWidth = 0;
    BOOL m_bBottomLine = FALSE;
    BOOL m_bScrollButtons = FALSE;
    CZynOutlookSrcrollButton m_btnUp;
    CZynOutlookSrcrollButton m_btnDown;
    LabelAlignment m_labelAlignment = AlignCenter;
    std::unique_ptr<Slide> m_pSlide;
    int m_nWantedPageButtons = -1;
    int m_nFittingPageButtons = 0;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    CRect m_rectSplitter = CRect(0, 0, 0, 0);
    BOOL m_bSplitterDrag = FALSE;
    std::unique_ptr<CZynOutlookBarToolBar> m_pToolBar; // of the navigation pane
    BOOL m_bCaption = TRUE;
    BOOL m_bSeparatorLine = TRUE; // around the page

    struct {
        UINT id = 0;
        int cx = 0;
        COLORREF transparentColor = 0;
        HINSTANCE instance = nullptr;
    } m_toolBarResource;
    CImageList m_toolBarImages;
    CSize m_sizeToolBarImage = CSize(0, 0);

    BOOL m_bMinimizeButton = FALSE;
    BOOL m_bCollapsed = FALSE;
    int m_nExpandedWidth = 0; // at this resolution:
    UINT m_nDpi = 0;
    std::array<CRect, PartCount> m_parts;
    int m_nHotPart = NoPart;
    int m_nPressedPart = NoPart;
    BOOL m_bTrackingLeave = FALSE;
    CZynOutlookPopupWnd* m_pPagePopup = nullptr; // deletes itself
    BOOL m_bClosedByPress = FALSE;               // on the strip's caption, which doesn't open the page again

    static inline BOOL m_bAnimation = FALSE;
};
