#pragma once
// The gallery: pictures to choose from. On a panel it shows some rows of them beside icons that scroll and drop it
// down; without the room, or where it was asked to, it is a button with a menu. One item is the selected one; all
// galleries of a command show the same.
//
// Sources by duty: ZynRibbonPaletteButton (items, selection, texts, copies), ...Layout (sizes, drawing, menu).

#include <map>
#include <vector>

#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonPaletteIcon.h"

class CZynRibbonPaletteButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRibbonPaletteButton)

public:
    enum { AsUsual = 2 }; // m_nScrollButtons: as the bar says; m_nSelectionBar: as the library has it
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
    ~CZynRibbonPaletteButton() override;

    // --- Items
    void AddGroup(LPCTSTR name, int itemCount); // of items that a derived class draws
    virtual void Clear();
    using CZynRibbonButton::AddSubItem;
    void AddSubItem(CZynBaseRibbonElement* element, int index, BOOL onTop); // a menu item above or below the icons
    // Each tooltip may hold a description and a label, too, on lines of their own. Without groups, all images in one.
    void SetItems(const CZynImageStrip& images, const CStringArray& groups, const CArray<int, int>& groupSizes,
                  const CStringArray& toolTips, const CStringArray& keys);
    // One more, of an image that the gallery has, with texts of its own
    int AddTextItem(LPCTSTR text, LPCTSTR description, int image);
    BOOL LoadImages(UINT id, int imageWidth, BOOL small = FALSE); // they are items only for SetItems and constructors
    void SetImages(const CZynImageStrip& images);
    int GetItemCount() const { return m_nItemCount; }
    void CreateIcons();                                                  // done by itself where they are needed
    const CZynRibbonElementArray& GetIcons() const { return m_arIcons; } // with the captions of groups
    CZynRibbonPaletteIcon* GetIcon(int index) const;                     // null beside the items
    CZynRibbonPaletteIcon* GetLastIcon() const;                          // "More"; null without icons

    // --- Selection. None of these sends a command.
    int GetSelectedItem() const { return m_nSelectedItem; }
    static int GetLastSelectedItem(UINT commandID); // -1: none yet
    void SelectItem(int index, BOOL ensureVisible = TRUE, BOOL sync = TRUE);
    void SetItemChecked(int index, BOOL checked); // its check box
    void ShareCheckState(int index, BOOL checked);
    void EnsureVisible(int index, BOOL redraw = TRUE);

    void SetNotifyID(UINT id) { m_nNotifyID = id; }
    void UseNotifyID();                // for the next command
    void SetHostWindow(CWnd* control); // in which it stands, outside a ribbon
    CWnd* GetHostWindow() const { return m_pHostWnd; }
    void ShowButtonMode() { m_bButtonMode = TRUE; }

    // --- For derived galleries
    virtual BOOL IsButtonMode() const;
    virtual int GetScrollButtonsMode(BOOL resolve) const;
    virtual void SetTextItems(BOOL enable, BOOL highlightChecked = FALSE); // in a menu only
    virtual CZynImageStrip& GetImages() { return m_images[0].normal; }
    virtual CZynImageStrip& GetSmallImages() { return m_images[1].normal; }
    virtual CSize GetIconSize();
    virtual CSize GetItemSize();
    virtual BOOL HasNoGroups() const { return m_arGroupNames.IsEmpty(); }
    virtual BOOL IsMenuAbove() const { return FALSE; } // the menu opens a little higher
    virtual int GetMenuGroupGap() const { return 0; }
    BOOL UpdateIconMode(); // TRUE: small icons
    virtual BOOL IsSmallIconsForced() const { return FALSE; }
    virtual BOOL CanClickIcon(CZynRibbonPaletteIcon* icon, CPoint point) { return TRUE; }
    virtual void OnClickPaletteIcon(CZynRibbonPaletteIcon* icon);
    virtual void OnCheckPaletteIcon(CZynRibbonPaletteIcon* icon) {}
    virtual BOOL OnClickMenuItem(CZynBaseRibbonElement* item, CZynRibbonPanelMenuBar* menuBar) { return FALSE; }
    virtual BOOL HidesCheckedLookInMenu() const { return FALSE; }
    // The context has the text's colour already; text may be NoColor.
    virtual void OnDrawPaletteIcon(CDC* dc, CRect rect, int image, CZynRibbonPaletteIcon* icon, COLORREF text);
    virtual CSize GetIconTextSize(CDC* dc, CZynRibbonPaletteIcon* icon);
    virtual void DrawIconText(CDC* dc, CZynRibbonPaletteIcon* icon, CRect rect);
    virtual CString GetIconToolTip(const CZynRibbonPaletteIcon* icon) const;
    virtual CString GetIconDescription(const CZynRibbonPaletteIcon* icon) const;
    virtual CString GetIconText(const CZynRibbonPaletteIcon* icon) const;
    virtual CString GetIconAccName(const CZynRibbonPaletteIcon* icon) const;
    virtual BOOL ShowsSelectionBarInDropDown() const;

    // --- For its icons and its popup
    BOOL IsOwnerDraw() const { return m_bOwnerDraw; }
    BOOL HasSmallIcons() const { return m_bSmallIcons; }
    BOOL HasTextItems() const { return m_bTextItems; }
    BOOL HighlightsCheckedText() const { return m_bHighlightCheckedText; }
    int GetCheckedPartWidth();
    CSize GetIconCellSize(CDC* dc, CZynRibbonPaletteIcon* icon);
    int GetMenuRowHeight();
    int GetMenuWidth(); // of its icons
    void GetMenuElements(CZynRibbonElementArray& elements);

    // Many images are drawn in a row; the strip is prepared for them once.
    class DrawPass
    {
    public:
        explicit DrawPass(CZynRibbonPaletteButton& gallery);
        ~DrawPass();
        DrawPass(const DrawPass&) = delete;

    private:
        CZynRibbonPaletteButton& m_gallery;
        CZynImageStrip* m_strip = nullptr;
        CZynImageDrawState m_state;
    };

    // --- Options, to be set before it is shown
    BOOL m_bButtonMode = FALSE;         // always a button with a menu
    BOOL m_bUseSelectedImage = FALSE;   // the button shows the image of the selected item
    BOOL m_bUseSelectedTexts = FALSE;   // and its texts
    int m_nInitialColumns = 0;          // on a panel; 0: as usual
    BOOL m_bMenuResize = FALSE;         // the user can size the menu
    BOOL m_bMenuResizeVertical = FALSE; // in height only
    int m_nIconsInMenuRow = -1;         // -1: as usual
    BOOL m_bDefaultButtonStyle = TRUE;  // items look like buttons
    int m_nScrollButtons = AsUsual;     // 0: none, 1: two beside "More"
    BOOL m_bItemImageEffect = FALSE;    // the theme recolours items like other images
    BOOL m_bNoSelectionBar = FALSE;
    BOOL m_bDrawDisabledItems = FALSE;
    BOOL m_bCheckBoxes = FALSE; // every item has one
    BOOL m_bCheckBoxOverlaps = TRUE;
    int m_nCheckBoxLocation = BottomRight;
    BOOL m_bLabels = FALSE;
    int m_nLabelLocation = LabelAtBottom;
    COLORREF m_clrLabel = NoColor;
    BOOL m_bFollowBarImageEffect = TRUE;
    BOOL m_bCalcIconPositions = FALSE; // arrow keys go to the nearest icon in each direction
    int m_nSelectionBar = AsUsual;     // beside the selected text item: 0 no, 1 yes
    BOOL m_bSyncSelection = TRUE;
    BOOL m_bFullWidthColumn = FALSE; // items in one column take the whole width

    static inline int m_nDefaultSelectionBar = AsUsual; // then as the theme has it

    // --- As an element
    CWnd* GetParentWnd() const override;
    UINT GetNotifyID() override;
    BOOL SendCommand(BOOL post) override;
    BOOL IsFullHeight() const override { return m_bFillMode || (!IsButtonMode() && !m_bSimplified); }
    void SetParentCategory(CZynRibbonCategory* category) override;
    void SetParentMenu(CZynRibbonPanelMenuBar* menuBar) override;
    void SetParentRibbonBar(CZynRibbonBar* bar) override;
    void SetSimplifiedMode(BOOL on) override;
    void GiveUp() override;
    BOOL SetStartMode(BOOL fromGroup) override;
    void OnEnable(BOOL enable) override;
    void OnSetFocus(BOOL on) override;
    void OnChangeVisualManager() override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    void OnFontChanged() override;
    void ResetCachedSizes() override;
    void ReleaseCachedImages() override;
    BOOL HasMenu() const override { return m_nItemCount > 0 && !m_bMainPanelElement; }
    BOOL HasSubItems() const override { return m_nItemCount > 0; }
    BOOL CanBeLarge() override { return !IsButtonMode() || CZynRibbonButton::CanBeLarge(); }
    BOOL CanBeSmall() override;
    BOOL IsAlwaysLarge() const override;
    CSize GetLargeSize(CDC* dc) override;
    CSize GetMediumSize(CDC* dc) override;
    CSize GetSmallSize(CDC* dc) override;
    BOOL CanBeStretched() override { return !IsButtonMode() || CZynRibbonButton::CanBeStretched(); }
    BOOL CanReduce() const override;
    void Reduce() override;
    void OnRectChanged(CDC* dc) override;
    void OnDraw(CDC* dc) override;
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    BOOL HasImage(BOOL small) override;
    BOOL ShowPopupMenu() override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;
    void OnClick(CPoint point) override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;

    CZynBaseRibbonElement* HitTest(CPoint point) override;
    CZynBaseRibbonElement* Find(const CZynBaseRibbonElement* element) override;
    CZynBaseRibbonElement* GetPressed() override;
    CZynBaseRibbonElement* GetHighlighted() override;
    CZynBaseRibbonElement* GetDroppedDown() override;
    CZynBaseRibbonElement* GetFocused() override;
    CZynBaseRibbonElement* GetFirstTabStop() override;
    CZynBaseRibbonElement* GetLastTabStop() override;
    void CollectVisible(CZynRibbonElementArray& elements) override;

    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void SetOriginal(CZynBaseRibbonElement* element) override;
    BOOL IsHiddenByCustomization() const override { return CZynBaseRibbonElement::IsHiddenByCustomization(); }
    BOOL CanBeCustomized() const override { return CZynBaseRibbonElement::CanBeCustomized(); }
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

protected:
    struct Images { // of one size
        Images();

        CZynImageStrip normal;
        CZynImageStrip tinted; // in the colours that the bar asks for
        CZynImageStrip disabled;
    };

    BOOL OpensMenuOnly() const; // it never shows its items on a panel
    void RemoveIcons();
    void MarkSelected();
    UINT GetMemoryKey() const { return m_nNotifyID ? m_nNotifyID : m_nID; }
    std::vector<CZynRibbonPaletteButton*> GetSiblings() const; // galleries of the same command

    BOOL m_bOwnerDraw = FALSE;
    int m_nItemCount = 0;
    int m_nSelectedItem = 0;
    BOOL m_bSmallIcons = FALSE;
    CSize m_sizeItem = CSize(0, 0); // of items that a derived class draws
    CSize m_sizeSmallItem = CSize(0, 0);
    CStringArray m_arGroupNames;
    CArray<int, int> m_arGroupStarts; // their first items

private:
    int GetCellMargin() const;
    int GetNavigationWidth();
    CRect GetIconArea();
    void CopyItems(const CZynRibbonPaletteButton& source);
    void PlaceIcons();
    void ScrollToRow(int row);
    void PlaceNavigation();
    Images& GetSet();
    CZynImageStrip& GetDrawStrip();
    BOOL UsesDisabledImages() const;
    CString GetToolTipPart(const CZynRibbonPaletteIcon* icon, int part) const;
    int GetMenuColumns() const;
    CWnd* GetMenuOwner(CZynRibbonBar* bar) const;
    CZynRibbonBar* FindHostRibbonBar() const;

    static inline std::map<UINT, int> m_lastSelected; // by command

    CZynRibbonElementArray m_arIcons; // owned: items, captions of groups, at last the navigation
    CStringArray m_arToolTips;
    CStringArray m_arItemKeys;
    Images m_images[2]; // usual and small
    UINT m_nNotifyID = 0;
    BOOL m_bNotifyIDInUse = FALSE;
    CWnd* m_pHostWnd = nullptr;
    int m_nColumns = 6; // wanted on a panel
    int m_nShownColumns = 0;
    int m_nShownRows = 0;
    int m_nFirstRow = 0;
    int m_nScrollRange = 0; // the largest first row
    BOOL m_bCollapsed = FALSE;
    BOOL m_bResetColumns = TRUE;
    BOOL m_bTextItems = FALSE;
    BOOL m_bHighlightCheckedText = FALSE;
    BOOL m_bInSync = FALSE; // another gallery tells it what to show
    CZynImageStrip* m_pPassStrip = nullptr;
};
