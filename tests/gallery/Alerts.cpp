/*
 * Fills a gallery page with popup alerts that differ in caption, style, pointer and corners, and
 * with an About dialog, once for each of two visual managers. Open sets the manager and starts a
 * timer; ShowAll stops the timer and makes the alerts through Show. Places are given in pixels of
 * 96 DPI, relative to the client area of the page's window.
 */
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynAboutDlg.h"
#include "frames/ZynPopupWindow.h"
#include "gallery/Gallery.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Desktop alerts in their styles and shapes, and the About dialog.
namespace
{

CZynPopupWindowParams Params(BOOL icon = TRUE)
{
    CZynPopupWindowParams params;
    if (icon)
        params.hIcon = SystemInfo().GetStandardIcon(UINT_PTR(IDI_INFORMATION), TRUE);
    params.strHeader = u"Anna Berg wrote to <a href=\"you\">you</a>";
    params.strText = u"The rooms on the third floor are free from Monday on. Shall I keep two of them?";
    params.strLink = u"Open the message";
    params.nLinkId = 100;
    params.bLinkIsCommand = TRUE;
    return params;
}

// The setup runs after the alert is constructed and before its window is created, so it can set
// members that creation may read. It returns the menu for the alert, or null for none.
template <class Setup>
CZynPopupWindow* Show(HWND window, int x, int y, Setup setup, const CZynPopupWindowParams& params = Params())
{
    // The place stays in client coordinates for ShowAt, while the corner becomes the same point on
    // the screen for Create.
    CPoint place(CZynCommonTools::ScaleByDpi(x, nullptr), CZynCommonTools::ScaleByDpi(y, nullptr));
    CPoint corner = place;
    ::ClientToScreen(window, &corner);
    auto* alert = new CZynPopupWindow;
    alert->m_nAnimation = CZynPopupWindow::NoAnimation;
    // Set before the setup runs, so that a setup can still choose a time of its own, as the one
    // with the pin button does.
    alert->m_nAutoCloseTime = 0;
    HMENU menu = setup(*alert);
    alert->Create(CWnd::FromHandle(window), params, menu, corner.x, corner.y);
    alert->SetWindowText(u"New message");
    // In a mirrored window client x grows leftwards from the right edge, so the corner converted
    // from it isn't where the alert's left side belongs. ShowAt gets the client place instead.
    if (::GetWindowLongPtrW(window, GWL_EXSTYLE) &
        WS_EX_LAYOUTRTL) // without a pointer that would have to meet the place
        gallery::ShowAt(alert->m_hWnd, window, place);
    return alert;
}

HMENU Options()
{
    HMENU menu = ::CreatePopupMenu();
    ::AppendMenuW(menu, MF_STRING, 101, u"&Show no more");
    return menu;
}

// A timer set by SetTimer repeats until it is killed, so it is stopped first; otherwise every 50
// ms another set of alerts would be added.
void ShowAll(HWND window, UINT, UINT_PTR timer, DWORD)
{
    ::KillTimer(window, timer);
    Show(window, 10, 10, [](CZynPopupWindow&) { return HMENU(nullptr); });
    Show(window, 10, 140, [](CZynPopupWindow& alert) {
        alert.m_bSmallCaption = FALSE;
        alert.m_bPinButton = TRUE;
        alert.m_nAutoCloseTime = 600000;
        return Options();
    });
    Show(window, 10, 290, [](CZynPopupWindow& alert) {
        alert.m_bSmallCaption = FALSE;
        alert.m_bLargeCaption = TRUE;
        return HMENU(nullptr);
    });
    Show(window, 330, 10, [](CZynPopupWindow& alert) {
        alert.SetVisualStyle(CZynPopupWindow::DarkStyle);
        alert.SetPointer(CZynPopupWindow::PointerTopLeft);
        return HMENU(nullptr);
    });
    Show(window, 330, 220, [](CZynPopupWindow& alert) {
        alert.SetVisualStyle(CZynPopupWindow::LightStyle);
        alert.SetPointer(CZynPopupWindow::PointerLeft);
        alert.m_nCornerRadius = 12;
        return HMENU(nullptr);
    });
    Show(window, 640, 440, [](CZynPopupWindow& alert) {
        alert.SetPointer(CZynPopupWindow::PointerBottom);
        alert.m_nCornerRadius = 8;
        alert.m_bSmallCaption = FALSE;
        return HMENU(nullptr);
    });
    // Only the text is set here, with no icon, header or link, so this shows the smallest content
    // an alert can have beside the full one from Params.
    CZynPopupWindowParams plain;
    plain.strText = u"The printer is ready.";
    Show(
        window, 330, 330, [](CZynPopupWindow&) { return HMENU(nullptr); }, plain);

    auto* about = new CZynAboutDlg(u"Panoply");
    about->Create(17072, CWnd::FromHandle(window));
    CPoint place(CZynCommonTools::ScaleByDpi(650, nullptr), CZynCommonTools::ScaleByDpi(10, nullptr));
    gallery::ShowAt(about->m_hWnd, window, place);
}

void Open(HWND window, CRuntimeClass* theme)
{
    // The manager comes before the timer, so the alerts are made when the theme is already in
    // place.
    CZynVisualManager::SetManagerClass(theme);
    ::SetTimer(window, 1, 50, ShowAll);
}

gallery::Page classic(
    u"Alerts", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 1040, 560);
gallery::Page xp(
    u"AlertsXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 1040, 560);

}
