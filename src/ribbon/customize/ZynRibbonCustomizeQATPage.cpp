/*
 * Lets a user compose the quick access toolbar from the commands of a chosen source. The list
 * m_wndToolbar is the working state, and the ribbon bar stays as it is until ApplyChanges hands
 * over the commands and the position, which happens once. While tabs and groups are replaced
 * elsewhere, TakeCommands empties the lists and RestoreCommands fills them again from the
 * commands' numbers, so that they don't keep elements that are gone.
 */
#include "ribbon/customize/ZynRibbonCustomizeQATPage.h"

#include <algorithm>

#include "core/TranslatedText.h"
#include "resources/bars/Ids.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonQuickAccessToolbar.h"

IMPLEMENT_DYNAMIC(CZynRibbonCustomizeQATPage, CZynPropertyPage)

BEGIN_MESSAGE_MAP(CZynRibbonCustomizeQATPage, CRibbonPageBase)
ON_CONTROL(CBN_SELENDOK, IDC_RIBBON_SOURCES, &CZynRibbonCustomizeQATPage::OnSelectCommandsSource)
ON_BN_CLICKED(IDC_RIBBON_ADD, &CZynRibbonCustomizeQATPage::OnAdd)
ON_LBN_DBLCLK(IDC_RIBBON_COMMANDS, &CZynRibbonCustomizeQATPage::OnAdd)
ON_BN_CLICKED(IDC_RIBBON_REMOVE, &CZynRibbonCustomizeQATPage::OnRemove)
ON_LBN_DBLCLK(IDC_RIBBON_QAT, &CZynRibbonCustomizeQATPage::OnRemove)
ON_BN_CLICKED(IDC_RIBBON_UP, &CZynRibbonCustomizeQATPage::OnMoveUp)
ON_BN_CLICKED(IDC_RIBBON_DOWN, &CZynRibbonCustomizeQATPage::OnMoveDown)
ON_BN_CLICKED(IDC_RIBBON_RESET, &CZynRibbonCustomizeQATPage::OnResetClicked)
ON_LBN_SELCHANGE(IDC_RIBBON_QAT, &CZynRibbonCustomizeQATPage::OnSelectCommand)
ON_LBN_SELCHANGE(IDC_RIBBON_COMMANDS, &CZynRibbonCustomizeQATPage::OnSelectCommand)
END_MESSAGE_MAP()

CZynRibbonCustomizeQATPage::CZynRibbonCustomizeQATPage(CZynRibbonBar* bar)
    : CRibbonPageBase(IDD_RIBBON_QAT, bar), m_wndCommands(bar, TRUE, 1, FALSE), m_wndToolbar(bar, TRUE, 2, FALSE),
      m_bBelowRibbon(!bar->IsQuickAccessToolbarOnTop() || !bar->ReplacesFrameCaption())
{
    m_wndCommands.m_bQATOnly = TRUE;
}

void CZynRibbonCustomizeQATPage::DoDataExchange(CDataExchange* dx)
{
    CRibbonPageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_SOURCES, m_wndSources);
    DDX_Control(dx, IDC_RIBBON_COMMANDS, m_wndCommands);
    DDX_Control(dx, IDC_RIBBON_QAT, m_wndToolbar);
    DDX_Check(dx, IDC_RIBBON_QAT_BELOW, m_bBelowRibbon);
}

BOOL CZynRibbonCustomizeQATPage::OnInitDialog()
{
    CRibbonPageBase::OnInitDialog();
    using Layout = CZynStaticLayout;
    const CPoint half(50, 100);
    Anchor({IDC_RIBBON_SOURCES}, Layout::None, Layout::Horizontal, half, half);
    Anchor({IDC_RIBBON_COMMANDS}, Layout::None, Layout::Both, half, half);
    Anchor({IDC_RIBBON_QAT_BELOW, IDC_RIBBON_KEYBOARD, IDC_RIBBON_KEYBOARD_LABEL}, Layout::Vertical, Layout::None);
    Anchor({IDC_RIBBON_ADD, IDC_RIBBON_REMOVE, IDC_RIBBON_TARGET_LABEL}, Layout::Horizontal, Layout::None, half);
    Anchor({IDC_RIBBON_QAT}, Layout::Horizontal, Layout::Both, half, half);
    Anchor({IDC_RIBBON_UP, IDC_RIBBON_DOWN}, Layout::Horizontal, Layout::None);
    Anchor({IDC_RIBBON_RESET}, Layout::Both, Layout::None, half);

    RefillSources();
    CZynRibbonBar::Commands commands;
    m_pRibbonBar->GetQuickAccessCommands(commands);
    m_wndToolbar.FillFromCommandList(commands);
    // The last command is selected so that it can be removed or moved at once; for an empty list
    // this is -1, which selects nothing.
    m_wndToolbar.SetCurSel(m_wndToolbar.GetCount() - 1);
    // Where the ribbon doesn't replace the frame's caption, the box is disabled and stays checked,
    // as the constructor has set m_bBelowRibbon.
    const BOOL canMove = m_pRibbonBar->ReplacesFrameCaption() && (m_pRibbonBar->GetQuickAccessToolbarEditFlags() & 4);
    EnableControl(IDC_RIBBON_QAT_BELOW, canMove);
    OnSelectCommand();
    return TRUE;
}

void CZynRibbonCustomizeQATPage::RefillSources()
{
    // A property page has no window until it is first shown. A call before that needs to do
    // nothing, since OnInitDialog fills the sources anyway.
    if (!m_hWnd)
        return;
    m_sources = GetSources(m_bCustomTabs);
    FillSources(m_wndSources, m_sources);
    OnSelectCommandsSource();
}

void CZynRibbonCustomizeQATPage::OnSelectCommandsSource()
{
    const CWaitCursor wait;
    const int selected = SelectSource(m_wndSources, m_sources);
    const Source source = selected < 0 ? Source() : m_sources[size_t(selected)];
    if (source.group) {
        CZynCommandIdList commands;
        for (UINT id : source.group->m_commands)
            commands.AddTail(id);
        m_wndCommands.FillFromCommandList(commands);
    } else {
        m_wndCommands.FillFromCategory(source.category);
    }
    OnSelectCommand();
}

void CZynRibbonCustomizeQATPage::OnSelectCommand()
{
    const CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    EnableControl(IDC_RIBBON_ADD, command && (!command->IsSeparator() || m_wndToolbar.GetCount() > 0));
    const int selected = m_wndToolbar.GetCurSel();
    const CZynBaseRibbonElement* held = m_wndToolbar.GetSelectedElement();
    // An entry without an element can be removed; only an element can object. OnRemove tests the
    // same again, as a double click gets there without the button.
    EnableControl(IDC_RIBBON_REMOVE, selected >= 0 && (!held || held->CanBeRemovedFromQAT()));
    EnableMoving(selected > 0, selected >= 0 && selected < m_wndToolbar.GetCount() - 1);
}

void CZynRibbonCustomizeQATPage::OnAdd()
{
    CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    if (!command)
        return;
    if (command->IsSeparator() && m_wndToolbar.GetCount() == 0) {
        ::MessageBeep(UINT(-1));
        return;
    }
    // Separators may be on the toolbar several times, other commands only once, which is decided
    // by their number.
    if (!command->CanBeAddedToQAT() || (!command->IsSeparator() && m_wndToolbar.FindCommand(command->GetID()) >= 0)) {
        ShowMessage(LoadTranslatedText(IDS_RIBBON_ALREADY_ON_QAT), MB_OK | MB_ICONWARNING);
        return;
    }
    // The selection moves on to the next command, so that repeated clicks add one after the other.
    // It stays on a separator, which may be wanted again, and on the last command.
    if (m_wndToolbar.AddElement(command) && !command->IsSeparator())
        if (const int next = m_wndCommands.GetCurSel() + 1; next < m_wndCommands.GetCount())
            m_wndCommands.SetCurSel(next);
    OnSelectCommand();
}

void CZynRibbonCustomizeQATPage::OnRemove()
{
    const int selected = m_wndToolbar.GetCurSel();
    const CZynBaseRibbonElement* held = m_wndToolbar.GetSelectedElement();
    if (selected < 0 || (held && !held->CanBeRemovedFromQAT()))
        return;
    m_wndToolbar.DeleteString(UINT(selected));
    // The command that moved up is selected, or the last one: after index 4 of five is deleted,
    // min(4, 3) selects 3. If the list is now empty, -1 selects nothing.
    m_wndToolbar.SetCurSel(std::min(selected, m_wndToolbar.GetCount() - 1));
    OnSelectCommand();
}

void CZynRibbonCustomizeQATPage::MoveSelected(int step)
{
    m_wndToolbar.MoveSelected(step);
    OnSelectCommand();
}

void CZynRibbonCustomizeQATPage::OnResetClicked()
{
    CString question = FormatTranslatedText(IDS_ZYN_RESET_TOOLBAR, LPCTSTR(u""));
    question.Replace(u" ''", u""); // it has no name
    if (ShowMessage(question, MB_YESNO | MB_ICONWARNING) != IDYES)
        return;
    CZynRibbonBar::Commands commands;
    m_pRibbonBar->GetQuickAccessToolbar().GetDefaultCommands(commands);
    m_wndToolbar.FillFromCommandList(commands);
    // Until now only the list has changed. The flag lasts through later edits and makes
    // ApplyChanges also forget the absent commands.
    m_bReset = TRUE;
    OnSelectCommand();
}

void CZynRibbonCustomizeQATPage::GetCommands(CZynCommandIdList& commands)
{
    commands.RemoveAll();
    for (int i = 0; i < m_wndToolbar.GetCount(); ++i)
        commands.AddTail(m_wndToolbar.GetCommand(i));
}

void CZynRibbonCustomizeQATPage::ApplyChanges()
{
    // A page that was never shown has nothing to apply. The exchange sets the flag at the first
    // call, so when OnOK follows an earlier call from outside, the state isn't set twice.
    if (!m_hWnd || std::exchange(m_bApplied, TRUE))
        return;
    // Brings the state of the check box into m_bBelowRibbon, which is used below.
    UpdateData(TRUE);
    CZynRibbonBar::Commands commands;
    GetCommands(commands);
    if (m_bReset)
        m_pRibbonBar->ForgetAbsentQATCommands();
    m_pRibbonBar->SetQuickAccessToolbarState(commands, !m_bBelowRibbon);
}

void CZynRibbonCustomizeQATPage::OnOK()
{
    // Read before ApplyChanges sets it. The layout is recalculated here only if this call did the
    // applying, not if it was done before.
    const BOOL wasApplied = m_bApplied;
    ApplyChanges();
    if (!wasApplied)
        m_pRibbonBar->RecalcFrameLayout();
    CRibbonPageBase::OnOK();
}

// --- For the page on which tabs and groups come and go

void CZynRibbonCustomizeQATPage::TakeCommands(CZynCommandIdList& commands)
{
    // Without a window there are no lists, and the caller's commands are left untouched.
    if (!m_hWnd)
        return;
    GetCommands(commands);
    // Both lists refer to elements of the ribbon, so they must be empty before tabs or groups are
    // deleted. The commands survive as numbers, from which RestoreCommands finds the elements
    // anew.
    m_wndToolbar.ResetContent();
    m_wndCommands.ResetContent();
}

void CZynRibbonCustomizeQATPage::RestoreCommands(const CZynCommandIdList& commands)
{
    if (!m_hWnd)
        return;
    m_wndToolbar.FillFromCommandList(commands);
    RefillSources();
}

void CZynRibbonCustomizeQATPage::DropRemovedCommands()
{
    if (!m_hWnd)
        return;
    // Runs backwards because deleting an entry shifts those behind it, which have been looked at
    // already.
    for (int i = m_wndToolbar.GetCount() - 1; i >= 0; --i) {
        const auto* button = DYNAMIC_DOWNCAST(CZynRibbonDefaultPanelButton, m_wndToolbar.GetElement(i));
        const CZynRibbonPanel* panel = button ? button->m_pPanel.Get() : nullptr;
        const CZynRibbonCategory* category = panel ? panel->GetParentCategory() : nullptr;
        // Only buttons that stand for a whole panel are affected. They go if the panel was removed
        // or the tab that holds it was.
        if (panel && (panel->m_bRemoved || (category && category->m_bRemoved)))
            m_wndToolbar.DeleteString(UINT(i));
    }
    // If the selected entry was deleted, there is no selection, so the first one that is left
    // takes it before the buttons are updated.
    if (m_wndToolbar.GetCurSel() < 0)
        m_wndToolbar.SetCurSel(0);
    OnSelectCommand();
}
