/*
 * Shows settings shared by toolbars, menus and the theme as check boxes and writes them back as
 * soon as one is clicked. The constructor copies the settings into members, and data exchange
 * carries these to the controls. A click handler goes the other way: it fetches the boxes with
 * UpdateData(TRUE), then stores those it is responsible for. EnableDependents then keeps boxes
 * that depend on another one in step.
 */
#include "dialogs/customize/ZynOptionsPage.h"

#include "bars/toolbars/CommandUsage.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/LibraryText.h"
#include "dialogs/ZynMessageBox.h"
#include "dialogs/customize/ZynToolbarCustomize.h"
#include "menus/ZynPopupMenu.h"
#include "platform/mfc/DialogItem.h"
#include "resources/customize/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynOptionsPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynOptionsPage, CZynPropertyPage)
ON_BN_CLICKED(IDC_SHOW_TOOLTIPS, &CZynOptionsPage::OnTooltips)
ON_BN_CLICKED(IDC_SHOW_SHORTCUTS, &CZynOptionsPage::OnTooltips)
ON_BN_CLICKED(IDC_RECENT_MENUS, &CZynOptionsPage::OnRecentMenus)
ON_BN_CLICKED(IDC_FULL_MENUS, &CZynOptionsPage::OnRecentMenus)
ON_BN_CLICKED(IDC_LARGE_ICONS, &CZynOptionsPage::OnLargeIcons)
ON_BN_CLICKED(IDC_LOOK_2000, &CZynOptionsPage::OnLook2000)
ON_BN_CLICKED(IDC_RESET_USAGE, &CZynOptionsPage::OnResetUsage)
END_MESSAGE_MAP()

CZynOptionsPage::CZynOptionsPage(BOOL hasMenuBar)
    : CCustomizePageBase(IDD_CUSTOMIZE_OPTIONS), m_bHasMenuBar(hasMenuBar),
      m_bTooltips(CZynToolBar::m_Options.m_bShowTooltips), m_bShortcutKeys(CZynToolBar::m_Options.m_bShowShortcutKeys),
      m_bLargeIcons(CZynToolBar::IsLargeIcons()), m_bLook2000(Theme().IsLook2000()),
      m_bRecentMenus(CZynPopupMenu::m_bRecentlyUsedMenus), m_bFullMenus(CZynPopupMenuBar::m_bShowAllAfterDelay)
{
}

void CZynOptionsPage::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Check(dx, IDC_SHOW_TOOLTIPS, m_bTooltips);
    DDX_Check(dx, IDC_SHOW_SHORTCUTS, m_bShortcutKeys);
    DDX_Check(dx, IDC_LARGE_ICONS, m_bLargeIcons);
    DDX_Check(dx, IDC_LOOK_2000, m_bLook2000);
    DDX_Check(dx, IDC_RECENT_MENUS, m_bRecentMenus);
    DDX_Check(dx, IDC_FULL_MENUS, m_bFullMenus);
}

BOOL CZynOptionsPage::OnInitDialog()
{
    const CZynToolbarCustomize* sheet = GetCustomizeSheet();
    const UINT flags = sheet ? sheet->GetFlags() : 0;
    // Changed before the base class runs, because its OnInitDialog carries the members to the
    // controls.
    if (flags & CZynToolbarCustomize::NoLargeIcons)
        m_bLargeIcons = FALSE;
    CCustomizePageBase::OnInitDialog();
    // Recently used menus need a list of basic commands and a menu bar; if either is missing, the
    // whole group is hidden.
    if (CZynToolBar::m_lstBasicCommands.IsEmpty() || !m_bHasMenuBar)
        ShowControls({IDC_RECENT_MENUS, IDC_RESET_USAGE, IDC_OPTIONS_TITLE, IDC_OPTIONS_LINE, IDC_FULL_MENUS}, FALSE);
    if (!(flags & CZynToolbarCustomize::ShowLook2000))
        ShowControls({IDC_LOOK_2000}, FALSE);
    if (flags & CZynToolbarCustomize::NoLargeIcons)
        ShowControls({IDC_LARGE_ICONS}, FALSE);
    // Hidden whatever the flags say.
    ShowControls({IDC_VISUALIZATIONS}, FALSE);
    EnableDependents();
    return TRUE;
}

// Shortcut keys are shown in tooltips, and full menus follow after a delay only where recently
// used ones come first. A disabled box keeps its check mark, so its setting is still there when
// the box is enabled again.
void CZynOptionsPage::EnableDependents()
{
    DialogItem(*this, IDC_SHOW_SHORTCUTS).EnableWindow(m_bTooltips);
    DialogItem(*this, IDC_FULL_MENUS).EnableWindow(m_bRecentMenus && m_bHasMenuBar);
}

void CZynOptionsPage::OnTooltips()
{
    UpdateData(TRUE);
    CZynToolBar::m_Options.m_bShowTooltips = m_bTooltips;
    // Both boxes share this handler, so a click on either one stores the two settings together.
    CZynToolBar::m_Options.m_bShowShortcutKeys = m_bShortcutKeys;
    EnableDependents();
}

void CZynOptionsPage::OnRecentMenus()
{
    UpdateData(TRUE);
    CZynPopupMenu::m_bRecentlyUsedMenus = m_bRecentMenus;
    CZynPopupMenuBar::m_bShowAllAfterDelay = m_bFullMenus;
    EnableDependents();
}

void CZynOptionsPage::OnLargeIcons()
{
    UpdateData(TRUE);
    CZynToolBar::SetLargeIcons(m_bLargeIcons);
}

void CZynOptionsPage::OnLook2000()
{
    UpdateData(TRUE);
    Theme().SetLook2000(m_bLook2000);
    // The look concerns the whole main window, so its frame and the windows inside it are redrawn
    // too.
    if (CWnd* main = AfxGetMainWnd())
        main->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
}

void CZynOptionsPage::OnResetUsage()
{
    // Any answer but Yes leaves the usage data as it is.
    if (ShowAppMessageBox(LoadLibraryText(IDS_RESET_USAGE), MB_YESNO) == IDYES)
        ResetCommandUsage();
}
