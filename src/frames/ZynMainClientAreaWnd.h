#pragma once
// Where the documents of a frame lie. It shows them as framed windows, as tabs in one strip, as tabs in several groups
// beside or below each other, or as tabs that somebody else draws (a ribbon in its caption).

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "controls/ZynNcScrollBars.h"
#include "frames/ZynMdiTabSettings.h"
#include "menus/ZynTabWnd.h"

class CZynDragHighlightWnd;
class CZynMDIChildWnd;
class CZynMDIFrameWnd;
class CZynMdiTabDragWnd;
class CMDIChildWnd;

class CZynMainClientAreaWnd : public CWnd
{
    DECLARE_DYNAMIC(CZynMainClientAreaWnd)

public:
    enum Orientation { OneGroup, SideBySide, Stacked };
    // What a menu may offer for the active document.
    enum GroupCommands { NewGroupBeside = 1, NewGroupBelow = 2, ToPreviousGroup = 4, ToNextGroup = 8, BackToPane = 16 };

    CZynMainClientAreaWnd();
    ~CZynMainClientAreaWnd() override;

    // --- How the documents are shown. Each way switches the others off.
    void ShowMdiTabs(BOOL show, const CZynMdiTabSettings& settings = CZynMdiTabSettings());
    void ShowTabGroups(BOOL show, const CZynMdiTabSettings& settings = CZynMdiTabSettings());
    void AttachCaptionTabs(CZynTabContainer* host); // null: none any more
    BOOL IsMdiTabs() const { return m_bMdiTabs; }
    BOOL IsTabGroups() const { return m_bTabGroups; }
    BOOL HasCaptionTabs() const { return m_pCaptionTabs != nullptr; }
    BOOL ShowsTabs() const { return m_bMdiTabs || m_bTabGroups || m_pCaptionTabs; }
    const CZynMdiTabSettings& GetSettings() const { return m_Settings; }
    CZynTabContainer* GetTabsInUse(BOOL onlyWhenShown = FALSE); // other than groups
    CZynTabWnd& GetTabWnd() { return m_wndTabs; }

    // --- The documents and their tabs
    void RefreshTabs(BOOL ensureActiveVisible = FALSE); // brings the tabs in step with the documents
    void ActivateChildTab(HWND childWindow);
    void CloseChildren(CZynTabWnd* group = nullptr); // of one group, or all; Cancel keeps only its own document
    HWND GetNeighbourChild(BOOL previous);
    std::vector<CWnd*> GetChildren() const; // from the uppermost down
    std::vector<CZynMDIChildWnd*> GetSelectedChildren();
    CZynMDIChildWnd* GetActiveChild() const;
    void ForgetChild(CZynMDIChildWnd* child); // it goes, or goes to another frame
    BOOL HasTabs();

    // --- Groups
    const std::vector<CZynTabWnd*>& GetGroups() const { return m_Groups; } // as displayed
    Orientation GetOrientation() const { return m_Orientation; }
    BOOL IsTabGroup(const CWnd* window) const;
    CZynTabWnd* FindGroupOfWindow(HWND child, int& tab) const;
    CZynTabWnd* GetGroupOfActiveChild() const;
    CZynTabWnd* GetActiveTabGroup() const;
    CZynTabWnd* GetNextTabGroup(const CZynTabWnd* group) const;
    CZynTabWnd* GetPreviousTabGroup(const CZynTabWnd* group) const;
    CZynTabWnd* TabGroupFromPoint(CPoint screenPoint) const;
    int GetTabGroupMenuFlags() const; // GroupCommands
    // The new one takes the rectangle, on the screen, from the group before it.
    CZynTabWnd* InsertTabGroup(CZynTabWnd* afterGroup, CRect rect, BOOL beside);
    void RemoveTabGroup(CZynTabWnd* group);
    BOOL MoveTabToGroup(CZynTabWnd* from, CZynTabWnd* to,
                        int tabIndex = -1);    // -1: the selected ones, or the active one
    BOOL MoveActiveTab(GroupCommands command); // as a menu offers it
    void FitChildrenToTabWnd(CZynTabWnd& tabs);
    void RefreshTabGroups(BOOL ensureActiveVisible = FALSE);
    BOOL ArrangeTabGroupsEvenly(BOOL beside);

    // --- Documents dragged from frame to frame
    void EnableDetach(BOOL enable) { m_bDetachAllowed = enable; }
    BOOL IsDetachAllowed() const { return m_bDetachAllowed; }
    void HighlightAsDropTarget(BOOL highlight);
    static BOOL IsTabDragActive();

    // --- Which documents are open, and how they lie, between two runs
    BOOL SaveState(LPCTSTR profileName, int index, BOOL framePlacement);
    BOOL LoadState(LPCTSTR profileName, int index, BOOL framePlacement);
    static CString GetStateKey(LPCTSTR profileName, int index);
    void Serialize(CArchive& ar) override;

    void CalcWindowRect(LPRECT clientRect, UINT adjustType = adjustBorder) override; // places all, then itself
    void PreSubclassWindow() override;

    int m_nMinGroupSize = 40;
    int m_nEdgeStrip = 40; // at a group's right or lower edge: what is dropped there gets a new group

protected:
    // Without a window it makes a group.
    virtual CZynTabWnd* CreateTabGroupWnd(CZynTabWnd* tabWnd);
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;

    afx_msg LRESULT OnMDISetMenu(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnMDIArrange(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnMDINext(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnMDIDestroy(WPARAM wParam, LPARAM lParam);
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnNcPaint();
    afx_msg LRESULT OnNcActivateMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnRefresh(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetDragBounds(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnDragComplete(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnTabGroupMouseMove(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnMoveTabComplete(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnCancelTabMove(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class ScrollBars : public CZynNcScrollBars
    {
    public:
        explicit ScrollBars(CZynMainClientAreaWnd& client) : CZynNcScrollBars(&client), m_Client(client) {}
        LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
        BOOL IsEnabled() override;

    private:
        CZynMainClientAreaWnd& m_Client;
    };

    // Small icons of documents, for the tabs of one window.
    struct Icons {
        CImageList list;
        std::map<HICON, int> indexes;
    };

    // Where a dragged tab would go.
    struct DropPlace {
        CRect rect{0, 0, 0, 0}; // highlighted, on the screen; empty: nowhere
        BOOL bBeside = FALSE;   // of a new group
    };

    // What was stored of one tab, or of one framed document.
    struct StoredChild {
        CString name;
        std::unique_ptr<CObject> object;
        CString label;
        COLORREF color = NoColor;
        int pane = -1;
        int resizeBar = 0;
        WINDOWPLACEMENT placement{};
        BOOL active = FALSE;
    };
    struct StoredTabs {
        std::vector<StoredChild> children;
        int active = -1;
        BOOL activeGroup = FALSE;
        BOOL autoColor = FALSE, tabList = FALSE, tabSwap = FALSE;
        std::vector<COLORREF> colors;
        int borderSize = 0;
        CRect rect{0, 0, 0, 0};
    };
    struct StoredState;
    // What documents add. An archive knows objects by their addresses, so none may go before all are written.
    using Extras = std::vector<std::unique_ptr<CObject>>;

    CZynMDIFrameWnd* GetMDIFrame() const;
    void RelayoutFrame();
    // Before another document is active, or a click into one. Who has the focus afterwards, unless the documents take
    // it.
    HWND StoreWrittenBeside(UINT message, CPoint point);
    void SetClientEdge(BOOL edge);
    void ShowChildrenAsTabs(BOOL tabs);
    void ApplyTabSettings(CZynTabWnd& tabs, const CZynMdiTabSettings& settings);
    Icons& IconsOf(CZynTabContainer* tabs);
    void ResetIcons(Icons& icons, CZynTabContainer* tabs);
    int GetIconIndex(CZynTabContainer* tabs, CWnd* child);
    std::vector<CWnd*> GetChildrenForTabs() const; // in the order in which those without a tab get theirs
    void RememberTabs();                           // before others take their place
    BOOL UpdateTab(CZynTabContainer& tabs, int tab, CWnd* child); // TRUE: its size may have changed
    int AddChildTab(CZynTabContainer& tabs, CWnd* child);
    void FitChildren(CZynTabContainer& tabs);

    void LayoutTabGroups(CRect rect);
    void PlaceGroup(CZynTabWnd& group, CRect rect, UINT flags = 0); // in client coordinates
    void UpdateResizeBars();
    CRect GetGroupRect(const CZynTabWnd& group) const; // in client coordinates
    CZynTabWnd* GetWorkingGroup(CZynMDIChildWnd& child);

    DropPlace FindDropPlace(CZynTabWnd& source, CZynTabWnd& target, CPoint screenPoint) const;
    void ShowDropHighlight(const CRect* rect);
    void EndTabDrag();
    void DropOutside(CPoint screenPoint);
    CZynTabWnd* MakeGroupAtSource(CZynTabWnd& source);

    void WriteTabs(CArchive& ar, CZynTabContainer& tabs, CZynTabWnd* tabWnd, Extras& extras);
    void WriteChildren(CArchive& ar, Extras& extras);
    static StoredTabs ReadTabs(CArchive& ar, BOOL panes, const CRuntimeClass* extraClass);
    static std::vector<StoredChild> ReadChildren(CArchive& ar, BOOL panes, const CRuntimeClass* extraClass);
    void RestoreState(StoredState& state);
    void RestoreTabs(StoredTabs& stored, CZynTabContainer& tabs, CZynTabWnd* tabWnd, BOOL group);
    void RestoreChildren(std::vector<StoredChild>& children);
    CMDIChildWnd* OpenStoredChild(StoredChild& child);

    ScrollBars m_ScrollBars{*this};
    CZynTabWnd m_wndTabs; // in the frame, round this window
    CZynMdiTabSettings m_Settings;
    BOOL m_bMdiTabs = FALSE;
    BOOL m_bTabGroups = FALSE;
    CZynTabContainer* m_pCaptionTabs = nullptr;

    std::vector<CZynTabWnd*> m_Groups;      // owned
    std::vector<CZynTabWnd*> m_SpareGroups; // owned; removed and hidden
    std::vector<HWND> m_TabsBefore;         // the documents, in the order of the tabs that were switched off
    Orientation m_Orientation = OneGroup;
    Icons m_Icons;
    std::map<CZynTabContainer*, std::unique_ptr<Icons>> m_GroupIcons;

    DropPlace m_Drop;
    BOOL m_bDetachAllowed = FALSE;
    BOOL m_bOnlyToOtherFrames = FALSE; // of the drag under way
    HWND m_hwndDrag = nullptr;         // CZynMdiTabDragWnd
    std::unique_ptr<CZynDragHighlightWnd> m_pHighlight;

    // The groups' sizes as they were before any rounding, and as they were placed: sizing the frame by one pixel after
    // the other must not move the divisions.
    std::vector<double> m_GroupShares;
    std::vector<int> m_PlacedSizes;

    BOOL m_bUpdatesLocked = FALSE; // while a state is loaded
    BOOL m_bLayoutLocked = FALSE;
    BOOL m_bRefreshing = FALSE;
    BOOL m_bFocused = FALSE;
    int m_nBorderFocus = 0;          // as the border was painted last
    std::set<CString> m_OpenedNames; // while a state is loaded
};
