#pragma once
#include <utility>

#include "controls/ZynButton.h"

// A button of a window that comes up while the user is typing elsewhere, in an alert for instance. Pressed by the mouse
// it leaves the focus there.
template <class Button>
class LightButton : public Button
{
protected:
    virtual BOOL LeavesFocus() const
    {
        const HWND active = ::GetForegroundWindow();
        return active && !::IsChild(active, this->m_hWnd);
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        const BOOL isLight = LeavesFocus();
        if (message == WM_MOUSEACTIVATE && isLight)
            return MA_NOACTIVATE;
        if ((message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) && isLight) {
            m_bPressed = this->pushed = this->armed = this->hot = TRUE;
            this->SetCapture();
            this->RedrawWindow();
            return 0;
        }
        if (message != WM_LBUTTONUP || !std::exchange(m_bPressed, FALSE))
            return Button::WindowProc(message, wParam, lParam);
        const BOOL isClick = this->pushed && this->armed && this->hot;
        if (::GetCapture() == this->m_hWnd)
            ::ReleaseCapture();
        Button::WindowProc(message, wParam, lParam);
        if (isClick)
            this->SendClick();
        return 0;
    }

private:
    BOOL m_bPressed = FALSE;
};
