/*
 * Opens two frames side by side, each with a message box on a light box, one centred and one at
 * the bottom edge. Open sets the theme and starts a timer; ShowAll then makes the frames and calls
 * Question for each. The two pages differ only in the visual manager class.
 */
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynMessageLightBox.h"
#include "frames/ZynFrameWnd.h"
#include "gallery/Gallery.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Questions on the dark glass of a light box, in the middle of a frame and at its edge.
namespace
{

void Question(CFrameWnd* frame, int position)
{
    // Static, so the pointer given to the box stays valid after the return. Both calls share it
    // and change only the position.
    static CZynLightBoxDialog::LIGHTBOXPARAMS look;
    look.nPosition = position;
    look.nOpenAnimation = CZynLightBoxDialog::NoAnimation;
    ZYN_MSGBOXPARAMS params;
    params.hwndOwner = frame->m_hWnd;
    params.lpszCaption = u"Panoply";
    params.lpszText = u"Otherwise everything that was written since ten o'clock is lost.";
    params.lpszMainInstruction = u"Save the changes?";
    params.dwStyle = MB_YESNOCANCEL | MB_ICONQUESTION;
    (new CZynMessageLightBox(params, &look))->CreateLightBox();
}

// Stops its timer first, so that the frames are made once.
void ShowAll(HWND window, UINT, UINT_PTR timer, DWORD)
{
    ::KillTimer(window, timer);
    const int positions[] = {CZynLightBoxDialog::Center, CZynLightBoxDialog::BottomEdge};
    for (int i = 0; i < 2; i++) {
        CRect place =
            CZynCommonTools::ScaleRectByDpi(CRect(CPoint(10 + 470 * i, 10), CSize(460, 400)), CWnd::FromHandle(window));
        ::MapWindowPoints(window, nullptr, reinterpret_cast<POINT*>(&place), 2);
        // A CFrameWnd deletes itself when its window is destroyed, so it has to come from new.
        auto* frame = new CFrameWnd;
        frame->Create(nullptr, u"Report", WS_OVERLAPPEDWINDOW | WS_VISIBLE, place, CWnd::FromHandle(window));
        Question(frame, positions[i]);
    }
}

void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    ::SetTimer(window, 1, 50, ShowAll);
}

gallery::Page classic(
    u"LightBoxes", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 960, 440);
gallery::Page xp(
    u"LightBoxesXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 960, 440);

}
