#pragma once
// Each frame of the library embeds one dock manager. It knows the frame's bars, shares the client area out among them,
// decides where a dragged bar docks, and keeps the layout from one start to the next.

#include <map>
#include <memory>
#include <vector>

#include "bars/ZynRecentDockInfo.h"
#include "platform/platform.h"

class CZynAutoHideDockBar;
class CZynAutoHideToolBar;
class CZynBarContainer;
class CZynBaseControlBar;
class CZynBaseTabbedBar;
class CZynControlBar;
class CZynDockBar;
class CZynDockingControlBar;
class CZynMiniFrameWnd;
class CZynMultiMiniFrameWnd;
class CZynSlider;
class CZynSmartDockingManager;

class CZynDockManager : public CObject
{
public:
    CZynDockManager();
    ~CZynDockManager() override; // the bars belong to their windows

    virtual BOOL Create(CFrameWnd* frame);
    CFrameWnd* GetDockSite() const { return m_pDockSite; }

    // --- The bars, outermost first

    // At the head, at the tail, or before the first bar that lets others stand outside of it. FALSE: it is there.
    BOOL AddControlBar(CZynBaseControlBar* bar, BOOL atTail = TRUE, BOOL autoHide = FALSE, BOOL beforeOuter = FALSE);
    BOOL InsertControlBar(CZynBaseControlBar* bar, CZynBaseControlBar* target, BOOL after = TRUE);
    void RemoveControlBar(CZynBaseControlBar* bar, BOOL destroy, BOOL adjustLayout, BOOL autoHide = FALSE,
                          CZynBaseControlBar* replacement = nullptr);
    // With the bars inside dock bars and those that float together. A class admits bars of exactly that class.
    void GetControlBarList(CObList& bars, BOOL withAutoHide = FALSE, const CRuntimeClass* runtimeClass = nullptr,
                           BOOL withTabs = FALSE);
    const CObList& GetBars() const { return m_lstBars; }
    const CObList& GetAutoHideSliders() const { return m_lstAutoHide; }
    const CObList& GetMiniFrames() const { return m_lstMiniFrames; }

    virtual CZynBaseControlBar* BarFromPointWithEdge(CPoint point, int sensitivity, DWORD& alignment,
                                                     const CRuntimeClass* runtimeClass = nullptr,
                                                     const CZynBaseControlBar* exclude = nullptr);
    virtual CZynBaseControlBar* BarFromPoint(CPoint point, int sensitivity, BOOL exact = FALSE,
                                             const CRuntimeClass* runtimeClass = nullptr, BOOL visibleOnly = FALSE,
                                             const CZynBaseControlBar* exclude = nullptr);
    virtual CZynMiniFrameWnd* MiniFrameFromPoint(CPoint point, const CZynMiniFrameWnd* exclude, BOOL multiOnly = FALSE);
    virtual BOOL AddMiniFrame(CZynMiniFrameWnd* miniFrame);
    virtual BOOL RemoveMiniFrame(CZynMiniFrameWnd* miniFrame);
    virtual CZynBaseControlBar* FindBarById(UINT id, BOOL miniFrames = FALSE);
    virtual CZynDockBar* FindDockBarByAlignment(DWORD alignment, BOOL fromHead = TRUE);
    virtual CZynDockBar* FindDockBarOfBar(CZynBaseControlBar* bar);

    // --- Layout

    virtual void RelayoutDockBarRows();
    virtual BOOL RecalcLayout(BOOL notify = TRUE);
    virtual void AdjustDockingLayout(HDWP hdwp = nullptr);
    virtual void RefreshBarFrames();
    // What a group of panes gets as soon as there is room, which its owner gives it now; 0: it has that.
    int TakeSqueezedSize(CZynBaseControlBar* bar);
    // Cuts a docking rectangle down to the share of the frame that panes may take. TRUE: it was too large.
    virtual BOOL ClampDockRect(CRect& rect, DWORD alignment);

    // What the bars leave free, in the frame's client coordinates.
    const CRect& GetClientBounds() const { return m_rectClientBounds; }
    // Inside the dock bars: panes dock to the frame's edges here.
    const CRect& GetInnerBounds() const { return m_rectInnerBounds; }
    void SetClientRectOverride(const CRect& rect) { m_rectClientOverride = rect; } // empty: the whole client area
    void Enable(BOOL enable) { m_bEnabled = enable; }
    void SuspendLayout(BOOL suspend) { m_bLayoutSuspended = suspend; } // RecalcLayout then does nothing
    BOOL IsLayoutSuspended() const { return m_bLayoutSuspended; }
    BOOL IsInLayout() const { return m_bInLayout; }

    void BringBarsToTop(DWORD alignment = 0, BOOL skipOwnBars = FALSE);
    void SortMiniFramesByZOrder();
    void KeepCaptionsFree(CRect& rect) const; // of floating windows, by moving a new one's place
    BOOL SendToMiniFrames(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
    BOOL SendToBars(UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
    void RedrawMiniFrames();
    void LockUpdate(BOOL lock); // no window of the frame paints while a drag outline lies over it
    BOOL IsUpdateLocked() const { return m_bUpdateLocked; }

    // --- Docking

    // Makes dock bars for toolbars at these edges (CBRS_ALIGN_ bits), and lets panes dock there.
    BOOL EnableDocking(DWORD alignment);
    // Makes the strips for the buttons of auto-hidden panes.
    BOOL EnableAutoHide(DWORD alignment);
    // The place is one of MFC's AFX_IDW_DOCKBAR ids, 0 for wherever the bar fits.
    void DockControlBar(CZynBaseControlBar* bar, UINT dockBarID = 0, LPCRECT rect = nullptr);
    CZynAutoHideToolBar* AutoHideControlBar(CZynDockingControlBar* pane, CZynAutoHideToolBar* toolBar = nullptr);
    void HideAutoHideBars(CZynBaseControlBar* except = nullptr, BOOL immediately = FALSE);
    void AlignAutoHideBar(CZynSlider* slider, BOOL visible);

    enum DockHit { HitNothing = 0, HitDockBar = 1, HitDock = 2, HitTab = 3 };

    // Whether a dropped pane would dock to the frame's edge there: outside of all other panes, or inside.
    BOOL IsPointNearDockSite(CPoint point, DWORD& alignment, BOOL& outer);
    virtual int HitTestDockTarget(CPoint point, int sensitivity, DWORD enabledAlignment, CZynBaseControlBar*& target,
                                  const CZynBaseControlBar* exclude, const CZynBaseControlBar* dragged);
    // Where a dragged window would stand, on the screen; empty: it keeps floating.
    void CalcDockingRect(CWnd* dragged, CPoint point, CRect& rect, BOOL& tab, CZynDockingControlBar*& target);
    // At every move of a dragged mini-frame. TRUE: it keeps floating.
    virtual BOOL OnDragMiniFrame(CZynMiniFrameWnd* miniFrame);

    // --- Hiding

    void SetPrintPreviewMode(BOOL preview, CPrintPreviewState* state = nullptr);
    BOOL IsPrintPreview() const { return m_bPrintPreview; }
    virtual BOOL HideBarsForInPlace(BOOL hide);
    virtual void HideMiniFramesOnDeactivate(BOOL show); // when the program loses or gets the focus
    void ShowFloatingFrames(BOOL show);                 // again, or while something covers the frame
    void HideMiniFrames(BOOL show);                     // when the frame is minimized or restored

    void AddMDITabbedPane(CZynBaseControlBar* pane);
    void RemoveMDITabbedPane(CZynBaseControlBar* pane);
    const std::vector<HWND>& GetMDITabbedPanes() const { return m_arMDITabbed; }

    // --- The menu that lists the frame's bars

    void EnableBarsMenu(BOOL enable, UINT customizeID = 0, const CString& customize = CString(),
                        BOOL withoutToolbars = FALSE, BOOL withRebarBands = FALSE);
    UINT GetCustomizeCommand() const { return m_nCustomizeID; }
    void BuildBarsMenu(CMenu& menu, BOOL withoutToolbars = FALSE);
    BOOL ShowBarsMenu(CPoint point);
    // The frame offers its unhandled commands here: -1 asks for the state of an entry.
    BOOL OnBarsMenuCommand(UINT id, int code, CCmdUI* cmdUI);
    void ResetBarsMenuState(); // when there is nothing to do: a closed menu has sent its command by then

    // --- Saved layout

    virtual BOOL SaveState(LPCTSTR profileName = nullptr, UINT frameID = 0);
    // Reads only; ApplyLoadedLayout moves the bars.
    virtual BOOL LoadState(LPCTSTR profileName = nullptr, UINT frameID = 0);
    virtual BOOL ApplyLoadedLayout();          // FALSE: applied, or there was nothing to apply
    void TakeOut(CZynDockingControlBar* pane); // of wherever it is, to the frame
    void Serialize(CArchive& ar) override;
    // The frame that the mini-frames being read belong to.
    static CFrameWnd* GetLoadingFrame() { return m_pLoadingFrame; }

    // --- Smart docking

    // Made at the first need. Null while the docking mode has no markers.
    CZynSmartDockingManager* GetSmartDockingManager();
    // The markers are on the screen now.
    CZynSmartDockingManager* GetActiveSmartDocking() const;
    void StopSmartDocking();

    // The mode for all bars: outlines (2), bars that move themselves (1), smart docking with its markers (128).
    static void SetDockingMode(int mode, int markerTheme = 0);

    // --- Floating panes

    BOOL m_bShowOnClick = FALSE;         // auto-hidden panes wait for a click on their button
    BOOL m_bMaximizeFloating = FALSE;    // floating panes have a button that maximizes them
    BOOL m_bMaximizeOnDblClick = FALSE;  // and a double click on their caption does the same
    BOOL m_bWindowPositionMenu = FALSE;  // floating panes have a button for their docking menu
    DWORD m_dwEnabledPaneAlignments = 0; // the edges of the frame that panes may dock to

    // --- For all frames

    static inline int m_nSensitivity = 15;        // width of the band along an edge in which a dragged bar docks
    static inline int m_nDockBarHoverDelay = 200; // a dragged mini-frame rests so long over a dock bar before it docks,
    static inline int m_nPaneHoverDelay = 220;    // and so long over a pane or the frame's edge; milliseconds
    static inline BOOL m_bHideAllInPreview = TRUE;
    enum { KeepFloating, HideAllFloating, HideFloatingToolbars };
    static inline int m_nHideFloatingOnDeactivate = HideFloatingToolbars;
    static inline BOOL m_bRestoreTabLabels = TRUE; // as the user named them; off for programs that name them anew
    static inline BOOL m_bSearchMDITabbed = FALSE; // FindBarById looks at panes shown as documents too
    static inline BOOL m_bFrameLayouts = TRUE;     // off while several panes move, for one layout at the end

    static BOOL IsLayoutLocked() { return m_bLayoutLocked; }
    static BOOL IsRestoringLayout() { return m_bRestoringLayout; } // bars answer with their remembered state
    static BOOL IsSavingLayout() { return m_bSavingLayout; }

private:
    // What the layout remembers of an auto-hidden pane.
    struct AutoHideRecord {
        int nID = -1;
        DWORD dwAlignment = 0;
        BOOL bVisible = FALSE;
        CRect rect{0, 0, 0, 0};
        BOOL arGroupFlags[3] = {TRUE, TRUE, TRUE}; // start, end, active
    };

    // Where a pane that is away stood in a loaded group, which may wait empty.
    struct LoadedPlace {
        int nID = -1;
        int nFlags = 0;
        CZynBarContainerRef node;
        int nPercent = 50;
    };

    // A group of panes that a small frame has squeezed: it gets its size back with the room.
    struct Squeezed {
        int nPlaced;
        int nWanted;
    };

    // What a dragged mini-frame rests over.
    struct Hover {
        CWnd* pTarget = nullptr;
        DWORD dwStart = 0;
        int nKind = 0;
    };

    static std::vector<CZynBaseControlBar*> GetTabs(CZynBaseControlBar* bar);
    static std::vector<CZynBaseControlBar*> GetRebarBands(CZynBaseControlBar* bar);

    CRect AlignBarRect(CRect workingRect, CRect barRect, DWORD alignment, BOOL horz, BOOL resizable) const;
    void FitAutoHideDockBars(CZynAutoHideDockBar* dockBar);
    void PlaceBar(CZynBaseControlBar* bar, CRect& workingRect, HDWP& hdwp);
    BOOL TakesPart(CZynBaseControlBar* bar) const;
    template <class DockBar>
    BOOL CreateDockBars(DWORD alignment);
    BOOL HasRestedOver(CWnd* target, int kind, int delay, CZynMiniFrameWnd* miniFrame);
    void ListInBarsMenu(CMenu& menu, CZynBaseControlBar* bar, BOOL& separator);
    void HideForPreview(const CObList& bars);
    void HideFloating(BOOL show, std::vector<HWND>& hidden, BOOL toolbarsOnly);

    CString GetStateKey(LPCTSTR profileName, UINT frameID) const;
    std::vector<CZynControlBar*> GetBarsWithState();
    void StoreLayout(CArchive& ar);
    void ReadLayout(CArchive& ar);
    void ReadPanesAndSliders(CArchive& ar);
    void StoreAutoHideRecord(CArchive& ar, CZynSlider* slider);
    static AutoHideRecord ReadAutoHideRecord(CArchive& ar);
    void StorePlaces(CArchive& ar, const std::vector<CZynDockingControlBar*>& away,
                     const std::vector<CZynBarContainer*>& nodes);
    void ReadPlaces(CArchive& ar);
    void DropLoaded(); // what a reading that failed has made
    void RestoreToolbars();
    void RestoreGroup(CZynSlider* slider);
    void RestoreTabs(CZynBaseTabbedBar* tabbedBar, const CList<UINT, UINT>* ids);
    void RestoreAutoHidden(const AutoHideRecord& record);
    void RestorePlace(const LoadedPlace& place);
    CZynBaseTabbedBar* MakeTabbedBar(UINT id);
    void DropEmptyGroups();

    CObList m_lstBars;
    CObList m_lstAutoHide; // the sliders of auto-hidden panes
    CObList m_lstMiniFrames;
    CFrameWnd* m_pDockSite = nullptr;
    CRect m_rectClientOverride{0, 0, 0, 0};
    CRect m_rectClientBounds{0, 0, 0, 0};
    CRect m_rectInnerBounds{0, 0, 0, 0};

    BOOL m_bEnabled = TRUE;
    BOOL m_bUpdateLocked = FALSE;
    BOOL m_bLayoutSuspended = FALSE;
    BOOL m_bInLayout = FALSE;
    BOOL m_bInRecalc = FALSE;

    std::map<HWND, Squeezed> m_mapSqueezed;
    Hover m_hover;
    CZynMultiMiniFrameWnd* m_pHoverMiniFrame = nullptr;

    BOOL m_bPrintPreview = FALSE;
    BOOL m_bMenuBarHidden = FALSE; // by the print preview
    BOOL m_bInPlaceHidden = FALSE;
    std::vector<HWND> m_arPreviewHidden;
    std::vector<HWND> m_arInPlaceHidden;
    std::vector<HWND> m_arDeactivationHidden;
    std::vector<HWND> m_arHiddenMiniFrames;
    std::vector<HWND> m_arCoveredMiniFrames;
    std::vector<HWND> m_arMDITabbed;

    std::map<UINT, HWND> m_mapBarsMenu; // the entries of the last menu
    BOOL m_bBarsMenuOpen = FALSE;
    HWND m_hwndBarsMenu = nullptr;
    BOOL m_bBarsMenu = FALSE;
    BOOL m_bBarsMenuWithoutToolbars = FALSE;
    BOOL m_bBarsMenuWithRebarBands = FALSE;
    UINT m_nCustomizeID = 0;
    CString m_strCustomize;

    CObList m_lstLoadedBars; // sliders with their new groups, and panes
    CObList m_lstLoadedMiniFrames;
    std::vector<AutoHideRecord> m_arAutoHideRecords;
    std::vector<HWND> m_arLoadedTabbed;   // some go with their last tab meanwhile
    std::vector<int> m_arLoadedMDITabbed; // ids
    std::vector<LoadedPlace> m_arLoadedPlaces;
    BOOL m_bLoadFailed = FALSE;

    std::unique_ptr<CZynSmartDockingManager> m_pSmartDocking;
    int m_nMarkerColors = 0; // the change of colours that it has seen

    static inline BOOL m_bLayoutLocked = FALSE;
    static inline BOOL m_bRestoringLayout = FALSE;
    static inline BOOL m_bSavingLayout = FALSE;
    static inline CFrameWnd* m_pLoadingFrame = nullptr;
};
