#pragma once
// The ribbon's push button, and the base of most other elements. It is large (an image above one or two lines of text),
// intermediate (a small image and text) or compact (a small image). It may open a menu; with a command of its own it is
// split in two parts, which react each for itself.

#include "ribbon/ZynBaseRibbonElement.h"

class CZynDlgPopupMenu;

class CZynRibbonButton : public CZynBaseRibbonElement
{
    DECLARE_DYNCREATE(CZynRibbonButton)

public:
    enum QATType { PlainQATButton, QATCheckBox, QATRadioButton, QATSwitch };

    CZynRibbonButton();
    CZynRibbonButton(UINT id, LPCTSTR text, int smallImage = -1, int largeImage = -1, BOOL alwaysDescription = FALSE,
                     int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);
    // With a large icon alone, that one is shown small, too, and there is no large image.
    CZynRibbonButton(UINT id, LPCTSTR text, HICON smallIcon, BOOL alwaysDescription, HICON largeIcon,
                     BOOL destroyIcons = FALSE, BOOL alphaIcons = FALSE, int simplifiedType = SimplifiedImage,
                     BOOL hideInFullMode = FALSE, HICON simplifiedIcon = nullptr);
    CZynRibbonButton(UINT id, HICON icon, LPCTSTR text, BOOL destroyIcons = FALSE, BOOL alphaIcons = FALSE,
                     int simplifiedType = SimplifiedImage, BOOL hideInFullMode = FALSE);
    ~CZynRibbonButton() override;

    // --- Menu
    // The items of a Win32 menu become elements, unless the handle is to be shown as it is.
    void SetMenu(HMENU menu, BOOL defaultCommand = FALSE, BOOL rightAlign = FALSE, BOOL keepHandle = FALSE,
                 BOOL showArrow = TRUE);
    void AddSubItem(CZynBaseRibbonElement* element, int index = -1); // which it owns from now on
    void RemoveAllSubItems();
    const CZynRibbonElementArray& GetSubItems() const { return m_arSubItems; }
    void SetPopupDialog(UINT id, int parameter = 0, int option = 0, BOOL rightAlign = FALSE);
    void SetDefaultCommand(BOOL on);
    void SetDontCloseParentPopup(BOOL on, BOOL deep = FALSE);
    void SetImageIndex(int index, BOOL large);
    int GetImageIndex(BOOL large) const { return large ? m_nLargeImage : m_nSmallImage; }
    CRect GetMenuRect() const; // of the part under the mouse

    // --- For derived buttons
    virtual BOOL IsDefaultPanelButton() const { return FALSE; }
    virtual BOOL IsMainButton() const { return FALSE; }
    virtual BOOL IsCommandAreaHighlighted() const { return m_bCommandHot && IsHighlighted(); }
    virtual BOOL IsMenuAreaHighlighted() const { return m_bMenuHot && IsHighlighted(); }
    virtual int GetStyleWord() const { return m_nStyle; }
    virtual void OnClick(CPoint point);
    virtual BOOL HasTooltipImage() const { return TRUE; }
    virtual CSize GetCurrentImageSize(BOOL& isLarge);
    virtual void DrawTooltipImage(CDC* dc, CRect rect);
    virtual BOOL ShowsSubItemsAsMenu() const { return TRUE; }
    virtual COLORREF OnFillBackground(CDC* dc); // the colour of the text; -1: as it is
    virtual void OnDrawBorder(CDC* dc);
    virtual BOOL HasImage(BOOL small);
    virtual void OnPopupDialogCreated(CWnd* dialog) {}
    virtual void ClosePopupDialog(LPCTSTR text = nullptr, BOOL send = FALSE);
    virtual void OnPopupDialogEvent() {}
    virtual void OnPopupDialogText(LPCTSTR text) {}
    virtual void OnClickInMenu(BOOL send);
    virtual BOOL DrawsEnabledWhenDisabled() const { return FALSE; }
    virtual void OnDrawMenuArrow(CDC* dc, CRect rect);
    virtual int GetTextImageGap();
    void DrawLargeText(CDC* dc, COLORREF color); // below the image
    virtual void SetMargins(CSize margins) { m_sizeMargin = margins; }
    virtual HICON CreateImageIcon(); // the caller's
    virtual BOOL HasBadge() const;
    virtual CSize GetBadgeSize();
    virtual void DrawBadge(CDC* dc, CRect rect);
    virtual BOOL HasMenuArrowArea() const { return m_bShowMenuArrow && HasMenu(); }

    // --- As an element
    void SetText(LPCTSTR text) override;
    CString GetToolTipText() override;
    void SetDescription(LPCTSTR text) override;
    void UpdateShortcutText() override;
    BOOL IsDroppedDown() const override;
    BOOL IsAlwaysLarge() const override;
    void SetPadding(CSize padding) override;
    CSize GetLargeSize(CDC* dc) override;
    CSize GetSmallSize(CDC* dc) override;
    CSize GetMediumSize(CDC* dc) override { return CalcMediumSize(dc); }
    CSize CalcMediumSize(CDC* dc) override;
    BOOL CanBeLarge() override;
    BOOL CanBeMedium() override { return !m_strText.IsEmpty(); }
    BOOL CanBeSmall() override;
    void MeasureText(CDC* dc) override;
    void ResetCachedSizes() override;
    void OnRectChanged(CDC* dc) override;
    BOOL CanBeStretched() override;
    BOOL StretchesToGroupHeight() const override { return !IsQATCopy(); }
    int GetMenuAreaWidth() override;
    CSize GetImageSize(BOOL small) override;
    void DrawImage(CDC* dc, BOOL small, CRect rect) override;
    HICON CreateIcon(BOOL large) override;
    BOOL UsesLightImages() override;
    void ReleaseCachedImages() override;
    BOOL HasMenu() const override;
    BOOL HasSubItems() const override { return !m_arSubItems.IsEmpty(); }
    BOOL HasDefaultCommand() const override { return m_bDefaultCommand && HasCommand(); }
    CZynBaseRibbonElement* GetBackstagePage() const override;
    BOOL DoesNotCloseParentPopup() const override { return m_bDontCloseParentPopup; }
    BOOL IsDrawingTooltipImage() const override { return m_bDrawingTooltipImage; }
    void SetParentRibbonBar(CZynRibbonBar* bar) override;
    void SetParentCategory(CZynRibbonCategory* category) override;
    void SetParentMenu(CZynRibbonPanelMenuBar* menuBar) override;
    void GiveUp() override;
    void SetApplicationModes(UINT mask, BOOL deep = FALSE) override;
    void SetSimplifiedMode(BOOL on) override;
    void SetHighlightSearchText(BOOL on) override;
    void OnChangeDPI(UINT oldDpi, UINT newDpi) override;
    void OnChangeVisualManager() override;
    BOOL IsHiddenByCustomization() const override;
    void OnDraw(CDC* dc) override;
    BOOL DoDefaultAction(BOOL post = TRUE) override;
    BOOL ShowPopupMenu() override;
    void TakeItems(const CZynBaseRibbonElement& source) override;
    void ClosePopupMenu() override;
    BOOL OnMouseButtonDown(CPoint point) override;
    BOOL OnMouseButtonUp(CPoint point) override;
    void OnMouseMoveOver(CPoint point) override;
    BOOL OnMouseDblClk(CPoint point) override;
    CRect GetKeyTipRect(CDC* dc, BOOL menu) override;
    BOOL OnKeyTipPressed(BOOL menu) override;

    CZynBaseRibbonElement* FindByID(UINT id) override;
    CZynBaseRibbonElement* FindByIDNonCustom(UINT id) override;
    CZynBaseRibbonElement* FindByData(DWORD_PTR data) override;
    void CollectByID(UINT id, CZynRibbonElementArray& elements) override;
    void FindByText(const CString& text, CZynRibbonElementArray& elements) override;
    void CollectElements(CZynRibbonElementArray& elements) override;
    BOOL BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                            BOOL inDescriptions = FALSE, BOOL allWords = TRUE) override;

    void CopyFrom(const CZynBaseRibbonElement& other) override;
    void CopyMissingFrom(const CZynBaseRibbonElement& other) override;
    void SetOriginal(CZynBaseRibbonElement* element) override;
    CZynBaseRibbonElement* CreateQATCopy() override;
    CZynBaseRibbonElement* CreateCustomCopy() override;
    BOOL CanBeAddedToQAT() const override;
    BOOL CanBeCustomized() const override;
    int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep) override;
    void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE) override;
    void AddCommandToList(CZynCommandIdList& commands) override;
    BOOL ReplaceSubItemByID(UINT id, CZynBaseRibbonElement* element, BOOL copyAll = TRUE) override;
    void SetCustom() override;

    LONG GetAccChildCount() override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    // Menus are shown by their handles everywhere, as plain popup menus.
    static inline BOOL m_bKeepMenuHandles = FALSE;

    int m_nSmallImage = -1; // in the strips of the category or the group
    int m_nLargeImage = -1;
    HMENU m_hMenu = nullptr;
    BOOL m_bMenuOnRight = FALSE;
    BOOL m_bDefaultCommand = TRUE; // a button with a menu runs its command, too
    BOOL m_bKeepMenuHandle = FALSE;
    BOOL m_bOwnsMenuHandle = FALSE;
    BOOL m_bShowMenuArrow = TRUE;
    BOOL m_bHideDroppedDownLook = FALSE;
    BOOL m_bWindowList = FALSE; // the menu lists the open windows
    BOOL m_bUserTools = FALSE;  // the menu lists the user's tools
    int m_nQATType = PlainQATButton;
    BOOL m_bDontCloseParentPopup = FALSE;
    BOOL m_bOneLineText = FALSE;
    BOOL m_bNoPrefix = FALSE;
    BOOL m_bDestroyIcons = FALSE;
    BOOL m_bAlphaIcons = FALSE;
    HICON m_hSmallIcon = nullptr; // in place of images from a strip
    HICON m_hLargeIcon = nullptr;
    HICON m_hSimplifiedIcon = nullptr;
    BOOL m_bRoomForImage = FALSE;  // a large one, without having it: its text stands in line with others
    BOOL m_bUseLargeImage = FALSE; // by tooltips and galleries
    BOOL m_bUseSimplifiedImage = FALSE;

    // Computed while it draws itself
    CRect m_rectMenu = CRect(0, 0, 0, 0); // the parts of a split button
    CRect m_rectCommand = CRect(0, 0, 0, 0);
    BOOL m_bMenuBelow = FALSE;
    BOOL m_bMenuHot = FALSE;
    BOOL m_bCommandHot = FALSE;
    BOOL m_bLargeLayout = FALSE; // the image stands above the text

protected:
    BOOL IsSplit() const { return !m_rectCommand.IsRectEmpty(); }
    void ResetSplit();
    CSize GetDefaultMargins() const;
    void DropCachedIcons();
    void ReleaseGivenIcons();

    CSize m_sizeText = CSize(0, 0);      // on one line
    CSize m_sizeLargeText = CSize(0, 0); // in the large layout
    CSize m_sizeMargin = CSize(3, 3);
    int m_nMenuArrowGap = 2;
    HICON m_hCachedIcon = nullptr; // light ones, made of images
    HICON m_hCachedLargeIcon = nullptr;
    HICON m_hCachedSimplifiedIcon = nullptr;
    BOOL m_bLargeIconOnly = FALSE;
    BOOL m_bMenuSet = FALSE;
    BOOL m_bDrawingTooltipImage = FALSE;
    int m_nTextBreak = -1; // the blank at which a large text is broken
    CArray<int, int> m_arTextBreaks;
    CZynRibbonElementArray m_arSubItems; // owned

    UINT m_nPopupDialog = 0;
    int m_nPopupDialogParameter = 0;
    int m_nPopupDialogOption = 0;
    BOOL m_bPopupDialogOnRight = FALSE;
    HWND m_hwndPopupDialog = nullptr;

private:
    CZynRibbonButton* GetOriginalButton() const;
    CString GetShownText(BOOL prefixes = FALSE);
    CSize CalcLargeText(CDC* dc);
    int GetLargeImageHeight();
    int GetGroupPadding() const;
    int GetArrowAreaWidth();
    int GetExtraMenuWidth();
    void AddMenuItems(HMENU menu);
    void RebuildWindowList();
    void RebuildUserTools();
    CWnd* GetPopupOwner() const;
    BOOL ShowPopupDialog();
    void DrawAsMenuItem(CDC* dc);
    void DrawGivenIcon(CDC* dc, HICON icon, BOOL small, BOOL cached, CRect rect, BOOL disabled);
    void DrawOwnBadge(CDC* dc, const CRect& arrow);
    CRect PlaceImage(CSize image, BOOL textShown) const;
    void DrawSideText(CDC* dc, const CRect& image, CRect& arrow, COLORREF color);
    HICON GetLightIcon(BOOL small);
    BOOL IsSplitForReaders() const;

    int m_nWindowItems = 0;
};
