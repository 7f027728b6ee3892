#pragma once
// Sizes in pixels when the desktop's scale changes. A window hears of it (WM_DPICHANGED and its companions), and
// whoever has given it a place scales that place: the desktop those of top-level windows, dialogs those of their
// controls. Places are scaled from what was given, not from what became of it.

#include <map>

#include "platform/user/Windows.h"

namespace platform
{

// Where a window stood at each scale. While nobody else moves it, it finds back to the pixel: sums alone would let it
// drift, and not all have had room to grow.
class KnownPlaces
{
public:
    // The window stands at `now`. Null where nothing is known for the next scale.
    const RECT* Find(const RECT& now, int dpi, int nextDpi);
    const RECT* At(int dpi) const; // null: it isn't known
    void Remember(int dpi, const RECT& place) { m_places[dpi] = place; }

private:
    std::map<int, RECT> m_places;
};

// Asks a control for the place it was given, on the screen (lParam: RECT*), if it stands in another: lists leave out
// half lines, combo boxes fold up. TRUE when it has answered.
constexpr UINT WM_GIVENPLACE = 0x03F0;
RECT GivenPlace(HWND control);

void FollowDesktopScale(); // when the desktop's screens are other ones, or have another scale

// Kept by the system's settings: what GetDpiForSystem answers from now on.
void SetDpiInForce(unsigned dpi);

}
