/*
 * Hosts the control of one toolbar button in a small task dialog and hands the value back on OK.
 * Button and dialog point at each other from the constructor on; the destructor undoes this,
 * unless OnButtonGone has cut the link first. The button tells the size, creates the control and
 * takes its value, after which the command is posted to the bar's owner.
 */
#include "bars/toolbars/ZynToolbarButtonContentDlg.h"

#include <algorithm>
#include <utility>

#include "bars/toolbars/ZynToolbarButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "core/ZynClassTests.h"
#include "core/ZynValueScope.h"

namespace
{

// As if it had been chosen on the toolbar. A slider has told it already.
void TellChoice(const CZynToolbarButton& button)
{
    CWnd* bar = button.m_pWndParent;
    if (!AfxGetSafeHwnd(bar) || IsOfClass(&button, "CZynToolbarSlider"))
        return;
    const auto* list = dynamic_cast<const CZynToolbarComboBoxButton*>(&button);
    // The high word is CBN_SELENDOK only for a combo box with a selected item. Typed text that
    // selects nothing, or another kind of control, gives 0, like a menu command.
    const int code = list && list->GetCurSel() >= 0 ? CBN_SELENDOK : 0;
    CWnd* target = bar->GetOwner() ? bar->GetOwner() : bar->GetParent();
    target->PostMessage(WM_COMMAND, MAKEWPARAM(button.m_nID, code), LPARAM(button.GetHwnd()));
}

}

CZynToolbarButtonContentDlg::CZynToolbarButtonContentDlg(CZynToolbarButton& button, LPCTSTR prompt, LPCTSTR title)
    : CZynTaskDialog(prompt, nullptr, title,
                     button.m_bContentCanCancel ? TDCBF_OK_BUTTON | TDCBF_CANCEL_BUTTON : TDCBF_OK_BUTTON, 0, nullptr,
                     CWnd::GetActiveWindow()),
      m_pButton(&button)
{
    SetContentWidth(210);
    button.m_pContentDlg = this;
}

CZynToolbarButtonContentDlg::~CZynToolbarButtonContentDlg()
{
    if (!m_pButton)
        return;
    m_pButton->m_pContentDlg = nullptr;
    m_pButton->OnContentDialogClosed();
}

void CZynToolbarButtonContentDlg::OnButtonGone()
{
    // Cleared before the control goes, so that neither the destructor nor a late OK reaches for
    // the button.
    m_pButton = nullptr;
    if (CWnd* control = std::exchange(m_pControl, nullptr))
        control->DestroyWindow(); // it asks the button
    if (m_hWnd)
        EndDialog(IDCANCEL);
}

BOOL CZynToolbarButtonContentDlg::OnInitDialog()
{
    CZynTaskDialog::OnInitDialog();
    if (m_pControl)
        m_pControl->SetFocus();
    // FALSE keeps the focus just set; TRUE would let the dialog manager move it.
    return FALSE;
}

BOOL CZynToolbarButtonContentDlg::GetCustomControlSize(CSize& size, int availableWidth)
{
    if (!m_pButton)
        return FALSE;
    size = m_pButton->GetContentSize();
    // Only the width is cut: 300 x 22 with 210 available becomes 210 x 22.
    size.cx = std::min<int>(size.cx, availableWidth);
    return size.cx > 0 && size.cy > 0;
}

CWnd* CZynToolbarButtonContentDlg::CreateCustomControl(const CRect& rect)
{
    // Stays set until the method returns, thus also during OnContentControlCreated.
    const CZynValueScope creating(m_pButton->m_bCreatingContent, TRUE);
    m_pControl = m_pButton->CreateContentControl(this, rect);
    if (!m_pControl)
        return nullptr;
    m_pControl->SetFont(GetFont());
    m_pButton->OnContentControlCreated();
    return m_pControl;
}

// The control's own messages would reach the program as if the toolbar had sent them.
BOOL CZynToolbarButtonContentDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const int code = HIWORD(wParam);
    if (m_pControl && HWND(lParam) == m_pControl->m_hWnd && code != EN_CHANGE && code != EN_UPDATE) {
        ReflectLastMsg(m_pControl->m_hWnd);
        return TRUE;
    }
    return CZynTaskDialog::OnCommand(wParam, lParam);
}

BOOL CZynToolbarButtonContentDlg::OnButtonClicked(int id)
{
    if (id != IDOK || !m_pButton || !m_pControl)
        return FALSE;
    if (!m_pButton->ApplyContentResult(m_pControl))
        return TRUE;
    // Applying the value may run code that removes the button, so the pointer is tested again.
    if (m_pButton)
        TellChoice(*m_pButton);
    return FALSE;
}
