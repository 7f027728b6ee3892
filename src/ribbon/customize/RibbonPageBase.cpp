/*
 * Gives the customizing pages their arrow buttons, the way to the shortcut keys and the list of
 * places that commands come from. GetSources builds that list, FillSources shows it in a combo box
 * and SelectSource turns the choice back into an index, so the last two need the same vector in
 * the same order. EnableMoving and EnableControl switch the buttons without losing the keyboard
 * focus.
 */
#include "ribbon/customize/RibbonPageBase.h"

#include "app/ZynKeyboardManager.h"
#include "core/TranslatedText.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGlyphImages.h"
#include "frames/ZynFrameSupport.h"
#include "resources/ribbon/CustomizeIds.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/customize/ZynRibbonKeyboardDlg.h"

BEGIN_MESSAGE_MAP(CRibbonPageBase, CCustomizePageBase)
ON_BN_CLICKED(IDC_RIBBON_KEYBOARD, &CRibbonPageBase::OnCustomizeKeyboard)
END_MESSAGE_MAP()

CRibbonPageBase::CRibbonPageBase(UINT dialogTemplate, CZynRibbonBar* bar)
    : CCustomizePageBase(dialogTemplate), m_pRibbonBar(bar),
      m_bFramesDisabled(CZynCommonTools::IsWorkspaceLoadingState())
{
    if (bar)
        bar->m_arrangement.Change();
    // The state was read once in the initializer, so the destructor acts only if frames were
    // disabled here, even when the state has changed since.
    if (m_bFramesDisabled)
        CZynFrameSupport::EnableFrames(bar->GetParentFrame(), FALSE);
}

CRibbonPageBase::~CRibbonPageBase()
{
    if (m_bFramesDisabled)
        CZynFrameSupport::EnableFrames(nullptr, TRUE);
}

void CRibbonPageBase::DoDataExchange(CDataExchange* dx)
{
    CCustomizePageBase::DoDataExchange(dx);
    DDX_Control(dx, IDC_RIBBON_UP, m_btnUp);
    DDX_Control(dx, IDC_RIBBON_DOWN, m_btnDown);
}

BOOL CRibbonPageBase::OnInitDialog()
{
    CCustomizePageBase::OnInitDialog();
    const auto setUp = [](CZynButton& button, int glyph, UINT text, UINT toolTip) {
        button.SetStdImage(glyph, CZynButton::ThemedGlyph);
        button.SetShowText(FALSE);
        button.SetWindowText(LoadTranslatedText(text)); // for screen readers
        button.SetTooltip(LoadTranslatedText(toolTip));
    };
    setUp(m_btnUp, CZynGlyphImages::LargeUp, IDS_RIBBON_UP, IDS_RIBBON_MOVE_UP);
    setUp(m_btnDown, CZynGlyphImages::LargeDown, IDS_RIBBON_DOWN, IDS_RIBBON_MOVE_DOWN);
    // Templates may lack the button. m_bKeyboardAllowed has to be set before the dialog is
    // initialized, as this is where it is looked at.
    if (GetDlgItem(IDC_RIBBON_KEYBOARD) && (!m_bKeyboardAllowed || !GetKeyboardManager()))
        ShowControls({IDC_RIBBON_KEYBOARD_LABEL, IDC_RIBBON_KEYBOARD}, FALSE);
    return TRUE;
}

void CRibbonPageBase::OnCustomizeKeyboard()
{
    CZynRibbonKeyboardDlg dialog(m_pRibbonBar, this);
    dialog.SetThemedLook(IsThemedLook(), TRUE);
    dialog.DoModal();
}

void CRibbonPageBase::EnableControl(UINT id, BOOL enable)
{
    CWnd* control = GetDlgItem(int(id));
    if (!control || control->IsWindowEnabled() == enable)
        return;
    if (!enable && ::GetFocus() == control->m_hWnd) { // or keys would reach nobody
        // One press too many must do no harm.
        if (id == IDC_RIBBON_ADD)
            GotoDlgCtrl(GetDlgItem(IDC_RIBBON_COMMANDS));
        else if (id == IDC_RIBBON_DOWN)
            PrevDlgCtrl();
        else
            NextDlgCtrl();
    }
    control->EnableWindow(enable);
}

void CRibbonPageBase::EnableMoving(BOOL up, BOOL down)
{
    if (down)
        EnableControl(IDC_RIBBON_DOWN, TRUE); // first, as it may take the focus from the other
    // At the top of a list, Down is already enabled when Up gives the focus away, so NextDlgCtrl
    // can land on it. At the bottom, Up is enabled here before Down is switched off, and
    // PrevDlgCtrl can find it.
    EnableControl(IDC_RIBBON_UP, up);
    EnableControl(IDC_RIBBON_DOWN, down);
}

// --- Sources of commands

std::vector<CRibbonPageBase::Source> CRibbonPageBase::GetSources(BOOL customTabs) const
{
    std::vector<Source> sources;
    // Sources point at the bar's own groups, so a list must be built anew once groups are added or
    // removed.
    for (const CZynRibbonCustomGroup& group : m_pRibbonBar->m_customGroups)
        sources.push_back({group.m_strName, &group});
    // Adds nothing at the start or after another separator, so an empty section leaves no double
    // line.
    const auto separate = [&sources] {
        if (!sources.empty() && !sources.back().IsSeparator())
            sources.push_back({Source::Separator});
    };
    separate();
    if (CZynRibbonCategory* main = m_pRibbonBar->GetMainCategory()) {
        sources.push_back({main->GetDisplayName(), nullptr, main});
        separate();
    }
    // Two passes over the same tabs put those of a context behind the others, named like "Context
    // | Tab".
    for (BOOL ofContext : {FALSE, TRUE}) {
        if (ofContext && m_pRibbonBar->GetContextCategoryCount() > 0)
            separate();
        for (int i = 0; i < m_pRibbonBar->GetCategoryCount(); ++i) {
            CZynRibbonCategory* category = m_pRibbonBar->GetCategory(i);
            if ((category->m_nContextID != 0) != ofContext || category->IsHiddenInAppMode() || category->m_bPending ||
                category == m_pRibbonBar->GetPrintPreviewCategory() || (category->m_bCustom && !customTabs))
                continue;
            CString context;
            m_pRibbonBar->GetContextName(category->m_nContextID, context);
            if (!context.IsEmpty())
                context += u" | ";
            sources.push_back({context + category->GetDisplayName(), nullptr, category});
        }
    }
    // SelectSource steps from a separator to the next entry and counts on there being one.
    if (!sources.empty() && sources.back().IsSeparator())
        sources.pop_back();
    return sources;
}

void CRibbonPageBase::FillSources(CComboBox& combo, const std::vector<Source>& sources)
{
    // Read before ResetContent clears them. With 8 entries before and after, index 3 stays
    // selected; if there are 9 now, or nothing was selected, the first is taken.
    const int selected = combo.GetCurSel(), count = combo.GetCount();
    combo.ResetContent();
    for (const Source& source : sources)
        combo.AddString(source.name);
    combo.SetCurSel(selected >= 0 && count == int(sources.size()) ? selected : 0);
}

int CRibbonPageBase::SelectSource(CComboBox& combo, const std::vector<Source>& sources)
{
    // With a group, a separator and a tab, picking index 1 selects and returns 2. Callers go on
    // with the returned index, as SetCurSel sends no CBN_SELCHANGE.
    int selected = combo.GetCurSel();
    if (selected < 0 || selected >= int(sources.size()))
        return -1;
    if (sources[size_t(selected)].IsSeparator()) // never the last one
        combo.SetCurSel(++selected);
    return selected;
}
