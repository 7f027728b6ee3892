/*
 * Lets the grid use a find dialog whose lifetime it doesn't control. The wrapper keeps just the
 * window's handle and looks the dialog up at each call, so one that has closed and deleted itself
 * is simply not found any more. Commands then do nothing, and queries answer with empty texts and
 * the flag for a closed dialog. The same holds until Create has succeeded.
 */
#include "grid/ZynGridFindDialog.h"

#include "core/ZynMessages.h"
#include "dialogs/ZynFindReplaceDialog.h"

namespace
{

using Dialog = CZynFindReplaceDialog;

// The dialog deletes itself when it closes; its owner hears of that.
class FindDialog final : public CZynGridFindDialog
{
public:
    explicit FindDialog(BOOL themed) : m_bThemed(themed) {}
    ~FindDialog() override
    {
        // Destroyed at once, while Close only posts its message and returns before the dialog is
        // gone.
        if (Dialog* dialog = GetDialog())
            dialog->DestroyWindow();
    }

    HWND GetSafeHwnd() override { return GetDialog() ? m_hwnd : nullptr; }
    void Close() override
    {
        if (GetDialog())
            ::PostMessageW(m_hwnd, WM_CLOSE, 0, 0);
    }
    void SetFocus() override
    {
        if (Dialog* dialog = GetDialog())
            dialog->Activate();
    }
    void Redraw() override
    {
        Dialog* dialog = GetDialog();
        if (!dialog)
            return;
        dialog->SendMessage(ZYLM_CHANGEVISUALMANAGER);
        dialog->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
    }
    void KeepClear(const CRect& found) override
    {
        if (Dialog* dialog = GetDialog())
            dialog->KeepClear(found);
    }
    BOOL Create(BOOL findOnly, LPCTSTR findText, LPCTSTR replaceText, DWORD flags, CWnd* parent) override
    {
        auto* dialog = new Dialog;
        dialog->m_bThemed = m_bThemed;
        if (!dialog->Create(findOnly, findText, replaceText, flags, parent))
            return FALSE;
        m_hwnd = dialog->m_hWnd;
        return TRUE;
    }

    BOOL IsTerminating() override { return HasFlag(Dialog::Terminating); }
    CString GetReplaceString() override { return GetDialog() ? GetDialog()->GetReplaceString() : CString(); }
    CString GetFindString() override { return GetDialog() ? GetDialog()->GetFindString() : CString(); }
    // Without a dialog the Terminating flag is returned, so IsTerminating is TRUE both before
    // Create and after closing.
    DWORD GetFlags() override { return GetDialog() ? GetDialog()->GetFlags() : DWORD(Dialog::Terminating); }
    BOOL SearchDown() override { return HasFlag(Dialog::Down); }
    BOOL FindNext() override { return HasFlag(Dialog::FindNext); }
    BOOL MatchCase() override { return HasFlag(Dialog::MatchCase); }
    BOOL MatchWholeWord() override { return HasFlag(Dialog::WholeWord); }
    BOOL ReplaceCurrent() override { return HasFlag(Dialog::Replace); }
    BOOL ReplaceAll() override { return HasFlag(Dialog::ReplaceAll); }
    BOOL IsWrapAround() override { return HasFlag(Dialog::WrapAround); }

private:
    // FromHandlePermanent finds only windows that have a lasting object and makes no temporary
    // ones. The cast gives null if the handle now belongs to a window of another class.
    Dialog* GetDialog() const { return dynamic_cast<Dialog*>(CWnd::FromHandlePermanent(m_hwnd)); }
    BOOL HasFlag(DWORD flag) { return (GetFlags() & flag) != 0; }

    BOOL m_bThemed;
    HWND m_hwnd = nullptr;
};

}

CZynGridFindDialog* CZynGridFindDialog::Make(BOOL themed)
{
    // Nothing here keeps the pointer; deleting it, which also closes the dialog, is up to the
    // caller.
    return new FindDialog(themed);
}
