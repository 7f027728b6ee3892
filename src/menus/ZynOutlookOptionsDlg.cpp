#include "menus/ZynOutlookOptionsDlg.h"

#include "core/ZynCommonTools.h"
#include "menus/ZynOutlookWnd.h"
#include "resources/menus/Ids.h"

BEGIN_MESSAGE_MAP(CZynOutlookOptionsDlg, CZynDialog)
ON_COMMAND(IDC_NAVIGATION_PAGE_UP, &CZynOutlookOptionsDlg::OnMoveUp)
ON_COMMAND(IDC_NAVIGATION_PAGE_DOWN, &CZynOutlookOptionsDlg::OnMoveDown)
ON_COMMAND(IDC_NAVIGATION_RESET, &CZynOutlookOptionsDlg::OnReset)
ON_LBN_SELCHANGE(IDC_NAVIGATION_PAGES, &CZynOutlookOptionsDlg::OnSelChange)
ON_LBN_DBLCLK(IDC_NAVIGATION_PAGES, &CZynOutlookOptionsDlg::OnDblClk)
ON_CONTROL(CLBN_CHKCHANGE, IDC_NAVIGATION_PAGES, &CZynOutlookOptionsDlg::OnCheckChange)
END_MESSAGE_MAP()

CZynOutlookOptionsDlg::CZynOutlookOptionsDlg(CZynOutlookWnd& owner, std::vector<int> defaultOrder)
    : CZynDialog(IDD_NAVIGATION_PANE_OPTIONS, &owner), m_owner(owner), m_defaultOrder(std::move(defaultOrder))
{
    m_bPreferLibraryResources = TRUE;
    SetThemedLook(TRUE, TRUE);
    CList<int, int> translated;
    translated.AddTail(IDC_NAVIGATION_PAGES); // by their pane
    GetDialogSupport()->EnableTranslation(TRUE, &translated);
}

void CZynOutlookOptionsDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    DDX_Control(dx, IDC_NAVIGATION_PAGES, m_wndList);
}

BOOL CZynOutlookOptionsDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    for (int i = 0; i < m_owner.GetTabsNum(); i++)
        AddPage(i, m_owner.IsTabVisible(i));
    m_wndList.SetCurSel(0);
    if (m_defaultOrder.empty()) {
        CWnd* reset = GetDlgItem(IDC_NAVIGATION_RESET);
        reset->EnableWindow(FALSE);
        reset->ShowWindow(SW_HIDE);
    }
    UpdateButtons();
    return TRUE;
}

void CZynOutlookOptionsDlg::AddPage(int tab, BOOL checked)
{
    CString label = m_owner.GetPageLabel(tab);
    CZynCommonTools::RemoveAmpersands(label);
    const int item = m_wndList.AddString(label);
    m_wndList.SetItemData(item, DWORD_PTR(m_owner.GetTab(tab)->m_nTabId));
    m_wndList.SetCheck(item, checked ? BST_CHECKED : BST_UNCHECKED);
}

// --- What the user does

void CZynOutlookOptionsDlg::Move(int step)
{
    const int item = m_wndList.GetCurSel();
    if (item < 0 || item + step < 0 || item + step >= m_wndList.GetCount())
        return;
    CString text;
    m_wndList.GetText(item, text);
    const DWORD_PTR data = m_wndList.GetItemData(item);
    const int check = m_wndList.GetCheck(item);
    m_wndList.DeleteString(UINT(item));
    m_wndList.InsertString(item + step, text);
    m_wndList.SetItemData(item + step, data);
    m_wndList.SetCheck(item + step, check);
    m_wndList.SetCurSel(item + step);
    UpdateButtons();
}

void CZynOutlookOptionsDlg::OnReset()
{
    m_wndList.ResetContent();
    for (int id : m_defaultOrder) {
        const int tab = m_owner.GetTabByID(id);
        if (tab != -1)
            AddPage(tab, TRUE);
    }
    m_wndList.SetCurSel(0);
    UpdateButtons();
}

void CZynOutlookOptionsDlg::OnDblClk()
{
    const int item = m_wndList.GetCurSel();
    if (item < 0)
        return;
    m_wndList.SetCheck(item, m_wndList.GetCheck(item) ? BST_UNCHECKED : BST_CHECKED);
    UpdateButtons();
}

void CZynOutlookOptionsDlg::Enable(int id, BOOL enable)
{
    CWnd* button = GetDlgItem(id);
    if (!enable && ::GetFocus() == button->m_hWnd)
        m_wndList.SetFocus();
    button->EnableWindow(enable);
}

void CZynOutlookOptionsDlg::UpdateButtons()
{
    const int item = m_wndList.GetCurSel();
    Enable(IDC_NAVIGATION_PAGE_UP, item > 0);
    Enable(IDC_NAVIGATION_PAGE_DOWN, item >= 0 && item < m_wndList.GetCount() - 1);
    Enable(IDOK, m_wndList.GetCheckCount() > 0); // a pane without pages would be of no use
}

void CZynOutlookOptionsDlg::OnOK()
{
    m_pages.clear();
    for (int i = 0; i < m_wndList.GetCount(); i++)
        m_pages.emplace_back(int(m_wndList.GetItemData(i)), m_wndList.GetCheck(i) != BST_UNCHECKED);
    CZynDialog::OnOK();
}
