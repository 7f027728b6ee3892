/*
 * Lets the user assign keys to the commands of a ribbon. Choosing a category fills the list of
 * commands, and choosing a command shows its description and keys; the first step ends by calling
 * the second, so that the keys shown belong to the current selection. The controls for the keys
 * are handled by CKeyAssignment, which binds them in ExchangeKeyControls, sees their notifications
 * before the dialog does and is told of the command through ShowKeysOf.
 */
#include "ribbon/customize/ZynRibbonKeyboardDlg.h"

#include "core/TranslatedText.h"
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
ON_LBN_SELCHANGE(IDC_CATEGORIES, &CZynRibbonKeyboardDlg::OnSelectCategory)
ON_LBN_SELCHANGE(IDC_KEY_COMMANDS, &CZynRibbonKeyboardDlg::OnSelectCommand)
END_MESSAGE_MAP()

CZynRibbonKeyboardDlg::CZynRibbonKeyboardDlg(CZynRibbonBar* bar, CWnd* parent)
    : CZynDialog(IDD_RIBBON_KEYS, parent), CKeyAssignment(bar->GetTopLevelFrame()), m_pRibbonBar(bar),
      m_wndCommands(bar, FALSE)
{
    m_bPreferLibraryResources = TRUE;
    m_wndCommands.m_bKeysOnly = TRUE;
    m_wndCommands.m_bTextOnly = TRUE;
    m_Support.FollowTheme();
}

void CZynRibbonKeyboardDlg::DoDataExchange(CDataExchange* dx)
{
    CZynDialog::DoDataExchange(dx);
    ExchangeKeyControls(dx);
    DDX_Control(dx, IDC_CATEGORIES, m_wndCategories);
    DDX_Control(dx, IDC_KEY_COMMANDS, m_wndCommands);
}

BOOL CZynRibbonKeyboardDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    return OnKeyControl(wParam) || CZynDialog::OnCommand(wParam, lParam);
}

BOOL CZynRibbonKeyboardDlg::OnInitDialog()
{
    CZynDialog::OnInitDialog();
    const auto add = [this](CZynRibbonCategory* category, const CString& name) {
        // The index comes from AddString itself, so the data lands on the right entry even if the
        // list box sorts its names.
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
    // The null category is the mark by which OnSelectCategory knows the entry for all commands.
    add(nullptr, LoadTranslatedText(IDS_ALL_COMMANDS));
    m_wndCategories.SetCurSel(0);
    ShowKeyTables(m_bDocuments);
    // A list box sends no notification when its selection is set by code, so the first category
    // has to be filled in by hand.
    OnSelectCategory();
    return TRUE;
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
        m_pRibbonBar->CollectElements(elements, TRUE, FALSE, TRUE); // keys reach those of hidden tabs, too
        m_wndCommands.FillFromElements(elements, TRUE, TRUE, TRUE);
    }
    OnSelectCommand();
}

void CZynRibbonKeyboardDlg::OnSelectCommand()
{
    CZynBaseRibbonElement* command = m_wndCommands.GetSelectedElement();
    CString description;
    if (command) {
        // The frame's message text for the command comes first; the element's own description is
        // used only if that is empty.
        m_pFrame->GetMessageString(command->GetID(), description);
        if (description.IsEmpty()) {
            description = command->GetDescription();
            command->ReplaceShortcutText(description, TRUE);
        }
    }
    // With no command selected, 0 and an empty description are passed on.
    ShowKeysOf(command ? command->GetID() : 0, description);
}

CString CZynRibbonKeyboardDlg::GetCommandName(UINT id) const
{
    // A command that the ribbon doesn't have still gets a name, from the tooltip text for its ID.
    CZynBaseRibbonElement* element = m_pRibbonBar->FindByID(id, FALSE, TRUE);
    if (!element)
        return CZynCommonTools::LoadTooltipText(id);
    CString name = element->GetText();
    if (name.IsEmpty()) {
        // An element without text, such as one with just an image, is named by its tooltip, which
        // is updated before it is read.
        element->UpdateTooltipInfo();
        name = element->GetToolTipText();
    }
    CZynCommonTools::RemoveAmpersands(name);
    return name;
}

BOOL CZynRibbonKeyboardDlg::MayAssign(ACCEL& key)
{
    CFrameWnd* frame = m_pRibbonBar->GetParentFrame();
    // Any answer but 0 from the frame refuses the key; without a frame it is allowed. The frame
    // gets the address of the key, so it can also change it.
    return !frame || !frame->SendMessage(ZYLM_ON_BEFORE_ASSIGN_RIBBON_KEY, 0, LPARAM(&key));
}

int CZynRibbonKeyboardDlg::AskAboutKeys(const CString& question, UINT style)
{
    CString title;
    GetWindowText(title);
    return m_Support.IsThemedLook() ? ShowMessageBox(m_hWnd, question, title, style)
                                    : MessageBox(question, title, style);
}
