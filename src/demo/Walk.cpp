/*
 * Takes the program through its views, another theme and the about box, and saves pictures of the
 * screen on the way. WalkThrough stores the frame and the folder and starts a thread timer;
 * NextStep then does one small step at each tick, so the program's own loop can paint and react in
 * between. The state is kept in variables of this file, and HasWalkFailed sums it up after the
 * loop has ended.
 */
#include "demo/Walk.h"

#include <cstdio>

#include "app/ZynWinApp.h"
#include "bars/toolbars/ZynToolBar.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynWebView2Ctrl.h"
#include "controls/ZynWebView2View.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPngBitmap.h"
#include "frames/ZynMultiViewFrameWnd.h"
#include "resources/demo/Ids.h"

namespace
{

HWND theFrame;
CString theFolder;
// The step that the next tick does. NextStep raises it first, and a step that wants another
// successor overwrites it.
int theStep;
int thePictures;
BOOL theFailure;

void Fail(const char* what)
{
    std::fprintf(stderr, "The program does not do what it should: %s\n", what);
    theFailure = TRUE;
}

// The whole screen, which holds this program's windows only.
void Save(const char* name)
{
    CSize size(::GetSystemMetrics(SM_CXSCREEN), ::GetSystemMetrics(SM_CYSCREEN));
    HDC screen = ::GetDC(nullptr);
    CZynPngBitmap picture;
    picture.Attach(CZynGdiPainter::CreateDIB24(size));
    CDC memory;
    memory.CreateCompatibleDC(CDC::FromHandle(screen));
    CBitmap* old = memory.SelectObject(&picture);
    ::BitBlt(memory.GetSafeHdc(), 0, 0, size.cx, size.cy, screen, 0, 0, SRCCOPY);
    // The picture has to be out of the memory context before it is saved and destroyed.
    memory.SelectObject(old);
    ::ReleaseDC(nullptr, screen);
    CString file;
    // The number goes up only after a successful save, so a failed picture leaves its number to
    // the next one.
    file.Format(u"%s/%d-%S.png", LPCTSTR(theFolder), thePictures + 1, name);
    if (picture.SaveToFile(file))
        thePictures++;
    else
        Fail("a picture can't be saved");
}

void ChooseTheme(int item)
{
    CObList boxes;
    CZynToolBar::GetCommandButtons(ID_THEME, boxes);
    // An empty list and a button of another type both give null here, and count as a failure
    // below.
    auto* box = boxes.IsEmpty() ? nullptr : dynamic_cast<CZynToolbarComboBoxButton*>(boxes.GetHead());
    if (!box || !box->SelectItem(item))
        Fail("there is no choice of themes");
    ::SendMessageW(theFrame, WM_COMMAND, MAKEWPARAM(ID_THEME, CBN_SELENDOK), 0);
}

// Each view that there is, one after the other; FALSE once they are through.
BOOL ShowNextView()
{
    // Kept between calls, so each call goes on behind the view shown last.
    static int next;
    auto* frame = static_cast<CZynMultiViewFrameWnd*>(CWnd::FromHandlePermanent(theFrame));
    for (; next <= int(ID_VIEW_LAST - ID_VIEW_FIRST); next++) {
        ::SendMessageW(theFrame, WM_COMMAND, ID_VIEW_FIRST + UINT(next), 0);
        // If the command did not make this view the active one, its number is passed over.
        if (frame->GetActiveViewIndex() == next) {
            next++;
            return TRUE;
        }
    }
    return FALSE;
}

// Web pages come from another program, which takes its time; but not for ever.
BOOL IsPageComing()
{
    // One supply for the whole walk, not for each page: 80 ticks of 120 ms are about 10 seconds.
    // It is used up only while a page is waiting, since the && stops earlier otherwise.
    static int patience = 80;
    auto* frame = static_cast<CZynMultiViewFrameWnd*>(CWnd::FromHandlePermanent(theFrame));
    auto* view = dynamic_cast<CZynWebView2View*>(frame->GetActiveView());
    return view && view->GetWebViewCtrl() && view->GetWebViewCtrl()->IsWaiting() && patience-- > 0;
}

// A timer of the thread runs in every loop, so that the walk also goes on inside menus and message boxes.
void CALLBACK NextStep(HWND, UINT, UINT_PTR timer, DWORD)
{
    // Steps 1 and 2 alternate, show and save, until the views are through; then step 1 jumps to 3.
    // The tick between gives a view time to paint.
    switch (theStep++) {
    case 0: Save("start"); break;
    case 1:
        if (ShowNextView())
            break;
        theStep = 3;
        ChooseTheme(1);
        break;
    case 2:
        if (IsPageComing()) {
            theStep = 2;
            break;
        }
        Save("view");
        theStep = 1;
        break;
    case 3: Save("native-theme"); break;
    // Posted, not sent: the callback returns before the box opens its own loop, and later ticks
    // can save and close it.
    case 4: ::PostMessageW(theFrame, WM_COMMAND, ID_APP_ABOUT, 0); break;
    case 5: Save("message"); break;
    case 6: ::PostMessageW(::GetActiveWindow(), WM_COMMAND, IDOK, 0); break;
    default:
        ::KillTimer(nullptr, timer);
        std::printf(
            "%d pictures of the program at work are in %s; where there is a screen, ./panoply opens its window.\n",
            thePictures, platform::paths::ToNative(LPCTSTR(theFolder)).c_str());
        ::PostMessageW(theFrame, WM_CLOSE, 0, 0);
    }
}

}

void WalkThrough(HWND frame, const CString& pictures)
{
    theFrame = frame;
    theFolder = pictures;
    ::SetTimer(nullptr, 0, 120, NextStep);
}

BOOL HasWalkFailed()
{
    // No picture at all is a failure, too, even if Fail was never called.
    return theFailure || thePictures == 0;
}
