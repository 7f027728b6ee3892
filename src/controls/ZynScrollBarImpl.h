#pragma once
// One scroll bar of the library without a window of its own: where its parts lie, what the mouse does to them, how it
// narrows while the mouse is away. The window keeps its scroll range and hears of the user by WM_HSCROLL and WM_VSCROLL
// as from any scroll bar.

#include "platform/platform.h"

class CZynScrollBar;

class CZynScrollBarImpl
{
public:
    enum Part { NoPart, FirstArrow, SecondArrow, Thumb, TrackBefore, TrackAfter, EmptyTrack };
    enum Timer : UINT_PTR { FirstDelayTimer = 1111, RepeatTimer = 2222 };

    // Non-client: one of the window's own bars, in coordinates of its window rectangle. Else a scroll bar control, in
    // its client coordinates.
    explicit CZynScrollBarImpl(BOOL bNonClient = TRUE, BOOL bHorz = FALSE);
    virtual ~CZynScrollBarImpl();
    CZynScrollBarImpl(const CZynScrollBarImpl&) = delete;

    virtual void DrawThumb(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bDisabled);
    virtual void DrawCompactThumb(CDC* pDC, CRect rect, BOOL bHorz);
    virtual void DrawArrow(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                           BOOL bDisabled);
    virtual void DrawTrack(CDC* pDC, CRect rect, BOOL bHorz, BOOL bHighlighted, BOOL bPressed, BOOL bFirst,
                           BOOL bDisabled);
    virtual CZynScrollBar* GetScrollBarCtrl() { return nullptr; } // that embeds this

    void Draw(CDC* pDC, BOOL bEnabled, const SCROLLINFO& si, CPoint ptOffset = CPoint(0, 0),
              BOOL bDrawBackground = TRUE);
    CRect GetThumbRect(BOOL bEnabled, const SCROLLINFO& si) const; // empty: there is none
    Part HitTest(CWnd* pWnd, CPoint point) const;                  // of a control: on the screen
    int PosFromThumbOffset(int nOffset, int nMinEdge, int nMaxEdge, const SCROLLINFO& si) const;

    // --- Mouse and timers. FALSE: the window is to deal with it itself.
    BOOL OnLButtonDown(CWnd* pWnd, int x, int y);
    BOOL OnLButtonDblClk(CWnd* pWnd, int x, int y) { return OnLButtonDown(pWnd, x, y); }
    BOOL OnLButtonUp(CWnd* pWnd, int x, int y);
    BOOL OnMouseMove(CWnd* pWnd, BOOL bLButtonDown, int x, int y);
    BOOL OnMouseLeave(CWnd* pWnd);
    BOOL OnTimer(CWnd* pWnd, UINT_PTR nId);
    BOOL StopTracking(CWnd* pWnd, int x, int y);
    BOOL SendScrollCommand(CWnd* pWnd); // of the pressed arrow or track

    // --- The compact form: a thin line until the mouse rests on the bar
    void SetAutoHide(BOOL bAutoHide);
    void SyncAutoHideOption();
    BOOL IsCompactAllowed() const;
    void GiveUpCompactForm(); // for good: nobody paints what would be seen behind it

    BOOL GetScrollInfo(CWnd* pWnd, SCROLLINFO& si) const;
    int GetScrollPos(CWnd* pWnd) const;
    void SetScrollPos(CWnd* pWnd, int nPos, BOOL bRedraw);
    void Redraw(CWnd* pWnd, LPCRECT lpRect = nullptr);

    // --- Set by who embeds it
    HWND m_hWnd = nullptr;
    CRect m_rectBar = CRect(0, 0, 0, 0);
    BOOL m_bHorz;
    BOOL m_bSetPosOnRelease = TRUE; // of a dragged thumb
    BOOL m_bNcLeaveTracking = TRUE;
    UINT m_nDisabledArrows = ESB_ENABLE_BOTH;
    COLORREF m_clrCompactThumb = COLORREF(-1); // -1: the theme's
    BOOL m_bCompact;
    BOOL m_bAutoHide;
    BOOL m_bFollowGlobalAutoHide = TRUE;

    // --- State; to be read
    int m_nHotPart = NoPart;
    int m_nPressedPart = NoPart;
    int m_nTrackPos = -1; // where the dragged thumb stands
    BOOL m_bMouseOver = FALSE;
    BOOL HasTimer() const { return m_bFirstDelay || m_bRepeating; }
    BOOL IsRepeating() const { return m_bRepeating; }

private:
    struct Layout;

    int GetArrowLength() const;
    int StartOf(const CRect& rect) const { return m_bHorz ? rect.left : rect.top; }
    int EndOf(const CRect& rect) const { return m_bHorz ? rect.right : rect.bottom; }
    CRect Slice(const CRect& rect, int nStart, int nEnd) const; // across its whole thickness
    Layout GetLayout(const CRect& rectThumb) const;
    CRect GetCompactThumbRect(CRect rect) const;
    Part PartAt(CWnd* pWnd, CPoint point) const;

    int GetBar() const { return !m_bNonClient ? SB_CTL : m_bHorz ? SB_HORZ : SB_VERT; }
    BOOL Notify(CWnd* pWnd, int nCode, int nPos = 0); // FALSE: there is nobody to tell
    void DragThumb(CWnd* pWnd, CPoint point);
    void StopTimers(CWnd* pWnd);

    void StartCompactTimer();
    void StopCompactTimer();
    static void CALLBACK CompactTimerProc(HWND, UINT, UINT_PTR nId, DWORD);

    BOOL m_bNonClient;
    CRect m_rectDragThumb = CRect(0, 0, 0, 0);
    CRect m_rectDragStartThumb = CRect(0, 0, 0, 0);
    CPoint m_ptDragStart = CPoint(0, 0);
    BOOL m_bFirstDelay = FALSE;
    BOOL m_bRepeating = FALSE;
    UINT_PTR m_nCompactTimer = 0;
    BOOL m_bCaptured = FALSE;
    HWND m_hwndPrevCapture = nullptr;
};
