// What the system and the class library open by themselves wears the theme as soon as there is one: message boxes and
// the dialogs for files, colours and printers.

#include "core/ZynDialogHost.h"
#include "core/ZynSystemInfo.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynDialogSupport.h"
#include "dialogs/ZynMessageBox.h"
#include "platform/mfc/SystemDialogs.h"
#include "platform/user/MessageBoxLook.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Both are asked anew for each box and dialog, so a theme that is set later counts from then on.
bool IsThemeWorn()
{
    return CZynVisualManager::GetManagerClass() && AfxGetThread();
}

// An empty result means that no themed box was shown; a number is the answer that the box gave.
std::optional<int> ShowInTheme(HWND owner, LPCWSTR text, LPCWSTR caption, UINT type)
{
    if (!IsThemeWorn())
        return std::nullopt;
    CZynValueScope asCalled(CZynMessageBox::NoDefaultIcon, TRUE);
    return ShowMessageBox(owner, text, caption, type);
}

// Stands between such a dialog and its messages; the library's own dialogs have it built in. Ends with the window.
class ThemedDialog : public CZynDialogHost
{
public:
    // The window procedure is swapped by the last member's initialiser, when m_support is already
    // built. The property has to follow at once, since Procedure finds its object through it from
    // the first message on.
    explicit ThemedDialog(CDialog& dialog)
        : m_dialog(dialog), m_support(&dialog),
          m_next(WNDPROC(::SetWindowLongPtrW(dialog.m_hWnd, GWLP_WNDPROC, LONG_PTR(&Procedure))))
    {
        ::SetPropW(dialog.m_hWnd, Property, static_cast<CZynDialogHost*>(this));
        // Comes after the property is set, so that messages which these steps cause already reach
        // this object.
        m_support.OnCreate();
        m_support.SetThemedLook(TRUE, TRUE);
        m_support.FinishInit();
    }

    CZynDialogSupport* GetDialogSupport() override { return &m_support; }
    CFont* GetHostFont(int kind, const CString& face) override { return m_support.GetDerivedFont(kind, face); }
    BOOL GetLookOption() override { return TRUE; }
    BOOL GetFrameOption() override { return SystemInfo().m_bDialogsKeepSystemBorders; }

private:
    static LRESULT CALLBACK Procedure(HWND window, UINT message, WPARAM wParam, LPARAM lParam)
    {
        // The property was stored as a CZynDialogHost pointer, so the untyped handle goes back to
        // that type first and only then down to the derived class.
        auto* own = static_cast<ThemedDialog*>(static_cast<CZynDialogHost*>(::GetPropW(window, Property)));
        if (message != WM_NCDESTROY)
            return own->Handle(message, wParam, lParam);
        // Copied out because the object is gone by the time the last message is passed on.
        const WNDPROC next = own->m_next;
        ::RemovePropW(window, Property);
        ::SetWindowLongPtrW(window, GWLP_WNDPROC, LONG_PTR(next));
        delete own;
        return ::CallWindowProcW(next, window, message, wParam, lParam);
    }

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam)
    {
        return m_support.Handle(message, wParam, lParam, [this](UINT message, WPARAM wParam, LPARAM lParam) -> LRESULT {
            // TRUE tells the system that the background is done, so the dialog's own procedure
            // doesn't paint over it.
            if (message == WM_ERASEBKGND) {
                Erase(*CDC::FromHandle(HDC(wParam)));
                return TRUE;
            }
            // Buttons are asked for as statics too. Without a brush the message goes on to the
            // dialog's own procedure.
            if (message == WM_CTLCOLORSTATIC || message == WM_CTLCOLORBTN)
                if (HBRUSH brush = m_support.OnCtlColor(CDC::FromHandle(HDC(wParam)), CWnd::FromHandle(HWND(lParam)),
                                                        CTLCOLOR_STATIC))
                    return LRESULT(brush);
            if (message == WM_SIZE) // it grows with the desktop's scale
                m_support.OnSized();
            return ::CallWindowProcW(m_next, m_dialog.m_hWnd, message, wParam, lParam);
        });
    }

    void Erase(CDC& dc)
    {
        CRect client;
        m_dialog.GetClientRect(client);
        CZynVisualManager* theme = CZynVisualManager::GetInstance();
        // The theme may paint the background itself; a plain brush fills in when it declines.
        // Group boxes come last, or the background would cover them.
        if (!theme->FillDialogBackground(&dc, &m_dialog, client))
            ::FillRect(dc.m_hDC, client, theme->GetDialogBackBrush(&m_dialog));
        m_support.DrawGroupBoxes(&dc);
    }

    CDialog& m_dialog;
    CZynDialogSupport m_support;
    WNDPROC m_next;
};

// Needs a dialog whose window exists. Nobody keeps the pointer: the object deletes itself in
// Procedure on WM_NCDESTROY.
void WearTheme(CDialog& dialog)
{
    if (IsThemeWorn())
        new ThemedDialog(dialog);
}

// Initialising this constant at program start is what puts both hooks in place; its value has no
// other use.
const bool isInstalled = (platform::SetMessageBoxLook(ShowInTheme), platform::systemDialogLook = WearTheme, true);

}
