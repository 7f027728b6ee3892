#include "dialogs/customize/ZynKeyboardPage.h"

#include <algorithm>

#include "bars/toolbars/ZynToolbarButton.h"
#include "core/ZynCommonTools.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynKeyboardPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynKeyboardPage, CZynPropertyPage)
ON_CBN_SELCHANGE(IDC_CATEGORIES, &CZynKeyboardPage::OnSelectCategory)
ON_LBN_SELCHANGE(IDC_KEY_COMMANDS, &CZynKeyboardPage::OnSelectCommand)
END_MESSAGE_MAP()

CZynKeyboardPage::CZynKeyboardPage(CFrameWnd* frame, BOOL autoSetFromMenus)
    : CCustomizePageBase(IDD_CUSTOMIZE_KEYBOARD), CKeyAssignment(frame), m_bAutoSetFromMenus(autoSetFromMenus)
{
}

void CZynKeyboardPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    ExchangeKeyControls(dx);
    DDX_Control(dx, IDC_CATEGORIES, m_wndCategories);
    DDX_Control(dx, IDC_KEY_COMMANDS, m_wndCommands);
}

BOOL CZynKeyboardPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return OnKeyControl(wParam) || CCustomizePageBase::OnCommand(wParam, lParam);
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

    ShowKeyTables(m_bAutoSetFromMenus);
    OnSelectCategory();
    return TRUE;
}

void CZynKeyboardPage::OnSelectCategory()
{
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    const int selected = m_wndCategories.GetCurSel();
    m_wndCommands.ResetContent();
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
    const UINT command =
        selected < 0 ? 0 : reinterpret_cast<const CZynToolbarButton*>(m_wndCommands.GetItemData(selected))->m_nID;
    ShowKeysOf(command, GetCommandDescription(command));
}

CString CZynKeyboardPage::GetCommandName(UINT id) const
{
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    const LPCTSTR name = sheet ? sheet->GetCommandName(id) : nullptr;
    return name ? CString(name) : CZynCommonTools::LoadTooltipText(id);
}

BOOL CZynKeyboardPage::MayAssign(ACCEL& key)
{
    CZynToolbarCustomize* sheet = GetCustomizeSheet();
    return sheet && sheet->OnAssignKey(&key);
}
