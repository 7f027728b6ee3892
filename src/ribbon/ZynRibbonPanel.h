#pragma once
// A group of elements under a common name: on a page of the ribbon, where it gives up room step by step until only a
// button remains, and in every popup of the ribbon, as a menu, as rows or around the icons of a gallery. It is no
// window; it draws itself in the ribbon bar or in the popup that shows it.

#include <map>

#include "ribbon/ZynRibbonPanelButtons.h"

class CZynImageStrip;
class CZynRibbonPaletteButton;
struct CZynRibbonCustomPanel;

class CZynRibbonPanel : public CZynBaseAccessibleObject
{
    DECLARE_DYNCREATE(CZynRibbonPanel)

public:
    enum : int { OpenHeight = 32767 }; // as the bottom of a layout: as high as its rows

    // "name\nkeys"
    explicit CZynRibbonPanel(LPCTSTR name = nullptr, HICON icon = nullptr, BOOL autoDestroyIcon = TRUE);
    CZynRibbonPanel(LPCTSTR name, CZynImageStrip* images, int imageIndex);
    explicit CZynRibbonPanel(CZynRibbonPaletteButton* gallery); // the popup of a gallery
    ~CZynRibbonPanel() override;

    // --- Elements, which it owns
    virtual BOOL Add(CZynBaseRibbonElement* element) { return Insert(element, -1); }
    virtual BOOL AddSeparator(BOOL visible = TRUE);
    virtual BOOL Insert(CZynBaseRibbonElement* element, int index); // -1: at the end
    virtual BOOL InsertSeparator(int index, BOOL visible = TRUE);
    BOOL RemoveAt(int index, BOOL destroy = TRUE);
    virtual void RemoveAll();
    int GetCount() const { return int(m_arElements.GetSize()); }
    CZynBaseRibbonElement* GetElement(int index) const; // null beside the range
    virtual int GetIndex(const CZynBaseRibbonElement* element) const;
    BOOL Contains(const CZynBaseRibbonElement* element) const;

    // It is given up with all that it holds, and looks at no container any more. Called by ribbon::Discard.
    virtual void GiveUp();

    // --- Properties
    const CString& GetName() const { return m_strName; }
    void SetName(LPCTSTR name);                       // "name\nkeys"
    CString GetDisplayName(BOOL plain = FALSE) const; // translated, or as the user has named it
    void SetKeys(LPCTSTR keys) { m_btnDefault.SetKeys(keys); }
    void SetDefaultButtonId();
    static void ResetDefaultButtonIds() { m_nNextDefaultButtonId = -10; }
    static int GetNextDefaultButtonId();
    CZynRibbonDefaultPanelButton& GetDefaultButton() { return m_btnDefault; }
    CZynRibbonLaunchButton& GetLaunchButton() { return m_btnLaunch; }
    void EnableLaunchButton(UINT id, LPCTSTR keys = nullptr, LPCTSTR toolTip = nullptr, LPCTSTR description = nullptr);
    CZynRibbonCategory* GetParentCategory() const { return m_pParentCategory; }
    void SetParentCategory(CZynRibbonCategory* category);
    CZynRibbonPanelMenuBar* GetParentMenu() const { return m_pParentMenu; }
    void SetParentMenu(CZynRibbonPanelMenuBar* menuBar);
    CZynBaseRibbonElement* GetParentMenuOwner() const;
    CZynRibbonBar* GetRibbonBar() const; // null: none yet
    const CRect& GetRect() const { return m_rect; }
    const CRect& GetCaptionRect() const { return m_rectCaption; }
    BOOL HasVisibleCaption() const { return !m_rectCaption.IsRectEmpty(); }
    void SetAlwaysAlignByColumn(BOOL on);
    void SetNeverCollapse(BOOL on);
    void SetAlwaysCollapsed(BOOL on);
    virtual BOOL IsNeverCollapsed();
    void SetPadding(CSize padding);
    void SetSimplifiedMode(BOOL on);
    void SetCustom();
    virtual BOOL IsHiddenInAppMode() const;
    DWORD GetTopLevelFlags() const; // the options of the bar for screen readers
    BOOL IsTabStyleMainButton() const;
    BOOL IsCollapsed() const { return !m_btnDefault.m_rect.IsRectEmpty(); }
    BOOL HasLaunchButton() const;
    BOOL IsHot() const { return m_bHot; }
    BOOL IsMenuMode() const { return m_bMenuMode; }

    // --- What derived panels are
    virtual BOOL IsMainPanel() const { return FALSE; }
    virtual BOOL IsBackstageViewPanel() const { return FALSE; }
    virtual BOOL UsesMainPanelLook() const { return FALSE; }
    virtual BOOL KeepsOverflowingLayout() const { return FALSE; }
    virtual BOOL GetPreferredMenuLocation(CRect& rect) { return FALSE; } // on the screen
    virtual BOOL SelectElement(CZynBaseRibbonElement* element) { return FALSE; }
    virtual void OnDrawExtras(CDC* dc, CZynRibbonPanelMenuBar* menuBar) {}

    // --- Copies
    virtual void CopyFrom(const CZynRibbonPanel& other);
    CZynRibbonPanel* CreateCategoryCopy(CZynRibbonCategory* category); // the caller's
    BOOL IsMadeByUser() const { return m_bCustom || m_pCopiedFrom; }
    void ApplyCustomPanel(CZynRibbonBar* bar, const CZynRibbonCustomPanel& record);

    // --- Layout. The category has the possible widths computed once for a height and then chooses among them.
    virtual void LayOutElements(CDC* dc, const CRect& rect);
    virtual void RecalcWidths(CDC* dc, int height);
    virtual int GetHeight(CDC* dc);
    virtual CSize GetCaptionSize(CDC* dc);
    int GetContentWidth();
    int GetCollapsedWidth(CDC* dc);
    void ForceCollapse();
    void EnsureMargins();
    CSize GetElementSpacing() const;
    int GetHiddenSimplifiedItems(CZynRibbonElementArray& elements);
    virtual void OnAfterChangeRect(CDC* dc);
    void StretchTo(int right) // once it is laid out; its elements stay where they are
    {
        m_rect.right = right;
        if (!m_rectCaption.IsRectEmpty())
            m_rectCaption.right = right;
        if (CRect& launch = m_btnLaunch.m_rect; !launch.IsRectEmpty())
            launch.OffsetRect(right - 1 - launch.right, 0);
    }

    // --- The popup of a gallery
    void ScrollPalette(int value, BOOL relative);
    CRect GetPaletteClientRect() const;
    CSize GetPaletteMenuSize();
    void EnsurePaletteIconVisible(CZynBaseRibbonElement* element, BOOL updateScrollBar);

    // --- Drawing
    virtual void DoPaint(CDC* dc);
    virtual void RedrawElement(CZynBaseRibbonElement* element);
    virtual BOOL QueryCustomDraw(CDC* dc);

    // --- Mouse, keyboard, popup
    virtual CZynBaseRibbonElement* HitTest(CPoint point, BOOL checkCaption = FALSE);
    virtual int HitTestIndex(CPoint point) const;
    virtual void Highlight(BOOL on, CPoint point);
    virtual CZynBaseRibbonElement* MouseButtonDown(CPoint point);
    virtual void MouseButtonUp(CPoint point);
    void ClearHighlight();
    void SetFocused(CZynBaseRibbonElement* element);
    virtual BOOL OnKey(UINT key);
    CZynPopupMenu* ShowPopup(CZynRibbonDefaultPanelButton* button = nullptr);
    CZynBaseRibbonElement* GetFirstTabStop();
    CZynBaseRibbonElement* GetLastTabStop();

    // --- Search
    CZynBaseRibbonElement* FindByID(UINT id, BOOL nonCustom = FALSE, BOOL skipHiddenInSimplified = FALSE);
    CZynBaseRibbonElement* FindByData(DWORD_PTR data);
    CZynBaseRibbonElement* FindByOriginal(const CZynBaseRibbonElement* element);
    void GetElements(CZynRibbonElementArray& elements, BOOL subItems = FALSE);
    void CollectByID(UINT id, CZynRibbonElementArray& elements);
    void CollectVisible(CZynRibbonElementArray& elements, BOOL companions = FALSE);
    void FindByText(const CString& text, CZynRibbonElementArray& elements);
    BOOL BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                            BOOL inDescriptions = FALSE, BOOL allWords = TRUE);
    void AddCommandsToList(CZynCommandIdList& commands);
    CZynBaseRibbonElement* GetPressed() const;
    CZynBaseRibbonElement* GetDroppedDown();
    CZynBaseRibbonElement* GetFocused();
    CZynBaseRibbonElement* GetHighlighted() const { return m_pHighlighted; }
    CZynBaseRibbonElement* GetFirstVisibleElement() const;
    CZynBaseRibbonElement* GetLastVisibleElement() const;

    // --- For all elements
    virtual void OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler);
    void ResetCachedSizes();
    virtual void ShowChildWindows(BOOL show);
    virtual void ResetChildWindows();
    virtual void UpdateChildWindowState();
    void DestroyChildWindows();
    void HideChildWindowsInRect(const CRect& rect);
    virtual void OnFontChanged();
    virtual void OnChangeDPI(UINT oldDpi, UINT newDpi);
    void OnChangeVisualManager();
    void UpdateShortcutText();
    void SetShownInMenu(BOOL on);
    void ReleaseCachedImages();

    // --- Screen readers
    BOOL GetAccTestingName(CString& name) override;
    void SetAccTestingName(const CString& name) override;
    CWnd* GetParentWnd() const override; // the host, whose client area holds the rectangles
    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    // The inner margins of every panel, in pixels at 96 DPI
    static inline int m_nDefaultHorzMargin = 2;
    static inline int m_nDefaultVertMargin = 1;

    // --- Options
    UINT m_nApplicationModes = UINT(-1);
    int m_nExtraIndex = -1;
    int m_nMaxRows = 3;
    BOOL m_bAlignByColumn = TRUE;
    BOOL m_bAlwaysAlignByColumn = FALSE;
    BOOL m_bCenterColumnVert = FALSE;
    BOOL m_bJustifyColumns = FALSE;
    BOOL m_bPreserveElementOrder = FALSE;
    BOOL m_bSizeReductionAllowed = TRUE;
    BOOL m_bNeverCollapse = FALSE;
    BOOL m_bAlwaysCollapsed = FALSE;
    BOOL m_bFillMode = FALSE;      // a lone element takes the whole width
    BOOL m_bSpaceActivates = TRUE; // the Space key runs an element
    int m_nHorzMargin = -1;        // -1: the default
    int m_nVertMargin = -1;

    // --- Set by the category
    CRect m_rect = CRect(0, 0, 0, 0);
    CArray<int, int> m_arWidths; // that it can take, the widest first
    int m_nWidthIndex = 0;
    BOOL m_bCollapseAtNextLayout = FALSE;
    BOOL m_bNoCaptionFit = FALSE; // its elements may be narrower than its name
    BOOL m_bFixedWidth = TRUE;    // in a simplified ribbon: all elements are placed
    BOOL m_bSimplified = FALSE;

    // --- Set by the popup that shows it
    BOOL m_bMenuMode = FALSE;       // the elements stand below each other
    BOOL m_bLargeMenuItems = FALSE; // with a column of images, as in menus
    int m_nPopupRowMode = CZynBaseRibbonElement::NoRow;
    BOOL m_bQATMenuLook = FALSE;
    BOOL m_bScrollBarRoom = FALSE; // a gallery is wide enough for a scroll bar beside its icons
    int m_nMinItemWidth = 0;
    int m_nScrollOffset = 0; // pixels in a gallery, else the first element shown
    int m_nHorzScrollOffset = 0;
    BOOL m_bListRowsOnly = FALSE; // for the keyboard
    CScrollBar* m_pScrollBar = nullptr;
    CScrollBar* m_pHorzScrollBar = nullptr;
    WeakRef<CZynRibbonPaletteButton> m_pGallery;

    // --- Results of the layout
    int m_nContentWidth = 0;
    int m_nRowCount = 0;
    int m_nContentHeight = 0;
    BOOL m_bCaptionShown = FALSE;
    BOOL m_bOverflow = FALSE; // a menu reaches below its window

    // --- Customization
    BOOL m_bCustom = FALSE;                 // holds what the user has put together
    BOOL m_bPending = FALSE;                // made since customization began; not shown yet
    BOOL m_bRemoved = FALSE;                // goes when customization ends
    WeakRef<CZynRibbonPanel> m_pCopiedFrom; // by the user, into another category

protected:
    virtual void LayOutAsMenu(CDC* dc, const CRect& rect);
    virtual void LayOutSimplified(CDC* dc, const CRect& rect);
    virtual void LayOutPalette(CDC* dc, const CRect& rect);
    void DrawPaletteParts(CDC* dc);
    int PlacePaletteItems(CDC* dc, const CRect& rect, BOOL onTop, int& width);
    int PlacePaletteIcons(CDC* dc, CPoint corner, int width);
    void MovePaletteIcons(int distance);
    void FindPaletteNeighbours();

    int Scale(int value) const;

    CString m_strName;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    CZynRibbonElementArray m_arElements;
    const CZynRibbonElementArray& InKeyboardOrder() const
    {
        return m_arKeyboardOrder.IsEmpty() ? m_arElements : m_arKeyboardOrder;
    }
    CZynRibbonElementArray m_arKeyboardOrder; // as the user sees them, where that isn't the order of the elements
    WeakRef<CZynBaseRibbonElement> m_pHighlighted;
    CZynRibbonPanelMenuBar* m_pParentMenu = nullptr;
    WeakRef<CZynRibbonCategory> m_pParentCategory;
    CRect m_rectTopPart = CRect(0, 0, 0, 0); // of a gallery's popup: menu items around the icons
    CRect m_rectBottomPart = CRect(0, 0, 0, 0);
    BOOL m_bHot = FALSE;
    BOOL m_bMouseDown = FALSE;

private:
    struct RowLayout;
    void CommonConstruct(LPCTSTR name);
    void UpdateAlignment();
    void AnnounceRemoval() const;
    BOOL UsesColumns() const { return m_bAlignByColumn && !m_nPopupRowMode; }
    void Collapse(CDC* dc);
    BOOL LayOutColumns(CDC* dc, const CRect& rect, CSize available); // FALSE: it has collapsed
    BOOL LayOutRows(CDC* dc, const CRect& rect, CSize available, int captionHeight);
    BOOL ReduceOneStep(const std::map<int, int>& columns);
    BOOL ReduceLargeRun();
    BOOL ReduceMediumColumn();
    BOOL FillMediumColumn(const std::map<int, int>& columns);
    void BalanceRows(RowLayout& layout, int previousWidth);
    void CenterRowVert(int row, int rowHeight);
    void CenterColumnVert(int first, int last, int captionHeight);
    void JustifyColumn(int first, int last);
    void ArrangeColumns(int captionHeight);
    void FinishLayout(CDC* dc, int availableWidth, CSize caption, int collapsedWidth);
    void PlaceLaunchButton(int captionHeight);
    void SetKeyboardOrder();
    void MoveHighlight(CZynBaseRibbonElement* element);
    BOOL RunHighlighted();
    CZynBaseRibbonElement* FindKeyTarget(UINT key);
    CZynBaseRibbonElement* FindMnemonic(UINT key, BOOL& run, BOOL& handled);
    void ScrollMenuTo(CZynBaseRibbonElement* target);
    CZynRibbonPanel* GetSibling(int step) const;

    static inline int m_nNextDefaultButtonId = -10;

    // For layouts in rows: which width to lay out in to get one of the widths above
    std::map<int, int> m_widthMap;
    BOOL m_bSuppressWidthMap = FALSE;

    CZynRibbonDefaultPanelButton m_btnDefault;
    CZynRibbonLaunchButton m_btnLaunch;
};
