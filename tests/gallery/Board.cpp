/*
 * Gives gallery pages a child window with the theme's dialog ground, and makes two pages out of
 * one function, one for each visual manager. With wraps that function so that the manager is set
 * before any control is made.
 */
#include "gallery/Board.h"

#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

namespace gallery
{

namespace
{

std::function<void(HWND)> With(CRuntimeClass* theme, const std::function<void(CWnd*)>& open)
{
    return [=](HWND window) {
        CZynVisualManager::SetManagerClass(theme);
        open(CWnd::FromHandle(window));
    };
}

}

// The window exists when this returns, so constructors of derived classes can add controls at
// once.
Board::Board(CWnd* parent, int background, DWORD style) : m_bDialog(background == COLOR_BTNFACE)
{
    CRect client;
    parent->GetClientRect(client);
    Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(background)), nullptr, WS_CHILD | WS_VISIBLE | style,
           client, parent, 1);
}

// Where a dialog would lie behind the controls, it has the theme's ground.
LRESULT Board::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message != WM_ERASEBKGND || !m_bDialog)
        return CWnd::WindowProc(message, wParam, lParam);
    CRect client;
    GetClientRect(client);
    ::FillRect(HDC(wParam), client, Theme().GetDialogBackBrush(this));
    return TRUE;
}

// The name with XP is a member declared before the pages, so it is ready when m_xp is given a
// pointer to its text, and it outlives that page.
ThemedPages::ThemedPages(const char16_t* name, const std::function<void(CWnd*)>& open, int width, int height)
    : m_nameXP(std::u16string(name) + u"XP"),
      m_classic(name, With(RUNTIME_CLASS(CZynVisualManager), open), width, height),
      m_xp(m_nameXP.c_str(), With(RUNTIME_CLASS(CZynVisualManagerXP), open), width, height)
{
}

}
