// A bar that docks at the edges of the screen: drag it there.
#include "frames/ZynAppBarWnd.h"
#include "gallery/Gallery.h"

namespace
{

void Open(HWND)
{
    auto* bar = new CZynAppBarWnd;
    bar->CreateEx(WS_EX_TOOLWINDOW, AfxRegisterWndClass(0, nullptr, HBRUSH(GetStockObject(WHITE_BRUSH))), u"Drag me",
                  WS_OVERLAPPED | WS_VISIBLE, CRect(200, 200, 500, 300), nullptr, 0);
    bar->m_rectFloat = CRect(200, 200, 500, 300);
    bar->m_arDockedSize[CZynAppBarWnd::Left] = bar->m_arDockedSize[CZynAppBarWnd::Right] =
        160; // frames aren't narrower
    bar->Dock(CZynAppBarWnd::Top);
}

gallery::Page page(u"AppBar", &Open, 300, 200);

}
