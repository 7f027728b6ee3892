#pragma once
// Puts the library's scroll bars in the place of a window's own. The window keeps its styles WS_HSCROLL and WS_VSCROLL
// and scrolls as ever; it passes every message through here first:
//
//     LRESULT CMyWnd::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
//     {
//         BOOL bHandled = FALSE;
//         const LRESULT result = m_ScrollBars.ProcessMessage(message, wParam, lParam, &bHandled);
//         return bHandled ? result : CWnd::WindowProc(message, wParam, lParam);
//     }
//
// With a theme that doesn't draw scroll bars the window has the system's.

#include "controls/ZynScrollBarImpl.h"

class CZynNcScrollBars
{
public:
    explicit CZynNcScrollBars(CWnd* owner);
    virtual ~CZynNcScrollBars() = default;
    CZynNcScrollBars(const CZynNcScrollBars&) = delete;

    // What the owner does with a message when there are no such bars: the WindowProc of its base class.
    virtual LRESULT OwnerWindowProc(UINT message, WPARAM wParam, LPARAM lParam) = 0;
    virtual BOOL IsEnabled() { return TRUE; }
    virtual BOOL IsNcPaintEnabled() { return TRUE; }
    // For owners that can't follow a thumb that isn't the system's; TRUE: they have scrolled by themselves.
    virtual BOOL OnThumbTrack(int bar, int pos) { return FALSE; }
    // During this message the bars may come to stand elsewhere.
    virtual BOOL MayChangeScrollInfo(UINT message, WPARAM wParam, LPARAM lParam);
    // Paints what is seen behind a compact bar or in the corner; FALSE where the owner can't.
    virtual BOOL OnFillScrollBarArea(CDC* dc, CRect rect, BOOL horz, COLORREF* thumb) { return FALSE; }

    LRESULT ProcessMessage(UINT message, WPARAM wParam, LPARAM lParam, BOOL* handled);
    void DrawScrollBars(HRGN updateRgn = nullptr, int bar = -1, HDC dc = nullptr); // -1: both and the corner

    // The theme draws them now, in this window.
    BOOL IsActive();
    // For windows that exist already when they are subclassed.
    void ReadStyles();
    // The owner's WS_HSCROLL and WS_VSCROLL, also while it lays out and paints without them.
    DWORD GetScrollStyles() { return IsActive() ? m_dwScrollStyles : m_pOwner->GetStyle() & (WS_HSCROLL | WS_VSCROLL); }

    CZynScrollBarImpl m_VertBar;
    CZynScrollBarImpl m_HorzBar;
    BOOL m_bDrawViewBorder = FALSE; // of a view, by the theme

protected:
    CWnd* m_pOwner;

private:
    CPoint ToWindow(CPoint screenPoint) const;
    CRect GetClientRect() const; // on the screen
    CZynScrollBarImpl* BarFromHitTest(WPARAM hitTest);
    CZynScrollBarImpl* GetPressedBar();
    CRect GetBarRect(int bar, const CRect& clientRect) const; // empty: the window has none
    void DrawBar(CDC* dc, CZynScrollBarImpl& bar);
    BOOL PrepareCompactGround(CDC* dc, CZynScrollBarImpl& bar, CRect rect);
    void PrintBars(CDC* dc);
    BOOL UpdateStyles(); // TRUE: they have changed
    void OnChangeTheme();
    BOOL RedrawIfScrolled();
    UINT ToFrameMessage(UINT message, WPARAM& wParam, LPARAM& lParam);
    LRESULT CallWithoutScrollStyles(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT CalcClientArea(WPARAM wParam, LPARAM lParam);
    LRESULT HitTest(WPARAM wParam, LPARAM lParam);
    BOOL OnNcPaint(WPARAM wParam, LPARAM lParam, LRESULT& result);
    BOOL OnFrameButton(UINT message, WPARAM wParam, LPARAM lParam);
    void OnMouseMove(CPoint point);
    BOOL OnTimer(UINT_PTR id);

    DWORD m_dwScrollStyles = 0; // WS_HSCROLL and WS_VSCROLL
    DWORD m_dwScrollExStyles = 0;
    BOOL m_bInDefaultProc = FALSE; // the owner lays out or paints as a window without scroll bars
    CRect m_rectSizeBox = CRect(0, 0, 0, 0);
    SCROLLINFO m_LastScrollInfo[2] = {}; // as last drawn, by SB_HORZ and SB_VERT
};
