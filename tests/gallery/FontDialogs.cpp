// The dialog for a font and its colour. It lies over the page, which is told how it ends.

#include "dialogs/ZynFontDlg.h"
#include "gallery/Gallery.h"
#include "resources/dialogs/Ids.h"

static gallery::Page page(
    u"FontDialog",
    [](HWND window) {
        ::SetTimer(window, 79, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) { // once the page is seen
            ::KillTimer(own, timer);
            LOGFONT font{};
            lstrcpynW(font.lfFaceName, u"DejaVu Serif", LF_FACESIZE);
            font.lfHeight = -19;
            font.lfItalic = TRUE;
            auto* dialog = new CZynFontDlg(font, RGB(0, 90, 158), CWnd::FromHandle(own));
            dialog->Create(IDD_FONT, CWnd::FromHandle(own));
            dialog->ShowWindow(SW_SHOW);
        });
    },
    620, 480);
