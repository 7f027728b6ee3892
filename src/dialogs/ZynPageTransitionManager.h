#pragma once
// Moves from one window to another inside their host: pictures of both slide, fade or grow, and the host shows the new
// window when they are done.

#include <vector>

#include "core/ZynAnimationController.h"
#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynPageTransitionManager : public CZynAnimationController
{
public:
    enum Effect {
        NoEffect,
        SlideThroughAll, // past every window between them
        Slide,
        Grow, // the new one from the middle
        Fade,
        SlideDownThroughAll,
        SlideDown,
        SlideIn // the new one alone, over a short way
    };

    ~CZynPageTransitionManager() override;

    // The windows lie in the same place of the host, in page order. FALSE: nothing moves; show the new one yourself.
    BOOL StartTransition(HWND wndHost, const std::vector<HWND>& windows, BOOL backward,
                         CSize reductionSize = CSize(0, 0), CSize overrideSize = CSize(0, 0));
    BOOL StartTransitionBetween(HWND wndHost, HWND wndFrom, HWND wndTo, BOOL backward,
                                CSize reductionSize = CSize(0, 0), CSize overrideSize = CSize(0, 0));
    void StopTransition(BOOL notify);
    BOOL IsTransitionRunning() const { return !m_rectTransition.IsRectEmpty(); }
    void DrawTransition(CDC* dc, BOOL memoryDC = FALSE); // the host does it in its WM_PAINT

    virtual void OnPageTransitionFinished() {}
    virtual int GetEffect() const { return m_bControllerDriven ? m_nEffect : int(SlideThroughAll); }

    int m_nEffect = NoEffect;
    int m_nDuration = 300; // milliseconds
    int m_nEasing = 0;
    Parameters m_EasingParams{0.3, 0.7, 0, 0};
    COLORREF m_clrBackground = NoColor; // under the pictures
    BOOL m_bInitial = FALSE;            // the next transition shows one window that appears
    BOOL m_bAnimateFirst = FALSE;

protected:
    void OnAnimationValueChanged(double oldValue, double newValue) override;
    void OnAnimationFinished() override;
    void RedrawTransition();

    CZynImageStrip m_Snapshots;
    CRect m_rectTransition = CRect(0, 0, 0, 0); // in the host; empty: there is none
    int m_nOffset = 0;
    int m_nTotal = 0;
    BOOL m_bControllerDriven = TRUE; // else a finger moves the pictures

private:
    BOOL StartAnimation(BOOL backward);
    void Clear();
    BOOL IsVertical() const { return GetEffect() == SlideDownThroughAll || GetEffect() == SlideDown; }

    HWND m_hWndHost = nullptr;
    BOOL m_bRTL = FALSE;
    int m_nFromImage = 0;
    int m_nToImage = 1;
};
