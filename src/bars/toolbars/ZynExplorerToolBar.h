/*
 * Declares the explorer bar and the three kinds of button it inserts itself: navigation with its
 * spacer, history, and the address placeholder. The bar holds commands, pictures and areas, while
 * the buttons report their size and look to it through overrides. A command of 0 means none
 * throughout, and a navigation button with id 0 is the spacer. The rectangles are valid only after
 * a layout.
 */
#pragma once
// The toolbar of a file explorer: back and forward, perhaps with a history, up and refresh; then the buttons of a
// resource, and an address window that takes what room is left. Buttons of navigation exist as long as there is a back
// command. The bar keeps no history of its own.

#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynExplorerToolBar : public CZynToolBar
{
    DECLARE_DYNCREATE(CZynExplorerToolBar)

public:
    enum HistoryPart { WholeHistory, BackHistory, ForwardHistory };

    BOOL Create(CWnd* parentWnd, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = AFX_IDW_TOOLBAR) override;
    using CZynToolBar::CreateEx;
    // This overload would hide those of the base, which the using declaration keeps callable.
    // ctrlStyle has no effect.
    BOOL CreateEx(CWnd* parentWnd, DWORD ctrlStyle, DWORD style, UINT id);

    // Each command may be 0 for none; the flat look draws signs of the theme in place of its pictures.
    void SetNavigationButtons(UINT backCmd, UINT forwardCmd, UINT historyDropDownCmd = 0, UINT historyItemCmd = 0,
                              int spacerWidth = 15, UINT upCmd = 0, BOOL flat = FALSE, UINT furtherCmd = 0,
                              UINT refreshCmd = 0, UINT fourthCmd = 0);
    // The window stays the caller's, and is enabled as its command is. Null removes it.
    void SetAddressBar(UINT cmd, HWND hwndAddress, BOOL stretch = TRUE, int minWidth = 50,
                       CRect marginsRect = CRect(0, 0, 0, 0));
    // stretchIndex is only written: it becomes the place of the stretching button, or -1 if there
    // is none in front of the customize button.
    int CalcButtonsWidth(CDC* dc, CSize defaultSize, int& stretchIndex);

    virtual BOOL LoadBitmapLocked(UINT images, UINT hot = 0, UINT disabled = 0, UINT menu = 0, UINT menuDisabled = 0);
    virtual BOOL LoadToolBarLocked(UINT resource, UINT hot = 0, UINT disabled = 0, UINT images = 0, UINT menu = 0,
                                   UINT menuDisabled = 0);
    virtual void LoadNavigationImages();
    virtual void DrawNavigationButton(CDC* dc, CZynToolbarButton* toolbarButton, BOOL forward, CRect rect,
                                      BOOL highlighted);
    virtual void DrawNavigationFrame(CDC* dc);
    // TRUE means that the menu was shown, even if nothing was chosen. OpenHistoryMenu sets
    // m_historyPart first, so an override can read there which part is wanted.
    virtual BOOL ShowHistoryMenu(CWnd* window, int x, int y);
    virtual void RefreshGlass();
    // An override that returns a colour changes both the tint of the glyphs and the choice between
    // normal and inverted ones.
    virtual COLORREF GetNavigationTextColor() { return UnsetColor; } // none of its own

    BOOL IsFlatNavigation() const { return m_bFlat; }
    BOOL IsHistoryMenuOpen() const { return m_bHistoryMenu; }
    // The point is in screen coordinates, as OnContextMenu receives it. The call returns only
    // after the menu has closed.
    void OpenHistoryMenu(CPoint point, HistoryPart part);
    UINT GetBackCommand() const { return m_uiBackCmd; }
    UINT GetForwardCommand() const { return m_uiForwardCmd; }
    // These sizes are those of the loaded strips, so they change with icon size and DPI.
    CSize GetNavigationImageSize() const { return m_NavImages.GetImageSize(); }
    CSize GetFrameImageSize() const { return m_FrameImages.GetImageSize(); }
    CSize GetGlyphSize() const { return m_Glyphs.GetImageSize(); }

    BOOL m_bGlass = TRUE; // the frame's glass reaches under the bar, where there is any

    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* ti) const override;
    void OnChangeRTL(BOOL rtl) override;
    void OnChangeVisualManager() override;
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    void ShowControlBar(BOOL show, BOOL delay, BOOL activate) override;
    // Both report success without storing or reading anything: the buttons follow from what the
    // setters were given.
    BOOL LoadState(LPCTSTR, int, UINT) override { return TRUE; }
    BOOL SaveState(LPCTSTR, int, UINT) override { return TRUE; }
    void OnLargeIconsChanged() override { LoadNavigationImages(); }
    void OnFillBackground(CDC* dc) override;
    void LayoutButtons() override;
    CSize CalcLayout(DWORD mode, int length = -1) override;
    int GetMaxButtonHeight() override;

protected:
    // Turns the length of the buttons into the given length while there is a stretching address.
    Length FindLength() const override;

    HistoryPart m_historyPart = WholeHistory; // that the open menu shows

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnShowWindow(BOOL show, UINT status);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg LRESULT OnThemeChange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPostedDpi(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    struct NavigationButton {
        UINT nCommand;
        int nGlyph;   // its place in the glyphs
        // Four pictures belong to each button, so up starts at 12 and its hot picture is 12 + 2 =
        // 14.
        int nPicture; // its first state in the pictures
    };

    void InsertMissingButtons();
    void InsertNavigationButtons(int& index);
    NavigationButton GetNavigationButton(UINT command, BOOL forward) const;
    void DrawFlatButton(CDC* dc, CZynToolbarButton* button, int glyph, CRect rect, BOOL highlighted, int state);
    BOOL LayOutStretched();
    void CenterButtons();
    void UpdateNavigationRects();
    void ShowAddress(BOOL show);
    void ExtendGlass();
    BOOL DragFrame(UINT message, CPoint point);
    COLORREF GetGlyphColor();
    void LoadStrip(CZynImageStrip& strip, UINT id, CSize size);

    // The key to the navigation: while it is 0, InsertMissingButtons inserts none of the other
    // navigation buttons either.
    UINT m_uiBackCmd = 0;
    UINT m_uiForwardCmd = 0;
    // Gets a button only if there is a forward command too.
    UINT m_uiHistoryDropDownCmd = 0;
    // The command of the entry in the history menu; while it is 0 no menu is shown.
    UINT m_uiHistoryItemCmd = 0;
    UINT m_uiUpCmd = 0;
    UINT m_uiFurtherCmd = 0;
    UINT m_uiRefreshCmd = 0;
    UINT m_uiFourthCmd = 0;
    BOOL m_bFlat = FALSE;
    // Before scaling by DPI; InsertNavigationButtons scales it.
    int m_nSpacerWidth = 15;
    CZynImageStrip m_NavImages;
    // One picture for each state of the history: none or disabled, normal, hot and open.
    CZynImageStrip m_FrameImages;
    // The three glyph strips come from the same resource and differ only in colour.
    CZynImageStrip m_Glyphs;
    CZynImageStrip m_GlyphsInverted;
    CZynImageStrip m_GlyphsDisabled;
    // From back to just past forward. The frame is drawn here, and reaches on to the right edge of
    // m_rectHistory.
    CRect m_rectFrame = CRect(0, 0, 0, 0);
    CRect m_rectNavigation = CRect(0, 0, 0, 0);
    CRect m_rectHistory = CRect(0, 0, 0, 0);
    BOOL m_bHistoryMenu = FALSE;
    // Either equal to m_uiAddressCmd or 0, when the address keeps its own width.
    UINT m_uiStretchCmd = 0;
    UINT m_uiAddressCmd = 0;
    // Kept by OnShowWindow, so that a hidden bar asks for no glass.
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
    // An id of 0 makes a spacer, and only then does the bar pass a width.
    explicit CZynExplorerNavigationButton(UINT id = 0, int spacerWidth = 0);

    void CopyFrom(const CZynToolbarButton& src) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customizeMode = FALSE,
                BOOL highlight = FALSE, BOOL drawBorder = TRUE, BOOL grayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    // FALSE for the spacer, which keeps it out of the area that the navigation's frame is drawn
    // around.
    BOOL IsExplorerNavigationButton() const override { return m_nID != 0; }
    BOOL HasFlatNavigationLook() const override;
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
    BOOL HasBorder() const override { return FALSE; }

    BOOL IsSpacer() const { return m_nID == 0; }

private:
    // Already scaled when the bar passes it in.
    int m_nSpacerWidth;
};

// Opens the history.
class CZynExplorerNavigationHistoryButton : public CZynToolbarMenuButton
{
    DECLARE_DYNCREATE(CZynExplorerNavigationHistoryButton)

public:
    explicit CZynExplorerNavigationHistoryButton(UINT id = 0);

    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customizeMode = FALSE,
                BOOL highlight = FALSE, BOOL drawBorder = TRUE, BOOL grayDisabledButtons = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    CRect GetRect() const override;
    BOOL OnClick(CWnd* window, BOOL delay = TRUE) override;
    // Counts as navigation, so it lies within m_rectNavigation and is removed along with the
    // others when the commands change.
    BOOL IsExplorerNavigationButton() const override { return TRUE; }
    BOOL HasFlatNavigationLook() const override;
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }
};

// Keeps the place of the address window.
class CZynExplorerAddressButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynExplorerAddressButton)

public:
    // Needed by DECLARE_SERIAL, whose CreateObject builds the button without arguments.
    CZynExplorerAddressButton() = default;
    CZynExplorerAddressButton(UINT id, HWND hwnd, int width, const CRect& marginsRect);

    void CopyFrom(const CZynToolbarButton& src) override;
    // Draws nothing, since the address window paints itself.
    void OnDraw(CDC*, const CRect&, CZynImageStrip*, BOOL, BOOL, BOOL, BOOL, BOOL) override {}
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    void SetRect(const CRect& rect) override;
    // The window is no part of the button, so it has to be moved along with it.
    void OnMove() override { PlaceWindow(); }
    void OnSize(int width) override;
    void OnShow(BOOL show) override;
    void SetStyle(UINT style) override;
    HWND GetHwnd() const override { return m_hwnd; }
    BOOL CanBeStretched() const override { return TRUE; }
    BOOL CanBeShownOnCustomizeMenu() const override { return FALSE; }

private:
    void PlaceWindow();

    HWND m_hwnd = nullptr; // the application's
    // The bar passes its minimum width here; LayOutStretched adds the free room to the calculated
    // size, not to this field.
    int m_nWidth = 0;
    CRect m_rectMargins = CRect(0, 0, 0, 0);
};
