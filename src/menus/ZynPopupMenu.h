#pragma once
// The window of menus: drop-down and context menus, their submenus, and everything else that drops from a button. It
// never takes the focus; the frame hands it the keys. It is made with `new` and deletes itself.

#include <memory>

#include "controls/ZynScrollBar.h"
#include "menus/ZynPopupMenuBar.h"

class CZynBaseRibbonElement;
class CZynDropShadowWnd;
class CZynLibraryFrame;

class CZynPopupMenu : public CMiniFrameWnd
{
    DECLARE_SERIAL(CZynPopupMenu)

public:
    // Where it ended up beside the item that opened it
    enum DropDirection { DropNone, DropBelow, DropAbove, DropRight, DropLeft };
    enum AnimationType { NoAnimation, Unfold, Slide, Fade, SystemDefault = 999 };
    enum LogoSide { LogoLeft, LogoRight, LogoTop, LogoBottom };
    enum HitArea { HitItems, HitRightShadow, HitBottomShadow, HitLogo, HitOutside, HitTearOffBar };

    CZynPopupMenu();
    // Shown by the customization dialog, which edits it
    CZynPopupMenu(CObject* customizationOwner, LPCTSTR caption);

    // Handlers may end the menu that they belong to; the object stays until the last of them has returned.
    class KeepAlive
    {
    public:
        explicit KeepAlive(CZynPopupMenu* menu) : m_pMenu(menu)
        {
            if (m_pMenu)
                ++m_pMenu->m_nKeepAlive;
        }
        ~KeepAlive()
        {
            if (m_pMenu && --m_pMenu->m_nKeepAlive == 0 && m_pMenu->m_bGone)
                delete m_pMenu;
        }
        KeepAlive(const KeepAlive&) = delete;

    private:
        CZynPopupMenu* m_pMenu;
    };
    ~CZynPopupMenu() override;

    // At a point of the screen; (-1, -1) is the corner of the window. With ownMessage the window gets the commands,
    // else the frame. The menu is destroyed with its window.
    virtual BOOL Create(CWnd* window, int x, int y, HMENU menu, BOOL locked = FALSE, BOOL ownMessage = FALSE);
    void CloseMenu(BOOL setFocusToBar = FALSE); // this level alone

    // --- Items
    virtual CZynPopupMenuBar* GetMenuBar() { return &m_wndMenuBar; }
    const CZynPopupMenuBar* GetMenuBar() const { return const_cast<CZynPopupMenu*>(this)->GetMenuBar(); }
    int InsertItem(const CZynToolbarMenuButton& button, int index = -1);
    int InsertSeparator(int index = -1);
    BOOL RemoveItem(int index);
    void RemoveAllItems();
    int GetMenuItemCount() const;
    CZynToolbarMenuButton* GetMenuItem(int index) const;
    CZynToolbarMenuButton* FindSubItemByCommand(UINT id) const;
    CZynToolbarMenuButton* GetHighlightedMenuButton() const;

    // --- The chain of menus
    static CZynPopupMenu* GetActiveMenu(); // the innermost open one
    static void SetActiveMenu(CZynPopupMenu* menu) { m_pActiveMenu = menu; }
    static BOOL ActivatePopupMenu(CFrameWnd* frame, CZynPopupMenu* menu);
    virtual CZynPopupMenu* GetParentPopupMenu() const;
    CZynToolBar* GetParentToolBar() const;             // that holds the item that opened it
    virtual CWnd* GetOwnerItemRect(CRect& rect) const; // on the screen, of the item that opened it; and its window
    void SetParentRibbonElement(CZynBaseRibbonElement* element) { m_pRibbonElement = element; }
    CZynBaseRibbonElement* GetParentRibbonElement() const { return m_pRibbonElement; }
    static CZynPopupMenu* FindMenuWithCompanionWnd();

    // Input for open menus, in windows whose frame does not hand it over: keys go to the innermost menu, a press beside
    // all of them closes them. TRUE: the message is done with.
    static BOOL TranslateInput(const MSG& msg);
    // A dialog that has dropped stays while a control in it opens another menu.
    static void CloseAllMenus(const CWnd* opener = nullptr);
    static void CloseForQuestion(); // whose window has been disabled; one that asks itself stays

    // --- What the frame asks before it hands over or swallows input
    int HitTest(CPoint screenPoint) const; // HitArea
    virtual BOOL InCommand() const { return GetMenuBar()->IsInCommand(); }
    virtual BOOL IsIdle() const { return m_bAnimationFinished && !m_nScrollDirection; }
    virtual BOOL IsCloseWithSubMenu() const { return FALSE; }
    virtual BOOL PassesOutsideClick() const { return TRUE; }
    virtual BOOL HasChildDropDown() const { return FALSE; }
    virtual BOOL IsListMode() const { return GetMenuBar()->m_bListMode; }
    virtual BOOL KeepsOwnerFocus() const { return FALSE; }
    virtual BOOL HandlesKeys() const { return FALSE; }
    virtual BOOL IsFloaty() const { return FALSE; }
    BOOL IsRightToLeft() const { return (GetExStyle() & WS_EX_LAYOUTRTL) != 0; }
    BOOL IsScrollable() const { return m_bScrollable; }

    // --- For derived menus
    virtual int GetMenuItemHeight() const;
    virtual int GetCornerType() const;
    virtual void SaveState();
    virtual BOOL IsRecentlyUsedOnly() const;
    virtual BOOL IsScrollUpAvailable() const;
    virtual BOOL IsScrollDownAvailable() const;
    virtual BOOL DrawFrame(CDC* dc);
    virtual void DrawAnimation(CDC* dc);
    virtual BOOL DrawLogo(CDC* dc, CRect rect);
    virtual BOOL InitMenuBar();
    virtual void UpdateCommandUI();
    virtual BOOL TearOff(CPoint point);
    virtual CZynToolBar* CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title);
    virtual void OnChooseItem(UINT command) {}                 // of a list
    virtual void OnChangeHot(int hot) {}                       // of a list
    virtual CFont* GetMenuFont() const { return nullptr; }     // null: as all menus
    virtual CFont* GetMenuBoldFont() const { return nullptr; } // null: as all menus
    virtual int GetBorderSize() const;

    // --- Screen readers: the menu as a whole
    virtual HRESULT get_accName(VARIANT child, BSTR* name);
    virtual HRESULT get_accParent(IDispatch** parent);
    virtual HRESULT get_accChildCount(LONG* count);
    virtual HRESULT get_accChild(VARIANT child, IDispatch** childObject);
    virtual HRESULT get_accRole(VARIANT child, VARIANT* role);
    virtual HRESULT get_accState(VARIANT child, VARIANT* state);

    // --- Look and size, set before Create
    void SetMenuLogo(int size, LogoSide side = LogoLeft, BOOL coversImages = FALSE);
    void EnableResize(CSize minSize); // a width of 0: only the height
    void EnableVertResize(int minHeight);
    void SetMaxWidth(int maxWidth) { m_nMaxWidth = maxWidth; }
    void SetMaxHeight(int maxHeight) { m_nMaxHeight = maxHeight; }
    void SetRightAlign(BOOL rightAlign = TRUE) { m_bRightAlign = rightAlign; }
    BOOL IsRightAlign() const { return m_bRightAlign; }
    CSize GetFinalSize() const { return m_sizeFinal; } // without its shadow

    void ShowAllCommands();
    void CloseAllSubMenus();
    void RecalcItemLayout();
    void RepositionShadowWnd();
    void UpdateShadow(LPCRECT screenRect = nullptr);
    static void UpdateAllShadows(LPCRECT screenRect = nullptr);
    void StopAnimation();

    // --- Who hears of it
    BOOL PostCommandToMessageWnd(UINT command);
    void SetMessageWnd(CWnd* window) { m_hwndMessage = window->GetSafeHwnd(); }
    CWnd* GetMessageWnd() const { return IsWindow(m_hwndMessage) ? CWnd::FromHandle(m_hwndMessage) : nullptr; }
    CFrameWnd* GetMenuFrame() const; // the frame that it belongs to; null in a dialog
    CWnd* GetMenuOwner() const;      // gets its commands and notices
    HMENU GetMenuHandle() const { return m_hMenu; }

    // --- Words that a search emphasizes in all menus; -1 as the text's colour ends it, UnsetColor is the theme's
    static void SetHighlightWords(const CStringArray& words, COLORREF textColor, COLORREF backColor);
    static int DrawTextWithHighlight(CDC* dc, const CString& text, CRect rect, UINT format);
    static BOOL HasHighlightWords() { return m_clrHighlightText != NoColor && !m_arHighlightWords.IsEmpty(); }

    void RecalcLayout(BOOL notify = TRUE) override; // places it on the monitor

    CZynToolbarMenuButton* m_pParentButton = nullptr; // the item that opened it
    DropDirection m_dropDirection = DropNone;
    BOOL m_bSystemCorners = FALSE; // rounded by the system: not joined to its button, without a shadow of its own
    BOOL m_bTracking = FALSE;      // the command goes to the context menu manager
    BOOL m_bCloseParent = TRUE;    // its end is the end of its parent too
    BOOL m_bKeepOnScreen = TRUE;
    BOOL m_bNoAnimation = FALSE;
    BOOL m_bOwnsMenu = TRUE;
    int m_nTopOffset = 0; // keeps the top of the monitor free
    int m_nStyle = 2;     // 0: a wide column of images; 1, 2: texts line up
    HWND m_hwndRequester = nullptr;

    static inline BOOL m_bShadows = TRUE;
    static inline BOOL m_bShowAllCommands = FALSE;  // for as long as a chain of menus is open
    static inline BOOL m_bRecentlyUsedMenus = TRUE; // menus leave out commands that are rarely used
    static inline int m_nAnimationType = SystemDefault;
    static inline UINT m_nAnimationSpeed = 15; // milliseconds a step
    static inline BOOL m_bTopmost = FALSE;
    static inline int m_nMinWidth = 0;            // of every menu
    static inline BOOL m_bShadowsOverEdge = TRUE; // FALSE: a menu whose shadow leaves its frame has none

protected:
    virtual void DrawResizeBar(CDC* dc, const CRect& rect, int gripperStyle);

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* handlerInfo) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    void PostNcDestroy() override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnClose();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC*) { return TRUE; }
    afx_msg int OnMouseActivate(CWnd*, UINT, UINT) { return MA_NOACTIVATE; }
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnVScroll(UINT sbCode, UINT pos, CScrollBar* scrollBar);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnNcLButtonDown(UINT hitTest, CPoint point);
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg void OnActivateApp(BOOL active, DWORD threadID);
    afx_msg LRESULT OnEraseScrollBar(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetBorderColor(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

    void KeepSelectionVisible(UINT key);
    void MoveToNextMenu();
    void ScrollTo(int firstRow);
    virtual int GetMaxFirstRow() const;
    void SetShadowAlpha(BYTE alpha); // of 255: as the menu itself

    CZynPopupMenuBar m_wndMenuBar;
    BOOL m_bScrollable = FALSE;

private:
    enum Timer : UINT_PTR { TimerAnimation = 1, TimerScroll = 2 };

    static int GetEffectiveAnimation();
    static void SetDialogActiveMenu(CZynPopupMenu* menu, BOOL open);
    CZynLibraryFrame* GetLibraryFrame() const;
    void InsertRecentFiles();
    void InsertUserTools();

    // Placement, in the order in which it happens
    struct Place;
    void CalcSize(Place& place);
    void FitHorizontally(Place& place);
    void FitVertically(Place& place);
    void ApplyPlace(const Place& place);
    CRect GetBarArea() const; // with its scroll bar or buttons
    BOOL UpdateBarLayout(BOOL full = TRUE);
    void UpdateScrollBar();
    void DrawScrollButton(CDC* dc, CRect rect, BOOL down);
    void StartScrolling(CPoint point);
    void StopScrolling();
    void TrackResize(UINT hitTest);
    void UpdateTearOffTip();

    void CheckShadowInsideParent(BOOL keepSize);
    void DropShadowBitmaps();
    void StartAnimation(int type);
    void StepAnimation();

    static inline CZynPopupMenu* m_pActiveMenu = nullptr;
    static inline CStringArray m_arHighlightWords;
    static inline COLORREF m_clrHighlightText = NoColor;
    static inline COLORREF m_clrHighlightBack = NoColor;

    int m_nKeepAlive = 0;
    BOOL m_bGone = FALSE;
    BOOL m_bClosing = FALSE;
    BOOL m_bInHotChange = FALSE;
    HMENU m_hMenu = nullptr;
    HWND m_hwndMessage = nullptr;
    HWND m_hwndDialog = nullptr; // that has dropped, and in which this one was opened
    CObject* m_pCustomizationOwner = nullptr;
    CString m_strCustomizationCaption;
    CZynBaseRibbonElement* m_pRibbonElement = nullptr;

    // Place and size
    CPoint m_ptLocation = CPoint(0, 0); // where it was asked to appear, and does
    CPoint m_ptInitialLocation = CPoint(0, 0);
    CSize m_sizeFinal = CSize(0, 0); // without the shadow
    int m_nPlacements = 0;
    BOOL m_bRightAlign = FALSE;
    BOOL m_bFlipped = FALSE; // it opened to the other side, and its submenus do too
    int m_nMaxWidth = -1;
    int m_nMaxHeight = -1;

    // Parts around the items
    int m_nLogoSize = 0;
    LogoSide m_logoSide = LogoLeft;
    BOOL m_bLogoCoversImages = FALSE;
    CRect m_rectTearOff = CRect(0, 0, 0, 0);
    BOOL m_bTearOffPressed = FALSE;
    BOOL m_bTearOffDrag = FALSE;
    CToolTipCtrl* m_pTearOffTip = nullptr;

    // Scrolling
    int m_nScrollDirection = 0; // while the mouse rests on a scroll button
    int m_nScrollButtonHeight = 0;
    CRect m_rectScrollUp = CRect(0, 0, 0, 0);
    CRect m_rectScrollDown = CRect(0, 0, 0, 0);
    CZynScrollBar m_wndScrollBar; // of lists
    int m_nVisibleHeight = 0;

    // The gripper
    BOOL m_bGripper = FALSE;
    BOOL m_bGripperAtTop = FALSE;
    CRect m_rectGripper = CRect(0, 0, 0, 0);
    CSize m_sizeMinUser = CSize(0, 0);
    CSize m_sizeUser = CSize(0, 0);
    BOOL m_bResizing = FALSE;
    BOOL m_bResized = FALSE;

    // Shadow and animation
    int m_nShadow = 0; // 0: none
    CBitmap m_bmpShadowRight;
    CBitmap m_bmpShadowBottom;
    std::unique_ptr<CZynDropShadowWnd> m_pShadowWnd; // of menus that can't paint their own
    BOOL m_bAnimationFinished = TRUE;
    CBitmap m_bmpScreen;
    CBitmap m_bmpMenu;
    CSize m_sizeAnimated = CSize(0, 0);
    BOOL m_bGrowFromRight = FALSE;
    BOOL m_bGrowFromBottom = FALSE;
    int m_nFadePercent = 0;
    ULONGLONG m_nLastStep = 0;
};
