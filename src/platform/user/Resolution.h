#pragma once

namespace platform
{

void FollowDesktopScale(); // when the desktop's screens are other ones, or have another scale

// Kept by the system's settings: what GetDpiForSystem answers from now on.
void SetDpiInForce(unsigned dpi);

}
