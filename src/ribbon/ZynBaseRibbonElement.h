#pragma once
// Everything that a ribbon shows: buttons, edits, galleries, labels, separators, groups. An element has no window. Its
// container gives it a place in the client area of the host window, asks for its size, has it draw itself and passes
// on the mouse and the keyboard.
//
// Popup menus, the quick access toolbar and customization show copies. A copy knows the element that it stands for and
// sends its command through it.

#include "core/ZynBaseAccessibleObject.h"
#include "drawing/NoColor.h"

class CZynBaseRibbonElement;
class CZynGridCtrl;
class CZynGridRow;
class CZynPopupMenu;
class CZynRibbonBar;
class CZynRibbonButton;
class CZynRibbonButtonsGroup;
class CZynRibbonCategory;
class CZynRibbonCommandsListBox;
class CZynRibbonKeyTipWnd;
class CZynRibbonPanel;
class CZynRibbonPanelMenuBar;
class CZynRibbonQuickAccessToolbar;
struct CZynRibbonElementRecord;

using CZynRibbonElementArray = CArray<CZynBaseRibbonElement*, CZynBaseRibbonElement*>;
using CZynRibbonKeyTipArray = CArray<CZynRibbonKeyTipWnd*, CZynRibbonKeyTipWnd*>;
using CZynCommandIdList = CList<UINT, UINT>;

// Carries an element through the update handler of its command.
class CZynRibbonCmdUI : public CCmdUI
{
public:
    void Enable(BOOL on = TRUE) override;
    void SetCheck(int check = 1) override;
    void SetRadio(BOOL on = TRUE) override;
    void SetText(LPCTSTR text) override;

    CZynBaseRibbonElement* m_pElement = nullptr;
};

class CZynBaseRibbonElement : public CZynBaseAccessibleObject
{
    DECLARE_DYNAMIC(CZynBaseRibbonElement)

public:
    enum CopyKind { Original, QATCopy, LabeledQATCopy };
    enum PanelRowMode { NoRow, CompactRow, IntermediateRow };
    enum GroupLocation { NotInGroup, OnlyInGroup, FirstInGroup, LastInGroup, InsideGroup };
    enum SimplifiedType { SimplifiedText = 0, SimplifiedImage = 1, SimplifiedMenuOnly = 2, SimplifiedHidden = 3 };
    // What CollectForCustomize gathers
    enum CustomizeKind { ShownInRow = 0, InCustomizeList = 1, InOverflow = 2, NeverInRow = 3 };
    enum : UINT { NoCommand = 0, NoCommandEither = UINT(-1), WindowListCommand = 0xFF00 };
    enum : int { NotPlaced = -1, InLeadingBlock = 999 }; // m_nRow

    CZynBaseRibbonElement();
    ~CZynBaseRibbonElement() override;

    BOOL HasCommand() const { return m_nID != NoCommand && m_nID != NoCommandEither; }
    UINT GetID() const { return m_nID; }
    const CString& GetText() const { return m_strText; }
    const CRect& GetRect() const { return m_rect; }
    void SetRect(const CRect& rect) { m_rect = rect; }

    // --- Identity, texts, tooltip
    virtual COleVariant GetValueAsVariant(VARTYPE type) { return COleVariant(); }
    virtual void SetID(UINT id) { m_nID = id; }
    virtual void SetText(LPCTSTR text); // "text\nkeys"
    virtual void SetKeys(LPCTSTR keys, LPCTSTR menuKeys = nullptr);
    virtual void SetTextOnRight(BOOL on) { m_bTextOnRight = on; }
    virtual CString GetToolTipText();
    virtual CString GetDescription() const { return m_strDescription; }
    virtual void SetToolTipText(LPCTSTR text) { m_strToolTip = text ? text : u""; }
    virtual void SetDescription(LPCTSTR text) { m_strDescription = text ? text : u""; }
    virtual void UpdateTooltipInfo(); // from the string of the command
    // Translates the text and puts in the command's keys. TRUE: it is another.
    virtual BOOL ReplaceShortcutText(CString& text, BOOL description = FALSE, BOOL accessible = FALSE);
    virtual void UpdateShortcutText() {}

    // --- State
    virtual BOOL IsHighlighted() const { return m_bHighlighted; }
    virtual BOOL IsFocused() const { return m_bFocused; }
    virtual BOOL IsPressed() const { return m_bPressed; }
    virtual BOOL IsDisabled() const { return m_bDisabled; }
    virtual BOOL IsChecked() const { return m_bChecked; }
    virtual BOOL IsDroppedDown() const { return m_bDroppedDown; }
    virtual void OnHighlight(BOOL on) {}
    virtual void OnSetFocus(BOOL on) {}
    virtual void OnEnable(BOOL enable) {}
    virtual void OnBarNotification() {}

    // --- Size. Exactly one mode holds: large, intermediate (small image and text) or compact (small image).
    virtual BOOL IsAlwaysLarge() const { return m_bAlwaysLarge && !m_bSimplified; }
    virtual BOOL SetStartMode(BOOL fromGroup); // the largest that it can; TRUE: it has one
    virtual BOOL SetCompactMode(BOOL reduce);  // one step smaller, or back from compact; TRUE: there was one
    virtual BOOL CanBeCompacted();             // by one step
    virtual void SetPadding(CSize padding) { m_sizePadding = padding; }
    virtual CSize GetSize(CDC* dc); // in the mode that holds; 0 x 0: hidden
    virtual CSize GetLargeSize(CDC* dc) = 0;
    virtual CSize GetSmallSize(CDC* dc) { return GetLargeSize(dc); }
    virtual CSize GetMediumSize(CDC* dc) { return GetLargeSize(dc); }
    virtual CSize CalcMediumSize(CDC* dc) { return CSize(0, 0); }
    virtual BOOL CanBeLarge() { return FALSE; }
    virtual BOOL CanBeMedium() { return TRUE; }
    virtual BOOL CanBeSmall() { return FALSE; }
    virtual BOOL GetFullWidth(CDC* dc, int& width);
    BOOL IsLarge() const { return !m_bCompact && !m_bIntermediate; }
    BOOL IsCompact() const { return m_bCompact; }
    BOOL IsIntermediate() const { return m_bIntermediate; }

    // --- Layout
    virtual void MeasureText(CDC* dc) {} // before every layout
    virtual void ResetCachedSizes() {}
    virtual void OnRectChanged(CDC* dc);
    virtual BOOL StretchToHeight(int height);
    virtual BOOL CanBeStretched() { return TRUE; }
    virtual CRect GetBoundsRect() const { return m_rect; }
    virtual BOOL IsFullHeight() const { return FALSE; }
    virtual BOOL IsInCompactPanelRow() const { return m_nPanelRowMode == CompactRow; }
    virtual BOOL IsInIntermediatePanelRow() const { return m_nPanelRowMode == IntermediateRow; }
    virtual int GetLayoutWidth() { return 0; }        // before it, in a simplified ribbon
    virtual int GetLayoutWidthCompact() { return 0; } // after it
    virtual BOOL AllowsColumnAlignment() const { return TRUE; }
    virtual int GetLayoutTag() const { return m_nLayoutTag; }
    virtual BOOL CanReduce() const { return FALSE; } // in width, keeping its mode
    virtual void Reduce() {}
    virtual BOOL CanShareRowAlignment() const { return TRUE; }
    virtual BOOL CanUsePanelCompactLayout() const { return TRUE; }
    virtual BOOL StretchesToGroupHeight() const { return TRUE; }
    virtual BOOL AlwaysShowsText() const { return IsSecondaryCopy() || IsInIntermediatePanelRow(); }
    virtual BOOL NeedsSeparatorAfter() const { return TRUE; }
    virtual int GetMenuAreaWidth(); // of the arrow part
    virtual BOOL IsEditing() const { return FALSE; }
    BOOL IsScrolledOut() const;

    // --- Images
    virtual CSize GetImageSize(BOOL small) { return CSize(0, 0); }
    virtual void DrawImage(CDC* dc, BOOL small, CRect rect) {}
    virtual BOOL DrawMenuImage(CDC* dc, CRect rect);
    virtual HICON CreateIcon(BOOL large) { return nullptr; } // the caller's
    virtual BOOL UsesLightImages() { return FALSE; }
    virtual void ReleaseCachedImages() {}

    // --- What kind of element it is
    virtual BOOL IsSeparator() const { return FALSE; }
    virtual BOOL IsTabStop() const { return TRUE; }
    virtual BOOL WantsPlainFill() const { return FALSE; }
    virtual BOOL HasMenu() const { return FALSE; }
    virtual BOOL HasMenuArea() const { return FALSE; } // a part on the right that is no arrow
    virtual BOOL HasSubItems() const { return FALSE; }
    virtual BOOL HasDefaultCommand() const { return FALSE; }
    virtual BOOL HasEditableText() const { return FALSE; }
    virtual BOOL IsSecondaryCopy() const { return m_nCopyKind == LabeledQATCopy; }
    virtual BOOL IsQATCopy() const { return m_nCopyKind == QATCopy; }
    virtual BOOL IsInPopupPanel() const;
    virtual BOOL IsBackstageCloseButton() const { return FALSE; }
    virtual BOOL KeepsCheckedLookInMenu() const { return FALSE; }
    virtual BOOL IsGalleryScrollButton() const { return FALSE; }
    BOOL OpensMenuBeside() const; // not below, as in menus
    virtual BOOL IsMainPanelElement() const { return m_bMainPanelElement; }
    virtual void SetMainPanelElement() { m_bMainPanelElement = TRUE; }
    virtual CZynBaseRibbonElement* GetBackstagePage() const { return nullptr; }
    virtual BOOL IsQATCustomizeButton() const { return FALSE; }
    virtual BOOL DoesNotCloseParentPopup() const { return FALSE; }
    virtual BOOL IsDrawingTooltipImage() const { return FALSE; }
    virtual BOOL IsPushLike() const { return TRUE; }
    virtual BOOL IsCaptionButton() const { return FALSE; }
    // Held down, it acts again and again; the delay between is the bar's, unless it gives its own.
    virtual BOOL IsRepeatButton(int* delay = nullptr) const { return FALSE; }
    virtual BOOL IsDragged() const { return FALSE; } // pressed, it follows the mouse wherever that goes

    // --- Containers and modes
    CZynRibbonBar* GetOwnerRibbonBar() const;
    CWnd* GetParentWnd() const override; // the host, whose client area holds the rectangle
    virtual CZynRibbonPanel* GetParentPanel() const;
    virtual void SetParentRibbonBar(CZynRibbonBar* bar);
    virtual void SetParentCategory(CZynRibbonCategory* category);
    virtual void SetParentMenu(CZynRibbonPanelMenuBar* menuBar) { m_pParentMenu = menuBar; }
    virtual void SetShownInMenu(BOOL on) { m_bShownInMenu = on; }
    virtual void OnAddedToParentButton(CZynRibbonButton* button) {}
    virtual BOOL IsInsideCategory() const { return m_pRibbonBar == nullptr; }
    // It is given up with all that it holds, and looks at no container any more. Called by ribbon::Discard.
    virtual void GiveUp();
    virtual void SetApplicationModes(UINT mask, BOOL deep = FALSE) { m_nApplicationModes = mask; }
    virtual void SetSimplifiedMode(BOOL on) { m_bSimplified = on; }
    virtual CFont* GetFont() const;
    virtual void OnFontChanged() {}
    virtual void OnChangeDPI(UINT oldDpi, UINT newDpi) { OnFontChanged(); }
    virtual void OnChangeVisualManager() {}
    virtual BOOL IsHiddenByCustomization() const;
    BOOL IsMenuMode() const; // a row of a popup that looks like a menu
    BOOL IsInPopup() const { return m_pParentMenu != nullptr; }
    BOOL IsSimplifiedMode() const { return m_bSimplified; }
    BOOL IsHostMaximized() const;

    // --- Drawing
    virtual void OnDraw(CDC* dc) = 0;
    // The height of the text; colour -1 keeps the one in force.
    virtual int DrawElementText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color = NoColor);
    virtual void DrawFocusFrame(CDC* dc, CRect rect);
    virtual BOOL UsesCaptionTextColor() const { return TRUE; }
    virtual void SetHighlightSearchText(BOOL on) { m_bHighlightSearchText = on; }
    virtual BOOL QueryCustomDraw(CDC* dc) { return FALSE; }
    virtual void Redraw() { RedrawRect(m_rect); }
    virtual void RedrawRect(CRect rect);
    virtual void RedrawInWindow(CWnd* window);

    // --- Windows of its own: those of edits
    virtual void ShowChildWindows(BOOL show) {}
    virtual CWnd* GetHostedWindow() const { return nullptr; }
    virtual void DestroyChildWindows() {}
    virtual void UpdateChildWindowState() {}
    virtual void ResetChildWindows() {}

    // --- Command
    virtual UINT GetNotifyID() { return m_nID; }
    virtual CWnd* GetNotifyWindow() const;
    virtual BOOL SendCommand(BOOL post); // TRUE: there was something to do
    virtual BOOL DoDefaultAction(BOOL post = TRUE) { return SendCommand(post); }
    virtual void OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler);

    // --- Its popup menu
    virtual BOOL ShowPopupMenu(); // TRUE: one is open
    // It stands for another one, on the quick access toolbar or in a group of the user's: what that has in its menu by
    // now.
    virtual void TakeItems(const CZynBaseRibbonElement& source) {}
    virtual void ClosePopupMenu();
    void SetDroppedDown(CZynPopupMenu* menu); // null: it is closed
    void OnPopupMenuClosed();                 // by a command
    CZynPopupMenu* GetPopupMenu() const { return m_pPopupMenu; }
    virtual BOOL OnHighlightMenuItem(CZynRibbonPanelMenuBar* menuBar, CZynBaseRibbonElement* item) { return FALSE; }
    virtual LRESULT NotifyHighlightListItem(int index); // -1: none
    virtual void OnRemoveFromPopup(CZynRibbonPanelMenuBar* menuBar) {}

    // --- Mouse and keyboard. TRUE: the element did what there was to do.
    virtual CZynBaseRibbonElement* HitTest(CPoint point) { return this; } // inside its rectangle
    virtual BOOL OnMouseButtonDown(CPoint point);
    virtual BOOL OnMouseButtonUp(CPoint point) { return FALSE; }
    virtual void OnMouseMoveOver(CPoint point);
    virtual BOOL OnMouseDblClk(CPoint point) { return FALSE; }
    virtual BOOL OnRepeatTick() { return FALSE; } // FALSE: no more
    virtual HCURSOR GetCursor() const { return nullptr; }
    virtual BOOL OnProcessKey(UINT key) { return FALSE; }
    virtual BOOL OnMenuKey(UINT ch) { return FALSE; }
    // A button goes down elsewhere while its window has the focus. TRUE: it gave it up.
    virtual BOOL OnClickOutside(CPoint point) { return FALSE; }
    virtual CZynBaseRibbonElement* GetFirstTabStop();
    virtual CZynBaseRibbonElement* GetLastTabStop();

    // --- Key tips
    virtual void OnDrawKeyTip(CDC* dc, CRect rect, BOOL menu);
    virtual CSize GetKeyTipSize(CDC* dc);
    virtual CRect GetKeyTipRect(CDC* dc, BOOL menu) { return CRect(0, 0, 0, 0); }
    virtual BOOL CanAutoAssignKey() const;
    virtual CString GetDefaultKey() const; // the mnemonic of the text
    virtual BOOL OnKeyTipPressed(BOOL menu);
    virtual void AddKeyTips(CZynRibbonKeyTipArray& list);
    const CString& GetKeys() const { return m_strKeys; }
    const CString& GetMenuKeys() const { return m_strMenuKeys; }

    // --- Search. Groups, galleries and buttons look among their elements, too.
    virtual CZynBaseRibbonElement* Find(const CZynBaseRibbonElement* element);
    virtual CZynBaseRibbonElement* FindByID(UINT id);
    virtual CZynBaseRibbonElement* FindByIDNonCustom(UINT id);
    virtual CZynBaseRibbonElement* FindByData(DWORD_PTR data);
    virtual CZynBaseRibbonElement* FindByOriginal(const CZynBaseRibbonElement* element);
    virtual CZynBaseRibbonElement* GetPressed() { return IsPressed() ? this : nullptr; }
    virtual CZynBaseRibbonElement* GetDroppedDown() { return IsDroppedDown() ? this : nullptr; }
    virtual CZynBaseRibbonElement* GetHighlighted() { return IsHighlighted() ? this : nullptr; }
    virtual CZynBaseRibbonElement* GetFocused() { return IsFocused() ? this : nullptr; }
    virtual CZynBaseRibbonElement* GetFirstVisible(BOOL deep = FALSE) { return m_rect.IsRectEmpty() ? nullptr : this; }
    virtual CZynBaseRibbonElement* GetLastVisible(BOOL deep = FALSE) { return m_rect.IsRectEmpty() ? nullptr : this; }
    virtual void CollectByID(UINT id, CZynRibbonElementArray& elements);
    virtual void CollectVisible(CZynRibbonElementArray& elements);
    virtual void FindByText(const CString& text, CZynRibbonElementArray& elements);
    virtual void CollectElements(CZynRibbonElementArray& elements) { elements.Add(this); }
    virtual int CollectForCustomize(CZynRibbonElementArray& elements, int kind); // how many came
    // Of the command search. TRUE: there are as many as are wanted.
    virtual BOOL BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                                    BOOL inDescriptions = FALSE, BOOL allWords = TRUE);

    // --- Copies
    virtual void CopyFrom(const CZynBaseRibbonElement& other);
    virtual void CopyMissingFrom(const CZynBaseRibbonElement& other);
    virtual void SetOriginal(CZynBaseRibbonElement* element);
    CZynBaseRibbonElement* GetOriginal() const { return m_original; } // null once it is gone
    CZynBaseRibbonElement* CreateCopy() const;         // of the same class; the caller's, like the next two
    virtual CZynBaseRibbonElement* CreateQATCopy();    // for the quick access toolbar
    virtual CZynBaseRibbonElement* CreateCustomCopy(); // for panels that users make

    // --- Quick access toolbar and customization
    virtual BOOL CanBeAddedToQAT() const;
    virtual BOOL CanBeRemovedFromQAT() const { return TRUE; }
    virtual BOOL AddToQAT(CZynRibbonQuickAccessToolbar* toolbar);
    virtual UINT GetQATCommandID() const { return m_nID; }
    virtual BOOL CanBeCustomized() const;
    virtual BOOL HasCustomizableID() const;
    virtual BOOL CanChangeImage() const { return !HasSubItems(); }             // the user
    virtual int AddToCommandsList(CZynRibbonCommandsListBox* list, BOOL deep); // -1: not listed
    // A row with the element as its data; null: it isn't listed
    virtual CZynGridRow* AddToTree(CZynGridCtrl* grid, CZynGridRow* parentRow);
    virtual void DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL selected = FALSE);
    virtual void AddCommandToList(CZynCommandIdList& commands);
    virtual BOOL ReplaceGroupItemByID(UINT id, CZynBaseRibbonElement* element) { return FALSE; }
    virtual BOOL ReplaceSubItemByID(UINT id, CZynBaseRibbonElement* element, BOOL copyAll = TRUE) { return FALSE; }
    virtual void SetCustom() { m_bCustom = TRUE; }
    virtual void ApplyCustomRecord(const CString& text, int value);
    UINT GetListTextFormat() const;

    // --- Screen readers
    BOOL GetAccTestingName(CString& name) override;
    HRESULT get_accParent(IDispatch** parent) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    // --- Identity and texts
    UINT m_nID = 0;
    DWORD_PTR m_dwData = 0; // the caller's; of an item in the list of windows: the window
    CString m_strText;
    CString m_strKeys; // of the key tip
    CString m_strMenuKeys;
    CString m_strToolTip;
    CString m_strDescription;
    BOOL m_bLoadToolTip = TRUE;       // tooltip and description are those of the command
    BOOL m_bShortcutInToolTip = TRUE; // it ends with the command's keys
    BOOL m_bReplaceShortcutText = TRUE;
    BOOL m_bAlwaysDescription = FALSE; // shown under the text

    // --- Containers
    CRect m_rect = CRect(0, 0, 0, 0);              // empty: not shown
    WeakRef<CZynRibbonCategory> m_pParentCategory; // popups may outlive it, with their copies
    CZynRibbonButtonsGroup* m_pParentGroup = nullptr;
    CZynRibbonPanelMenuBar* m_pParentMenu = nullptr;
    CZynRibbonBar* m_pRibbonBar = nullptr;  // of elements that stand on the bar itself
    CZynRibbonBar* m_pFontBar = nullptr;    // lends its font
    CCmdTarget* m_pCommandTarget = nullptr; // gets the command and its update, instead of the frame

    // --- Where it stands
    int m_nLocationInGroup = NotInGroup;
    int m_nPanelRowMode = NoRow;
    int m_nRow = NotPlaced;
    int m_nLayoutTag = 0;
    int m_nCopyKind = Original;
    BOOL m_bShownInMenu = FALSE; // the popup is its host
    BOOL m_bOnStatusBar = FALSE;
    BOOL m_bCaptionElement = FALSE;
    BOOL m_bTabRowElement = FALSE;    // beside the tabs of the categories
    BOOL m_bMainPanelElement = FALSE; // of the application menu or the backstage
    BOOL m_bInMenu = FALSE;           // an item of a drop-down menu
    BOOL m_bOnTop = FALSE;            // a menu item above the icons of a gallery
    BOOL m_bListRow = FALSE;          // a plain row of a list of results
    BOOL m_bFillMode = FALSE;
    BOOL m_bJustified = FALSE;

    // --- Look
    BOOL m_bTextOnRight = FALSE; // a large image with its text beside it
    BOOL m_bCompact = FALSE;
    BOOL m_bIntermediate = FALSE;
    BOOL m_bAlwaysLarge = FALSE;
    BOOL m_bVisible = TRUE; // of separators
    BOOL m_bHighlightSearchText = FALSE;
    BOOL m_bMainPanelImage = TRUE;
    int m_nMainPanelMargin = 0;
    int m_nMenuImageWidth = 0; // room for images where it is drawn as an item of a menu
    int m_nTextIndent = 10;
    int m_nStyle = 0; // of derived classes
    int m_nCheckStyle = 0;
    CSize m_sizePadding = CSize(0, 0);

    // --- State
    BOOL m_bHighlighted = FALSE;
    BOOL m_bFocused = FALSE;
    BOOL m_bPressed = FALSE;
    BOOL m_bDisabled = FALSE;
    BOOL m_bKeepEnabledLook = FALSE;
    BOOL m_bChecked = FALSE;
    BOOL m_bDroppedDown = FALSE;
    BOOL m_bMenuNotified = FALSE;

    // --- Modes
    UINT m_nApplicationModes = UINT(-1); // a bit for each in which it is shown
    int m_nSimplifiedType = SimplifiedImage;
    BOOL m_bHideInFullMode = FALSE;
    BOOL m_bSimplified = FALSE;
    BOOL m_bHideInBackstage = TRUE; // of caption elements

    // --- Customization
    BOOL m_bCustom = FALSE;     // made by the user
    int m_nCustomValue = -1;    // its image among those that users may choose from
    BOOL m_bNoOriginal = FALSE; // its copies stand for themselves
    BOOL m_bUserTool = FALSE;
    BOOL m_bListMarker = TRUE; // without an image, lists show a triangle
    BOOL m_bListDisabledLook = FALSE;
    BOOL m_bListPrefixes = FALSE;
    BOOL m_bDrawingInList = FALSE;
    int m_nImageSource =
        0; // not 0: images are sized for the window drawn on; 2: for the list of the toolbar's commands

protected:
    // Rounds as all sizes of the host do.
    int Scale(int value) const;
    CSize ScaleSize(int cx, int cy) const;

    CZynPopupMenu* m_pPopupMenu = nullptr;
    CWnd* m_pRedrawWnd = nullptr;

private:
    CString GetListLabel();
    BOOL IsCaptionLike() const;

    WeakRef<CZynBaseRibbonElement> m_original;
};
