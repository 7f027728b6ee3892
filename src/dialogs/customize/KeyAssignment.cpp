/*
 * Runs the controls with which a dialog shows and changes the keys of one command. The dialog
 * calls ExchangeKeyControls first, then ShowKeyTables and ShowKeysOf, and passes its WM_COMMAND
 * messages to OnKeyControl. Choosing a table loads it into m_keys; ListKeys then refreshes the
 * list and both buttons that depend on it.
 */
#include "dialogs/customize/KeyAssignment.h"

#include "app/ZynKeyboardManager.h"
#include "core/TranslatedText.h"
#include "core/ZynMessages.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"

// Stores the dialog that the other methods use without a null check.
void CKeyAssignment::ExchangeKeyControls(CDataExchange* dx)
{
    m_pDialog = dx->m_pDlgWnd;
    DDX_Control(dx, IDC_KEY_TABLES, m_wndTables);
    DDX_Control(dx, IDC_CURRENT_KEYS, m_wndCurrentKeys);
    DDX_Control(dx, IDC_NEW_KEY, m_wndNewKey);
}

BOOL CKeyAssignment::OnKeyControl(WPARAM command)
{
    // The low word is the control's id and the high word its notification, so one value identifies
    // both.
    switch (command) {
    case MAKEWPARAM(IDC_KEY_TABLES, CBN_SELCHANGE): OnSelectTable(); break;
    case MAKEWPARAM(IDC_CURRENT_KEYS, LBN_SELCHANGE): OnSelectKey(); break;
    case MAKEWPARAM(IDC_NEW_KEY, EN_UPDATE): OnChangeNewKey(); break;
    case MAKEWPARAM(IDC_KEY_ASSIGN, BN_CLICKED): OnAssign(); break;
    case MAKEWPARAM(IDC_KEY_REMOVE, BN_CLICKED): OnRemove(); break;
    case MAKEWPARAM(IDC_KEY_RESET_ALL, BN_CLICKED): OnResetAll(); break;
    default: return FALSE;
    }
    return TRUE;
}

void CKeyAssignment::ShowKeyTables(BOOL documents)
{
    m_keys.FillOwners(m_wndTables, documents);
    OnSelectTable();
}

// Command 0 empties the list and disables the box for a new key.
void CKeyAssignment::ShowKeysOf(UINT command, const CString& description)
{
    m_nCommand = command;
    m_pDialog->SetDlgItemText(IDC_DESCRIPTION, description);
    m_wndNewKey.EnableWindow(command != 0);
    ListKeys();
}

// Clearing or refilling the list by code sends no LBN_SELCHANGE, so the dependent controls are
// updated here.
void CKeyAssignment::ListKeys()
{
    if (m_nCommand)
        m_keys.ListKeys(m_wndCurrentKeys, m_nCommand);
    else
        m_wndCurrentKeys.ResetContent();
    OnSelectKey();
    OnChangeNewKey();
}

void CKeyAssignment::OnSelectTable()
{
    const int selected = m_wndTables.GetCurSel();
    HICON icon = nullptr;
    if (selected >= 0)
        icon = m_keys.Load(reinterpret_cast<CMultiDocTemplate*>(m_wndTables.GetItemData(selected)));
    m_pDialog->SendDlgItemMessage(IDC_KEY_TABLE_ICON, STM_SETICON, WPARAM(icon));
    ListKeys();
}

void CKeyAssignment::OnSelectKey()
{
    DialogItem(*m_pDialog, IDC_KEY_REMOVE).EnableWindow(m_wndCurrentKeys.GetCurSel() >= 0);
}

void CKeyAssignment::OnChangeNewKey()
{
    const BOOL typed = m_nCommand && m_wndNewKey.IsKeyDefined();
    const ACCEL* entry = typed ? m_keys.Find(m_wndNewKey.GetKey()) : nullptr;
    // A key in use can be assigned only if reassigning is allowed and it belongs to another
    // command.
    const BOOL isFree = !entry || (CZynKeyboardManager::m_bAllowReassignKeys && entry->cmd != m_nCommand);
    CString owner;
    if (typed)
        owner = entry ? GetCommandName(entry->cmd) : LoadTranslatedText(IDS_KEY_UNASSIGNED);
    // Question marks stand for a command whose name is unknown.
    m_pDialog->SetDlgItemText(IDC_KEY_ASSIGNED_TO, typed && owner.IsEmpty() ? CString(u"????") : owner);
    DialogItem(*m_pDialog, IDC_KEY_ASSIGNED_LABEL).ShowWindow(typed ? SW_SHOWNA : SW_HIDE);
    DialogItem(*m_pDialog, IDC_KEY_ASSIGN).EnableWindow(typed && isFree && GetKeyboardManager());
}

void CKeyAssignment::OnAssign()
{
    if (!m_nCommand || !m_wndNewKey.IsKeyDefined())
        return;
    ACCEL key = m_wndNewKey.GetKey();
    key.cmd = WORD(m_nCommand);
    // Kept in a local variable, since the dialog, and this object with it, may be gone after
    // MayAssign.
    const HWND dialog = m_pDialog->m_hWnd;
    if (!MayAssign(key) || !::IsWindow(dialog))
        return;
    const BOOL done = m_keys.Assign(key);
    if (done)
        m_wndNewKey.ResetKey();
    AfterChange(done);
}

void CKeyAssignment::OnRemove()
{
    if (const int selected = m_wndCurrentKeys.GetCurSel(); selected >= 0)
        AfterChange(m_keys.Remove(size_t(m_wndCurrentKeys.GetItemData(selected))));
}

void CKeyAssignment::AfterChange(BOOL done)
{
    // Also needed to renew the item data, which are indexes into the table and shift when a key is
    // removed.
    ListKeys();
    DialogItem(*m_pDialog, IDC_KEY_COMMANDS).SetFocus();
    if (!done)
        AskAboutKeys(LoadTranslatedText(IDS_KEYS_REFUSED), MB_OK | MB_ICONERROR);
}

void CKeyAssignment::OnResetAll()
{
    const HWND dialog = m_pDialog->m_hWnd;
    const int answer = AskAboutKeys(LoadTranslatedText(IDS_RESET_KEYS), MB_YESNO | MB_ICONQUESTION);
    if (answer != IDYES || !::IsWindow(dialog) || !GetKeyboardManager())
        return;
    GetKeyboardManager()->UpdateAccelerators();
    m_pFrame->SendMessage(ZYLTOOLBAR_RESETKEYBAORD);
    // m_keys is a copy, so the table has to be loaded again after the reset.
    OnSelectTable();
}
