/*
 * Puts an edit box on the page and lets a dialog drop from it by itself. Open creates the edit and
 * ties ValueDialog to its button, and a timer then calls Drop, which opens the dialog as a click
 * on the button would. The dialog takes its text from the edit that owns it and hands it back on
 * OK.
 */
#include "controls/ZynEdit.h"
#include "core/ZynCommonTools.h"
#include "dialogs/ZynDlgPopupOwner.h"
#include "dialogs/ZynPopupDlg.h"
#include "gallery/Gallery.h"
#include "theme/ZynVisualManager.h"
#include "theme/ZynVisualManagerXP.h"

// A dialog that has dropped from an edit box.
namespace
{

// Both must match the dialog resource: its own id and that of the field in it.
constexpr UINT DialogId = 910, ValueId = 11;

class ValueDialog : public CZynPopupDlg
{
    DECLARE_DYNCREATE(ValueDialog)

protected:
    BOOL OnInitDialog() override
    {
        SetThemedLook();
        CZynPopupDlg::OnInitDialog();
        CString text;
        // Without an owner the field starts empty.
        if (m_pPopupOwner)
            m_pPopupOwner->GetText(text);
        SetDlgItemText(ValueId, text);
        return TRUE;
    }
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (LOWORD(wParam) == IDOK) {
            CString text;
            GetDlgItemText(ValueId, text);
            // Both buttons are handled here and not passed on. OK gives the text to the owner;
            // Cancel closes the popup and leaves the owner's text alone.
            m_pPopupOwner->SetValue(text, TRUE, 0);
            return TRUE;
        }
        if (LOWORD(wParam) == IDCANCEL) {
            ClosePopup();
            return TRUE;
        }
        return CZynPopupDlg::OnCommand(wParam, lParam);
    }
};
IMPLEMENT_DYNCREATE(ValueDialog, CZynPopupDlg)

std::unique_ptr<CZynEdit> theEdit;

// Runs once, after Open has returned, and needs theEdit to be alive still, which is why that isn't
// a local variable.
void Drop(HWND window, UINT, UINT_PTR timer, DWORD)
{
    ::KillTimer(window, timer);
    theEdit->OnBrowse();
}

void Open(HWND window, CRuntimeClass* theme)
{
    CZynVisualManager::SetManagerClass(theme);
    CWnd* page = CWnd::FromHandle(window);
    theEdit = std::make_unique<CZynEdit>();
    theEdit->m_bVisualManagerStyle = TRUE;
    theEdit->Create(WS_CHILD | WS_VISIBLE | WS_BORDER | ES_AUTOHSCROLL, CRect(10, 10, 210, 34), page, 5);
    theEdit->SetFont(CZynCommonTools::GetRegularFont(page));
    theEdit->SetWindowText(u"42 km");
    // The edit gets the class and not an object, so it can create the dialog when needed;
    // ValueDialog has to be DYNCREATE for that.
    theEdit->EnablePopupDialogButton(RUNTIME_CLASS(ValueDialog), DialogId, 0, TRUE);
    ::SetTimer(window, 1, 50, Drop);
}

gallery::Page classic(
    u"DropDialogs", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManager)); }, 480, 240);
gallery::Page xp(
    u"DropDialogsXP", [](HWND window) { Open(window, RUNTIME_CLASS(CZynVisualManagerXP)); }, 480, 240);

}
