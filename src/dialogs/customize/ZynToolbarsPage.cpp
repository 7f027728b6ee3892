/*
 * Lists the toolbars of one top-level frame, with a check mark on those that are shown, and turns
 * clicks on the page into calls on the bars. Items hold plain pointers to the bars, so handlers
 * get them through GetToolbar, which drops those that are gone. A selection runs through
 * OnSelectToolbar, which sets m_pSelected and enables the buttons to suit it. Check marks run
 * through OnCommand, which shows or hides bars, and changes made elsewhere come back through
 * OnShowToolBar. Making and deleting a bar is left to the frame, which is asked by message.
 */
#include "dialogs/customize/ZynToolbarsPage.h"

#include "app/ZynWorkspace.h"
#include "bars/ZynMiniFrameWnd.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/TranslatedText.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "dialogs/customize/ZynToolbarNameDlg.h"
#include "menus/ZynBaseTabWnd.h"
#include "menus/ZynMenuBar.h"
#include "platform/mfc/DialogItem.h"
#include "resources/bars/Ids.h"
#include "resources/customize/Ids.h"

IMPLEMENT_DYNAMIC(CZynToolbarsPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynToolbarsPage, CZynPropertyPage)
ON_LBN_SELCHANGE(IDC_TOOLBARS, &CZynToolbarsPage::OnSelectToolbar)
ON_LBN_DBLCLK(IDC_TOOLBARS, &CZynToolbarsPage::OnToggleToolbar)
ON_BN_CLICKED(IDC_TOOLBAR_TEXT_LABELS, &CZynToolbarsPage::OnTextLabels)
ON_BN_CLICKED(IDC_TOOLBAR_RESET, &CZynToolbarsPage::OnReset)
ON_BN_CLICKED(IDC_TOOLBAR_RESET_ALL, &CZynToolbarsPage::OnResetAll)
ON_BN_CLICKED(IDC_TOOLBAR_DELETE, &CZynToolbarsPage::OnDeleteToolbar)
ON_BN_CLICKED(IDC_TOOLBAR_NEW, &CZynToolbarsPage::OnNewToolbar)
ON_BN_CLICKED(IDC_TOOLBAR_RENAME, &CZynToolbarsPage::OnRenameToolbar)
END_MESSAGE_MAP()

namespace
{

// The menu bar has menus where others have buttons.
BOOL CanReset(CZynToolBar& bar)
{
    const auto* menuBar = DYNAMIC_DOWNCAST(CZynMenuBar, &bar);
    return menuBar ? menuBar->GetDefaultMenuId() != 0 : bar.CanReset();
}

// A bar on a tab that isn't open is shown all the same.
BOOL IsOnShownTab(const CZynToolBar& bar)
{
    HWND page;
    const CZynBaseTabWnd* tabs = bar.GetParentTabWnd(page);
    // With no tab window this is -1, and the test below stops before it uses the null tabs.
    const int tab = tabs ? tabs->GetTabFromHwnd(page) : -1;
    return tab >= 0 && tabs->IsTabVisible(tab);
}

BOOL IsShown(const CZynToolBar& bar)
{
    return (bar.GetStyle() & WS_VISIBLE) != 0 || IsOnShownTab(bar);
}

// Captions and menus take the ampersands of a bar's name for keys; the user means what is typed.
BOOL AskForName(CZynToolbarNameDlg& dialog)
{
    // Undone after the dialog: "Cut && Paste" is edited as "Cut & Paste" and goes back as "Cut &&
    // Paste".
    dialog.m_strName.Replace(u"&&", u"&");
    if (dialog.DoModal() != IDOK)
        return FALSE;
    dialog.m_strName.Trim().Replace(u"&", u"&&");
    return TRUE;
}

void Reset(CZynToolBar& bar)
{
    if (auto* menuBar = DYNAMIC_DOWNCAST(CZynMenuBar, &bar))
        menuBar->RestoreResourceMenus();
    else
        bar.RestoreOriginalState();
}

}

CZynToolbarsPage::CZynToolbarsPage(CFrameWnd* frame) : CCustomizePageBase(IDD_CUSTOMIZE_TOOLBARS), m_pFrame(frame) {}

void CZynToolbarsPage::EnableUserDefinedToolbars(BOOL enable)
{
    // While a workspace is loading, even TRUE leaves this off. OnInitDialog reads it once to hide
    // the buttons, so a later call changes only what OnSelectToolbar enables.
    m_bUserDefined = enable && !CZynWorkspace::IsLoading();
}

void CZynToolbarsPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_TOOLBARS, m_wndToolbars);
    DDX_Check(dx, IDC_TOOLBAR_TEXT_LABELS, m_bTextLabels);
}

BOOL CZynToolbarsPage::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    Anchor({IDC_TOOLBARS}, Layout::None, Layout::Both);
    Anchor({IDC_TOOLBAR_RESET, IDC_TOOLBAR_RESET_ALL, IDC_TOOLBAR_NEW, IDC_TOOLBAR_RENAME, IDC_TOOLBAR_DELETE},
           Layout::Horizontal, Layout::None);
    Anchor({IDC_TOOLBAR_TEXT_LABELS}, Layout::Vertical, Layout::None);
    if (!m_bUserDefined)
        ShowControls({IDC_TOOLBAR_NEW, IDC_TOOLBAR_RENAME, IDC_TOOLBAR_DELETE}, FALSE);

    const CFrameWnd* top = m_pFrame->GetTopLevelFrame();
    CZynToolBar::ForEachToolBar([&](CZynToolBar& bar) {
        if (!IsOfClass(&bar, "CZynDropDownToolBar") && bar.GetTopLevelFrame() == top && bar.AllowShowOnList())
            AddToolbar(bar);
    });
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    if (!sheet || !(sheet->GetFlags() & CZynToolbarCustomize::ShowTextLabels))
        ShowControls({IDC_TOOLBAR_TEXT_LABELS}, FALSE);
    // In an empty list this selects nothing: GetToolbar gets -1, m_pSelected becomes null and the
    // controls that depend on it are disabled.
    SelectItem(0);
    return TRUE;
}

CString CZynToolbarsPage::GetToolbarName(CZynToolBar& bar) const
{
    CString name;
    bar.GetWindowText(name);
    if (name.IsEmpty())
        return LoadTranslatedText(IDS_ZYN_UNTITLED_TOOLBAR);
    GetUILanguageManager()->TranslateString(name, CZynUILanguageManager::ControlBar, &bar);
    name.Replace(u"&&", u"&");
    return name;
}

int CZynToolbarsPage::AddToolbar(CZynToolBar& bar)
{
    // AddString chooses the place, which in a sorted list needn't be the end, so callers go on
    // with the index returned here.
    const int item = m_wndToolbars.AddString(GetToolbarName(bar));
    m_wndToolbars.SetItemData(item, DWORD_PTR(&bar));
    m_wndToolbars.SetCheck(item, IsShown(bar));
    m_wndToolbars.EnableCheck(item, bar.CanBeClosed());
    return item;
}

// A bar may have gone since it was listed.
CZynToolBar* CZynToolbarsPage::GetToolbar(int item)
{
    if (item < 0 || item >= m_wndToolbars.GetCount())
        return nullptr;
    auto* bar = reinterpret_cast<CZynToolBar*>(m_wndToolbars.GetItemData(item));
    // The address is looked up among the existing bars before it is used. For a bar that is gone,
    // the && stops before GetSafeHwnd would follow the pointer.
    return CZynToolBar::GetAllToolbars().Find(bar) && bar->GetSafeHwnd() ? bar : nullptr;
}

void CZynToolbarsPage::SelectItem(int item)
{
    m_wndToolbars.SetCurSel(item);
    // SetCurSel sends no LBN_SELCHANGE, so without this call m_pSelected and the buttons would
    // stay with the former item.
    OnSelectToolbar();
}

void CZynToolbarsPage::OnSelectToolbar()
{
    m_pSelected = GetToolbar(m_wndToolbars.GetCurSel());
    auto enable = [this](UINT id, BOOL isEnabled) {
        DialogItem(*this, int(id)).EnableWindow(m_pSelected && isEnabled);
    };
    const BOOL isOwn = m_pSelected && m_bUserDefined && m_pSelected->IsUserDefinedToolbar();
    enable(IDC_TOOLBAR_RESET, m_pSelected && CanReset(*m_pSelected));
    enable(IDC_TOOLBAR_DELETE, isOwn);
    enable(IDC_TOOLBAR_RENAME, isOwn);
    enable(IDC_TOOLBAR_TEXT_LABELS, m_pSelected && m_pSelected->AllowShowTextLabels());
    m_bTextLabels = m_pSelected && m_pSelected->m_bTextLabels;
    UpdateData(FALSE);
}

void CZynToolbarsPage::OnToggleToolbar()
{
    const int item = m_wndToolbars.GetCurSel();
    const CZynToolBar* bar = GetToolbar(item);
    if (bar && bar->CanBeClosed()) {
        m_wndToolbars.SetCheck(item, !m_wndToolbars.GetCheck(item));
        // SetCheck has changed the mark in the list; the bar itself is shown or hidden in
        // OnCommand, which tests for just this wParam.
        SendMessage(WM_COMMAND, MAKEWPARAM(IDC_TOOLBARS, CLBN_CHKCHANGE), LPARAM(m_wndToolbars.m_hWnd));
    } else {
        ::MessageBeep(UINT(-1));
    }
    OnSelectToolbar();
}

// Brings the bars into line with the check marks. The notification doesn't say which item has
// changed, so all are compared with their bars, and those that agree are passed over.
BOOL CZynToolbarsPage::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (wParam != MAKEWPARAM(IDC_TOOLBARS, CLBN_CHKCHANGE))
        return CCustomizePageBase::OnCommand(wParam, lParam);
    // While this is TRUE, OnShowToolBar leaves the list alone. Otherwise bars shown or hidden
    // below could change marks that the loop has yet to read.
    CZynValueScope showing(m_bShowing, TRUE);
    for (int i = 0; i < m_wndToolbars.GetCount(); i++) {
        CZynToolBar* bar = GetToolbar(i);
        // Reduced to 0 or 1, the values that IsShown returns, so that the two can be compared with
        // ==.
        const BOOL isChecked = m_wndToolbars.GetCheck(i) != 0;
        if (!bar || isChecked == IsShown(*bar))
            continue;
        if (bar->CanBeClosed()) {
            bar->ShowControlBar(isChecked, FALSE, TRUE);
        } else if (!isChecked) {
            // A bar that can't be closed gets its mark back, with a beep. One hidden by design
            // stays unmarked.
            if (!bar->IsHiddenByDesign())
                m_wndToolbars.SetCheck(i, TRUE);
            ::MessageBeep(UINT(-1));
        }
    }
    return CCustomizePageBase::OnCommand(wParam, lParam);
}

void CZynToolbarsPage::OnShowToolBar(CZynToolBar* bar, BOOL show)
{
    // Before the page has a window there is no list to update, and OnInitDialog will read the
    // state of the bars itself. A bar hidden only because another tab is open keeps its mark.
    for (int i = 0; m_hWnd && !m_bShowing && i < m_wndToolbars.GetCount(); i++)
        if (GetToolbar(i) == bar)
            m_wndToolbars.SetCheck(i, show || IsOnShownTab(*bar));
}

void CZynToolbarsPage::OnTextLabels()
{
    UpdateData(TRUE);
    if (!m_pSelected)
        return;
    m_pSelected->EnableTextLabels(m_bTextLabels);
    m_pSelected->OnArranged();
}

// --- Back to what the program had

void CZynToolbarsPage::OnReset()
{
    // The page can be destroyed while the question is open. The handle is kept in a local so that
    // IsWindow can be asked before a member is touched; then the bar must still be the one
    // selected in the list.
    const HWND window = m_hWnd;
    if (m_pSelected && Ask(FormatTranslatedText(IDS_ZYN_RESET_TOOLBAR, LPCTSTR(GetToolbarName(*m_pSelected)))) &&
        ::IsWindow(window) && GetToolbar(m_wndToolbars.GetCurSel()) == m_pSelected)
        Reset(*m_pSelected);
}

void CZynToolbarsPage::OnResetAll()
{
    const HWND window = m_hWnd;
    if (!Ask(LoadTranslatedText(IDS_RESET_ALL_TOOLBARS)) || !::IsWindow(window))
        return;
    CZynCommandManager& commands = *GetCommandManager();
    // Has to come before the loop, as clearing afterwards would throw away the default images that
    // it sets. The bars are reset last, when the images are in place.
    commands.ClearAllCmdImages();
    for (POSITION pos = CZynToolBar::m_mapDefaultImages.GetStartPosition(); pos;) {
        UINT command = 0;
        int image = -1;
        CZynToolBar::m_mapDefaultImages.GetNextAssoc(pos, command, image);
        commands.SetCmdImage(command, image, FALSE);
    }
    for (int i = 0; i < m_wndToolbars.GetCount(); i++)
        if (CZynToolBar* bar = GetToolbar(i); bar && CanReset(*bar))
            Reset(*bar);
}

// --- The user's own

void CZynToolbarsPage::OnDeleteToolbar()
{
    const HWND window = m_hWnd;
    CZynToolBar* bar = m_pSelected;
    if (!bar || !Ask(FormatTranslatedText(IDS_DELETE_TOOLBAR, LPCTSTR(GetToolbarName(*bar)))) || !::IsWindow(window))
        return;
    const int item = m_wndToolbars.GetCurSel();
    // Cleared before the frame deletes the bar, so that nothing that runs during the message finds
    // a dangling pointer here. If the frame answers 0, OnSelectToolbar takes the bar from the list
    // again.
    m_pSelected = nullptr;
    if (!m_pFrame->SendMessage(ZYLTOOLBAR_DELETE, 0, LPARAM(bar))) {
        ::MessageBeep(MB_ICONINFORMATION);
        OnSelectToolbar();
        return;
    }
    m_wndToolbars.DeleteString(UINT(item));
    // The deleted item was the selected one, so the first takes over; if the list is now empty,
    // nothing is selected.
    SelectItem(0);
}

void CZynToolbarsPage::OnNewToolbar()
{
    CZynToolbarNameDlg dialog(this);
    dialog.SetThemedLook(IsThemedLook(), TRUE);
    if (!AskForName(dialog))
        return;
    // The frame makes the bar and returns its address as the result of the message; 0 leaves the
    // list as it was. SendMessage waits for the answer, so the name stays valid for the whole call
    // although the dialog owns it.
    auto* bar =
        reinterpret_cast<CZynToolBar*>(m_pFrame->SendMessage(ZYLTOOLBAR_CREATE, 0, LPARAM(LPCTSTR(dialog.m_strName))));
    if (!bar)
        return;
    if (CZynMiniFrameWnd* floating = bar->GetParentMiniFrame())
        PlaceBesideSheet(*floating);
    const int item = AddToolbar(*bar);
    // Marked whatever IsShown told AddToolbar about the new bar.
    m_wndToolbars.SetCheck(item, TRUE);
    m_wndToolbars.SetTopIndex(item);
    SelectItem(item);
}

void CZynToolbarsPage::OnRenameToolbar()
{
    CZynToolBar* bar = m_pSelected;
    if (!bar)
        return;
    CZynToolbarNameDlg dialog(this);
    dialog.SetThemedLook(IsThemedLook(), TRUE);
    bar->GetWindowText(dialog.m_strName);
    // The bar may go while the dialog is open. It is touched only if the selected item still leads
    // to it.
    if (!AskForName(dialog) || GetToolbar(m_wndToolbars.GetCurSel()) != bar)
        return;
    bar->SetWindowText(dialog.m_strName);
    bar->OnArranged();
    // A floating bar has its caption on the mini frame, which needs the name too; RDW_FRAME
    // repaints the part outside the client area.
    if (CZynMiniFrameWnd* floating = bar->GetParentMiniFrame()) {
        floating->SetWindowText(dialog.m_strName);
        floating->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_FRAME);
    }
    // A list box can't change the text of an item, so the item is removed and added again, which
    // also puts it in its new place if the list is sorted.
    m_wndToolbars.DeleteString(UINT(m_wndToolbars.GetCurSel()));
    const int item = AddToolbar(*bar);
    m_wndToolbars.SetTopIndex(item);
    SelectItem(item);
}
