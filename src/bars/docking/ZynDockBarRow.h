#pragma once
#include "platform/platform.h"

class CZynBaseControlBar;
class CZynControlBar;
class CZynDockBar;

// A row of a dock bar: bars beside each other, from the left to the right, or from the top down in an upright dock bar.
// Each bar remembers the place that it wants, its virtual rectangle; neighbours may push its window away from there.
class CZynDockBarRow : public CObject
{
    DECLARE_DYNAMIC(CZynDockBarRow)

public:
    CZynDockBarRow(CZynDockBar* dockBar, int offset, int height);
    virtual BOOL Initialize() { return TRUE; }

    const CObList& GetBars() const { return m_bars; } // CZynControlBar, in their order
    int GetHeight() const { return m_nHeight; }
    int GetOffset() const { return m_nOffset; }
    BOOL IsHorizontal() const { return (m_dwAlignment & CBRS_ORIENT_HORZ) != 0; }
    void GetRowRect(CRect& rect) const; // on the screen
    void GetRowClientRect(CRect& rect) const;
    virtual void GetRectWithoutBars(CRect& rect);
    virtual int GetVisibleBarCount();
    virtual CSize CalcFixedLayout(BOOL stretch, BOOL horz);
    int GetMaxBarThickness(BOOL visibleOnly);
    int GetLastBarEnd();
    CZynControlBar* GetEdgeVisibleBar(BOOL first);
    int GetOverhang(CZynControlBar* bar, BOOL first);
    CSize GetExtraBorderSize(CZynControlBar* bar, int& align);

    virtual void AddControlBar(CZynControlBar* bar, int method, LPCRECT area, BOOL afterLast);
    virtual void AddControlBarAtCursor(CZynControlBar* bar, int method);
    virtual void RemoveControlBar(CZynControlBar* bar); // the row is gone with its last bar
    virtual void ArrangeInSequence(int start, int spacing);
    virtual BOOL ReservedQuery() { return FALSE; }
    virtual int Resize(int delta);
    virtual int Move(int delta);
    virtual void FixLayout(CZynControlBar* bar);
    // The type names the edge of the dock bar that moved: 1 left, 2 right, 3 top, 6 bottom, -1 none.
    virtual void RepositionBars(const CRect& rect, int type, BOOL growing, int amount);
    virtual BOOL IsEmpty() { return m_bars.IsEmpty(); }
    virtual void UpdateVisibleState(BOOL delay);
    virtual void ShowRow(BOOL show, BOOL delay);
    virtual BOOL ReplaceControlBar(CZynControlBar* old, CZynControlBar* fresh);
    virtual BOOL ShowControlBar(CZynControlBar* bar, BOOL show, BOOL delay);
    virtual void ReservedHook() {}
    virtual BOOL IsVisible() { return m_bVisible; }
    virtual int GetAvailableLength(BOOL useVirtual);
    virtual BOOL IsExclusiveRow();
    virtual void InsertControlBar(CZynControlBar* bar);

    void MoveControlBar(CZynControlBar* bar, int dx, int dy, BOOL allowSwap);
    void RepositionByScratch();
    void SyncVirtualRects(BOOL restore, CZynControlBar* except = nullptr);
    void RefreshBarSize(CZynControlBar* bar); // in its virtual rectangle, which stays where it is
    void ReturnBars();                        // to the places that they want, as far as there is room
    void DistributeFreeSpace();
    void RedrawBarFrames();
    void GetBarGroup(CZynControlBar* bar, CObList& group); // auto-hide toolbars that belong together

    void SetIncludeHidden(BOOL include) { m_bIncludeHidden = include; }
    void SetExtraSize(int size, int align);
    int GetExtraSize() const { return m_nExtraSize; }

protected:
    class Places;
    friend class Places;

    int StartOf(const CRect& rect) const; // along the row
    int LengthOf(const CRect& rect) const;
    int Across(CSize size) const;
    CRect GetBarRect(const CZynControlBar* bar) const; // in the dock bar
    BOOL CountsAsVisible(const CZynControlBar* bar) const;

    BOOL m_bIncludeHidden = FALSE; // hidden bars take part as if they were visible
    BOOL m_bVisible = TRUE;
    BOOL m_bInLayout = FALSE;
    int m_nHeight;
    int m_nOffset; // the heights of the visible rows before this one
    CObList m_bars{10};
    DWORD m_dwAlignment;
    CZynDockBar* m_pDockBar;
    int m_nExtraSize = 0; // not 0: takes the place of the bars' own extra borders
    int m_nExtraAlign = 0;
};
