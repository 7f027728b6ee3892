/*
 * Lists the program's views and lets users choose the command that a double click runs in each.
 * The mouse manager holds the assignments, and a choice is written to it at once, so the page has
 * nothing to apply when it closes. Selecting a view drives the rest: OnChangeView asks the manager
 * for the view's command, sets the two radio buttons and selects the command in the list. Both
 * lists carry ids as item data, of views in one and of commands in the other.
 */
#include "dialogs/customize/ZynMousePage.h"

#include <algorithm>

#include "app/ZynMouseManager.h"
#include "core/ZynCommonTools.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynMousePage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynMousePage, CZynPropertyPage)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_VIEWS, &CZynMousePage::OnChangeView)
ON_BN_CLICKED(IDC_NO_DOUBLE_CLICK, &CZynMousePage::OnNoDoubleClick)
ON_BN_CLICKED(IDC_DOUBLE_CLICK, &CZynMousePage::OnDoubleClick)
ON_LBN_SELCHANGE(IDC_MOUSE_COMMANDS, &CZynMousePage::OnSelectCommand)
END_MESSAGE_MAP()

CZynMousePage::CZynMousePage() : CCustomizePageBase(IDD_CUSTOMIZE_MOUSE) {}

void CZynMousePage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_VIEWS, m_wndViews);
    DDX_Control(dx, IDC_MOUSE_COMMANDS, m_wndCommands);
    DDX_Text(dx, IDC_DESCRIPTION, m_strDescription);
}

BOOL CZynMousePage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    // The two lists share added width: the views take one half, the commands move by that half and
    // take the other, so the gap between them stays.
    const CPoint half(50, 0), halfWide(50, 100);
    Anchor({IDC_VIEWS}, Layout::None, Layout::Both, CPoint(0, 0), halfWide);
    Anchor({IDC_MOUSE_COMMANDS, IDC_LABEL_1}, Layout::Horizontal, Layout::Both, half, halfWide);
    Anchor({IDC_NO_DOUBLE_CLICK, IDC_DOUBLE_CLICK}, Layout::Horizontal, Layout::None, half);
    Anchor({IDC_DESCRIPTION}, Layout::Both, Layout::Horizontal, halfWide, half);
    // Comes before AddViews, which selects the first view and so can enable the commands; done
    // afterwards it would switch them off again.
    EnableCommands(FALSE);
    if (const CZynToolbarCustomize* sheet = GetCustomizeSheet())
        sheet->FillCommandsList(m_wndCommands);
    // Comes after the command list is filled, because OnChangeView searches that list as soon as
    // the first view is selected.
    AddViews();
    return TRUE;
}

void CZynMousePage::AddViews()
{
    const CZynMouseManager* manager = GetMouseManager();
    if (!manager)
        return;
    m_wndViews.SetExtendedStyle(LVS_EX_DOUBLEBUFFER | LVS_EX_FULLROWSELECT);
    CStringList list;
    manager->GetViewNames(list);
    std::vector<CString> names;
    for (POSITION pos = list.GetHeadPosition(); pos;)
        names.push_back(list.GetNext(pos));
    // Compare heeds case, so "Zoom" comes before "chart".
    std::ranges::sort(names, [](const CString& a, const CString& b) { return a.Compare(b) < 0; });

    const CSize size(CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXSMICON),
                     CZynCommonTools::GetSystemMetricsForWindow(this, SM_CYSMICON));
    // The image list is made only if at least one view has an icon, so a list without icons
    // reserves no room for them.
    const BOOL hasIcons = std::ranges::any_of(
        names, [&](const CString& name) { return manager->GetViewIconId(manager->GetViewIdByName(name)) != 0; });
    if (hasIcons) {
        m_Images.Create(size.cx, size.cy, ILC_COLOR32 | ILC_MASK | ILC_MIRROR, int(names.size()), 1);
        m_wndViews.SetImageList(&m_Images, LVSIL_SMALL);
    }
    CRect client;
    m_wndViews.GetClientRect(client);
    m_wndViews.InsertColumn(0, u"", LVCFMT_LEFT, client.Width() - 1);
    int width = 0;
    for (const CString& name : names) {
        const int view = manager->GetViewIdByName(name);
        // Stays -1, which means no image, if the view has no icon or the icon can't be loaded. A
        // shared icon belongs to the system and must not be destroyed here; the image list keeps
        // its own copy.
        int image = -1;
        if (const UINT icon = manager->GetViewIconId(view))
            if (HICON handle = HICON(::LoadImageW(AfxFindResourceHandle(MAKEINTRESOURCEW(icon), RT_GROUP_ICON),
                                                  MAKEINTRESOURCEW(icon), IMAGE_ICON, size.cx, size.cy, LR_SHARED)))
                image = m_Images.Add(handle);
        const int item = m_wndViews.InsertItem(m_wndViews.GetItemCount(), name, image);
        m_wndViews.SetItemData(item, DWORD_PTR(view));
        width = std::max(width, m_wndViews.GetStringWidth(name));
    }
    // The column fits the widest name but doesn't get narrower than the list. A name of 150 pixels
    // and an icon of 16 need 176; in a client area of 200 the column is 199 wide.
    m_wndViews.SetColumnWidth(0, std::max(width + int(size.cx) + 10, client.Width() - 1));
    if (!names.empty()) {
        constexpr UINT state = LVIS_SELECTED | LVIS_FOCUSED;
        // The list reports this change as LVN_ITEMCHANGED, and OnChangeView then shows the first
        // view's command.
        m_wndViews.SetItemState(0, state, state);
        m_wndViews.EnsureVisible(0, FALSE);
    }
}

int CZynMousePage::GetSelectedView()
{
    const int item = m_wndViews.GetNextItem(-1, LVNI_SELECTED);
    return item < 0 ? -1 : int(m_wndViews.GetItemData(item));
}

// Sets the radio buttons, the list and the description together. UpdateData at the end shows
// m_strDescription, so a caller that enables the list sets the text first.
void CZynMousePage::EnableCommands(BOOL enable)
{
    CheckRadioButton(IDC_NO_DOUBLE_CLICK, IDC_DOUBLE_CLICK, enable ? IDC_DOUBLE_CLICK : IDC_NO_DOUBLE_CLICK);
    m_wndCommands.EnableWindow(enable);
    if (!enable) {
        // A selection made in code sends no LBN_SELCHANGE, so OnSelectCommand doesn't run and
        // nothing is assigned.
        m_wndCommands.SetCurSel(-1);
        m_strDescription.Empty();
    }
    UpdateData(FALSE);
}

void CZynMousePage::OnChangeView(NMHDR* nmhdr, LRESULT* result)
{
    *result = 0;
    const auto* change = reinterpret_cast<const NMLISTVIEW*>(nmhdr);
    const int view = GetSelectedView();
    // The notification also comes for the item that loses the selection. While no item is selected
    // the view is -1, and the page waits for the next one.
    if (!(change->uChanged & LVIF_STATE) || view == -1 || !GetMouseManager())
        return;
    const UINT command = GetMouseManager()->GetViewDblClickCommand(view);
    if (command)
        m_strDescription = GetCommandDescription(command);
    // Command 0 means that a double click does nothing in this view; the list is then disabled and
    // the loop below doesn't run.
    EnableCommands(command != 0);
    for (int i = 0; command && i < m_wndCommands.GetCount(); i++)
        if (m_wndCommands.GetItemData(i) == command) {
            m_wndCommands.SetCurSel(i);
            m_wndCommands.SetTopIndex(i);
        }
}

void CZynMousePage::OnNoDoubleClick()
{
    // Writing 0 removes the command, the value that OnChangeView reads as none.
    if (const int view = GetSelectedView(); view != -1 && GetMouseManager())
        GetMouseManager()->SetCommandForDblClick(view, 0);
    EnableCommands(FALSE);
}

// A view that has a command keeps it: the button is clicked again by mistake.
void CZynMousePage::OnDoubleClick()
{
    if (GetSelectedView() == -1)
        ::MessageBeep(UINT(-1));
    // Nothing is written to the manager here. A view without a command gets one only when
    // OnSelectCommand runs.
    EnableCommands(TRUE);
}

void CZynMousePage::OnSelectCommand()
{
    const int view = GetSelectedView(), item = m_wndCommands.GetCurSel();
    if (view == -1 || item < 0 || !GetMouseManager()) {
        ::MessageBeep(UINT(-1));
        return;
    }
    // FillCommandsList stored the command's id as item data, so the position in the list doesn't
    // matter.
    const UINT command = UINT(m_wndCommands.GetItemData(item));
    m_strDescription = GetCommandDescription(command);
    GetMouseManager()->SetCommandForDblClick(view, command);
    UpdateData(FALSE);
}
