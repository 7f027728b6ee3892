/*
 * Holds the state of an appbar and the methods that change it. Callers set m_dwOptions, create the
 * window and then use Dock, Float or LoadState; derived classes can replace the drawing, the hit
 * test and the answers to the shell. m_nSide selects the borders, the stored thickness and the
 * shell's edge alike. Three flags describe hiding: m_bAutoHide is the wish, m_bAutoHidden says
 * that the shell has granted the edge, and m_bCollapsed that the bar is drawn in to its strip.
 */
#pragma once
// A window at an edge of the screen, which other programs' maximized windows leave free. It can hide until the mouse
// touches the edge, and floats when it is dragged away. It is made with WS_POPUP: no other window gets as thin as it is
// while it hides.

#include "platform/platform.h"

class CZynAppBarWnd : public CWnd
{
    DECLARE_DYNCREATE(CZynAppBarWnd)

public:
    // Left to Bottom equal the shell's ABE_ values and index m_arDockedSize, so their order must
    // stay. Floating lies outside that range and must not be used as an index.
    enum Side { Floating = -2, Left = 0, Top, Right, Bottom };
    enum Option : DWORD {
        DockLeftRight = 0x01,
        DockTopBottom = 0x02,
        MayFloat = 0x04,
        MayAutoHide = 0x10,
        MayAlwaysOnTop = 0x20,
    };

    CZynAppBarWnd();

    // Returns FALSE if the side is not allowed or the window can't be registered, which includes a
    // bar without a window. A side outside Left to Bottom makes the bar float.
    BOOL Dock(int side);
    void Float();
    void SetAutoHide(BOOL autoHide);
    void SetAlwaysOnTop(BOOL alwaysOnTop);
    int GetSide() const { return m_nSide; }
    BOOL IsAutoHide() const { return m_bAutoHide; }
    BOOL IsAlwaysOnTop() const { return m_bAlwaysOnTop; }
    BOOL IsCollapsed() const { return m_bCollapsed; }

    virtual BOOL LoadState(LPCTSTR profile = nullptr, int index = -1);
    virtual BOOL SaveState(LPCTSTR profile = nullptr, int index = -1);
    // The client area, the caption and the hit test are all worked out from these widths, so an
    // override changes them together.
    virtual CRect GetBorderSize() const;  // the four widths
    virtual CRect GetCaptionRect() const; // in the window
    virtual CString GetCaptionText() const;
    virtual void DrawBorder(CDC* dc);
    virtual void DrawCaption(CDC* dc);
    virtual UINT HitTest(CPoint screenPoint, BOOL captionAsClient = FALSE) const;
    virtual BOOL IsFloating() const { return m_nSide == Floating; }
    virtual CRect GetScreenRect() const;
    virtual void OnPosChanged();
    virtual void OnFullScreenApp(BOOL on);
    virtual void OnWindowArrange() {}
    virtual void OnStateChange(BOOL autoHide, BOOL alwaysOnTop);

    // Looked at when a change is asked for; clearing a bit does not undo a state the bar is
    // already in.
    DWORD m_dwOptions = DockLeftRight | DockTopBottom | MayFloat | MayAutoHide | MayAlwaysOnTop;
    BOOL m_bNoSlide = FALSE;
    // Widths for Left and Right, heights for Top and Bottom.
    int m_arDockedSize[4] = {80, 60, 80, 60}; // by side, in pixels
    // Empty until the bar has a floating place; Float then chooses one.
    CRect m_rectFloat = CRect(0, 0, 0, 0);

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnActivate(UINT state, CWnd* other, BOOL minimized);
    afx_msg void OnWindowPosChanged(WINDOWPOS* position);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnNcMouseMove(UINT hitTest, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnMove(int x, int y);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnCancelMode();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* params);
    afx_msg void OnNcPaint();
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnTimer(UINT_PTR event);
    afx_msg LRESULT OnNcHitTest(CPoint point);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnShellCallback(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnIdleUpdateCmdUI(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnEnterSizeMove(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnExitSizeMove(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnThemeChanged(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    UINT_PTR Ask(DWORD message, UINT edge = 0, CRect* rect = nullptr, LPARAM lParam = 0);
    BOOL Register();
    void Unregister();
    BOOL IsAllowed(int side) const;
    CRect ProposeRect(int side, CRect rect);
    void SetDockedRect(int side, CRect rect, BOOL move, BOOL noReservation);
    void DockAtSide(int side, BOOL move, BOOL noReservation = FALSE);
    CRect StripOf(int side, CRect rect, int thickness) const;
    BOOL SetAutoHideState(BOOL on);
    void Collapse();
    void Expand();
    void SlideWindow(const CRect& target);
    void SyncFromWindow();
    void Place(const CRect& rect, UINT flags = 0);
    int FindDragSide(CPoint point) const;
    void FollowFloating(CPoint point);
    void RecalcCaptionHeight();

    BOOL m_bAutoHide = FALSE;
    BOOL m_bAlwaysOnTop = FALSE;
    // It is Top even before the bar has been docked, so m_bRegistered has to be asked as well to
    // know whether it holds an edge.
    int m_nSide = Top;
    int m_nCaptionHeight = 0;
    BOOL m_bRegistered = FALSE;
    BOOL m_bAutoHidden = FALSE; // it is the edge's hidden bar now
    BOOL m_bCollapsed = FALSE;
    // The full place at the edge, also while the bar is collapsed.
    CRect m_rectDocked = CRect(0, 0, 0, 0);
    BOOL m_bInSizeMove = FALSE;
    BOOL m_bUpdating = FALSE; // its own moves are no news
    // The values rect, point and side are those at the press of the button and bring the bar back
    // if the drag is cancelled; shown is where the drag has put it last.
    struct {
        BOOL running = FALSE;
        BOOL docked = FALSE; // it is shown at an edge
        CRect rect;
        CPoint point;
        int side = Top;
        CRect shown;
    } m_drag;
};
