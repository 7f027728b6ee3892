#pragma once
// What pages of controls have in common.

#include <functional>
#include <memory>
#include <string>

#include "core/ZynCommonTools.h"
#include "gallery/Gallery.h"

namespace gallery
{

// The window that holds a page's controls: it fills the page, and goes with it.
class Board : public CWnd
{
public:
    explicit Board(CWnd* parent, int background = COLOR_BTNFACE, DWORD style = WS_CLIPCHILDREN);

protected:
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    void PostNcDestroy() override { delete this; }
    int S(int size) { return CZynCommonTools::ScaleByDpi(size, this); } // from pixels of 96 DPI

private:
    BOOL m_bDialog;
};

// One page in the base look, and one in that of Windows XP, whose name ends so.
class ThemedPages
{
public:
    ThemedPages(const char16_t* name, const std::function<void(CWnd* parent)>& open, int width, int height);

private:
    std::u16string m_nameXP;
    Page m_classic, m_xp;
};

template <class Window>
void Show(CWnd* parent)
{
    new Window(parent);
}

}
