/*
 * Puts three message boxes on one page at the same time, once for each of two visual managers.
 * Open sets the manager and starts a timer, whose callback ShowAll fills in the parameters and has
 * Show create and place each box. The boxes are created with Create, so the code goes on to the
 * next without waiting for an answer.
 */
#include "dialogs/ZynMessageBox.h"
#include "gallery/Gallery.h"
#include "resources/dialogs/Ids.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// Message boxes with all that they can carry.
namespace
{

void Show(HWND window, CPoint place, const ZYN_MSGBOXPARAMS& params)
{
    auto* box = new CZynMessageBox(&params);
    box->Create(IDD_MESSAGE_BOX, CWnd::FromHandle(window));
    gallery::ShowAt(box->m_hWnd, window, place);
}

void ShowAll(HWND window, UINT, UINT_PTR timer, DWORD)
{
    ::KillTimer(window, timer);
    // Static because the second box gets its address and is still open after this function has
    // returned.
    static int checked = 0;
    // One structure serves the three boxes in turn, so a field keeps its value until it is set
    // again. Owner and caption are set just once.
    ZYN_MSGBOXPARAMS params;
    params.hwndOwner = window;
    params.lpszCaption = u"Panoply";
    params.lpszText = u"The document could not be opened.";
    Show(window, CPoint(10, 10), params);

    params.dwStyle = MB_YESNOCANCEL | MB_ICONQUESTION;
    params.lpszText = u"Save changes to Report before it is closed? Otherwise everything that was written since ten "
                      u"o'clock is lost, and no other copy of it is kept.";
    params.lpszMainInstruction = u"The document has changed";
    params.lpszCheckBoxText = u"&Do the same for all documents";
    params.bHasCheckBox = params.bCheckBoxSeparator = TRUE;
    params.pCheckBoxResult = &checked;
    Show(window, CPoint(10, 170), params);

    // Takes back what the second box had and the third should not show. The text of the check box
    // may stay, as the flag is off.
    params.bHasCheckBox = FALSE;
    params.lpszMainInstruction = nullptr;
    params.lpszText = u"The disk is full.";
    params.dwStyle = MB_ABORTRETRYIGNORE | MB_ICONHAND;
    params.bNoThemedLook = TRUE;
    Show(window, CPoint(330, 10), params);
}

void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    ::SetTimer(window, 1, 50, ShowAll); // the window gets its place first
}

gallery::Page classic(
    u"MessageBoxes", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 760, 480);
gallery::Page xp(
    u"MessageBoxesXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 760, 480);

}
