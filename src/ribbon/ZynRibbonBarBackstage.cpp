// The application button of the ribbon, and the backstage view that it opens in place of a menu.
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "frames/ZynFrameSupport.h"
#include "ribbon/RibbonBarParts.h"
#include "ribbon/ZynRibbonBackstagePagePrint.h"
#include "ribbon/ZynRibbonBackstageView.h"
#include "ribbon/ZynRibbonBackstageViewPanel.h"
#include "ribbon/ZynRibbonCommandsComboBox.h"
#include "theme/ZynVisualManager.h"

namespace
{

// Only the first panel of a category is considered. Null comes back for a missing category, one
// without panels, or a first panel of another class, so callers need a single check.
CZynRibbonBackstageViewPanel* GetBackstagePanel(CZynRibbonCategory* category)
{
    return category && category->GetPanelCount() > 0
               ? DYNAMIC_DOWNCAST(CZynRibbonBackstageViewPanel, category->GetPanel(0))
               : nullptr;
}

}

// --- Application button

void CZynRibbonBar::SetMainButton(CZynRibbonMainButton* button, CSize size, BOOL owned)
{
    OnElementsChanged();
    ReleaseElements();
    // Setting the same button again must not destroy it, so the pointers are compared first. A
    // button that the bar does not own is merely let go.
    if (m_bOwnsMainButton && m_pMainButton != button)
        ribbon::Discard(m_pMainButton);
    m_pMainButton = button;
    m_bOwnsMainButton = owned;
    // Without a button the size is zero whatever the caller passed, so no room is kept for it.
    m_sizeMainButton = button ? size : CSize(0, 0);
    if (button)
        button->SetParentRibbonBar(this);
}

BOOL CZynRibbonBar::IsTabStyleMainButton() const
{
    // The start view forces the tab style. Otherwise m_bTabStyle counts only after
    // SetTabStyleMainButton has been called.
    return m_bStartBackstageMode || (m_bTabStyleSet && m_bTabStyle);
}

void CZynRibbonBar::SetTabStyleMainButton(BOOL on, BOOL relayout)
{
    m_bTabStyleSet = TRUE;
    m_bTabStyle = on;
    if (relayout && GetSafeHwnd())
        ForceRecalcLayout();
}

BOOL CZynRibbonBar::OnBeforeShowMainPanel()
{
    CFrameWnd* frame = GetFrame();
    // A nonzero answer from the frame forbids the panel; without a frame it is allowed.
    return !frame || !frame->SendMessage(ZYLM_ON_BEFORE_RIBBON_MAIN_PANEL);
}

BOOL CZynRibbonBar::OnBeforeShowBackstageView()
{
    CFrameWnd* frame = GetFrame();
    // A bar in a dialog refuses at once, without asking the frame.
    return !m_bInDialog && (!frame || !frame->SendMessage(ZYLM_ON_BEFORE_RIBBON_BACKSTAGE_VIEW));
}

// --- Backstage view

void CZynRibbonBar::SetBackstageEnabled(BOOL on, BOOL itemsFlag)
{
    m_bBackstageEnabled = on;
    m_bBackstageItemsFlag = itemsFlag;
}

void CZynRibbonBar::SetBackstageTransition(int effect, int duration)
{
    m_nBackstageEffect = effect;
    m_nBackstageDuration = duration;
}

BOOL CZynRibbonBar::ShowBackstageView(int page, int value)
{
    if (!m_pMainButton || !m_pBackstageCategory)
        return FALSE;
    // ShowMainMenu takes no arguments, so page and value reach it through members, set by scope
    // objects that last until this method returns. TRUE means that the menu was asked for, not
    // that a view has opened.
    CZynValueScope<int> startPage(m_nBackstageStartPage, page);
    CZynValueScope<int> startValue(m_nBackstageStartValue, value);
    m_pMainButton->ShowMainMenu();
    return TRUE;
}

BOOL CZynRibbonBar::ShowBackstagePage(CRuntimeClass* pageClass, int value)
{
    const CZynRibbonBackstageViewPanel* panel = GetBackstagePanel(m_pBackstageCategory);
    // Any missing condition gives -1, the same as a page that is not found. Print previews are
    // closed only after this check, so a failed request leaves them open.
    const int page = panel && m_pMainButton && m_bBackstageEnabled ? panel->FindFormIndex(pageClass) : -1;
    if (page < 0)
        return FALSE;
    CZynFrameSupport::ClosePrintPreviewInAllFrames();
    return ShowBackstageView(page, value);
}

BOOL CZynRibbonBar::ShowBackstagePrintPage()
{
    return ShowBackstagePage(RUNTIME_CLASS(CZynRibbonBackstagePagePrint));
}

BOOL CZynRibbonBar::ShowStartBackstage()
{
    CZynRibbonBackstageViewPanel* panel = GetBackstagePanel(m_pStartBackstageCategory);
    if (!panel || m_bBackstageMode)
        return FALSE;
    CZynFrameSupport::ClosePrintPreviewInAllFrames();
    // The flag has to be set before the view opens, because IsTabStyleMainButton and
    // GetBackstageNavigationWidth read it. It is taken back here on failure, and by
    // SetBackstageMode when the view closes.
    m_bStartBackstageMode = TRUE;
    if (OpenBackstageView(*panel))
        return TRUE;
    m_bStartBackstageMode = FALSE;
    return FALSE;
}

BOOL CZynRibbonBar::OpenBackstageView(CZynRibbonPanel& panel)
{
    if (CZynFrameSupport* support = CZynFrameSupport::Of(GetFrame()); support && support->IsFullScreen())
        support->ShowFullScreen(); // or rather, leave it
    ShowAutoHidePopup(FALSE);
    // The pointer is not kept in the bar. GetBackstageNavigationWidth later gets the view from the
    // frame support.
    return (new CZynRibbonBackstageView(this, &panel))->CreateView();
}

int CZynRibbonBar::GetBackstageNavigationWidth() const
{
    const CZynFrameSupport* support = CZynFrameSupport::Of(GetFrame());
    const CZynRibbonBackstageView* view = support ? support->GetBackstageView() : nullptr;
    const CZynRibbonBackstageViewPanel* panel = view ? view->GetViewPanel() : nullptr;
    // Until the open view has a command column with a size, the width comes from the panel of the
    // category being opened, and the start flag picks which one. With no panel at all it is 0.
    if (!panel || panel->GetCommandColumn().IsRectEmpty()) // it is just being opened
        panel = GetBackstagePanel(m_bStartBackstageMode ? m_pStartBackstageCategory : m_pBackstageCategory);
    return panel ? panel->GetCommandColumn().Width() : 0;
}

void CZynRibbonBar::SetBackstageMode(BOOL open)
{
    HideToolTip();
    m_bBackstageMode = open;
    if (!open) {
        m_bNoKeyTipsOnFocus = m_bStartBackstageMode = FALSE;
        // The next view starts unscrolled.
        m_nBackstageScroll = 0;
    } else if (IsMinimized() && m_pActiveCategory && m_pActiveCategory->GetPopup()) {
        m_pActiveCategory->GetTab().ClosePopupMenu();
    }
    // The same pass serves both ways: opening sets m_bDisabled and closing clears it. Null
    // elements are skipped, which covers a bar without a search box.
    auto enable = [open](CZynBaseRibbonElement* element) {
        if (element && !element->IsCaptionButton()) // those of a document say themselves what it allows
            element->m_bDisabled = open;
    };
    for (CZynRibbonButtonsGroup* group :
         {static_cast<CZynRibbonButtonsGroup*>(m_pQAT.get()), m_pTabElements.get(), m_pCaptionElements.get()})
        for (int i = 0; i < group->GetCount(); ++i)
            enable(group->GetButton(i));
    enable(m_pSearchBox);
}

void CZynRibbonBar::ScrollBackstage(int position)
{
    m_nBackstageScroll = position;
    Invalidate();
}
