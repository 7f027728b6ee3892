#pragma once
#include "bars/toolbars/CustomizeButton.h"
#include "bars/toolbars/ZynToolBar.h"

class CZynOutlookWnd;

// Opens the menu that shows more or fewer page buttons.
class CZynOutlookCustomizeButton : public CCustomizeButton
{
    DECLARE_SERIAL(CZynOutlookCustomizeButton)

public:
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parent = nullptr) override;
    BOOL TakesMenuCommand(UINT command) override;
    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customizeMode = FALSE,
                BOOL highlight = FALSE, BOOL drawBorder = TRUE, BOOL grayDisabledButtons = TRUE) override;

    CZynOutlookWnd* m_pOutlookWnd = nullptr;
};

// The bar at the bottom of a navigation pane: an icon for every page that has no button.
class CZynOutlookBarToolBar : public CZynToolBar
{
    DECLARE_DYNAMIC(CZynOutlookBarToolBar)

public:
    // Of the customize button's menu, then of the pages
    enum Command : UINT { ShowMoreCommand = 61952, ShowFewerCommand, OptionsCommand, FirstPageCommand };

    explicit CZynOutlookBarToolBar(CZynOutlookWnd& owner);

    void Fill();                                            // after the pages or their buttons have changed
    BOOL AllowShowOnList() const override { return FALSE; } // it is a part of its pane
    BOOL CanFloat() const override { return FALSE; }
    // Nothing: it has the number of the program's first one.
    BOOL SaveState(LPCTSTR = nullptr, int = -1, UINT = UINT(-1)) override { return FALSE; }
    BOOL LoadState(LPCTSTR = nullptr, int = -1, UINT = UINT(-1)) override { return FALSE; }
    CSize CalcCellSize() override;
    void LayoutButtons() override;
    BOOL OnButtonClicked(CZynToolbarButton* button) override;
    void OnChangeVisualManager() override; // in some themes what is hot or active has a frame
    void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler) override;
    CCmdTarget* GetUpdateTarget() const override { return nullptr; } // the frame doesn't know the pages

protected:
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
    DECLARE_MESSAGE_MAP()

private:
    CSize GetIconSize() const;

    CZynOutlookWnd& m_owner;
    std::vector<int> m_pages; // the ids of their tabs, by button
    BOOL m_bFillLater = FALSE;
};
