#pragma once
#include "core/ZynWnd.h"

class CZynBaseTabbedBar;
class CZynBaseTabWnd;
class CZynDockBar;
class CZynDockBarRow;
class CZynDockManager;
class CZynMDIChildWnd;
class CZynMiniFrameWnd;

// What the user may do with a bar.
enum CZynBarOptions : DWORD {
    ZYN_BAR_FLOAT = 1,
    ZYN_BAR_AUTOHIDE = 2,
    ZYN_BAR_RESIZE = 4,
    ZYN_BAR_CLOSE = 8,
    ZYN_BAR_ROLLUP = 0x10, // its floating frame rolls up to the caption when the mouse leaves it
    ZYN_BAR_ALL = 15,
};

// How a dragged bar is shown (bits of GetDockingMode).
enum CZynDockingMode {
    ZYN_DOCKING_IMMEDIATE = 1, // the bar itself moves
    ZYN_DOCKING_OUTLINE = 2,   // an outline moves
    ZYN_DOCKING_SMART = 0x80,  // with markers that show the places
};

// Why a bar changes its place.
enum CZynDockMethod {
    ZYN_DOCK_UNKNOWN = 0,
    ZYN_DOCK_DRAG = 1,        // the mouse carries it on
    ZYN_DOCK_RECENT = 2,      // back to where it was
    ZYN_DOCK_RECENT_PANE = 3, // the same, without being asked
    ZYN_DOCK_RECT = 4,        // to a given rectangle
    ZYN_DOCK_DROP = 5,        // the mouse let it go
};

// The base of every bar: toolbars, docking panes, status and caption bars, dock bars and sliders. It knows its style,
// what the user may do with it, and where it sits.
class CZynBaseControlBar : public CZynWnd
{
    DECLARE_DYNAMIC(CZynBaseControlBar)

public:
    CZynBaseControlBar() = default;
    ~CZynBaseControlBar() override;

    // --- Where and how it stands

    virtual BOOL IsHorizontal() const;
    virtual BOOL IsDocked() const;
    virtual BOOL IsTabbed() const;
    virtual BOOL IsFloating() const { return !IsDocked(); }
    virtual BOOL IsMDITabbed() const { return m_bMDITabbed; }
    virtual BOOL IsResizable() const { return TRUE; }
    virtual BOOL IsVisible() const; // as it will be once a layout under way is finished
    virtual BOOL AllowsOuterInsert() const { return CanFloat(); }
    virtual BOOL CanAcceptBar(CZynBaseControlBar* bar) const { return FALSE; }
    virtual BOOL CanDockTo(CZynBaseControlBar* dockBar) const { return FALSE; }
    virtual BOOL CanBeAttached() const { return FALSE; } // as a tab of another pane
    virtual CWnd* GetMDITabHost() { return nullptr; }
    virtual DWORD GetCurrentAlignment() const { return m_dwBarStyle & CBRS_ALIGN_ANY; }
    virtual DWORD GetEnabledAlignment() const { return m_dwEnabledAlignment; }
    virtual CFrameWnd* GetDockSiteFrameWnd() const;
    virtual CZynDockBar* GetParentDockBar() const { return m_pParentDockBar; }
    virtual int GetCaptionHeight() const { return 0; }
    virtual BOOL IsInMultiMiniFrame() const { return FALSE; }
    virtual BOOL GetRecentVisibleState() const { return m_bRecentVisible; }
    virtual BOOL IsRestoredFromRegistry() const { return m_bRestoredFromRegistry; }
    virtual void SetRestoredFromRegistry(BOOL restored) { m_bRestoredFromRegistry = restored; }
    virtual int GetDockingMode() const; // CZynDockingMode
    virtual HICON GetBarIcon(BOOL large);

    // --- Its style, and what the user may do

    virtual DWORD GetBarStyle() const { return m_dwBarStyle; } // CBRS_ bits
    virtual DWORD GetControlBarStyle() const { return m_dwControlBarStyle; }
    virtual BOOL CanBeClosed() const { return (m_dwControlBarStyle & ZYN_BAR_CLOSE) != 0; }
    virtual BOOL CanFloat() const;
    virtual BOOL CanBeResized() const { return (m_dwControlBarStyle & ZYN_BAR_RESIZE) != 0; }
    virtual BOOL CanAutoHide() const { return (m_dwControlBarStyle & ZYN_BAR_AUTOHIDE) != 0; }
    virtual BOOL CanFocus() const { return TRUE; }
    virtual BOOL IsAutoHideMode() const { return FALSE; }
    virtual BOOL IsDockingPane() const { return FALSE; }
    virtual DWORD GetCurrentBarStyle() const { return m_dwBarStyle; }
    virtual void SetBarStyle(DWORD style) { m_dwBarStyle = style; }
    virtual void SetBarAlignment(DWORD alignment);
    virtual void SetCurrentBarStyle(DWORD style) { m_dwBarStyle = style; }
    virtual void SetControlBarStyle(DWORD options) { m_dwControlBarStyle = options; }
    virtual void EnableDocking(DWORD alignment) { m_dwEnabledAlignment = alignment; }
    virtual void EnableGripper(BOOL enable) {}

    // --- Moving it

    virtual BOOL DockToWindow(CZynBaseControlBar* target, LPCRECT rect, int method) { return FALSE; }
    virtual BOOL FloatControlBar(CRect rect, int method, BOOL show = TRUE) { return FALSE; }
    virtual BOOL DockToFrameWindow(DWORD alignment, LPCRECT rect = nullptr, DWORD flags = 1,
                                   CZynBaseControlBar* relativeBar = nullptr, int relativeIndex = -1,
                                   BOOL outerEdge = FALSE)
    {
        return FALSE;
    }
    virtual CSize CalcSize(BOOL vertical) { return CSize(0, 0); }
    virtual void AdjustSizeImmediate(BOOL recalc = TRUE) {}
    virtual void AdjustLayout() {}
    virtual CZynMiniFrameWnd* CreateDefaultMiniFrame(CRect rect) { return nullptr; }
    virtual void OnBeforeChangeParent(CWnd* newParent, BOOL delay = FALSE) {}
    virtual void OnAfterChangeParent(CWnd* oldParent) {}
    virtual void ShowControlBar(BOOL show, BOOL delay, BOOL activate);
    void Hide() { ShowControlBar(FALSE, FALSE, FALSE); }
    virtual CZynMiniFrameWnd* GetParentMiniFrame(BOOL noAssert = FALSE) const;

    virtual BOOL LoadState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1));
    virtual BOOL SaveState(LPCTSTR profileName = nullptr, int index = -1, UINT id = UINT(-1));

    // Rectangles in the coordinates of the mini-frame or the dock bar that holds it. With a deferred batch the bar
    // joins it, and the answer is the batch to go on with.
    using CWnd::MoveWindow;
    using CWnd::SetWindowPos;
    virtual HDWP MoveWindow(CRect rect, BOOL repaint, HDWP hdwp);
    virtual HDWP SetWindowPos(const CWnd* insertAfter, int x, int y, int cx, int cy, UINT flags, HDWP hdwp);

    virtual void CopyState(CZynBaseControlBar* bar);
    virtual void UndockControlBar(BOOL delay = FALSE) {}
    virtual void OnUpdateCmdUI(CFrameWnd* target, BOOL disableIfNoHndler) {}
    virtual BOOL OnShowControlBarMenu(CWnd* frame, CPoint point);
    virtual BOOL HideWithFrameBars() const { return TRUE; } // in full screen and print preview
    virtual void OnAutoHideStateChanged(BOOL sizeChanged = FALSE) {}

    virtual BOOL CreateBarWindow(DWORD exStyle, LPCTSTR className, LPCTSTR windowName, DWORD style, const RECT& rect,
                                 CWnd* parentWnd, UINT id, DWORD options, CCreateContext* context = nullptr);
    virtual CSize CalcFixedLayout(BOOL stretch, BOOL horz);
    virtual void DoPaint(CDC* dc);
    virtual void DoNcPaint(CDC* dc) {}
    virtual BOOL AdjustDockingLayout(HDWP hdwp = nullptr);
    virtual CFont* SelectDefaultFont(CDC* dc);

    // --- What the themes ask

    // A bar in a dialog takes the colours of buttons, unless it draws through the visual manager.
    BOOL UsesDialogColors() const { return m_bInDialog && !m_bVisualManagerStyle; }
    virtual BOOL OnDrawBorder(CDC* dc, CRect& rect) { return FALSE; } // TRUE: it drew its own
    virtual BOOL HasFlatBorder() const { return TRUE; }
    virtual void OnDrawCaptionText(CDC* dc, const CString& text, CRect rect);

    // --- Its neighbours

    // The tab window that holds the bar; hwndTab becomes the window that stands for the bar there.
    CZynBaseTabWnd* GetParentTabWnd(HWND& hwndTab) const;
    CZynBaseTabWnd* GetParentTabWnd() const;
    CZynBaseTabbedBar* GetParentTabbedBar() const;

    CZynDockBarRow* GetDockBarRow() const { return m_pDockBarRow; }
    void SetDockBarRow(CZynDockBarRow* row) { m_pDockBarRow = row; }
    void SetParentDockBar(CZynDockBar* dockBar) { m_pParentDockBar = dockBar; }
    void SetDockSite(CFrameWnd* frame) { m_pDockSite = frame; }
    void SetMDITabbed(BOOL tabbed) { m_bMDITabbed = tabbed; }

    // The dock manager of the dock site; null without a frame, and in a dialog.
    CZynDockManager* GetDockSiteManager() const;
    void AddToDockSite(CZynBaseControlBar* bar, BOOL atTail = TRUE);
    void TakeOutOfDockManager(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide = FALSE,
                              CZynBaseControlBar* replacement = nullptr);
    BOOL IsPointNearDockSite(CPoint point, DWORD& alignment, BOOL& outerEdge) const;
    CZynBaseControlBar* ControlBarFromPoint(CPoint point, int sensitivity, BOOL exact,
                                            CRuntimeClass* runtimeClass = nullptr) const;
    BOOL InsertIntoDockSite(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after = TRUE);
    void DockAtDockSite(CZynBaseControlBar* bar, BOOL useDockSite = TRUE);

    void Serialize(CArchive& ar) override;
    BOOL PreTranslateMessage(MSG* msg) override;

    DWORD m_dwBarStyle = 0;        // CBRS_ bits
    DWORD m_dwControlBarStyle = 0; // CZynBarOptions
    BOOL m_bNoBorder = FALSE;      // a docking pane draws none
    BOOL m_bInDialog = FALSE;
    int m_nIconIndex = -1;         // of a pane, in its frame's strip of small icons
    BOOL m_bRecentVisible = FALSE; // as restored; counts while a layout is put back

    // The window is made from this dialog template when there is one.
    void SetDialogTemplate(LPCTSTR docTemplate) { m_lpszTemplate = docTemplate; }
    CSize GetTemplateSize() const { return m_sizeTemplate; }

    // What all bars share; an application sets it before it makes one.
    static inline int m_nDefaultDockingMode = ZYN_DOCKING_OUTLINE;
    static inline BOOL m_bSerializePaint = FALSE; // bars paint one at a time, for threads that draw beside them

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSizeParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnHelpHitTest(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnInitDialogMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetIcon(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrint(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    // Holds back other painting bars while m_bSerializePaint is on.
    class PaintLock
    {
    public:
        PaintLock();
        ~PaintLock();
        PaintLock(const PaintLock&) = delete;

    private:
        BOOL m_bLocked;
    };

    CString GetStateKey(LPCTSTR section, LPCTSTR keyName, LPCTSTR profileName, int index, UINT id) const;

    DWORD m_dwEnabledAlignment = 0;
    int m_nDockingMode = 0; // 0: as all bars
    BOOL m_bRestoredFromRegistry = FALSE;
    CZynDockBar* m_pParentDockBar = nullptr;
    CZynDockBarRow* m_pDockBarRow = nullptr;
    CFrameWnd* m_pDockSite = nullptr;
    CRect m_rectBar{0, 0, 0, 0};
    BOOL m_bMDITabbed = FALSE;
    LPCTSTR m_lpszTemplate = nullptr;
    CSize m_sizeTemplate{0, 0};

private:
    void DestroyThemedIcons();
    BOOL IsParentDialog() const;

    HICON m_hThemedIcon = nullptr; // copies in the theme's colours
    HICON m_hThemedLargeIcon = nullptr;
};
