/*
 * Lets the user pick tools from pages that stand in one of two containers. A CZynToolBoxPage owns
 * its tools and does their layout, drawing and hit testing for both; it reaches its container
 * through one of two back pointers and reports clicks through OnClickTool. In CZynToolBox a page
 * scrolls by whole rows, while CZynToolBoxEx ties each page to a group of a tasks pane. The
 * rectangle stored in each tool links the parts: the page's layout writes it, and painting, hit
 * testing, tooltips and accessibility read it.
 */
#pragma once
// Toolboxes, as form designers have them: tools to pick, on pages. One kind has its pages on a shortcut bar, the other
// among the groups of a tasks pane, where several are open at once and a text narrows the tools.

#include <memory>
#include <vector>

#include "bars/toolbars/ZynToolbarButton.h"
#include "controls/ZynEdit.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynOutlookBar.h"
#include "menus/ZynTasksPane.h"

class CZynToolBox;
class CZynToolBoxEx;

// One tool: checked when it is the picked one.
class CZynToolBoxButton : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolBoxButton)

public:
    CZynToolBoxButton() = default;
    // Its image is one of the page's, so menus and toolbars with the same command must not take the number.
    CZynToolBoxButton(LPCTSTR text, int image, UINT command) : CZynToolbarButton(command, image, text, FALSE, TRUE) {}

    CString GetLabel() const;              // translated
    void ApplyFilter(const CString& text); // upper case

    // Stays TRUE until a filter is applied. It is only one of the conditions in
    // CZynToolBoxPage::IsToolDisplayed, so a matching tool can still be hidden.
    BOOL m_bMatchesFilter = TRUE;
};

class CZynToolBoxPage : public CZynControlBar
{
    DECLARE_DYNCREATE(CZynToolBoxPage)

public:
    CZynToolBoxPage() = default;
    ~CZynToolBoxPage() override;

    // --- Tools
    CZynToolBoxButton* AddTool(LPCTSTR text, int image, UINT command);
    // Destroys the buttons, so pointers got earlier from AddTool or GetTool must not be used
    // afterwards.
    void RemoveAllTools();
    int GetToolCount() const { return int(m_tools.size()); }
    // Gives null for an index outside the list. Callers rely on this and pass -1 for "no tool"
    // without a check of their own.
    CZynToolBoxButton* GetTool(int index) const;
    int FindToolById(UINT command) const;
    BOOL IsToolDisplayed(const CZynToolBoxButton& tool) const;
    BOOL IsToolFullyVisible(int index) const;
    // A page without tools counts as AllEnabled, because the count of enabled tools is first
    // compared with the count of tools, and both are 0.
    enum EnabledState { NoneEnabled, AllEnabled, SomeEnabled };
    EnabledState GetEnabledState() const;
    BOOL SetImages(UINT resourceId, CSize size = CSize(16, 16));

    // --- Picking
    int HitTest(CPoint point) const;
    void ClickTool(int index);
    void SelectTool(int index, BOOL redraw = TRUE); // -1: none
    // The search starts one step outside the list, so that the first index tried is 0 here and the
    // last tool in SelectLast. With nothing selected, SelectNext also begins at 0, while
    // SelectPrev finds nothing.
    BOOL SelectFirst() { return SelectFrom(-1, 1); }
    BOOL SelectLast() { return SelectFrom(GetToolCount(), -1); }
    BOOL SelectNext() { return SelectFrom(m_nSelected, 1); }
    BOOL SelectPrev() { return SelectFrom(m_nSelected, -1); }
    int GetSelected() const { return m_nSelected; }
    void SetHotTool(int index);
    void RedrawTool(int index);
    // Unlike the rectangle stored in the tool, this one ignores the scroll position and isn't
    // emptied for tools out of view.
    CRect GetToolPlace(int index) const; // with nothing scrolled; empty while the tool isn't displayed

    // --- Layout
    BOOL ApplyFilter(const CString& text, BOOL select); // upper case; FALSE: no tool has it
    // Returns 0 when there are tools but none is displayed, and also when the page is empty and
    // has no text for that case.
    int CalcHeight(int width);
    // A nonzero offset takes precedence over the scrolling by rows, as the layout then ignores
    // m_nFirstRow.
    void SetScrollOffset(int pixels);
    void ScrollRows(BOOL down);
    BOOL CanScrollUp() const { return m_nFirstRow > 0; }
    BOOL CanScrollDown() const { return m_nRowsBelow > 0; }
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;
    void DoPaint(CDC* dc) override;
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnGesturePan(const CPoint& from, const CPoint& to, CSize& overPanSize) override;

    LONG GetAccChildCount() override;
    HRESULT HitTestAccChild(CPoint point, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(long child) override;

    BOOL m_bIconsOnly = FALSE; // in a grid
    BOOL m_bShowDisabled = FALSE;
    // IsToolDisplayed doesn't look at this flag; it is about the page, not about its tools.
    BOOL m_bShown = TRUE;
    CString m_strEmptyText;            // where there is no tool
    // Neither container is owned by the page. With both pointers null the page index is -1 and
    // clicks are reported to nobody.
    CZynToolBox* m_pToolBox = nullptr; // the page stands in one of these
    CZynToolBoxEx* m_pToolBoxEx = nullptr;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point) {}
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint pt);
    afx_msg void OnContextMenu(CWnd* window, CPoint point);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnUpdateToolTips(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeLanguage(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnNeedTipText(UINT id, NMHDR* header, LRESULT* result);
    DECLARE_MESSAGE_MAP()

private:
    BOOL SelectFrom(int index, int step);
    CSize GetCellSize(int width) const;
    int GetColumns(int width) const;
    // The end must lie between 0 and the tool count, since it is added to an iterator unchecked.
    int CountDisplayed(int end) const; // of the tools before this one
    CRect GetCell(int place) const;    // with nothing scrolled
    void RecalcLayout();
    void DrawTool(CDC* dc, CZynToolBoxButton& tool);
    int GetPageIndex() const;

    // The buttons are held by pointer, so their addresses stay the same when the vector grows.
    // What AddTool returned is valid until the tools are removed or the page goes away.
    std::vector<std::unique_ptr<CZynToolBoxButton>> m_tools;
    CZynImageStrip m_images;
    // Kept so that the images can be loaded again at another DPI; 0 means that there are none.
    UINT m_nImagesId = 0;
    // In pixels after scaling. At (0, 0) the cells reserve no room for an image and the text moves
    // left.
    CSize m_sizeImage = CSize(0, 0);
    int m_nSelected = -1;
    int m_nHot = -1;
    // Counts whole rows scrolled out at the top; used only while m_nScrollOffset is 0.
    int m_nFirstRow = 0;
    // Written by RecalcLayout, so it is only as current as the last layout. A row that is cut off
    // at the bottom counts too.
    int m_nRowsBelow = 0;
    int m_nScrollOffset = 0;
    // TRUE from the request for WM_MOUSELEAVE until that message arrives, as a request lasts for
    // one leave only.
    BOOL m_bTrackingLeave = FALSE;
    // Made through CZynTooltipFactory and given back to it in OnDestroy; null while there is no
    // tooltip.
    CToolTipCtrl* m_pToolTip = nullptr;
};

// The shortcut bar within a toolbox.
class CZynToolBoxPagesBar : public CZynOutlookBar
{
public:
    BOOL UsesCommandLabels() const override { return TRUE; }
    void OnPageActivated() override;
    void OnScrollPage(BOOL down) override;

    CZynToolBox* m_pToolBox = nullptr;
};

class CZynToolBox : public CZynDockingControlBar
{
    DECLARE_SERIAL(CZynToolBox)

public:
    CZynToolBox() = default;

    CZynToolBoxPage* AddPage(LPCTSTR caption);
    int GetPageCount() const { return int(m_pages.size()); }
    CZynToolBoxPage* GetPage(int index) const;
    int GetPageIndex(const CZynToolBoxPage* page) const;
    int GetActivePageIndex() const;

    // The page calls this for enabled tools only, after it has selected the tool.
    virtual void OnClickTool(int page, int tool);
    // FALSE makes the page hand the message to its base class; TRUE means that it has been dealt
    // with.
    virtual BOOL OnToolContextMenu(CPoint point, CZynToolBoxPage* page, int tool) { return FALSE; }
    void UpdateScrollButtons(int page);
    void ScrollActivePage(BOOL down);
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;

    UINT m_nCommand = 0; // 0: the pane's own id

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg LRESULT OnGetGestureConfig(WPARAM, LPARAM) { return TRUE; }
    DECLARE_MESSAGE_MAP()

private:
    // Declared before the pages, and so destroyed after them: members go in reverse order, and
    // each page destroys its own window first.
    CZynToolBoxPagesBar m_bar;
    std::vector<std::unique_ptr<CZynToolBoxPage>> m_pages;
};

class CZynToolBoxEx : public CZynTasksPane
{
    DECLARE_SERIAL(CZynToolBoxEx)

public:
    CZynToolBoxEx();

    CZynToolBoxPage* AddToolPage(LPCTSTR caption);
    int GetToolPageCount() const { return int(m_toolPages.size()); }
    CZynToolBoxPage* GetToolPage(int index) const;
    int GetPageGroupIndex(const CZynToolBoxPage* page) const;
    CZynToolBoxButton* GetSelectedTool(int& page) const;
    void EnableFilter(BOOL enable = TRUE); // an edit box above the pages
    void SetFilter(const CString& text);
    void OnAddTool(CZynToolBoxButton& tool);

    virtual void OnClickTool(int page, int tool);
    // Called after the clicked tool is selected and the selections on other pages are cleared. The
    // tool is -1 when the click met none.
    virtual BOOL OnToolContextMenu(CPoint point, CZynToolBoxPage* page, int tool) { return FALSE; }
    int ClearOtherSelections(int page);

    using CZynTasksPane::OnGesturePan;
    BOOL IsToolBoxStyle() const override { return TRUE; }
    int GetDockingMode() const override { return CZynDockingControlBar::GetDockingMode(); }
    BOOL FocusNextItem() override { return MoveSelection(TRUE); }
    BOOL FocusPrevItem() override { return MoveSelection(FALSE); }
    BOOL ActivateFocusedItem() override;
    BOOL ProcessNavigationKey(UINT key) override;
    BOOL ToggleGroup(CZynTaskGroup* group, BOOL immediately) override;
    void OnClipTaskWindow(HWND window, int hiddenTop) override;
    void FillBackground(CDC* dc, CRect rect) override;
    void AdjustSizeImmediate(BOOL recalc = TRUE) override;

    UINT m_nCommand = 0;
    BOOL m_bShowDisabledPages = FALSE; // on which no tool is enabled
    CString m_strNoMatches;

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnFilterChanged();
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    void LayOutPosted() override;

private:
    static constexpr UINT FilterId = 17343;

    int GetFilterHeight() const;
    BOOL MoveSelection(BOOL forward);
    BOOL MoveByPage(BOOL down);
    int FindVisiblePage(int from, int step) const; // -1: there is none
    void SelectCaption(int page);
    void ShowSelected();        // its page opens
    int GetFocusedPage() const; // with the selected tool, or the focus on its caption
    CRect GetToolRect(int page, int tool) const;
    CZynTaskGroup* GetPageGroup(int index) const;

    // Joins a page with its group. The page window is owned here, the group is only pointed to.
    struct ToolPage {
        std::unique_ptr<CZynToolBoxPage> window;
        CZynTaskGroup* group;
    };
    std::vector<ToolPage> m_toolPages;
    CZynEdit m_filter;
    CString m_strFilter;
    BOOL m_bFilter = FALSE;
    BOOL m_bAdjusting = FALSE;
};
