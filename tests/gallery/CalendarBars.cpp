/*
 * Shows a toolbar with one calendar button beside a calendar bar. The constructor builds both and
 * starts a timer, whose first tick clicks the button to open its popup.
 */
#include "controls/ZynCalendarMenuButton.h"
#include "core/ZynCommonTools.h"
#include "gallery/Board.h"

// A toolbar's calendar button with its popup, and a calendar bar as a control.
namespace
{

class Host : public CWnd
{
public:
    explicit Host(CWnd* parent)
    {
        CRect client;
        parent->GetClientRect(client);
        Create(AfxRegisterWndClass(0, nullptr, ::GetSysColorBrush(COLOR_BTNFACE)), nullptr,
               WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, client, parent, 1);
        m_Toolbar.Create(this, WS_CHILD | WS_VISIBLE | CBRS_TOP, 2);
        CZynCalendarMenuButton button(100, -1, u"Date");
        // The button is set to show its text alone before the toolbar gets it.
        button.m_bText = TRUE;
        button.m_bImage = FALSE;
        m_Toolbar.InsertButton(button);
        m_Toolbar.MoveWindow(CZynCommonTools::ScaleRectByDpi(CRect(8, 8, 230, 34), this));
        // Comes after the move, so the buttons are laid out in the toolbar's final size.
        m_Toolbar.LayoutButtons();
        m_Bar.CreateControl(this, CZynCommonTools::ScaleRectByDpi(CRect(250, 8, 450, 190), this), 101);
        SetTimer(1, 100, nullptr);
    }

protected:
    void PostNcDestroy() override { delete this; }
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message != WM_TIMER)
            return CWnd::WindowProc(message, wParam, lParam);
        // Stopped before the click, so that the timer can't click the button a second time.
        KillTimer(1);
        // The button is fetched from the toolbar, as the constructor's local one no longer exists.
        m_Toolbar.GetButton(0)->OnClick(&m_Toolbar, FALSE);
        return 0;
    }

private:
    CZynToolBar m_Toolbar;
    CZynCalendarBar m_Bar;
};

gallery::ThemedPages pages(u"CalendarBars", gallery::Show<Host>, 470, 240);

}
