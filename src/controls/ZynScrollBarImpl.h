#pragma once
// One scroll bar of the library without a window of its own: where its parts lie, what the mouse does to them, how it
// narrows while the mouse is away. The window keeps its scroll range and hears of the user by WM_HSCROLL and WM_VSCROLL
// as from any scroll bar.

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynScrollBar;

class CZynScrollBarImpl
{
public:
    enum Part { NoPart, FirstArrow, SecondArrow, Thumb, TrackBefore, TrackAfter, EmptyTrack };
    enum Timer : UINT_PTR { FirstDelayTimer = 1111, RepeatTimer = 2222 };

    // Non-client: one of the window's own bars, in coordinates of its window rectangle. Else a scroll bar control, in
    // its client coordinates.
    explicit CZynScrollBarImpl(BOOL nonClient = TRUE, BOOL horz = FALSE);
    virtual ~CZynScrollBarImpl();
    CZynScrollBarImpl(const CZynScrollBarImpl&) = delete;

    virtual void DrawThumb(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL disabled);
    virtual void DrawCompactThumb(CDC* dc, CRect rect, BOOL horz);
    virtual void DrawArrow(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first, BOOL disabled);
    virtual void DrawTrack(CDC* dc, CRect rect, BOOL horz, BOOL highlighted, BOOL pressed, BOOL first, BOOL disabled);
    virtual CZynScrollBar* GetScrollBarCtrl() { return nullptr; } // that embeds this

    void Draw(CDC* dc, BOOL enabled, const SCROLLINFO& si, CPoint offsetPoint = CPoint(0, 0),
              BOOL drawBackground = TRUE);
    CRect GetThumbRect(BOOL enabled, const SCROLLINFO& si) const; // empty: there is none
    Part HitTest(CWnd* window, CPoint point) const;               // of a control: on the screen
    int PosFromThumbOffset(int offset, int minEdge, int maxEdge, const SCROLLINFO& si) const;

    // --- Mouse and timers. FALSE: the window is to deal with it itself.
    BOOL OnLButtonDown(CWnd* window, int x, int y);
    BOOL OnLButtonDblClk(CWnd* window, int x, int y) { return OnLButtonDown(window, x, y); }
    BOOL OnLButtonUp(CWnd* window, int x, int y);
    BOOL OnMouseMove(CWnd* window, BOOL lButtonDown, int x, int y);
    BOOL OnMouseLeave(CWnd* window);
    BOOL OnTimer(CWnd* window, UINT_PTR id);
    BOOL StopTracking(CWnd* window, int x, int y);
    BOOL SendScrollCommand(CWnd* window); // of the pressed arrow or track

    // --- The compact form: a thin line until the mouse rests on the bar
    void SetAutoHide(BOOL autoHide);
    void SyncAutoHideOption();
    BOOL IsCompactAllowed() const;
    void GiveUpCompactForm(); // for good: nobody paints what would be seen behind it

    BOOL GetScrollInfo(CWnd* window, SCROLLINFO& si) const;
    int GetScrollPos(CWnd* window) const;
    void SetScrollPos(CWnd* window, int pos, BOOL redraw);
    void Redraw(CWnd* window, LPCRECT rect = nullptr);

    // --- Set by who embeds it
    HWND m_hWnd = nullptr;
    CRect m_rectBar = CRect(0, 0, 0, 0);
    BOOL m_bHorz;
    BOOL m_bSetPosOnRelease = TRUE; // of a dragged thumb
    BOOL m_bNcLeaveTracking = TRUE;
    UINT m_nDisabledArrows = ESB_ENABLE_BOTH;
    COLORREF m_clrCompactThumb = NoColor; // -1: the theme's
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
    CRect Slice(const CRect& rect, int start, int end) const; // across its whole thickness
    Layout GetLayout(const CRect& thumbRect) const;
    CRect GetCompactThumbRect(CRect rect) const;
    Part PartAt(CWnd* window, CPoint point) const;

    int GetBar() const { return !m_bNonClient ? SB_CTL : m_bHorz ? SB_HORZ : SB_VERT; }
    BOOL Notify(CWnd* window, int code, int pos = 0); // FALSE: there is nobody to tell
    void DragThumb(CWnd* window, CPoint point);
    void StopTimers(CWnd* window);

    void StartCompactTimer();
    void StopCompactTimer();
    static void CALLBACK CompactTimerProc(HWND, UINT, UINT_PTR id, DWORD);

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
