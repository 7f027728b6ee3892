#include "demo/Walk.h"

#include <cstdio>

#include "core/ZynWinApp.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynPngBitmap.h"
#include "resources/demo/Ids.h"

namespace
{

HWND theFrame;
CString theFolder;
int theStep;
int thePictures;
BOOL theFailure;

// The whole screen, which holds this program's windows only.
void Save(LPCTSTR name)
{
    CSize size(::GetSystemMetrics(SM_CXSCREEN), ::GetSystemMetrics(SM_CYSCREEN));
    HDC screen = ::GetDC(nullptr);
    CZynPngBitmap picture;
    picture.Attach(CZynGdiPainter::CreateDIB24(size));
    CDC memory;
    memory.CreateCompatibleDC(CDC::FromHandle(screen));
    CBitmap* old = memory.SelectObject(&picture);
    ::BitBlt(memory.GetSafeHdc(), 0, 0, size.cx, size.cy, screen, 0, 0, SRCCOPY);
    memory.SelectObject(old);
    ::ReleaseDC(nullptr, screen);
    if (picture.SaveToFile(theFolder + u"/" + name))
        thePictures++;
    else
        theFailure = TRUE;
}

// A timer of the thread runs in every loop, so that the walk also goes on inside menus and message boxes.
void CALLBACK NextStep(HWND, UINT, UINT_PTR timer, DWORD)
{
    switch (theStep++) {
    case 0: Save(u"1-start.png"); break;
    case 1: ::SendMessageW(theFrame, WM_COMMAND, ID_FILE_NEW, 0); break;
    case 2: Save(u"2-classic-theme.png"); break;
    case 3: ::SendMessageW(theFrame, WM_COMMAND, ID_FILE_NEW, 0); break;
    case 4: ::PostMessageW(theFrame, WM_SYSCOMMAND, SC_KEYMENU, 't'); break;
    case 5: Save(u"3-menu.png"); break;
    case 6: ::PostMessageW(theFrame, WM_CANCELMODE, 0, 0); break;
    case 7: ::PostMessageW(theFrame, WM_COMMAND, ID_APP_ABOUT, 0); break;
    case 8: Save(u"4-message.png"); break;
    case 9: ::PostMessageW(::GetActiveWindow(), WM_COMMAND, IDOK, 0); break;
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
    return theFailure || thePictures == 0;
}
