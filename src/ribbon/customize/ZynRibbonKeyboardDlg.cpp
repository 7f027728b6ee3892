#include "ribbon/customize/ZynRibbonKeyboardDlg.h"

#include "app/ZynKeyboardManager.h"
#include "core/LibraryText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "dialogs/ZynMessageBox.h"
#include "resources/customize/Ids.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/ElementLoop.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"

BEGIN_MESSAGE_MAP(CZynRibbonKeyboardDlg, CZynDialog)
ON_CONTROL(LBN_SELCHANGE, IDC_RIBBON_SOURCES, &CZynRibbonKeyboardDlg::OnSelectCategory)
ON_CONTROL(LBN_SELCHANGE, IDC_RIBBON_COMMANDS, &CZynRibbonKeyboardDlg::OnSelectCommand)
ON_CONTROL(LBN_SELCHANGE, IDC_RIBBON_CURRENT_KEYS, &CZynRibbonKeyboardDlg::OnSelectKey)
ON_CONTROL(CBN_SELCHANGE, IDC_RIBBON_KEY_TABLES, &CZynRibbonKeyboardDlg::OnSelectTable)
ON_CONTROL(EN_UPDATE, IDC_RIBBON_NEW_KEY, &CZynRibbonKeyboardDlg::OnChangeNewKey)
ON_CONTROL(BN_CLICKED, IDC_RIBBON_ASSIGN, &CZynRibbonKeyboardDlg::OnAssign)
ON_CONTROL(BN_CLICKED, IDC_RIBBON_REMOVE, &CZynRibbonKeyboardDlg::OnRemove)
ON_CONTROL(BN_CLICKED, IDC_RIBBON_RESET_ALL, &CZynRibbonKeyboardDlg::OnResetAll)
END_MESSAGE_MAP()

CZynRibbonKeyboardDlg::CZynRibbonKeyboardDlg(CZynRibbonBar* bar, CWnd* parent)
    : CZynDialog(IDD_RIBBON_KEYS, parent), m_pRibbonBar(bar), m_pFrame(bar->GetTopLevelFrame()), m_keys(m_pFrame),
      m_wndCommands(bar, FALSE)
{
    m_bPreferLibraryResources = TRUE;
    m_wndCommands.m_bKeysOnly = TRUE;
    m_wndCommands.m_bTextOnly = TRUE;
    SetThemedLook(SystemInfo().m_bThemedDialogs, TRUE);
}

void CZynRibbonKeyboardDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_SOURCES, m_wndCategories);
    DDX_Control(dx, IDC_RIBBON_COMMANDS, m_wndCommands);
    DDX_Control(dx, IDC_RIBBON_CURRENT_KEYS, m_wndCurrentKeys);
    DDX_Control(dx, IDC_RIBBON_KEY_TABLES, m_wndTables);
    DDX_Control(dx, IDC_RIBBON_NEW_KEY, m_wndNewKey);
}

BOOL CZynRibbonKeyboardDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    const auto add = [this](CZynRibbonCategory* category, const CString& name) {
        m_wndCategories.SetItemData(m_wndCategories.AddString(name), DWORD_PTR(category));
    };
    if (CZynRibbonCategory* main = m_pRibbonBar->GetMainCategory())
        add(main, main->GetDisplayName());
    for (int i = 0; i < m_pRibbonBar->GetCategoryCount(); ++i) {
        CZynRibbonCategory* category = m_pRibbonBar->GetCategory(i);
        if (category->m_bCustom || category->IsHiddenInAppMode() || category == m_pRibbonBar->GetPrintPreviewCategory())
            continue;
        CString context;
        m_pRibbonBar->GetContextName(category->m_nContextID, context);
        add(category, context.IsEmpty() ? category->GetDisplayName() : context + u" | " + category->GetDisplayName());
    }
    add(nullptr, LoadLibraryText(IDS_ALL_COMMANDS));
    m_wndCategories.SetCurSel(0);
    m_keys.FillOwners(m_wndTables, m_bDocuments);
    OnSelectTable();
    OnSelectCategory();
    return TRUE;
}

void CZynRibbonKeyboardDlg::OnSelectTable()
{
    const int selected = m_wndTables.GetCurSel();
    HICON icon = nullptr;
    if (selected >= 0)
        icon = m_keys.Load(reinterpret_cast<CMultiDocTemplate*>(m_wndTables.GetItemData(selected)));
    SendDlgItemMessage(IDC_RIBBON_KEYS_ICON, STM_SETICON, WPARAM(icon));
    OnSelectCommand();
}

void CZynRibbonKeyboardDlg::OnSelectCategory()
{
    const int selected = m_wndCategories.GetCurSel();
    if (selected < 0)
        return;
    if (auto* category = reinterpret_cast<CZynRibbonCategory*>(m_wndCategories.GetItemData(selected))) {
        m_wndCommands.FillFromCategory(category, TRUE);
    } else {
        CZynRibbonElementArray elements;
        m_pRibbonBar->CollectElements(elements, TRUE);
        m_wndCommands.FillFromElements(elements, TRUE, TRUE, TRUE);
    }
    OnSelectCommand();
}

void CZynRibbonKeyboardDlg::OnSelectCommand()
{
    CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    CString description;
    if (command) {
        m_pFrame->GetMessageString(command->GetID(), description);
        if (description.IsEmpty()) {
            description = command->GetDescription();
            command->ReplaceShortcutText(description, TRUE);
        }
        m_keys.ListKeys(m_wndCurrentKeys, command->GetID());
    } else {
        m_wndCurrentKeys.ResetContent();
    }
    SetDlgItemText(IDC_RIBBON_DESCRIPTION, description);
    m_wndNewKey.EnableWindow(command != nullptr);
    OnSelectKey();
    OnChangeNewKey();
}

void CZynRibbonKeyboardDlg::OnSelectKey()
{
    GetDlgItem(IDC_RIBBON_REMOVE)->EnableWindow(m_wndCurrentKeys.GetCurSel() >= 0);
}

CString CZynRibbonKeyboardDlg::GetCommandName(UINT id) const
{
    CString name;
    if (CZynBaseRibbonElement* element = m_pRibbonBar->FindByID(id, FALSE, TRUE)) {
        name = element->GetText();
        if (name.IsEmpty()) {
            element->UpdateTooltipInfo();
            name = element->GetToolTipText();
        }
        CZynCommonTools::RemoveAmpersands(name);
    } else {
        name = CZynCommonTools::LoadTooltipText(id);
    }
    return name.IsEmpty() ? CString(u"????") : name;
}

void CZynRibbonKeyboardDlg::OnChangeNewKey()
{
    const BOOL typed = m_wndNewKey.IsKeyDefined();
    const CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    const ACCEL* entry = typed ? m_keys.Find(m_wndNewKey.GetKey()) : nullptr;
    const BOOL isFree =
        !entry || (CZynKeyboardManager::m_bAllowReassignKeys && command && entry->cmd != command->GetID());
    SetDlgItemText(IDC_RIBBON_ASSIGNED_TO, !typed   ? CString()
                                           : !entry ? LoadLibraryText(IDS_KEY_UNASSIGNED)
                                                    : GetCommandName(entry->cmd));
    GetDlgItem(IDC_RIBBON_ASSIGNED_LABEL)->ShowWindow(typed ? SW_SHOWNA : SW_HIDE);
    GetDlgItem(IDC_RIBBON_ASSIGN)->EnableWindow(typed && command && isFree);
}

void CZynRibbonKeyboardDlg::OnAssign()
{
    const CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    if (!command || !m_wndNewKey.IsKeyDefined())
        return;
    ACCEL key = m_wndNewKey.GetKey();
    key.cmd = WORD(command->GetID());
    const HWND window = m_hWnd;
    CFrameWnd* frame = m_pRibbonBar->GetParentFrame();
    if (frame && frame->SendMessage(ZYLM_ON_BEFORE_ASSIGN_RIBBON_KEY, 0, LPARAM(&key)))
        return;
    if (!::IsWindow(window))
        return;
    const BOOL done = m_keys.Assign(key);
    if (done)
        m_wndNewKey.ResetKey();
    AfterChange(done);
}

void CZynRibbonKeyboardDlg::OnRemove()
{
    if (const int selected = m_wndCurrentKeys.GetCurSel(); selected >= 0)
        AfterChange(m_keys.Remove(size_t(m_wndCurrentKeys.GetItemData(selected))));
}

void CZynRibbonKeyboardDlg::AfterChange(BOOL done)
{
    OnSelectCommand();
    m_wndCommands.SetFocus();
    if (!done)
        Ask(IDS_RIBBON_KEYS_REFUSED, MB_OK | MB_ICONERROR);
}

int CZynRibbonKeyboardDlg::Ask(UINT text, UINT style)
{
    CString title;
    GetWindowText(title);
    const CString question = LoadLibraryText(text);
    return m_Support.IsThemedLook() ? ShowMessageBox(m_hWnd, question, title, style)
                                    : MessageBox(question, title, style);
}

void CZynRibbonKeyboardDlg::OnResetAll()
{
    const HWND window = m_hWnd;
    if (Ask(IDS_RESET_KEYS, MB_YESNO | MB_ICONQUESTION) != IDYES || !::IsWindow(window) || !GetKeyboardManager())
        return;
    GetKeyboardManager()->UpdateAccelerators();
    m_pFrame->SendMessage(ZYLTOOLBAR_RESETKEYBAORD);
    OnSelectTable();
}
