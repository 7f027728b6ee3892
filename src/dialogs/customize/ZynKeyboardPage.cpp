#include "dialogs/customize/ZynKeyboardPage.h"

#include <algorithm>

#include "app/ZynKeyboardManager.h"
#include "bars/toolbars/ZynToolbarButton.h"
#include "core/LibraryText.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynKeyboardPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynKeyboardPage, CZynPropertyPage)
ON_CONTROL(CBN_SELCHANGE, IDC_CATEGORIES, &CZynKeyboardPage::OnSelectCategory)
ON_CONTROL(LBN_SELCHANGE, IDC_KEY_COMMANDS, &CZynKeyboardPage::OnSelectCommand)
ON_CONTROL(CBN_SELCHANGE, IDC_KEY_TABLES, &CZynKeyboardPage::OnSelectTable)
ON_CONTROL(LBN_SELCHANGE, IDC_CURRENT_KEYS, &CZynKeyboardPage::OnSelectKey)
ON_CONTROL(EN_UPDATE, IDC_NEW_KEY, &CZynKeyboardPage::OnChangeNewKey)
ON_CONTROL(BN_CLICKED, IDC_KEY_ASSIGN, &CZynKeyboardPage::OnAssign)
ON_CONTROL(BN_CLICKED, IDC_KEY_REMOVE, &CZynKeyboardPage::OnRemove)
ON_CONTROL(BN_CLICKED, IDC_KEY_RESET_ALL, &CZynKeyboardPage::OnResetAll)
END_MESSAGE_MAP()

CZynKeyboardPage::CZynKeyboardPage(CFrameWnd* frame, BOOL autoSetFromMenus)
    : CCustomizePageBase(IDD_CUSTOMIZE_KEYBOARD), m_pFrame(frame), m_bAutoSetFromMenus(autoSetFromMenus), m_keys(frame)
{
}

void CZynKeyboardPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_CATEGORIES, m_wndCategories);
    DDX_Control(dx, IDC_KEY_COMMANDS, m_wndCommands);
    DDX_Control(dx, IDC_KEY_TABLES, m_wndTables);
    DDX_Control(dx, IDC_CURRENT_KEYS, m_wndCurrentKeys);
    DDX_Control(dx, IDC_NEW_KEY, m_wndNewKey);
    DDX_Text(dx, IDC_DESCRIPTION, m_strDescription);
    DDX_Text(dx, IDC_KEY_ASSIGNED_TO, m_strAssignedTo);
}

BOOL CZynKeyboardPage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    const CPoint halfWide(50, 100), halfAcross(50, 0);
    Anchor({IDC_CATEGORIES}, Layout::None, Layout::Horizontal, CPoint(0, 0), halfWide);
    Anchor({IDC_KEY_COMMANDS}, Layout::None, Layout::Both, CPoint(0, 0), halfWide);
    Anchor({IDC_CURRENT_KEYS}, Layout::Horizontal, Layout::Both, halfAcross, halfWide);
    Anchor({IDC_DESCRIPTION}, Layout::Vertical, Layout::Horizontal, halfWide, halfWide);
    Anchor({IDC_KEY_TABLES}, Layout::Horizontal, Layout::Horizontal, halfAcross, halfWide);
    Anchor({IDC_KEY_ASSIGN, IDC_KEY_REMOVE, IDC_KEY_RESET_ALL, IDC_KEY_TABLE_ICON}, Layout::Horizontal, Layout::None);
    Anchor({IDC_LABEL_4, IDC_NEW_KEY, IDC_KEY_ASSIGNED_LABEL, IDC_KEY_ASSIGNED_TO}, Layout::Both, Layout::Horizontal,
           halfWide, halfWide);
    Anchor({IDC_LABEL_1, IDC_LABEL_3}, Layout::Horizontal, Layout::None, halfWide);
    Anchor({IDC_LABEL_2}, Layout::Vertical, Layout::None);

    if (const CZynToolbarCustomize* sheet = GetCustomizeSheet())
        sheet->FillCategoriesComboBox(m_wndCategories, FALSE);
    m_wndCategories.SetCurSel(0);

    m_keys.FillOwners(m_wndTables, m_bAutoSetFromMenus);
    OnSelectTable();
    OnSelectCategory();
    return TRUE;
}

void CZynKeyboardPage::OnSelectTable()
{
    const int selected = m_wndTables.GetCurSel();
    HICON icon = nullptr;
    if (selected >= 0)
        icon = m_keys.Load(reinterpret_cast<CMultiDocTemplate*>(m_wndTables.GetItemData(selected)));
    SendDlgItemMessage(IDC_KEY_TABLE_ICON, STM_SETICON, WPARAM(icon));
    OnSelectCommand();
}

void CZynKeyboardPage::OnSelectCategory()
{
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    const int selected = m_wndCategories.GetCurSel();
    m_wndCommands.ResetContent();
    m_wndCurrentKeys.ResetContent();
    if (!sheet || selected < 0)
        return;
    const auto& category = *reinterpret_cast<CCommandCatalogue::Category*>(m_wndCategories.GetItemData(selected));
    CClientDC dc(&m_wndCommands);
    CFont* old = dc.SelectObject(m_wndCommands.GetFont());
    int width = 0;
    for (const auto& button : category.buttons) {
        if (!button->HasCommand())
            continue;
        const CString name = sheet->GetCatalogue().GetButtonName(category, *button);
        m_wndCommands.SetItemData(m_wndCommands.AddString(name), DWORD_PTR(button.get()));
        width = std::max(width, int(dc.GetTextExtent(name).cx));
    }
    dc.SelectObject(old);
    m_wndCommands.SetHorizontalExtent(width + CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXHSCROLL));
    m_wndCommands.SetCurSel(0);
    OnSelectCommand();
}

void CZynKeyboardPage::OnSelectCommand()
{
    const int selected = m_wndCommands.GetCurSel();
    m_pSelected =
        selected < 0 ? nullptr : reinterpret_cast<const CZynToolbarButton*>(m_wndCommands.GetItemData(selected));
    m_strDescription = m_pSelected ? GetCommandDescription(m_pSelected->m_nID) : CString();
    if (m_pSelected)
        m_keys.ListKeys(m_wndCurrentKeys, m_pSelected->m_nID);
    else
        m_wndCurrentKeys.ResetContent();
    m_wndNewKey.EnableWindow(m_pSelected != nullptr);
    UpdateData(FALSE);
    OnSelectKey();
    OnChangeNewKey();
}

void CZynKeyboardPage::OnSelectKey()
{
    GetDlgItem(IDC_KEY_REMOVE)->EnableWindow(m_wndCurrentKeys.GetCurSel() >= 0);
}

void CZynKeyboardPage::OnChangeNewKey()
{
    const BOOL isDefined = m_wndNewKey.IsKeyDefined();
    BOOL canAssign = FALSE;
    m_strAssignedTo.Empty();
    if (isDefined && m_pSelected) {
        if (const ACCEL* entry = m_keys.Find(m_wndNewKey.GetKey())) {
            const CZynToolbarCustomize* sheet = GetCustomizeSheet();
            const LPCTSTR name = sheet ? sheet->GetCommandName(entry->cmd) : nullptr;
            m_strAssignedTo = name ? CString(name) : CZynCommonTools::LoadTooltipText(entry->cmd);
            if (m_strAssignedTo.IsEmpty())
                m_strAssignedTo = u"????";
            canAssign =
                GetKeyboardManager() && CZynKeyboardManager::m_bAllowReassignKeys && entry->cmd != m_pSelected->m_nID;
        } else {
            m_strAssignedTo = LoadLibraryText(IDS_KEY_UNASSIGNED);
            canAssign = TRUE;
        }
    }
    GetDlgItem(IDC_KEY_ASSIGNED_LABEL)->ShowWindow(isDefined ? SW_SHOWNA : SW_HIDE);
    GetDlgItem(IDC_KEY_ASSIGN)->EnableWindow(canAssign);
    SetDlgItemText(IDC_KEY_ASSIGNED_TO, m_strAssignedTo);
}

void CZynKeyboardPage::OnAssign()
{
    CZynToolbarCustomize* sheet = GetCustomizeSheet();
    ACCEL key = m_wndNewKey.GetKey();
    if (!sheet || !m_pSelected || !m_wndNewKey.IsKeyDefined())
        return;
    key.cmd = WORD(m_pSelected->m_nID);
    if (!sheet->OnAssignKey(&key))
        return;
    if (m_keys.Assign(key))
        m_wndNewKey.ResetKey();
    OnSelectCommand();
    m_wndCommands.SetFocus();
}

void CZynKeyboardPage::OnRemove()
{
    const int selected = m_wndCurrentKeys.GetCurSel();
    if (selected < 0)
        return;
    m_keys.Remove(size_t(m_wndCurrentKeys.GetItemData(selected)));
    OnSelectCommand();
    m_wndCommands.SetFocus();
}

void CZynKeyboardPage::OnResetAll()
{
    const CString question = LoadLibraryText(IDS_RESET_KEYS);
    const HWND window = m_hWnd;
    if (!Ask(question) || !::IsWindow(window) || !GetKeyboardManager())
        return;
    GetKeyboardManager()->UpdateAccelerators();
    m_pFrame->SendMessage(ZYLTOOLBAR_RESETKEYBAORD);
    OnSelectTable();
}
