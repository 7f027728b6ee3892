#include "dialogs/ZynPageTransitionManager.h"

#include <algorithm>
#include <cmath>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"

namespace
{

// Holds back what a window paints.
class DrawingLock
{
public:
    explicit DrawingLock(HWND window) : m_window(window), m_isMain(AfxGetSafeHwnd(AfxGetMainWnd()) == window)
    {
        if (m_isMain)
            ::LockWindowUpdate(window);
        else
            ::SendMessageW(window, WM_SETREDRAW, FALSE, 0);
    }
    ~DrawingLock()
    {
        if (m_isMain)
            ::LockWindowUpdate(nullptr);
        else if (::IsWindow(m_window))
            ::SendMessageW(m_window, WM_SETREDRAW, TRUE, 0);
    }

private:
    HWND m_window;
    bool m_isMain;
};

}

CZynPageTransitionManager::~CZynPageTransitionManager()
{
    Stop(FALSE);
}

BOOL CZynPageTransitionManager::StartTransitionBetween(HWND wndHost, HWND wndFrom, HWND wndTo, BOOL backward,
                                                       CSize reductionSize, CSize overrideSize)
{
    const std::vector<HWND> windows = backward ? std::vector{wndTo, wndFrom} : std::vector{wndFrom, wndTo};
    return StartTransition(wndHost, windows, backward, reductionSize, overrideSize);
}

BOOL CZynPageTransitionManager::StartTransition(HWND wndHost, const std::vector<HWND>& windows, BOOL backward,
                                                CSize reductionSize, CSize overrideSize)
{
    StopTransition(FALSE);
    const int effect = GetEffect();
    const size_t needed = m_bInitial ? 1 : 2;
    const bool isPossible = ::IsWindow(wndHost) && m_nDuration > 0 && effect != NoEffect &&
                            (m_bInitial ? m_bAnimateFirst && windows.size() == needed : windows.size() >= needed);
    if (!isPossible) {
        m_bInitial = FALSE;
        return FALSE;
    }

    m_hWndHost = wndHost;
    m_bRTL = (::GetWindowLongPtrW(wndHost, GWL_EXSTYLE) & WS_EX_LAYOUTRTL) != 0;
    CRect rect;
    ::GetWindowRect(windows.front(), rect);
    if (overrideSize.cx > 0 && !m_bRTL)
        rect.right = rect.left + overrideSize.cx;
    if (overrideSize.cy > 0)
        rect.bottom = rect.top + overrideSize.cy;
    const CSize size(rect.Width() - (m_bRTL ? 0 : reductionSize.cx), rect.Height() - reductionSize.cy);
    ::MapWindowPoints(nullptr, wndHost, reinterpret_cast<POINT*>(&rect), 2);
    m_nFromImage = backward ? 1 : 0;
    m_nToImage = backward ? 0 : 1;
    m_Snapshots.m_sizeImage = size;
    HBITMAP bitmap = size.cx > 0 && size.cy > 0 ? CZynGdiPainter::CreateDIB32(size) : nullptr;
    if (!bitmap) {
        StopTransition(FALSE);
        return FALSE;
    }

    {
        DrawingLock lock(wndHost);
        if (m_bInitial && effect != SlideIn)
            m_Snapshots.AddImage(bitmap, TRUE); // nothing, over which the window appears
        CDC dc;
        dc.CreateCompatibleDC(nullptr);
        const size_t last = windows.size() - 1;
        for (size_t i = 0; i <= last; i++) {
            const bool isEnd = i == 0 || i == last;
            if (effect == SlideIn ? i != (backward ? 0 : last)
                                  : !isEnd && effect != SlideThroughAll && effect != SlideDownThroughAll)
                continue;
            HGDIOBJ old = ::SelectObject(dc.m_hDC, bitmap);
            if (m_clrBackground != NoColor)
                dc.FillSolidRect(CRect(CPoint(0, 0), size), m_clrBackground);
            ::SendMessageW(windows[i], WM_PRINT, WPARAM(dc.m_hDC),
                           PRF_NONCLIENT | PRF_CLIENT | PRF_ERASEBKGND | PRF_CHILDREN);
            ::SelectObject(dc.m_hDC, old);
            // What is drawn leaves the alpha values at 0, though the window is solid.
            BITMAP info{};
            ::GetObjectW(bitmap, sizeof info, &info);
            if (auto* pixels = static_cast<DWORD*>(info.bmBits))
                std::for_each(pixels, pixels + info.bmWidth * std::abs(info.bmHeight),
                              [](DWORD& pixel) { pixel |= 0xFF000000; });
            m_Snapshots.AddImage(bitmap, TRUE);
        }
        if (m_bRTL)
            m_Snapshots.Mirror();
        ::DeleteObject(bitmap);
        ::ShowWindow(windows.front(), SW_HIDE);
    }
    m_rectTransition = rect;
    return StartAnimation(backward);
}

BOOL CZynPageTransitionManager::StartAnimation(BOOL backward)
{
    const CSize size = m_Snapshots.m_sizeImage;
    const int steps = m_Snapshots.GetCount() - 1;
    switch (GetEffect()) {
    case Grow: m_nTotal = std::min(m_rectTransition.Width(), m_rectTransition.Height()); break;
    case Fade: m_nTotal = 255; break;
    case SlideIn: m_nTotal = m_rectTransition.Width() / 10; break;
    default: m_nTotal = (IsVertical() ? size.cy : size.cx) * steps;
    }
    int start = 0, end = m_nTotal;
    if (GetEffect() == SlideIn) {
        start = backward ? m_nTotal : -m_nTotal;
        end = 0;
    } else if (backward && GetEffect() != Grow && GetEffect() != Fade) {
        std::swap(start, end);
    }
    m_nOffset = start;
    if (m_nTotal == 0 || (m_bControllerDriven && !Start(start, end, m_nDuration * 0.001, m_nEasing, &m_EasingParams))) {
        StopTransition(TRUE);
        return FALSE;
    }
    RedrawTransition();
    return TRUE;
}

void CZynPageTransitionManager::RedrawTransition()
{
    if (::IsWindow(m_hWndHost))
        ::RedrawWindow(m_hWndHost, m_rectTransition, nullptr, RDW_INVALIDATE | RDW_UPDATENOW);
}

void CZynPageTransitionManager::Clear()
{
    m_nOffset = m_nTotal = 0;
    m_rectTransition.SetRectEmpty();
    m_Snapshots.Clear();
}

void CZynPageTransitionManager::StopTransition(BOOL notify)
{
    if (m_bControllerDriven)
        Stop(notify);
    Clear();
}

void CZynPageTransitionManager::OnAnimationValueChanged(double, double newValue)
{
    m_nOffset = int(newValue);
    RedrawTransition();
}

void CZynPageTransitionManager::OnAnimationFinished()
{
    OnPageTransitionFinished();
    Clear();
    m_bInitial = FALSE;
}

void CZynPageTransitionManager::DrawTransition(CDC* dc, BOOL memoryDC)
{
    if (m_rectTransition.IsRectEmpty() || m_Snapshots.GetCount() == 0)
        return;
    const CRect rect = memoryDC ? CRect(CPoint(0, 0), m_rectTransition.Size()) : m_rectTransition;
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(rect);
    const int near = CZynImageStrip::AlignNear;
    auto draw = [&](int image, const CRect& place, int alpha) {
        if (alpha > 0 && image < m_Snapshots.GetCount())
            m_Snapshots.DrawEx(dc, place, image, near, near, CRect(0, 0, 0, 0), BYTE(std::min(alpha, 255)));
    };
    const int effect = GetEffect();
    if (effect == Fade) {
        const int shown = std::clamp(m_nOffset, 0, 255);
        // The old one stays solid below: two half-transparent pictures would let the background through.
        if (!m_bInitial)
            draw(m_nFromImage, rect, 255);
        draw(m_nToImage, rect, shown);
    } else if (effect == Grow) {
        if (!m_bInitial)
            draw(m_nFromImage, rect, 255);
        CRect grown(CPoint(0, 0), CSize(::MulDiv(rect.Width(), m_nOffset, std::max(1, m_nTotal)),
                                        ::MulDiv(rect.Height(), m_nOffset, std::max(1, m_nTotal))));
        grown.OffsetRect(rect.CenterPoint() - grown.CenterPoint());
        if (!grown.IsRectEmpty())
            m_Snapshots.DrawEx(dc, grown, m_nToImage, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch);
    } else {
        const CSize size = m_Snapshots.m_sizeImage;
        const int alpha = effect == SlideIn ? 255 - std::abs(m_nOffset * 255 / std::max(1, m_nTotal)) : 255;
        for (int i = m_bInitial && effect != SlideIn ? 1 : 0; i < m_Snapshots.GetCount(); i++) {
            const CPoint shift = IsVertical() ? CPoint(0, i * size.cy - m_nOffset) : CPoint(i * size.cx - m_nOffset, 0);
            CRect place = rect + shift, seen;
            if (seen.IntersectRect(place, rect))
                draw(i, place, alpha);
        }
    }
    dc->RestoreDC(saved);
}
