// The dialogs for a font with its colour, a text format and a brush. They lie over the page.

#include "dialogs/ZynEditBrushDlg.h"
#include "dialogs/ZynFontDlg.h"
#include "dialogs/ZynTextFormatDlg.h"
#include "gallery/Gallery.h"
#include "resources/dialogs/Ids.h"

// The dialog is made with new because it is modeless: Create returns at once, and the callback
// ends while the dialog is still open.
static gallery::Page page(
    u"FontDialog",
    [](HWND window) {
        ::SetTimer(window, 79, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) { // once the page is seen
            ::KillTimer(own, timer);
            // Zeroed, so that weight, width and whatever else isn't set below is left to the font
            // mapper.
            LOGFONT font{};
            lstrcpynW(font.lfFaceName, u"DejaVu Serif", LF_FACESIZE);
            // A negative height measures the characters without the internal leading: 19 pixels
            // are about 14 points at 96 dpi (19 * 72 / 96 = 14.25).
            font.lfHeight = -19;
            font.lfItalic = TRUE;
            auto* dialog = new CZynFontDlg(font, RGB(0, 90, 158), CWnd::FromHandle(own));
            dialog->Create(IDD_FONT, CWnd::FromHandle(own));
            gallery::ShowOver(*CWnd::FromHandle(own), *dialog);
        });
    },
    620, 480);

// Works as the page above does, with a timer that ends itself at its first tick.
static gallery::Page brushPage(
    u"BrushDialog",
    [](HWND window) {
        ::SetTimer(window, 80, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            // A gradient brush with two different colours, so that the dialog has more to show
            // than a plain one would give.
            const CZynBrush brush(CZynColor(RGB(0, 90, 158)), RGB(255, 212, 121), ZynGradientDiagonalDown, 0.8);
            auto* dialog = new CZynEditBrushDlg(brush, CWnd::FromHandle(own));
            dialog->Create(IDD_EDIT_BRUSH, CWnd::FromHandle(own));
            gallery::ShowOver(*CWnd::FromHandle(own), *dialog);
        });
    },
    520, 300);

static gallery::Page textPage(
    u"TextFormatDialog",
    [](HWND window) {
        ::SetTimer(window, 81, 50, [](HWND own, UINT, UINT_PTR timer, DWORD) {
            ::KillTimer(own, timer);
            CZynTextFormat format(u"DejaVu Serif", 20, FW_BOLD, ZynFontItalic);
            // The angle is set before the dialog is constructed with the format.
            format.SetDrawingAngle(45);
            auto* dialog = new CZynTextFormatDlg(format, CWnd::FromHandle(own));
            dialog->Create(IDD_TEXT_FORMAT, CWnd::FromHandle(own));
            gallery::ShowOver(*CWnd::FromHandle(own), *dialog);
        });
    },
    660, 380);
