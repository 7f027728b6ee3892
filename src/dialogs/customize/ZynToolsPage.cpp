/*
 * Edits the user's tools: a list names them, and three fields hold the command, arguments and
 * folder of the selected one. What is typed goes straight into the CZynUserTool objects, so there
 * is no later step that applies it. The list box calls back into the page and the manager when
 * items are added, renamed, removed or moved, and a new selection ends in SelectTool, which fills
 * the fields. Items and m_pSelected are plain pointers to tools of the manager; FindTool tells
 * whether one is still in its list.
 */
#include "dialogs/customize/ZynToolsPage.h"

#include "app/ZynContextMenuManager.h"
#include "app/ZynUserToolsManager.h"
#include "app/ZynWinApp.h"
#include "core/TranslatedText.h"
#include "core/ZynValueScope.h"
#include "dialogs/ZynFileDialogEx.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "drawing/ZynGlyphImages.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynToolsPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynToolsPage, CZynPropertyPage)
ON_CONTROL(EN_UPDATE, IDC_TOOL_COMMAND, &CZynToolsPage::OnChangeField)
ON_CONTROL(EN_UPDATE, IDC_TOOL_ARGUMENTS, &CZynToolsPage::OnChangeField)
ON_CONTROL(EN_UPDATE, IDC_TOOL_FOLDER, &CZynToolsPage::OnChangeField)
ON_BN_CLICKED(IDC_TOOL_BROWSE, &CZynToolsPage::OnBrowseCommand)
ON_BN_CLICKED(IDC_TOOL_ARGUMENTS_MENU, &CZynToolsPage::OnArgumentsMenu)
ON_BN_CLICKED(IDC_TOOL_FOLDER_MENU, &CZynToolsPage::OnFolderMenu)
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

CZynToolsPage::CZynToolsPage() : CCustomizePageBase(IDD_CUSTOMIZE_TOOLS) {}

CZynUserToolsManager* CZynToolsPage::GetTools()
{
    return GetUserToolsManager();
}

void CZynToolsPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_TOOLS, m_wndTools);
    DDX_Control(dx, IDC_TOOL_COMMAND, m_wndCommand);
    DDX_Control(dx, IDC_TOOL_ARGUMENTS, m_wndArguments);
    DDX_Control(dx, IDC_TOOL_FOLDER, m_wndFolder);
    DDX_Text(dx, IDC_TOOL_COMMAND, m_strCommand);
    DDX_Text(dx, IDC_TOOL_ARGUMENTS, m_strArguments);
    DDX_Text(dx, IDC_TOOL_FOLDER, m_strFolder);
}

BOOL CZynToolsPage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    Anchor({IDC_TOOLS}, Layout::None, Layout::Both);
    Anchor({IDC_LABEL_1, IDC_LABEL_2, IDC_LABEL_3}, Layout::Vertical, Layout::None);
    Anchor({IDC_TOOL_COMMAND, IDC_TOOL_ARGUMENTS, IDC_TOOL_FOLDER}, Layout::Vertical, Layout::Horizontal);
    Anchor({IDC_TOOL_BROWSE, IDC_TOOL_ARGUMENTS_MENU, IDC_TOOL_FOLDER_MENU}, Layout::Both, Layout::None);

    m_wndTools.SetStandardButtons();
    // Comes before the manager's tools are read, so that what a derived dialog changes there is
    // already in the list below.
    if (CZynToolbarCustomize* sheet = GetCustomizeSheet())
        sheet->OnInitToolsPage();
    const CZynUserToolsManager* manager = GetTools();
    // Without a manager pos starts as null, and the loop ends before it is used.
    for (POSITION pos = manager ? manager->GetUserTools().GetHeadPosition() : nullptr; pos;) {
        auto* tool = static_cast<CZynUserTool*>(manager->GetUserTools().GetNext(pos));
        m_wndTools.AddItem(tool->m_strLabel, DWORD_PTR(tool));
    }
    for (const UINT id : {IDC_TOOL_ARGUMENTS_MENU, IDC_TOOL_FOLDER_MENU})
        if (auto* button = DYNAMIC_DOWNCAST(CZynButton, GetDlgItem(int(id))))
            button->SetStdImage(CZynGlyphImages::Right);
    // Each button is shown only if the manager names a menu for it, as InsertMacro does nothing
    // for id 0.
    DialogItem(*this, IDC_TOOL_ARGUMENTS_MENU)
        .ShowWindow(manager && manager->m_uiArgumentsMenuId ? SW_SHOWNA : SW_HIDE);
    DialogItem(*this, IDC_TOOL_FOLDER_MENU).ShowWindow(manager && manager->m_uiInitialDirMenuId ? SW_SHOWNA : SW_HIDE);
    // Fills the fields for whatever is selected now; with no selection they are emptied and
    // disabled.
    m_wndTools.OnSelectionChanged();
    return TRUE;
}

// --- The list

// Null once another state of the program has been loaded meanwhile, with tools of its own.
CZynUserTool* CZynToolsListBox::GetTool(int index)
{
    return m_page.FindTool(reinterpret_cast<CZynUserTool*>(GetItemData(index)));
}

void CZynToolsListBox::OnSelectionChanged()
{
    const int item = GetSelItem();
    m_page.SelectTool(item < 0 ? nullptr : GetTool(item));
}

void CZynToolsListBox::OnAfterAddItem(int index)
{
    CZynUserTool* tool = m_page.CreateNewTool();
    if (!tool) {
        // Without a manager, or with the limit reached, no tool exists for the new item, so it is
        // taken out again.
        RemoveItem(index);
        return;
    }
    tool->m_strLabel = GetItemText(index);
    SetItemData(index, DWORD_PTR(tool));
    // Must follow SetItemData, as the tool is found through the item data. This is also what
    // enables the fields for the new tool.
    OnSelectionChanged();
}

void CZynToolsListBox::OnAfterRenameItem(int index)
{
    if (CZynUserTool* tool = GetTool(index))
        tool->m_strLabel = GetItemText(index);
}

BOOL CZynToolsListBox::OnBeforeRemoveItem(int index)
{
    CZynUserTool* tool = GetTool(index);
    // The page lets go of the tool while the manager still has it. OnBeforeChangeTool thus gets a
    // tool that exists, and m_pSelected doesn't outlast the removal.
    m_page.SelectTool(nullptr);
    if (CZynUserToolsManager* tools = m_page.GetTools(); tool && tools)
        tools->RemoveTool(tool);
    // From here on GetTool gives null for this item, should it be asked again before the item is
    // gone.
    SetItemData(index, 0);
    return TRUE;
}

void CZynToolsListBox::OnAfterMoveItemUp(int index)
{
    if (CZynUserToolsManager* tools = m_page.GetTools())
        tools->MoveToolUp(reinterpret_cast<CZynUserTool*>(GetItemData(index)));
}

void CZynToolsListBox::OnAfterMoveItemDown(int index)
{
    if (CZynUserToolsManager* tools = m_page.GetTools())
        tools->MoveToolDown(reinterpret_cast<CZynUserTool*>(GetItemData(index)));
}

CZynUserTool* CZynToolsPage::FindTool(CZynUserTool* tool)
{
    const CZynUserToolsManager* manager = GetTools();
    // Find compares addresses without following them, so even a pointer to a deleted tool can be
    // passed in; it gives null, as null itself does.
    return tool && manager && manager->GetUserTools().Find(tool) ? tool : nullptr;
}

CZynUserTool* CZynToolsPage::CreateNewTool()
{
    CZynUserToolsManager* manager = GetTools();
    if (!manager)
        return nullptr;
    // One tool for each command id, both ends included: ids 100 to 109 allow 10 tools, and the
    // eleventh is refused with a message.
    const int limit = int(manager->m_uiCmdLast - manager->m_uiCmdFirst + 1);
    if (manager->GetUserTools().GetCount() < limit)
        return manager->CreateNewTool();
    ShowAppMessageBox(FormatTranslatedText(IDS_TOO_MANY_TOOLS, limit));
    return nullptr;
}

// --- What a tool runs

void CZynToolsPage::SelectTool(CZynUserTool* tool)
{
    CZynToolbarCustomize* sheet = GetCustomizeSheet();
    // The former tool may have gone since it was selected; the dialog then gets null.
    if (sheet)
        sheet->OnBeforeChangeTool(FindTool(m_pSelected));
    m_pSelected = tool;
    m_strCommand = tool ? tool->GetCommand() : CString();
    m_strArguments = tool ? tool->m_strArguments : CString();
    m_strFolder = tool ? tool->m_strInitialDirectory : CString();
    {
        // While this is TRUE, OnChangeField returns at once, so text that the page puts into the
        // fields isn't taken for the user's typing.
        CZynValueScope filling(m_bFilling, TRUE);
        UpdateData(FALSE);
    }
    // Reads m_pSelected, so it has to follow the assignment above.
    EnableControls();
    if (sheet)
        sheet->OnAfterChangeTool(m_pSelected);
}

void CZynToolsPage::EnableControls()
{
    for (const UINT id : {IDC_TOOL_COMMAND, IDC_TOOL_ARGUMENTS, IDC_TOOL_FOLDER, IDC_TOOL_BROWSE,
                          IDC_TOOL_ARGUMENTS_MENU, IDC_TOOL_FOLDER_MENU})
        DialogItem(*this, int(id)).EnableWindow(m_pSelected != nullptr);
}

// The fields of a new tool are disabled until its name is taken, which a click into one of them does.
void CZynToolsPage::OnLButtonDown(UINT flags, CPoint point)
{
    // Windows passes a click on a disabled control to its parent, which is how it arrives here.
    // ChildWindowFromPoint finds disabled children too.
    CCustomizePageBase::OnLButtonDown(flags, point);
    const CWnd* field = ChildWindowFromPoint(point);
    if (!field || field == this || field->IsWindowEnabled() || !::IsChild(m_wndTools, ::GetFocus()))
        return;
    // The CWnd may be a temporary object, so only the handle is kept across the change of focus.
    // The field is enabled afterwards only if a tool has been selected meanwhile.
    const HWND window = field->m_hWnd;
    m_wndTools.SetFocus();
    if (::IsWindowEnabled(window))
        ::SetFocus(window);
}

void CZynToolsPage::OnChangeField()
{
    // The selected tool may have been dropped by the manager, so it is looked up before anything
    // is written to it.
    if (m_bFilling || !FindTool(m_pSelected))
        return;
    UpdateData(TRUE);
    m_pSelected->SetCommand(m_strCommand);
    m_pSelected->m_strArguments = m_strArguments;
    m_pSelected->m_strInitialDirectory = m_strFolder;
}

void CZynToolsPage::OnBrowseCommand()
{
    const CZynUserToolsManager* manager = GetTools();
    if (!manager || !m_pSelected)
        return;
    // Takes either class of dialog. Cancelling gives an empty path, which leaves the command as it
    // was.
    auto ask = [](auto&& dialog) { return dialog.DoModal() == IDOK ? dialog.GetPathName() : CString(); };
    auto* app = DYNAMIC_DOWNCAST(CZynWinApp, AfxGetApp());
    const HWND window = m_hWnd;
    const CString path = app && app->m_bLibraryFileDialog
                             ? ask(CZynFileDialogEx(TRUE, manager->m_strDefExt, nullptr, 0, manager->m_strFilter, this))
                             : ask(CFileDialog(TRUE, manager->m_strDefExt, nullptr, 0, manager->m_strFilter, this));
    // The page can be destroyed while the dialog is open, so the saved handle is tested before a
    // member is used.
    if (path.IsEmpty() || !::IsWindow(window))
        return;
    m_wndCommand.SetWindowText(path);
    // Called directly, so that the tool gets the path without depending on a notification from the
    // field.
    OnChangeField();
}

// The menus offer what stands for the program's own files and folders. The text of an item's id goes into the field.
void CZynToolsPage::InsertMacro(UINT buttonIndex, UINT menuId, CWnd& edit)
{
    CMenu menu;
    if (!menuId || !menu.LoadMenu(menuId) || !menu.GetSubMenu(0))
        return;
    CRect button;
    DialogItem(*this, int(buttonIndex)).GetWindowRect(button);
    const UINT command = TrackContextMenu(menu.GetSubMenu(0)->m_hMenu, CPoint(button.right, button.top), this);
    CString text;
    if (!command || !text.LoadString(command))
        return;
    edit.SetFocus(); // what is typed next goes on behind it
    // Sent as if typed, so that the text goes in at the caret or replaces the selection. The field
    // reports each character with EN_UPDATE: a text of four characters updates the tool four
    // times, the last time with all of it.
    for (int i = 0; i < text.GetLength(); i++)
        edit.SendMessage(WM_CHAR, text[i]);
}

void CZynToolsPage::OnArgumentsMenu()
{
    if (const CZynUserToolsManager* manager = GetTools())
        InsertMacro(IDC_TOOL_ARGUMENTS_MENU, manager->m_uiArgumentsMenuId, m_wndArguments);
}

void CZynToolsPage::OnFolderMenu()
{
    if (const CZynUserToolsManager* manager = GetTools())
        InsertMacro(IDC_TOOL_FOLDER_MENU, manager->m_uiInitialDirMenuId, m_wndFolder);
}

void CZynToolsPage::OnOK()
{
    // Stores the fields once more before the base class handles OK.
    OnChangeField();
    CCustomizePageBase::OnOK();
}

BOOL CZynToolsPage::OnKillActive()
{
    CZynToolbarCustomize* sheet = GetCustomizeSheet();
    // Asked before the base class, as FALSE must keep the page active. Without a dialog or a
    // manager there is nothing to check.
    if (sheet && GetTools() && !sheet->CheckToolsValidity(GetTools()->GetUserTools()))
        return FALSE;
    return CCustomizePageBase::OnKillActive();
}
