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
    CZynDockBarRow(CZynDockBar* pDockBar, int nOffset, int nHeight);
    virtual BOOL Initialize() { return TRUE; }

    const CObList& GetBars() const { return m_bars; } // CZynControlBar, in their order
    int GetHeight() const { return m_nHeight; }
    int GetOffset() const { return m_nOffset; }
    BOOL IsHorizontal() const { return (m_dwAlignment & CBRS_ORIENT_HORZ) != 0; }
    void GetRowRect(CRect& rect) const; // on the screen
    void GetRowClientRect(CRect& rect) const;
    virtual void GetRectWithoutBars(CRect& rect);
    virtual int GetVisibleBarCount();
    virtual CSize CalcFixedLayout(BOOL bStretch, BOOL bHorz);
    int GetMaxBarThickness(BOOL bVisibleOnly);
    int GetLastBarEnd();
    CZynControlBar* GetEdgeVisibleBar(BOOL bFirst);
    int GetOverhang(CZynControlBar* pBar, BOOL bFirst);
    CSize GetExtraBorderSize(CZynControlBar* pBar, int& nAlign);

    virtual void AddControlBar(CZynControlBar* pBar, int nMethod, LPCRECT lpRect, BOOL bAfterLast);
    virtual void AddControlBarAtCursor(CZynControlBar* pBar, int nMethod);
    virtual void RemoveControlBar(CZynControlBar* pBar); // the row is gone with its last bar
    virtual void ArrangeInSequence(int nStart, int nSpacing);
    virtual BOOL ReservedQuery() { return FALSE; }
    virtual int Resize(int nDelta);
    virtual int Move(int nDelta);
    virtual void FixLayout(CZynControlBar* pBar);
    // The type names the edge of the dock bar that moved: 1 left, 2 right, 3 top, 6 bottom, -1 none.
    virtual void RepositionBars(const CRect& rect, int nType, BOOL bGrowing, int nAmount);
    virtual BOOL IsEmpty() { return m_bars.IsEmpty(); }
    virtual void UpdateVisibleState(BOOL bDelay);
    virtual void ShowRow(BOOL bShow, BOOL bDelay);
    virtual BOOL ReplaceControlBar(CZynControlBar* pOld, CZynControlBar* pNew);
    virtual BOOL ShowControlBar(CZynControlBar* pBar, BOOL bShow, BOOL bDelay);
    virtual void ReservedHook() {}
    virtual BOOL IsVisible() { return m_bVisible; }
    virtual int GetAvailableLength(BOOL bUseVirtual);
    virtual BOOL IsExclusiveRow();
    virtual void InsertControlBar(CZynControlBar* pBar);

    void MoveControlBar(CZynControlBar* pBar, int dx, int dy, BOOL bAllowSwap);
    void RepositionByScratch();
    void SyncVirtualRects(BOOL bRestore, CZynControlBar* pExcept = nullptr);
    void DistributeFreeSpace();
    void RedrawBarFrames();
    void GetBarGroup(CZynControlBar* pBar, CObList& group); // auto-hide toolbars that belong together

    void SetIncludeHidden(BOOL bInclude) { m_bIncludeHidden = bInclude; }
    void SetExtraSize(int nSize, int nAlign);
    int GetExtraSize() const { return m_nExtraSize; }

protected:
    class Places;
    friend class Places;

    int StartOf(const CRect& rect) const; // along the row
    int LengthOf(const CRect& rect) const;
    int Across(CSize size) const;
    CRect GetBarRect(const CZynControlBar* pBar) const; // in the dock bar
    BOOL CountsAsVisible(const CZynControlBar* pBar) const;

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
