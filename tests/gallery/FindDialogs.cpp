#include "dialogs/ZynFindReplaceDialog.h"
#include "gallery/Gallery.h"

// The windows that ask what to find. Each is modeless and lies over the page.
static void Open(HWND window, BOOL findOnly)
{
    // Once the page is seen.
    ::SetTimer(window, UINT_PTR(findOnly) + 77, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
        ::KillTimer(own, timer);
        auto* dialog = new CZynFindReplaceDialog;
        dialog->Create(timer == 78, u"colour", u"color", CZynFindReplaceDialog::Down | CZynFindReplaceDialog::MatchCase,
                       CWnd::FromHandle(own));
    });
}

static gallery::Page find(
    u"Find", [](HWND window) { Open(window, TRUE); }, 520, 260);
static gallery::Page replace(
    u"Replace", [](HWND window) { Open(window, FALSE); }, 520, 260);
