#pragma once
#include "platform/platform.h"

// The base of windows with tabs: what a theme must know to draw one. The base answers for a window without tabs.
class CZynBaseTabWnd : public CWnd
{
    DECLARE_DYNAMIC(CZynBaseTabWnd)

public:
    enum Location { Bottom = 0, Top = 1 }; // where the strip lies

    // The look, from the style number 0 to 10 chosen at creation.
    virtual int GetTabStyle() const { return -1; }
    BOOL IsFlatTab() const { return GetTabStyle() == 1 || GetTabStyle() == 2; }
    BOOL IsSlantedTab() const;
    BOOL IsSteppedTab() const { return GetTabStyle() == 6 || GetTabStyle() == 7; }
    BOOL IsColorStripTab() const { return GetTabStyle() == 8; }
    BOOL IsContentOnlyTab() const { return GetTabStyle() == 10; }
    BOOL IsInPropertySheet() const;
    BOOL UsesDialogColors() const { return m_bDialogColors && !m_bCancelDialogColors; }

    virtual CRect GetTabsRect() const { return CRect(0, 0, 0, 0); }
    virtual int GetTabsHeight() const { return GetTabsRect().Height(); }
    virtual int GetTabBorderSize() const { return 0; }
    virtual int GetActiveTab() const { return -1; }
    virtual BOOL IsFirstTab(int index) const { return index == 0; } // in display order
    virtual int GetFirstVisibleTab() const { return 0; }
    virtual BOOL IsActiveInMdiGroup() const { return FALSE; }

    virtual CString GetTabLabel(int index) const { return CString(); }
    virtual HICON GetTabHicon(int index) const { return nullptr; }
    virtual int GetTabIcon(int index) const { return -1; }
    virtual CSize GetImageSize() const { return CSize(0, 0); }
    virtual CImageList* GetImageList() const { return nullptr; }
    virtual BOOL OnDrawTabImage(CDC* dc, int index, CRect rect) { return FALSE; }
    virtual CRect GetTabImageRect(int index, CRect tab, CSize image, BOOL narrow) const;
    virtual CRect GetTabTextRect(int index, CRect tab, CRect image) const;
    virtual COLORREF GetTabBkColorForDraw(int index) const { return COLORREF(-1); }
    virtual COLORREF GetTabTextColor(int index) const { return COLORREF(-1); }
    virtual COLORREF GetActiveTabTextColor() const;
    virtual BOOL IsTabLabelCentered(int index) const { return FALSE; }
    virtual BOOL ShowsTabFocus(int index) const { return FALSE; }
    virtual int GetTabBadge(int index, COLORREF& color, int& alignment) const { return 0; }
    virtual BOOL GetTabCloseButton(int index, CRect& rect, BOOL& hot, BOOL& pressed) const { return FALSE; }

    Location m_location = Top;
    BOOL m_bIsDlgControl = FALSE;
    BOOL m_bDialogColors = FALSE;
    BOOL m_bCancelDialogColors = FALSE;
    BOOL m_bCapitalLabels = FALSE;
    BOOL m_bNoPrefix = FALSE;
    BOOL m_bImageSizeIcons = FALSE;
    BOOL m_bLeftAlignedLabels = FALSE;
    BOOL m_bFullWidthLine = FALSE; // the line under the strip runs the full width

    static inline int m_nTabMargin = 4; // beside a tab's content, at 96 DPI
    static inline BOOL m_bImagesInNarrowTabs = TRUE;
};
