#pragma once
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/LightButton.h"
#include "core/SecondClick.h"

class CZynOutlookBar;
class CZynOutlookBarPane;

// A large image with its label below it.
class CZynOutlookButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynOutlookButton)

public:
    BOOL CanBeDropped(CZynToolBar* target) const override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customizeMode = FALSE,
                BOOL highlight = FALSE, BOOL drawBorder = TRUE, BOOL grayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void OnChangeParentWnd(CWnd* wndParent) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
    virtual CRect GetImageRect() const;
    void SetImage(int image) override { m_nImage = image; }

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
    void DrawLabel(CDC* dc, CRect rect, const CString& label, BOOL highlight, BOOL horz);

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
    virtual BOOL Create(CWnd* parentWnd, DWORD style, UINT id, DWORD options); // ZYN_BAR_ bits

    // --- Buttons. -1 is the end.
    BOOL AddButton(LPCTSTR label, UINT command, int image, int insertAt = -1);
    BOOL AddButton(HICON icon, LPCTSTR label, UINT command, int insertAt = -1, BOOL alphaBlend = FALSE);
    // All panes share their images, unless they were given their own before the first button.
    void EnableOwnImages(BOOL enable = TRUE);
    BOOL LoadImages(UINT resourceId, int cx, int cy); // 0: none
    void ClearImages() { GetImages().Clear(); }
    CZynImageStrip& GetImages();

    // --- Looks
    void SetBackImage(UINT resourceId); // tiled; 0: none
    void SetBackColor(COLORREF color);  // -1: as the theme has it
    void SetTextColor(COLORREF color);
    void SetTransparentColor(COLORREF color);
    void SetButtonSpacing(int spacing);
    void SetFlatMode(FlatMode mode);
    BOOL IsFlatMode() const;
    BOOL HasBackImage() const { return m_bHighColorBackground; }

    // --- Scrolling
    void EnsureVisible(int button);
    BOOL ScrollToButton(int button); // which is the first one then
    void ScrollUp();
    void ScrollDown();
    void ScrollPageUp();
    void ScrollPageDown();
    // Down by so many pixels, up below 0. What is beyond the end comes back as over-pan.
    virtual BOOL ScrollByOffset(int dy, CSize& overPanSize);
    void SetPageScrollMode(BOOL pages = TRUE) { m_bPageScroll = pages; } // the scroll buttons turn pages
    int GetScrollOffset() const { return m_nScrollOffset; }
    int GetFirstVisibleButton() const { return m_nFirstVisible; }
    BOOL CanScrollDown() const { return m_bCanScrollDown; }
    // Its place has changed, but its buttons stay as wide as they are.
    void SetLayoutOnlyResize(BOOL only) { m_bLayoutOnlyResize = only; }

    // --- For derived panes
    virtual BOOL IsCustomDrawBackground() const { return FALSE; }
    virtual void OnDrawBackgroundDecoration(CDC* dc) {}
    virtual BOOL OnDrawButtonImage(CDC* dc, CZynOutlookButton* button, CRect imageRect) { return FALSE; }
    virtual BOOL OnDrawButtonBadge(CDC* dc, CZynOutlookButton* button, CRect imageRect) { return FALSE; }

    // --- As toolbars do
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL CanBeAttached() const override { return TRUE; }
    DWORD GetCurrentAlignment() const override { return m_dwBarStyle & CBRS_ORIENT_VERT; }
    BOOL CanFloat() const override { return FALSE; }
    BOOL AllowShowOnBarMenu() const override { return FALSE; }
    BOOL AllowShowOnList() const override { return !m_bLocked; } // else there is nothing to arrange
    // It is carried from one shortcut bar to another, or back to its own.
    BOOL DockTargetHitTest(int sensitivity, CZynBaseControlBar*& target) override;
    BOOL CanChangeState(CRect rect, int method) override;
    BOOL PerformDock(CZynBaseControlBar* target, LPCRECT rect, int method) override;
    CSize CalcFixedLayout(BOOL stretch, BOOL horz) override;
    void DoPaint(CDC* dc) override;
    void RemoveAllButtons() override;
    BOOL CanReset() const override { return !m_OrigButtons.IsEmpty(); }
    BOOL RestoreOriginalState() override;
    BOOL MergeWithOriginalButtons(const CObList& buttons) override;
    void LayoutButtons() override;
    void OnChangeVisualManager() override;
    DROPEFFECT OnDragOver(COleDataObject* data, DWORD keyState, CPoint point) override;
    CZynToolbarButton* CreateDroppedButton(COleDataObject* data) override;
    BOOL EnableContextMenuItems(CZynToolbarButton* button, CMenu* menu) override;
    BOOL OnGesturePan(const CPoint& fromPoint, const CPoint& toPoint, CSize& overPanSize) override;

protected:
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp);
    afx_msg void OnSysColorChange();
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg LRESULT OnGetGestureConfig(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    enum Timer : UINT_PTR { TimerUp = 1, TimerDown = 2 };

    BOOL InternalAddButton(LPCTSTR label, UINT command, int image, int insertAt);
    BOOL LoadBackImage(UINT resourceId);
    CSize GetScrollButtonSize() const;
    void PlaceScrollButton(CZynButton& button, BOOL show, CPoint point);
    void ScrollStep(UINT_PTR timer);
    void StopScrolling();
    void UpdateScrollButtonTheme();
    void Relayout(); // and paint at once
    int GetButtonHeight(int button) const;
    void FillPaneBackground(CDC* dc, CRect rect);

    COLORREF m_clrLabels = NoColor;
    COLORREF m_clrTransparent = RGB(255, 0, 255);
    COLORREF m_clrPane = NoColor;
    CZynImageStrip m_backImage;
    UINT m_nBackImageId = 0;
    BOOL m_bHighColorBackground = FALSE; // there is an image behind the buttons
    BOOL m_bOwnImages = FALSE;
    CZynImageStrip m_ownImages;
    struct ScrollButton : LightButton<CZynButton> {
        BOOL LeavesFocus() const override { return TRUE; } // who scrolls goes on with what he did
    };
    ScrollButton m_btnUp;
    ScrollButton m_btnDown;
    CSecondClick m_ScrollClick; // the last one, whose button has gone if it has led to the end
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
