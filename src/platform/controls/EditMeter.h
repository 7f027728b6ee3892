#pragma once
// A device context for measuring the text of an edit control.

#include "platform/controls/Edit.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Text.h"

namespace platform
{

class Edit::Meter
{
public:
    Meter(HWND window, HFONT font) : dc(GetDC(window)), m_window(window), m_old(font ? SelectObject(dc, font) : nullptr)
    {
    }
    ~Meter()
    {
        if (m_old)
            SelectObject(dc, m_old);
        ReleaseDC(m_window, dc);
    }
    Meter(const Meter&) = delete;

    int Width(char16_t character) const
    {
        SIZE size{};
        GetTextExtentPoint32W(dc, &character, 1, &size);
        return size.cx;
    }

    const HDC dc;

private:
    HWND m_window;
    HGDIOBJ m_old;
};

}
