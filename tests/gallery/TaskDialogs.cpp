/*
 * Shows two task dialogs side by side on a gallery window, under one of two themes. Open installs
 * the theme and starts a timer; when it fires, ShowAll fills both dialogs in code and Show creates
 * and places them. Between them they cover command links, radio buttons, a progress bar, expanded
 * text, a footer and a check box.
 */
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynTaskDialog.h"
#include "gallery/Gallery.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Task dialogs with all that can stand on them.
namespace
{

// Called once the contents are set. x is unscaled: at 10 and 430 the two dialogs share the page's
// width of 860.
void Show(HWND window, int x, CZynTaskDialog* dialog)
{
    dialog->Create(IDD_MESSAGE_BOX, CWnd::FromHandle(window));
    CPoint place(CZynCommonTools::ScaleByDpi(x, nullptr), CZynCommonTools::ScaleByDpi(10, nullptr));
    gallery::ShowAt(dialog->m_hWnd, window, place);
}

// A timer repeats, so it is stopped first; otherwise another pair of dialogs would appear every 50
// ms.
void ShowAll(HWND window, UINT, UINT_PTR timer, DWORD)
{
    ::KillTimer(window, timer);
    SystemInfo().m_bThemedDialogs = TRUE;
    auto* copy = new CZynTaskDialog(
        u"There is a file of the same name in the folder. See <a href=\"compare\">both side by side</a>.",
        u"Copy the report?", u"Panoply", TDCBF_CANCEL_BUTTON, TDF_EXPANDED_BY_DEFAULT,
        u"Files are kept in the archive for 30 days.");
    copy->SetMainIcon(UINT_PTR(IDI_WARNING));
    copy->SetFooterIcon(UINT_PTR(IDI_INFORMATION));
    copy->AddCommandLink(101, u"Copy and replace", u"The file in the folder is replaced by the one that you copy.");
    copy->AddCommandLink(102, u"Keep both files", u"The copy gets another name.");
    copy->AddCommandLink(103, u"Replace for everyone", u"You need to be an administrator.", TRUE, TRUE);
    // Visible at once because of TDF_EXPANDED_BY_DEFAULT above.
    copy->SetExpandedInformation(u"Report.txt, 12 KB, changed today; the other has 9 KB and is a week old.");
    copy->SetVerificationText(u"Do the same for the next files");
    Show(window, 10, copy);

    auto* save = new CZynTaskDialog(u"Choose how much of it is written.", u"The page is being saved", u"Panoply",
                                    TDCBF_OK_BUTTON | TDCBF_CANCEL_BUTTON, TDF_SHOW_PROGRESS_BAR);
    save->AddRadioButton(1, u"The page with its pictures");
    save->AddRadioButton(2, u"Only the text");
    save->SetDefaultRadioButton(1);
    save->SetProgressPos(40);
    Show(window, 430, save);
}

// The timer's callback has no parameter for the theme, so it is installed here, before the dialogs
// exist.
void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    ::SetTimer(window, 1, 50, ShowAll);
}

gallery::Page classic(
    u"TaskDialogs", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 860, 560);
gallery::Page xp(
    u"TaskDialogsXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 860, 560);

}
