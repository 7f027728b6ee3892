#pragma once
// The gallery: pictures to choose from. On a panel it shows some rows of them beside icons that scroll and drop it
// down; without the room, or where it was asked to, it is a button with a menu. One item is the selected one; all
// galleries of a command show the same.

#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonPaletteIcon.h"

class CZynRibbonPaletteButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteButton)

public:
    enum { AsBarSays = 2 }; // m_nScrollButtons
    enum CheckBoxLocation { TopLeft, BottomLeft, TopRight, BottomRight };
    enum LabelLocation { LabelOnTop, LabelCentered, LabelAtBottom };

    CZynRibbonPaletteButton() = default;
    // The images of the items are of the application; 0: none.
    CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage = -1, int largeImage = -1, UINT images = 0,
                            int imageWidth = 0, UINT smallImages = 0, int smallImageWidth = 0,
                            int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);
    // A derived class draws the items.
    CZynRibbonPaletteButton(UINT id, LPCTSTR text, int smallImage, int largeImage, CSize item, int count,
                            BOOL defaultStyle = TRUE, CSize smallItem = CSize(0, 0),
                            int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);

    // --- Items
    void AddGroup(LPCTSTR name, int itemCount) {} // of items that a derived class draws
    virtual void Clear() {}
    using CZynRibbonButton::AddSubItem;
    void AddSubItem(CZynBaseRibbonElement* element, int index, BOOL onTop); // a menu item above or below the icons
    // Each tooltip may hold a description and a label, too, on lines of their own.
    void SetItems(const CZynImageStrip& images, const CStringArray& groups, const CArray<int, int>& groupSizes,
                  const CStringArray& toolTips, const CStringArray& keys)
    {
    }
    int GetItemCount() const { return 0; }
    void CreateIcons() {} // done by itself where they are needed

    // --- Selection. None of these sends a command.
    int GetSelectedItem() const { return -1; }
    static int GetLastSelectedItem(UINT commandID) { return -1; } // -1: none yet
    void SelectItem(int index, BOOL ensureVisible = TRUE, BOOL sync = TRUE) {}
    void SetItemChecked(int index, BOOL checked) {} // its check box
    void EnsureVisible(int index, BOOL redraw = TRUE) {}

    void SetNotifyID(UINT id) { m_nNotifyID = id; }
    void SetHostWindow(CWnd* control) {}                           // in which it stands, outside a ribbon
    CZynRibbonPaletteIcon* GetLastIcon() const { return nullptr; } // "More"; null without icons

    // --- For derived galleries
    virtual BOOL IsButtonMode() const { return m_bButtonMode; }
    virtual int GetScrollButtonsMode(BOOL resolve) const { return m_nScrollButtons; }
    virtual void SetTextItems(BOOL enable, BOOL highlightChecked = FALSE) {}
    virtual CSize GetIconSize() { return CSize(0, 0); }
    virtual CSize GetItemSize() { return GetIconSize(); }
    virtual int GetMenuGroupGap() const { return 0; }
    BOOL UpdateIconMode() { return FALSE; } // TRUE: small icons
    virtual BOOL CanClickIcon(CZynRibbonPaletteIcon* icon, CPoint point) { return TRUE; }
    virtual void OnClickPaletteIcon(CZynRibbonPaletteIcon* icon) {}
    virtual void OnCheckPaletteIcon(CZynRibbonPaletteIcon* icon) {}
    virtual BOOL OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar) { return FALSE; }
    virtual void OnDrawPaletteIcon(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text) {}
    virtual CString GetIconToolTip(const CZynRibbonPaletteIcon* icon) const { return CString(); }
    virtual CString GetIconDescription(const CZynRibbonPaletteIcon* icon) const { return CString(); }
    virtual CString GetIconText(const CZynRibbonPaletteIcon* icon) const { return CString(); }
    virtual CString GetIconAccName(const CZynRibbonPaletteIcon* icon) const { return CString(); }

    // --- Options, to be set before it is shown
    BOOL m_bButtonMode = FALSE;         // always a button with a menu
    BOOL m_bUseSelectedImage = FALSE;   // the button shows the image of the selected item
    BOOL m_bUseSelectedTexts = FALSE;   // and its texts
    int m_nInitialColumns = 0;          // on a panel; 0: as usual
    BOOL m_bMenuResize = FALSE;         // the user can size the menu
    BOOL m_bMenuResizeVertical = FALSE; // in height only
    int m_nIconsInMenuRow = -1;         // -1: as usual
    BOOL m_bDefaultButtonStyle = TRUE;  // items look like buttons
    int m_nScrollButtons = AsBarSays;
    BOOL m_bItemImageEffect = FALSE;
    BOOL m_bDrawDisabledItems = FALSE;
    BOOL m_bCheckBoxes = FALSE; // every item has one
    BOOL m_bCheckBoxOverlaps = TRUE;
    int m_nCheckBoxLocation = BottomRight;
    BOOL m_bLabels = FALSE;
    int m_nLabelLocation = LabelAtBottom;
    COLORREF m_clrLabel = NoColor;
    BOOL m_bFollowBarImageEffect = TRUE;
    BOOL m_bCalcIconPositions = FALSE; // arrow keys go to the nearest icon in each direction
    int m_nSelectionBar = 2;           // 0: none, 1: in the menu, 2: as the library has it
    BOOL m_bSyncSelection = TRUE;
    BOOL m_bFullWidthColumn = FALSE; // items in one column take the whole width

protected:
    UINT m_nNotifyID = 0;
};
