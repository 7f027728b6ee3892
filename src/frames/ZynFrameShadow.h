#pragma once
// A soft shadow round a window that the library draws itself: four layered windows, one along each edge. A press on
// them sizes the window, as if it fell on its border.

#include <array>
#include <memory>

#include "drawing/ZynShadowRenderer.h"

class CZynFrameShadow;

class CZynShadowSideWnd : public CWnd
{
public:
    enum Side { Left, Top, Right, Bottom };

    CZynShadowSideWnd(CZynFrameShadow* shadow, Side side) : m_pShadow(shadow), m_nSide(side) {}

    using CWnd::Create;
    virtual BOOL Create();
    UINT HitTest(CPoint screenPoint) const;
    void Reposition(HDWP& hdwp); // null: at once
    void RebuildBitmap();
    void UpdateLayered(BOOL force);

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    afx_msg void OnWindowPosChanged(WINDOWPOS* lpwndpos);
    afx_msg BOOL OnNcActivate(BOOL active);
    afx_msg void OnActivate(UINT state, CWnd* wndOther, BOOL minimized);
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    DECLARE_MESSAGE_MAP()

private:
    CZynFrameShadow* m_pShadow;
    Side m_nSide;
    CSize m_size{0, 0}; // of what the bitmap shows
    CBitmap m_bitmap;   // at least as large as the window; it only grows
};

class CZynFrameShadow
{
public:
    CZynFrameShadow(CWnd* owner, BOOL resizable) : m_pOwner(owner), m_bResizable(resizable) {}
    virtual ~CZynFrameShadow();
    CZynFrameShadow(const CZynFrameShadow&) = delete;

    // An empty size is taken from the owner's border; brightness in percent.
    BOOL Create(CSize size = CSize(0, 0), int minBrightness = 0, int maxBrightness = 100, double fallOff = 2.0,
                double colorFactor = 0.65);
    void UpdateShadow(COLORREF clr = NoColor); // -1: the theme's
    BOOL Reposition();                         // after each change of the owner's place
    void Show(BOOL show);
    void ShowSideWindows(BOOL show);
    CSize GetShadowSize() const;

    CWnd* GetOwner() const { return m_pOwner; }
    BOOL IsResizable() const { return m_bResizable; }
    BOOL IsEnabled() const { return m_bEnabled; }
    CZynShadowSideWnd* GetSide(CZynShadowSideWnd::Side side) const { return m_arSides[size_t(side)].get(); }

private:
    friend class CZynShadowSideWnd;

    CWnd* m_pOwner;
    BYTE m_nAlpha = 255;
    BOOL m_bResizable;
    CZynShadowRenderer m_Renderer;
    BOOL m_bEnabled = FALSE;
    BOOL m_bActivating = FALSE; // the window, as its shadow appears
    CSize m_size{0, 0};
    int m_nMinBrightness = 0;
    int m_nMaxBrightness = 100;
    double m_dFallOff = 2.0;
    double m_dColorFactor = 0.65;
    std::array<std::unique_ptr<CZynShadowSideWnd>, 4> m_arSides;
};
