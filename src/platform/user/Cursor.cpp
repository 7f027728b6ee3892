// The picture that follows the mouse, and its place.

#include <utility>

#include "platform/gdi/Icons.h"
#include "platform/host/Host.h"
#include "platform/user/Windows.h"

using namespace platform;

namespace
{

// Keeps one current cursor and a show counter, and turns both into the picture that the host
// draws. A changed cursor or a crossing of zero by the counter sends the picture anew, while
// positions go straight to the host.
HCURSOR shownCursor = nullptr;
int showCount = 0; // below 0 it is hidden

void ShowCursorImage()
{
    IconPixels picture = PixelsOfIcon(shownCursor);
    if (!shownCursor || showCount < 0)
        host::SetCursorImage({}, {});
    else if (picture.standardCursor)
        host::SetStandardCursor(picture.standardCursor);
    else if (picture.pixels)
        host::SetCursorImage({picture.pixels, picture.width, picture.width, picture.height}, picture.hotSpot);
}

}

HCURSOR SetCursor(HCURSOR cursor)
{
    HCURSOR previous = std::exchange(shownCursor, cursor);
    if (previous != cursor)
        ShowCursorImage();
    return previous;
}

HCURSOR GetCursor()
{
    return shownCursor;
}

int ShowCursor(BOOL show)
{
    bool wasShown = showCount >= 0;
    showCount += show ? 1 : -1;
    // Calls nest: two hides from 0 give -1 and -2, and just the first reaches the host; two shows
    // are then needed.
    if (wasShown != (showCount >= 0))
        ShowCursorImage();
    return showCount;
}

BOOL GetCursorPos(POINT* position)
{
    if (!position)
        return FALSE;
    *position = host::CursorPosition();
    return TRUE;
}

BOOL SetCursorPos(int x, int y)
{
    host::SetCursorPosition({x, y});
    return TRUE;
}
